// Copies of images, of the pixels that a mask selects, of some of their channels, and into planes and back.
#include "ozri/copy.h"

#include "core/cache.h"
#include "core/channels.h"
#include "core/checks.h"
#include "core/exports.h"
#include "core/image.h"
#include "core/vectors.h"
#include "pixels/masked.h"
#include "pixels/planes.h"

namespace ozri {
namespace {

// True where an image and a copy of it don't fit into the cache together.
bool outgrowsCache(RoiSize size, size_t pixelBytes) {
  // The factor 2 counts source and destination: 1000 x 1000 pixels of 6 bytes give 12000000. The
  // sides are widened before they are multiplied, so the product isn't computed in int. Callers
  // may ask before the size is checked; a negative side then just becomes a huge unsigned number,
  // and the answer goes unused if the checks reject the size.
  return worthStreaming(2 * pixelBytes * size_t(size.width) * size_t(size.height), 0x40000);
}

// The caller decides on pastCache: copy() derives it from the size of the image,
// ozriCopyManaged_8u_C1R from its flags. The channels only determine how large a pixel is, since
// whole pixels are copied.
template <int channels, class T>
Status copyImage(const T* src, int srcStep, T* dst, int dstStep, RoiSize size, bool pastCache) {
  // Any status other than zero ends the call here, before a row is touched. The other functions
  // below begin in the same way.
  if (Status s = firstError({pointers(src, dst), sides(size)})) return s;
  runRows(
      size.width, size.height,
      [=](size_t len, auto* from, auto* to) {
        // len counts pixels, which copyVector takes as they are, but streamBytes wants bytes: 100
        // pixels of three uint8_t channels are 300.
        if (pastCache)
          streamBytes(from, to, len * sizeof *to);
        else
          copyVector(from, to, len);
      },
      pixels<channels>(src, srcStep), pixels<channels>(dst, dstStep));
  // Non-temporal stores are weakly ordered on x86, so they have to be completed before the caller
  // passes the image on to another thread. Once after the last row is enough.
  if (pastCache) finishStreaming();
  return StatusOk;
}

// Only the size chooses between the two ways of copying; the pixels in dst are the same either
// way. For copy<3> with uint16_t a pixel counts as 3 * 2 = 6 bytes.
template <int channels, class T> Status copy(const T* src, int srcStep, T* dst, int dstStep, RoiSize size) {
  return copyImage<channels>(src, srcStep, dst, dstStep, size, outgrowsCache(size, channels * sizeof(T)));
}

// Layout::channels sets the distance between pixels and Layout::written how many leading channels
// change. With four channels of uint16_t, three of them written, putSelected gets size 8 and
// written 6, so bytes 6 and 7 of each pixel in dst keep their value. Pixels that aren't selected
// may still be loaded and stored back unchanged, so no other thread may write to them meanwhile.
template <class Layout, class T>
Status copySelected(const T* src, int srcStep, T* dst, int dstStep, RoiSize size, const uint8_t* mask, int maskStep) {
  if (Status s = firstError({pointers(src, dst, mask), sides(size)})) return s;
  // The mask has one byte for a pixel, whatever the channels and their type, so all three rows
  // advance by the same count. Pixel 5 of an image with three float channels occupies bytes 60 to
  // 71 of its row and is governed by byte 5 of the mask row.
  runRows(
      size.width, size.height,
      [](size_t len, auto* from, auto* to, const uint8_t* selected) {
        // Both template arguments are in bytes: the first is the whole pixel, the second the part
        // of it that may change.
        putSelected<sizeof *to, Layout::written * sizeof(T)>(PixelRow{from->bytes}, to->bytes, selected, len);
      },
      pixels<Layout::channels>(src, srcStep), pixels<Layout::channels>(dst, dstStep), Image(mask, maskStep));
  return StatusOk;
}

// `count` channels of pixels that have `from` of them in the source and `to` in the destination.
template <int from, int to, int count, class T>
Status copyChannels(const T* src, int srcStep, T* dst, int dstStep, RoiSize size) {
  if (Status s = firstError({pointers(src, dst), sides(size)})) return s;
  // Source and destination pixels may differ in size, so each image is stepped by its own. With
  // <4, 3, 3> and uint16_t, pixel 10 begins at byte 80 of the source row and at byte 60 of the
  // destination row.
  runRows(
      size.width, size.height,
      [](size_t len, auto* a, auto* b) { moveChannels<T, from, to, count>(a->bytes, b->bytes, len); },
      pixels<from>(src, srcStep), pixels<to>(dst, dstStep));
  return StatusOk;
}

// The planes of an image come as an array; work(plane...) gets each as an argument of its own.
template <int n, class T, class Work> Status withPlanes(T* const* planes, RoiSize size, Work work) {
  // The index sequence turns the array into a parameter pack: for n = 3 the work is called with
  // planes 0, 1 and 2. The array itself must have been checked by the caller, because its elements
  // are read here.
  return [&]<size_t... i>(std::index_sequence<i...>) {
    // One null plane is enough to refuse the call, and then the work isn't started, so no plane is
    // half done.
    if (Status s = firstError({pointers(planes[i]...), sides(size)})) return s;
    // What the work returns is ignored, so anything that can fail has to be checked before this
    // point.
    work(raw(planes[i])...);
    return StatusOk;
  }
  (std::make_index_sequence<n>());
}

template <int n, class T> Status split(const T* src, int srcStep, T* const* dst, int dstStep, RoiSize size) {
  // This checks the array of planes, not its elements; withPlanes reads those next and checks them
  // together with the size.
  if (Status s = pointers(src, dst)) return s;
  // All planes share dstStep. One pixel of the source becomes one element in each plane: with
  // three float channels, pixel 7 is read from bytes 84 to 95 and its parts go to byte 28 of the
  // three plane rows.
  return withPlanes<n>(dst, size, [=](auto*... plane) {
    runRows(
        size.width, size.height, [](size_t len, auto* from, auto*... to) { splitRow(len, from, to...); },
        pixels<n>(raw(src), srcStep), Image(plane, dstStep)...);
  });
}

// The reverse of split, with the same two stages of checks, but it can also stream its output.
template <int n, class T> Status merge(const T* const* src, int srcStep, T* dst, int dstStep, RoiSize size) {
  if (Status s = pointers(src, dst)) return s;
  // The n planes together hold as many bytes as the merged image, so one pixel of n * sizeof(T)
  // bytes describes either side. Four planes of float count as 16 bytes a pixel, and outgrowsCache
  // doubles that.
  const bool pastCache = outgrowsCache(size, n * sizeof(T));
  return withPlanes<n>(src, size, [=](auto*... plane) {
    runRows(
        size.width, size.height,
        [=](size_t len, auto* to, auto*... from) {
          // The choice was made once for the whole image, so that all its rows are written in the
          // same way.
          if (pastCache)
            streamMergedRow(len, to, from...);
          else
            mergeRow(len, to, from...);
        },
        pixels<n>(raw(dst), dstStep), Image(plane, srcStep)...);
    // This belongs inside the work, which withPlanes runs only after its checks; a refused call
    // has nothing to finish.
    if (pastCache) finishStreaming();
  });
}

}  // namespace
}  // namespace ozri

using namespace ozri;

// T appears only in the public signature. The function template deduces its own element type from
// what raw() returns, so the table below names just the channels.
#define OZRI_PLAIN_COPY(name, T, function)                                                          \
  extern "C" Status name(const T* src, int32_t srcStep, T* dst, int32_t dstStep, RoiSize roiSize) { \
    return OZRI_BARE function(raw(src), srcStep, raw(dst), dstStep, roiSize);                       \
  }
// For copies that keep the layout, AC4 included. Those that change the layout or move a single
// channel use OZRI_PLAIN_COPY and don't get the second line.
#define OZRI_COPY(name, T, function) \
  OZRI_PLAIN_COPY(name, T, function) \
  OZRI_LARGE_NAME(name)
// The mask is passed on as it is, since it consists of bytes whatever T may be.
#define OZRI_COPY_SELECTED(name, T, function)                                                                          \
  extern "C" Status name(const T* src, int32_t srcStep, T* dst, int32_t dstStep, RoiSize roiSize, const uint8_t* mask, \
                         int32_t maskStep) {                                                                           \
    return OZRI_BARE function(raw(src), srcStep, raw(dst), dstStep, roiSize, mask, maskStep);                          \
  }
// The pointers go in without raw(), because split applies it itself: to the source directly and to
// the planes one by one, as they sit in an array.
#define OZRI_SPLIT(name, T, function)                                                                       \
  extern "C" Status name(const T* src, int32_t srcStep, T* const dst[], int32_t dstStep, RoiSize roiSize) { \
    return OZRI_BARE function(src, srcStep, dst, dstStep, roiSize);                                         \
  }
// Here the array is the source, and srcStep holds for each of its planes.
#define OZRI_MERGE(name, T, function)                                                                       \
  extern "C" Status name(const T* const src[], int32_t srcStep, T* dst, int32_t dstStep, RoiSize roiSize) { \
    return OZRI_BARE function(src, srcStep, dst, dstStep, roiSize);                                         \
  }

// The parentheses around the function are needed: without them the commas in a list such as
// copyChannels<4, 4, 3> would split it into several macro arguments.
OZRI_COPY(ozriCopy_8u_C1R, uint8_t, (copy<1>))
OZRI_COPY(ozriCopy_16u_C1R, uint16_t, (copy<1>))
OZRI_COPY(ozriCopy_16s_C1R, int16_t, (copy<1>))
OZRI_COPY(ozriCopy_32s_C1R, int32_t, (copy<1>))
OZRI_COPY(ozriCopy_32f_C1R, float, (copy<1>))

OZRI_COPY(ozriCopy_8u_C3R, uint8_t, (copy<3>))
OZRI_COPY(ozriCopy_16u_C3R, uint16_t, (copy<3>))
OZRI_COPY(ozriCopy_16s_C3R, int16_t, (copy<3>))
OZRI_COPY(ozriCopy_32s_C3R, int32_t, (copy<3>))
OZRI_COPY(ozriCopy_32f_C3R, float, (copy<3>))

OZRI_COPY(ozriCopy_8u_C4R, uint8_t, (copy<4>))
OZRI_COPY(ozriCopy_16u_C4R, uint16_t, (copy<4>))
OZRI_COPY(ozriCopy_16s_C4R, int16_t, (copy<4>))
OZRI_COPY(ozriCopy_32s_C4R, int32_t, (copy<4>))
OZRI_COPY(ozriCopy_32f_C4R, float, (copy<4>))

OZRI_COPY(ozriCopy_8u_AC4R, uint8_t, (copyChannels<4, 4, 3>))
OZRI_COPY(ozriCopy_16u_AC4R, uint16_t, (copyChannels<4, 4, 3>))
OZRI_COPY(ozriCopy_16s_AC4R, int16_t, (copyChannels<4, 4, 3>))
OZRI_COPY(ozriCopy_32s_AC4R, int32_t, (copyChannels<4, 4, 3>))
OZRI_COPY(ozriCopy_32f_AC4R, float, (copyChannels<4, 4, 3>))

extern "C" Status ozriCopyManaged_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
                                         RoiSize roiSize, int32_t flags) {
  // The flag overrules the size: a tiny image is streamed if the bit is set, and a huge one isn't
  // if it is clear. Other bits are ignored.
  return copyImage<1>(src, srcStep, dst, dstStep, roiSize, flags & CopyNonTemporal);
}

// The last argument names a layout instead of a number, since copySelected needs both the channels
// of a pixel and how many of them are written.
OZRI_COPY_SELECTED(ozriCopy_8u_C1MR, uint8_t, (copySelected<C1>))
OZRI_COPY_SELECTED(ozriCopy_16u_C1MR, uint16_t, (copySelected<C1>))
OZRI_COPY_SELECTED(ozriCopy_16s_C1MR, int16_t, (copySelected<C1>))
OZRI_COPY_SELECTED(ozriCopy_32s_C1MR, int32_t, (copySelected<C1>))
OZRI_COPY_SELECTED(ozriCopy_32f_C1MR, float, (copySelected<C1>))

OZRI_COPY_SELECTED(ozriCopy_8u_C3MR, uint8_t, (copySelected<C3>))
OZRI_COPY_SELECTED(ozriCopy_16u_C3MR, uint16_t, (copySelected<C3>))
OZRI_COPY_SELECTED(ozriCopy_16s_C3MR, int16_t, (copySelected<C3>))
OZRI_COPY_SELECTED(ozriCopy_32s_C3MR, int32_t, (copySelected<C3>))
OZRI_COPY_SELECTED(ozriCopy_32f_C3MR, float, (copySelected<C3>))

OZRI_COPY_SELECTED(ozriCopy_8u_C4MR, uint8_t, (copySelected<C4>))
OZRI_COPY_SELECTED(ozriCopy_16u_C4MR, uint16_t, (copySelected<C4>))
OZRI_COPY_SELECTED(ozriCopy_16s_C4MR, int16_t, (copySelected<C4>))
OZRI_COPY_SELECTED(ozriCopy_32s_C4MR, int32_t, (copySelected<C4>))
OZRI_COPY_SELECTED(ozriCopy_32f_C4MR, float, (copySelected<C4>))

OZRI_COPY_SELECTED(ozriCopy_8u_AC4MR, uint8_t, (copySelected<AC4>))
OZRI_COPY_SELECTED(ozriCopy_16u_AC4MR, uint16_t, (copySelected<AC4>))
OZRI_COPY_SELECTED(ozriCopy_16s_AC4MR, int16_t, (copySelected<AC4>))
OZRI_COPY_SELECTED(ozriCopy_32s_AC4MR, int32_t, (copySelected<AC4>))
OZRI_COPY_SELECTED(ozriCopy_32f_AC4MR, float, (copySelected<AC4>))

OZRI_PLAIN_COPY(ozriCopy_8u_C3C1R, uint8_t, (copyChannels<3, 1, 1>))
OZRI_PLAIN_COPY(ozriCopy_16u_C3C1R, uint16_t, (copyChannels<3, 1, 1>))
OZRI_PLAIN_COPY(ozriCopy_16s_C3C1R, int16_t, (copyChannels<3, 1, 1>))
OZRI_PLAIN_COPY(ozriCopy_32s_C3C1R, int32_t, (copyChannels<3, 1, 1>))
OZRI_PLAIN_COPY(ozriCopy_32f_C3C1R, float, (copyChannels<3, 1, 1>))

OZRI_PLAIN_COPY(ozriCopy_8u_C4C1R, uint8_t, (copyChannels<4, 1, 1>))
OZRI_PLAIN_COPY(ozriCopy_16u_C4C1R, uint16_t, (copyChannels<4, 1, 1>))
OZRI_PLAIN_COPY(ozriCopy_16s_C4C1R, int16_t, (copyChannels<4, 1, 1>))
OZRI_PLAIN_COPY(ozriCopy_32s_C4C1R, int32_t, (copyChannels<4, 1, 1>))
OZRI_PLAIN_COPY(ozriCopy_32f_C4C1R, float, (copyChannels<4, 1, 1>))

OZRI_PLAIN_COPY(ozriCopy_8u_C1C3R, uint8_t, (copyChannels<1, 3, 1>))
OZRI_PLAIN_COPY(ozriCopy_16u_C1C3R, uint16_t, (copyChannels<1, 3, 1>))
OZRI_PLAIN_COPY(ozriCopy_16s_C1C3R, int16_t, (copyChannels<1, 3, 1>))
OZRI_PLAIN_COPY(ozriCopy_32s_C1C3R, int32_t, (copyChannels<1, 3, 1>))
OZRI_PLAIN_COPY(ozriCopy_32f_C1C3R, float, (copyChannels<1, 3, 1>))

OZRI_PLAIN_COPY(ozriCopy_8u_C1C4R, uint8_t, (copyChannels<1, 4, 1>))
OZRI_PLAIN_COPY(ozriCopy_16u_C1C4R, uint16_t, (copyChannels<1, 4, 1>))
OZRI_PLAIN_COPY(ozriCopy_16s_C1C4R, int16_t, (copyChannels<1, 4, 1>))
OZRI_PLAIN_COPY(ozriCopy_32s_C1C4R, int32_t, (copyChannels<1, 4, 1>))
OZRI_PLAIN_COPY(ozriCopy_32f_C1C4R, float, (copyChannels<1, 4, 1>))

OZRI_PLAIN_COPY(ozriCopy_8u_C3CR, uint8_t, (copyChannels<3, 3, 1>))
OZRI_PLAIN_COPY(ozriCopy_16u_C3CR, uint16_t, (copyChannels<3, 3, 1>))
OZRI_PLAIN_COPY(ozriCopy_16s_C3CR, int16_t, (copyChannels<3, 3, 1>))
OZRI_PLAIN_COPY(ozriCopy_32s_C3CR, int32_t, (copyChannels<3, 3, 1>))
OZRI_PLAIN_COPY(ozriCopy_32f_C3CR, float, (copyChannels<3, 3, 1>))

OZRI_PLAIN_COPY(ozriCopy_8u_C4CR, uint8_t, (copyChannels<4, 4, 1>))
OZRI_PLAIN_COPY(ozriCopy_16u_C4CR, uint16_t, (copyChannels<4, 4, 1>))
OZRI_PLAIN_COPY(ozriCopy_16s_C4CR, int16_t, (copyChannels<4, 4, 1>))
OZRI_PLAIN_COPY(ozriCopy_32s_C4CR, int32_t, (copyChannels<4, 4, 1>))
OZRI_PLAIN_COPY(ozriCopy_32f_C4CR, float, (copyChannels<4, 4, 1>))

OZRI_PLAIN_COPY(ozriCopy_8u_AC4C3R, uint8_t, (copyChannels<4, 3, 3>))
OZRI_PLAIN_COPY(ozriCopy_16u_AC4C3R, uint16_t, (copyChannels<4, 3, 3>))
OZRI_PLAIN_COPY(ozriCopy_16s_AC4C3R, int16_t, (copyChannels<4, 3, 3>))
OZRI_PLAIN_COPY(ozriCopy_32s_AC4C3R, int32_t, (copyChannels<4, 3, 3>))
OZRI_PLAIN_COPY(ozriCopy_32f_AC4C3R, float, (copyChannels<4, 3, 3>))

OZRI_PLAIN_COPY(ozriCopy_8u_C3AC4R, uint8_t, (copyChannels<3, 4, 3>))
OZRI_PLAIN_COPY(ozriCopy_16u_C3AC4R, uint16_t, (copyChannels<3, 4, 3>))
OZRI_PLAIN_COPY(ozriCopy_16s_C3AC4R, int16_t, (copyChannels<3, 4, 3>))
OZRI_PLAIN_COPY(ozriCopy_32s_C3AC4R, int32_t, (copyChannels<3, 4, 3>))
OZRI_PLAIN_COPY(ozriCopy_32f_C3AC4R, float, (copyChannels<3, 4, 3>))

OZRI_SPLIT(ozriCopy_8u_C3P3R, uint8_t, (split<3>))
OZRI_SPLIT(ozriCopy_16u_C3P3R, uint16_t, (split<3>))
OZRI_SPLIT(ozriCopy_16s_C3P3R, int16_t, (split<3>))
OZRI_SPLIT(ozriCopy_32s_C3P3R, int32_t, (split<3>))
OZRI_SPLIT(ozriCopy_32f_C3P3R, float, (split<3>))

OZRI_SPLIT(ozriCopy_8u_C4P4R, uint8_t, (split<4>))
OZRI_SPLIT(ozriCopy_16u_C4P4R, uint16_t, (split<4>))
OZRI_SPLIT(ozriCopy_16s_C4P4R, int16_t, (split<4>))
OZRI_SPLIT(ozriCopy_32s_C4P4R, int32_t, (split<4>))
OZRI_SPLIT(ozriCopy_32f_C4P4R, float, (split<4>))

OZRI_MERGE(ozriCopy_8u_P3C3R, uint8_t, (merge<3>))
OZRI_MERGE(ozriCopy_16u_P3C3R, uint16_t, (merge<3>))
OZRI_MERGE(ozriCopy_16s_P3C3R, int16_t, (merge<3>))
OZRI_MERGE(ozriCopy_32s_P3C3R, int32_t, (merge<3>))
OZRI_MERGE(ozriCopy_32f_P3C3R, float, (merge<3>))

OZRI_MERGE(ozriCopy_8u_P4C4R, uint8_t, (merge<4>))
OZRI_MERGE(ozriCopy_16u_P4C4R, uint16_t, (merge<4>))
OZRI_MERGE(ozriCopy_16s_P4C4R, int16_t, (merge<4>))
OZRI_MERGE(ozriCopy_32s_P4C4R, int32_t, (merge<4>))
OZRI_MERGE(ozriCopy_32f_P4C4R, float, (merge<4>))
