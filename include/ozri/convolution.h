/* The convolution of two images, channel by channel. The result at (x, y) is the sum over i and j of
   src2(i, j) src1(x - i, y - j), and the same where the sources change places.

   algType is the sum of a road and a shape. AlgShapeFull gives every result that isn't 0 for lack of pixels, in
   width1 + width2 - 1 columns; AlgShapeValid only those for which one image lies wholly inside the other, in
   width1 - width2 + 1 columns. There is no AlgShapeSame: for as many results as src1 has pixels, cut the full ones out
   from column width2 / 2 and row height2 / 2 on. AlgAuto takes the quicker road: directly, or by Fourier transforms.
   Only where both images are some 12 to 32 pixels wide and high, AlgFft is up to ten times faster. */
#ifndef OZRI_CONVOLUTION_H
#define OZRI_CONVOLUTION_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* The size in bytes of the buffer for images of the same sizes, type and channels and the same algType. */
OZRI_API OzriStatus ozriConvGetBufferSize(OzriRoiSize src1Size, OzriRoiSize src2Size, OzriDataType dataType,
    int32_t numChannels, int32_t algType, int32_t* bufferSize);

/* Integer results are divided by the divisor, which may be negative, rounded to the nearest, halves to even, and
   clamped to their type. The reciprocal is a float, so that 345 / 230 comes out just below 1.5, and gives 1. In the
   shape AlgShapeFull, halves of bytes go up where both images are under 4 pixels wide. By Fourier transforms, which
   AlgAuto takes for large kernels, halves go to either side. */
OZRI_API OzriStatus ozriConv_16s_C1R(const int16_t* src1, int32_t src1Step, OzriRoiSize src1Size, const int16_t* src2,
    int32_t src2Step, OzriRoiSize src2Size, int16_t* dst, int32_t dstStep, int32_t divisor, int32_t algType,
    void* buffer);
OZRI_API OzriStatus ozriConv_16s_C3R(const int16_t* src1, int32_t src1Step, OzriRoiSize src1Size, const int16_t* src2,
    int32_t src2Step, OzriRoiSize src2Size, int16_t* dst, int32_t dstStep, int32_t divisor, int32_t algType,
    void* buffer);
OZRI_API OzriStatus ozriConv_16s_C4R(const int16_t* src1, int32_t src1Step, OzriRoiSize src1Size, const int16_t* src2,
    int32_t src2Step, OzriRoiSize src2Size, int16_t* dst, int32_t dstStep, int32_t divisor, int32_t algType,
    void* buffer);
OZRI_API OzriStatus ozriConv_32f_C1R(const float* src1, int32_t src1Step, OzriRoiSize src1Size, const float* src2,
    int32_t src2Step, OzriRoiSize src2Size, float* dst, int32_t dstStep, int32_t algType, void* buffer);
OZRI_API OzriStatus ozriConv_32f_C3R(const float* src1, int32_t src1Step, OzriRoiSize src1Size, const float* src2,
    int32_t src2Step, OzriRoiSize src2Size, float* dst, int32_t dstStep, int32_t algType, void* buffer);
OZRI_API OzriStatus ozriConv_32f_C4R(const float* src1, int32_t src1Step, OzriRoiSize src1Size, const float* src2,
    int32_t src2Step, OzriRoiSize src2Size, float* dst, int32_t dstStep, int32_t algType, void* buffer);
OZRI_API OzriStatus ozriConv_8u_C1R(const uint8_t* src1, int32_t src1Step, OzriRoiSize src1Size, const uint8_t* src2,
    int32_t src2Step, OzriRoiSize src2Size, uint8_t* dst, int32_t dstStep, int32_t divisor, int32_t algType,
    void* buffer);
OZRI_API OzriStatus ozriConv_8u_C3R(const uint8_t* src1, int32_t src1Step, OzriRoiSize src1Size, const uint8_t* src2,
    int32_t src2Step, OzriRoiSize src2Size, uint8_t* dst, int32_t dstStep, int32_t divisor, int32_t algType,
    void* buffer);
OZRI_API OzriStatus ozriConv_8u_C4R(const uint8_t* src1, int32_t src1Step, OzriRoiSize src1Size, const uint8_t* src2,
    int32_t src2Step, OzriRoiSize src2Size, uint8_t* dst, int32_t dstStep, int32_t divisor, int32_t algType,
    void* buffer);

#ifdef __cplusplus
}
#endif

#endif
