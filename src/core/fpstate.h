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

// Subnormal results become 0, without an exception.
struct FlushToZeroScope : ControlScope {
  FlushToZeroScope() : ControlScope(0x8800, 0x8800) {}
};

// Exceptions that neither trap nor leave their flags behind.
template <uint32_t masks, uint32_t flags> class WithoutTraps {
 public:
  WithoutTraps() : saved(_mm_getcsr()) {
    if ((saved & masks) != masks) _mm_setcsr(saved | masks);
    __asm__ volatile("" ::: "memory");
  }
  ~WithoutTraps() {
    __asm__ volatile("" ::: "memory");
    const uint32_t now = _mm_getcsr(), wanted = (saved & ~otherFlags) | (now & otherFlags);
    if (now != wanted) _mm_setcsr(wanted);
  }
  WithoutTraps(const WithoutTraps&) = delete;
  WithoutTraps& operator=(const WithoutTraps&) = delete;

 private:
  static constexpr uint32_t otherFlags = 0x003F & ~flags;
  uint32_t saved;
};

// For functions that answer a division by zero or an invalid operation with a result.
using QuietScope = WithoutTraps<0x1F80, 0x0005>;
using UnderflowScope = WithoutTraps<0x0800, 0x0010>;

}  // namespace ozri
