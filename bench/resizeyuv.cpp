// YUV images made smaller, next to a copy of the result.
#include <vector>

#include "bench/ratio.h"

namespace {

// work(src, dst, isNew) makes an image smaller; isNew tells where a specification is due.
template <class Work> void ratio(const char* name, int numerator, int denominator, double bytes, Work work) {
  // `prepared` lives in the lambda and survives between calls. It starts with width 0, so the
  // first call at each size reports a new one. That init is timed, but it burdens a single round,
  // and the least time leaves it out.
  bench::ratio(name, bytes, [=, prepared = RoiSize{}](RoiSize dst) mutable {
    // The benchmark sizes are those of the result; the source is derived from them. At 3:2 a width
    // of 64 gives 96. Clearing the lowest bit keeps sides even, as halved chroma needs.
    const RoiSize src{dst.width * numerator / denominator & ~1, dst.height * numerator / denominator & ~1};
    work(src, dst, dst.width != prepared.width);
    prepared = dst;
  });
}

// At 2:1 the largest 4:2:2 source is 3840 x 2160 x 2 = 16588800 bytes, which fills `from` exactly,
// so a stronger reduction needs more channels here.
const bench::Image<uint8_t> from(8, 0, 255), to(2, 0, 255);  // with room for all planes of twice the size
std::vector<char> spec(1 << 20), buffer(1 << 24);

// resize(srcY, srcYStep, srcUV, ..., dstUVStep, offset, size) works by the specification that init(src, dst) writes.
template <class Init, class Resize>
void yuv420(const char* name, int numerator, int denominator, Init init, Resize resize) {
  // 4:2:0 has one luma byte a pixel and two chroma bytes for every four, hence 1.5.
  ratio(name, numerator, denominator, 1.5, [=](RoiSize src, RoiSize dst, bool isNew) {
    if (isNew && init(src, dst) != StatusOk) std::abort();
    // The UV plane follows Y without a gap: for 64x64 it starts at byte 4096. Its rows are as long
    // as those of Y, with half as many pairs of two bytes.
    resize(from.data(), src.width, from.data() + src.width * src.height, src.width, to.data(), dst.width,
           to.data() + dst.width * dst.height, dst.width, Point{0, 0}, dst);
  });
}

void ycbcr422(const char* name, Interpolation method) {
  // The flag goes unused because this function has no specification to prepare.
  ratio(name, 2, 1, 2, [=](RoiSize src, RoiSize dst, bool) {
    ozriResizeYCbCr422_8u_C2R(from.data(), src, 2 * src.width, {0, 0, src.width, src.height}, to.data(), 2 * dst.width,
                              dst, method, buffer.data());
  });
}

}  // namespace

int main() {
  const auto superInit = [](RoiSize src, RoiSize dst) { return ozriResizeYUV420SuperInit(src, dst, spec.data()); };
  // The pack carries what `yuv420` passes, and the arguments peculiar to the method follow it.
  const auto super = [](auto... all) { ozriResizeYUV420Super_8u_P2R(all..., spec.data(), buffer.data()); };
  yuv420("YUV420 super-sampling 2:1", 2, 1, superInit, super);
  yuv420("YUV420 super-sampling 3:2", 3, 2, superInit, super);
  for (int lobes : {2, 3})
    yuv420(
        lobes == 2 ? "YUV420 Lanczos 2 lobes 2:1" : "YUV420 Lanczos 3 lobes 2:1", 2, 1,
        [=](RoiSize src, RoiSize dst) {
          return ozriResizeYUV420LanczosInit(src, dst, lobes, spec.data(), buffer.data());
        },
        [](auto... all) {
          ozriResizeYUV420Lanczos_8u_P2R(all..., BorderReplicate, nullptr, spec.data(), buffer.data());
        });
  ratio("YUV422 linear 2:1", 2, 1, 2, [](RoiSize src, RoiSize dst, bool isNew) {
    // Later calls at the same size reuse what this wrote to the shared `spec`.
    if (isNew) ozriResizeYUV422LinearInit(src, dst, spec.data());
    ozriResizeYUV422Linear_8u_C2R(from.data(), 2 * src.width, to.data(), 2 * dst.width, {0, 0}, dst, BorderReplicate,
                                  nullptr, spec.data(), buffer.data());
  });
  ycbcr422("YCbCr422 linear 2:1", InterpolationLinear);
  ycbcr422("YCbCr422 cubic 2:1", InterpolationCubic);
  ycbcr422("YCbCr422 Lanczos 2:1", InterpolationLanczos);
}
