// Images that show a byte read or written outside them: an unmapped page lies right behind the last pixel or right
// before the first, and whatever lies between the rows can be compared afterwards.
#pragma once

#include <cstddef>
#include <cstdint>
#include <cstring>
#include <limits>
#include <random>
#include <type_traits>
#include <utility>
#include <vector>

// A block that ends right before an unmapped page, or begins right after one.
class GuardedBlock {
 public:
  enum Side { Behind, Before };

  explicit GuardedBlock(size_t size, Side guard = Behind);
  GuardedBlock(GuardedBlock&& other)
      : size(other.size), pages(std::exchange(other.pages, nullptr)), start(other.start) {}
  ~GuardedBlock();

  unsigned char* data() const { return start; }
  const size_t size;

 private:
  unsigned char* pages;  // null where another took them over
  unsigned char* start;
};

// width x height pixels of `channels` elements, rows `padding` bytes apart: with an odd padding or an odd row length
// the rows begin at every kind of address.
template <class T> class GuardedImage {
 public:
  GuardedImage(int width, int height, int channels = 1, int padding = 0,
               GuardedBlock::Side guard = GuardedBlock::Behind)
      : width(width),
        height(height),
        channels(channels),
        step(width * channels * static_cast<int>(sizeof(T)) + padding),
        block(static_cast<size_t>(step) * height - padding, guard) {}

  T* data() const { return reinterpret_cast<T*>(block.data()); }
  T* pixel(int x, int y) const { return reinterpret_cast<T*>(at(x, y, 0)); }
  T get(int x, int y, int channel = 0) const {
    T value;
    std::memcpy(&value, at(x, y, channel), sizeof value);
    return value;
  }
  void set(int x, int y, int channel, T value) { std::memcpy(at(x, y, channel), &value, sizeof value); }

  // fill([&] { return a value; }) in the order of rows, pixels and channels.
  template <class Values> GuardedImage& fill(Values values) {
    for (int y = 0; y < height; ++y)
      for (int x = 0; x < width; ++x)
        for (int c = 0; c < channels; ++c) set(x, y, c, values());
    return *this;
  }

  // Every byte, those between the rows too.
  std::vector<unsigned char> bytes() const { return {block.data(), block.data() + block.size}; }
  void restore(const std::vector<unsigned char>& saved) { std::memcpy(block.data(), saved.data(), block.size); }

  const int width, height, channels, step;

 private:
  unsigned char* at(int x, int y, int channel) const {
    return block.data() + static_cast<ptrdiff_t>(y) * step +
           (static_cast<ptrdiff_t>(x) * channels + channel) * sizeof(T);
  }
  GuardedBlock block;
};

// An image as its arguments.
#define IMAGE(image) (image).data(), (image).step

// Values that find faults: the ends of the range, and whatever lies around 0, more often than chance would. Some floats
// are so large that no integer holds them.
template <class T> class Values {
 public:
  explicit Values(unsigned seed, bool summable = false) : random(seed), summable(summable) {}
  T operator()() {
    if constexpr (std::is_floating_point_v<T>) {
      const int r = std::uniform_int_distribution<int>(-4000, 4000)(random);
      return r * static_cast<T>(r % 64 == 1 && !summable ? 0x1p52 : 0x1p-4);
    } else {
      const uint32_t r = random();
      switch (r >> 29) {
        case 0:
          return std::numeric_limits<T>::min();
        case 1:
          return std::numeric_limits<T>::max();
        case 2:
          return static_cast<T>(r & 3);
        default:
          return static_cast<T>(r);
      }
    }
  }

 private:
  std::mt19937 random;
  bool summable;
};

// The same without the large floats, beside which the others in a sum would vanish.
template <class T> struct Summable : Values<T> {
  explicit Summable(unsigned seed) : Values<T>(seed, true) {}
};
