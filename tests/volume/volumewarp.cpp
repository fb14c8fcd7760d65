// Volume remaps and warps against a plain rule, to the last bit: every method, type and layout, with positions inside,
// at the ends, outside and nowhere.
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <limits>
#include <vector>

#include "ozri.h"
#include "tests/rig/elements.h"
#include "tests/rig/rounding.h"
#include "tests/rig/trapping.h"
#include "tests/volume/volumes.h"

namespace {

constexpr Interpolation methods[] = {InterpolationNearest, InterpolationLinear,  InterpolationCubic,
                                     InterpolationBSpline, InterpolationCubicBC, InterpolationCubicSoft};

// Callers pass data() of the returned temporary straight to a library call. It lives until that
// full expression ends, so the table must not be kept any longer.
template <class T> std::vector<T*> planes(const GuardedVolume<T>& volume) {
  std::vector<T*> planes;
  for (int z = 0; z < volume.size.depth; ++z) planes.push_back(volume.at(0, 0, z));
  return planes;
}
template <class T> void set(GuardedVolume<T>& volume, int x, int y, int z, T value) {
  volume.lines.set(x, z * volume.size.height + y, 0, value);
}

// The plain rule for one voxel.
template <class T> class Rule {
 public:
  // The region is cut at the far ends of the volume, and last is inclusive. The region {1, 2, 1,
  // 8, 20, 6} in a volume of 11 by 9 by 8 gives first = {1, 2, 1} and last = {8, 8, 6}. A region
  // wholly behind the volume leaves last below first, and then no position passes.
  Rule(const GuardedVolume<T>& src, Cuboid roi, Interpolation method)
      : src(src),
        method(method),
        first{roi.x, roi.y, roi.z},
        last{std::min(roi.x + roi.width, src.size.width) - 1, std::min(roi.y + roi.height, src.size.height) - 1,
             std::min(roi.z + roi.depth, src.size.depth) - 1} {
    // The shortest side of the whole volume counts, not that of the region, so a region of 1 by 2
    // by 1 voxels in a volume of 8 by 6 by 5 still gets cubics.
    const int side = std::min({src.size.width, src.size.height, src.size.depth});
    // The cubics need four voxels along each axis. A volume of 3 by 8 by 8 falls back to linear,
    // and the next line takes one that is a single voxel high down to nearest. The parameter hides
    // the member of the same name, hence this->.
    if (side < 4 && method > InterpolationLinear) this->method = InterpolationLinear;
    if (side < 2) this->method = InterpolationNearest;
  }

  // The caller hands in the voxel's old value, which stays as it is for positions outside the
  // region. The condition is negated on purpose: comparisons with NaN are false, so a NaN position
  // returns here too instead of reaching the casts to int below.
  void operator()(const double (&at)[3], T& voxel) const {
    for (int i = 0; i < 3; ++i)
      if (!(at[i] >= first[i] && at[i] <= last[i])) return;
    // Halves go to the even neighbour in the default rounding mode, 2.5 to 2 and 3.5 to 4. Since
    // first and last are whole numbers, rounding can't lead out of the region.
    if (method == InterpolationNearest)
      voxel = src.get(std::nearbyint(at[0]), std::nearbyint(at[1]), std::nearbyint(at[2]));
    else
      voxel = method == InterpolationLinear ? blended(at) : weighted(at);
  }

 private:
  // Blends eight voxels in float, along x, then y, then z. The order belongs to the rule, because
  // results are compared bit by bit.
  T blended(const double (&at)[3]) const {
    int corner[3];
    float f[3], planes[2];
    for (int i = 0; i < 3; ++i) {
      // The corner stops one voxel before the last, so a position on the last voxel has a fraction
      // of 1 rather than a corner of its own: with last = 8, position 8 gives corner 7 and
      // fraction 1. Where last is 0 the corner is 0 as well.
      corner[i] = std::max(std::min(static_cast<int>(at[i]), last[i] - 1), 0);
      // Both numbers become float before they are subtracted. Subtracting in double and rounding
      // afterwards could change the last bits of a warp's fractions.
      f[i] = static_cast<float>(at[i]) - static_cast<float>(corner[i]);
    }
    for (int z = 0; z < 2; ++z) {
      float lines[2];
      for (int y = 0; y < 2; ++y) {
        const auto v = [&](int x) {
          // The minimum matters only on an axis whose last voxel is 0, where corner + 1 would
          // leave the region. Elsewhere the corner is at most last - 1 already.
          return static_cast<float>(src.get(std::min(corner[0] + x, last[0]), std::min(corner[1] + y, last[1]),
                                            std::min(corner[2] + z, last[2])));
        };
        // Both neighbours are multiplied by their own weight. The shorter a + f * (b - a) may
        // round differently, and the comparison allows no difference.
        lines[y] = f[0] * v(1) + (1 - f[0]) * v(0);
      }
      planes[z] = (1 - f[1]) * lines[0] + f[1] * lines[1];
    }
    return rounded<T>((1 - f[2]) * planes[0] + f[2] * planes[1]);
  }

  // Straight lines between samples, of which there are 100 for each voxel, with eight decimals.
  float weight(float distance) const {
    // The sample for i belongs to the distance i / 100. It is rounded to eight decimals in double
    // first and becomes a float only then.
    const auto sample = [&](int i) {
      return static_cast<float>(std::round(cubic(method, static_cast<float>(i / 100.0)) * 1e8) / 1e8);
    };
    // A distance of 0.125 gives place 12.5, halfway between samples 12 and 13. At the greatest
    // distance, 2, the index is 200 with no fraction left, so sample 201 adds nothing.
    const float place = 100 * std::min(distance, 2.0f);
    const int i = static_cast<int>(place);
    return sample(i) + (place - static_cast<float>(i)) * (sample(i + 1) - sample(i));
  }

  // Takes four voxels along each axis, 64 in all, and sums them along x, then y, then z. Whether
  // all of them are free of the ends decides both the order of the additions and the final
  // rounding.
  T weighted(const double (&at)[3]) const {
    int taps[3][4];
    float w[3][4];
    bool inside = true;
    for (int i = 0; i < 3; ++i) {
      const int c = static_cast<int>(at[i]);
      const float f = static_cast<float>(at[i]) - static_cast<float>(c);
      for (int k = 0; k < 4; ++k) {
        // Taps beyond an end repeat a voxel. Position 0 takes 0, 0, 1, 2; with last = 8, position
        // 7 takes 6, 7, 8, 8 and position 8 takes 7, 8, 8, 8. Only the far end is held to the
        // region: taps may lie before its first voxel, and those of position 0 reach voxel 2 even
        // if the region ends earlier. The volume has that voxel, as cubics need sides of at least
        // 4.
        taps[i][k] = c == 0 ? std::max(k - 1, 0) : std::min(c - 1 + k, last[i]);
        // The tap k lies k - 1 voxels from the whole part of the position. A fraction of 0.25
        // gives the distances 1.25, 0.25, 0.75 and 1.75.
        w[i][k] = weight(std::abs(static_cast<float>(k - 1) - f));
      }
      // With last = 8 this holds for whole parts from 1 to 6. A single axis near an end is enough
      // to switch the whole voxel to the other way of summing.
      inside = inside && c >= 1 && c + 2 <= last[i];
    }
    // Inside, products are added in pairs: second = 1 pairs 0 with 1 and 2 with 3, while second =
    // 2, used along z, pairs 0 with 2 and 1 with 3. Near an end they are added from first to last.
    // The lambda copies inside, so it has to be created after the loop that settles it.
    const auto sum = [=](const float(&v)[4], const float(&w)[4], int second) {
      const int third = 3 - second;
      return inside ? (v[0] * w[0] + v[second] * w[second]) + (v[third] * w[third] + v[3] * w[3])
                    : v[0] * w[0] + v[1] * w[1] + v[2] * w[2] + v[3] * w[3];
    };
    float planes[4], lines[4], v[4];
    for (int z = 0; z < 4; ++z) {
      for (int y = 0; y < 4; ++y) {
        for (int x = 0; x < 4; ++x) v[x] = static_cast<float>(src.get(taps[0][x], taps[1][y], taps[2][z]));
        lines[y] = sum(v, w[0], 1);
      }
      planes[z] = sum(lines, w[1], 1);
    }
    const float total = sum(planes, w[2], 2);
    // Near the ends integers are rounded by adding slightly more than a half and cutting off the
    // decimals, so 2.5 becomes 3. Floats, and all voxels inside, go to rounded directly.
    return rounded<T>(inside || !std::is_integral_v<T> ? total : static_cast<float>(std::trunc(total + 0.5000001)));
  }

  // Only a reference, so the volume must outlive the rule.
  const GuardedVolume<T>& src;
  Interpolation method;
  // The first and last voxel of the region along x, y and z, both inclusive.
  int first[3], last[3];
};

// The functions for an element type.
template <class T> struct Functions;
// Gives the typed tests their functions by element type. Blocks (C1V) are passed as one pointer
// with a step between planes, planes (C1PV) as a table of pointers, and images (C1R) have no
// depth. The general template is only declared, so a type without a line below doesn't compile.
#define FUNCTIONS(T, type)                                           \
  template <> struct Functions<T> {                                  \
    static constexpr auto remapBlock = ozrrRemap_##type##_C1V;       \
    static constexpr auto remapPlanes = ozrrRemap_##type##_C1PV;     \
    static constexpr auto remapImage = ozriRemap_##type##_C1R;       \
    static constexpr auto warpBlock = ozrrWarpAffine_##type##_C1V;   \
    static constexpr auto warpPlanes = ozrrWarpAffine_##type##_C1PV; \
    static constexpr auto warpImage = ozriWarpBilinear_##type##_C1R; \
  };
FUNCTIONS(uint8_t, 8u)
FUNCTIONS(uint16_t, 16u)
FUNCTIONS(float, 32f)

template <class T> class VolumeSampling : public testing::Test {};
using Types = testing::Types<uint8_t, uint16_t, float>;
// Each TYPED_TEST of this suite runs once for each type in the list. A new type needs a FUNCTIONS
// line as well.
TYPED_TEST_SUITE(VolumeSampling, Types);

// Computes the expected volume with the rule, then remaps the same data as a block and as planes.
// Both results have to equal it byte for byte.
TYPED_TEST(VolumeSampling, Remaps) {
  using T = TypeParam;
  // The first region is the whole volume, the second ends beyond it in height (2 + 20 of 9 lines),
  // and the third is tiny in a volume large enough for cubics. The last two volumes are too thin
  // for cubics and for linear.
  const struct {
    VolumeSize size;
    Cuboid roi;
  } cases[] = {
      {{9, 8, 7}, {0, 0, 0, 9, 8, 7}}, {{11, 9, 8}, {1, 2, 1, 8, 20, 6}}, {{8, 6, 5}, {0, 0, 0, 1, 2, 1}},
      {{3, 8, 8}, {0, 0, 0, 3, 8, 8}}, {{6, 1, 4}, {0, 0, 0, 6, 1, 4}},
  };
  constexpr VolumeSize size = {23, 9, 5};
  // The seed is fixed, so each run and each element type sees the same positions.
  std::mt19937 random(1);
  for (const auto& [srcSize, roi] : cases) {
    // The paddings of dst and expected have to be the same, since bytes of one are restored into
    // the other and then compared.
    GuardedVolume<T> src(srcSize, 3), dst(size, 1), expected(size, 1);
    src.fill(Values<T>(2));
    GuardedVolume<float> maps[] = {{size, 2}, {size, 2}, {size, 2}};
    const int sides[] = {srcSize.width, srcSize.height, srcSize.depth};
    for (int i = 0; i < 3; ++i)
      maps[i].fill([&, side = sides[i], inAll = 0]() mutable {
        // Each fiftieth position is NaN, and its voxel has to keep its old value.
        if (inAll++ % 50 == 49) return std::numeric_limits<float>::quiet_NaN();
        // Every other run of voxels has all positions in the volume. Many are whole or halves.
        const bool inside = inAll / 16 % 2;
        // Positions are multiples of 1 / grid, thousandths in about a third of the cases and
        // halves otherwise. With a side of 9 and halves, a run inside draws from 0 to 16 and gets
        // 0 to 8; the others draw from -2 to 18 and get -1 to 9.
        const int grid = random() % 3 == 0 ? 1000 : 2, least = inside ? 0 : -grid;
        const int most = grid * (side - (inside ? 1 : 0));
        // The remainder is unsigned and becomes an int before least is added, because a negative
        // least would otherwise wrap around to a huge number.
        return static_cast<float>(static_cast<int>(random() % (most - least + 1)) + least) / static_cast<float>(grid);
      });
    for (Interpolation method : methods) {
      SCOPED_TRACE(testing::Message() << srcSize.width << " wide, method " << method);
      dst.fill(Values<T>(3));
      // Both volumes start from the same bytes, so a voxel that the library should have skipped
      // but wrote shows up as a difference.
      const auto before = dst.lines.bytes();
      expected.lines.restore(before);
      const Rule<T> rule(src, roi, method);
      for (int z = 0; z < size.depth; ++z)
        for (int y = 0; y < size.height; ++y)
          for (int x = 0; x < size.width; ++x) {
            // Starts as the old value, which set writes back unchanged if the rule skips the
            // position.
            T voxel = expected.get(x, y, z);
            rule({maps[0].get(x, y, z), maps[1].get(x, y, z), maps[2].get(x, y, z)}, voxel);
            set(expected, x, y, z, voxel);
          }
      ASSERT_EQ(StatusOk, trapping([&] {
                  return Functions<T>::remapBlock(src.lines.data(), srcSize, src.lineStep(), src.planeStep(), roi,
                                                  maps[0].lines.data(), maps[1].lines.data(), maps[2].lines.data(),
                                                  maps[0].lineStep(), maps[0].planeStep(), dst.lines.data(),
                                                  dst.lineStep(), dst.planeStep(), size, method);
                }));
      ASSERT_EQ(expected.lines.bytes(), dst.lines.bytes());
      // Without this the planes would be compared with what the block call has left, and a call
      // that writes nothing would pass.
      dst.lines.restore(before);
      ASSERT_EQ(StatusOk,
                Functions<T>::remapPlanes(planes(src).data(), srcSize, src.lineStep(), roi, planes(maps[0]).data(),
                                          planes(maps[1]).data(), planes(maps[2]).data(), maps[0].lineStep(),
                                          planes(dst).data(), dst.lineStep(), size, method));
      ASSERT_EQ(expected.lines.bytes(), dst.lines.bytes());
    }
  }
}

// Maps whose inverse is exact, so that the plain rule knows each position to the last bit.
TYPED_TEST(VolumeSampling, Warps) {
  using T = TypeParam;
  const struct {
    // Three rows of three factors and a shift. coeffs leads from the source to the destination and
    // goes to the library; back is its inverse, for the rule. The second map has x' = 2x + 1,
    // hence x = 0.5x' - 0.5.
    double coeffs[12], back[12];
  } maps[] = {
      {{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0}, {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0}},
      // Twice as wide and half as deep, moved.
      {{2, 0, 0, 1, 0, 1, 0, -0.25, 0, 0, 0.5, 1}, {0.5, 0, 0, -0.5, 0, 1, 0, 0.25, 0, 0, 2, -2}},
      // Lines become columns, sheared.
      {{0, 1, 0, 0, 1, 0, 0, 0.5, 0.5, 0, 1, 0}, {0, 1, 0, -0.5, 1, 0, 0, 0, 0, -0.5, 1, 0.25}},
  };
  constexpr VolumeSize srcSize = {10, 9, 7}, dstSize = {21, 12, 8};
  constexpr Cuboid srcRoi = {1, 0, 0, 20, 8, 7}, dstRoi = {1, 2, 1, 19, 10, 6};
  GuardedVolume<T> src(srcSize, 3), dst(dstSize, 1), expected(dstSize, 1);
  src.fill(Values<T>(2));
  for (const auto& map : maps)
    for (Interpolation method : methods) {
      SCOPED_TRACE(testing::Message() << "map " << &map - maps << ", method " << method);
      dst.fill(Values<T>(3));
      const auto before = dst.lines.bytes();
      expected.lines.restore(before);
      const Rule<T> rule(src, srcRoi, method);
      for (int z = dstRoi.z; z < dstRoi.z + dstRoi.depth; ++z)
        for (int y = dstRoi.y; y < dstRoi.y + dstRoi.height; ++y)
          for (int x = dstRoi.x; x < dstRoi.x + dstRoi.width; ++x) {
            // Positions are computed from coordinates in the whole destination, not from the
            // corner of its region. With the second map, voxel (4, 3, 2) comes from (1.5, 3.25,
            // 2).
            double at[3];
            for (int i = 0; i < 3; ++i) {
              const double* c = map.back + 4 * i;
              at[i] = c[0] * x + c[1] * y + c[2] * z + c[3];
            }
            T voxel = expected.get(x, y, z);
            rule(at, voxel);
            set(expected, x, y, z, voxel);
          }
      // A map that hit nothing would let the comparisons below pass without testing anything.
      ASSERT_NE(before, expected.lines.bytes());
      ASSERT_EQ(StatusOk, Functions<T>::warpBlock(src.lines.data(), srcSize, src.lineStep(), src.planeStep(), srcRoi,
                                                  dst.lines.data(), dst.lineStep(), dst.planeStep(), dstRoi, map.coeffs,
                                                  method, nullptr));
      ASSERT_EQ(expected.lines.bytes(), dst.lines.bytes());
      // The second call must not find the first one's result in place.
      dst.lines.restore(before);
      ASSERT_EQ(StatusOk,
                Functions<T>::warpPlanes(planes(src).data(), srcSize, src.lineStep(), srcRoi, planes(dst).data(),
                                         dst.lineStep(), dstRoi, map.coeffs, method, nullptr));
      ASSERT_EQ(expected.lines.bytes(), dst.lines.bytes());
    }
}

// Warped volumes of coordinates tell where each voxel came from, and the map leads from there to the voxel.
TEST(VolumeWarp, InvertsAnyMap) {
  // Source volume i holds at each voxel that voxel's own coordinate i. Linear interpolation
  // reproduces such ramps, so the three warped volumes together show the source position of each
  // destination voxel.
  constexpr double coeffs[] = {0.9, 0.3, -0.2, 1.5, -0.25, 1.1, 0.4, 0.75, 0.1, -0.35, 0.8, 2.25};
  constexpr int side = 24;
  constexpr Cuboid all = {0, 0, 0, side, side, side};
  std::vector<float> axis[3], shown[3];
  for (int i = 0; i < 3; ++i) {
    // Voxel k is at x = k % 24, y = k / 24 % 24 and z = k / 576: 1000 is voxel (16, 17, 1).
    for (int k = 0; k < side * side * side; ++k)
      axis[i].push_back(static_cast<float>(i == 0 ? k % side : i == 1 ? k / side % side : k / side / side));
    // No coordinate is negative, so -1 marks voxels that the warp left alone.
    shown[i].assign(axis[i].size(), -1);
    ASSERT_EQ(StatusOk, ozrrWarpAffine_32f_C1V(axis[i].data(), {side, side, side}, 4 * side, 4 * side * side, all,
                                               shown[i].data(), 4 * side, 4 * side * side, all, coeffs,
                                               InterpolationLinear, nullptr));
  }
  int count = 0;
  for (size_t k = 0; k < shown[0].size(); ++k) {
    if (shown[0][k] < 0) continue;
    ++count;
    // The position shown, taken through the forward map, must give the voxel's own coordinates
    // again. The tolerance leaves room for float rounding.
    for (int i = 0; i < 3; ++i) {
      const double* c = coeffs + 4 * i;
      ASSERT_NEAR(axis[i][k], c[0] * shown[0][k] + c[1] * shown[1][k] + c[2] * shown[2][k] + c[3], 1e-4);
    }
  }
  // More than 6912 of the 13824 voxels must have been hit, or the loop would have proved little.
  EXPECT_GT(count, side * side * side / 2);
}

// Only last bits keep the ends of an enlarged source inside it, and rounding modes change these.
TEST(VolumeWarp, ShowsTheLastVoxelsInEveryRoundingMode) {
  // Enlarged three times, the last voxel (5, 3, 4) goes to (15, 9, 12), which is the last one of a
  // destination of 16 by 10 by 13. So each destination voxel has a position in the source, the
  // outermost exactly on its ends.
  constexpr VolumeSize srcSize = {6, 4, 5};
  constexpr double enlarged[] = {3, 0, 0, 0, 0, 3, 0, 0, 0, 0, 3, 0};
  const std::vector<uint8_t> src(6 * 4 * 5, 200);
  for (Interpolation method : methods)
    for (int mode = 0; mode < 4; ++mode) {
      std::vector<uint8_t> dst(16 * 10 * 13);
      ASSERT_EQ(StatusOk, roundingAnyhow([&] {
                  return ozrrWarpAffine_8u_C1V(src.data(), srcSize, 6, 6 * 4, {0, 0, 0, 6, 4, 5}, dst.data(), 16,
                                               16 * 10, {0, 0, 0, 16, 10, 13}, enlarged, method, nullptr);
                }));
      // The source is 200 throughout and the destination starts as 0, so a 0 that is left marks a
      // voxel taken for outside.
      EXPECT_EQ(0, std::count(dst.begin(), dst.end(), 0)) << method;
    }
}

// Its first plane goes to the first one of the destination.
TYPED_TEST(VolumeSampling, RemapsASinglePlaneAsAnImage) {
  using T = TypeParam;
  // The source has one plane but the destinations have two. The image function fills only the
  // first plane of expected, so the second also shows that the volume function leaves it alone.
  GuardedVolume<T> src({9, 8, 1}, 3), dst({7, 6, 2}, 1), expected({7, 6, 2}, 1);
  GuardedVolume<float> x(dst.size, 2), y(dst.size, 2), z(dst.size, 2);
  src.fill(Values<T>(2));
  // Positions go in steps of 5/8 and wrap at 8. Those with x below 1 or y above 7 are outside the
  // region. The map along z isn't filled, since it has no influence here.
  for (auto* map : {&x, &y}) map->fill([i = 0]() mutable { return static_cast<float>(i++ * 5 % 64) / 8; });
  ASSERT_EQ(StatusOk, Functions<T>::remapImage(src.lines.data(), {9, 8}, src.lineStep(), {1, 0, 9, 8}, x.lines.data(),
                                               x.lineStep(), y.lines.data(), y.lineStep(), expected.lines.data(),
                                               expected.lineStep(), {7, 6}, InterpolationCubicBC));
  // The region begins at z = 5 although the source has a single plane, and the steps between
  // planes are 0: neither matters for a flat source.
  ASSERT_EQ(StatusOk, Functions<T>::remapBlock(src.lines.data(), src.size, src.lineStep(), 0, {1, 0, 5, 9, 8, 1},
                                               x.lines.data(), y.lines.data(), z.lines.data(), x.lineStep(), 0,
                                               dst.lines.data(), dst.lineStep(), 0, dst.size, InterpolationCubicBC));
  EXPECT_EQ(expected.lines.bytes(), dst.lines.bytes());
}

// Neither the map's third column nor the place of the destination along z counts.
TYPED_TEST(VolumeSampling, WarpsASinglePlaneAsAnImage) {
  using T = TypeParam;
  // Column three holds 7 and 3, which must not show in the result. flat is the same map for the
  // bilinear function, whose rows begin with the factor of x * y, here 0.
  constexpr double coeffs[] = {1.5, 0.25, 7, -1, -0.25, 1.25, 3, 2, 0, 0, 1, 0};
  constexpr double flat[] = {0, 1.5, 0.25, -1, 0, -0.25, 1.25, 2};
  constexpr Cuboid srcRoi = {1, 0, 0, 8, 8, 1}, dstRoi = {1, 2, 1, 12, 9, 1};
  GuardedVolume<T> src({9, 8, 1}, 3), dst({14, 11, 2}, 1), expected(dst.size, 1);
  src.fill(Values<T>(2));
  int32_t size = 0;
  // The size asked for the volume warp has to suffice for the image warp too, as both get this
  // buffer.
  ASSERT_EQ(StatusOk, ozrrWarpAffineGetBufSize(src.size, srcRoi, dstRoi, coeffs, 1, InterpolationLinear, &size));
  const GuardedBlock buffer(size);
  const auto before = dst.lines.bytes();
  ASSERT_EQ(StatusOk,
            Functions<T>::warpImage(src.lines.data(), {9, 8}, src.lineStep(), {1, 0, 8, 8}, expected.lines.data(),
                                    expected.lineStep(), {1, 2, 12, 9}, flat, InterpolationLinear, buffer.data()));
  ASSERT_EQ(StatusOk, Functions<T>::warpPlanes(planes(src).data(), src.size, src.lineStep(), srcRoi, planes(dst).data(),
                                               dst.lineStep(), dstRoi, coeffs, InterpolationLinear, buffer.data()));
  // Equal results would mean nothing if neither function had written.
  EXPECT_NE(before, dst.lines.bytes());
  EXPECT_EQ(expected.lines.bytes(), dst.lines.bytes());
}

// What a weight of 0 would make NaN of isn't looked at.
TEST(VolumeRemap, ReadsASingleVoxelAlone) {
  constexpr float inf = std::numeric_limits<float>::infinity();
  // The region is one voxel, though its neighbours exist in the volume. Read with a weight of 0
  // they would give 0 * inf, which is NaN, and spoil the 5.
  const float src[] = {5, inf, inf, inf, inf, inf, inf, inf}, at = 0;
  float dst = 0;
  ASSERT_EQ(StatusOk, ozrrRemap_32f_C1V(src, {2, 2, 2}, 8, 16, {0, 0, 0, 1, 1, 1}, &at, &at, &at, 4, 4, &dst, 4, 4,
                                        {1, 1, 1}, InterpolationLinear));
  EXPECT_EQ(5, dst);
}

// Each case has one fault, and those that follow it in the list.
TEST(VolumeRemap, ChecksItsArguments) {
  uint8_t src[64] = {}, dst[64];
  const float map[64] = {};
  std::fill(dst, dst + 64, 9);
  // The method is an int so that values which aren't interpolations can be passed.
  const auto remap = [&](const float* zMap, VolumeSize size, Cuboid roi, VolumeSize dstSize, int method) {
    return ozrrRemap_8u_C1V(src, size, 4, 16, roi, map, map, zMap, 16, 64, dst, 4, 16, dstSize, Interpolation(method));
  };
  constexpr VolumeSize four = {4, 4, 4}, flat = {4, 4, 1}, none = {4, 4, 0};
  constexpr Cuboid all = {0, 0, 0, 4, 4, 4}, outside = {0, 4, 0, 4, 4, 4};
  // Together the cases fix the order of the checks: pointers, then sizes, then the method, then
  // whether the region meets the volume.
  EXPECT_EQ(StatusNullPointer, remap(nullptr, none, all, four, 3));
  EXPECT_EQ(StatusSizeError, remap(map, none, all, four, 3));
  EXPECT_EQ(StatusSizeError, remap(map, four, {0, 0, -1, 4, 4, 4}, four, 3));
  EXPECT_EQ(StatusSizeError, remap(map, four, all, none, 3));
  EXPECT_EQ(StatusInterpolationError, remap(map, four, outside, four, 3));
  // A flat volume has its own set of methods: InterpolationCubicSoft is refused here and taken for
  // the full volume. The warning for a missed region differs between the two as well.
  EXPECT_EQ(StatusInterpolationError, remap(map, flat, outside, four, InterpolationLinear | InterpolationSmoothEdge));
  EXPECT_EQ(StatusWarnNoVolumeIntersection, remap(map, four, outside, four, InterpolationCubicSoft));
  EXPECT_EQ(StatusInterpolationError, remap(map, flat, outside, four, InterpolationCubicSoft));
  EXPECT_EQ(StatusWarnNoIntersection, remap(map, flat, outside, four, InterpolationLinear));
  // Neither errors nor warnings may touch the destination.
  EXPECT_EQ(64, std::count(dst, dst + 64, 9));
}

TEST(VolumeWarp, ChecksItsArguments) {
  uint8_t src[64] = {}, dst[64], buffer[64];
  std::fill(dst, dst + 64, 9);
  constexpr VolumeSize four = {4, 4, 4}, flat = {4, 4, 1};
  constexpr Cuboid all = {0, 0, 0, 4, 4, 4}, outside = {0, 4, 0, 4, 4, 4}, none = {0, 0, 0, 4, 4, 0};
  constexpr double same[] = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0};
  // Swaps the axes in a circle and so has an inverse, with determinant 1. The next two maps have
  // determinant 0: in parallel the third row is twice the second, in flattens the first two rows
  // are equal.
  constexpr double cycle[] = {0, 1, 0, 0, 0, 0, 1, 0, 1, 0, 0, 0};
  constexpr double parallel[] = {1, 0, 0, 0, 0, 1, 0, 0, 0, 2, 0, 0};
  constexpr double flattens[] = {1, 2, 3, 0, 1, 2, 3, 0, 0, 1, 5, 0};
  // The determinant is the first coefficient here. 0.99e-10 is refused and 1e-10 is accepted, so
  // these two fix the limit.
  constexpr double thin[] = {0.99e-10, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0};
  constexpr double notQuite[] = {1e-10, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0};
  // Coefficients are judged at two points. cycle is refused before the method is looked at, but
  // flattens only once the method and the intersection have passed, which is why it appears with
  // three different results.
  const struct {
    Status status;
    VolumeSize size;
    Cuboid srcRoi, dstRoi;
    const double* coeffs;
    int method;
  } cases[] = {
      {StatusNullPointer, four, none, all, nullptr, 3},
      {StatusSizeError, four, none, all, cycle, 3},
      {StatusSizeError, four, all, none, cycle, 3},
      {StatusBadCoefficients, four, outside, all, cycle, 3},
      {StatusBadCoefficients, flat, outside, all, parallel, 3},
      {StatusInterpolationError, four, outside, all, flattens, 3},
      {StatusWarnNoVolumeIntersection, four, outside, all, flattens, 5},
      {StatusBadCoefficients, four, all, all, flattens, 5},
      {StatusBadCoefficients, four, all, all, thin, 5},
      {StatusOk, four, {1, 0, 0, 1, 1, 1}, all, notQuite, 5},
      {StatusInterpolationError, flat, outside, all, same, 5},
      {StatusWarnNoIntersection, flat, outside, all, same, 2},
  };
  for (const auto& c : cases)
    EXPECT_EQ(c.status, ozrrWarpAffine_8u_C1V(src, c.size, 4, 16, c.srcRoi, dst, 4, 16, c.dstRoi, c.coeffs,
                                              Interpolation(c.method), buffer))
        << &c - cases;
  // This holds even after the case that returns StatusOk: its region starts at x = 1, while
  // destination column 0 leads to x = 0 and column 1 to 1e10, so nothing is hit.
  EXPECT_EQ(64, std::count(dst, dst + 64, 9));

  // Failed queries must leave the -1, and only the successful one below replaces it.
  int32_t size = -1;
  const auto query = [&](VolumeSize volume, int channels, int method) {
    return ozrrWarpAffineGetBufSize(volume, all, all, cycle, channels, Interpolation(method), &size);
  };
  EXPECT_EQ(StatusChannelCountError, query(four, 3, 3));
  EXPECT_EQ(StatusInterpolationError, query(four, 1, 3));
  EXPECT_EQ(StatusInterpolationError, query(flat, 1, 5));
  EXPECT_EQ(-1, size);
  // The query takes the coefficients that the warp refuses, and needs no buffer for a volume of
  // one channel.
  EXPECT_EQ(StatusOk, query(four, 1, 5));
  EXPECT_EQ(0, size);
}

// Planes that are needed have to be there, and nothing is written without them.
TEST(VolumePlanes, AreAllThere) {
  // One image of zeros serves as both source planes and as all maps, so each remapped voxel comes
  // from position 0.
  const float image[4] = {};
  float result[4] = {};
  const float* planes[] = {image, image};
  float* results[] = {result, result};
  constexpr VolumeSize size = {2, 2, 2};
  constexpr Cuboid all = {0, 0, 0, 2, 2, 2};
  constexpr double same[] = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0};
  for (Interpolation method : {InterpolationNearest, InterpolationLinear}) {
    const auto remap = [&](const float* const* src, const float* const* map, float* const* dst) {
      return ozrrRemap_32f_C1PV(src, size, 8, all, planes, map, planes, 8, dst, 8, size, method);
    };
    const auto warp = [&](const float* const* src, float* const* dst) {
      return ozrrWarpAffine_32f_C1PV(src, size, 8, all, dst, 8, all, same, method, nullptr);
    };
    const float* missing[] = {image, nullptr};
    float* missingResult[] = {result, nullptr};
    // Set in each round, because the successful calls at the end of the previous one write 0 here.
    // The check for 9 has to come before them for the same reason.
    result[0] = 9;
    EXPECT_EQ(remap(missing, planes, results), StatusNullPointer);
    EXPECT_EQ(remap(planes, missing, results), StatusNullPointer);
    EXPECT_EQ(remap(planes, planes, missingResult), StatusNullPointer);
    EXPECT_EQ(warp(missing, results), StatusNullPointer);
    EXPECT_EQ(warp(planes, missingResult), StatusNullPointer);
    EXPECT_EQ(result[0], 9);
    EXPECT_EQ(remap(planes, planes, results), StatusOk);
    EXPECT_EQ(warp(planes, results), StatusOk);
  }
  // In the volume's first voxel a cubic takes the third plane too, which here lies behind the region.
  const float plane[16] = {}, *two[] = {plane, plane, nullptr, nullptr};
  // The region has two planes, but a cubic at position 0 takes planes 0, 0, 1 and 2, as in Rule,
  // and the third pointer is null.
  constexpr VolumeSize four = {4, 4, 4};
  constexpr Cuboid half = {0, 0, 0, 4, 4, 2};
  EXPECT_EQ(ozrrRemap_32f_C1PV(two, four, 16, half, planes, planes, planes, 8, results, 8, size, InterpolationCubic),
            StatusNullPointer);
  EXPECT_EQ(ozrrWarpAffine_32f_C1PV(two, four, 16, half, results, 8, all, same, InterpolationCubic, nullptr),
            StatusNullPointer);
}

}  // namespace
