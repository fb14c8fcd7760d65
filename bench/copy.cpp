/*
 * Times image copies and fills: whole, masked, between channel counts, and between interleaved and
 * planar layouts. The byte count follows the destination pixel, so C3C1 passes 1 and C1C3 passes
 * 3. The images are shared, so a case may read what an earlier one wrote; the planar sources, for
 * example, are the destinations of the splitting cases before them.
 */
#include "bench/ratio.h"

using bench::ratio;

namespace {

// Regions of a mask are whole; a random one is the hardest.
void drawRegions(bench::Image<uint8_t>& mask) {
  uint8_t* first = mask.data();
  // Gives runs of 300 zeros and 300 ones: 299 yields 0, 300 yields 1 and 600 yields 0 again. The
  // runs ignore row ends, so they start at other columns in other rows unless the width is a
  // multiple of 600.
  for (int i = 0; i < 1920 * 1080; ++i) first[i] = i / 300 % 2;
}

}  // namespace

int main() {
  // The narrow range of random makes zeros frequent, so neighbouring pixels often differ in
  // whether they are copied. Over the full byte range nearly all pixels would pass the mask.
  bench::Image<uint8_t> a, b, a3(3), b3(3), a4(4), b4(4), p[4], regions, random(1, 0, 2);
  bench::Image<uint16_t> s3(3), t3(3), s4(4), t4(4), q[4];
  bench::Image<float> f, g, f3(3), g3(3), f4(4), g4(4), r[4];
  drawRegions(regions);
  // Planar functions take an array with one pointer per plane. The same four entries serve the
  // three-plane calls, which need the first three. The images must keep their storage as long as
  // these arrays are in use.
  uint8_t* const planes[] = {p[0].data(), p[1].data(), p[2].data(), p[3].data()};
  uint16_t* const planes16[] = {q[0].data(), q[1].data(), q[2].data(), q[3].data()};
  float* const planesFloat[] = {r[0].data(), r[1].data(), r[2].data(), r[3].data()};
  const uint8_t colour[] = {1, 2, 3, 4};
  const float floats[] = {1, 2, 3, 4};

  ratio("Copy 8u C1", 1, [&](RoiSize size) { ozriCopy_8u_C1R(AT(a, size), AT(b, size), size); });
  // Four channels of four bytes make 16.
  ratio("Copy 32f C4", 16, [&](RoiSize size) { ozriCopy_32f_C4R(AT(f4, size), AT(g4, size), size); });
  ratio("Copy 8u C1, regions", 1,
        [&](RoiSize size) { ozriCopy_8u_C1MR(AT(a, size), AT(b, size), size, AT(regions, size)); });
  ratio("Copy 8u C1, random mask", 1,
        [&](RoiSize size) { ozriCopy_8u_C1MR(AT(a, size), AT(b, size), size, AT(random, size)); });
  ratio("Copy 8u C3, regions", 3,
        [&](RoiSize size) { ozriCopy_8u_C3MR(AT(a3, size), AT(b3, size), size, AT(regions, size)); });
  ratio("Copy 8u C3, random mask", 3,
        [&](RoiSize size) { ozriCopy_8u_C3MR(AT(a3, size), AT(b3, size), size, AT(random, size)); });
  ratio("Copy 32f AC4, regions", 16,
        [&](RoiSize size) { ozriCopy_32f_AC4MR(AT(f4, size), AT(g4, size), size, AT(regions, size)); });
  // AC4 leaves the destination's fourth channel as it was, so unlike C4 it cannot be done by
  // copying whole rows.
  ratio("Copy 8u AC4", 4, [&](RoiSize size) { ozriCopy_8u_AC4R(AT(a4, size), AT(b4, size), size); });
  ratio("Copy 16u AC4", 8, [&](RoiSize size) { ozriCopy_16u_AC4R(AT(s4, size), AT(t4, size), size); });
  ratio("Copy 32f AC4", 16, [&](RoiSize size) { ozriCopy_32f_AC4R(AT(f4, size), AT(g4, size), size); });
  ratio("Copy 8u C3C1", 1, [&](RoiSize size) { ozriCopy_8u_C3C1R(AT(a3, size), AT(b, size), size); });
  ratio("Copy 8u C4C1", 1, [&](RoiSize size) { ozriCopy_8u_C4C1R(AT(a4, size), AT(b, size), size); });
  ratio("Copy 8u C1C3", 3, [&](RoiSize size) { ozriCopy_8u_C1C3R(AT(a, size), AT(b3, size), size); });
  ratio("Copy 8u C1C4", 4, [&](RoiSize size) { ozriCopy_8u_C1C4R(AT(a, size), AT(b4, size), size); });
  // Copies a single channel between interleaved images, the one that the pointers address, here
  // the first. The count is still the whole pixel, since the written bytes are spread over all of
  // it.
  ratio("Copy 8u C3C", 3, [&](RoiSize size) { ozriCopy_8u_C3CR(AT(a3, size), AT(b3, size), size); });
  ratio("Copy 32f C3C", 12, [&](RoiSize size) { ozriCopy_32f_C3CR(AT(f3, size), AT(g3, size), size); });
  ratio("Copy 8u AC4C3", 3, [&](RoiSize size) { ozriCopy_8u_AC4C3R(AT(a4, size), AT(b3, size), size); });
  ratio("Copy 8u C3AC4", 4, [&](RoiSize size) { ozriCopy_8u_C3AC4R(AT(a3, size), AT(b4, size), size); });
  // One step is passed for all planes, so they must share the same row layout; that of p[0] stands
  // for the rest.
  ratio("Copy 8u C3P3", 3, [&](RoiSize size) { ozriCopy_8u_C3P3R(AT(a3, size), planes, p[0].step(size), size); });
  ratio("Copy 8u C4P4", 4, [&](RoiSize size) { ozriCopy_8u_C4P4R(AT(a4, size), planes, p[0].step(size), size); });
  ratio("Copy 16u C3P3", 6, [&](RoiSize size) { ozriCopy_16u_C3P3R(AT(s3, size), planes16, q[0].step(size), size); });
  ratio("Copy 32f C3P3", 12,
        [&](RoiSize size) { ozriCopy_32f_C3P3R(AT(f3, size), planesFloat, r[0].step(size), size); });
  ratio("Copy 8u P3C3", 3, [&](RoiSize size) { ozriCopy_8u_P3C3R(planes, p[0].step(size), AT(b3, size), size); });
  ratio("Copy 8u P4C4", 4, [&](RoiSize size) { ozriCopy_8u_P4C4R(planes, p[0].step(size), AT(b4, size), size); });
  ratio("Copy 16u P3C3", 6, [&](RoiSize size) { ozriCopy_16u_P3C3R(planes16, q[0].step(size), AT(t3, size), size); });
  ratio("Copy 32f P3C3", 12,
        [&](RoiSize size) { ozriCopy_32f_P3C3R(planesFloat, r[0].step(size), AT(g3, size), size); });

  ratio("Set 8u C1", 1, [&](RoiSize size) { ozriSet_8u_C1R(7, AT(b, size), size); });
  ratio("Set 8u C3", 3, [&](RoiSize size) { ozriSet_8u_C3R(colour, AT(b3, size), size); });
  ratio("Set 32f C1", 4, [&](RoiSize size) { ozriSet_32f_C1R(7, AT(g, size), size); });
  ratio("Set 32f C3", 12, [&](RoiSize size) { ozriSet_32f_C3R(floats, AT(g3, size), size); });
  ratio("Set 8u AC4", 4, [&](RoiSize size) { ozriSet_8u_AC4R(colour, AT(b4, size), size); });
  ratio("Set 8u C4C", 4, [&](RoiSize size) { ozriSet_8u_C4CR(7, AT(b4, size), size); });
  // Pixels whose mask value is zero keep their old contents, so with this mask the fill alternates
  // between runs of 300.
  ratio("Set 8u C1, regions", 1, [&](RoiSize size) { ozriSet_8u_C1MR(7, AT(b, size), size, AT(regions, size)); });
  ratio("Set 8u C3, regions", 3, [&](RoiSize size) { ozriSet_8u_C3MR(colour, AT(b3, size), size, AT(regions, size)); });
}
