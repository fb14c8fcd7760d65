/* Packed spectra of real images, as ozri/dft.h describes them: their products, and their conversion from and to whole
   spectra. Sizes are those of the image. There is no quotient: extend both to whole spectra, divide these, and pack the
   result. */
#ifndef OZRI_PACKED_H
#define OZRI_PACKED_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* The product of two spectra is that of the images' circular convolution. */
OZRI_API OzriStatus ozriMulPack_32f_AC4IR(const float* src, int32_t srcStep, float* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMulPack_32f_AC4R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    float* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMulPack_32f_C1IR(const float* src, int32_t srcStep, float* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMulPack_32f_C1R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    float* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMulPack_32f_C3IR(const float* src, int32_t srcStep, float* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMulPack_32f_C3R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    float* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMulPack_32f_C4IR(const float* src, int32_t srcStep, float* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMulPack_32f_C4R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    float* dst, int32_t dstStep, OzriRoiSize roiSize);

/* The first spectrum times the conjugate of the second, which gives their circular correlation. In place the second is
   srcDst. */
OZRI_API OzriStatus ozriMulPackConj_32f_AC4IR(const float* src, int32_t srcStep, float* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMulPackConj_32f_AC4R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    float* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMulPackConj_32f_C1IR(const float* src, int32_t srcStep, float* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMulPackConj_32f_C1R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    float* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMulPackConj_32f_C3IR(const float* src, int32_t srcStep, float* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMulPackConj_32f_C3R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    float* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMulPackConj_32f_C4IR(const float* src, int32_t srcStep, float* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriMulPackConj_32f_C4R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    float* dst, int32_t dstStep, OzriRoiSize roiSize);

/* Whole spectra of real images to packed ones, and back. Only what is kept is read: columns up to half the width. */
OZRI_API OzriStatus ozriCplxExtendToPack_32fc32f_C1R(const OzriComplex32f* src, int32_t srcStep, OzriRoiSize roiSize,
    float* dst, int32_t dstStep);
OZRI_API OzriStatus ozriCplxExtendToPack_32fc32f_C3R(const OzriComplex32f* src, int32_t srcStep, OzriRoiSize roiSize,
    float* dst, int32_t dstStep);
OZRI_API OzriStatus ozriPackToCplxExtend_32f32fc_C1R(const float* src, OzriRoiSize roiSize, int32_t srcStep,
    OzriComplex32f* dst, int32_t dstStep);

#ifdef __cplusplus
}
#endif

#endif
