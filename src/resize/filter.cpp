// Resizing of 8-bit images by an exact ratio, with a windowed sinc of three lobes. The ratio of two sizes repeats after
// a period, so destination samples fall into phases, each with taps of its own.
#include <algorithm>
#include <cmath>
#include <numeric>

#include "core/checks.h"
#include "core/firstbytes.h"
#include "core/image.h"
#include "core/record.h"
#include "core/simd.h"
#include "core/sizes.h"
#include "core/tonearest.h"
#include "ozri/copy.h"
#include "ozri/resize.h"

namespace ozri {
namespace {

struct FilterAxis {
  FilterAxis(int32_t srcSize, int32_t dstSize)
      : srcSize(srcSize),
        dstSize(dstSize),
        srcFactor(srcSize / std::gcd(srcSize, dstSize)),
        dstFactor(dstSize / std::gcd(srcSize, dstSize)),
        halfLength(static_cast<int32_t>(
            std::clamp(static_cast<float>(3 * int64_t(srcFactor)) / static_cast<float>(dstFactor), 3.0f, 0x1p28f))) {}

  int32_t srcSize, dstSize;
  int32_t srcFactor, dstFactor;  // the period: as many source samples, and as many phases
  int32_t halfLength;            // at most 2^28: no caller can be told how large its state is
  // Tables, as bytes from the start of the state.
  int32_t firstTap = 0;    // int32: the sample under a phase's first tap, from the start of the period
  int32_t taps = 0;        // int16: room() for each phase, in 1/512
  int32_t coarseTaps = 0;  // the same in 1/256

  int count() const { return 2 * halfLength + 1; }
  int room() const { return (count() + 7) & ~7; }  // whole vectors, the last one filled up with zeros
  bool same() const { return srcFactor == 1 && dstFactor == 1; }
};

struct FilterState {
  enum Identifier : uint32_t { Hann = 0x4B617378, Lanczos = 0x4B617379 };
  Identifier identifier;
  FilterAxis vertical, horizontal;
  int32_t workArea;

  template <class T> T* at(int32_t offset) { return reinterpret_cast<T*>(reinterpret_cast<char*>(this) + offset); }
};

// Across, some ratios have taps in 1/256 for the whole blocks of a row: { source, destination, block }.
constexpr uint8_t coarseRatios[][3] = {
    {1, 2, 16}, {1, 3, 12}, {1, 4, 16}, {1, 5, 10}, {2, 3, 12}, {2, 5, 10}, {3, 4, 16}, {3, 5, 10},  {3, 8, 16},
    {4, 5, 10}, {4, 9, 1},  {5, 6, 12}, {7, 10, 1}, {8, 9, 1},  {8, 15, 1}, {9, 16, 1}, {10, 11, 1}, {2, 1, 8},
    {3, 1, 4},  {4, 1, 4},  {5, 1, 4},  {3, 2, 8},  {5, 2, 8},  {4, 3, 12}, {5, 3, 12}, {8, 3, 6},   {5, 4, 16},
    {9, 4, 8},  {6, 5, 10}, {10, 7, 1}, {9, 8, 16}, {15, 8, 1}, {16, 9, 1}, {11, 10, 1}};

int coarseBlock(const FilterAxis& axis) {
  for (const auto& [src, dst, block] : coarseRatios)
    if (src == axis.srcFactor && dst == axis.dstFactor) return block;
  return 0;
}

// ---- Initialisation

// The windowed sinc. x is in radians of the sinc.
float valueAt(float x, bool lanczos) {
  if (std::fabs(x) < 1e-7) return 1;
  const float third = x / 3;
  const double sine = std::sin(static_cast<double>(x)), window = static_cast<double>(third);
  return static_cast<float>(lanczos ? sine / x * (std::sin(window) / window) : sine * 0.5 * (std::cos(window) + 1) / x);
}

// The values as integers that add up to `total`. What rounding leaves goes to the largest taps, one unit at a time. A
// phase between two samples doesn't use its first tap. Symmetric taps stay so, even where that leaves the sum one off.
void writeWholeTaps(const float* values, int count, bool onSample, int total, int16_t* taps) {
  const int half = count / 2, first = onSample ? 0 : 1;
  const float sum = std::accumulate(values, values + count, 0.0f);
  int rest = total;
  for (int k = 0; k < count; ++k) rest -= taps[k] = static_cast<int16_t>(std::round(values[k] * total / sum));

  const int unit = rest < 0 ? -1 : 1;
  bool symmetric = true;
  for (int k = 0; k < half; ++k) symmetric = symmetric && taps[first + k] == taps[count - 1 - k];
  if (rest == 0 || (onSample && !symmetric)) return;
  if (symmetric && rest % 2 != 0) {
    if (!onSample) return;
    taps[half] += unit;
    rest -= unit;
  }
  for (; rest != 0; rest -= symmetric ? 2 * unit : unit) {
    const int end = symmetric ? first + half : count;
    int largest = first;
    for (int k = first; k < end; ++k)
      if (taps[k] + values[k] > taps[largest] + values[largest]) largest = k;
    taps[largest] += unit;
    if (symmetric) taps[count - 1 - (largest - first)] += unit;
  }
}

// `values` has room for a phase's taps.
void writeAxis(FilterState& state, const FilterAxis& axis, float* values) {
  const bool lanczos = state.identifier == FilterState::Lanczos;
  const float src = axis.srcFactor, dst = axis.dstFactor, step = src / dst;
  const float firstCentre = src / (2 * dst) - 0.5f;
  float centre = firstCentre;
  for (int i = 0; i < axis.dstFactor; ++i) {
    const int64_t numerator = (2 * int64_t(i) + 1) * axis.srcFactor - axis.dstFactor;
    const float exact = static_cast<float>(numerator) / (2 * dst);
    const int32_t origin = static_cast<int32_t>(std::floor(exact));
    if (lanczos)
      centre = i * step + firstCentre;
    else if (std::fabs(centre - exact) > 0.01f)  // the sum of many steps
      centre = exact;
    for (int k = 0; k < axis.count(); ++k) {
      const float distance = (static_cast<float>(k - axis.halfLength) - centre) + origin;
      float x = static_cast<float>(distance * 3.14159265358979323846);
      if (axis.srcSize > axis.dstSize) x *= dst / src;
      values[k] = valueAt(x, lanczos);
    }
    const bool onSample = std::fabs(static_cast<double>(centre) - origin) <= 1e-7;
    if (!onSample) values[0] = 0;

    state.at<int32_t>(axis.firstTap)[i] = origin - axis.halfLength;
    writeWholeTaps(values, axis.count(), onSample, 512, state.at<int16_t>(axis.taps) + i * axis.room());
    if (axis.coarseTaps)
      writeWholeTaps(values, axis.count(), onSample, 256, state.at<int16_t>(axis.coarseTaps) + i * axis.room());
    centre += step;
  }
}

Status initialise(void* block, RoiSize src, RoiSize dst, bool lanczos) {
  FilterState& state = *atBoundary64<FilterState>(block);
  state = {lanczos ? FilterState::Lanczos : FilterState::Hann, {src.height, dst.height}, {src.width, dst.width}, 0};
  RecordTables tables(&state, sizeof state, 16);
  for (FilterAxis* axis : {&state.vertical, &state.horizontal}) {
    const int64_t phases = axis->dstFactor, taps = phases * axis->room();
    tables.add<int32_t>(axis->firstTap, phases);
    tables.add<int16_t>(axis->taps, taps);
    if (axis == &state.horizontal && coarseBlock(*axis)) tables.add<int16_t>(axis->coarseTaps, taps);
  }
  tables.add<float>(state.workArea, 0);
  std::memset(state.at<char>(sizeof state), 0, state.workArea - sizeof state);
  writeAxis(state, state.vertical, state.at<float>(state.workArea));
  writeAxis(state, state.horizontal, state.at<float>(state.workArea));
  return StatusOk;
}

BlockSize stateSize(RoiSize src, RoiSize dst) {
  const auto down16 = [](int64_t n) { return n & ~int64_t(15); };
  const FilterAxis v(src.height, dst.height), h(src.width, dst.width);
  const auto tables = [&](const FilterAxis& axis) {
    return 2 * down16(axis.dstFactor * (4 * int64_t(axis.count()) + 15));
  };
  const int64_t width = roundUp<16>(src.width);
  return BlockSize()  // which holds the product of any two sides
      .add(width, dst.height)
      .add(roundUp<16>(src.width + 2 * int64_t(h.halfLength) + 2), dst.height)
      .add(roundUp<16>(src.height + 2 * int64_t(v.halfLength) + 2), width)
      .add(tables(v) + tables(h) + 448 * (int64_t(v.dstFactor) + h.dstFactor) + 312);
}

// ---- The filter

// One row between those of the source: the sum of the rows under its taps. n samples, and `taps` an even number.
void down(const uint8_t* const* rows, const int16_t* taps, int count, int n, uint8_t* dst) {
  const auto sixteen = [&](int x) {
    const Vec<int32_t> half = splat(256);
    Pair<int32_t> low{half, half}, high{half, half};
    for (int k = 0; k < count; k += 2) {
      const auto both = interleaved<uint8_t>(load(rows[k] + x), load(rows[k + 1] + x));
      const auto products = [two = bits<int16_t>(splat(loadOne<int32_t>(taps + k)))](Vec<uint8_t> pairs) {
        const Pair<int16_t> wide = widen(pairs);
        return Pair<int32_t>{sumsOfProducts(wide.low, two), sumsOfProducts(wide.high, two)};
      };
      low = low + products(both.low);
      high = high + products(both.high);
    }
    const auto narrowed = [](Pair<int32_t> sums) {
      return narrow<int16_t>({hn::ShiftRight<9>(sums.low), hn::ShiftRight<9>(sums.high)});
    };
    store(narrow<uint8_t>({narrowed(low), narrowed(high)}), dst + x);
  };
  if (n < 16) {
    for (int x = 0; x < n; ++x) {
      int sum = 256;
      for (int k = 0; k < count; ++k) sum += rows[k][x] * taps[k];
      dst[x] = static_cast<uint8_t>(std::clamp(sum >> 9, 0, 255));
    }
    return;
  }
  for (int x = 0; x + 16 < n; x += 16) sixteen(x);
  sixteen(n - 16);
}

// Columns begin to end of a row. Behind the last tap that is not 0, the row has seven more samples to read.
template <int shift>
void across(FilterState& state, int32_t taps, const uint8_t* row, int begin, int end, uint8_t* dst) {
  const FilterAxis& axis = state.horizontal;
  const int room = axis.room();
  const int32_t* firstTap = state.at<int32_t>(axis.firstTap);
  const int16_t* allTaps = state.at<int16_t>(taps);
  int phase = begin % axis.dstFactor;
  row += static_cast<ptrdiff_t>(begin / axis.dstFactor) * axis.srcFactor;
  const auto next = [&] {
    const uint8_t* first = row + firstTap[phase];
    const int16_t* weights = allTaps + static_cast<ptrdiff_t>(phase) * room;
    Vec<int32_t> sum = zero<int32_t>();
    for (int k = 0; k < room; k += 8)
      sum = sum + sumsOfProducts(widen(Vec<uint8_t>{firstBytes<8>(first + k)}).low, load(weights + k));
    if (++phase == axis.dstFactor) {
      phase = 0;
      row += axis.srcFactor;
    }
    return sum;
  };
  const auto store = [&](int x, int n, Vec<int32_t> a, Vec<int32_t> b, Vec<int32_t> c, Vec<int32_t> d) {
    const Vec<int32_t> sums{_mm_hadd_epi32(_mm_hadd_epi32(a.raw, b.raw), _mm_hadd_epi32(c.raw, d.raw))};
    const Vec<int32_t> values = hn::ShiftRight<shift>(sums + splat(1 << (shift - 1)));
    const Vec<int16_t> words = narrow<int16_t>({values, values});
    const Vec<uint8_t> bytes = narrow<uint8_t>({words, words});
    std::memcpy(dst + x, &bytes, n);
  };
  int x = begin;
  for (; x + 4 <= end; x += 4) {
    const Vec<int32_t> a = next(), b = next(), c = next(), d = next();
    store(x, 4, a, b, c, d);
  }
  for (; x < end; ++x) {
    const Vec<int32_t> sum = next();
    store(x, 1, sum, sum, sum, sum);
  }
}

void resize(FilterState& state, Image<const uint8_t> src, RoiSize srcSize, Image<uint8_t> dst, RoiSize dstSize) {
  const FilterAxis &v = state.vertical, &h = state.horizontal;
  // The work area: the rows under the taps, then one row with as much around it as the taps across reach.
  const uint8_t** rows = state.at<const uint8_t*>(state.workArea);
  const int taps = v.count() + 1, margin = h.halfLength + 1, length = h.srcSize + 2 * margin + 8;
  uint8_t* row = reinterpret_cast<uint8_t*>(rows + taps) + margin;
  const int block = h.coarseTaps ? coarseBlock(h) : 1, coarse = h.coarseTaps ? dstSize.width / block * block : 0;

  for (int y = 0; y < dstSize.height; ++y) {
    const auto source = [&](int at) { return src.row(std::clamp(at, 0, srcSize.height - 1)); };
    if (v.same()) {
      std::memcpy(row, source(y), srcSize.width);
    } else {
      const int phase = y % v.dstFactor;
      const int first = y / v.dstFactor * v.srcFactor + state.at<int32_t>(v.firstTap)[phase];
      for (int k = 0; k < taps; ++k) rows[k] = source(first + k);
      down(rows, state.at<int16_t>(v.taps) + static_cast<ptrdiff_t>(phase) * v.room(), taps, srcSize.width, row);
    }
    std::memset(row - margin, row[0], margin);
    std::memset(row + srcSize.width, row[srcSize.width - 1], length - margin - srcSize.width);
    if (h.same()) {
      std::memcpy(dst.row(y), row, dstSize.width);
    } else {
      across<8>(state, h.coarseTaps, row, 0, coarse, dst.row(y));
      across<9>(state, h.taps, row, coarse, dstSize.width, dst.row(y));
    }
  }
}

Status filterType(ResizeFilterType type) {
  return require(type == ResizeFilterHann || type == ResizeFilterLanczos, StatusNotSupported);
}

}  // namespace
}  // namespace ozri

using namespace ozri;

extern "C" Status ozriResizeFilterGetSize_8u_C1R(RoiSize srcRoiSize, RoiSize dstRoiSize, ResizeFilterType filter,
                                                 uint32_t* size) {
  if (Status s = firstError({sides(srcRoiSize), sides(dstRoiSize), filterType(filter), pointers(size)})) return s;
  int32_t bytes;
  if (Status s = roundingToNearest([&] { return stateSize(srcRoiSize, dstRoiSize); }).report(&bytes)) return s;
  *size = static_cast<uint32_t>(bytes);
  return StatusOk;
}

extern "C" Status ozriResizeFilterInit_8u_C1R(void* state, RoiSize srcRoiSize, RoiSize dstRoiSize,
                                              ResizeFilterType filter) {
  if (Status s = firstError({pointers(state), sides(srcRoiSize), sides(dstRoiSize), filterType(filter)})) return s;
  return roundingToNearest([&] { return initialise(state, srcRoiSize, dstRoiSize, filter == ResizeFilterLanczos); });
}

extern "C" Status ozriResizeFilter_8u_C1R(const uint8_t* src, int32_t srcStep, RoiSize srcRoiSize, uint8_t* dst,
                                          int32_t dstStep, RoiSize dstRoiSize, void* state) {
  if (Status s =
          firstError({pointers(src, dst, state), steps(srcStep), sides(srcRoiSize), steps(dstStep), sides(dstRoiSize)}))
    return s;
  FilterState& prepared = *atBoundary64<FilterState>(state);
  if (prepared.identifier != FilterState::Hann && prepared.identifier != FilterState::Lanczos)
    return StatusSpecMismatch;

  // Smaller images may use the state's tables and rows, larger ones not.
  const FilterAxis &v = prepared.vertical, &h = prepared.horizontal;
  const bool fits = srcRoiSize.width <= h.srcSize && srcRoiSize.height <= v.srcSize && dstRoiSize.width <= h.dstSize &&
                    dstRoiSize.height <= v.dstSize;
  // An axis that keeps its length gives every source row its own.
  const bool holds =
      !v.same() || (srcRoiSize.height <= dstRoiSize.height && (!h.same() || srcRoiSize.width <= dstRoiSize.width));
  if (!fits || !holds) return StatusSizeError;
  if (v.same() && h.same()) return ozriCopy_8u_C1R(src, srcStep, dst, dstStep, srcRoiSize);
  resize(prepared, {src, srcStep}, srcRoiSize, {dst, dstStep}, dstRoiSize);
  return StatusOk;
}
