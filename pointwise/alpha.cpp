// Alpha composition: two images into one, with an alpha for each pixel or one for the whole image; colours multiplied
// by their alpha; key colours.
#include "ozri/alpha.h"

#include "core/checks.h"
#include "core/exports.h"
#include "core/planes.h"
#include "pointwise/alpha.h"
#include "pointwise/rows.h"

namespace ozri {
namespace alpha {
namespace {

// ---- Vectors of samples as groups of four numbers ----

template <class T> struct Group { using Type = typename Numbers<T>::Whole; };
// Floats are computed as they are, so their group is the vector itself, and split, compute and
// join pass it on without widening.
template <> struct Group<float> { using Type = Vec<float>; };
template <class T> using GroupOf = typename Group<T>::Type;
// A vector of 16 bytes gives four groups for samples of 8 bits, two for 16 bits and one for 32
// bits.
template <class T> using Groups = std::array<GroupOf<T>, lanes<T> / 4>;

// Widens the four bytes from `first` on to 32 bits with one shuffle. An index of 0x80 makes
// TableLookupBytesOr0 put 0 there, so for first = 4 the places 0 to 7 take the bytes 4, 0, 0, 0,
// 5, 0, 0, 0, which are the numbers v[4] and v[5] in little-endian order.
template <int first> Vec<int32_t> fourBytes(Vec<uint8_t> v) {
  return bits<int32_t>(hn::TableLookupBytesOr0(v, byteVector<[](int i) { return i % 4 ? 0x80 : first + i / 4; }>()));
}
// The groups keep the order of the samples in memory. join relies on this when it puts them back
// side by side.
Groups<uint8_t> split(Vec<uint8_t> v) { return {fourBytes<0>(v), fourBytes<4>(v), fourBytes<8>(v), fourBytes<12>(v)}; }
Groups<uint16_t> split(Vec<uint16_t> v) { return {widen(v).low, widen(v).high}; }
Groups<int16_t> split(Vec<int16_t> v) { return {widen(v).low, widen(v).high}; }
Groups<float> split(Vec<float> v) { return {v}; }
// Takes signed and unsigned samples of 32 bits, while floats go to the overload above, which is no
// template and so wins. The lanes become int64_t, which holds the values of both types without a
// change of sign.
template <class T> Groups<T> split(hn::Vec128<T, 4> v) {
  T lane[4];
  store(v, lane);
  return {Four<int64_t>::each([&](int i) { return int64_t(lane[i]); })};
}

// Clamped to the type of the samples.
template <class T> Vec<T> join(const Groups<T>& g) {
  // Floats are not clamped: results below 0 or above 1 leave as they were computed.
  if constexpr (std::is_same_v<T, float>) {
    return g[0];
  } else if constexpr (sizeof(T) == 1) {
    // Two steps, from 32 to 16 bits and from there to T. The first clamps to the range of int16_t,
    // which contains that of 8 bits, so the end result is the same as if clamped once: 40000
    // becomes 32767 and then 255.
    return narrow<T>({narrow<int16_t>({g[0], g[1]}), narrow<int16_t>({g[2], g[3]})});
  } else if constexpr (sizeof(T) == 2) {
    return narrow<T>({g[0], g[1]});
  } else {
    // Clamps in 64 bits, where the limits of both int32_t and uint32_t fit. The cast then keeps
    // the bit pattern for the vector: 4294967295 of uint32_t travels as -1 and is read as
    // 4294967295 again.
    auto lane = [&](int i) {
      return static_cast<int32_t>(std::min<int64_t>(std::max<int64_t>(g[0].lane[i], std::numeric_limits<T>::min()),
                                                    std::numeric_limits<T>::max()));
    };
    return Vec<T>{_mm_setr_epi32(lane(0), lane(1), lane(2), lane(3))};
  }
}

// Brings one alpha into the form that split gives to samples, so that a constant alpha can meet
// groups of samples in the same formula.
template <class T> GroupOf<T> everywhere(T value) {
  if constexpr (std::is_same_v<T, float>)
    return splat(value);
  else
    return Numbers<T>::whole(value);
}

// compute(group of each vector) for every group.
template <class T, class Compute, class... V> Vec<T> byGroups(Compute compute, V... vectors) {
  // The groups with number i of all vectors belong to the same samples, so compute sees a colour
  // together with its own alpha. The number of groups is known at compile time, and compute has to
  // accept as many arguments as there are vectors.
  Groups<T> result;
  for (size_t i = 0; i < result.size(); ++i) result[i] = compute(split(vectors)[i]...);
  return join<T>(result);
}

// ---- Vectors of samples, composed ----

// x * y / opaque of unsigned samples, to the nearest integer: a product divided by opaque + 1, which is a shift, after
// its own such share has been added to it.
inline Vec<uint8_t> mulDivMax(Vec<uint8_t> x, Vec<uint8_t> y) {
  // With p = a * b this is (p + 128) * 257 >> 16. For 128 * 128, p is 16384, and 16512 * 257 >> 16
  // gives 64, as 16384 / 255 = 64.25. For 255 * 255 it gives 255, so opaque times opaque stays
  // opaque.
  auto half = [](Vec<int16_t> a, Vec<int16_t> b) {
    // The product is at most 65025 and with 128 added 65153, so it fits into 16 bits without a
    // sign. That is why it's taken as uint16_t before the addition and the high multiplication,
    // though it was computed in int16_t.
    return bits<int16_t>(hn::MulHigh(bits<uint16_t>(a * b) + splat<uint16_t>(128), splat<uint16_t>(257)));
  };
  const auto a = widen(x), b = widen(y);
  return narrow<uint8_t>({half(a.low, b.low), half(a.high, b.high)});
}
// The same for 16 bits, where the product needs 32 and is kept in two halves. For 65535 * 2 high
// is 1 and low 65534, share is 2, their sum wraps to 0 with a carry, and the result is 1 + 1 + 0 =
// 2.
inline Vec<uint16_t> mulDivMax(Vec<uint16_t> x, Vec<uint16_t> y) {
  const auto low = x * y, high = hn::MulHigh(x, y);
  // share is the product divided by 65536, rounded by the top bit of low. It can't overflow: high
  // reaches 65534 only for 65535 * 65535, where low is 1 and nothing is added.
  const auto share = high + hn::ShiftRight<15>(low), sum = low + share;
  // An unsigned sum that has wrapped is smaller than either part. The mask is all ones there,
  // which counts as -1, so subtracting it below adds the carry.
  const auto carry = hn::VecFromMask(sum < share);  // -1 for 1
  return high - carry + hn::ShiftRight<15>(sum);
}

// Four of the operations on premultiplied samples need no wider numbers where the samples are unsigned. They compose
// alphas as they do colours.
template <class T, AlphaOp op>
constexpr bool staysNarrow = std::is_unsigned_v<T> && sizeof(T) < 4 &&
                             (op == AlphaOverPremul || op == AlphaInPremul || op == AlphaOutPremul ||
                              op == AlphaPlusPremul);

// A and B are the samples of the two images, a and b their alphas. Not of an unsigned number is
// its maximum less the number, thus the share that an alpha leaves over. Over with A = 100, a =
// 128 and B = 200 in 8 bits gives 100 + 200 * 127 / 255 = 200.
template <AlphaOp op, class V> V composedNarrow(V A, V a, V B, V b) {
  // The sum saturates, since a colour larger than its alpha, which callers may pass, could
  // otherwise wrap round to a dark value.
  if constexpr (op == AlphaOverPremul) return hn::SaturatedAdd(A, mulDivMax(B, hn::Not(a)));
  if constexpr (op == AlphaInPremul) return mulDivMax(A, b);
  if constexpr (op == AlphaOutPremul) return mulDivMax(A, hn::Not(b));
  // What remains is AlphaPlusPremul, because staysNarrow admits no fifth operation. Anyone who
  // adds one there has to add its formula here too, or it would be computed as a sum.
  return hn::SaturatedAdd(A, B);
}

// One group of one operation. Integers also need to know where their alphas come from, which
// `source` tells; the formula for floats doesn't take it.
template <class T, Source source, AlphaOp op>
GroupOf<T> composedGroup(GroupOf<T> A, GroupOf<T> a, GroupOf<T> B, GroupOf<T> b) {
  if constexpr (std::is_same_v<T, float>)
    return colourOfFloats<op>(A, a, B, b);
  else
    return colour<T, source, op>(A, a, B, b);
}
// Chooses between the narrow formulas, which work on whole vectors, and the wider ones, for which
// samples and alphas are split alike into groups.
template <class T, Source source, AlphaOp op> Vec<T> composedColours(Vec<T> A, Vec<T> a, Vec<T> B, Vec<T> b) {
  if constexpr (staysNarrow<T, op>)
    return composedNarrow<op>(A, a, B, b);
  else
    return byGroups<T>([](auto... group) { return composedGroup<T, source, op>(group...); }, A, a, B, b);
}
// The alpha of the result depends on the two alphas alone. In the narrow formulas an alpha passes
// as its own colour, so a stands for A and b for B.
template <class T, Source source, AlphaOp op> Vec<T> composedAlphas(Vec<T> a, Vec<T> b) {
  // Maps an operation to its premultiplied form and leaves one that is premultiplied already as it
  // is. This relies on the enumeration: the premultiplied operations have to follow the others in
  // the same order.
  constexpr AlphaOp premultiplied = AlphaOp(op % AlphaOverPremul + AlphaOverPremul);
  if constexpr (staysNarrow<T, premultiplied>)
    return composedNarrow<premultiplied>(a, a, b, b);
  else if constexpr (std::is_same_v<T, float>)
    return alphaOfFloats<op>(a, b);
  else
    return byGroups<T>([](auto... group) { return resultAlpha<T, source, op>(group...); }, a, b);
}

// ---- Operations for the row driver ----

template <class T, AlphaOp op> struct WithConstants {
  // The alphas of the whole first and second image. Callers fill them by position, as {alpha1,
  // alpha2}, so their order matters.
  T alphaA, alphaB;
  Vec<T> operator()(Vec<T> A, Vec<T> B) const {
    if constexpr (staysNarrow<T, op>) return composedNarrow<op>(A, splat(alphaA), B, splat(alphaB));
    // The constants are spread into groups outside the lambda and captured, so only the samples
    // are split.
    const auto a = everywhere(alphaA), b = everywhere(alphaB);
    return byGroups<T>([&](auto x, auto y) { return composedGroup<T, Constants, op>(x, a, y, b); }, A, B);
  }
};

// The fourth channel in all four places. Samples of 32 bits are computed one by one, and the compiler saves much where
// it sees that four alphas are one number.
template <class T> Vec<T> alphaOf(Vec<T> pixels) {
  // With 32 bits a vector is a single pixel, and its alpha is lane 3.
  if constexpr (sizeof(T) == 4) return splat(hn::ExtractLane(pixels, 3));
  // Setting the bits of 3 * sizeof(T) in a byte's index leads to the alpha of the same pixel. For
  // 8 bits, i | 3 sends bytes 4 to 7 to byte 7. For 16 bits, i | 6 sends bytes 0 and 1 to 6 and 7,
  // and the lowest bit keeps the two halves of the sample in order.
  return bits<T>(hn::TableLookupBytes(bits<uint8_t>(pixels), byteVector<[](int i) { return i | 3 * sizeof(T); }>()));
}

// Composes interleaved pixels whose fourth channel is their alpha, colours and alpha in one go.
template <class T, AlphaOp op> struct Pixels {
  Vec<T> operator()(Vec<T> A, Vec<T> B) const {
    const Vec<T> a = alphaOf<T>(A), b = alphaOf<T>(B);
    // No blending is needed here: in the fourth place A equals a and B equals b, so the formula
    // for colours gives the alpha as well.
    if constexpr (staysNarrow<T, op>) return composedNarrow<op>(A, a, B, b);
    // The wider formulas differ for colours and alphas. Both are computed for all places, and
    // everyFourth picks the alpha where it belongs.
    return hn::IfVecThenElse(everyFourth<T>(), composedAlphas<T, EachPixel, op>(a, b),
                             composedColours<T, EachPixel, op>(A, a, B, b));
  }
};

// The parameters come in the order in which composePlanes lists its images: each colour is
// followed by the alpha plane of the same image.
template <class T, AlphaOp op> struct ColourPlane {
  Vec<T> operator()(Vec<T> A, Vec<T> alphaA, Vec<T> B, Vec<T> alphaB) const {
    return composedColours<T, Plane, op>(A, alphaA, B, alphaB);
  }
};

// For planes and images that hold nothing but alphas. The operation comes from the callers without
// its premultiplied form, as both forms give the same alphas.
template <class T, AlphaOp op> struct Alphas {
  Vec<T> operator()(Vec<T> A, Vec<T> B) const { return composedAlphas<T, AlphasAlone, op>(A, B); }
};

// Calls `work` with the operation as a template argument.
template <class Work> Status withOperation(AlphaOp op, Work work) {
  // Turns the value known at run time into a template argument, so that the choice is made once
  // per image and not per vector. Each case compiles the caller's whole loop anew. `work` is a
  // lambda with a template parameter, which is why its operator() is named.
  switch (op) {
// clang-format off
#define CASE(name) case name: work.template operator()<name>(); return StatusOk;
    // `work` returns nothing, so a listed operation ends in StatusOk. Whatever can fail has to be
    // checked before.
    CASE(AlphaOver) CASE(AlphaIn) CASE(AlphaOut) CASE(AlphaAtop) CASE(AlphaXor) CASE(AlphaPlus)
    CASE(AlphaOverPremul) CASE(AlphaInPremul) CASE(AlphaOutPremul) CASE(AlphaAtopPremul) CASE(AlphaXorPremul)
    CASE(AlphaPlusPremul)
#undef CASE
    // clang-format on
  }
  // Reached by values that aren't listed. `work` hasn't run then, and the destination is as it
  // was.
  return StatusAlphaOpError;
}

// ---- An alpha for each pixel ----

template <class T>
Status composePixels(const T* src1, int src1Step, const T* src2, int src2Step, T* dst, int dstStep, RoiSize size,
                     AlphaOp op) {
  // Pointers and sizes are checked before the operation, so an unknown operation is reported only
  // if these are in order.
  if (Status s = firstError({pointers(src1, src2, dst), sides(size)})) return s;
  return withOperation(op, [&]<AlphaOp known>() {
    // C4 and not AC4, because the alpha of the result is written too. The first image becomes A
    // and the second B, and most operations change if they are swapped.
    forEach<C4>(size, Image(dst, dstStep), Pixels<T, known>(), Image(src1, src1Step), Image(src2, src2Step));
  });
}

template <class T>
Status composeAlphas(const T* src1, int src1Step, const T* src2, int src2Step, T* dst, int dstStep, RoiSize size,
                     AlphaOp op) {
  if (Status s = firstError({pointers(src1, src2, dst), sides(size)})) return s;
  return withOperation(op, [&]<AlphaOp known>() {
    // Every sample is an alpha of its own, hence C1. The remainder folds each premultiplied
    // operation onto its plain one, which halves the number of loops compiled.
    forEach<C1>(size, Image(dst, dstStep), Alphas<T, AlphaOp(known % AlphaOverPremul)>(), Image(src1, src1Step),
                Image(src2, src2Step));
  });
}

// Checks the entries of an array of planes, so the array itself must be known not to be null. T
// may be const, which lets it serve sources and destinations.
template <class T> Status fourPlanes(T* const* planes) { return pointers(planes[0], planes[1], planes[2], planes[3]); }

// The alpha plane last: in place it is the second image's, which every colour needs as it was.
template <class T>
Status composePlanes(const T* const* src1, int src1Step, const T* const* src2, int src2Step, T* const* dst, int dstStep,
                     RoiSize size, AlphaOp op) {
  // The arrays come first and on their own: all parts of the list in the next line are evaluated
  // before firstError is called, and fourPlanes reads from the arrays.
  if (Status s = pointers(src1, src2, dst)) return s;
  if (Status s = firstError({fourPlanes(src1), fourPlanes(src2), fourPlanes(dst), sides(size)})) return s;
  // Both alpha planes are read again for each of the three colours.
  const Image alpha1(src1[3], src1Step), alpha2(src2[3], src2Step);
  return withOperation(op, [&]<AlphaOp known>() {
    for (int i = 0; i < 3; ++i)
      forEach<C1>(size, Image(dst[i], dstStep), ColourPlane<T, known>(), Image(src1[i], src1Step), alpha1,
                  Image(src2[i], src2Step), alpha2);
    forEach<C1>(size, Image(dst[3], dstStep), Alphas<T, AlphaOp(known % AlphaOverPremul)>(), alpha1, alpha2);
  });
}

// ---- One alpha for each image ----

// Whether a source can be read in vectors: it is the destination, or shares no byte with it.
template <class T> bool readsFreely(Image<T> dst, Image<const T> src, size_t rowBytes, int height) {
  // The same place with the same step means that each sample is read where its own result goes.
  // With a single row the step plays no part.
  if (dst.first == src.first && (dst.step == src.step || height == 1)) return true;
  // The bytes from the first row to the last, the gaps between rows included. With a negative step
  // the last row lies lowest, hence min and max. Addresses are compared as integers, since
  // comparing pointers into different objects has no defined order.
  auto span = [&](auto image) {
    const auto first = reinterpret_cast<uintptr_t>(image.first),
               last = reinterpret_cast<uintptr_t>(image.row(height - 1));
    return std::pair(std::min(first, last), std::max(first, last) + rowBytes);
  };
  const auto [dstBegin, dstEnd] = span(dst);
  const auto [srcBegin, srcEnd] = span(src);
  // The ends are exclusive, so ranges that merely touch don't overlap. Two images side by side in
  // a larger one do overlap by this measure, though they share no byte; inOrder then asks again
  // for each row.
  return dstEnd <= srcBegin || srcEnd <= dstBegin;
}

// Results as if samples were computed one after the other, each of which sees the results before it. Images that
// overlap are taken row by row, because most lie side by side in a larger one; rows that do, `unit` elements at a time.
template <class Layout, size_t unit, class T, class Operation>
void inOrder(RoiSize size, Image<T> dst, Operation operation, Image<const T> src1, Image<const T> src2) {
  // Samples in a row, with all channels counted, also one that isn't written.
  const size_t n = static_cast<size_t>(size.width) * Layout::channels;
  // Both sources have to pass. One that overlaps the destination with a shift would be read in
  // vectors before the results it should see are stored.
  if (readsFreely(dst, src1, n * sizeof(T), size.height) && readsFreely(dst, src2, n * sizeof(T), size.height)) {
    forEach<Layout>(size, dst, operation, src1, src2);
  } else if (size.height > 1) {
    // Each row is examined again as an image of height 1, so the recursion goes one level deep.
    // Rows go from first to last, and a later row sees what the earlier ones have written.
    for (int y = 0; y < size.height; ++y)
      inOrder<Layout, unit>({size.width, 1}, Image(dst.row(y), 0), operation, Image(src1.row(y), 0),
                            Image(src2.row(y), 0));
  } else {
    // True for AC4, whose fourth channel stays as it was in the destination.
    constexpr bool keepsAlpha = Layout::written < Layout::channels;
    // With a unit of 1 the alpha places are skipped: for two pixels of AC4, i runs through 0, 1,
    // 2, 4, 5 and 6. With a unit of 4 whole pixels go to the operation, and rows::all is told to
    // leave the alpha alone.
    for (size_t i = 0; i < n; i += unit)
      if (unit > 1 || !keepsAlpha || i % 4 != 3)
        rows::all<keepsAlpha && (unit > 1)>(unit, 1, Image(dst.first + i, 0), operation, Image(src1.first + i, 0),
                                            Image(src2.first + i, 0));
  }
}

// These operations weigh the first image by the second one's alpha and don't use its colours.
constexpr bool readsFirstOnly(AlphaOp op) {
  return op == AlphaIn || op == AlphaOut || op == AlphaInPremul || op == AlphaOutPremul;
}

template <class Layout, class T>
Status composeWithConstants(const T* src1, int src1Step, T alpha1, const T* src2, int src2Step, T alpha2, T* dst,
                            int dstStep, RoiSize size, AlphaOp op) {
  if (Status s = firstError({pointers(src1, src2, dst), sides(size)})) return s;
  const Image first(src1, src1Step), second(src2, src2Step);
  return withOperation(op, [&]<AlphaOp known>() {
    // Where the second image isn't needed, the first is passed twice. Its overlap with the
    // destination then can't force the slow path, and its pixels aren't read. Samples don't depend
    // on their neighbours, so the unit is 1.
    inOrder<Layout, 1>(size, Image(dst, dstStep), WithConstants<T, known>{alpha1, alpha2}, first,
                       readsFirstOnly(known) ? first : second);
  });
}

template <class T>
Status composePlanesWithConstants(const T* const* src1, int src1Step, T alpha1, const T* const* src2, int src2Step,
                                  T alpha2, T* const* dst, int dstStep, RoiSize size, AlphaOp op) {
  // As in composePlanes, the arrays have to be checked before their entries are read.
  if (Status s = pointers(src1, src2, dst)) return s;
  if (Status s = firstError({fourPlanes(src1), fourPlanes(src2), fourPlanes(dst), sides(size)})) return s;
  Status result = StatusOk;
  // The three colours only: the alpha planes must be given but are neither read nor written, as
  // with AC4. An unknown operation ends the loop at the first plane, before anything is written.
  for (int i = 0; i < 3 && result == StatusOk; ++i)
    result = composeWithConstants<C1>(src1[i], src1Step, alpha1, src2[i], src2Step, alpha2, dst[i], dstStep, size, op);
  return result;
}

// ---- Colours multiplied by their alpha ----

template <class T> struct PremultiplyPixels {
  // The alpha is put back, because the multiplication covers all four places and would square it:
  // 128 would become 64.
  Vec<T> operator()(Vec<T> v) const { return hn::IfVecThenElse(everyFourth<T>(), v, mulDivMax(v, alphaOf<T>(v))); }
};
// Multiplies every sample by an alpha from outside, be it from a plane or a constant.
template <class T> struct Premultiply {
  Vec<T> operator()(Vec<T> v, Vec<T> alpha) const { return mulDivMax(v, alpha); }
};
// For pixels that get a constant alpha: the colours are multiplied by it, and it replaces the
// alpha they had.
template <class T> struct PremultiplyAndSetAlpha {
  Vec<T> operator()(Vec<T> v, Vec<T> alpha) const {
    return hn::IfVecThenElse(everyFourth<T>(), alpha, mulDivMax(v, alpha));
  }
};
// Hands its source on unchanged, which makes forEach copy a plane or fill it with a constant.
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
  // The arrays first, then their entries, as in composePlanes.
  if (Status s = pointers(src, dst)) return s;
  if (Status s = firstError({fourPlanes(src), fourPlanes(dst), sides(size)})) return s;
  const Image alpha(src[3], srcStep);
  for (int i = 0; i < 3; ++i)
    forEach<C1>(size, Image(dst[i], dstStep), Premultiply<T>(), Image(src[i], srcStep), alpha);
  // The alpha plane itself isn't multiplied. In place it's there already; otherwise it's copied,
  // also if just the steps differ, as the rows then lie elsewhere.
  if (dst[3] != src[3] || dstStep != srcStep) forEach<C1>(size, Image(dst[3], dstStep), Take(), alpha);
  return StatusOk;
}

template <class Layout, class T>
Status premultiplyBy(const T* src, int srcStep, T alpha, T* dst, int dstStep, RoiSize size) {
  if (Status s = firstError({pointers(src, dst), sides(size)})) return s;
  // One number for all samples, whatever their channel. It points to the parameter, which lives
  // until the loops below are done.
  const Constant<C1, T> same(&alpha);
  // For AC4 the loop runs as C4, so that the fourth channel is written and receives the new alpha.
  // In the other layouts all channels are multiplied alike, the fourth of C4 too.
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
  // The status can be dropped: premultiplyBy fails only for pointers and sizes, and those of all
  // planes have been checked above.
  for (int i = 0; i < 3; ++i) premultiplyBy<C1>(src[i], srcStep, alpha, dst[i], dstStep, size);
  // The constant fills the alpha plane of the result. The one of the source isn't read.
  forEach<C1>(size, Image(dst[3], dstStep), Take(), Constant<C1, T>(&alpha));
  return StatusOk;
}

// ---- Key colours ----

template <class T> struct ReplaceKey {
  // The key in every lane. As a lane is a whole pixel, one comparison covers all its channels, the
  // fourth included.
  Vec<T> key;
  Vec<T> operator()(Vec<T> a, Vec<T> b) const { return hn::IfThenElse(hn::Eq(a, key), b, a); }
};

// One element of T holds a whole pixel.
template <class T>
Status replaceKey(const void* src1, int src1Step, const void* src2, int src2Step, void* dst, int dstStep, RoiSize size,
                  const void* key) {
  // The width of T decides what a pixel is: uint32_t for four channels of 8 bits, uint64_t for
  // four of 16. Signed samples come as unsigned ones, which changes nothing, since only equality
  // of bits counts.
  if (Status s = firstError({pointers(src1, src2, dst, key), sides(size), steps(src1Step, src2Step, dstStep)}))
    return s;
  forEach<C1>(size, Image(static_cast<T*>(dst), dstStep), ReplaceKey<T>{splat(loadOne<T>(key))},
              Image(static_cast<const T*>(src1), src1Step), Image(static_cast<const T*>(src2), src2Step));
  return StatusOk;
}

// Of the three vectors that pixels of three channels fill, number `part`. `shown` has an element for each pixel.
template <int part, class T> void choose(Vec<T> shown, const T* a, const T* b, T* to) {
  // Spreads one mask element per pixel over the pixel's three samples. Byte i of this vector is
  // byte 16 * part + i of the pixels, and dividing by a pixel's size gives the pixel's number. For
  // 8 bits and part 1, bytes 0 and 1 belong to pixel 5 and bytes 2 to 4 to pixel 6.
  const auto samples = hn::TableLookupBytes(
      bits<uint8_t>(shown), byteVector<[](int i) { return (16 * part + i) / (3 * sizeof(T)) * sizeof(T); }>());
  constexpr size_t first = part * lanes<T>;
  // Both sources are loaded before the result is stored to the same offset, so the destination may
  // be either of them.
  store(hn::IfVecThenElse(bits<T>(samples), load(b + first), load(a + first)), to + first);
}

template <class T>
Status replaceKeyOfThree(const void* src1, int src1Step, const void* src2, int src2Step, void* dst, int dstStep,
                         RoiSize size, const void* key) {
  if (Status s = firstError({pointers(src1, src2, dst, key), sides(size), steps(src1Step, src2Step, dstStep)}))
    return s;
  // The key as one pixel: its bytes serve the comparison of single pixels below, its three samples
  // the vectors.
  const auto wanted = *static_cast<const Pixel<T, 3>*>(key);
  const Vec<T> wanted0 = splat(wanted[0]), wanted1 = splat(wanted[1]), wanted2 = splat(wanted[2]);
  // n counts samples and the steps count pixels, which is why n is divided by 3 and x multiplied
  // by it.
  auto row = [=](size_t n, T* to, const T* a, const T* b) {
    // The last step may repeat pixels of the one before. They come out the same, in place too.
    planes::steps<T>(
        n / 3,
        [=](size_t x) {
          Vec<T> c0, c1, c2;
          // Separates the channels, so that each is compared with its own part of the key, and
          // lane j of the three vectors belongs to the same pixel.
          hn::LoadInterleaved3(Tag<T>(), a + 3 * x, c0, c1, c2);
          // A pixel is replaced only if all three channels match.
          const auto shown = hn::VecFromMask(hn::And(hn::And(c0 == wanted0, c1 == wanted1), c2 == wanted2));
          choose<0>(shown, a + 3 * x, b + 3 * x, to + 3 * x);
          choose<1>(shown, a + 3 * x, b + 3 * x, to + 3 * x);
          choose<2>(shown, a + 3 * x, b + 3 * x, to + 3 * x);
        },
        [=](size_t x) {
          const bool shown = std::memcmp(a + 3 * x, wanted.bytes, sizeof wanted) == 0;
          // In place the source and the destination are the same bytes, which memmove allows and
          // memcpy doesn't.
          std::memmove(to + 3 * x, (shown ? b : a) + 3 * x, sizeof wanted);
        });
  };
  // runRows is given the width in samples, as the images are of T and not of pixels.
  runRows(3 * static_cast<size_t>(size.width), size.height, row, Image(static_cast<T*>(dst), dstStep),
          Image(static_cast<const T*>(src1), src1Step), Image(static_cast<const T*>(src2), src2Step));
  return StatusOk;
}

// Shows the second image untouched where the first has the key colour, and composes the two
// elsewhere.
template <AlphaOp op> struct ComposeButKey {
  WithConstants<uint8_t, op> compose;
  Vec<uint32_t> key;
  Vec<uint8_t> operator()(Vec<uint8_t> a, Vec<uint8_t> b) const {
    // The four bytes of a pixel are compared as one number, so the fourth channel of the first
    // image has to match as well.
    const auto shown = bits<uint8_t>(hn::VecFromMask(bits<uint32_t>(a) == key));
    return hn::IfVecThenElse(shown, b, compose(a, b));
  }
};

Status composeButKey(const uint8_t* src1, int src1Step, uint8_t alpha1, const uint8_t* src2, int src2Step,
                     uint8_t alpha2, uint8_t* dst, int dstStep, RoiSize size, const uint8_t* key, AlphaOp op) {
  // Premultiplied operations are refused here. withOperation knows them, so without this check it
  // would return StatusOk and the destination would be left as it was.
  if (Status s = firstError({pointers(src1, src2, dst, key), sides(size),
                             require(op >= AlphaOver && op <= AlphaPlus, StatusAlphaOpError)}))
    return s;
  return withOperation(op, [&]<AlphaOp known>() {
    // Keeps loops for the refused operations from being compiled. The unit is 4 because the key is
    // compared with whole pixels. The second image is passed for In and Out too, since it shows
    // through wherever the key matches.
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
// In place the destination is the second source, never the first. For planes that means the second
// image's alpha plane is overwritten, which composePlanes leaves until last.
#define ALPHA_COMP_IN_PLACE(name, C, D, function)                                                                    \
  extern "C" Status name(C src, int32_t srcStep, D srcDst, int32_t srcDstStep, RoiSize roiSize, AlphaOp alphaType) { \
    return function(src, srcStep, srcDst, srcDstStep, srcDst, srcDstStep, roiSize, alphaType);                       \
  }
// Defines two functions, with R and IR added to the stem. In place the second alpha follows
// srcDst, the image it belongs to.
#define ALPHA_COMP_C(stem, T, C, D, function)                                                                  \
  extern "C" Status stem##R(C src1, int32_t src1Step, T alpha1, C src2, int32_t src2Step, T alpha2, D dst,     \
                            int32_t dstStep, RoiSize roiSize, AlphaOp alphaType) {                             \
    return function(src1, src1Step, alpha1, src2, src2Step, alpha2, dst, dstStep, roiSize, alphaType);         \
  }                                                                                                            \
  extern "C" Status stem##IR(C src, int32_t srcStep, T alpha1, D srcDst, int32_t srcDstStep, T alpha2,         \
                             RoiSize roiSize, AlphaOp alphaType) {                                             \
    return function(src, srcStep, alpha1, srcDst, srcDstStep, alpha2, srcDst, srcDstStep, roiSize, alphaType); \
  }
// Here the single source is the destination in place, so pointers and steps are the same on both
// sides, which premultiplyPlanes looks for to leave out its copy of the alpha.
#define ALPHA_PREMUL(stem, C, D, function)                                                     \
  extern "C" Status stem##R(C src, int32_t srcStep, D dst, int32_t dstStep, RoiSize roiSize) { \
    return function(src, srcStep, dst, dstStep, roiSize);                                      \
  }                                                                                            \
  extern "C" Status stem##IR(D srcDst, int32_t srcDstStep, RoiSize roiSize) {                  \
    return function(srcDst, srcDstStep, srcDst, srcDstStep, roiSize);                          \
  }
// In place the alpha comes first in the public function, but after the source in the one that is
// called.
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
ALPHA_COMP(ozriAlphaComp_32f_AC4R, const float*, float*, composePixels<float>)
ALPHA_COMP_IN_PLACE(ozriAlphaComp_32f_AC4IR, const float*, float*, composePixels<float>)
ALPHA_COMP(ozriAlphaComp_32f_AC1R, const float*, float*, composeAlphas<float>)
ALPHA_COMP(ozriAlphaComp_32s_AC4R, const int32_t*, int32_t*, composePixels<int32_t>)
ALPHA_COMP_IN_PLACE(ozriAlphaComp_32s_AC4IR, const int32_t*, int32_t*, composePixels<int32_t>)
ALPHA_COMP(ozriAlphaComp_32s_AC1R, const int32_t*, int32_t*, composeAlphas<int32_t>)
ALPHA_COMP(ozriAlphaComp_32u_AC4R, const uint32_t*, uint32_t*, composePixels<uint32_t>)
ALPHA_COMP_IN_PLACE(ozriAlphaComp_32u_AC4IR, const uint32_t*, uint32_t*, composePixels<uint32_t>)
ALPHA_COMP(ozriAlphaComp_32u_AC1R, const uint32_t*, uint32_t*, composeAlphas<uint32_t>)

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
ALPHA_COMP_C(ozriAlphaCompC_32f_C1, float, const float*, float*, composeWithConstants<C1>)
ALPHA_COMP_C(ozriAlphaCompC_32s_C1, int32_t, const int32_t*, int32_t*, composeWithConstants<C1>)
ALPHA_COMP_C(ozriAlphaCompC_32u_C1, uint32_t, const uint32_t*, uint32_t*, composeWithConstants<C1>)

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
  // colorKey has to hold four samples, though the fourth channel of dst isn't written.
  return composeButKey(src1, src1Step, alpha1, src2, src2Step, alpha2, dst, dstStep, roiSize, colorKey, alphaType);
}
