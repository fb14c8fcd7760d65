// What tests of transforms share: specifications and buffers of exactly the reported sizes, errors, and the order of
// packed spectra.
#pragma once

#include <gtest/gtest.h>

#include <bit>
#include <cmath>
#include <functional>

#include "ozri.h"
#include "tests/rig/guarded.h"

// Transforms with specifications of one kind.
struct Family {
  const char* name;
  // The three outputs are the bytes of the specification, of the memory used only while it's
  // initialized, and of the buffer for the transforms, in this order.
  std::function<Status(RoiSize, FftNorm, int32_t*, int32_t*, int32_t*)> getSize;
  std::function<Status(RoiSize, FftNorm, void*, void*)> init;
};

// The library takes the exponents of the sides instead of the sides, so both must be powers of
// two: 8 becomes 3, but 12 would quietly become 2 and stand for 4.
template <auto getSize, auto prepare> Family ofPowersOfTwo(const char* name) {
  auto call = [](auto function, RoiSize size, auto... others) {
    return function(std::countr_zero(unsigned(size.width)), std::countr_zero(unsigned(size.height)), others...);
  };
  return {name,
          [=](RoiSize size, FftNorm norm, int32_t* spec, int32_t* init, int32_t* buffer) {
            return call(getSize, size, norm, HintNone, spec, init, buffer);
          },
          [=](RoiSize size, FftNorm norm, void* spec, void* buffer) {
            return call(prepare, size, norm, HintNone, spec, buffer);
          }};
}
template <auto getSize, auto prepare> Family ofAnySize(const char* name) {
  return {
      name,
      [](RoiSize size, FftNorm norm, int32_t* spec, int32_t* init, int32_t* buffer) {
        return getSize(size, norm, HintNone, spec, init, buffer);
      },
      [](RoiSize size, FftNorm norm, void* spec, void* buffer) { return prepare(size, norm, HintNone, spec, buffer); }};
}
// These functions know no norm, so the one passed in is ignored. Their initialization also takes
// the specification before the size, unlike the others.
template <auto getSize, auto prepare> Family ofCosines(const char* name) {
  return {name,
          [](RoiSize size, FftNorm, int32_t* spec, int32_t* init, int32_t* buffer) {
            return getSize(size, spec, init, buffer);
          },
          [](RoiSize size, FftNorm, void* spec, void* buffer) { return prepare(spec, size, buffer); }};
}
inline const Family powersComplex = ofPowersOfTwo<ozriFFTGetSize_C_32fc, ozriFFTInit_C_32fc>("FFT C"),
                    powersReal = ofPowersOfTwo<ozriFFTGetSize_R_32f, ozriFFTInit_R_32f>("FFT R"),
                    anyComplex = ofAnySize<ozriDFTGetSize_C_32fc, ozriDFTInit_C_32fc>("DFT C"),
                    anyReal = ofAnySize<ozriDFTGetSize_R_32f, ozriDFTInit_R_32f>("DFT R"),
                    cosine = ofCosines<ozriDCTFwdGetSize_32f, ozriDCTFwdInit_32f>("DCT"),
                    cosineInverse = ofCosines<ozriDCTInvGetSize_32f, ozriDCTInvInit_32f>("DCT, inverse");

struct ReportedSizes {
  // A constructor can't use ASSERT, which returns, so a failure is only recorded and the caller
  // goes on with the sizes below.
  ReportedSizes(const Family& family, RoiSize size, FftNorm norm = FftNormNone) {
    EXPECT_EQ(family.getSize(size, norm, &spec, &init, &buffer), StatusOk);
  }
  int32_t spec = 0, init = 0, buffer = 0;
};

struct Prepared {
  // Delegates so that the sizes are known before the const blocks are made from them; the
  // temporary lives until the other constructor has finished.
  Prepared(const Family& family, RoiSize size, FftNorm norm = FftNormNone)
      : Prepared(family, size, norm, ReportedSizes(family, size, norm)) {}

  const GuardedBlock spec, buffer;

 private:
  Prepared(const Family& family, RoiSize size, FftNorm norm, const ReportedSizes& sizes)
      : spec(sizes.spec), buffer(sizes.buffer) {
    // Freed at the end of this constructor, so a specification that still pointed into it would
    // break the later transforms. If no bytes are asked for, a null pointer has to do.
    const GuardedBlock init(sizes.init);
    EXPECT_EQ(family.init(size, norm, spec.data(), sizes.init ? init.data() : nullptr), StatusOk)
        << family.name << " " << size.width << "x" << size.height;
  }
};

// The root of the mean square of the differences, as a part of that of the expected numbers.
struct Error {
  double wrong = 0, all = 0;
  void add(double found, double expected) {
    wrong += (found - expected) * (found - expected), all += expected * expected;
  }
  // With 3.1 found for 3 and 4 for 4 it's the root of 0.01 / 25, or 0.02. If all expected numbers
  // are 0, the division gives infinity or NaN.
  double relative() const { return std::sqrt(wrong / all); }
};

// Where a sample of a packed spectrum comes from: a number of the spectrum, and which part of it.
struct Source {
  int x, y;
  bool imaginary;
};
inline Source packedFrom(int width, int x, int y) {
  // Inner columns come in pairs, real then imaginary: 1 and 2 belong to column 1 of the spectrum,
  // 3 and 4 to column 2. With an odd width the last column completes a pair; with an even one it
  // has no partner.
  if (x > 0 && (x < width - 1 || width % 2)) return {(x + 1) / 2, y, x % 2 == 0};
  // The outer columns are packed downwards instead: with a height of 4, their rows hold the real
  // part of number 0, both parts of number 1 and the real part of number 2.
  return {x ? width / 2 : 0, (y + 1) / 2, y > 0 && y % 2 == 0};
}
