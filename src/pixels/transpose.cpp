#include "pixels/transpose.h"

#include <algorithm>
#include <numeric>

#include "core/cache.h"
#include "core/checks.h"
#include "core/firstbytes.h"
#include "core/simd.h"
#include "core/vectors.h"
#include "ozri/transpose.h"

namespace ozri {
namespace {

// How pixels change places, in blocks of one or more vectors.
template <int pixel> struct Turn {
  // Pixels whose size three divides take the room of the next larger ones meanwhile, and a vector holds fewer of them.
  static constexpr int room = pixel % 3 ? pixel : pixel / 3 * 4;
  static constexpr int blockSide = std::min(16 / room, 8), vectors = blockSide * blockSide * room / 16;
  static constexpr int spare = 16 - 16 / room * pixel;
  using Unit = hwy::UnsignedFromSize<std::min(room, 8)>;

  // A part of the source with at most this many rows and columns is turned at a time. Its columns fill cache lines.
  static constexpr int side = spare == 0 ? 64 / pixel : 16;
  // How many columns the first parts have. In images that leave the cache they end where a line does, or just before:
  // a line in two parts is fetched twice. Parts narrower than a line share it anyway, and narrow images would lose more
  // by one part more.
  static int firstSide(const uint8_t* image, RoiSize size) {
    int first = side;
    const int64_t bytes = int64_t{size.width} * size.height * pixel;
    if (bytes <= 0x80000 || size.width < 16 * side) return first;
    constexpr int line = std::gcd(64, side * pixel);  // less than a whole one, where only some parts end with one
    const auto toLine = [=](int columns) { return -reinterpret_cast<uintptr_t>(image + columns * pixel) % line; };
    for (int columns = side - 1; columns > 0; --columns)
      if (toLine(columns) < toLine(first)) first = columns;
    return first;
  }
  // Where the part ends that begins at a column or row.
  static ptrdiff_t endOf(ptrdiff_t begin, int first, ptrdiff_t length) {
    return std::min(begin == 0 ? first : begin + side, length);
  }

  // Writes up to `spare` bytes too many behind each row of dst.
  static void run(const uint8_t* src, ptrdiff_t srcStep, int columns, int rows, uint8_t* dst, ptrdiff_t dstStep) {
    if (columns == side && rows == side)
      blocks(src, srcStep, side, side, dst, dstStep);
    else
      smaller(src, srcStep, columns, rows, dst, dstStep);
  }

 private:
  [[gnu::noinline]] static void smaller(const uint8_t* src, ptrdiff_t srcStep, int columns, int rows, uint8_t* dst,
                                        ptrdiff_t dstStep) {
    if (columns * pixel >= std::min(16, 8 * pixel) && rows >= blockSide)
      return blocks(src, srcStep, columns, rows, dst, dstStep);
    for (int y = 0; y < rows; ++y)
      for (int x = 0; x < columns; ++x)
        std::memcpy(dst + x * dstStep + y * pixel, src + y * srcStep + x * pixel, pixel);
  }

  // The last blocks of a row and of a column may overlap the ones before.
  [[gnu::always_inline]] static void blocks(const uint8_t* src, ptrdiff_t srcStep, int columns, int rows, uint8_t* dst,
                                            ptrdiff_t dstStep) {
    for (int y = 0; y < rows; y += blockSide) {
      y = std::min(y, rows - blockSide);
      block<true>(src + y * srcStep, srcStep, dst + y * pixel, dstStep);
      for (int x = blockSide; x < columns; x += blockSide) {
        x = std::min(x, columns - blockSide);
        block<false>(src + y * srcStep + x * pixel, srcStep, dst + x * dstStep + y * pixel, dstStep);
      }
    }
  }

  template <bool rowStart> static void block(const uint8_t* src, ptrdiff_t srcStep, uint8_t* dst, ptrdiff_t dstStep) {
    Vec<Unit> v[vectors], next[vectors];
    for (int i = 0; i < vectors; ++i) {
      const uint8_t* const row = src + i * srcStep;
      if constexpr (pixel == 1)  // two rows of half a vector each
        v[i] = hn::InterleaveLower(Tag<Unit>(), Vec<uint8_t>{firstBytes<8>(row)},
                                   Vec<uint8_t>{firstBytes<8>(row + vectors * srcStep)});
      else
        v[i] = spread<rowStart>(row);
    }
    // Each round pairs the rows of one half with those of the other.
    for (int round = 1; round < vectors; round *= 2) {
      for (int i = 0; i < vectors / 2; ++i) {
        next[2 * i] = hn::InterleaveLower(Tag<Unit>(), v[i], v[i + vectors / 2]);
        next[2 * i + 1] = hn::InterleaveUpper(Tag<Unit>(), v[i], v[i + vectors / 2]);
      }
      std::copy(next, next + vectors, v);
    }
    for (int i = 0; i < vectors; ++i) {
      auto column = bits<uint8_t>(v[i]);
      if constexpr (pixel == 1) {
        _mm_storel_epi64(reinterpret_cast<__m128i*>(dst + 2 * i * dstStep), column.raw);
        _mm_storeh_pi(reinterpret_cast<__m64*>(dst + (2 * i + 1) * dstStep), _mm_castsi128_ps(column.raw));
      } else {
        if constexpr (spare > 0)
          column = hn::TableLookupBytesOr0(
              column, byteVector<[](int i) { return i < 16 - spare ? i / pixel * room + i % pixel : 0x80; }>());
        store(column, dst + i * dstStep);
      }
    }
  }

  // Where a vector holds more than the pixels of a block, it lies behind them at the start of a row and before them
  // elsewhere, so that nothing outside the row is read.
  template <bool rowStart> static Vec<Unit> spread(const uint8_t* src) {
    if constexpr (spare == 0) return bits<Unit>(load(src));
    constexpr int before = rowStart ? 0 : spare;
    return bits<Unit>(hn::TableLookupBytesOr0(
        load(src - before),
        byteVector<[](int i) { return i % room < pixel ? before + i / room * pixel + i % room : 0x80; }>()));
  }
};

// A part of the source as it will lie in the destination, to be written there row by row.
template <int pixel> class Tile {
  static constexpr int side = Turn<pixel>::side, pitch = side * pixel + Turn<pixel>::spare;

 public:
  void take(const uint8_t* src, ptrdiff_t step, int columns, int rows) {
    width = rows;
    height = columns;
    Turn<pixel>::run(src, step, columns, rows, bytes, pitch);
  }
  // The same by itself: next to stream() the compiler puts its loads and stores in an order that takes up to twice as
  // long.
  [[gnu::noinline]] void takeToStream(const uint8_t* src, ptrdiff_t step, int columns, int rows) {
    take(src, step, columns, rows);
  }

  void put(uint8_t* dst, ptrdiff_t step) const {
    if (width == side) {
      for (int y = 0; y < height; ++y, dst += step) std::memcpy(dst, bytes + y * pitch, side * pixel);
    } else {
      for (int y = 0; y < height; ++y, dst += step) std::memcpy(dst, bytes + y * pitch, width * pixel);
    }
  }

  // Past the cache, if its rows are whole lines of it.
  void stream(uint8_t* dst, ptrdiff_t step) const {
    if (width < side) return put(dst, step);
    for (int y = 0; y < height; ++y, dst += step)
      for (int i = 0; i < 64; i += 16) hn::Stream(load(bytes + y * pitch + i), Tag<uint8_t>(), dst + i);
  }

 private:
  int width, height;
  alignas(64) uint8_t bytes[side * pitch];
};

}  // namespace

template <int pixel> void transposeImage(Image<const uint8_t> src, Image<uint8_t> dst, RoiSize size) {
  const size_t bytes = static_cast<size_t>(size.width) * static_cast<size_t>(size.height) * pixel;
  const bool linesMatch = (reinterpret_cast<uintptr_t>(dst.first) | static_cast<uintptr_t>(dst.step)) % 64 == 0;
  const bool pastCache = Turn<pixel>::spare == 0 && linesMatch && worthStreaming(2 * bytes, 0x100000);
  // Lines of the cache that are as far apart as this push out one another before they are full.
  const bool direct = Turn<pixel>::spare == 0 && !pastCache && dst.step % 512 != 0;
  const int firstColumns = Turn<pixel>::firstSide(src.first, size);
  Tile<pixel> tile;
  for (ptrdiff_t x = 0, right; x < size.width; x = right) {
    right = Turn<pixel>::endOf(x, firstColumns, size.width);
    const int columns = static_cast<int>(right - x);
    for (ptrdiff_t y = 0; y < size.height; y += Turn<pixel>::side) {
      const uint8_t* from = src.row(y) + x * pixel;
      uint8_t* to = dst.row(x) + y * pixel;
      const int rows = static_cast<int>(std::min<ptrdiff_t>(Turn<pixel>::side, size.height - y));
      if (direct) {
        Turn<pixel>::run(from, src.step, columns, rows, to, dst.step);
        continue;
      }
      if (pastCache) {
        tile.takeToStream(from, src.step, columns, rows);
        tile.stream(to, dst.step);
      } else {
        tile.take(from, src.step, columns, rows);
        tile.put(to, dst.step);
      }
    }
  }
  if (pastCache) finishStreaming();
}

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
  const ptrdiff_t length = size.width;
  const int first = Turn<pixel>::firstSide(image.first, size);
  Tile<pixel> upper, lower;
  for (ptrdiff_t y = 0, below; y < length; y = below) {
    below = Turn<pixel>::endOf(y, first, length);
    for (ptrdiff_t x = y, right; x < length; x = right) {
      right = Turn<pixel>::endOf(x, first, length);
      uint8_t *const here = image.row(y) + x * pixel, *const there = image.row(x) + y * pixel;
      const int width = static_cast<int>(right - x), height = static_cast<int>(below - y);
      upper.take(here, step, width, height);
      if (x != y) {
        lower.take(there, step, height, width);
        lower.put(here, step);
      }
      upper.put(there, step);
    }
  }
  return StatusOk;
}

template <int channels, class T> Status transpose(const T* src, int srcStep, T* dst, int dstStep, RoiSize size) {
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
