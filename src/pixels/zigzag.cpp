// Blocks of 8x8 coefficients in the order in which image codecs write them.
#include "ozri/zigzag.h"

#include "core/checks.h"
#include "core/image.h"

namespace ozri {
namespace {

// clang-format off
constexpr uint8_t zigzagOrder[64] = {
   0,  1,  8, 16,  9,  2,  3, 10,
  17, 24, 32, 25, 18, 11,  4,  5,
  12, 19, 26, 33, 40, 48, 41, 34,
  27, 20, 13,  6,  7, 14, 21, 28,
  35, 42, 49, 56, 57, 50, 43, 36,
  29, 22, 15, 23, 30, 37, 44, 51,
  58, 59, 52, 45, 38, 31, 39, 46,
  53, 60, 61, 54, 47, 55, 62, 63,
};
// clang-format on

using Coefficient = Pixel<int16_t>;

}  // namespace
}  // namespace ozri

using namespace ozri;

// The n-th output is the coefficient at place zigzagOrder[n]: the third output comes from place 8,
// the first of the second row. src and dst have to be separate blocks, since place 2 is read only
// for the sixth output, long after the third has been stored.
extern "C" Status ozriZigzagFwd8x8_16s_C1(const int16_t* src, int16_t* dst) {
  if (Status s = pointers(src, dst)) return s;
  auto* from = reinterpret_cast<const Coefficient*>(src);
  for (auto* to = reinterpret_cast<Coefficient*>(dst); uint8_t place : zigzagOrder) *to++ = from[place];
  return StatusOk;
}

// The same table read the other way: inputs are taken in sequence and scattered. It holds each
// place from 0 to 63 once, so the whole block gets written.
extern "C" Status ozriZigzagInv8x8_16s_C1(const int16_t* src, int16_t* dst) {
  if (Status s = pointers(src, dst)) return s;
  auto* to = reinterpret_cast<Coefficient*>(dst);
  for (auto* from = reinterpret_cast<const Coefficient*>(src); uint8_t place : zigzagOrder) to[place] = *from++;
  return StatusOk;
}
