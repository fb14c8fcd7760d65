/* Specifications that take one quadrangle onto another, corner to corner: four points each, x and y in turn. Those with
   an affine transform are run by the affine warps, those with a perspective one by the perspective warps, as
   ozri/warp.h shows. Only what lies in both quadrangles and in both images is shown, and the rest stays as it was.

   That straightens a photographed page: from its corners in the photo to those of the result. For other borders,
   ozriGetPerspectiveTransform of warpgeometry.h finds the coefficients of the same map. */
#ifndef OZRI_WARPQUAD_H
#define OZRI_WARPQUAD_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* An affine transform takes three corners there. The fourth follows where both are parallelograms, or alike;
   StatusWarnNotParallelogram tells where it doesn't. */
OZRI_ENUM(OzriQuadTransform) { QuadTransformAffine = 0, QuadTransformPerspective = 1 };
OZRI_SHORT_NAME(QuadTransform)

/* The sizes in bytes of the specification and of the buffer that cubic initialisations get. InterpolationCubicBC asks
   for the cubic one; for BorderInMemory with BorderReplicate, ask with BorderInMemory alone. */
OZRI_API OzriStatus ozriWarpQuadGetSize(OzriRoiSize srcSize, const double srcQuad[8], OzriRoiSize dstSize,
    const double dstQuad[8], OzriQuadTransform transform, OzriDataType dataType, OzriInterpolation interpolation,
    OzriBorderType borderType, int32_t* specSize, int32_t* initBufferSize);

/* The border is BorderTransparent, or the image goes on in memory on all sides: BorderInMemory, alone or with another.
   BorderConstant beside it turns the rest of the destination into 0, as no border value is ever read; for nearest
   neighbours BorderReplicate beside it is an error. smoothEdge blends slanted edges into what was there, where the
   source quadrangle lies in the source; not with BorderReplicate and BorderConstant. */
OZRI_API OzriStatus ozriWarpQuadNearestInit(OzriRoiSize srcSize, const double srcQuad[8], OzriRoiSize dstSize,
    const double dstQuad[8], OzriQuadTransform transform, OzriDataType dataType, int32_t numChannels,
    OzriBorderType borderType, const double* borderValue, int32_t smoothEdge, void* spec);
OZRI_API OzriStatus ozriWarpQuadLinearInit(OzriRoiSize srcSize, const double srcQuad[8], OzriRoiSize dstSize,
    const double dstQuad[8], OzriQuadTransform transform, OzriDataType dataType, int32_t numChannels,
    OzriBorderType borderType, const double* borderValue, int32_t smoothEdge, void* spec);
OZRI_API OzriStatus ozriWarpQuadCubicInit(OzriRoiSize srcSize, const double srcQuad[8], OzriRoiSize dstSize,
    const double dstQuad[8], OzriQuadTransform transform, OzriDataType dataType, int32_t numChannels, double valueB,
    double valueC, OzriBorderType borderType, const double* borderValue, int32_t smoothEdge, void* spec,
    void* initBuffer);

#ifdef __cplusplus
}
#endif

#endif
