/* Descriptors of what an image shows: histograms of oriented gradients, and local binary patterns. */
#ifndef OZRI_FEATURES_H
#define OZRI_FEATURES_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* Histograms of oriented gradients (HOG). A window of the image is covered with blocks of 2 x 2 cells, each cell counts
   the directions of the gradients around it, and a block's four histograms are normalised together.
   A descriptor is an array of floats: block by block its cells column by column, and of each cell its bins. Bin b is
   for directions around (b + 0.5) pi / binCount, clockwise from the one along the rows. */
typedef struct OzriHogConfig {
  int32_t columnMajorBlocks; /* blocks follow one another column by column, or with 0 row by row */
  int32_t cellSize;          /* pixels a side, 2 to 16 */
  int32_t blockSize;         /* twice cellSize */
  int32_t blockStride;       /* pixels from block to block: a multiple of cellSize */
  int32_t binCount;          /* directions from 0 to pi, 2 to 16 */
  float sigma;               /* of the Gaussian that weighs the pixels of a block, in pixels */
  float clipThreshold;       /* above which the normalised components are clipped: 0.2 is usual */
  OzriRoiSize windowSize;    /* whole strides more than a block, each way */
} OzriHogConfig;
OZRI_SHORT_NAME(HogConfig)

/* Made in a block of yours by ozriHOGInit; a copy of it is as good. */
typedef struct OzriHogSpec OzriHogSpec;
OZRI_SHORT_NAME(HogSpec)

OZRI_API OzriStatus ozriHOGGetSize(const OzriHogConfig* config, int32_t* specSize);
OZRI_API OzriStatus ozriHOGInit(const OzriHogConfig* config, OzriHogSpec* spec);

/* The size in bytes of the work buffer for a region, and of the descriptor of one window. */
OZRI_API OzriStatus ozriHOGGetBufferSize(const OzriHogSpec* spec, OzriRoiSize roiSize, int32_t* bufferSize);
OZRI_API OzriStatus ozriHOGGetDescriptorSize(const OzriHogSpec* spec, int32_t* descriptorSize);

/* The descriptors of the windows at `locations`, one behind the other. Windows that don't lie in the region are left
   out and leave no gap: the status doesn't tell. The region counts only as far as whole strides from a block reach.
   Without locations there is one window, at (0, 0), and numLocations has to be 1.
   Beyond the region lies what borderType says: repeated, mirrored or constant pixels, or on the sides called in memory
   one more row or column of the image. */
OZRI_API OzriStatus ozriHOG_8u32f_C1R(const uint8_t* src, int32_t srcStep, OzriRoiSize roiSize,
    const OzriPoint* locations, int32_t numLocations, float* dst, const OzriHogSpec* spec, OzriBorderType borderType,
    uint8_t borderValue, void* buffer);
OZRI_API OzriStatus ozriHOG_16u32f_C1R(const uint16_t* src, int32_t srcStep, OzriRoiSize roiSize,
    const OzriPoint* locations, int32_t numLocations, float* dst, const OzriHogSpec* spec, OzriBorderType borderType,
    uint16_t borderValue, void* buffer);
OZRI_API OzriStatus ozriHOG_16s32f_C1R(const int16_t* src, int32_t srcStep, OzriRoiSize roiSize,
    const OzriPoint* locations, int32_t numLocations, float* dst, const OzriHogSpec* spec, OzriBorderType borderType,
    int16_t borderValue, void* buffer);
OZRI_API OzriStatus ozriHOG_32f_C1R(const float* src, int32_t srcStep, OzriRoiSize roiSize, const OzriPoint* locations,
    int32_t numLocations, float* dst, const OzriHogSpec* spec, OzriBorderType borderType, float borderValue,
    void* buffer);
/* Pixels of three channels have the gradient of the channel where it is strongest. borderValue is always needed. */
OZRI_API OzriStatus ozriHOG_8u32f_C3R(const uint8_t* src, int32_t srcStep, OzriRoiSize roiSize,
    const OzriPoint* locations, int32_t numLocations, float* dst, const OzriHogSpec* spec, OzriBorderType borderType,
    const uint8_t borderValue[3], void* buffer);
OZRI_API OzriStatus ozriHOG_16u32f_C3R(const uint16_t* src, int32_t srcStep, OzriRoiSize roiSize,
    const OzriPoint* locations, int32_t numLocations, float* dst, const OzriHogSpec* spec, OzriBorderType borderType,
    const uint16_t borderValue[3], void* buffer);
OZRI_API OzriStatus ozriHOG_16s32f_C3R(const int16_t* src, int32_t srcStep, OzriRoiSize roiSize,
    const OzriPoint* locations, int32_t numLocations, float* dst, const OzriHogSpec* spec, OzriBorderType borderType,
    const int16_t borderValue[3], void* buffer);
OZRI_API OzriStatus ozriHOG_32f_C3R(const float* src, int32_t srcStep, OzriRoiSize roiSize, const OzriPoint* locations,
    int32_t numLocations, float* dst, const OzriHogSpec* spec, OzriBorderType borderType, const float borderValue[3],
    void* buffer);

/* Local binary patterns (LBP): each pixel becomes a code with a bit for every neighbour that is at least as large.
   3x3 looks at the eight pixels around. 5x5 looks two pixels to the left, up, right and down, and one pixel each way
   diagonally; with 16 bits also at those beside the first four, in the same outermost row or column.
   Modes 0 and 1 have the lowest bit above to the left (with 16 bits, one row up and two columns to the left), 2 and 3
   straight to the left. The others follow from there: clockwise in the odd modes, and the other way round in the even
   ones.
   Beyond the region its outermost pixels repeat, whatever the border type, but for the sides that it calls in memory.
   borderValue is not used. */
OZRI_API OzriStatus ozriLBPImageMode3x3_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, int32_t mode, OzriBorderType borderType, int32_t borderValue);
OZRI_API OzriStatus ozriLBPImageMode3x3_32f8u_C1R(const float* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, int32_t mode, OzriBorderType borderType, int32_t borderValue);
OZRI_API OzriStatus ozriLBPImageMode5x5_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, int32_t mode, OzriBorderType borderType, int32_t borderValue);
OZRI_API OzriStatus ozriLBPImageMode5x5_32f8u_C1R(const float* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, int32_t mode, OzriBorderType borderType, int32_t borderValue);
OZRI_API OzriStatus ozriLBPImageMode5x5_8u16u_C1R(const uint8_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, int32_t mode, OzriBorderType borderType, int32_t borderValue);
OZRI_API OzriStatus ozriLBPImageMode5x5_32f16u_C1R(const float* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, int32_t mode, OzriBorderType borderType, int32_t borderValue);

/* How many bits differ between the 5 x 5 codes around a pixel of src1 and those around the pixel `shift` columns to the
   right in src2: what it costs to call the two the same point. The images hold codes as above, not pictures. Borders as
   above, for each image on its own. A shift beyond the width of the region is one of exactly the width. */
OZRI_API OzriStatus ozriLBPImageHorizCorr_8u_C1R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2,
    int32_t src2Step, uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t shift, OzriBorderType borderType,
    int32_t borderValue);
OZRI_API OzriStatus ozriLBPImageHorizCorr_16u_C1R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2,
    int32_t src2Step, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t shift, OzriBorderType borderType,
    int32_t borderValue);

#ifdef __cplusplus
}
#endif

#endif
