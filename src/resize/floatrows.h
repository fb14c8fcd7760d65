// Row kernels with float weights and float filtered rows, for every method and any even number of taps. Fixed:
// the order in which products are added.
#pragma once

#include "resize/engine.h"

namespace ozri {

// T is uint8_t, uint16_t, int16_t or float.
template <class T> using FloatRows = RowKernels<T, float, float>;

// For pixels whose taps all lie in the source. Results of integer types round by the caller's rounding mode.
template <class T> FloatRows<T> floatRows(int channels, int tapsAcross, int tapsDown);

// For four or six taps and one channel: there the above make the last pixels of a row in another way, which can show
// where tiles meet.
FloatRows<uint8_t> steadyRows(int taps);

// For four or six taps either way, beyond the source's ends too.
template <class T> FloatRows<T> floatEdgeRows(int channels, int taps);

// What they do with filtered rows.
template <class T> using FloatDown = decltype(FloatRows<T>::down);
template <class T> FloatDown<T> floatDown(int tapsAcross, int tapsDown);
template <class T> FloatDown<T> floatEdgeDown(int taps);

}  // namespace ozri
