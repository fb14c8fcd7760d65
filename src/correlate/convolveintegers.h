// Convolution of integers by the direct road, with exact sums.
//
// Two rows of results come at a time, from rows of pairs: each element beside the one below it, as words. What lies
// outside the image is 0 in them, so edges need no care. A kernel too large for one go is summed up in pieces.
#pragma once

#include <cstdlib>

#include "correlate/convolve.h"
#include "filter/linear.h"

namespace ozri::wide {

// Elements of two rows in turns, as words: so many at a time.
template <class T> constexpr size_t paired = sizeof(T) == 1 ? 16 : lanes<int16_t>;
template <class T> inline void pairSome(const T* upper, const T* lower, int32_t* to) {
  if constexpr (sizeof(T) == 2) {
    const auto pairs = inRowOrder(interleaved<int32_t>(load(upper), load(lower)));
    store(pairs.low, to), store(pairs.high, to + lanes<int32_t>);
  } else {
    const auto pairs = ozri::interleaved<T>(ozri::load(upper), ozri::load(lower));
    for (const auto& some : {pairs.low, pairs.high}) {
      if constexpr (vectorSize == 16) {
        const auto words = widen(some);
        store(bits<int32_t>(words.low), to), store(bits<int32_t>(words.high), to + 4);
      } else {
        store(bits<int32_t>(hn::PromoteTo(Tag<int16_t>(), some)), to);
      }
      to += 8;
    }
  }
}
template <class T> inline void pairUp(size_t n, const T* upper, const T* lower, int32_t* to) {
  if (n >= paired<T>) return inSteps<paired<T>>(n, [=](size_t i) { pairSome(upper + i, lower + i, to + i); });
  for (size_t i = 0; i < n; ++i)
    to[i] = int32_t(uint32_t(uint16_t(loadOne<T>(upper + i))) | uint32_t(loadOne<T>(lower + i)) << 16);
}

template <class T, int channels> struct Convolution {
  Image<const Pixel<T, channels>> image, kernel;
  RoiSize imageSize, kernelSize;

  template <class Store> [[gnu::noinline]] void operator()(Point from, Image<T> dst, RoiSize size, Store store) const {
    const Range rows{0, kernelSize.height}, columns{0, kernelSize.width};
    Piece piece;
    const bool isWhole = fits(rows, columns);
    if (isWhole) take(piece, rows, columns);
    int32_t sums[stretch + lanes<float>];  // the last vector may reach beyond a row
    double totals[2][stretch + lanes<float>];
    for (int y = 0; y < size.height; y += 2)
      for (int x = 0; x < size.width; x += stretch / channels) {
        const int width = std::min(stretch / channels, size.width - x), n = width * channels;
        const int height = std::min(2, size.height - y);
        auto sumUpRow = [&](int i) {
          const size_t whole = (n + least - 1) / least * least;
          sumUp<int32_t, patternsOf(channels)>(whole, piece.pairs, {piece.terms[i], size_t(piece.count[i])}, sums);
        };
        auto storeRow = [&](int i, const auto* sums) { store(n, dst.row(y + i) + x * channels, sums); };
        if (isWhole) {
          pairUpRows(piece, from.x + x, from.y + y, width);
          for (int i = 0; i < height; ++i) sumUpRow(i), storeRow(i, sums);
          continue;
        }
        for (auto& row : totals) std::fill_n(row, n + lanes<float>, 0.0);
        inPieces(rows, columns, [&](Range rows, Range columns) {
          take(piece, rows, columns);
          pairUpRows(piece, from.x + x, from.y + y, width);
          for (int i = 0; i < height; ++i) {
            sumUpRow(i);
            for (int k = 0; k < n; ++k) totals[i][k] += sums[k];
          }
        });
        for (int i = 0; i < height; ++i) storeRow(i, totals[i]);
      }
  }

 private:
  using OneTerm = Term<int32_t, patternsOf(channels)>;
  static constexpr int stretch = 384, least = leastSums<int32_t, patternsOf(channels)>;
  static constexpr int mostPairs = 16, rowLength = stretch + 128;
  // Room for what the automatic choice takes this road for: in pieces it takes up to three times as long.
  static constexpr int mostTerms = 224;

  // A part of the kernel, with the pixels that it meets.
  struct Piece {
    Range rows, columns;
    OneTerm terms[2][mostTerms];  // for each of the two rows of results
    int count[2];
    int32_t pairs[mostPairs * rowLength];
  };

  // Whether there is room for the taps, and sums stay below 32 bits.
  bool fits(Range rows, Range columns) const {
    const int64_t width = columns.length(), pairs = rows.length() / 2 + 1;
    if (pairs > mostPairs || (width - 1) * channels > rowLength - stretch || width * pairs > mostTerms) return false;
    for (int c = 0; c < channels; ++c) {
      int64_t size = 0;
      for (int j = rows.begin; j < rows.end; ++j)
        for (int i = columns.begin; i < columns.end; ++i) size += std::abs(int(kernel.row(j)[i][c]));
      if (size >= (sizeof(T) == 1 ? 1 << 23 : 1 << 16)) return false;
    }
    return true;
  }
  template <class Use> void inPieces(Range rows, Range columns, Use use) const {
    if (fits(rows, columns)) return use(rows, columns);
    Range first[] = {rows, columns}, second[] = {rows, columns};
    const int longer = rows.length() < columns.length();
    first[longer].end = second[longer].begin = first[longer].begin + int(first[longer].length() / 2);
    inPieces(first[0], first[1], use);
    inPieces(second[0], second[1], use);
  }

  // The last row of the kernel meets the first row of pixels.
  void take(Piece& piece, Range rows, Range columns) const {
    piece.rows = rows, piece.columns = columns;
    for (int result = 0; result < 2; ++result) {
      int& count = piece.count[result] = 0;
      for (int upper = rows.end - 1 + result, pair = 0; upper >= rows.begin; upper -= 2, ++pair)
        for (int i = columns.end - 1; i >= columns.begin; --i) {
          int32_t taps[channels];
          for (int c = 0; c < channels; ++c) {
            auto tap = [&](int row) { return row >= rows.begin && row < rows.end ? kernel.row(row)[i][c] : T(0); };
            taps[c] = int32_t(uint32_t(uint16_t(tap(upper))) | uint32_t(tap(upper - 1)) << 16);
          }
          const ptrdiff_t place = pair * rowLength + (columns.end - 1 - i) * channels;
          piece.terms[result][count++].set(place * ptrdiff_t(sizeof(int32_t)), taps, channels);
        }
    }
  }

  // What the piece meets for two rows of results from (x, y) on. Small images take a tenth longer if it isn't inlined.
  [[gnu::always_inline]] void pairUpRows(Piece& piece, int x, int y, int width) const {
    static constexpr T nothing[rowLength] = {};
    const int column = x - (piece.columns.end - 1), row = y - (piece.rows.end - 1);
    const int count = width + int(piece.columns.length()) - 1;
    const int first = std::clamp(-column, 0, count), last = std::clamp(imageSize.width - column, first, count);
    auto pixels = [&](int row) {
      const bool isInside = row >= 0 && row < imageSize.height;
      return isInside ? reinterpret_cast<const T*>(image.row(row) + column + first) : nothing;
    };
    for (int i = 0; i < int(piece.rows.length()) / 2 + 1; ++i) {
      int32_t* const to = piece.pairs + i * rowLength;
      std::fill_n(to, first * channels, 0);
      pairUp(size_t(last - first) * channels, pixels(row + 2 * i), pixels(row + 2 * i + 1), to + first * channels);
      std::fill(to + last * channels, to + count * channels, 0);
    }
  }
};

}  // namespace ozri::wide
