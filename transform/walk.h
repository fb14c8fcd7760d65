// The transform of lines of numbers, several of them side by side.
//
//   Steps steps(record, record->row);                  prepared by preparePlan (transform/plan.h)
//   Walk<V, parts> walk(steps, {work});                work: parts * steps.workLength() Complex<V>
//   walk.transform(from, to);
//
// `from` and `to` hand out and take numbers by their place in the line: from.load(n, part), to.store(k, part, number).
// They may be the same lines. transform/lines.h has them for images. Vectors hold a line in each lane; `parts` of them
// go together where it pays to share roots, or to use whole cache lines.
//
// For a convolution the order of the spectrum doesn't matter, so it can stay in the work area:
//
//   load the lines into it; walk.scramble(); multiply by a spectrum that scramble() left too; exchange the parts of
//   every number; walk.restore(); and exchange them again
//
// which gives the inverse transform, not divided by the length.
#pragma once

#include "transform/plan.h"

namespace ozri {

template <class V, int parts> struct WorkArea {
  Complex<V>* first;

  WorkArea from(int64_t n) const { return {first + n * parts}; }
  Complex<V> load(int n, int part) const {
    if constexpr (std::is_same_v<V, float>) return loadOne<Complex<V>>(first + n);  // perhaps a row at any address
    return first[n * parts + part];
  }
  void store(int n, int part, Complex<V> number) const {
    if constexpr (std::is_same_v<V, float>)
      storeOne<Complex<V>>(number, first + n);
    else
      first[n * parts + part] = number;
  }
};

template <class V, int parts> class Walk {
 public:
  using Area = WorkArea<V, parts>;
  Walk(const Steps& steps, Area area) : steps(steps), area(area) {}

  template <class From, class To> void transform(const From& from, const To& to) const {
    const int last = steps.count - 1;
    if (last == 0) {
      innermost(from, 0, 1, area, area);
      for (int k = 0; k < steps.length; ++k)
        for (int part = 0; part < parts; ++part) to.store(k, part, area.load(k, part));
    } else {
      const auto& step = steps.at[last];
      for (int n = 0; n < step.radix; ++n) gather(last - 1, from, n, step.radix, area.from(int64_t(n) * step.inner));
      merge(last, area, to);
    }
  }

  // Without a work area, for lines whose radices are the same from both ends: the area is the line itself.
  void transformInPlace(bool inverse, float scale) const {
    auto ordered = [=](Complex<V> z) { return inverse ? exchanged(z) : z; };
    for (int n = 0; n < steps.length; ++n) {
      int other = 0;
      for (int i = 0, rest = n; i < steps.count; rest /= steps.at[i++].radix)
        other = other * steps.at[i].radix + rest % steps.at[i].radix;
      if (other < n) continue;
      for (int part = 0; part < parts; ++part) {
        const auto a = ordered(area.load(n, part)), b = ordered(area.load(other, part));
        area.store(n, part, b), area.store(other, part, a);
      }
    }
    restore();
    for (int n = 0; n < steps.length; ++n)
      for (int part = 0; part < parts; ++part) area.store(n, part, ordered(area.load(n, part)) * scale);
  }

  // In place, from the order of the line to one that only restore() understands, and back to that of the spectrum.
  void scramble() const { scramble(steps.count - 1, area); }
  void restore() const { restore(steps.count - 1, area); }

 private:
  // The transform of every stride-th number from the first on.
  template <class From> void gather(int level, const From& from, int first, int stride, Area to) const {
    if (level == 0) return innermost(from, first, stride, to, area.from(steps.length));
    const auto& step = steps.at[level];
    for (int n = 0; n < step.radix; ++n)
      gather(level - 1, from, first + n * stride, stride * step.radix, to.from(int64_t(n) * step.inner));
    merge(level, to, to);
  }

  void restore(int level, Area data) const {
    if (level == 0) return innermost(data, 0, 1, data, data);
    const auto& step = steps.at[level];
    for (int n = 0; n < step.radix; ++n) restore(level - 1, data.from(int64_t(n) * step.inner));
    merge(level, data, data);
  }

  void scramble(int level, Area data) const {
    if (level == 0) return innermost(data, 0, 1, data, data);
    const auto& step = steps.at[level];
    split(level, data);
    for (int n = 0; n < step.radix; ++n) scramble(level - 1, data.from(int64_t(n) * step.inner));
  }

  // Transforms that lie one behind the other, merged into one: the numbers of one place in each of them give those of
  // as many places in the result.
  template <class To> void merge(int level, Area from, To to) const {
    const int inner = steps.at[level].inner;
    forPlaces(level, [=](auto radix, const Root* circle, int first, int places, const Root* roots) {
      for (int k = first; k < first + places; ++k, roots += radix - 1)
        for (int part = 0; part < parts; ++part) {
          Numbers<radix.constant> x;
          x[0] = from.load(k, part);
          radix.each(1, [&](int n) { x[n] = from.load(n * inner + k, part) * roots[n - 1]; });
          butterfly<radix.constant>(x, radix, circle);
          radix.each(0, [&](int n) { to.store(n * inner + k, part, x[n]); });
        }
    });
  }
  // The other way round.
  void split(int level, Area data) const {
    const int inner = steps.at[level].inner;
    forPlaces(level, [=](auto radix, const Root* circle, int first, int places, const Root* roots) {
      for (int k = first; k < first + places; ++k, roots += radix - 1)
        for (int part = 0; part < parts; ++part) {
          Numbers<radix.constant> x;
          radix.each(0, [&](int n) { x[n] = data.load(n * inner + k, part); });
          butterfly<radix.constant>(x, radix, circle);
          data.store(k, part, x[0]);
          radix.each(1, [&](int n) { data.store(n * inner + k, part, x[n] * roots[n - 1]); });
        }
    });
  }

  template <class From> void innermost(const From& from, int first, int stride, Area to, Area spare) const {
    if (steps.chirp) return convolve(from, first, stride, to, spare);
    withRadix(0, [&](auto radix, const Root* circle) {
      for (int part = 0; part < parts; ++part) {
        Numbers<radix.constant> x;
        radix.each(0, [&](int n) { x[n] = from.load(first + n * stride, part); });
        butterfly<radix.constant>(x, radix, circle);
        radix.each(0, [&](int n) { to.store(n, part, x[n]); });
      }
    });
  }

  template <class From> void convolve(const From& from, int first, int stride, Area to, Area data) const {
    const Chirp& chirp = *steps.chirp;
    const int length = chirp.length, whole = chirp.convolution.length;
    const Root* factors = steps.inRecord<Root>(chirp.factors);
    const Root* spectrum = steps.inRecord<Root>(chirp.spectrum);
    const Steps convolution(steps.record, chirp.convolution);
    const Walk walk(convolution, data);
    auto all = [](int begin, int end, auto work) {
      for (int n = begin; n < end; ++n)
        for (int part = 0; part < parts; ++part) work(n, part);
    };
    const V none = inAllLanes<V>(0);
    all(0, length, [&](int n, int part) { data.store(n, part, from.load(first + n * stride, part) * factors[n]); });
    all(length, whole, [&](int n, int part) { data.store(n, part, {none, none}); });
    walk.scramble();
    all(0, whole, [&](int n, int part) { data.store(n, part, exchanged(data.load(n, part) * spectrum[n])); });
    walk.restore();
    all(0, length, [&](int n, int part) { to.store(n, part, exchanged(data.load(n, part)) * factors[n]); });
  }

  // A radix that is a constant, so that its butterfly stays in registers, or 0 and known when it comes to it.
  template <int r> struct Radix {
    static constexpr int constant = r;
    int value;
    constexpr operator int() const { return r ? r : value; }
    template <class Do> HWY_INLINE void each(int first, Do work) const {
      if constexpr (r) {
#pragma GCC unroll 8
        for (int n = first; n < r; ++n) work(n);
      } else {
        for (int n = first; n < value; ++n) work(n);
      }
    }
  };
  template <int r> using Numbers = Complex<V>[r ? r : 149];

  template <class Work> void withRadix(int level, Work work) const {
    switch (steps.at[level].radix) {
      case 1:
        return work(Radix<1>(), nullptr);
      case 2:
        return work(Radix<2>(), nullptr);
      case 3:
        return work(Radix<3>(), nullptr);
      case 4:
        return work(Radix<4>(), nullptr);
      case 5:
        return work(Radix<5>(), nullptr);
      case 7:
        return work(Radix<7>(), nullptr);
      case 8:
        return work(Radix<8>(), nullptr);
      default:
        return work(Radix<0>{steps.at[level].radix}, steps.circle(level));
    }
  }

  // Calls work for all places of a step at once where there is a table of its roots.
  template <class Work> void forPlaces(int level, Work work) const {
    withRadix(level, [&](auto radix, const Root* circle) {
      const auto& step = steps.at[level];
      constexpr int some = 64;
      Root roots[some * 7];
      if (!step.multiplied) return work(radix, circle, 0, step.inner, steps.roots(level));
      for (int first = 0; first < step.inner; first += some) {  // both are powers of two
        steps.multiplyRoots(level, first, some, roots);
        work(radix, circle, first, some, roots);
      }
    });
  }

  const Steps& steps;
  Area area;
};

}  // namespace ozri
