/*
 * Times Fourier and cosine transforms of float images against a copy of the same number of bytes.
 * For each size a prepare function returns a Prepared with the transform's state and working
 * buffer, and time then runs the transform with both. Preparation is not measured.
 */
#include <vector>

#include "bench/ratio.h"

namespace {

// The three sizes are those of the state, of scratch space for init and of the working buffer.
// Scratch is freed when the constructor ends; the other two must live as long as the transform is
// used.
struct Prepared {
  template <class GetSize, class Init> Prepared(GetSize getSize, Init init) {
    int32_t sizes[3];
    getSize(&sizes[0], &sizes[1], &sizes[2]);
    spec.resize(sizes[0]), buffer.resize(sizes[2]);
    std::vector<char> scratch(sizes[1]);
    init(spec.data(), scratch.data());
  }
  std::vector<char> spec, buffer;
};

Prepared complexOf(RoiSize size) {
  // The packs forward three size pointers to the query and two blocks to init, so one constructor
  // serves functions with different leading arguments.
  return {[=](auto... sizes) { ozriDFTGetSize_C_32fc(size, FftNormInvByN, HintNone, sizes...); },
          [=](auto... blocks) { ozriDFTInit_C_32fc(size, FftNormInvByN, HintNone, blocks...); }};
}
Prepared realOf(RoiSize size) {
  return {[=](auto... sizes) { ozriDFTGetSize_R_32f(size, FftNormInvByN, HintNone, sizes...); },
          [=](auto... blocks) { ozriDFTInit_R_32f(size, FftNormInvByN, HintNone, blocks...); }};
}

Prepared cosineOf(RoiSize size) {
  // Init takes the state before the size here, so its lambda names both blocks instead of
  // forwarding a pack.
  return {[=](auto... sizes) { ozriDCTFwdGetSize_32f(size, sizes...); },
          [=](void* spec, void* scratch) { ozriDCTFwdInit_32f(spec, size, scratch); }};
}
Prepared cosineBackOf(RoiSize size) {
  return {[=](auto... sizes) { ozriDCTInvGetSize_32f(size, sizes...); },
          [=](void* spec, void* scratch) { ozriDCTInvInit_32f(spec, size, scratch); }};
}

// Transforms go from one image to another: in place their results would grow out of all bounds.
template <class Prepare, class Transform>
void time(const char* name, int channels, int bytes, Prepare prepare, Transform transform) {
  const bench::Image<float> src(channels), dst(channels);
  if (!bench::begins(name)) return;
  // 601 and 509 are primes, so this size cannot be split into small factors as the others can.
  for (RoiSize size : {RoiSize{64, 64}, {512, 512}, {601, 509}, {640, 480}, {1024, 1024}, {1920, 1080}}) {
    const Prepared prepared = prepare(size);
    const size_t all = size_t(bytes) * size.width * size.height;
    // The count rises for small images: 64x64 complex pixels take 32768 bytes and give 13, while
    // the largest size gives 1.
    const bench::Times least = bench::besideCopy(all, 40, int(1 + 400000 / all), [&] {
      // prepared is const but its buffer is written to. The bytes belong to the vector's heap
      // storage and are not const themselves, so the cast is valid.
      transform(AT(src, size), AT(dst, size), prepared.spec.data(), const_cast<char*>(prepared.buffer.data()));
    });
    std::printf("  %4dx%-4d %5.1f", size.width, size.height, least.work / least.copy);
  }
  std::printf("\n");
}

}  // namespace

int main() {
  // Lets time handle complex images as float images of two channels: each pair of floats is one
  // complex value, and the steps pass through unchanged.
  auto complex = [](auto transform) {
    return [=](const float* src, int32_t srcStep, float* dst, int32_t dstStep, const void* spec, void* buffer) {
      transform(reinterpret_cast<const Complex32f*>(src), srcStep, reinterpret_cast<Complex32f*>(dst), dstStep, spec,
                buffer);
    };
  };
  time("DFT complex", 2, 8, complexOf, complex(ozriDFTFwd_CToC_32fc_C1R));
  time("DFT complex, inverse", 2, 8, complexOf, complex(ozriDFTInv_CToC_32fc_C1R));
  // The spectrum of real input is symmetric, so its packed form needs no more floats than the
  // image and one channel is enough for dst.
  time("DFT real", 1, 4, realOf, ozriDFTFwd_RToPack_32f_C1R);
  time("DFT real, inverse", 1, 4, realOf, ozriDFTInv_PackToR_32f_C1R);
  time("DFT real C3", 3, 12, realOf, ozriDFTFwd_RToPack_32f_C3R);
  time("DCT", 1, 4, cosineOf, ozriDCTFwd_32f_C1R);
  time("DCT, inverse", 1, 4, cosineBackOf, ozriDCTInv_32f_C1R);
}
