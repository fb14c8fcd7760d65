// The nearest sampler: whole pixels copied, whatever their elements mean. Positions beyond the source take its last
// pixels.
#pragma once

#include "warp/edges.h"
#include "warp/positions.h"
#include "warp/rows.h"

namespace ozri {

// What takes a half to the next pixel before the fraction is cut off. Fixed: in perspective warps, the number below a
// half stays below.
constexpr double half = 0.5, nearlyHalfPixel = 0x1.FFFFFFFFFFFFFp-2;

template <int bytes> class Nearest {
 public:
  Nearest(SourceImage<char, bytes> src, Reach reach, double upwards)
      : src(src),
        upwards(splat(upwards)),
        lowest{_mm_set_pd(reach.y0, reach.x0)},
        highest{_mm_set_pd(reach.y1, reach.x1)} {}

  // One short loop: cells in between cost half as much again here.
  template <class Row> void operator()(Row& positions, int n, Pixel<char, bytes>* dst) const {
    for (int i = 0; i < n; ++i) {
      const Vec<double> inside{_mm_min_pd(_mm_max_pd(positions.next().raw, lowest.raw), highest.raw)};
      const __m128i cell = _mm_cvttpd_epi32((inside + upwards).raw);
      const int x = _mm_cvtsi128_si32(cell), y = _mm_cvtsi128_si32(_mm_srli_epi64(cell, 32));
      dst[i] = src.row(y)[x];
    }
  }

 private:
  SourceImage<char, bytes> src;
  Vec<double> upwards, lowest, highest;
};

// For positions inside the source. In most images coordinates and steps have 16 bits: then one instruction tells where
// four pixels lie.
template <int bytes> class NearestInside {
 public:
  NearestInside(SourceImage<char, bytes> src, Reach reach, double upwards)
      : any(src, reach, upwards),
        upwards(splat(upwards)),
        first(reinterpret_cast<const char*>(src.first)),
        isSmall(reach.x1 <= INT16_MAX && reach.y1 <= INT16_MAX && src.step == static_cast<int16_t>(src.step)),
        lasts(_mm_set1_epi32(reach.y1 << 16 | reach.x1)),
        units(_mm_set1_epi32(static_cast<int>(static_cast<uint32_t>(src.step) << 16 | bytes))) {}

  template <class Row> void operator()(Row& positions, int n, Pixel<char, bytes>* dst) const {
    int i = 0;
    for (; isSmall && i + 4 <= n; i += 4) {
      Vec<double> four[4];
      nextFour(positions, four);
      __m128i cells[4];
      for (int k = 0; k < 4; ++k) cells[k] = _mm_cvttpd_epi32((four[k] + upwards).raw);
      const __m128i all =
          _mm_packs_epi32(_mm_unpacklo_epi64(cells[0], cells[1]), _mm_unpacklo_epi64(cells[2], cells[3]));
      const __m128i inside = _mm_min_epi16(_mm_max_epi16(all, _mm_setzero_si128()), lasts);
      alignas(16) int32_t offsets[4];
      _mm_store_si128(reinterpret_cast<__m128i*>(offsets), _mm_madd_epi16(inside, units));
      for (int k = 0; k < 4; ++k) std::memcpy(dst + i + k, first + offsets[k], bytes);
    }
    any(positions, n - i, dst + i);
  }

 private:
  Nearest<bytes> any;
  Vec<double> upwards;
  const char* first;
  bool isSmall;
  __m128i lasts, units;
};

// Warps of whole pixels share their code with all others whose pixels have that size.
template <class Map, int bytes>
__attribute__((noinline)) bool warpNearest(const WarpTile<char, bytes>& tile, const WarpSpec& spec, const void* record,
                                           SourceImage<char, bytes> src, double upwards) {
  const Reach reach{0, 0, spec.srcSize.width - 1, spec.srcSize.height - 1};
  const struct {
    NearestInside<bytes> inner;
    Nearest<bytes> repeatedEdge, constantEdge;
  } method{{src, reach, upwards}, {src, reach, upwards}, {src, reach, upwards}};
  return warpTile<Map>(tile, spec, record, method);
}
template <class Map, class T, int channels>
bool warpNearest(const WarpTile<T, channels>& tile, const WarpSpec& spec, const void* record,
                 SourceImage<T, channels> src, double upwards) {
  constexpr int bytes = sizeof(Pixel<T, channels>);
  return warpNearest<Map, bytes>(
      {{reinterpret_cast<Pixel<char, bytes>*>(tile.dst.first), tile.dst.step}, tile.x, tile.y}, spec, record,
      {reinterpret_cast<const Pixel<char, bytes>*>(src.first), src.step}, upwards);
}

}  // namespace ozri
