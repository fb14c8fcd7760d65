// Vectors: the few operations on which most kernels stand. Arithmetic and comparison come from Highway (hn::), whose
// headers give them one name for every element type; what it lacks or does slowly on SSSE3 is here.
//
// The same words come in two widths. In namespace ozri a vector has 16 bytes in every build. In namespace ozri::wide it
// is as wide as the build's processor has them: 32 bytes for AVX2, else 16. A file becomes wide by its namespace:
//
//   namespace ozri::wide {
//   struct Mean { template <class V> V operator()(V a, V b) const { return hn::AverageRound(a, b); } };
//   ...
//   }
//   using namespace ozri::wide;  // in front of the exports
//
// The words are in core/simd.inc. The drivers of rows, conversions and roundings come in both widths too, by the same
// names: core/eachwidth.inc does that.
//
// Write kernels without knowing the width:
// - Count in lanes<T>; never write 16, or a number of elements that it stands for.
// - A wide vector is two of 16 bytes side by side. Widening, narrowing, interleaving and shuffling stay within each
//   half, so that what widen() takes apart narrow() puts together. In between elements aren't in the order of the row.
//   Where that order counts, use loadAs() or convert/rows.h.
// - Results have to be the same in every build. Those of element-wise work are by themselves, and sums of integers;
//   sums of floats belong into namespace ozri, where their order never changes.
#pragma once

#include <hwy/highway.h>

#include <cstddef>
#include <cstdint>
#include <cstring>
#include <type_traits>

namespace ozri {

namespace hn = hwy::HWY_NAMESPACE;

template <class T> inline T loadOne(const void* p) {
  T value;
  std::memcpy(&value, p, sizeof value);
  return value;
}
template <class T> inline void storeOne(std::type_identity_t<T> value, void* p) {
  std::memcpy(p, &value, sizeof value);
}

// What goes through a row in vectors first, and then takes what is left one by one, is written once for both: V is the
// type of the vector, or that of the element.
template <class V, class T> inline V get(const T* p) {
  if constexpr (std::is_arithmetic_v<V>)
    return loadOne<V>(p);
  else
    return hn::LoadU(hn::DFromV<V>(), p);
}
template <class V, class T> inline void put(V v, T* p) {
  if constexpr (std::is_arithmetic_v<V>)
    storeOne<V>(v, p);
  else
    hn::StoreU(v, hn::DFromV<V>(), p);
}
template <class V, class T> inline V inAllLanes(T value) {
  if constexpr (std::is_arithmetic_v<V>)
    return static_cast<V>(value);
  else
    return hn::Set(hn::DFromV<V>(), static_cast<hn::TFromV<V>>(value));
}

// Instructions that Highway lacks or wraps into corrections, by one name for both widths.
namespace native {

// clang-format off
inline __m128i packSigned16(__m128i a, __m128i b) { return _mm_packs_epi16(a, b); }
inline __m128i packUnsigned16(__m128i a, __m128i b) { return _mm_packus_epi16(a, b); }
inline __m128i packSigned32(__m128i a, __m128i b) { return _mm_packs_epi32(a, b); }
inline __m128i multiplyAdd(__m128i a, __m128i b) { return _mm_madd_epi16(a, b); }
inline __m128i multiplyAddBytes(__m128i a, __m128i b) { return _mm_maddubs_epi16(a, b); }
inline __m128 evenOnes(__m128 a, __m128 b) { return _mm_shuffle_ps(a, b, 0x88); }
inline __m128 oddOnes(__m128 a, __m128 b) { return _mm_shuffle_ps(a, b, 0xDD); }
inline __m128i rounded(__m128 v) { return _mm_cvtps_epi32(v); }
inline __m128i truncated(__m128 v) { return _mm_cvttps_epi32(v); }
inline __m128d lowDoubles(__m128 v) { return _mm_cvtps_pd(v); }
inline __m128d highDoubles(__m128 v) { return _mm_cvtps_pd(_mm_movehl_ps(v, v)); }
inline __m128d lowDoubles(__m128i v) { return _mm_cvtepi32_pd(v); }
inline __m128d highDoubles(__m128i v) { return _mm_cvtepi32_pd(_mm_unpackhi_epi64(v, v)); }
inline __m128 floats(__m128d low, __m128d high) { return _mm_movelh_ps(_mm_cvtpd_ps(low), _mm_cvtpd_ps(high)); }
inline __m128i rounded(__m128d low, __m128d high) {
  return _mm_unpacklo_epi64(_mm_cvtpd_epi32(low), _mm_cvtpd_epi32(high));
}
inline __m128i truncated(__m128d low, __m128d high) {
  return _mm_unpacklo_epi64(_mm_cvttpd_epi32(low), _mm_cvttpd_epi32(high));
}
inline uint32_t signBits(__m128i v) { return static_cast<uint32_t>(_mm_movemask_epi8(v)); }
inline uint32_t signBits(__m128 v) { return static_cast<uint32_t>(_mm_movemask_ps(v)); }
inline uint32_t signBits(__m128d v) { return static_cast<uint32_t>(_mm_movemask_pd(v)); }
inline __m128i middleSwapped(__m128i v) { return v; }  // which has no halves
#if HWY_TARGET < HWY_SSSE3  // newer targets have smaller numbers
inline __m128i packUnsigned32(__m128i a, __m128i b) { return _mm_packus_epi32(a, b); }
#endif
#if HWY_TARGET <= HWY_AVX2
inline __m256i packSigned16(__m256i a, __m256i b) { return _mm256_packs_epi16(a, b); }
inline __m256i packUnsigned16(__m256i a, __m256i b) { return _mm256_packus_epi16(a, b); }
inline __m256i packSigned32(__m256i a, __m256i b) { return _mm256_packs_epi32(a, b); }
inline __m256i packUnsigned32(__m256i a, __m256i b) { return _mm256_packus_epi32(a, b); }
inline __m256i multiplyAdd(__m256i a, __m256i b) { return _mm256_madd_epi16(a, b); }
inline __m256i multiplyAddBytes(__m256i a, __m256i b) { return _mm256_maddubs_epi16(a, b); }
inline __m256 evenOnes(__m256 a, __m256 b) { return _mm256_shuffle_ps(a, b, 0x88); }
inline __m256 oddOnes(__m256 a, __m256 b) { return _mm256_shuffle_ps(a, b, 0xDD); }
inline __m256i rounded(__m256 v) { return _mm256_cvtps_epi32(v); }
inline __m256i truncated(__m256 v) { return _mm256_cvttps_epi32(v); }
inline uint32_t signBits(__m256i v) { return static_cast<uint32_t>(_mm256_movemask_epi8(v)); }
inline uint32_t signBits(__m256 v) { return static_cast<uint32_t>(_mm256_movemask_ps(v)); }
inline uint32_t signBits(__m256d v) { return static_cast<uint32_t>(_mm256_movemask_pd(v)); }
inline __m256i middleSwapped(__m256i v) { return _mm256_permute4x64_epi64(v, 0xD8); }
inline __m256d lowDoubles(__m256 v) { return _mm256_cvtps_pd(_mm256_castps256_ps128(v)); }
inline __m256d highDoubles(__m256 v) { return _mm256_cvtps_pd(_mm256_extractf128_ps(v, 1)); }
inline __m256d lowDoubles(__m256i v) { return _mm256_cvtepi32_pd(_mm256_castsi256_si128(v)); }
inline __m256d highDoubles(__m256i v) { return _mm256_cvtepi32_pd(_mm256_extracti128_si256(v, 1)); }
inline __m256 floats(__m256d low, __m256d high) { return _mm256_set_m128(_mm256_cvtpd_ps(high), _mm256_cvtpd_ps(low)); }
inline __m256i rounded(__m256d low, __m256d high) {
  return _mm256_set_m128i(_mm256_cvtpd_epi32(high), _mm256_cvtpd_epi32(low));
}
inline __m256i truncated(__m256d low, __m256d high) {
  return _mm256_set_m128i(_mm256_cvttpd_epi32(high), _mm256_cvttpd_epi32(low));
}
#endif
// clang-format on

}  // namespace native

constexpr size_t vectorSize = 16;

namespace wide {
using namespace ozri;  // all words where there are no wider vectors, and those that know no width
#if HWY_TARGET <= HWY_AVX2
constexpr size_t vectorSize = 32;
#endif
}  // namespace wide

}  // namespace ozri

#define OZRI_WORDS "core/simd.inc"
#include "core/eachwidth.inc"
