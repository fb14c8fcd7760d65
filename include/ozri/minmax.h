/* The smallest and the largest element of each channel: three results for AC4, whose alpha plays no part.
   Among floats, a NaN can hide any of the others. */
#ifndef OZRI_MINMAX_H
#define OZRI_MINMAX_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* min has three elements although src has four for each pixel. The pixels are still four elements
   apart, so an image of three channels must not be passed here: its colours would be taken for one
   another's. */
OZRI_API OzriStatus ozriMin_16s_AC4R(const int16_t* src, int32_t srcStep, OzriRoiSize roiSize, int16_t min[3]);
OZRI_API OzriStatus ozriMin_16s_C1R(const int16_t* src, int32_t srcStep, OzriRoiSize roiSize, int16_t* min);
OZRI_API OzriStatus ozriMin_16s_C3R(const int16_t* src, int32_t srcStep, OzriRoiSize roiSize, int16_t min[3]);
/* To the compiler min[4] is a mere pointer, so an array of three, enough for AC4R, is accepted
   here as well, and the fourth result would be written behind its end. */
OZRI_API OzriStatus ozriMin_16s_C4R(const int16_t* src, int32_t srcStep, OzriRoiSize roiSize, int16_t min[4]);
OZRI_API OzriStatus ozriMin_16u_AC4R(const uint16_t* src, int32_t srcStep, OzriRoiSize roiSize, uint16_t min[3]);
OZRI_API OzriStatus ozriMin_16u_C1R(const uint16_t* src, int32_t srcStep, OzriRoiSize roiSize, uint16_t* min);
OZRI_API OzriStatus ozriMin_16u_C3R(const uint16_t* src, int32_t srcStep, OzriRoiSize roiSize, uint16_t min[3]);
OZRI_API OzriStatus ozriMin_16u_C4R(const uint16_t* src, int32_t srcStep, OzriRoiSize roiSize, uint16_t min[4]);
/* Since a NaN may hide other elements, a result that is a number does not prove that there was
   none in the image. Look for them beforehand where they can occur. */
OZRI_API OzriStatus ozriMin_32f_AC4R(const float* src, int32_t srcStep, OzriRoiSize roiSize, float min[3]);
OZRI_API OzriStatus ozriMin_32f_C1R(const float* src, int32_t srcStep, OzriRoiSize roiSize, float* min);
OZRI_API OzriStatus ozriMin_32f_C3R(const float* src, int32_t srcStep, OzriRoiSize roiSize, float min[3]);
OZRI_API OzriStatus ozriMin_32f_C4R(const float* src, int32_t srcStep, OzriRoiSize roiSize, float min[4]);
OZRI_API OzriStatus ozriMin_8u_AC4R(const uint8_t* src, int32_t srcStep, OzriRoiSize roiSize, uint8_t min[3]);
/* srcStep is in bytes and roiSize in pixels. For a part of an image, move src to its first pixel
   and leave srcStep as it is for the whole image. */
OZRI_API OzriStatus ozriMin_8u_C1R(const uint8_t* src, int32_t srcStep, OzriRoiSize roiSize, uint8_t* min);
OZRI_API OzriStatus ozriMin_8u_C3R(const uint8_t* src, int32_t srcStep, OzriRoiSize roiSize, uint8_t min[3]);
OZRI_API OzriStatus ozriMin_8u_C4R(const uint8_t* src, int32_t srcStep, OzriRoiSize roiSize, uint8_t min[4]);
OZRI_API OzriStatus ozriMax_16s_AC4R(const int16_t* src, int32_t srcStep, OzriRoiSize roiSize, int16_t max[3]);
OZRI_API OzriStatus ozriMax_16s_C1R(const int16_t* src, int32_t srcStep, OzriRoiSize roiSize, int16_t* max);
OZRI_API OzriStatus ozriMax_16s_C3R(const int16_t* src, int32_t srcStep, OzriRoiSize roiSize, int16_t max[3]);
/* The channels are searched apart, so the four results together need not be a colour that occurs
   in the image. From the pixels (9, 1, 0, 0) and (2, 8, 0, 0) come 9, 8, 0 and 0. */
OZRI_API OzriStatus ozriMax_16s_C4R(const int16_t* src, int32_t srcStep, OzriRoiSize roiSize, int16_t max[4]);
OZRI_API OzriStatus ozriMax_16u_AC4R(const uint16_t* src, int32_t srcStep, OzriRoiSize roiSize, uint16_t max[3]);
OZRI_API OzriStatus ozriMax_16u_C1R(const uint16_t* src, int32_t srcStep, OzriRoiSize roiSize, uint16_t* max);
OZRI_API OzriStatus ozriMax_16u_C3R(const uint16_t* src, int32_t srcStep, OzriRoiSize roiSize, uint16_t max[3]);
OZRI_API OzriStatus ozriMax_16u_C4R(const uint16_t* src, int32_t srcStep, OzriRoiSize roiSize, uint16_t max[4]);
OZRI_API OzriStatus ozriMax_32f_AC4R(const float* src, int32_t srcStep, OzriRoiSize roiSize, float max[3]);
OZRI_API OzriStatus ozriMax_32f_C1R(const float* src, int32_t srcStep, OzriRoiSize roiSize, float* max);
OZRI_API OzriStatus ozriMax_32f_C3R(const float* src, int32_t srcStep, OzriRoiSize roiSize, float max[3]);
OZRI_API OzriStatus ozriMax_32f_C4R(const float* src, int32_t srcStep, OzriRoiSize roiSize, float max[4]);
OZRI_API OzriStatus ozriMax_8u_AC4R(const uint8_t* src, int32_t srcStep, OzriRoiSize roiSize, uint8_t max[3]);
OZRI_API OzriStatus ozriMax_8u_C1R(const uint8_t* src, int32_t srcStep, OzriRoiSize roiSize, uint8_t* max);
OZRI_API OzriStatus ozriMax_8u_C3R(const uint8_t* src, int32_t srcStep, OzriRoiSize roiSize, uint8_t max[3]);
OZRI_API OzriStatus ozriMax_8u_C4R(const uint8_t* src, int32_t srcStep, OzriRoiSize roiSize, uint8_t max[4]);
/* Both results come from one call, which suits stretching of contrast. Compute their difference in
   a wider type: from -32768 to 32767 it is 65535, more than an int16_t holds. */
OZRI_API OzriStatus ozriMinMax_16s_AC4R(const int16_t* src, int32_t srcStep, OzriRoiSize roiSize, int16_t min[3],
    int16_t max[3]);
OZRI_API OzriStatus ozriMinMax_16s_C1R(const int16_t* src, int32_t srcStep, OzriRoiSize roiSize, int16_t* min,
    int16_t* max);
OZRI_API OzriStatus ozriMinMax_16s_C3R(const int16_t* src, int32_t srcStep, OzriRoiSize roiSize, int16_t min[3],
    int16_t max[3]);
OZRI_API OzriStatus ozriMinMax_16s_C4R(const int16_t* src, int32_t srcStep, OzriRoiSize roiSize, int16_t min[4],
    int16_t max[4]);
OZRI_API OzriStatus ozriMinMax_16u_AC4R(const uint16_t* src, int32_t srcStep, OzriRoiSize roiSize, uint16_t min[3],
    uint16_t max[3]);
OZRI_API OzriStatus ozriMinMax_16u_C1R(const uint16_t* src, int32_t srcStep, OzriRoiSize roiSize, uint16_t* min,
    uint16_t* max);
OZRI_API OzriStatus ozriMinMax_16u_C3R(const uint16_t* src, int32_t srcStep, OzriRoiSize roiSize, uint16_t min[3],
    uint16_t max[3]);
OZRI_API OzriStatus ozriMinMax_16u_C4R(const uint16_t* src, int32_t srcStep, OzriRoiSize roiSize, uint16_t min[4],
    uint16_t max[4]);
OZRI_API OzriStatus ozriMinMax_32f_AC4R(const float* src, int32_t srcStep, OzriRoiSize roiSize, float min[3],
    float max[3]);
/* Where all elements are equal, min and max are too. A caller who scales by 1 / (max - min) must
   handle this case first, as it would divide by 0. */
OZRI_API OzriStatus ozriMinMax_32f_C1R(const float* src, int32_t srcStep, OzriRoiSize roiSize, float* min, float* max);
OZRI_API OzriStatus ozriMinMax_32f_C3R(const float* src, int32_t srcStep, OzriRoiSize roiSize, float min[3],
    float max[3]);
OZRI_API OzriStatus ozriMinMax_32f_C4R(const float* src, int32_t srcStep, OzriRoiSize roiSize, float min[4],
    float max[4]);
OZRI_API OzriStatus ozriMinMax_8u_AC4R(const uint8_t* src, int32_t srcStep, OzriRoiSize roiSize, uint8_t min[3],
    uint8_t max[3]);
OZRI_API OzriStatus ozriMinMax_8u_C1R(const uint8_t* src, int32_t srcStep, OzriRoiSize roiSize, uint8_t* min,
    uint8_t* max);
/* The order of the results is that of the channels in memory, in both arrays: min[0] and max[0]
   belong to the first element of the pixels. */
OZRI_API OzriStatus ozriMinMax_8u_C3R(const uint8_t* src, int32_t srcStep, OzriRoiSize roiSize, uint8_t min[3],
    uint8_t max[3]);
OZRI_API OzriStatus ozriMinMax_8u_C4R(const uint8_t* src, int32_t srcStep, OzriRoiSize roiSize, uint8_t min[4],
    uint8_t max[4]);

/* With the column and the row where it comes first, from the top and then from the left. */
OZRI_API OzriStatus ozriMinIndx_16s_AC4R(const int16_t* src, int32_t srcStep, OzriRoiSize roiSize, int16_t min[3],
    int32_t indexX[3], int32_t indexY[3]);
/* With the rows 5 3 3 and 3 9 9 the minimum is 3, and the place is the middle of the upper row.
   The 3 further left, in the lower row, comes later, because rows count before columns. */
OZRI_API OzriStatus ozriMinIndx_16s_C1R(const int16_t* src, int32_t srcStep, OzriRoiSize roiSize, int16_t* min,
    int32_t* indexX, int32_t* indexY);
/* The three arrays go together by channel: min[c] lies at column indexX[c] and row indexY[c].
   Other channels can have other places, so do not read one pixel and expect all the minima there. */
OZRI_API OzriStatus ozriMinIndx_16s_C3R(const int16_t* src, int32_t srcStep, OzriRoiSize roiSize, int16_t min[3],
    int32_t indexX[3], int32_t indexY[3]);
OZRI_API OzriStatus ozriMinIndx_16s_C4R(const int16_t* src, int32_t srcStep, OzriRoiSize roiSize, int16_t min[4],
    int32_t indexX[4], int32_t indexY[4]);
OZRI_API OzriStatus ozriMinIndx_16u_AC4R(const uint16_t* src, int32_t srcStep, OzriRoiSize roiSize, uint16_t min[3],
    int32_t indexX[3], int32_t indexY[3]);
OZRI_API OzriStatus ozriMinIndx_16u_C1R(const uint16_t* src, int32_t srcStep, OzriRoiSize roiSize, uint16_t* min,
    int32_t* indexX, int32_t* indexY);
OZRI_API OzriStatus ozriMinIndx_16u_C3R(const uint16_t* src, int32_t srcStep, OzriRoiSize roiSize, uint16_t min[3],
    int32_t indexX[3], int32_t indexY[3]);
OZRI_API OzriStatus ozriMinIndx_16u_C4R(const uint16_t* src, int32_t srcStep, OzriRoiSize roiSize, uint16_t min[4],
    int32_t indexX[4], int32_t indexY[4]);
OZRI_API OzriStatus ozriMinIndx_32f_AC4R(const float* src, int32_t srcStep, OzriRoiSize roiSize, float min[3],
    int32_t indexX[3], int32_t indexY[3]);
/* This finds the best place in the results of ozriSqrDistanceNorm_32f_C1R. Do not test the minimum
   for being exactly 0 to detect a perfect match, since it may come out slightly below; compare it
   with a small threshold. */
OZRI_API OzriStatus ozriMinIndx_32f_C1R(const float* src, int32_t srcStep, OzriRoiSize roiSize, float* min,
    int32_t* indexX, int32_t* indexY);
OZRI_API OzriStatus ozriMinIndx_32f_C3R(const float* src, int32_t srcStep, OzriRoiSize roiSize, float min[3],
    int32_t indexX[3], int32_t indexY[3]);
OZRI_API OzriStatus ozriMinIndx_32f_C4R(const float* src, int32_t srcStep, OzriRoiSize roiSize, float min[4],
    int32_t indexX[4], int32_t indexY[4]);
OZRI_API OzriStatus ozriMinIndx_8u_AC4R(const uint8_t* src, int32_t srcStep, OzriRoiSize roiSize, uint8_t min[3],
    int32_t indexX[3], int32_t indexY[3]);
OZRI_API OzriStatus ozriMinIndx_8u_C1R(const uint8_t* src, int32_t srcStep, OzriRoiSize roiSize, uint8_t* min,
    int32_t* indexX, int32_t* indexY);
OZRI_API OzriStatus ozriMinIndx_8u_C3R(const uint8_t* src, int32_t srcStep, OzriRoiSize roiSize, uint8_t min[3],
    int32_t indexX[3], int32_t indexY[3]);
OZRI_API OzriStatus ozriMinIndx_8u_C4R(const uint8_t* src, int32_t srcStep, OzriRoiSize roiSize, uint8_t min[4],
    int32_t indexX[4], int32_t indexY[4]);
OZRI_API OzriStatus ozriMaxIndx_16s_AC4R(const int16_t* src, int32_t srcStep, OzriRoiSize roiSize, int16_t max[3],
    int32_t indexX[3], int32_t indexY[3]);
OZRI_API OzriStatus ozriMaxIndx_16s_C1R(const int16_t* src, int32_t srcStep, OzriRoiSize roiSize, int16_t* max,
    int32_t* indexX, int32_t* indexY);
OZRI_API OzriStatus ozriMaxIndx_16s_C3R(const int16_t* src, int32_t srcStep, OzriRoiSize roiSize, int16_t max[3],
    int32_t indexX[3], int32_t indexY[3]);
OZRI_API OzriStatus ozriMaxIndx_16s_C4R(const int16_t* src, int32_t srcStep, OzriRoiSize roiSize, int16_t max[4],
    int32_t indexX[4], int32_t indexY[4]);
OZRI_API OzriStatus ozriMaxIndx_16u_AC4R(const uint16_t* src, int32_t srcStep, OzriRoiSize roiSize, uint16_t max[3],
    int32_t indexX[3], int32_t indexY[3]);
OZRI_API OzriStatus ozriMaxIndx_16u_C1R(const uint16_t* src, int32_t srcStep, OzriRoiSize roiSize, uint16_t* max,
    int32_t* indexX, int32_t* indexY);
OZRI_API OzriStatus ozriMaxIndx_16u_C3R(const uint16_t* src, int32_t srcStep, OzriRoiSize roiSize, uint16_t max[3],
    int32_t indexX[3], int32_t indexY[3]);
OZRI_API OzriStatus ozriMaxIndx_16u_C4R(const uint16_t* src, int32_t srcStep, OzriRoiSize roiSize, uint16_t max[4],
    int32_t indexX[4], int32_t indexY[4]);
OZRI_API OzriStatus ozriMaxIndx_32f_AC4R(const float* src, int32_t srcStep, OzriRoiSize roiSize, float max[3],
    int32_t indexX[3], int32_t indexY[3]);
/* For correlations, roiSize is the size of the results, not of the image: with AlgShapeValid, an
   image of 100 x 80 and a template of 5 x 4 give 96 x 77. There the place found is the template's
   top left corner. With AlgShapeSame it is the template's middle, so subtract (5 / 2, 4 / 2):
   column 10, row 7 means a corner at column 8, row 5. */
OZRI_API OzriStatus ozriMaxIndx_32f_C1R(const float* src, int32_t srcStep, OzriRoiSize roiSize, float* max,
    int32_t* indexX, int32_t* indexY);
OZRI_API OzriStatus ozriMaxIndx_32f_C3R(const float* src, int32_t srcStep, OzriRoiSize roiSize, float max[3],
    int32_t indexX[3], int32_t indexY[3]);
OZRI_API OzriStatus ozriMaxIndx_32f_C4R(const float* src, int32_t srcStep, OzriRoiSize roiSize, float max[4],
    int32_t indexX[4], int32_t indexY[4]);
OZRI_API OzriStatus ozriMaxIndx_8u_AC4R(const uint8_t* src, int32_t srcStep, OzriRoiSize roiSize, uint8_t max[3],
    int32_t indexX[3], int32_t indexY[3]);
/* Ties are likelier among 8-bit correlations. With a scaleFactor of -7 coefficients differ by
   steps of 1/128, so places of nearly the same quality can get equal values, and the first is
   reported even if another fits slightly better. Use the 32f results where this matters. */
OZRI_API OzriStatus ozriMaxIndx_8u_C1R(const uint8_t* src, int32_t srcStep, OzriRoiSize roiSize, uint8_t* max,
    int32_t* indexX, int32_t* indexY);
OZRI_API OzriStatus ozriMaxIndx_8u_C3R(const uint8_t* src, int32_t srcStep, OzriRoiSize roiSize, uint8_t max[3],
    int32_t indexX[3], int32_t indexY[3]);
OZRI_API OzriStatus ozriMaxIndx_8u_C4R(const uint8_t* src, int32_t srcStep, OzriRoiSize roiSize, uint8_t max[4],
    int32_t indexX[4], int32_t indexY[4]);

/* For each block of an image one element of a map: of minima, of maxima, or both; a map may be null. Blocks at the
   right and at the bottom may be smaller. globalMin and globalMax, which may be null too, get those of the whole
   image. */
OZRI_API OzriStatus ozriBlockMinMax_16s_C1R(const int16_t* src, int32_t srcStep, OzriRoiSize srcSize, int16_t* minMap,
    int32_t minStep, int16_t* maxMap, int32_t maxStep, OzriRoiSize blockSize, int16_t* globalMin, int16_t* globalMax);
/* The maps have a column and a row for each block begun. An image of 10 x 7 in blocks of 4 x 4
   gives maps of 3 x 2, and the block at the bottom right has just 2 x 3 pixels. Round up when
   allocating: (10 + 3) / 4 = 3. minStep and maxStep are the maps' own distances between rows in
   bytes, here at least 6. */
OZRI_API OzriStatus ozriBlockMinMax_16u_C1R(const uint16_t* src, int32_t srcStep, OzriRoiSize srcSize,
    uint16_t* minMap, int32_t minStep, uint16_t* maxMap, int32_t maxStep, OzriRoiSize blockSize, uint16_t* globalMin,
    uint16_t* globalMax);
/* The rule for NaN holds for each block: one NaN can spoil the element of its block as well as
   globalMin and globalMax, while blocks without any keep their true values. */
OZRI_API OzriStatus ozriBlockMinMax_32f_C1R(const float* src, int32_t srcStep, OzriRoiSize srcSize, float* minMap,
    int32_t minStep, float* maxMap, int32_t maxStep, OzriRoiSize blockSize, float* globalMin, float* globalMax);
/* Each output can be left out on its own, so local limits, for instance for a threshold that
   follows the lighting, and those of the whole image can come from one call. blockSize is in
   pixels of src. */
OZRI_API OzriStatus ozriBlockMinMax_8u_C1R(const uint8_t* src, int32_t srcStep, OzriRoiSize srcSize, uint8_t* minMap,
    int32_t minStep, uint8_t* maxMap, int32_t maxStep, OzriRoiSize blockSize, uint8_t* globalMin, uint8_t* globalMax);

#ifdef __cplusplus
}
#endif

#endif
