#include "transform/plan.h"

#include <algorithm>
#include <bit>
#include <cmath>

#include "transform/walk.h"

namespace ozri {
namespace {

// Powers of two from 2^18 on, for which tables as long as the line don't fit into records.
constexpr int longLine = 1 << 18;
bool isLong(int32_t length) { return length >= longLine && std::has_single_bit(uint32_t(length)); }

// Long lines have two short tables of exact roots, one for the high and one for the low bits of an exponent.
constexpr int lowBits = 12, lowest = 1 << lowBits;

// Splits a length into radices, and returns what is left: 1, or a product of large primes. Eight or four stands
// innermost and fours outermost, with the odd radices between them.
int32_t factorise(int32_t length, Plan& plan) {
  int twos = std::countr_zero(uint32_t(length));
  int32_t rest = length >> twos;
  uint8_t odd[mostFactors], *end = odd;
  // The last radix is left over from 89 on: the convolution is faster, and records of these lengths have room for it.
  const int largestLast = length % 4 ? 83 : largestRadix;
  for (int radix = 3; radix <= largestRadix && rest > 1; radix += 2)
    for (; rest % radix == 0 && (rest > radix || radix <= largestLast); rest /= radix)
      *end++ = static_cast<uint8_t>(radix);

  uint8_t* next = plan.radices;
  auto add = [&](int radix, int bits) { *next++ = static_cast<uint8_t>(radix), twos -= bits; };
  if (isLong(length)) {  // the same from both ends, so that lines can be transformed where they are
    const int each = twos / 4, middle = twos % 4;
    while (next < plan.radices + each) add(4, 2);
    if (middle) add(1 << middle, middle);
  }
  if (rest > 1) add(0, 0);  // the chirp's place
  if (!isLong(length)) {
    if (twos > 2) add(8, 3);
    next = std::reverse_copy(odd, end, next);
    if (twos % 2) twos > 1 ? add(8, 3) : add(2, 1);
  }
  while (twos) add(4, 2);
  if (next == plan.radices) add(1, 0);
  plan.count = static_cast<uint8_t>(next - plan.radices);
  return rest;
}

}  // namespace

int32_t convolutionLength(int32_t length) {
  const uint32_t least = 2 * uint32_t(length) - 1, power = std::max(std::bit_ceil(least), 128u);
  if (least > 128 && least <= 8192)  // between the powers lie 9/8, 5/4, 3/2 and 25/16 of the lower one
    for (uint32_t part : {18, 20, 24, 25})
      if (power / 32 * part >= least) return static_cast<int32_t>(power / 32 * part);
  return static_cast<int32_t>(power);
}

Steps::Steps(const void* record, const Plan& plan)
    : record(record),
      chirp(plan.chirp ? inRecord<Chirp>(record, plan.chirp) : nullptr),
      table(inRecord<Root>(record, plan.table)),
      length(plan.length),
      count(plan.count) {
  if (isLong(length)) tableLength = (lowest + length / lowest) * int64_t(sizeof(ExactRoot) / sizeof(Root));
  int64_t inner = 1;
  for (int i = 0; i < count; ++i) {
    const bool byChirp = i == 0 && chirp;
    const int radix = byChirp ? chirp->length : plan.radices[i];
    at[i] = {radix, static_cast<int>(inner), 0, -1, isLong(length) && inner * radix >= longLine};
    if (!byChirp && radix > 5 && radix % 2) {
      at[i].circle = tableLength;
      tableLength += radix;
      hasLargeRadices = true;
    }
    at[i].roots = tableLength;
    if (i > 0 && !at[i].multiplied) tableLength += inner * (radix - 1);
    inner *= radix;
  }
}

void Steps::multiplyRoots(int step, int first, int places, Root* roots) const {
  const ExactRoot *low = reinterpret_cast<const ExactRoot*>(table), *high = low + lowest;
  const int radix = at[step].radix, each = length / (at[step].inner * radix);
  for (int place = first; place < first + places; ++place)
    for (int n = 1; n < radix; ++n) {
      const int64_t exponent = int64_t(place) * n * each;
      const ExactRoot a = low[exponent % lowest], b = high[exponent / lowest];
      *roots++ = ExactRoot{a.re * b.re - a.im * b.im, a.re * b.im + a.im * b.re};
    }
}

void preparePlan(void* record, RecordTables& tables, int32_t length, Plan& plan) {
  plan.length = length;
  plan.chirp = 0;
  const int32_t large = factorise(length, plan);
  Chirp* chirp = large > 1 ? tables.add<Chirp>(plan.chirp, 1) : nullptr;
  if (chirp) chirp->length = large;

  Root* table = tables.add<Root>(plan.table, Steps(record, plan).tableLength);
  const Steps steps(record, plan);
  if (isLong(length)) {
    ExactRoot* next = reinterpret_cast<ExactRoot*>(table);
    for (int i = 0; i < lowest; ++i) *next++ = exactRoot(i, length);
    for (int i = 0; i < length / lowest; ++i) *next++ = exactRoot(i, length / lowest);
  }
  for (int i = 0; i < steps.count; ++i) {
    const auto& step = steps.at[i];
    if (step.circle >= 0)
      for (int k = 0; k < step.radix; ++k) table[step.circle + k] = exactRoot(k, step.radix);
    Root* root = table + step.roots;
    if (i > 0 && !step.multiplied)
      for (int place = 0; place < step.inner; ++place)
        for (int n = 1; n < step.radix; ++n) *root++ = exactRoot(int64_t(place) * n, int64_t(step.inner) * step.radix);
  }
  if (!chirp) return;

  // Each number times its factor, convolved with the factors' conjugates, times its factor again.
  const int32_t whole = convolutionLength(large);
  Root* factors = tables.add<Root>(chirp->factors, large);
  Root* spectrum = tables.add<Root>(chirp->spectrum, whole);
  preparePlan(record, tables, whole, chirp->convolution);
  std::fill_n(spectrum, whole, Root{0, 0});
  const float scale = 1.0f / static_cast<float>(whole);
  for (int64_t n = 0; n < large; ++n) {
    factors[n] = exactRoot(n * n % (2 * int64_t(large)), 2 * int64_t(large));
    spectrum[n] = {factors[n].re * scale, -factors[n].im * scale};
    if (n) spectrum[whole - n] = spectrum[n];
  }
  const Steps convolution(record, chirp->convolution);
  Walk<float, 1>(convolution, {spectrum}).scramble();
}

void prepareReal(void* record, RecordTables& tables, int32_t length, RealPlan& real) {
  const bool inHalves = length % 2 == 0 && !isLong(length);
  real.length = length;
  real.roots = 0;
  preparePlan(record, tables, inHalves ? length / 2 : length, real.plan);
  if (!inHalves) return;
  Root* roots = tables.add<Root>(real.roots, length / 4 + 1);
  for (int k = 0; k <= length / 4; ++k) roots[k] = exactRoot(k, length);
}

}  // namespace ozri
