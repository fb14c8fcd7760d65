/* Images made smaller by simple fractions, with a good low-pass filter for each. */
#ifndef OZRI_DECIMATE_H
#define OZRI_DECIMATE_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

OZRI_ENUM(OzriDecimateFraction) {
  DecimateHalf = 0, DecimateThreeFifths = 1, DecimateTwoThirds = 2, DecimateSevenTenths = 3, DecimateThreeQuarters = 4
};
OZRI_SHORT_NAME(DecimateFraction)

/* An image becomes a part as wide (Row) or as high (Column): srcRoiSize is its size before that. Every 2, 5, 3, 10 or 4
   pixels give 1, 3, 2, 7 or 3; a rest that is shorter gives none. Up to four pixels before the region and as many
   behind it are read from memory.

   Pixels are areas, as in resizes: a result lies in the middle of those that it stands for. Only three fifths lie a
   sixth of a source pixel before that: at 1/6, 1 5/6 and 3 1/2 in every group of five. */
OZRI_API OzriStatus ozriDecimateFilterColumn_8u_C1R(const uint8_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    uint8_t* dst, int32_t dstStep, OzriDecimateFraction fraction);
OZRI_API OzriStatus ozriDecimateFilterRow_8u_C1R(const uint8_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    uint8_t* dst, int32_t dstStep, OzriDecimateFraction fraction);

#ifdef __cplusplus
}
#endif

#endif
