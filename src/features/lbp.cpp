// Local binary patterns: codes with a bit for each neighbour that is at least as large as the pixel.
#include <array>

#include "border/neighbourhoods.h"
#include "core/checks.h"
#include "core/simd.h"
#include "features/neighbours.h"
#include "ozri/features.h"

namespace ozri::wide {
namespace {

// Turns each pixel into a code that tells which pixels on a ring around it are at least as large.
// The exported functions pick one of four kernels by mode, which settles where on the ring bit 0
// lies and which way the bits run. Wide enough images are read in place, with vectors along the
// row and single pixels beside edges that repeat; narrower ones go through windows of copied rows.
// Both ways end in the same vector code, which needs at least a vector of pixels.
struct Offset {
  int dy, dx;
};

// Neighbours clockwise from the one above to the left.
struct Ring3x3 {
  static constexpr int reach = 1, count = 8;
  static constexpr Offset at[count] = {{-1, -1}, {-1, 0}, {-1, 1}, {0, 1}, {1, 1}, {1, 0}, {1, -1}, {0, -1}};
};
// Straight neighbours are two pixels away, diagonal ones only one. The order is that of Ring3x3,
// so a mode assigns the bits to the same directions.
struct Ring5x5 {
  static constexpr int reach = 2, count = 8;
  static constexpr Offset at[count] = {{-1, -1}, {-2, 0}, {-1, 1}, {0, 2}, {1, 1}, {2, 0}, {1, -1}, {0, -2}};
};
struct WideRing5x5 {
  static constexpr int reach = 2, count = 16;
  static constexpr Offset at[count] = {{-1, -2}, {-1, -1}, {-2, -1}, {-2, 0}, {-2, 1}, {-1, 1}, {-1, 2}, {0, 2},
                                       {1, 2},   {1, 1},   {2, 1},   {2, 0},  {2, -1}, {1, -1}, {1, -2}, {0, -2}};
};

// All bits of a byte for each neighbour, of a vector of them, that is at least as large. NaN is not, and has no such
// neighbours.
inline Vec<uint8_t> reaches(const uint8_t* neighbours, const uint8_t* centres) {
  const auto centre = load(centres);
  // The minimum equals the centre just where the neighbour is not smaller: min(7, 5) is 5, but
  // min(4, 5) is not.
  return hn::VecFromMask(hn::Min(load(neighbours), centre) == centre);
}
inline Vec<uint8_t> reaches(const float* neighbours, const float* centres) {
  const auto some = [=](size_t i) {
    i *= lanes<float>;
    return bits<int32_t>(hn::VecFromMask(load(neighbours + i) >= load(centres + i)));
  };
  // Masks are 0 or -1, which signed narrowing keeps, so four vectors of floats become one of bytes
  // that are 0 or 255.
  const auto words = [=](size_t i) { return inRowOrder(narrow<int16_t>({some(i), some(i + 1)})); };
  return bits<uint8_t>(inRowOrder(narrow<int8_t>({words(0), words(2)})));
}

template <class Ring, int mode, class T, class Code> class Patterns {
 public:
  using Around = RowsAround<T, Ring::reach>;

  // Images hardly wider than a vector, from copies of their rows.
  void operator()(const WindowRows<T>& window, Code* to, size_t n) const { codes(Around(window), n, to); }

  // A row, straight from the image.
  static void makeRow(const Around& rows, Readable columns, int width, Code* to) {
    // Only a side that repeats needs single pixels: with width 100 and reach 2 they are columns 0,
    // 1, 98 and 99. Where the image goes on in memory, vectors run up to that side.
    const int begin = columns.first < 0 ? 0 : Ring::reach, end = columns.last >= width ? width : width - Ring::reach;
    for (int x = 0; x < begin; ++x) one(rows, columns, x, to);
    Around inner = rows;
    // Moves a copy of the row pointers, since the right edge still needs the old ones.
    for (const T*& row : inner.row) row += begin;
    codes(inner, end - begin, to + begin);
    for (int x = end; x < width; ++x) one(rows, columns, x, to);
  }

 private:
  // The one that sets each bit.
  static constexpr auto neighbours = [] {
    constexpr int n = Ring::count;
    std::array<Offset, n> all{};
    for (int bit = 0; bit < n; ++bit) {
      // Places on the ring for each mode. With 8 neighbours, bits 0, 1 and 2 come from places 0,
      // 7, 6 in mode 0, from 0, 1, 2 in mode 1, from 7, 6, 5 in mode 2 and from 7, 0, 1 in mode 3.
      const int from[] = {(n - bit) % n, bit, n - 1 - bit, (bit + n - 1) % n};
      all[bit] = Ring::at[from[mode]];
    }
    return all;
  }();

  static void one(const Around& rows, Readable columns, int x, Code* to) {
    const T centre = loadOne<T>(rows[0] + x);
    int code = 0;
    for (int bit = Ring::count; bit-- > 0;) {
      const auto [dy, dx] = neighbours[bit];
      // Only the column is clamped here, as RowsAround has already chosen the nearest rows.
      code = 2 * code + (loadOne<T>(rows[dy] + columns.nearest(x + dx)) >= centre);
    }
    storeOne<Code>(static_cast<Code>(code), to + x);
  }

  // n codes, at least a vector of them.
  static void codes(const Around rows, size_t n, Code* to) {
    const auto some = [rows, to](size_t x) {
      if constexpr (sizeof(Code) == 1) {
        store(eightBits<0>(rows, x), to + x);
      } else {
        const auto both = interleaved<Code>(eightBits<0>(rows, x), eightBits<8>(rows, x));
        storeHalves(both.low, to + x, to + x + lanes<Code>);
        // Each half holds 8 codes, and interleaving works within halves: low has codes 0 to 7 and
        // 16 to 23, high has those between and after.
        storeHalves(both.high, to + x + 8, to + x + lanes<Code> + 8);
      }
    };
    constexpr size_t step = lanes<uint8_t>;
    // The last vector ends exactly at n and may overlap the one before: 70 codes in steps of 32
    // start at 0, 32 and 38. With n below a vector, n - step would wrap around.
    for (size_t x = 0; x + step < n; x += step) some(x);
    some(n - step);
  }

  // From the highest bit on: those before it move up. With a mask for each, there would be too few registers.
  template <int lowest> [[gnu::always_inline]] static Vec<uint8_t> eightBits(const Around& rows, size_t x) {
    auto all = zero<uint8_t>();
#pragma GCC unroll 8
    for (int bit = lowest + 7; bit >= lowest; --bit) {
      const auto [dy, dx] = neighbours[bit];
      // A mask of 255 is -1 in a byte, so subtracting it sets the lowest bit that doubling has
      // just cleared.
      all = all + all - reaches(rows[dy] + x + dx, rows[0] + x);
    }
    return all;
  }
};

template <class Ring, int mode, class T, class Code>
Status patterns(Image<const T> src, Image<Code> dst, RoiSize size, BorderType border) {
  using Kernel = Patterns<Ring, mode, T, Code>;
  constexpr int reach = Ring::reach;
  // Without this, the columns between the two edges could be fewer than a vector.
  if (size.width < leastPixels + 2 * reach) {
    // Keeps the sides that go on in memory and makes the others repeat, as Readable does for wide
    // images.
    const auto edges = static_cast<BorderType>(BorderReplicate | (border & BorderInMemory));
    const Surroundings<T, C1> image(src, size, reachOf({2 * reach + 1, 2 * reach + 1}), edges, nullptr);
    return eachWindow<T>(image, dst, Workspace(), Kernel());
  }
  const ReadableArea readable(size, border);
  for (int y = 0; y < size.height; ++y)
    Kernel::makeRow(RowsAround<T, reach>(src, y, readable.rows), readable.columns, size.width, dst.row(y));
  return StatusOk;
}

template <class Ring, class T, class Code>
Status patterns(const T* src, int srcStep, Code* dst, int dstStep, RoiSize size, int mode, BorderType border) {
  if (Status s = firstError({pointers(src, dst), sides(size)})) return s;
  constexpr decltype(&patterns<Ring, 0, T, Code>) modes[] = {patterns<Ring, 0, T, Code>, patterns<Ring, 1, T, Code>,
                                                             patterns<Ring, 2, T, Code>, patterns<Ring, 3, T, Code>};
  // Only the two lowest bits of the mode count, so 5 acts as 1 and every value finds an entry.
  return modes[mode & 3](Image(src, srcStep), Image(dst, dstStep), size, border);
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri::wide;

#define PATTERNS(name, T, Code, Ring)                                                                              \
  extern "C" Status name(const T* src, int32_t srcStep, Code* dst, int32_t dstStep, RoiSize roiSize, int32_t mode, \
                         BorderType borderType, int32_t) {                                                         \
    return patterns<Ring>(src, srcStep, dst, dstStep, roiSize, mode, borderType);                                  \
  }
PATTERNS(ozriLBPImageMode3x3_8u_C1R, uint8_t, uint8_t, Ring3x3)
PATTERNS(ozriLBPImageMode3x3_32f8u_C1R, float, uint8_t, Ring3x3)
PATTERNS(ozriLBPImageMode5x5_8u_C1R, uint8_t, uint8_t, Ring5x5)
PATTERNS(ozriLBPImageMode5x5_32f8u_C1R, float, uint8_t, Ring5x5)
PATTERNS(ozriLBPImageMode5x5_8u16u_C1R, uint8_t, uint16_t, WideRing5x5)
PATTERNS(ozriLBPImageMode5x5_32f16u_C1R, float, uint16_t, WideRing5x5)
