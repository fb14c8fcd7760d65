// Medians that find the pixels around their region in memory, and those of three images.
#include <algorithm>
#include <array>
#include <limits>

#include "border/neighbourhoods.h"
#include "core/area.h"
#include "core/checks.h"
#include "core/record.h"
#include "filter/colourmedian.h"
#include "filter/floatmedian.h"
#include "filter/halvingmedian.h"
#include "filter/linear.h"
#include "filter/manymedian.h"
#include "filter/masks.h"
#include "filter/medians.h"
#include "ozri/median.h"
#include "pointwise/rows.h"

namespace ozri::wide {
namespace {

// Runs median filters whose windows read past the region's edges straight from memory, so the
// caller must own the pixels that the mask reaches there. The source is wrapped in Surroundings,
// and eachWindow() hands a kernel the rows under its windows. Small squares, crosses and weighted
// centres come through filter(). Masks of any odd sides go through median(), which tries a network
// first, then floatMedians() with a kernel that knows about NaN and signed zeros, and at last one
// window at a time. The exported functions only bind types and layouts or check arguments, and the
// median of three images needs no windows.
template <class Layout, class T, class Kernel>
Status filter(const T* src, int srcStep, T* dst, int dstStep, RoiSize size, Reach reach, Kernel kernel) {
  const Surroundings<T, Layout> image({src, srcStep}, size, reach, BorderInMemory, nullptr);
  return eachWindow<T>(image, Image(dst, dstStep), Workspace(), kernel);
}

// ---- Crosses and colours ----

template <template <int side> class Median, class Layout, class T>
Status medianInSquare(const T* src, int srcStep, T* dst, int dstStep, RoiSize size, MaskSize mask) {
  if (Status s = firstError({pointers(src, dst), sides(size), steps(srcStep, dstStep), checkMask(mask)})) return s;
  if (mask == Mask3x3)
    return filter<Layout>(src, srcStep, dst, dstStep, size, reachOf({3, 3}), Median<3>{Layout::channels});
  // Whatever else checkMask() lets pass runs as 5x5, so a further mask size needs a branch of its
  // own here. The kernel gets the channel count as the distance between neighbours of one channel.
  return filter<Layout>(src, srcStep, dst, dstStep, size, reachOf({5, 5}), Median<5>{Layout::channels});
}

// ---- Floats under any mask ----

// Fixed: NaNs keep their places in the window, and the others sort around them, -0 before 0.
class MedianAroundNaN : public HalvingMedian {
 public:
  using HalvingMedian::HalvingMedian;

  OZRI_FLATTEN void operator()(const MovedRows<float>& rows, float* to, size_t n) const {
    for (size_t next = 0; next < n; next += atOnce) {
      // The last block steps back to end at n and computes some results twice: with n = 20 and 16
      // at once, x is 0 and then 4. With n below atOnce the subtraction would wrap around, which
      // is why median() sets image.least.
      const size_t x = std::min(next, n - atOnce);
      const std::array wanted{fromMedian(rows, x), fromMedian(rows, x + step)};
      const auto found = medians(rows, x, wanted);
      for (int i : {0, 1}) putSigned(found[i], wanted[i], rows, x + i * step, to);
    }
  }

  // Behind the centre NaNs count as high. Those that lie there for some windows only count as low at first: then the
  // median is one of the next larger elements.
  static Vec<float> withoutNaN(Vec<float> v, bool below) {
    return hn::IfThenElse(hn::IsNaN(v), splat(below ? infinity : -infinity), v);
  }
  // Corrects medians at `to` that were found with NaNs replaced. Counts run negative here, since a
  // true comparison is a lane of all ones, that is -1; so `wanted > above` means that more
  // elements lie above than wanted.
  bool settled(const MovedRows<float>& rows, float* to) const {
    for (size_t x = 0; x < atOnce; x += step) {
      const Numbers wanted = fromMedian(rows, x);
      Floats median = load(to + x);
      // Only lanes with NaNs behind the centre differ from half(), so without such NaNs the loop
      // is skipped and just the sign of zeros is left to do.
      auto open = wanted > half();
      for (int steps = 0; !hn::AllFalse(Tag<int32_t>(), open); ++steps) {
        // After four moves with a lane still open it gives up. Vectors before x have been written
        // by then, this one has not.
        if (steps == 4) return false;
        Numbers above = zero<int32_t>();
        Floats next = splat(infinity);
        // One pass counts the elements above the median and finds the least of them. NaNs compare
        // false, so they are neither counted nor chosen.
        fromElement(0, rows, x, [&](const float* p) {
          const auto isAbove = load(p) > median;
          above = above + counted(isAbove);
          next = smaller(hn::IfThenElse(isAbove, load(p), splat(infinity)), next);
        });
        // Lanes with few enough elements above keep their median, the others move to the next
        // larger value. Ties are passed in one move, because only strictly larger elements count.
        median = hn::IfVecThenElse(bits<float>(counted(above > wanted)), median, next);
        // This uses the count from before the move: if it was just the wanted one, a single move
        // was enough, and the lane closes without another pass.
        open = wanted > above;
      }
      putSigned(median, wanted, rows, x, to);
    }
    return true;
  }

 private:
  // NaNs behind the centre are some of the larger half.
  Numbers fromMedian(const MovedRows<float>& rows, size_t x) const {
    // Starts from the negative count of the larger half and takes a NaN away by subtracting -1.
    // For 7x7 the larger half is 25, so two NaNs behind the centre turn -25 into -23.
    Numbers wanted = half();
    fromElement(mask.width * mask.height / 2 + 1, rows, x,
                [&](const float* p) { wanted = wanted - counted(hn::IsNaN(load(p))); });
    return wanted;
  }

  // Comparisons take -0 and 0 as equal, so a median of zero may carry the wrong sign. Counting the
  // elements from +0 upwards decides: if they are too few to reach down to the median's place, it
  // is -0.
  void putSigned(Floats median, Numbers wanted, const MovedRows<float>& rows, size_t x, float* to) const {
    const auto isZero = median == zero<float>();
    if (!hn::AllFalse(Tag<float>(), isZero)) {
      Numbers positive = zero<int32_t>();
      fromElement(0, rows, x, [&](const float* p) {
        positive = positive + counted(hn::AndNot(isMinusZero<float>(load(p)), load(p) >= zero<float>()));
      });
      const auto tooFew = bits<float>(counted(positive > wanted));
      median = hn::IfThenElse(isZero, hn::And(tooFew, splat(-0.0f)), median);
    }
    put(median, rows, x, to);
  }
};

// Numbers in the order of their bits, -0 before 0 and NaNs at the ends. They may lie at any address.
template <class T> struct __attribute__((packed)) OrderedBits {
  using Bits = hwy::MakeSigned<T>;
  // Packed, because these lie in the caller's buffer, which comes as a void pointer with no
  // promise about alignment.
  Bits bits;

  explicit OrderedBits(T value) : bits(flipped(loadOne<Bits>(&value))) {}
  T value() const {
    const Bits word = flipped(bits);
    return loadOne<T>(&word);
  }
  bool operator<(const OrderedBits& other) const { return bits < other.bits; }

 private:
  // Floats store sign and magnitude, so among negative ones larger bits mean smaller values.
  // Flipping all but the sign bit reverses them: -0 becomes -1, right before 0. As the sign stays,
  // the same step also undoes itself.
  static Bits flipped(Bits word) { return word < 0 ? word ^ std::numeric_limits<Bits>::max() : word; }
};

// The median of a single window, whose elements are sorted at `keys`.
//
// Fixed: floats sort around NaN as above, doubles don't.
template <class T> T medianOf(const auto& rows, size_t x, RoiSize mask, int distance, OrderedBits<T>* keys) {
  // `keys` needs room for width times height elements, and its former content is lost. x counts
  // single values, not pixels, with neighbours of one channel `distance` apart.
  const int64_t centre = int64_t{mask.width} * mask.height / 2;
  int64_t place = 0;
  OrderedBits<T>*end = keys, *median = keys + centre;
  for (int y = 0; y < mask.height; ++y)
    for (int i = 0; i < mask.width; ++i, ++place) {
      const T value = loadOne<T>(rows[y] + x + i * distance);
      if (sizeof(T) == 8 || value == value) {
        *end++ = OrderedBits<T>(value);
      } else {
        // A NaN at the centre is the result itself. Each one before the centre moves the median's
        // place down: in 3x3, NaNs at places 1 and 2 leave seven elements with the median at index
        // 2, while NaNs at 1 and 7 leave it at index 3.
        if (place == centre) return value;
        if (place < centre) --median;
      }
    }
  // The centre is no NaN here, so at least one element is left and `median` lies before `end`. A
  // full sort isn't needed, only the element at this place.
  std::nth_element(keys, median, end);
  return median->value();
}

// Sorts NaNs by their bits like other numbers, unlike the kernel for floats. All windows share
// `keys`, so one such kernel must not run on two threads at once.
struct MedianOfDoubles {
  RoiSize mask;
  int distance;
  OrderedBits<double>* keys;  // room for a window

  void operator()(const MovedRows<double>& rows, double* to, size_t n) const {
    for (size_t x = 0; x < n; ++x) storeOne<double>(medianOf(rows, x, mask, distance, keys), to + x);
  }

  // In doubt are infinite results, which may stand for NaN, and 0.
  static constexpr size_t atOnce = 2 * lanes<double>;
  // A NaN becomes the infinity of its own sign, since by its bits it sorts at that end. This
  // merges NaNs with true infinities, which settled() has to tell apart.
  static Vec<double> withoutNaN(Vec<double> v, bool) {
    return hn::IfThenElse(hn::IsNaN(v), hn::CopySign(splat(std::numeric_limits<double>::infinity()), v), v);
  }
  // Results that are neither zero nor infinite stand as they are. Otherwise the elements under all
  // these windows are searched for rare ones, and only if there are none does the block count as
  // settled.
  bool settled(const MovedRows<double>& rows, const double* to) const {
    auto open = zero<double>() != zero<double>();
    for (size_t x = 0; x < atOnce; x += lanes<double>)
      open = hn::Or(open, hn::Or(load(to + x) == zero<double>(), hn::IsInf(load(to + x))));
    // The windows of atOnce results overlap, so together they span atOnce + (width - 1) * distance
    // elements of a row: 10 for four results, seven columns and one channel.
    return hn::AllFalse(Tag<double>(), open) ||
           !holds(rows, mask.height, atOnce + (mask.width - 1) * distance, isRare<double>);
  }
};

template <class Layout, class T>
Status median(const T* src, int srcStep, T* dst, int dstStep, RoiSize size, RoiSize mask, Point anchor, void* buffer) {
  // Fixed: doubles always ask for a buffer, which holds the elements of one window, floats only where there is no
  // network. And only floats ask for steps that hold what windows see.
  constexpr bool floats = std::is_same_v<T, float>;
  // Bytes of a source row as the windows see it: 10 pixels under a mask 7 wide, with three
  // channels of floats, make 16 * 3 * 4 = 192. Computed in 64 bits, lest large sizes overflow
  // before they are checked.
  const int64_t row = (int64_t{size.width} + mask.width - 1) * Layout::channels * static_cast<int>(sizeof(T));
  if (Status s =
          firstError({pointers(src, dst), floats ? StatusOk : pointers(buffer), sides(size), steps(srcStep, dstStep),
                      oddSides(mask), anchorIn(mask, anchor), require(!floats || srcStep >= row, StatusStepError)}))
    return s;
  // The reach to the left, top, right and bottom of a pixel. A mask 7 wide with its anchor at 2
  // reaches 2 pixels back and 4 ahead.
  Surroundings<T, Layout> image({src, srcStep}, size,
                                {anchor.x, anchor.y, mask.width - 1 - anchor.x, mask.height - 1 - anchor.y},
                                BorderInMemory, nullptr);
  const Image<T> to(dst, dstStep);
  // Holds `image` by reference, so that image.least, set only after the networks had their turn,
  // counts for the later calls.
  const auto filter = [&](const auto& kernel, const Room& room = Workspace()) {
    return eachWindow<T>(image, to, room, kernel);
  };
  constexpr int apart = Layout::channels;
  if (hasNetwork(mask)) return withNetwork<T, apart>(mask, filter);
  // Only floats can get here without a buffer, as doubles were checked above. Small masks have
  // returned by now and need none.
  if (!buffer) return StatusNullPointer;
  // All that follow are content with two vectors of results. Where an image has fewer, its rows are copied, for which
  // there may be too little room.
  image.least = (2 * lanes<T> - 1) / apart + 1;
  const int64_t elements = int64_t{mask.width} * mask.height;
  auto* const keys = static_cast<OrderedBits<T>*>(buffer);
  // The workspace begins behind the keys, so both can be in use together. For doubles, 8 bytes of
  // keys and 128 of workspace make the 136 per element that the 64f size function asks for; floats
  // have room for the keys alone.
  Workspace room(keys + elements, static_cast<size_t>(floats ? 0 : 128 * elements));
  room.spare = stackForMedians(mask);
  const Status s = [&] {
    if constexpr (floats)
      return floatMedians<T>(MedianAroundNaN(mask, apart), size.height, room, filter);
    else
      return floatMedians<T>(MedianOfDoubles{mask, apart, keys}, size.height, room, filter);
  }();
  // Success and other errors end here. Only for lack of memory does the slow loop below compute
  // the whole image again, from its first row.
  if (s != StatusNoMemory) return s;
  // Kernels read on behind narrow images, whose rows would have to be copied for them. The buffer has room for one
  // window.
  for (int y = 0; y < size.height; ++y) {
    // Starts at the first element under the window of the row's first result: with the anchor at
    // (3, 3) and three channels, row 0 begins three rows up and nine values to the left.
    const RowsFrom<T> rows{{image.src.row(y - anchor.y) - anchor.x * apart, srcStep}};
    for (int x = 0; x < size.width * apart; ++x) storeOne<T>(medianOf(rows, x, mask, apart, keys), to.row(y) + x);
  }
  return StatusOk;
}

// The region and the channel count are checked but don't change the size, because the buffer
// serves one window of one channel at a time.
Status bufferSize(RoiSize size, RoiSize mask, uint32_t channels, int32_t* bytes, int each, int more) {
  if (Status s = firstError({pointers(bytes), sides(size), oddSides(mask),
                             require(channels == 1 || channels == 3 || channels == 4, StatusChannelCountError)}))
    return s;
  return BlockSize().add(area(mask.width, mask.height), each).add(more).report(bytes);
}

// Works byte by byte: for 9, 2 and 5 it takes the larger of min(9, 2) = 2 and min(9, 5) = 5, which
// is 5.
struct MedianOfThree {
  Vec<uint8_t> operator()(Vec<uint8_t> a, Vec<uint8_t> b, Vec<uint8_t> c) const { return network::median(a, b, c); }
};

}  // namespace
}  // namespace ozri::wide

using namespace ozri::wide;

// Median is passed as a template, not as a type, because medianInSquare() chooses its side from
// the mask at run time.
#define MEDIAN_SQUARE(name, T, Median, Layout)                                                                     \
  extern "C" Status name(const T* src, int32_t srcStep, T* dst, int32_t dstStep, RoiSize roiSize, MaskSize mask) { \
    return medianInSquare<Median, Layout>(src, srcStep, dst, dstStep, roiSize, mask);                              \
  }
#define MEDIAN_CROSS(name, T)                   \
  MEDIAN_SQUARE(name##_C1R, T, CrossMedian, C1) \
  MEDIAN_SQUARE(name##_C3R, T, CrossMedian, C3) \
  MEDIAN_SQUARE(name##_AC4R, T, CrossMedian, AC4)
#define MEDIAN_COLOR(name, T)                    \
  MEDIAN_SQUARE(name##_C3R, T, ColourMedian, C3) \
  MEDIAN_SQUARE(name##_AC4R, T, ColourMedian, AC4)

MEDIAN_CROSS(ozriFilterMedianCross_8u, uint8_t)
MEDIAN_CROSS(ozriFilterMedianCross_16u, uint16_t)
MEDIAN_CROSS(ozriFilterMedianCross_16s, int16_t)
MEDIAN_COLOR(ozriFilterMedianColor_8u, uint8_t)
MEDIAN_COLOR(ozriFilterMedianColor_16s, int16_t)
MEDIAN_COLOR(ozriFilterMedianColor_32f, float)

extern "C" Status ozriFilterMedianWeightedCenter3x3_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst,
                                                           int32_t dstStep, RoiSize roiSize, int32_t weight) {
  if (Status s = firstError(
          {pointers(src, dst), sides(roiSize), steps(srcStep, dstStep), require(weight > 0, StatusWeightError)}))
    return s;
  Status s = StatusOk;
  // Each weight is a kernel type of its own, so the status leaves through `s` instead of a common
  // return type.
  auto with = [&](auto kernel) { s = filter<C1>(src, srcStep, dst, dstStep, roiSize, reachOf({3, 3}), kernel); };
  // An even weight works like the odd one below it: 3 and 4 both give case 1. From 9 on, the
  // centre has more votes than its eight neighbours together, and the pixels are just copied.
  switch ((weight - 1) / 2) {
    case 0:
      with(WeightedCentreMedian<1>());
      break;
    case 1:
      with(WeightedCentreMedian<3>());
      break;
    case 2:
      with(WeightedCentreMedian<5>());
      break;
    case 3:
      with(WeightedCentreMedian<7>());
      break;
    default:  // the centre outweighs all others
      runRows(
          static_cast<size_t>(roiSize.width), roiSize.height,
          [](size_t n, uint8_t* to, const uint8_t* from) { std::memcpy(to, from, n); }, Image(dst, dstStep),
          Image(src, srcStep));
  }
  // An error goes before the warning. With the warning the image has still been written in full.
  return s != StatusOk ? s : require(weight % 2, StatusWarnEvenMedianWeight);
}

extern "C" Status ozriFilterMedianGetBufferSize_32f(RoiSize roiSize, RoiSize maskSize, uint32_t numChannels,
                                                    int32_t* bufferSize) {
  // Qualified, because the parameter bufferSize hides the function of that name.
  return ozri::wide::bufferSize(roiSize, maskSize, numChannels, bufferSize, 4, 0);
}
// Fixed: room for seventeen windows, though one does.
extern "C" Status ozriFilterMedianGetBufferSize_64f(RoiSize roiSize, RoiSize maskSize, uint32_t numChannels,
                                                    int32_t* bufferSize) {
  // For 7x7 this adds up 49 * 136 + 136 = 6800 bytes, of which median() uses 392 for keys and 6272
  // as workspace.
  return ozri::wide::bufferSize(roiSize, maskSize, numChannels, bufferSize, 136, 136);
}

#define MEDIAN_OF_ANY(name, T, Layout)                                                                              \
  extern "C" Status name(const T* src, int32_t srcStep, T* dst, int32_t dstStep, RoiSize roiSize, RoiSize maskSize, \
                         Point anchor, void* buffer) {                                                              \
    return median<Layout>(src, srcStep, dst, dstStep, roiSize, maskSize, anchor, buffer);                           \
  }

MEDIAN_OF_ANY(ozriFilterMedian_32f_C3R, float, C3)
MEDIAN_OF_ANY(ozriFilterMedian_32f_C4R, float, C4)
MEDIAN_OF_ANY(ozriFilterMedian_64f_C1R, double, C1)

extern "C" Status ozriMedian_8u_P3C1R(const uint8_t* const src[3], int32_t srcStep, uint8_t* dst, int32_t dstStep,
                                      RoiSize roiSize) {
  // The array itself must be checked before its three entries are read, hence two steps.
  if (Status s = firstError({pointers(src, dst), sides(roiSize)})) return s;
  if (Status s = pointers(src[0], src[1], src[2])) return s;
  // All three planes share one srcStep, and each result depends only on the three bytes at its own
  // place.
  ozri::wide::forEach<C1>(roiSize, Image(dst, dstStep), MedianOfThree(), Image(src[0], srcStep), Image(src[1], srcStep),
                          Image(src[2], srcStep));
  return StatusOk;
}
