// Histograms over levels that the caller gives. Integer images are counted value by value, and the counts added up bin
// by bin; for float images, and small ones of 16 bits, each value looks for its bin.
#include "ozri/histogram.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "core/checks.h"
#include "core/fpstate.h"
#include "core/image.h"
#include "core/record.h"
#include "stats/countbytes.h"
#include "stats/levels.h"

namespace ozri {
namespace {

// The levels of all channels follow the header, as int32_t for integer images and as float otherwise. levels holds
// their offsets from the record's start.
struct Header {
  int32_t dataType, numChannels;
  // Chooses intervalOfEven over intervalOf in count, and the later switch to tables. Only
  // ozriHistogramUniformInit sets it, and only when all bounds are finite.
  int32_t even;  // levels at even distances, but for rounding
  uint32_t identifier;
  // n levels bound n - 1 bins. Values below the first level, or at the last one and beyond, belong
  // to no bin.
  int32_t levelCount[4];
  uint32_t levels[4];
  int32_t reserved[4];
};
static_assert(sizeof(Header) == 64);
constexpr uint32_t histogramIdentifier = 0x74736968;

Status knownType(DataType t) {
  return require(t == DataType8u || t == DataType16u || t == DataType16s || t == DataType32f, StatusDataTypeError);
}
Status channelCount(int32_t n) { return require(n == 1 || n == 3 || n == 4, StatusChannelCountError); }

const char* levelsOf(const Header& header, const HistogramSpec* spec, int channel) {
  return inRecord<char>(spec, header.levels[channel]);
}

// Converts with a cut towards 0, so 2.5 becomes 2 and -2.5 becomes -2. The limits are tested
// first, because casting a double that int32_t can't hold is undefined.
int32_t saturated(double x) {
  if (!(x > INT32_MIN)) return INT32_MIN;  // NaN too
  return x < INT32_MAX ? static_cast<int32_t>(x) : INT32_MAX;
}

// Writes the record with level(channel, number) for each level. The header, and so the identifier, comes last.
template <class Level>
void write(HistogramSpec* spec, DataType dataType, bool even, const int32_t* levelCounts, int channels, Level level) {
  const QuietScope scope;  // levels may be infinite
  Header header{dataType, channels, even, histogramIdentifier, {}, {}, {}};
  RecordTables tables(spec, sizeof header, 4);
  for (int c = 0; c < channels; ++c) {
    const int32_t n = header.levelCount[c] = levelCounts[c];
    // int32_t and float both take 4 bytes, so one kind of table has room for either.
    int32_t* levels = tables.add<int32_t>(header.levels[c], n);
    for (int i = 0; i < n; ++i)
      if (dataType == DataType32f)
        storeOne<float>(static_cast<float>(level(c, i)), levels + i);
      else
        storeOne<int32_t>(saturated(level(c, i)), levels + i);
  }
  std::memcpy(spec, &header, sizeof header);
}

// Laid over the caller's buffer and over int32_t bins. packed lowers the alignment to 1, and
// may_alias allows access to memory of another type.
struct __attribute__((packed, may_alias)) Counter {
  uint32_t count;
};

// counts[i] tells how often the value lowest + i came.
template <class T, class Count> void addUp(const Count* counts, const char* levels, int levelCount, int32_t* bins) {
  // end is one past the highest value: with uint8_t, a last level of 256 is kept, and so 255 can
  // still be counted.
  constexpr int64_t lowest = std::numeric_limits<T>::min(), end = int64_t(std::numeric_limits<T>::max()) + 1;
  // Turns a level into an index of counts. With int16_t, -40000 is clamped to -32768 and gives 0,
  // while 40000 is clamped to 32768 and gives 65536.
  auto level = [&](int i) { return std::clamp<int64_t>(loadOne<int32_t>(levels + 4 * i), lowest, end) - lowest; };
  // Levels 0, 128 and 256 add counts 0 to 127 into bin 0 and 128 to 255 into bin 1. Each bin is
  // stored, even an empty one between equal levels, so the bins needn't be cleared before.
  for (int i = 0; i + 1 < levelCount; ++i) {
    uint32_t sum = 0;
    for (int64_t v = level(i); v < level(i + 1); ++v) sum += loadOne<uint32_t>(counts + v);
    storeOne<uint32_t>(sum, bins + i);
  }
}

// visit(value, channel) for every element of the image.
template <class T, int channels, class Visit> void forValues(const T* src, ptrdiff_t step, RoiSize size, Visit visit) {
  for (int y = 0; y < size.height; ++y) {
    const T* row = Image(src, step).row(y);
    for (int x = 0; x < size.width; ++x)
      for (int c = 0; c < channels; ++c) visit(loadOne<T>(row + static_cast<size_t>(x) * channels + c), c);
  }
}

// Relies on the checks in histogram. Bins are overwritten, not added to, on whichever path the
// type and the image size lead to.
template <class T, int channels>
void count(const T* src, ptrdiff_t step, RoiSize size, int32_t* const* bins, const Header& header,
           const HistogramSpec* spec, void* buffer) {
  if constexpr (sizeof(T) == 1) {
    uint32_t counts[channels][256];
    countBytes<channels>(src, step, size, counts);
    for (int c = 0; c < channels; ++c) addUp<T>(counts[c], levelsOf(header, spec, c), header.levelCount[c], bins[c]);
    return;
  }
  // Finding an even interval takes little more than a multiplication, so there the tables pay only
  // later: 1000 pixels go through the tables with uneven levels but are searched with even ones.
  if constexpr (sizeof(T) == 2) {
    // The tables take longer to clear and to read than fewer pixels take to look for their bins.
    if (int64_t(size.width) * size.height >= (header.even ? 4096 : 512)) {
      Counter* counts = static_cast<Counter*>(buffer);
      // The buffer may hold anything, such as the counts of an earlier call. Four channels clear 1
      // MiB, just what ozriHistogramGetBufferSize asks for.
      std::memset(static_cast<void*>(counts), 0, channels * 65536 * sizeof(Counter));
      forValues<T, channels>(src, step, size, [counts](T value, int c) {
        // Subtracting the lowest value gives the index that addUp expects. An int16_t of -5 in
        // channel 1 goes to 65536 - 5 + 32768 = 98299.
        ++counts[c * 65536 + value - std::numeric_limits<T>::min()].count;
      });
      for (int c = 0; c < channels; ++c)
        addUp<T>(counts + c * 65536, levelsOf(header, spec, c), header.levelCount[c], bins[c]);
      return;
    }
  }
  using Level = std::conditional_t<std::is_same_v<T, float>, float, int32_t>;
  struct Bins {
    Counter* counts;
    const Level* levels;
    int levelCount;
    double perUnit;
  } all[channels];
  for (int c = 0; c < channels; ++c) {
    const Level* levels = reinterpret_cast<const Level*>(levelsOf(header, spec, c));
    // Both the index of the last level and the number of bins.
    const int last = header.levelCount[c] - 1;
    const double width = double(loadOne<Level>(levels + last)) - loadOne<Level>(levels);  // 0 after rounding, maybe
    // This path increments the bins in place, so they have to start at 0.
    std::memset(bins[c], 0, 4 * static_cast<size_t>(last));
    // Levels 0, 64, 128, 192 and 256 give 4 / 256 per unit, and 130 lands at 2.03, in bin 2.
    // Integer levels made from 0.2 and 0.8 are both 0; perUnit is then 0 instead of a division by
    // 0, and no value lies between them.
    all[c] = {reinterpret_cast<Counter*>(bins[c]), levels, last + 1, width == 0 ? 0 : last / width};
  }
  // Takes the search as a parameter, so that header.even is tested once and not for every value.
  const auto countBy = [&](auto intervalIn) {
    forValues<T, channels>(src, step, size, [=](T value, int c) {
      // -1 means outside the levels, or NaN. Such values aren't counted, so the bins may add up to
      // less than the number of pixels.
      const int bin = intervalIn(all[c], value);
      if (bin >= 0) ++all[c].counts[bin].count;
    });
  };
  if (header.even)
    countBy([](const Bins& b, Level x) { return intervalOfEven(x, b.levels, b.levelCount, b.perUnit); });
  else
    countBy([](const Bins& b, Level x) { return intervalOf(x, b.levels, b.levelCount); });
}

// A record made for one integer type serves the others too: its levels are int32_t, and addUp
// clamps them to the range of T. One for more channels also serves, its further channels being
// ignored.
template <class T, int channels>
Status histogram(const T* src, int step, RoiSize size, int32_t* const* bins, const HistogramSpec* spec, void* buffer) {
  if (Status s =
          firstError({pointers(src, bins, spec), require(std::is_same_v<T, float> || buffer, StatusNullPointer)}))
    return s;
  for (int c = 0; c < channels; ++c)
    if (!bins[c]) return StatusNullPointer;
  // Reads through spec, so the null checks have to return before this.
  const Header header = loadOne<Header>(spec);
  // A record for fewer channels, or with levels of the other kind, would be read beyond its levels.
  const bool fits = header.identifier == histogramIdentifier && header.numChannels >= channels &&
                    (header.dataType == DataType32f) == std::is_same_v<T, float>;
  // The step is in bytes. The product is formed in int64_t, where wide rows don't overflow, and
  // sizeof is cast to int to keep the comparison signed, so that a negative step fails it.
  if (Status s =
          firstError({sides(size), require(step >= int64_t(size.width) * channels * int(sizeof(T)), StatusStepError),
                      require(fits, StatusBadArgument)}))
    return s;
  count<T, channels>(src, step, size, bins, header, spec, buffer);
  return StatusOk;
}

}  // namespace
}  // namespace ozri

using namespace ozri;

// The record takes the header and 4 bytes for each level. The buffer depends on the type and the
// channels alone, not on the size of the image.
extern "C" Status ozriHistogramGetBufferSize(DataType dataType, RoiSize roiSize, const int32_t* levelCounts,
                                             int32_t numChannels, int32_t, int32_t* specSize, int32_t* bufferSize) {
  if (Status s = firstError({pointers(levelCounts, specSize, bufferSize), sides(roiSize), channelCount(numChannels)}))
    return s;
  BlockSize bytes;
  bytes.add(sizeof(Header));
  for (int c = 0; c < numChannels; ++c) {
    if (levelCounts[c] < 2) return StatusHistLevelsError;
    bytes.add(levelCounts[c], 4);
  }
  if (Status s = bytes.report(specSize)) return s;
  *bufferSize = 0;
  // Checked last: with an unknown type the size of the record has been reported already, and the
  // buffer's is 0.
  if (Status s = knownType(dataType)) return s;
  // One counter of 4 bytes for every value of each channel: 1024 bytes for one channel of 8 bits.
  // Floats are searched directly and need no buffer.
  if (dataType != DataType32f) *bufferSize = numChannels * (dataType == DataType8u ? 256 : 65536) * 4;
  return StatusOk;
}

// Levels must increase strictly; equal ones are refused. All checks come before write, so a
// failure leaves the record as it was.
extern "C" Status ozriHistogramInit(DataType dataType, const float* const* levels, const int32_t* levelCounts,
                                    int32_t numChannels, HistogramSpec* spec) {
  if (Status s = firstError({knownType(dataType), pointers(levels, levelCounts, spec), channelCount(numChannels)}))
    return s;
  for (int c = 0; c < numChannels; ++c) {
    if (!levels[c]) return StatusNullPointer;
    if (levelCounts[c] < 2) return StatusHistLevelsError;
    for (int i = 0; i + 1 < levelCounts[c]; ++i)
      if (levels[c][i] >= levels[c][i + 1]) return StatusRangeError;
  }
  // An integer reaches a level exactly when it reaches the level rounded up: with 2.5 stored as 3,
  // 2 stays below and 3 doesn't. Levels 2.2 and 2.8 both become 3, and the bin between them stays
  // empty.
  write(spec, dataType, false, levelCounts, numChannels,
        [=](int c, int i) { return dataType == DataType32f ? levels[c][i] : std::ceil(levels[c][i]); });
  return StatusOk;
}

// Unlike in ozriHistogramInit, integer levels aren't rounded up but cut towards 0 by saturated: 5
// levels from 0 to 10 become 0, 2, 5, 7 and 10.
extern "C" Status ozriHistogramUniformInit(DataType dataType, const float* lower, const float* upper,
                                           const int32_t* levelCounts, int32_t numChannels, HistogramSpec* spec) {
  if (Status s =
          firstError({knownType(dataType), pointers(lower, upper, levelCounts, spec), channelCount(numChannels)}))
    return s;
  for (int c = 0; c < numChannels; ++c) {
    if (levelCounts[c] < 2) return StatusHistLevelsError;
    if (lower[c] >= upper[c]) return StatusRangeError;
  }
  // intervalOfEven calculates with the distance between levels, so an infinite bound leaves the
  // record to intervalOf.
  const auto finite = [=](const float* bounds) {
    return std::all_of(bounds, bounds + numChannels, [](float x) { return std::isfinite(x); });
  };
  Status result = StatusOk;
  write(spec, dataType, finite(lower) && finite(upper), levelCounts, numChannels, [&](int c, int i) -> double {
    const int last = levelCounts[c] - 1;
    // Subtracts in double, since two finite floats such as -3e38 and 3e38 lie further apart than a
    // float can tell.
    const double distance = (double(upper[c]) - lower[c]) / last;
    // Integer levels closer than 1 coincide: 5 levels from 0 to 2 become 0, 0, 1, 1 and 2, and
    // bins 0 and 2 stay empty. This is only a warning; the record is still written in full.
    if (dataType != DataType32f && distance < 1) result = StatusWarnSizeAdjusted;
    // The last level is the bound itself, not a sum that may miss it.
    return i == 0 ? lower[c] : i == last ? upper[c] : lower[c] + i * distance;
  });
  return result;
}

// Gives the levels as the record holds them, so for integer images after rounding. Each array
// needs room for all levels of its channel, and all arrays are checked before the first is
// written.
extern "C" Status ozriHistogramGetLevels(const HistogramSpec* spec, float* const* levels) {
  if (Status s = pointers(spec, levels)) return s;
  const Header header = loadOne<Header>(spec);
  if (header.identifier != histogramIdentifier) return StatusBadArgument;
  for (int c = 0; c < header.numChannels; ++c)
    if (!levels[c]) return StatusNullPointer;
  for (int c = 0; c < header.numChannels; ++c)
    for (int i = 0; i < header.levelCount[c]; ++i) {
      const char* where = levelsOf(header, spec, c) + 4 * i;
      // A float holds integers exactly only up to 2^24; larger levels may come back rounded.
      levels[c][i] =
          header.dataType == DataType32f ? loadOne<float>(where) : static_cast<float>(loadOne<int32_t>(where));
    }
  return StatusOk;
}

#define HISTOGRAM(name, T, channels, Bins, bins)                                                                 \
  extern "C" Status name(const T* src, int32_t srcStep, RoiSize roiSize, Bins counts, const HistogramSpec* spec, \
                         void* buffer) {                                                                         \
    return histogram<T, channels>(src, srcStep, roiSize, bins, spec, buffer);                                    \
  }
// With one channel the caller gives the bins themselves, and the parameter's address serves as the
// array of one pointer that histogram expects.
HISTOGRAM(ozriHistogram_8u_C1R, uint8_t, 1, int32_t*, counts ? &counts : nullptr)
HISTOGRAM(ozriHistogram_8u_C3R, uint8_t, 3, int32_t* const*, counts)
HISTOGRAM(ozriHistogram_8u_C4R, uint8_t, 4, int32_t* const*, counts)
HISTOGRAM(ozriHistogram_16u_C1R, uint16_t, 1, int32_t*, counts ? &counts : nullptr)
HISTOGRAM(ozriHistogram_16u_C3R, uint16_t, 3, int32_t* const*, counts)
HISTOGRAM(ozriHistogram_16u_C4R, uint16_t, 4, int32_t* const*, counts)
HISTOGRAM(ozriHistogram_16s_C1R, int16_t, 1, int32_t*, counts ? &counts : nullptr)
HISTOGRAM(ozriHistogram_16s_C3R, int16_t, 3, int32_t* const*, counts)
HISTOGRAM(ozriHistogram_16s_C4R, int16_t, 4, int32_t* const*, counts)
HISTOGRAM(ozriHistogram_32f_C1R, float, 1, int32_t*, counts ? &counts : nullptr)
HISTOGRAM(ozriHistogram_32f_C3R, float, 3, int32_t* const*, counts)
HISTOGRAM(ozriHistogram_32f_C4R, float, 4, int32_t* const*, counts)
