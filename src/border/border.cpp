// Images with a border around them: first the rows that hold the image, with its pixels and what lies beside them, then
// those above and below, which are copies of them.
#include "border/border.h"

#include <algorithm>

#include "core/channels.h"
#include "core/checks.h"
#include "core/exports.h"
#include "core/vectors.h"
#include "ozri/border.h"

namespace ozri {
namespace {

using Bytes = Vec<uint8_t>;

// The same pixel everywhere outside the image.
struct Constant {
  // Borrowed: the bytes of one pixel, which must last until the border is built.
  const uint8_t* value;
};

// The same columns of several rows.
struct CopiedRows {
  // A step of 0 gives the same row again and again, which is how one pixel or one row is spread
  // over many.
  Image<const uint8_t> src;
  Image<uint8_t> dst;
  int count;

  // Goes by a copy of its own: for all the compiler knows, what a row writes might change *this.
  template <class Row> void each(Row row) const {
    // Nothing happens for a count of 0 or less, so callers needn't test for borders without rows.
    for (CopiedRows rest = *this; rest.count > 0; --rest.count) {
      row(rest.src.first, rest.dst.first);
      rest.src.first += rest.src.step;
      rest.dst.first += rest.dst.step;
    }
  }
};

// Pixels of T, of whose channels the first `written` change.
template <class T, int channels, int written> struct Pixels {
  // The distance from pixel to pixel, with the channels that aren't written: four floats of which
  // three change still take 16 bytes.
  static constexpr int size = channels * sizeof(T);
  // Decides whether the vector functions may be used. They write every byte, and would destroy a
  // channel that has to stay.
  static constexpr bool whole = written == channels;
  using Written = Pixel<T, written>;

  // Loads and stores just the written channels, so it suits both kinds of pixels.
  static void copyOne(const uint8_t* src, uint8_t* dst) { storeOne<Written>(loadOne<Written>(src), dst); }

  // len counts pixels, as in all functions here, but vectors::copy wants bytes.
  static void copy(const CopiedRows& rows, size_t len) {
    if constexpr (whole)
      vectors::copy(rows.src, rows.dst, len * size, rows.count);
    else
      rows.each([=](const uint8_t* src, uint8_t* dst) { moveChannels<T, channels, channels, written>(src, dst, len); });
  }
  // A single run: with one row, the steps don't matter.
  static void copy(const uint8_t* src, uint8_t* dst, size_t len) { copy({{src, 0}, {dst, 0}, 1}, len); }

  // Repeats the one pixel at value over a block. Pixels with a channel to keep are set one at a
  // time.
  static void set(const uint8_t* value, Image<uint8_t> dst, size_t len, int rows) {
    if constexpr (whole)
      vectors::fill<size>(value, dst, len, rows);
    else
      for (int y = 0; y < rows; ++y)
        for (size_t i = 0; i < len; ++i) copyOne(value, dst.row(y) + i * size);
  }
  // Writes each row's pixels in reverse order: a, b, c becomes c, b, a. Source and destination
  // must not overlap, or pixels would be overwritten before they are read.
  static void flip(const CopiedRows& rows, size_t len) {
    if constexpr (whole)
      vectors::flip<size>(rows.src, rows.dst, len, rows.count);
    else
      rows.each([=](const uint8_t* src, uint8_t* dst) {
        // Starts one pixel past the end, because the loop steps back before it loads.
        src += len * size;
        for (size_t i = 0; i < len; ++i) copyOne(src -= size, dst + i * size);
      });
  }
};
// Seen as bytes, all channels are written, so these take the vector path throughout. One float and
// four uint8_t are the same code.
template <int size> using WholePixels = Pixels<uint8_t, size, size>;

// How many pixels of a frame's row lie before the image, in it, and behind it.
struct Widths {
  // In pixels, not bytes. ptrdiff_t keeps products with the pixel size, and negative coordinates,
  // out of int.
  ptrdiff_t left, image, right;
};

// The 16 bytes at one end of a frame's rows as a shuffle of the 16 at that end of the image's. This pays off in images
// 16 to 40 pixels wide.
struct End {
  // A shuffle byte with its top bit set yields 0, and the constant's byte then comes in through
  // the Or. Elsewhere the constant is 0 and changes nothing.
  Bytes shuffle, constant;
  bool fits;  // false where those aren't all that it takes

  Bytes of(Bytes image) const { return hn::Or(hn::TableLookupBytesOr0(image, shuffle), constant); }
};

// `border` of its pixels lie outside the image, from coordinate k on. The offsets say where the 16 bytes begin in the
// frame and in the image, both counted from the image's first pixel.
template <class Px, class Outside>
End makeEnd(Outside outside, Widths n, ptrdiff_t k, ptrdiff_t border, ptrdiff_t inFrame, ptrdiff_t inImage) {
  // Stays all 0 unless the outside is Constant, so that the Or has no effect for the others.
  alignas(16) uint8_t shuffle[16], constant[16] = {};
  // Begins as if all 16 bytes came from the image, moved by the border's width. With 3 bytes on
  // the left that is 253, 254, 255, 0, 1 and so on to 12. The loop then replaces the entries that
  // lie outside, here the first three.
  store(hn::Add(byteVector<[](int i) { return i; }>(), splat(static_cast<uint8_t>(inFrame - inImage))), shuffle);
  bool fits = true;
  // The caller allows at most 16 bytes of border, so each pixel written here stays within the
  // arrays.
  for (int i = 0; i < 16 / Px::size && i < border; ++i) {
    // The pixel's place within the vector. On the left the first border pixel is at 0; on the
    // right, with 2 bytes of border, it is at 14.
    const ptrdiff_t to = (k + i) * Px::size - inFrame;
    if constexpr (std::is_same_v<Outside, Constant>) {
      std::memset(shuffle + to, 0x80, Px::size);
      std::memcpy(constant + to, outside.value, Px::size);
    } else {
      // The image pixel that this one repeats, as a place in the 16 bytes loaded from the image.
      const ptrdiff_t from = outside.inside(k + i, n.image) * Px::size - inImage;
      // A wrapped border fails here in a wide image: the pixel left of the first is the last one,
      // far from the 16 bytes at this end. The entries stored below are then worthless, and the
      // caller drops the whole End.
      if (from < 0 || from + Px::size > 16) fits = false;
      for (int b = 0; b < Px::size; ++b) shuffle[to + b] = static_cast<uint8_t>(from + b);
    }
  }
  return {load(shuffle), load(constant), fits};
}

// Rows of `bytes`, with so many of the frame's on either side.
void copyBetween(End first, End last, const CopiedRows& rows, ptrdiff_t left, ptrdiff_t bytes, ptrdiff_t right) {
  // The end vectors also cover some of the image, with the right pixels, and the copy writes those
  // again. For 20 bytes with 3 before and 2 behind, they cover -3 to 12 and 6 to 21, so nothing
  // outside the frame is touched.
  rows.each([=](const uint8_t* src, uint8_t* dst) {
    store(first.of(load(src)), dst - left);
    store(last.of(load(src + bytes - 16)), dst + bytes + right - 16);
    vectors::copy(src, dst, bytes);
  });
}

// The usual border is so narrow that a vector holds each of its sides. False, and nothing done, where it isn't.
template <class Px, class Outside> bool copyWithNarrowSides(Outside outside, const CopiedRows& rows, Widths n) {
  const ptrdiff_t left = n.left * Px::size, bytes = n.image * Px::size, right = n.right * Px::size;
  // An image under 16 bytes can't fill a vector, and loading its last 16 would start before the
  // row.
  if (bytes < 16 || left > 16 || right > 16) return false;
  // The left vector starts with the border and takes the image's first 16 bytes. The right one
  // ends with the border and takes the last 16.
  const End first = makeEnd<Px>(outside, n, -n.left, n.left, -left, 0);
  const End last = makeEnd<Px>(outside, n, n.image, n.right, bytes + right - 16, bytes - 16);
  // Decided before the first store, so that the caller can start afresh with another way.
  if (!first.fits || !last.fits) return false;
  copyBetween(first, last, rows, left, bytes, right);
  return true;
}

// A few columns, one after the other: the quick way around images that are narrow themselves.
template <class Px, class Outside> void fillColumns(Outside outside, const CopiedRows& rows, Widths n) {
  // Column k of the frame, counted from the image's first, so negative on the left. It is read
  // from the source image and never from another border column, so the order of columns is free.
  // For Constant, the step of 0 gives every row the same pixel.
  auto column = [&](ptrdiff_t k) {
    CopiedRows one = rows;
    one.dst.first += k * Px::size;
    if constexpr (std::is_same_v<Outside, Constant>)
      one.src = {outside.value, 0};
    else
      one.src.first += outside.inside(k, n.image) * Px::size;
    one.each(Px::copyOne);
  };
  for (ptrdiff_t k = -n.left; k < 0; ++k) column(k);
  for (ptrdiff_t k = n.image; k < n.image + n.right; ++k) column(k);
}

// A row repeats itself every `period` pixels: carries it on for len pixels from `end` on, or back from `begin`.
template <class Px> void repeatRight(ptrdiff_t period, uint8_t* end, ptrdiff_t len) {
  // Each round doubles the stretch that can be copied, as what was just written continues the
  // pattern. A period of 3 and a length of 10 take copies of 3, 6 and 1. No copy is longer than
  // its distance, so source and destination never overlap.
  while (len > 0) {
    const ptrdiff_t some = std::min(period, len);
    Px::copy(end - period * Px::size, end, some);
    end += some * Px::size;
    len -= some;
    // Still a multiple of the first period, so the pattern stays in step.
    period *= 2;
  }
}
template <class Px> void repeatLeft(ptrdiff_t period, uint8_t* begin, ptrdiff_t len) {
  while (len > 0) {
    const ptrdiff_t some = std::min(period, len);
    // Moved before the copy, unlike in repeatRight, because begin is the first pixel already there
    // and the new ones lie before it.
    begin -= some * Px::size;
    Px::copy(begin + period * Px::size, begin, some);
    len -= some;
    period *= 2;
  }
}

// Wide sides of rows whose image is at src and, already, at dst.
template <class Px> void fillSides(Constant outside, const CopiedRows& rows, Widths n) {
  // All rows have the same pixel, so each side is set as one block.
  Px::set(outside.value, {rows.dst.first - n.left * Px::size, rows.dst.step}, n.left, rows.count);
  Px::set(outside.value, {rows.dst.first + n.image * Px::size, rows.dst.step}, n.right, rows.count);
}

// Every row has edge pixels of its own, so sides are set row by row, the left from the first pixel
// and the right from the last.
template <class Px> void fillSides(Replicate, const CopiedRows& rows, Widths n) {
  rows.each([=](const uint8_t* src, uint8_t* dst) {
    Px::set(src, {dst - n.left * Px::size, 0}, n.left, 1);
    Px::set(src + (n.image - 1) * Px::size, {dst + n.image * Px::size, 0}, n.right, 1);
  });
}

template <class Px> void fillSides(Mirror, const CopiedRows& rows, Widths n) {
  // The edge pixel itself isn't repeated, so an image has only its width less one to mirror on
  // each side. For a, b, c, d and two on either side the row becomes c, b, a, b, c, d, c, b.
  const ptrdiff_t turn = n.image - 1, left = std::min(n.left, turn), right = std::min(n.right, turn);
  CopiedRows before = rows, behind = rows;
  // The left side mirrors the pixels from the second on, and the right side those that end just
  // before the last.
  before.src.first += Px::size;
  before.dst.first -= left * Px::size;
  behind.src.first += (turn - right) * Px::size;
  behind.dst.first += n.image * Px::size;
  Px::flip(before, left);
  Px::flip(behind, right);
  // Done unless a side is wider than one reflection.
  if (left == n.left && right == n.right) return;
  // A row mirrored over and over repeats after 2 * turn pixels: a, b, c goes on as a, b, c, b. An
  // image one pixel wide has a turn of 0, and the period of 1 then repeats that pixel; with 0 the
  // loops would never end.
  const ptrdiff_t period = std::max<ptrdiff_t>(2 * turn, 1);
  rows.each([=](const uint8_t*, uint8_t* dst) {
    // A side that goes on has turn pixels by now, which with the image make 2 * turn + 1, enough
    // for a first full period. A side that is complete has a length of 0 here.
    repeatLeft<Px>(period, dst - left * Px::size, n.left - left);
    repeatRight<Px>(period, dst + (n.image + right) * Px::size, n.right - right);
  });
}

// The image is its own period. Only dst is read, so the image must have been copied there before.
template <class Px> void fillSides(Wrap, const CopiedRows& rows, Widths n) {
  rows.each([=](const uint8_t*, uint8_t* dst) {
    repeatLeft<Px>(n.image, dst, n.left);
    repeatRight<Px>(n.image, dst + n.image * Px::size, n.right);
  });
}

// The rows that hold the image.
template <class Px, class Outside> void fillRows(Outside outside, const CopiedRows& rows, Widths n, bool inPlace) {
  // This way writes whole vectors and copies the image too, so it is for whole pixels and not for
  // an image already in its place.
  if constexpr (Px::whole)
    if (!inPlace && copyWithNarrowSides<Px>(outside, rows, n)) return;
  // In passes over no more rows than the nearest cache holds.
  const int some = static_cast<int>(std::max<ptrdiff_t>(1, 0x2000 / Px::size / (n.left + n.image + n.right)));
  for (int y = 0, count; y < rows.count; y += count) {
    count = std::min(some, rows.count - y);
    const CopiedRows part{{rows.src.row(y), rows.src.step}, {rows.dst.row(y), rows.dst.step}, count};
    // Comes before the sides, since the mirrored and wrapped ones read the image back from dst.
    if (!inPlace) Px::copy(part, n.image);
    // Up to 8 columns in both sides together are cheaper one by one. Past that, the sides are
    // filled in runs.
    if (n.left + n.right <= 8)
      fillColumns<Px>(outside, part, n);
    else
      fillSides<Px>(outside, part, n);
  }
}

// Builds the image's rows over the full width of the frame first. The rows above and below then
// copy finished rows, and so get their corners right without any code for them.
template <class Px, class Outside>
void build(Outside outside, Image<const uint8_t> src, Image<uint8_t> dst, const Frame& frame) {
  const int height = frame.image.height, whole = frame.whole.width;
  // What the frame doesn't give as left or image is the right side.
  const Widths n{frame.left, frame.image.width, whole - frame.left - frame.image.width};
  // The frame's first column in the row where the image begins. Rows are counted from there below,
  // those above it being negative.
  const Image<uint8_t> beside(dst.row(frame.top), dst.step);
  uint8_t* const image = beside.first + n.left * Px::size;
  // In place is recognised by the address alone: the source already lies where the image belongs.
  fillRows<Px>(outside, {src, {image, dst.step}, height}, n, src.first == image);

  // The end of the frame counted from the image's first row. With a frame of 10 rows, 2 on top and
  // an image of 5, it is 8, and rows 5 to 7 are the bottom border.
  const int bottom = frame.whole.height - frame.top;
  if constexpr (std::is_same_v<Outside, Constant>) {
    // Needs no finished row, as corners have the same pixel as everything else outside.
    Px::set(outside.value, dst, whole, frame.top);
    Px::set(outside.value, {beside.row(height), dst.step}, whole, bottom - height);
  } else if constexpr (std::is_same_v<Outside, Replicate> && Px::whole) {
    // A source step of 0 spreads the image's first row, with its sides, over all rows on top. The
    // next line does so with the last row.
    Px::copy({{beside.first, 0}, dst, frame.top}, whole);
    Px::copy({{beside.row(height - 1), 0}, {beside.row(height), dst.step}, bottom - height}, whole);
  } else {
    // inside gives a row of the image, which fillRows has finished, so the order of the copies
    // doesn't matter. Replicate comes here too when a channel has to be kept.
    const auto copyRow = [=](int y) { Px::copy(beside.row(outside.inside(y, height)), beside.row(y), whole); };
    for (int y = -frame.top; y < 0; ++y) copyRow(y);
    for (int y = height; y < bottom; ++y) copyRow(y);
  }
}

Status check(const Frame& f) {
  // Compares with whole - side, as before + side could overflow. An image of 5 in a frame of 8 may
  // begin at 0 to 3. A frame just as big as the image is allowed and has no border.
  const auto fits = [](int before, int side, int whole) {
    return side > 0 && whole > 0 && before >= 0 && before <= whole - side;
  };
  return require(fits(f.left, f.image.width, f.whole.width) && fits(f.top, f.image.height, f.whole.height),
                 StatusSizeError);
}

// The step is in bytes already and isn't scaled by the size of T.
template <class T> Image<const uint8_t> asBytes(const T* first, int step) {
  return {reinterpret_cast<const uint8_t*>(first), step};
}
template <class T> Image<uint8_t> asBytes(T* first, int step) { return {reinterpret_cast<uint8_t*>(first), step}; }

// Whole pixels of the same size share their code.
template <class Layout, class T>
using PixelsOf = std::conditional_t<Layout::written == Layout::channels, WholePixels<Layout::channels * sizeof(T)>,
                                    Pixels<T, Layout::channels, Layout::written>>;

template <class Px, class Outside, class T>
void buildInPlace(Outside outside, T* srcDst, int step, const Frame& frame) {
  Image<uint8_t> dst = asBytes(srcDst, step);
  // The caller's pointer is at the image's first pixel, and build wants the frame's corner: up by
  // the rows on top and back by the columns on the left. That memory has to belong to the caller's
  // image.
  dst.first = dst.row(-frame.top) - ptrdiff_t(frame.left) * Px::size;
  // The source is still the old pointer, so build finds the image in place and doesn't copy it.
  build<Px>(outside, asBytes(static_cast<const T*>(srcDst), step), dst, frame);
}

// The functions, out of place and, with one image, in place.
template <class Layout, class Outside, class T> Status surround(T* srcDst, int step, const Frame& frame) {
  // A null pointer is reported before a bad step, and that before a bad size.
  if (Status s = firstError({pointers(srcDst), steps(step), check(frame)})) return s;
  buildInPlace<PixelsOf<Layout, T>>(Outside(), srcDst, step, frame);
  return StatusOk;
}

// Equal pointers mean in place, and dst is then the image's first pixel rather than the frame's
// corner, with dstStep for both.
template <class Layout, class Outside, class T>
Status surround(const T* src, int srcStep, T* dst, int dstStep, const Frame& frame) {
  // Only the wrapped border checks the source's step even where it won't use it.
  if (src == dst && !(std::is_same_v<Outside, Wrap> && srcStep < 1))
    return surround<Layout, Outside>(dst, dstStep, frame);
  if (Status s = firstError({pointers(src, dst), steps(srcStep, dstStep), check(frame)})) return s;
  build<PixelsOf<Layout, T>>(Outside(), asBytes(src, srcStep), asBytes(dst, dstStep), frame);
  return StatusOk;
}

// Here a missing value is reported ahead of a bad step or size.
template <class Layout, class T> Status surroundWith(const T* value, T* srcDst, int step, const Frame& frame) {
  if (Status s = firstError({pointers(srcDst, value), steps(step), check(frame)})) return s;
  buildInPlace<PixelsOf<Layout, T>>(Constant{reinterpret_cast<const uint8_t*>(value)}, srcDst, step, frame);
  return StatusOk;
}

// Equal pointers have no special meaning here: dst is the frame's corner in any case. A missing
// value is reported last, after a bad size.
template <class Layout, class T>
Status surroundWith(const T* value, const T* src, int srcStep, T* dst, int dstStep, const Frame& frame) {
  if (Status s = firstError({pointers(src, dst), steps(srcStep, dstStep), check(frame), pointers(value)})) return s;
  build<PixelsOf<Layout, T>>(Constant{reinterpret_cast<const uint8_t*>(value)}, asBytes(src, srcStep),
                             asBytes(dst, dstStep), frame);
  return StatusOk;
}

}  // namespace

namespace border {

// Every type but BorderConstant repeats the edge, and value is read only for that one. The frame
// isn't checked here, so callers must keep to what check asks for, above all an image that isn't
// empty.
template <int size>
void copy(BorderType type, const void* value, Image<const uint8_t> src, Image<uint8_t> dst, const Frame& frame) {
  using Px = WholePixels<size>;
  if (type == BorderConstant)
    build<Px>(Constant{static_cast<const uint8_t*>(value)}, src, dst, frame);
  else
    build<Px>(Replicate(), src, dst, frame);
}

// The template's body is in this source file, so other files can link only to the pixel sizes
// named here: 1, 2, 4 and 8 bytes.
template void copy<1>(BorderType, const void*, Image<const uint8_t>, Image<uint8_t>, const Frame&);
template void copy<2>(BorderType, const void*, Image<const uint8_t>, Image<uint8_t>, const Frame&);
template void copy<4>(BorderType, const void*, Image<const uint8_t>, Image<uint8_t>, const Frame&);
template void copy<8>(BorderType, const void*, Image<const uint8_t>, Image<uint8_t>, const Frame&);

}  // namespace border
}  // namespace ozri

using namespace ozri;

// One line for each name stem: ozriCopyMirrorBorder_8u_C1 gives ozriCopyMirrorBorder_8u_C1R and _C1IR.
#define OZRI_BORDER(stem, T, Layout, Outside)                                                           \
  extern "C" Status stem##R(const T* src, int32_t srcStep, RoiSize srcRoiSize, T* dst, int32_t dstStep, \
                            RoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth) {     \
    return surround<Layout, Outside>(raw(src), srcStep, raw(dst), dstStep,                              \
                                     {srcRoiSize, dstRoiSize, topBorderHeight, leftBorderWidth});       \
  }                                                                                                     \
  extern "C" Status stem##IR(T* srcDst, int32_t srcDstStep, RoiSize srcRoiSize, RoiSize dstRoiSize,     \
                             int32_t topBorderHeight, int32_t leftBorderWidth) {                        \
    return surround<Layout, Outside>(raw(srcDst), srcDstStep,                                           \
                                     {srcRoiSize, dstRoiSize, topBorderHeight, leftBorderWidth});       \
  }                                                                                                     \
  OZRI_LARGE_NAME(stem##R)                                                                              \
  OZRI_LARGE_NAME(stem##IR)

// Constants come as a number for one channel, and as an array otherwise (OZRI_BORDER_OF_EACH). In place there is only
// the _L name.
#define OZRI_BORDER_OF(stem, T, Value, values, Layout)                                                           \
  extern "C" Status stem##R(const T* src, int32_t srcStep, RoiSize srcRoiSize, T* dst, int32_t dstStep,          \
                            RoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, Value value) { \
    return surroundWith<Layout>(raw(values), raw(src), srcStep, raw(dst), dstStep,                               \
                                {srcRoiSize, dstRoiSize, topBorderHeight, leftBorderWidth});                     \
  }                                                                                                              \
  extern "C" Status stem##IR_L(T* srcDst, int32_t srcDstStep, RoiSize srcRoiSize, RoiSize dstRoiSize,            \
                               int32_t topBorderHeight, int32_t leftBorderWidth, Value value) {                  \
    return surroundWith<Layout>(raw(values), raw(srcDst), srcDstStep,                                            \
                                {srcRoiSize, dstRoiSize, topBorderHeight, leftBorderWidth});                     \
  }                                                                                                              \
  OZRI_LARGE_NAME(stem##R)
// The address of the function's own parameter, which lives until the border is built. It can't be
// null.
#define OZRI_BORDER_OF_ONE(stem, T) OZRI_BORDER_OF(stem, T, T, &value, C1)
// The caller's array is passed on as it is, and surroundWith refuses a null one.
#define OZRI_BORDER_OF_EACH(stem, T, Layout) OZRI_BORDER_OF(stem, T, const T*, value, Layout)

// Pixels of the same size end up in the same code where all channels are written, so a further
// type costs little more than its entry points.
OZRI_BORDER_OF_ONE(ozriCopyConstBorder_8u_C1, uint8_t)
OZRI_BORDER_OF_ONE(ozriCopyConstBorder_16u_C1, uint16_t)
OZRI_BORDER_OF_ONE(ozriCopyConstBorder_16s_C1, int16_t)
OZRI_BORDER_OF_ONE(ozriCopyConstBorder_32s_C1, int32_t)
OZRI_BORDER_OF_ONE(ozriCopyConstBorder_32f_C1, float)
OZRI_BORDER_OF_EACH(ozriCopyConstBorder_8u_C3, uint8_t, C3)
OZRI_BORDER_OF_EACH(ozriCopyConstBorder_16u_C3, uint16_t, C3)
OZRI_BORDER_OF_EACH(ozriCopyConstBorder_16s_C3, int16_t, C3)
OZRI_BORDER_OF_EACH(ozriCopyConstBorder_32s_C3, int32_t, C3)
OZRI_BORDER_OF_EACH(ozriCopyConstBorder_32f_C3, float, C3)
OZRI_BORDER_OF_EACH(ozriCopyConstBorder_8u_C4, uint8_t, C4)
OZRI_BORDER_OF_EACH(ozriCopyConstBorder_16u_C4, uint16_t, C4)
OZRI_BORDER_OF_EACH(ozriCopyConstBorder_16s_C4, int16_t, C4)
OZRI_BORDER_OF_EACH(ozriCopyConstBorder_32s_C4, int32_t, C4)
OZRI_BORDER_OF_EACH(ozriCopyConstBorder_32f_C4, float, C4)
OZRI_BORDER_OF_EACH(ozriCopyConstBorder_8u_AC4, uint8_t, AC4)
OZRI_BORDER_OF_EACH(ozriCopyConstBorder_16u_AC4, uint16_t, AC4)
OZRI_BORDER_OF_EACH(ozriCopyConstBorder_16s_AC4, int16_t, AC4)
OZRI_BORDER_OF_EACH(ozriCopyConstBorder_32s_AC4, int32_t, AC4)
OZRI_BORDER_OF_EACH(ozriCopyConstBorder_32f_AC4, float, AC4)

OZRI_BORDER(ozriCopyReplicateBorder_8u_C1, uint8_t, C1, Replicate)
OZRI_BORDER(ozriCopyReplicateBorder_16u_C1, uint16_t, C1, Replicate)
OZRI_BORDER(ozriCopyReplicateBorder_16s_C1, int16_t, C1, Replicate)
OZRI_BORDER(ozriCopyReplicateBorder_32s_C1, int32_t, C1, Replicate)
OZRI_BORDER(ozriCopyReplicateBorder_32f_C1, float, C1, Replicate)
OZRI_BORDER(ozriCopyReplicateBorder_8u_C3, uint8_t, C3, Replicate)
OZRI_BORDER(ozriCopyReplicateBorder_16u_C3, uint16_t, C3, Replicate)
OZRI_BORDER(ozriCopyReplicateBorder_16s_C3, int16_t, C3, Replicate)
OZRI_BORDER(ozriCopyReplicateBorder_32s_C3, int32_t, C3, Replicate)
OZRI_BORDER(ozriCopyReplicateBorder_32f_C3, float, C3, Replicate)
OZRI_BORDER(ozriCopyReplicateBorder_8u_C4, uint8_t, C4, Replicate)
OZRI_BORDER(ozriCopyReplicateBorder_16u_C4, uint16_t, C4, Replicate)
OZRI_BORDER(ozriCopyReplicateBorder_16s_C4, int16_t, C4, Replicate)
OZRI_BORDER(ozriCopyReplicateBorder_32s_C4, int32_t, C4, Replicate)
OZRI_BORDER(ozriCopyReplicateBorder_32f_C4, float, C4, Replicate)
OZRI_BORDER(ozriCopyReplicateBorder_8u_AC4, uint8_t, AC4, Replicate)
OZRI_BORDER(ozriCopyReplicateBorder_16u_AC4, uint16_t, AC4, Replicate)
OZRI_BORDER(ozriCopyReplicateBorder_16s_AC4, int16_t, AC4, Replicate)
OZRI_BORDER(ozriCopyReplicateBorder_32s_AC4, int32_t, AC4, Replicate)
OZRI_BORDER(ozriCopyReplicateBorder_32f_AC4, float, AC4, Replicate)

OZRI_BORDER(ozriCopyMirrorBorder_8u_C1, uint8_t, C1, Mirror)
OZRI_BORDER(ozriCopyMirrorBorder_16u_C1, uint16_t, C1, Mirror)
OZRI_BORDER(ozriCopyMirrorBorder_16s_C1, int16_t, C1, Mirror)
OZRI_BORDER(ozriCopyMirrorBorder_32s_C1, int32_t, C1, Mirror)
OZRI_BORDER(ozriCopyMirrorBorder_32f_C1, float, C1, Mirror)
OZRI_BORDER(ozriCopyMirrorBorder_8u_C3, uint8_t, C3, Mirror)
OZRI_BORDER(ozriCopyMirrorBorder_16u_C3, uint16_t, C3, Mirror)
OZRI_BORDER(ozriCopyMirrorBorder_16s_C3, int16_t, C3, Mirror)
OZRI_BORDER(ozriCopyMirrorBorder_32s_C3, int32_t, C3, Mirror)
OZRI_BORDER(ozriCopyMirrorBorder_32f_C3, float, C3, Mirror)
OZRI_BORDER(ozriCopyMirrorBorder_8u_C4, uint8_t, C4, Mirror)
OZRI_BORDER(ozriCopyMirrorBorder_16u_C4, uint16_t, C4, Mirror)
OZRI_BORDER(ozriCopyMirrorBorder_16s_C4, int16_t, C4, Mirror)
OZRI_BORDER(ozriCopyMirrorBorder_32s_C4, int32_t, C4, Mirror)
OZRI_BORDER(ozriCopyMirrorBorder_32f_C4, float, C4, Mirror)

OZRI_BORDER(ozriCopyWrapBorder_32s_C1, int32_t, C1, Wrap)
OZRI_BORDER(ozriCopyWrapBorder_32f_C1, float, C1, Wrap)
