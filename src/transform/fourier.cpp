#include "transform/fourier.h"

#include <cmath>
#include <cstddef>
#include <cstdlib>

#include "transform/squares.h"

namespace ozri {

Status prepareFourier(void* block, FourierRecord::Identifier identifier, RoiSize size, FftNorm normalisation,
                      const ReportedSizes& reported) {
  int32_t specSize, initSize, workBytes;
  if (Status s = report(reported, &specSize, &initSize, &workBytes)) return s;
  auto* record = atBoundary64<FourierRecord>(block);
  RecordTables tables(record, sizeof(FourierRecord), 16);
  record->normalisation = normalisation;
  record->workBytes = workBytes - 64;
  if (identifier == FourierRecord::PowersReal || identifier == FourierRecord::AnyReal) {
    prepareReal(record, tables, size.width, record->row);
  } else {
    record->row.length = size.width, record->row.roots = 0;
    preparePlan(record, tables, size.width, record->row.plan);
  }
  record->column = offsetof(FourierRecord, row.plan);
  if (size.height != record->row.plan.length) {
    Plan* column = tables.add<Plan>(record->column, 1);
    preparePlan(record, tables, size.height, *column);
  }
  record->identifier = identifier;
  return StatusOk;
}

namespace {

const Plan& columnPlan(const FourierRecord& record) { return *inRecord<Plan>(&record, record.column); }

// What the transform of an axis is multiplied by.
float scaleOf(const FourierRecord& record, int length, bool inverse) {
  if (record.normalisation == FftNormBySqrtN) return static_cast<float>(1.0 / std::sqrt(static_cast<double>(length)));
  return record.normalisation == (inverse ? FftNormInvByN : FftNormFwdByN) ? 1.0f / static_cast<float>(length) : 1.0f;
}

// Lines of complex numbers, whose parts are neighbours in a row. An inverse transform is the forward one of the line
// read backwards, though from its first number on.
template <class B> struct ComplexNumbers {
  using Number = Complex<typename B::V>;
  ComplexNumbers(B batch, ptrdiff_t step, float scale, int backwardsFrom = 0)
      : batch(batch), end(backwardsFrom * step), step(backwardsFrom ? -step : step), scale(scale) {}

  Number load(ptrdiff_t n, int part) const { return batch.two(n ? end + n * step : 0, part); }
  void store(ptrdiff_t n, int part, Number z) const { batch.putTwo(n * step, part, z * scale); }

  // Not so in the last few columns, which go through here as rows.
  bool inTwos() const requires hasFours<B> { return std::abs(step) == sizeof(Root); }
  void loadTwo(ptrdiff_t n, Number& a, Number& b) const {
    step > 0 ? batch.four(n * step, a, b) : batch.four(end + (n + 1) * step, b, a);
  }
  void storeTwo(ptrdiff_t n, Number a, Number b) const { batch.putFour(n * step, a * scale, b * scale); }

  B batch;
  ptrdiff_t end, step;
  float scale;
};

template <class B>
void complexLines(const RoomFor<B>& room, bool inverse, float scale, Lines from, Lines to, int count) {
  const Walk walk(room.steps, room.work);
  for (int i = 0; i < count; i += B::lines) {
    const ComplexNumbers src(B(from, i, count - 1), from.number, 1, inverse ? room.steps.length : 0);
    const ComplexNumbers dst(B(to, i, count - 1), to.number, scale);
    if constexpr (isOfRows<B>)
      walk.transformStraightOn(src, dst);
    else
      walk.transform(src, dst);
  }
}

// Very long rows for which the area has no room are transformed where they are. Their radices are the same from both
// ends.
void longRows(const Steps& steps, bool inverse, float scale, Lines from, Lines to, int count) {
  auto ordered = [=](Root z) { return inverse ? exchanged(z) : z; };
  for (int i = 0; i < count; ++i) {
    if (to[i] != from[i]) std::memcpy(to[i], from[i], steps.length * sizeof(Root));
    const WorkArea<float, 1> row{reinterpret_cast<Root*>(to[i])};
    for (int n = 0; n < steps.length; ++n) {
      int other = 0;
      for (int level = 0, rest = n; level < steps.count; rest /= steps.at[level++].radix)
        other = other * steps.at[level].radix + rest % steps.at[level].radix;
      if (other < n) continue;
      const Root a = ordered(row.load(n, 0)), b = ordered(row.load(other, 0));
      row.store(n, 0, b), row.store(other, 0, a);
    }
    Walk(steps, row).restore();
    for (int n = 0; n < steps.length; ++n) row.store(n, 0, ordered(row.load(n, 0)) * scale);
  }
}

template <class Layout>
void complexRows(const TransformArea& area, bool inverse, float scale, Lines from, Lines to, int count) {
  const bool done =
      inBatches<Layout, UnitFor<Layout, FourLines>>(area, count, [&](const auto& room, ptrdiff_t channel) {
        complexLines(room, inverse, scale, from.shifted(channel), to.shifted(channel), count);
      });
  if (!done) longRows(area.steps, inverse, scale, from, to, count);
}
// Columns lie side by side, and fill whole vectors but for the last of them.
template <class Layout>
void complexColumns(const TransformArea& area, bool inverse, float scale, Lines from, Lines to, int count) {
  using Unit = UnitFor<Layout, FourColumns>;
  int done = 0;
  if (isCrowded(to.number) && area.steps.length >= 32)
    area.withRoomFor<Batch<InSquares<Unit>, 2>>([&](const auto& room) {
      done = inSquares<Layout>(from, to, area.steps.length, count, [&](Lines batch, int columns) {
        complexLines(room, inverse, scale, batch, batch, columns);
      });
    });
  from = from.fromLine(done), to = to.fromLine(done), count -= done;
  inBatches<Layout, Unit>(area, count, [&]<class B>(const RoomFor<B>& room, ptrdiff_t channel) {
    const int whole = count - count % B::lines;
    complexLines(room, inverse, scale, from.shifted(channel), to.shifted(channel), whole);
    if (whole < count)
      complexRows<Layout>(area, inverse, scale, from.fromLine(whole), to.fromLine(whole), count - whole);
  });
}

// Where only a few rows stand side by side, or fit into the area, each is an image of its own, with as many columns as
// its outermost radix says. These are transformed side by side, and merged:
//
//   x0 x1 x2  x3                A0 B0 C0 D0              X0 X3 X6 X9
//   x4 x5 x6  x7    columns     A1 B1 C1 D1    rows      X1 X4 X7 X10
//   x8 x9 x10 x11     -->       A2 B2 C2 D2    -->       X2 X5 X8 X11
//
//   the row                     in its place             in the area, from X0 to X11
class RowsAsImages {
 public:
  RowsAsImages(const FourierRecord& record, const TransformArea& rows, const RoomFor<Batch<OneLine, 1>>& room)
      : rows(rows.steps), columns(&record, record.row.plan.inner(), rows.memory), merged(room.work) {}

  static bool areBetter(const TransformArea& rows, ptrdiff_t rowStep, int count) {
    const Steps& steps = rows.steps;
    if (steps.count == 1 || steps.at[steps.count - 1].multiplied) return false;
    return steps.length > 32 && (count < 4 || !rows.hasRoomFor(isCrowded(rowStep) ? 8 : 4));
  }
  // Not inlined: other rows, which take more of the stack, would hold what this needs as well.
  [[gnu::noinline]] void transform(bool inverse, float scale, Lines from, Lines to, int count) const {
    for (int i = 0; i < count; ++i) {
      if (inverse) turn(from[i], to[i]);
      transformColumns(inverse ? to[i] : from[i], to[i]);
      mergeRows(to[i]);
      for (int n = 0; n < length; ++n) numbersOf(to[i]).store(n, 0, merged.load(n, 0) * scale);
    }
  }

 private:
  using Row = WorkArea<float, 1>;
  static constexpr ptrdiff_t number = sizeof(Root);
  static Row numbersOf(char* row) { return {reinterpret_cast<Root*>(row)}; }

  // Into the order in which an inverse transform reads a row. Both may be the same.
  void turn(char* from, char* to) const {
    const Row src = numbersOf(from), dst = numbersOf(to);
    dst.store(0, 0, src.load(0, 0));
    for (int n = 1; 2 * n <= length; ++n) {
      const Root a = src.load(n, 0), b = src.load(length - n, 0);
      dst.store(n, 0, b), dst.store(length - n, 0, a);
    }
  }

  void transformColumns(char* from, char* to) const {
    const ptrdiff_t width = outermost.radix;
    auto image = [=](char* row) { return Lines(row, number, width * number, number / 2); };
    complexColumns<C1>(columns, false, 1, image(from), image(to), outermost.radix);
  }

  // Four rows of the image at a time.
  void mergeRows(const char* image) const {
    const int level = rows.count - 1;
    auto merge = [=, height = ptrdiff_t(outermost.inner), table = rows.roots(level),
                  to = reinterpret_cast<char*>(merged.first)](auto width, const Root* circle) {
      for (ptrdiff_t next = 0; next < height; next += 4) {
        const ptrdiff_t y = std::min(next, height - 4);
        const FourLines numbers(Lines(image + y * width * number, width * number, 0, 0), 0, 3);
        combineFour<true>(
            width, circle, table + y * (width - 1), [&](int n) { return numbers.two(n * number); },
            [&](int n, Complex<Vec<float>> z) {
              FourColumns(Lines(to + (n * height + y) * number, 0, 0, 0), 0, 0).putTwo(0, z);
            });
      }
    };
    withRadix<false>(rows, level, merge);
  }

  const Steps& rows;
  const TransformArea columns;
  const Row merged;
  const int length = rows.length;
  const Steps::Step& outermost = rows.at[rows.count - 1];
};

// Real lines and their packed spectra: the real parts of numbers 0 and length / 2 stand first and last.
template <class B, bool inColumn> struct Packed {
  using V = typename B::V;
  using Number = Complex<V>;

  V sample(const B& line, ptrdiff_t n, int part) const { return line.one(n * step, part); }
  void putSample(const B& line, ptrdiff_t n, int part, V v) const {
    line.putOne(n * step, part, v * inAllLanes<V>(scale));
  }
  Number samples(const B& line, ptrdiff_t n, int part) const {
    if constexpr (inColumn) return {line.one(n * step, part), line.one((n + 1) * step, part)};
    return line.two(n * step, part);
  }
  void putSamples(const B& line, ptrdiff_t n, int part, Number z) const {
    z = z * scale;
    if constexpr (inColumn)
      line.putOne(n * step, part, z.re), line.putOne((n + 1) * step, part, z.im);
    else
      line.putTwo(n * step, part, z);
  }
  Number number(const B& line, ptrdiff_t k, int part) const { return samples(line, 2 * k - 1, part); }
  void putNumber(const B& line, ptrdiff_t k, int part, Number z) const { putSamples(line, 2 * k - 1, part, z); }
  Number ends(const B& line, int part) const { return {line.one(0, part), line.one((length - 1) * step, part)}; }
  void putEnds(const B& line, int part, Number z) const {
    putSample(line, 0, part, z.re);
    if (length % 2 == 0) putSample(line, length - 1, part, z.im);
  }

  ptrdiff_t step;
  int length;
  float scale;
};

template <bool inverse, bool inColumn, class B>
void realLines(const RoomFor<B>& room, const Root* roots, int length, float scale, Lines from, Lines to, int count) {
  using Form = Packed<B, inColumn>;
  const RealLines<B, Form, inColumn ? Way::InPairs : Way::ByLength> lines(
      room, length, roots, Form{from.number, length, 1}, Form{to.number, length, scale});
  if constexpr (inverse)
    lines.inverse(from, to, count);
  else
    lines.forward(from, to, count);
}

// The columns of a packed spectrum. The first is real, and so is the last where their number is even; between them lie
// complex ones, of two columns each.
template <class Layout, bool inverse>
void spectrumColumns(const TransformArea& area, float scale, Image<const float> from, Image<float> to, int width) {
  constexpr ptrdiff_t pixel = Layout::channels * sizeof(float);
  const ptrdiff_t toLast = width - 1;
  const int height = area.steps.length, ends = width % 2 ? 1 : 2;
  const Lines fromEnds(from.first, toLast * pixel, from.step, pixel), toEnds(to.first, toLast * pixel, to.step, pixel);
  oneByOne<Layout>(area, [&](const auto& room, ptrdiff_t channel) {
    realLines<inverse, true>(room, nullptr, height, scale, fromEnds.shifted(channel), toEnds.shifted(channel), ends);
  });
  const Lines fromPairs(from.first + Layout::channels, 2 * pixel, from.step, pixel);
  const Lines toPairs(to.first + Layout::channels, 2 * pixel, to.step, pixel);
  complexColumns<Layout>(area, inverse, scale, fromPairs, toPairs, (width - 1) / 2);
}

}  // namespace

void transformComplex(const FourierRecord& record, bool inverse, Image<const Complex32f> src, Image<Complex32f> dst,
                      void* buffer) {
  constexpr ptrdiff_t pixel = sizeof(Complex32f), part = pixel / 2;
  const WorkMemory work{atBoundary64<char>(buffer), record.workBytes};
  const Plan &row = record.row.plan, &column = columnPlan(record);
  withArea(&record, row, work, [&](const TransformArea& area) {
    const Lines from(src.first, src.step, pixel, part), to(dst.first, dst.step, pixel, part);
    const float scale = scaleOf(record, row.length, inverse);
    const auto asImages = [&](const auto& room) {
      RowsAsImages(record, area, room).transform(inverse, scale, from, to, column.length);
    };
    if (RowsAsImages::areBetter(area, dst.step, column.length) && area.withRoomFor<Batch<OneLine, 1>>(asImages)) return;
    complexRows<C1>(area, inverse, scale, from, to, column.length);
  });
  withArea(&record, column, work, [&](const TransformArea& area) {
    const Lines across(dst.first, pixel, dst.step, part);
    complexColumns<C1>(area, inverse, scaleOf(record, column.length, inverse), across, across, row.length);
  });
}

template <class Layout, bool inverse>
void transformReal(const FourierRecord& record, Image<const float> src, Image<float> dst, void* buffer) {
  constexpr ptrdiff_t pixel = Layout::channels * sizeof(float);
  const WorkMemory work{atBoundary64<char>(buffer), record.workBytes};
  const Plan& column = columnPlan(record);
  const int width = record.row.length, height = column.length;
  const auto rows = [&](Lines from, Lines to) {
    withArea(&record, record.row.plan, work, [&](const TransformArea& area) {
      inBatches<Layout, UnitFor<Layout, FourLines>>(area, height, [&](const auto& room, ptrdiff_t channel) {
        realLines<inverse, false>(room, record.row.rootsIn(&record), width, scaleOf(record, width, inverse),
                                  from.shifted(channel), to.shifted(channel), height);
      });
    });
  };
  const auto columns = [&](Image<const float> from) {
    withArea(&record, column, work, [&](const TransformArea& area) {
      spectrumColumns<Layout, inverse>(area, scaleOf(record, height, inverse), from, dst, width);
    });
  };
  const Lines inDst(dst.first, dst.step, pixel, pixel);
  if constexpr (inverse) {
    columns(src);
    rows(inDst, inDst);
  } else {
    rows(Lines(src.first, src.step, pixel, pixel), inDst);
    columns({dst.first, dst.step});
  }
}
#define OZRI_LAYOUT(layout)                                                                                  \
  template void transformReal<layout, false>(const FourierRecord&, Image<const float>, Image<float>, void*); \
  template void transformReal<layout, true>(const FourierRecord&, Image<const float>, Image<float>, void*);
OZRI_LAYOUT(C1)
OZRI_LAYOUT(C3)
OZRI_LAYOUT(C4)
OZRI_LAYOUT(AC4)
#undef OZRI_LAYOUT

}  // namespace ozri
