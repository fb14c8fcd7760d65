/* Addition and subtraction. Integer results are divided by 2 to the power of scaleFactor, halves rounded to even, and
   clamped to their type. A difference is the second source minus the first, in place the image minus the source, and
   with a constant the image minus the constant. In place, float images have their alpha written back as well.

   For absolute differences, subtract unsigned images both ways and add the two results; of others take ozriAbs. */
#ifndef OZRI_ADD_H
#define OZRI_ADD_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* Two images. */
OZRI_API OzriStatus ozriAdd_16s_AC4RSfs(const int16_t* src1, int32_t src1Step, const int16_t* src2, int32_t src2Step,
    int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* Takes exactly the arguments of the function above: the same pointers, byte steps, int32_t region
   and scaleFactor. The other _L twins in this header match their partners in the same way, so a
   call can change from one name to the other without touching its arguments, and a change to one
   signature has to be made to both. */
OZRI_API OzriStatus ozriAdd_16s_AC4RSfs_L(const int16_t* src1, int32_t src1Step, const int16_t* src2, int32_t src2Step,
    int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* The sum is divided first and clamped last, so it may pass the range of int16_t on the way. For
   30000 + 10000 = 40000, scaleFactor 0 stores 32767, but scaleFactor 1 stores 20000. Clamping
   before dividing would give 16384 instead. The lower end works alike: -30000 + -10000 with
   scaleFactor 0 stores -32768. */
OZRI_API OzriStatus ozriAdd_16s_C1RSfs(const int16_t* src1, int32_t src1Step, const int16_t* src2, int32_t src2Step,
    int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAdd_16s_C1RSfs_L(const int16_t* src1, int32_t src1Step, const int16_t* src2, int32_t src2Step,
    int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* The region is counted in pixels while the steps are counted in bytes. A row 100 pixels wide
   holds 100 * 3 channels * 2 bytes = 600 bytes, so each of the three steps must be 600 or more,
   and even. */
OZRI_API OzriStatus ozriAdd_16s_C3RSfs(const int16_t* src1, int32_t src1Step, const int16_t* src2, int32_t src2Step,
    int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAdd_16s_C3RSfs_L(const int16_t* src1, int32_t src1Step, const int16_t* src2, int32_t src2Step,
    int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* The fourth channel is added like the others. Where it holds alpha that should survive, the AC4
   form is the one to call. */
OZRI_API OzriStatus ozriAdd_16s_C4RSfs(const int16_t* src1, int32_t src1Step, const int16_t* src2, int32_t src2Step,
    int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAdd_16s_C4RSfs_L(const int16_t* src1, int32_t src1Step, const int16_t* src2, int32_t src2Step,
    int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* The alpha in dst comes from neither source: it is whatever dst held before the call. A newly
   allocated destination therefore needs its alpha set by some other function. And because that
   alpha is read and stored again, a thread that changes it during the call can lose its change,
   even though it touches no colour. */
OZRI_API OzriStatus ozriAdd_16u_AC4RSfs(const uint16_t* src1, int32_t src1Step, const uint16_t* src2, int32_t src2Step,
    uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAdd_16u_AC4RSfs_L(const uint16_t* src1, int32_t src1Step, const uint16_t* src2,
    int32_t src2Step, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* With scaleFactor 1 this is the mean of two images, and it can't clamp: the largest sum, 65535 +
   65535 = 131070, halves to 65535 exactly. */
OZRI_API OzriStatus ozriAdd_16u_C1RSfs(const uint16_t* src1, int32_t src1Step, const uint16_t* src2, int32_t src2Step,
    uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAdd_16u_C1RSfs_L(const uint16_t* src1, int32_t src1Step, const uint16_t* src2,
    int32_t src2Step, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* To work on part of an image, move the pointer to the region's first pixel and leave the step as
   it is. Steps are bytes, but adding to a uint16_t pointer counts elements, so the row offset must
   be added to a byte pointer. With a step of 640, the pixel at x = 10, y = 2 begins 2 * 640 + 10 *
   6 = 1340 bytes into the image. */
OZRI_API OzriStatus ozriAdd_16u_C3RSfs(const uint16_t* src1, int32_t src1Step, const uint16_t* src2, int32_t src2Step,
    uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAdd_16u_C3RSfs_L(const uint16_t* src1, int32_t src1Step, const uint16_t* src2,
    int32_t src2Step, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* A pixel takes 8 bytes here. The three steps are independent of one another, so images padded to
   different row lengths can be combined in one call, as long as each step is the one of its own
   image. */
OZRI_API OzriStatus ozriAdd_16u_C4RSfs(const uint16_t* src1, int32_t src1Step, const uint16_t* src2, int32_t src2Step,
    uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAdd_16u_C4RSfs_L(const uint16_t* src1, int32_t src1Step, const uint16_t* src2,
    int32_t src2Step, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* The alphas of both sources are ignored. For (10, 20, 30, 255) + (1, 2, 3, 0) with scaleFactor 0
   and a dst alpha of 128, dst becomes (11, 22, 33, 128). */
OZRI_API OzriStatus ozriAdd_8u_AC4RSfs(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAdd_8u_AC4RSfs_L(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* Rounding halves to even shows when two images are averaged with scaleFactor 1: 2 + 3 = 5 gives
   2.5 and stores 2, while 3 + 4 = 7 gives 3.5 and stores 4. Code that compares against its own (a
   + b + 1) / 2 will differ by one at some pixels. */
OZRI_API OzriStatus ozriAdd_8u_C1RSfs(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAdd_8u_C1RSfs_L(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* A row 100 pixels wide takes 300 bytes. If a step of 100 is passed by mistake, the second row
   begins a third of the way into the first one; the rows overlap in memory, and the status is
   still likely to be StatusOk, so the return value can't be used to catch it. */
OZRI_API OzriStatus ozriAdd_8u_C3RSfs(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAdd_8u_C3RSfs_L(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* Alpha takes part in the sum and the scaling. Two opaque alphas of 255 add up to 510: scaleFactor
   0 clamps that to 255 and scaleFactor 1 halves it to 255, but scaleFactor 2 leaves 127.5, stored
   as 128. */
OZRI_API OzriStatus ozriAdd_8u_C4RSfs(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAdd_8u_C4RSfs_L(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* Mind the order of the arguments: the image that is taken away comes first. With 30 in the first
   image and 100 in the second, dst gets 70. A call written in the order of the formula a - b
   returns b - a, with no error to show for it. Alpha isn't subtracted; dst keeps its own. */
OZRI_API OzriStatus ozriSub_16s_AC4RSfs(const int16_t* subtrahend, int32_t subtrahendStep, const int16_t* minuend,
    int32_t minuendStep, int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSub_16s_AC4RSfs_L(const int16_t* subtrahend, int32_t subtrahendStep, const int16_t* minuend,
    int32_t minuendStep, int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* Signed elements keep the sign of a difference: a minuend of 100 less a subtrahend of 300 stores
   -200. The range can still be left at either end, as 30000 - (-10000) = 40000 stores 32767 with
   scaleFactor 0; scaleFactor 1 brings every difference back into range except the one that rounds
   up to 32768, which is clamped. */
OZRI_API OzriStatus ozriSub_16s_C1RSfs(const int16_t* subtrahend, int32_t subtrahendStep, const int16_t* minuend,
    int32_t minuendStep, int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSub_16s_C1RSfs_L(const int16_t* subtrahend, int32_t subtrahendStep, const int16_t* minuend,
    int32_t minuendStep, int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* Halves go to the even neighbour below zero too. With scaleFactor 1, a difference of -5 is -2.5
   and stores -2, and one of -7 is -3.5 and stores -4. This is not what an arithmetic right shift
   gives, which would be -3 for the first. */
OZRI_API OzriStatus ozriSub_16s_C3RSfs(const int16_t* subtrahend, int32_t subtrahendStep, const int16_t* minuend,
    int32_t minuendStep, int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSub_16s_C3RSfs_L(const int16_t* subtrahend, int32_t subtrahendStep, const int16_t* minuend,
    int32_t minuendStep, int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* The fourth channel is subtracted too, so equal alphas in the two images leave 0 in dst. */
OZRI_API OzriStatus ozriSub_16s_C4RSfs(const int16_t* subtrahend, int32_t subtrahendStep, const int16_t* minuend,
    int32_t minuendStep, int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSub_16s_C4RSfs_L(const int16_t* subtrahend, int32_t subtrahendStep, const int16_t* minuend,
    int32_t minuendStep, int16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* Where dst is displayed or blended afterwards, this form suits a difference better than the C4
   one, since the alpha in dst isn't replaced by the difference of two alphas. */
OZRI_API OzriStatus ozriSub_16u_AC4RSfs(const uint16_t* subtrahend, int32_t subtrahendStep, const uint16_t* minuend,
    int32_t minuendStep, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSub_16u_AC4RSfs_L(const uint16_t* subtrahend, int32_t subtrahendStep, const uint16_t* minuend,
    int32_t minuendStep, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* Unsigned elements can't hold a negative difference, so it is clamped to 0: a subtrahend of 500
   and a minuend of 200 store 0, not 65236 as wrapped uint16_t arithmetic would. A 0 in dst may
   thus mean either equal pixels or a brighter subtrahend. */
OZRI_API OzriStatus ozriSub_16u_C1RSfs(const uint16_t* subtrahend, int32_t subtrahendStep, const uint16_t* minuend,
    int32_t minuendStep, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSub_16u_C1RSfs_L(const uint16_t* subtrahend, int32_t subtrahendStep, const uint16_t* minuend,
    int32_t minuendStep, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* dst may be either of the two sources. With dst equal to minuend this does what the in-place form
   does. With dst equal to subtrahend the image that was taken away is overwritten with the
   difference, which the in-place form can't do, because there the overwritten image is the
   minuend. */
OZRI_API OzriStatus ozriSub_16u_C3RSfs(const uint16_t* subtrahend, int32_t subtrahendStep, const uint16_t* minuend,
    int32_t minuendStep, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSub_16u_C3RSfs_L(const uint16_t* subtrahend, int32_t subtrahendStep, const uint16_t* minuend,
    int32_t minuendStep, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* The scaling applies to the finished difference, not to the sources: 1000 - 400 = 600 with
   scaleFactor 2 stores 150. */
OZRI_API OzriStatus ozriSub_16u_C4RSfs(const uint16_t* subtrahend, int32_t subtrahendStep, const uint16_t* minuend,
    int32_t minuendStep, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSub_16u_C4RSfs_L(const uint16_t* subtrahend, int32_t subtrahendStep, const uint16_t* minuend,
    int32_t minuendStep, uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSub_8u_AC4RSfs(const uint8_t* subtrahend, int32_t subtrahendStep, const uint8_t* minuend,
    int32_t minuendStep, uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSub_8u_AC4RSfs_L(const uint8_t* subtrahend, int32_t subtrahendStep, const uint8_t* minuend,
    int32_t minuendStep, uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* The absolute difference of two images a and b takes two calls with the arguments exchanged. For
   a = 50 and b = 200, one call stores 150 and the other is clamped to 0, and ozriAdd gives 150. At
   each pixel at least one of the two results is 0, so with scaleFactor 0 throughout their sum
   can't clamp. Both calls need the original a and b, so the first result must not overwrite
   either. */
OZRI_API OzriStatus ozriSub_8u_C1RSfs(const uint8_t* subtrahend, int32_t subtrahendStep, const uint8_t* minuend,
    int32_t minuendStep, uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSub_8u_C1RSfs_L(const uint8_t* subtrahend, int32_t subtrahendStep, const uint8_t* minuend,
    int32_t minuendStep, uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* Channels are clamped one by one, which can change the hue: (10, 200, 30) less (20, 50, 30)
   stores (0, 150, 0) with scaleFactor 0. */
OZRI_API OzriStatus ozriSub_8u_C3RSfs(const uint8_t* subtrahend, int32_t subtrahendStep, const uint8_t* minuend,
    int32_t minuendStep, uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSub_8u_C3RSfs_L(const uint8_t* subtrahend, int32_t subtrahendStep, const uint8_t* minuend,
    int32_t minuendStep, uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* Two opaque alphas of 255 leave 0 here, which a later blend may read as fully transparent. */
OZRI_API OzriStatus ozriSub_8u_C4RSfs(const uint8_t* subtrahend, int32_t subtrahendStep, const uint8_t* minuend,
    int32_t minuendStep, uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSub_8u_C4RSfs_L(const uint8_t* subtrahend, int32_t subtrahendStep, const uint8_t* minuend,
    int32_t minuendStep, uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* Float forms have no scaleFactor, and the clamping described above applies to integers only. 200
   + 100 stays 300, so a result meant for an 8-bit image must be brought into range when it is
   converted. */
OZRI_API OzriStatus ozriAdd_32f_AC4R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    float* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAdd_32f_AC4R_L(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    float* dst, int32_t dstStep, OzriRoiSize roiSize);
/* Steps remain in bytes for float images as well: a row of 100 pixels takes 400, and the step
   should be a multiple of 4. */
OZRI_API OzriStatus ozriAdd_32f_C1R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    float* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAdd_32f_C1R_L(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    float* dst, int32_t dstStep, OzriRoiSize roiSize);
/* A pixel takes 12 bytes, so a row of 100 pixels takes 1200. */
OZRI_API OzriStatus ozriAdd_32f_C3R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    float* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAdd_32f_C3R_L(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    float* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAdd_32f_C4R(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    float* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAdd_32f_C4R_L(const float* src1, int32_t src1Step, const float* src2, int32_t src2Step,
    float* dst, int32_t dstStep, OzriRoiSize roiSize);
/* As in the integer forms, the first image is taken away from the second. Here a mistaken order
   flips the sign of the result instead of clamping it: 0.25 - 0.75 gives -0.5. */
OZRI_API OzriStatus ozriSub_32f_AC4R(const float* subtrahend, int32_t subtrahendStep, const float* minuend,
    int32_t minuendStep, float* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSub_32f_AC4R_L(const float* subtrahend, int32_t subtrahendStep, const float* minuend,
    int32_t minuendStep, float* dst, int32_t dstStep, OzriRoiSize roiSize);
/* Subtracting both ways and adding, as for unsigned images, fails with floats: nothing is clamped
   to 0, so -0.5 + 0.5 cancels to 0 at every such pixel. Signed 16-bit images have the same
   trouble. One subtraction followed by ozriAbs gives 0.5. */
OZRI_API OzriStatus ozriSub_32f_C1R(const float* subtrahend, int32_t subtrahendStep, const float* minuend,
    int32_t minuendStep, float* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSub_32f_C1R_L(const float* subtrahend, int32_t subtrahendStep, const float* minuend,
    int32_t minuendStep, float* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSub_32f_C3R(const float* subtrahend, int32_t subtrahendStep, const float* minuend,
    int32_t minuendStep, float* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSub_32f_C3R_L(const float* subtrahend, int32_t subtrahendStep, const float* minuend,
    int32_t minuendStep, float* dst, int32_t dstStep, OzriRoiSize roiSize);
/* The fourth channel is subtracted too, and may become negative, which an alpha normally isn't. */
OZRI_API OzriStatus ozriSub_32f_C4R(const float* subtrahend, int32_t subtrahendStep, const float* minuend,
    int32_t minuendStep, float* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSub_32f_C4R_L(const float* subtrahend, int32_t subtrahendStep, const float* minuend,
    int32_t minuendStep, float* dst, int32_t dstStep, OzriRoiSize roiSize);
/* The second image is both read and overwritten, and src is only read. To keep the former contents
   of srcDst, copy them first or call the R form with a separate dst. */
OZRI_API OzriStatus ozriAdd_16s_AC4IRSfs(const int16_t* src, int32_t srcStep, int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAdd_16s_AC4IRSfs_L(const int16_t* src, int32_t srcStep, int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
/* The scaling covers the whole sum, including what srcDst already held, so repeated calls with
   scaleFactor 1 don't give a plain mean. Starting at 100, adding 60 stores 80, and adding 40 then
   stores 60, whereas the mean of the three is about 66.7. Later images weigh more. */
OZRI_API OzriStatus ozriAdd_16s_C1IRSfs(const int16_t* src, int32_t srcStep, int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAdd_16s_C1IRSfs_L(const int16_t* src, int32_t srcStep, int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
/* Each call clamps before the next one begins, so the order of a chain of additions matters. With
   scaleFactor 0, 30000 + 10000 is stored as 32767 and adding -10000 leaves 22767; adding -10000
   first would end at 30000. */
OZRI_API OzriStatus ozriAdd_16s_C3IRSfs(const int16_t* src, int32_t srcStep, int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAdd_16s_C3IRSfs_L(const int16_t* src, int32_t srcStep, int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAdd_16s_C4IRSfs(const int16_t* src, int32_t srcStep, int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAdd_16s_C4IRSfs_L(const int16_t* src, int32_t srcStep, int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
/* The alpha of src is ignored and that of srcDst stays, but it is stored again along with the
   colours. Two threads may not split the work on one image into colours for one and alpha for the
   other. */
OZRI_API OzriStatus ozriAdd_16u_AC4IRSfs(const uint16_t* src, int32_t srcStep, uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAdd_16u_AC4IRSfs_L(const uint16_t* src, int32_t srcStep, uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
/* Useful as a running total when the 16-bit images hold small values. With scaleFactor 0, 257
   images of values up to 255 fit, since 257 * 255 = 65535; one more can clamp, and nothing reports
   that it did. */
OZRI_API OzriStatus ozriAdd_16u_C1IRSfs(const uint16_t* src, int32_t srcStep, uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAdd_16u_C1IRSfs_L(const uint16_t* src, int32_t srcStep, uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAdd_16u_C3IRSfs(const uint16_t* src, int32_t srcStep, uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAdd_16u_C3IRSfs_L(const uint16_t* src, int32_t srcStep, uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAdd_16u_C4IRSfs(const uint16_t* src, int32_t srcStep, uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAdd_16u_C4IRSfs_L(const uint16_t* src, int32_t srcStep, uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAdd_8u_AC4IRSfs(const uint8_t* src, int32_t srcStep, uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAdd_8u_AC4IRSfs_L(const uint8_t* src, int32_t srcStep, uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
/* An 8-bit total fills up quickly: 200 + 100 with scaleFactor 0 stores 255. For more than a few
   images, a 16-bit or float total loses less. */
OZRI_API OzriStatus ozriAdd_8u_C1IRSfs(const uint8_t* src, int32_t srcStep, uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAdd_8u_C1IRSfs_L(const uint8_t* src, int32_t srcStep, uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAdd_8u_C3IRSfs(const uint8_t* src, int32_t srcStep, uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAdd_8u_C3IRSfs_L(const uint8_t* src, int32_t srcStep, uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
/* The fourth channel accumulates like the others, so an alpha in srcDst drifts towards 255 with
   scaleFactor 0. */
OZRI_API OzriStatus ozriAdd_8u_C4IRSfs(const uint8_t* src, int32_t srcStep, uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAdd_8u_C4IRSfs_L(const uint8_t* src, int32_t srcStep, uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
/* srcDst is the minuend: it becomes srcDst - subtrahend. The argument order thus agrees with the R
   forms, where the image that is taken away also comes first. */
OZRI_API OzriStatus ozriSub_16s_AC4IRSfs(const int16_t* subtrahend, int32_t subtrahendStep, int16_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSub_16s_AC4IRSfs_L(const int16_t* subtrahend, int32_t subtrahendStep, int16_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* Undoes an ozriAdd in place only if both used scaleFactor 0 and the sum wasn't clamped. 100 + 50
   - 50 returns to 100, but 32700 + 100 is stored as 32767, and taking 100 away leaves 32667. */
OZRI_API OzriStatus ozriSub_16s_C1IRSfs(const int16_t* subtrahend, int32_t subtrahendStep, int16_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSub_16s_C1IRSfs_L(const int16_t* subtrahend, int32_t subtrahendStep, int16_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSub_16s_C3IRSfs(const int16_t* subtrahend, int32_t subtrahendStep, int16_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSub_16s_C3IRSfs_L(const int16_t* subtrahend, int32_t subtrahendStep, int16_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSub_16s_C4IRSfs(const int16_t* subtrahend, int32_t subtrahendStep, int16_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSub_16s_C4IRSfs_L(const int16_t* subtrahend, int32_t subtrahendStep, int16_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSub_16u_AC4IRSfs(const uint16_t* subtrahend, int32_t subtrahendStep, uint16_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSub_16u_AC4IRSfs_L(const uint16_t* subtrahend, int32_t subtrahendStep, uint16_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* Once a pixel has been clamped to 0, what was lost can't be added back: 200 - 500 stores 0, and
   adding 500 gives 500, not 200. */
OZRI_API OzriStatus ozriSub_16u_C1IRSfs(const uint16_t* subtrahend, int32_t subtrahendStep, uint16_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSub_16u_C1IRSfs_L(const uint16_t* subtrahend, int32_t subtrahendStep, uint16_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSub_16u_C3IRSfs(const uint16_t* subtrahend, int32_t subtrahendStep, uint16_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSub_16u_C3IRSfs_L(const uint16_t* subtrahend, int32_t subtrahendStep, uint16_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSub_16u_C4IRSfs(const uint16_t* subtrahend, int32_t subtrahendStep, uint16_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSub_16u_C4IRSfs_L(const uint16_t* subtrahend, int32_t subtrahendStep, uint16_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSub_8u_AC4IRSfs(const uint8_t* subtrahend, int32_t subtrahendStep, uint8_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSub_8u_AC4IRSfs_L(const uint8_t* subtrahend, int32_t subtrahendStep, uint8_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* Suits taking a fixed background out of a frame, with the frame as srcDst. Against a background
   of 100, a pixel of 120 leaves 20, while one of 80 leaves 0, so things darker than the background
   disappear. Exchanging the roles finds those, but overwrites the background. */
OZRI_API OzriStatus ozriSub_8u_C1IRSfs(const uint8_t* subtrahend, int32_t subtrahendStep, uint8_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSub_8u_C1IRSfs_L(const uint8_t* subtrahend, int32_t subtrahendStep, uint8_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSub_8u_C3IRSfs(const uint8_t* subtrahend, int32_t subtrahendStep, uint8_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSub_8u_C3IRSfs_L(const uint8_t* subtrahend, int32_t subtrahendStep, uint8_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* Opaque alpha less opaque alpha is 0 here; the AC4 form leaves the alpha of srcDst alone. */
OZRI_API OzriStatus ozriSub_8u_C4IRSfs(const uint8_t* subtrahend, int32_t subtrahendStep, uint8_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSub_8u_C4IRSfs_L(const uint8_t* subtrahend, int32_t subtrahendStep, uint8_t* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* Although a float alpha keeps its value, it is stored again here, so the caution about other
   threads changing it during the call holds as for the integer AC4 forms. */
OZRI_API OzriStatus ozriAdd_32f_AC4IR(const float* src, int32_t srcStep, float* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAdd_32f_AC4IR_L(const float* src, int32_t srcStep, float* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
/* A float total isn't clamped, but its precision is limited. Whole numbers are exact up to 2^24 =
   16777216, beyond which adding 1 can be lost to rounding. With 8-bit values converted to float,
   65793 images fit, since 65793 * 255 = 16777215. */
OZRI_API OzriStatus ozriAdd_32f_C1IR(const float* src, int32_t srcStep, float* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAdd_32f_C1IR_L(const float* src, int32_t srcStep, float* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAdd_32f_C3IR(const float* src, int32_t srcStep, float* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAdd_32f_C3IR_L(const float* src, int32_t srcStep, float* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAdd_32f_C4IR(const float* src, int32_t srcStep, float* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAdd_32f_C4IR_L(const float* src, int32_t srcStep, float* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSub_32f_AC4IR(const float* subtrahend, int32_t subtrahendStep, float* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSub_32f_AC4IR_L(const float* subtrahend, int32_t subtrahendStep, float* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize);
/* Taking an image out of a float total may leave a small remainder, since each step is rounded to
   float. Test the result against a tolerance rather than for equality with 0. */
OZRI_API OzriStatus ozriSub_32f_C1IR(const float* subtrahend, int32_t subtrahendStep, float* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSub_32f_C1IR_L(const float* subtrahend, int32_t subtrahendStep, float* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSub_32f_C3IR(const float* subtrahend, int32_t subtrahendStep, float* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSub_32f_C3IR_L(const float* subtrahend, int32_t subtrahendStep, float* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSub_32f_C4IR(const float* subtrahend, int32_t subtrahendStep, float* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSub_32f_C4IR_L(const float* subtrahend, int32_t subtrahendStep, float* srcDst,
    int32_t srcDstStep, OzriRoiSize roiSize);

/* An image and a constant: one value, or an array with one for each channel (three for AC4). */
OZRI_API OzriStatus ozriAddC_16s_AC4RSfs(const int16_t* src, int32_t srcStep, const int16_t value[3], int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* The array has three values, for the colours, and none for alpha. In C and C++ the 3 in the
   parameter is only a note to the reader: the compiler passes a pointer and doesn't check the
   length, so a shorter array would be read past its end. */
OZRI_API OzriStatus ozriAddC_16s_AC4RSfs_L(const int16_t* src, int32_t srcStep, const int16_t value[3], int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* With one channel the constant is passed by value, not as an array. Being signed, it can darken
   as well as brighten: 100 with a value of -150 gives -50. */
OZRI_API OzriStatus ozriAddC_16s_C1RSfs(const int16_t* src, int32_t srcStep, int16_t value, int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAddC_16s_C1RSfs_L(const int16_t* src, int32_t srcStep, int16_t value, int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAddC_16s_C3RSfs(const int16_t* src, int32_t srcStep, const int16_t value[3], int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAddC_16s_C3RSfs_L(const int16_t* src, int32_t srcStep, const int16_t value[3], int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* The fourth value is added to the fourth channel. Putting 0 there keeps alpha only while
   scaleFactor is 0: with scaleFactor 1, an alpha of 200 becomes (200 + 0) / 2 = 100. The AC4 form
   keeps it whatever the scaleFactor. */
OZRI_API OzriStatus ozriAddC_16s_C4RSfs(const int16_t* src, int32_t srcStep, const int16_t value[4], int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAddC_16s_C4RSfs_L(const int16_t* src, int32_t srcStep, const int16_t value[4], int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAddC_16u_AC4RSfs(const uint16_t* src, int32_t srcStep, const uint16_t value[3], uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAddC_16u_AC4RSfs_L(const uint16_t* src, int32_t srcStep, const uint16_t value[3],
    uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* The constant is unsigned. A negative argument is converted by the language before the call, so
   -1 arrives as 65535 and drives pixels to the upper limit when scaleFactor is 0. To darken, use
   ozriSubC. */
OZRI_API OzriStatus ozriAddC_16u_C1RSfs(const uint16_t* src, int32_t srcStep, uint16_t value, uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAddC_16u_C1RSfs_L(const uint16_t* src, int32_t srcStep, uint16_t value, uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAddC_16u_C3RSfs(const uint16_t* src, int32_t srcStep, const uint16_t value[3], uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAddC_16u_C3RSfs_L(const uint16_t* src, int32_t srcStep, const uint16_t value[3], uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* The scaling acts on image plus constant, so a constant meant as an offset to the finished result
   must be multiplied by 2 to the power of scaleFactor first. For an offset of 10 with scaleFactor
   2, pass 40: (200 + 40) / 4 = 60, which is 200 / 4 + 10. */
OZRI_API OzriStatus ozriAddC_16u_C4RSfs(const uint16_t* src, int32_t srcStep, const uint16_t value[4], uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAddC_16u_C4RSfs_L(const uint16_t* src, int32_t srcStep, const uint16_t value[4], uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAddC_8u_AC4RSfs(const uint8_t* src, int32_t srcStep, const uint8_t value[3], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAddC_8u_AC4RSfs_L(const uint8_t* src, int32_t srcStep, const uint8_t value[3], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* A value of 0 turns this into a rounded division by a power of two: 200 with scaleFactor 2 stores
   50. A negative argument wraps here too: -10 arrives as 246, and 100 + 246 is clamped to 255. */
OZRI_API OzriStatus ozriAddC_8u_C1RSfs(const uint8_t* src, int32_t srcStep, uint8_t value, uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAddC_8u_C1RSfs_L(const uint8_t* src, int32_t srcStep, uint8_t value, uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* The values follow the channels in the order they have in memory. The function has no argument
   that tells RGB from BGR, so the caller must arrange the array to match the image. */
OZRI_API OzriStatus ozriAddC_8u_C3RSfs(const uint8_t* src, int32_t srcStep, const uint8_t value[3], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAddC_8u_C3RSfs_L(const uint8_t* src, int32_t srcStep, const uint8_t value[3], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAddC_8u_C4RSfs(const uint8_t* src, int32_t srcStep, const uint8_t value[4], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAddC_8u_C4RSfs_L(const uint8_t* src, int32_t srcStep, const uint8_t value[4], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* Here the image comes first and the constant is taken from it, in the order of the formula. That
   is the opposite of ozriSub, whose first image is the one taken away, so swapping one call for
   the other means rearranging the arguments. */
OZRI_API OzriStatus ozriSubC_16s_AC4RSfs(const int16_t* src, int32_t srcStep, const int16_t value[3], int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSubC_16s_AC4RSfs_L(const int16_t* src, int32_t srcStep, const int16_t value[3], int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* Subtracting a negative constant adds: 100 less -5 gives 105. For -32768, which has no positive
   counterpart in int16_t, the difference is still taken before clamping, so 100 - (-32768) = 32868
   stores 32767 with scaleFactor 0. */
OZRI_API OzriStatus ozriSubC_16s_C1RSfs(const int16_t* src, int32_t srcStep, int16_t value, int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSubC_16s_C1RSfs_L(const int16_t* src, int32_t srcStep, int16_t value, int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSubC_16s_C3RSfs(const int16_t* src, int32_t srcStep, const int16_t value[3], int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSubC_16s_C3RSfs_L(const int16_t* src, int32_t srcStep, const int16_t value[3], int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSubC_16s_C4RSfs(const int16_t* src, int32_t srcStep, const int16_t value[4], int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSubC_16s_C4RSfs_L(const int16_t* src, int32_t srcStep, const int16_t value[4], int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSubC_16u_AC4RSfs(const uint16_t* src, int32_t srcStep, const uint16_t value[3], uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSubC_16u_AC4RSfs_L(const uint16_t* src, int32_t srcStep, const uint16_t value[3],
    uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* Pixels below the constant become 0 instead of wrapping: 200 less 500 stores 0. */
OZRI_API OzriStatus ozriSubC_16u_C1RSfs(const uint16_t* src, int32_t srcStep, uint16_t value, uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSubC_16u_C1RSfs_L(const uint16_t* src, int32_t srcStep, uint16_t value, uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSubC_16u_C3RSfs(const uint16_t* src, int32_t srcStep, const uint16_t value[3], uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSubC_16u_C3RSfs_L(const uint16_t* src, int32_t srcStep, const uint16_t value[3], uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSubC_16u_C4RSfs(const uint16_t* src, int32_t srcStep, const uint16_t value[4], uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSubC_16u_C4RSfs_L(const uint16_t* src, int32_t srcStep, const uint16_t value[4], uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSubC_8u_AC4RSfs(const uint8_t* src, int32_t srcStep, const uint8_t value[3], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSubC_8u_AC4RSfs_L(const uint8_t* src, int32_t srcStep, const uint8_t value[3], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* Suits removing a black level. With a value of 16 and scaleFactor 0, a pixel of 200 becomes 184
   and one of 12 becomes 0. The white end moves down as well, since 255 becomes 239; stretching the
   range again takes a multiplication. */
OZRI_API OzriStatus ozriSubC_8u_C1RSfs(const uint8_t* src, int32_t srcStep, uint8_t value, uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSubC_8u_C1RSfs_L(const uint8_t* src, int32_t srcStep, uint8_t value, uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSubC_8u_C3RSfs(const uint8_t* src, int32_t srcStep, const uint8_t value[3], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSubC_8u_C3RSfs_L(const uint8_t* src, int32_t srcStep, const uint8_t value[3], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* A fourth value of 0 leaves alpha unchanged when scaleFactor is 0; a larger one makes the image
   more transparent where that channel is alpha. */
OZRI_API OzriStatus ozriSubC_8u_C4RSfs(const uint8_t* src, int32_t srcStep, const uint8_t value[4], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSubC_8u_C4RSfs_L(const uint8_t* src, int32_t srcStep, const uint8_t value[4], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int32_t scaleFactor);
/* The three values go to the colours alone, and dst keeps the alpha it had, not the one in src.
   When dst is another image than src, copy the alpha separately if it is wanted. */
OZRI_API OzriStatus ozriAddC_32f_AC4R(const float* src, int32_t srcStep, const float value[3], float* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAddC_32f_AC4R_L(const float* src, int32_t srcStep, const float value[3], float* dst,
    int32_t dstStep, OzriRoiSize roiSize);
/* The constant may be a fraction or negative, so this one function both brightens and darkens.
   Results aren't limited to a range such as 0 to 1: 0.9 + 0.2 is stored as about 1.1. */
OZRI_API OzriStatus ozriAddC_32f_C1R(const float* src, int32_t srcStep, float value, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAddC_32f_C1R_L(const float* src, int32_t srcStep, float value, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAddC_32f_C3R(const float* src, int32_t srcStep, const float value[3], float* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAddC_32f_C3R_L(const float* src, int32_t srcStep, const float value[3], float* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAddC_32f_C4R(const float* src, int32_t srcStep, const float value[4], float* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAddC_32f_C4R_L(const float* src, int32_t srcStep, const float value[4], float* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSubC_32f_AC4R(const float* src, int32_t srcStep, const float value[3], float* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSubC_32f_AC4R_L(const float* src, int32_t srcStep, const float value[3], float* dst,
    int32_t dstStep, OzriRoiSize roiSize);
/* There is no form here for constant minus image. For a float image, subtract the constant and
   then multiply by -1: with 1 and a pixel of 0.25, 0.25 - 1 = -0.75 becomes 0.75. Unsigned images
   can't go this way, as the first step would clamp to 0. */
OZRI_API OzriStatus ozriSubC_32f_C1R(const float* src, int32_t srcStep, float value, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSubC_32f_C1R_L(const float* src, int32_t srcStep, float value, float* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSubC_32f_C3R(const float* src, int32_t srcStep, const float value[3], float* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSubC_32f_C3R_L(const float* src, int32_t srcStep, const float value[3], float* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSubC_32f_C4R(const float* src, int32_t srcStep, const float value[4], float* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSubC_32f_C4R_L(const float* src, int32_t srcStep, const float value[4], float* dst,
    int32_t dstStep, OzriRoiSize roiSize);
/* In place, the constant comes first and the image after it, whereas the R form begins with the
   image. With a single image there is also just one step to pass. */
OZRI_API OzriStatus ozriAddC_16s_AC4IRSfs(const int16_t value[3], int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAddC_16s_AC4IRSfs_L(const int16_t value[3], int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAddC_16s_C1IRSfs(int16_t value, int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    int32_t scaleFactor);
OZRI_API OzriStatus ozriAddC_16s_C1IRSfs_L(int16_t value, int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    int32_t scaleFactor);
OZRI_API OzriStatus ozriAddC_16s_C3IRSfs(const int16_t value[3], int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAddC_16s_C3IRSfs_L(const int16_t value[3], int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAddC_16s_C4IRSfs(const int16_t value[4], int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAddC_16s_C4IRSfs_L(const int16_t value[4], int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAddC_16u_AC4IRSfs(const uint16_t value[3], uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAddC_16u_AC4IRSfs_L(const uint16_t value[3], uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
/* The constant and the step are both plain integers, so exchanging arguments can go unnoticed
   where a conversion happens to be allowed; the image pointer between them is what the compiler
   can check. */
OZRI_API OzriStatus ozriAddC_16u_C1IRSfs(uint16_t value, uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    int32_t scaleFactor);
OZRI_API OzriStatus ozriAddC_16u_C1IRSfs_L(uint16_t value, uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    int32_t scaleFactor);
OZRI_API OzriStatus ozriAddC_16u_C3IRSfs(const uint16_t value[3], uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAddC_16u_C3IRSfs_L(const uint16_t value[3], uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAddC_16u_C4IRSfs(const uint16_t value[4], uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAddC_16u_C4IRSfs_L(const uint16_t value[4], uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAddC_8u_AC4IRSfs(const uint8_t value[3], uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAddC_8u_AC4IRSfs_L(const uint8_t value[3], uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
/* Clamping makes a change of brightness irreversible. With scaleFactor 0, 230 + 50 stores 255, and
   taking 50 away again leaves 205. To let a user move a brightness control back and forth, compute
   from an untouched original with the R form. */
OZRI_API OzriStatus ozriAddC_8u_C1IRSfs(uint8_t value, uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    int32_t scaleFactor);
OZRI_API OzriStatus ozriAddC_8u_C1IRSfs_L(uint8_t value, uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    int32_t scaleFactor);
OZRI_API OzriStatus ozriAddC_8u_C3IRSfs(const uint8_t value[3], uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAddC_8u_C3IRSfs_L(const uint8_t value[3], uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
/* With a nonzero scaleFactor the fourth channel is divided too, even if its value is 0, and
   repeated calls in place shrink it further: 200 becomes 100, then 50. */
OZRI_API OzriStatus ozriAddC_8u_C4IRSfs(const uint8_t value[4], uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriAddC_8u_C4IRSfs_L(const uint8_t value[4], uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
/* Though the constant stands first, it is what is taken away: srcDst becomes srcDst - value, not
   value - srcDst. */
OZRI_API OzriStatus ozriSubC_16s_AC4IRSfs(const int16_t value[3], int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSubC_16s_AC4IRSfs_L(const int16_t value[3], int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSubC_16s_C1IRSfs(int16_t value, int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    int32_t scaleFactor);
OZRI_API OzriStatus ozriSubC_16s_C1IRSfs_L(int16_t value, int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    int32_t scaleFactor);
OZRI_API OzriStatus ozriSubC_16s_C3IRSfs(const int16_t value[3], int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSubC_16s_C3IRSfs_L(const int16_t value[3], int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSubC_16s_C4IRSfs(const int16_t value[4], int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSubC_16s_C4IRSfs_L(const int16_t value[4], int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSubC_16u_AC4IRSfs(const uint16_t value[3], uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSubC_16u_AC4IRSfs_L(const uint16_t value[3], uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
/* An argument of -1 arrives as 65535 and clears the image to 0 when scaleFactor is 0. To subtract
   a negative amount, call ozriAddC with the positive one. */
OZRI_API OzriStatus ozriSubC_16u_C1IRSfs(uint16_t value, uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    int32_t scaleFactor);
OZRI_API OzriStatus ozriSubC_16u_C1IRSfs_L(uint16_t value, uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    int32_t scaleFactor);
OZRI_API OzriStatus ozriSubC_16u_C3IRSfs(const uint16_t value[3], uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSubC_16u_C3IRSfs_L(const uint16_t value[3], uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSubC_16u_C4IRSfs(const uint16_t value[4], uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSubC_16u_C4IRSfs_L(const uint16_t value[4], uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSubC_8u_AC4IRSfs(const uint8_t value[3], uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSubC_8u_AC4IRSfs_L(const uint8_t value[3], uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
/* Repeated calls add up until the pixel reaches 0 and then have no further effect: with a value of
   100 and scaleFactor 0, 230 becomes 130, 30, 0 and stays there. */
OZRI_API OzriStatus ozriSubC_8u_C1IRSfs(uint8_t value, uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    int32_t scaleFactor);
OZRI_API OzriStatus ozriSubC_8u_C1IRSfs_L(uint8_t value, uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    int32_t scaleFactor);
OZRI_API OzriStatus ozriSubC_8u_C3IRSfs(const uint8_t value[3], uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSubC_8u_C3IRSfs_L(const uint8_t value[3], uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSubC_8u_C4IRSfs(const uint8_t value[4], uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
OZRI_API OzriStatus ozriSubC_8u_C4IRSfs_L(const uint8_t value[4], uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize, int32_t scaleFactor);
/* Only the colours change in value, but alpha is stored again with them, so keep other threads
   from writing it until the call returns. */
OZRI_API OzriStatus ozriAddC_32f_AC4IR(const float value[3], float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAddC_32f_AC4IR_L(const float value[3], float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
/* Adding a constant and later subtracting it may not restore the exact float, since both steps
   round. A small pixel is lost altogether beside a large constant: 0.25 + 16777216 is stored as
   16777216, and subtracting leaves 0. */
OZRI_API OzriStatus ozriAddC_32f_C1IR(float value, float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAddC_32f_C1IR_L(float value, float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAddC_32f_C3IR(const float value[3], float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAddC_32f_C3IR_L(const float value[3], float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAddC_32f_C4IR(const float value[4], float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAddC_32f_C4IR_L(const float value[4], float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
/* Takes three constants from the colours; for a mean colour of (0.5, 0.4, 0.3), a pixel equal to
   it ends near 0 in all three and keeps its alpha. */
OZRI_API OzriStatus ozriSubC_32f_AC4IR(const float value[3], float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSubC_32f_AC4IR_L(const float value[3], float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
/* Negative results are kept, so subtracting the mean of an image centres it on 0: with a mean of
   0.5, pixels of 0.2 and 0.8 become about -0.3 and 0.3. */
OZRI_API OzriStatus ozriSubC_32f_C1IR(float value, float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSubC_32f_C1IR_L(float value, float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSubC_32f_C3IR(const float value[3], float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSubC_32f_C3IR_L(const float value[3], float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
/* The fourth constant is taken from the fourth channel; 0 there keeps its value, as float forms
   have no scaling. */
OZRI_API OzriStatus ozriSubC_32f_C4IR(const float value[4], float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriSubC_32f_C4IR_L(const float value[4], float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);

#ifdef __cplusplus
}
#endif

#endif
