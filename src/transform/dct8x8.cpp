// Cosine transforms of 8x8 blocks, forward and back.
#include "transform/dct8x8.h"

#include "core/checks.h"
#include "core/exports.h"
#include "core/image.h"
#include "ozri/dct8x8.h"
#include "transform/dct8x8f.h"

namespace ozri {
namespace {

// The overloads of loadRow() and storeRow() let the block templates below serve both pixel types,
// with 16-bit lanes in between.
Row loadRow(const int16_t* p) { return load(p); }
// Exactly eight bytes are read and widened without sign, so 255 stays 255.
Row loadRow(const uint8_t* p) { return hn::PromoteTo(Tag<int16_t>(), hn::LoadU(hn::FixedTag<uint8_t, 8>(), p)); }
void storeRow(Row row, int16_t* p) { store(row, p); }
// Narrowing saturates: -5 is stored as 0 and 300 as 255. Results for bytes thus need no clipping
// beforehand.
void storeRow(Row row, uint8_t* p) {
  hn::StoreU(hn::DemoteTo(hn::FixedTag<uint8_t, 8>(), row), hn::FixedTag<uint8_t, 8>(), p);
}

// Unrolled, as the compiler would make wide copies of a loop, for which rows in registers first have to go to memory.
template <class T> Rows8x8 loadBlock(const T* src, int step) {
  Rows8x8 block;
  unrolled<8>([&](int y) { block.row[y] = loadRow(Image(src, step).row(y)); });
  return block;
}
// Only eight pixels of each row are written; whatever lies between rows dstStep apart stays as it
// was.
template <class T> void storeBlock(const Rows8x8& block, T* dst, int step) {
  unrolled<8>([&](int y) { storeRow(block.row[y], Image(dst, step).row(y)); });
}

[[gnu::always_inline]] inline Opposites loadOpposites(const int16_t* src, int step) {
  return oppositesOf(loadBlock(src, step));
}
// Bytes skip the widening to 16 bits: pixels of opposite rows are paired, so that one sum of
// products per pair adds or subtracts and scales at once. The largest sum, four pixels of 255
// times 8, is 8160.
[[gnu::always_inline]] inline Opposites loadOpposites(const uint8_t* src, int step) {
  auto eight = [=](int y) {
    return hn::ZeroExtendVector(Tag<uint8_t>(), hn::LoadU(hn::FixedTag<uint8_t, 8>(), Image(src, step).row(y)));
  };
  // Row y alternates with row 7 - y, giving the pairs (0, 7), (1, 6), (2, 5) and (3, 4) that
  // oppositesOf() expects in this order.
  auto both = [=](int y) { return interleaved<uint8_t>(eight(y), eight(7 - y)).low; };
  return oppositesOf({both(0), both(1), both(2), both(3)});
}

// An error returns before any pixel is read or written. Otherwise the whole block is in registers
// before dst is touched.
template <class T> Status forward(const T* src, int32_t srcStep, int16_t* dst) {
  if (Status s = firstError({pointers(src, dst), steps(srcStep)})) return s;
  forward8x8(loadOpposites(src, srcStep), dst);
  return StatusOk;
}
template <class T> Status inverse(const int16_t* src, T* dst, int32_t dstStep) {
  if (Status s = firstError({pointers(src, dst), steps(dstStep)})) return s;
  storeBlock(inverse8x8(src), dst, dstStep);
  return StatusOk;
}

// One block to another, or to itself. All of them lie row after row.
template <auto transform, class T> Status closeBlock(const T* src, T* dst) {
  if (Status s = pointers(src, dst)) return s;
  transform(src, dst);
  return StatusOk;
}
// Steps count bytes: eight int16_t to a row make 16.
void forwardClose(const int16_t* src, int16_t* dst) { forward8x8(loadOpposites(src, 16), dst); }
// The last shift bounds the results: by 6 bits they lie in -512..511, in the wide variant by 5
// bits in -1024..1023.
template <Rows8x8 (*transform)(const int16_t*)> void inverseClose(const int16_t* src, int16_t* dst) {
  storeBlock(transform(src), dst, 16);
}

}  // namespace
}  // namespace ozri

using namespace ozri;

#define OZRI_CLOSE_BLOCK(stem, T, transform)                                                         \
  extern "C" Status stem(const T* src, T* dst) { return closeBlock<OZRI_BARE transform>(src, dst); } \
  extern "C" Status stem##I(T* srcDst) { return closeBlock<OZRI_BARE transform>(srcDst, srcDst); }

// The smaller corners, 4 and 2, ignore higher frequencies whatever they hold. means4x4 and
// means2x2 write just the first 16 and 4 numbers of dst.
OZRI_CLOSE_BLOCK(ozriDCT8x8Fwd_32f_C1, float, (wide::forwardFloats))
OZRI_CLOSE_BLOCK(ozriDCT8x8Inv_32f_C1, float, (wide::inverseFloats))

OZRI_CLOSE_BLOCK(ozriDCT8x8Fwd_16s_C1, int16_t, (forwardClose))
OZRI_CLOSE_BLOCK(ozriDCT8x8Inv_16s_C1, int16_t, (inverseClose<inverse8x8<8>>))
OZRI_CLOSE_BLOCK(ozriDCT8x8Inv_A10_16s_C1, int16_t, (inverseClose<inverse8x8<8, true>>))
OZRI_CLOSE_BLOCK(ozriDCT8x8Inv_4x4_16s_C1, int16_t, (inverseClose<inverse8x8<4>>))
OZRI_CLOSE_BLOCK(ozriDCT8x8Inv_2x2_16s_C1, int16_t, (inverseClose<inverse8x8<2>>))
OZRI_CLOSE_BLOCK(ozriDCT8x8To4x4Inv_16s_C1, int16_t, (means4x4))
OZRI_CLOSE_BLOCK(ozriDCT8x8To2x2Inv_16s_C1, int16_t, (means2x2))

extern "C" Status ozriDCT8x8Fwd_16s_C1R(const int16_t* src, int32_t srcStep, int16_t* dst) {
  return forward(src, srcStep, dst);
}
extern "C" Status ozriDCT8x8Fwd_8u16s_C1R(const uint8_t* src, int32_t srcStep, int16_t* dst) {
  return forward(src, srcStep, dst);
}
extern "C" Status ozriDCT8x8FwdLS_8u16s_C1R(const uint8_t* src, int32_t srcStep, int16_t* dst, int16_t addVal) {
  if (Status s = firstError({pointers(src, dst), steps(srcStep)})) return s;
  // The level shift can leave the range of bytes, so this takes the 16-bit path: with addVal -128,
  // pixels 0..255 become -128..127.
  Rows8x8 block = loadBlock(src, srcStep);
  for (Row& row : block.row) row = plus(row, splat(addVal));
  forward8x8(oppositesOf(block), dst);
  return StatusOk;
}

extern "C" Status ozriDCT8x8Inv_16s_C1R(const int16_t* src, int16_t* dst, int32_t dstStep) {
  return inverse(src, dst, dstStep);
}
extern "C" Status ozriDCT8x8Inv_16s8u_C1R(const int16_t* src, uint8_t* dst, int32_t dstStep) {
  return inverse(src, dst, dstStep);
}
extern "C" Status ozriDCT8x8InvLSClip_16s8u_C1R(const int16_t* src, uint8_t* dst, int32_t dstStep, int16_t levelShift,
                                                uint8_t clipLow, uint8_t clipHigh) {
  if (Status s = firstError({pointers(src, dst), steps(dstStep)})) return s;
  // The shift comes before the limits: with levelShift 128, a result of -130 becomes -2 and then
  // at least clipLow.
  Rows8x8 block = inverse8x8(src);
  // With the limits the wrong way round, the upper one holds.
  for (Row& row : block.row)
    row = smaller(larger(plus(row, splat(levelShift)), splat<int16_t>(clipLow)), splat<int16_t>(clipHigh));
  // Both limits are bytes, so every value already fits and the narrowing changes nothing.
  storeBlock(block, dst, dstStep);
  return StatusOk;
}
