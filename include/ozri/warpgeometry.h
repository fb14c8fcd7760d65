/* Where images go when they are warped, and which map takes them where they should go.

   Pixel (x, y) stands at the point (x, y), and a rectangle's corners are the centres of its corner pixels. Quadrangles
   are four points, x and y in turn, beginning with what becomes of the top left corner, then of the top right one.
   Affine coefficients are two rows of three: x' = c0 x + c1 y + c2 and y' = c3 x + c4 y + c5. Perspective ones have a
   third row, by whose c6 x + c7 y + c8 both are divided. Bilinear ones are two rows of four:
   x' = c0 x y + c1 x + c2 y + c3, and y' with the others.

   To straighten a photographed page, take the map of the page's rectangle onto its corners in the photo
   (ozriGetPerspectiveTransform) to a perspective warp with WarpDirectionBackward; or let ozriWarpQuad... of warpquad.h
   take the corners as they are. */
#ifndef OZRI_WARPGEOMETRY_H
#define OZRI_WARPGEOMETRY_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* The quadrangle that a rectangle becomes, and its bounds: the lowest x and y, then the highest. Both are stored even
   where the status says that the map flattens or folds the rectangle. */
OZRI_API OzriStatus ozriGetAffineQuad(OzriRect srcRoi, double quad[8], const double coeffs[6]);
OZRI_API OzriStatus ozriGetAffineQuad_L(OzriRect srcRoi, double quad[8], const double coeffs[6]);
OZRI_API OzriStatus ozriGetPerspectiveQuad(OzriRect srcRoi, double quad[8], const double coeffs[9]);
OZRI_API OzriStatus ozriGetBilinearQuad(OzriRect srcRoi, double quad[8], const double coeffs[8]);
OZRI_API OzriStatus ozriGetAffineBound(OzriRect srcRoi, double bound[4], const double coeffs[6]);
OZRI_API OzriStatus ozriGetAffineBound_L(OzriRect srcRoi, double bound[4], const double coeffs[6]);
OZRI_API OzriStatus ozriGetPerspectiveBound(OzriRect srcRoi, double bound[4], const double coeffs[9]);
OZRI_API OzriStatus ozriGetBilinearBound(OzriRect srcRoi, double bound[4], const double coeffs[8]);

/* The map of a rectangle, at least 2 x 2 pixels large, onto a quadrangle. An affine map takes three corners there; the
   fourth follows where the quadrangle is a parallelogram, and StatusWarnNotParallelogram tells where it isn't. */
OZRI_API OzriStatus ozriGetAffineTransform(OzriRect srcRoi, const double quad[8], double coeffs[6]);
OZRI_API OzriStatus ozriGetAffineTransform_L(OzriRect srcRoi, const double quad[8], double coeffs[6]);
OZRI_API OzriStatus ozriGetPerspectiveTransform(OzriRect srcRoi, const double quad[8], double coeffs[9]);
OZRI_API OzriStatus ozriGetBilinearTransform(OzriRect srcRoi, const double quad[8], double coeffs[8]);

/* A rotation by so many degrees, counter-clockwise on the image, and the shifts with which it leaves a point in place.
   An angle that is infinite or NaN gives StatusOffsetOutOfRange. */
OZRI_API OzriStatus ozriGetRotateTransform(double angle, double xShift, double yShift, double coeffs[6]);
OZRI_API OzriStatus ozriGetRotateTransform_L(double angle, double xShift, double yShift, double coeffs[6]);
OZRI_API OzriStatus ozriGetRotateShift(double xCenter, double yCenter, double angle, double* xShift, double* yShift);
OZRI_API OzriStatus ozriGetRotateShift_L(double xCenter, double yCenter, double angle, double* xShift, double* yShift);

/* The part of the source that a tile of the destination needs. Cubic warps need a pixel more on each side. */
OZRI_API OzriStatus ozriGetAffineSrcRoi(OzriRoiSize srcSize, const double coeffs[6], OzriWarpDirection direction,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriRect* srcRoi);
OZRI_API OzriStatus ozriGetAffineSrcRoi_L(OzriRoiSize srcSize, const double coeffs[6], OzriWarpDirection direction,
    OzriPoint dstOffset, OzriRoiSize dstSize, OzriRect* srcRoi);

#ifdef __cplusplus
}
#endif

#endif
