// Alpha composition: two images into one, with an alpha for each pixel or one for the whole image; colours multiplied
// by their alpha; key colours.
#include "ozri/alpha.h"

#include "core/checks.h"
#include "core/exports.h"
#include "pointwise/alpha.h"
#include "pointwise/rows.h"

namespace ozri {
namespace alpha {
namespace {

// ---- Vectors of samples as groups of four numbers, which are a pixel where there are four channels ----

template <class T> struct Group { using Type = typename Numbers<T>::Whole; };
template <> struct Group<float> { using Type = Vec<float>; };
template <class T> using GroupOf = typename Group<T>::Type;
template <class T> using Groups = std::array<GroupOf<T>, lanes<T> / 4>;

Groups<uint8_t> split(Vec<uint8_t> v) {
  const auto half = widen(v);
  const auto first = widen(bits<uint16_t>(half.low)), second = widen(bits<uint16_t>(half.high));
  return {first.low, first.high, second.low, second.high};
}
Groups<uint16_t> split(Vec<uint16_t> v) { return {widen(v).low, widen(v).high}; }
Groups<int16_t> split(Vec<int16_t> v) { return {widen(v).low, widen(v).high}; }
Groups<float> split(Vec<float> v) { return {v}; }
template <class T> Groups<T> split(hn::Vec128<T, 4> v) {
  T lane[4];
  store(v, lane);
  return {Four<int64_t>::each([&](int i) { return int64_t(lane[i]); })};
}

// Clamped to the type of the samples.
template <class T> Vec<T> join(const Groups<T>& g) {
  if constexpr (std::is_same_v<T, float>) {
    return g[0];
  } else if constexpr (sizeof(T) == 1) {
    return narrow<T>({narrow<int16_t>({g[0], g[1]}), narrow<int16_t>({g[2], g[3]})});
  } else if constexpr (sizeof(T) == 2) {
    return narrow<T>({g[0], g[1]});
  } else {
    T lane[4];
    for (int i = 0; i < 4; ++i)
      lane[i] = static_cast<T>(std::min<int64_t>(std::max<int64_t>(g[0].lane[i], std::numeric_limits<T>::min()),
                                                 std::numeric_limits<T>::max()));
    return load(lane);
  }
}

template <class T> GroupOf<T> everywhere(T value) {
  if constexpr (std::is_same_v<T, float>)
    return splat(value);
  else
    return Numbers<T>::whole(value);
}

// The fourth number in all places, and `colours` with another fourth number.
template <class V> V alphaOf(V pixel) {
  if constexpr (requires { pixel.lane; })
    return pixel.lane[3];
  else
    return hn::Broadcast<3>(pixel);
}
template <class V> V withAlpha(V colours, V alpha) {
  if constexpr (requires { colours.lane; })
    colours.lane[3] = alpha.lane[3];
  else
    colours = hn::IfVecThenElse(everyFourth<hn::TFromV<V>>(), alpha, colours);
  return colours;
}

// ---- Operations for the row driver ----

template <class T, Source source, AlphaOp op>
GroupOf<T> composedColour(GroupOf<T> A, GroupOf<T> a, GroupOf<T> B, GroupOf<T> b) {
  if constexpr (std::is_same_v<T, float>)
    return colourOfFloats<op>(A, a, B, b);
  else
    return colour<T, source, op>(A, a, B, b);
}
template <class T, Source source, AlphaOp op> GroupOf<T> composedAlpha(GroupOf<T> a, GroupOf<T> b) {
  if constexpr (std::is_same_v<T, float>)
    return alphaOfFloats<op>(a, b);
  else
    return resultAlpha<T, source, op>(a, b);
}

// compute(group of each vector) for every group.
template <class T, class Compute, class... V> Vec<T> byGroups(Compute compute, V... vectors) {
  Groups<T> result;
  for (size_t i = 0; i < result.size(); ++i) result[i] = compute(split(vectors)[i]...);
  return join<T>(result);
}

template <class T, AlphaOp op> struct WithConstants {
  GroupOf<T> a, b;
  WithConstants(T alphaA, T alphaB) : a(everywhere(alphaA)), b(everywhere(alphaB)) {}
  Vec<T> operator()(Vec<T> A, Vec<T> B) const {
    return byGroups<T>([&](auto x, auto y) { return composedColour<T, Constants, op>(x, a, y, b); }, A, B);
  }
};

template <class T, AlphaOp op> struct Pixels {
  Vec<T> operator()(Vec<T> A, Vec<T> B) const {
    return byGroups<T>(
        [](auto x, auto y) {
          const auto a = alphaOf(x), b = alphaOf(y);
          return withAlpha(composedColour<T, EachPixel, op>(x, a, y, b), composedAlpha<T, EachPixel, op>(a, b));
        },
        A, B);
  }
};

template <class T, AlphaOp op> struct ColourPlane {
  Vec<T> operator()(Vec<T> A, Vec<T> alphaA, Vec<T> B, Vec<T> alphaB) const {
    return byGroups<T>([](auto x, auto a, auto y, auto b) { return composedColour<T, Plane, op>(x, a, y, b); }, A,
                       alphaA, B, alphaB);
  }
};

template <class T, AlphaOp op> struct Alphas {
  Vec<T> operator()(Vec<T> A, Vec<T> B) const {
    return byGroups<T>([](auto a, auto b) { return composedAlpha<T, AlphasAlone, op>(a, b); }, A, B);
  }
};

// Calls work with the operation as a template argument.
template <class Work> Status withOperation(AlphaOp op, Work work) {
  switch (op) {
#define CASE(name)                    \
  case name:                          \
    work.template operator()<name>(); \
    return StatusOk;
    CASE(AlphaOver)
    CASE(AlphaIn)
    CASE(AlphaOut)
    CASE(AlphaAtop) CASE(AlphaXor) CASE(AlphaPlus) CASE(AlphaOverPremul) CASE(AlphaInPremul) CASE(AlphaOutPremul)
        CASE(AlphaAtopPremul) CASE(AlphaXorPremul) CASE(AlphaPlusPremul)
#undef CASE
  }
  return StatusAlphaOpError;
}

// ---- An alpha for each pixel ----

template <class T>
Status pixels(const T* src1, int src1Step, const T* src2, int src2Step, T* dst, int dstStep, RoiSize size, AlphaOp op) {
  if (Status s = firstError({pointers(src1, src2, dst), sides(size)})) return s;
  return withOperation(op, [&]<AlphaOp known>() {
    forEach<C4>(size, Image(dst, dstStep), Pixels<T, known>(), Image(src1, src1Step), Image(src2, src2Step));
  });
}

template <class T>
Status alphas(const T* src1, int src1Step, const T* src2, int src2Step, T* dst, int dstStep, RoiSize size, AlphaOp op) {
  if (Status s = firstError({pointers(src1, src2, dst), sides(size)})) return s;
  return withOperation(op, [&]<AlphaOp known>() {
    forEach<C1>(size, Image(dst, dstStep), Alphas<T, AlphaOp(known % AlphaOverPremul)>(), Image(src1, src1Step),
                Image(src2, src2Step));
  });
}

template <class T> Status fourPlanes(T* const* planes) { return pointers(planes[0], planes[1], planes[2], planes[3]); }

// The alpha plane last: in place it is the second image's, which every colour needs as it was.
template <class T>
Status planes(const T* const* src1, int src1Step, const T* const* src2, int src2Step, T* const* dst, int dstStep,
              RoiSize size, AlphaOp op) {
  if (Status s = pointers(src1, src2, dst)) return s;
  if (Status s = firstError({fourPlanes(src1), fourPlanes(src2), fourPlanes(dst), sides(size)})) return s;
  const Image alpha1(src1[3], src1Step), alpha2(src2[3], src2Step);
  return withOperation(op, [&]<AlphaOp known>() {
    for (int i = 0; i < 3; ++i)
      forEach<C1>(size, Image(dst[i], dstStep), ColourPlane<T, known>(), Image(src1[i], src1Step), alpha1,
                  Image(src2[i], src2Step), alpha2);
    forEach<C1>(size, Image(dst[3], dstStep), Alphas<T, AlphaOp(known % AlphaOverPremul)>(), alpha1, alpha2);
  });
}

// ---- One alpha for each image ----

// Whether a source can be read in vectors: it is the destination, or shares no byte with it. Otherwise samples are
// computed one after the other, and each sees the results before it.
template <class T> bool readsFreely(Image<T> dst, Image<const T> src, size_t rowBytes, int height) {
  if (dst.first == src.first && dst.step == src.step) return true;
  auto span = [&](auto image) {
    const auto first = reinterpret_cast<uintptr_t>(image.first),
               last = reinterpret_cast<uintptr_t>(image.row(height - 1));
    return std::pair(std::min(first, last), std::max(first, last) + rowBytes);
  };
  const auto [dstBegin, dstEnd] = span(dst);
  const auto [srcBegin, srcEnd] = span(src);
  return dstEnd <= srcBegin || srcEnd <= dstBegin;
}

// unit: how many elements are computed at a time where the images overlap.
template <class Layout, size_t unit, class T, class Operation>
void inOrder(RoiSize size, Image<T> dst, Operation operation, Image<const T> src1, Image<const T> src2) {
  const size_t n = static_cast<size_t>(size.width) * Layout::channels;
  if (readsFreely(dst, src1, n * sizeof(T), size.height) && readsFreely(dst, src2, n * sizeof(T), size.height)) {
    forEach<Layout>(size, dst, operation, src1, src2);
    return;
  }
  constexpr bool keepsAlpha = Layout::written < Layout::channels;
  for (int y = 0; y < size.height; ++y)
    for (size_t i = 0; i < n; i += unit)
      if (unit > 1 || !keepsAlpha || i % 4 != 3)
        rows::row<keepsAlpha && (unit > 1)>(unit, dst.row(y) + i, operation, rows::Row<T>{src1.row(y) + i},
                                            rows::Row<T>{src2.row(y) + i});
}

constexpr bool readsFirstOnly(AlphaOp op) {
  return op == AlphaIn || op == AlphaOut || op == AlphaInPremul || op == AlphaOutPremul;
}

template <class Layout, class T>
Status constants(const T* src1, int src1Step, T alpha1, const T* src2, int src2Step, T alpha2, T* dst, int dstStep,
                 RoiSize size, AlphaOp op) {
  if (Status s = firstError({pointers(src1, src2, dst), sides(size)})) return s;
  const Image first(src1, src1Step), second(src2, src2Step);
  return withOperation(op, [&]<AlphaOp known>() {
    inOrder<Layout, 1>(size, Image(dst, dstStep), WithConstants<T, known>(alpha1, alpha2), first,
                       readsFirstOnly(known) ? first : second);
  });
}

template <class T>
Status constantsOfPlanes(const T* const* src1, int src1Step, T alpha1, const T* const* src2, int src2Step, T alpha2,
                         T* const* dst, int dstStep, RoiSize size, AlphaOp op) {
  if (Status s = pointers(src1, src2, dst)) return s;
  if (Status s = firstError({fourPlanes(src1), fourPlanes(src2), fourPlanes(dst), sides(size)})) return s;
  Status result = StatusOk;
  for (int i = 0; i < 3 && result == StatusOk; ++i)
    result = constants<C1>(src1[i], src1Step, alpha1, src2[i], src2Step, alpha2, dst[i], dstStep, size, op);
  return result;
}

// ---- Colours multiplied by their alpha ----

template <class T> struct PremultiplyPixels {
  Vec<T> operator()(Vec<T> v) const {
    return byGroups<T>([](auto x) { return withAlpha(Numbers<T>::mulDivMax(x, alphaOf(x)), x); }, v);
  }
};
template <class T> struct Premultiply {
  Vec<T> operator()(Vec<T> v, Vec<T> alpha) const { return byGroups<T>(Numbers<T>::mulDivMax, v, alpha); }
};
template <class T> struct PremultiplyAndSetAlpha {
  GroupOf<T> alpha;
  Vec<T> operator()(Vec<T> v) const {
    return byGroups<T>([&](auto x) { return withAlpha(Numbers<T>::mulDivMax(x, alpha), alpha); }, v);
  }
};
struct Take {
  template <class V> V operator()(V v) const { return v; }
};

template <class T> Status premultiply(const T* src, int srcStep, T* dst, int dstStep, RoiSize size) {
  if (Status s = firstError({pointers(src, dst), sides(size)})) return s;
  forEach<C4>(size, Image(dst, dstStep), PremultiplyPixels<T>(), Image(src, srcStep));
  return StatusOk;
}

template <class T>
Status premultiplyPlanes(const T* const* src, int srcStep, T* const* dst, int dstStep, RoiSize size) {
  if (Status s = pointers(src, dst)) return s;
  if (Status s = firstError({fourPlanes(src), fourPlanes(dst), sides(size)})) return s;
  const Image alpha(src[3], srcStep);
  for (int i = 0; i < 3; ++i)
    forEach<C1>(size, Image(dst[i], dstStep), Premultiply<T>(), Image(src[i], srcStep), alpha);
  if (dst[3] != src[3] || dstStep != srcStep) forEach<C1>(size, Image(dst[3], dstStep), Take(), alpha);
  return StatusOk;
}

template <class Layout, class T>
Status premultiplyBy(const T* src, int srcStep, T alpha, T* dst, int dstStep, RoiSize size) {
  if (Status s = firstError({pointers(src, dst), sides(size)})) return s;
  const T values[] = {alpha, alpha, alpha, alpha};
  if constexpr (Layout::written < Layout::channels)
    forEach<C4>(size, Image(dst, dstStep), PremultiplyAndSetAlpha<T>{everywhere(alpha)}, Image(src, srcStep));
  else
    forEach<Layout>(size, Image(dst, dstStep), Premultiply<T>(), Image(src, srcStep), Constant<C1, T>(values));
  return StatusOk;
}

template <class T>
Status premultiplyPlanesBy(const T* const* src, int srcStep, T alpha, T* const* dst, int dstStep, RoiSize size) {
  if (Status s = pointers(src, dst)) return s;
  if (Status s = firstError({fourPlanes(src), fourPlanes(dst), sides(size)})) return s;
  for (int i = 0; i < 3; ++i) premultiplyBy<C1>(src[i], srcStep, alpha, dst[i], dstStep, size);
  forEach<C1>(size, Image(dst[3], dstStep), Take(), Constant<C1, T>(&alpha));
  return StatusOk;
}

// ---- Key colours ----

template <class T> struct ReplaceKey {
  Vec<T> key;
  Vec<T> operator()(Vec<T> a, Vec<T> b) const { return hn::IfThenElse(hn::Eq(a, key), b, a); }
};

// One element of T holds a whole pixel.
template <class T>
Status replaceKey(const void* src1, int src1Step, const void* src2, int src2Step, void* dst, int dstStep, RoiSize size,
                  const void* key) {
  if (Status s = firstError({pointers(src1, src2, dst, key), sides(size), steps(src1Step, src2Step, dstStep)}))
    return s;
  forEach<C1>(size, Image(static_cast<T*>(dst), dstStep), ReplaceKey<T>{splat(loadOne<T>(key))},
              Image(static_cast<const T*>(src1), src1Step), Image(static_cast<const T*>(src2), src2Step));
  return StatusOk;
}

template <class T>
Status replaceKeyOfThree(const void* src1, int src1Step, const void* src2, int src2Step, void* dst, int dstStep,
                         RoiSize size, const void* key) {
  if (Status s = firstError({pointers(src1, src2, dst, key), sides(size), steps(src1Step, src2Step, dstStep)}))
    return s;
  using ThreeChannels = Pixel<T, 3>;
  const ThreeChannels wanted = *static_cast<const ThreeChannels*>(key);
  runRows(
      static_cast<size_t>(size.width), size.height,
      [wanted](size_t n, ThreeChannels* to, const ThreeChannels* a, const ThreeChannels* b) {
        for (size_t i = 0; i < n; ++i) to[i] = std::memcmp(a[i].bytes, wanted.bytes, sizeof wanted) == 0 ? b[i] : a[i];
      },
      Image(static_cast<ThreeChannels*>(dst), dstStep), Image(static_cast<const ThreeChannels*>(src1), src1Step),
      Image(static_cast<const ThreeChannels*>(src2), src2Step));
  return StatusOk;
}

template <AlphaOp op> struct ComposeButKey {
  WithConstants<uint8_t, op> compose;
  Vec<uint32_t> key;
  Vec<uint8_t> operator()(Vec<uint8_t> a, Vec<uint8_t> b) const {
    const auto shown = bits<uint8_t>(hn::VecFromMask(bits<uint32_t>(a) == key));
    return hn::IfVecThenElse(shown, b, compose(a, b));
  }
};

Status composeButKey(const uint8_t* src1, int src1Step, uint8_t alpha1, const uint8_t* src2, int src2Step,
                     uint8_t alpha2, uint8_t* dst, int dstStep, RoiSize size, const uint8_t* key, AlphaOp op) {
  if (Status s = firstError({pointers(src1, src2, dst, key), sides(size),
                             require(op >= AlphaOver && op <= AlphaPlus, StatusAlphaOpError)}))
    return s;
  return withOperation(op, [&]<AlphaOp known>() {
    if constexpr (known <= AlphaPlus)
      inOrder<AC4, 4>(size, Image(dst, dstStep), ComposeButKey<known>{{alpha1, alpha2}, splat(loadOne<uint32_t>(key))},
                      Image(src1, src1Step), Image(src2, src2Step));
  });
}

}  // namespace
}  // namespace alpha
}  // namespace ozri

using namespace ozri;
using namespace ozri::alpha;

// Images come as a pointer to samples, planar ones as an array of four. C is the type of a source, D of a destination.

#define ALPHA_COMP(name, C, D, function)                                                                              \
  extern "C" Status name(C src1, int32_t src1Step, C src2, int32_t src2Step, D dst, int32_t dstStep, RoiSize roiSize, \
                         AlphaOp alphaType) {                                                                         \
    return function(src1, src1Step, src2, src2Step, dst, dstStep, roiSize, alphaType);                                \
  }
#define ALPHA_COMP_IN_PLACE(name, C, D, function)                                                                    \
  extern "C" Status name(C src, int32_t srcStep, D srcDst, int32_t srcDstStep, RoiSize roiSize, AlphaOp alphaType) { \
    return function(src, srcStep, srcDst, srcDstStep, srcDst, srcDstStep, roiSize, alphaType);                       \
  }
#define ALPHA_COMP_C(stem, T, C, D, function)                                                                  \
  extern "C" Status stem##R(C src1, int32_t src1Step, T alpha1, C src2, int32_t src2Step, T alpha2, D dst,     \
                            int32_t dstStep, RoiSize roiSize, AlphaOp alphaType) {                             \
    return function(src1, src1Step, alpha1, src2, src2Step, alpha2, dst, dstStep, roiSize, alphaType);         \
  }                                                                                                            \
  extern "C" Status stem##IR(C src, int32_t srcStep, T alpha1, D srcDst, int32_t srcDstStep, T alpha2,         \
                             RoiSize roiSize, AlphaOp alphaType) {                                             \
    return function(src, srcStep, alpha1, srcDst, srcDstStep, alpha2, srcDst, srcDstStep, roiSize, alphaType); \
  }
#define ALPHA_PREMUL(stem, C, D, function)                                                     \
  extern "C" Status stem##R(C src, int32_t srcStep, D dst, int32_t dstStep, RoiSize roiSize) { \
    return function(src, srcStep, dst, dstStep, roiSize);                                      \
  }                                                                                            \
  extern "C" Status stem##IR(D srcDst, int32_t srcDstStep, RoiSize roiSize) {                  \
    return function(srcDst, srcDstStep, srcDst, srcDstStep, roiSize);                          \
  }
#define ALPHA_PREMUL_C(stem, T, C, D, function)                                                         \
  extern "C" Status stem##R(C src, int32_t srcStep, T alpha, D dst, int32_t dstStep, RoiSize roiSize) { \
    return function(src, srcStep, alpha, dst, dstStep, roiSize);                                        \
  }                                                                                                     \
  extern "C" Status stem##IR(T alpha, D srcDst, int32_t srcDstStep, RoiSize roiSize) {                  \
    return function(srcDst, srcDstStep, alpha, srcDst, srcDstStep, roiSize);                            \
  }

// clang-format off
ALPHA_COMP(ozriAlphaComp_8u_AC4R, const uint8_t*, uint8_t*, pixels<uint8_t>)
ALPHA_COMP_IN_PLACE(ozriAlphaComp_8u_AC4IR, const uint8_t*, uint8_t*, pixels<uint8_t>)
ALPHA_COMP(ozriAlphaComp_8u_AC1R, const uint8_t*, uint8_t*, alphas<uint8_t>)
ALPHA_COMP(ozriAlphaComp_8u_AP4R, const uint8_t* const*, uint8_t* const*, planes<uint8_t>)
ALPHA_COMP_IN_PLACE(ozriAlphaComp_8u_AP4IR, const uint8_t* const*, uint8_t* const*, planes<uint8_t>)
ALPHA_COMP(ozriAlphaComp_16u_AC4R, const uint16_t*, uint16_t*, pixels<uint16_t>)
ALPHA_COMP_IN_PLACE(ozriAlphaComp_16u_AC4IR, const uint16_t*, uint16_t*, pixels<uint16_t>)
ALPHA_COMP(ozriAlphaComp_16u_AC1R, const uint16_t*, uint16_t*, alphas<uint16_t>)
ALPHA_COMP(ozriAlphaComp_16u_AP4R, const uint16_t* const*, uint16_t* const*, planes<uint16_t>)
ALPHA_COMP_IN_PLACE(ozriAlphaComp_16u_AP4IR, const uint16_t* const*, uint16_t* const*, planes<uint16_t>)
ALPHA_COMP(ozriAlphaComp_16s_AC4R, const int16_t*, int16_t*, pixels<int16_t>)
ALPHA_COMP_IN_PLACE(ozriAlphaComp_16s_AC4IR, const int16_t*, int16_t*, pixels<int16_t>)
ALPHA_COMP(ozriAlphaComp_16s_AC1R, const int16_t*, int16_t*, alphas<int16_t>)
ALPHA_COMP(ozriAlphaComp_32f_AC4R, const float*, float*, pixels<float>)
ALPHA_COMP_IN_PLACE(ozriAlphaComp_32f_AC4IR, const float*, float*, pixels<float>)
ALPHA_COMP(ozriAlphaComp_32f_AC1R, const float*, float*, alphas<float>)
ALPHA_COMP(ozriAlphaComp_32s_AC4R, const int32_t*, int32_t*, pixels<int32_t>)
ALPHA_COMP_IN_PLACE(ozriAlphaComp_32s_AC4IR, const int32_t*, int32_t*, pixels<int32_t>)
ALPHA_COMP(ozriAlphaComp_32s_AC1R, const int32_t*, int32_t*, alphas<int32_t>)
ALPHA_COMP(ozriAlphaComp_32u_AC4R, const uint32_t*, uint32_t*, pixels<uint32_t>)
ALPHA_COMP_IN_PLACE(ozriAlphaComp_32u_AC4IR, const uint32_t*, uint32_t*, pixels<uint32_t>)
ALPHA_COMP(ozriAlphaComp_32u_AC1R, const uint32_t*, uint32_t*, alphas<uint32_t>)

ALPHA_COMP_C(ozriAlphaCompC_8u_C1, uint8_t, const uint8_t*, uint8_t*, constants<C1>)
ALPHA_COMP_C(ozriAlphaCompC_8u_C3, uint8_t, const uint8_t*, uint8_t*, constants<C3>)
ALPHA_COMP_C(ozriAlphaCompC_8u_C4, uint8_t, const uint8_t*, uint8_t*, constants<C4>)
ALPHA_COMP_C(ozriAlphaCompC_8u_AC4, uint8_t, const uint8_t*, uint8_t*, constants<AC4>)
ALPHA_COMP_C(ozriAlphaCompC_8u_AP4, uint8_t, const uint8_t* const*, uint8_t* const*, constantsOfPlanes)
ALPHA_COMP_C(ozriAlphaCompC_16u_C1, uint16_t, const uint16_t*, uint16_t*, constants<C1>)
ALPHA_COMP_C(ozriAlphaCompC_16u_C3, uint16_t, const uint16_t*, uint16_t*, constants<C3>)
ALPHA_COMP_C(ozriAlphaCompC_16u_C4, uint16_t, const uint16_t*, uint16_t*, constants<C4>)
ALPHA_COMP_C(ozriAlphaCompC_16u_AC4, uint16_t, const uint16_t*, uint16_t*, constants<AC4>)
ALPHA_COMP_C(ozriAlphaCompC_16u_AP4, uint16_t, const uint16_t* const*, uint16_t* const*, constantsOfPlanes)
ALPHA_COMP_C(ozriAlphaCompC_16s_C1, int16_t, const int16_t*, int16_t*, constants<C1>)
ALPHA_COMP_C(ozriAlphaCompC_32f_C1, float, const float*, float*, constants<C1>)
ALPHA_COMP_C(ozriAlphaCompC_32s_C1, int32_t, const int32_t*, int32_t*, constants<C1>)
ALPHA_COMP_C(ozriAlphaCompC_32u_C1, uint32_t, const uint32_t*, uint32_t*, constants<C1>)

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
  return composeButKey(src1, src1Step, alpha1, src2, src2Step, alpha2, dst, dstStep, roiSize, colorKey, alphaType);
}
