// Local binary patterns: codes with a bit for each neighbour that is at least as large as the pixel.
#include "core/checks.h"
#include "core/simd.h"
#include "features/neighbours.h"
#include "ozri/features.h"

namespace ozri {
namespace {

// Gives each pixel a code whose bits tell which neighbours on a ring are at least as large. The
// exported functions choose a ring and the types, patterns checks the arguments and picks a row
// function for the mode, and patternRow goes along the row. It takes 16 pixels at once where all
// neighbours may be read and single ones elsewhere. Both ways get their order of neighbours from
// neighbourOf and have to agree on every code, also for NaN. An offset names the row first, then
// the column.
struct Offset {
  int dy, dx;
};

// Neighbours clockwise from the one above to the left.
struct Ring3x3 {
  static constexpr int reach = 1, count = 8;
  static constexpr Offset at[count] = {{-1, -1}, {-1, 0}, {-1, 1}, {0, 1}, {1, 1}, {1, 0}, {1, -1}, {0, -1}};
};
// Straight neighbours are two pixels away, diagonal ones only one in each direction, which comes
// near a circle. The order is that of the smaller ring.
struct Ring5x5 {
  static constexpr int reach = 2, count = 8;
  static constexpr Offset at[count] = {{-1, -1}, {-2, 0}, {-1, 1}, {0, 2}, {1, 1}, {2, 0}, {1, -1}, {0, -2}};
};
// Sixteen neighbours need codes of 16 bits. The order is clockwise again, but starts one row up
// and two columns left.
struct WideRing5x5 {
  static constexpr int reach = 2, count = 16;
  static constexpr Offset at[count] = {{-1, -2}, {-1, -1}, {-2, -1}, {-2, 0}, {-2, 1}, {-1, 1}, {-1, 2}, {0, 2},
                                       {1, 2},   {1, 1},   {2, 1},   {2, 0},  {2, -1}, {1, -1}, {1, -2}, {0, -2}};
};

// The neighbour that sets a bit.
template <class Ring> constexpr Offset neighbourOf(int bit, int mode) {
  constexpr int n = Ring::count;
  // Modes 1 and 3 go clockwise, 0 and 2 the other way. For 8 neighbours, bit 1 takes place 7, 1, 6
  // or 0 in modes 0 to 3. The remainders wrap the ends: bit 0 of mode 0 would otherwise ask for
  // place 8.
  const int from[] = {(n - bit) % n, bit, n - 1 - bit, (bit + n - 1) % n};
  return Ring::at[from[mode]];
}

// All bits of a byte for each of 16 neighbours that is at least as large. NaN is not, and has no such neighbours.
inline Vec<uint8_t> reaches(const uint8_t* neighbours, const uint8_t* centres) {
  // The difference stops at 0, so it is 0 exactly where the neighbour is no smaller: 7 - 9 gives 0
  // and sets all bits, 7 - 5 gives 2 and sets none.
  return hn::VecFromMask(hn::SaturatedSub(load(centres), load(neighbours)) == zero<uint8_t>());
}
inline Vec<uint8_t> reaches(const float* neighbours, const float* centres) {
  // Each comparison gives -1 or 0 in 32 bits. Both survive being narrowed twice, so 16 results end
  // up as bytes in the order of the pixels.
  const auto four = [=](int i) { return bits<int32_t>(hn::VecFromMask(load(neighbours + i) >= load(centres + i))); };
  return bits<uint8_t>(narrow<int8_t>({narrow<int16_t>({four(0), four(4)}), narrow<int16_t>({four(8), four(12)})}));
}

template <class T, class Ring> using Rows = RowsAround<T, Ring::reach>;

// Eight bits of the codes of 16 pixels, from bit `first` on.
template <class Ring, int mode, int first, class T>
HWY_INLINE Vec<uint8_t> eightBits(const Rows<T, Ring>& rows, ptrdiff_t x) {
  auto all = zero<uint8_t>();
#pragma GCC unroll 8
  for (int bit = 0; bit < 8; ++bit) {
    // The neighbour is looked up by its bit in the whole code, but stored by its bit in this byte:
    // with first at 8, bit 11 becomes bit 3.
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
      // The column is moved to the nearest one that may be read; rows takes care of those above
      // and below. A comparison with NaN is false here too.
      code |= (loadOne<T>(rows[n.dy] + columns.nearest(x + n.dx)) >= centre) << bit;
    }
    storeOne<Code>(static_cast<Code>(code), to + x);
  };
  const auto sixteen = [&](int64_t x) {
    const auto low = eightBits<Ring, mode, 0, T>(rows, x);
    if constexpr (sizeof(Code) == 1) {
      store(low, to + x);
    } else {
      const auto high = eightBits<Ring, mode, 8, T>(rows, x);
      // Low bytes go first, as the memory order of a 16-bit number here wants it: 0x34 and 0x12
      // make 0x1234.
      store(bits<Code>(hn::InterleaveLower(Tag<uint8_t>(), low, high)), to + x);
      store(bits<Code>(hn::InterleaveUpper(Tag<uint8_t>(), low, high)), to + x + 8);
    }
  };
  // Pixels all of whose neighbours may be read.
  const int64_t begin = std::clamp<int64_t>(columns.first + Ring::reach, 0, width);
  const int64_t end = std::min<int64_t>(columns.last - Ring::reach + 1, width);
  int64_t x = 0;
  for (; x < begin; ++x) one(x);
  // The last block ends exactly at end and may overlap the one before. From 2 to 90, blocks start
  // at 2, 18, 34, 50, 66 and then 74. With fewer than 16 pixels the loop below does them all.
  if (end - x >= 16) {
    for (; x + 16 < end; x += 16) sixteen(x);
    sixteen(end - 16);
    x = end;
  }
  for (; x < width; ++x) one(x);
}

template <class Ring, class T, class Code>
Status patterns(const T* src, int srcStep, Code* dst, int dstStep, RoiSize size, int mode, BorderType border) {
  if (Status s = firstError({pointers(src, dst), sides(size)})) return s;
  using RowKernel = void (*)(const Rows<T, Ring>&, Readable, int, Code*);
  // The mode is a template argument, so the order of neighbours is settled when compiling. Only
  // its two lowest bits count below, which keeps the index within these four: 5 acts as 1.
  constexpr RowKernel kernels[] = {patternRow<Ring, 0, T, Code>, patternRow<Ring, 1, T, Code>,
                                   patternRow<Ring, 2, T, Code>, patternRow<Ring, 3, T, Code>};
  const Surroundings around(size, border);
  for (int y = 0; y < size.height; ++y)
    kernels[mode & 3](Rows<T, Ring>(Image(src, srcStep), y, around.rows), around.columns, size.width,
                      Image(dst, dstStep).row(y));
  return StatusOk;
}

}  // namespace
}  // namespace ozri

using namespace ozri;

// Pixel and code types follow from the pointers, so only the ring is named. The last parameter is
// accepted but not used.
#define PATTERNS(name, T, Code, Ring)                                                                              \
  extern "C" Status name(const T* src, int32_t srcStep, Code* dst, int32_t dstStep, RoiSize roiSize, int32_t mode, \
                         BorderType borderType, int32_t) {                                                         \
    return patterns<Ring>(src, srcStep, dst, dstStep, roiSize, mode, borderType);                                  \
  }
// The code type must have a bit for each neighbour of its ring: 8 go with uint8_t, 16 with
// uint16_t.
PATTERNS(ozriLBPImageMode3x3_8u_C1R, uint8_t, uint8_t, Ring3x3)
PATTERNS(ozriLBPImageMode3x3_32f8u_C1R, float, uint8_t, Ring3x3)
PATTERNS(ozriLBPImageMode5x5_8u_C1R, uint8_t, uint8_t, Ring5x5)
PATTERNS(ozriLBPImageMode5x5_32f8u_C1R, float, uint8_t, Ring5x5)
PATTERNS(ozriLBPImageMode5x5_8u16u_C1R, uint8_t, uint16_t, WideRing5x5)
PATTERNS(ozriLBPImageMode5x5_32f16u_C1R, float, uint16_t, WideRing5x5)
