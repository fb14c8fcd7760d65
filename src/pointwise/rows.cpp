#include "pointwise/rows.h"

#include <cstdlib>

#include "core/overlap.h"
#include "core/vectors.h"

namespace ozri {
namespace {

// Whether rows of src may be read before those of dst above them are written.
bool readsAhead(AnyImage src, size_t srcBytes, Image<uint8_t> dst, size_t dstBytes, int height) {
  if (src.first == dst.first && src.step == dst.step) return size_t(std::abs(src.step)) >= std::max(srcBytes, dstBytes);
  return !overlap(Occupied(reinterpret_cast<uintptr_t>(src.first), src.step, srcBytes, height),
                  Occupied(reinterpret_cast<uintptr_t>(dst.first), dst.step, dstBytes, height));
}

}  // namespace

// Rows that are too short for the work are put side by side, as many as the memory holds, and worked on as one.
void workOnShortRows(const RowWork& work, void* operation, size_t n, int height, Image<uint8_t> dst,
                     const AnyImage* operands) {
  const size_t dstBytes = n * work.dstSize;
  size_t bytes = dstBytes;  // of a row in all images
  bool ahead = size_t(std::abs(dst.step)) >= dstBytes;
  for (int i = 0; i < work.operands; ++i) {
    const size_t srcBytes = n * work.sizes[i];
    bytes += srcBytes;
    ahead = ahead && (srcBytes == 0 || readsAhead(operands[i], srcBytes, dst, dstBytes, height));
  }

  uint8_t memory[RowWork::memory];
  const int most = ahead ? static_cast<int>(sizeof memory / bytes) : 1;
  const int least = static_cast<int>((work.shortest + n - 1) / n);
  const auto capacity = static_cast<size_t>(std::max(most, least));
  for (int y = 0, rows; y < height; y += rows) {
    rows = std::min(most, height - y);
    const int wanted = std::max(rows, least);
    // The first row fills up what is missing, so that an operation notes nothing new.
    const auto packed = [&](AnyImage image, size_t rowBytes, uint8_t* to) {
      const auto step = static_cast<ptrdiff_t>(rowBytes);
      vectors::copy({image.row(y), image.step}, {to, step}, rowBytes, rows);
      vectors::copy({image.row(y), 0}, {to + rows * step, step}, rowBytes, wanted - rows);
    };
    uint8_t* next = memory + capacity * dstBytes;
    AnyImage row[RowWork::mostOperands];
    for (int i = 0; i < work.operands; ++i) {
      const size_t srcBytes = n * work.sizes[i];
      row[i] = operands[i];
      if (srcBytes == 0) continue;  // a constant
      packed(operands[i], srcBytes, next);
      row[i] = {next, 0};
      next += capacity * srcBytes;
    }
    if (work.keepsAlpha) packed({dst.first, dst.step}, dstBytes, memory);
    work.rows(operation, wanted * n, 1, Image(memory, 0), row);
    vectors::copy({memory, static_cast<ptrdiff_t>(dstBytes)}, {dst.row(y), dst.step}, dstBytes, rows);
  }
}

}  // namespace ozri
