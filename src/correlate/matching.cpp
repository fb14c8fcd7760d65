// A template held against every place of an image: cross-correlation and squared distance, as they are or over the
// norms of both.
//
// The products come from spectra, tile by tile; the sums of what lies under the template are added up directly.
#include "ozri/matching.h"

#include <cmath>
#include <numeric>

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

struct MatchPlan {
  Method method;
  RoiSize image, tpl;
  bool hasNorms;
  Side x, y;
  int64_t work = 0, tile = 0;  // bytes

  MatchPlan(const Method& method, RoiSize image, RoiSize tpl, bool isProduct)
      : method(method),
        image(image),
        tpl(tpl),
        hasNorms(!isProduct || method.norm != AlgNormNone),
        x(image.width, tpl.width, method.shape, isProduct && hasOneResult()),
        y(image.height, tpl.height, method.shape, isProduct && hasOneResult()) {
    // A whole result in one tile needs no margin: what comes round from the other side is 0.
    if (method.shape == AlgShapeFull && int64_t(1) << x.order >= x.result && int64_t(1) << y.order >= y.result)
      x.step = x.result, y.step = y.result;
  }

  // Fixed: what callers are told. It has room for a float for each result of a tile, which nothing needs.
  Status measure() {
    int32_t spec, init, transform;
    if (Status s = ozriFFTGetSize_R_32f(x.order, y.order, FftNormInvByN, HintNone, &spec, &init, &transform)) return s;
    const int64_t sums = method.norm == AlgNormCoefficient ? 16 : hasNorms ? 8 : 0;
    work = spec + init + std::max<int64_t>(transform, sums * x.step);
    if (hasNorms) work += roundUp<64>(4 * area(x.step, y.step));
    tile = roundUp<64>(4 * area(int64_t(1) << x.order, int64_t(1) << y.order));
    return StatusOk;
  }
  int64_t bytes() const { return work + 2 * tile + 64; }

  // Callers are told of tiles hardly larger than the smallest templates, with which these take up to eight times as
  // long. Whether there are larger ones:
  bool enlargeTiles() {
    const int before = x.order + y.order;
    for (Side* side : {&x, &y})
      for (; side->order < 6 && side->step < side->result; ++side->order) side->step += int64_t(1) << side->order;
    return x.order + y.order > before;
  }

 private:
  // Fixed: products then have a tile of another size.
  bool hasOneResult() const {
    return method.shape == AlgShapeValid && image.width == tpl.width && image.height == tpl.height;
  }
};

// ---- The template, and what lies under it

constexpr double tiny = 0x1p-23, tinySquare = 0x1p-46;

struct Template {
  double count, mean = 0, square = 0, variance = 0;
  double unit;  // A power of two near the norm: what is divided by it stays within the range of floats.

  template <class T> Template(Image<const T> pixels, RoiSize size) : count(double(size.width) * size.height) {
    const auto sumOf = [&](auto term) {
      constexpr int most = 8;
      double some[most] = {};  // a single one would wait for each addition
      for (int y = 0; y < size.height; ++y) {
        const auto at = [&, row = pixels.row(y)](int x) { return term(double(loadOne<T>(row + x))); };
        int x = 0;
        for (; x + most <= size.width; x += most)
          for (int i = 0; i < most; ++i) some[i] += at(x + i);
        for (; x < size.width; ++x) some[0] += at(x);
      }
      return std::accumulate(some, some + most, 0.0);
    };
    mean = sumOf([](double v) { return v; }) / count;
    square = sumOf([](double v) { return v * v; });
    variance = sumOf([mean = mean](double v) { return (v - mean) * (v - mean); });
    const double norm = std::sqrt(square);
    unit = norm > tiny ? std::ldexp(1., std::ilogb(norm)) : 1;
  }
};

// Takes a constant off what a tile shows, so that its transform keeps its digits for the contrast. A template whose sum
// is 0 doesn't mind.
float takeOffLevel(Image<float> pixels, RoiSize size) {
  double sum = 0;
  const double slope = double(size.width) / size.height;
  for (int y = 0; y < size.height; ++y) sum += pixels.row(y)[int(slope * y)];  // a diagonal tells
  const float level = static_cast<float>(sum / size.height);
  for (int y = 0; y < size.height; ++y)
    for (int x = 0; x < size.width; ++x) pixels.row(y)[x] -= level;
  return level;
}

// Whether an image varies by less than a 64th of its level, as far as a diagonal tells.
template <class T> bool isBright(Image<const T> src, RoiSize size) {
  const int64_t count = std::max(size.width, size.height);
  const double first = loadOne<T>(src.first);
  double sum = 0, squares = 0;
  for (int64_t i = 0; i < count; ++i) {
    const double more = loadOne<T>(src.row(i * size.height / count) + i * size.width / count) - first;
    sum += more, squares += more * more;
  }
  const double apart = sum / double(count), level = first + apart;
  return 4096 * (squares / double(count) - apart * apart) < level * level;
}

// What is left of a tile's floats by rounding, in its products and in running sums, where nothing lies under the
// template: the energy below which there is nothing. A level that was taken off still is in the sums.
double restOf(const float* pixels, RoiSize size, double level, double unit) {
  constexpr int some = 16;
  float squares[some] = {}, square = 0;
  const float perUnit = static_cast<float>(1 / unit);
  const auto squareOf = [=](float pixel) { return (pixel * perUnit) * (pixel * perUnit); };
  const int64_t count = int64_t(size.width) * size.height;
  int64_t i = 0;
  for (; i + some <= count; i += some)
    for (int k = 0; k < some; ++k) squares[k] += squareOf(pixels[i + k]);
  for (; i < count; ++i) square += squareOf(pixels[i]);
  for (const float more : squares) square += more;
  return tinySquare * (square * unit * unit + double(count) / 16 * level * level);
}

// The sums of the pixels that lie under the template, and of their squares. In doubles, which are exact for integers:
// one for each column of the tile, moved down row by row.
template <class T> class WindowSums {
 public:
  WindowSums(Image<const T> src, RoiSize size, RoiSize tpl, int64_t left, int64_t top, int width, double* columns)
      : src(src),
        height(size.height),
        begin(std::clamp<int64_t>(left, 0, size.width)),
        end(std::clamp<int64_t>(left + width, begin, size.width)),
        left(left),
        width(width),
        tpl(tpl),
        squares(columns),
        sums(columns + width),
        top(top) {
    std::fill_n(columns, 2 * width, 0.);
    for (int y = 0; y < tpl.height; ++y) exchange(-1, top + y);
  }
  void moveDown() { exchange(top, top + tpl.height), ++top; }

  // use(x, count, squares, sums) for n places side by side, in stretches.
  template <class Use> void each(int64_t n, Use use) const {
    Vec<double> square = sumOf(squares), sum = sumOf(sums);
    double squareAt[most], sumAt[most];
    for (int64_t x = 0; x < n; x += most) {
      const int64_t count = std::min(most, n - x);
      next(x, count, square, sum, squareAt, sumAt);
      use(x, count, squareAt, sumAt);
    }
  }

 private:
  static constexpr int64_t most = 64;

  // Both elements are the sum at the first place, and next() brings it to those behind it.
  Vec<double> sumOf(const double* columns) const {
    Vec<double> sum = zero<double>();
    int x = 0;
    for (; x + 2 <= tpl.width; x += 2) sum = sum + load(columns + x);
    sum = both(sum);
    return x < tpl.width ? sum + splat(columns[x]) : sum;
  }
  static Vec<double> both(Vec<double> v) { return v + hn::Reverse(Tag<double>(), v); }
  [[gnu::noinline]] void next(int64_t x, int64_t count, Vec<double>& square, Vec<double>& sum, double* squareAt,
                              double* sumAt) const {
    const double *const squares = this->squares + x, *const sums = this->sums + x;
    const int64_t ahead = tpl.width, entering = std::clamp<int64_t>(width - ahead - x, 0, count);
    Vec<double> a = square, b = sum;
    int64_t i = 0;
    for (; i + 2 <= entering; i += 2) {
      const auto more = load(squares + ahead + i) - load(squares + i), other = load(sums + ahead + i) - load(sums + i);
      store(a + hn::InterleaveLower(zero<double>(), more), squareAt + i);
      store(b + hn::InterleaveLower(zero<double>(), other), sumAt + i);
      a = a + both(more), b = b + both(other);
    }
    for (; i < count; ++i) {
      squareAt[i] = hn::GetLane(a), sumAt[i] = hn::GetLane(b);
      a = a + splat((i < entering ? squares[ahead + i] : 0) - squares[i]);
      b = b + splat((i < entering ? sums[ahead + i] : 0) - sums[i]);
    }
    square = a, sum = b;
  }

  // One row leaves, and another enters.
  [[gnu::noinline]] void exchange(int64_t leaving, int64_t entering) {
    const auto isInside = [this](int64_t y) { return y >= 0 && y < height; };
    const auto row = [this](int64_t y) {
      return [from = src.row(y)](int64_t x) { return double(loadOne<T>(from + x)); };
    };
    const auto nothing = [](int64_t) { return 0.; };
    const auto change = [this](auto old, auto other) {
      double *const square = squares - left, *const sum = sums - left;
      for (int64_t x = begin; x < end; ++x) {
        const double a = old(x), b = other(x);
        square[x] += b * b - a * a, sum[x] += b - a;
      }
    };
    if (isInside(leaving) && isInside(entering))
      change(row(leaving), row(entering));
    else if (isInside(entering))
      change(nothing, row(entering));
    else if (isInside(leaving))
      change(row(leaving), nothing);
  }

  const Image<const T> src;
  const int height;
  const int64_t begin, end, left;  // columns of the image, and the one at which the tile begins
  const int width;
  const RoiSize tpl;
  double *const squares, *const sums;
  int64_t top;
};

// ---- What becomes of the products. `scale` is what results of integers are divided by.

struct CrossCorrelation {
  static constexpr int32_t highestNorm = AlgNormCoefficient;
  static constexpr bool isProduct = true;

  bool isCoefficient, aroundMean = isCoefficient;
  double count, perSquare;  // energies come in squares of the template's unit, as the products do in units
  double threshold;
  float factor;

  CrossCorrelation(const Method& method, const Template& tpl, double scale)
      : isCoefficient(method.norm == AlgNormCoefficient), count(tpl.count), perSquare(1 / (tpl.unit * tpl.unit)) {
    const double norm =
        isCoefficient ? std::sqrt(std::max(tpl.variance, tinySquare)) : std::max(std::sqrt(tpl.square), tiny);
    const bool isWide = method.shape != AlgShapeValid;
    factor = static_cast<float>(norm * scale);
    threshold = isCoefficient ? (isWide ? count : 1) * tinySquare * (norm * norm) * (scale * scale) : tiny;
  }
  [[gnu::noinline]] void operator()(float* product, const double* squares, const double* sums, int64_t n,
                                    double rest) const {
    // Copies, which no store to the results can change.
    const double count = this->count, perSquare = this->perSquare, share = perSquare / count;
    const double least = std::max(threshold, rest) * perSquare;
    const float factor = this->factor;
    for (int64_t x = 0; x < n; ++x) {
      // Of whole numbers exactly 0 where the image is flat.
      const double energy = isCoefficient ? (count * squares[x] - sums[x] * sums[x]) * share : squares[x] * perSquare;
      const float by = std::sqrt(static_cast<float>(energy < least ? 0 : energy)) * factor;
      product[x] = by == 0 ? 0 : product[x] / by;
    }
  }
};

struct SquaredDistance {
  static constexpr int32_t highestNorm = AlgNormStandard;
  static constexpr bool isProduct = false, aroundMean = true;

  bool isNormed;
  double mean, square, unit, perSquare;
  float factor;

  SquaredDistance(const Method& method, const Template& tpl, double scale)
      : isNormed(method.norm != AlgNormNone),
        mean(tpl.mean),
        square(tpl.square),
        unit(tpl.unit),
        perSquare(1 / (unit * unit)),
        factor(static_cast<float>(std::max(std::sqrt(square), tiny) / unit * scale)) {}
  [[gnu::noinline]] void operator()(float* product, const double* squares, const double* sums, int64_t n,
                                    double rest) const {
    // Copies, which no store to the results can change.
    const double mean = this->mean, square = this->square, unit = this->unit, perSquare = this->perSquare;
    const double scale = isNormed ? perSquare : 1;
    const float factor = this->factor, nothing = static_cast<float>(0x1p-23 * perSquare);
    for (int64_t x = 0; x < n; ++x) {
      // The products lack those with the template's mean.
      const double energy = squares[x] < rest ? 0 : squares[x];
      const double distance = energy + square - 2 * (unit * product[x] + mean * sums[x]);
      product[x] = static_cast<float>(distance * scale);
      if (!isNormed) continue;
      const float by = std::sqrt(static_cast<float>(energy >= tiny ? energy * perSquare : 0)) * factor;
      product[x] /= by == 0 ? nothing : by;
    }
  }
};

// ---- By spectra

void storeRow(const float* from, float* to, size_t n, int) {
  std::memcpy(static_cast<void*>(to), from, n * sizeof(float));
}
void storeRow(const float* from, uint8_t* to, size_t n, int scaleFactor) { convertVector(from, to, n, scaleFactor); }

// A template held against an image, tile by tile of the results.
template <class Family, class T, class To> class SpectralMatch {
 public:
  SpectralMatch(const MatchPlan& plan, Image<const T> src, Image<const T> tpl, Image<To> dst, int scaleFactor,
                float scale, void* buffer)
      : plan(plan),
        src(src),
        dst(dst),
        scaleFactor(plan.method.norm == AlgNormNone ? scaleFactor : 0),
        start(atBoundary64<char>(buffer)),
        sample(tpl, plan.tpl),
        family(plan.method, sample, scale),
        tile(plan.x.order, plan.y.order, 1) {
    tile.prepare(work(), plan.work, reinterpret_cast<float*>(start), reinterpret_cast<float*>(start + plan.tile));
    tile.fill(tpl, plan.tpl);
    if (plan.hasNorms) {
      const double mean = family.aroundMean ? sample.mean : 0, perUnit = 1 / sample.unit;
      for (int y = 0; y < plan.tpl.height; ++y) {
        float* const row = tile.pixels.row(y);
        for (int x = 0; x < plan.tpl.width; ++x) row[x] = static_cast<float>((row[x] - mean) * perUnit);
      }
    }
    tile.takeKernel(tile.Correlate);
  }

  void coverAll() {
    // Beside the zeros around a bright image, a transform keeps few digits for its contrast. So the places at which the
    // template lies inside come once more, from tiles without zeros.
    const bool again = sizeof(T) > 1 && plan.hasNorms && family.aroundMean && plan.method.shape != AlgShapeValid &&
                       isBright(src, plan.image);
    cover(0, 0, plan.x.result, plan.y.result, again);
    if (again)
      cover(plan.x.anchor, plan.y.anchor, plan.image.width - plan.tpl.width + 1,
            plan.image.height - plan.tpl.height + 1, false);
  }

 private:
  char* work() const { return start + 2 * plan.tile; }

  // The results from (x0, y0) on. Tiles for which the template stays inside the image can be skipped.
  void cover(int64_t x0, int64_t y0, int64_t width, int64_t height, bool skipsInside) {
    for (int64_t y = y0; y < y0 + height; y += plan.y.step)
      for (int64_t x = x0; x < x0 + width; x += plan.x.step)
        coverTile(x, y, std::min(plan.x.step, x0 + width - x), std::min(plan.y.step, y0 + height - y), skipsInside);
  }

  void coverTile(int64_t x, int64_t y, int64_t columns, int64_t rows, bool skipsInside) {
    const int64_t left = x - plan.x.anchor, top = y - plan.y.anchor;
    const RoiSize seen = {int(columns + plan.tpl.width - 1), int(rows + plan.tpl.height - 1)};
    const bool isWithin =
        left >= 0 && top >= 0 && left + seen.width <= plan.image.width && top + seen.height <= plan.image.height;
    if (isWithin && skipsInside) return;
    float level = 0;
    if (family.aroundMean && isWithin) {
      tile.fill(Image(src.row(top) + left, src.step), seen);
      level = takeOffLevel(tile.pixels, seen);
    } else {
      tile.fill(src, plan.image, left, top);
    }
    double rest = 0;
    if (plan.hasNorms && !std::is_integral_v<T>) rest = restOf(tile.pixels.first, tile.size, level, sample.unit);
    tile.filter();

    const auto store = [&](int64_t i) { storeRow(tile.pixels.row(i), dst.row(y + i) + x, columns, scaleFactor); };
    if (!plan.hasNorms) {
      for (int64_t i = 0; i < rows; ++i) store(i);
      return;
    }
    char* const room = tile.freeRoom();  // where there is none, this tile is the only one, and done with its tables
    WindowSums<T> sums(src, plan.image, plan.tpl, left, top, tile.size.width,
                       reinterpret_cast<double*>(room ? room : work()));
    for (int64_t i = 0; i < rows; ++i) {
      if (i > 0) sums.moveDown();
      sums.each(columns, [&](int64_t from, int64_t n, const double* squares, const double* sums) {
        family(tile.pixels.row(i) + from, squares, sums, n, rest);
      });
      store(i);
    }
  }

  const MatchPlan& plan;
  const Image<const T> src;
  const Image<To> dst;
  const int scaleFactor;
  char* const start;
  const Template sample;
  const Family family;
  SpectralTile tile;
};

// ---- Directly: correlation coefficients of small templates

// Fixed: for which sizes.
bool isSmall(RoiSize size, RoiSize tpl) {
  const int width = size.width - tpl.width + 1;
  return (width < 28 || (width <= 64 && (tpl.width < 11 || size.width <= 44))) && area(tpl.width, tpl.height) < 0x7F00;
}

// What a row adds to the results side by side.
using SmallRow = double[64];
template <class T>
[[gnu::noinline]] void addPixels(const T* __restrict row, int tplWidth, int width, double sign,
                                 SmallRow& __restrict sum, SmallRow& __restrict square) {
  for (int i = 0; i < tplWidth; ++i)
    for (int x = 0; x < width; ++x) {
      const double v = loadOne<T>(row + x + i);
      sum[x] += sign * v, square[x] += sign * (v * v);
    }
}
template <class T>
[[gnu::noinline]] void addProducts(const T* __restrict row, const T* __restrict tpl, double mean, int tplWidth,
                                   int width, SmallRow& __restrict product) {
  for (int i = 0; i < tplWidth; ++i) {
    const double tap = loadOne<T>(tpl + i) - mean;
    for (int x = 0; x < width; ++x) product[x] += tap * loadOne<T>(row + x + i);
  }
}

template <class T, class To>
void coefficients(Image<const T> src, RoiSize size, Image<const T> tpl, RoiSize tplSize, Image<To> dst, float scale) {
  constexpr bool toBytes = sizeof(To) == 1;
  const int width = size.width - tplSize.width + 1, height = size.height - tplSize.height + 1;
  const Template sample(tpl, tplSize);
  const double count = sample.count, norm = std::sqrt(std::max(sample.variance, tiny));
  // Whole numbers stay whole up to the division; floats lose their mean first.
  const double mean = std::is_integral_v<T> ? 0 : sample.mean, total = (sample.mean - mean) * count;
  // Fixed: what counts as a flat place depends on the template for floats only.
  const double flat = toBytes ? tiny : tiny * norm;

  SmallRow sum = {}, square = {}, largest = {};
  auto addRow = [&](const T* row, double sign) { addPixels(row, tplSize.width, width, sign, sum, square); };
  for (int y = 0; y < tplSize.height - 1; ++y) addRow(src.row(y), 1);
  for (int y = 0; y < height; ++y) {
    addRow(src.row(y + tplSize.height - 1), 1);
    SmallRow product = {};
    for (int r = 0; r < tplSize.height; ++r)
      addProducts(src.row(y + r), tpl.row(r), mean, tplSize.width, width, product);
    for (int x = 0; x < width; ++x) {
      const double together = (count * product[x] - total * sum[x]) / count;
      const double variance = (count * square[x] - sum[x] * sum[x]) / count;
      // Running sums keep a rest of what has left them.
      largest[x] = std::max(largest[x], square[x]);
      const bool isFlat = flat > variance || tinySquare * largest[x] > variance;
      const double result = isFlat ? 0 : together / (std::sqrt(variance) * norm * scale);
      if constexpr (toBytes)  // Fixed: halves go up here.
        dst.row(y)[x] = static_cast<To>(std::min(std::max(result, 0.), 255.) + 0.5);
      else
        storeOne<To>(static_cast<To>(result), dst.row(y) + x);
    }
    addRow(src.row(y), -1);
  }
}

// ---- Checks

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
  const QuietScope quiet;  // vectors divide by 0 too
  const NearestScope nearest;
  const float scale = sizeof(To) == 1 ? std::ldexp(1.f, std::clamp(scaleFactor, -126, 127)) : 1;
  const Image<const T> image(src, srcStep), sample(tpl, tplStep);
  if (method.norm == AlgNormCoefficient && method.shape == AlgShapeValid && method.road != AlgFft && sizeof(T) != 2 &&
      isSmall(size, tplSize)) {
    coefficients(image, size, sample, tplSize, Image(dst, dstStep), scale);
    return StatusOk;
  }
  MatchPlan plan(method, size, tplSize, Family::isProduct);
  if (Status s = plan.measure()) return s;
  MatchPlan larger = plan;
  if (larger.enlargeTiles() && larger.measure() == StatusOk && larger.bytes() <= 1 << 16)
    plan = larger, buffer = __builtin_alloca(larger.bytes());
  SpectralMatch<Family, T, To>(plan, image, sample, Image(dst, dstStep), scaleFactor, scale, buffer).coverAll();
  return StatusOk;
}

template <class Family> Status bufferSizeFor(RoiSize size, RoiSize tplSize, int32_t algType, int32_t* bufferSize) {
  const Method method(algType);
  if (Status s = firstError({pointers(bufferSize), sides(size), sides(tplSize), within(tplSize, size),
                             method.check(Family::highestNorm)}))
    return s;
  *bufferSize = 0;
  MatchPlan plan(method, size, tplSize, Family::isProduct);
  if (Status s = plan.measure()) return s;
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
