// Convolution of bytes by small kernels, where these lie within the image: bytes of two neighbours take turns, so that
// one multiplication adds their products. The sums are exact.
//
//   BytePairs pairs;
//   if (pairs.take(kernel, kernelSize, imageStep)) pairs.fillRow(n, pixels, dst, finish);
//
// The first result comes from the rectangle that begins at `pixels`; finish(sums) makes integers of a vector of them.
#pragma once

#include <algorithm>
#include <cstring>

#include "core/image.h"
#include "core/simd.h"

namespace ozri::wide {

class BytePairs {
 public:
  static constexpr int leastResults = 2 * lanes<uint8_t>;

  // Whether it is worth it: large kernels and taps are faster as words.
  bool take(Image<const uint8_t> kernel, RoiSize size, ptrdiff_t imageStep) {
    for (int j = 0; j < size.height; ++j)
      for (int i = 0; i < size.width; ++i)
        // What a signed byte doesn't hold becomes two taps in the same place.
        for (int left = kernel.row(j)[i], tap; left > 0; left -= tap)
          if (!add(tap = std::min(left, 127), (size.height - 1 - j) * imageStep + size.width - 1 - i)) return false;
    int sum = 0, groups = 1;
    for (int i = 0; i < count; ++i) {
      const int more = all[i].taps[0] + all[i].taps[1];
      all[i].beginsGroup = sum + more > 257;  // times 255, the most that 16 bits hold
      if (all[i].beginsGroup) sum = 0, ++groups;
      sum += more;
      for (size_t k = 2; k < lanes<int8_t>; ++k) all[i].taps[k] = all[i].taps[k % 2];
    }
    all[count].beginsGroup = true;
    const int64_t termsOfWords = int64_t(size.height / 2 + 1) * size.width;
    return count > 0 && 3 * (count + groups) <= 4 * termsOfWords;
  }

  template <class Finish>
  [[gnu::noinline]] void fillRow(size_t n, const uint8_t* pixels, uint8_t* to, Finish finish) const {
    constexpr size_t vectors = 2;
    const auto make = [=, this](size_t x, uint8_t* to) {
      Pair<int32_t> sums[2 * vectors];
      Vec<int16_t> words[2 * vectors];
      for (auto& sum : sums) sum = {zero<int32_t>(), zero<int32_t>()};
      const Two *two = all, *const end = all + count;
      do {
        for (auto& some : words) some = zero<int16_t>();
        do {
          const uint8_t *const first = pixels + x + two->at[0], *const second = pixels + x + two->at[1];
          const auto taps = load(two->taps);
          for (size_t i = 0; i < vectors; ++i) {
            const auto both = interleaved<uint8_t>(load(first + i * lanes<uint8_t>), load(second + i * lanes<uint8_t>));
            words[2 * i] = words[2 * i] + sumsOfProducts(both.low, taps);
            words[2 * i + 1] = words[2 * i + 1] + sumsOfProducts(both.high, taps);
          }
        } while (!(++two)->beginsGroup);
        for (size_t i = 0; i < 2 * vectors; ++i) sums[i] = sums[i] + widen(bits<uint16_t>(words[i]));
      } while (two != end);
      const auto finished = [&](Pair<int32_t> sums) { return narrow<int16_t>({finish(sums.low), finish(sums.high)}); };
      for (size_t i = 0; i < vectors; ++i)
        store(narrow<uint8_t>({finished(sums[2 * i]), finished(sums[2 * i + 1])}), to + i * lanes<uint8_t>);
    };
    // The last results come first, since they may take the place of pixels.
    uint8_t last[leastResults];
    const size_t rest = n % leastResults;
    if (rest > 0) make(n - leastResults, last);
    for (size_t x = 0; x + leastResults <= n; x += leastResults) make(x, to + x);
    std::memcpy(to + n - rest, last + leastResults - rest, rest);
  }

 private:
  static constexpr int most = 64;

  // Two taps, by the distances of their pixels. Together they are 128 at most, so that their products fit into words.
  struct Two {
    int8_t taps[lanes<int8_t>];  // in turns
    ptrdiff_t at[2];
    bool beginsGroup;
  };

  bool add(int tap, ptrdiff_t at) {
    Two* two = all;
    while (two < all + count && (two->taps[1] != 0 || two->taps[0] + tap > 128)) ++two;
    if (two < all + count) {
      two->at[1] = at, two->taps[1] = static_cast<int8_t>(tap);
      return true;
    }
    if (count == most) return false;
    all[count++] = {{static_cast<int8_t>(tap)}, {at, at}, false};
    return true;
  }

  Two all[most + 1];
  int count = 0;
};

}  // namespace ozri::wide
