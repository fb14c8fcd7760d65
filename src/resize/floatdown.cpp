// Filtered rows to rows of the destination. Sums go element by element, so the width of vectors doesn't show in them.
#include "resize/filteredrows.h"
#include "resize/floatrows.h"

namespace ozri::wide {
namespace {

// Float sums depend on the order of additions, so regrouping these pairs can change the last bits
// of results. Each next() moves on to the following tap, so the calls must stay in sequence.
template <class T> void downFour(TapRows<float>&& rows, const float* weights, size_t length, T* dst) {
  WeightedRows next(rows, weights);
  const WeightedRow a = next(), b = next(), c = next(), d = next();
  writeUnrolled(length, dst, [=](size_t i) { return (a(i) + b(i)) + (c(i) + d(i)); });
}

template <class T> void downSix(TapRows<float>&& rows, const float* weights, size_t length, T* dst) {
  WeightedRows next(rows, weights);
  const WeightedRow a = next(), b = next(), c = next(), d = next(), e = next(), f = next();
  writeUnrolled(length, dst, [=](size_t i) { return ((a(i) + b(i)) + (c(i) + d(i))) + (e(i) + f(i)); });
}

// A sum for downInParts in the order that integers have.
void addInFours(float* sums, TapRows<float> rows, const float* weights, size_t start, size_t n) {
  WeightedRows next(rows, weights, start);
  const auto four = [&](auto add) {
    const WeightedRow a = next(), b = next(), c = next(), d = next();
    for (size_t i = 0; i < n; i += lanes<float>) store(add(sums + i, a(i) + b(i), c(i) + d(i)), sums + i);
  };
  // The first four taps set the sums without reading them, so the buffer may hold anything before.
  four([](const float*, Vec<float> ab, Vec<float> cd) { return ab + cd; });
  // Needs an even number of taps, at least four: ten leave 6, which makes one more group of four
  // and then the pair below.
  int left = rows.taps() - 4;
  // The sum so far goes between the two pairs, as (ab + sum) + cd.
  for (; left >= 4; left -= 4) four([](const float* sum, Vec<float> ab, Vec<float> cd) { return ab + load(sum) + cd; });
  if (left == 0) return;
  const WeightedRow a = next(), b = next();
  for (size_t i = 0; i < n; i += lanes<float>) store(load(sums + i) + a(i) + b(i), sums + i);
}

template <class T> void downAny(TapRows<float>&& rows, const float* weights, size_t length, T* dst) {
  downInParts(rows, weights, length, dst, std::is_integral_v<T> ? addInFours : addInTurn);
}

// At the edges products are added from the first to the last.
template <int taps, class T> void downEdge(TapRows<float>&& rows, const float* weights, size_t length, T* dst) {
  WeightedRows next(rows, weights);
  const WeightedRow a = next(), b = next(), c = next(), d = next();
  // With four taps this returns before next() is called a fifth time, as there is no fifth row.
  if constexpr (taps == 4) return writeRow(length, dst, [=](size_t i) { return a(i) + b(i) + c(i) + d(i); });
  const WeightedRow e = next(), f = next();
  writeRow(length, dst, [=](size_t i) { return a(i) + b(i) + c(i) + d(i) + e(i) + f(i); });
}

// Where the caller has integers rounded otherwise than to the nearest; null where not. Two taps either way leave less
// to rounding.
template <int mode, class T, bool twoTaps> Vec<int32_t> roundBy(Vec<float> sum) {
  return roundByMode(forMode<T>(mode, sum, twoTaps ? 0x1p-22f : 0x1p-18f));
}
// The mode is a template argument, so the chosen function carries it. Without two taps either way,
// any number of taps goes through downInTurn.
template <int mode, class T> FloatDown<T> downBy(bool twoTaps) {
  return twoTaps ? downTwo<roundBy<mode, T, true>, T> : downInTurn<roundBy<mode, T, false>, T>;
}
// Reads the calling thread's rounding mode when the kernel is chosen, so a function chosen under
// one mode must not be kept for another. Rounding to nearest matches no case and, like a float
// destination, gives null, which sends the callers on to their ordinary kernels.
template <class T> FloatDown<T> downByMode(bool twoTaps) {
  if constexpr (std::is_integral_v<T>) switch (_MM_GET_ROUNDING_MODE()) {
      case _MM_ROUND_DOWN:
        return downBy<_MM_ROUND_DOWN, T>(twoTaps);
      case _MM_ROUND_UP:
        return downBy<_MM_ROUND_UP, T>(twoTaps);
      case _MM_ROUND_TOWARD_ZERO:
        return downBy<_MM_ROUND_TOWARD_ZERO, T>(twoTaps);
    }
  return nullptr;
}

}  // namespace
}  // namespace ozri::wide

namespace ozri {

template <class T> FloatDown<T> floatDown(int tapsAcross, int tapsDown) {
  // The taps across matter only here: with four across and two down, rounding down takes
  // downInTurn, while rounding to nearest still takes downTwo.
  if (const FloatDown<T> down = wide::downByMode<T>(tapsAcross == 2 && tapsDown == 2)) return down;
  return tapsDown == 2   ? wide::downTwo<wide::roundByMode, T>
         : tapsDown == 4 ? wide::downFour<T>
         : tapsDown == 6 ? wide::downSix<T>
                         : wide::downAny<T>;
}
template <class T> FloatDown<T> floatEdgeDown(int taps) {
  // False because edge kernels have four or six taps, not two.
  if (const FloatDown<T> down = wide::downByMode<T>(false)) return down;
  return taps == 4 ? wide::downEdge<4, T> : wide::downEdge<6, T>;
}

// The templates are defined in this file, so a further type needs its own lines here to link.
template FloatDown<uint8_t> floatDown<uint8_t>(int, int);
template FloatDown<uint16_t> floatDown<uint16_t>(int, int);
template FloatDown<int16_t> floatDown<int16_t>(int, int);
template FloatDown<float> floatDown<float>(int, int);
template FloatDown<uint8_t> floatEdgeDown<uint8_t>(int);
template FloatDown<uint16_t> floatEdgeDown<uint16_t>(int);
template FloatDown<int16_t> floatEdgeDown<int16_t>(int);
template FloatDown<float> floatEdgeDown<float>(int);

}  // namespace ozri
