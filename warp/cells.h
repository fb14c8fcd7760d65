// Positions as cells: the pixel at or before a position, and how far beyond it that lies. They know nothing of the
// image's type, and samplers nothing of the map.
#pragma once

#include <algorithm>

#include "core/simd.h"
#include "warp/positions.h"

namespace ozri {

// Work goes on in blocks of so many pixels.
constexpr int warpBlock = 64;

// The taps that an image has, all of them inclusive: sides may go on in memory.
struct Reach {
  int x0, y0, x1, y1;
};

// Number is float, or double for 64f images.
template <class Number> struct Cells {
  alignas(16) int32_t x[warpBlock], y[warpBlock];
  alignas(32) Number right[warpBlock], down[warpBlock];  // the fractions
};

// Four positions at a time become cells: cell(position) gives the whole part as doubles, and the fraction is what
// remains of the position. Behind the n positions, up to the next multiple of four, cells repeat the last.
template <class Number, class Row, class Cell> inline void toCells(Row& row, int n, Cells<Number>& cells, Cell cell) {
  Row positions = row;  // by reference, each would wait for the one before to be stored
  for (int i = 0; i < n; i += 4) {
    Vec<double> p[4];
    if (i + 4 <= n) {
      nextFour(positions, p);
    } else {
      p[0] = positions.next();
      for (int k = 1; k < 4; ++k) p[k] = i + k < n ? positions.next() : p[k - 1];
    }
    __m128i whole[4];
    Vec<double> fraction[4];
    for (int k = 0; k < 4; ++k) {
      whole[k] = cell(p[k]);
      fraction[k] = p[k] - Vec<double>{_mm_cvtepi32_pd(whole[k])};
    }
    const __m128i a = _mm_unpacklo_epi32(whole[0], whole[1]), b = _mm_unpacklo_epi32(whole[2], whole[3]);
    store(Vec<int32_t>{_mm_unpacklo_epi64(a, b)}, cells.x + i);
    store(Vec<int32_t>{_mm_unpackhi_epi64(a, b)}, cells.y + i);
    if constexpr (sizeof(Number) == 8) {
      for (int k = 0; k < 4; k += 2) {
        store(Vec<double>{_mm_unpacklo_pd(fraction[k].raw, fraction[k + 1].raw)}, cells.right + i + k);
        store(Vec<double>{_mm_unpackhi_pd(fraction[k].raw, fraction[k + 1].raw)}, cells.down + i + k);
      }
    } else {
      const auto pair = [&](int k) {
        return _mm_movelh_ps(_mm_cvtpd_ps(fraction[k].raw), _mm_cvtpd_ps(fraction[k + 1].raw));
      };
      const __m128 low = pair(0), high = pair(2);
      store(Vec<float>{_mm_shuffle_ps(low, high, 0x88)}, cells.right + i);
      store(Vec<float>{_mm_shuffle_ps(low, high, 0xDD)}, cells.down + i);
    }
  }
  row = positions;
}

// For positions whose taps are known to lie in the source, but for rounding errors: cells stay between two. The first
// operand of the comparison is the position, so that NaN gives the lowest cell.
class InnerCells {
 public:
  InnerCells(int x0, int y0, int x1, int y1)
      : lowest{_mm_set_pd(y0, x0)}, highest{_mm_set_pd(std::max(y0, y1), std::max(x0, x1))} {}

  template <class Number, class Row> void operator()(Row& positions, int n, Cells<Number>& cells) const {
    const __m128d low = lowest.raw, high = highest.raw;
    toCells(positions, n, cells,
            [=](Vec<double> p) { return _mm_cvttpd_epi32(_mm_min_pd(_mm_max_pd(p.raw, low), high)); });
  }

 private:
  Vec<double> lowest, highest;
};

// For any position. Those too far away for an integer stay as far away as it gets.
struct AnyCells {
  template <class Number, class Row> void operator()(Row& positions, int n, Cells<Number>& cells) const {
    struct Limited {
      Row positions;
      Vec<double> next() {
        const __m128d p = positions.next().raw, most = _mm_set1_pd(0x1p30);
        return Vec<double>{_mm_min_pd(_mm_max_pd(p, _mm_sub_pd(_mm_setzero_pd(), most)), most)};
      }
    } limited{positions};
    toCells(limited, n, cells, [](Vec<double> p) {
      const __m128i whole = _mm_cvttpd_epi32(p.raw);
      // All bits of one are -1, for those that were cut off upwards.
      const __m128d above = _mm_cmpgt_pd(_mm_cvtepi32_pd(whole), p.raw);
      return _mm_add_epi32(whole, _mm_shuffle_epi32(_mm_castpd_si128(above), 0x08));
    });
    positions = limited.positions;
  }
};

}  // namespace ozri
