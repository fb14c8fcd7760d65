// Every size of element at every length, against the plain rule.
#include "core/vectors.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <numeric>

#include "core/image.h"
#include "tests/rig/guarded.h"

namespace {

using ozri::Pixel;

// Carries no state; it only lets the test run once for each element size from 1 to 16 bytes in the
// list below.
template <class Element> class Vectors : public testing::Test {};
using Elements = testing::Types<Pixel<uint8_t>, Pixel<uint8_t, 2>, Pixel<uint8_t, 3>, Pixel<uint8_t, 4>,
                                Pixel<uint8_t, 6>, Pixel<uint8_t, 8>, Pixel<uint8_t, 12>, Pixel<uint8_t, 16>>;
TYPED_TEST_SUITE(Vectors, Elements);

TYPED_TEST(Vectors, FillAndFlipWithinTheirEnds) {
  TypeParam value;
  // Bytes count up from 1, so an element whose bytes were swapped or shifted within it is noticed.
  for (size_t i = 0; i < sizeof value; ++i) value.bytes[i] = static_cast<uint8_t>(i + 1);
  std::vector<size_t> lengths(150);
  std::iota(lengths.begin(), lengths.end(), 1);
  // One length far beyond the others, for whatever a loop does only on long runs.
  lengths.push_back(5001);
  for (size_t len : lengths)
    for (auto guard : {GuardedBlock::Behind, GuardedBlock::Before}) {
      const size_t size = len * sizeof value;
      GuardedBlock src(size, guard), dst(size, guard);
      for (size_t i = 0; i < size; ++i) src.data()[i] = static_cast<uint8_t>(i * 7);
      auto* from = reinterpret_cast<TypeParam*>(src.data());
      auto* to = reinterpret_cast<TypeParam*>(dst.data());

      // The expected order is worked out before the calls, because the flip in place overwrites
      // the source.
      std::vector<TypeParam> flipped(from, from + len);
      std::reverse(flipped.begin(), flipped.end());
      ozri::vectors::flip<sizeof(TypeParam)>(from, to, len);
      ASSERT_EQ(std::memcmp(to, flipped.data(), size), 0) << len;
      // A single row, so its step of 0 is never needed to reach another.
      ozri::vectors::flipInPlace<sizeof(TypeParam)>({reinterpret_cast<uint8_t*>(from), 0}, len, 1);
      ASSERT_EQ(std::memcmp(from, flipped.data(), size), 0) << len;

      // Grey has a way of its own.
      TypeParam grey;
      // An element whose bytes are all equal, unlike the counted one, which has equal bytes only
      // at a size of 1.
      std::memset(&grey, 7, sizeof grey);
      for (const TypeParam& each : {value, grey}) {
        // The destination still holds the flipped elements, or the previous fill, so elements left
        // out would show.
        ozri::vectors::fill<sizeof(TypeParam)>(&each, to, len);
        for (size_t i = 0; i < len; ++i) ASSERT_EQ(std::memcmp(to + i, &each, sizeof each), 0) << len;
      }
    }
}

}  // namespace
