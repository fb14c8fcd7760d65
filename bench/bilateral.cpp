/*
 * Times bilateral filters, by radius in disc and by side length in square. Both templates first
 * write a filter state into the shared block and then time the filter that reads it, so
 * preparation stays out of the measurement. Each case overwrites the state of the one before.
 */
#include <vector>

#include "bench/ratio.h"

// These sizes are fixed rather than queried, so they must hold the largest state and scratch space
// of the cases in main; recheck them before adding a larger radius, type or channel count.
static std::vector<char> block(20000), buffer(1 << 22);

// Chosen by size alone: one byte gives 8u and anything else 32f, so instantiate with uint8_t or
// float.
template <class T> constexpr DataType typeOf = sizeof(T) == 1 ? DataType8u : DataType32f;

template <class T, class Filter> void disc(const std::string& name, int radius, int channels, Filter filter) {
  bench::Image<T> a(channels, 0, 255), b(channels);
  auto* spec = reinterpret_cast<BilateralBorderSpec*>(block.data());
  ozriFilterBilateralBorderInit(BilateralGaussian, {1, 1}, radius, typeOf<T>, channels, NormL1, 900, 9, spec);
  bench::ratio(name + ", radius " + std::to_string(radius), channels * sizeof(T), [&](RoiSize size) {
    filter(AT(a, size), AT(b, size), size, BorderReplicate, nullptr, spec, buffer.data());
  });
}

template <class T, class Filter> void square(const std::string& name, int side, int channels, Filter filter) {
  bench::Image<T> a(channels, 0, 255), b(channels);
  auto* spec = reinterpret_cast<BilateralKernelSpec*>(block.data());
  ozriFilterBilateralInit_L(BilateralGaussian, {1, 1}, side, typeOf<T>, channels, NormL1, 900, 9, spec);
  bench::ratio(name + ", " + std::to_string(side) + " wide", channels * sizeof(T), [&](RoiSize size) {
    filter(AT(a, size), AT(b, size), size, BorderReplicate, nullptr, spec, buffer.data());
  });
}

int main() {
  for (int radius : {1, 2, 5}) disc<uint8_t>("Bilateral 8u C1", radius, 1, ozriFilterBilateralBorder_8u_C1R);
  disc<uint8_t>("Bilateral 8u C3", 1, 3, ozriFilterBilateralBorder_8u_C3R);
  disc<float>("Bilateral 32f C1", 1, 1, ozriFilterBilateralBorder_32f_C1R);
  square<uint8_t>("Bilateral 8u C1", 3, 1, ozriFilterBilateral_8u_C1R_L);
  square<float>("Bilateral 32f C1", 3, 1, ozriFilterBilateral_32f_C1R_L);
}
