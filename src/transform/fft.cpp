// Fourier transforms of images whose sides are powers of two.
#include "ozri/fft.h"

#include "core/exports.h"
#include "transform/fourier.h"

using namespace ozri;

namespace {

// Gives callers size queries, preparation and transforms for images whose sides are given as
// orders, so that order 5 means 32 numbers. A caller asks for the sizes, has a spec written by the
// init function of the same kind, complex or real, and passes it to the transforms with a work
// buffer. Orders are used as they are for measuring, and become lengths only when init hands over
// to prepareFourier, which is shared with transforms of any size. From there on just the
// identifier in the record tells the two families apart.
Status getSize(bool real, int32_t orderX, int32_t orderY, FftNorm normalisation, int32_t* specSize, int32_t* initSize,
               int32_t* bufferSize) {
  if (Status s = pointers(specSize, initSize, bufferSize)) return s;
  ReportedSizes sizes;
  if (Status s = imageSizes<PowersOfTwo>(orderX, orderY, real, normalisation, true, sizes)) return s;
  return report(sizes, specSize, initSize, bufferSize);
}

Status init(FourierRecord::Identifier identifier, int32_t orderX, int32_t orderY, FftNorm normalisation, void* spec,
            const void* initBuffer) {
  // The bound keeps the shifts below within int32_t: 1 << 30 is 1073741824, and one order more
  // would not fit. The check must therefore come before the lengths are formed.
  auto known = [](int32_t order) { return require(order >= 0 && order <= 30, StatusFftOrderError); };
  if (Status s = firstError({known(orderX), known(orderY), pointers(spec)})) return s;
  const bool real = identifier == FourierRecord::PowersReal;
  ReportedSizes sizes;
  // Measures again, since the record needs the work size, and lets a null initBuffer pass only
  // where neither the rows nor the columns need preparation memory.
  if (Status s = imageSizes<PowersOfTwo>(orderX, orderY, real, normalisation, initBuffer, sizes)) return s;
  // Orders 3 and 5 give an image 8 wide and 32 high, whose columns get a plan of their own; with
  // equal orders, a complex image has one plan for both.
  return prepareFourier(spec, identifier, {1 << orderX, 1 << orderY}, normalisation, sizes);
}

}  // namespace

extern "C" Status ozriFFTGetSize_C_32fc(int32_t orderX, int32_t orderY, FftNorm normalisation, AlgorithmHint,
                                        int32_t* specSize, int32_t* initSize, int32_t* bufferSize) {
  return getSize(false, orderX, orderY, normalisation, specSize, initSize, bufferSize);
}
extern "C" Status ozriFFTGetSize_R_32f(int32_t orderX, int32_t orderY, FftNorm normalisation, AlgorithmHint,
                                       int32_t* specSize, int32_t* initSize, int32_t* bufferSize) {
  return getSize(true, orderX, orderY, normalisation, specSize, initSize, bufferSize);
}
extern "C" Status ozriFFTInit_C_32fc(int32_t orderX, int32_t orderY, FftNorm normalisation, AlgorithmHint, void* spec,
                                     void* initBuffer) {
  return init(FourierRecord::PowersComplex, orderX, orderY, normalisation, spec, initBuffer);
}
extern "C" Status ozriFFTInit_R_32f(int32_t orderX, int32_t orderY, FftNorm normalisation, AlgorithmHint, void* spec,
                                    void* initBuffer) {
  return init(FourierRecord::PowersReal, orderX, orderY, normalisation, spec, initBuffer);
}

// The identifier must be the one that the matching init function stores, or the transform returns
// StatusSpecMismatch; the bool after it is true for the inverse.
OZRI_SPECTRUM(ozriFFTFwd_CToC_32fc_C1, Complex32f, (complexImage<FourierRecord::PowersComplex, false>))
OZRI_SPECTRUM(ozriFFTInv_CToC_32fc_C1, Complex32f, (complexImage<FourierRecord::PowersComplex, true>))
OZRI_SPECTRUM(ozriFFTFwd_RToPack_32f_C1, float, (realImage<FourierRecord::PowersReal, false, C1>))
OZRI_SPECTRUM(ozriFFTFwd_RToPack_32f_C3, float, (realImage<FourierRecord::PowersReal, false, C3>))
OZRI_SPECTRUM(ozriFFTFwd_RToPack_32f_C4, float, (realImage<FourierRecord::PowersReal, false, C4>))
OZRI_SPECTRUM(ozriFFTFwd_RToPack_32f_AC4, float, (realImage<FourierRecord::PowersReal, false, AC4>))
OZRI_SPECTRUM(ozriFFTInv_PackToR_32f_C1, float, (realImage<FourierRecord::PowersReal, true, C1>))
OZRI_SPECTRUM(ozriFFTInv_PackToR_32f_C3, float, (realImage<FourierRecord::PowersReal, true, C3>))
OZRI_SPECTRUM(ozriFFTInv_PackToR_32f_C4, float, (realImage<FourierRecord::PowersReal, true, C4>))
OZRI_SPECTRUM(ozriFFTInv_PackToR_32f_AC4, float, (realImage<FourierRecord::PowersReal, true, AC4>))
