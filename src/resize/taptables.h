// Tables of taps, wherever they are kept.
#pragma once

#include <cmath>

#include "core/tonearest.h"
#include "resize/engine.h"

namespace ozri {

// centre(i) is where position i lies in the source, weigh(fraction, weights) writes the `each` weights of a centre that
// lies so far beyond its index. Indices count from the source position `begin`.
template <class Weight, class Centre, class Weigh>
void writeTaps(int n, int32_t begin, Centre centre, int32_t* index, Weight* weights, int each, Weigh weigh) {
  for (int i = 0; i < n; ++i, weights += each) {
    const double at = centre(i), before = std::floor(at);
    index[i] = static_cast<int32_t>(before - begin);
    weigh(at - before, weights);
  }
}

// The same for a call without a specification, which keeps them in its work buffer. The source ends at 0 and `last`.
template <class Weight, class Centre, class Weigh>
Taps<Weight> makeTaps(RecordTables& tables, int n, int32_t begin, int32_t last, int taps, Centre centre, Weigh weigh) {
  const int each = taps == 2 ? 1 : taps;
  int32_t* index = tables.add<int32_t>(n);
  Weight* weights = tables.add<Weight>(int64_t(n) * each);
  roundingToNearest([&] { writeTaps(n, begin, centre, index, weights, each, weigh); });
  return {index, weights, taps / 2, each, -begin, last - begin};
}

}  // namespace ozri
