// Local binary patterns: codes with a bit for each neighbour that is at least as large as the pixel.
#include "core/checks.h"
#include "core/simd.h"
#include "features/neighbours.h"
#include "ozri/features.h"

namespace ozri::wide {
namespace {

struct Offset {
  int dy, dx;
};

// Neighbours clockwise from the one above to the left.
struct Ring3x3 {
  static constexpr int reach = 1, count = 8;
  static constexpr Offset at[count] = {{-1, -1}, {-1, 0}, {-1, 1}, {0, 1}, {1, 1}, {1, 0}, {1, -1}, {0, -1}};
};
struct Ring5x5 {
  static constexpr int reach = 2, count = 8;
  static constexpr Offset at[count] = {{-1, -1}, {-2, 0}, {-1, 1}, {0, 2}, {1, 1}, {2, 0}, {1, -1}, {0, -2}};
};
struct WideRing5x5 {
  static constexpr int reach = 2, count = 16;
  static constexpr Offset at[count] = {{-1, -2}, {-1, -1}, {-2, -1}, {-2, 0}, {-2, 1}, {-1, 1}, {-1, 2}, {0, 2},
                                       {1, 2},   {1, 1},   {2, 1},   {2, 0},  {2, -1}, {1, -1}, {1, -2}, {0, -2}};
};

// The neighbour that sets a bit.
template <class Ring> constexpr Offset neighbourOf(int bit, int mode) {
  constexpr int n = Ring::count;
  const int from[] = {(n - bit) % n, bit, n - 1 - bit, (bit + n - 1) % n};
  return Ring::at[from[mode]];
}

// All bits of a byte for each neighbour, of a vector of them, that is at least as large. NaN is not, and has no such
// neighbours.
inline Vec<uint8_t> reaches(const uint8_t* neighbours, const uint8_t* centres) {
  const auto centre = load(centres);
  return hn::VecFromMask(hn::Min(load(neighbours), centre) == centre);
}
inline Vec<uint8_t> reaches(const float* neighbours, const float* centres) {
  const auto some = [=](size_t i) {
    i *= lanes<float>;
    return bits<int32_t>(hn::VecFromMask(load(neighbours + i) >= load(centres + i)));
  };
  const auto words = [=](size_t i) { return inRowOrder(narrow<int16_t>({some(i), some(i + 1)})); };
  return bits<uint8_t>(inRowOrder(narrow<int8_t>({words(0), words(2)})));
}

template <class T, class Ring> using Rows = RowsAround<T, Ring::reach>;

// Eight bits of the codes of a vector of pixels, from bit `first` on.
template <class Ring, int mode, int first, class T>
HWY_INLINE Vec<uint8_t> eightBits(const Rows<T, Ring>& rows, ptrdiff_t x) {
  auto all = zero<uint8_t>();
#pragma GCC unroll 8
  for (int bit = 0; bit < 8; ++bit) {
    const Offset n = neighbourOf<Ring>(first + bit, mode);
    all = hn::Or(all, hn::And(reaches(rows[n.dy] + x + n.dx, rows[0] + x), splat(static_cast<uint8_t>(1 << bit))));
  }
  return all;
}

template <class Ring, int mode, class T, class Code>
void patternRow(const Rows<T, Ring>& rows, Readable columns, int width, Code* to) {
  const auto one = [&](int64_t x) {
    const T centre = loadOne<T>(rows[0] + x);
    int code = 0;
    for (int bit = 0; bit < Ring::count; ++bit) {
      const Offset n = neighbourOf<Ring>(bit, mode);
      code |= (loadOne<T>(rows[n.dy] + columns.nearest(x + n.dx)) >= centre) << bit;
    }
    storeOne<Code>(static_cast<Code>(code), to + x);
  };
  constexpr int64_t n = lanes<uint8_t>;
  const auto vector = [](const Rows<T, Ring>& rows, int64_t x, Code* to) {
    const auto low = eightBits<Ring, mode, 0, T>(rows, x);
    if constexpr (sizeof(Code) == 1) {
      store(low, to + x);
    } else {
      const auto high = eightBits<Ring, mode, 8, T>(rows, x);
      const auto codes = interleaved<Code>(low, high);
      storeHalves(codes.low, to + x, to + x + n / 2);
      storeHalves(codes.high, to + x + 8, to + x + n / 2 + 8);
    }
  };
  // In short rows, from a copy of all that lies around them.
  const auto shortRow = [&](int64_t x) {
    constexpr int reach = Ring::reach;
    const int64_t length = std::min(width - x, n);
    T around[2 * reach + 1][n + 2 * reach] = {};
    Code codes[n];
    Rows<T, Ring> copies = rows;
    for (int k = 0; k <= 2 * reach; ++k) {
      for (int64_t i = 0; i < length + 2 * reach; ++i)
        around[k][i] = loadOne<T>(rows.row[k] + columns.nearest(x + i - reach));
      copies.row[k] = around[k] + reach;
    }
    vector(copies, 0, codes);
    std::memcpy(to + x, codes, length * sizeof(Code));
  };
  // Pixels all of whose neighbours may be read.
  const int64_t begin = std::clamp<int64_t>(columns.first + Ring::reach, 0, width);
  const int64_t end = std::min<int64_t>(columns.last - Ring::reach + 1, width);
  int64_t x = 0;
  if (end - begin < n) {
    for (; x < width; x += n) shortRow(x);
    return;
  }
  for (; x < begin; ++x) one(x);
  const Rows<T, Ring> here = rows;  // not loaded again after every store
  for (; x + n < end; x += n) vector(here, x, to);
  vector(here, end - n, to);
  for (x = end; x < width; ++x) one(x);
}

template <class Ring, class T, class Code>
Status patterns(const T* src, int srcStep, Code* dst, int dstStep, RoiSize size, int mode, BorderType border) {
  if (Status s = firstError({pointers(src, dst), sides(size)})) return s;
  using RowKernel = void (*)(const Rows<T, Ring>&, Readable, int, Code*);
  constexpr RowKernel kernels[] = {patternRow<Ring, 0, T, Code>, patternRow<Ring, 1, T, Code>,
                                   patternRow<Ring, 2, T, Code>, patternRow<Ring, 3, T, Code>};
  const ReadableArea around(size, border);
  for (int y = 0; y < size.height; ++y)
    kernels[mode & 3](Rows<T, Ring>(Image(src, srcStep), y, around.rows), around.columns, size.width,
                      Image(dst, dstStep).row(y));
  return StatusOk;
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
