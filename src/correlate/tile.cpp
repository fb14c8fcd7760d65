// The two halves of a row are one row of complex numbers, x[n] + i x[n + width / 2], and their product with those of
// the kernel is the whole result: no spectrum is taken apart. Columns go first and last, since they need no reordering;
// rows go there, through the product, and back in one go. Spectra stay in the order in which scramble() leaves them.
#include "correlate/tile.h"

#include "transform/reallines.h"

namespace ozri {

struct SpectralTile::Plans {
  Plan row, column;
  int32_t roots, room;  // offsets
};

void SpectralTile::prepare(char* work, int64_t workBytes, float* kernel, float* pixels) {
  this->kernel = kernel, this->pixels.first = pixels;
  plans = reinterpret_cast<Plans*>(work);
  RecordTables tables(plans, sizeof *plans, 64);
  preparePlan(plans, tables, half(), plans->row);
  preparePlan(plans, tables, size.height, plans->column);
  Root* const roots = tables.add<Root>(plans->roots, half());
  for (int n = 0; n < half(); ++n) roots[n] = exactRoot(n, 2 * int64_t(size.width));
  room = tables.add<char>(plans->room, 0), roomBytes = workBytes - plans->room;
}

namespace {

// As many lines side by side as there are, and as there is room for.
template <class Unit, class Transform>
void inLanes(const void* plans, const Plan& plan, WorkMemory room, int64_t lines, Transform transform) {
  withArea(plans, plan, room, [=](const TransformArea& area) {
    if (lines % 8 == 0 && area.withRoomFor<Batch<Unit, 2>>(transform)) return;
    if (lines % 4 == 0 && area.withRoomFor<Batch<Unit, 1>>(transform)) return;
    area.withRoomFor<Batch<OneLine, 1>>(transform);
  });
}
template <class V, int parts, class Work> OZRI_FLATTEN void each(WorkArea<V, parts>, ptrdiff_t n, Work work) {
  for (ptrdiff_t k = 0; k < n; ++k)
    for (int part = 0; part < parts; ++part) work(k, part);
}

// Columns of the left half with those of the right half.
template <class B, bool inverse> struct Columns {
  using Number = Complex<typename B::V>;
  Number load(ptrdiff_t n, int part) const {
    const Number z{left.one(n * step, part), right.one(n * step, part)};
    return inverse ? exchanged(z) : z;
  }
  void store(ptrdiff_t n, int part, Number z) const {
    if (inverse) z = exchanged(z);
    left.putOne(n * step, part, z.re), right.putOne(n * step, part, z.im);
  }
  B left, right;
  ptrdiff_t step;
};

// Rows as complex numbers, turned so that a whole turn of the row changes the sign.
template <class B, bool isSingle> struct Row {
  using Number = Complex<typename B::V>;
  template <class Area> OZRI_FLATTEN void read(Area area, ptrdiff_t n) const {
    const ptrdiff_t right = n * pixel;
    ptrdiff_t k = 0;
    if constexpr (isSingle)
      for (; k + 2 <= n; k += 2)
        for (int part = 0; part < B::parts; ++part) {
          const Number re = line.two(k * pixel, part), im = line.two(k * pixel + right, part);
          area.store(k, part, Number{re.re, im.re} * conjugate(roots[k]));
          area.store(k + 1, part, Number{re.im, im.im} * conjugate(roots[k + 1]));
        }
    for (; k < n; ++k)
      for (int part = 0; part < B::parts; ++part)
        area.store(k, part, Number{line.one(k * pixel, part), line.one(k * pixel + right, part)} * conjugate(roots[k]));
  }
  template <class Area> OZRI_FLATTEN void write(Area area, ptrdiff_t n) const {
    const ptrdiff_t right = n * pixel;
    ptrdiff_t k = 0;
    if constexpr (isSingle)
      for (; k + 2 <= n; k += 2)
        for (int part = 0; part < B::parts; ++part) {
          const Number a = exchanged(area.load(k, part)) * roots[k];
          const Number b = exchanged(area.load(k + 1, part)) * roots[k + 1];
          line.putTwo(k * pixel, part, {a.re, b.re}), line.putTwo(k * pixel + right, part, {a.im, b.im});
        }
    for (; k < n; ++k)
      for (int part = 0; part < B::parts; ++part) {
        const Number z = exchanged(area.load(k, part)) * roots[k];
        line.putOne(k * pixel, part, z.re), line.putOne(k * pixel + right, part, z.im);
      }
  }
  B line;
  ptrdiff_t pixel;  // its size
  const Root* roots;
};

}  // namespace

template <bool inverse> void SpectralTile::transformColumns() const {
  const int count = half() * channels;
  const auto transform = [&]<class B>(const RoomFor<B>& room) {
    const Walk walk(room.steps, room.work);
    const Lines left(pixels.first, sizeof(float), pixels.step, 0), right = left.fromLine(count);
    for (int x = 0; x < count; x += B::lines) {
      const Columns<B, inverse> columns{B(left, x, count - 1), B(right, x, count - 1), pixels.step};
      walk.transform(columns, columns);
    }
  };
  inLanes<FourColumns>(plans, plans->column, {room, roomBytes}, count, transform);
}

// work(walk, area, row, spectrum, n) for all rows, which are in the area already, n numbers each. Their part of the
// kernel's spectrum is as large as they are.
template <class Work> void SpectralTile::eachRows(Work work) const {
  channels == 1 ? eachRows<true>(work) : eachRows<false>(work);
}
template <bool isSingle, class Work> void SpectralTile::eachRows(Work work) const {
  const Root* const roots = inRecord<Root>(plans, plans->roots);
  const auto transform = [&]<class B>(const RoomFor<B>& room) {
    using V = typename B::V;
    const Walk walk(room.steps, room.work);
    float* spectrum = kernel;
    for (int channel = 0; channel < channels; ++channel) {
      const Lines lines(pixels.first + channel, pixels.step, 0, sizeof(float));
      for (int y = 0; y < size.height; y += B::lines, spectrum += ptrdiff_t(B::lines) * size.width) {
        const Row<B, isSingle> row{B(lines, y, size.height - 1), ptrdiff_t(sizeof(float)) * channels, roots};
        row.read(room.work, half());
        work(walk, room.work, row, WorkArea<V, B::parts>{reinterpret_cast<Complex<V>*>(spectrum)}, half());
      }
    }
  };
  inLanes<FourLines>(plans, plans->row, {room, roomBytes}, size.height, transform);
}

void SpectralTile::takeKernel(Filter filter) const {
  const float scale = 1 / (float(half()) * float(size.height));
  transformColumns<false>();
  eachRows([=](auto walk, auto area, auto, auto spectrum, ptrdiff_t n) {
    walk.scramble();
    each(area, n, [=](ptrdiff_t k, int part) {
      const auto number = area.load(k, part) * scale;
      spectrum.store(k, part, filter == Correlate ? conjugate(number) : number);
    });
  });
}

void SpectralTile::filter() const {
  transformColumns<false>();
  eachRows([](auto walk, auto area, auto row, auto spectrum, ptrdiff_t n) {
    walk.scramble();
    each(area, n,
         [=](ptrdiff_t k, int part) { area.store(k, part, exchanged(area.load(k, part) * spectrum.load(k, part))); });
    walk.restore();
    row.write(area, n);
  });
  transformColumns<true>();
}

}  // namespace ozri
