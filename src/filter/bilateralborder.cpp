// The bilateral filter in a disc: pixels at most `radius` away, each weighted by its distance from the centre and by
// its colour's distance from the centre's.
#include <algorithm>
#include <cstring>

#include "border/neighbourhoods.h"
#include "core/area.h"
#include "core/checks.h"
#include "core/exports.h"
#include "core/fpstate.h"
#include "core/record.h"
#include "core/registers.h"
#include "core/sizes.h"
#include "filter/bilateral.h"
#include "filter/linear.h"
#include "ozri/bilateral.h"

namespace ozri {
namespace {

// ---- The pixels of a disc ----

// A pixel's place in the square around the disc.
struct Place {
  int row, column;
};

// All but the centre, four at a time that are equally far from it: take(a, b, c, d, i), whose weight is number i. Those
// with 0 <= y <= x stand for all, turned round and mirrored.
template <class Take> inline void foursOfDisc(int r, Take take) {
  int i = 0;
  for (int y = 0; y <= r; ++y)
    for (int x = std::max(y, 1); x * x + y * y <= r * r; ++x, ++i) {
      if (y == 0)
        take(Place{r, r - x}, Place{r, r + x}, Place{r - x, r}, Place{r + x, r}, i);
      else
        take(Place{r - y, r - x}, Place{r - y, r + x}, Place{r + y, r - x}, Place{r + y, r + x}, i);
      if (y != 0 && y != x) take(Place{r - x, r - y}, Place{r - x, r + y}, Place{r + x, r - y}, Place{r + x, r + y}, i);
    }
}

// Where they lie for the first result of a row, and what their distance weighs.
template <class T> struct Four {
  const T* at[4];
  float weight;
};

// They are found once for a whole row of results. Very large discs have no room on the stack, and find theirs anew for
// every few results.
template <class T, int channels> class Disc {
 public:
  Disc(const WindowRows<T>& window, int radius, const float* ofPlace)
      : window(window), radius(radius), ofPlace(ofPlace) {
    if (radius <= listed) find([this](const Four<T>& four) { fours[count++] = four; });
  }
  const T* centre() const { return at({radius, radius}); }

  // fill(eachFour, many) makes a row, where eachFour(take) goes through the disc. The only four of the smallest disc
  // stays in registers.
  template <class Fill> void withFours(Fill fill) const {
    if (radius == 1) return fill([this](auto take) { take(fours[0]); }, std::false_type());
    if (radius > listed) return fill([this](auto take) { find(take); }, std::true_type());
    const auto eachListed = [this, count = count](auto take) {
      for (int k = 0; k < count; ++k) take(fours[k]);
    };
    fill(eachListed, std::true_type());
  }

 private:
  static constexpr int listed = 32;

  const T* at(Place place) const { return window[place.row] + ptrdiff_t(place.column) * channels; }
  template <class Take> void find(Take take) const {
    foursOfDisc(radius, [&](Place a, Place b, Place c, Place d, int i) {
      take(Four<T>{{at(a), at(b), at(c), at(d)}, ofPlace[i]});
    });
  }

  const WindowRows<T>& window;
  const int radius;
  const float* const ofPlace;
  int count = 0;
  Four<T> fours[listed * listed];
};

// ---- Bytes of one channel ----

// The weight of each difference from the centre, and the difference times its weight.
struct DifferenceTable {
  float pair[511][2];
  explicit DifferenceTable(const float* weights) {
    for (int difference = -255; difference <= 255; ++difference) {
      const float weight = weights[std::abs(difference)];
      pair[255 + difference][0] = weight;
      pair[255 + difference][1] = weight * static_cast<float>(difference);
    }
  }
};

// Four bytes from one load.
struct FourBytes {
  uint32_t word;
  explicit FourBytes(const uint8_t* p) : word(loadOne<uint32_t>(p)) {}
  uint32_t operator[](int i) const { return word >> 8 * i & 255; }
};

// Four results at a time.
struct ByteDisc {
  const float (*zeroDifference)[2];
  const float* ofPlace;
  int radius;

  OZRI_FLATTEN void operator()(const WindowRows<uint8_t>& window, uint8_t* to, size_t n) const {
    const Disc<uint8_t, 1> disc(window, radius, ofPlace);
    disc.withFours([&](auto eachFour, auto many) {
      // Many loads would wait for each other. For a few pixels, taking bytes apart costs more.
      using Bytes = std::conditional_t<many, FourBytes, const uint8_t*>;
      inSteps<4>(n, [eachFour, centres = disc.centre(), zeroDifference = zeroDifference, to](size_t x) {
        const uint8_t* const centre = centres + x;
        Vec<float> sums[4] = {zero<float>(), zero<float>(), zero<float>(), zero<float>()};
        eachFour([&](const Four<uint8_t>& four) {
          const Bytes p(four.at[0] + x), q(four.at[1] + x), r(four.at[2] + x), s(four.at[3] + x);
          const auto weight = splat(four.weight);
          for (int i = 0; i < 4; ++i) {
            const auto* from = zeroDifference - centre[i];
            sums[i] = sums[i] + weight * (two(from[p[i]], from[q[i]]) + two(from[r[i]], from[s[i]]));
          }
        });
        // From two sums of weights and of differences for each pixel to one vector of each.
        auto added = [](Vec<float> a, Vec<float> b) {
          return Vec<float>{_mm_add_ps(_mm_movelh_ps(a.raw, b.raw), _mm_movehl_ps(b.raw, a.raw))};
        };
        const auto [weight, change] = splitComplex({added(sums[0], sums[1]), added(sums[2], sums[3])});
        const auto result = loadAs<float>(centre) + change / (weight + splat(1.f)) + splat(0.5f);
        const auto words = narrow<int16_t>({truncate(result), zero<int32_t>()});
        storeOne<uint32_t>(hn::GetLane(bits<uint32_t>(narrow<uint8_t>({words, words}))), to + x);
      });
    });
  }

 private:
  static Vec<float> two(const float* a, const float* b) {
    const __m128 low = _mm_castsi128_ps(_mm_loadl_epi64(reinterpret_cast<const __m128i*>(a)));
    return Vec<float>{_mm_loadh_pi(low, reinterpret_cast<const __m64*>(b))};
  }
};

}  // namespace
}  // namespace ozri

namespace ozri::wide {
namespace {

// ---- Numbers of one or three channels ----

// Weights so small that they change nothing are 0, and so are those of variances that make no sense: then the centre,
// which always weighs 1, stays alone.
template <class V> inline V weightOf(V exponent) {
  const auto counts = hn::And(exponent > splat(-25.f), exponent <= zero<float>());
  return hn::IfThenElseZero(counts, expOfNegative(exponent));
}

// weigh(distance) gives the weights of colours.
template <int channels, class Weigh> struct ColourDisc {
  using SomeColours = Colours<float, channels>;
  const float* ofPlace;
  int radius;
  Weigh weigh;

  template <class Work, class T> OZRI_FLATTEN void operator()(const WindowRows<Work>& window, T* to, size_t n) const {
    const Disc<Work, channels> disc(window, radius, ofPlace);
    disc.withFours([&](auto eachFour, auto) {
      inSteps<SomeColours::elements>(n, [eachFour, centres = disc.centre(), weigh = weigh, to](size_t x) {
        const auto centre = SomeColours::at(centres + x);
        SomeColours change;
        for (auto& sum : change.channel) sum = zero<float>();
        auto weights = splat(1.f);
        eachFour([&](const Four<Work>& four) {
          const auto weightOfPlace = splat(four.weight);
          for (const Work* neighbour : four.at) {
            const auto colour = SomeColours::at(neighbour + x);
            const auto weight = weigh(colour.distance(centre)) * weightOfPlace;
            weights = weights + weight;
            for (int i = 0; i < channels; ++i) {
              auto part = weight * (colour.channel[i] - centre.channel[i]);
              // What weighs nothing may be infinite.
              if constexpr (std::is_same_v<T, float>) part = hn::IfThenElseZero(weight > zero<float>(), part);
              change.channel[i] = change.channel[i] + part;
            }
          }
        });
        const auto share = splat(1.f) / weights;
        for (int i = 0; i < channels; ++i) change.channel[i] = centre.channel[i] + change.channel[i] * share;
        change.put(to + x, [](Vec<float> v) { return truncate(v + splat(0.5f)); });
      });
    });
  }
};

// ---- Specifications ----

// Fixed: the record lies 1 to 8 bytes behind the block's start, whose first byte says how many. The identifier and the
// sizes are fixed too. Behind it stand the weights of colours, then those of places.
struct Spec {
  uint32_t identifier;
  int32_t kind, distance, dataType, channels, radius;
  float valueVariance, spatialVariance;

  static constexpr uint32_t mark = 0x4B61738D;
  float* weights() { return reinterpret_cast<float*>(this + 1); }
  const float* weights() const { return reinterpret_cast<const float*>(this + 1); }
};

float weightAt(float exponent) { return hn::GetLane(weightOf(splat(exponent))); }

// Images of bytes have the weight of every difference that colours can have, others the factor of its square.
int numbersOfColour(DataType type, int channels) { return type == DataType8u ? 256 * channels : 1; }

// Fixed: from a radius of 3 on there is room for a weight for each pixel of the disc.
int64_t numbersOfDisc(int radius) {
  if (radius < 3) return radius == 1 ? 1 : 3;
  const int64_t r = std::min(radius, 30000);  // more than can be reported
  int64_t count = 0;
  for (int64_t y = 0, x = r; y <= r; ++y) {
    while (x * x + y * y > r * r) --x;
    count += (2 * x + 1) * (y == 0 ? 1 : 2);
  }
  return count;
}

Status specSize(int radius, DataType type, int channels, int32_t* size) {
  *size = 0;
  return BlockSize()
      .add(sizeof(Spec) + 8)
      .add(numbersOfColour(type, channels) + numbersOfDisc(radius), sizeof(float))
      .report(size, INT32_MAX);
}

// Fixed: four strips of results and one with its border, if the region is larger than a disc in both directions, or all
// of it with a border.
BlockSize bufferSize(int64_t width, int64_t height, int64_t radius, int pixelBytes) {
  if (std::min(width, height) <= 2 * radius)
    return BlockSize().add(area(width + 2 * radius, height + 2 * radius), pixelBytes).alignTo(32);
  BlockSize total;
  for (int64_t side : {width, width, height, height}) total.add(area(side, radius), pixelBytes).alignTo(32);
  return total.add(area(3 * radius, std::max(width, height) + 2 * radius), pixelBytes).alignTo(32);
}

Status checkKind(BilateralKind kind, RoiSize size, int radius, DataType type, int channels, NormType distance) {
  return firstError({sides(size), require(radius > 0, StatusMaskSizeError),
                     require(kind == BilateralGaussian && distance == NormL1, StatusNotSupported),
                     require(type == DataType8u || type == DataType32f, StatusDataTypeError),
                     require(channels == 1 || channels == 3, StatusChannelCountError)});
}

// ---- Images ----

template <class Layout, class T>
Status filter(const T* src, int srcStep, T* dst, int dstStep, RoiSize size, BorderType border, const T* value,
              const void* block, void* buffer) {
  constexpr int channels = Layout::channels;
  constexpr DataType type = std::is_same_v<T, float> ? DataType32f : DataType8u;
  if (Status s = firstError({pointers(src, dst, block, buffer), sides(size), borderWord(border)})) return s;
  const auto* spec =
      reinterpret_cast<const Spec*>(static_cast<const char*>(block) + *static_cast<const uint8_t*>(block));
  if (spec->identifier != Spec::mark || spec->kind != BilateralGaussian || spec->distance != NormL1 ||
      spec->dataType != type || spec->channels != channels)
    return StatusSpecMismatch;

  const QuietScope quiet;  // exponents of weights that don't count leave the range of integers
  const T black[channels] = {};
  const int radius = spec->radius, side = 2 * radius + 1;
  const Surroundings<T, Layout> image({src, srcStep}, size, reachOf({side, side}), border, value ? value : black);
  Workspace room(buffer, sureRoom(size, 2 * radius, [=](int64_t width, int64_t height) {
                   return bufferSize(width, height, radius, channels * sizeof(T));
                 }));
  room.spare = 40 << 10;  // a disc takes as much itself
  const float *ofColour = spec->weights(), *ofPlace = ofColour + numbersOfColour(type, channels);
  const Image to(dst, dstStep);
  const auto smooth = [&](auto weigh) {
    const ColourDisc<channels, decltype(weigh)> disc{ofPlace, radius, weigh};
    const Status s = eachWindow<float>(image, to, room, disc);
    if constexpr (type == DataType8u)
      if (s == StatusNoMemory) return eachWindow<T>(image, to, room, disc);
    return s;
  };
  if constexpr (type == DataType32f) {
    return smooth(
        [coefficient = splat(*ofColour)](Vec<float> distance) { return weightOf(coefficient * distance * distance); });
  } else if constexpr (channels == 3) {
    return smooth([ofColour](Vec<float> distance) { return lookUp(ofColour, 255 * channels, distance); });
  } else {
    const DifferenceTable table(ofColour);
    return eachWindow<uint8_t>(image, to, room, ByteDisc{table.pair + 255, ofPlace, radius});
  }
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri::wide;

extern "C" Status ozriFilterBilateralBorderGetBufferSize(BilateralKind kind, RoiSize roiSize, int32_t radius,
                                                         DataType dataType, int32_t numChannels, NormType distance,
                                                         int32_t* specSize, int32_t* bufferSize) {
  if (Status s = firstError(
          {pointers(specSize, bufferSize), checkKind(kind, roiSize, radius, dataType, numChannels, distance)}))
    return s;
  if (Status s = wide::specSize(radius, dataType, numChannels, specSize)) return s;
  *bufferSize = 0;
  return wide::bufferSize(roiSize.width, roiSize.height, radius, numChannels * elementSize(dataType))
      .report(bufferSize, INT32_MAX);
}
OZRI_LARGE_NAME(ozriFilterBilateralBorderGetBufferSize)

extern "C" Status ozriFilterBilateralBorderInit(BilateralKind kind, RoiSize roiSize, int32_t radius, DataType dataType,
                                                int32_t numChannels, NormType distance, float valueVariance,
                                                float spatialVariance, BilateralBorderSpec* spec) {
  if (Status s = firstError({pointers(spec), checkKind(kind, roiSize, radius, dataType, numChannels, distance)}))
    return s;
  int32_t size;
  if (Status s = specSize(radius, dataType, numChannels, &size)) return s;
  auto* block = reinterpret_cast<uint8_t*>(spec);
  *block = static_cast<uint8_t>(8 - reinterpret_cast<uintptr_t>(block) % 8);
  auto* record = reinterpret_cast<Spec*>(block + *block);
  *record = {Spec::mark, kind, distance, dataType, numChannels, radius, valueVariance, spatialVariance};

  const QuietScope quiet;  // variances may be 0
  const float ofColour = -1 / (record->valueVariance + record->valueVariance),
              ofPlace = -1 / (record->spatialVariance + record->spatialVariance);
  float* weights = record->weights();
  if (dataType == DataType8u)
    for (int d = 0; d < 256 * numChannels; ++d) weights[d] = weightAt(static_cast<float>(d * d) * ofColour);
  else
    *weights = ofColour;
  weights += numbersOfColour(dataType, numChannels);
  foursOfDisc(radius, [&](Place a, Place, Place, Place, int distance) {
    const int x = radius - a.column, y = radius - a.row;
    weights[distance] = weightAt(static_cast<float>(x * x + y * y) * ofPlace);
  });
  return StatusOk;
}
OZRI_LARGE_NAME(ozriFilterBilateralBorderInit)

#define BILATERAL(name, T, Layout)                                                                                     \
  extern "C" Status name(const T* src, int32_t srcStep, T* dst, int32_t dstStep, RoiSize roiSize,                      \
                         BorderType borderType, const T* borderValue, const BilateralBorderSpec* spec, void* buffer) { \
    return filter<Layout>(src, srcStep, dst, dstStep, roiSize, borderType, borderValue, spec, buffer);                 \
  }

BILATERAL(ozriFilterBilateralBorder_8u_C1R, uint8_t, C1)
BILATERAL(ozriFilterBilateralBorder_8u_C3R, uint8_t, C3)
BILATERAL(ozriFilterBilateralBorder_32f_C1R, float, C1)
BILATERAL(ozriFilterBilateralBorder_32f_C3R, float, C3)
OZRI_LARGE_NAME(ozriFilterBilateralBorder_8u_C1R)
OZRI_LARGE_NAME(ozriFilterBilateralBorder_8u_C3R)
