// Moments of images, up to the third order, and Hu's invariants.
#include "ozri/moments.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "core/checks.h"
#include "core/image.h"
#include "core/registers.h"
#include "core/simd.h"
#include "pixels/planes.h"
#include "stats/sums.h"

namespace ozri::wide {
namespace {

// Sums over rows of bytes are exact. They come by blocks so short that the powers of a pixel's distance from the
// block's middle fit into 16 bits.
constexpr int blockWidth = 64;
// Take a row of 3400 pixels of 255. The largest sum is then 255 * (3399 * 3400 / 2)^2, about
// 8.51e15, still below 2^53, about 9.01e15. A larger limit needs this calculation again, and it
// also enlarges the planes that sumByteRow puts on the stack.
constexpr int widestExactRow = 3400;  // beyond, the sums of a row may not fit a double

// Distances run from -32 to 31, so the cubes run from -32768 to 29791 and just fill int16_t. A
// wider block would overflow them. The alignment is there for the aligned loads in sumBlock.
template <class T, int power>
alignas(32) constexpr auto distances = [] {
  std::array<T, blockWidth> all{};
  for (int i = 0; i < blockWidth; ++i) {
    const int d = i - blockWidth / 2;
    all[i] = static_cast<T>(power == 1 ? d : power == 2 ? d * d : d * d * d);
  }
  return all;
}();

// value * distance^p over a block, for p from 0 to 3. Where vectors have halves, each has a part of the sums.
inline void sumBlock(const uint8_t* block, int32_t (&sums)[lanes<int32_t>]) {
  // The load is aligned, so i has to be a multiple of the vector's lanes, as it is in both loops
  // below.
  const auto distance = [](const auto& all, size_t i) {
    return hn::Load(Tag<std::decay_t<decltype(all[0])>>(), &all[i]);
  };
  Vec<uint64_t> values = zero<uint64_t>();
  // A 16-bit lane takes in pairs of neighbouring products and doesn't overflow within a block.
  // With 16-byte vectors the worst lane meets distances -32, -31, -16 and -15 on its negative
  // side, which gives 255 * -94 = -23970.
  Vec<int16_t> products = zero<int16_t>();
  Vec<int32_t> second = zero<int32_t>(), third = second;
#pragma GCC unroll 4
  for (size_t i = 0; i < blockWidth; i += lanes<uint8_t>) {
    const auto bytes = load(block + i);
    values = values + hn::SumsOf8(bytes);
    products = products + sumsOfProducts(bytes, distance(distances<int8_t, 1>, i));
#pragma GCC unroll 2
    // Squares and cubes need 16-bit factors, so the bytes are widened and one vector of them
    // becomes two of words. Their sums have 32 bits: even 255 times all the cubes of a block stays
    // below 72 million.
    for (size_t k = i; k < i + lanes<uint8_t>; k += lanes<int16_t>) {
      const auto words = loadAs<int16_t>(block + k);
      second = second + sumsOfProducts(words, distance(distances<int16_t, 2>, k));
      third = third + sumsOfProducts(words, distance(distances<int16_t, 3>, k));
      inRegister(second), inRegister(third);  // or the compiler makes all products before it adds any
    }
    inRegister(values), inRegister(products);
  }
  // The byte sums are small enough that the upper 32 bits of their 64-bit lanes are zero, so they
  // can be added as int32_t. Multiplying by 1 adds neighbouring 16-bit sums into 32-bit ones.
  // After the transposition lane p belongs to power p, and one addition of the four vectors
  // finishes all four powers.
  auto zeroth = bits<int32_t>(values), first = sumsOfProducts(products, splat<int16_t>(1));
  transpose4(zeroth, first, second, third);
  store((zeroth + first) + (second + third), sums);
}

// value * x^p over a row, for p from 0 to 3.
std::array<double, 4> sumBytes(const uint8_t* row, int width) {
  // What blocks give, times powers of their middles.
  constexpr int step = lanes<double>;
  // totals[q] holds, for power p of the distance, the block sums times middle^q. A vector of
  // doubles has two or four powers p side by side, hence the second dimension. The first block's
  // middle is column 32, where its distance is 0.
  Vec<double> totals[4][4 / step], middle = splat<double>(blockWidth / 2);
  for (auto& power : totals)
    for (auto& total : power) total = zero<double>();
  for (int x = 0; x < width; x += blockWidth, middle = middle + splat<double>(blockWidth)) {
    const uint8_t* block = row + x;
    std::array<uint8_t, blockWidth> last;
    // The rest of a row is copied and filled up with zeros, which add nothing to any sum, so that
    // sumBlock can read a whole block without going beyond the row.
    if (width - x < blockWidth) last = withZeros<blockWidth>(block, width - x), block = last.data();
    int32_t sums[lanes<int32_t>];
    sumBlock(block, sums);
    // With four doubles to a vector, the int32_t vector has two halves of partial sums, and the
    // second is added here. With two doubles, the second turn takes powers 2 and 3, which need
    // fewer powers of the middle.
    for (int p = 0; p < 4; p += step) {
      Vec<double> term = loadAs<double>(sums + p);
      if constexpr (step == 4) term = term + loadAs<double>(sums + 4);
      for (int q = 0; p + q < 4; ++q, term = term * middle) totals[q][p / step] = totals[q][p / step] + term;
    }
  }
  double sum[4][4];
  for (int q = 0; q < 4; ++q)
    for (int p = 0; p < 4; p += step) store(totals[q][p / step], sum[q] + p);
  // The binomial expansion of (middle + distance)^p. For column 70 the middle is 96 and the
  // distance -26, so its square comes as 676 + 2 * 96 * -26 + 9216 = 4900.
  return {sum[0][0], sum[0][1] + sum[1][0], sum[0][2] + 2 * sum[1][1] + sum[2][0],
          sum[0][3] + 3 * sum[1][2] + 3 * sum[2][1] + sum[3][0]};
}

}  // namespace
}  // namespace ozri::wide

namespace ozri {
namespace {

using wide::sumBytes, wide::widestExactRow;

// sums[channel][4 * q + p] adds up value * x^p * y^q.
struct State {
  // ozriMomentInit_64f writes the first three fields through a struct of its own, so their order
  // and types must agree with it.
  int32_t identifier;
  AlgorithmHint hint;
  int32_t numChannels, reserved;
  // Only entries with p + q <= 3 are filled; the others stay zero. The moment with p = 2 and q = 1
  // is at 4 * 1 + 2 = 6.
  double sums[3][16];
};
// Callers get this size from ozriMomentGetStateSize_64f, and moments() copies as many bytes back
// into their memory.
static_assert(sizeof(State) == 400);
constexpr int32_t momentIdentifier = 33;

// value * x^p over a row, for p from 0 to 3.
using RowSums = std::array<double, 4>;

// Floats add up in two sums, over even and over odd columns, and the rest of a row behind the last multiple of four
// goes to the even one.
template <class T, int channels, int summed> void sumRow(const T* row, int width, RowSums* sums) {
  for (int c = 0; c < summed; ++c) {
    const auto value = [=](int x) -> double { return loadOne<T>(row + static_cast<size_t>(x) * channels + c); };
    Vec<double> both[4] = {zero<double>(), zero<double>(), zero<double>(), zero<double>()};
    // The columns of the two lanes. Multiplying the term by them after each addition leads from
    // one power of x to the next.
    Vec<double> at{_mm_setr_pd(0, 1)};
    int x = 0;
    // Two columns at a time, but only up to a multiple of four. Of 7 columns, 0 to 3 go through
    // here and 4 to 6 through the loop below, where column 5 joins the even sum too. With floats,
    // another split could round differently.
    for (; x < (width & ~3); x += 2, at = at + splat(2.0)) {
      Vec<double> term{_mm_setr_pd(value(x), value(x + 1))};
      for (auto& sum : both) sum = sum + term, term = term * at;
    }
    double part[4][2];
    for (int p = 0; p < 4; ++p) store(both[p], part[p]);
    for (; x < width; ++x) {
      double term = value(x);
      for (auto& sum : part) sum[0] += term, term *= x;
    }
    for (int p = 0; p < 4; ++p) sums[c][p] = part[p][0] + part[p][1];
  }
}

// The width must not exceed widestExactRow: the planes have no more room, and sumBytes is exact
// only up to there. Every channel is split off, but only the first `summed` are added up.
template <int channels, int summed> void sumByteRow(const uint8_t* row, int width, RowSums* sums) {
  if constexpr (channels == 1) {
    sums[0] = sumBytes(row, width);
  } else {
    uint8_t plane[channels][widestExactRow];
    const auto* pixels = reinterpret_cast<const Pixel<uint8_t, channels>*>(row);
    if constexpr (channels == 3)
      splitRow(width, pixels, plane[0], plane[1], plane[2]);
    else
      splitRow(width, pixels, plane[0], plane[1], plane[2], plane[3]);
    for (int c = 0; c < summed; ++c) sums[c] = sumBytes(plane[c], width);
  }
}

// What the sums over a part of a row that begins at column x add to those of the row. No term is larger than the
// result, so they stay exact for as long as doubles hold them.
RowSums from(double x, const RowSums& s) {
  // The expansion of (x + k)^p for a column k within the part. For one pixel of value 1 at k = 2
  // and x = 3, the sums 1, 2, 4, 8 become 1, 5, 25, 125.
  return {s[0], s[1] + x * s[0], s[2] + x * (2 * s[1] + x * s[0]), s[3] + x * (3 * s[2] + x * (3 * s[1] + x * s[0]))};
}

template <int channels, int summed> void sumWideByteRow(const uint8_t* row, int width, RowSums* sums) {
  // The parts are added on top, so the sums have to begin at zero, unlike in sumByteRow, which
  // overwrites them.
  std::fill_n(sums, summed, RowSums{});
  for (int x = 0, some; x < width; x += some) {
    // Each part counts its columns from 0, as sumBytes does; from() then moves its sums to column
    // x.
    some = std::min(width - x, widestExactRow);
    RowSums part[summed];
    sumByteRow<channels, summed>(row + static_cast<size_t>(x) * channels, some, part);
    for (int c = 0; c < summed; ++c) addTo(sums[c], from(x, part[c]));
  }
}

template <class T, class Layout> Status moments(const T* src, int step, RoiSize size, MomentState* block) {
  constexpr int channels = Layout::channels, summed = Layout::written;
  if (Status s = pointers(src, block)) return s;
  // The work is done on a copy that goes back only at the end, so a call that fails leaves the
  // caller's state as it was.
  State state = loadOne<State>(block);
  // In 64 bits, because the width times channels and bytes may exceed an int.
  const int64_t rowBytes = int64_t(size.width) * channels * int(sizeof(T));
  if (Status s = firstError({require(state.identifier == momentIdentifier, StatusSpecMismatch), steps(step),
                             sides(size), require(step >= rowBytes, StatusStepTooSmall)}))
    return s;
  // Each call begins anew; moments of several images don't add up in one state.
  std::memset(state.sums, 0, sizeof state.sums);
  // From here on the queries accept channels 0 to summed - 1.
  state.numChannels = summed;
  for (int row = 0; row < size.height; ++row) {
    RowSums sums[summed];
    const T* pixels = Image(src, step).row(row);
    if constexpr (sizeof(T) == 1) {
      if (size.width <= widestExactRow)
        sumByteRow<channels, summed>(pixels, size.width, sums);
      else
        sumWideByteRow<channels, summed>(pixels, size.width, sums);
    } else {
      sumRow<T, channels, summed>(pixels, size.width, sums);
    }
    const double y = row;
    for (int c = 0; c < summed; ++c)
      for (int p = 0; p < 4; ++p) {
        // The row's sum for x^p is multiplied by y once more for each q. As y is a double, its
        // powers can't overflow an integer in tall images.
        double term = sums[c][p];
        for (int q = 0; p + q < 4; ++q, term *= y) state.sums[c][4 * q + p] += term;
      }
  }
  std::memcpy(static_cast<void*>(block), &state, sizeof state);
  return StatusOk;
}

// ---- Queries ----

// The moments of one channel: m(p, q) is value * x^p * y^q.
struct Channel {
  // Points into a State, which has to outlive the Channel.
  const double* sums;
  double operator()(int p, int q) const { return sums[4 * q + p]; }
};

// The limit on p + q keeps to the entries that moments() fills. The sum is taken in 64 bits, since
// two large orders would overflow an int32_t. After initialisation numChannels is -1, so no
// channel passes until moments have been computed.
Status checkOrders(const State& state, int p, int q, int channel) {
  return firstError({require(state.identifier == momentIdentifier, StatusSpecMismatch),
                     require(p >= 0 && q >= 0 && int64_t(p) + q <= 3, StatusSizeError),
                     require(channel >= 0 && channel < state.numChannels, StatusChannelError)});
}
// Put as a negation so that NaN counts as too small as well. It has to come before central() and
// scaleOf(), which divide by this moment.
bool tooSmall(const Channel& m) { return !(std::fabs(m(0, 0)) > 0x1p-52); }

// Moments of the region where it lay in its image, a columns to the right and b rows down.
double spatial(const Channel& m, int p, int q, double a, double b) {
  // The cases expand (x + a)^p * (y + b)^q, with 10 * p + q as the label; checkOrders has kept the
  // orders to 3 in all, so labels can't collide. For a pixel of value 2 at x = 3 and with a = 4,
  // case 20 gives 8 * 6 + 18 + 16 * 2 = 98, which is 2 * 7^2.
  const double M = m(0, 0);
  switch (10 * p + q) {
    case 10:
      return a * M + m(1, 0);
    case 1:
      return b * M + m(0, 1);
    case 20:
      return ((a + a) * m(1, 0) + m(2, 0)) + (a * a) * M;
    case 11:
      return (M * b + m(0, 1)) * a + (b * m(1, 0) + m(1, 1));
    case 2:
      return ((b + b) * m(0, 1) + m(0, 2)) + (b * b) * M;
    case 30:
      return ((m(1, 0) * a + m(2, 0)) * 3 + (a * a) * M) * a + m(3, 0);
    case 21:
      return ((m(1, 0) * (a + a) + m(2, 0)) + M * (a * a)) * b + (((a + a) * m(1, 1) + m(2, 1)) + (a * a) * m(0, 1));
    case 12:
      return ((M * a + m(1, 0)) * b + (a + a) * m(0, 1)) * b + ((a * m(0, 2) + m(1, 2)) + (b + b) * m(1, 1));
    case 3:
      return ((m(0, 1) * b + m(0, 2)) * 3 + (b * b) * M) * b + m(0, 3);
    default:
      return M;
  }
}

double central(const Channel& m, int p, int q) {
  // x and y are the centroid; the caller must have ruled out a zero-order moment near zero. Pixels
  // of value 1 at columns 1 and 3 have x = 2, and case 20 gives 10 - 2 * 4 = 2, the sum of their
  // squared distances from it.
  const double r = 1 / m(0, 0), x = m(1, 0) * r, y = r * m(0, 1);
  switch (10 * p + q) {
    case 10:
    case 1:
      // Zero by definition, and returned as such instead of a remainder from rounding.
      return 0;
    case 20:
      return m(2, 0) - x * m(1, 0);
    case 11:
      return m(1, 1) - x * m(0, 1);
    case 2:
      return m(0, 2) - y * m(0, 1);
    case 30:
      return ((x + x) * m(1, 0) - 3 * m(2, 0)) * x + m(3, 0);
    case 21:
      return (x * m(0, 1) - m(1, 1)) * (x + x) + (m(2, 1) - y * m(2, 0));
    case 12:
      return (y * m(1, 0) - m(1, 1)) * (y + y) + (m(1, 2) - x * m(0, 2));
    case 3:
      return ((y + y) * m(0, 1) - 3 * m(0, 2)) * y + m(0, 3);
    default:
      return m(0, 0);
  }
}

// The zero-order moment to the power of -1 - order / 2.
double scaleOf(const Channel& m, int order) {
  // Holds for orders 0 to 3 only. With a zero-order moment of 4 the results are 1/4, 1/8, 1/16 and
  // 1/32; the odd orders take the square root for their half power.
  const double zeroth = m(0, 0), whole = order < 2 ? zeroth : zeroth * zeroth;
  return 1 / (order % 2 ? whole * std::sqrt(zeroth) : whole);
}

}  // namespace
}  // namespace ozri

using namespace ozri;

extern "C" Status ozriMomentGetStateSize_64f(AlgorithmHint, int32_t* size) {
  if (!size) return StatusNullPointer;
  *size = sizeof(State);
  return StatusOk;
}

extern "C" Status ozriMomentInit_64f(MomentState* state, AlgorithmHint hint) {
  if (!state) return StatusNullPointer;
  // Only these fields are written. The sums stay as they are, and the -1 makes queries return
  // StatusChannelError until moments() has stored its results.
  const struct {
    int32_t identifier;
    AlgorithmHint hint;
    int32_t numChannels;
  } head{momentIdentifier, hint, -1};
  std::memcpy(static_cast<void*>(state), &head, sizeof head);
  return StatusOk;
}

#define MOMENTS(name, T, Layout)                                                               \
  extern "C" Status name(const T* src, int32_t srcStep, RoiSize roiSize, MomentState* state) { \
    return moments<T, Layout>(src, srcStep, roiSize, state);                                   \
  }

// There is no C4 among the layouts, as a state has room for three channels.
MOMENTS(ozriMoments64f_8u_C1R, uint8_t, C1)
MOMENTS(ozriMoments64f_8u_C3R, uint8_t, C3)
MOMENTS(ozriMoments64f_8u_AC4R, uint8_t, AC4)
MOMENTS(ozriMoments64f_16u_C1R, uint16_t, C1)
MOMENTS(ozriMoments64f_16u_C3R, uint16_t, C3)
MOMENTS(ozriMoments64f_16u_AC4R, uint16_t, AC4)
MOMENTS(ozriMoments64f_32f_C1R, float, C1)
MOMENTS(ozriMoments64f_32f_C3R, float, C3)
MOMENTS(ozriMoments64f_32f_AC4R, float, AC4)

extern "C" Status ozriGetSpatialMoment_64f(const MomentState* block, int32_t orderX, int32_t orderY, int32_t channel,
                                           Point roiOffset, double* value) {
  if (Status s = pointers(block, value)) return s;
  const State state = loadOne<State>(block);
  // On failure `value` stays untouched.
  if (Status s = checkOrders(state, orderX, orderY, channel)) return s;
  *value = spatial({state.sums[channel]}, orderX, orderY, roiOffset.x, roiOffset.y);
  return StatusOk;
}

// The value is there even where it can't be normalised.
extern "C" Status ozriGetNormalizedSpatialMoment_64f(const MomentState* block, int32_t orderX, int32_t orderY,
                                                     int32_t channel, Point roiOffset, double* value) {
  if (Status s = ozriGetSpatialMoment_64f(block, orderX, orderY, channel, roiOffset, value)) return s;
  // The call above has already checked the identifier, orders and channel, so the state is read
  // again without checks.
  const State state = loadOne<State>(block);
  const Channel m{state.sums[channel]};
  if (tooSmall(m)) return StatusMomentTooSmall;
  *value *= scaleOf(m, orderX + orderY);
  return StatusOk;
}

extern "C" Status ozriGetCentralMoment_64f(const MomentState* block, int32_t orderX, int32_t orderY, int32_t channel,
                                           double* value) {
  if (Status s = pointers(block, value)) return s;
  const State state = loadOne<State>(block);
  if (Status s = checkOrders(state, orderX, orderY, channel)) return s;
  const Channel m{state.sums[channel]};
  // Unlike the spatial moment, nothing is written here, since without a centroid there is no value
  // to give.
  if (tooSmall(m)) return StatusMomentTooSmall;
  *value = central(m, orderX, orderY);
  return StatusOk;
}

extern "C" Status ozriGetNormalizedCentralMoment_64f(const MomentState* block, int32_t orderX, int32_t orderY,
                                                     int32_t channel, double* value) {
  // This also returns when the zero-order moment is too small, so the scaling below needs no check
  // of its own.
  if (Status s = ozriGetCentralMoment_64f(block, orderX, orderY, channel, value)) return s;
  const State state = loadOne<State>(block);
  *value *= scaleOf({state.sums[channel]}, orderX + orderY);
  return StatusOk;
}

extern "C" Status ozriGetHuMoments_64f(const MomentState* block, int32_t channel, double* values) {
  if (Status s = pointers(block, values)) return s;
  const State state = loadOne<State>(block);
  // Orders 0 and 0 always pass, which leaves the checks of the identifier and the channel.
  if (Status s = checkOrders(state, 0, 0, channel)) return s;
  const Channel m{state.sums[channel]};
  if (tooSmall(m)) return StatusMomentTooSmall;
  // The invariants use central moments of second and third order only, so two scales serve them
  // all.
  const double second = scaleOf(m, 2), third = scaleOf(m, 3);
  const double n20 = central(m, 2, 0) * second, n11 = central(m, 1, 1) * second, n02 = central(m, 0, 2) * second;
  const double n30 = central(m, 3, 0) * third, n21 = central(m, 2, 1) * third, n12 = central(m, 1, 2) * third,
               n03 = central(m, 0, 3) * third;
  // Combinations that recur below. Mirroring the image left to right changes the signs of n11, s
  // and u, but not of t, w and d.
  const double s = n30 + n12, t = n21 + n03, u = n30 - 3 * n12, w = 3 * n21 - n03, d = n20 - n02;
  // `values` needs room for seven doubles.
  values[0] = n20 + n02;
  values[1] = n11 * (4 * n11) + d * d;
  values[2] = u * u + w * w;
  values[3] = s * s + t * t;
  values[4] = u * s * (s * s - 3 * t * t) + w * t * (3 * s * s - t * t);
  values[5] = d * (s * s - t * t) + 4 * n11 * s * t;
  // The only one of the seven that changes its sign when the image is mirrored: each of its two
  // products has one factor, s or u, that flips. In values[4] they flip in pairs.
  values[6] = w * s * (s * s - 3 * t * t) - u * t * (3 * s * s - t * t);
  return StatusOk;
}
