// The sines of fractions of a turn, from which those of all angles start.
#pragma once

#include <array>

namespace ozri {

// A value with more digits than a number has.
template <class T> struct Sum { T value, rest; };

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
