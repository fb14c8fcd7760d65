// Transforms of real lines, with what they have in common for Fourier and cosine transforms.
//
// A line of even length is transformed as half as many complex numbers, each of two samples; two lines of odd length as
// one, a + ib. From the transform of either the spectra are taken apart, and for an inverse one they are put together.
//
// A Form tells where samples lie in a line, and what becomes of its spectrum:
//
//   form.sample(line, n, part), putSample(...)       sample n
//   form.samples(line, n, part), putSamples(...)     samples n and n + 1, n even, as one complex number
//   form.number(line, k, part), putNumber(...)       number k of the spectrum, for 0 < k < length / 2
//   form.ends(line, part), putEnds(...)              numbers 0 and length / 2, which are real, as one complex number
#pragma once

#include <cmath>

#include "transform/lines.h"
#include "transform/walk.h"

namespace ozri {

// Memory for work areas, from a boundary of 64 bytes on.
struct WorkMemory {
  char* first;
  int64_t bytes;
};

// Room for a batch of lines side by side. Only a TransformArea knows whether there is any.
template <class B> struct RoomFor {
  const Steps& steps;
  const WorkArea<typename B::V, B::parts> work;
};

// Where lines are transformed.
class TransformArea {
 public:
  TransformArea(const void* record, const Plan& plan, WorkMemory memory) : steps(record, plan), memory(memory) {}

  bool hasRoomFor(int lanes) const { return bytesFor(lanes) <= memory.bytes; }
  // Calls transform(RoomFor<B>) where there is as much, and says whether there was.
  template <class B, class Transform> bool withRoomFor(Transform transform) const {
    using Number = Complex<typename B::V>;
    if (!hasRoomFor(B::parts * sizeof(Number) / sizeof(Root))) return false;
    transform(RoomFor<B>{steps, {reinterpret_cast<Number*>(memory.first)}});
    return true;
  }

  // How much of the stack to take where that has room for more lines side by side than the buffer, else 0. Callers'
  // threads have little of it, and the butterflies of large radices take over 20 KB themselves.
  int64_t bytesOnStack() const {
    const int64_t most = steps.hasLargeRadices ? 72 << 10 : 80 << 10;
    for (int lanes : {8, 4, 1}) {
      if (hasRoomFor(lanes)) return 0;
      if (bytesFor(lanes) <= most) return bytesFor(lanes);
    }
    return 0;
  }

  const Steps steps;
  WorkMemory memory;

 private:
  int64_t bytesFor(int lanes) const { return steps.workLength() * int64_t(sizeof(Root)) * lanes; }
};

// Calls transform(area), which lies in the caller's buffer or on the stack.
template <class Transform> void withArea(const void* record, const Plan& plan, WorkMemory buffer, Transform transform) {
  TransformArea area(record, plan, buffer);
  if (const int64_t bytes = area.bytesOnStack())
    area.memory = {atBoundary64<char>(__builtin_alloca(bytes + 64)), bytes};
  transform(area);
}

// Calls transform(room, channel) for lines one by one: for all channels of a line together, or where the area has no
// room for these, for each alone, so many bytes behind the first. False where there is no room at all, which only very
// long complex rows meet.
template <class Layout, class Transform> bool oneByOne(const TransformArea& area, Transform transform) {
  if constexpr (Layout::channels > 1)
    if (area.withRoomFor<Batch<ChannelsOfLine<Layout::written>, 1>>([&](const auto& room) { transform(room, 0); }))
      return true;
  return area.withRoomFor<Batch<OneLine, 1>>([&](const auto& room) {
    for (int channel = 0; channel < Layout::written; ++channel) transform(room, channel * ptrdiff_t(sizeof(float)));
  });
}
// The same for batches of as many lines as there are and as the area has room for. A single row or column of one
// channel needs none: a Walk fills vectors with its numbers.
template <class Layout, class Unit, class Transform>
bool inBatches(const TransformArea& area, int count, Transform transform) {
  const auto together = [&](const auto& room) { transform(room, 0); };
  if (count > Unit::lines && area.withRoomFor<Batch<Unit, 2>>(together)) return true;
  if (Layout::channels == 1 && count > 1 && area.withRoomFor<Batch<Unit, 1>>(together)) return true;
  return oneByOne<Layout>(area, transform);
}
template <class Layout, class OfOneChannel>
using UnitFor = std::conditional_t<Layout::channels == 1, OfOneChannel, ChannelsOfLine<Layout::written>>;

// How lines are transformed. Where it is known beforehand, the code for the other way needn't be there.
enum class Way { ByLength, InHalves, InPairs };
template <class B, class Form, Way way = Way::ByLength> class RealLines {
 public:
  using Number = Complex<typename B::V>;
  // With roots for taking spectra apart where lines are transformed in halves.
  RealLines(const RoomFor<B>& room, int length, const Root* roots, Form from, Form to)
      : walk(room.steps, room.work), work(room.work), roots(roots), length(length), from(from), to(to) {}

  void forward(Lines src, Lines dst, int count) const {
    for (int i = 0; i < count; i += inHalves() ? B::lines : 2 * B::lines) {
      const B a(src, i, count - 1), c(dst, i, count - 1);
      if (inHalves()) {
        walk.intoArea(Halves{from, a});
        takeApart(to, c);
      } else {
        walk.intoArea(Pairs{from, a, B(src, i + B::lines, count - 1)});
        takeApart(to, c, B(dst, i + B::lines, count - 1));
      }
    }
  }
  void inverse(Lines src, Lines dst, int count) const {
    // Long rows that compete for the cache are written from the first number to the last.
    const bool straightOn = B::lines >= 4 && isCrowded(dst.line) && length > 1024;
    for (int i = 0; i < count; i += inHalves() ? B::lines : 2 * B::lines) {
      const B a(src, i, count - 1), c(dst, i, count - 1);
      if (inHalves()) {
        putTogether(from, a);
        if (straightOn)
          walk.fromAreaStraightOn(Halves{to, c});
        else
          walk.fromArea(Halves{to, c});
      } else {
        putTogether(from, a, B(src, i + B::lines, count - 1));
        walk.fromArea(Pairs{to, c, B(dst, i + B::lines, count - 1)});
      }
    }
  }

 private:
  bool inHalves() const { return way == Way::ByLength ? roots != nullptr : way == Way::InHalves; }

  // Written by inverse transforms, whose parts are exchanged.
  struct Halves {
    Number load(ptrdiff_t n, int part) const { return form.samples(a, 2 * n, part); }
    void store(ptrdiff_t n, int part, Number z) const { form.putSamples(a, 2 * n, part, exchanged(z)); }
    Form form;
    B a;
  };
  struct Pairs {
    Number load(ptrdiff_t n, int part) const { return {form.sample(a, n, part), form.sample(b, n, part)}; }
    void store(ptrdiff_t n, int part, Number z) const {
      form.putSample(a, n, part, z.im), form.putSample(b, n, part, z.re);
    }
    Form form;
    B a, b;
  };

  // z and the number y opposite to it hold what a real line a and a line b times i give: the numbers of both spectra.
  struct Both {
    Number a, b;
  };
  [[gnu::always_inline]] static Both apart(Number z, Number y) {
    return {Number{z.re + y.re, z.im - y.im} * 0.5f, Number{z.im + y.im, y.re - z.re} * 0.5f};
  }

  void takeApart(Form form, B a) const {
    const ptrdiff_t half = length / 2;
    for (int part = 0; part < B::parts; ++part) {
      const Number z = work.load(0, part);
      form.putEnds(a, part, {z.re + z.im, z.re - z.im});
    }
    for (ptrdiff_t k = 1; 2 * k <= half; ++k)
      for (int part = 0; part < B::parts; ++part) {
        const Both both = apart(work.load(k, part), work.load(half - k, part));
        const Number turned = both.b * roots[k], sum = both.a + turned, difference = both.a - turned;
        form.putNumber(a, k, part, sum);
        form.putNumber(a, half - k, part, conjugate(difference));
      }
  }
  void putTogether(Form form, B a) const {
    const ptrdiff_t half = length / 2;
    for (int part = 0; part < B::parts; ++part) {
      const Number ends = form.ends(a, part);
      work.store(0, part, {ends.re - ends.im, ends.re + ends.im});
    }
    for (ptrdiff_t k = 1; 2 * k <= half; ++k)
      for (int part = 0; part < B::parts; ++part) {
        const Number x = form.number(a, k, part), y = conjugate(form.number(a, half - k, part));
        const Number sum = x + y, turned = (x - y) * conjugate(roots[k]);
        work.store(k, part, {sum.im + turned.re, sum.re - turned.im});
        work.store(half - k, part, {turned.re - sum.im, sum.re + turned.im});
      }
  }

  void takeApart(Form form, B a, B b) const {
    for (int part = 0; part < B::parts; ++part) {
      const Number first = work.load(0, part), last = work.load(length / 2, part);
      form.putEnds(a, part, {first.re, last.re}), form.putEnds(b, part, {first.im, last.im});
    }
    for (ptrdiff_t k = 1; 2 * k < length; ++k)
      for (int part = 0; part < B::parts; ++part) {
        const Both both = apart(work.load(k, part), work.load(length - k, part));
        form.putNumber(a, k, part, both.a), form.putNumber(b, k, part, both.b);
      }
  }
  void putTogether(Form form, B a, B b) const {
    for (int part = 0; part < B::parts; ++part) {
      const Number x = form.ends(a, part), y = form.ends(b, part);
      if (length % 2 == 0) work.store(length / 2, part, {y.im, x.im});
      work.store(0, part, {y.re, x.re});
    }
    for (ptrdiff_t k = 1; 2 * k < length; ++k)
      for (int part = 0; part < B::parts; ++part) {
        const Number x = form.number(a, k, part), y = form.number(b, k, part);
        work.store(k, part, {x.im + y.re, x.re - y.im});
        work.store(length - k, part, {y.re - x.im, x.re + y.im});
      }
  }

  const Walk<typename B::V, B::parts> walk;
  const WorkArea<typename B::V, B::parts> work;
  const Root* roots;
  const int length;
  const Form from, to;
};

}  // namespace ozri
