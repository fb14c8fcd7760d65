// Medians under masks whose sizes are only known at run time. Eight windows below each other share most of their rows:
// sorted once, these are merged for all eight, then for four and for two of them. Each window adds the row that only it
// has.
//
//   const MedianOfMany<uint16_t> kernel(mask, 3, block);     neighbours in a row lie 3 elements apart
//
// The block has MedianOfMany<uint16_t>::bytes(mask).
// withLists() chooses between it and those of mergedmedian.h.
#pragma once

#include <algorithm>

#include "border/neighbourhoods.h"
#include "core/image.h"
#include "core/simd.h"
#include "core/workspace.h"
#include "filter/mergedmedian.h"

namespace ozri::wide {

// An element of a list, for some vectors of windows.
template <class V, int parts> struct SideBySide { V part[parts]; };

template <class V, int parts> inline void order(SideBySide<V, parts>& a, SideBySide<V, parts>& b) {
  SideBySide<V, parts> low = a, high = b;
  for (int i = 0; i < parts; ++i) network::order(low.part[i], high.part[i]);
  a = low, b = high;
}

// The last steps of merge() for eight elements, of which those from first to last are there.
template <class V, int parts> inline void mergeEight(SideBySide<V, parts>* eight, int first, int last) {
  if (first > 0 || last < 8) {
    for (int apart : {4, 2, 1})
      for (int i = std::max(first, 0); i < std::min(last, 8) - apart; ++i)
        if (!(i & apart)) order(eight[i], eight[i + apart]);
    return;
  }
  for (int part = 0; part < parts; ++part) {
    V v[8];
    for (int i = 0; i < 8; ++i) v[i] = eight[i].part[part];
    for (int i : {0, 1, 2, 3}) network::order(v[i], v[i + 4]);
    for (int i : {0, 1, 4, 5}) network::order(v[i], v[i + 2]);
    for (int i : {0, 2, 4, 6}) network::order(v[i], v[i + 1]);
    for (int i = 0; i < 8; ++i) eight[i].part[part] = v[i];
  }
}

// Merges two sorted lists, of which the second begins where the first ends. Only the elements from begin to end have to
// be where they belong afterwards.
//
// This is Batcher's bitonic way for two lists as long as a power of two, which meet in the middle. What ours lack at
// their outer ends would be smaller or larger than all others and never move.
template <class V, int parts>
[[gnu::noinline]] void merge(SideBySide<V, parts>* list, int firstCount, int secondCount, int begin, int end) {
  int apart = 8;
  while (apart < std::max(firstCount, secondCount)) apart *= 2;
  const int missing = apart - firstCount, all = apart + secondCount;
  SideBySide<V, parts>* const at = list - missing;
  for (int i = 0; i < std::min(firstCount, secondCount); ++i) order(at[apart - 1 - i], at[apart + i]);

  // From here on elements stay in their half, then in their quarter, and so on.
  begin += missing, end += missing;
  while ((apart /= 2) > 4) {
    const int block = 2 * apart, first = std::max(missing, begin & -block),
              last = std::min(all, (end + block - 1) & -block);
    for (int i = first & -block; i < last; i += block)
      for (int k = std::max(i, first); k < std::min(i + apart, last - apart); ++k) order(at[k], at[k + apart]);
  }
  for (int i = std::max(missing, begin) & -8; i < std::min(all, end); i += 8) mergeEight(at + i, missing - i, all - i);
}

// Two vectors of windows at a time make up for short loops, and one takes half of the room.
template <class T, int vectors = 2> class MedianOfMany {
 public:
  static constexpr int rows = 8;

  MedianOfMany(RoiSize mask, int distance, char* block)
      : width(mask.width), height(mask.height), distance(distance), lists(reinterpret_cast<List>(block)) {}

  // Lists of all rows, and of what is left of them for four windows and for two.
  static uint64_t bytes(RoiSize mask) {
    return ((uint64_t(mask.height) + 3 * rows) * mask.width + 2) * sizeof(Element);
  }

  void operator()(const WindowRows<T>& window, Image<T> to, size_t n) const { find(rows, window, to, n); }

  auto oneRow() const {
    return [all = *this](const WindowRows<T>& window, T* to, size_t n) { all.find(1, window, Image<T>(to, 0), n); };
  }

 private:
  using Element = SideBySide<Vec<Key<T>>, vectors>;
  using List = Element*;
  struct SortedList {
    List first;
    int count;
  };
  struct Destination {
    Image<T> to;
    size_t second;  // where the second vector of a row begins
    void put(int row, const Element& median) const {
      for (int i = 0; i < vectors; ++i) store(fromKeys<T>(median.part[i]), to.row(row) + i * second);
    }
  };

  [[gnu::noinline]] void find(int windows, const WindowRows<T>& window, Image<T> to, size_t n) const {
    const size_t second = std::min(n, vectors * lanes<T>) - lanes<T>, step = second + lanes<T>;
    for (size_t next = 0; next < n; next += step) {
      const size_t x = std::min(next, n - step);
      for (int i = 0; i < height + windows - 1; ++i) sortRow(window[i] + x, second, 0, width, row(i));
      // What all windows share isn't needed row by row.
      const int first = std::min(windows - 1, height);
      medians(0, windows, merged(first, height, row(first), (windows - 1) * width + 1), row(height + windows - 1),
              {Image<T>(to.first + x, to.step), second});
    }
  }

  List row(int i) const { return lists + i * width; }

  // The elements from `first` on.
  void sortRow(const T* from, size_t second, int first, int count, List to) const {
    if (count > 8) {
      const int half = (count + 15) / 16 * 8;
      sortRow(from, second, first, half, to);
      sortRow(from, second, first + half, count - half, to + half);
      return merge(to, half, count - half, 0, count);
    }
    const auto some = [=, this]<int n>(std::integral_constant<int, n>) {
      for (int part = 0; part < vectors; ++part) {
        const auto all = sorted<n>([&](int i) { return loadKeys(from + part * second + (first + i) * distance); });
        for (int i = 0; i < n; ++i) to[i].part[part] = all.at[i];
      }
    };
    if (count == 8) return some(number<8>);
    if (count == 7) return some(number<7>);
    if (count == 5) return some(number<5>);
    if (count == 3) return some(number<3>);
    some(number<1>);
  }

  // Rows first to last as one list, of which only so many in the middle are needed.
  SortedList merged(int first, int last, List to, int needed) const {
    const int count = std::max(0, last - first) * width, begin = std::max(0, (count - needed) / 2);
    if (last - first == 1) std::copy_n(row(first), width, to);
    if (last - first > 1) {
      const int middle = (first + last + 1) / 2, half = (middle - first) * width;
      merged(first, middle, to, half), merged(middle, last, to + half, count - half);
      merge(to, half, count - half, begin, begin + std::min(count, needed));
    }
    return {to + begin, std::min(count, needed)};
  }

  // The medians of `count` windows from the first on. They share a list, in which whatever can be one of them is left.
  void medians(int first, int count, SortedList shared, List free, const Destination& results) const {
    if (count == 1) return results.put(first, *shared.first);
    if (count == 2) {
      results.put(first, medianOf(shared, row(first)));
      results.put(first + 1, medianOf(shared, row(first + height)));
      return;
    }
    const int half = count / 2, needed = (half - 1) * width + 1;
    const auto with = [&](int begin, int end, int first) {
      std::copy_n(shared.first, shared.count, free);
      const int more = merged(begin, end, free + shared.count, INT32_MAX).count, all = shared.count + more;
      const SortedList left = {free + std::max(0, (all - needed) / 2), std::min(all, needed)};
      merge(free, shared.count, more, left.first - free, left.first - free + left.count);
      medians(first, half, left, free + all, results);
    };
    with(first + half - 1, first + std::min(height, count - 1), first);
    with(first + std::max(height, count - 1), first + half + height, first + half);
  }

  Element medianOf(SortedList shared, List own) const {
    const int middle = (shared.count + width) / 2;
    if (shared.count == 0) return own[middle];
    Element median = shared.first[middle];
    for (int i = 0; i < width; ++i)
      for (int part = 0; part < vectors; ++part)
        median.part[part] =
            smaller(median.part[part], larger(shared.first[middle - 1 - i].part[part], own[i].part[part]));
    return median;
  }

  int width, height, distance;
  List lists;
};

// What work(block, room) gives with so many bytes of stack, or of the buffer where there is too little of that. Rows
// have half of the buffer to themselves, unless the block may take it all.
template <class Work> Status withBlock(uint64_t bytes, const Room& room, Work work, bool all = false) {
  if (bytes <= room.spare)
    return withStack(bytes, room, [&](const Room& more) {
      return work(more.stack.begin, Room{room.stack, room.buffer, more.spare});
    });
  if (!all && bytes > room.buffer.size() / 2) return StatusNoMemory;
  Room rest = room;
  char* const block = rest.takeBytes(bytes, vectorSize);
  return block ? work(block, rest) : StatusNoMemory;
}

// What work(kernel, room) gives with the kernel that is best for a mask; StatusNoMemory where its elements are too many
// for lists.
template <class T, class Work> Status withLists(RoiSize mask, int distance, const Room& room, Work work) {
  const int64_t elements = int64_t{mask.width} * mask.height;
  if (elements <= 9) return work(MedianOfFew<T, 9>(mask, distance), room);
  if (elements <= 15) return work(MedianOfFew<T, 15>(mask, distance), room);
  if (elements <= 35) return work(MedianOfFew<T, 35>(mask, distance), room);
  if constexpr (sizeof(T) < sizeof(double)) {
    if (mask.width == 7 && mask.height == 7) return work(MergedSquare<T, 7>{distance}, room);
    if (mask.width == 9 && mask.height == 9) return work(MergedSquare<T, 9>{distance}, room);
  }
  const auto withMany = [&]<int vectors>(std::integral_constant<int, vectors>) {
    using Many = MedianOfMany<T, vectors>;
    return withBlock(
        Many::bytes(mask), room, [&](char* block, const Room& rest) { return work(Many(mask, distance, block), rest); },
        vectors == 1);
  };
  const Status s = withMany(number<2>);
  return s == StatusNoMemory ? withMany(number<1>) : s;
}

}  // namespace ozri::wide
