// Gives the words in the file OZRI_WORDS to vectors of both widths (core/simd.h): once to namespace ozri, and once to
// ozri::wide in builds where that has wider ones.
//
//   #define OZRI_WORDS "pointwise/rows.inc"
//   #include "core/eachwidth.h"
namespace ozri {
#include OZRI_WORDS
}
#if HWY_TARGET <= HWY_AVX2  // newer targets have smaller numbers
namespace ozri::wide {
#include OZRI_WORDS
}
#endif
#undef OZRI_WORDS
