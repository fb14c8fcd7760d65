// Sine, cosine, arctangent, exponent and natural logarithm of whole arrays, at several elements a step. The results are
// right to within four units in the last place and fixed to the last bit: the same in every build, at every address,
// and whatever rounding the caller has set.
//
// Every element gets its result. The status is that of the last element, in order, that has something to report:
//   StatusWarnOverflow, StatusWarnUnderflow   the exponent
//   StatusWarnPole                            the logarithm of 0, which is minus infinity
//   StatusWarnOutOfDomain                     the logarithm of a negative number, sine and cosine of an infinity: NaN
// A length below 1 is StatusSizeError, a null pointer StatusNullPointer. dst may be a source, or overlap none.
#pragma once

#include <cstddef>

#include "ozri/types.h"

namespace ozri {

Status computeSin_32f(const float* src, float* dst, ptrdiff_t len);
Status computeCos_32f(const float* src, float* dst, ptrdiff_t len);
Status computeExp_32f(const float* src, float* dst, ptrdiff_t len);
Status computeLn_32f(const float* src, float* dst, ptrdiff_t len);

// The angle of the point (x, y), from -pi to pi.
Status computeAtan2_32f(const float* y, const float* x, float* dst, ptrdiff_t len);

// e^x of one number, right to two units in the last place. The C library's has fewer digits in 32-bit programs that set
// the x87 unit to single precision. Below -708 it is 0, and above 708 no larger than there.
double expOf(double x);

// Of one angle below 2^17, right to 0.6 units in the last place. The C library's have other last bits on other
// processors.
double sineOf(double angle);
double cosineOf(double angle);
// The same sines of n angles, n being a multiple of 4.
void sinesOf(const double* angles, double* sines, int n);
// The cosines of a few angles from 2^-53 to 2^23, right to four units in the last place.
void computeCos_64f(const double* src, double* dst, ptrdiff_t len);

}  // namespace ozri
