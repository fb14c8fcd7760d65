// The filter of 16s volumes that takes its kernel as it comes.
#include "core/area.h"
#include "core/record.h"
#include "core/sizes.h"
#include "ozri/volumefilter.h"
#include "volume/volume.h"
#include "volume/wholesums.h"

namespace ozri::wide {
namespace {

// Filled by position in the exported functions. It owns neither the taps nor the buffer.
struct Kernel {
  const int32_t* taps;
  VolumeSize size;
  int x, y, z;  // the anchor
  int32_t divisor;
  void* buffer;

  // The first factor is widened so that the product is not taken in int.
  size_t count() const { return size_t(size.width) * size.height * size.depth; }

  // The taps turned by half a turn, in the buffer.
  template <class Tap> const Tap* turned() const {
    Tap* const to = static_cast<Tap*>(buffer);
    // There has to be at least one tap: for none, count() - 1 would wrap round to the largest
    // size_t. Reversing the whole run turns every axis at once, so that 1 2 3 becomes 3 2 1.
    for (size_t i = 0, last = count() - 1; i <= last; ++i) storeOne<Tap>(static_cast<Tap>(taps[last - i]), to + i);
    return to;
  }
};

// Fixed: kernels with few enough taps over the divisor are multiplied by its reciprocal as a float, and round by the
// thread's mode, which shows in halfway cases. So are all cubes of 3 and 5, whatever their taps.
bool takesReciprocal(const Kernel& kernel, double sumOfTaps, bool inWords) {
  // The order of the tests counts: a divisor that is a power of two is turned down even for a cube
  // of 3. A kernel of 3 x 3 x 4 has to pass the limits on its taps, and one of 2 x 3 x 3 never
  // gets here.
  const auto [width, height, depth] = kernel.size;
  if (isPowerOfTwo(kernel.divisor)) return false;
  if (width == height && width == depth && (width == 3 || width == 5)) return true;
  return inWords && sumOfTaps <= 98301 && std::min({width, height, depth}) >= 3;
}

template <class Source, class Target> Status filter(Source src, Target dst, VolumeSize size, const Kernel& kernel) {
  // These come first because what follows relies on them: the number of planes needs positive
  // sides, and the reciprocal a divisor other than 0.
  if (Status s = firstError({pointers(src.first, dst.first, kernel.taps), sides(size), sides(kernel.size),
                             require(kernel.divisor != 0, StatusSizeError), pointers(kernel.buffer)}))
    return s;
  // Where the turned kernel begins, relative to the element it is for. A width of 3 with the
  // anchor at 1 gives -1, so elements -1 to 1 are read; with the anchor at 0 they are -2 to 0.
  const ptrdiff_t left = ptrdiff_t(kernel.x) - kernel.size.width + 1,
                  top = ptrdiff_t(kernel.y) - kernel.size.height + 1,
                  front = ptrdiff_t(kernel.z) - kernel.size.depth + 1;
  // Each plane of the result needs as many source planes as the kernel is deep, and neighbours
  // share all but one: 4 planes with a kernel 3 deep take 6, from front on.
  if (Status s = firstError(
          {allThere(src.from(front), ptrdiff_t(size.depth) + kernel.size.depth - 1), allThere(dst, size.depth)}))
    return s;

  SumsOf<int16_t> possible;
  bool inWords = true;
  for (size_t i = 0; i < kernel.count(); ++i) {
    possible.add(kernel.taps[i]);
    // Half a unit makes the range lopsided: -32767 to 32766 pass, -32768 and 32767 do not. It also
    // makes the sum a double, so the absolute value of the lowest int32_t does not overflow.
    inWords = inWords && std::abs(kernel.taps[i] + .5) < 0x7FFF;
  }
  const auto fill = [&](auto sums) {
    for (int z = 0; z < size.depth; ++z)
      fillPlane(Window<Source>{src, kernel.size, left, top, front + z}, dst[z], inPlane(size), sums);
  };
  // Narrow taps alone are not enough for the sums in words; the possible sums have to fit 32 bits
  // too. The turned taps go into the buffer once, in the width that the chosen sums read.
  const auto fillBy = [&](Scale scale) {
    if (inWords && possible.fit32Bits())
      fill(WordSums<int16_t>(kernel.turned<int16_t>(), 0, scale));
    else
      fill(LargeSums<int16_t, int32_t>{kernel.turned<int32_t>(), scale});
  };
  const QuietScope quiet;  // sums may leave the range of integers
  // This branch stays outside NearestScope, since its results follow the thread's rounding.
  if (takesReciprocal(kernel, possible.taps, inWords)) {
    fillBy({1.f / static_cast<float>(kernel.divisor), false, true});
  } else {
    const NearestScope scope;
    fillBy(Scale::over(kernel.divisor, possible.largest()));
  }
  return StatusOk;
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri::wide;

// Of the volume only the width enters the size, so a buffer also serves volumes of other heights
// and depths with the same kernel.
extern "C" Status ozrrFilterGetBufSize(VolumeSize size, VolumeSize kernelSize, int32_t numChannels,
                                       int32_t* bufferSize) {
  if (Status s = firstError(
          {pointers(bufferSize), sides(size), sides(kernelSize), require(numChannels == 1, StatusChannelCountError)}))
    return s;
  // Fixed: callers may keep the size.
  return BlockSize()
      .add(area(roundUp<2>(kernelSize.width), area(kernelSize.height, kernelSize.depth)), 16)
      .add(roundUp<16>(size.width), 4)
      .add(64)
      .report(bufferSize);
}

extern "C" Status ozrrFilter_16s_C1V(const int16_t* src, int32_t srcLineStep, int32_t srcPlaneStep, int16_t* dst,
                                     int32_t dstLineStep, int32_t dstPlaneStep, VolumeSize size, const int32_t* kernel,
                                     VolumeSize kernelSize, int32_t anchorX, int32_t anchorY, int32_t anchorZ,
                                     int32_t divisor, void* buffer) {
  return filter(Block<const int16_t>{src, srcLineStep, srcPlaneStep}, Block<int16_t>{dst, dstLineStep, dstPlaneStep},
                size, {kernel, kernelSize, anchorX, anchorY, anchorZ, divisor, buffer});
}

// Planes are reached by pointers here. With a kernel 3 deep and anchorZ at 0, front is -2, so the
// two pointers before src[0] are needed as well.
extern "C" Status ozrrFilter_16s_C1PV(const int16_t* const* src, int32_t srcLineStep, int16_t* const* dst,
                                      int32_t dstLineStep, VolumeSize size, const int32_t* kernel,
                                      VolumeSize kernelSize, int32_t anchorX, int32_t anchorY, int32_t anchorZ,
                                      int32_t divisor, void* buffer) {
  return filter(Planes<const int16_t>{src, srcLineStep}, Planes<int16_t>{dst, dstLineStep}, size,
                {kernel, kernelSize, anchorX, anchorY, anchorZ, divisor, buffer});
}
