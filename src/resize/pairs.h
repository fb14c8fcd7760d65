// Images in 4:2:2: two pixels that lie side by side share their chroma, in four bytes Y0 U Y1 V. The engine sees a pair
// as one pixel of four channels.
//
// One table of columns serves luma and chroma, since half the width has the same scale: luma pixel j takes position j
// of it, and the chroma of pair k takes position k, counted in pairs. Positions count from an even pixel, and so do the
// limits of the taps, which are those of luma.
#pragma once

#include "resize/engine.h"

namespace ozri {

using PairRows = RowKernels<uint8_t, float, float>;

// The last whole pair that taps may read.
inline int lastPair(const Taps<float>& columns) { return (columns.highest - 1) >> 1; }

// For 2, 4 or 6 taps: for pairs whose taps all lie in the source, and for those at its edges. There halves can go up.
PairRows pairRows(int taps);
PairRows pairEdgeRows(int taps, bool halvesUp);

// Writes Taps::shuffles for so many pairs, eight bytes for each, where sixteen bytes hold the two taps of all elements
// in any two pairs from an even one on: which bytes the first taps are, and then the second ones.
bool writePairShuffles(const int32_t* index, int pairs, uint8_t* shuffles);

// The pairs of a tile that need no look at the source's edges. Fixed: a pixel at an edge counts as much as a pair does.
Range pairsInside(const Taps<float>& columns, Range pairs);

// One row of nearest neighbours: pixel[i] is the source of luma i, pair[k] of the chroma of pair k. Fixed: in an odd
// source width the last pixel has no whole pair, so the one before it counts.
void nearestPairs(const uint8_t* src, int32_t srcWidth, const int32_t* pixel, const int32_t* pair, Range pairs,
                  uint8_t* dst);

}  // namespace ozri
