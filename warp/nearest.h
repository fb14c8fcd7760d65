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

  void operator()(const PositionRun& positions, int n, Pixel<char, bytes>* dst) const {
    for (int i = 0; i < n; ++i) {
      const __m128d position = _mm_set_pd(positions.y[i], positions.x[i]);
      const Vec<double> inside{_mm_min_pd(_mm_max_pd(position, lowest.raw), highest.raw)};
      const __m128i cell = _mm_cvttpd_epi32((inside + upwards).raw);
      const int x = _mm_cvtsi128_si32(cell), y = _mm_cvtsi128_si32(_mm_srli_epi64(cell, 32));
      dst[i] = src.row(y)[x];
    }
  }

 private:
  SourceImage<char, bytes> src;
  Vec<double> upwards, lowest, highest;
};

namespace wide {

// For positions inside the source. In most images coordinates and steps have 16 bits: then one instruction tells where
// several pixels lie.
template <int bytes> class NearestInside {
 public:
  NearestInside(SourceImage<char, bytes> src, Reach reach, double upwards)
      : any(src, reach, upwards),
        upwards(upwards),
        first(reinterpret_cast<const char*>(src.first)),
        isSmall(reach.x1 <= INT16_MAX && reach.y1 <= INT16_MAX && src.step == static_cast<int16_t>(src.step)),
        lastX(static_cast<int16_t>(reach.x1)),
        lastY(static_cast<int16_t>(reach.y1)),
        units(static_cast<int>(static_cast<uint32_t>(src.step) << 16 | bytes)) {}

  void operator()(const PositionRun& positions, int n, Pixel<char, bytes>* dst) const {
    if (!isSmall) return any(positions, n, dst);
    constexpr int half = static_cast<int>(lanes<double>), some = static_cast<int>(lanes<int16_t>);
    alignas(32) int32_t offsets[warpBlock];
    for (int i = 0; i < n; i += some) {
      const auto cells = [i, up = splat(upwards)](const double* p, int16_t last) {
        const auto whole = [=](int k) {
          return truncate({load(p + i + k * half) + up, load(p + i + (k + 1) * half) + up});
        };
        return hn::Min(hn::Max(narrow<int16_t>({whole(0), whole(2)}), zero<int16_t>()), splat(last));
      };
      const auto places = interleaved<int16_t>(cells(positions.x, lastX), cells(positions.y, lastY));
      store(sumsOfProducts(places.low, bits<int16_t>(splat(units))), offsets + i);
      store(sumsOfProducts(places.high, bits<int16_t>(splat(units))), offsets + i + some / 2);
    }
    const char* const first = this->first;
    int i = 0;
    // Three bytes are stored as four, of which the next pixel replaces the last.
    constexpr bool next = bytes == 3;
    const auto copy = [&](int k) {
      const char* from = first + offsets[k];
      if constexpr (next)
        storeOne<uint32_t>(loadOne<uint16_t>(from) | loadOne<uint8_t>(from + 2) << 16, dst + k);
      else
        std::memcpy(dst + k, from, bytes);
    };
    for (; i + 4 + next <= n; i += 4)
      for (int k = i; k < i + 4; ++k) copy(k);
    for (; i < n; ++i) std::memcpy(dst + i, first + offsets[i], bytes);
  }

 private:
  Nearest<bytes> any;
  double upwards;
  const char* first;
  bool isSmall;
  int16_t lastX, lastY;
  int32_t units;
};

}  // namespace wide

// Warps of whole pixels share their code with all others whose pixels have that size.
template <class Map, int bytes>
__attribute__((noinline)) bool warpNearest(const WarpTile<char, bytes>& tile, const WarpSpec& spec, const void* record,
                                           SourceImage<char, bytes> src, double upwards) {
  const Reach reach{0, 0, spec.srcSize.width - 1, spec.srcSize.height - 1};
  const struct {
    wide::NearestInside<bytes> inner;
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
