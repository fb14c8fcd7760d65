// Volume remaps next to a copy of the destination: a volume turned by 15 degrees about its centre, about one
// axis and then another. Corners that show nothing stay as they are.
#include <cmath>
#include <vector>

#include "bench/ratio.h"

namespace {

constexpr int most = 192;

template <class T> struct Volume {
  std::vector<T> voxels = std::vector<T>(most * most * most);
  Volume() {
    std::mt19937 random(7);
    for (T& v : voxels) v = static_cast<T>(random() % 256);
  }
};

// From the destination to the source and the other way round.
struct Turned {
  double coeffs[12];
  Turned(int side, double degrees) {
    const double angle = degrees * 3.14159265358979 / 180, c = std::cos(angle), s = std::sin(angle);
    const double rows[3][3] = {{c, s, 0}, {-s * c, c * c, s}, {s * s, -s * c, c}};
    const double centre = (side - 1) / 2.0;
    for (int i = 0; i < 3; ++i) {
      double sum = 0;
      for (int k = 0; k < 3; ++k) sum += coeffs[4 * i + k] = rows[i][k];
      coeffs[4 * i + 3] = centre - sum * centre;
    }
  }
};

template <class Work> void ratios(const char* name, size_t voxel, Work work) {
  std::printf("%-32s", name);
  for (int side : {96, most}) {
    const bench::Times least =
        bench::besideCopy(voxel * side * side * side, side == 96 ? 20 : 5, 1, [&] { work(side); });
    std::printf("  %4d^3 %6.2f", side, least.work / least.copy);
  }
  std::printf("\n");
}

template <class T, class Remap> void remapped(const char* name, Remap remap, Interpolation method) {
  const Volume<T> src;
  Volume<T> dst;
  static Volume<float> maps[3];
  int ready = 0;
  ratios(name, sizeof(T), [&](int side) {
    if (side != ready) {
      const Turned turned(side, 15);
      for (int z = 0, i = 0; z < side; ++z)
        for (int y = 0; y < side; ++y)
          for (int x = 0; x < side; ++x, ++i)
            for (int k = 0; k < 3; ++k) {
              const double* c = turned.coeffs + 4 * k;
              maps[k].voxels[i] = static_cast<float>(c[0] * x + c[1] * y + c[2] * z + c[3]);
            }
      ready = side;
    }
    const int step = side * sizeof(T);
    remap(src.voxels.data(), {side, side, side}, step, side * step, {0, 0, 0, side, side, side}, maps[0].voxels.data(),
          maps[1].voxels.data(), maps[2].voxels.data(), side * 4, side * side * 4, dst.voxels.data(), step, side * step,
          {side, side, side}, method);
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
}
