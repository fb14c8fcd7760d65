#pragma once

#include <xmmintrin.h>

// What call() returns in a rounding mode that changes from one to the next.
template <class Call> auto roundingAnyhow(Call call) {
  static unsigned calls = 0;
  const unsigned before = _mm_getcsr();
  _mm_setcsr((before & ~0x6000u) | (++calls * 0x2000 & 0x6000));
  const auto result = call();
  _mm_setcsr(before);
  return result;
}
