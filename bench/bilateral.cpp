#include <vector>

#include "bench/ratio.h"

int main() {
  bench::Image<uint8_t> a(1, 0, 255), b, a3(3, 0, 255), b3(3);
  std::vector<char> buffer(1 << 22), block(20000);
  auto* spec = reinterpret_cast<BilateralBorderSpec*>(block.data());
  for (int radius : {1, 2, 5}) {
    ozriFilterBilateralBorderInit(BilateralGaussian, {1, 1}, radius, DataType8u, 1, NormL1, 900, 9, spec);
    std::printf("radius %d: ", radius);
    bench::ratio("Bilateral 8u C1", 1, [&](RoiSize size) {
      ozriFilterBilateralBorder_8u_C1R(AT(a, size), AT(b, size), size, BorderReplicate, nullptr, spec, buffer.data());
    });
  }
  ozriFilterBilateralBorderInit(BilateralGaussian, {1, 1}, 1, DataType8u, 3, NormL1, 900, 9, spec);
  bench::ratio("Bilateral 8u C3, radius 1", 3, [&](RoiSize size) {
    ozriFilterBilateralBorder_8u_C3R(AT(a3, size), AT(b3, size), size, BorderReplicate, nullptr, spec, buffer.data());
  });
}
