// Volumes enlarged by 1.5 along each axis, next to a copy of the result.
#include <vector>

#include "bench/ratio.h"

namespace {

// Measures one method at two sizes. The volumes and the scratch buffer are made before the timing,
// so only resize counts.
template <class T, class Resize> void ratio(const char* name, Interpolation method, Resize resize) {
  if (!bench::begins(name)) return;
  for (int side : {96, 192}) {
    // Both sides divide by 3, so from is exactly 64 or 128, and the factor 1.5 leads back to 96 or
    // 192.
    const int from = side * 2 / 3, step = static_cast<int>(sizeof(T));
    std::vector<T> src(size_t(from) * from * from), dst(size_t(side) * side * side);
    for (size_t i = 0; i < src.size(); ++i) src[i] = static_cast<T>(i * 2654435761u >> 8 & 127);
    const Cuboid small{0, 0, 0, from, from, from}, large{0, 0, 0, side, side, side};
    int32_t bytes;
    // The size depends on the cuboids and the method, so it is asked for anew on each round.
    ozrrResizeGetBufSize(small, large, 1, method, &bytes);
    std::vector<char> buffer(bytes);
    // The copy is as large as dst, not src: 96^3 elements rather than 64^3.
    const bench::Times least = bench::besideCopy(dst.size() * sizeof(T), side == 96 ? 100 : 40, 1, [&] {
      resize(src.data(), {from, from, from}, from * step, from * from * step, small, dst.data(), side * step,
             side * side * step, large, 1.5, 1.5, 1.5, 0, 0, 0, method, buffer.data());
    });
    std::printf("  %3d^3 %6.2f", side, least.work / least.copy);
  }
  std::printf("\n");
}

}  // namespace

int main() {
  ratio<uint8_t>("nearest 8u", InterpolationNearest, ozrrResize_8u_C1V);
  ratio<uint8_t>("linear 8u", InterpolationLinear, ozrrResize_8u_C1V);
  ratio<uint16_t>("linear 16u", InterpolationLinear, ozrrResize_16u_C1V);
  ratio<float>("linear 32f", InterpolationLinear, ozrrResize_32f_C1V);
  ratio<uint8_t>("cubic 8u", InterpolationCubicBC, ozrrResize_8u_C1V);
  ratio<uint16_t>("cubic 16u", InterpolationCubicBC, ozrrResize_16u_C1V);
  ratio<float>("cubic 32f", InterpolationCubicBC, ozrrResize_32f_C1V);
}
