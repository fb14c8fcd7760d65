// The nearest sampler: whole pixels copied, whatever their elements mean. Any position will do: those beyond the source
// take its last pixels.
#pragma once

#include "warp/edges.h"

namespace ozri {

// Fixed: what is a rounding error below a half goes up in affine warps, and stays in perspective ones.
struct HalvesUp {
  Vec<double> operator()(Vec<double> p) const { return p + splat(0.5); }
};

template <int bytes, class Rounding> class Nearest {
 public:
  Nearest(SourceImage<char, bytes> src, Reach reach)
      : src(src), lowest{_mm_set_pd(reach.y0, reach.x0)}, highest{_mm_set_pd(reach.y1, reach.x1)} {}

  // One short loop: cells in between cost half as much again here.
  template <class Row> void operator()(Row& positions, int n, Pixel<char, bytes>* dst) const {
    for (int i = 0; i < n; ++i) {
      const Vec<double> p = Rounding()(positions.next());
      const __m128i cell = _mm_cvttpd_epi32(_mm_min_pd(_mm_max_pd(p.raw, lowest.raw), highest.raw));
      const int x = _mm_cvtsi128_si32(cell), y = _mm_cvtsi128_si32(_mm_srli_epi64(cell, 32));
      dst[i] = src.row(y)[x];
    }
  }

 private:
  SourceImage<char, bytes> src;
  Vec<double> lowest, highest;
};

}  // namespace ozri
