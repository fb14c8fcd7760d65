// Angles of any size as a fraction of a turn, which has all its digits however large the angle is, and the sines to
// start from there.
#pragma once

#include <array>
#include <cstdint>

namespace ozri {

// A value with more digits than a number has.
template <class T> struct Sum { T value, rest; };

// The digits of 1 / (2 pi), 32 bits a word; the first two words stand before the point.
inline constexpr uint32_t turnsPerRadian[] = {
    0x00000000, 0x00000000, 0x28BE60DB, 0x9391054A, 0x7F09D5F4, 0x7D4D3770, 0x36D8A566, 0x4F10E410,
    0x7F9458EA, 0xF7AEF158, 0x6DC91B8E, 0x909374B8, 0x01924BBA, 0x82746487, 0x3F877AC7, 0x2C4A69CF,
    0xBA208D7D, 0x4BAED121, 0x3A671C09, 0xAD17DF90, 0x4E64758E, 0x60D4CE7D, 0x272117E2, 0xEF7E4A0E,
    0xC7FE25FF, 0xF7816603, 0xFBCBC462, 0xD6829B47, 0xDB4D9FB3, 0xC9F2C26D, 0xD3D18FD9, 0xA797FA8B,
    0x5D49EEB1, 0xFAF97C5E, 0xCF41CE7D, 0xE294A4BA, 0x9AFED7EC, 0x47E35742, 0x1580CC11};

// The fraction of a turn in m * 2^exponent radians, behind whole turns, as so many words of 32 bits. The exponent is
// that of a float or double: -64 to 971. The last few bits may be too small.
template <int words> constexpr std::array<uint32_t, words> turnFraction(uint64_t m, int exponent) {
  const int firstBit = exponent + 64;
  const auto digits = [&](int i) {  // of 2^exponent / (2 pi), behind the point
    const uint32_t* from = turnsPerRadian + firstBit / 32 + i;
    const uint64_t both = uint64_t(from[0]) << 32 | from[1];
    return both << firstBit % 32 >> 32;
  };
  const uint64_t low = uint32_t(m), high = m >> 32;
  std::array<uint32_t, words> fraction;
  uint64_t sum = 0;
  for (int i = words; i-- > 0;) {
    sum = (sum >> 32) + uint32_t(low * digits(i)) + (low * digits(i + 1) >> 32) + uint32_t(high * digits(i + 1)) +
          (high * digits(i + 2) >> 32);
    fraction[i] = static_cast<uint32_t>(sum);
  }
  return fraction;
}

// The sines of a turn in 256 steps. All of them, as no processor guesses the quarter of an angle.
template <class T>
inline constexpr std::array<Sum<T>, 256> stepSines = [] {
  constexpr __float128 stepCos = __float128(0x1.ffd886084cd0dp-1) - 0x1.1354d4556e4cbp-55;
  constexpr __float128 stepSin = __float128(0x1.92155f7a3667ep-6) - 0x1.b1d63091a0130p-64;
  std::array<Sum<T>, 256> all{};
  auto set = [&](int j, double value, double rest) {
    const T high = static_cast<T>(value), low = static_cast<T>((value - high) + rest);
    all[j] = all[128 - j] = {high, low};
    all[128 + j] = all[(256 - j) % 256] = {-high, -low};
  };
  __float128 c = 1, s = 0;
  for (int j = 0; j < 64; ++j) {
    const double value = static_cast<double>(s);
    set(j, value, static_cast<double>(s - value));
    const __float128 next = c * stepCos - s * stepSin;
    s = s * stepCos + c * stepSin;
    c = next;
  }
  set(64, 1, 0);
  all[0] = {0, 0};
  return all;
}();

}  // namespace ozri
