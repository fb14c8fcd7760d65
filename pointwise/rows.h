// The row driver of every function whose result at an element depends on that element alone: arithmetic,
// comparison, logic, composition, thresholds.
//
// An operation is a small type whose call takes one vector from each operand and returns the vector to store:
//
//   struct Add { template <class V> V operator()(V a, V b) const { return hn::SaturatedAdd(a, b); } };
//   forEach<C3>(roiSize, Image(dst, dstStep), Add(), Image(a, aStep), Constant<C3, uint8_t>(values));
//
// Where an operand's elements are wider than the result's, or a result stands for a whole pixel (forEachPixel), the
// operation gets as many vectors of it as belong to one of the result, as Several<T, n>. An operation that takes
// note of something, such as a division by zero, does so in its own members; forEach returns it. dst may be one of
// the operands.
#pragma once

#include <algorithm>
#include <cstring>

#include "core/image.h"
#include "core/simd.h"

// Sanitized code is several times as long: inlining all of it would take the compiler many minutes.
#if defined(__SANITIZE_ADDRESS__)
#define OZRI_FLATTEN
#else
#define OZRI_FLATTEN HWY_FLATTEN
#endif

namespace ozri {

template <class T, size_t n> struct Several { Vec<T> part[n]; };

// One value for each channel, as an operand. AC4 has three, and leaves the fourth at 0.
template <class Layout, class T> class Constant {
 public:
  explicit Constant(const T* values) {
    T pattern[3 * lanes<T>];
    for (size_t i = 0; i < 3 * lanes<T>; ++i) {
      const int channel = i % Layout::channels;
      pattern[i] = channel < Layout::given ? loadOne<T>(values + channel) : T(0);
    }
    for (int i = 0; i < 3; ++i) vectors[i] = load(pattern + i * lanes<T>);
  }

  // Pixels of three channels fill whole vectors every three of them; other pixels fill one vector, or two.
  Vec<T> at(size_t, int vector) const { return vectors[vector % period]; }

 private:
  static constexpr int period = Layout::channels == 3 ? 3 : std::max<int>(1, Layout::channels / lanes<T>);
  Vec<T> vectors[3];
};

namespace rows {

template <class T> struct Row {
  const T* first;
  Vec<T> at(size_t element, int) const { return load(first + element); }
};

// A row shorter than a vector, filled up with copies of its first element, so that what fills it up makes an
// operation note nothing new.
template <class T, size_t size> struct ShortRow {
  T elements[size];
  ShortRow(const T* first, size_t n) {
    for (T& element : elements) element = loadOne<T>(first);
    std::memcpy(elements, first, n * sizeof(T));
  }
  Vec<T> at(size_t element, int) const { return load(elements + element); }
};

template <class T> bool backToBack(Image<T> image, size_t n) {
  return image.step == static_cast<ptrdiff_t>(n * sizeof(T));
}
template <class Layout, class T> bool backToBack(const Constant<Layout, T>&, size_t) { return true; }

template <class T> Row<T> rowOf(Image<const T> image, int y) { return {image.row(y)}; }
template <class Layout, class T> Constant<Layout, T> rowOf(Constant<Layout, T> constant, int) { return constant; }

template <size_t size, class T> ShortRow<T, size> padded(Row<T> row, size_t n) { return {row.first, n}; }
template <size_t size, class Layout, class T> Constant<Layout, T> padded(Constant<Layout, T> constant, size_t) {
  return constant;
}

template <class Operand> constexpr bool repeatsEveryThree = false;
template <class T> constexpr bool repeatsEveryThree<Constant<C3, T>> = true;

// What the operation gets of an operand for the vector of Dst that begins at an element. `vector` numbers the
// vectors of Dst from the start of the row. `per` elements of the operand belong to one of Dst.
template <class Dst, int per = 1, class Operand> inline auto take(const Operand& operand, size_t element, int vector) {
  using T = hn::TFromV<decltype(operand.at(0, 0))>;
  constexpr int n = per * lanes<Dst> / lanes<T>;
  if constexpr (n == 1) {
    return operand.at(element, vector);
  } else {
    Several<T, n> all;
    for (int i = 0; i < n; ++i) all.part[i] = operand.at(per * element + i * lanes<T>, vector * n + i);
    return all;
  }
}

template <bool keepsAlpha, class T> inline void put(Vec<T> result, T* dst) {
  if constexpr (keepsAlpha) result = hn::IfVecThenElse(everyFourth<T>(), load(dst), result);
  store(result, dst);
}

template <bool keepsAlpha, int per = 1, class Dst, class Operation, class... Operand>
inline Operation shortRow(size_t n, Dst* dst, Operation operation, Operand... operands) {
  Dst result[lanes<Dst>];
  store(operation(take<Dst, per>(padded<per * lanes<Dst>>(operands, per * n), 0, 0)...), result);
  if constexpr (keepsAlpha) {
    for (size_t i = 0; i < n; i += 4) std::memcpy(dst + i, result + i, 3 * sizeof(Dst));
  } else {
    std::memcpy(dst, result, n * sizeof(Dst));
  }
  return operation;
}

// The row's last vector may overlap the one before: computed first and stored last, it is right in place too.
// It ends with the row, so among vectors that repeat every three it is the one before the first: number 2.
// The operation passes by value, or its members would be loaded again after every store. A loop of few instructions
// takes as long as one of twice as many: hence two vectors a turn.
template <bool keepsAlpha, class Dst, class Operation, class... Operand>
inline Operation row(size_t n, Dst* dst, Operation operation, Operand... operands) {
  constexpr size_t step = lanes<Dst>;
  if (n < step) return shortRow<keepsAlpha>(n, dst, operation, operands...);
  const Vec<Dst> last = operation(take<Dst>(operands, n - step, 2)...);
  size_t i = 0;
  if constexpr ((repeatsEveryThree<Operand> || ...)) {
    for (; i + 3 * step < n; i += 3 * step) {
      put<keepsAlpha>(operation(take<Dst>(operands, i, 0)...), dst + i);
      put<keepsAlpha>(operation(take<Dst>(operands, i + step, 1)...), dst + i + step);
      put<keepsAlpha>(operation(take<Dst>(operands, i + 2 * step, 2)...), dst + i + 2 * step);
    }
    if (i + step < n) put<keepsAlpha>(operation(take<Dst>(operands, i, 0)...), dst + i);
    if (i + 2 * step < n) put<keepsAlpha>(operation(take<Dst>(operands, i + step, 1)...), dst + i + step);
  } else {
#pragma GCC unroll 2
    for (; i + step < n; i += step) put<keepsAlpha>(operation(take<Dst>(operands, i, 0)...), dst + i);
  }
  put<keepsAlpha>(last, dst + n - step);
  return operation;
}

// The same where each element of dst stands for a pixel. That takes so many vectors that the code for one element of
// dst has to do for all, so the last ones are computed twice: dst may not be an operand.
template <int per, class Dst, class Operation, class... Operand>
inline Operation pixelRow(size_t n, Dst* dst, Operation operation, Operand... operands) {
  constexpr size_t step = lanes<Dst>;
  if (n < step) return shortRow<false, per>(n, dst, operation, operands...);
  for (size_t i = 0; i < n; i += step) {
    const size_t at = std::min(i, n - step);
    store(operation(take<Dst, per>(operands, at, 0)...), dst + at);
  }
  return operation;
}

// n elements in each row. Images of one, three and four channels share this code. Flattened, because an operation
// that isn't inlined computes what is constant in a row anew for every vector.
template <bool keepsAlpha, int per = 1, class Dst, class Operation, class... Operand>
HWY_NOINLINE OZRI_FLATTEN Operation all(size_t n, int height, Image<Dst> dst, Operation operation,
                                        Operand... operands) {
  if (backToBack(dst, n) && (backToBack(operands, per * n) && ...)) {
    n *= static_cast<size_t>(height);
    height = 1;
  }
  for (int y = 0; y < height; ++y)
    if constexpr (per == 1)
      operation = row<keepsAlpha>(n, dst.row(y), operation, rowOf(operands, y)...);
    else
      operation = pixelRow<per>(n, dst.row(y), operation, rowOf(operands, y)...);
  return operation;
}

}  // namespace rows

template <class Layout, class Dst, class Operation, class... Operand>
inline Operation forEach(RoiSize size, Image<Dst> dst, Operation operation, Operand... operands) {
  constexpr bool keepsAlpha = Layout::written < Layout::channels;
  return rows::all<keepsAlpha>(static_cast<size_t>(size.width) * Layout::channels, size.height, dst, operation,
                               operands...);
}

// For results that stand for a whole pixel, as a mask's do: dst has one channel, the operands have the layout's.
template <class Layout, class Dst, class Operation, class... Operand>
inline Operation forEachPixel(RoiSize size, Image<Dst> dst, Operation operation, Operand... operands) {
  return rows::all<false, Layout::channels>(static_cast<size_t>(size.width), size.height, dst, operation, operands...);
}

}  // namespace ozri
