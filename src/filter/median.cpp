// Medians under masks of any odd sides, with borders. Small masks have networks; what serves larger ones depends on the
// number of levels.
#include "ozri/median.h"

#include <algorithm>

#include "border/neighbourhoods.h"
#include "core/area.h"
#include "core/channels.h"
#include "core/checks.h"
#include "core/record.h"
#include "filter/floatmedian.h"
#include "filter/halvingmedian.h"
#include "filter/histogrammedian.h"
#include "filter/linear.h"
#include "filter/manymedian.h"
#include "filter/masks.h"
#include "filter/medians.h"

namespace ozri::wide {
namespace {

// Fixed: what the parts of the sum are.
BlockSize bufferSize(RoiSize size, RoiSize mask, int channels, int elementBytes) {
  // These are 64-bit because sums such as w + mw - 1 and products of two sides can pass the range
  // of an int. An image counts as larger only if both of its sides exceed the mask's: 100 by 5
  // pixels under a mask of 5 by 5 don't.
  const int64_t w = size.width, h = size.height, mw = mask.width, mh = mask.height, pixel = channels * elementBytes;
  const bool larger = w > mw && h > mh, words = elementBytes == 2, counts = !hasNetwork(mask);
  BlockSize total;
  if (channels == 1) {
    if (counts) total.add(area(mw, mh), words ? 8 : 4).alignTo(32);
    // An image that isn't larger than the mask is counted whole with its border: 10 by 10 pixels
    // under 11 by 11 give 20 * 20 = 400 pixels.
    if (!larger) return total.add(area(w + mw - 1, h + mh - 1), pixel).alignTo(32);
    const int64_t row = BlockSize().add(w, pixel).alignTo(32).bytes();
    total.add(area(2 * mh, row));
    for (int i = 0; i < 2; ++i) total.add(area(w, mh / 2), pixel).alignTo(32).add(area(h, mw / 2), pixel).alignTo(32);
    BlockSize wide, high;
    // Only the larger of the two strips is added. For 100 by 50 pixels under 5 by 5 they have 104
    // * 7 = 728 and 7 * 54 = 378 pixels, so the wide one decides.
    wide.add(area(w + mw - 1, mh + mh / 2), pixel), high.add(area(mw + mw / 2, h + mh - 1), pixel);
    return total.add(std::max(wide.bytes(), high.bytes())).alignTo(32);
  }
  if (larger) {
    // With several channels the strips are one row or column thinner than with one: under a mask
    // of 5 by 5 it is 5 + 2 - 1 = 6 instead of 7.
    BlockSize wide, high;
    wide.add(area(w + mw - 1, mh + mh / 2 - 1), pixel), high.add(area(mw + mw / 2 - 1, h + mh - 1), pixel);
    total.add(std::max(wide.bytes(), high.bytes())).alignTo(32);
  } else {
    total.add(area(w + mw - 1, h + mh - 1), pixel).alignTo(32);
  }
  if (counts && words) total.add(area(mw, mh), 8);
  return total;
}

// Holds one call's image, borders and mask, and picks the method. run() takes a network where the
// mask has one; otherwise large() tries methods in turn, each of which reports whether it found
// room, until one has made the whole image.
template <class T, class Layout> class Median {
 public:
  Median(Image<const T> src, Image<T> dst, RoiSize size, RoiSize mask, BorderType border, const T* value)
      : image(src, size, reachOf(mask), border, value), dst(dst), mask(mask) {}

  Status run(const Room& room) const {
    if (!hasNetwork(mask)) return large(room);
    return withNetwork<T, apart>(mask, [&](auto kernel) { return filter(kernel, room); });
  }

 private:
  // The next pixel's value of the same channel lies this many elements on, so kernels that step by
  // it never mix channels.
  static constexpr int apart = Layout::channels;

  Status filter(const auto& kernel, const Room& room) const { return eachWindow<T>(image, dst, room, kernel); }

  // Few integers are sorted in less time than they are counted, more have histograms. Floats have too many levels for
  // one.
  Status large(Room room) const {
    // The limit goes into this function's own copy of the room, and from there to every method
    // tried below.
    room.spare = stackForMedians(mask);
    const int64_t elements = int64_t{mask.width} * mask.height;
    const auto some = [this](const auto& kernel, const Room& rest) { return filter(kernel, rest); };
    // This does the filtering and doesn't merely ask whether it could: true means that the image
    // is finished. Any other status than StatusOk lets the next method try.
    const auto sorted = [&] { return withLists<T>(mask, apart, room, some) == StatusOk; };
    if constexpr (std::is_floating_point_v<T>) {
      return floatMedians<T>(HalvingMedian(mask, apart), image.size.height, room, some);
    } else if constexpr (sizeof(T) == 1) {
      // A mask of 9 by 11 has 99 elements and still tries lists first, one of 11 by 11 has 121 and
      // begins with histograms. The order of the calls is the order of preference, and the error
      // is left for when all of them fail.
      return require((elements <= 99 && sorted()) || inStripes<ColumnHistograms<apart, uint8_t>>(room) ||
                         inStripes<ColumnHistograms<apart, uint16_t>>(room) || slide<uint32_t>(room),
                     StatusNoMemory);
    } else {
      // A histogram of words takes in one column for each result, however wide the mask is. Lists take longer the wider
      // it is, and as long for a few rows of results as for eight. The higher it is, the sooner they outgrow the
      // histogram, but for colours.
      const auto counted = [&] { return elements > UINT16_MAX ? slide<uint32_t>(room) : slide<uint16_t>(room); };
      // With 16 lanes lists serve masks up to 48 wide, or 40 for a single channel under more than
      // 27 rows. Fewer than eight rows of results can't share the work of eight, so the limit
      // falls to 48 / 8 = 6.
      const int widest = apart == 1 && mask.height > 27 ? std::min<int>(3 * lanes<T>, 40) : 3 * lanes<T>;
      const int narrow = widest / (image.size.height < 8 ? 8 : 1);
      const bool lists = elements <= 300 || mask.width <= narrow;
      // Both methods stand in for each other: the choice only settles which goes first, and lack
      // of room for one isn't an error yet.
      return require(lists ? sorted() || counted() : counted() || sorted(), StatusNoMemory);
    }
  }

  // False where there is too little room.
  template <class Count> bool slide(const Room& room) const {
    // Count has to hold as many elements as the mask has, since all may be equal. 255 by 257 makes
    // 65535, the most that large() gives to uint16_t; 257 by 257 makes 66049 and needs uint32_t.
    return withStack(room.spare, room, [this](Room more) {
      const SlidingHistogram<T, Count> histogram(mask, apart, more);
      return histogram.fits() &&
             exactly(more, [histogram](const auto& rows, T* to, size_t n) { histogram(rows, to, n); }) == StatusOk;
    });
  }

  // For kernels that make no more results than the image has.
  Status exactly(const Room& room, auto kernel) const {
    // The change is made to a copy, because the member also serves kernels that write whole
    // vectors.
    Surroundings<T, Layout> all = image;
    all.least = 1;
    return eachWindow<T>(all, dst, room, [kernel, height = mask.height](const auto& window, T* to, size_t n) {
      kernel(RowsUnder<T>(window, height), to, n);
    });
  }

  // Histograms of columns serve one stripe of the image after another. False if there is too little room for them.
  template <class Histograms> bool inStripes(const Room& room) const {
    if (!Histograms::serve(mask)) return false;
    // A stripe needs mask.width - 1 columns besides its own, so one much narrower than the mask
    // would mostly pay for neighbours. In an image 1000 wide, a mask of 31 gives stripes of 128,
    // one of 201 gives 201.
    const int widest = std::min(image.size.width, std::max(128, mask.width));
    // Tries ever narrower stripes until the histograms fit: 128, 112, 98, 85 and so on. Rounding
    // the eighth up takes off at least one pixel each time, so the loop ends even with `least` at
    // 0.
    const auto within = [&](uint64_t stack, int least) {
      return withStack(stack, room, [=, this](const Room& more) {
        int pixels = widest;
        while (!inStripesOf<Histograms>(pixels, more))
          if ((pixels -= (pixels + 7) / 8) <= least) return false;
        return true;
      });
    };
    const uint64_t all = (uint64_t(widest) + mask.width - 1) * apart * sizeof(typename Histograms::ByteHistogram);
    // Narrow stripes take long. In place, what waits in one mustn't reach beyond the next.
    const int reach = mask.width / 2;
    // The first try is content with 64 KB of stack but gives up at stripes as narrow as the reach.
    // The second may use all the stack there is and, unless in place, go down to a single pixel.
    return within(std::min<uint64_t>(all, 1 << 16), reach) ||
           within(std::min<uint64_t>(all, room.spare), image.src.first == dst.first ? reach : 0);
  }
  // False as long as results in place haven't changed the image: all stripes need the same room there.
  template <class Histograms> bool inStripesOf(int pixels, Room room) const {
    constexpr int channels = Layout::channels;
    const int reach = mask.width / 2;
    // The room came by value, so a failed width gives back all it took before the next is tried.
    auto* const columns = Histograms::ByteHistogram::take(room, (uint64_t(pixels) + mask.width - 1) * channels);
    if (!columns) return false;

    // In place, the results in a stripe's last columns wait until the next one has read what was there.
    const size_t late = image.src.first == dst.first && pixels < image.size.width ? reach * channels : 0;
    // One slot more than the image has rows: the first holds a row's old pixels for a moment, slot
    // y + 1 the late results of row y until the next stripe puts them in place.
    T* const waiting = room.take<T>(late * (image.size.height + 1));
    if (!waiting) return false;
    for (int x = 0; x < image.size.width; x += pixels) {
      const int width = std::min(image.size.width - x, pixels);
      const bool last = x + width == image.size.width;
      const Image<T> stripe(dst.first + static_cast<ptrdiff_t>(x) * channels, dst.step);
      Histograms histograms(mask, columns);
      const auto makeRow = [&](const auto& window, T* to, size_t) {
        if (!late) return histograms(window, to);
        T *const row = stripe.row(window.y), *const end = to + width * channels - late;
        T *const before = waiting, *const results = waiting + (window.y + 1) * late;
        // The old pixels have to be saved before the histograms write, since `to` may be this very
        // row. `late` counts elements, which memcpy takes for bytes: that holds because large()
        // uses stripes for elements of one byte only.
        if (!last) std::memcpy(before, row + width * channels - late, late);
        histograms(window, to);
        // The previous stripe's results must leave their slot before the next line fills it with
        // this stripe's.
        if (x > 0) moveResults(results, row - late, late);
        // Swaps the last results for the old pixels, which the next stripe still has to read as
        // neighbours.
        if (!last) std::memcpy(results, end, late), std::memcpy(end, before, late);
      };
      if (eachRow<T, Complete>(image.part(x, 0, {width, image.size.height}), stripe, room, makeRow) != StatusOk)
        return false;
    }
    return true;
  }

  // Here n counts elements and is a multiple of the channels. Where a layout leaves a channel
  // unwritten, a plain copy would overwrite that one in the image too.
  static void moveResults(const T* from, T* to, size_t n) {
    if constexpr (Layout::written < Layout::channels)
      moveChannels<T, Layout::channels, Layout::channels, Layout::written>(from, to, n / Layout::channels);
    else
      std::memcpy(to, from, n);
  }

  Surroundings<T, Layout> image;
  Image<T> dst;
  RoiSize mask;
};

template <class Layout, class T>
Status median(const T* src, int srcStep, T* dst, int dstStep, RoiSize size, RoiSize mask, BorderType border,
              const T* value, void* buffer) {
  // Only calls for one channel insist on steps that are multiples of the element size.
  constexpr bool one = Layout::channels == 1;
  if (Status s =
          firstError({pointers(src, dst, buffer), sides(size),
                      require(!one || (srcStep % sizeof(T) == 0 && dstStep % sizeof(T) == 0), StatusStepAlignError),
                      oddSides(mask), borderWord(border, false), constantHasValue(border, value)}))
    return s;
  // In place both images are the same rows, so one step has to serve for both, and the
  // destination's wins.
  if (src == dst) srcStep = dstStep;
  // The same sum as in the size query, with the same arguments: if the two differed, the workspace
  // could reach beyond the buffer a caller was told to bring.
  const auto bytes = bufferSize(size, mask, Layout::channels, sizeof(T)).bytes();
  return Median<T, Layout>(Image(src, srcStep), Image(dst, dstStep), size, mask, border, value)
      .run(Workspace(buffer, static_cast<size_t>(std::min<int64_t>(bytes, INT32_MAX))));
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri::wide;

// The parameter bufferSize hides the function of that name, hence the qualified call. Floats are
// accepted with one channel only, which matches the functions defined at the end.
extern "C" Status ozriFilterMedianBorderGetBufferSize(RoiSize roiSize, RoiSize maskSize, DataType dataType,
                                                      int32_t numChannels, int32_t* bufferSize) {
  const bool words = dataType == DataType16u || dataType == DataType16s, floats = dataType == DataType32f;
  if (Status s =
          firstError({pointers(bufferSize), sides(roiSize), oddSides(maskSize),
                      require(numChannels == 1 || numChannels == 3 || numChannels == 4, StatusChannelCountError),
                      require(dataType == DataType8u || words || (floats && numChannels == 1), StatusDataTypeError)}))
    return s;
  *bufferSize = 0;
  return ozri::wide::bufferSize(roiSize, maskSize, numChannels,
                                floats  ? 4
                                : words ? 2
                                        : 1)
      .report(bufferSize, INT32_MAX);
}

// One border value comes by value, so its address is never null; with several channels the
// caller's pointer is passed on and checked in median().
#define MEDIAN_ONE(name, T)                                                                             \
  extern "C" Status name##_C1R(const T* src, int32_t srcStep, T* dst, int32_t dstStep, RoiSize roiSize, \
                               RoiSize maskSize, BorderType borderType, T borderValue, void* buffer) {  \
    return median<C1>(src, srcStep, dst, dstStep, roiSize, maskSize, borderType, &borderValue, buffer); \
  }
#define MEDIAN_LAYOUT(name, T, Layout)                                                                              \
  extern "C" Status name(const T* src, int32_t srcStep, T* dst, int32_t dstStep, RoiSize roiSize, RoiSize maskSize, \
                         BorderType borderType, const T* borderValue, void* buffer) {                               \
    return median<Layout>(src, srcStep, dst, dstStep, roiSize, maskSize, borderType, borderValue, buffer);          \
  }
#define MEDIAN(name, T)            \
  MEDIAN_ONE(name, T)              \
  MEDIAN_LAYOUT(name##_C3R, T, C3) \
  MEDIAN_LAYOUT(name##_C4R, T, C4) \
  MEDIAN_LAYOUT(name##_AC4R, T, AC4)

MEDIAN(ozriFilterMedianBorder_8u, uint8_t)
MEDIAN(ozriFilterMedianBorder_16u, uint16_t)
MEDIAN(ozriFilterMedianBorder_16s, int16_t)
MEDIAN_ONE(ozriFilterMedianBorder_32f, float)
