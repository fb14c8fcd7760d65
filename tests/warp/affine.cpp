// Affine warps: every type, layout and border against the plain rule, whole and in tiles.
#include "ozri.h"
#include "tests/warp/reference.h"

using namespace warps;

namespace {

constexpr BorderType borders[] = {BorderReplicate,
                                  BorderConstant,
                                  BorderTransparent,
                                  BorderInMemory,
                                  BorderInMemory | BorderReplicate,
                                  BorderInMemory | BorderConstant,
                                  BorderInMemory | BorderTransparent};

// Positions along the first ones are exact.
const Map maps[] = {
    affine(0.5, 0, 3, 0.25, 1, -2),   affine(-1, 0, 18, 0, 0.5, 0),
    affine(0, 1, -1.5, -0.75, 0, 14), affine(0.25, 0, -1, 0, 0.25, 1.5),
    affine(2, 0, -3, 0, 1.5, 0.5),    affine(1, 0, 0.5, 0, 1, 0),
    turned(15, 1, {14, 9}, {9.5, 7}), turned(-100, 0.6, {20, 9}, {9, 6.3}),
    turned(33, 3.7, {9, 12}, {0, 1}), affine(0x1p-7, 0x1p-6, 4, -0x1p-5, 0x1p-3, 4),
    affine(40, 1, -300, 3, 50, -200), affine(1, 0, 2, 0, 1, -3),
};

template <class T> constexpr DataType typeOf = DataType8u;
template <> constexpr DataType typeOf<uint16_t> = DataType16u;
template <> constexpr DataType typeOf<int16_t> = DataType16s;
template <> constexpr DataType typeOf<float> = DataType32f;
template <> constexpr DataType typeOf<double> = DataType64f;

constexpr double colours[] = {20, 50, 80, 110};

template <class T>
Status initialise(const Method& method, const Case<T>& c, const GuardedBlock& spec, const GuardedBlock& buffer) {
  const RoiSize dst{c.dst.width, c.dst.height};
  const int channels = c.dst.channels;
  const auto init = method.interpolation == InterpolationNearest ? ozriWarpAffineNearestInit : ozriWarpAffineLinearInit;
  if (method.interpolation == InterpolationCubicBC)
    return ozriWarpAffineCubicInit(c.size, dst, typeOf<T>, c.map.c, WarpDirectionBackward, channels, 0, 0.5,
                                   c.border.type, colours, 0, spec.data(), buffer.data());
  return init(c.size, dst, typeOf<T>, c.map.c, WarpDirectionBackward, channels, c.border.type, colours, 0, spec.data());
}

template <class T>
void check(const Method& method, int channels, typename Case<T>::Warp warp, double tolerance, RoiSize src, RoiSize dst,
           RoiSize tile, const Map& map, BorderType border) {
  Case<T> c(src, dst, channels, map, {border});
  int32_t specSize, bufSize;
  const Status sized = ozriWarpAffineGetSize(src, dst, typeOf<T>, map.c, method.interpolation, WarpDirectionBackward,
                                             border, &specSize, &bufSize);
  const GuardedBlock spec(specSize), buffer(bufSize);
  const Status status = initialise(method, c, spec, buffer);
  // With a side in memory, the query looks at other regions.
  ASSERT_TRUE(status == sized || (border & 0xF0)) << status << " " << sized;
  if (status == StatusOk) c.check(method, warp, spec.data(), tile, tolerance);
}

template <class T> void checkAll(const Method& method, int channels, typename Case<T>::Warp warp, double tolerance) {
  const RoiSize src{19, 15}, dst{39, 21};
  for (const Map& map : maps)
    for (BorderType border : borders)
      for (RoiSize tile : {dst, RoiSize{7, 5}}) {
        check<T>(method, channels, warp, tolerance, src, dst, tile, map, border);
        if (testing::Test::HasFailure()) return;
      }
  // Large enough for the roads that maps take which keep the axes.
  for (const Map& map : {affine(0.5, 0, -7, 0, -0.75, 41), affine(-1.25, 0, 50, 0, 1, 0.25)})
    for (BorderType border : borders)
      check<T>(method, channels, warp, tolerance, {47, 43}, {60, 59}, {60, 59}, map, border);
}

}  // namespace

#define ALL_FORMS(name, method)                        \
  checkAll<uint8_t>(method, 1, name##_8u_C1R, 1e-4);   \
  checkAll<uint8_t>(method, 3, name##_8u_C3R, 1e-4);   \
  checkAll<uint8_t>(method, 4, name##_8u_C4R, 1e-4);   \
  checkAll<uint16_t>(method, 1, name##_16u_C1R, 1e-4); \
  checkAll<uint16_t>(method, 3, name##_16u_C3R, 1e-4); \
  checkAll<uint16_t>(method, 4, name##_16u_C4R, 1e-4); \
  checkAll<int16_t>(method, 1, name##_16s_C1R, 1e-4);  \
  checkAll<int16_t>(method, 3, name##_16s_C3R, 1e-4);  \
  checkAll<int16_t>(method, 4, name##_16s_C4R, 1e-4);  \
  checkAll<float>(method, 1, name##_32f_C1R, 1e-5);    \
  checkAll<float>(method, 3, name##_32f_C3R, 1e-5);    \
  checkAll<float>(method, 4, name##_32f_C4R, 1e-5);    \
  checkAll<double>(method, 1, name##_64f_C1R, 1e-12);  \
  checkAll<double>(method, 3, name##_64f_C3R, 1e-12);  \
  checkAll<double>(method, 4, name##_64f_C4R, 1e-12);

TEST(WarpAffine, Nearest){ALL_FORMS(ozriWarpAffineNearest, nearest)} TEST(WarpAffine, Linear){
    ALL_FORMS(ozriWarpAffineLinear, linear)} TEST(WarpAffine, Cubic){ALL_FORMS(ozriWarpAffineCubic, cubic)}

// Any sides may be in memory, and nothing is read beyond them, however small the source.
TEST(WarpAffine, SidesInMemory) {
  for (int sides = 0x10; sides < 0xF0; sides += 0x10)
    for (BorderType base : {BorderReplicate, BorderConstant, BorderTransparent})
      for (RoiSize src : {RoiSize{2, 3}, RoiSize{5, 4}, RoiSize{17, 12}})
        for (const Map& map : maps) {
          const BorderType border = base | static_cast<BorderType>(sides);
          const RoiSize dst{24, 19};
          check<uint8_t>(nearest, 1, ozriWarpAffineNearest_8u_C1R, 1e-4, src, dst, dst, map, border);
          check<float>(linear, 3, ozriWarpAffineLinear_32f_C3R, 1e-4, src, dst, dst, map, border);
          check<uint8_t>(cubic, 1, ozriWarpAffineCubic_8u_C1R, 1e-4, src, dst, dst, map, border);
          check<float>(cubic, 1, ozriWarpAffineCubic_32f_C1R, 1e-4, src, dst, dst, map, border);
          if (HasFailure()) return;
        }
}
