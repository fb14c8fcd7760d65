// Nearest neighbour: whole source pixels copied, whatever their elements mean.
#include "core/simd.h"
#include "ozri/resize.h"
#include "resize/call.h"

namespace ozri {
namespace {

Status check(RoiSize src, RoiSize dst, const void* block) { return firstError({pointers(block), bothSizes(src, dst)}); }

Status writeSpec(RoiSize src, RoiSize dst, ResizeSpec::Identifier identifier, void* block) {
  ResizeSpecWriter writer(
      block,
      {identifier, DataType32f, InterpolationNearest, 0, {src.width, dst.width, 0}, {src.height, dst.height, 0}});
  for (ResizeAxis* axis : {&writer.spec->axisY, &writer.spec->axisX}) {
    int32_t* index = writer.table<int32_t>(axis->indexTable, axis->dstSize);
    const double ratio = static_cast<double>(axis->srcSize) / axis->dstSize;
    // A centre right between two pixels takes the lower one.
    for (int32_t i = 0; i < axis->dstSize; ++i) index[i] = static_cast<int32_t>((i + 0.5) * ratio - 0.0000000001);
  }
  return StatusOk;
}

template <int bytes>
void copyRow(const Pixel<char, bytes>* src, Pixel<char, bytes>* dst, Range x, const int32_t* columns) {
  for (int i = x.begin; i < x.end; ++i) dst[i] = src[columns[i]];
}

// Single bytes: eight at a time, where sixteen of the source hold them all.
void copyRow(const Pixel<char, 1>* src, Pixel<char, 1>* dst, Range x, const int32_t* columns) {
  int i = x.begin;
  for (; i + 8 <= x.end && columns[i + 7] - columns[i] < 16 && columns[i] + 15 <= columns[x.end - 1]; i += 8) {
    const Vec<int32_t> first = splat(columns[i]);
    const Vec<int16_t> offsets =
        narrow<int16_t>({hn::Sub(load(columns + i), first), hn::Sub(load(columns + i + 4), first)});
    const __m128i source = _mm_loadu_si128(reinterpret_cast<const __m128i*>(src + columns[i]));
    const __m128i eight = _mm_shuffle_epi8(source, narrow<uint8_t>({offsets, offsets}).raw);
    _mm_storel_epi64(reinterpret_cast<__m128i*>(dst + i), eight);
  }
  copyRow<1>(src, dst, {i, x.end}, columns);
}

template <int bytes>
void copyPixels(const char* src, int32_t srcStep, char* dst, int32_t dstStep, Range x, Range y, const int32_t* columns,
                const int32_t* rows) {
  const Image from(reinterpret_cast<const Pixel<char, bytes>*>(src), srcStep);
  const Image to(reinterpret_cast<Pixel<char, bytes>*>(dst), dstStep);
  for (int j = y.begin; j < y.end; ++j) {
    auto* row = to.row(j);
    if (j > y.begin && rows[j] == rows[j - 1]) {
      std::memcpy(row + x.begin, to.row(j - 1) + x.begin, x.length() * bytes);
    } else {
      copyRow(from.row(rows[j]), row, x, columns);
    }
  }
}

template <int channels, class T> Status nearest(const ResizeCall<T>& call) {
  if (Status s = check(call, InterpolationNearest)) return s;
  const ResizeSpec& spec = call.spec();
  const Tile<T> tile = ozri::tile(call, channels);
  copyPixels<channels * sizeof(T)>(reinterpret_cast<const char*>(tile.src.first), call.srcStep,
                                   reinterpret_cast<char*>(tile.dst.first), call.dstStep, tile.x, tile.y,
                                   spec.table<int32_t>(spec.axisX.indexTable),
                                   spec.table<int32_t>(spec.axisY.indexTable));
  return sizeAdjusted(spec, call.dstSize);
}

}  // namespace
}  // namespace ozri

using namespace ozri;

extern "C" Status ozriResizeNearestInit_8u(RoiSize srcSize, RoiSize dstSize, void* spec) {
  if (Status s = check(srcSize, dstSize, spec)) return s;
  return writeSpec(srcSize, dstSize, ResizeSpec::Plain, spec);
}
OZRI_ALIAS(ozriResizeNearestInit_16u, ozriResizeNearestInit_8u)
OZRI_ALIAS(ozriResizeNearestInit_16s, ozriResizeNearestInit_8u)
OZRI_ALIAS(ozriResizeNearestInit_32f, ozriResizeNearestInit_8u)

extern "C" Status ozriResizeNearestInit_L(RoiSize srcSize, RoiSize dstSize, DataType dataType, void* spec) {
  if (Status s = firstError({check(srcSize, dstSize, spec), imageType(dataType), wideSizes(srcSize, dstSize)}))
    return s;
  return writeSpec(srcSize, dstSize, ResizeSpec::Wide, spec);
}

OZRI_RESIZE_WITHIN(ozriResizeNearest_8u_C1, uint8_t, nearest<1>)
OZRI_RESIZE_WITHIN(ozriResizeNearest_8u_C3, uint8_t, nearest<3>)
OZRI_RESIZE_WITHIN(ozriResizeNearest_8u_C4, uint8_t, nearest<4>)
OZRI_RESIZE_WITHIN(ozriResizeNearest_16u_C1, uint16_t, nearest<1>)
OZRI_RESIZE_WITHIN(ozriResizeNearest_16u_C3, uint16_t, nearest<3>)
OZRI_RESIZE_WITHIN(ozriResizeNearest_16u_C4, uint16_t, nearest<4>)
OZRI_RESIZE_WITHIN(ozriResizeNearest_16s_C1, int16_t, nearest<1>)
OZRI_RESIZE_WITHIN(ozriResizeNearest_16s_C3, int16_t, nearest<3>)
OZRI_RESIZE_WITHIN(ozriResizeNearest_16s_C4, int16_t, nearest<4>)
OZRI_RESIZE_WITHIN(ozriResizeNearest_32f_C1, float, nearest<1>)
OZRI_RESIZE_WITHIN(ozriResizeNearest_32f_C3, float, nearest<3>)
OZRI_RESIZE_WITHIN(ozriResizeNearest_32f_C4, float, nearest<4>)
