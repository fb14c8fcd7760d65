// What a walk does in place, whatever lines it reads and writes.
#include "transform/walk.h"

namespace ozri {

// Splitting runs from the outermost step down to step 1 and the innermost transforms come last.
// Number k of the spectrum then lies where read() would have put number k of a line.
template <class V, int parts> void Walk<V, parts>::scramble() const {
  splitAll(steps.count - 1, area);
  innermostInPlace();
}
// Undoes the order of scramble() by going through the steps the other way round. Nothing is
// rearranged first, so the area must already hold numbers in the order that scramble() leaves.
template <class V, int parts> void Walk<V, parts>::restore() const {
  innermostInPlace();
  mergeAll(steps.count - 1, area);
}

template <class V, int parts> void Walk<V, parts>::mergeAll(int level, Area data) const {
  if (level == 0) return;
  mergeWithin(level, data);
  if constexpr (std::is_same_v<V, float>)
    combineAlone<true>(level, data);
  else
    combine<true>(level, data, data);
}
// All steps up to one.
template <class V, int parts> void Walk<V, parts>::mergeWithin(int level, Area data) const {
  // Step 0 is the innermost transform, which is done before any merging. Above it, every piece
  // must be complete before the step combines them: with radix 4 and inner 32 they begin at 0, 32,
  // 64 and 96.
  if (level == 1) return;
  const auto& step = steps.at[level];
  for (int n = 0; n < step.radix; ++n) mergeAll(level - 1, data.from(ptrdiff_t(n) * step.inner));
}
// The mirror image of mergeAll(): a step is combined first, and its pieces are split further
// afterwards.
template <class V, int parts> void Walk<V, parts>::splitAll(int level, Area data) const {
  if (level == 0) return;
  const auto& step = steps.at[level];
  if constexpr (std::is_same_v<V, float>)
    combineAlone<false>(level, data);
  else
    combine<false>(level, data, data);
  for (int n = 0; level > 1 && n < step.radix; ++n) splitAll(level - 1, data.from(ptrdiff_t(n) * step.inner));
}

// Of a line on its own.
template <class V, int parts> template <bool merging> void Walk<V, parts>::combineAlone(int level, Area data) const {
  const ptrdiff_t inner = steps.at[level].inner;
  // Four places at a time must come out even, so other lengths go one place at a time.
  if (inner % 4 != 0) return combine<merging>(level, data, data);
  forPlaces(level, [=](auto radix, const Root* circle, Places places) {
    // Each place has radix - 1 roots, so four places use up 12 of them for radix 4.
    for (ptrdiff_t k = places.begin; k < places.end; k += 4, places.roots += 4 * (radix - 1)) {
      auto four = [=](int n) { return FourColumns(Lines(data.first + n * inner + k, 0, 0, 0), 0, 0); };
      combineFour<merging>(
          radix, circle, places.roots, [=](int n) { return four(n).two(0); },
          [=](int n, Complex<Vec<float>> z) { four(n).putTwo(0, z); });
    }
  });
}

template <class V, int parts> void Walk<V, parts>::innermostInPlace() const {
  if (steps.chirp) {
    for (ptrdiff_t first = 0; first < steps.length; first += steps.chirp->length) convolve(area.from(first));
    return;
  }
  withRadix<true>(steps, 0, [&](auto radix, const Root* circle) { transformEach(radix, circle, steps.length, area); });
}
template <class V, int parts>
template <class Radix>
OZRI_FLATTEN void Walk<V, parts>::transformEach(Radix radix, const Root* circle, ptrdiff_t length, Area data) {
  // Both loops share `first`: of 40 numbers with radix 8, four transforms go in vectors and the
  // fifth alone.
  ptrdiff_t first = 0;
  if constexpr (std::is_same_v<V, float>)
    for (; first + 4 * radix <= length; first += 4 * radix) {
      const FourLines pieces(Lines(data.first + first, radix * ptrdiff_t(sizeof(Root)), 0, 0), 0, 3);
      Numbers<Vec<float>, radix.constant> x;
      radix.each([&](int n) { x[n] = pieces.two(n * sizeof(Root)); });
      butterfly<radix.constant>(x, radix, circle);
      radix.each([&](int n) { pieces.putTwo(n * sizeof(Root), x[n]); });
    }
  for (; first < length; first += radix)
    inParts([&](auto part) {
      Numbers<V, radix.constant> x;
      radix.each([&](int n) { x[n] = data.load(first + n, part); });
      butterfly<radix.constant>(x, radix, circle);
      radix.each([&](int n) { data.store(first + n, part, x[n]); });
    });
}

// The area for the convolution lies behind that of the line, or is that where there is nothing else to be done.
template <class V, int parts> void Walk<V, parts>::convolve(Area line) const {
  // With several steps the pieces lie one behind the other, and padding one here would overwrite
  // the next, so the work moves behind the line. With one step, `line` and `data` are the same
  // memory.
  const Area data = steps.count > 1 ? area.from(steps.length) : area;
  const Chirp& chirp = *steps.chirp;
  const int length = chirp.length, whole = chirp.convolution.length;
  const Root* factors = inRecord<Root>(steps.record, chirp.factors);
  const Root* spectrum = inRecord<Root>(steps.record, chirp.spectrum);
  // Walk keeps a reference to its steps, so this must outlive `walk`.
  const Steps convolution(steps.record, chirp.convolution);
  const Walk walk(convolution, data);
  const V none = inAllLanes<V>(0);
  each(0, length, [&](ptrdiff_t n, int part) { data.store(n, part, line.load(n, part) * factors[n]); });
  each(length, whole, [&](ptrdiff_t n, int part) { data.store(n, part, {none, none}); });
  walk.scramble();
  // The spectrum is multiplied place by place and must therefore be in the order of scramble().
  // Exchanging the parts here and again below makes restore() an inverse transform.
  each(0, whole, [&](ptrdiff_t n, int part) { data.store(n, part, exchanged(data.load(n, part) * spectrum[n])); });
  walk.restore();
  each(0, length, [&](ptrdiff_t n, int part) { line.store(n, part, exchanged(data.load(n, part)) * factors[n]); });
}

// These must match the extern declarations in walk.h, including the condition.
template class Walk<float, 1>;
template class Walk<Vec<float>, 1>;
#if HWY_TARGET <= HWY_AVX2
template class Walk<Eight, 1>;
#else
template class Walk<Vec<float>, 2>;
#endif

}  // namespace ozri
