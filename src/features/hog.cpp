// Histograms of oriented gradients. Every pixel of the region votes for the two directions nearest to its gradient's.
// The votes are worked out once; each block of each window then adds them up, or is copied from an earlier window.
#include <algorithm>
#include <cmath>
#include <limits>

#include "border/neighbourhoods.h"
#include "convert/rows.h"
#include "core/checks.h"
#include "core/record.h"
#include "ozri/features.h"
#include "vmath/vmath.h"

namespace ozri {
namespace {

// ---- The specification: a header, and the weights of a block's pixels for its upper left cell ----

struct Header {
  uint32_t identifier;
  HogConfig config;
  int32_t cellsAcross, cellsDown;  // Fixed: they have their place, though both are always 2.
  int32_t blockLength, descriptorLength;

  // How many blocks a side holds.
  int blocks(int32_t side) const { return (side - config.blockSize) / config.blockStride + 1; }
  // Blocks lie in lines, rows or columns as the caller wants them: how many there are, and how many blocks each holds.
  int lines(RoiSize size) const { return blocks(config.columnMajorBlocks ? size.width : size.height); }
  int lineLength(RoiSize size) const { return blocks(config.columnMajorBlocks ? size.height : size.width); }
};
static_assert(sizeof(Header) == 14 * 4);
constexpr uint32_t hogIdentifier = 0x4B61738F;
constexpr int mostBins = 16, largestCell = 16, longestBlock = 4 * mostBins;

Status check(const HogConfig* given) {
  if (Status s = pointers(given)) return s;
  const HogConfig& c = *given;
  const bool supported = c.cellSize >= 2 && c.cellSize <= largestCell && c.blockSize == 2 * c.cellSize &&
                         c.blockStride > 0 && c.blockStride % c.cellSize == 0 && c.binCount >= 2 &&
                         c.binCount <= mostBins && c.sigma > 0 && c.clipThreshold > 0;
  if (!supported) return StatusNotSupported;
  const auto covered = [&](int32_t side) { return side >= c.blockSize && (side - c.blockSize) % c.blockStride == 0; };
  return require(covered(c.windowSize.width) && covered(c.windowSize.height), StatusSizeError);
}

// The weight of a pixel falls off linearly from the centre of the cell, and with a Gaussian from that of the block.
float weightOf(int row, int column, const HogConfig& c) {
  if (std::max(row, column) >= c.blockSize - c.cellSize / 2) return 0;
  const auto near = [&](int k) { return 1 - std::fabs((k + 0.5f) / c.cellSize - 0.5f); };
  const auto squared = [&](int k) { return (k - c.cellSize + 0.5f) * (k - c.cellSize + 0.5f); };
  const float scale = 1 / (c.sigma * c.sigma * 2);
  const float gaussian = static_cast<float>(expOf(-(squared(row) + squared(column)) * scale));
  return near(row) * near(column) * gaussian;
}

// ---- Votes ----

// What lies at and around the region, as floats.
template <class T, int channels> struct Source {
  Image<const T> image;
  RoiSize size;
  BorderType border;
  const T* value;

  static constexpr int32_t constant = INT32_MIN;
  int32_t inside(int32_t k, int32_t n, BorderType before, BorderType behind) const {
    if (k >= 0 && k < n) return k;
    if (border & (k < 0 ? before : behind)) return k;
    const int base = baseOf(border);
    return base == BorderReplicate ? Replicate::inside(k, n) : base == BorderMirror ? Mirror::inside(k, n) : constant;
  }

  // n pixels of a row from a column on. Both may lie one step outside.
  [[gnu::noinline]] void take(int32_t y, int32_t x, int n, float* to) const {
    const int32_t line = inside(y, size.height, BorderInMemoryTop, BorderInMemoryBottom);
    const auto one = [&](int32_t column, float* to) {
      const int32_t k = inside(column, size.width, BorderInMemoryLeft, BorderInMemoryRight);
      const T* from = k == constant || line == constant ? value : image.row(line) + ptrdiff_t(k) * channels;
      for (int c = 0; c < channels; ++c) to[c] = loadOne<T>(from + c);
    };
    if (line == constant) {
      for (int i = 0; i < n; ++i) one(x + i, to + i * channels);
      return;
    }
    const int first = x < 0 ? 1 : 0;
    const int end = x + n > size.width ? n - 1 : n;
    if (first) one(x, to);
    convertVector(image.row(line) + ptrdiff_t(x + first) * channels, to + first * channels,
                  static_cast<size_t>(end - first) * channels);
    if (end < n) one(x + end, to + end * channels);
  }
};

// Each pixel's votes, for direction number `bin` and for the next one. They take nine of the work buffer's twelve bytes
// a pixel.
struct Votes {
  Votes(void* buffer, RoiSize size)
      : width(size.width),
        pairs(static_cast<float*>(buffer)),
        bin(reinterpret_cast<uint8_t*>(pairs + 2 * pixels(size))),
        rest(bin + pixels(size)) {}
  static size_t pixels(RoiSize size) { return static_cast<size_t>(size.width) * size.height; }

  size_t width;
  float* pairs;
  uint8_t *bin, *rest;
};

}  // namespace
}  // namespace ozri

namespace ozri::wide {
namespace {

// The angle of a gradient by a quotient that is near the arctangent. Fixed: its form. A pixel whose gradient has no
// finite length has no vote.
void vote(const float* gx, const float* gy, int n, int binCount, float* pairs, int32_t* bin) {
  constexpr double pi = 3.14159265358979323846;
  const auto number = [](double value) { return splat(static_cast<float>(value)); };
  const auto scale = number(binCount / pi), none = zero<float>();
  const auto bins = splat(binCount);
  for (int i = 0; i < n; i += lanes<float>) {
    const auto x = load(gx + i), y = load(gy + i), xx = x * x, yy = y * y, length = xx + yy;
    const auto finite = length < splat(std::numeric_limits<float>::infinity()), steep = xx < yy;
    const auto quotient = x * y / (hn::Max(xx, yy) + number(0x1p-52) + number(0.28) * hn::Min(xx, yy));
    const auto flat = hn::IfThenElse(x < none, number(pi), hn::IfThenElse(y < none, number(2 * pi), none)) + quotient;
    const auto upright = hn::IfThenElse(y < none, number(1.5 * pi), number(0.5 * pi)) - quotient;
    const auto place = hn::IfThenElseZero(finite, hn::IfThenElse(steep, upright, flat)) * scale - number(0.5);
    // Rounded down; directions from pi on are those from 0 on again.
    const auto whole = truncate(place) + bits<int32_t>(hn::VecFromMask(place < none));
    const auto beyond = place - toFloat(whole), strength = hn::IfThenElseZero(finite, hn::Sqrt(length));
    const auto wrapped =
        whole + hn::IfThenElseZero(whole < zero<int32_t>(), bins) - hn::IfThenZeroElse(whole < bins, bins);
    hn::StoreInterleaved2((number(1) - beyond) * strength, strength * beyond, Tag<float>(), pairs + 2 * i);
    store(wrapped, bin + i);
  }
}

}  // namespace
}  // namespace ozri::wide

namespace ozri {
namespace {

template <class T, int channels> void voteAll(const Source<T, channels>& source, int binCount, const Votes& votes) {
  constexpr int part = 512;
  float gx[part * channels] = {}, gy[part * channels] = {};
  for (int y = 0; y < source.size.height; ++y)
    for (int x = 0; x < source.size.width; x += part) {
      const int n = std::min(part, source.size.width - x);
      float above[part * channels], row[(part + 2) * channels], below[part * channels];
      float pairs[2 * part];
      int32_t bin[part];
      source.take(y - 1, x, n, above);
      source.take(y, x - 1, n + 2, row);
      source.take(y + 1, x, n, below);
      for (int i = 0; i < n * channels; ++i) gx[i] = row[i + 2 * channels] - row[i], gy[i] = below[i] - above[i];
      if constexpr (channels > 1)  // the channel where the gradient is strongest
        for (int i = 0; i < n; ++i) {
          const auto strength = [&](int c) { return gx[c] * gx[c] + gy[c] * gy[c]; };
          int best = i * channels;
          for (int c = best + 1; c < (i + 1) * channels; ++c)
            if (strength(c) > strength(best)) best = c;
          gx[i] = gx[best], gy[i] = gy[best];
        }
      wide::vote(gx, gy, n, binCount, pairs, bin);
      const size_t at = y * votes.width + x;
      std::memcpy(votes.pairs + 2 * at, pairs, 2 * n * sizeof(float));
      convertVector(bin, votes.bin + at, n);
    }
}

// ---- Blocks ----

class Blocks {
 public:
  Blocks(const Header& header, const float* table, const Votes& votes) : header(header), votes(votes) {
    const int cell = header.config.cellSize, last = header.config.blockSize - 1;
    const auto at = [=](int row, int column) { return loadOne<float>(table + row * (last + 1) + column); };
    for (int k = 0; k < cell; ++k)
      for (int l = 0; l < cell; ++l) {
        const float four[] = {at(k, l), at(last - k, l), at(k, last - l), at(last - k, last - l)};
        weights[k * cell + l] = load(four);
      }
  }

  // The normalised histograms of the cells to the upper left, lower left, upper right and lower right. A block is known
  // by the number of its first pixel.
  [[gnu::noinline]] void compute(size_t pixel, float* block) const {
    const int cell = header.config.cellSize, last = header.config.blockSize - 1, bins = header.config.binCount;
    // Four pixels that mirror one another have the same weights but for the order of the cells, so each of the four has
    // histograms of its own. The last bin is the first again.
    Vec<float> sums[4][mostBins + 1];
    for (auto& quarter : sums) std::fill_n(quarter, bins + 1, zero<float>());
    for (int k = 0; k < cell; ++k) {
      const size_t upper = pixel + k * votes.width, lower = pixel + (last - k) * votes.width;
      const uint8_t *upperBins = votes.bin + upper, *lowerBins = votes.bin + lower;
      const float *upperPairs = votes.pairs + 2 * upper, *lowerPairs = votes.pairs + 2 * lower;
      for (int l = 0, r = last; l < cell; ++l, --r) {
        const Vec<float> weight = weights[k * cell + l];
        const auto add = [=](Vec<float>* bin, const float* votes) {
          const auto pair = bits<float>(splat(loadOne<double>(votes)));
          bin[0] = bin[0] + weight * hn::DupEven(pair);
          bin[1] = bin[1] + weight * hn::DupOdd(pair);
        };
        add(sums[0] + upperBins[l], upperPairs + 2 * l);
        add(sums[1] + lowerBins[l], lowerPairs + 2 * l);
        add(sums[2] + upperBins[r], upperPairs + 2 * r);
        add(sums[3] + lowerBins[r], lowerPairs + 2 * r);
      }
    }
    for (auto& quarter : sums) quarter[0] = quarter[0] + quarter[bins];
    for (int b = 0; b < bins; ++b) {
      const Vec<float> all =
          (sums[0][b] + hn::Shuffle2301(sums[1][b])) + (hn::Shuffle1032(sums[2][b]) + hn::Shuffle0123(sums[3][b]));
      float cells[4];
      store(all, cells);
      for (int c = 0; c < 4; ++c) block[c * bins + b] = cells[c];
    }
    normalise(block);
  }

 private:
  // To a length of 1, with no component far above the others.
  void normalise(float* block) const {
    const int n = header.blockLength;
    const auto factor = [=] {
      Vec<float> sum = zero<float>();
      for (int i = 0; i < n; i += 4) sum = sum + load(block + i) * load(block + i);
      return splat(1 / std::sqrt(hn::GetLane(hn::SumOfLanes(Tag<float>(), sum)) + 0x1p-23f));
    };
    const Vec<float> once = factor(), most = splat(header.config.clipThreshold);
    for (int i = 0; i < n; i += 4) store(hn::Min(load(block + i) * once, most), block + i);
    const Vec<float> again = factor();
    for (int i = 0; i < n; i += 4) store(load(block + i) * again, block + i);
  }

  const Header& header;
  const Votes& votes;
  Vec<float> weights[largestCell * largestCell];
};

// Writes the blocks of windows. Those that an earlier window has are copied from there: what the votes leave of the
// work buffer tells where each was written last.
//
// A map has a place for each block of the region, whole strides apart. Windows at other distances take turns with as
// many maps as there is room for: at least one, since strides are two pixels or more.
class Descriptors {
 public:
  Descriptors(const Header& header, const Blocks& blocks, RoiSize size, uint8_t* buffer)
      : header(header),
        blocks(blocks),
        width(size.width),
        lines(header.lines(size)),
        lineLength(header.lineLength(size)),
        maps(Votes::pixels(size) / 4 / (size_t(lines) * lineLength)),
        written(buffer),
        numbers(buffer + Votes::pixels(size) / 4 * sizeof(char*)) {
    std::memset(numbers, -1, maps * lines * lineLength * sizeof(uint32_t));
  }

  void write(Point window, char* to) {
    const HogConfig& config = header.config;
    const int stride = config.blockStride, n = header.lineLength(config.windowSize);
    const size_t bytes = header.blockLength * sizeof(float);
    const bool columns = config.columnMajorBlocks;
    const int across = columns ? window.x : window.y, along = columns ? window.y : window.x;
    const size_t map = (across % stride + along % stride) % maps;
    size_t place = (map * lines + across / stride) * lineLength + along / stride, pixel = window.y * width + window.x;
    const size_t toNext = columns ? stride * width : stride, toNextLine = columns ? stride : stride * width;
    // Blocks that lie together are copied at once.
    const char* from = nullptr;
    size_t length = 0;
    const auto copy = [&] {
      if (length > 0) std::memcpy(to - length, from, length);
    };
    for (int i = 0; i < header.lines(config.windowSize); ++i, place += lineLength, pixel += toNextLine)
      for (int k = 0; k < n; ++k, to += bytes) {
        const auto number = static_cast<uint32_t>(pixel + k * toNext);
        uint8_t* const last = written + (place + k) * sizeof(char*);
        uint8_t* const known = numbers + (place + k) * sizeof number;
        const char* const earlier = loadOne<uint32_t>(known) == number ? loadOne<const char*>(last) : nullptr;
        if (earlier != from + length) copy(), from = earlier, length = 0;
        if (earlier) {
          length += bytes;
        } else {
          float block[longestBlock];
          blocks.compute(pixel + k * toNext, block);
          std::memcpy(to, block, bytes);
          storeOne<uint32_t>(number, known);
        }
        storeOne<const char*>(to, last);
      }
    copy();
  }

 private:
  const Header& header;
  const Blocks& blocks;
  const size_t width;
  const int lines, lineLength;  // blocks of the region
  const size_t maps;
  uint8_t *const written, *const numbers;  // for each place where its block is, and which one: its first pixel's number
};

// One window after the other, but for those that leave the region.
void writeWindows(const Header& header, const float* weights, const Votes& votes, RoiSize size, const Point* locations,
                  int numLocations, float* dst) {
  const RoiSize window = header.config.windowSize;
  const Blocks blocks(header, weights, votes);
  Descriptors descriptors(header, blocks, size, votes.rest);
  char* to = reinterpret_cast<char*>(dst);
  for (int i = 0; i < numLocations; ++i) {
    const Point at = locations ? locations[i] : Point{0, 0};
    if (at.x < 0 || at.y < 0 || at.x > size.width - window.width || at.y > size.height - window.height) continue;
    descriptors.write(at, to);
    to += header.descriptorLength * sizeof(float);
  }
}

// ---- The functions ----

template <class T, int channels>
Status hog(const T* src, int srcStep, RoiSize size, const Point* locations, int numLocations, float* dst,
           const HogSpec* spec, BorderType border, const T* value, void* buffer) {
  if (Status s = pointers(spec, src, dst, buffer, value)) return s;
  const Header header = loadOne<Header>(spec);
  const HogConfig& config = header.config;
  const RoiSize window = config.windowSize;
  if (Status s = firstError({require(header.identifier == hogIdentifier, StatusSpecMismatch), steps(srcStep),
                             require(srcStep % int(sizeof(T)) == 0, StatusStepAlignError),
                             require(size.width >= window.width && size.height >= window.height, StatusSizeError),
                             require(numLocations > 0, StatusBadArgument),
                             require(locations || numLocations == 1, StatusNullPointer), borderWord(border)}))
    return s;
  const auto covered = [&](int side) { return config.blockSize + config.blockStride * (header.blocks(side) - 1); };
  size = {covered(size.width), covered(size.height)};

  const Votes votes(buffer, size);
  voteAll(Source<T, channels>{{src, srcStep}, size, border, value}, config.binCount, votes);
  writeWindows(header, inRecord<float>(spec, sizeof header), votes, size, locations, numLocations, dst);
  return StatusOk;
}

}  // namespace
}  // namespace ozri

using namespace ozri;

extern "C" Status ozriHOGGetSize(const HogConfig* config, int32_t* specSize) {
  if (Status s = firstError({pointers(specSize), check(config)})) return s;
  *specSize = 4 * config->blockSize * config->blockSize + 72;
  return StatusOk;
}

extern "C" Status ozriHOGInit(const HogConfig* config, HogSpec* spec) {
  if (Status s = firstError({pointers(config, spec), check(config)})) return s;
  Header header{hogIdentifier, *config, 2, 2, 4 * config->binCount, 0};
  header.descriptorLength = static_cast<int32_t>(int64_t(header.blocks(config->windowSize.width)) *
                                                 header.blocks(config->windowSize.height) * header.blockLength);
  char* weights = reinterpret_cast<char*>(spec) + sizeof header;
  for (int row = 0; row < config->blockSize; ++row)
    for (int column = 0; column < config->blockSize; ++column, weights += sizeof(float))
      storeOne<float>(weightOf(row, column, header.config), weights);
  storeOne<Header>(header, spec);
  return StatusOk;
}

extern "C" Status ozriHOGGetBufferSize(const HogSpec* spec, RoiSize roiSize, int32_t* bufferSize) {
  if (Status s = pointers(spec, bufferSize)) return s;
  const Header header = loadOne<Header>(spec);
  const RoiSize window = header.config.windowSize;
  if (Status s =
          firstError({require(header.identifier == hogIdentifier, StatusSpecMismatch),
                      require(roiSize.height >= window.height && roiSize.width >= window.width, StatusSizeError)}))
    return s;
  return BlockSize().add(std::min<int64_t>(int64_t(roiSize.width) * roiSize.height, INT32_MAX), 12).report(bufferSize);
}

extern "C" Status ozriHOGGetDescriptorSize(const HogSpec* spec, int32_t* descriptorSize) {
  if (Status s = pointers(spec, descriptorSize)) return s;
  const Header header = loadOne<Header>(spec);
  if (header.identifier != hogIdentifier) return StatusSpecMismatch;
  const RoiSize window = header.config.windowSize;
  return BlockSize()
      .add(std::min<int64_t>(int64_t(header.blocks(window.width)) * header.blocks(window.height), INT32_MAX),
           header.blockLength * int(sizeof(float)))
      .report(descriptorSize);
}

#define HOG(stem, T)                                                                                               \
  extern "C" Status stem##_C1R(const T* src, int32_t srcStep, RoiSize roiSize, const Point* locations,             \
                               int32_t numLocations, float* dst, const HogSpec* spec, BorderType borderType,       \
                               T borderValue, void* buffer) {                                                      \
    return hog<T, 1>(src, srcStep, roiSize, locations, numLocations, dst, spec, borderType, &borderValue, buffer); \
  }                                                                                                                \
  extern "C" Status stem##_C3R(const T* src, int32_t srcStep, RoiSize roiSize, const Point* locations,             \
                               int32_t numLocations, float* dst, const HogSpec* spec, BorderType borderType,       \
                               const T* borderValue, void* buffer) {                                               \
    return hog<T, 3>(src, srcStep, roiSize, locations, numLocations, dst, spec, borderType, borderValue, buffer);  \
  }
HOG(ozriHOG_8u32f, uint8_t)
HOG(ozriHOG_16u32f, uint16_t)
HOG(ozriHOG_16s32f, int16_t)
HOG(ozriHOG_32f, float)
