// Short loads that the processor needn't wait for, as it does where bytes are stored together first.
#pragma once

#include "core/simd.h"

namespace ozri {

// `bytes` bytes from any address as the beginning of a vector, in parts that 32-bit registers hold.
template <int bytes> inline __m128i firstBytes(const void* p) {
  const char* at = static_cast<const char*>(p);
  if constexpr (bytes == 16) return _mm_loadu_si128(static_cast<const __m128i*>(p));
  if constexpr (bytes == 12) return _mm_unpacklo_epi64(firstBytes<8>(p), firstBytes<4>(at + 8));
  if constexpr (bytes == 8) return _mm_loadl_epi64(static_cast<const __m128i*>(p));
  if constexpr (bytes == 6) return _mm_insert_epi16(firstBytes<4>(p), loadOne<int16_t>(at + 4), 2);
  if constexpr (bytes == 4) return _mm_cvtsi32_si128(loadOne<int32_t>(p));
  if constexpr (bytes == 3) return _mm_cvtsi32_si128(loadOne<uint16_t>(p) | loadOne<uint8_t>(at + 2) << 16);
  if constexpr (bytes == 2) return _mm_cvtsi32_si128(loadOne<uint16_t>(p));
  if constexpr (bytes == 1) return _mm_cvtsi32_si128(loadOne<uint8_t>(p));
}

}  // namespace ozri
