// How much of the stack a call takes: it is painted beforehand, and what lies below the last change was left alone.
// Sanitizers make frames larger than they are.
#pragma once

#include <cstddef>

constexpr size_t paintedStack = 1 << 18;
[[gnu::noinline]] inline void paintStack() {
  volatile unsigned char below[paintedStack];
  for (volatile unsigned char& byte : below) byte = 0x5C;
}
template <class Call> [[gnu::noinline]] size_t stackOf(Call call) {
  call();  // looking up a function for the first time takes more
  paintStack();
  call();
  const auto* const frame = static_cast<const volatile unsigned char*>(__builtin_frame_address(0));
  const volatile unsigned char* changed = frame - paintedStack;
  while (*changed == 0x5C) ++changed;
  return frame - changed;
}
