#include "core/fpstate.h"

#include <gtest/gtest.h>

namespace {

[[gnu::noinline]] float product(volatile float* a, volatile float* b) { return *a * *b; }

// Callers find their modes again, and of the exceptions those that a scope doesn't answer for.
TEST(FloatingPointState, FlushingLeavesNoUnderflowBehind) {
  constexpr uint32_t usual = 0x1F80, flushing = 0x8000, overflow = 0x0008, inexact = 0x0020;
  volatile float small = 1e-30f, large = 1e30f;
  for (uint32_t before : {usual, usual | flushing}) {
    _mm_setcsr(before);
    {
      const ozri::FlushToZeroScope scope;
      EXPECT_EQ(product(&small, &small), 0);
      product(&large, &large);
    }
    const uint32_t after = _mm_getcsr();
    _mm_setcsr(usual);
    EXPECT_EQ(after, before | overflow | inexact);
  }
}

}  // namespace
