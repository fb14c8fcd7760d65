// What the benchmarks of resizing share.
#pragma once

#include <vector>

#include "bench/ratio.h"

namespace bench {

// An image without room between its rows.
template <class T> struct Pixels {
  Pixels(RoiSize size, int channels)
      : step(size.width * channels * static_cast<int32_t>(sizeof(T))),
        bytes(step * size.height),
        first(static_cast<T*>(ozrMalloc(bytes))) {
    for (size_t i = 0; i < bytes / sizeof(T); ++i) first[i] = static_cast<T>(i % 251);
  }
  ~Pixels() { ozrFree(first); }
  Pixels(const Pixels&) = delete;

  const int32_t step, bytes;
  T* const first;
};

// A specification, which init(src, dst, spec, buffer) writes, and the buffer for the whole destination.
struct Prepared {
  template <class Init>
  Prepared(RoiSize from, RoiSize to, int channels, Interpolation method, int antialiasing, Init init) {
    int32_t specSize, initSize, bufferSize;
    ozriResizeGetSize_8u(from, to, method, antialiasing, &specSize, &initSize);
    spec.resize(specSize);
    buffer.resize(initSize);
    if (init(from, to, spec.data(), buffer.data()) != StatusOk) std::abort();
    ozriResizeGetBufferSize_8u(spec.data(), to, channels, &bufferSize);
    buffer.resize(bufferSize);
  }
  std::vector<char> spec, buffer;
};

}  // namespace bench
