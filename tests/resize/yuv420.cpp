// Every plane of a YUV420 image comes out like an image of one channel.
#include "tests/resize/tiles.h"

namespace {

using Init = Status (*)(RoiSize src, RoiSize dst, void* spec, void* buffer);
// What differs between the methods: how the specifications of the whole image and of a single
// plane are made, and, by `bordered`, which resize function is called and whether it takes a
// border.
struct Method {
  Interpolation interpolation;
  Init yuv, plane;
  bool bordered;
};

const Method super{
    InterpolationSuper,
    [](RoiSize src, RoiSize dst, void* spec, void*) { return ozriResizeYUV420SuperInit(src, dst, spec); },
    [](RoiSize src, RoiSize dst, void* spec, void*) { return ozriResizeSuperInit_8u(src, dst, spec); }, false};
// The lobes are a template argument because Init is a plain function pointer, to which a lambda
// with captures doesn't convert.
template <int lobes>
const Method lanczos{InterpolationLanczos,
                     [](RoiSize src, RoiSize dst, void* spec, void* buffer) {
                       return ozriResizeYUV420LanczosInit(src, dst, lobes, spec, buffer);
                     },
                     [](RoiSize src, RoiSize dst, void* spec, void* buffer) {
                       return ozriResizeLanczosInit_8u(src, dst, lobes, spec, buffer);
                     },
                     true};

// Channel `channel` of a source, resized on its own.
GuardedImage<uint8_t> plane(const Method& method, const Source<uint8_t>& src, int channel, BorderType border, int reach,
                            RoiSize dstSize) {
  // The copy takes along the pixels around the image if the border says that they are in memory.
  // One reach, the caller's left one, is used for all four sides.
  const int side = border == BorderInMemory ? reach : 0;
  GuardedImage<uint8_t> single(src.size.width + 2 * side, src.size.height + 2 * side),
      dst(dstSize.width, dstSize.height);
  for (int y = 0; y < single.height; ++y)
    for (int x = 0; x < single.width; ++x) single.set(x, y, 0, src.get(x - side, y - side, channel));
  int32_t specSize, initSize, bufferSize;
  EXPECT_EQ(ozriResizeGetSize_8u(src.size, dstSize, method.interpolation, 0, &specSize, &initSize), StatusOk);
  const GuardedBlock spec(specSize), init(initSize);
  EXPECT_EQ(method.plane(src.size, dstSize, spec.data(), init.data()), StatusOk);
  EXPECT_EQ(ozriResizeGetBufferSize_8u(spec.data(), dstSize, 1, &bufferSize), StatusOk);
  const GuardedBlock buffer(bufferSize);
  // Skips `side` rows and `side` pixels of one byte each, to the first pixel of the image proper.
  const uint8_t* first = single.data() + side * single.step + side;
  if (method.bordered)
    EXPECT_EQ(ozriResizeLanczos_8u_C1R(first, single.step, IMAGE(dst), {0, 0}, dstSize, border, nullptr, spec.data(),
                                       buffer.data()),
              StatusOk);
  else
    EXPECT_EQ(ozriResizeSuper_8u_C1R(first, single.step, IMAGE(dst), {0, 0}, dstSize, spec.data(), buffer.data()),
              StatusOk);
  return dst;
}

// Where both images are said to have `more` columns and rows, those don't count.
void check(const Method& method, RoiSize srcSize, RoiSize dstSize, RoiSize tile, BorderType border, int more = 0) {
  // The sizes passed on grow by `more`, but the images below don't, so using the additional column
  // or row would leave their pixels.
  const RoiSize src{srcSize.width + more, srcSize.height + more}, dst{dstSize.width + more, dstSize.height + more};
  const Status cut = more ? StatusWarnSizeAdjusted : StatusOk;
  int32_t specSize, initSize;
  ASSERT_EQ(
      roundingAnyhow([&] { return ozriResizeYUV420GetSize(src, dst, method.interpolation, 0, &specSize, &initSize); }),
      cut);
  const GuardedBlock spec(specSize), init(initSize);
  ASSERT_EQ(roundingAnyhow([&] { return method.yuv(src, dst, spec.data(), init.data()); }), cut);
  // The reach is read from the specification, so this has to follow the initialisation and come
  // before the sources, which are built with it.
  BorderSize reach;
  ASSERT_EQ(ozriResizeYUV420GetBorderSize(spec.data(), &reach), StatusOk);
  const GuardedBlock::Side guard = tile.width % 3 ? GuardedBlock::Behind : GuardedBlock::Before;
  const RoiSize srcHalf{srcSize.width / 2, srcSize.height / 2}, dstHalf{dstSize.width / 2, dstSize.height / 2};
  const Source<uint8_t> y(srcSize, 1, border, reach, guard), uv(srcHalf, 2, border, reach, guard);
  GuardedImage<uint8_t> dstY(dstSize.width, dstSize.height, 1, 0, guard),
      dstUV(dstHalf.width, dstHalf.height, 2, 0, guard);
  // A failing ASSERT leaves just this lambda, so the other tiles still run.
  const auto resize = [&](Rect t) {
    const Point at{t.x, t.y};
    const RoiSize size{t.width, t.height};
    Point from;
    uint32_t bytes;
    ASSERT_EQ(roundingAnyhow([&] { return ozriResizeYUV420GetSrcOffset(spec.data(), at, &from); }), StatusOk);
    ASSERT_EQ(ozriResizeYUV420GetBufferSize(spec.data(), size, &bytes), StatusOk);
    const GuardedBlock buffer(bytes);
    const uint8_t *lumaFrom = y.pixel(from), *chromaFrom = uv.pixel({from.x / 2, from.y / 2});
    // Chroma has half the rows but the same byte offset, as t.x / 2 pixels of 2 bytes are t.x
    // bytes. A tile at {6, 4} begins at luma row 4, byte 6, and chroma row 2, byte 6. This holds
    // for even offsets, so tile sizes passed to `check` must be even.
    uint8_t *luma = dstY.data() + t.y * dstY.step + t.x, *chroma = dstUV.data() + t.y / 2 * dstUV.step + t.x;
    const auto call = [&] {
      return method.bordered
                 ? ozriResizeYUV420Lanczos_8u_P2R(lumaFrom, y.step(), chromaFrom, uv.step(), luma, dstY.step, chroma,
                                                  dstUV.step, at, size, border, nullptr, spec.data(), buffer.data())
                 : ozriResizeYUV420Super_8u_P2R(lumaFrom, y.step(), chromaFrom, uv.step(), luma, dstY.step, chroma,
                                                dstUV.step, at, size, spec.data(), buffer.data());
    };
    ASSERT_EQ(inAnotherModeToo(call, dstY, dstUV), StatusOk);
  };
  forTiles(dstSize, tile, resize);
  // Keeps the tiled result before the whole image is written over it. Tiles and whole must agree
  // exactly, while the comparison with single planes below allows a difference of one.
  const auto luma = dstY.bytes(), chroma = dstUV.bytes();
  resize({0, 0, dstSize.width, dstSize.height});
  EXPECT_TRUE(dstY.bytes() == luma && dstUV.bytes() == chroma) << "tiles differ from the whole";
  const auto expect = [&](const GuardedImage<uint8_t>& dst, const Source<uint8_t>& src, int channel) {
    const auto wanted = plane(method, src, channel, border, reach.borderLeft, {dst.width, dst.height});
    for (int j = 0; j < dst.height; ++j)
      for (int i = 0; i < dst.width; ++i)
        ASSERT_NEAR(dst.get(i, j, channel), wanted.get(i, j), 1)  // sums may be added up in another order
            << i << ", " << j << ", channel " << channel << ", " << srcSize.width << " to " << dstSize.width;
  };
  expect(dstY, y, 0), expect(dstUV, uv, 0), expect(dstUV, uv, 1);
}

TEST(ResizeYUV420, TreatsEachPlaneAsAnImage) {
  for (RoiSize tile : {RoiSize{200, 200}, {6, 4}, {22, 2}}) {
    // Super-sampling can't enlarge, so no size here exceeds 40x24. The last two keep the height or
    // the width, which leaves one direction unresized.
    for (RoiSize dst : {RoiSize{40, 24}, {20, 12}, {30, 16}, {8, 22}, {16, 6}, {2, 4}, {12, 24}, {40, 10}})
      check(super, {40, 24}, dst, tile, BorderReplicate);
    for (BorderType border : {BorderReplicate, BorderInMemory})
      for (RoiSize dst : {RoiSize{26, 24}, {26, 60}, {60, 8}, {2, 2}}) {
        check(lanczos<2>, {26, 24}, dst, tile, border);
        check(lanczos<3>, {26, 24}, dst, tile, border);
      }
  }
  // A single tile, 49 times as wide as the source.
  check(lanczos<2>, {8, 8}, {392, 30}, {392, 30}, BorderReplicate);
  // Passed as 27x25 to 35x21, this has to act like 26x24 to 34x20 and warn.
  check(lanczos<3>, {26, 24}, {34, 20}, {12, 8}, BorderReplicate, 1);
  check(super, {40, 24}, {26, 14}, {12, 8}, BorderReplicate, 1);
}

TEST(ResizeYUV420, TellsWhichPartATileNeeds) {
  struct Case {
    RoiSize src, dst;
    Rect tile, needed;
  };
  // These blocks are simply taken large, and each case initialises them anew.
  const GuardedBlock spec(1 << 16), init(1 << 16);
  // The expected numbers come out when the region is worked out in chroma pixels, rounded down and
  // doubled. In the second case column 2 is chroma column 1, which begins at 1.5, so at 1, and
  // ends at 3: two columns from 1 on, doubled to 4 from 2 on. In the last case a chroma pixel
  // covers 0 to 0.25, which still needs one source pixel, so 2. What the lobes reach beyond the
  // region is not included.
  for (const Case& c : {Case{{40, 40}, {20, 20}, {10, 6, 4, 4}, {20, 12, 8, 8}},
                        {{30, 30}, {20, 20}, {2, 0, 2, 2}, {2, 0, 4, 2}},
                        {{100, 100}, {200, 200}, {4, 4, 4, 4}, {2, 2, 2, 2}},
                        {{100, 100}, {400, 400}, {0, 0, 2, 2}, {0, 0, 2, 2}}}) {
    Point from;
    RoiSize size;
    ASSERT_EQ(ozriResizeYUV420LanczosInit(c.src, c.dst, 3, spec.data(), init.data()), StatusOk);
    ASSERT_EQ(ozriResizeYUV420GetSrcRoi(spec.data(), {c.tile.x, c.tile.y}, {c.tile.width, c.tile.height}, &from, &size),
              StatusOk);
    EXPECT_TRUE(from.x == c.needed.x && from.y == c.needed.y && size.width == c.needed.width &&
                size.height == c.needed.height)
        << from.x << ", " << from.y << ", " << size.width << ", " << size.height;
  }
}

TEST(ResizeYUV420, ChecksInItsOrder) {
  const GuardedBlock spec(1 << 14), init(1 << 14), other(1 << 14);
  int32_t a, b;
  const RoiSize ten{10, 10}, odd{11, 10}, none{0, 10}, twelve{12, 12};
  const auto size = [&](RoiSize src, RoiSize dst, int method, int antialiasing) {
    return ozriResizeYUV420GetSize(src, dst, Interpolation(method), antialiasing, &a, &b);
  };
  // An empty size goes before a negative one and before the unknown method 99; a width of 1 goes
  // before the method, too.
  EXPECT_EQ(size(none, {-1, 4}, 99, 0), StatusWarnNoOperation);
  EXPECT_EQ(size(ten, {1, 4}, 99, 0), StatusSizeError);
  EXPECT_EQ(size(ten, ten, 99, 0), StatusInterpolationError);
  EXPECT_EQ(size(ten, ten, InterpolationCubicBC, 0), StatusNotSupported);
  EXPECT_EQ(size({4, 4}, ten, InterpolationLanczos, 1), StatusNotSupported);
  EXPECT_EQ(size(ten, twelve, InterpolationSuper, 0), StatusSizeError);
  // The warning about an odd size wins over the one about antialiasing, which the next line gets
  // with even sizes.
  EXPECT_EQ(size(odd, ten, InterpolationSuper, 1), StatusWarnSizeAdjusted);
  EXPECT_EQ(size(ten, ten, InterpolationSuper, 1), StatusWarnAntialiasIgnored);
  EXPECT_EQ(ozriResizeYUV420LanczosInit(none, ten, 4, spec.data(), nullptr), StatusNullPointer);
  EXPECT_EQ(ozriResizeYUV420LanczosInit(ten, ten, 4, spec.data(), init.data()), StatusNotSupported);
  // Chroma is 5x5 here and 6x6 in the next line, and 3 lobes need 6 source pixels in a direction,
  // as the checks of ozriResizeLanczosInit_L show.
  EXPECT_EQ(ozriResizeYUV420LanczosInit(ten, ten, 3, spec.data(), init.data()), StatusSizeError);
  EXPECT_EQ(ozriResizeYUV420LanczosInit(twelve, ten, 3, spec.data(), init.data()), StatusOk);
  EXPECT_EQ(ozriResizeYUV420SuperInit(twelve, ten, other.data()), StatusOk);

  // One block serves as images, border value and buffer at once. That works because the calls
  // through `resize` below are expected to be refused or to have nothing to do.
  uint8_t image[144] = {};
  const auto resize = [&](Point at, RoiSize size, int border, const GuardedBlock& spec) {
    return ozriResizeYUV420Lanczos_8u_P2R(image, 12, image, 12, image, 12, image, 12, at, size, BorderType(border),
                                          image, spec.data(), image);
  };
  // The order is empty tile, size below 2, specification of another method, offset out of range,
  // odd offset and, last, the border, which ozriResizeLinear_16s_C1R checks first.
  EXPECT_EQ(resize({-1, 0}, {0, 3}, 3, other), StatusWarnNoOperation);
  EXPECT_EQ(resize({-1, 0}, {1, 3}, 3, other), StatusSizeError);
  EXPECT_EQ(resize({-1, 0}, ten, 3, other), StatusSpecMismatch);
  EXPECT_EQ(resize({10, 1}, ten, 3, spec), StatusOffsetOutOfRange);
  EXPECT_EQ(resize({2, 1}, ten, 3, spec), StatusEvenSizeError);
  for (int border : {3, 6, 0x11, 0x101}) EXPECT_EQ(resize({2, 2}, ten, border, spec), StatusBorderError);

  // What an odd tile has too much stays as it was.
  std::vector<uint8_t> luma(9, 1), chroma(9, 1), buffer(1 << 10);
  EXPECT_EQ(ozriResizeYUV420Lanczos_8u_P2R(image, 12, image, 12, luma.data(), 3, chroma.data(), 3, {0, 0}, {3, 3},
                                           BorderReplicate, nullptr, spec.data(), buffer.data()),
            StatusWarnSizeAdjusted);
  // The 3x3 tile is cut to 2x2, so two luma rows of two bytes become 0. For chroma that is a
  // single pixel, two bytes in one row.
  EXPECT_EQ(luma, (std::vector<uint8_t>{0, 0, 1, 0, 0, 1, 1, 1, 1}));
  EXPECT_EQ(chroma, (std::vector<uint8_t>{0, 0, 1, 1, 1, 1, 1, 1, 1}));
}

}  // namespace
