// What the compiler keeps in registers, where it chooses badly.
#pragma once

// In front of a function: all that it calls is compiled into it. Instrumented code would take minutes to compile.
#ifdef __SANITIZE_ADDRESS__
#define OZRI_FLATTEN
#else
#define OZRI_FLATTEN [[gnu::flatten]]
#endif

namespace ozri {

// Has a vector in a register at this place. Left to itself, the compiler loads some again for each use.
template <class V> [[gnu::always_inline]] inline void inRegister(V& v) { __asm__("" : "+x"(v.raw)); }

// The same where there are eight registers, as in 32-bit code. Between the products of a long sum it takes up to half
// of the time: there the compiler makes many of them before it adds any, and keeps them in memory.
template <class... V> [[gnu::always_inline]] inline void inFewRegisters(V&... v) {
  if constexpr (sizeof(void*) == 4) (inRegister(v), ...);
}

}  // namespace ozri
