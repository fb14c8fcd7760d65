// Moments of images, up to the third order, and Hu's invariants.
#include "ozri/moments.h"

#include <algorithm>
#include <cmath>

#include "core/checks.h"
#include "core/image.h"
#include "core/simd.h"

namespace ozri {
namespace {

// sums[channel][4 * q + p] adds up value * x^p * y^q.
struct State {
  int32_t identifier;
  AlgorithmHint hint;
  int32_t numChannels, reserved;
  double sums[3][16];
};
static_assert(sizeof(State) == 400);
constexpr int32_t momentIdentifier = 33;

// value * x^p over a row, for p from 0 to 3.
struct RowSums {
  double order[4];
};

// Floats add up in two sums, over even and over odd columns, and the rest of a row behind the last multiple of four
// goes to the even one.
template <class T, int channels, int summed> void sumRow(const T* row, int width, RowSums* sums) {
  for (int c = 0; c < summed; ++c) {
    const auto value = [=](int x) -> double { return loadOne<T>(row + static_cast<size_t>(x) * channels + c); };
    Vec<double> both[4] = {zero<double>(), zero<double>(), zero<double>(), zero<double>()};
    Vec<double> at{_mm_setr_pd(0, 1)};
    int x = 0;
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
    for (int p = 0; p < 4; ++p) sums[c].order[p] = part[p][0] + part[p][1];
  }
}

// Bytes have an exact way that needs nothing but additions. Blocks of four pixels are taken from the right; adding each
// block to a sum, that sum to a second, the second to a third and so on weighs a block by 1, by its number u from the
// left (the first is 1), by u (u + 1) / 2 and by u (u + 1) (u + 2) / 6. Powers of u, and those of x, follow at the end.
constexpr int stretch = 468;          // pixels whose sums stay within 31 bits
constexpr int widestExactRow = 3400;  // beyond, the sums of a row may not fit a double

// Whole numbers below 2^53, and the vectors of a block that are worked on together. 32-bit processors are slow with
// wider integers, and have registers for one vector.
constexpr bool inWords = sizeof(void*) == 4;
using Whole = std::conditional_t<inWords, double, int64_t>;
template <int channels> constexpr int together = inWords ? 1 : channels;

Vec<int32_t> fourBytes(const uint8_t* p) {
  return hn::PromoteTo(Tag<int32_t>(), hn::LoadU(hn::FixedTag<uint8_t, 4>(), p));
}

template <int channels, int summed> void sumByteRow(const uint8_t* row, int width, RowSums* sums) {
  Whole total[summed][4] = {};
  for (int start = 0; start < width; start += stretch, row += stretch * channels) {
    const int pixels = std::min(stretch, width - start), blocks = pixels / 4;
    uint8_t rest[4 * channels] = {};
    std::memcpy(rest, row + blocks * 4 * channels, static_cast<size_t>(pixels % 4) * channels);
    int32_t lane[4][4 * channels];
    for (int first = 0; first < 4 * channels; first += 4 * together<channels>) {
      Vec<int32_t> running[4][together<channels>];
      for (auto& order : running)
        for (auto& vector : order) vector = zero<int32_t>();
      auto add = [&running, first](const uint8_t* block) {
        for (int v = 0; v < together<channels>; ++v) {
          running[0][v] = running[0][v] + fourBytes(block + first + 4 * v);
          for (int p = 1; p < 4; ++p) running[p][v] = running[p][v] + running[p - 1][v];
        }
      };
      if (pixels % 4 != 0) add(rest);
      for (int b = blocks - 1; b >= 0; --b) add(row + b * 4 * channels);
      for (int p = 0; p < 4; ++p)
        for (int v = 0; v < together<channels>; ++v) store(running[p][v], lane[p] + first + 4 * v);
    }
    for (int c = 0; c < summed; ++c)
      for (int i = 0; i < 4; ++i) {
        auto sum = [&](int order) { return Whole(lane[order][i * channels + c]); };
        // Sums over the blocks of value * u^p, and x = 4 u + j.
        const Whole u0 = sum(0), u1 = sum(1), u2 = 2 * sum(2) - u1, u3 = 6 * sum(3) - 3 * u2 - 2 * u1;
        const Whole j = start + i - 4;
        total[c][0] += u0;
        total[c][1] += 4 * u1 + j * u0;
        total[c][2] += 16 * u2 + 8 * j * u1 + j * j * u0;
        total[c][3] += 64 * u3 + 48 * j * u2 + 12 * j * j * u1 + j * j * j * u0;
      }
  }
  for (int c = 0; c < summed; ++c)
    for (int p = 0; p < 4; ++p) sums[c].order[p] = static_cast<double>(total[c][p]);
}

template <class T, class Layout> Status moments(const T* src, int step, RoiSize size, MomentState* block) {
  constexpr int channels = Layout::channels, summed = Layout::written;
  if (Status s = pointers(src, block)) return s;
  State state = loadOne<State>(block);
  const int64_t rowBytes = int64_t(size.width) * channels * int(sizeof(T));
  if (Status s = firstError({require(state.identifier == momentIdentifier, StatusSpecMismatch), steps(step),
                             sides(size), require(step >= rowBytes, StatusStepTooSmall)}))
    return s;
  std::memset(state.sums, 0, sizeof state.sums);
  state.numChannels = summed;
  for (int row = 0; row < size.height; ++row) {
    RowSums sums[summed];
    const T* pixels = Image(src, step).row(row);
    if constexpr (sizeof(T) == 1) {
      if (size.width <= widestExactRow)
        sumByteRow<channels, summed>(pixels, size.width, sums);
      else
        sumRow<T, channels, summed>(pixels, size.width, sums);
    } else {
      sumRow<T, channels, summed>(pixels, size.width, sums);
    }
    const double y = row;
    for (int c = 0; c < summed; ++c)
      for (int p = 0; p < 4; ++p) {
        double term = sums[c].order[p];
        for (int q = 0; p + q < 4; ++q, term *= y) state.sums[c][4 * q + p] += term;
      }
  }
  std::memcpy(static_cast<void*>(block), &state, sizeof state);
  return StatusOk;
}

// ---- Queries ----

// The moments of one channel: m(p, q) is value * x^p * y^q.
struct Channel {
  const double* sums;
  double operator()(int p, int q) const { return sums[4 * q + p]; }
};

Status checkOrders(const State& state, int p, int q, int channel) {
  return firstError({require(state.identifier == momentIdentifier, StatusSpecMismatch),
                     require(p >= 0 && q >= 0 && int64_t(p) + q <= 3, StatusSizeError),
                     require(channel >= 0 && channel < state.numChannels, StatusChannelError)});
}
bool tooSmall(const Channel& m) { return !(std::fabs(m(0, 0)) > 0x1p-52); }

// Moments of the region where it lay in its image, a columns to the right and b rows down.
double spatial(const Channel& m, int p, int q, double a, double b) {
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
  const double r = 1 / m(0, 0), x = m(1, 0) * r, y = r * m(0, 1);
  switch (10 * p + q) {
    case 10:
    case 1:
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
  if (Status s = checkOrders(state, orderX, orderY, channel)) return s;
  *value = spatial({state.sums[channel]}, orderX, orderY, roiOffset.x, roiOffset.y);
  return StatusOk;
}

// The value is there even where it can't be normalised.
extern "C" Status ozriGetNormalizedSpatialMoment_64f(const MomentState* block, int32_t orderX, int32_t orderY,
                                                     int32_t channel, Point roiOffset, double* value) {
  if (Status s = ozriGetSpatialMoment_64f(block, orderX, orderY, channel, roiOffset, value)) return s;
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
  if (tooSmall(m)) return StatusMomentTooSmall;
  *value = central(m, orderX, orderY);
  return StatusOk;
}

extern "C" Status ozriGetNormalizedCentralMoment_64f(const MomentState* block, int32_t orderX, int32_t orderY,
                                                     int32_t channel, double* value) {
  if (Status s = ozriGetCentralMoment_64f(block, orderX, orderY, channel, value)) return s;
  const State state = loadOne<State>(block);
  *value *= scaleOf({state.sums[channel]}, orderX + orderY);
  return StatusOk;
}

extern "C" Status ozriGetHuMoments_64f(const MomentState* block, int32_t channel, double* values) {
  if (Status s = pointers(block, values)) return s;
  const State state = loadOne<State>(block);
  if (Status s = checkOrders(state, 0, 0, channel)) return s;
  const Channel m{state.sums[channel]};
  if (tooSmall(m)) return StatusMomentTooSmall;
  const double second = scaleOf(m, 2), third = scaleOf(m, 3);
  const double n20 = central(m, 2, 0) * second, n11 = central(m, 1, 1) * second, n02 = central(m, 0, 2) * second;
  const double n30 = central(m, 3, 0) * third, n21 = central(m, 2, 1) * third, n12 = central(m, 1, 2) * third,
               n03 = central(m, 0, 3) * third;
  const double s = n30 + n12, t = n21 + n03, u = n30 - 3 * n12, w = 3 * n21 - n03, d = n20 - n02;
  values[0] = n20 + n02;
  values[1] = n11 * (4 * n11) + d * d;
  values[2] = u * u + w * w;
  values[3] = s * s + t * t;
  values[4] = u * s * (s * s - 3 * t * t) + w * t * (3 * s * s - t * t);
  values[5] = d * (s * s - t * t) + 4 * n11 * s * t;
  values[6] = w * s * (s * s - 3 * t * t) - u * t * (3 * s * s - t * t);
  return StatusOk;
}
