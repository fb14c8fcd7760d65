/* What every function of ozri shares: its status, the records passed by value, and the codes of its arguments. */
#ifndef OZRI_TYPES_H
#define OZRI_TYPES_H

#include <stdint.h>

#if defined(_WIN32) && defined(OZRI_BUILDING)
#define OZRI_API __declspec(dllexport)
#elif defined(_WIN32)
#define OZRI_API
#else
#define OZRI_API __attribute__((visibility("default")))
#endif

/* Enumerations are signed 32-bit words in C and C++ alike, so any value may be passed and is checked. */
#ifdef __cplusplus
#define OZRI_ENUM(name) enum name : int32_t
#else
#define OZRI_ENUM(name) typedef int32_t name; enum
#endif

#ifdef __cplusplus
extern "C" {
#endif

/* The result of nearly every function. Negative: an error in the arguments, and nothing was written, but that a size
   which overflows, or the normalised moment of a black image, may be stored as 0; where a function finds an error in
   what the images hold, its header says so. Positive: a warning, and the work is done. */
OZRI_ENUM(OzriStatus) {
  StatusOk = 0,

  StatusWarnNoOperation = 1,           /* a side is 0, where that is no error, as in resizes: nothing to do */
  StatusWarnDivByZero = 2,             /* some element was divided by zero */
  StatusWarnSqrtOfNegative = 3,        /* some square root of a negative value: 0 there, or NaN */
  StatusWarnLogOfZero = 7,             /* some logarithm of zero: minus infinity there */
  StatusWarnLogOfNegative = 8,         /* some logarithm of a negative value: NaN there */
  StatusWarnOverflow = 12,             /* some result overflowed to infinity */
  StatusWarnUnderflow = 17,            /* some result fell below the smallest normal float */
  StatusWarnPole = 18,                 /* some element hit a pole of the function */
  StatusWarnOutOfDomain = 19,          /* some element lies outside the function's domain */
  StatusWarnNotParallelogram = 28,     /* the destination quadrangle is no parallelogram */
  StatusWarnNoIntersection = 29,       /* the source region lies outside the source image */
  StatusWarnTileOutsideSource = 30,    /* the tile lies outside the region onto which the source maps */
  StatusWarnOddSize = 35,              /* an odd width or offset: its last pixel has no pair, and is left out */
  StatusWarnEvenMedianWeight = 39,     /* an even weight was taken as the odd one below it */
  StatusWarnNoVolumeIntersection = 40, /* the source region lies outside the source volume */
  StatusWarnAntialiasIgnored = 46,     /* this interpolation has no antialiasing */
  StatusWarnSizeAdjusted = 48,         /* the region was reduced, and the reduced part processed */
  StatusWarnAccurateIgnored = 52,      /* RoundAccurateFlag has no meaning for this kind of filter */

  StatusBadArgument = -5,           /* an argument outside its range with no more specific code */
  StatusSizeError = -6,             /* a size of 0 or less, or below the minimum */
  StatusRangeError = -7,            /* a lower bound above an upper bound */
  StatusNullPointer = -8,           /* a required pointer is null */
  StatusNoMemory = -9,              /* a work area was not available */
  StatusDivByZeroConst = -10,       /* a constant divisor is zero */
  StatusOffsetOutOfRange = -11,     /* an offset outside the image that the specification describes */
  StatusScaleRangeError = -12,      /* the value range of a scaling is empty or reversed */
  StatusSpecMismatch = -13,         /* a specification of the wrong kind, or one that was moved */
  StatusNotSupported = -14,         /* accepted codes in a combination that is not supported */
  StatusStepError = -16,            /* a step that the function does not accept */
  StatusFftOrderError = -17,        /* a transform order above the limit */
  StatusFftFlagError = -18,         /* a normalisation flag that is not accepted */
  StatusThresholdOrderError = -19,  /* an upper threshold below the lower one */
  StatusMomentTooSmall = -21,       /* the zero-order moment is too small to normalise by */
  StatusMirrorAxisError = -22,      /* a mirror axis that is not accepted */
  StatusInterpolationError = -23,   /* an interpolation that is not accepted */
  StatusResizeFactorError = -24,    /* a resize factor of 0 or less */
  StatusMaskSizeError = -33,        /* a mask size that is not accepted */
  StatusAnchorError = -34,          /* an anchor outside the mask */
  StatusEpsilonError = -36,         /* a negative tolerance */
  StatusStepTooSmall = -37,         /* a step shorter than the row it must hold */
  StatusChannelError = -47,         /* a channel count or index that is not accepted */
  StatusAlphaOpError = -50,         /* an alpha operation that is not accepted */
  StatusDivisorZero = -51,          /* a filter divisor of 0 */
  StatusChannelCountError = -53,    /* a number of channels that is not accepted */
  StatusBadCoefficients = -56,      /* degenerate transform coefficients */
  StatusRectTooSmall = -57,         /* a rectangle with a side below 2 */
  StatusBadQuad = -58,              /* a quadrangle that is not convex or has a NaN corner */
  StatusDataTypeError = -59,        /* a data type that is not accepted */
  StatusChannelOrderError = -60,    /* a channel order entry out of range */
  StatusLutLevelsError = -106,      /* fewer than two lookup levels */
  StatusHistLevelsError = -107,     /* fewer than two histogram levels */
  StatusStepAlignError = -108,      /* a step that is not a multiple of the element size */
  StatusNoiseError = -125,          /* a noise level outside its range */
  StatusQualityIndexError = -210,   /* the quality index is undefined for the inputs */
  StatusWeightError = -211,         /* a weight of 0 or less */
  StatusDecimateFractionError = -212, /* a decimation fraction that is not accepted */
  StatusRoundModeError = -213,      /* a rounding mode that is not accepted */
  StatusBorderError = -225,         /* a border type that is not accepted */
  StatusEvenSizeError = -227,       /* an odd offset or size where an even one is needed */
  StatusAlgTypeError = -228,        /* an algorithm selector that is not accepted */
  StatusDirectionError = -231,      /* a warp direction other than 0 and 1 */
  StatusSizeOverflow = -232,        /* a computed size does not fit */
  StatusQuadSelectorError = -233    /* a quadrangle selector other than 0 and 1 */
};

typedef struct OzriRoiSize { int32_t width, height; } OzriRoiSize;
typedef struct OzriPoint { int32_t x, y; } OzriPoint;
typedef struct OzriRect { int32_t x, y, width, height; } OzriRect;
typedef struct OzriVolumeSize { int32_t width, height, depth; } OzriVolumeSize;
typedef struct OzriCuboid { int32_t x, y, z, width, height, depth; } OzriCuboid;

/* Elements of 32sc and 32fc images. */
typedef struct OzriComplex32s { int32_t re, im; } OzriComplex32s;
typedef struct OzriComplex32f { float re, im; } OzriComplex32f;

OZRI_ENUM(OzriDataType) {
  DataType8u = 1, DataType16u = 5, DataType16s = 7, DataType32f = 13, DataType64f = 19
};

/* What stands for pixels outside the image: one base type, and the sides where the image goes on in
   memory and may be read. BorderInMemory is accepted alone. */
OZRI_ENUM(OzriBorderType) {
  BorderReplicate = 1, BorderMirror = 3, BorderConstant = 6, BorderTransparent = 7,
  BorderInMemoryTop = 0x10, BorderInMemoryBottom = 0x20, BorderInMemoryLeft = 0x40, BorderInMemoryRight = 0x80,
  BorderInMemory = 0xF0,
  BorderInMemoryVolume = 0x30F0 /* all six sides of a volume */
};

/* Resizes, lookup tables, and warps by a specification take InterpolationCubicBC; bilinear warps InterpolationCubic,
   which goes through four pixels. Remaps, ozriResizeYCbCr422 and volumes take both. */
OZRI_ENUM(OzriInterpolation) {
  InterpolationNearest = 1, InterpolationLinear = 2, InterpolationCubic = 4, InterpolationBSpline = 5,
  InterpolationCubicBC = 6, InterpolationCubicSoft = 7, InterpolationSuper = 8, InterpolationLanczos = 16,
  InterpolationSmoothEdge = -0x7FFFFFFF - 1 /* a flag beside the method: bit 31 */
};

OZRI_ENUM(OzriRoundMode) {
  RoundTowardZero = 0, RoundNearestEven = 1, RoundHalfAwayFromZero = 2,
  RoundAccurateFlag = 0x10 /* a flag beside the mode, for general filters */
};

/* Where a header doesn't say what a hint changes, it changes nothing. */
OZRI_ENUM(OzriAlgorithmHint) { HintNone = 0, HintFast = 1, HintAccurate = 2 };

OZRI_ENUM(OzriCmpOp) { CmpLess = 0, CmpLessEq = 1, CmpEq = 2, CmpGreaterEq = 3, CmpGreater = 4 };

/* The second six expect colours already multiplied by their alpha. */
OZRI_ENUM(OzriAlphaOp) {
  AlphaOver = 0, AlphaIn = 1, AlphaOut = 2, AlphaAtop = 3, AlphaXor = 4, AlphaPlus = 5,
  AlphaOverPremul = 6, AlphaInPremul = 7, AlphaOutPremul = 8, AlphaAtopPremul = 9, AlphaXorPremul = 10,
  AlphaPlusPremul = 11
};

/* Where a Fourier transform divides by the number N of values, or by its square root. */
OZRI_ENUM(OzriFftNorm) { FftNormFwdByN = 1, FftNormInvByN = 2, FftNormBySqrtN = 4, FftNormNone = 8 };

/* How images are convolved and matched: one of each group, added up. */
OZRI_ENUM(OzriAlgType) {
  AlgAuto = 0, AlgDirect = 1, AlgFft = 2,                               /* the road: the quicker one, or this one */
  AlgNormNone = 0, AlgNormStandard = 0x100, AlgNormCoefficient = 0x200, /* what results are divided by */
  AlgShapeFull = 0, AlgShapeValid = 0x10000, AlgShapeSame = 0x20000     /* which results there are */
};

OZRI_ENUM(OzriNormType) { NormL1 = 2, NormL2 = 4 };

OZRI_ENUM(OzriMaskSize) { Mask3x3 = 33, Mask5x5 = 55 };

OZRI_ENUM(OzriMirrorAxis) {
  MirrorHorizontalAxis = 0, /* the order of the rows reversed */
  MirrorVerticalAxis = 1,   /* the order of the columns reversed */
  MirrorBothAxes = 2,
  MirrorDiagonal = 3,       /* rows and columns exchanged */
  MirrorAntiDiagonal = 4
};

/* Which way the coefficients of a warp go. */
OZRI_ENUM(OzriWarpDirection) {
  WarpDirectionForward = 0, /* from the source to the destination */
  WarpDirectionBackward = 1
};

OZRI_ENUM(OzriChannelLayout) { LayoutC1 = 1, LayoutC3 = 3, LayoutC4 = 4, LayoutAC4 = 9 };

/* Every type has a short name too: Status for OzriStatus. A program where they are in the way defines
   OZRI_NO_SHORT_NAMES. A name that is a macro already, as Status is after <X11/Xlib.h>, stays what it is. */
#ifdef OZRI_NO_SHORT_NAMES
#define OZRI_SHORT_NAME(name)
#else
#define OZRI_SHORT_NAME(name) typedef Ozri##name name;
#endif

#ifndef Status
OZRI_SHORT_NAME(Status)
#endif
#ifndef RoiSize
OZRI_SHORT_NAME(RoiSize)
#endif
#ifndef Point
OZRI_SHORT_NAME(Point)
#endif
#ifndef Rect
OZRI_SHORT_NAME(Rect)
#endif
#ifndef VolumeSize
OZRI_SHORT_NAME(VolumeSize)
#endif
#ifndef Cuboid
OZRI_SHORT_NAME(Cuboid)
#endif
#ifndef Complex32s
OZRI_SHORT_NAME(Complex32s)
#endif
#ifndef Complex32f
OZRI_SHORT_NAME(Complex32f)
#endif
#ifndef DataType
OZRI_SHORT_NAME(DataType)
#endif
#ifndef BorderType
OZRI_SHORT_NAME(BorderType)
#endif
#ifndef Interpolation
OZRI_SHORT_NAME(Interpolation)
#endif
#ifndef RoundMode
OZRI_SHORT_NAME(RoundMode)
#endif
#ifndef AlgorithmHint
OZRI_SHORT_NAME(AlgorithmHint)
#endif
#ifndef CmpOp
OZRI_SHORT_NAME(CmpOp)
#endif
#ifndef AlphaOp
OZRI_SHORT_NAME(AlphaOp)
#endif
#ifndef FftNorm
OZRI_SHORT_NAME(FftNorm)
#endif
#ifndef AlgType
OZRI_SHORT_NAME(AlgType)
#endif
#ifndef NormType
OZRI_SHORT_NAME(NormType)
#endif
#ifndef MaskSize
OZRI_SHORT_NAME(MaskSize)
#endif
#ifndef MirrorAxis
OZRI_SHORT_NAME(MirrorAxis)
#endif
#ifndef ChannelLayout
OZRI_SHORT_NAME(ChannelLayout)
#endif
#ifndef WarpDirection
OZRI_SHORT_NAME(WarpDirection)
#endif

#ifdef __cplusplus
}

constexpr OzriBorderType operator|(OzriBorderType a, OzriBorderType b) {
  return OzriBorderType(int32_t(a) | int32_t(b));
}
constexpr OzriInterpolation operator|(OzriInterpolation a, OzriInterpolation b) {
  return OzriInterpolation(int32_t(a) | int32_t(b));
}
#endif

#endif
