// For callers that trap invalid operations and divisions by zero: a program that computes with what the stack held
// before crashes here, whatever becomes of the result.
#pragma once

#include <xmmintrin.h>

#include <cstddef>
#include <cstdint>

[[gnu::noinline]] inline void fillStack(uint64_t value) {
  volatile uint64_t below[1 << 13];
  for (volatile uint64_t& some : below) some = value;
}

// The same in a work buffer: floats that can't be used.
inline void fillSignalling(unsigned char* buffer, size_t size) {
  for (unsigned char* byte = buffer; byte != buffer + size; ++byte)
    *byte = reinterpret_cast<uintptr_t>(byte) % 2 ? 0x7F : 0xA0;
}

// What call() returns; it is called twice.
template <class Call> auto trapping(Call call) {
  const auto on = [&](uint64_t stack) {
    fillStack(stack);
    const uint32_t before = _mm_getcsr();
    _mm_setcsr(before & ~0x0280u);
    const auto result = call();
    _mm_setcsr(before);
    return result;
  };
  on(0x7FA07FA07FA07FA0);         // floats that can't be used
  return on(0x7FF07FF07FF07FF0);  // and doubles
}
