// Volume remaps and warps next to a copy of the destination: volumes enlarged by 1.5, and turned by 15 degrees as well.
// Corners that show nothing then stay as they are.
#include <cmath>
#include <vector>

#include "bench/ratio.h"

namespace {

// Every volume is made for most, so no side may exceed it. Smaller ones are packed into the front
// of the same memory.
constexpr int sides[] = {96, 192}, most = 192;

template <class T> struct Volume {
  std::vector<T> voxels = std::vector<T>(most * most * most);
  // The fixed seed gives the same voxels in each run, and 0 to 255 fits the element types in use.
  Volume() {
    std::mt19937 random(7);
    for (T& v : voxels) v = static_cast<T>(random() % 256);
  }
};

// From a source with two thirds of the destination's side.
struct Map {
  // Three rows of four, the offset last in each: coeffs leads from source to destination, back the
  // other way.
  double coeffs[12] = {}, back[12] = {};
  Map(int side, bool turned) {
    const double angle = turned ? 15 * 3.14159265358979 / 180 : 0, c = std::cos(angle), s = std::sin(angle);
    // A turn in the xy plane followed by one of the same angle in the yz plane. As the transpose
    // of a rotation undoes it, back takes turn[k][i]. With an angle of 0 this is the identity.
    const double turn[3][3] = {{c, s, 0}, {-s * c, c * c, s}, {s * s, -s * c, c}};
    // The centres of the two volumes. For a side of 96 they are 47.5 and 31.5, so the scale is 95
    // / 63, slightly above 1.5, and the first and last voxels of both meet.
    const double to = (side - 1) / 2.0, from = (side * 2 / 3 - 1) / 2.0;
    for (int i = 0; i < 3; ++i) {
      coeffs[4 * i + 3] = to;
      back[4 * i + 3] = from;
      for (int k = 0; k < 3; ++k) {
        coeffs[4 * i + k] = turn[i][k] * to / from;
        back[4 * i + k] = turn[k][i] * from / to;
        // The offset starts at one centre and loses the image of the other, so that centre lands
        // on centre. It needs the coefficient set just above. Merely enlarged, 47.5 - 95 / 63 *
        // 31.5 = 0.
        coeffs[4 * i + 3] -= coeffs[4 * i + k] * from;
        back[4 * i + 3] -= back[4 * i + k] * to;
      }
    }
  }
};

template <class Work> void ratios(const std::string& name, bool turned, size_t voxel, Work work) {
  if (!bench::begins(name + (turned ? ", turned" : ", enlarged"))) return;
  for (int side : sides) {
    const Map map(side, turned);
    const size_t bytes = voxel * side * side * side;
    // work(side, map) does the preparation and returns what is timed, so filling the maps doesn't
    // count.
    const bench::Times least = bench::besideCopy(bytes, side == 96 ? 30 : 8, 1, work(side, map));
    std::printf("  %4d^3 %6.1f", side, least.work / least.copy);
  }
  std::printf("\n");
}

template <class T, class Remap> void remapped(const char* name, Remap remap, Interpolation method) {
  const Volume<T> src;
  Volume<T> dst;
  Volume<float> maps[3];
  for (bool turned : {false, true})
    ratios(name, turned, sizeof(T), [&](int side, const Map& map) {
      // i follows the packed order of the maps, which the steps of side * 4 and side * side * 4
      // below rely on.
      for (int z = 0, i = 0; z < side; ++z)
        for (int y = 0; y < side; ++y)
          for (int x = 0; x < side; ++x, ++i)
            for (int k = 0; k < 3; ++k) {
              const double* c = map.back + 4 * k;
              // Rounding mustn't take the last voxels out of the source.
              const double at = c[0] * x + c[1] * y + c[2] * z + c[3], last = side * 2 / 3 - 1;
              // Only the enlarged case is held to 0 to last, which is 63 for a side of 96. Turned,
              // the corners really do lie outside the source.
              maps[k].voxels[i] = static_cast<float>(turned ? at : std::fmin(std::fmax(at, 0), last));
            }
      // side is a parameter of the outer lambda, which has returned by the time this one runs, so
      // it is copied. The volumes are locals of remapped and live on.
      return [&, side] {
        const int from = side * 2 / 3, step = from * sizeof(T), dstStep = side * sizeof(T);
        remap(src.voxels.data(), {from, from, from}, step, from * step, {0, 0, 0, from, from, from},
              maps[0].voxels.data(), maps[1].voxels.data(), maps[2].voxels.data(), side * 4, side * side * 4,
              dst.voxels.data(), dstStep, side * dstStep, {side, side, side}, method);
      };
    });
}

template <class T, class Warp> void warped(const char* name, Warp warp, Interpolation method) {
  const Volume<T> src;
  Volume<T> dst;
  ratios(name, true, sizeof(T), [&](int side, const Map& map) {
    // map can be held by reference, as it is a local of ratios that lasts until the timing is
    // over.
    return [&, side] {
      const int from = side * 2 / 3, step = from * sizeof(T), dstStep = side * sizeof(T);
      // Takes the map from source to destination, where remapped works with back.
      warp(src.voxels.data(), {from, from, from}, step, from * step, {0, 0, 0, from, from, from}, dst.voxels.data(),
           dstStep, side * dstStep, {0, 0, 0, side, side, side}, map.coeffs, method, nullptr);
    };
  });
}

}  // namespace

int main() {
  remapped<uint8_t>("Remap_8u nearest", ozrrRemap_8u_C1V, InterpolationNearest);
  remapped<uint8_t>("Remap_8u linear", ozrrRemap_8u_C1V, InterpolationLinear);
  remapped<uint16_t>("Remap_16u linear", ozrrRemap_16u_C1V, InterpolationLinear);
  remapped<float>("Remap_32f linear", ozrrRemap_32f_C1V, InterpolationLinear);
  remapped<uint8_t>("Remap_8u cubic", ozrrRemap_8u_C1V, InterpolationCubic);
  remapped<float>("Remap_32f cubic", ozrrRemap_32f_C1V, InterpolationCubic);
  warped<uint8_t>("WarpAffine_8u linear", ozrrWarpAffine_8u_C1V, InterpolationLinear);
  warped<float>("WarpAffine_32f linear", ozrrWarpAffine_32f_C1V, InterpolationLinear);
  warped<float>("WarpAffine_32f cubic", ozrrWarpAffine_32f_C1V, InterpolationCubic);
}
