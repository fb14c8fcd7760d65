// Images whose rows lie a multiple of 4096 bytes apart are transformed in other ways, for the sake of the cache. Their
// results are those of other images, to the last bit. And none of these ways takes much of the stack.
#include "tests/rig/stack.h"
#include "tests/transform/reference.h"

namespace {

using Transform = Status (*)(const float*, int32_t, float*, int32_t, const void*, void*);
template <auto transform>
Status ofComplex(const float* src, int32_t srcStep, float* dst, int32_t dstStep, const void* spec, void* buffer) {
  return transform(reinterpret_cast<const Complex32f*>(src), srcStep, reinterpret_cast<Complex32f*>(dst), dstStep, spec,
                   buffer);
}

const struct {
  const char* name;
  const Family& family;
  int channels;
  Transform transform;
} forms[] = {{"complex", anyComplex, 2, ofComplex<ozriDFTFwd_CToC_32fc_C1R>},
             {"complex, inverse", anyComplex, 2, ofComplex<ozriDFTInv_CToC_32fc_C1R>},
             {"real C1", anyReal, 1, ozriDFTFwd_RToPack_32f_C1R},
             {"real C3", anyReal, 3, ozriDFTFwd_RToPack_32f_C3R},
             {"real AC4", anyReal, 4, ozriDFTFwd_RToPack_32f_AC4R},
             {"real C1, inverse", anyReal, 1, ozriDFTInv_PackToR_32f_C1R},
             {"real C4, inverse", anyReal, 4, ozriDFTInv_PackToR_32f_C4R},
             {"cosine C1", cosine, 1, ozriDCTFwd_32f_C1R},
             {"cosine C3", cosine, 3, ozriDCTFwd_32f_C3R},
             {"cosine C1, inverse", cosineInverse, 1, ozriDCTInv_32f_C1R},
             {"cosine AC4, inverse", cosineInverse, 4, ozriDCTInv_32f_AC4R}};

TEST(Transforms, RowsFarApart) {
  // So many columns that there are squares of every size, heights with fewer sizes, and long rows, the last of which
  // has no room for others beside it.
  for (RoiSize size : {RoiSize{250, 32}, {251, 36}, {124, 42}, {2000, 9}, {4096, 5}, {4096, 2}, {3202, 1}})
    for (const auto& form : forms) {
      SCOPED_TRACE(testing::Message() << form.name << " " << size.width << "x" << size.height);
      const Prepared prepared(form.family, size);
      const int rowBytes = size.width * form.channels * 4;
      GuardedImage<float> near(size.width, size.height, form.channels, 4);
      GuardedImage<float> far(size.width, size.height, form.channels, 4096 - rowBytes % 4096);
      near.fill(Values<float>(1)), far.fill(Values<float>(1));
      ASSERT_EQ(form.transform(IMAGE(near), IMAGE(near), prepared.spec.data(), prepared.buffer.data()), StatusOk);
      ASSERT_EQ(form.transform(IMAGE(far), IMAGE(far), prepared.spec.data(), prepared.buffer.data()), StatusOk);
      for (int y = 0; y < size.height; ++y)
        ASSERT_EQ(std::memcmp(near.data() + y * near.step / 4, far.data() + y * far.step / 4, rowBytes), 0) << y;
    }
}

#ifndef __SANITIZE_ADDRESS__
// Callers' threads may have no more than twice as much.
TEST(Transforms, TakeLittleStack) {
  // Rows for which the buffer is small, some of them with large radices and prime factors.
  for (RoiSize size : {RoiSize{8, 8}, {1148, 9}, {1280, 9}, {2560, 5}, {601, 9}, {1021, 9}})
    for (const auto& form : forms) {
      SCOPED_TRACE(testing::Message() << form.name << " " << size.width << "x" << size.height);
      const Prepared prepared(form.family, size);
      GuardedImage<float> src(size.width, size.height, form.channels), dst(size.width, size.height, form.channels);
      src.fill(Summable<float>(1));
      const size_t taken =
          stackOf([&] { return form.transform(IMAGE(src), IMAGE(dst), prepared.spec.data(), prepared.buffer.data()); });
      EXPECT_LT(taken, size.width == 8 ? 16000u : 100u << 10);
    }
}
#endif

}  // namespace
