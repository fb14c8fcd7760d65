/*
 * Halves the width and height of images with 16-bit samples, replacing each two-by-two block by
 * its mean, with ties going to the even value. Tiles count in destination pixels, so row y needs
 * source rows 2y and 2y + 1. Vectors make most of a long row, and a plain loop ends it with the
 * same rounding.
 */
#include "resize/halve.h"

#include "core/simd.h"

namespace ozri {
namespace {

template <int channels, class T> void halveRow(const T* upper, const T* lower, size_t length, T* dst) {
  // One vector of the source gives as many elements of the destination: whole pixels, whose two sources lie apart by
  // `channels`. Three channels leave two elements of it unused.
  constexpr size_t step = channels == 3 ? 3 : 4;
  const auto pairs = [](const T* p) {
    __m128i v = _mm_loadu_si128(reinterpret_cast<const __m128i*>(p));
    // The multiply-add below takes signed elements. Moving all four samples by 32768 moves the
    // mean by the same even number, so ties still fall alike.
    if (!std::is_signed_v<T>) v = _mm_xor_si128(v, _mm_set1_epi16(-0x8000));  // the range moved to the signed one
    if (channels == 3) v = _mm_shuffle_epi8(v, _mm_setr_epi8(0, 1, 6, 7, 2, 3, 8, 9, 4, 5, 10, 11, 0, 0, 0, 0));
    if (channels == 4) v = _mm_unpacklo_epi16(v, _mm_unpackhi_epi64(v, v));
    return Vec<int32_t>{_mm_madd_epi16(v, _mm_set1_epi16(1))};
  };
  size_t i = 0;
#pragma GCC unroll 4
  // At least five elements remain here, so the unused fourth one stored for three channels stays
  // inside the row and is overwritten later.
  for (; i + 4 < length; i += step) {
    const Vec<int32_t> sum = pairs(upper + 2 * i) + pairs(lower + 2 * i), one = splat(1);
    // The last bit of the floored quotient decides ties: 6 gives (6 + 1 + 1) >> 2 = 2, and 10
    // gives (10 + 0 + 1) >> 2 = 2.
    const Vec<int32_t> even = hn::And(hn::ShiftRight<2>(sum), one);
    const Vec<int32_t> mean = hn::ShiftRight<2>(sum + even + one);
    Vec<int16_t> result = narrow<int16_t>({mean, mean});
    if (!std::is_signed_v<T>) result = hn::Xor(result, splat<int16_t>(-0x8000));
    _mm_storel_epi64(reinterpret_cast<__m128i*>(dst + i), result.raw);
  }
  for (; i < length; ++i) {
    // With three channels, element 4 lies in pixel 1, so it reads source elements 3 + 4 = 7 and
    // 10.
    const size_t first = i / channels * channels + i;
    const auto pair = [&](const T* row) { return loadOne<T>(row + first) + loadOne<T>(row + first + channels); };
    const int sum = pair(upper) + pair(lower);
    storeOne<T>(static_cast<T>((sum + ((sum >> 2) & 1) + 1) >> 2), dst + i);
  }
}

}  // namespace

template <class T> void halve(const Tile<T>& tile) {
  const int channels = tile.channels;
  const auto row = channels == 1 ? halveRow<1, T> : channels == 3 ? halveRow<3, T> : halveRow<4, T>;
  const ptrdiff_t start = static_cast<ptrdiff_t>(tile.x.begin) * channels;
  for (int y = tile.y.begin; y < tile.y.end; ++y)
    row(tile.src.row(2 * y) + 2 * start, tile.src.row(2 * y + 1) + 2 * start, tile.x.length() * channels,
        tile.dst.row(y) + start);
}

template void halve(const Tile<uint16_t>&);
template void halve(const Tile<int16_t>&);

}  // namespace ozri
