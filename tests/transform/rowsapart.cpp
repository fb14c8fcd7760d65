// Images whose rows lie a multiple of 4096 bytes apart are transformed in other ways, for the sake of the cache. Their
// results are those of other images, to the last bit.
#include <gtest/gtest.h>

#include <vector>

#include "ozri.h"
#include "tests/rig/guarded.h"

namespace {

struct Family {
  Status (*getSize)(RoiSize, int32_t*, int32_t*, int32_t*);
  Status (*init)(void*, RoiSize, void*);
};
const Family complex = {
    [](RoiSize size, int32_t* spec, int32_t* init, int32_t* buffer) {
      return ozriDFTGetSize_C_32fc(size, FftNormNone, HintNone, spec, init, buffer);
    },
    [](void* spec, RoiSize size, void* init) { return ozriDFTInit_C_32fc(size, FftNormNone, HintNone, spec, init); }};
const Family real = {
    [](RoiSize size, int32_t* spec, int32_t* init, int32_t* buffer) {
      return ozriDFTGetSize_R_32f(size, FftNormNone, HintNone, spec, init, buffer);
    },
    [](void* spec, RoiSize size, void* init) { return ozriDFTInit_R_32f(size, FftNormNone, HintNone, spec, init); }};
const Family cosine = {ozriDCTFwdGetSize_32f, ozriDCTFwdInit_32f},
             cosineBack = {ozriDCTInvGetSize_32f, ozriDCTInvInit_32f};

using Transform = Status (*)(const float*, int32_t, float*, int32_t, const void*, void*);
template <auto transform>
Status ofComplex(const float* src, int32_t srcStep, float* dst, int32_t dstStep, const void* spec, void* buffer) {
  return transform(reinterpret_cast<const Complex32f*>(src), srcStep, reinterpret_cast<Complex32f*>(dst), dstStep, spec,
                   buffer);
}

TEST(Transforms, RowsFarApart) {
  const struct {
    const char* name;
    const Family& family;
    int channels;
    Transform transform;
  } forms[] = {{"complex", complex, 2, ofComplex<ozriDFTFwd_CToC_32fc_C1R>},
               {"complex, inverse", complex, 2, ofComplex<ozriDFTInv_CToC_32fc_C1R>},
               {"real C1", real, 1, ozriDFTFwd_RToPack_32f_C1R},
               {"real C3", real, 3, ozriDFTFwd_RToPack_32f_C3R},
               {"real AC4", real, 4, ozriDFTFwd_RToPack_32f_AC4R},
               {"real C1, inverse", real, 1, ozriDFTInv_PackToR_32f_C1R},
               {"real C4, inverse", real, 4, ozriDFTInv_PackToR_32f_C4R},
               {"cosine C1", cosine, 1, ozriDCTFwd_32f_C1R},
               {"cosine C3", cosine, 3, ozriDCTFwd_32f_C3R},
               {"cosine C1, inverse", cosineBack, 1, ozriDCTInv_32f_C1R},
               {"cosine AC4, inverse", cosineBack, 4, ozriDCTInv_32f_AC4R}};
  // So many columns that there are squares of every size, heights with fewer sizes, and long rows.
  for (RoiSize size : {RoiSize{250, 32}, {251, 36}, {124, 42}, {2000, 9}, {4096, 5}, {4096, 2}})
    for (const auto& form : forms) {
      SCOPED_TRACE(testing::Message() << form.name << " " << size.width << "x" << size.height);
      int32_t specSize, initSize, bufferSize;
      ASSERT_EQ(form.family.getSize(size, &specSize, &initSize, &bufferSize), StatusOk);
      const GuardedBlock spec(specSize), init(initSize), buffer(bufferSize);
      ASSERT_EQ(form.family.init(spec.data(), size, init.data()), StatusOk);

      const int rowBytes = size.width * form.channels * 4;
      GuardedImage<float> near(size.width, size.height, form.channels, 4);
      GuardedImage<float> far(size.width, size.height, form.channels, 4096 - rowBytes % 4096);
      near.fill(Values<float>(1)), far.fill(Values<float>(1));
      ASSERT_EQ(form.transform(IMAGE(near), IMAGE(near), spec.data(), buffer.data()), StatusOk);
      ASSERT_EQ(form.transform(IMAGE(far), IMAGE(far), spec.data(), buffer.data()), StatusOk);
      for (int y = 0; y < size.height; ++y)
        ASSERT_EQ(std::memcmp(near.data() + y * near.step / 4, far.data() + y * far.step / 4, rowBytes), 0) << y;
    }
}

}  // namespace
