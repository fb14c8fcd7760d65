// Functions of single bytes. Looking up their 256 results takes less than arithmetic that needs four vectors of floats
// for one of bytes.
#pragma once

#include <numeric>

#include "core/lookup.h"
#include "pointwise/rows.h"

namespace ozri::wide {

template <class Layout, class Operation, class... Constant>
void forEachByte(RoiSize size, Image<uint8_t> dst, Operation operation, Image<const uint8_t> src,
                 Constant... constants) {
  uint8_t results[256];
  std::iota(results, results + 256, 0);
  forEach<C1>({256, 1}, Image(results, 0), operation, Image<const uint8_t>(results, 0), constants...);
  const Pixel<uint8_t>* table = pixels<1>(results, 0).first;
  using Tables = std::conditional_t<Layout::written == Layout::channels, C1, Layout>;
  lookUp<Tables>(static_cast<size_t>(size.width) * Layout::channels, size.height, src, pixels<1>(dst.first, dst.step),
                 {table, table, table, table}, -1);
}

}  // namespace ozri::wide
