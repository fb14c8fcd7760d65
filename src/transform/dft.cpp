// Fourier transforms of images of any size.
#include "ozri/dft.h"

#include "core/exports.h"
#include "transform/fourier.h"

using namespace ozri;

namespace {

// Gives callers the three steps of a transform of any size: ask for the sizes of the blocks,
// prepare a spec, then transform with that spec and a work buffer. The two helpers here serve
// complex and real images alike and compute sizes through the same imageSizes, so that what init
// prepares agrees with what getSize reported for the same arguments. The identifier given to init
// is stored in the record, and the transforms refuse a spec with another one.
Status getSize(bool real, RoiSize size, FftNorm normalisation, int32_t* specSize, int32_t* initSize,
               int32_t* bufferSize) {
  if (Status s = firstError({pointers(specSize, initSize, bufferSize), sides(size)})) return s;
  ReportedSizes sizes;
  // The true stands for a preparation buffer that the caller can't have yet; with false, a line
  // that needs one would end the query with StatusNullPointer.
  if (Status s = imageSizes<AnyLength>(size.width, size.height, real, normalisation, true, sizes)) return s;
  return report(sizes, specSize, initSize, bufferSize);
}

Status init(FourierRecord::Identifier identifier, RoiSize size, FftNorm normalisation, void* spec,
            const void* initBuffer) {
  if (Status s = firstError({pointers(spec), sides(size)})) return s;
  const bool real = identifier == FourierRecord::AnyReal;
  ReportedSizes sizes;
  // Here initBuffer only counts as present or null. Null is accepted as long as no line asks for
  // preparation memory, and the buffer isn't handed on to prepareFourier.
  if (Status s = imageSizes<AnyLength>(size.width, size.height, real, normalisation, initBuffer, sizes)) return s;
  return prepareFourier(spec, identifier, size, normalisation, sizes);
}

}  // namespace

extern "C" Status ozriDFTGetSize_C_32fc(RoiSize roiSize, FftNorm normalisation, AlgorithmHint, int32_t* specSize,
                                        int32_t* initSize, int32_t* bufferSize) {
  return getSize(false, roiSize, normalisation, specSize, initSize, bufferSize);
}
extern "C" Status ozriDFTGetSize_R_32f(RoiSize roiSize, FftNorm normalisation, AlgorithmHint, int32_t* specSize,
                                       int32_t* initSize, int32_t* bufferSize) {
  return getSize(true, roiSize, normalisation, specSize, initSize, bufferSize);
}
extern "C" Status ozriDFTInit_C_32fc(RoiSize roiSize, FftNorm normalisation, AlgorithmHint, void* spec,
                                     void* initBuffer) {
  return init(FourierRecord::AnyComplex, roiSize, normalisation, spec, initBuffer);
}
extern "C" Status ozriDFTInit_R_32f(RoiSize roiSize, FftNorm normalisation, AlgorithmHint, void* spec,
                                    void* initBuffer) {
  return init(FourierRecord::AnyReal, roiSize, normalisation, spec, initBuffer);
}

// Each line defines two functions, with R and IR added to the stem; the second passes its one
// image as source and destination. The outer brackets keep the commas between template arguments
// from splitting the macro's arguments.
OZRI_SPECTRUM(ozriDFTFwd_CToC_32fc_C1, Complex32f, (complexImage<FourierRecord::AnyComplex, false>))
OZRI_SPECTRUM(ozriDFTInv_CToC_32fc_C1, Complex32f, (complexImage<FourierRecord::AnyComplex, true>))
OZRI_SPECTRUM(ozriDFTFwd_RToPack_32f_C1, float, (realImage<FourierRecord::AnyReal, false, C1>))
OZRI_SPECTRUM(ozriDFTFwd_RToPack_32f_C3, float, (realImage<FourierRecord::AnyReal, false, C3>))
OZRI_SPECTRUM(ozriDFTFwd_RToPack_32f_C4, float, (realImage<FourierRecord::AnyReal, false, C4>))
OZRI_SPECTRUM(ozriDFTFwd_RToPack_32f_AC4, float, (realImage<FourierRecord::AnyReal, false, AC4>))
OZRI_SPECTRUM(ozriDFTInv_PackToR_32f_C1, float, (realImage<FourierRecord::AnyReal, true, C1>))
OZRI_SPECTRUM(ozriDFTInv_PackToR_32f_C3, float, (realImage<FourierRecord::AnyReal, true, C3>))
OZRI_SPECTRUM(ozriDFTInv_PackToR_32f_C4, float, (realImage<FourierRecord::AnyReal, true, C4>))
OZRI_SPECTRUM(ozriDFTInv_PackToR_32f_AC4, float, (realImage<FourierRecord::AnyReal, true, AC4>))
