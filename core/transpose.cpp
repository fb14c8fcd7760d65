/*
 * Swaps the rows and columns of images whose pixels take 1 to 16 bytes, moving pixels as plain
 * bytes so that types of one size share code. An image is cut into square tiles: take transposes a
 * piece of the source into the tile's own buffer, and put or stream then copies it to the mirrored
 * place in the destination. Separate images need one tile at a time, a square image transposed in
 * place needs two, one for each side of the diagonal. The exported functions at the end lead to
 * one way or the other.
 */
#include "core/transpose.h"

#include <algorithm>

#include "core/cache.h"
#include "core/checks.h"
#include "core/simd.h"
#include "core/vectors.h"
#include "ozri/transpose.h"

namespace ozri {
namespace {

// A square piece of the source, as it lies in the destination. Going by way of it, an image is read and written in
// whole cache lines, and it makes no difference how far its rows are apart.
template <int pixel> class Tile {
  // Pixels whose size three divides take the room of the next larger ones while they change places.
  static constexpr int room = pixel % 3 ? pixel : pixel / 3 * 4;
  using Unit = std::conditional_t<room == 1, uint8_t,
                                  std::conditional_t<room == 2, uint16_t,  //
                                                     std::conditional_t<room == 4, uint32_t, uint64_t>>>;

 public:
  static constexpr int side = pixel == room ? 64 / pixel : 16;  // whole cache lines where it can be
  static constexpr bool fillsLines = pixel == room;

  // Width and height are those of the transposed piece: 10 columns and 20 rows of source make a
  // tile 20 wide and 10 high. For a full tile takeBlocks is inlined with constant sizes.
  void take(const uint8_t* src, ptrdiff_t step, int columns, int rows) {
    width = rows;
    height = columns;
    if (full())
      takeBlocks(src, step, side, side);
    else
      takePart(src, step);
  }

  void put(uint8_t* dst, ptrdiff_t step) const {
    // The result is the same either way, but here the length is a constant that the compiler can
    // expand in place of a call.
    if (width == side) {
      for (int y = 0; y < height; ++y, dst += step) std::memcpy(dst, bytes + y * pitch, side * pixel);
    } else {
      for (int y = 0; y < height; ++y, dst += step) std::memcpy(dst, bytes + y * pitch, width * pixel);
    }
  }

  // Only for whole tiles whose rows are cache lines.
  void stream(uint8_t* dst, ptrdiff_t step) const {
    // Streaming needs dst and step to be multiples of 16. Rows have exactly 64 bytes just where
    // fillsLines holds; with pixels of 3 bytes they have 48.
    for (int y = 0; y < side; ++y, dst += step)
      for (int i = 0; i < 64; i += 16) hn::Stream(load(bytes + y * pitch + i), Tag<uint8_t>(), dst + i);
  }
  bool full() const { return width == side && height == side; }

 private:
  // A block has as many columns as a vector has rooms, and at most 8 rows: 16 by 8 for pixels of 1
  // byte, 4 by 4 for 3 or 4 bytes, 1 by 1 for 12 or 16.
  static constexpr int blockColumns = 16 / room, blockRows = std::min(blockColumns, 8);
  // What the packed pixels of a block leave of a vector: 16 - 4 * 3 = 4 bytes for pixels of 3. The
  // pitch grows by it, because the last store in a tile row still writes 16 bytes and would
  // otherwise spill into the next row or past the buffer.
  static constexpr int spare = 16 - blockColumns * pixel;
  static constexpr int pitch = side * pixel + spare;

  uint8_t* at(int x, int y) { return bytes + y * pitch + x * pixel; }

  HWY_NOINLINE void takePart(const uint8_t* src, ptrdiff_t step) {
    const int columns = height, rows = width;
    // takeBlocks loads 16 bytes at the start of each row, so a block's worth of columns isn't
    // enough: five pixels of 3 bytes have only 15 bytes and are copied singly, six have 18 and
    // pass.
    if (columns * pixel >= 16 && rows >= blockRows) return takeBlocks(src, step, columns, rows);
    for (int y = 0; y < rows; ++y)
      for (int x = 0; x < columns; ++x) std::memcpy(at(y, x), src + y * step + x * pixel, pixel);
  }

  // The last blocks of a row and of a column may overlap the ones before.
  HWY_INLINE void takeBlocks(const uint8_t* src, ptrdiff_t step, int columns, int rows) {
    for (int y = 0; y < rows; y += blockRows) {
      // With 20 rows in blocks of 8, y runs 0, 8, 12, and 12 + 8 ends the loop. It has to rise,
      // since each block overwrites the spare bytes stored behind the one before.
      y = std::min(y, rows - blockRows);
      takeBlock<true>(src + y * step, step, at(y, 0));
      for (int x = blockColumns; x < columns; x += blockColumns) {
        x = std::min(x, columns - blockColumns);
        takeBlock<false>(src + y * step + x * pixel, step, at(y, x));
      }
    }
  }

  // A vector holds more than the pixels of a block where they don't fill it: behind them at the start of a row, before
  // them elsewhere, so that nothing outside the row is read.
  template <bool rowStart> static Vec<Unit> spread(const uint8_t* src) {
    if constexpr (spare == 0) return bits<Unit>(load(src));
    // For pixels of 3 bytes at the row's start, bytes 0 1 2 go to 0 1 2, bytes 3 4 5 to 4 5 6, and
    // byte 3 of each room becomes 0. Elsewhere the load begins 4 bytes early and the indices rise
    // by 4.
    constexpr int before = rowStart ? 0 : spare;
    return bits<Unit>(hn::TableLookupBytesOr0(
        load(src - before),
        byteVector<[](int i) { return i % room < pixel ? before + i / room * pixel + i % room : 0x80; }>()));
  }

  template <bool rowStart> static void takeBlock(const uint8_t* src, ptrdiff_t step, uint8_t* to) {
    Vec<Unit> v[blockRows], next[blockRows];
    for (int i = 0; i < blockRows; ++i) v[i] = spread<rowStart>(src + i * step);
    // Each round pairs the rows of one half with those of the other.
    for (int round = 1; round < blockRows; round *= 2) {
      // With rows a, b, c, d of four pixels, the first round makes a0 c0 a1 c1 from a and c, and
      // b0 d0 b1 d1 from b and d; the second makes a0 b0 c0 d0, which is a column.
      for (int i = 0; i < blockRows / 2; ++i) {
        next[2 * i] = hn::InterleaveLower(Tag<Unit>(), v[i], v[i + blockRows / 2]);
        next[2 * i + 1] = hn::InterleaveUpper(Tag<Unit>(), v[i], v[i + blockRows / 2]);
      }
      std::copy(next, next + blockRows, v);
    }
    for (int i = 0; i < blockRows; ++i) {
      auto column = bits<uint8_t>(v[i]);
      // Eight rows of 16 single bytes: each vector ends up with two columns of 8, so its halves go
      // to two neighbouring tile rows.
      if constexpr (blockRows < blockColumns) {
        _mm_storel_epi64(reinterpret_cast<__m128i*>(to + 2 * i * pitch), column.raw);
        _mm_storeh_pi(reinterpret_cast<__m64*>(to + (2 * i + 1) * pitch), _mm_castsi128_ps(column.raw));
      } else {
        // Closes the gaps that spread opened: byte 3 comes from byte 4 again, and the last 4 bytes
        // are 0.
        if constexpr (spare > 0)
          column = hn::TableLookupBytesOr0(
              column, byteVector<[](int i) { return i < 16 - spare ? i / pixel * room + i % pixel : 0x80; }>());
        store(column, to + i * pitch);
      }
    }
  }

  int width, height;
  alignas(64) uint8_t bytes[side * pitch];
};

}  // namespace

template <int pixel> void transposeImage(Image<const uint8_t> src, Image<uint8_t> dst, RoiSize size) {
  Tile<pixel> tile;
  constexpr int side = tile.side;
  // The low six bits of the OR are 0 only if both address and step are multiples of 64. Tiles of
  // 64-byte rows then all begin on a cache line.
  const bool linesMatch = (reinterpret_cast<uintptr_t>(dst.first) | static_cast<uintptr_t>(dst.step)) % 64 == 0;
  // The factor 2 counts the bytes of source and destination together.
  const bool pastCache = tile.fillsLines && linesMatch &&
                         worthStreaming(size_t{2 * pixel} * static_cast<size_t>(size.width) * size.height, 0x100000);
  for (int x = 0; x < size.width; x += side)
    for (int y = 0; y < size.height; y += side) {
      tile.take(src.row(y) + ptrdiff_t{x} * pixel, src.step, std::min(side, size.width - x),
                std::min(side, size.height - y));
      uint8_t* to = dst.row(x) + ptrdiff_t{y} * pixel;
      if (pastCache && tile.full())
        tile.stream(to, dst.step);
      else
        tile.put(to, dst.step);
    }
  if (pastCache) finishStreaming();
}

// The body of the template is in this file, so other files can rely on these sizes only; the rest
// are instantiated by transpose below.
template void transposeImage<1>(Image<const uint8_t>, Image<uint8_t>, RoiSize);
template void transposeImage<2>(Image<const uint8_t>, Image<uint8_t>, RoiSize);
template void transposeImage<4>(Image<const uint8_t>, Image<uint8_t>, RoiSize);

namespace {

// Tiles change places across the diagonal.
template <int channels, class T> Status transposeInPlace(T* srcDst, int step, RoiSize size) {
  if (Status s = firstError({pointers(srcDst), sides(size), require(size.width == size.height, StatusSizeError)}))
    return s;
  constexpr int pixel = channels * sizeof(T);
  const Image image(reinterpret_cast<uint8_t*>(srcDst), step);
  Tile<pixel> upper, lower;
  constexpr int side = upper.side;
  // Only tiles on and above the diagonal are visited, as each also deals with its mirror image. At
  // 100 pixels of 1 byte these are (0, 0), (64, 0) and (64, 64), the second 36 wide and 64 high.
  for (int y = 0; y < size.height; y += side)
    for (int x = y; x < size.width; x += side) {
      uint8_t *const here = image.row(y) + ptrdiff_t{x} * pixel, *const there = image.row(x) + ptrdiff_t{y} * pixel;
      const int width = std::min(side, size.width - x), height = std::min(side, size.height - y);
      upper.take(here, step, width, height);
      // Both pieces must be taken before either is put, or the first put would destroy the other's
      // source. On the diagonal they are the same piece, and one tile does.
      if (x != y) {
        lower.take(there, step, height, width);
        lower.put(here, step);
      }
      upper.put(there, step);
    }
  return StatusOk;
}

template <int channels, class T> Status transpose(const T* src, int srcStep, T* dst, int dstStep, RoiSize size) {
  // This comes before the checks because transposeInPlace makes its own, including that the image
  // is square.
  if (src == dst && srcStep == dstStep) return transposeInPlace<channels>(dst, dstStep, size);
  if (Status s = firstError({pointers(src, dst), sides(size)})) return s;
  transposeImage<channels * sizeof(T)>({reinterpret_cast<const uint8_t*>(src), srcStep},
                                       {reinterpret_cast<uint8_t*>(dst), dstStep}, size);
  return StatusOk;
}

}  // namespace
}  // namespace ozri

using namespace ozri;

#define OZRI_TRANSPOSE(name, T, channels)                                                              \
  extern "C" Status name##R(const T* src, int32_t srcStep, T* dst, int32_t dstStep, RoiSize roiSize) { \
    return transpose<channels>(raw(src), srcStep, raw(dst), dstStep, roiSize);                         \
  }                                                                                                    \
  extern "C" Status name##IR(T* srcDst, int32_t srcDstStep, RoiSize roiSize) {                         \
    return transposeInPlace<channels>(raw(srcDst), srcDstStep, roiSize);                               \
  }

// Only the size of a pixel selects the code: 16u_C1 and 16s_C1 both run transposeImage<2>, and
// 8u_C4 shares its tiles with 32f_C1.
OZRI_TRANSPOSE(ozriTranspose_8u_C1, uint8_t, 1)
OZRI_TRANSPOSE(ozriTranspose_8u_C3, uint8_t, 3)
OZRI_TRANSPOSE(ozriTranspose_8u_C4, uint8_t, 4)

OZRI_TRANSPOSE(ozriTranspose_16u_C1, uint16_t, 1)
OZRI_TRANSPOSE(ozriTranspose_16u_C3, uint16_t, 3)
OZRI_TRANSPOSE(ozriTranspose_16u_C4, uint16_t, 4)

OZRI_TRANSPOSE(ozriTranspose_16s_C1, int16_t, 1)
OZRI_TRANSPOSE(ozriTranspose_16s_C3, int16_t, 3)
OZRI_TRANSPOSE(ozriTranspose_16s_C4, int16_t, 4)

OZRI_TRANSPOSE(ozriTranspose_32s_C1, int32_t, 1)
OZRI_TRANSPOSE(ozriTranspose_32s_C3, int32_t, 3)
OZRI_TRANSPOSE(ozriTranspose_32s_C4, int32_t, 4)

OZRI_TRANSPOSE(ozriTranspose_32f_C1, float, 1)
OZRI_TRANSPOSE(ozriTranspose_32f_C3, float, 3)
OZRI_TRANSPOSE(ozriTranspose_32f_C4, float, 4)
