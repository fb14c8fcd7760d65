// Cosine transforms against the matrix that defines them.
#include <gtest/gtest.h>

#include <cmath>
#include <vector>

#include "tests/transform/reference.h"

namespace {

// The orthonormal matrix: coefficient k of sample n.
class Matrix {
 public:
  // The member initializers run before this body, so cosines exists and is empty when the loop
  // fills it. The length must be positive, because the factors divide by it.
  explicit Matrix(int length) : length(length) {
    // The cosine of pi * i / (2 * length) repeats after 4 * length steps, so the table holds one
    // whole period and a larger index can be reduced to its remainder.
    for (int i = 0; i < 4 * length; ++i) cosines.push_back(std::cos(std::acos(-1.0) * i / (2.0 * length)));
  }
  double operator()(int k, int n) const {
    // Row 0 has a smaller factor than the others, which gives all rows the same unit length. For
    // length 8, k = 3 and n = 5 the product is 11 * 3 = 33, and 33 % 32 = 1 picks the cosine of pi
    // / 16.
    return (k ? others : first) * cosines[int64_t(2 * n + 1) * k % (4 * length)];
  }

 private:
  int length;
  // Both factors are computed from the member length, which therefore has to stay declared before
  // them.
  double first = std::sqrt(1.0 / length), others = std::sqrt(2.0 / length);
  std::vector<double> cosines;
};

// The transform is separable, so lines are done first and columns second, with width * height *
// (width + height) products instead of the square of the pixel count. The image is packed line by
// line without gaps.
std::vector<double> transformed(std::vector<double> image, int width, int height) {
  const Matrix across(width), down(height);
  std::vector<double> rows(image.size()), result(image.size());
  for (int u = 0; u < width; ++u)
    for (int x = 0; x < width; ++x) {
      const double factor = across(u, x);
      for (int y = 0; y < height; ++y) rows[size_t(y) * width + u] += factor * image[size_t(y) * width + x];
    }
  // Here rows holds coefficient u of line y, and summing over the lines turns that into
  // coefficient v of column u.
  for (int v = 0; v < height; ++v)
    for (int y = 0; y < height; ++y) {
      const double factor = down(v, y);
      for (int u = 0; u < width; ++u) result[size_t(v) * width + u] += factor * rows[size_t(y) * width + u];
    }
  return result;
}

using Transform = Status (*)(const float*, int32_t, float*, int32_t, const void*, void*);
// channels counts the floats of a pixel in memory and transformed those that carry an image. They
// differ in the AC4 form, where the fourth float has to stay as it was.
struct Form {
  int channels, transformed;
  Transform forward, inverse;
};
const Form forms[] = {{1, 1, ozriDCTFwd_32f_C1R, ozriDCTInv_32f_C1R},
                      {3, 3, ozriDCTFwd_32f_C3R, ozriDCTInv_32f_C3R},
                      {4, 4, ozriDCTFwd_32f_C4R, ozriDCTInv_32f_C4R},
                      {4, 3, ozriDCTFwd_32f_AC4R, ozriDCTInv_32f_AC4R}};

// Every way in which a length is transformed, along both axes.
const RoiSize sizes[] = {{1, 1},   {2, 1},   {1, 3},    {4, 5},    {8, 8},   {8, 9},    {35, 16},  {16, 34},
                         {36, 7},  {37, 10}, {11, 50},  {52, 32},  {64, 64}, {100, 63}, {151, 2},  {2, 151},
                         {302, 9}, {9, 302}, {1024, 3}, {3, 1024}, {640, 4}, {601, 1},  {2048, 1}, {1, 2048}};

TEST(Dct, MatchesTheMatrixAndComesBack) {
  for (RoiSize size : sizes)
    for (const Form& form : forms) {
      SCOPED_TRACE(testing::Message() << size.width << "x" << size.height << " of " << form.transformed << " channels");
      // Each direction has its own spec and work buffer; a spec made for forward is refused by the
      // inverse, as the checks at the end show.
      const Prepared forward(cosine, size), inverse(cosineInverse, size);
      GuardedImage<float> src(size.width, size.height, form.channels, 3),
          dst(size.width, size.height, form.channels, 1), back(size.width, size.height, form.channels);
      src.fill([values = Values<float>(size.width)]() mutable { return values(); });
      // The destination starts with a known value, so that a write to the fourth channel of the
      // AC4 form can be noticed below.
      dst.fill([] { return -7.0f; });
      ASSERT_EQ(form.forward(IMAGE(src), IMAGE(dst), forward.spec.data(), forward.buffer.data()), StatusOk);
      ASSERT_EQ(form.inverse(IMAGE(dst), IMAGE(back), inverse.spec.data(), inverse.buffer.data()), StatusOk);
      GuardedImage<float> inPlace(size.width, size.height, form.channels, 3);
      // Both images are made with the same arguments, so the bytes of src can be taken over as
      // they are. src itself must still be untouched here, because it is also the reference for
      // the way back.
      inPlace.restore(src.bytes());
      ASSERT_EQ(form.forward(IMAGE(inPlace), IMAGE(inPlace), forward.spec.data(), forward.buffer.data()), StatusOk);
      Error error, returned;
      for (int c = 0; c < form.transformed; ++c) {
        std::vector<double> image;
        for (int y = 0; y < size.height; ++y)
          for (int x = 0; x < size.width; ++x) image.push_back(src.get(x, y, c));
        // The reference works on one packed channel at a time, while the images interleave their
        // channels.
        const std::vector<double> expected = transformed(image, size.width, size.height);
        for (int y = 0; y < size.height; ++y)
          for (int x = 0; x < size.width; ++x) {
            const size_t i = size_t(y) * size.width + x;
            error.add(dst.get(x, y, c), expected[i]), returned.add(back.get(x, y, c), image[i]);
            // Working in place has to give equal numbers, not just close ones.
            ASSERT_EQ(inPlace.get(x, y, c), dst.get(x, y, c)) << x << ", " << y;
          }
      }
      EXPECT_LE(error.relative(), 4e-7);
      // The way back carries the rounding of two transforms, hence twice the limit of one.
      EXPECT_LE(returned.relative(), 8e-7);
      if (form.transformed < form.channels) {
        EXPECT_EQ(dst.get(size.width - 1, size.height - 1, 3), -7);
      }
    }
}

// Short lines have results that are fixed to the last bit, and an image of 8x8 those of a block.
TEST(Dct, ShortLinesAndBlocks) {
  const Prepared four(cosine, {4, 1}), block(cosine, {8, 8});
  const float x[] = {1.1f, -2.3f, 3.7f, 0.9f};
  float y[4];
  // The steps are in bytes: four floats take 16.
  ASSERT_EQ(ozriDCTFwd_32f_C1R(x, 16, y, 16, four.spec.data(), four.buffer.data()), StatusOk);
  const float d0 = x[0] - x[3], d1 = x[1] - x[2];
  // The additions are grouped as they are because float sums depend on their order and the
  // comparison is exact. Here it is about (2.0 + 1.4) * 0.5 = 1.7.
  EXPECT_EQ(y[0], ((x[3] + x[0]) + (x[2] + x[1])) * 0.5f);
  // The factors are sqrt(0.5) times the cosines of pi / 8 and 3 * pi / 8. With d0 about 0.2 and d1
  // about -6 this gives roughly 0.131 - 1.624 = -1.493.
  EXPECT_EQ(y[1], 0.6532815f * d0 + 0.27059805f * d1);
  EXPECT_EQ(y[3], 0.27059805f * d0 - 0.6532815f * d1);

  GuardedImage<float> image(8, 8, 1, 5);
  float expected[64];
  image.fill([values = Values<float>(1)]() mutable { return values(); });
  // The pixels are copied out packed before the image is transformed in place and they are lost.
  for (int i = 0; i < 64; ++i) expected[i] = image.get(i % 8, i / 8);
  ozriDCT8x8Fwd_32f_C1I(expected);
  ASSERT_EQ(ozriDCTFwd_32f_C1R(IMAGE(image), IMAGE(image), block.spec.data(), block.buffer.data()), StatusOk);
  for (int i = 0; i < 64; ++i) ASSERT_EQ(image.get(i % 8, i / 8), expected[i]);
}

TEST(Dct, Checks) {
  int32_t spec, init, buffer;
  // Several calls in this test have more than one bad argument, so the status also fixes which
  // check comes first: a null pointer is reported before the empty width.
  EXPECT_EQ(ozriDCTFwdGetSize_32f({0, 1}, nullptr, &init, &buffer), StatusNullPointer);
  EXPECT_EQ(ozriDCTFwdGetSize_32f({0, 1}, &spec, &init, &buffer), StatusSizeError);
  EXPECT_EQ(ozriDCTFwdGetSize_32f({1 << 28, 1}, &spec, &init, &buffer), StatusSizeError);
  // This width passes the limit that 1 << 28 fails, but together with the height the sizes no
  // longer fit.
  EXPECT_EQ(ozriDCTFwdGetSize_32f({1 << 27, 1 << 26}, &spec, &init, &buffer), StatusSizeOverflow);
  ASSERT_EQ(ozriDCTFwdGetSize_32f({8, 8}, &spec, &init, &buffer), StatusOk);
  EXPECT_TRUE(spec == 128 && init == 0 && buffer == 1088);
  ASSERT_EQ(ozriDCTFwdGetSize_32f({16, 16}, &spec, &init, &buffer), StatusOk);
  EXPECT_TRUE(spec == 448 + 128 && init == 0 && buffer == 640 + 64) << spec << " " << buffer;

  const Prepared forward(cosine, {16, 16});
  float image[256] = {};
  char work[1024];
  const void* right = forward.spec.data();
  EXPECT_EQ(ozriDCTFwd_32f_C1R(nullptr, 0, image, 64, nullptr, nullptr), StatusNullPointer);
  // The kind of the spec is looked at before the null source and the zero step.
  EXPECT_EQ(ozriDCTInv_32f_C1R(nullptr, 0, image, 64, right, nullptr), StatusSpecMismatch);
  // The four-channel form reports a missing buffer before the wrong spec; only with a buffer, as
  // in the next call, does the mismatch show.
  EXPECT_EQ(ozriDCTInv_32f_C4R(nullptr, 0, image, 64, right, nullptr), StatusNullPointer);
  EXPECT_EQ(ozriDCTInv_32f_C4R(nullptr, 0, image, 64, right, work), StatusSpecMismatch);
  EXPECT_EQ(ozriDCTFwd_32f_C1R(nullptr, 0, image, 64, right, nullptr), StatusNullPointer);
  // A zero step is reported before the missing buffer, which shows only once the step is right: 16
  // floats are 64 bytes.
  EXPECT_EQ(ozriDCTFwd_32f_C1R(image, 0, image, 64, right, nullptr), StatusStepError);
  EXPECT_EQ(ozriDCTFwd_32f_C1R(image, 64, image, 64, right, nullptr), StatusNullPointer);
  EXPECT_EQ(ozriDCTFwdInit_32f(work, {2048, 1}, nullptr), StatusNullPointer);
}

}  // namespace
