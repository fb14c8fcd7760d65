// Fourier transforms of images. Those of powers of two and those of any size are one; the two families differ in how
// sizes are given and reported, and in their records' identifiers.
#pragma once

#include <algorithm>

#include "core/checks.h"
#include "core/image.h"
#include "transform/reallines.h"
#include "transform/reported.h"

namespace ozri {

struct FourierRecord {
  // Fixed: callers recognise records by these numbers.
  enum Identifier : int32_t { PowersComplex = 25, PowersReal = 26, AnyComplex = 27, AnyReal = 28 };

  Identifier identifier;  // written last: a record whose preparation failed is none
  FftNorm normalisation;
  int32_t workBytes;  // from the first 64-byte boundary of the caller's buffer on
  int32_t column;     // where the plan for complex columns lies: that for rows where they are as long
  RealPlan row;       // for complex images without roots of its own
};

// What the lines of an image report: rows, columns where their length differs, and for real images the complex columns
// of their spectra. Lengths are given as Measure understands them: as orders or as they are.
struct PowersOfTwo {
  static constexpr auto complexLine = fftSizes, realLine = fftRealSizes;
  static int64_t length(int order) { return int64_t(1) << order; }
};
struct AnyLength {
  static constexpr auto complexLine = dftSizes, realLine = dftRealSizes;
  static int64_t length(int length) { return length; }
};

// Without a buffer for the preparation, the first line that needs one decides.
template <class Measure>
Status imageSizes(int x, int y, bool real, FftNorm normalisation, bool hasInitBuffer, ReportedSizes& all) {
  all = {64, 0, 0};
  auto line = [&](auto sizesOf, int measure, ReportedSizes& one) {
    if (Status s = sizesOf(measure, normalisation, one)) return s;
    if (one.init > 0 && !hasInitBuffer) return StatusNullPointer;
    all.spec += roundUp<64>(one.spec), all.init += roundUp<64>(one.init);
    return StatusOk;
  };
  ReportedSizes row, column;
  const auto sizesOf = real ? Measure::realLine : Measure::complexLine;
  if (Status s = line(sizesOf, x, row)) return s;
  column = row;
  if (x != y)
    if (Status s = line(sizesOf, y, column)) return s;
  const int64_t width = Measure::length(x), height = Measure::length(y);
  if (real) {
    ReportedSizes complexColumn;
    if (Status s = line(Measure::complexLine, y, complexColumn)) return s;
    all.work = std::max({16 * width + row.work, 16 * height + column.work, 64 * height + complexColumn.work});
  } else {
    all.work = std::max(row.work, 64 * height + column.work);
  }
  all = {withSlack(all.spec), withSlack(all.init), withSlack(roundUp<64>(all.work))};
  return StatusOk;
}

// Writes the record for an image whose sizes have been checked.
Status prepareFourier(void* block, FourierRecord::Identifier identifier, RoiSize size, FftNorm normalisation,
                      const ReportedSizes& reported);

// src and dst may be the same image.
void transformComplex(const FourierRecord& record, bool inverse, Image<const Complex32f> src, Image<Complex32f> dst,
                      void* buffer);
template <class Layout, bool inverse>
void transformReal(const FourierRecord& record, Image<const float> src, Image<float> dst, void* buffer);

// Of exported functions: the record, where it is one of their kind and nothing else is missing.
template <FourierRecord::Identifier identifier, class T>
Status checked(const T* src, int32_t srcStep, const T* dst, int32_t dstStep, const void* spec, const void* buffer) {
  if (Status s = pointers(spec)) return s;
  return firstError({require(atBoundary64<FourierRecord>(spec)->identifier == identifier, StatusSpecMismatch),
                     pointers(src, dst), steps(srcStep, dstStep), pointers(buffer)});
}

template <FourierRecord::Identifier identifier, bool inverse>
Status complexImage(const Complex32f* src, int32_t srcStep, Complex32f* dst, int32_t dstStep, const void* spec,
                    void* buffer) {
  if (Status s = checked<identifier>(src, srcStep, dst, dstStep, spec, buffer)) return s;
  transformComplex(*atBoundary64<FourierRecord>(spec), inverse, {src, srcStep}, {dst, dstStep}, buffer);
  return StatusOk;
}
template <FourierRecord::Identifier identifier, bool inverse, class Layout>
Status realImage(const float* src, int32_t srcStep, float* dst, int32_t dstStep, const void* spec, void* buffer) {
  if (Status s = checked<identifier>(src, srcStep, dst, dstStep, spec, buffer)) return s;
  transformReal<Layout, inverse>(*atBoundary64<FourierRecord>(spec), {src, srcStep}, {dst, dstStep}, buffer);
  return StatusOk;
}

// Exports a function and its in-place form: OZRI_SPECTRUM(stem, pixel type, template arguments in brackets ...).
#define OZRI_SPECTRUM(stem, T, function)                                                                              \
  extern "C" Status stem##R(const T* src, int32_t srcStep, T* dst, int32_t dstStep, const void* spec, void* buffer) { \
    return OZRI_BARE function(src, srcStep, dst, dstStep, spec, buffer);                                              \
  }                                                                                                                   \
  extern "C" Status stem##IR(T* srcDst, int32_t srcDstStep, const void* spec, void* buffer) {                         \
    return OZRI_BARE function(srcDst, srcDstStep, srcDst, srcDstStep, spec, buffer);                                  \
  }

}  // namespace ozri
