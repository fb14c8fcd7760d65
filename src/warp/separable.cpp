#include "warp/separable.h"

#include <cmath>

#include "core/sizes.h"
#include "resize/weights.h"

namespace ozri {
namespace {

// One axis of the map: a source position s is shown at s * scale + shift.
struct Axis {
  double scale, shift;
  int srcLength, dstLength;

  // The positions between two that the source's positions from..to are shown at, but for rounding errors.
  Span shown(double from, double to) const {
    const double a = from * scale + shift, b = to * scale + shift;
    return limited(std::ceil((scale > 0 ? a : b) - tolerance), std::floor((scale > 0 ? b : a) + tolerance));
  }
  // All positions that they touch.
  Span touched(double from, double to) const {
    const double a = from * scale + shift, b = to * scale + shift;
    return scale > 0 ? limited(std::floor(a + tolerance), std::ceil(b - tolerance))
                     : limited(std::floor(b - tolerance), std::ceil(a + tolerance));
  }
  Span all() const { return {0, dstLength - 1}; }

 private:
  static constexpr double tolerance = 1e-10;
  Span limited(double first, double last) const {
    return {static_cast<int32_t>(std::fmin(std::fmax(first, 0), dstLength)),
            static_cast<int32_t>(std::fmax(std::fmin(last, dstLength - 1), -1))};
  }
};

Axis axisX(const Matrix& forward, RoiSize src, RoiSize dst) { return {forward.c00, forward.c02, src.width, dst.width}; }
Axis axisY(const Matrix& forward, RoiSize src, RoiSize dst) {
  return {forward.c11, forward.c12, src.height, dst.height};
}

// The positions whose taps all lie in memory.
Span inside(const Axis& axis, Interpolation method, bool lowInMemory, bool highInMemory) {
  if (method == InterpolationLinear) return axis.shown(0, axis.srcLength - 2);
  return axis.shown(lowInMemory ? 0 : 1, axis.srcLength - (highInMemory ? 1 : 3));
}

// Fixed: for cubic warps the left and the top side are in memory only where all sides are, or where the border is
// transparent.
BorderType sidesInMemory(BorderType border) {
  const bool each = allInMemory(border) || baseOf(border) == BorderTransparent;
  return static_cast<BorderType>(border & (each ? 0xF0 : BorderInMemoryRight | BorderInMemoryBottom));
}

// The tables of linear warps repeat the source's last pixels, or for a constant border go one pixel beyond.
Span linearCover(const Axis& axis, BorderType border) {
  return border == BorderReplicate  ? axis.all()
         : border == BorderConstant ? axis.touched(-1, axis.srcLength)
                                    : axis.shown(0, axis.srcLength - 1);
}

class Writer {
 public:
  Writer(char* record, int64_t end) : record(record), end(end) {}

  // An axis with `each` weights for a position, whose cells lie from lowest to highest: weigh(fraction, weights).
  template <class Weigh>
  WarpAxis operator()(const Axis& axis, Span covered, int lowest, int highest, int each, Weigh weigh) {
    WarpAxis taps{covered};
    int32_t* index = place<int32_t>(taps.index, covered.count());
    float* weights = place<float>(taps.weights, covered.count() * each);
    for (int32_t i = covered.first; i <= covered.last; ++i, weights += each) {
      const double source = (i - axis.shift) * (1 / axis.scale);
      if (!(source >= lowest)) {  // or not a number, where the scale is next to nothing
        *index++ = lowest;
        weigh(0, weights);
      } else if (source >= highest + 1.0) {
        *index++ = highest;
        weigh(1, weights);
      } else {
        // Not less the integer: whether -0 minus that is 0 or -0 was the compiler's choice.
        const double whole = std::floor(source);
        *index++ = static_cast<int32_t>(whole);
        // Without a sign: a zero's would depend on the rounding mode, and on the processor.
        weigh(static_cast<float>(std::abs(source - whole)), weights);
      }
    }
    return taps;
  }

 private:
  // Aligned wherever the record lies.
  template <class T> T* place(int32_t& offset, int64_t count) {
    const uintptr_t address = (reinterpret_cast<uintptr_t>(record) + end + 31) & ~uintptr_t(31);
    offset = static_cast<int32_t>(address - reinterpret_cast<uintptr_t>(record));
    end = offset + count * sizeof(T);
    return reinterpret_cast<T*>(address);
  }
  char* record;
  int64_t end;
};

}  // namespace

bool isSeparable(DataType type, const Matrix& forward, Interpolation method) {
  if (forward.c01 != 0 || forward.c10 != 0) return false;
  const double least = std::fmin(std::abs(forward.c00), std::abs(forward.c11));
  if (method == InterpolationLinear) return type != DataType8u && type != DataType64f;
  return method == InterpolationCubicBC && type != DataType64f && least >= 2.0 / 3;
}

void writeSeparable(WarpSpec& spec, const Matrix& forward, char* record, int64_t end) {
  const Axis x = axisX(forward, spec.srcSize, spec.dstSize), y = axisY(forward, spec.srcSize, spec.dstSize);
  const BorderType sides = sidesInMemory(spec.border);
  const bool left = sides & BorderInMemoryLeft, right = sides & BorderInMemoryRight;
  const bool top = sides & BorderInMemoryTop, bottom = sides & BorderInMemoryBottom;
  const Span innerX = inside(x, spec.interpolation, left, right), innerY = inside(y, spec.interpolation, top, bottom);
  if (innerX.empty() || innerY.empty()) return;

  Writer write(record, end);
  if (spec.interpolation == InterpolationCubicBC) {
    const CubicWeights weigh(static_cast<float>(spec.cubicB), static_cast<float>(spec.cubicC));
    spec.axisX = write(x, innerX, left ? 0 : 1, x.srcLength - (right ? 2 : 3), 4, weigh);
    spec.axisY = write(y, innerY, top ? 0 : 1, y.srcLength - (bottom ? 2 : 3), 4, weigh);
  } else {
    const bool plain = spec.border == BorderReplicate || spec.border == BorderConstant || spec.border == BorderInMemory;
    if (!plain && baseOf(spec.border) != BorderTransparent) return;  // these fill more than the tables have
    const Span coveredX = linearCover(x, spec.border), coveredY = linearCover(y, spec.border);
    if (coveredX.empty() || coveredY.empty()) return;
    const auto weigh = [](float fraction, float* weight) { *weight = fraction; };
    const int beyond = spec.border == BorderConstant;
    spec.axisX = write(x, coveredX, -beyond, x.srcLength - 2 + beyond, 1, weigh);
    spec.axisY = write(y, coveredY, -beyond, y.srcLength - 2 + beyond, 1, weigh);
  }
  spec.separable = 1;
}

SeparableSizes separableSizes(RoiSize src, RoiSize dst, const Matrix& forward, Interpolation method,
                              BorderType border) {
  const Axis x = axisX(forward, src, dst), y = axisY(forward, src, dst);
  if (inside(x, method, border & BorderInMemoryLeft, border & BorderInMemoryRight).empty() ||
      inside(y, method, border & BorderInMemoryTop, border & BorderInMemoryBottom).empty())
    return {};
  const bool cubic = method == InterpolationCubicBC;
  const auto covered = [&](const Axis& axis) {
    return border == BorderConstant && cubic ? axis.touched(-2, axis.srcLength + 1) : linearCover(axis, border);
  };
  const Span columns = covered(x), rows = covered(y);
  if (columns.empty() || rows.empty()) return {};

  const int64_t positions = roundUp32(columns.count()) + roundUp32(rows.count());
  if (!cubic) return {8 * positions + 256};
  const int64_t weights = roundUp32(4 * columns.count() + 96) + roundUp32(4 * rows.count() + 96);
  return {4 * positions + 4 * weights + 256, 4 * positions + 64};
}

}  // namespace ozri
