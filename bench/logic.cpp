/*
 * Bitwise operations and shifts by constants are timed out of place, each against a copy of the
 * destination's bytes. Sources are never written, while results overwrite one another in `c`, `c3`
 * and the like.
 */
#include "bench/ratio.h"

using bench::ratio;

int main() {
  bench::Image<uint8_t> a, b, c, a3(3), c3(3), a4(4), b4(4), c4(4);
  bench::Image<int32_t> s, t;
  const uint8_t values[] = {1, 2, 3, 4};
  // Unequal counts make the three-channel shift treat neighbouring bytes differently, unlike the
  // one-channel rows with their single count of 3.
  const uint32_t counts[] = {1, 2, 3, 4};
  ratio("And 8u C1", 1, [&](RoiSize size) { ozriAnd_8u_C1R(AT(a, size), AT(b, size), AT(c, size), size); });
  ratio("And 8u AC4", 4, [&](RoiSize size) { ozriAnd_8u_AC4R(AT(a4, size), AT(b4, size), AT(c4, size), size); });
  ratio("AndC 8u C3", 3, [&](RoiSize size) { ozriAndC_8u_C3R(AT(a3, size), values, AT(c3, size), size); });
  ratio("Not 8u C1", 1, [&](RoiSize size) { ozriNot_8u_C1R(AT(a, size), AT(c, size), size); });
  ratio("LShiftC 8u C1", 1, [&](RoiSize size) { ozriLShiftC_8u_C1R(AT(a, size), 3, AT(c, size), size); });
  ratio("LShiftC 8u C3, a count for each", 3,
        [&](RoiSize size) { ozriLShiftC_8u_C3R(AT(a3, size), counts, AT(c3, size), size); });
  ratio("RShiftC 32s C1", 4, [&](RoiSize size) { ozriRShiftC_32s_C1R(AT(s, size), 3, AT(t, size), size); });
}
