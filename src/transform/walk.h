// The transform of lines of numbers, several of them side by side.
//
//   const Steps steps(record, record->plan);           prepared by preparePlan (transform/plan.h)
//   const Walk<V, parts> walk(steps, {work});          work: parts * steps.workLength() Complex<V>
//   walk.transform(from, to);
//
// `from` and `to` hand out and take numbers by their place in the line: from.load(n, part), to.store(k, part, number).
// They may be the same lines. transform/lines.h has the rows and columns of images for them, transform/fourier.cpp
// shows how they go together. Vectors hold a line in each lane; `parts` of them share the roots, and whole cache lines.
// Lines may have inTwos(): where that is true, loadTwo(n, a, b) and storeTwo(k, a, b) do numbers n and n + 1 at once.
//
// Convolving an image takes its rows, then its columns there and back, then its rows. On the way back the spectrum need
// not be in order, so that columns stay in the work area:
//
//   copy columns into the area; walk.scramble(); multiply by the kernel's spectrum, which scramble() left in the same
//   order; exchange the parts of each number; walk.restore(); exchange them again; copy them out
//
// That is the inverse transform, not divided by the length: convolve() below does the same for a single line.
#pragma once

#include "transform/lines.h"
#include "transform/plan.h"

namespace ozri {

template <class V, int parts> struct WorkArea {
  Complex<V>* first;

  WorkArea from(ptrdiff_t n) const { return {first + n * parts}; }
  Complex<V> load(ptrdiff_t n, int part) const {
    if constexpr (std::is_same_v<V, float>) return loadOne<Complex<V>>(first + n);  // perhaps a row at any address
    return first[n * parts + part];
  }
  void store(ptrdiff_t n, int part, Complex<V> number) const {
    if constexpr (std::is_same_v<V, float>)
      storeOne<Complex<V>>(number, first + n);
    else
      first[n * parts + part] = number;
  }
};

// A radix that is a constant, so that its butterfly stays in registers, or 0 and known when it comes to it.
template <int r> struct Radix {
  static constexpr int constant = r;
  int value;
  constexpr operator int() const { return r ? r : value; }
  template <class Do> void each(Do work) const {
    if constexpr (r)
      unrolled<r>(work);
    else
      for (int n = 0; n < value; ++n) work(n);
  }
};
template <class V, int r> using Numbers = Complex<V>[r ? r : largestRadix];

// A line on its own fills vectors with four places of a step side by side. load(n) and store(n, numbers) know where
// transform n has them.
template <bool merging, class Radix, class Load, class Store>
[[gnu::always_inline]] inline void combineFour(Radix radix, const Root* circle, const Root* roots, Load load,
                                               Store store) {
  constexpr ptrdiff_t number = sizeof(Root);
  const FourLines rootsOfPlaces(Lines(roots, (radix - 1) * number, 0, 0), 0, 3);
  auto turned = [&](bool now, Complex<Vec<float>> z, int n) {
    return now && n > 0 ? z * rootsOfPlaces.two((n - 1) * number) : z;
  };
  Numbers<Vec<float>, radix.constant> x;
  radix.each([&](int n) { x[n] = turned(merging, load(n), n); });
  butterfly<radix.constant>(x, radix, circle);
  radix.each([&](int n) { store(n, turned(!merging, x[n], n)); });
}

// Calls work(radix, roots of 1 for one that isn't a constant) for a step. Large radices are done apart, or all callers
// would hold what they need of the stack.
template <bool innermost, class Work> void withRadix(const Steps& steps, int level, Work work) {
  const int radix = steps.at[level].radix;
  auto known = [&]<int... r>(std::integer_sequence<int, r...>) {
    return ((radix == r && (work(Radix<r>(), nullptr), true)) || ...);
  };
  auto large = [&]() __attribute__((noinline)) { work(Radix<0>{radix}, steps.circle(level)); };
  if (innermost ? !known(std::integer_sequence<int, 8, 4, 2, 5, 3, 1>())
                : !known(std::integer_sequence<int, 4, 8, 2, 5, 3>()))
    large();
}

template <class V, int parts> class Walk {
 public:
  using Area = WorkArea<V, parts>;
  Walk(const Steps& steps, Area area) : steps(steps), area(area) {}

  // The last step writes where the result belongs, in turns to as many places of the line as its radix says.
  template <class From, class To> void transform(const From& from, const To& to) const {
    readInnermost(from);
    const int last = steps.count - 1;
    if (last == 0) return copyOut(area, steps.length, to);
    mergeWithin(last, area);
    combine<true>(last, area, to);
  }
  // The same, written from the first number to the last.
  template <class From, class To> void transformStraightOn(const From& from, const To& to) const {
    intoArea(from);
    copyOut(area, steps.length, to);
  }

  // Halves of that, for what has more to do with a spectrum: into the work area, and from it.
  template <class From> void intoArea(const From& from) const {
    readInnermost(from);
    mergeAll(steps.count - 1, area);
  }
  template <class To> void fromArea(const To& to) const {
    splitAll(steps.count - 1, area);
    if (steps.at[0].radix != usual) innermostInPlace();
    write(steps, area, to);
  }
  // The same, written from the first number to the last.
  template <class To> void fromAreaStraightOn(const To& to) const {
    scramble();
    copyInOrder(steps, area, to);
  }

  // In place, from the order of the line to one that only restore() understands, and back to that of the spectrum.
  void scramble() const;
  void restore() const;

 private:
  static constexpr int usual = 8;  // the innermost radix of most lines, done while they are read or written

  template <class To> OZRI_FLATTEN static void copyOut(Area from, ptrdiff_t length, To to) {
    ptrdiff_t done = 0;
    if constexpr (requires { to.inTwos(); })
      for (; to.inTwos() && done + 2 <= length; done += 2)
        to.storeTwo(done, from.load(done, 0), from.load(done + 1, 0));
    each(done, length, [&](ptrdiff_t k, int part) { to.store(k, part, from.load(k, part)); });
  }

  // Some places in the transforms that a step combines, and the roots for the first of them.
  struct Places {
    ptrdiff_t begin, end;
    const Root* roots;
  };

  // The innermost transforms lie in the area one behind the other. In the line their numbers are interleaved; this goes
  // through them in the order of the line, so that memory is read and written straight on.
  class Innermost {
   public:
    explicit Innermost(const Steps& steps) : steps(steps) {}
    ptrdiff_t place() const { return at; }
    void next() {
      for (int i = steps.count - 1; i > 0; --i) {
        at += steps.at[i].inner;
        if (++digits[i] < steps.at[i].radix) return;
        at -= ptrdiff_t(steps.at[i].inner) * digits[i];
        digits[i] = 0;
      }
    }

   private:
    const Steps& steps;
    ptrdiff_t at = 0;
    int digits[mostFactors] = {};
  };

  // What works in place is compiled in walk.cpp, once for each kind of vector.
  void mergeAll(int level, Area data) const;
  void mergeWithin(int level, Area data) const;
  void splitAll(int level, Area data) const;
  void innermostInPlace() const;
  template <bool merging> void combineAlone(int level, Area data) const;
  template <class Radix> static void transformEach(Radix radix, const Root* circle, ptrdiff_t length, Area data);
  void convolve(Area line) const;

  template <class From> void readInnermost(const From& from) const {
    if constexpr (requires { from.inTwos(); })
      if (from.inTwos() && steps.at[0].radix == usual) return readTwos(steps, from, area);
    read(steps, from, area);
    if (steps.at[0].radix != usual) innermostInPlace();
  }

  // Transforms that lie one behind the other, merged into one: the numbers of one place in each of them give those of
  // as many places in the result. Or the other way round, split into them: then the roots come behind the butterfly.
  template <bool merging, class To> void combine(int level, Area data, const To& to) const {
    forPlaces(level, [&](auto radix, const Root* circle, Places places) {
      combinePlaces<merging>(radix, circle, places, steps.at[level].inner, data, to);
    });
  }
  // All by value, here and below: what a reference leads to is loaded again after every store.
  template <bool merging, class Radix, class To>
  OZRI_FLATTEN static void combinePlaces(Radix radix, const Root* circle, Places places, ptrdiff_t inner, Area data,
                                         To to) {
    for (ptrdiff_t k = places.begin; k < places.end; ++k, places.roots += radix - 1)
      inParts([&](auto part) {
        auto turned = [&](bool now, Complex<V> z, int n) { return now && n > 0 ? z * places.roots[n - 1] : z; };
        Numbers<V, radix.constant> x;
        radix.each([&](int n) { x[n] = turned(merging, data.load(n * inner + k, part), n); });
        butterfly<radix.constant>(x, radix, circle);
        radix.each([&](int n) { to.store(n * inner + k, part, turned(!merging, x[n], n)); });
      });
  }

  // Lines into the area and out of it.
  template <class From> OZRI_FLATTEN static void read(const Steps& steps, From from, Area to) {
    const ptrdiff_t radix = steps.at[0].radix, apart = steps.length / radix;
    Innermost one(steps);
    for (ptrdiff_t first = 0; first < apart; ++first, one.next())
      inParts([&](auto part) {
        if (radix == usual) {
          Complex<V> x[usual];
          unrolled<usual>([&](auto n) { x[n] = from.load(first + n * apart, part); });
          butterfly<usual>(x);
          unrolled<usual>([&](auto n) { to.store(one.place() + n, part, x[n]); });
        } else {
          for (ptrdiff_t n = 0; n < radix; ++n) to.store(one.place() + n, part, from.load(first + n * apart, part));
        }
      });
  }
  // Number 0 is loaded alone: in a line read backwards, number 1 is at the other end.
  template <class From> OZRI_FLATTEN static void readTwos(const Steps& steps, From from, Area to) {
    const ptrdiff_t apart = steps.length / usual;
    Innermost one(steps);
    Complex<V> x[usual], y[usual];
    auto put = [&](Complex<V>* numbers) {
      butterfly<usual>(numbers);
      unrolled<usual>([&](auto n) { to.store(one.place() + n, 0, numbers[n]); });
      one.next();
    };
    auto alone = [&](ptrdiff_t first) {
      unrolled<usual>([&](auto n) { x[n] = from.load(first + n * apart, 0); });
      put(x);
    };
    alone(0);
    for (ptrdiff_t first = 1; first + 1 < apart; first += 2) {
      unrolled<usual>([&](auto n) { from.loadTwo(first + n * apart, x[n], y[n]); });
      put(x), put(y);
    }
    if (apart % 2 == 0) alone(apart - 1);
  }
  template <class To> OZRI_FLATTEN static void write(const Steps& steps, Area from, To to) {
    const ptrdiff_t radix = steps.at[0].radix, apart = steps.length / radix;
    Innermost one(steps);
    for (ptrdiff_t first = 0; first < apart; ++first, one.next())
      inParts([&](auto part) {
        if (radix == usual) {
          Complex<V> x[usual];
          unrolled<usual>([&](auto n) { x[n] = from.load(one.place() + n, part); });
          butterfly<usual>(x);
          unrolled<usual>([&](auto n) { to.store(first + n * apart, part, x[n]); });
        } else {
          for (ptrdiff_t n = 0; n < radix; ++n) to.store(first + n * apart, part, from.load(one.place() + n, part));
        }
      });
  }

  template <class To> OZRI_FLATTEN static void copyInOrder(const Steps& steps, Area from, To to) {
    const ptrdiff_t radix = steps.at[0].radix, apart = steps.length / radix;
    for (ptrdiff_t n = 0; n < radix; ++n) {
      Innermost one(steps);
      for (ptrdiff_t first = 0; first < apart; ++first, one.next())
        inParts([&](auto part) { to.store(first + n * apart, part, from.load(one.place() + n, part)); });
    }
  }

  template <class Work> static void each(ptrdiff_t begin, ptrdiff_t end, Work work) {
    for (ptrdiff_t n = begin; n < end; ++n) inParts([&](auto part) { work(n, part); });
  }

  template <class Work> static void inParts(Work work) {
    work(std::integral_constant<int, 0>());
    if constexpr (parts == 2) work(std::integral_constant<int, 1>());
  }
  // Calls work for all places of a step at once where there is a table of its roots.
  template <class Work> void forPlaces(int level, Work work) const {
    withRadix<false>(steps, level, [&](auto radix, const Root* circle) {
      constexpr int some = 64;
      Root multiplied[some * 7];
      const auto& step = steps.at[level];
      const int atOnce = step.multiplied ? some : step.inner;  // where they are multiplied, both are powers of two
      for (int first = 0; first < step.inner; first += atOnce) {
        if (step.multiplied) steps.multiplyRoots(level, first, some, multiplied);
        work(radix, circle, Places{first, first + atOnce, step.multiplied ? multiplied : steps.roots(level)});
      }
    });
  }

  const Steps& steps;
  Area area;
};

extern template class Walk<float, 1>;
extern template class Walk<Vec<float>, 1>;
#if HWY_TARGET <= HWY_AVX2
extern template class Walk<Eight, 1>;
#else
extern template class Walk<Vec<float>, 2>;
#endif

}  // namespace ozri
