/*
 * Works out how many bytes to report for the spec, init and work memory of Fourier and cosine
 * transforms. Powers of two follow formulas by order, and the long ones are cut into levels. Other
 * lengths are counted by their factors, or as a convolution, whose own size comes from dftSizes()
 * again. Cosine transforms start from the Fourier sizes and add to them. Sums are kept in
 * ReportedSizes, and report() turns them into 32-bit results at the end.
 */
#include "transform/reported.h"

#include <algorithm>
#include <bit>

#include "core/checks.h"
#include "transform/plan.h"

namespace ozri {

namespace {

Status normalised(FftNorm flag) {
  return require(flag == FftNormFwdByN || flag == FftNormInvByN || flag == FftNormBySqrtN || flag == FftNormNone,
                 StatusFftFlagError);
}

// Powers of two from 2^18 on count tables for each level at which the line is cut into pieces.
ReportedSizes largeFft(int order) {
  ReportedSizes sizes{order == 18 ? (1 << 18) + 64 : 4 * (int64_t(1) << (order - 12)) + 4160, 0,
                      order == 18 ? 0 : 65536};
  // Tables add up over the levels, while the work area is the largest that one of them needs.
  // Order 21 is split by 8 and leaves 13: the split's 8 << 14 = 131072 bytes outweigh the 65536 of
  // the rest.
  while (order > 17) {
    const int split = order < 20 ? 4 : order == 20 ? 6 : 8;
    sizes.spec += int64_t(4) << order;
    sizes.work = std::max(sizes.work, int64_t(8) << (split + 6));
    order -= split;
  }
  sizes.spec += (int64_t(8) << order) + 64;
  sizes.work = std::max(sizes.work, int64_t(8) << order);
  return sizes;
}

// The factors that the sizes of composite lengths count, the innermost last. Transforms have factors of their own
// (transform/plan.h): these and their order only serve to report what callers rely on.
struct Factors {
  int radix[24], last;  // radix[last + 1] is the innermost; last is -1 for lengths that have no such factors

  explicit Factors(int32_t length) : last(-1) {
    int count = 0;
    // Only lengths above 16 get here; with 0 the next loop would not end.
    int32_t rest = length;
    while (rest % 4 == 0) rest /= 4, radix[count++] = 4;
    // A single two goes to the front: 40 gives 2, 4 with 5 left.
    if (rest % 2 == 0) rest /= 2, radix[count++] = 4, radix[0] = 2;
    if (rest >= 9)
      for (int32_t divisor = 3; int64_t(divisor) * divisor <= rest;) {
        if (rest % divisor != 0) {
          // 49 is the last divisor tried. 53 * 53 gives up here, with last still -1.
          if ((divisor += 2) > 50) return;
          continue;
        }
        rest /= divisor;
        if (divisor == 3 && count == 1 && radix[0] == 2)
          radix[0] = 6;
        else
          radix[count++] = divisor;
      }
    // The bound on the rest depends on the length: 404 = 4 * 101 has factors, but 202 = 2 * 101
    // has none.
    if (count == 0 || rest > (length % 4 ? 50 : 150)) return;
    radix[count] = rest;
    last = count - 1;
    // A leading 2 or 4 merges with the next 4, and the swap below moves the even radix innermost.
    // 144 goes from 4, 4, 3, 3 to 16, 3, 3 and ends as 3, 3, 16.
    if (last > 0 && radix[1] == 4 && radix[0] != 6) {
      radix[0] *= 4;
      std::copy(radix + 2, radix + last + 2, radix + 1);
      --last;
    }
    if (radix[0] == 2 || radix[0] == 4 || radix[0] == 6 || radix[0] == 8 || radix[0] == 16)
      std::swap(radix[0], radix[last + 1]);
  }
  bool known() const { return last >= 0; }

  ReportedSizes sizes(int64_t length) const {
    auto large = [](int r) { return r % 2 && r > 13; };
    ReportedSizes all{0, 0, 0};
    int64_t inner = length, blocks = 1, scratch = 0;
    int table = 0;
    for (int i = 0; i <= last; ++i) {
      const int r = radix[i];
      // Divisors were found in ascending order, so equal ones are neighbours, and comparing with
      // the last table is enough to count it once.
      if (large(r) && r != table) all.spec += roundUp<64>(16 * r), table = r;
      if (i == last && large(radix[i + 1]) && radix[i + 1] != table) all.spec += roundUp<64>(16 * radix[i + 1]);
      all.spec += roundUp<64>(8 * inner);
      inner /= r;
      if (large(r)) scratch = std::max<int64_t>(scratch, inner % 4 ? r : 4 * r);
      // The product starts again at 1 after each step over more than 2000 numbers, so only the
      // radices inside the last such step count.
      if (i < last) blocks = r * inner <= 2000 ? blocks * r : 1;
    }
    if (large(radix[last + 1])) scratch = std::max<int64_t>(scratch, radix[last + 1]);
    all.spec += roundUp<64>(4 * blocks);
    all.work = (length + scratch) * 8 + 128;
    return all;
  }
};

void add(ReportedSizes& sizes, const ReportedSizes& more) {
  sizes.spec += roundUp<64>(more.spec), sizes.init += roundUp<64>(more.init), sizes.work += roundUp<64>(more.work);
}

// The convolution for this length has 2^27 numbers, still within the orders that fftSizes() takes.
constexpr int32_t longestChirp = 0x3FFFFFF;

// `unit` bytes of work area for each number of a short line.
Status addComposite(int32_t length, int unit, ReportedSizes& sizes) {
  const Factors factors(length);
  if (factors.known()) {
    add(sizes, factors.sizes(length));
  } else if (length <= 50) {
    // What remains here are the primes from 17 to 47.
    add(sizes, {16 * length, 0, unit * length});
  } else {
    if (length > longestChirp) return StatusSizeError;
    const int32_t whole = convolutionLength(length);
    ReportedSizes inner;
    // This goes only one level deep: whole is a power of two or has no other prime factors than 2,
    // 3 and 5.
    if (Status s = dftSizes(whole, FftNormNone, inner)) return s;
    const int64_t area = roundUp<64>(8 * int64_t(whole) + roundUp<64>(inner.work) + 64);
    add(sizes, {roundUp<64>(8 * int64_t(length)) + roundUp<64>(8 * int64_t(whole)) + roundUp<64>(inner.spec),
                roundUp<64>(2 * int64_t(length)) + roundUp<64>(inner.init) + area, roundUp<64>(inner.work) + area});
  }
  return StatusOk;
}

// Both kinds of lines of any length. power adds what powers of two need, composite what all others do.
template <class Power, class Composite>
Status lineSizes(int32_t length, FftNorm normalisation, ReportedSizes& sizes, Power power, Composite composite) {
  if (Status s = normalised(normalisation)) return s;
  sizes = {576, 0, 0};
  if (length > 16) {
    if (std::has_single_bit(uint32_t(length))) {
      // power overwrites the sizes it is given, so it gets its own; composite adds to those begun
      // above.
      ReportedSizes fft;
      if (Status s = power(std::countr_zero(uint32_t(length)), normalisation, fft)) return s;
      add(sizes, fft);
    } else {
      if (length >= 0x8000000) return StatusSizeError;
      sizes.init += roundUp<64>(8 * int64_t(length));
      if (Status s = composite()) return s;
    }
  }
  sizes = {withSlack(sizes.spec), withSlack(sizes.init), withSlack(sizes.work)};
  return StatusOk;
}

}  // namespace

Status fftSizes(int order, FftNorm normalisation, ReportedSizes& sizes) {
  // The order is checked twice so that 31 is reported before a wrong flag, but 29 only after it.
  if (Status s = firstError({require(order >= 0 && order <= 30, StatusFftOrderError), normalised(normalisation),
                             require(order <= 28, StatusFftOrderError)}))
    return s;
  const int64_t length = int64_t(1) << order;
  if (order <= 5) {
    sizes = {152, 0, 0};
  } else if (order <= 17) {
    sizes = {9 * length + 320, order <= 10 ? 0 : length + 128, 8 * length + 64};
  } else {
    const ReportedSizes large = largeFft(order);
    sizes = {large.spec + 192, length + 128, large.work + 64};
  }
  return StatusOk;
}

Status fftRealSizes(int order, FftNorm normalisation, ReportedSizes& sizes) {
  if (Status s = firstError({require(order >= 0 && order <= 30, StatusFftOrderError), normalised(normalisation),
                             require(order <= 29, StatusFftOrderError)}))
    return s;
  const int64_t length = int64_t(1) << order;
  if (order <= 4) {
    sizes = {152, 0, 0};
  } else if (order <= 6) {
    sizes = {4 * length + 192, 0, 0};
  } else if (order <= 18) {
    sizes = {9 * length / 2 + 4 * length + 320, order <= 10 ? 0 : length + 128, 4 * length + 64};
  } else {
    // A real line counts as a complex one of half the length, so the limits on order are one
    // higher than in fftSizes().
    const ReportedSizes large = largeFft(order - 1);
    sizes = {large.spec + 2 * ((length >> 9) + 8192) + 192, length + 128, large.work + 64};
  }
  return StatusOk;
}

Status dftSizes(int32_t length, FftNorm normalisation, ReportedSizes& sizes) {
  return lineSizes(length, normalisation, sizes, fftSizes, [&] { return addComposite(length, 8, sizes); });
}

Status dftRealSizes(int32_t length, FftNorm normalisation, ReportedSizes& sizes) {
  return lineSizes(length, normalisation, sizes, fftRealSizes, [&] {
    if (length % 2) return addComposite(length, 4, sizes);
    sizes.spec += 2 * roundUp<64>(8 * int64_t((length + 3) / 4));
    // Halves of up to 16 numbers add nothing, as in lineSizes().
    return length / 2 <= 16 ? StatusOk : addComposite(length / 2, 8, sizes);
  });
}

Status dctSizes(int32_t length, ReportedSizes& sizes) {
  const bool isPower = std::has_single_bit(uint32_t(length));
  if (isPower && length <= 8) {
    sizes = {132, 0, 0};
    return StatusOk;
  }
  if (isPower) {
    if (length > 0xFFFFFFF) return StatusSizeError;
    if (Status s = fftRealSizes(std::countr_zero(uint32_t(length)), FftNormNone, sizes)) return s;
    sizes.spec += 4 * int64_t(length), sizes.work += 4 * int64_t(length);
  } else if (length <= 35) {
    sizes = {16 * length, 0, 4 * length};
  } else {
    if (length > 0x1FFFFFF) return StatusSizeError;
    const int64_t numbers = length % 2 ? length : length / 2, whole = std::bit_ceil(uint64_t(2 * numbers - 1));
    if (Status s = fftSizes(std::countr_zero(uint64_t(whole)), FftNormNone, sizes)) return s;
    // This must come before work grows by the convolution's numbers. Length 36 has 18 numbers and
    // whole = 64: init becomes 576, and work then rises from 576 to 1088.
    sizes.init = std::max(sizes.init, sizes.work);
    sizes.spec += 8 * (whole + 3 * numbers), sizes.work += 8 * whole;
  }
  sizes = {sizes.spec + 192, withSlack(sizes.init), sizes.work + 64};
  return StatusOk;
}

Status report(const ReportedSizes& sizes, int32_t* spec, int32_t* init, int32_t* work) {
  int32_t bytes[3];
  // All three go to a local array first, so the caller's variables stay unchanged if one of them
  // fails.
  if (Status s =
          firstError({BlockSize().add(sizes.spec).report(&bytes[0]), BlockSize().add(sizes.init).report(&bytes[1]),
                      BlockSize().add(sizes.work).report(&bytes[2])}))
    return s;
  *spec = bytes[0], *init = bytes[1], *work = bytes[2];
  return StatusOk;
}

}  // namespace ozri
