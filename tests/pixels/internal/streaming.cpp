// What goes past the cache arrives as it would have otherwise, at every address.
#include <gtest/gtest.h>

#include "core/vectors.h"
#include "ozrcore.h"
#include "pixels/planes.h"
#include "tests/pixels/reordered.h"

// Takes the place of the library's: some machines can't tell the size of their cache, and others have a large one.
static int asked;
// Answers 1 << 18 = 262144 bytes on each call, so the image sizes in this file can be chosen
// against a known limit. The count lets a test tell whether the size was asked for.
extern "C" Status ozrGetMaxCacheSizeB(int32_t* size) {
  ++asked;
  *size = 1 << 18;
  return StatusOk;
}

namespace {

// The length is also the seed: equal lengths give equal bytes, and sources that have to differ
// need different lengths.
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
      // Starts as a snapshot of the whole block, of which only the first len bytes are replaced.
      // The comparison thus also catches a write into the bytes behind the copy.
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

// Images that outgrow the cache. Transposed, they are written past it where their rows begin on its lines.
TEST(Streaming, ReordersWholeImages) {
  const auto same = [](int x, int y, int c, RoiSize) { return Place{x, y, c}; };
  Reordering copy{"copy", 1, 3, 3, {1203}, {37}, same};
  copy.call = [](Bytes& src, Bytes& dst, RoiSize size) { return ozriCopy_8u_C3R(IMAGE(src), IMAGE(dst), size); };

  Reordering merge{"merge", 1, 3, 3, {1403}, {32}};  // from planes side by side
  // A source row of 3 * width bytes holds three planes of width bytes each. With a width of 1403,
  // channel 1 of pixel 0 is byte 1403 of the row, which the reference finds as channel 2 of pixel
  // 467.
  merge.rule = [](int x, int y, int c, RoiSize size) {
    const int at = c * size.width + x;
    return Place{at / 3, y, at % 3};
  };
  merge.call = [](Bytes& src, Bytes& dst, RoiSize size) {
    const uint8_t* const planes[] = {src.data(), src.data() + size.width, src.data() + 2 * size.width};
    return ozriCopy_8u_P3C3R(planes, src.step, IMAGE(dst), size);
  };

  Reordering mirror{"mirror", 4, 1, 1, {376}, {360}};
  mirror.rule = [](int x, int y, int c, RoiSize size) { return Place{x, size.height - 1 - y, c}; };
  mirror.call = [](Bytes& src, Bytes& dst, RoiSize size) {
    return ozriMirror_32s_C1R(IMAGE_AS(int32_t, src), IMAGE_AS(int32_t, dst), size, MirrorHorizontalAxis);
  };

  Reordering transpose{"transpose", 4, 1, 1, {376}, {360}};
  transpose.rule = [](int x, int y, int c, RoiSize) { return Place{y, x, c}; };
  transpose.call = [](Bytes& src, Bytes& dst, RoiSize size) {
    // The call gets the destination's size but the function takes the source's, hence the
    // exchange.
    return ozriTranspose_32s_C1R(IMAGE_AS(int32_t, src), IMAGE_AS(int32_t, dst), {size.height, size.width});
  };
  transpose.turned = true;
  // Makes both steps multiples of 64: 376 * 4 + 32 = 1536 and 360 * 4 + 32 = 1472. Without
  // padding, a destination row takes 1504 bytes, which is no multiple.
  transpose.padding = 32;

  for (const Reordering& r : {copy, merge, mirror, transpose}) {
    // Starts again for each function, so that calls made for an earlier one can't satisfy the
    // expectation below.
    asked = 0;
    check(r);
    EXPECT_GT(asked, 0) << r.name;
  }
}

}  // namespace
