// One plain reference for functions whose result at an element depends on that element alone: every layout, widths
// around the length of a vector, rows back to back and apart, in place and not, with unmapped memory at both ends.
#pragma once

#include <gtest/gtest.h>

#include <cmath>
#include <functional>
#include <string>

#include "ozri.h"
#include "tests/rig/elements.h"
#include "tests/rig/guarded.h"

// x divided by 2 to the power of factor, halves to even, clamped to T.
template <class T> T scaledResult(int64_t x, int factor) {
  return clamped<T>(std::nearbyint(std::ldexp(static_cast<double>(x), -std::max(factor, -100))));
}

inline const int widths[] = {1, 2, 3, 5, 7, 11, 15, 16, 17, 31, 33, 47, 48, 49, 65, 97};

// call(a, b, dst, size) runs the function on images a and b, with b or dst ignored where it has none;
// expected(element of a, element of b, channel) gives the result. In place, dst is b.
template <class A, class B = A, class Dst = A> struct Calls {
  using Function = std::function<Status(GuardedImage<A>&, GuardedImage<B>&, GuardedImage<Dst>&, RoiSize)>;
  using Rule = std::function<Dst(A, B, int)>;
};
template <class A, class B = A, class Dst = A>
void compareWithReference(const std::string& what, Layout layout, bool inPlace,
                          typename Calls<A, B, Dst>::Function call, typename Calls<A, B, Dst>::Rule expected) {
  unsigned seed = 1;
  for (int width : widths)
    for (int padding : {0, 5})
      for (auto guard : {GuardedBlock::Behind, GuardedBlock::Before}) {
        // Short rows are worked on side by side, some 200 at a time.
        const int height = width == 7 && padding && layout.channels == 1 ? 200 : 3;
        GuardedImage<A> a(width, height, layout.channels, padding, guard);
        GuardedImage<B> b(width, height, layout.channels, padding, guard);
        GuardedImage<Dst> dst(width, height, layout.channels, padding, guard);
        a.fill(Values<A>(++seed));
        b.fill(Values<B>(++seed));
        GuardedImage<Dst> wanted(width, height, layout.channels, padding, guard);
        GuardedImage<Dst>* result = &dst;
        if constexpr (std::is_same_v<B, Dst>)
          if (inPlace) {
            wanted.restore(b.bytes());
            result = &b;
          }
        for (int y = 0; y < height; ++y)
          for (int x = 0; x < width; ++x)
            for (int c = 0; c < layout.written; ++c) wanted.set(x, y, c, expected(a.get(x, y, c), b.get(x, y, c), c));
        const auto before = a.bytes();
        ASSERT_GE(call(a, b, *result, RoiSize{width, height}), StatusOk) << what;  // with a warning, the work is done
        ASSERT_EQ(result->bytes(), wanted.bytes()) << what << " width " << width << " padding " << padding;
        ASSERT_EQ(a.bytes(), before) << what;
      }
}

// Both placements of a function of two images, whose second is the image that is worked on in place.
// rule(first, second, channel) gives the result; extra are the arguments behind the size.
template <class T, class Rule, class... Extra>
void checkTwoImages(const std::string& what, Layout layout,
                    Status (*out)(const T*, int32_t, const T*, int32_t, T*, int32_t, RoiSize, Extra...),
                    Status (*in)(const T*, int32_t, T*, int32_t, RoiSize, Extra...), Rule rule,
                    std::type_identity_t<Extra>... extra) {
  compareWithReference<T>(
      what, layout, false,
      [=](auto& a, auto& b, auto& dst, RoiSize size) { return out(IMAGE(a), IMAGE(b), IMAGE(dst), size, extra...); },
      rule);
  compareWithReference<T>(
      what + " in place", layout, true,
      [=](auto& a, auto& b, auto&, RoiSize size) { return in(IMAGE(a), IMAGE(b), size, extra...); }, rule);
}

// The same for one image: rule(element, channel) gives the result.
template <class T, class Rule, class... Extra>
void checkOneImage(const std::string& what, Layout layout,
                   Status (*out)(const T*, int32_t, T*, int32_t, RoiSize, Extra...),
                   Status (*in)(T*, int32_t, RoiSize, Extra...), Rule rule, std::type_identity_t<Extra>... extra) {
  auto ruleOfOne = [&](T, T element, int channel) { return rule(element, channel); };
  compareWithReference<T>(
      what, layout, false,
      [=](auto&, auto& b, auto& dst, RoiSize size) { return out(IMAGE(b), IMAGE(dst), size, extra...); }, ruleOfOne);
  compareWithReference<T>(
      what + " in place", layout, true,
      [=](auto&, auto& b, auto&, RoiSize size) { return in(IMAGE(b), size, extra...); }, ruleOfOne);
}

// The same for an image and a constant, which a function takes as a value (C1) or as an array.
// rule(value, element, channel) gives the result.
template <class T, class Value, class Rule, class... Extra>
void checkConstant(const std::string& what, Layout layout,
                   Status (*out)(const T*, int32_t, Value, T*, int32_t, RoiSize, Extra...),
                   Status (*in)(Value, T*, int32_t, RoiSize, Extra...), const int (&numbers)[4], Rule rule,
                   std::type_identity_t<Extra>... extra) {
  using Number = std::remove_const_t<std::remove_pointer_t<Value>>;
  const Number values[4] = {Number(numbers[0]), Number(numbers[1]), Number(numbers[2]), Number(numbers[3])};
  Value value;
  if constexpr (std::is_pointer_v<Value>)
    value = values;
  else
    value = values[0];
  auto ruleOfOne = [&](T, T element, int channel) { return rule(values[channel], element, channel); };
  compareWithReference<T>(
      what, layout, false,
      [=](auto&, auto& b, auto& dst, RoiSize size) { return out(IMAGE(b), value, IMAGE(dst), size, extra...); },
      ruleOfOne);
  compareWithReference<T>(
      what + " in place", layout, true,
      [=](auto&, auto& b, auto&, RoiSize size) { return in(value, IMAGE(b), size, extra...); }, ruleOfOne);
}

// M(type, layout, end of the name) for each layout that arithmetic comes in.
#define FOR_LAYOUTS(M, type, end) M(type, C1, end) M(type, C3, end) M(type, C4, end) M(type, AC4, end)
