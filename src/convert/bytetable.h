// Any 256 bytes that lie close to a straight line, looked up sixteen at a time.
//
// The upper four bits of an index contribute one summand and the lower four another; where the sum, rounded twice,
// falls short of the result by 1, a bit says so. Shuffles look up all three. That takes less than half as long as
// arithmetic on floats, which need four vectors for what was one of bytes.
#pragma once

#include <algorithm>
#include <cstdint>

#include "convert/rows.h"

namespace ozri {

// A namespace of its own, as images have: tables have sixteen bytes in every build.
namespace tables {

class ByteTable {
 public:
  // rule gives the results as 32-bit integers, still to be clamped. Check isRight() before use: a line that is too
  // steep has no table.
  template <class Rule> explicit ByteTable(Rule rule) {
    uint8_t all[256], found[256];
    int32_t results[256];
    for (int i = 0; i < 256; ++i) all[i] = static_cast<uint8_t>(i);
    wide::convertRow(all, results, 256, rule);
    auto result = [&](int high, int low) { return results[16 * high + low]; };
    uint8_t added[16], taken[16], steps[16], shortfall[2][16] = {};
    auto clamp = [](int64_t x) { return static_cast<uint8_t>(std::clamp<int64_t>(x, 0, 255)); };
    int64_t base[16];
    for (int high = 0; high < 16; ++high) {
      base[high] = std::min(result(high, 0), result(high, 15));
      added[high] = clamp(base[high]);
      taken[high] = clamp(-base[high]);
    }
    for (int low = 0; low < 16; ++low) {
      int64_t step = INT32_MAX;
      for (int high = 0; high < 16; ++high) step = std::min(step, result(high, low) - base[high]);
      steps[low] = clamp(step);
      for (int high = 0; high < 16; ++high)
        if (result(high, low) - base[high] > step) shortfall[high / 8][low] |= static_cast<uint8_t>(1 << high % 8);
    }
    this->added = load(added), this->taken = load(taken), this->steps = load(steps);
    lowerShortfall = load(shortfall[0]), upperShortfall = load(shortfall[1]);

    wide::convertRow(all, found, 256, *this);
    right = std::equal(found, found + 256, results, [&](uint8_t a, int32_t b) { return a == clamp(b); });
  }
  bool isRight() const { return right; }

  wide::Sixteen<uint8_t> operator()(const wide::Sixteen<uint8_t>& v) const {
    const auto x = v.part[0], low = hn::And(x, splat<uint8_t>(15)),
               high = hn::And(bits<uint8_t>(hn::ShiftRight<4>(bits<uint16_t>(x))), splat<uint8_t>(15));
    auto at = [](Vec<uint8_t> table, Vec<uint8_t> index) { return hn::TableLookupBytes(table, index); };
    const auto bit = at(byteVector<[](int i) { return 1 << i % 8; }>(), high);
    const auto isUpper = bits<uint8_t>(hn::BroadcastSignBit(bits<int8_t>(x)));
    const auto falls = hn::IfVecThenElse(isUpper, at(upperShortfall, low), at(lowerShortfall, low));
    const auto isShort = hn::VecFromMask(hn::And(falls, bit) == bit);  // -1 where it is
    const auto sum = hn::SaturatedAdd(at(steps, low) - isShort, at(added, high));
    return {hn::SaturatedSub(sum, at(taken, high))};
  }

 private:
  Vec<uint8_t> added, taken, steps, lowerShortfall, upperShortfall;
  bool right = false;
};

}  // namespace tables
using tables::ByteTable;

}  // namespace ozri
