// What goes past the cache arrives as it would have otherwise, at every address.
#include <gtest/gtest.h>

#include "core/vectors.h"
#include "pixels/planes.h"
#include "tests/rig/guarded.h"

namespace {

std::vector<uint8_t> randomBytes(size_t size) {
  std::mt19937 random(static_cast<unsigned>(size));
  std::vector<uint8_t> bytes(size);
  for (uint8_t& byte : bytes) byte = static_cast<uint8_t>(random());
  return bytes;
}

TEST(Streaming, CopiesAllBytes) {
  for (size_t len : {1, 1023, 1024, 1090, 5000})
    for (size_t behind = 0; behind < 64; behind += 7) {
      const auto src = randomBytes(len);
      GuardedBlock dst(len + behind);
      auto wanted = std::vector<uint8_t>(dst.data(), dst.data() + dst.size);
      std::copy(src.begin(), src.end(), wanted.begin());
      ozri::streamBytes(src.data(), dst.data(), len);
      ozri::finishStreaming();
      ASSERT_EQ(std::memcmp(dst.data(), wanted.data(), wanted.size()), 0) << len << " " << behind;
    }
}

TEST(Streaming, MergesAllPixels) {
  for (size_t len : {1, 900, 5000}) {
    const auto a = randomBytes(len), b = randomBytes(len + 1), c = randomBytes(len + 2);
    GuardedBlock block(3 * len);
    auto* dst = reinterpret_cast<ozri::Pixel<uint8_t, 3>*>(block.data());
    ozri::streamMergedRow(len, dst, a.data(), b.data(), c.data());
    ozri::finishStreaming();
    for (size_t x = 0; x < len; ++x) {
      const uint8_t wanted[] = {a[x], b[x], c[x]};
      ASSERT_EQ(std::memcmp(dst + x, wanted, 3), 0) << x << " of " << len;
    }
  }
}

}  // namespace
