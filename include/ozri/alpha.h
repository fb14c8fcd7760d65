/* Alpha composition of a first image with a second one. With colours A and B that are multiplied by their alphas a and
   b, where 1 is opaque, the result is

     AlphaOver  A + B (1 - a)          AlphaAtop  A b + B (1 - a)
     AlphaIn    A b                    AlphaXor   A (1 - b) + B (1 - a)
     AlphaOut   A (1 - b)              AlphaPlus  A + B

   and is multiplied by its own alpha, which follows from a and b in the same way. These six operations multiply the
   sources by their alphas first; those named Premul expect it done. Opaque is the largest value of an integer type,
   where results end too, and 1 for floats. */
#ifndef OZRI_ALPHA_H
#define OZRI_ALPHA_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* Every pixel has an alpha: the fourth channel (AC4), the fourth plane (AP4), or nothing else (AC1). The result has
   one too. In place, the image is the second source. */
OZRI_API OzriStatus ozriAlphaComp_16s_AC1R(const int16_t* src1, int32_t src1Step, const int16_t* src2,
    int32_t src2Step, int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlphaOp operation);
/* The arrays hold interleaved pixels of four samples, and roiSize bounds the work for all three
   images, so each needs a full region from its pointer on. The largest int16_t, 32767, stands for
   an alpha of 1. */
OZRI_API OzriStatus ozriAlphaComp_16s_AC4R(const int16_t* src1, int32_t src1Step, const int16_t* src2,
    int32_t src2Step, int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlphaOp operation);
/* Opaque is 65535 here and 32767 in the signed variants, so the same bits mean different alphas:
   32767 is opaque as int16_t but only about one half as uint16_t. Casting pointers to reach the
   other variant changes the composition. */
OZRI_API OzriStatus ozriAlphaComp_16u_AC1R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2,
    int32_t src2Step, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlphaOp operation);
OZRI_API OzriStatus ozriAlphaComp_16u_AC4R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2,
    int32_t src2Step, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlphaOp operation);
/* Each image is an array of four plane pointers with the alpha plane at index 3. One step serves
   all four planes of an image, so they must share the same row distance. In C, unlike C++, passing
   an array of plain uint16_t pointers for src1 or src2 needs a cast, because const is added below
   the first level. */
OZRI_API OzriStatus ozriAlphaComp_16u_AP4R(const uint16_t* const src1[], int32_t src1Step,
    const uint16_t* const src2[], int32_t src2Step, uint16_t* const dst[], int32_t dstStep, OzriRoiSize roiSize,
    OzriAlphaOp operation);
/* With no colours there is only the alpha to work out. For a = 0.5 and b = 0.5, AlphaOver gives
   0.5 + 0.5 * 0.5 = 0.75, AlphaIn and AlphaOut give 0.25, and AlphaXor gives 0.25 + 0.25 = 0.5. */
OZRI_API OzriStatus ozriAlphaComp_32f_AC1R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    float* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlphaOp operation);
/* Take a colour of 0.8 with alpha 0.5 over a colour of 0.4 with alpha 1. AlphaOver gives 0.8 * 0.5
   + 0.4 * 1 * (1 - 0.5) = 0.6, and the alpha becomes 0.5 + 1 * 0.5 = 1. As the result is opaque,
   0.6 is also its plain colour. */
OZRI_API OzriStatus ozriAlphaComp_32f_AC4R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    float* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlphaOp operation);
/* Opaque is 2147483647, which a float cannot hold: it rounds to 2147483648, and converting that
   back to int32_t is undefined. An alpha worked out in float needs care at the top of the range. */
OZRI_API OzriStatus ozriAlphaComp_32s_AC1R(const int32_t* src1, int32_t src1Step, const int32_t* src2,
    int32_t src2Step, int32_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlphaOp operation);
OZRI_API OzriStatus ozriAlphaComp_32s_AC4R(const int32_t* src1, int32_t src1Step, const int32_t* src2,
    int32_t src2Step, int32_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlphaOp operation);
/* The unsigned scale ends at 4294967295, about twice the signed one, so alphas have to be rescaled
   when they move between 32s and 32u images. */
OZRI_API OzriStatus ozriAlphaComp_32u_AC1R(const uint32_t* src1, int32_t src1Step, const uint32_t* src2,
    int32_t src2Step, uint32_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlphaOp operation);
OZRI_API OzriStatus ozriAlphaComp_32u_AC4R(const uint32_t* src1, int32_t src1Step, const uint32_t* src2,
    int32_t src2Step, uint32_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlphaOp operation);
/* With a = 51, which is 0.2, and b = 255, AlphaOver and AlphaAtop give 255, AlphaIn 51, AlphaOut 0
   and AlphaXor 204. AlphaPlus would reach 306 and ends at 255. */
OZRI_API OzriStatus ozriAlphaComp_8u_AC1R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlphaOp operation);
/* A result is already multiplied by its alpha, so as a source of a further composition it needs a
   Premul operation. With a plain one, a colour of 200 with alpha 51, stored as 40, would be
   multiplied again and count as 8. */
OZRI_API OzriStatus ozriAlphaComp_8u_AC4R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlphaOp operation);
OZRI_API OzriStatus ozriAlphaComp_8u_AP4R(const uint8_t* const src1[], int32_t src1Step, const uint8_t* const src2[],
    int32_t src2Step, uint8_t* const dst[], int32_t dstStep, OzriRoiSize roiSize, OzriAlphaOp operation);
/* The order of the sources matters, as only AlphaXor and AlphaPlus are symmetric. With AlphaOver,
   src lies on top and srcDst is the background; to put the changing image on top, use the form
   with two sources and pass it as src1. */
OZRI_API OzriStatus ozriAlphaComp_16s_AC4IR(const int16_t* src, int32_t srcStep, int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, OzriAlphaOp operation);
OZRI_API OzriStatus ozriAlphaComp_16u_AC4IR(const uint16_t* src, int32_t srcStep, uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, OzriAlphaOp operation);
/* The const in srcDst protects the four pointers in the array, not the samples they point to,
   which are overwritten. */
OZRI_API OzriStatus ozriAlphaComp_16u_AP4IR(const uint16_t* const src[], int32_t srcStep, uint16_t* const srcDst[],
    int32_t srcDstStep, OzriRoiSize roiSize, OzriAlphaOp operation);
/* Even a fully transparent src changes srcDst under AlphaOver, because the background is
   multiplied by its own alpha: a colour of 0.5 with alpha 0.5 becomes 0.25, and its alpha remains
   0.5. Repeated calls on one image therefore darken it unless a Premul operation is used. */
OZRI_API OzriStatus ozriAlphaComp_32f_AC4IR(const float* src, int32_t srcStep, float* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, OzriAlphaOp operation);
OZRI_API OzriStatus ozriAlphaComp_32s_AC4IR(const int32_t* src, int32_t srcStep, int32_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, OzriAlphaOp operation);
OZRI_API OzriStatus ozriAlphaComp_32u_AC4IR(const uint32_t* src, int32_t srcStep, uint32_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, OzriAlphaOp operation);
OZRI_API OzriStatus ozriAlphaComp_8u_AC4IR(const uint8_t* src, int32_t srcStep, uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, OzriAlphaOp operation);
OZRI_API OzriStatus ozriAlphaComp_8u_AP4IR(const uint8_t* const src[], int32_t srcStep, uint8_t* const srcDst[],
    int32_t srcDstStep, OzriRoiSize roiSize, OzriAlphaOp operation);

/* One alpha for all pixels of an image. The fourth channel or plane of AC4 and AP4 images stays. In place, the image is
   the second source. Where dst overlaps a source in part, each sample is composed of the results before it: from left
   to right, row by row. */
OZRI_API OzriStatus ozriAlphaCompC_16s_C1R(const int16_t* src1, int32_t src1Step, int16_t alpha1, const int16_t* src2,
    int32_t src2Step, int16_t alpha2, int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlphaOp operation);
/* Each alpha comes right after the step of the image it belongs to. Both have the same type, so
   the compiler accepts them when they are swapped, and the weights of the two images change
   places. */
OZRI_API OzriStatus ozriAlphaCompC_16u_AC4R(const uint16_t* src1, int32_t src1Step, uint16_t alpha1,
    const uint16_t* src2, int32_t src2Step, uint16_t alpha2, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize,
    OzriAlphaOp operation);
/* Only the first three planes are composed, with alpha1 and alpha2 in place of any alpha stored in
   the images. */
OZRI_API OzriStatus ozriAlphaCompC_16u_AP4R(const uint16_t* const src1[], int32_t src1Step, uint16_t alpha1,
    const uint16_t* const src2[], int32_t src2Step, uint16_t alpha2, uint16_t* const dst[], int32_t dstStep,
    OzriRoiSize roiSize, OzriAlphaOp operation);
OZRI_API OzriStatus ozriAlphaCompC_16u_C1R(const uint16_t* src1, int32_t src1Step, uint16_t alpha1,
    const uint16_t* src2, int32_t src2Step, uint16_t alpha2, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize,
    OzriAlphaOp operation);
/* An opaque second image makes AlphaOver a cross-fade. With alpha1 = 13107, which is 0.2, and
   alpha2 = 65535, samples of 60000 and 10000 give 12000 + 8000 = 20000. The combined alpha is then
   1, so the result is a plain colour. */
OZRI_API OzriStatus ozriAlphaCompC_16u_C3R(const uint16_t* src1, int32_t src1Step, uint16_t alpha1,
    const uint16_t* src2, int32_t src2Step, uint16_t alpha2, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize,
    OzriAlphaOp operation);
/* In contrast to AC4, the fourth channel here is an ordinary sample and is composed like the other
   three. Choosing the wrong one of the two either changes an alpha channel or leaves a colour
   channel out. */
OZRI_API OzriStatus ozriAlphaCompC_16u_C4R(const uint16_t* src1, int32_t src1Step, uint16_t alpha1,
    const uint16_t* src2, int32_t src2Step, uint16_t alpha2, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize,
    OzriAlphaOp operation);
/* The result is multiplied by the combined alpha, but that alpha is not returned. Samples of 0.5
   and 0.8 with both alphas 0.5 give 0.25 + 0.4 * 0.5 = 0.45 under AlphaOver, for a combined alpha
   of 0.75. A caller who needs the 0.75 has to work it out separately. */
OZRI_API OzriStatus ozriAlphaCompC_32f_C1R(const float* src1, int32_t src1Step, float alpha1, const float* src2,
    int32_t src2Step, float alpha2, float* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlphaOp operation);
/* Step and alpha are neighbours of the same type, int32_t, so exchanging them compiles without a
   complaint. */
OZRI_API OzriStatus ozriAlphaCompC_32s_C1R(const int32_t* src1, int32_t src1Step, int32_t alpha1, const int32_t* src2,
    int32_t src2Step, int32_t alpha2, int32_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlphaOp operation);
OZRI_API OzriStatus ozriAlphaCompC_32u_C1R(const uint32_t* src1, int32_t src1Step, uint32_t alpha1,
    const uint32_t* src2, int32_t src2Step, uint32_t alpha2, uint32_t* dst, int32_t dstStep, OzriRoiSize roiSize,
    OzriAlphaOp operation);
OZRI_API OzriStatus ozriAlphaCompC_8u_AC4R(const uint8_t* src1, int32_t src1Step, uint8_t alpha1, const uint8_t* src2,
    int32_t src2Step, uint8_t alpha2, uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlphaOp operation);
OZRI_API OzriStatus ozriAlphaCompC_8u_AP4R(const uint8_t* const src1[], int32_t src1Step, uint8_t alpha1,
    const uint8_t* const src2[], int32_t src2Step, uint8_t alpha2, uint8_t* const dst[], int32_t dstStep,
    OzriRoiSize roiSize, OzriAlphaOp operation);
/* An example of partial overlap: src2 holds 10, 20, 30, dst starts one sample after src2, src1 is
   5 throughout, both alphas are 255 and the operation is AlphaPlus. The first result, 15, replaces
   the 20 before it is read, so the row becomes 15, 20, 25 instead of 15, 25, 35. Code that loads
   several samples ahead must keep this outcome. */
OZRI_API OzriStatus ozriAlphaCompC_8u_C1R(const uint8_t* src1, int32_t src1Step, uint8_t alpha1, const uint8_t* src2,
    int32_t src2Step, uint8_t alpha2, uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlphaOp operation);
OZRI_API OzriStatus ozriAlphaCompC_8u_C3R(const uint8_t* src1, int32_t src1Step, uint8_t alpha1, const uint8_t* src2,
    int32_t src2Step, uint8_t alpha2, uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlphaOp operation);
OZRI_API OzriStatus ozriAlphaCompC_8u_C4R(const uint8_t* src1, int32_t src1Step, uint8_t alpha1, const uint8_t* src2,
    int32_t src2Step, uint8_t alpha2, uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, OzriAlphaOp operation);
/* The in-place forms keep the same pairing: alpha1 belongs to src, and alpha2, after srcDstStep,
   to the image that is overwritten. */
OZRI_API OzriStatus ozriAlphaCompC_16s_C1IR(const int16_t* src, int32_t srcStep, int16_t alpha1, int16_t* srcDst,
    int32_t srcDstStep, int16_t alpha2, OzriRoiSize roiSize, OzriAlphaOp operation);
OZRI_API OzriStatus ozriAlphaCompC_16u_AC4IR(const uint16_t* src, int32_t srcStep, uint16_t alpha1, uint16_t* srcDst,
    int32_t srcDstStep, uint16_t alpha2, OzriRoiSize roiSize, OzriAlphaOp operation);
OZRI_API OzriStatus ozriAlphaCompC_16u_AP4IR(const uint16_t* const src[], int32_t srcStep, uint16_t alpha1,
    uint16_t* const srcDst[], int32_t srcDstStep, uint16_t alpha2, OzriRoiSize roiSize, OzriAlphaOp operation);
OZRI_API OzriStatus ozriAlphaCompC_16u_C1IR(const uint16_t* src, int32_t srcStep, uint16_t alpha1, uint16_t* srcDst,
    int32_t srcDstStep, uint16_t alpha2, OzriRoiSize roiSize, OzriAlphaOp operation);
OZRI_API OzriStatus ozriAlphaCompC_16u_C3IR(const uint16_t* src, int32_t srcStep, uint16_t alpha1, uint16_t* srcDst,
    int32_t srcDstStep, uint16_t alpha2, OzriRoiSize roiSize, OzriAlphaOp operation);
OZRI_API OzriStatus ozriAlphaCompC_16u_C4IR(const uint16_t* src, int32_t srcStep, uint16_t alpha1, uint16_t* srcDst,
    int32_t srcDstStep, uint16_t alpha2, OzriRoiSize roiSize, OzriAlphaOp operation);
OZRI_API OzriStatus ozriAlphaCompC_32f_C1IR(const float* src, int32_t srcStep, float alpha1, float* srcDst,
    int32_t srcDstStep, float alpha2, OzriRoiSize roiSize, OzriAlphaOp operation);
/* Both alphas again stand next to an int32_t step, so the compiler cannot tell a swapped pair. */
OZRI_API OzriStatus ozriAlphaCompC_32s_C1IR(const int32_t* src, int32_t srcStep, int32_t alpha1, int32_t* srcDst,
    int32_t srcDstStep, int32_t alpha2, OzriRoiSize roiSize, OzriAlphaOp operation);
OZRI_API OzriStatus ozriAlphaCompC_32u_C1IR(const uint32_t* src, int32_t srcStep, uint32_t alpha1, uint32_t* srcDst,
    int32_t srcDstStep, uint32_t alpha2, OzriRoiSize roiSize, OzriAlphaOp operation);
OZRI_API OzriStatus ozriAlphaCompC_8u_AC4IR(const uint8_t* src, int32_t srcStep, uint8_t alpha1, uint8_t* srcDst,
    int32_t srcDstStep, uint8_t alpha2, OzriRoiSize roiSize, OzriAlphaOp operation);
OZRI_API OzriStatus ozriAlphaCompC_8u_AP4IR(const uint8_t* const src[], int32_t srcStep, uint8_t alpha1,
    uint8_t* const srcDst[], int32_t srcDstStep, uint8_t alpha2, OzriRoiSize roiSize, OzriAlphaOp operation);
/* With both alphas at 255 the formulas reduce to simple cases: AlphaOver, AlphaIn and AlphaAtop
   copy src into srcDst, AlphaOut and AlphaXor set it to 0, and AlphaPlus adds the two up to 255. */
OZRI_API OzriStatus ozriAlphaCompC_8u_C1IR(const uint8_t* src, int32_t srcStep, uint8_t alpha1, uint8_t* srcDst,
    int32_t srcDstStep, uint8_t alpha2, OzriRoiSize roiSize, OzriAlphaOp operation);
OZRI_API OzriStatus ozriAlphaCompC_8u_C3IR(const uint8_t* src, int32_t srcStep, uint8_t alpha1, uint8_t* srcDst,
    int32_t srcDstStep, uint8_t alpha2, OzriRoiSize roiSize, OzriAlphaOp operation);
OZRI_API OzriStatus ozriAlphaCompC_8u_C4IR(const uint8_t* src, int32_t srcStep, uint8_t alpha1, uint8_t* srcDst,
    int32_t srcDstStep, uint8_t alpha2, OzriRoiSize roiSize, OzriAlphaOp operation);

/* Colours multiplied by the alpha of their pixel. */
OZRI_API OzriStatus ozriAlphaPremul_16u_AC4R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* The alpha is read from the plane at index 3 and applied to the samples at the same position in
   the other three. */
OZRI_API OzriStatus ozriAlphaPremul_16u_AP4R(const uint16_t* const src[], int32_t srcStep, uint16_t* const dst[],
    int32_t dstStep, OzriRoiSize roiSize);
/* A colour of 200 with alpha 51 becomes 200 * 51 / 255 = 40. Alpha 255 keeps the colours, and
   alpha 0 turns them into 0, after which they cannot be recovered from the result. */
OZRI_API OzriStatus ozriAlphaPremul_8u_AC4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAlphaPremul_8u_AP4R(const uint8_t* const src[], int32_t srcStep, uint8_t* const dst[],
    int32_t dstStep, OzriRoiSize roiSize);
/* Nothing in the image marks it as multiplied, so the caller has to keep track. A second call
   multiplies again: with alpha 13107, a colour of 50000 becomes 10000 and then 2000. */
OZRI_API OzriStatus ozriAlphaPremul_16u_AC4IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAlphaPremul_16u_AP4IR(uint16_t* const srcDst[], int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAlphaPremul_8u_AC4IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAlphaPremul_8u_AP4IR(uint8_t* const srcDst[], int32_t srcDstStep, OzriRoiSize roiSize);

/* Samples multiplied by one alpha, which becomes the alpha of AC4 and AP4 images. */
OZRI_API OzriStatus ozriAlphaPremulC_16u_AC4R(const uint16_t* src, int32_t srcStep, uint16_t alpha, uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
/* The fourth source plane has no influence on the result, as alpha fills that plane of dst. */
OZRI_API OzriStatus ozriAlphaPremulC_16u_AP4R(const uint16_t* const src[], int32_t srcStep, uint16_t alpha,
    uint16_t* const dst[], int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAlphaPremulC_16u_C1R(const uint16_t* src, int32_t srcStep, uint16_t alpha, uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAlphaPremulC_16u_C3R(const uint16_t* src, int32_t srcStep, uint16_t alpha, uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAlphaPremulC_16u_C4R(const uint16_t* src, int32_t srcStep, uint16_t alpha, uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
/* With alpha 51, the pixel 100, 150, 200, 77 becomes 20, 30, 40, 51: the old 77 is replaced, not
   multiplied. */
OZRI_API OzriStatus ozriAlphaPremulC_8u_AC4R(const uint8_t* src, int32_t srcStep, uint8_t alpha, uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAlphaPremulC_8u_AP4R(const uint8_t* const src[], int32_t srcStep, uint8_t alpha,
    uint8_t* const dst[], int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAlphaPremulC_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t alpha, uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAlphaPremulC_8u_C3R(const uint8_t* src, int32_t srcStep, uint8_t alpha, uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
/* Here the fourth channel is multiplied too: with alpha 51, the pixel 100, 150, 200, 75 becomes
   20, 30, 40, 15. */
OZRI_API OzriStatus ozriAlphaPremulC_8u_C4R(const uint8_t* src, int32_t srcStep, uint8_t alpha, uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
/* In the in-place forms alpha comes first, before the image, whereas the forms with a separate dst
   take it after srcStep. */
OZRI_API OzriStatus ozriAlphaPremulC_16u_AC4IR(uint16_t alpha, uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAlphaPremulC_16u_AP4IR(uint16_t alpha, uint16_t* const srcDst[], int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAlphaPremulC_16u_C1IR(uint16_t alpha, uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAlphaPremulC_16u_C3IR(uint16_t alpha, uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAlphaPremulC_16u_C4IR(uint16_t alpha, uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAlphaPremulC_8u_AC4IR(uint8_t alpha, uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAlphaPremulC_8u_AP4IR(uint8_t alpha, uint8_t* const srcDst[], int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAlphaPremulC_8u_C1IR(uint8_t alpha, uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAlphaPremulC_8u_C3IR(uint8_t alpha, uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAlphaPremulC_8u_C4IR(uint8_t alpha, uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);

/* The second image where the first shows the key colour, and the first elsewhere. */
OZRI_API OzriStatus ozriCompColorKey_16s_C1R(const int16_t* src1, int32_t src1Step, const int16_t* src2,
    int32_t src2Step, int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int16_t colorKey);
/* The key has one value per channel, in the channel order of the image, and a pixel counts as a
   whole: one differing channel is enough to keep the first image. In a parameter, [3] declares
   just a pointer, so the compiler does not ensure that the caller's array has three elements. */
OZRI_API OzriStatus ozriCompColorKey_16s_C3R(const int16_t* src1, int32_t src1Step, const int16_t* src2,
    int32_t src2Step, int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, const int16_t colorKey[3]);
OZRI_API OzriStatus ozriCompColorKey_16s_C4R(const int16_t* src1, int32_t src1Step, const int16_t* src2,
    int32_t src2Step, int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, const int16_t colorKey[4]);
/* There is no tolerance. With a key of 200, first samples of 199, 200 and 201 lead to the second
   image only in the middle, so smoothed edges around a keyed area keep values close to the key. */
OZRI_API OzriStatus ozriCompColorKey_16u_C1R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2,
    int32_t src2Step, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, uint16_t colorKey);
OZRI_API OzriStatus ozriCompColorKey_16u_C3R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2,
    int32_t src2Step, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, const uint16_t colorKey[3]);
OZRI_API OzriStatus ozriCompColorKey_16u_C4R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2,
    int32_t src2Step, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, const uint16_t colorKey[4]);
/* The key is looked for in src1 alone. The sources are not interchangeable: src2 fills the places
   where the key is found, and a key value within src2 has no effect. */
OZRI_API OzriStatus ozriCompColorKey_8u_C1R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2,
    int32_t src2Step, uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, uint8_t colorKey);
OZRI_API OzriStatus ozriCompColorKey_8u_C3R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2,
    int32_t src2Step, uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, const uint8_t colorKey[3]);
/* The fourth sample belongs to the key as well. With the key 0, 255, 0, 0, a pixel 0, 255, 0, 255
   does not match and is taken from the first image. */
OZRI_API OzriStatus ozriCompColorKey_8u_C4R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2,
    int32_t src2Step, uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, const uint8_t colorKey[4]);

/* The same, but elsewhere both are composed, by one of the first six operations. All four channels are compared with
   the key, and alpha stays. Where dst overlaps a source in part, whole pixels are composed one after the other. */
OZRI_API OzriStatus ozriAlphaCompColorKey_8u_AC4R(const uint8_t* src1, int32_t src1Step, uint8_t alpha1,
    const uint8_t* src2, int32_t src2Step, uint8_t alpha2, uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize,
    const uint8_t colorKey[4], OzriAlphaOp operation);

#ifdef __cplusplus
}
#endif

#endif
