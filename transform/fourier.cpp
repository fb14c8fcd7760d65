/*
 * Two-dimensional Fourier transforms of images, made of one pass over the rows and one over the
 * columns. prepareFourier fills a record with the plans and the size of the work area, and
 * transformComplex and transformReal read it. Each of them builds an Axis per direction, and
 * inBatches picks how many lanes fit its work area. The line functions then run a Walk between
 * small adapters that load and store numbers by their place in a line. Both axes may use the same
 * buffer, so one pass must end before the next begins.
 */
#include "transform/fourier.h"

#include <cmath>

#include "transform/lines.h"
#include "transform/walk.h"

namespace ozri {

Status prepareFourier(void* block, FourierRecord::Identifier identifier, RoiSize size, FftNorm normalisation,
                      const ReportedSizes& reported) {
  int32_t specSize, initSize, workBytes;
  // A failure returns here, before this function has written anything to the block.
  if (Status s = report(reported, &specSize, &initSize, &workBytes)) return s;
  auto* record = atBoundary64<FourierRecord>(block);
  RecordTables tables(record, sizeof(FourierRecord), 16);
  record->normalisation = normalisation;
  // Axis moves the buffer's start to a boundary of 64 bytes, so that much of the reported size
  // can't be counted on.
  record->workBytes = workBytes - 64;
  // An offset from the record's start, which columnPlan adds to its address. It first points to
  // the row plan, so a square image uses one plan for both axes; another height gets its own plan
  // from the tables.
  record->column = offsetof(FourierRecord, row);
  preparePlan(record, tables, size.width, record->row);
  if (size.height != size.width) {
    Plan* column = tables.add<Plan>(record->column, 1);
    preparePlan(record, tables, size.height, *column);
  }
  // Written last, when the plans are in place.
  record->identifier = identifier;
  return StatusOk;
}

namespace {

// Lines of complex numbers, whose parts are neighbours in a row.
template <class B, bool inverse> struct ComplexNumbers {
  using Number = Complex<typename B::V>;
  // Exchanging the parts here and again in store turns the forward walk into an inverse one: for 1
  // + 2i the walk sees 2 + 1i.
  Number load(int n, int part) const {
    const Number z = batch.two(n * step, part);
    return inverse ? exchanged(z) : z;
  }
  void store(int n, int part, Number z) const { batch.putTwo(n * step, part, (inverse ? exchanged(z) : z) * scale); }

  B batch;
  ptrdiff_t step;
  float scale;
};

// Two real lines as one of complex numbers: read for a transform, written by an inverse one.
template <class B> struct TwoReals {
  using Number = Complex<typename B::V>;
  Number load(int n, int part) const { return {a.one(n * step, part), b.one(n * step, part)}; }
  void store(int n, int part, Number z) const {
    // TwoSpectra::load hands out numbers already exchanged, so a single exchange is left to do.
    // After it the real part belongs to a and the imaginary part to b.
    const Number both = exchanged(z) * scale;
    a.putOne(n * step, part, both.re);
    b.putOne(n * step, part, both.im);
  }

  B a, b;
  ptrdiff_t step;
  float scale;
};

// The packed spectra of two real lines. That of the numbers a + ib holds both: what is the same in places k and
// length - k, but for the sign of the imaginary part, belongs to a, and the rest to b.
template <class B, bool inColumn> struct TwoSpectra {
  using Number = Complex<typename B::V>;

  // Place k has its real part at 2k - 1 and its imaginary part at 2k, so length 8 is packed as
  // re0, re1, im1, re2, im2, re3, im3, re4. This holds only for 0 < 2k < length. Down a column the
  // two parts are in different rows and are read singly.
  Number get(const B& line, int k, int part) const {
    if constexpr (inColumn) return {line.one((2 * k - 1) * step, part), line.one(2 * k * step, part)};
    return line.two((2 * k - 1) * step, part);
  }
  void put(const B& line, int k, int part, Number z) const {
    if constexpr (inColumn)
      line.putOne((2 * k - 1) * step, part, z.re), line.putOne(2 * k * step, part, z.im);
    else
      line.putTwo((2 * k - 1) * step, part, z);
  }

  // For an inverse transform.
  Number load(int n, int part) const {
    // Only the first half is stored, and later places are found from their mirror image: with
    // length 8, n = 6 reads k = 2.
    const int k = 2 * n > length ? length - n : n;
    // The first place, and the middle one of an even length, are real in both spectra, so a + ib
    // is just the two values, returned exchanged. With length 8 the middle is at place 7.
    if (k == 0 || 2 * k == length) {
      const ptrdiff_t at = k ? (length - 1) * step : 0;
      return {b.one(at, part), a.one(at, part)};
    }
    const Number z = get(a, k, part), y = get(b, k, part);
    // The number is z + iy, or the same of their conjugates beyond the middle, with its parts
    // exchanged. For z = 1 + 2i and y = 3 + 4i the sum is -3 + 5i, returned as {5, -3}; the
    // mirrored place has 5 + 1i, returned as {1, 5}.
    return k == n ? Number{z.im + y.re, z.re - y.im} : Number{y.re - z.im, z.re + y.im};
  }

  // From the transform in a work area.
  template <class Area> void store(Area area) const {
    const float half = scale / 2;
    for (int part = 0; part < B::parts; ++part) {
      auto real = [&](int k, ptrdiff_t at) {
        const Number z = area.load(k, part) * scale;
        a.putOne(at, part, z.re), b.putOne(at, part, z.im);
      };
      real(0, 0);
      if (length % 2 == 0) real(length / 2, (length - 1) * step);
    }
    // Stops short of the middle of an even length, which was written above as a real number.
    for (int k = 1; 2 * k < length; ++k)
      for (int part = 0; part < B::parts; ++part) {
        const Number z = area.load(k, part), y = area.load(length - k, part);
        // The reverse of load: from z = -3 + 5i and y = 5 + 1i, a gets (2, 4) / 2 = 1 + 2i and b
        // gets (6, 8) / 2 = 3 + 4i. The division by 2 is part of half.
        put(a, k, part, Number{z.re + y.re, z.im - y.im} * half);
        put(b, k, part, Number{z.im + y.im, y.re - z.re} * half);
      }
  }

  B a, b;
  ptrdiff_t step;
  int length;
  float scale;
};

// One axis of an image: how its lines are transformed, what their results are multiplied by, and the work area.
class Axis {
 public:
  Axis(const FourierRecord& record, const Plan& plan, bool inverse, void* buffer)
      : steps(&record, plan), scale(scaleOf(record.normalisation, plan.length, inverse)) {
    // Short lines may have no work area.
    const bool isShort = steps.workLength() <= 32;
    // Up to 32 numbers fit in own even with 8 lanes, so the buffer isn't looked at and
    // hasRoomFor(8) holds.
    work = isShort ? own : atBoundary64<char>(buffer);
    workBytes = isShort ? sizeof own : record.workBytes;
  }
  // work may point into own, and a copy would still point into the array of the object it came
  // from.
  Axis(const Axis&) = delete;

  bool hasRoomFor(int lanes) const { return steps.workLength() * int64_t(sizeof(Root)) * lanes <= workBytes; }

  template <class B> WorkArea<typename B::V, B::parts> area() const {
    return {reinterpret_cast<Complex<typename B::V>*>(work)};
  }

  const Steps steps;
  const float scale;

 private:
  static float scaleOf(FftNorm normalisation, int length, bool inverse) {
    // Applied once per axis, so the factors multiply: 16 by 4 gives 1/4 * 1/2 = 1/8, the root of
    // 1/64. The other modes divide by the length in one direction only.
    if (normalisation == FftNormBySqrtN) return static_cast<float>(1.0 / std::sqrt(static_cast<double>(length)));
    return normalisation == (inverse ? FftNormInvByN : FftNormFwdByN) ? 1.0f / static_cast<float>(length) : 1.0f;
  }

  alignas(64) char own[32 * 8 * sizeof(Root)];
  char* work;
  int64_t workBytes;
};

// Calls transform for batches of as many lines as the work area has room for: by units, or for each channel alone.
template <class Layout, class Unit, class Transform> void inBatches(const Axis& axis, Transform transform) {
  // A work length of 1000 takes 64000 bytes for 8 lanes and 32000 for 4. With less, each written
  // channel goes alone, its offset given in bytes.
  if (axis.hasRoomFor(8))
    transform(std::type_identity<Batch<Unit, 2>>(), 0);
  else if (axis.hasRoomFor(4))
    transform(std::type_identity<Batch<Unit, 1>>(), 0);
  else
    for (int channel = 0; channel < Layout::written; ++channel)
      transform(std::type_identity<Batch<OneLine, 1>>(), channel * ptrdiff_t(sizeof(float)));
}
template <class Layout, class OfOneChannel>
using UnitFor = std::conditional_t<Layout::channels == 1, OfOneChannel, ChannelsOfLine<Layout::written>>;

template <bool inverse, class B> void complexLines(const Axis& axis, Lines from, Lines to, int count) {
  const Walk walk(axis.steps, axis.area<B>());
  using Numbers = ComplexNumbers<B, inverse>;
  // The last batch may reach past the end, so Batch is also given the last line's index: with 10
  // lines in fours, the batch from 8 would cover 8 to 11.
  for (int i = 0; i < count; i += B::lines)
    walk.transform(Numbers{B(from, i, count - 1), from.number, 1}, Numbers{B(to, i, count - 1), to.number, axis.scale});
}
// Very long rows for which the work area has no room.
template <bool inverse> void longRows(const Axis& axis, Lines from, Lines to, int count) {
  const ptrdiff_t bytes = axis.steps.length * ptrdiff_t(sizeof(Root));
  for (int i = 0; i < count; ++i) {
    // The transform runs within the destination row, so the source is copied there first, unless
    // it is the same row, which memcpy must not be given.
    if (to[i] != from[i]) std::memcpy(to[i], from[i], bytes);
    const WorkArea<float, 1> row{reinterpret_cast<Root*>(to[i])};
    Walk(axis.steps, row).transformInPlace(inverse, axis.scale);
  }
}

template <class Layout, bool inverse> void complexRows(const Axis& axis, Lines from, Lines to, int count) {
  // Must come first, as the last resort of inBatches takes room for one lane for granted.
  if (!axis.hasRoomFor(1)) return longRows<inverse>(axis, from, to, count);
  inBatches<Layout, UnitFor<Layout, FourLines>>(axis, [&]<class B>(std::type_identity<B>, ptrdiff_t channel) {
    complexLines<inverse, B>(axis, from.shifted(channel), to.shifted(channel), count);
  });
}
// Columns lie side by side, and fill whole vectors but for the last of them.
template <class Layout, bool inverse> void complexColumns(const Axis& axis, Lines from, Lines to, int count) {
  inBatches<Layout, UnitFor<Layout, FourColumns>>(axis, [&]<class B>(std::type_identity<B>, ptrdiff_t channel) {
    const int whole = count - count % B::lines;
    complexLines<inverse, B>(axis, from.shifted(channel), to.shifted(channel), whole);
    // With 10 columns and batches of 8, the last 2 go this way. They are passed without the
    // channel's shift, because complexRows goes through the channels itself.
    if (whole < count) complexRows<Layout, inverse>(axis, from.fromLine(whole), to.fromLine(whole), count - whole);
  });
}

template <bool inverse, class B, bool inColumn> void realLines(const Axis& axis, Lines from, Lines to, int count) {
  const Walk walk(axis.steps, axis.area<B>());
  const int length = axis.steps.length;
  // Each step takes two batches, a and b, as the real and imaginary parts of one transform.
  for (int i = 0; i < count; i += 2 * B::lines) {
    const B a(from, i, count - 1), b(from, i + B::lines, count - 1);
    const B c(to, i, count - 1), d(to, i + B::lines, count - 1);
    if constexpr (inverse) {
      walk.transform(TwoSpectra<B, inColumn>{a, b, from.number, length, 1}, TwoReals<B>{c, d, to.number, axis.scale});
    } else {
      // The result stays in the work area, because separating the two spectra needs places k and
      // length - k together.
      walk.transform(TwoReals<B>{a, b, from.number, 1}, axis.area<B>());
      TwoSpectra<B, inColumn>{c, d, to.number, length, axis.scale}.store(axis.area<B>());
    }
  }
}
template <class Layout, bool inverse> void realRows(const Axis& axis, Lines from, Lines to, int count) {
  inBatches<Layout, UnitFor<Layout, FourLines>>(axis, [&]<class B>(std::type_identity<B>, ptrdiff_t channel) {
    realLines<inverse, B, false>(axis, from.shifted(channel), to.shifted(channel), count);
  });
}

// The columns of a packed spectrum. The first is real, and so is the last where their number is even; between them lie
// complex ones, of two columns each.
template <class Layout, bool inverse>
void spectrumColumns(const Axis& axis, Image<const float> from, Image<float> to, int width) {
  constexpr ptrdiff_t pixel = Layout::channels * sizeof(float);
  // The edges are treated as two lines, width - 1 pixels apart. Width 8 has the real columns 0 and
  // 7 and the pairs (1, 2), (3, 4), (5, 6); width 5 has only column 0 and two pairs.
  const int edges = width % 2 || width == 1 ? 1 : 2;
  const Lines fromEdges(from.first, (width - 1) * pixel, from.step, pixel),
      toEdges(to.first, (width - 1) * pixel, to.step, pixel);
  if (Layout::channels == 1 || !axis.hasRoomFor(4)) {
    for (int channel = 0; channel < Layout::written; ++channel)
      realLines<inverse, Batch<OneLine, 1>, true>(axis, fromEdges.shifted(channel * 4), toEdges.shifted(channel * 4),
                                                  edges);
  } else if constexpr (Layout::channels > 1) {
    realLines<inverse, Batch<ChannelsOfLine<Layout::written>, 1>, true>(axis, fromEdges, toEdges, edges);
  }
  // Starts at column 1, with the imaginary part one pixel after the real one.
  const Lines fromPairs(from.first + Layout::channels, 2 * pixel, from.step, pixel);
  const Lines toPairs(to.first + Layout::channels, 2 * pixel, to.step, pixel);
  complexColumns<Layout, inverse>(axis, fromPairs, toPairs, (width - 1) / 2);
}

const Plan& columnPlan(const FourierRecord& record) {
  return *reinterpret_cast<const Plan*>(reinterpret_cast<const char*>(&record) + record.column);
}

}  // namespace

template <bool inverse>
void transformComplex(const FourierRecord& record, Image<const Complex32f> src, Image<Complex32f> dst, void* buffer) {
  constexpr ptrdiff_t pixel = sizeof(Complex32f);
  const Axis rows(record, record.row, inverse, buffer), columns(record, columnPlan(record), inverse, buffer);
  const Lines inSrc(src.first, src.step, pixel, pixel / 2), inDst(dst.first, dst.step, pixel, pixel / 2);
  // The same image with the steps swapped, so that a line is a column. The second pass works in
  // place on what the rows left in dst.
  const Lines across(dst.first, pixel, dst.step, pixel / 2);
  complexRows<C1, inverse>(rows, inSrc, inDst, columns.steps.length);
  complexColumns<C1, inverse>(columns, across, across, rows.steps.length);
}
template void transformComplex<false>(const FourierRecord&, Image<const Complex32f>, Image<Complex32f>, void*);
template void transformComplex<true>(const FourierRecord&, Image<const Complex32f>, Image<Complex32f>, void*);

template <class Layout, bool inverse>
void transformReal(const FourierRecord& record, Image<const float> src, Image<float> dst, void* buffer) {
  constexpr ptrdiff_t pixel = Layout::channels * sizeof(float);
  const Axis rows(record, record.row, inverse, buffer), columns(record, columnPlan(record), inverse, buffer);
  const Image<const float> done(dst.first, dst.step);
  const Lines inDst(dst.first, dst.step, pixel, pixel);
  if constexpr (inverse) {
    // The inverse undoes the columns first, since only then does each row hold the packed spectrum
    // of a real line. The forward transform goes the other way, as its rows are real at the start.
    spectrumColumns<Layout, true>(columns, src, dst, rows.steps.length);
    realRows<Layout, true>(rows, inDst, inDst, columns.steps.length);
  } else {
    realRows<Layout, false>(rows, Lines(src.first, src.step, pixel, pixel), inDst, columns.steps.length);
    spectrumColumns<Layout, false>(columns, done, dst, rows.steps.length);
  }
}
// The template is defined in this source file, so other files can link only to the layouts listed
// here.
#define OZRI_LAYOUT(layout)                                                                                  \
  template void transformReal<layout, false>(const FourierRecord&, Image<const float>, Image<float>, void*); \
  template void transformReal<layout, true>(const FourierRecord&, Image<const float>, Image<float>, void*);
OZRI_LAYOUT(C1)
OZRI_LAYOUT(C3)
OZRI_LAYOUT(C4)
OZRI_LAYOUT(AC4)
#undef OZRI_LAYOUT

}  // namespace ozri
