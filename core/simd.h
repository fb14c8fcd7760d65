// Sixteen bytes at a time: the few vector operations on which most kernels stand. Arithmetic and comparison
// come from Highway (hn::), whose headers give them one name for every element type; what it lacks or does
// slowly on SSSE3 is here.
//
// Vectors keep one width in every build, so that shuffles, channel patterns and the order of additions are
// written once.
#pragma once

#include <hwy/highway.h>

#include <cstddef>
#include <cstdint>
#include <cstring>
#include <type_traits>

namespace ozri {

namespace hn = hwy::HWY_NAMESPACE;

template <class T> constexpr size_t lanes = 16 / sizeof(T);
template <class T> using Tag = hn::FixedTag<T, lanes<T>>;
template <class T> using Vec = hn::Vec<Tag<T>>;

// Loads and stores take any address: images may begin at odd ones, and rows may have odd steps.
template <class T> inline Vec<T> load(const T* p) { return hn::LoadU(Tag<T>(), p); }
template <class T> inline void store(std::type_identity_t<Vec<T>> v, T* p) { hn::StoreU(v, Tag<T>(), p); }
template <class T> inline Vec<T> splat(T value) { return hn::Set(Tag<T>(), value); }
template <class T> inline Vec<T> zero() { return hn::Zero(Tag<T>()); }
template <class To, class V> inline Vec<To> bits(V v) { return hn::BitCast(Tag<To>(), v); }

template <class T> inline T loadOne(const void* p) {
  T value;
  std::memcpy(&value, p, sizeof value);
  return value;
}
template <class T> inline void storeOne(std::type_identity_t<T> value, void* p) {
  std::memcpy(p, &value, sizeof value);
}

// The vector whose byte i is rule(i), worked out when it is compiled: shuffles and masks.
//   const auto reversed = hn::TableLookupBytes(v, byteVector<[](int i) { return 15 - i; }>());
template <auto rule> inline Vec<uint8_t> byteVector() {
  struct Bytes {
    uint8_t at[16];
  };
  alignas(16) static constexpr Bytes bytes = [] {
    Bytes all{};
    for (int i = 0; i < 16; ++i) all.at[i] = static_cast<uint8_t>(rule(i));
    return all;
  }();
  return load(bytes.at);
}

// The smaller and the larger of two elements; b, where floats are equal or one is NaN.
template <class V> inline V smaller(V a, V b) { return hn::Min(a, b); }
template <class V> inline V larger(V a, V b) { return hn::Max(a, b); }
#if HWY_TARGET >= HWY_SSSE3  // newer targets have smaller numbers
// There is no instruction for these before SSE4, and Highway's way takes three times as many as this one.
inline Vec<uint16_t> smaller(Vec<uint16_t> a, Vec<uint16_t> b) { return a - hn::SaturatedSub(a, b); }
inline Vec<uint16_t> larger(Vec<uint16_t> a, Vec<uint16_t> b) { return b + hn::SaturatedSub(a, b); }
#endif

// All bits of every fourth element: alpha, where pixels have four channels.
template <class T> inline Vec<T> everyFourth() {
  return bits<T>(byteVector<[](int i) { return i / sizeof(T) % 4 == 3 ? 255 : 0; }>());
}

// The first three elements of 32 bits: the colours of a pixel whose alpha isn't touched.
template <class V> inline void storeColours(V v, void* p) {
  const auto all = bits<uint32_t>(v);
  _mm_storel_epi64(static_cast<__m128i*>(p), all.raw);
  storeOne<int32_t>(_mm_cvtsi128_si32(_mm_unpackhi_epi64(all.raw, all.raw)), static_cast<char*>(p) + 8);
}

// Two vectors that hold the elements of one in order, widened.
template <class T> struct Pair { Vec<T> low, high; };

inline Pair<int16_t> widen(Vec<uint8_t> v) {
  return {Vec<int16_t>{_mm_unpacklo_epi8(v.raw, _mm_setzero_si128())},
          Vec<int16_t>{_mm_unpackhi_epi8(v.raw, _mm_setzero_si128())}};
}
inline Pair<int16_t> widen(Vec<int8_t> v) {
  return {Vec<int16_t>{_mm_srai_epi16(_mm_unpacklo_epi8(v.raw, v.raw), 8)},
          Vec<int16_t>{_mm_srai_epi16(_mm_unpackhi_epi8(v.raw, v.raw), 8)}};
}
inline Pair<int32_t> widen(Vec<uint16_t> v) {
  return {Vec<int32_t>{_mm_unpacklo_epi16(v.raw, _mm_setzero_si128())},
          Vec<int32_t>{_mm_unpackhi_epi16(v.raw, _mm_setzero_si128())}};
}
inline Pair<int32_t> widen(Vec<int16_t> v) {
  return {Vec<int32_t>{_mm_srai_epi32(_mm_unpacklo_epi16(v.raw, v.raw), 16)},
          Vec<int32_t>{_mm_srai_epi32(_mm_unpackhi_epi16(v.raw, v.raw), 16)}};
}
inline Pair<double> widen(Vec<float> v) {
  return {Vec<double>{_mm_cvtps_pd(v.raw)}, Vec<double>{_mm_cvtps_pd(_mm_movehl_ps(v.raw, v.raw))}};
}

// The other way round, clamped to the narrower type: narrow<uint8_t>({low, high}).
template <class To> inline Vec<To> narrow(Pair<int16_t> v) {
  if constexpr (std::is_signed_v<To>)
    return Vec<To>{_mm_packs_epi16(v.low.raw, v.high.raw)};
  else
    return Vec<To>{_mm_packus_epi16(v.low.raw, v.high.raw)};
}
template <class To> inline Vec<To> narrow(Pair<int32_t> v) {
  if constexpr (std::is_signed_v<To>) return Vec<To>{_mm_packs_epi32(v.low.raw, v.high.raw)};
#if defined(__SSE4_1__)
  else
    return Vec<To>{_mm_packus_epi32(v.low.raw, v.high.raw)};
#else
  else {
    // The unsigned range moved down to the signed one and back; negative values have to be 0 before that.
    auto lowered = [](Vec<int32_t> x) {
      return _mm_sub_epi32(_mm_andnot_si128(_mm_srai_epi32(x.raw, 31), x.raw), _mm_set1_epi32(0x8000));
    };
    return Vec<To>{_mm_xor_si128(_mm_packs_epi32(lowered(v.low), lowered(v.high)), _mm_set1_epi16(-0x8000))};
  }
#endif
}

// The bare conversions: out of range and NaN give 0x80000000.
inline Vec<int32_t> roundByMode(Vec<float> v) { return Vec<int32_t>{_mm_cvtps_epi32(v.raw)}; }
inline Vec<int32_t> roundByMode(Pair<double> v) {
  return Vec<int32_t>{_mm_unpacklo_epi64(_mm_cvtpd_epi32(v.low.raw), _mm_cvtpd_epi32(v.high.raw))};
}
inline Vec<int32_t> truncate(Vec<float> v) { return Vec<int32_t>{_mm_cvttps_epi32(v.raw)}; }
inline Vec<int32_t> truncate(Pair<double> v) {
  return Vec<int32_t>{_mm_unpacklo_epi64(_mm_cvttpd_epi32(v.low.raw), _mm_cvttpd_epi32(v.high.raw))};
}
inline Vec<float> toFloat(Vec<int32_t> v) { return Vec<float>{_mm_cvtepi32_ps(v.raw)}; }
inline Pair<double> toDouble(Vec<int32_t> v) {
  return {Vec<double>{_mm_cvtepi32_pd(v.raw)}, Vec<double>{_mm_cvtepi32_pd(_mm_unpackhi_epi64(v.raw, v.raw))}};
}
inline Vec<float> toFloat(Pair<double> v) {
  return Vec<float>{_mm_movelh_ps(_mm_cvtpd_ps(v.low.raw), _mm_cvtpd_ps(v.high.raw))};
}

}  // namespace ozri
