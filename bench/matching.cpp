// Templates matched by their correlation coefficient, next to a copy of the results.
#include <vector>

#include "bench/ratio.h"

int main() {
  for (int side : {16, 64}) {
    const RoiSize tplSize = {side, side}, largest = bench::sizes[2];
    constexpr int32_t algType = AlgShapeValid | AlgNormCoefficient;
    int32_t bytes;
    ozriCrossCorrNormGetBufferSize(largest, tplSize, algType, &bytes);
    std::vector<uint8_t> buffer(bytes);
    bench::Image<uint8_t> src;
    bench::Image<float> dst;
    bench::ratio(side == 16 ? "8u, template 16x16" : "8u, template 64x64", 4, [&](RoiSize size) {
      ozriCrossCorrNorm_8u32f_C1R(AT(src, size), size, AT(src, size), tplSize, AT(dst, size), algType, buffer.data());
    });
  }
}
