// Linear filters of volumes with a border.
//
// Planes get their border on the way into a ring, which holds as many of them as the kernel is deep.
#include "core/area.h"
#include "core/datatype.h"
#include "core/sizes.h"
#include "filter/linear.h"
#include "ozri/volumefilter.h"
#include "volume/border.h"
#include "volume/wholesums.h"

namespace ozri::wide {
namespace {

// ---- The specification. It begins where the caller's block does, at any address.

struct SpecHead {
  static constexpr uint32_t ofVolumes = 0x666C6F76;

  uint32_t identifier;  // ofVolumes
  DataType tapType;
  DataType dataType;  // what whole numbers were made for
  VolumeSize size;
  int32_t divisor;
};
constexpr int tapsBegin = 52;  // Fixed: callers see it in the size

const char* tapsOf(const VolumeFilterSpec* spec) { return reinterpret_cast<const char*>(spec) + tapsBegin; }

constexpr int64_t count(VolumeSize size) { return area(area(size.width, size.height), size.depth); }

constexpr bool isInteger(DataType type) { return type == DataType8u || type == DataType16u || type == DataType16s; }
// Whether there are filters for such volumes and taps.
constexpr Status known(DataType type, DataType tapType) {
  const bool fits = tapType == DataType64f ? type == DataType64f : isInteger(type) || type == DataType32f;
  return require(fits && (tapType == DataType16s || tapType == DataType32f || tapType == DataType64f),
                 StatusDataTypeError);
}
constexpr Status one(int channels) { return require(channels == 1, StatusChannelError); }

// How far a window goes before its element, and how far behind it. Fixed: an even side reaches further before it.
constexpr int before(int side) { return side / 2; }
constexpr int behind(int side) { return (side - 1) / 2; }

// Fixed: callers may keep the size. It holds the whole volume with its border, or strips along the sides.
int64_t bufferBytes(VolumeSize kernel, VolumeSize size, DataType type) {
  const int64_t width = int64_t(size.width) + kernel.width - 1, height = int64_t(size.height) + kernel.height - 1;
  const auto strip = [](int64_t side) { return side - 1 + (side == 2 ? 2 : side / 2); };
  const int64_t elements = std::max({area(area(width, height), int64_t(size.depth) + kernel.depth - 1),
                                     area(area(size.depth, width), strip(kernel.height)),
                                     area(area(size.depth, height), strip(kernel.width))});
  return roundUp<64>(elements * elementSize(type)) + 32;
}

template <class Tap>
Status write(const Tap* taps, VolumeSize size, int32_t divisor, DataType dataType, int32_t channels,
             VolumeFilterSpec* spec) {
  constexpr DataType tapType = dataTypeOf<Tap>;
  if (Status s = firstError({pointers(taps, spec), sides(size), known(dataType, tapType),
                             require(tapType != DataType16s || isInteger(dataType), StatusDataTypeError), one(channels),
                             require(divisor != 0, StatusDivisorZero)}))
    return s;
  char* const block = reinterpret_cast<char*>(spec);
  storeOne<SpecHead>({SpecHead::ofVolumes, tapType, dataType, size, divisor}, block);
  std::memcpy(block + tapsBegin, taps, static_cast<size_t>(count(size)) * sizeof(Tap));
  return StatusOk;
}

// ---- Sums of floats. Fixed: the order in which each result is added up, which shows in its last bits. Vectors hold
// results side by side, so their width doesn't matter.

template <class Number> Sixteen<Number> none() {
  Sixteen<Number> sums;
  for (auto& part : sums.part) part = zero<Number>();
  return sums;
}
template <class Number> void add(Sixteen<Number>& sums, const Sixteen<Number>& more) {
  for (size_t i = 0; i < sums.vectors; ++i) sums.part[i] = sums.part[i] + more.part[i];
}

template <class T, class Number> Sixteen<T> stored(const Sixteen<Number>& sums) {
  if constexpr (std::is_floating_point_v<T>)
    return sums;
  else
    return Rounded<T, ToEven>{0, 0}(sums);  // NaN becomes 0
}

// Elements times a tap, in the type of taps.
template <class Tap, class T>
[[gnu::always_inline]] inline Sixteen<Tap> times(const char* taps, size_t tap, const Sixteen<T>& elements) {
  return eachPart(numbers<Tap>(elements),
                  [by = splat(loadOne<Tap>(taps + tap * sizeof(Tap)))](auto x) { return x * by; });
}

// For 8u and 32f: one product after the other. Lines of eight taps or more have eight sums for most of them.
template <class T> struct FloatSums {
  const char* taps;

  template <class Window, class Elements> Sixteen<T> operator()(const Window& window, Elements elements) const {
    auto sums = none<float>();
    window.eachLine([&, taps = taps, width = window.width()](const T* line, size_t tap) {
      const auto product = [&](int i) { return times<float>(taps, tap + i, elements(line + i)); };
      int i = 0;
      // They begin with every fourth tap of the kernel, number 3 the first.
      if (const int first = (3 - tap) % 4; first + 8 <= width) {
        for (; i < first; ++i) add(sums, product(i));
        const int end = first + (width - first) / 8 * 8;
        // Four results at a time, so that their sums stay in registers.
        const auto addEights = [&](auto v) {
          Vec<float> sum[8] = {sums.part[v],  zero<float>(), zero<float>(), zero<float>(),
                               zero<float>(), zero<float>(), zero<float>(), zero<float>()};
          for (int i = first; i < end; i += 8)
            for (int lane = 0; lane < 8; ++lane) sum[lane] = sum[lane] + product(i + lane).part[v];
          const auto both = [&](int lane) { return sum[lane] + sum[lane + 4]; };
          sums.part[v] = (both(0) + both(2)) + (both(1) + both(3));
        };
        const auto forEach = [&]<size_t... v>(std::index_sequence<v...>) {
          (addEights(std::integral_constant<size_t, v>()), ...);
        };
        forEach(std::make_index_sequence<sums.vectors>());
        i = end;
      }
      for (; i < width; ++i) add(sums, product(i));
    });
    return stored<T>(sums);
  }
};

// The same for 32f where no line has so many. Two lines of results come at a time.
struct LinesInTwos {
  static constexpr int64_t most = 512;
  Vec<float> taps[most];

  static bool serve(VolumeSize kernel, VolumeSize size) {
    return kernel.width <= 8 && kernel.height > 1 && count(kernel) <= most && size.height > 1 &&
           size_t(size.width) >= leastSumsOfTwoRows<float>;
  }
  LinesInTwos(const char* from, VolumeSize kernel) {
    for (int64_t i = 0; i < count(kernel); ++i) taps[i] = splat(loadOne<float>(from + i * sizeof(float)));
  }
};
template <class Volume>
void fillPlane(const Window<Volume>& first, Image<float> dst, RoiSize size, const LinesInTwos& sums) {
  inSteps<2>(size.height, [&](int y) {
    const auto plane = [&, y](int z) {
      const auto all = first.volume[first.z + z];
      return Image<const float>(all.row(first.y + y) + first.x, all.step);
    };
    sumUpTwoRows<1>(size_t(size.width), plane, first.size.depth, sums.taps, {first.size.width, first.size.height},
                    dst.row(y), dst.row(y + 1));
  });
}

// For 16u, 16s and 64f: products are added up as doubles, in each line every second one apart from the others.
template <class T, class Tap> struct DoubleSums {
  const char* taps;

  template <class Window, class Elements> Sixteen<T> operator()(const Window& window, Elements elements) const {
    auto sums = none<double>();
    window.eachLine([&, taps = taps, width = window.width()](const T* line, size_t tap) {
      const auto product = [&](int i) { return numbers<double>(times<Tap>(taps, tap + i, elements(line + i))); };
      const int pairs = width / 2 * 2;
      for (int i = 0; i < pairs; i += 2) add(sums, product(i));
      auto seconds = none<double>();
      for (int i = 1; i < pairs; i += 2) add(seconds, product(i));
      add(sums, seconds);
      if (pairs < width) add(sums, product(pairs));
    });
    return stored<T>(sums);
  }
};

// ---- Volumes

// Planes that take turns in the buffer, counted from the one that came first. Or all planes of a volume.
template <class T> struct Ring {
  Block<const T> planes;
  int count = std::numeric_limits<int>::max(), first = 0;

  Image<const T> operator[](ptrdiff_t z) const {
    z += first;
    return planes[z < count ? z : z - count];
  }
};

template <class T> struct Filter {
  Block<const T> src;
  Block<T> dst;
  VolumeSize size;
  BorderType border;
  const T* value;
  VolumeSize kernel;
  T* buffer;

  template <class Sum> void operator()(const Sum& sum) const {
    const RoiSize plane = inPlane(size), whole{size.width + kernel.width - 1, size.height + kernel.height - 1};
    const int left = before(kernel.width), top = before(kernel.height), front = before(kernel.depth);
    const bool inMemory =
        border == BorderInMemoryVolume || (kernel.width == 1 && kernel.height == 1 && kernel.depth == 1);
    if (inMemory && size.width >= 16) {  // the ring's lines lie back to back, which short rows like
      const Ring<T> all{src};
      for (int z = 0; z < size.depth; ++z)
        fillPlane(Window<Ring<T>>{all, kernel, -left, -top, z - front}, dst[z], plane, sum);
      return;
    }
    const ptrdiff_t lineStep = whole.width * ptrdiff_t(sizeof(T));
    const Block<T> room{buffer, lineStep, whole.height * lineStep};
    Ring<T> ring{{buffer, room.lineStep, room.planeStep}, kernel.depth};
    for (int z = -front, back = behind(kernel.depth); z < size.depth + back; ++z) {
      const Image<T> next = room[ring.first];
      if (inMemory)
        copyWithBorder(BorderReplicate, value, Image(src[z].row(-top) - left, src.lineStep), next,
                       {whole, whole, 0, 0});
      else
        copyPlane(border, value, src, size.depth, z, next, {plane, whole, top, left});
      ring.first = ring.first + 1 == ring.count ? 0 : ring.first + 1;
      if (z >= back) fillPlane(Window<Ring<T>>{ring, kernel, 0, 0, 0}, dst[z - back], plane, sum);
    }
  }
};

template <class T> void filterWhole(const Filter<T>& filter, const char* taps, int32_t divisor) {
  const auto* const first = reinterpret_cast<const int16_t*>(taps);
  SumsOf<T> sums;
  for (int64_t i = 0; i < count(filter.kernel); ++i) sums.add(loadOne<int16_t>(first + i));
  // Fixed: bytes are multiplied by the reciprocal, which shows in halfway cases, and those only even divisors have.
  const Scale scale = sizeof(T) == 1 && divisor % 2 == 0 && !isPowerOfTwo(divisor)
                          ? Scale{1. / divisor, false, false}
                          : Scale::over(divisor, sums.largest());
  if (sums.fit32Bits())
    filter(WordSums<T>(first, sums.taps, scale));
  else
    filter(LargeSums<T, int16_t>{first, scale});
}

template <class T>
Status filterBorder(Block<const T> src, Block<T> dst, VolumeSize size, BorderType border, const T* value,
                    const VolumeFilterSpec* spec, void* buffer) {
  if (Status s =
          firstError({pointers(src.first, dst.first, spec, buffer),
                      steps(src.planeStep, src.lineStep, dst.planeStep, dst.lineStep), sides(size),
                      require(border == BorderReplicate || border == BorderConstant || border == BorderInMemoryVolume,
                              StatusBorderError),
                      require(border != BorderConstant || value, StatusNullPointer)}))
    return s;
  const SpecHead head = loadOne<SpecHead>(spec);
  if (head.identifier != SpecHead::ofVolumes) return StatusSpecMismatch;
  const char* const taps = tapsOf(spec);
  const Filter<T> filter{src, dst, size, border, value, head.size, static_cast<T*>(buffer)};
  if constexpr (std::is_floating_point_v<T>) {
    if (head.tapType != dataTypeOf<T>) return StatusSpecMismatch;
    if constexpr (sizeof(T) == 8)
      filter(DoubleSums<T, double>{taps});
    else if (LinesInTwos::serve(head.size, size))
      filter(LinesInTwos(taps, head.size));
    else
      filter(FloatSums<T>{taps});
  } else {
    const bool isWhole = head.tapType == DataType16s && head.dataType == dataTypeOf<T>;
    if (!isWhole && head.tapType != DataType32f) return StatusSpecMismatch;
    const NearestScope scope;
    const QuietScope quiet;  // sums may leave the range of integers
    if (isWhole)
      filterWhole(filter, taps, head.divisor);
    else if constexpr (sizeof(T) == 1)
      filter(FloatSums<T>{taps});
    else
      filter(DoubleSums<T, float>{taps});
  }
  return StatusOk;
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri::wide;

extern "C" Status ozrrFilterBorderGetSize_L(VolumeSize kernelSize, VolumeSize dstSize, DataType dataType,
                                            DataType kernelType, int32_t numChannels, int32_t* specSize,
                                            int32_t* bufferSize) {
  if (Status s = firstError({pointers(specSize, bufferSize), sides(kernelSize), sides(dstSize),
                             known(dataType, kernelType), one(numChannels)}))
    return s;
  const int64_t spec = tapsBegin + count(kernelSize) * elementSize(kernelType);
  const int64_t buffer = bufferBytes(kernelSize, dstSize, dataType);
  if (std::max(spec, buffer) > 0x7FFFFFFE) return StatusSizeOverflow;
  *specSize = static_cast<int32_t>(spec);
  *bufferSize = static_cast<int32_t>(buffer);
  return StatusOk;
}

extern "C" Status ozrrFilterBorderInit_16s_L(const int16_t* kernel, VolumeSize kernelSize, int32_t divisor,
                                             DataType dataType, int32_t numChannels, VolumeFilterSpec* spec) {
  return write(kernel, kernelSize, divisor, dataType, numChannels, spec);
}
extern "C" Status ozrrFilterBorderInit_32f_L(const float* kernel, VolumeSize kernelSize, DataType dataType,
                                             int32_t numChannels, VolumeFilterSpec* spec) {
  return write(kernel, kernelSize, 1, dataType, numChannels, spec);
}
extern "C" Status ozrrFilterBorderInit_64f_L(const double* kernel, VolumeSize kernelSize, DataType dataType,
                                             int32_t numChannels, VolumeFilterSpec* spec) {
  return write(kernel, kernelSize, 1, dataType, numChannels, spec);
}

#define OZRI_FILTER(stem, T)                                                                                         \
  extern "C" Status stem##V_L(const T* src, int32_t srcPlaneStep, int32_t srcLineStep, T* dst, int32_t dstPlaneStep, \
                              int32_t dstLineStep, VolumeSize size, BorderType border, const T* value,               \
                              const VolumeFilterSpec* spec, void* buffer) {                                          \
    return filterBorder(Block<const T>{src, srcLineStep, srcPlaneStep}, Block<T>{dst, dstLineStep, dstPlaneStep},    \
                        size, border, value, spec, buffer);                                                          \
  }
OZRI_FILTER(ozrrFilterBorder_8u_C1, uint8_t)
OZRI_FILTER(ozrrFilterBorder_16u_C1, uint16_t)
OZRI_FILTER(ozrrFilterBorder_16s_C1, int16_t)
OZRI_FILTER(ozrrFilterBorder_32f_C1, float)
OZRI_FILTER(ozrrFilterBorder_64f_C1, double)
