// Cosine transforms of images of any size. Short lines are transformed by sums. From longer ones a Fourier transform
// gives two coefficients at a time, when they are read in another order: the even samples, then the odd ones backwards.
#include "ozri/dct.h"

#include <bit>
#include <cmath>
#include <cstddef>

#include "core/checks.h"
#include "ozri/dct8x8.h"
#include "transform/dctshort.h"
#include "transform/reallines.h"
#include "transform/reported.h"
#include "transform/squares.h"

using namespace ozri;

namespace {

// Lines of one length.
struct CosinePlan {
  // A distance in bytes from the start of the record, which inRecord turns into a pointer. Lengths
  // 1, 2, 4 and 8 need no such table.
  int32_t factors;  // cosines for sums, or a Root for each pair of coefficients
  RealPlan real;    // where there are such
};

struct CosineRecord {
  // Fixed: callers recognise records by these numbers.
  enum Identifier : int32_t { Forward = 31, Inverse = 32 };

  Identifier identifier;  // written last: a record whose preparation failed is none
  int32_t width, height;
  // The reported size of the buffer, less the 64 bytes set aside for moving to a boundary.
  int32_t workBytes;  // that of a block of 8x8 ends here
  int32_t column;     // where the plan for columns lies: that for rows where they are as long
  CosinePlan row;
};

bool isBlock(RoiSize size) { return size.width == 8 && size.height == 8; }
bool hasFormula(int length) { return length <= 8 && std::has_single_bit(uint32_t(length)); }
// Powers of two are left out even where they are short enough: 16 has neither a formula nor sums,
// and gets a Fourier transform.
bool hasSums(int length) { return length <= longestSum && !std::has_single_bit(uint32_t(length)); }

// Without an init buffer this fails only if one of the lengths needs one. getSize passes true,
// since it merely asks for the sizes.
Status sizesOf(RoiSize size, bool hasInitBuffer, ReportedSizes& all) {
  if (isBlock(size)) {
    all = {128, 0, 1088};
    return StatusOk;
  }
  ReportedSizes row, column;
  auto line = [&](int32_t length, ReportedSizes& one) {
    if (Status s = dctSizes(length, one)) return s;
    return require(one.init == 0 || hasInitBuffer, StatusNullPointer);
  };
  if (Status s = line(size.width, row)) return s;
  // Columns as long as the rows share their plan and add nothing to the record, but they still
  // need work memory.
  column = {0, 0, row.work};
  if (size.height != size.width)
    if (Status s = line(size.height, column)) return s;
  all.spec = roundUp<64>(row.spec) + roundUp<64>(column.spec) + 128;
  all.init = withSlack(roundUp<64>(std::max(row.init, column.init)));
  // Rows and columns are transformed one after the other in the same buffer, so the larger need
  // decides. The products are made in 64 bits, as 32 times a height can exceed 32.
  all.work = std::max(row.work + 16 * int64_t(size.width), column.work + 32 * int64_t(size.height));
  all.work = roundUp<64>(all.work) + 64;
  return StatusOk;
}

void prepare(void* record, RecordTables& tables, int32_t length, bool inverse, CosinePlan& plan) {
  // Set before the early return below: Lengthwise takes its length from here, and roots of 0 say
  // that there is no Fourier transform.
  plan.real.length = length, plan.real.roots = 0;
  const double ends = 1 / std::sqrt(double(length)), others = std::sqrt(2.0) / std::sqrt(double(length));
  if (hasFormula(length)) return;
  if (hasSums(length)) {
    // One turn of the cosine in 4 * length steps. The angles of the transform, (2n + 1)kπ / (2 *
    // length), are multiples of that step, so the table covers them: with length 3 its entries lie
    // 30 degrees apart.
    float* cosines = tables.add<float>(plan.factors, 4 * length);
    for (int i = 0; i < 4 * length; ++i)
      cosines[i] = static_cast<float>(std::cos(i * (6.283185307179586 / (4 * length))));
  } else {
    prepareReal(record, tables, length, plan.real);
    // Coefficients k and length - k share a factor. A length of 16 needs eight: number 0 serves
    // coefficients 0 and 8, and numbers 1 to 7 serve the pairs from 1 and 15 to 7 and 9.
    Root* factors = tables.add<Root>(plan.factors, (length + 1) / 2);
    factors[0] = {static_cast<float>(ends), 0};
    for (int k = 1; k < (length + 1) / 2; ++k) {
      // The inverse has to undo the forward scale s, and also the factor of length that an
      // unscaled Fourier transform there and back brings in: 1 / (length * s) is s / 2. For length
      // 32, s is 0.25 and the inverse takes 0.125.
      const double angle = 3.141592653589793 / (2.0 * length) * k, scale = inverse ? others / 2 : others;
      factors[k] = {static_cast<float>(scale * std::cos(angle)), static_cast<float>(scale * std::sin(angle))};
    }
  }
}

template <CosineRecord::Identifier identifier> Status init(void* spec, RoiSize size, const void* initBuffer) {
  if (Status s = firstError({pointers(spec), sides(size)})) return s;
  ReportedSizes sizes;
  int32_t specSize, initSize, workSize;
  if (Status s = sizesOf(size, initBuffer, sizes)) return s;
  if (Status s = report(sizes, &specSize, &initSize, &workSize)) return s;
  auto* record = atBoundary64<CosineRecord>(spec);
  record->width = size.width, record->height = size.height;
  record->workBytes = workSize - 64;
  // Blocks of 8x8 leave column and row unset, so transform has to branch off for them before it
  // reads either.
  if (!isBlock(size)) {
    RecordTables tables(record, sizeof(CosineRecord), 16);
    prepare(record, tables, size.width, identifier == CosineRecord::Inverse, record->row);
    record->column = offsetof(CosineRecord, row);
    if (size.height != size.width) {
      CosinePlan* column = tables.add<CosinePlan>(record->column, 1);
      prepare(record, tables, size.height, identifier == CosineRecord::Inverse, *column);
    }
  }
  record->identifier = identifier;
  return StatusOk;
}

// The sizes don't depend on the direction, so forward and inverse transforms share this.
Status getSize(RoiSize size, int32_t* specSize, int32_t* initSize, int32_t* bufferSize) {
  if (Status s = firstError({pointers(specSize, initSize, bufferSize), sides(size)})) return s;
  ReportedSizes sizes;
  if (Status s = sizesOf(size, true, sizes)) return s;
  return report(sizes, specSize, initSize, bufferSize);
}

// Samples in the order that the Fourier transform wants, and their coefficients, of which each number of its spectrum
// gives two.
template <class B> struct Folded {
  using V = typename B::V;
  using Number = Complex<V>;

  // With length 8 the order is 0 2 4 6 7 5 3 1. With length 5 it is 0 2 4 3 1: there n = 3 gives 2
  // * (5 - 3) - 1 = 3.
  ptrdiff_t at(ptrdiff_t n) const { return (2 * n < length ? 2 * n : 2 * (length - n) - 1) * step; }
  V sample(const B& line, ptrdiff_t n, int part) const { return line.one(at(n), part); }
  void putSample(const B& line, ptrdiff_t n, int part, V v) const { line.putOne(at(n), part, v); }
  Number samples(const B& line, ptrdiff_t n, int part) const {
    return {sample(line, n, part), sample(line, n + 1, part)};
  }
  void putSamples(const B& line, ptrdiff_t n, int part, Number z) const {
    putSample(line, n, part, z.re), putSample(line, n + 1, part, z.im);
  }

  // Number k of the spectrum is made from two real coefficients, as (X[k] - iX[length - k]) times
  // the factor. k has to be above 0 and below length / 2; ends() takes care of the others.
  Number number(const B& line, ptrdiff_t k, int part) const {
    return conjugate(Number{line.one(k * step, part), line.one((length - k) * step, part)}) * factors[k];
  }
  // The way back from number(): once turned by the conjugate factor, the real part is coefficient
  // k, and the negated imaginary part is coefficient length - k.
  void putNumber(const B& line, ptrdiff_t k, int part, Number z) const {
    const Number both = z * conjugate(factors[k]);
    line.putOne(k * step, part, both.re);
    line.putOne((length - k) * step, part, inAllLanes<V>(0) - both.im);
  }
  // Numbers 0 and length / 2 of the spectrum are real, so they travel as one complex number. The
  // middle coefficient takes the scale of the first, because sqrt(2 / length) * cos(π / 4) is 1 /
  // sqrt(length).
  Number ends(const B& line, int part) const {
    return Number{line.one(0, part), line.one(length / 2 * step, part)} * factors[0].re;
  }
  void putEnds(const B& line, int part, Number z) const {
    line.putOne(0, part, z.re * inAllLanes<V>(factors[0].re));
    // An odd length has no middle: with 5, coefficient 2 belongs to the pair 2 and 3, and writing
    // it here would spoil that.
    if (length % 2 == 0) line.putOne(length / 2 * step, part, z.im * inAllLanes<V>(factors[0].re));
  }

  ptrdiff_t step, length;
  const Root* factors;
};

template <bool inverse, class V> void transformShort(V* x, int length, const float* cosines) {
  switch (length) {
    case 1:
      return;
    case 2:
      // For two samples the orthonormal transform is its own inverse.
      return forwardCosine2(x);
    case 4:
      return inverse ? inverseCosine4(x) : forwardCosine4(x);
    case 8:
      return inverse ? inverseCosine8(x) : forwardCosine8(x);
  }
  const Factor<V> first(static_cast<float>(1 / std::sqrt(double(length))));
  const Factor<V> others(static_cast<float>(std::sqrt(2.0) / std::sqrt(double(length))));
  auto scale = [&] {
    x[0] = first * x[0];
    for (int k = 1; k < length; ++k) x[k] = others * x[k];
  };
  // The scales belong to the coefficients, which the inverse starts from and the forward transform
  // ends with. Hence the opposite orders.
  if (inverse)
    scale(), inverseCosineSums(x, length, cosines);
  else
    forwardCosineSums(x, length, cosines), scale();
}

// The lines of one axis.
template <class Layout, bool inverse> class Lengthwise {
 public:
  Lengthwise(const CosineRecord& record, const CosinePlan& plan, WorkMemory buffer)
      : record(record), plan(plan), length(plan.real.length), buffer(buffer) {}

  // Columns of an image, in place. They lie side by side, and fill whole vectors but for the last of them.
  void columns(Lines image, int count) const {
    using Unit = UnitFor<Layout, FourColumns>;
    constexpr int most = 16;  // at a time: eight, and eight more where lines go in pairs
    // Of the columns that aren't done yet, full groups of sixteen go first. With 37 columns and
    // none done, 32 are transformed here and the last 5 through rows().
    const int done = columnsInSquares(image, count), whole = count - (count - done) % most;
    if (done < whole) transform<Unit>(image.fromLine(done), image.fromLine(done), whole - done, most);
    if (whole < count) rows(image.fromLine(whole), image.fromLine(whole), count - whole);
  }
  void rows(Lines from, Lines to, int count) const {
    // Each coefficient goes to four places of a row at a time: eight long rows would compete for the same places of the
    // cache.
    const bool atMostFour = Layout::channels == 1 && !inverse && plan.real.roots && length > 1024 && isCrowded(to.line);
    transform<UnitFor<Layout, FourLines>>(from, to, count, atMostFour ? std::min(count, 4) : count);
  }

 private:
  int columnsInSquares(Lines image, int count) const {
    using Unit = UnitFor<Layout, FourColumns>;
    int done = 0;
    // Worth it where neighbours in a column lie a multiple of 2048 bytes apart and so compete for
    // a few sets of the cache. Otherwise done stays 0, and columns() handles them all.
    if (plan.real.roots && image.number % 2048 == 0)
      withArea(&record, plan.real.plan, buffer, [&](const TransformArea& area) {
        area.withRoomFor<Batch<InSquares<Unit>, 2>>([&](const auto& room) {
          done = inSquares<Layout>(image, image, length, count,
                                   [&](Lines batch, int columns) { realLines(room, batch, batch, columns); });
        });
      });
    return done;
  }

  template <class Unit> void transform(Lines from, Lines to, int count, int sideBySide) const {
    if (hasFormula(length) || hasSums(length)) return shortLines<Batch<Unit, 1>>(from, to, count);
    withArea(&record, plan.real.plan, buffer, [&](const TransformArea& area) {
      inBatches<Layout, Unit>(area, sideBySide, [&](const auto& room, ptrdiff_t channel) {
        realLines(room, from.shifted(channel), to.shifted(channel), count);
      });
    });
  }
  template <class B> void realLines(const RoomFor<B>& room, Lines from, Lines to, int count) const {
    const Root *roots = plan.real.rootsIn(&record), *factors = inRecord<Root>(&record, plan.factors);
    // Source and destination get a Folded each, as the distance between elements may differ.
    const RealLines<B, Folded<B>, isInSquares<B> ? Way::InHalves : Way::ByLength> lines(
        room, length, roots, Folded<B>{from.number, length, factors}, Folded<B>{to.number, length, factors});
    if constexpr (inverse)
      lines.inverse(from, to, count);
    else
      lines.forward(from, to, count);
  }

  template <class B> void shortLines(Lines from, Lines to, int count) const {
    const auto* cosines = inRecord<float>(&record, plan.factors);
    for (int i = 0; i < count; i += B::lines) {
      const B src(from, i, count - 1), dst(to, i, count - 1);
      typename B::V x[longestSum];
      // The whole line is read before any of it is written, so from and to may be the same, as
      // they are for columns.
      for (int n = 0; n < length; ++n) x[n] = src.one(n * from.number, 0);
      transformShort<inverse>(x, length, cosines);
      for (int n = 0; n < length; ++n) dst.putOne(n * to.number, 0, x[n]);
    }
  }

  const CosineRecord& record;
  const CosinePlan& plan;
  const int length;
  const WorkMemory buffer;
};

// Fixed: images of 8x8 have the results of single blocks.
template <class Layout, bool inverse> void transformBlock(Image<const float> src, Image<float> dst) {
  const auto from = pixels<Layout::channels>(src.first, src.step);
  const auto to = pixels<Layout::channels>(dst.first, dst.step);
  // The channels are taken apart, since the function for blocks works on 64 floats side by side.
  // All are read before the first is written back, and channels from Layout::written on are left
  // as they are in dst.
  float blocks[Layout::written][64];
  for (int c = 0; c < Layout::written; ++c) {
    for (int i = 0; i < 64; ++i) blocks[c][i] = from.row(i / 8)[i % 8][c];
    (inverse ? ozriDCT8x8Inv_32f_C1I : ozriDCT8x8Fwd_32f_C1I)(blocks[c]);
  }
  for (int c = 0; c < Layout::written; ++c)
    for (int i = 0; i < 64; ++i) to.row(i / 8)[i % 8].set(c, blocks[c][i]);
}

template <class Layout, bool inverse>
Status transform(const float* src, int32_t srcStep, float* dst, int32_t dstStep, const void* spec, void* buffer) {
  // Fixed: inverse transforms of four channels look at the buffer before the specification.
  if (Status s = pointers(spec)) return s;
  if (inverse && Layout::channels == 4)
    if (Status s = pointers(buffer)) return s;
  const auto& record = *atBoundary64<CosineRecord>(spec);
  const auto expected = inverse ? CosineRecord::Inverse : CosineRecord::Forward;
  // The identifier tells for which direction init prepared the record, so a forward record is
  // refused by an inverse transform. It is listed ahead of the image pointers.
  if (Status s = firstError({require(record.identifier == expected, StatusSpecMismatch), pointers(src, dst),
                             steps(srcStep, dstStep), pointers(buffer)}))
    return s;
  if (isBlock({record.width, record.height})) {
    transformBlock<Layout, inverse>({src, srcStep}, {dst, dstStep});
    return StatusOk;
  }
  constexpr ptrdiff_t pixel = Layout::channels * sizeof(float);
  const auto& column = *inRecord<CosinePlan>(&record, record.column);
  // Columns seen as lines: one pixel from line to line, and dstStep from element to element.
  const Lines across(dst, pixel, dstStep, pixel);
  const WorkMemory work{atBoundary64<char>(buffer), record.workBytes};
  // Rows go from src to dst, and then the columns are transformed within dst, so the second pass
  // needs the first to be complete. Both use the same work memory in turn.
  Lengthwise<Layout, inverse>(record, record.row, work)
      .rows(Lines(src, srcStep, pixel, pixel), Lines(dst, dstStep, pixel, pixel), record.height);
  Lengthwise<Layout, inverse>(record, column, work).columns(across, record.width);
  return StatusOk;
}

}  // namespace

extern "C" Status ozriDCTFwdGetSize_32f(RoiSize roiSize, int32_t* specSize, int32_t* initSize, int32_t* bufferSize) {
  return getSize(roiSize, specSize, initSize, bufferSize);
}
extern "C" Status ozriDCTInvGetSize_32f(RoiSize roiSize, int32_t* specSize, int32_t* initSize, int32_t* bufferSize) {
  return getSize(roiSize, specSize, initSize, bufferSize);
}
extern "C" Status ozriDCTFwdInit_32f(void* spec, RoiSize roiSize, void* initBuffer) {
  return init<CosineRecord::Forward>(spec, roiSize, initBuffer);
}
extern "C" Status ozriDCTInvInit_32f(void* spec, RoiSize roiSize, void* initBuffer) {
  return init<CosineRecord::Inverse>(spec, roiSize, initBuffer);
}

// The direction is fixed for each entry point, and decides which identifier its record must have.
#define OZRI_COSINE(name, layout, inverse)                                                                 \
  extern "C" Status name(const float* src, int32_t srcStep, float* dst, int32_t dstStep, const void* spec, \
                         void* buffer) {                                                                   \
    return transform<layout, inverse>(src, srcStep, dst, dstStep, spec, buffer);                           \
  }
OZRI_COSINE(ozriDCTFwd_32f_C1R, C1, false)
OZRI_COSINE(ozriDCTFwd_32f_C3R, C3, false)
OZRI_COSINE(ozriDCTFwd_32f_C4R, C4, false)
OZRI_COSINE(ozriDCTFwd_32f_AC4R, AC4, false)
OZRI_COSINE(ozriDCTInv_32f_C1R, C1, true)
OZRI_COSINE(ozriDCTInv_32f_C3R, C3, true)
OZRI_COSINE(ozriDCTInv_32f_C4R, C4, true)
OZRI_COSINE(ozriDCTInv_32f_AC4R, AC4, true)
