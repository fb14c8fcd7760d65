// The SSE control register of the calling thread: how results round, and whether subnormal numbers count as 0.
//
// A scope sets it and puts it back. The compiler knows nothing of that and may move arithmetic out of the
// scope, or reuse a value computed before it: keep what depends on the scope in a function of its own that
// isn't inlined and works on memory.
#pragma once

#include <xmmintrin.h>

#include <cstdint>

namespace ozri {

class ControlScope {
 public:
  // Writing the register is slow, so it happens only where a bit changes.
  ControlScope(uint32_t mask, uint32_t bits) : saved(_mm_getcsr()), changed((saved & mask) != bits) {
    if (changed) _mm_setcsr((saved & ~mask) | bits);
    __asm__ volatile("" ::: "memory");
  }
  ~ControlScope() {
    __asm__ volatile("" ::: "memory");
    if (changed) _mm_setcsr(saved);
  }
  ControlScope(const ControlScope&) = delete;
  ControlScope& operator=(const ControlScope&) = delete;

 private:
  uint32_t saved;
  bool changed;
};

// Results round to the nearest, halves to even.
struct NearestScope : ControlScope {
  NearestScope() : ControlScope(0x6000, 0) {}
};

// Sets bits for as long as it lasts. Of the exceptions that occur meanwhile, those in `forgotten` leave no flag behind.
template <uint32_t bits, uint32_t forgotten> class WithBits {
 public:
  WithBits() : saved(_mm_getcsr()) {
    if ((saved & bits) != bits) _mm_setcsr(saved | bits);
    __asm__ volatile("" ::: "memory");
  }
  ~WithBits() {
    __asm__ volatile("" ::: "memory");
    const uint32_t now = _mm_getcsr(), wanted = (saved & ~otherFlags) | (now & otherFlags);
    if (now != wanted) _mm_setcsr(wanted);
  }
  WithBits(const WithBits&) = delete;
  WithBits& operator=(const WithBits&) = delete;

 private:
  static constexpr uint32_t otherFlags = 0x003F & ~forgotten;
  uint32_t saved;
};

// For functions that answer a division by zero or an invalid operation with a result: no exception traps.
using QuietScope = WithBits<0x1F80, 0x0005>;
// Results below the smallest normal float trap nothing.
using UnderflowScope = WithBits<0x0800, 0x0010>;
// They become 0 besides.
using FlushToZeroScope = WithBits<0x8800, 0x0010>;

}  // namespace ozri
