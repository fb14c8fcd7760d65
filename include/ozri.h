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
     M                               only where an 8-bit mask image is not zero; others are written back,
                                     whatever their size
     Sfs                             an integer result, divided by 2 to the power of scaleFactor
     _L                              the same function under the name for large images; seven that prepare resizes and
                                     warps take an argument more

   Steps are in bytes. One that holds a row, and is a multiple of the element's size, suits every function. Most
   don't notice one that is too short, such as one in pixels: they make a wrong picture, and return StatusOk. In
   arithmetic dst may be a source itself, in the R forms too, where both have one type; for the rest a header says
   where it may.

   Where a function needs a buffer to work in, or a specification or state that another one prepares, a query tells how
   many bytes that takes. Any block of yours will do, at any address, and nothing but the block is to be released. A
   specification stays where it was prepared, and can't be copied, unless its header says otherwise. */
#ifndef OZRI_H
#define OZRI_H

/* ---- Arithmetic ---- */
#include "ozri/add.h"        /* Add, Sub, AddC, SubC */
#include "ozri/multiply.h"   /* Mul, MulC, MulScale, MulCScale, MulC64f */
#include "ozri/divide.h"     /* Div, DivC */
#include "ozri/elementary.h" /* Abs, Sqr, Sqrt, Exp, Ln */
#include "ozri/logic.h"      /* And, Or, Xor, Not (a negative), and shifts */
#include "ozri/every.h"      /* MaxEvery, MinEvery */
#include "ozri/compare.h"    /* Compare, CompareC, CompareEqualEps: masks, images in black and white */
#include "ozri/threshold.h"  /* Threshold: values limited or replaced */
#include "ozri/alpha.h"      /* AlphaComp, AlphaPremul, CompColorKey: images blended */
#include "ozri/noise.h"      /* AddRandUniform, AddRandGauss */

/* ---- Copies and conversions ---- */
#include "ozri/memory.h"       /* Malloc, Free */
#include "ozri/copy.h"         /* Copy, also under masks, of single channels and of planes: crops and pastes */
#include "ozri/set.h"          /* Set */
#include "ozri/swapchannels.h" /* SwapChannels, Dup */
#include "ozri/mirror.h"       /* Mirror: flips */
#include "ozri/transpose.h"    /* Transpose: quarter turns, together with a flip */
#include "ozri/border.h"       /* CopyConstBorder, CopyReplicateBorder, CopyMirrorBorder, CopyWrapBorder */
#include "ozri/convert.h"      /* Convert: other element types; grey out of colours */
#include "ozri/scale.h"        /* Scale, ScaleC: other ranges; brightness and contrast */
#include "ozri/bits.h"         /* BinToGray, GrayToBin */
#include "ozri/lut.h"          /* LUT, LUTPalette: gamma and other curves */
#include "ozri/testimages.h"   /* ImageRamp, ImageJaehne */

/* ---- What an image holds ---- */
#include "ozri/sum.h"          /* Sum, Mean */
#include "ozri/minmax.h"       /* Min, Max, MinMax, MinIndx, MaxIndx, BlockMinMax */
#include "ozri/norm.h"         /* Norm, NormDiff, NormRel: how much images differ */
#include "ozri/dotprod.h"      /* DotProd, DotProdCol */
#include "ozri/countinrange.h" /* CountInRange */
#include "ozri/histogram.h"    /* Histogram */
#include "ozri/moments.h"      /* Moments and what follows from them */
#include "ozri/qualityindex.h" /* QualityIndex: how alike they look */
#include "ozri/features.h"     /* HOG, LBPImageMode3x3, LBPImageMode5x5 */

/* ---- Filters ---- */
#include "ozri/filter.h"            /* FilterBorder, Filter: any kernel, such as a Gaussian blur */
#include "ozri/filterbox.h"         /* FilterBoxBorder, FilterBox: means, the quickest blur */
#include "ozri/filterminmax.h"      /* FilterMaxBorder, FilterMinBorder, Dilate3x3, Erode3x3 */
#include "ozri/derivatives.h"       /* FilterSobel..., FilterScharr...: edges of one direction */
#include "ozri/gradient.h"          /* GradientVector..., FilterSobel: edges, strength and direction */
#include "ozri/laplace.h"           /* FilterLaplaceBorder, FilterHipassBorder, FilterSharpenBorder */
#include "ozri/median.h"            /* FilterMedian..., Median: noise removed, as by the next two */
#include "ozri/bilateral.h"         /* FilterBilateralBorder, FilterBilateral */
#include "ozri/wiener.h"            /* FilterWiener */
#include "ozri/sumwindow.h"         /* SumWindow */
#include "ozri/thresholdadaptive.h" /* ThresholdAdaptiveBox, ThresholdAdaptiveGauss, ComputeThreshold */
#include "ozri/decimate.h"          /* DecimateFilterRow, DecimateFilterColumn */
#include "ozri/deinterlace.h"       /* DeinterlaceFilterCAVT */

/* ---- Transforms and matching ---- */
#include "ozri/fft.h"           /* FFT: sides that are powers of two */
#include "ozri/dft.h"           /* DFT: any sides */
#include "ozri/packed.h"        /* MulPack, CplxExtendToPack, PackToCplxExtend */
#include "ozri/polar.h"         /* Magnitude, Phase, PolarToCart */
#include "ozri/dct.h"           /* DCT */
#include "ozri/dct8x8.h"        /* DCT8x8... */
#include "ozri/zigzag.h"        /* ZigzagFwd8x8, ZigzagInv8x8 */
#include "ozri/wavelet.h"       /* WTFwd, WTInv */
#include "ozri/window.h"        /* WinBartlett, WinHamming */
#include "ozri/convolution.h"   /* Conv */
#include "ozri/deconvolution.h" /* DeconvFFT, DeconvLR */
#include "ozri/matching.h"      /* CrossCorrNorm, SqrDistanceNorm: a template looked for in an image */
#include "ozri/sad.h"           /* SAD */

/* ---- Other sizes and shapes ---- */
#include "ozri/resize.h"             /* ResizeNearest, ResizeLinear, ResizeCubic, ResizeLanczos */
#include "ozri/resizeantialiasing.h" /* ResizeAntialiasing: photos made smaller */
#include "ozri/resizesuper.h"        /* ResizeSuper */
#include "ozri/resizeyuv420.h"       /* ResizeYUV420... */
#include "ozri/resizeyuv422.h"       /* ResizeYUV422..., ResizeYCbCr422 */
#include "ozri/warp.h"               /* what warps share */
#include "ozri/warpaffine.h"         /* WarpAffine...: rotated, scaled, sheared */
#include "ozri/warpperspective.h"    /* WarpPerspective... */
#include "ozri/warpbilinear.h"       /* WarpBilinear, WarpBilinearBack, WarpBilinearQuad */
#include "ozri/warpquad.h"           /* WarpQuad..., by a specification */
#include "ozri/warpgeometry.h"       /* GetAffineTransform, GetPerspectiveQuad and their kin */
#include "ozri/remap.h"              /* Remap: any distortion, or its cure */

/* ---- Volumes ---- */
#include "ozri/volumefilter.h" /* ozrrCopyConstBorder, ozrrFilterBorder, ozrrFilter */
#include "ozri/volumeresize.h" /* ozrrResize */
#include "ozri/volumewarp.h"   /* ozrrRemap, ozrrWarpAffine */

/* ---- Shared ---- */
#include "ozri/types.h"   /* status codes, records and codes of arguments */
#include "ozri/version.h" /* GetLibVersion */

#endif
