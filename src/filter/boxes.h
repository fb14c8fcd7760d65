// What box filters and window sums have in common: masks of any size, their checks, and one work buffer.
#pragma once

#include <algorithm>

#include "core/checks.h"
#include "core/image.h"
#include "filter/call.h"
#include "filter/masks.h"

namespace ozri {

// The buffer's size in bytes. A double, since sides of 2^31 would overflow anything else, and exact as far as it can be
// reported.
//
// Fixed: this sum.
template <class T> [[gnu::noinline]] double boxBufferSize(RoiSize roi, RoiSize mask, int channels) {
  const double width = roi.width, pixel = double(sizeof(T)) * channels;
  const double allColumns = width + mask.width - 1, allRows = double(roi.height) + mask.height - 1;
  const double right = mask.width / 2, below = mask.height / 2, rowsHeld = (mask.height + 1) / 2;
  const double edges = 2 * allColumns * (mask.height + below - 1) + 2 * allRows * (mask.width + right - 1) +
                       (mask.height == 2 ? allColumns : 0) + (mask.width == 2 ? allRows : 0);
  const double size = 4 * channels * edges + (channels == 1 ? 4 : 16) * (width + mask.width + 3);
  const bool large = roi.width / 2 >= mask.width && roi.height / 2 >= mask.height;
  if (large && channels == 1 && std::is_same_v<T, float>)
    return size + 4. * mask.height * ((int64_t(roi.width) + 3) & ~3) + 64;
  const double some = pixel * width * rowsHeld + 64, all = pixel * allColumns * allRows;
  return size + (large ? some : std::max(some, all)) + 4 * rowsHeld;
}

// Fixed: images with several whole channels, and most with 16 bits, have their border looked at before anything else.
template <class T, class Layout>
constexpr bool borderComesFirst = Layout::channels == 1 ? sizeof(T) == 2
                                                        : Layout::written == Layout::channels
                                                              || std::is_same_v<T, int16_t> || std::is_same_v<T, float>;

template <class T, class To>
[[gnu::noinline]] Status checkBox(const FilterCall<T, To>& call, RoiSize mask, bool borderFirst) {
  const Status word = borderWord(call.border);
  const Status rest = firstError({pointers(call.src, call.dst, call.buffer), steps(call.srcStep, call.dstStep),
                                  sides(call.size), maskSides(mask)});
  return firstError({borderFirst ? word : StatusOk, rest, word, constantHasValue(call.border, call.value)});
}
template <class Layout, class T, class To> Status checkBox(const FilterCall<T, To>& call, RoiSize mask) {
  return checkBox(call, mask, borderComesFirst<T, Layout>);
}

template <class T, class To> Workspace boxRoom(const FilterCall<T, To>& call, RoiSize mask, int channels) {
  return Workspace(call.buffer, static_cast<size_t>(boxBufferSize<T>(call.size, mask, channels)));
}

}  // namespace ozri
