// The nearest sampler: whole pixels copied, whatever their elements mean. Any position will do: those beyond the source
// take its last pixels.
#pragma once

#include "warp/edges.h"
#include "warp/rows.h"

namespace ozri {

// Positions between the first and the last pixel become pixels, halves the higher one.
struct HalvesUp {
  __m128i operator()(__m128d p, __m128d lowest, __m128d highest) const {
    return _mm_cvttpd_epi32(_mm_min_pd(_mm_max_pd(_mm_add_pd(p, _mm_set1_pd(0.5)), lowest), highest));
  }
};
// Fixed: in perspective warps nothing below a half goes up, though adding a half may round. Others go by the caller's
// rounding mode.
struct ExactHalvesUp {
  __m128i operator()(__m128d p, __m128d lowest, __m128d highest) const {
    const __m128d limited = _mm_min_pd(_mm_max_pd(p, lowest), highest);
    const __m128i near = _mm_cvtpd_epi32(limited);
    const __m128d half = _mm_cmpeq_pd(_mm_sub_pd(limited, _mm_cvtepi32_pd(near)), _mm_set1_pd(0.5));
    return _mm_sub_epi32(near, _mm_shuffle_epi32(_mm_castpd_si128(half), 0x08));  // all bits of one are -1
  }
};

template <int bytes, class Rounding> class Nearest {
 public:
  Nearest(SourceImage<char, bytes> src, Reach reach)
      : src(src), lowest{_mm_set_pd(reach.y0, reach.x0)}, highest{_mm_set_pd(reach.y1, reach.x1)} {}

  // One short loop: cells in between cost half as much again here.
  template <class Row> void operator()(Row& positions, int n, Pixel<char, bytes>* dst) const {
    for (int i = 0; i < n; ++i) {
      const __m128i cell = Rounding()(positions.next().raw, lowest.raw, highest.raw);
      const int x = _mm_cvtsi128_si32(cell), y = _mm_cvtsi128_si32(_mm_srli_epi64(cell, 32));
      dst[i] = src.row(y)[x];
    }
  }

 private:
  SourceImage<char, bytes> src;
  Vec<double> lowest, highest;
};

// Warps of whole pixels share their code with all others whose pixels have that size.
template <class Map, class Rounding, int bytes>
__attribute__((noinline)) bool warpNearest(const WarpTile<char, bytes>& tile, const WarpSpec& spec, const void* record,
                                           SourceImage<char, bytes> src) {
  const Nearest<bytes, Rounding> sampler(src, {0, 0, spec.srcSize.width - 1, spec.srcSize.height - 1});
  const struct {
    const Nearest<bytes, Rounding>&inner, &repeatedEdge, &constantEdge;
  } method{sampler, sampler, sampler};
  return warpTile<Map>(tile, spec, record, method);
}
template <class Map, class Rounding, class T, int channels>
bool warpNearest(const WarpTile<T, channels>& tile, const WarpSpec& spec, const void* record,
                 SourceImage<T, channels> src) {
  constexpr int bytes = sizeof(Pixel<T, channels>);
  return warpNearest<Map, Rounding, bytes>(
      {{reinterpret_cast<Pixel<char, bytes>*>(tile.dst.first), tile.dst.step}, tile.x, tile.y}, spec, record,
      {reinterpret_cast<const Pixel<char, bytes>*>(src.first), src.step});
}

}  // namespace ozri
