#include "transform/fourier.h"

#include <cmath>
#include <cstddef>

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

const Plan& columnPlan(const FourierRecord& record) {
  return *reinterpret_cast<const Plan*>(reinterpret_cast<const char*>(&record) + record.column);
}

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

  B batch;
  ptrdiff_t end, step;
  float scale;
};

template <class B>
void complexLines(const TransformArea& area, bool inverse, float scale, Lines from, Lines to, int count) {
  const Walk walk(area.steps, area.of<B>());
  // Rows, and columns whose numbers all compete for the same few places of the cache.
  const bool straightOn = to.number == sizeof(Root) || to.number % 4096 == 0;
  for (int i = 0; i < count; i += B::lines) {
    const ComplexNumbers src(B(from, i, count - 1), from.number, 1, inverse ? area.steps.length : 0);
    const ComplexNumbers dst(B(to, i, count - 1), to.number, scale);
    if (straightOn)
      walk.transformStraightOn(src, dst);
    else
      walk.transform(src, dst);
  }
}

// Very long rows for which the area has no room.
void longRows(const TransformArea& area, bool inverse, float scale, Lines from, Lines to, int count) {
  for (int i = 0; i < count; ++i) {
    if (to[i] != from[i]) std::memcpy(to[i], from[i], area.steps.length * sizeof(Root));
    const WorkArea<float, 1> row{reinterpret_cast<Root*>(to[i])};
    Walk(area.steps, row).transformInPlace(inverse, scale);
  }
}

template <class Layout>
void complexRows(const TransformArea& area, bool inverse, float scale, Lines from, Lines to, int count) {
  if (!area.hasRoomFor(1)) return longRows(area, inverse, scale, from, to, count);
  inBatches<Layout, UnitFor<Layout, FourLines>>(area, [&]<class B>(std::type_identity<B>, ptrdiff_t channel) {
    complexLines<B>(area, inverse, scale, from.shifted(channel), to.shifted(channel), count);
  });
}
// Columns lie side by side, and fill whole vectors but for the last of them.
template <class Layout>
void complexColumns(const TransformArea& area, bool inverse, float scale, Lines from, Lines to, int count) {
  inBatches<Layout, UnitFor<Layout, FourColumns>>(area, [&]<class B>(std::type_identity<B>, ptrdiff_t channel) {
    const int whole = count - count % B::lines;
    complexLines<B>(area, inverse, scale, from.shifted(channel), to.shifted(channel), whole);
    if (whole < count)
      complexRows<Layout>(area, inverse, scale, from.fromLine(whole), to.fromLine(whole), count - whole);
  });
}

// Where the area holds only one row at a time, each is an image of its own, with as many columns as its outermost radix
// says: these are transformed side by side, and then merged.

// Merges them into `to`, four places at a time.
void mergeColumns(const Steps& steps, const char* row, char* to) {
  constexpr ptrdiff_t number = sizeof(Root);
  const int level = steps.count - 1;
  const ptrdiff_t inner = steps.at[level].inner;
  const Root* const table = steps.roots(level);
  withRadix<false>(steps, level, [=](auto radix, const Root* circle) {
    for (ptrdiff_t next = 0; next < inner; next += 4) {
      const ptrdiff_t k = std::min(next, inner - 4), others = radix - 1;
      const FourLines numbers(Lines(row + k * radix * number, radix * number, 0, 0), 0, 3);
      const FourLines roots(Lines(table + k * others, others * number, 0, 0), 0, 3);
      Numbers<Vec<float>, radix.constant> x;
      radix.each([&](int n) {
        x[n] = numbers.two(n * number);
        if (n == 0) return;
        const auto z = x[n], root = roots.two((n - 1) * number);
        x[n] = {z.re * root.re - z.im * root.im, z.re * root.im + z.im * root.re};
      });
      butterfly<radix.constant>(x, radix, circle);
      radix.each([&](int n) { FourColumns(Lines(to + (n * inner + k) * number, 0, 0, 0), 0, 0).putTwo(0, x[n]); });
    }
  });
}

// False where there isn't room for that either.
bool rowsAsImages(const FourierRecord& record, const TransformArea& area, void* buffer, bool inverse, float scale,
                  Lines from, Lines to, int count) {
  const auto& outermost = area.steps.at[area.steps.count - 1];
  if (area.steps.count == 1 || outermost.multiplied || !area.hasRoomFor(1)) return false;
  const Plan inner = record.row.plan.inner();
  const int length = area.steps.length, radix = outermost.radix;
  // An area for as many lanes as there are columns: more of them would only take time.
  const int64_t bytes = std::max(radix, 4) * sizeof(Root) * Steps(&record, inner).workLength();
  const TransformArea columns(&record, inner, buffer, std::min<int64_t>(bytes, record.workBytes));
  if (!columns.hasRoomFor(4)) return false;

  const auto work = area.of<Batch<OneLine, 1>>();
  for (int i = 0; i < count; ++i) {
    const WorkArea<float, 1> src{reinterpret_cast<Root*>(from[i])}, dst{reinterpret_cast<Root*>(to[i])};
    if (inverse) {  // the line read backwards
      dst.store(0, 0, src.load(0, 0));
      for (int n = 1; 2 * n <= length; ++n) {
        const Root a = src.load(n, 0), b = src.load(length - n, 0);
        dst.store(n, 0, b), dst.store(length - n, 0, a);
      }
    }
    auto image = [=](char* row) { return Lines(row, sizeof(Root), radix * sizeof(Root), sizeof(float)); };
    complexColumns<C1>(columns, false, 1, image(inverse ? to[i] : from[i]), image(to[i]), radix);
    mergeColumns(area.steps, to[i], reinterpret_cast<char*>(work.first));
    for (int n = 0; n < length; ++n) dst.store(n, 0, work.load(n, 0) * scale);
  }
  return true;
}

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

template <bool inverse, class B, bool inColumn>
void realLines(const TransformArea& area, const Root* roots, int length, float scale, Lines from, Lines to, int count) {
  using Form = Packed<B, inColumn>;
  const RealLines<B, Form> lines(area, length, roots, Form{from.number, length, 1}, Form{to.number, length, scale});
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
  if (Layout::channels > 1 && area.hasRoomFor(4)) {
    using B = Batch<ChannelsOfLine<Layout::written>, 1>;
    if constexpr (Layout::channels > 1)
      realLines<inverse, B, true>(area, nullptr, height, scale, fromEnds, toEnds, ends);
  } else {
    for (int channel = 0; channel < Layout::written; ++channel)
      realLines<inverse, Batch<OneLine, 1>, true>(area, nullptr, height, scale, fromEnds.shifted(channel * 4),
                                                  toEnds.shifted(channel * 4), ends);
  }
  const Lines fromPairs(from.first + Layout::channels, 2 * pixel, from.step, pixel);
  const Lines toPairs(to.first + Layout::channels, 2 * pixel, to.step, pixel);
  complexColumns<Layout>(area, inverse, scale, fromPairs, toPairs, (width - 1) / 2);
}

}  // namespace

void transformComplex(const FourierRecord& record, bool inverse, Image<const Complex32f> src, Image<Complex32f> dst,
                      void* buffer) {
  constexpr ptrdiff_t pixel = sizeof(Complex32f), part = pixel / 2;
  const TransformArea rows(&record, record.row.plan, buffer, record.workBytes);
  const TransformArea columns(&record, columnPlan(record), buffer, record.workBytes);
  const int width = rows.steps.length, height = columns.steps.length;
  const Lines inSrc(src.first, src.step, pixel, part), inDst(dst.first, dst.step, pixel, part);
  const Lines across(dst.first, pixel, dst.step, part);
  const float scale = scaleOf(record, width, inverse);
  if (rows.hasRoomFor(4) || !rowsAsImages(record, rows, buffer, inverse, scale, inSrc, inDst, height))
    complexRows<C1>(rows, inverse, scale, inSrc, inDst, height);
  complexColumns<C1>(columns, inverse, scaleOf(record, height, inverse), across, across, width);
}

template <class Layout, bool inverse>
void transformReal(const FourierRecord& record, Image<const float> src, Image<float> dst, void* buffer) {
  constexpr ptrdiff_t pixel = Layout::channels * sizeof(float);
  const TransformArea rows(&record, record.row.plan, buffer, record.workBytes);
  const TransformArea columns(&record, columnPlan(record), buffer, record.workBytes);
  const int width = record.row.length, height = columns.steps.length;
  const float scale = scaleOf(record, height, inverse);
  auto allRows = [&](Lines from, Lines to) {
    inBatches<Layout, UnitFor<Layout, FourLines>>(rows, [&]<class B>(std::type_identity<B>, ptrdiff_t channel) {
      realLines<inverse, B, false>(rows, record.row.rootsIn(&record), width, scaleOf(record, width, inverse),
                                   from.shifted(channel), to.shifted(channel), height);
    });
  };
  const Lines inDst(dst.first, dst.step, pixel, pixel);
  if constexpr (inverse) {
    spectrumColumns<Layout, true>(columns, scale, src, dst, width);
    allRows(inDst, inDst);
  } else {
    allRows(Lines(src.first, src.step, pixel, pixel), inDst);
    spectrumColumns<Layout, false>(columns, scale, {dst.first, dst.step}, dst, width);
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
