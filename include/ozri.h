/* ozri: image-processing primitives on memory that the caller owns.

   An image is a pointer to its first pixel, the distance from one row to the next in bytes, and a size in
   pixels. A name tells the operation, the element type and the layout, as in ozriAdd_8u_C3RSfs:
     8u 8s 16u 16s 32u 32s 32f 64f   elements: unsigned, signed, float, and their bits
     C1 C3 C4                        channels of a pixel, side by side
     AC4                             four channels of which the fourth, alpha, is left as it is; 8-bit and 16-bit ones
                                     are written back, so nobody else may change them meanwhile
     P2 P3 P4                        planes: one image for each channel
     I                               in place: the destination is also a source
     R                               works on a region of an image
     M                               only where an 8-bit mask image is not zero
     Sfs                             an integer result, divided by 2 to the power of scaleFactor
     _L                              the same function under the name for large images */
#ifndef OZRI_H
#define OZRI_H

#include "ozri/add.h"
#include "ozri/alpha.h"
#include "ozri/bilateral.h"
#include "ozri/bits.h"
#include "ozri/border.h"
#include "ozri/compare.h"
#include "ozri/convert.h"
#include "ozri/convolution.h"
#include "ozri/copy.h"
#include "ozri/countinrange.h"
#include "ozri/dct.h"
#include "ozri/dct8x8.h"
#include "ozri/decimate.h"
#include "ozri/deconvolution.h"
#include "ozri/deinterlace.h"
#include "ozri/derivatives.h"
#include "ozri/dft.h"
#include "ozri/divide.h"
#include "ozri/dotprod.h"
#include "ozri/elementary.h"
#include "ozri/every.h"
#include "ozri/features.h"
#include "ozri/fft.h"
#include "ozri/filter.h"
#include "ozri/filterbox.h"
#include "ozri/filterminmax.h"
#include "ozri/gradient.h"
#include "ozri/histogram.h"
#include "ozri/laplace.h"
#include "ozri/logic.h"
#include "ozri/lut.h"
#include "ozri/median.h"
#include "ozri/matching.h"
#include "ozri/memory.h"
#include "ozri/minmax.h"
#include "ozri/mirror.h"
#include "ozri/moments.h"
#include "ozri/multiply.h"
#include "ozri/noise.h"
#include "ozri/norm.h"
#include "ozri/packed.h"
#include "ozri/polar.h"
#include "ozri/qualityindex.h"
#include "ozri/remap.h"
#include "ozri/resize.h"
#include "ozri/resizeantialiasing.h"
#include "ozri/resizesuper.h"
#include "ozri/resizeyuv420.h"
#include "ozri/resizeyuv422.h"
#include "ozri/sad.h"
#include "ozri/scale.h"
#include "ozri/set.h"
#include "ozri/sum.h"
#include "ozri/sumwindow.h"
#include "ozri/swapchannels.h"
#include "ozri/testimages.h"
#include "ozri/threshold.h"
#include "ozri/thresholdadaptive.h"
#include "ozri/transpose.h"
#include "ozri/types.h"
#include "ozri/version.h"
#include "ozri/volumefilter.h"
#include "ozri/volumeresize.h"
#include "ozri/volumewarp.h"
#include "ozri/warp.h"
#include "ozri/warpaffine.h"
#include "ozri/warpgeometry.h"
#include "ozri/warpperspective.h"
#include "ozri/wavelet.h"
#include "ozri/wiener.h"
#include "ozri/window.h"
#include "ozri/zigzag.h"

#endif
