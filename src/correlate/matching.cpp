// A template held against every place of an image: cross-correlation and squared distance, as they are or over the
// norms of both.
//
// The products come from spectra, tile by tile; the sums of what lies under the template are added up directly.
#include "ozri/matching.h"

#include <cmath>

#include "core/area.h"
#include "core/checks.h"
#include "core/fpstate.h"
#include "core/record.h"
#include "core/sizes.h"
#include "correlate/tile.h"
#include "ozri/convolution.h"
#include "ozri/fft.h"

namespace ozri {
namespace {

// ---- What is to be done, and the sizes of its parts

struct Method {
  int32_t road, norm, shape;
  // The highest bits of the word don't count.
  explicit Method(int32_t algType) : road(algType & 0xFF), norm(algType & 0xFF00), shape(algType & 0xFF0000) {}

  Status check(int32_t highestNorm) const {
    const bool known = road <= AlgFft && (norm == AlgNormNone || norm == AlgNormStandard || norm == highestNorm) &&
                       (shape == AlgShapeFull || shape == AlgShapeValid || shape == AlgShapeSame);
    return require(known, StatusAlgTypeError);
  }
};

// Along one axis: tiles of 2^order results, of which `step` are right.
struct Side {
  int64_t result, step;
  int anchor, order = 1;  // anchor: how far the template may begin before the image

  Side(int64_t image, int64_t tpl, int32_t shape, bool oneTile)
      : result(shape == AlgShapeFull   ? image + tpl - 1
               : shape == AlgShapeSame ? image
                                       : image - tpl + 1),
        anchor(static_cast<int>(shape == AlgShapeFull   ? tpl - 1
                                : shape == AlgShapeSame ? tpl / 2
                                                        : 0)) {
    while (int64_t(1) << order < (oneTile ? image : 2 * tpl)) ++order;
    if (order < 7 && (oneTile || 1 << order < result)) ++order;
    step = (int64_t(1) << order) - tpl + 1;
  }
};

struct Plan {
  Side x, y;
  int64_t spec = 0, init = 0, work = 0, norms = 0, tile = 0;  // bytes

  Plan(RoiSize image, RoiSize tpl, int32_t shape, bool oneTile)
      : x(image.width, tpl.width, shape, oneTile), y(image.height, tpl.height, shape, oneTile) {
    // A whole result in one tile needs no margin: what comes round from the other side is 0.
    if (shape == AlgShapeFull && int64_t(1) << x.order >= x.result && int64_t(1) << y.order >= y.result)
      x.step = x.result, y.step = y.result;
  }

  // Fixed: what callers are told. Norms take a float for each result, and a double or two for each column.
  Status measure(bool hasNorms, bool aroundMean) {
    int32_t specSize, initSize, workSize;
    if (Status s = ozriFFTGetSize_R_32f(x.order, y.order, FftNormInvByN, HintNone, &specSize, &initSize, &workSize))
      return s;
    spec = specSize, init = initSize;
    work = std::max<int64_t>(workSize, (aroundMean ? 16 : hasNorms ? 8 : 0) * x.step);
    norms = hasNorms ? roundUp<64>(4 * area(x.step, y.step)) : 0;
    tile = roundUp<64>(4 * area(int64_t(1) << x.order, int64_t(1) << y.order));
    return StatusOk;
  }
  int64_t bytes() const { return spec + init + work + norms + 2 * tile + 64; }
};

// ---- The sums of what lies under the template, and what becomes of them

// In doubles, which are exact for integers: one for each column of the tile, moved down row by row.
class WindowSums {
 public:
  WindowSums(const float* tile, RoiSize size, RoiSize tpl, double* columns)
      : tile(tile), size(size), tpl(tpl), squares(columns), sums(columns + size.width) {
    std::fill_n(columns, 2 * size.width, 0.);
    for (int y = 0; y < tpl.height; ++y) add(y, 1);
  }
  void moveDown() {
    add(top, -1);
    if (top + tpl.height < size.height) add(top + tpl.height, 1);
    ++top;
  }
  // The sum of the squares under each place, or of the squares of their distances from the mean.
  void energies(float* to, int64_t n, bool aroundMean) const {
    const double share = 1 / (double(tpl.width) * tpl.height);
    const auto under = [this](const double* columns, int64_t x) { return x < size.width ? columns[x] : 0; };
    double square = 0, sum = 0;
    for (int64_t x = 0; x < tpl.width; ++x) square += squares[x], sum += sums[x];
    constexpr int64_t most = 64;
    double squareAt[most], sumAt[most];
    for (int64_t x = 0; x < n; x += most) {
      const int64_t count = std::min(most, n - x);
      // Differences first: each sum waits for the one before it, and for a single addition.
      for (int64_t i = 0; i < count; ++i) {
        squareAt[i] = square, sumAt[i] = sum;
        square += under(squares, x + i + tpl.width) - squares[x + i];
        sum += under(sums, x + i + tpl.width) - sums[x + i];
      }
      for (int64_t i = 0; i < count; ++i)
        to[x + i] = static_cast<float>(aroundMean ? squareAt[i] - sumAt[i] * sumAt[i] * share : squareAt[i]);
    }
  }

 private:
  void add(int y, double sign) {
    const float* const row = tile + ptrdiff_t(y) * size.width;
    for (int x = 0; x < size.width; ++x) {
      const double v = row[x];
      squares[x] += sign * (v * v), sums[x] += sign * v;
    }
  }

  const float* const tile;
  const RoiSize size, tpl;
  double *const squares, *const sums;
  int top = 0;
};

// The template's mean and norm.
struct Statistics {
  double count, mean = 0, square = 0;
  template <class T> Statistics(Image<const T> tpl, RoiSize size) : count(double(size.width) * size.height) {
    for (int y = 0; y < size.height; ++y)
      for (int x = 0; x < size.width; ++x) {
        const double v = loadOne<T>(tpl.row(y) + x);
        mean += v, square += v * v;
      }
    mean /= count;
  }
  double norm() const { return std::sqrt(square); }
  double variance() const { return square - mean * mean * count; }
};

constexpr float tiny = 0x1p-23f, tinySquare = 0x1p-46f;

// A row of products becomes results; scale is what results of integers are divided by.
struct CrossCorrelation {
  static constexpr int32_t highestNorm = AlgNormCoefficient;
  static bool hasNorms(const Method& method) { return method.norm != AlgNormNone; }
  int32_t norm;
  float factor, threshold;

  CrossCorrelation(const Method& method, const Statistics& tpl, float scale) : norm(method.norm) {
    if (norm == AlgNormCoefficient) {
      factor = scale * scale * std::max(static_cast<float>(tpl.variance()), tinySquare);
      threshold = (method.shape == AlgShapeValid ? 1 : static_cast<float>(tpl.count)) * tinySquare * factor;
    } else {
      factor = scale * static_cast<float>(std::max<double>(tpl.norm(), tiny));
      threshold = tiny;
    }
  }
  void operator()(float* product, const float* energy, int64_t n) const {
    if (norm == AlgNormNone) return;
    for (int64_t x = 0; x < n; ++x) {
      const float e = energy[x] < threshold ? 0 : energy[x];
      const float by = norm == AlgNormCoefficient ? std::sqrt(e * factor) : std::sqrt(e) * factor;
      product[x] = by == 0 ? 0 : product[x] / by;
    }
  }
};

struct SquaredDistance {
  static constexpr int32_t highestNorm = AlgNormStandard;
  static bool hasNorms(const Method&) { return true; }
  int32_t norm;
  float square, factor;

  SquaredDistance(const Method& method, const Statistics& tpl, float scale)
      : norm(method.norm),
        square(static_cast<float>(tpl.norm() * tpl.norm())),
        factor(scale * static_cast<float>(std::max<double>(tpl.norm(), tiny))) {}
  void operator()(float* product, const float* energy, int64_t n) const {
    for (int64_t x = 0; x < n; ++x) {
      const float distance = (energy[x] + -2 * product[x]) + square;
      const float by = std::sqrt(energy[x] >= tiny ? energy[x] : 0) * factor;
      product[x] = norm == AlgNormNone ? distance : by == 0 ? distance * 0x1p23f : distance / by;
    }
  }
};

// ---- By spectra

void storeRow(const float* from, float* to, size_t n, int) {
  std::memcpy(static_cast<void*>(to), from, n * sizeof(float));
}
void storeRow(const float* from, uint8_t* to, size_t n, int scaleFactor) { convertVector(from, to, n, scaleFactor); }

template <class Family, class T, class To>
Status bySpectra(const Plan& plan, const Method& method, Image<const T> src, RoiSize size, Image<const T> tpl,
                 RoiSize tplSize, Image<To> dst, int scaleFactor, float scale, void* buffer) {
  char* const start = atBoundary64<char>(buffer);
  auto* const norms = reinterpret_cast<float*>(start + 2 * plan.tile);
  char* const work = reinterpret_cast<char*>(norms) + plan.norms;
  Tile<C1> tile(plan.x.order, plan.y.order);
  const auto prepare = [&] {
    tile.prepare(work, plan.work + plan.spec + plan.init, reinterpret_cast<float*>(start),
                 reinterpret_cast<float*>(start + plan.tile));
  };
  prepare();

  const Statistics statistics(tpl, tplSize);
  const Family family(method, statistics, scale);
  tile.fill(tpl, tplSize);
  if (method.norm == AlgNormCoefficient)
    for (int y = 0; y < tplSize.height; ++y)
      for (int x = 0; x < tplSize.width; ++x) tile.pixels.row(y)[x] -= static_cast<float>(statistics.mean);
  tile.takeKernel(tile.Correlate);

  for (int64_t y = 0; y < plan.y.result; y += plan.y.step)
    for (int64_t x = 0; x < plan.x.result; x += plan.x.step) {
      const int64_t columns = std::min(plan.x.step, plan.x.result - x), rows = std::min(plan.y.step, plan.y.result - y);
      tile.fill(src, size, x - plan.x.anchor, y - plan.y.anchor);
      if (plan.norms > 0) {
        char* const room = tile.freeRoom();
        WindowSums sums(tile.pixels.first, tile.size, tplSize, reinterpret_cast<double*>(room ? room : work));
        for (int64_t i = 0; i < rows; ++i) {
          if (i > 0) sums.moveDown();
          sums.energies(norms + i * plan.x.step, columns, method.norm == AlgNormCoefficient);
        }
        if (!room) prepare();
      }
      tile.filter();
      for (int64_t i = 0; i < rows; ++i) {
        family(tile.pixels.row(i), norms + i * plan.x.step, columns);
        storeRow(tile.pixels.row(i), dst.row(y + i) + x, columns, method.norm == AlgNormNone ? scaleFactor : 0);
      }
    }
  return StatusOk;
}

// ---- Directly: correlation coefficients of small templates

// Fixed: for which sizes.
bool isSmall(RoiSize size, RoiSize tpl) {
  const int width = size.width - tpl.width + 1;
  return (width < 28 || (width <= 64 && (tpl.width < 11 || size.width <= 44))) && area(tpl.width, tpl.height) < 0x7F00;
}

template <class T, class To>
void coefficients(Image<const T> src, RoiSize size, Image<const T> tpl, RoiSize tplSize, Image<To> dst, float scale) {
  constexpr bool toBytes = sizeof(To) == 1;
  const int width = size.width - tplSize.width + 1, height = size.height - tplSize.height + 1;
  const Statistics statistics(tpl, tplSize);
  const double count = statistics.count, total = statistics.mean * count;
  const double norm = std::sqrt(std::max<double>(statistics.variance(), tiny));
  // Fixed: what counts as a flat place depends on the template for floats only.
  const double flat = toBytes ? tiny : tiny * norm;

  double sum[64] = {}, square[64] = {};
  auto addRow = [&](const T* row, double sign) {
    for (int i = 0; i < tplSize.width; ++i)
      for (int x = 0; x < width; ++x) {
        const double v = loadOne<T>(row + x + i);
        sum[x] += sign * v, square[x] += sign * (v * v);
      }
  };
  for (int y = 0; y < tplSize.height - 1; ++y) addRow(src.row(y), 1);
  for (int y = 0; y < height; ++y) {
    addRow(src.row(y + tplSize.height - 1), 1);
    double product[64] = {};
    for (int r = 0; r < tplSize.height; ++r)
      for (int i = 0; i < tplSize.width; ++i) {
        const double tap = loadOne<T>(tpl.row(r) + i);
        const T* const row = src.row(y + r) + i;
        for (int x = 0; x < width; ++x) product[x] += tap * loadOne<T>(row + x);
      }
    for (int x = 0; x < width; ++x) {
      // Whole numbers up to the division, where pixels are whole.
      const double together = (count * product[x] - total * sum[x]) / count;
      const double variance = (count * square[x] - sum[x] * sum[x]) / count;
      const double result = flat > variance ? 0 : together / (std::sqrt(variance) * norm * scale);
      if constexpr (toBytes)  // Fixed: halves go up here.
        dst.row(y)[x] = static_cast<To>(std::min(std::max(result, 0.), 255.) + 0.5);
      else
        storeOne<To>(static_cast<To>(result), dst.row(y) + x);
    }
    addRow(src.row(y), -1);
  }
}

// ---- Checks

template <class Family> Plan planFor(RoiSize size, RoiSize tpl, const Method& method) {
  // Fixed: products have tiles of another size for templates as large as the image.
  const bool oneTile = std::is_same_v<Family, CrossCorrelation> && method.shape == AlgShapeValid &&
                       size.width == tpl.width && size.height == tpl.height;
  return Plan(size, tpl, method.shape, oneTile);
}

Status within(RoiSize tpl, RoiSize size) {
  return require(tpl.width <= size.width && tpl.height <= size.height, StatusSizeError);
}

template <class Family, class T, class To>
Status match(const T* src, int srcStep, RoiSize size, const T* tpl, int tplStep, RoiSize tplSize, To* dst, int dstStep,
             int scaleFactor, int32_t algType, void* buffer) {
  const Method method(algType);
  if (Status s = firstError({pointers(src, tpl, dst), sides(size), sides(tplSize), within(tplSize, size),
                             steps(srcStep, tplStep, dstStep), pointers(buffer), method.check(Family::highestNorm)}))
    return s;
  const NearestScope scope;
  const float scale = sizeof(To) == 1 ? std::ldexp(1.f, std::clamp(scaleFactor, -126, 127)) : 1;
  const Image<const T> image(src, srcStep), sample(tpl, tplStep);
  if (method.norm == AlgNormCoefficient && method.shape == AlgShapeValid && method.road != AlgFft && sizeof(T) != 2 &&
      isSmall(size, tplSize)) {
    coefficients(image, size, sample, tplSize, Image(dst, dstStep), scale);
    return StatusOk;
  }
  Plan plan = planFor<Family>(size, tplSize, method);
  if (Status s = plan.measure(Family::hasNorms(method), method.norm == AlgNormCoefficient)) return s;
  return bySpectra<Family>(plan, method, image, size, sample, tplSize, Image(dst, dstStep), scaleFactor, scale, buffer);
}

template <class Family> Status bufferSizeFor(RoiSize size, RoiSize tplSize, int32_t algType, int32_t* bufferSize) {
  const Method method(algType);
  if (Status s = firstError({pointers(bufferSize), sides(size), sides(tplSize), within(tplSize, size),
                             method.check(Family::highestNorm)}))
    return s;
  *bufferSize = 0;
  Plan plan = planFor<Family>(size, tplSize, method);
  if (Status s = plan.measure(Family::hasNorms(method), method.norm == AlgNormCoefficient)) return s;
  return BlockSize().add(plan.bytes()).report(bufferSize, INT32_MAX);
}

}  // namespace
}  // namespace ozri

using namespace ozri;

#define OZRI_MATCHING(name, T, To, Family, scale, ...)                                                              \
  extern "C" Status name(const T* src, int32_t srcStep, RoiSize srcRoiSize, const T* tpl, int32_t tplStep,          \
                         RoiSize tplRoiSize, To* dst, int32_t dstStep __VA_OPT__(, int32_t) __VA_ARGS__,            \
                         int32_t algType, void* buffer) {                                                           \
    return match<Family>(src, srcStep, srcRoiSize, tpl, tplStep, tplRoiSize, dst, dstStep, scale, algType, buffer); \
  }
#define OZRI_MATCHING_SIZE(name, Family)                                                                 \
  extern "C" Status name(RoiSize srcRoiSize, RoiSize tplRoiSize, int32_t algType, int32_t* bufferSize) { \
    return bufferSizeFor<Family>(srcRoiSize, tplRoiSize, algType, bufferSize);                           \
  }

OZRI_MATCHING_SIZE(ozriCrossCorrNormGetBufferSize, CrossCorrelation)
OZRI_MATCHING(ozriCrossCorrNorm_32f_C1R, float, float, CrossCorrelation, 0)
OZRI_MATCHING(ozriCrossCorrNorm_16u32f_C1R, uint16_t, float, CrossCorrelation, 0)
OZRI_MATCHING(ozriCrossCorrNorm_8u32f_C1R, uint8_t, float, CrossCorrelation, 0)
OZRI_MATCHING(ozriCrossCorrNorm_8u_C1RSfs, uint8_t, uint8_t, CrossCorrelation, scaleFactor, scaleFactor)

OZRI_MATCHING_SIZE(ozriSqrDistanceNormGetBufferSize, SquaredDistance)
OZRI_MATCHING(ozriSqrDistanceNorm_32f_C1R, float, float, SquaredDistance, 0)
OZRI_MATCHING(ozriSqrDistanceNorm_16u32f_C1R, uint16_t, float, SquaredDistance, 0)
OZRI_MATCHING(ozriSqrDistanceNorm_8u32f_C1R, uint8_t, float, SquaredDistance, 0)
OZRI_MATCHING(ozriSqrDistanceNorm_8u_C1RSfs, uint8_t, uint8_t, SquaredDistance, scaleFactor, scaleFactor)
