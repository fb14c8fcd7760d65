// Every voxel is a weighted mean of the source voxels around it along each axis, the outermost ones repeated.
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "tests/rig/trapping.h"
#include "tests/volume/volumes.h"

namespace {

// Holds one number for each axis, either scale factors or shifts. Destination = source * factor +
// shift, so a factor above 1 enlarges.
struct Axes {
  double x, y, z;
};

// The general case is a null pointer constant, which cannot be called, so check does not compile
// for a type that has no specialization.
template <class T> constexpr auto resizeBlock = nullptr;
template <> constexpr auto resizeBlock<uint8_t> = ozrrResize_8u_C1V;
template <> constexpr auto resizeBlock<uint16_t> = ozrrResize_16u_C1V;
template <> constexpr auto resizeBlock<float> = ozrrResize_32f_C1V;
template <class T> constexpr auto resizePlanes = nullptr;
template <> constexpr auto resizePlanes<uint8_t> = ozrrResize_8u_C1PV;
template <> constexpr auto resizePlanes<uint16_t> = ozrrResize_16u_C1PV;
template <> constexpr auto resizePlanes<float> = ozrrResize_32f_C1PV;

// Linear weights fall from 1 at the voxel to 0 at a distance of 1 and stay there.
double weight(Interpolation method, double distance) {
  return method == InterpolationLinear ? std::fmax(0, 1 - std::fabs(distance)) : cubic(method, distance);
}

// The mean of sample(i) around a position.
template <class Sample> double mean(Interpolation method, int side, double at, Sample sample) {
  // Halfway positions go to the lower voxel: 1.5 gives ceil(1 - 1e-9) = 1. The small margin keeps
  // that choice when the division behind the position comes out slightly too high.
  if (method == InterpolationNearest) return sample(static_cast<int>(std::ceil(at - 0.5 - 1e-9)));
  // An axis with fewer than three voxels is interpolated linearly even by the cubic methods. The
  // other axes keep their own method.
  if (side < 3) method = InterpolationLinear;
  double sum = 0;
  // Four taps are enough for all methods. At 2.25 they are voxels 1 to 4, and the linear weights
  // are 0, 0.75, 0.25 and 0; skipping zeros saves the nested means below them.
  for (int i = static_cast<int>(std::floor(at)) - 1, k = 0; k < 4; ++k, ++i)
    if (const double w = weight(method, i - at); w != 0) sum += w * sample(i);
  return sum;
}

template <class T>
void check(Interpolation method, VolumeSize srcSize, Cuboid from, Cuboid to, Axes factor, Axes shift) {
  SCOPED_TRACE(testing::Message() << sizeof(T) << " bytes, method " << method << ", factors " << factor.x << " "
                                  << factor.y << " " << factor.z << ", source " << srcSize.width << " x "
                                  << srcSize.height << " x " << srcSize.depth);
  // Just large enough to hold the region at its offset, so voxels in front of it exist and can be
  // checked for stray writes.
  const VolumeSize dstSize{to.x + to.width, to.y + to.height, to.z + to.depth};
  const GuardedBlock::Side guard = to.width % 2 ? GuardedBlock::Behind : GuardedBlock::Before;
  GuardedVolume<T> src(srcSize, 1, guard), dst(dstSize, 3, guard), dstPlanes(dstSize, 3, guard);
  src.fill(Summable<T>(to.width));
  int32_t bytes;
  ASSERT_EQ(ozrrResizeGetBufSize(from, to, 1, method, &bytes), StatusOk);
  const GuardedBlock buffer(bytes);
  // The first call meets this filling and the second meets what the first left behind. Both have
  // to give the same voxels, so neither may rely on the buffer's contents.
  fillSignalling(buffer.data(), bytes);

  // One destination is a block with its rows and planes upside down, the other an array of planes.
  const Status status = trapping([&] {
    // Starting at the last line of the last plane with negative steps puts voxel (x, y, z) at (x,
    // height - 1 - y, depth - 1 - z), which is undone in the comparison below.
    return resizeBlock<T>(src.at(0, 0, 0), srcSize, src.lineStep(), src.planeStep(), from,
                          dst.at(0, dstSize.height - 1, dstSize.depth - 1), -dst.lineStep(), -dst.planeStep(), to,
                          factor.x, factor.y, factor.z, shift.x, shift.y, shift.z, method, buffer.data());
  });
  std::vector<const T*> srcPlanes;
  std::vector<T*> planes;
  for (int z = 0; z < srcSize.depth; ++z) srcPlanes.push_back(src.at(0, 0, z));
  // Planes in front of the region are null, since a resize that never writes there must not ask
  // for them.
  for (int z = 0; z < dstSize.depth; ++z) planes.push_back(z < to.z ? nullptr : dstPlanes.at(0, 0, z));
  ASSERT_EQ(resizePlanes<T>(srcPlanes.data(), srcSize, src.lineStep(), from, planes.data(), dst.lineStep(), to,
                            factor.x, factor.y, factor.z, shift.x, shift.y, shift.z, method, buffer.data()),
            status);

  // A voxel is written if the source region holds its centre.
  const auto source = [](int i, double factor, double shift) { return (i + 0.5 - shift) / factor; };
  const auto holds = [&](int begin, int length, int side, double at) {
    // The region may reach past the source and is cut at its side. For x from 3, width 99 and side
    // 40, the case above leaves voxel 3 alone, as 2 / 0.7 = 2.86, while voxel 29 maps to the very
    // end, 40, and still counts because of the margin.
    return at > begin - 1e-9 && at < std::min(begin + length, side) + 1e-9;
  };
  // Rounding to an integer alone costs up to 0.5, hence 0.55 for most integer results.
  const double tolerance = std::is_same_v<T, float>                          ? 1e-3
                           : sizeof(T) == 1 && method == InterpolationLinear ? 1.1  // weights and edges are integers
                                                                             : 0.55;
  T untouched;
  // Voxels outside the region must still hold this byte pattern. As a float it is an ordinary
  // number and not a NaN, so it equals itself.
  std::memset(&untouched, 0xA5, sizeof untouched);
  bool any = false;
  for (int z = 0; z < dstSize.depth; ++z)
    for (int y = 0; y < dstSize.height; ++y)
      for (int x = 0; x < dstSize.width; ++x) {
        const T got = dstPlanes.get(x, y, z);
        ASSERT_EQ(got, dst.get(x, dstSize.height - 1 - y, dstSize.depth - 1 - z)) << x << ", " << y << ", " << z;
        const double sx = source(x, factor.x, shift.x), sy = source(y, factor.y, shift.y),
                     sz = source(z, factor.z, shift.z);
        if (x < to.x || y < to.y || z < to.z || !holds(from.x, from.width, srcSize.width, sx) ||
            !holds(from.y, from.height, srcSize.height, sy) || !holds(from.z, from.depth, srcSize.depth, sz)) {
          ASSERT_EQ(got, untouched) << x << ", " << y << ", " << z;
          continue;
        }
        any = true;
        // Subtracting 0.5 turns positions measured from the volume's edge into voxel numbers. With
        // factor 2, voxel 1 maps to 0.75 and then 0.25, a quarter of the way from voxel 0 to voxel
        // 1.
        double wanted = mean(method, srcSize.depth, sz - 0.5, [&](int k) {
          return mean(method, srcSize.height, sy - 0.5, [&](int j) {
            return mean(method, srcSize.width, sx - 0.5, [&](int i) -> double {
              return src.get(std::clamp(i, 0, srcSize.width - 1), std::clamp(j, 0, srcSize.height - 1),
                             std::clamp(k, 0, srcSize.depth - 1));
            });
          });
        });
        // Cubic weights can be negative and overshoot the range of the type. Only the final value
        // is limited, not the means along single axes.
        if (!std::is_same_v<T, float>) wanted = std::clamp<double>(wanted, 0, std::numeric_limits<T>::max());
        ASSERT_NEAR(got, wanted, tolerance) << x << ", " << y << ", " << z;
      }
  // A region that is valid but receives no voxel is reported as a warning. The last case below
  // gets there with a shift of 9 on a volume 4 wide.
  ASSERT_EQ(status, any ? StatusOk : StatusWarnNoOperation);
}

const Interpolation methods[] = {InterpolationNearest, InterpolationLinear,  InterpolationCubic,
                                 InterpolationBSpline, InterpolationCubicBC, InterpolationCubicSoft};

template <class T> class VolumeResize : public testing::Test {};
using Types = testing::Types<uint8_t, uint16_t, float>;
TYPED_TEST_SUITE(VolumeResize, Types);

TYPED_TEST(VolumeResize, InterpolatesAlongEachAxis) {
  const Axes none{0, 0, 0};
  for (Interpolation method : methods) {
    check<TypeParam>(method, {9, 6, 5}, {0, 0, 0, 9, 6, 5}, {0, 0, 0, 14, 12, 5}, {1.5, 2, 1}, none);
    check<TypeParam>(method, {40, 9, 7}, {3, 1, 1, 99, 7, 5}, {2, 1, 3, 30, 9, 9}, {0.7, 0.3, 1.7}, {1.5, -0.3, 2});
    check<TypeParam>(method, {23, 5, 11}, {0, 0, 0, 23, 5, 11}, {1, 2, 0, 60, 4, 4}, {2.5, 1, 1.0 / 3}, {-4, 0.5, 0});
    // Most voxels lie at an edge.
    check<TypeParam>(method, {3, 10, 2}, {0, 0, 0, 3, 10, 2}, {0, 0, 0, 60, 90, 5}, {20, 9, 2}, none);
    check<TypeParam>(method, {1, 2, 1}, {0, 0, 0, 1, 2, 1}, {0, 0, 0, 5, 7, 2}, {5, 3, 2}, none);
    // Here x and y have fewer than three voxels and z has three, so cubic methods are mixed with
    // linear ones in a single call.
    check<TypeParam>(method, {2, 1, 3}, {0, 0, 0, 2, 1, 3}, {0, 0, 0, 9, 3, 9}, {4, 1, 3}, none);
    // The end of the source lies a hair beyond the centre of the last voxel.
    check<TypeParam>(method, {3, 3, 3}, {0, 0, 0, 3, 3, 3}, {0, 0, 0, 3, 3, 3}, {0.16666666666, 1, 1}, none);
    check<TypeParam>(method, {4, 4, 4}, {0, 0, 0, 4, 4, 4}, {0, 0, 0, 4, 4, 4}, {1, 1, 1}, {9, 0, 0});
  }
}

// Resizes tightly packed bytes and returns them as int, which makes them easy to compare. The
// shift applies to x only.
std::vector<int> resized(std::vector<uint8_t> src, VolumeSize srcSize, VolumeSize dstSize, Axes factor, double shift) {
  const Cuboid to{0, 0, 0, dstSize.width, dstSize.height, dstSize.depth};
  std::vector<uint8_t> dst(to.width * to.height * to.depth), buffer(1 << 14);
  EXPECT_EQ(ozrrResize_8u_C1V(src.data(), srcSize, srcSize.width, srcSize.width * srcSize.height,
                              {0, 0, 0, srcSize.width, srcSize.height, srcSize.depth}, dst.data(), to.width,
                              to.width * to.height, to, factor.x, factor.y, factor.z, shift, 0, 0, InterpolationLinear,
                              buffer.data()),
            StatusOk);
  return {dst.begin(), dst.end()};
}

// Bytes are interpolated in integers. At the edges they are whole numbers before planes are blended.
TEST(VolumeResizeLinear, RoundsBytesInItsWay) {
  // The second voxel lies at 0.25, so it is 63.75 and becomes 64; the third is 191.25 and becomes
  // 191.
  EXPECT_EQ(resized({0, 255}, {2, 1, 1}, {4, 1, 1}, {2, 1, 1}, 0), (std::vector{0, 64, 191, 255}));
  // The voxel at (1, 1, 1) takes 255 / 64, about 3.98.
  EXPECT_EQ(resized({0, 0, 0, 0, 0, 0, 0, 255}, {2, 2, 2}, {4, 4, 4}, {2, 2, 2}, 0)[16 + 4 + 1], 4);
  // At x = 1 the first plane gives 0.5, which is rounded to 1 before planes are blended. The
  // second result plane is then 0.75 * 1, again 1; without the early rounding it would be 0.375
  // and end as 0.
  EXPECT_EQ(resized({0, 1, 0, 0}, {2, 1, 2}, {2, 1, 4}, {1, 1, 2}, 0.5), (std::vector{0, 1, 0, 1, 0, 0, 0, 0}));
}

TEST(VolumeResizeQueries, ReportCuboidsAndSizes) {
  const Interpolation linear = InterpolationLinear;
  Cuboid to{7, 7, 7, 7, 7, 7};
  const auto cuboid = [&](Cuboid from, Axes factor, double shift, int method) {
    return ozrrGetResizeCuboid(from, &to, factor.x, factor.y, factor.z, shift, 0, 0, Interpolation(method));
  };
  const auto expect = [&](Cuboid wanted) { EXPECT_EQ(std::memcmp(&to, &wanted, sizeof to), 0); };
  EXPECT_EQ(cuboid({0, 0, 0, 1, 1, 1}, {1, 1, 1}, -5, linear), StatusWarnNoOperation);
  EXPECT_EQ(cuboid({0, 0, 0, 1, 1, 1}, {1, 1, 1}, NAN, linear), StatusWarnNoOperation);
  // Both warnings above must leave the cuboid as it was.
  expect({7, 7, 7, 7, 7, 7});
  EXPECT_EQ(cuboid({1, 0, 2, 3, 5, 1}, {2, 0.5, 1}, 0, linear), StatusOk);
  // Along x, 1 to 4 becomes 2 to 8. Along y, 0 to 5 becomes 0 to 2.5, and the end is rounded up to
  // 3.
  expect({2, 0, 2, 6, 3, 1});
  EXPECT_EQ(cuboid({0, 0, 0, 9, 1, 1}, {1, 1, 1}, -2, linear), StatusOk);
  // The scaled region runs from -2 to 7, and the part below 0 is cut off.
  expect({0, 0, 0, 7, 1, 1});
  EXPECT_EQ(cuboid({0, 0, 0, 9, 1, 1}, {1e300, 1, 1}, 0, linear), StatusOk);
  expect({0, 0, 0, INT32_MAX, 1, 1});
  EXPECT_EQ(cuboid({0, 0, -1, 9, 1, 1}, {0, 1, 1}, 0, 3), StatusSizeError);
  EXPECT_EQ(cuboid({0, 0, 0, 9, 1, 1}, {1, NAN, 1}, 0, 3), StatusResizeFactorError);
  EXPECT_EQ(cuboid({0, 0, 0, 9, 1, 1}, {1, 1, 1}, 0, 3), StatusInterpolationError);

  const Cuboid one{0, 0, 0, 1, 1, 1};
  int32_t bytes = 0;
  const auto size = [&](Cuboid dst, int channels, int method) {
    return ozrrResizeGetBufSize(one, dst, channels, Interpolation(method), &bytes);
  };
  EXPECT_EQ(size(one, 1, InterpolationNearest), StatusOk);
  EXPECT_EQ(bytes, 256);
  EXPECT_EQ(size({0, 0, 0, 100, 50, 20}, 1, linear), StatusOk);
  // The sum is 59520, and the cubic one below is 190080. Both are compared exactly, so asking for
  // more bytes also fails the test.
  EXPECT_EQ(bytes, 4 * (112 + 64 + 32 + 128 + 64 + 64) + 4 * 320 + 4 * 1280 + 8 * 50 * 128 + 64);
  EXPECT_EQ(size({0, 0, 0, 100, 50, 20}, 1, InterpolationCubicSoft), StatusOk);
  EXPECT_EQ(bytes, 4 * (112 + 64 + 32 + 128 + 64 + 64) + 16 * 50 * 128 + 4 * (19392 + 2 * 640 + 448 + 320) + 64);
  EXPECT_EQ(size({0, 0, 0, 1, 0, 1}, 3, 3), StatusSizeError);
  EXPECT_EQ(size(one, 3, 3), StatusChannelCountError);
  EXPECT_EQ(size(one, 1, 3), StatusInterpolationError);
  EXPECT_EQ(size({0, 0, 0, INT32_MAX, INT32_MAX, 1}, 1, linear), StatusSizeOverflow);
}

TEST(VolumeResizeChecks, DecideInTheirOrder) {
  uint8_t volume[64] = {}, buffer[4096];
  const auto resize = [&](int side, Cuboid from, Cuboid to, double factor, int method, void* work) {
    return ozrrResize_8u_C1V(volume, {side, 4, 4}, 4, 16, from, volume, 4, 16, to, 1, factor, 1, 0, 0, 0,
                             Interpolation(method), work);
  };
  const Cuboid all{0, 0, 0, 4, 4, 4};
  // Each call leaves later arguments wrong, so the status shows which check decides first.
  EXPECT_EQ(resize(0, all, all, 0, 3, nullptr), StatusNullPointer);
  EXPECT_EQ(resize(0, all, all, 0, 3, buffer), StatusSizeError);
  EXPECT_EQ(resize(4, {0, -1, 0, 4, 4, 4}, all, 0, 3, buffer), StatusSizeError);
  EXPECT_EQ(resize(4, {9, 0, 0, 4, 4, 4}, {0, 0, 0, 4, 4, 0}, 0, 3, buffer), StatusSizeError);
  EXPECT_EQ(resize(4, {9, 0, 0, 4, 4, 4}, all, -1, 3, buffer), StatusResizeFactorError);
  EXPECT_EQ(resize(4, {9, 0, 0, 4, 4, 4}, all, 1, 3, buffer), StatusInterpolationError);
  // The source region starts right behind the last voxel. The destination would receive nothing
  // either, but the missing intersection is reported first.
  EXPECT_EQ(resize(4, {4, 0, 0, 4, 4, 4}, {9, 9, 9, 1, 1, 1}, 1, 1, buffer), StatusWarnNoVolumeIntersection);
  EXPECT_EQ(resize(4, all, {9, 9, 9, 1, 1, 1}, 1, 1, buffer), StatusWarnNoOperation);
  EXPECT_EQ(resize(INT32_MAX - 2, all, all, 1, 2, buffer), StatusSizeOverflow);

  // Planes that are needed have to be there, and nothing is written without them.
  const uint8_t value = 9, *src[] = {&value, &value, &value, nullptr};
  uint8_t result[4] = {}, *dst[] = {result, result + 1, result + 2, result + 3};
  for (Interpolation method : methods) {
    // Only the last tap of the last plane needs the one that is missing.
    const int depth = method == InterpolationNearest ? 4 : method == InterpolationLinear ? 3 : 2;
    EXPECT_EQ(ozrrResize_8u_C1PV(src, {1, 1, 4}, 1, {0, 0, 0, 1, 1, 4}, dst, 1, {0, 0, 0, 1, 1, depth}, 1, 1, 1, 0, 0,
                                 0, method, buffer),
              StatusNullPointer);
    // The first plane could have been computed from the pointers that are present, so a 0 here
    // shows that they are checked before anything is written.
    EXPECT_EQ(result[0], 0);
  }
}

}  // namespace
