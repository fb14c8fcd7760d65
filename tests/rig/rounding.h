// For callers whose threads round another way.
#pragma once

#include <xmmintrin.h>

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
