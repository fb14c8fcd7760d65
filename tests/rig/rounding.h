// For callers whose threads round another way.
#pragma once

#include <xmmintrin.h>

#include <cstdint>

// What call() returns in a rounding mode, such as _MM_ROUND_DOWN.
template <class Call> auto inMode(unsigned mode, Call call) {
  const unsigned before = _mm_getcsr();
  _MM_SET_ROUNDING_MODE(mode);
  const auto result = call();
  _mm_setcsr(before);
  return result;
}

// The same in one that changes from call to call.
template <class Call> auto roundingAnyhow(Call call) {
  static unsigned calls = 0;
  return inMode(++calls << 13 & _MM_ROUND_MASK, call);
}

// The same where the x87 unit rounds to single precision, as old graphics drivers leave it. That reaches the
// mathematics of C libraries for 32-bit programs.
template <class Call> auto inSinglePrecision(Call call) {
  uint16_t before;
  __asm__ volatile("fnstcw %0" : "=m"(before));
  const uint16_t single = before & ~0x300;
  __asm__ volatile("fldcw %0" ::"m"(single));
  const auto result = call();
  __asm__ volatile("fldcw %0" ::"m"(before));
  return result;
}
