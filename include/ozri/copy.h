/* Copies, bit for bit. Source and destination may not overlap. */
#ifndef OZRI_COPY_H
#define OZRI_COPY_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* Whole pixels. */
OZRI_API OzriStatus ozriCopy_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* The parameters are those of ozriCopy_8u_C1R, so both fit the same function pointer type and the
   compiler won't notice one being taken for the other. */
OZRI_API OzriStatus ozriCopy_8u_C1R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* Since only bits are moved, the 16u and 16s functions give the same bytes. The two names spare
   callers a cast. */
OZRI_API OzriStatus ozriCopy_16u_C1R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_16u_C1R_L(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_16s_C1R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_16s_C1R_L(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_32s_C1R(const int32_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_32s_C1R_L(const int32_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* No arithmetic touches the values: the sign of -0.0 and the bits of a NaN arrive as they were. */
OZRI_API OzriStatus ozriCopy_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_32f_C1R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* A pixel is three bytes and a row 3w bytes. What lies between the end of a row and the next step
   is not part of the image. */
OZRI_API OzriStatus ozriCopy_8u_C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_8u_C3R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* Gives the same result as ozriCopy_16u_C1R with three times the width, as all three channels are
   copied and lie side by side. */
OZRI_API OzriStatus ozriCopy_16u_C3R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_16u_C3R_L(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_16s_C3R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_16s_C3R_L(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_32s_C3R(const int32_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_32s_C3R_L(const int32_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_32f_C3R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* The fourth channel is copied with the rest. Where the destination has to keep its own, take
   ozriCopy_8u_AC4R. */
OZRI_API OzriStatus ozriCopy_8u_C4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_8u_C4R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_16u_C4R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_16u_C4R_L(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_16s_C4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_16s_C4R_L(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_32s_C4R(const int32_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_32s_C4R_L(const int32_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* Pixels are 16 bytes, so a row of 1920 takes 30720 bytes. */
OZRI_API OzriStatus ozriCopy_32f_C4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_32f_C4R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);

/* The same, past the processor's caches where flags holds CopyNonTemporal: for results that nobody reads soon. */
enum { CopyNonTemporal = 1 };
/* The flag is one bit of flags, and 0 asks for an ordinary copy. Going past the caches pays for
   large images; if the next step reads the result at once, it has to fetch it back from memory. */
OZRI_API OzriStatus ozriCopyManaged_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, int32_t flags);

/* The three colours of pixels whose fourth channel stays as it is. */
OZRI_API OzriStatus ozriCopy_8u_AC4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* Copying (1, 2, 3, 4) over (9, 9, 9, 200) gives (1, 2, 3, 200). The destination's fourth channel
   must therefore be filled by someone else: in fresh memory it stays undefined. */
OZRI_API OzriStatus ozriCopy_8u_AC4R_L(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* Six of every eight bytes change. That is why this can't be replaced by ozriCopy_16u_C1R with a
   wider row, as the C4R copy can. */
OZRI_API OzriStatus ozriCopy_16u_AC4R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_16u_AC4R_L(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_16s_AC4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_16s_AC4R_L(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_32s_AC4R(const int32_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_32s_AC4R_L(const int32_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* The fourth float is left alone even where it is NaN, so it has to be set before anyone
   calculates with it. */
OZRI_API OzriStatus ozriCopy_32f_AC4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_32f_AC4R_L(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);

/* Only where the mask is not zero. Other pixels are written back as they were, whatever their size: nobody else may
   change them meanwhile. */
OZRI_API OzriStatus ozriCopy_8u_C1MR(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint8_t* mask, int32_t maskStep);
/* The mask has one byte for each pixel whatever the element type, and any value but 0 counts: 1
   does as well as 0xFF. maskStep belongs to rows of bytes, not of 16-bit elements. */
OZRI_API OzriStatus ozriCopy_16u_C1MR(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint8_t* mask, int32_t maskStep);
/* Two threads may not share a destination by taking opposite masks. Each writes the other's pixels
   back as it first read them and can undo what the other has just copied. Give each thread its own
   rows. */
OZRI_API OzriStatus ozriCopy_16s_C1MR(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint8_t* mask, int32_t maskStep);
OZRI_API OzriStatus ozriCopy_32s_C1MR(const int32_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint8_t* mask, int32_t maskStep);
/* Goes together with ozriCompare_32f_C1R: comparing the source with itself for equality gives a
   mask that is 0 at NaN, so that a destination filled beforehand keeps its default there. */
OZRI_API OzriStatus ozriCopy_32f_C1MR(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint8_t* mask, int32_t maskStep);
/* One mask byte decides for all three channels. A single-channel copy of three times the width
   would need a mask three times as wide, with each byte repeated. */
OZRI_API OzriStatus ozriCopy_8u_C3MR(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint8_t* mask, int32_t maskStep);
OZRI_API OzriStatus ozriCopy_16u_C3MR(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint8_t* mask, int32_t maskStep);
OZRI_API OzriStatus ozriCopy_16s_C3MR(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint8_t* mask, int32_t maskStep);
OZRI_API OzriStatus ozriCopy_32s_C3MR(const int32_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint8_t* mask, int32_t maskStep);
OZRI_API OzriStatus ozriCopy_32f_C3MR(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint8_t* mask, int32_t maskStep);
/* Where the mask is set, the fourth channel is replaced too; AC4MR keeps it. */
OZRI_API OzriStatus ozriCopy_8u_C4MR(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint8_t* mask, int32_t maskStep);
OZRI_API OzriStatus ozriCopy_16u_C4MR(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint8_t* mask, int32_t maskStep);
OZRI_API OzriStatus ozriCopy_16s_C4MR(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint8_t* mask, int32_t maskStep);
OZRI_API OzriStatus ozriCopy_32s_C4MR(const int32_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint8_t* mask, int32_t maskStep);
OZRI_API OzriStatus ozriCopy_32f_C4MR(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint8_t* mask, int32_t maskStep);
/* Two conditions work together: the mask chooses the pixels, and in those the fourth channel still
   stays. With a mask of 1, (1, 2, 3, 4) over (9, 9, 9, 200) gives (1, 2, 3, 200); with 0, the
   pixel remains (9, 9, 9, 200). */
OZRI_API OzriStatus ozriCopy_8u_AC4MR(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint8_t* mask, int32_t maskStep);
OZRI_API OzriStatus ozriCopy_16u_AC4MR(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint8_t* mask, int32_t maskStep);
OZRI_API OzriStatus ozriCopy_16s_AC4MR(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint8_t* mask, int32_t maskStep);
OZRI_API OzriStatus ozriCopy_32s_AC4MR(const int32_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint8_t* mask, int32_t maskStep);
/* The pixels left out are written back here as well, so the warning about other writers holds for
   their fourth channel too. */
OZRI_API OzriStatus ozriCopy_32f_AC4MR(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint8_t* mask, int32_t maskStep);

/* One channel out of the pixels, into them, or from one image's to another's. The pointer to an image of several
   channels points to that channel in the first pixel. Other channels are not touched: threads may write one each. */
OZRI_API OzriStatus ozriCopy_8u_C3C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* The pointer selects the channel: src + 1 takes the second one. The offset counts elements, not
   bytes, so it moves the address by two bytes here. The step stays that of the whole image. */
OZRI_API OzriStatus ozriCopy_16u_C3C1R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_16s_C3C1R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_32s_C3C1R(const int32_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_32f_C3C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* src + 3 takes the fourth channel, such as alpha, out into an image of its own. */
OZRI_API OzriStatus ozriCopy_8u_C4C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_16u_C4C1R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_16s_C4C1R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_32s_C4C1R(const int32_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_32f_C4C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* Three calls with dst, dst + 1 and dst + 2 build a pixel image out of three planes.
   ozriCopy_8u_P3C3R does the same in one call where the planes share a step. */
OZRI_API OzriStatus ozriCopy_8u_C1C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_16u_C1C3R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_16s_C1C3R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_32s_C1C3R(const int32_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_32f_C1C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* With dst + 3, this fills in the alpha that ozriCopy_8u_C3AC4R leaves alone. The two write
   different bytes, so their order doesn't matter. */
OZRI_API OzriStatus ozriCopy_8u_C1C4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_16u_C1C4R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_16s_C1C4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_32s_C1C4R(const int32_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_32f_C1C4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* Both pointers carry an offset of their own, and these may differ: src with dst + 2 puts the
   first channel of one image into the third of the other. */
OZRI_API OzriStatus ozriCopy_8u_C3CR(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_16u_C3CR(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_16s_C3CR(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_32s_C3CR(const int32_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_32f_C3CR(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* src + 3 with dst + 3 carries alpha from one image over to another whose colours are already in
   place. */
OZRI_API OzriStatus ozriCopy_8u_C4CR(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_16u_C4CR(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_16s_C4CR(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_32s_C4CR(const int32_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_32f_C4CR(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);

/* Three colours out of pixels with alpha, and into them; their alpha stays as it is. */
OZRI_API OzriStatus ozriCopy_8u_AC4C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* Pixels shrink from eight bytes to six, and alpha is dropped without being multiplied into the
   colours. */
OZRI_API OzriStatus ozriCopy_16u_AC4C3R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_16s_AC4C3R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_32s_AC4C3R(const int32_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_32f_AC4C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* Writes three bytes of every four. In a new image alpha has to be set separately, before or
   after, for instance by ozriCopy_8u_C1C4R. */
OZRI_API OzriStatus ozriCopy_8u_C3AC4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_16u_C3AC4R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_16s_C3AC4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_32s_C3AC4R(const int32_t* src, int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* Alpha is not set to 1.0 for the caller: whatever the destination held there remains. */
OZRI_API OzriStatus ozriCopy_32f_C3AC4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);

/* Planes out of pixels, and pixels out of planes. All planes share one step. */
OZRI_API OzriStatus ozriCopy_8u_C3P3R(const uint8_t* src, int32_t srcStep, uint8_t* const dst[], int32_t dstStep,
    OzriRoiSize roiSize);
/* dst is an array of three pointers, one for each plane. The const protects the pointers in the
   array, not the pixels they point to, so the array can be a local one that is used again
   afterwards. */
OZRI_API OzriStatus ozriCopy_16u_C3P3R(const uint16_t* src, int32_t srcStep, uint16_t* const dst[], int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_16s_C3P3R(const int16_t* src, int32_t srcStep, int16_t* const dst[], int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_32s_C3P3R(const int32_t* src, int32_t srcStep, int32_t* const dst[], int32_t dstStep,
    OzriRoiSize roiSize);
/* Leaves each colour in a plane of its own, in the order of the channels, ready for functions that
   take single channels, such as a weighted sum for grey. */
OZRI_API OzriStatus ozriCopy_32f_C3P3R(const float* src, int32_t srcStep, float* const dst[], int32_t dstStep,
    OzriRoiSize roiSize);
/* Reads four pointers. The type doesn't show the count, so an array made for ozriCopy_8u_C3P3R
   compiles here as well, but its fourth entry doesn't exist. */
OZRI_API OzriStatus ozriCopy_8u_C4P4R(const uint8_t* src, int32_t srcStep, uint8_t* const dst[], int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_16u_C4P4R(const uint16_t* src, int32_t srcStep, uint16_t* const dst[], int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_16s_C4P4R(const int16_t* src, int32_t srcStep, int16_t* const dst[], int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_32s_C4P4R(const int32_t* src, int32_t srcStep, int32_t* const dst[], int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_32f_C4P4R(const float* src, int32_t srcStep, float* const dst[], int32_t dstStep,
    OzriRoiSize roiSize);
/* In C, an array of uint8_t* as filled for C3P3R doesn't turn into this parameter type by itself,
   because of the added const, and needs a cast. C++ converts it without one. */
OZRI_API OzriStatus ozriCopy_8u_P3C3R(const uint8_t* const src[], int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* The reverse of ozriCopy_16u_C3P3R: the same pointers and steps, with source and destination
   exchanged, give the image back bit for bit. */
OZRI_API OzriStatus ozriCopy_16u_P3C3R(const uint16_t* const src[], int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_16s_P3C3R(const int16_t* const src[], int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_32s_P3C3R(const int32_t* const src[], int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* The order of the pointers is the order of the channels. Passing the planes as {p2, p1, p0}
   exchanges the first and the third colour, with no extra copy. */
OZRI_API OzriStatus ozriCopy_32f_P3C3R(const float* const src[], int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* The fourth plane becomes the fourth channel, so it needs a real image too. For colours without
   one, take P3C3R, or C1C4R plane by plane. */
OZRI_API OzriStatus ozriCopy_8u_P4C4R(const uint8_t* const src[], int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* One srcStep serves all four planes, so they must be laid out alike. Planes with different steps
   have to go through ozriCopy_16u_C1C4R one at a time. */
OZRI_API OzriStatus ozriCopy_16u_P4C4R(const uint16_t* const src[], int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_16s_P4C4R(const int16_t* const src[], int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_32s_P4C4R(const int32_t* const src[], int32_t srcStep, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriCopy_32f_P4C4R(const float* const src[], int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);

#ifdef __cplusplus
}
#endif

#endif
