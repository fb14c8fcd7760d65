// The number of pixels in a rectangle whose sides are whatever regions and masks add up to. From 2^31 on it stays
// there: more than any size that can be reported.
#pragma once

#include <algorithm>
#include <cstdint>

namespace ozri {

constexpr int64_t area(int64_t width, int64_t height) {
  constexpr int64_t most = int64_t{1} << 31;
  return std::min(std::min(width, most) * std::min(height, most), most);
}

}  // namespace ozri
