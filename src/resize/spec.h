// What an initialisation prepares for every resize from one source size to one destination size: for each position
// along either axis of the destination, where its taps lie in the source and what they weigh.
#pragma once

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <numeric>
#include <type_traits>

#include "core/checks.h"
#include "core/record.h"
#include "core/tonearest.h"
#include "ozri/types.h"
#include "resize/taptables.h"

namespace ozri {

struct ResizeAxis {
  ResizeAxis(int32_t srcSize, int32_t dstSize, int halfLength)
      : srcSize(srcSize),
        dstSize(dstSize),
        srcFactor(srcSize / std::gcd(srcSize, dstSize)),
        dstFactor(dstSize / std::gcd(srcSize, dstSize)),
        halfLength(halfLength) {}

  int32_t srcSize, dstSize;
  int32_t srcFactor, dstFactor;  // both sizes divided by their greatest common divisor
  int32_t halfLength;            // half the number of taps: how far they may reach beyond the source

  // Where the tables begin, in bytes from the start of the record.
  int32_t indexTable = 0;  // int32: the source position at or before the centre, where the first half of the taps ends
  int32_t weights = 0;     // of the working type: one for each tap, or for two taps that of the second
  int32_t shuffles = 0;    // Taps::shuffles

  double ratio() const { return static_cast<double>(srcFactor) / dstFactor; }

  // As many positions of the destination from `at` on, or those that there are.
  Range positions(int32_t at, int32_t length) const { return {at, at + std::min(length, dstSize - at)}; }

  // Super-sampling has tables for dstFactor positions, after which they repeat, with as many entries for each as a
  // position can cover at most.
  int32_t superSpan() const { return srcFactor / dstFactor + std::min(srcFactor % dstFactor, 2); }
};

struct ResizeSpec {
  enum Identifier : uint32_t { Plain = 0x4B617389, Wide = 0x4B61738C, Yuv420 = 0x4B61738A, Yuv422 = 0x4B61738B };

  Identifier
      identifier;  // which functions take it: the plain ones, those whose names end in _L, or those for a YUV layout
  DataType workingType;  // of the weights: DataType16s stands for 1/16384
  Interpolation method;
  int32_t antialias;
  ResizeAxis axisX, axisY;

  // With as many taps either way.
  static ResizeSpec of(Identifier identifier, DataType workingType, Interpolation method, RoiSize src, RoiSize dst,
                       int halfLength) {
    return {
        identifier, workingType, method, 0, {src.width, dst.width, halfLength}, {src.height, dst.height, halfLength}};
  }

  // The one in a caller's block.
  static const ResizeSpec& in(const void* block) { return *atBoundary64<ResizeSpec>(block); }

  // The source position to which a caller points for a tile that begins at a destination position.
  Point origin(Point at) const {
    const auto along = [this](const ResizeAxis& axis, int32_t position) {
      if (method != InterpolationSuper) return static_cast<int32_t>(std::floor(position * axis.ratio()));
      const int32_t* index = inRecord<int32_t>(this, axis.indexTable);
      return axis.srcFactor * (position / axis.dstFactor) + index[position % axis.dstFactor * axis.superSpan()];
    };
    return roundingToNearest([&] { return Point{along(axisX, at.x), along(axisY, at.y)}; });
  }

  // The last source position that a destination position stands for: that of its centre, or the last that it covers.
  int32_t lastCentre(const ResizeAxis& axis, int32_t position) const {
    const int32_t* index = inRecord<int32_t>(this, axis.indexTable);
    if (method != InterpolationSuper) return index[position];
    return axis.srcFactor * (position / axis.dstFactor) + index[(position % axis.dstFactor + 1) * axis.superSpan() - 1];
  }
};

template <class... Size> constexpr Status notEmpty(Size... size) {
  return require(((size.width != 0 && size.height != 0) && ...), StatusWarnNoOperation);
}

// The checks of sizes that all initialisations make. Functions whose names end in _L have a limit too.
inline Status bothSizes(RoiSize src, RoiSize dst) { return firstError({notEmpty(src, dst), sides(src), sides(dst)}); }
inline Status atLeast(int side, RoiSize size) {
  return require(size.width >= side && size.height >= side, StatusSizeError);
}
inline Status wideSizes(RoiSize src, RoiSize dst) {
  return require(std::max({src.width, src.height, dst.width, dst.height}) <= 0x1FFFFFF, StatusSizeOverflow);
}
inline Status imageType(DataType type) {
  const bool known = type == DataType8u || type == DataType16u || type == DataType16s || type == DataType32f;
  return require(known, StatusDataTypeError);
}

// Queries for sizes know all of these, though they may not support them.
inline Status resizeMethod(Interpolation method) {
  const bool known = method == 0 || method == InterpolationNearest || method == InterpolationLinear ||
                     method == InterpolationCubicBC || method == InterpolationSuper || method == InterpolationLanczos;
  return require(known, StatusInterpolationError);
}

inline Status lobes(int32_t number) { return require(number == 2 || number == 3, StatusNotSupported); }

// Writes a record into the caller's block, and the tables behind it. Each begins at a multiple of 32 bytes; the size
// that the query reports covers that.
class ResizeSpecWriter {
 public:
  ResizeSpecWriter(void* block, const ResizeSpec& header)
      : spec(atBoundary64<ResizeSpec>(block)), tables(spec, sizeof(ResizeSpec), 32) {
    *spec = header;
  }

  // In the order in which their tables stand.
  std::array<ResizeAxis*, 2> axes() const { return {&spec->axisY, &spec->axisX}; }

  template <class T> T* add(int32_t& offset, int64_t count) { return tables.add<T>(offset, count); }

  // The index and weight tables of an axis. weigh(fraction, weights) writes the `each` weights of a position whose
  // centre lies by that fraction beyond its index.
  template <class Weight, class Weigh> void taps(ResizeAxis& axis, int each, Weigh weigh) {
    int32_t* index = add<int32_t>(axis.indexTable, axis.dstSize);
    Weight* weights = add<Weight>(axis.weights, static_cast<int64_t>(axis.dstSize) * each);
    roundingToNearest([&] {
      const double ratio = axis.ratio();
      writeTaps(
          axis.dstSize, 0, [=](int i) { return (i + 0.5) * ratio - 0.5; }, index, weights, each, weigh);
    });
  }

  // Taps::shuffles of the columns, so many bytes for each of n. write(index, n, shuffles) tells whether they are
  // possible.
  template <class Write> void shuffles(int n, int each, Write write) {
    int32_t offset;
    uint8_t* shuffles = add<uint8_t>(offset, static_cast<int64_t>(n) * each);
    if (write(inRecord<int32_t>(spec, spec->axisX.indexTable), n, shuffles)) spec->axisX.shuffles = offset;
  }

  // The index tables of the nearest neighbour. A centre right between two pixels takes the lower one.
  void nearest() {
    for (ResizeAxis* axis : axes()) {
      int32_t* index = add<int32_t>(axis->indexTable, axis->dstSize);
      roundingToNearest([&] {
        const double ratio = axis->ratio();
        for (int32_t i = 0; i < axis->dstSize; ++i) index[i] = static_cast<int32_t>((i + 0.5) * ratio - 1e-10);
      });
    }
  }

  ResizeSpec* const spec;

 private:
  RecordTables tables;
};

// The working type of records whose weights are of type T.
template <class Weight>
constexpr DataType workingType = std::is_same_v<Weight, double>  ? DataType64f
                                 : std::is_same_v<Weight, float> ? DataType32f
                                                                 : DataType16s;
}  // namespace ozri
