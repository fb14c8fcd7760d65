// Interlaced frames: even rows stay, and each odd one is made anew from the rows of both fields around it.
#include "ozri/deinterlace.h"

#include "core/checks.h"
#include "core/image.h"
#include "pointwise/rows.h"

namespace ozri::wide {
namespace {

// The row in question, the two nearest of its own field, and the four nearest of the other one. All sums fit into
// words.
struct OddRow {
  Vec<int16_t> threshold;

  Vec<uint8_t> operator()(Vec<uint8_t> own, Vec<uint8_t> ownAbove, Vec<uint8_t> ownBelow, Vec<uint8_t> farAbove,
                          Vec<uint8_t> above, Vec<uint8_t> below, Vec<uint8_t> farBelow) const {
    const auto a = widen(own), b = widen(ownAbove), c = widen(ownBelow), d = widen(farAbove), e = widen(above),
               f = widen(below), g = widen(farBelow);
    return narrow<uint8_t>({half(a.low, b.low + c.low, d.low + g.low, e.low, f.low),
                            half(a.high, b.high + c.high, d.high + g.high, e.high, f.high)});
  }

 private:
  Vec<int16_t> half(Vec<int16_t> own, Vec<int16_t> besides, Vec<int16_t> farther, Vec<int16_t> above,
                    Vec<int16_t> below) const {
    const auto detail = hn::ShiftLeft<2>(own + own - besides), near = above + below;
    const auto filtered = hn::ShiftRight<4>(farther + hn::ShiftLeft<3>(near) - near + detail + splat<int16_t>(8));
    const auto between = smaller(larger(filtered, smaller(above, below)), larger(above, below));
    return hn::IfThenElse(hn::Abs(detail) < threshold, between, filtered);
  }
};

Status deinterlace(Image<const uint8_t> src, Image<uint8_t> dst, int threshold, RoiSize size) {
  const int height = size.height;
  if (Status s = firstError(
          {pointers(src.first, dst.first), require(size.width > 0 && height % 2 == 0 && height >= 8, StatusSizeError)}))
    return s;
  const OddRow oddRow{splat(static_cast<int16_t>(std::min<int>(threshold, INT16_MAX)))};
  for (ptrdiff_t y = 0; y < height; ++y) {
    // Outside the frame the nearest row of the same field stands for another.
    auto row = [=](ptrdiff_t k) { return src.row(k < 0 ? k & 1 : k < height ? k : height - 2 + (k & 1)); };
    if (y % 2 == 0)
      std::memcpy(dst.row(y), src.row(y), static_cast<size_t>(size.width));
    else
      forRow(size.width, dst.row(y), oddRow, row(y), row(y - 2), row(y + 2), row(y - 3), row(y - 1), row(y + 1),
             row(y + 3));
  }
  return StatusOk;
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri::wide;

extern "C" Status ozriDeinterlaceFilterCAVT_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
                                                   uint16_t threshold, RoiSize roiSize) {
  return deinterlace({src, srcStep}, {dst, dstStep}, threshold, roiSize);
}
