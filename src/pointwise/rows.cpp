#include "pointwise/rows.h"

#include <cstdlib>

#include "core/overlap.h"

namespace ozri {
namespace {

// A word from either end of each row. They overlap, or meet.
template <class Word> void copyEnds(AnyImage src, Image<char> dst, size_t bytes, int rows) {
  const size_t end = bytes - sizeof(Word);
  for (int y = 0; y < rows; ++y) {
    const char* from = src.row(y);
    const auto first = loadOne<Word>(from), last = loadOne<Word>(from + end);
    storeOne<Word>(first, dst.row(y));
    storeOne<Word>(last, dst.row(y) + end);
  }
}

// Rows of a few bytes each.
void copyRows(AnyImage src, Image<char> dst, size_t bytes, int rows) {
  for (; bytes > 32; bytes -= 16, src.first += 16, dst.first += 16) copyEnds<__m128i>(src, dst, 16, rows);
  const auto copy = bytes >= 16  ? copyEnds<__m128i>
                    : bytes >= 8 ? copyEnds<uint64_t>
                    : bytes >= 4 ? copyEnds<uint32_t>
                    : bytes >= 2 ? copyEnds<uint16_t>
                                 : copyEnds<uint8_t>;
  copy(src, dst, bytes, rows);
}

// Whether rows of src may be read before those of dst above them are written.
bool readsAhead(AnyImage src, size_t srcBytes, Image<char> dst, size_t dstBytes, int height) {
  if (src.first == dst.first && src.step == dst.step) return size_t(std::abs(src.step)) >= std::max(srcBytes, dstBytes);
  return !overlap(Occupied(reinterpret_cast<uintptr_t>(src.first), src.step, srcBytes, height),
                  Occupied(reinterpret_cast<uintptr_t>(dst.first), dst.step, dstBytes, height));
}

}  // namespace

// Rows that are too short for the work are put side by side, as many as the memory holds, and worked on as one.
void workOnShortRows(const RowWork& work, void* operation, size_t n, int height, Image<char> dst,
                     const AnyImage* operands) {
  const size_t dstBytes = n * work.dstSize;
  size_t bytes = dstBytes;  // of a row in all images
  bool ahead = size_t(std::abs(dst.step)) >= dstBytes;
  for (int i = 0; i < work.operands; ++i) {
    const size_t srcBytes = n * work.sizes[i];
    bytes += srcBytes;
    ahead = ahead && (srcBytes == 0 || readsAhead(operands[i], srcBytes, dst, dstBytes, height));
  }

  char memory[RowWork::memory];
  const int most = ahead ? static_cast<int>(sizeof memory / bytes) : 1;
  const int least = static_cast<int>((work.shortest + n - 1) / n);
  const auto capacity = static_cast<size_t>(std::max(most, least));
  for (int y = 0, rows; y < height; y += rows) {
    rows = std::min(most, height - y);
    const int wanted = std::max(rows, least);
    // The first row fills up what is missing, so that an operation notes nothing new.
    const auto packed = [&](AnyImage image, size_t rowBytes, char* to) {
      const auto step = static_cast<ptrdiff_t>(rowBytes);
      copyRows({image.row(y), image.step}, Image(to, step), rowBytes, rows);
      copyRows({image.row(y), 0}, Image(to + rows * step, step), rowBytes, wanted - rows);
    };
    char* next = memory + capacity * dstBytes;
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
    copyRows({memory, static_cast<ptrdiff_t>(dstBytes)}, Image(dst.row(y), dst.step), dstBytes, rows);
  }
}

}  // namespace ozri
