// Alpha composition: two images into one, with an alpha for each pixel or one for the whole image; colours multiplied
// by their alpha; key colours.
#include "ozri/alpha.h"

#include <array>
#include <cmath>
#include <limits>
#include <variant>

#include "core/checks.h"
#include "core/fpstate.h"
#include "core/image.h"
#include "core/overlap.h"
#include "core/simd.h"
#include "pointwise/rows.h"

namespace ozri {
namespace {

// Whether a source can be read in vectors: it is the destination, or shares no byte with it.
bool readsFreely(Image<uint8_t> dst, AnyImage src, size_t rowBytes, int height) {
  // With the same start and step each sample is read from the very place its result goes to, so no
  // result lands on a sample that is still to be read. With a single row the step has no effect
  // and may differ. The same start with different steps isn't enough for several rows.
  if (dst.first == src.first && (dst.step == src.step || height == 1)) return true;
  return !overlap(Occupied(reinterpret_cast<uintptr_t>(dst.first), dst.step, rowBytes, height),
                  Occupied(reinterpret_cast<uintptr_t>(src.first), src.step, rowBytes, height));
}

// Two images into one, as if samples were computed one after the other, each of which sees the results before it.
// Images that overlap are taken row by row, because most of their rows don't; rows that do, `unit` elements at a time.
void composeInOrder(const RowWork& work, void* operation, size_t unit, size_t n, int height, Image<uint8_t> dst,
                    const AnyImage* sources) {
  // Bytes per element, while n and unit count elements.
  const size_t size = work.dstSize;
  // Both sources have to pass. One that overlaps the destination at an offset is enough to make
  // results depend on the order of the work.
  if (readsFreely(dst, sources[0], n * size, height) && readsFreely(dst, sources[1], n * size, height)) {
    workOnRows(work, operation, n, height, dst, sources);
  } else if (height > 1) {
    // Rows go from top to bottom, so a row sees what was stored for those above it. Each call has
    // a height of 1 and ends in the first branch or the last, so this nests only once. If dst is
    // src moved down by one row, the images overlap but no row meets its own source, and all rows
    // still go in vectors.
    for (int y = 0; y < height; ++y) {
      // The steps are 0 because a single row never uses them.
      const AnyImage rows[] = {{sources[0].row(y), 0}, {sources[1].row(y), 0}};
      composeInOrder(work, operation, unit, n, 1, Image(dst.row(y), 0), rows);
    }
  } else {
    // A copy, as the caller's work must stay as it is for the other rows.
    RowWork some = work;
    // When single elements are worked on, each call starts at its own element and can't tell which
    // one is alpha. The flag is therefore cleared and the loop below leaves alpha out. With whole
    // pixels each call starts at a pixel and the flag still holds.
    some.keepsAlpha = work.keepsAlpha && unit > 1;
    // n must be a multiple of unit, since each round handles a full unit: 12 elements in units of
    // 4 start at 0, 4 and 8.
    for (size_t i = 0; i < n; i += unit) {
      // Elements 3, 7, 11 and so on are alpha and keep what the destination holds.
      if (unit == 1 && work.keepsAlpha && i % 4 == 3) continue;
      // Pointers are to bytes, so the offset is scaled: element 5 of 16 bits is 10 bytes in.
      const AnyImage rest[] = {{sources[0].first + i * size, 0}, {sources[1].first + i * size, 0}};
      workOnRows(some, operation, unit, 1, Image(dst.first + i * size, 0), rest);
    }
  }
}

}  // namespace
}  // namespace ozri

#define OZRI_WORDS "pointwise/alpha.inc"
#include "core/eachwidth.inc"
// The name differs from the one above, which the preprocessor takes only if the first definition
// is gone by now. The included file has to undefine it.
#define OZRI_WORDS "pointwise/compose.inc"
#include "core/eachwidth.inc"

namespace ozri {
namespace {

// ---- Pixels of three channels whose colour is the key ----

// The vector that begins at byte `first` of several.
template <int first> Vec<uint8_t> from(const Vec<uint8_t>* v) {
  // Bytes first to first + 15, which may straddle two vectors: from<5> joins the last 11 bytes of
  // v[0] and the first 5 of v[1]. Unless first is a multiple of 16, the vector after must exist as
  // well.
  constexpr int whole = first / 16;
  if constexpr (first % 16 == 0)
    return v[whole];
  else
    return hn::CombineShiftRightBytes<first % 16>(Tag<uint8_t>(), v[whole + 1], v[whole]);
}

// Three vectors of pixels with three channels each.
template <class T> struct ThreeVectors {
  // Three vectors are the shortest run that ends where a pixel ends: 48 bytes hold 16 pixels of
  // 8-bit samples or 8 pixels of 16-bit ones.
  Vec<T> part[3];

  // Reads 3 * lanes<T> samples, and put() writes as many, so that much of the row must be there.
  static ThreeVectors at(const T* p) { return {{load(p), load(p + lanes<T>), load(p + 2 * lanes<T>)}}; }
  void put(T* p) const {
    for (size_t v = 0; v < 3; ++v) store(part[v], p + v * lanes<T>);
  }

  // Those of the others where a pixel is the key.
  ThreeVectors replaced(const ThreeVectors& keys, const ThreeVectors& others) const {
    // The masks are taken as signed numbers, -1 or 0, because these survive the narrowing to
    // int8_t below: -1 becomes a byte with all bits set again.
    const auto equal = [&](int v) { return bits<hwy::MakeSigned<T>>(hn::VecFromMask(part[v] == keys.part[v])); };
    // One vector more than is filled, since from() looks into the next one even for the last of
    // the three.
    Vec<uint8_t> same[4] = {};  // a byte for each sample
    if constexpr (sizeof(T) == 1) {
      for (int v = 0; v < 3; ++v) same[v] = bits<uint8_t>(equal(v));
    } else {
      // Masks of 16-bit samples shrink to a byte each. The 24 of them fill same[0] and the lower
      // half of same[1]; the second equal(2) is there only to complete the pair.
      same[0] = bits<uint8_t>(narrow<int8_t>({equal(0), equal(1)}));
      same[1] = bits<uint8_t>(narrow<int8_t>({equal(2), equal(2)}));
    }
    // The first sample of a pixel learns of the others, and then all three of it.
    for (int v = 0; v < 3; ++v) same[v] = same[v] & from<1>(same + v) & from<2>(same + v);
    // Byte i now tells whether samples i to i + 2 all match. That is the answer for a pixel only
    // where i is a multiple of 3; the other bytes mix two pixels and must not be used. The loop
    // has to go upwards, as each vector needs the next one before it is changed.
    return {{chosen<0>(same, others), chosen<1>(same, others), chosen<2>(same, others)}};
  }

 private:
  // Spreads the answer at a pixel's first sample over its samples in vector v. The table sends
  // each byte to the first sample of its pixel, counted from `first`, where the pixel that covers
  // the start of the vector begins. For bytes and v = 1, `first` is 15: bytes 0 and 1 belong to
  // the pixel at 15 and look up 0, bytes 2 to 4 to the one at 18 and look up 3, byte 15 to the one
  // at 30 and looks up 15, the last index a table of 16 has.
  template <int v> Vec<T> chosen(const Vec<uint8_t>* same, const ThreeVectors& others) const {
    constexpr int first = v * lanes<T> / 3 * 3;
    constexpr auto ofPixel = [](int i) { return (16 * v + i) / int{sizeof(T)} / 3 * 3 - first; };
    return hn::IfVecThenElse(bits<T>(hn::TableLookupBytes(from<first>(same), byteVector<ofPixel>())), others.part[v],
                             part[v]);
  }
};

// Pixels of three samples fit no element type, so they can't go through replaceKey() and are
// compared in groups of three vectors.
template <class T>
Status replaceKeyOfThree(const void* src1, int src1Step, const void* src2, int src2Step, void* dst, int dstStep,
                         RoiSize size, const void* key) {
  // The key is checked with the images, as it is read before any row is.
  if (Status s = firstError({pointers(src1, src2, dst, key), sides(size), steps(src1Step, src2Step, dstStep)}))
    return s;
  constexpr size_t pixel = 3 * sizeof(T);
  T keys[3 * lanes<T>];
  // The key is repeated for as many pixels as three vectors hold, because it lies differently in
  // each of them: for bytes, the second vector starts with the key's second sample.
  for (size_t i = 0; i < lanes<T>; ++i) std::memcpy(keys + 3 * i, key, pixel);
  auto row = [&keys](size_t n, T* to, const T* a, const T* b) {
    // A row too short for one group goes pixel by pixel, compared with the first copy of the key.
    // Source and destination may be the same place, which memmove allows and memcpy doesn't.
    if (n < std::size(keys)) {
      for (size_t i = 0; i < n; i += 3) std::memmove(to + i, (std::memcmp(a + i, keys, pixel) == 0 ? b : a) + i, pixel);
      return;
    }
    // Each group has to start at a pixel. Both n and the length of a group are multiples of 3, so
    // that is true of groups counted from either end of the row.
    alongRow<std::size(keys)>(
        n,
        [=, wanted = ThreeVectors<T>::at(keys)](size_t x) {
          // The key is looked for in the first source only. Where it is found, the second source's
          // pixel is taken whole.
          return ThreeVectors<T>::at(a + x).replaced(wanted, ThreeVectors<T>::at(b + x));
        },
        [=](const ThreeVectors<T>& pixels, size_t x) { pixels.put(to + x); });
  };
  // Rows are measured in samples, three to a pixel, which is why n above is a multiple of 3.
  runRows(3 * static_cast<size_t>(size.width), size.height, row, Image(static_cast<T*>(dst), dstStep),
          Image(static_cast<const T*>(src1), src1Step), Image(static_cast<const T*>(src2), src2Step));
  return StatusOk;
}

}  // namespace
}  // namespace ozri

namespace ozri::wide {
namespace {

using namespace alpha;

// ---- Colours multiplied by their alpha ----

template <class T> struct PremultiplyPixels {
  // Each pixel brings its own alpha. Its fourth lane is put back, as it would otherwise be
  // multiplied by itself.
  Vec<T> operator()(Vec<T> v) const { return hn::IfVecThenElse(everyFourth<T>(), v, mulDivMax(v, alphaOf(v))); }
};
template <class T> struct Premultiply {
  // All lanes are scaled alike, so this is for colour planes, or for images whose fourth channel
  // is to be scaled like the rest.
  Vec<T> operator()(Vec<T> v, Vec<T> alpha) const { return mulDivMax(v, alpha); }
};
// The fourth lane becomes the given alpha, whatever the source held there.
template <class T> struct PremultiplyAndSetAlpha {
  Vec<T> operator()(Vec<T> v, Vec<T> alpha) const {
    return hn::IfVecThenElse(everyFourth<T>(), alpha, mulDivMax(v, alpha));
  }
};
// Lets forEach copy a plane, or fill it if the operand is a constant.
struct Take {
  template <class V> V operator()(V v) const { return v; }
};

// Stores whole pixels, layout C4, with alpha as the source has it. An output apart from the source
// thus gets its alpha as well.
template <class T> Status premultiply(const T* src, int srcStep, T* dst, int dstStep, RoiSize size) {
  if (Status s = firstError({pointers(src, dst), sides(size)})) return s;
  forEach<C4>(size, Image(dst, dstStep), PremultiplyPixels<T>(), Image(src, srcStep));
  return StatusOk;
}

template <class T>
Status premultiplyPlanes(const T* const* src, int srcStep, T* const* dst, int dstStep, RoiSize size) {
  // The arrays themselves come first and alone. The list in the next line is evaluated in full
  // before firstError() sees any of it, and fourPlanes() is already given the arrays there.
  if (Status s = pointers(src, dst)) return s;
  if (Status s = firstError({fourPlanes(src), fourPlanes(dst), sides(size)})) return s;
  // The three colour planes share this one source plane, so none of them may be written over it.
  const Image alpha(src[3], srcStep);
  for (int i = 0; i < 3; ++i)
    forEach<C1>(size, Image(dst[i], dstStep), Premultiply<T>(), Image(src[i], srcStep), alpha);
  // In place alpha is already where it belongs. With the same pointer but another step its rows
  // still have to move.
  if (dst[3] != src[3] || dstStep != srcStep) forEach<C1>(size, Image(dst[3], dstStep), Take(), alpha);
  return StatusOk;
}

// One alpha for the whole image. For C4 the fourth channel is multiplied like the others; for AC4
// it is replaced by alpha.
template <class Layout, class T>
Status premultiplyBy(const T* src, int srcStep, T alpha, T* dst, int dstStep, RoiSize size) {
  if (Status s = firstError({pointers(src, dst), sides(size)})) return s;
  // A constant of one channel fills all lanes with the same value, so it suits every layout here.
  const Constant<C1, T> same(&alpha);
  // True of AC4, which is then written as C4: its alpha has to be stored and not left out.
  if constexpr (Layout::written < Layout::channels)
    forEach<C4>(size, Image(dst, dstStep), PremultiplyAndSetAlpha<T>(), Image(src, srcStep), same);
  else
    forEach<Layout>(size, Image(dst, dstStep), Premultiply<T>(), Image(src, srcStep), same);
  return StatusOk;
}

template <class T>
Status premultiplyPlanesBy(const T* const* src, int srcStep, T alpha, T* const* dst, int dstStep, RoiSize size) {
  if (Status s = pointers(src, dst)) return s;
  if (Status s = firstError({fourPlanes(src), fourPlanes(dst), sides(size)})) return s;
  // The returned status can be dropped, as the planes and the size were checked above.
  for (int i = 0; i < 3; ++i) premultiplyBy<C1>(src[i], srcStep, alpha, dst[i], dstStep, size);
  // The source's alpha plane isn't read, even though it is required above. The destination's is
  // filled with the constant.
  forEach<C1>(size, Image(dst[3], dstStep), Take(), Constant<C1, T>(&alpha));
  return StatusOk;
}

// ---- Key colours ----

template <class T> struct ReplaceKey {
  // An element is a whole pixel, so all its channels have to match, alpha included. Only the bits
  // are compared, which is why signed samples can be passed as unsigned elements.
  Vec<T> key;
  Vec<T> operator()(Vec<T> a, Vec<T> b) const { return hn::IfThenElse(a == key, b, a); }
};

// One element of T holds a whole pixel.
template <class T>
Status replaceKey(const void* src1, int src1Step, const void* src2, int src2Step, void* dst, int dstStep, RoiSize size,
                  const void* key) {
  // The key is the address of one pixel. It is loaded as a T below, so it must have as many bytes
  // as T: four for a pixel of four 8-bit channels.
  if (Status s = firstError({pointers(src1, src2, dst, key), sides(size), steps(src1Step, src2Step, dstStep)}))
    return s;
  forEach<C1>(size, Image(static_cast<T*>(dst), dstStep), ReplaceKey<T>{splat(loadOne<T>(key))},
              Image(static_cast<const T*>(src1), src1Step), Image(static_cast<const T*>(src2), src2Step));
  return StatusOk;
}

// Composes with constant alphas, except where the first source shows the key: there the second
// source comes through as it is.
template <AlphaOp op> struct ComposeButKey {
  WithConstants<uint8_t, op> compose;
  Vec<uint32_t> key;
  Vec<uint8_t> operator()(Vec<uint8_t> a, Vec<uint8_t> b) const {
    // Compared in lanes of 32 bits, so a single different byte makes the pixel count as a
    // different one. The mask then covers all four bytes of a pixel or none.
    const auto shown = bits<uint8_t>(hn::VecFromMask(bits<uint32_t>(a) == key));
    return hn::IfVecThenElse(shown, b, compose(a, b));
  }
};

// Of the operations, only those from AlphaOver to AlphaPlus are accepted; others give
// StatusAlphaOpError before any pixel is touched.
Status composeButKey(const uint8_t* src1, int src1Step, uint8_t alpha1, const uint8_t* src2, int src2Step,
                     uint8_t alpha2, uint8_t* dst, int dstStep, RoiSize size, const uint8_t* key, AlphaOp op) {
  if (Status s = firstError({pointers(src1, src2, dst, key), sides(size),
                             require(op >= AlphaOver && op <= AlphaPlus, StatusAlphaOpError)}))
    return s;
  // Turns the operation known at run time into a template argument, so the choice is made once and
  // not for each pixel.
  return withOperation(op, [&]<AlphaOp known>() {
    // Operations past AlphaPlus were refused above, but the lambda is still built for them. This
    // keeps ComposeButKey from being instantiated with them.
    if constexpr (known <= AlphaPlus)
      inOrder<AC4, 4>(size, Image(dst, dstStep), ComposeButKey<known>{{alpha1, alpha2}, splat(loadOne<uint32_t>(key))},
                      Image(src1, src1Step), Image(src2, src2Step));
  });
}

}  // namespace
}  // namespace ozri::wide

using namespace ozri::wide;
using namespace ozri::wide::alpha;

// Images come as a pointer to samples, planar ones as an array of four. C is the type of a source, D of a destination.
// Samples of 32 bits are computed as doubles or one by one, and gain nothing from wider vectors: theirs are the
// functions of ozri::alpha.

#define ALPHA_COMP(name, C, D, function)                                                                              \
  extern "C" Status name(C src1, int32_t src1Step, C src2, int32_t src2Step, D dst, int32_t dstStep, RoiSize roiSize, \
                         AlphaOp alphaType) {                                                                         \
    return function(src1, src1Step, src2, src2Step, dst, dstStep, roiSize, alphaType);                                \
  }
// srcDst is passed as the second source and as the destination, with one step for both, so that
// source is always read freely. Only the first one can force the work into small pieces.
#define ALPHA_COMP_IN_PLACE(name, C, D, function)                                                                    \
  extern "C" Status name(C src, int32_t srcStep, D srcDst, int32_t srcDstStep, RoiSize roiSize, AlphaOp alphaType) { \
    return function(src, srcStep, srcDst, srcDstStep, srcDst, srcDstStep, roiSize, alphaType);                       \
  }
// Makes two functions from one stem. In the R form alpha2 follows the second source, in the IR
// form it follows srcDst, which plays that part.
#define ALPHA_COMP_C(stem, T, C, D, function)                                                                  \
  extern "C" Status stem##R(C src1, int32_t src1Step, T alpha1, C src2, int32_t src2Step, T alpha2, D dst,     \
                            int32_t dstStep, RoiSize roiSize, AlphaOp alphaType) {                             \
    return function(src1, src1Step, alpha1, src2, src2Step, alpha2, dst, dstStep, roiSize, alphaType);         \
  }                                                                                                            \
  extern "C" Status stem##IR(C src, int32_t srcStep, T alpha1, D srcDst, int32_t srcDstStep, T alpha2,         \
                             RoiSize roiSize, AlphaOp alphaType) {                                             \
    return function(src, srcStep, alpha1, srcDst, srcDstStep, alpha2, srcDst, srcDstStep, roiSize, alphaType); \
  }
// In place, the destination's type D is also passed where a source of type C is expected, so D
// must convert to C by adding const alone. That works for arrays of planes too, as their pointers
// are const.
#define ALPHA_PREMUL(stem, C, D, function)                                                     \
  extern "C" Status stem##R(C src, int32_t srcStep, D dst, int32_t dstStep, RoiSize roiSize) { \
    return function(src, srcStep, dst, dstStep, roiSize);                                      \
  }                                                                                            \
  extern "C" Status stem##IR(D srcDst, int32_t srcDstStep, RoiSize roiSize) {                  \
    return function(srcDst, srcDstStep, srcDst, srcDstStep, roiSize);                          \
  }
// The IR form takes alpha first, the R form after the source. T has to be the sample type:
// premultiplyBy() deduces its element from the pointers and from alpha together, and a mismatch
// wouldn't compile.
#define ALPHA_PREMUL_C(stem, T, C, D, function)                                                         \
  extern "C" Status stem##R(C src, int32_t srcStep, T alpha, D dst, int32_t dstStep, RoiSize roiSize) { \
    return function(src, srcStep, alpha, dst, dstStep, roiSize);                                        \
  }                                                                                                     \
  extern "C" Status stem##IR(T alpha, D srcDst, int32_t srcDstStep, RoiSize roiSize) {                  \
    return function(srcDst, srcDstStep, alpha, srcDst, srcDstStep, roiSize);                            \
  }

// clang-format off
ALPHA_COMP(ozriAlphaComp_8u_AC4R, const uint8_t*, uint8_t*, composePixels<uint8_t>)
ALPHA_COMP_IN_PLACE(ozriAlphaComp_8u_AC4IR, const uint8_t*, uint8_t*, composePixels<uint8_t>)
ALPHA_COMP(ozriAlphaComp_8u_AC1R, const uint8_t*, uint8_t*, composeAlphas<uint8_t>)
ALPHA_COMP(ozriAlphaComp_8u_AP4R, const uint8_t* const*, uint8_t* const*, composePlanes<uint8_t>)
ALPHA_COMP_IN_PLACE(ozriAlphaComp_8u_AP4IR, const uint8_t* const*, uint8_t* const*, composePlanes<uint8_t>)
ALPHA_COMP(ozriAlphaComp_16u_AC4R, const uint16_t*, uint16_t*, composePixels<uint16_t>)
ALPHA_COMP_IN_PLACE(ozriAlphaComp_16u_AC4IR, const uint16_t*, uint16_t*, composePixels<uint16_t>)
ALPHA_COMP(ozriAlphaComp_16u_AC1R, const uint16_t*, uint16_t*, composeAlphas<uint16_t>)
ALPHA_COMP(ozriAlphaComp_16u_AP4R, const uint16_t* const*, uint16_t* const*, composePlanes<uint16_t>)
ALPHA_COMP_IN_PLACE(ozriAlphaComp_16u_AP4IR, const uint16_t* const*, uint16_t* const*, composePlanes<uint16_t>)
ALPHA_COMP(ozriAlphaComp_16s_AC4R, const int16_t*, int16_t*, composePixels<int16_t>)
ALPHA_COMP_IN_PLACE(ozriAlphaComp_16s_AC4IR, const int16_t*, int16_t*, composePixels<int16_t>)
ALPHA_COMP(ozriAlphaComp_16s_AC1R, const int16_t*, int16_t*, composeAlphas<int16_t>)
ALPHA_COMP(ozriAlphaComp_32f_AC4R, const float*, float*, ozri::alpha::composePixels<float>)
ALPHA_COMP_IN_PLACE(ozriAlphaComp_32f_AC4IR, const float*, float*, ozri::alpha::composePixels<float>)
ALPHA_COMP(ozriAlphaComp_32f_AC1R, const float*, float*, ozri::alpha::composeAlphas<float>)
ALPHA_COMP(ozriAlphaComp_32s_AC4R, const int32_t*, int32_t*, ozri::alpha::composePixels<int32_t>)
ALPHA_COMP_IN_PLACE(ozriAlphaComp_32s_AC4IR, const int32_t*, int32_t*, ozri::alpha::composePixels<int32_t>)
ALPHA_COMP(ozriAlphaComp_32s_AC1R, const int32_t*, int32_t*, ozri::alpha::composeAlphas<int32_t>)
ALPHA_COMP(ozriAlphaComp_32u_AC4R, const uint32_t*, uint32_t*, ozri::alpha::composePixels<uint32_t>)
ALPHA_COMP_IN_PLACE(ozriAlphaComp_32u_AC4IR, const uint32_t*, uint32_t*, ozri::alpha::composePixels<uint32_t>)
ALPHA_COMP(ozriAlphaComp_32u_AC1R, const uint32_t*, uint32_t*, ozri::alpha::composeAlphas<uint32_t>)

ALPHA_COMP_C(ozriAlphaCompC_8u_C1, uint8_t, const uint8_t*, uint8_t*, composeWithConstants<C1>)
ALPHA_COMP_C(ozriAlphaCompC_8u_C3, uint8_t, const uint8_t*, uint8_t*, composeWithConstants<C3>)
ALPHA_COMP_C(ozriAlphaCompC_8u_C4, uint8_t, const uint8_t*, uint8_t*, composeWithConstants<C4>)
ALPHA_COMP_C(ozriAlphaCompC_8u_AC4, uint8_t, const uint8_t*, uint8_t*, composeWithConstants<AC4>)
ALPHA_COMP_C(ozriAlphaCompC_8u_AP4, uint8_t, const uint8_t* const*, uint8_t* const*, composePlanesWithConstants)
ALPHA_COMP_C(ozriAlphaCompC_16u_C1, uint16_t, const uint16_t*, uint16_t*, composeWithConstants<C1>)
ALPHA_COMP_C(ozriAlphaCompC_16u_C3, uint16_t, const uint16_t*, uint16_t*, composeWithConstants<C3>)
ALPHA_COMP_C(ozriAlphaCompC_16u_C4, uint16_t, const uint16_t*, uint16_t*, composeWithConstants<C4>)
ALPHA_COMP_C(ozriAlphaCompC_16u_AC4, uint16_t, const uint16_t*, uint16_t*, composeWithConstants<AC4>)
ALPHA_COMP_C(ozriAlphaCompC_16u_AP4, uint16_t, const uint16_t* const*, uint16_t* const*, composePlanesWithConstants)
ALPHA_COMP_C(ozriAlphaCompC_16s_C1, int16_t, const int16_t*, int16_t*, composeWithConstants<C1>)
ALPHA_COMP_C(ozriAlphaCompC_32f_C1, float, const float*, float*, ozri::alpha::composeWithConstants<C1>)
ALPHA_COMP_C(ozriAlphaCompC_32s_C1, int32_t, const int32_t*, int32_t*, ozri::alpha::composeWithConstants<C1>)
ALPHA_COMP_C(ozriAlphaCompC_32u_C1, uint32_t, const uint32_t*, uint32_t*, ozri::alpha::composeWithConstants<C1>)

ALPHA_PREMUL(ozriAlphaPremul_8u_AC4, const uint8_t*, uint8_t*, premultiply<uint8_t>)
ALPHA_PREMUL(ozriAlphaPremul_8u_AP4, const uint8_t* const*, uint8_t* const*, premultiplyPlanes<uint8_t>)
ALPHA_PREMUL_C(ozriAlphaPremulC_8u_C1, uint8_t, const uint8_t*, uint8_t*, premultiplyBy<C1>)
ALPHA_PREMUL_C(ozriAlphaPremulC_8u_C3, uint8_t, const uint8_t*, uint8_t*, premultiplyBy<C3>)
ALPHA_PREMUL_C(ozriAlphaPremulC_8u_C4, uint8_t, const uint8_t*, uint8_t*, premultiplyBy<C4>)
ALPHA_PREMUL_C(ozriAlphaPremulC_8u_AC4, uint8_t, const uint8_t*, uint8_t*, premultiplyBy<AC4>)
ALPHA_PREMUL_C(ozriAlphaPremulC_8u_AP4, uint8_t, const uint8_t* const*, uint8_t* const*, premultiplyPlanesBy<uint8_t>)
ALPHA_PREMUL(ozriAlphaPremul_16u_AC4, const uint16_t*, uint16_t*, premultiply<uint16_t>)
ALPHA_PREMUL(ozriAlphaPremul_16u_AP4, const uint16_t* const*, uint16_t* const*, premultiplyPlanes<uint16_t>)
ALPHA_PREMUL_C(ozriAlphaPremulC_16u_C1, uint16_t, const uint16_t*, uint16_t*, premultiplyBy<C1>)
ALPHA_PREMUL_C(ozriAlphaPremulC_16u_C3, uint16_t, const uint16_t*, uint16_t*, premultiplyBy<C3>)
ALPHA_PREMUL_C(ozriAlphaPremulC_16u_C4, uint16_t, const uint16_t*, uint16_t*, premultiplyBy<C4>)
ALPHA_PREMUL_C(ozriAlphaPremulC_16u_AC4, uint16_t, const uint16_t*, uint16_t*, premultiplyBy<AC4>)
ALPHA_PREMUL_C(ozriAlphaPremulC_16u_AP4, uint16_t, const uint16_t* const*, uint16_t* const*, premultiplyPlanesBy<uint16_t>)

#define COMP_COLOR_KEY(name, T, Key, key, function)                                                               \
  extern "C" Status name(const T* src1, int32_t src1Step, const T* src2, int32_t src2Step, T* dst,                \
                         int32_t dstStep, RoiSize roiSize, Key colorKey) {                                        \
    return function(src1, src1Step, src2, src2Step, dst, dstStep, roiSize, key);                                  \
  }
COMP_COLOR_KEY(ozriCompColorKey_8u_C1R, uint8_t, uint8_t, &colorKey, replaceKey<uint8_t>)
COMP_COLOR_KEY(ozriCompColorKey_8u_C3R, uint8_t, const uint8_t*, colorKey, replaceKeyOfThree<uint8_t>)
COMP_COLOR_KEY(ozriCompColorKey_8u_C4R, uint8_t, const uint8_t*, colorKey, replaceKey<uint32_t>)
COMP_COLOR_KEY(ozriCompColorKey_16u_C1R, uint16_t, uint16_t, &colorKey, replaceKey<uint16_t>)
COMP_COLOR_KEY(ozriCompColorKey_16u_C3R, uint16_t, const uint16_t*, colorKey, replaceKeyOfThree<uint16_t>)
COMP_COLOR_KEY(ozriCompColorKey_16u_C4R, uint16_t, const uint16_t*, colorKey, replaceKey<uint64_t>)
COMP_COLOR_KEY(ozriCompColorKey_16s_C1R, int16_t, int16_t, &colorKey, replaceKey<uint16_t>)
COMP_COLOR_KEY(ozriCompColorKey_16s_C3R, int16_t, const int16_t*, colorKey, replaceKeyOfThree<uint16_t>)
COMP_COLOR_KEY(ozriCompColorKey_16s_C4R, int16_t, const int16_t*, colorKey, replaceKey<uint64_t>)
// clang-format on

extern "C" Status ozriAlphaCompColorKey_8u_AC4R(const uint8_t* src1, int32_t src1Step, uint8_t alpha1,
                                                const uint8_t* src2, int32_t src2Step, uint8_t alpha2, uint8_t* dst,
                                                int32_t dstStep, RoiSize roiSize, const uint8_t* colorKey,
                                                AlphaOp alphaType) {
  // colorKey must point to four bytes, since the key is loaded as one pixel of 32 bits and its
  // alpha is compared too. It is looked for in src1, and src2 shows where it matches.
  return composeButKey(src1, src1Step, alpha1, src2, src2Step, alpha2, dst, dstStep, roiSize, colorKey, alphaType);
}
