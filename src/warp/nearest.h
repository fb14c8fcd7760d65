// The nearest sampler: whole pixels copied, whatever their elements mean. Positions beyond the source take its last
// pixels.
#pragma once

#include "warp/edges.h"
#include "warp/positions.h"

namespace ozri {

// Whole pixels, whatever their elements mean.
template <class T, int channels> SourceImage<char, channels * sizeof(T)> asBytes(SourceImage<T, channels> src) {
  return {reinterpret_cast<const Pixel<char, channels * sizeof(T)>*>(src.first), src.step};
}

namespace wide {

// Where the nearest pixels of some rows lie, in place of their positions. Rows stay in the lanes of vectors, as maps
// have them.
class NearestBlocks {
 public:
  // Unless positions may lie `anywhere`, they are in the source or close to it.
  template <int bytes>
  NearestBlocks(SourceImage<char, bytes> src, RoiSize size, double upwards, bool anywhere = false)
      : upwards(splat(upwards)),
        lastX(splat(size.width - 1.0)),
        lastY(splat(size.height - 1.0)),
        last(inTurns(size.width - 1, size.height - 1)),
        units(inTurns(bytes, src.step)),
        first(src.first),
        step(src.step),
        pixel(bytes),
        isSmall(size.width <= INT16_MAX && size.height <= INT16_MAX && step == static_cast<int16_t>(step)),
        anywhere(anywhere) {}

  [[gnu::always_inline]] void put(int row, int i, Vec<double>* x, Vec<double>* y) {
    const int at = row * warpBlock + i * some;
    if (anywhere) {  // what lies too far away for an integer would go to the first pixel
      for (int j = 0; j < 4; ++j) {
        x[j] = smaller(lastX, x[j]);
        y[j] = smaller(lastY, y[j]);
      }
    }
    if (!isSmall) return putFar(at, {x[0], x[1], x[2], x[3]}, {y[0], y[1], y[2], y[3]});
    // In most images coordinates and steps have 16 bits: then one instruction tells where several pixels lie.
    const auto cells = [up = upwards](const Vec<double>* p) {
      const auto whole = [=](int k) { return truncate({p[k] + up, p[k + 1] + up}); };
      return larger(narrow<int16_t>({whole(0), whole(2)}), zero<int16_t>());
    };
    const auto places = interleaved<int16_t>(cells(x), cells(y));
    store(sumsOfProducts(smaller(places.low, last), units), near + at);
    store(sumsOfProducts(smaller(places.high, last), units), near + at + 2 * some);
  }

  class Run {
   public:
    Run(const NearestBlocks& blocks, int at) : blocks(blocks), at(at) {}
    Run from(int i) const { return {blocks, at + i * some}; }
    template <int bytes> void copy(int n, Pixel<char, bytes>* dst) const {
      const auto* first = static_cast<const Pixel<char, bytes>*>(blocks.first);
      blocks.isSmall ? gatherPixels<some>(first, blocks.near + at, n, dst)
                     : gatherPixels<some>(first, blocks.far + at, n, dst);
    }

   private:
    const NearestBlocks& blocks;
    int at;
  };
  Run ofRow(int row) const { return {*this, row / some * some * warpBlock + row % some}; }

 private:
  static constexpr int some = static_cast<int>(lanes<double>);

  static Vec<int16_t> inTurns(ptrdiff_t x, ptrdiff_t y) {
    return bits<int16_t>(splat(static_cast<int32_t>(static_cast<uint32_t>(y) << 16 | static_cast<uint16_t>(x))));
  }

  // Out of line, as four vectors by value: else those of small images go through memory too.
  struct Four {
    Vec<double> at[4];
  };
  [[gnu::noinline]] void putFar(int at, Four x, Four y) {
    const auto cell = [up = upwards](Vec<double> p, Vec<double> last) {
      return wholePart(smaller(larger(p + up, zero<double>()), last));
    };
    for (int j = 0; j < 4; ++j)
      store(offsetsOf(cell(x.at[j], lastX), cell(y.at[j], lastY), step, pixel), far + at + j * some);
  }

  Vec<double> upwards, lastX, lastY;
  Vec<int16_t> last, units;
  const void* first;
  ptrdiff_t step;
  int pixel;
  bool isSmall, anywhere;
  // An offset for each pixel: its row's lane, after those of the column before.
  union {
    alignas(32) int32_t near[rowsTogether * warpBlock];
    int64_t far[rowsTogether * warpBlock];
  };
};

}  // namespace wide

template <int bytes> struct NearestPixels final : Sampler<wide::NearestBlocks::Run> {
  void operator()(const wide::NearestBlocks::Run& run, int n, void* dst) const override {
    run.copy(n, static_cast<Pixel<char, bytes>*>(dst));
  }
};

}  // namespace ozri
