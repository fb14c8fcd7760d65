#include "core/lookup.h"

namespace ozri::wide {
namespace {

// A table of 256 bytes for vectors of them. A shuffle looks up sixteen entries, and gives 0 where an index is negative;
// indices lose 16 from one part of the table to the next. Each part holds how it differs from the one before, so that
// all that is found up to the right one comes to its entry.
class ShuffledTable {
 public:
  explicit ShuffledTable(const uint8_t* entries) {
    for (int i = 0; i < 8; ++i) {
      auto part = [=](const uint8_t* p) { return i == 0 ? loadTable(p) : loadTable(p) ^ loadTable(p - 16); };
      lower[i] = part(entries + 16 * i), upper[i] = part(entries + 128 + 16 * i);
    }
  }
  Vec<uint8_t> operator()(Vec<uint8_t> index) const {
    Vec<int8_t> low = bits<int8_t>(index), high = low ^ splat<int8_t>(-128);
    Vec<uint8_t> found = zero<uint8_t>();
    for (int i = 0; i < 8; ++i) {
      found = found ^ hn::TableLookupBytesOr0(lower[i], bits<uint8_t>(low)) ^
              hn::TableLookupBytesOr0(upper[i], bits<uint8_t>(high));
      low = hn::SaturatedSub(low, splat<int8_t>(16)), high = hn::SaturatedSub(high, splat<int8_t>(16));
    }
    return found;
  }

 private:
  Vec<uint8_t> lower[8], upper[8];
};

}  // namespace
}  // namespace ozri::wide

namespace ozri {

void lookUpBytes(size_t length, int height, Image<const uint8_t> src, Image<uint8_t> dst, const uint8_t* entries) {
  const wide::ShuffledTable table(entries);
  runRows(
      length, height,
      [&table](size_t n, uint8_t* to, const uint8_t* from) {
        alongRow<wide::vectorSize>(
            n, [=, &table](size_t i) { return table(wide::load(from + i)); },
            [=](auto found, size_t i) { wide::store(found, to + i); });
      },
      dst, src);
}

}  // namespace ozri
