/* A block of 8x8 coefficients, from row by row into the order in which image codecs write them (Fwd), and back (Inv):
   along its diagonals, from low to high frequencies. src and dst may not overlap. */
#ifndef OZRI_ZIGZAG_H
#define OZRI_ZIGZAG_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

OZRI_API OzriStatus ozriZigzagFwd8x8_16s_C1(const int16_t* src, int16_t* dst);
OZRI_API OzriStatus ozriZigzagInv8x8_16s_C1(const int16_t* src, int16_t* dst);

#ifdef __cplusplus
}
#endif

#endif
