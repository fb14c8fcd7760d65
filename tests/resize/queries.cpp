/*
 * Checks what the size, buffer and region queries and the initialisations for resizing return, and
 * which of several wrong arguments is reported first. Tables pair arguments with the expected
 * status and output, and outputs start at -1 so that a call that writes nothing shows. The fixture
 * fills two specifications in blocks of just the sizes that the first test expects, for its own
 * tests to query. ChecksInOrder refills one of its specifications between groups of checks, so
 * moving a line there can change what it proves.
 */
#include "tests/resize/tiles.h"

namespace {

// A value of -1 means not written: `{}` in the table below stands for -1 and -1, which a refused
// query must leave.
struct Sizes {
  int32_t spec = -1, init = -1;
};
bool operator==(Sizes a, Sizes b) { return a.spec == b.spec && a.init == b.init; }
std::ostream& operator<<(std::ostream& out, Sizes s) { return out << s.spec << " and " << s.init; }

bool operator==(Point a, Point b) { return a.x == b.x && a.y == b.y; }
bool operator==(RoiSize a, RoiSize b) { return a.width == b.width && a.height == b.height; }

// Callers may have stored these.
TEST(ResizeQueries, TellSizesOfSpecifications) {
  const RoiSize large{640, 480}, half{320, 240}, twice{1280, 960};
  const struct {
    RoiSize dst;
    Interpolation method;
    int32_t antialias;
    Status status;
    Sizes sizes;
  } cases[] = {
      {half, InterpolationNearest, 0, StatusOk, {2564, 64}},
      {half, InterpolationNearest, 1, StatusWarnAntialiasIgnored, {2564, 64}},
      {half, InterpolationLinear, 0, StatusOk, {4868, 64}},
      {half, InterpolationCubicBC, 0, StatusOk, {12292, 2368}},
      {half, InterpolationLanczos, 0, StatusOk, {17284, 2368}},
      {half, InterpolationSuper, 0, StatusOk, {532, 64}},
      {half, InterpolationLinear, 1, StatusOk, {20484, 4672}},
      {twice, InterpolationLinear, 1, StatusOk, {32260, 17984}},
      {twice, InterpolationSuper, 0, StatusSizeError, {}},
      {half, InterpolationCubic, 0, StatusInterpolationError, {}},
      {half, Interpolation(0), 0, StatusNotSupported, {}},
      {{0, -1}, InterpolationCubic, 0, StatusWarnNoOperation, {}},
      {{1 << 28, 1 << 28}, InterpolationLinear, 0, StatusSizeOverflow, {}},
  };
  for (const auto& c : cases) {
    Sizes sizes;
    EXPECT_EQ(ozriResizeGetSize_8u(large, c.dst, c.method, c.antialias, &sizes.spec, &sizes.init), c.status);
    EXPECT_EQ(sizes, c.sizes) << c.method;
  }
  Sizes sizes;
  EXPECT_EQ(ozriResizeGetSize_64f(large, half, InterpolationLinear, 0, &sizes.spec, &sizes.init), StatusOk);
  EXPECT_EQ(sizes, (Sizes{7168, 64}));
  EXPECT_EQ(ozriResizeGetSize_64f(large, half, InterpolationCubicBC, 0, &sizes.spec, &sizes.init), StatusNotSupported);
  const auto wide = [&](RoiSize dst, DataType type, Interpolation method) {
    return ozriResizeGetSize_L(large, dst, type, method, 0, &sizes.spec, &sizes.init);
  };
  // Both faults hold here: this method is refused for 64f, and a width of 1 << 25 is too large for
  // 64f, as the next line shows. The type is told first. One column less, 33554431, passes.
  EXPECT_EQ(wide({1 << 25, 1}, DataType64f, InterpolationCubicBC), StatusDataTypeError);
  EXPECT_EQ(wide({1 << 25, 1}, DataType64f, InterpolationLinear), StatusSizeOverflow);
  EXPECT_EQ(wide({(1 << 25) - 1, 1}, DataType64f, InterpolationLinear), StatusOk);
}

class ResizeQueriesOfSpec : public testing::Test {
 protected:
  // The sizes are those expected above for linear 8u and 64f, so they must change together. These
  // are EXPECTs because GoogleTest's ASSERTs don't compile in a constructor.
  ResizeQueriesOfSpec() : spec(4868), spec64f(7168) {
    EXPECT_EQ(ozriResizeLinearInit_8u({640, 480}, {320, 240}, spec.data()), StatusOk);
    EXPECT_EQ(ozriResizeLinearInit_64f({640, 480}, {320, 240}, spec64f.data()), StatusOk);
  }
  GuardedBlock spec, spec64f;
};

TEST_F(ResizeQueriesOfSpec, BufferSize) {
  // A tile wider than the destination is cut before the buffer is measured, so 400 columns need
  // the same 4864 bytes as 320. The rows with size -1 order the checks: an empty tile comes before
  // the channel count, and that before a negative size.
  const struct {
    RoiSize tile;
    uint32_t channels;
    Status status;
    int32_t size;
  } cases[] = {{{320, 240}, 1, StatusOk, 4864},
               {{320, 240}, 3, StatusOk, 9984},
               {{400, 240}, 1, StatusWarnSizeAdjusted, 4864},
               {{0, -1}, 2, StatusWarnNoOperation, -1},
               {{-1, 1}, 2, StatusChannelCountError, -1},
               {{-1, 1}, 3, StatusSizeError, -1}};
  for (const auto& c : cases) {
    int32_t size = -1;
    EXPECT_EQ(ozriResizeGetBufferSize_8u(spec.data(), c.tile, c.channels, &size), c.status);
    EXPECT_EQ(size, c.size);
  }
  int32_t size = -1;
  EXPECT_EQ(ozriResizeGetBufferSize_64f(spec64f.data(), {320, 240}, 1, &size), StatusOk);
  EXPECT_EQ(size, 7744);
  EXPECT_EQ(ozriResizeGetBufferSize_64f(spec.data(), {320, 240}, 1, &size), StatusSpecMismatch);
  EXPECT_EQ(ozriResizeGetBufferSize_L(spec.data(), {320, 240}, 1, &size), StatusSpecMismatch);
}

TEST_F(ResizeQueriesOfSpec, SourceRegion) {
  // At this ratio n columns need 2n - 1 source columns, 160 giving 319, but 2n where the tile
  // reaches the last one: 20 columns from 300 on need 40. A tile may run past the end without a
  // warning, as 300 + 100 does over 320; the warning comes when the size alone exceeds the
  // destination.
  const struct {
    Point offset;
    RoiSize size;
    Status status;
    Point srcOffset;
    RoiSize srcSize;
  } cases[] = {{{160, 120}, {160, 120}, StatusOk, {320, 240}, {320, 240}},
               {{0, 0}, {160, 120}, StatusOk, {0, 0}, {319, 239}},
               {{300, 0}, {100, 10}, StatusOk, {600, 0}, {40, 19}},
               {{300, 0}, {INT32_MAX, 10}, StatusWarnSizeAdjusted, {600, 0}, {40, 19}},
               {{320, 0}, {0, 10}, StatusSizeError, {-1, -1}, {-1, -1}},
               {{320, 0}, {1, 10}, StatusOffsetOutOfRange, {-1, -1}, {-1, -1}}};
  for (const auto& c : cases) {
    Point offset{-1, -1};
    RoiSize size{-1, -1};
    EXPECT_EQ(ozriResizeGetSrcRoi_8u(spec.data(), c.offset, c.size, &offset, &size), c.status);
    EXPECT_TRUE(offset == c.srcOffset && size == c.srcSize) << c.offset.x;
  }
  // An enlargement whose first centre lies left of the source still needs a pixel.
  Point offset;
  RoiSize size;
  ASSERT_EQ(ozriResizeLinearInit_8u({4, 4}, {8, 8}, spec.data()), StatusOk);
  // The first centre is at (0 + 0.5) * 4 / 8 - 0.5 = -0.25.
  ASSERT_EQ(ozriResizeGetSrcRoi_8u(spec.data(), {0, 0}, {1, 1}, &offset, &size), StatusOk);
  EXPECT_TRUE(size == (RoiSize{1, 1}));
}

// Two wrong arguments at a time tell which check comes first.
TEST(Resize, ChecksInOrder) {
  uint8_t src[64] = {}, dst[64], buffer[2048];
  GuardedBlock spec(4868), other(4868);
  const RoiSize four{4, 4}, none{0, -1}, negative{-1, 1};
  const auto* s = reinterpret_cast<const int16_t*>(src);
  auto* d = reinterpret_cast<int16_t*>(dst);
  const auto resize = [&](const int16_t* from, int step, Point at, RoiSize size, int border, const GuardedBlock& spec) {
    return ozriResizeLinear_16s_C1R(from, step, d, 8, at, size, BorderType(border), nullptr, spec.data(), buffer);
  };
  ASSERT_EQ(ozriResizeLinearInit_16s(four, four, spec.data()), StatusOk);
  for (int border : {0x30, 0x03, 0x06, 0x101, 0})
    EXPECT_EQ(resize(nullptr, 8, {0, 0}, four, border, spec), StatusBorderError);
  for (int border : {0x01, 0x31}) EXPECT_EQ(resize(s, 8, {0, 0}, four, border, spec), StatusOk);
  // `other` gets its first weights further down, and that must stay after these lines. The order
  // shown is border, null pointer, empty tile, unusable specification, size, step, offset.
  EXPECT_EQ(resize(nullptr, 8, {0, 0}, none, 1, other), StatusNullPointer);
  EXPECT_EQ(resize(s, 8, {0, 0}, none, 1, other), StatusWarnNoOperation);
  EXPECT_EQ(resize(s, 8, {0, 0}, negative, 1, other), StatusSpecMismatch);
  EXPECT_EQ(resize(s, 7, {0, 0}, negative, 1, spec), StatusSizeError);
  EXPECT_EQ(resize(s, 7, {4, 0}, four, 1, spec), StatusStepError);
  EXPECT_EQ(resize(s, 8, {0, -1}, four, 1, spec), StatusOffsetOutOfRange);
  EXPECT_EQ(resize(s, 8, {0, 0}, {5, 4}, 1, spec), StatusWarnSizeAdjusted);
  // A single pixel is left behind this offset, yet no warning comes: the size is compared with the
  // whole destination, not with what follows the offset.
  EXPECT_EQ(resize(s, 8, {3, 3}, four, 1, spec), StatusOk);
  EXPECT_EQ(resize(s, 8, {3, 3}, {INT32_MAX, INT32_MAX}, 1, spec), StatusWarnSizeAdjusted);

  // Weights of another type, of another method, or made for the functions for large images.
  ASSERT_EQ(ozriResizeLinearInit_8u(four, four, other.data()), StatusOk);
  EXPECT_EQ(resize(s, 8, {0, 0}, four, 1, other), StatusSpecMismatch);
  // Weights of the wrong type are told after the offset, unlike a block without weights, which is
  // told before the size. In the function for large images below, the mismatch comes before the
  // offset.
  EXPECT_EQ(resize(s, 8, {4, 0}, four, 1, other), StatusOffsetOutOfRange);
  ASSERT_EQ(ozriResizeCubicInit_16s(four, four, 0, 0.5f, other.data(), buffer), StatusOk);
  EXPECT_EQ(resize(s, 8, {0, 0}, four, 1, other), StatusSpecMismatch);
  ASSERT_EQ(ozriResizeLinearInit_L(four, four, DataType8u, other.data()), StatusOk);
  EXPECT_EQ(resize(s, 8, {0, 0}, four, 1, other), StatusSpecMismatch);
  const auto wide = ozriResizeLinear_16s_C1R_L;
  EXPECT_EQ(wide(s, 8, d, 8, {4, 0}, four, BorderReplicate, nullptr, other.data(), buffer), StatusSpecMismatch);
}

TEST(Resize, InitialisationsCheckInOrder) {
  GuardedBlock spec(4868), buffer(4868);
  void *s = spec.data(), *b = buffer.data();
  const RoiSize one{1, 1}, four{4, 4}, huge{1 << 25, 4}, none{0, -1}, negative{-3, 4};
  EXPECT_EQ(ozriResizeLinearInit_8u(none, four, nullptr), StatusNullPointer);
  EXPECT_EQ(ozriResizeLinearInit_8u(one, none, s), StatusWarnNoOperation);
  EXPECT_EQ(ozriResizeLinearInit_8u(one, four, s), StatusSizeError);
  EXPECT_EQ(ozriResizeNearestInit_8u(one, four, s), StatusOk);
  EXPECT_EQ(ozriResizeNearestInit_L(one, huge, DataType64f, s), StatusDataTypeError);
  EXPECT_EQ(ozriResizeLinearInit_L(huge, four, DataType64f, s), StatusSizeOverflow);
  // For cubic the source size goes before the data type, and that before overflow; 3 columns are
  // too few, 4 will do.
  EXPECT_EQ(ozriResizeCubicInit_L({3, 9}, huge, DataType64f, 0, 0, s, b), StatusSizeError);
  EXPECT_EQ(ozriResizeCubicInit_L(four, huge, DataType64f, 0, 0, s, b), StatusDataTypeError);
  // For Lanczos a negative size goes first, then the lobes, the data type, a source that is too
  // small, and overflow. With 3 lobes 5 columns are too few and 6 are enough.
  EXPECT_EQ(ozriResizeLanczosInit_L(negative, huge, DataType64f, 4, s, b), StatusSizeError);
  EXPECT_EQ(ozriResizeLanczosInit_L(one, huge, DataType64f, 4, s, b), StatusNotSupported);
  EXPECT_EQ(ozriResizeLanczosInit_L(one, huge, DataType64f, 3, s, b), StatusDataTypeError);
  EXPECT_EQ(ozriResizeLanczosInit_L({5, 9}, huge, DataType8u, 3, s, b), StatusSizeError);
  EXPECT_EQ(ozriResizeLanczosInit_L({6, 9}, huge, DataType8u, 3, s, b), StatusSizeOverflow);
}

}  // namespace
