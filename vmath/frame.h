// The loop over arrays, and the vocabulary in which the functions' formulas are written.
//
// A function is a small type that says which elements are usual and what to do with them, in two halves, and what to do
// with one of the others:
//   static Vec<T> usual(Vec<T> x);          all bits set in the lanes for which the formula holds
//   struct Parts;                           whatever the second half needs of the first
//   static Parts begin(Vec<T> x);
//   static Vec<T> end(Parts parts);
//   static Status single(T x, T& result);   an unusual element, and what there is to report of it
// Functions of two arguments have a y in front of the x. Every operation rounds on its own, in the order given.
#pragma once

#include <algorithm>
#include <cstring>

#include "core/checks.h"
#include "core/fpstate.h"
#include "core/simd.h"
#include "vmath/vmath.h"

namespace ozri {

// (top * x + next) * x + ... for coefficients from the highest down.
template <class T, class... Coefficient> inline Vec<T> polynomial(Vec<T> x, T top, Coefficient... next) {
  Vec<T> sum = splat(top);
  ((sum = sum * x + splat<T>(next)), ...);
  return sum;
}

// a - n * period, which comes in parts: as long as those have few digits, nothing is lost.
template <class V, class... Part> inline V reduced(V a, V n, Part... period) {
  ((a = a - n * splat(period)), ...);
  return a;
}

namespace vmath {

// Rounds to nearest, with subnormal numbers in full and without traps, whatever the caller has set.
struct MathScope : ControlScope {
  MathScope() : ControlScope(0xFFC0, 0x1F80) {}
  // The exceptions on the way to a result are not the caller's, but that some result was rounded.
  ~MathScope() {
    __asm__ volatile("" ::: "memory");
    if (const uint32_t state = _mm_getcsr(); state & 0x1F) _mm_setcsr(state & ~0x1Fu);
  }
};

inline int laneBits(Vec<float> lanes) { return _mm_movemask_ps(lanes.raw); }
inline int laneBits(Vec<double> lanes) { return _mm_movemask_pd(lanes.raw); }

// A vector's worth of elements, which may be fewer at the end of an array: filled up with a value that is usual for
// every function.
template <class T> struct Elements {
  T at[lanes<T>];

  Elements(const T* src, size_t n) {
    store(splat<T>(0.75), at);
    std::memcpy(at, src, n * sizeof(T));
  }
  Vec<T> vector() const { return load(at); }
};

template <class Function, class T, class... Source>
[[gnu::noinline]] Status mixed(T* dst, size_t n, Elements<Source>... x) {
  T results[lanes<T>];
  store(Function::end(Function::begin(x.vector()...)), results);
  const int usual = laneBits(Function::usual(x.vector()...));
  Status last = StatusOk;
  for (size_t i = 0; i < n; ++i)
    if (!(usual >> i & 1))
      if (Status s = Function::single(x.at[i]..., results[i])) last = s;
  std::memcpy(dst, results, n * sizeof(T));
  return last;
}

template <class Function, class T, class... Source> Status compute(T* dst, ptrdiff_t len, const Source*... src) {
  if (Status s = firstError({require(len > 0, StatusSizeError), pointers(src..., dst)})) return s;
  const MathScope scope;
  constexpr int step = lanes<T>, most = 16;
  Status last = StatusOk;
  while (len > 0) {
    // A result is one long chain of operations, and the processor looks only so far ahead for others to work on:
    // two loops over half of the chain each are faster than one.
    const int vectors = static_cast<int>(std::min<ptrdiff_t>(len / step, most));
    typename Function::Parts parts[most];
    Vec<T> usual = hn::Not(zero<T>());
    for (int i = 0; i < vectors; ++i) {
      usual = usual & Function::usual(load(src + i * step)...);
      parts[i] = Function::begin(load(src + i * step)...);
    }
    ptrdiff_t done = vectors * step;
    if (vectors > 0 && laneBits(usual) == (1 << step) - 1) {
      for (int i = 0; i < vectors; ++i) store(Function::end(parts[i]), dst + i * step);
    } else {
      done = std::min<ptrdiff_t>(len, most * step);
      for (ptrdiff_t i = 0; i < done; i += step) {
        const size_t n = std::min<ptrdiff_t>(done - i, step);
        if (Status s = mixed<Function>(dst + i, n, Elements<Source>(src + i, n)...)) last = s;
      }
    }
    ((src += done), ...);
    dst += done;
    len -= done;
  }
  return last;
}

// The functions as the tables of variants hold them.
template <class Function, class T> Status ofOne(const T* src, T* dst, ptrdiff_t len) {
  return compute<Function>(dst, len, src);
}
template <class Function, class T> Status ofTwo(const T* y, const T* x, T* dst, ptrdiff_t len) {
  return compute<Function>(dst, len, y, x);
}

}  // namespace vmath
}  // namespace ozri
