/* Fixed thresholds. One-channel images take thresholds and values as numbers, the others as arrays with one for each
   channel (three for AC4). Every comparison is strict: an element equal to its threshold stays. NaN counts as below
   the threshold where there is a value to write, and becomes the threshold where there is none.
   To make an image black and white, take ozriCompareC (compare.h). */
#ifndef OZRI_THRESHOLD_H
#define OZRI_THRESHOLD_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* Elements above (CmpGreater) or below (CmpLess) the threshold become the threshold. */
OZRI_API OzriStatus ozriThreshold_16s_AC4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const int16_t threshold[3], OzriCmpOp operation);
/* With threshold 100 and CmpGreater, 150 becomes 100 while 100 and 50 stay. With CmpLess, 50
   becomes 100 while 100 and 150 stay. So the one operation sets an upper limit, the other a lower
   one. */
OZRI_API OzriStatus ozriThreshold_16s_C1R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, int16_t threshold, OzriCmpOp operation);
/* The [3] only informs the reader: the parameter is a pointer, and a shorter array compiles just
   as well. The caller has to see to it that three elements can be read. */
OZRI_API OzriStatus ozriThreshold_16s_C3R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const int16_t threshold[3], OzriCmpOp operation);
/* Alpha has no entry in the array, so the thresholds apply to the three colours alone. */
OZRI_API OzriStatus ozriThreshold_16u_AC4R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint16_t threshold[3], OzriCmpOp operation);
/* A number out of range is converted without an error before the call: 70000 arrives as 4464, and
   -1 as 65535, which with CmpLess raises the whole image to white. */
OZRI_API OzriStatus ozriThreshold_16u_C1R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, uint16_t threshold, OzriCmpOp operation);
/* Choose the version by the type of the elements, not by their size. The bits of 40000 read as 16s
   are -25536, which would put a bright pixel below a threshold of 1000 instead of above it. */
OZRI_API OzriStatus ozriThreshold_16u_C3R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint16_t threshold[3], OzriCmpOp operation);
OZRI_API OzriStatus ozriThreshold_32f_AC4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, const float threshold[3], OzriCmpOp operation);
/* NaN becomes the threshold with either operation, though it compares as neither above nor below.
   A rewrite with a plain comparison would let it through. Infinities follow the ordinary order:
   plus infinity is above any finite threshold. */
OZRI_API OzriStatus ozriThreshold_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, float threshold, OzriCmpOp operation);
/* Every channel is compared with its own threshold, NaN included: a NaN in one channel does not
   touch the other two. */
OZRI_API OzriStatus ozriThreshold_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, const float threshold[3], OzriCmpOp operation);
OZRI_API OzriStatus ozriThreshold_8u_AC4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint8_t threshold[3], OzriCmpOp operation);
/* The ends of the range switch the function off: nothing is above 255 with CmpGreater, and nothing
   is below 0 with CmpLess, so the image comes out as it went in. */
OZRI_API OzriStatus ozriThreshold_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, uint8_t threshold, OzriCmpOp operation);
OZRI_API OzriStatus ozriThreshold_8u_C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint8_t threshold[3], OzriCmpOp operation);
/* One pointer and one step stand for both images in the in-place versions, and the size moves up
   before the threshold. Elements that were changed cannot be recovered from the result. */
OZRI_API OzriStatus ozriThreshold_16s_AC4IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const int16_t threshold[3], OzriCmpOp operation);
OZRI_API OzriStatus ozriThreshold_16s_C1IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, int16_t threshold,
    OzriCmpOp operation);
/* Channels are limited one by one, which can shift the hue: with CmpGreater and 100 for each
   channel, (300, 150, 50) becomes (100, 100, 50). */
OZRI_API OzriStatus ozriThreshold_16s_C3IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const int16_t threshold[3], OzriCmpOp operation);
OZRI_API OzriStatus ozriThreshold_16u_AC4IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const uint16_t threshold[3], OzriCmpOp operation);
OZRI_API OzriStatus ozriThreshold_16u_C1IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    uint16_t threshold, OzriCmpOp operation);
/* To spare one channel, give it the end of the range: 65535 with CmpGreater or 0 with CmpLess. */
OZRI_API OzriStatus ozriThreshold_16u_C3IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const uint16_t threshold[3], OzriCmpOp operation);
OZRI_API OzriStatus ozriThreshold_32f_AC4IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const float threshold[3], OzriCmpOp operation);
/* An element of -0.0 stays as it is with threshold 0 and CmpLess, because -0.0 and 0.0 compare as
   equal. */
OZRI_API OzriStatus ozriThreshold_32f_C1IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, float threshold,
    OzriCmpOp operation);
OZRI_API OzriStatus ozriThreshold_32f_C3IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const float threshold[3], OzriCmpOp operation);
OZRI_API OzriStatus ozriThreshold_8u_AC4IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const uint8_t threshold[3], OzriCmpOp operation);
/* For a range with two ends, call it twice: CmpLess with the lower and CmpGreater with the upper
   limit. With 50 and 200, 30 becomes 50, 250 becomes 200 and 120 stays. As long as the lower limit
   is not above the upper one, the order of the calls makes no difference. */
OZRI_API OzriStatus ozriThreshold_8u_C1IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, uint8_t threshold,
    OzriCmpOp operation);
OZRI_API OzriStatus ozriThreshold_8u_C3IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const uint8_t threshold[3], OzriCmpOp operation);

/* Elements above the threshold become the threshold. */
OZRI_API OzriStatus ozriThreshold_GT_16s_AC4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const int16_t threshold[3]);
/* Gives the smaller of element and threshold, as ozriThreshold_16s_C1R does with CmpGreater.
   Negative thresholds work too: with -5, both 0 and 100 become -5 and -10 stays. */
OZRI_API OzriStatus ozriThreshold_GT_16s_C1R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, int16_t threshold);
/* Functions with C linkage cannot be overloaded, so type and layout are part of the name. The name
   does not carry the parameters: change those, and callers built earlier still link but pass the
   wrong arguments. */
OZRI_API OzriStatus ozriThreshold_GT_16s_C3R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const int16_t threshold[3]);
OZRI_API OzriStatus ozriThreshold_GT_16u_AC4R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint16_t threshold[3]);
/* With threshold 4095 the result is limited to the range of 12 bits: 5000 becomes 4095, and 4095
   itself stays. */
OZRI_API OzriStatus ozriThreshold_GT_16u_C1R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, uint16_t threshold);
OZRI_API OzriStatus ozriThreshold_GT_16u_C3R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint16_t threshold[3]);
OZRI_API OzriStatus ozriThreshold_GT_32f_AC4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, const float threshold[3]);
/* NaN becomes the threshold here although it is not above it. ozriThreshold_GTVal_32f_C1R, given
   the threshold as its value, agrees on all numbers but leaves NaN in place. */
OZRI_API OzriStatus ozriThreshold_GT_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, float threshold);
OZRI_API OzriStatus ozriThreshold_GT_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, const float threshold[3]);
/* Thresholds are given for three colours, although each pixel takes up four elements. */
OZRI_API OzriStatus ozriThreshold_GT_8u_AC4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint8_t threshold[3]);
/* A threshold of 0 makes the whole image black, as everything else is above it; 255 leaves it
   unchanged. */
OZRI_API OzriStatus ozriThreshold_GT_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, uint8_t threshold);
OZRI_API OzriStatus ozriThreshold_GT_8u_C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint8_t threshold[3]);
OZRI_API OzriStatus ozriThreshold_GT_16s_AC4IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const int16_t threshold[3]);
/* A second call with the same threshold changes nothing, since no element is above it any more. */
OZRI_API OzriStatus ozriThreshold_GT_16s_C1IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    int16_t threshold);
OZRI_API OzriStatus ozriThreshold_GT_16s_C3IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const int16_t threshold[3]);
OZRI_API OzriStatus ozriThreshold_GT_16u_AC4IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const uint16_t threshold[3]);
/* No element is ever raised by this, so a darker image stays as it is: with threshold 1000, an
   image whose maximum is 800 is not altered. */
OZRI_API OzriStatus ozriThreshold_GT_16u_C1IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    uint16_t threshold);
OZRI_API OzriStatus ozriThreshold_GT_16u_C3IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const uint16_t threshold[3]);
OZRI_API OzriStatus ozriThreshold_GT_32f_AC4IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const float threshold[3]);
OZRI_API OzriStatus ozriThreshold_GT_32f_C1IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, float threshold);
/* After the call no channel holds more than its threshold, and NaN has been replaced, provided the
   thresholds themselves are numbers. */
OZRI_API OzriStatus ozriThreshold_GT_32f_C3IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const float threshold[3]);
OZRI_API OzriStatus ozriThreshold_GT_8u_AC4IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const uint8_t threshold[3]);
/* The threshold arrives as uint8_t, so 300 turns into 44 on the way in and would darken the
   picture heavily instead of leaving it alone. */
OZRI_API OzriStatus ozriThreshold_GT_8u_C1IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    uint8_t threshold);
OZRI_API OzriStatus ozriThreshold_GT_8u_C3IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const uint8_t threshold[3]);

/* Elements below the threshold become the threshold. */
OZRI_API OzriStatus ozriThreshold_LT_16s_AC4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const int16_t threshold[3]);
/* Gives the larger of element and threshold. With threshold 0 all negative elements become 0, so
   -20 turns into 0 and 20 stays. */
OZRI_API OzriStatus ozriThreshold_LT_16s_C1R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, int16_t threshold);
OZRI_API OzriStatus ozriThreshold_LT_16s_C3R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const int16_t threshold[3]);
OZRI_API OzriStatus ozriThreshold_LT_16u_AC4R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint16_t threshold[3]);
/* A threshold of 1 turns zeros into ones and leaves the rest, which suits an image that is to be
   divided by or put through a logarithm. */
OZRI_API OzriStatus ozriThreshold_LT_16u_C1R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, uint16_t threshold);
OZRI_API OzriStatus ozriThreshold_LT_16u_C3R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint16_t threshold[3]);
OZRI_API OzriStatus ozriThreshold_LT_32f_AC4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, const float threshold[3]);
/* Here too NaN becomes the threshold, so a lower limit of 0 clears the image of negative numbers
   and of NaN in one go. Plus infinity stays, as it is not below. */
OZRI_API OzriStatus ozriThreshold_LT_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, float threshold);
OZRI_API OzriStatus ozriThreshold_LT_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, const float threshold[3]);
OZRI_API OzriStatus ozriThreshold_LT_8u_AC4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint8_t threshold[3]);
/* With threshold 16, 0 to 15 become 16 and everything from 16 up keeps its value. No contrast is
   stretched; the dark end is merely made flat. */
OZRI_API OzriStatus ozriThreshold_LT_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, uint8_t threshold);
OZRI_API OzriStatus ozriThreshold_LT_8u_C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint8_t threshold[3]);
OZRI_API OzriStatus ozriThreshold_LT_16s_AC4IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const int16_t threshold[3]);
/* -32768 as the threshold changes nothing, as no 16s element is below it. */
OZRI_API OzriStatus ozriThreshold_LT_16s_C1IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    int16_t threshold);
OZRI_API OzriStatus ozriThreshold_LT_16s_C3IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const int16_t threshold[3]);
/* A fourth element in the array would not be used: alpha is outside the comparison, and three
   thresholds are all that is taken. */
OZRI_API OzriStatus ozriThreshold_LT_16u_AC4IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const uint16_t threshold[3]);
OZRI_API OzriStatus ozriThreshold_LT_16u_C1IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    uint16_t threshold);
/* The limits are set apart for each channel: with {100, 200, 300}, (150, 150, 150) becomes (150,
   200, 300). */
OZRI_API OzriStatus ozriThreshold_LT_16u_C3IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const uint16_t threshold[3]);
OZRI_API OzriStatus ozriThreshold_LT_32f_AC4IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const float threshold[3]);
OZRI_API OzriStatus ozriThreshold_LT_32f_C1IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, float threshold);
/* Values are only ever raised, NaN aside. Followed by the GT version with higher thresholds, this
   confines each channel to a range. */
OZRI_API OzriStatus ozriThreshold_LT_32f_C3IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const float threshold[3]);
OZRI_API OzriStatus ozriThreshold_LT_8u_AC4IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const uint8_t threshold[3]);
/* A negative threshold does not mean "no limit": -1 is converted to 255, and the whole image turns
   white. */
OZRI_API OzriStatus ozriThreshold_LT_8u_C1IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    uint8_t threshold);
OZRI_API OzriStatus ozriThreshold_LT_8u_C3IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const uint8_t threshold[3]);

/* Elements above (CmpGreater) or below (CmpLess) the threshold become the value. */
OZRI_API OzriStatus ozriThreshold_Val_16s_AC4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const int16_t threshold[3], const int16_t value[3], OzriCmpOp operation);
/* Threshold and value are separate here, in this order. Both have the same type, so swapping them
   compiles without a warning: meant as threshold 100 and value 0, the swapped call with CmpGreater
   turns every positive element into 100. */
OZRI_API OzriStatus ozriThreshold_Val_16s_C1R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, int16_t threshold, int16_t value, OzriCmpOp operation);
/* Both arrays are indexed by channel: value[1] replaces an element only where channel 1 passes the
   test against threshold[1]. */
OZRI_API OzriStatus ozriThreshold_Val_16s_C3R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const int16_t threshold[3], const int16_t value[3], OzriCmpOp operation);
OZRI_API OzriStatus ozriThreshold_Val_16u_AC4R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint16_t threshold[3], const uint16_t value[3], OzriCmpOp operation);
/* The value need not be anywhere near the threshold. With threshold 1000, value 0 and CmpGreater,
   1001 becomes 0 while 1000 stays, so the order of brightness is not kept as it is when the
   threshold itself is written. */
OZRI_API OzriStatus ozriThreshold_Val_16u_C1R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, uint16_t threshold, uint16_t value, OzriCmpOp operation);
OZRI_API OzriStatus ozriThreshold_Val_16u_C3R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint16_t threshold[3], const uint16_t value[3], OzriCmpOp operation);
/* There is no C4 version with an operation to choose; for a fourth channel that is compared too,
   take the C4 versions of GTVal and LTVal. */
OZRI_API OzriStatus ozriThreshold_Val_32f_AC4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, const float threshold[3], const float value[3], OzriCmpOp operation);
/* What becomes of NaN depends on the operation, as it counts as below: with CmpLess it becomes the
   value, with CmpGreater it stays NaN. */
OZRI_API OzriStatus ozriThreshold_Val_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, float threshold, float value, OzriCmpOp operation);
OZRI_API OzriStatus ozriThreshold_Val_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, const float threshold[3], const float value[3], OzriCmpOp operation);
OZRI_API OzriStatus ozriThreshold_Val_8u_AC4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint8_t threshold[3], const uint8_t value[3], OzriCmpOp operation);
/* Elements that fail the test keep their values, so the result is not black and white: with
   threshold 128, value 255 and CmpGreater, 200 becomes 255 but 90 stays 90. */
OZRI_API OzriStatus ozriThreshold_Val_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, uint8_t threshold, uint8_t value, OzriCmpOp operation);
OZRI_API OzriStatus ozriThreshold_Val_8u_C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint8_t threshold[3], const uint8_t value[3], OzriCmpOp operation);
/* The parameter order is threshold, value, operation, with three entries in each array and none
   for alpha. */
OZRI_API OzriStatus ozriThreshold_Val_16s_AC4IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const int16_t threshold[3], const int16_t value[3], OzriCmpOp operation);
/* With the value equal to the threshold, this does the same as ozriThreshold_16s_C1IR with the
   same operation. */
OZRI_API OzriStatus ozriThreshold_Val_16s_C1IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    int16_t threshold, int16_t value, OzriCmpOp operation);
OZRI_API OzriStatus ozriThreshold_Val_16s_C3IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const int16_t threshold[3], const int16_t value[3], OzriCmpOp operation);
OZRI_API OzriStatus ozriThreshold_Val_16u_AC4IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const uint16_t threshold[3], const uint16_t value[3], OzriCmpOp operation);
/* Calling twice with different operations is not the same as one test with two limits, as the
   second call sees the values that the first one wrote. */
OZRI_API OzriStatus ozriThreshold_Val_16u_C1IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    uint16_t threshold, uint16_t value, OzriCmpOp operation);
OZRI_API OzriStatus ozriThreshold_Val_16u_C3IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const uint16_t threshold[3], const uint16_t value[3], OzriCmpOp operation);
OZRI_API OzriStatus ozriThreshold_Val_32f_AC4IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const float threshold[3], const float value[3], OzriCmpOp operation);
/* With CmpLess and a finite value this also serves to replace NaN. The threshold then decides
   which ordinary numbers go with it: minus infinity as the threshold takes none of them. */
OZRI_API OzriStatus ozriThreshold_Val_32f_C1IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize, float threshold,
    float value, OzriCmpOp operation);
OZRI_API OzriStatus ozriThreshold_Val_32f_C3IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const float threshold[3], const float value[3], OzriCmpOp operation);
OZRI_API OzriStatus ozriThreshold_Val_8u_AC4IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const uint8_t threshold[3], const uint8_t value[3], OzriCmpOp operation);
OZRI_API OzriStatus ozriThreshold_Val_8u_C1IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    uint8_t threshold, uint8_t value, OzriCmpOp operation);
/* A pixel is not replaced as a whole. With thresholds of 100, values of 0 and CmpGreater, (150,
   50, 120) becomes (0, 50, 0). */
OZRI_API OzriStatus ozriThreshold_Val_8u_C3IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const uint8_t threshold[3], const uint8_t value[3], OzriCmpOp operation);

/* Elements above the threshold become the value. */
OZRI_API OzriStatus ozriThreshold_GTVal_16s_AC4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const int16_t threshold[3], const int16_t value[3]);
/* With threshold 1000 and value -1, all elements from 1001 up are marked with -1. Elements that
   were -1 before look the same afterwards, so pick a value the image does not use. */
OZRI_API OzriStatus ozriThreshold_GTVal_16s_C1R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, int16_t threshold, int16_t value);
OZRI_API OzriStatus ozriThreshold_GTVal_16s_C3R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const int16_t threshold[3], const int16_t value[3]);
/* Each array needs four elements here. Passing the three meant for the AC4 version compiles, but
   the fourth is then read from beyond the array. */
OZRI_API OzriStatus ozriThreshold_GTVal_16s_C4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const int16_t threshold[4], const int16_t value[4]);
OZRI_API OzriStatus ozriThreshold_GTVal_16u_AC4R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint16_t threshold[3], const uint16_t value[3]);
/* The smallest element that changes is threshold + 1. To catch 4095 as well, pass 4094. */
OZRI_API OzriStatus ozriThreshold_GTVal_16u_C1R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, uint16_t threshold, uint16_t value);
OZRI_API OzriStatus ozriThreshold_GTVal_16u_C3R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint16_t threshold[3], const uint16_t value[3]);
/* To keep the fourth channel out of it, set threshold[3] to 65535, which no element exceeds;
   value[3] is then never written. */
OZRI_API OzriStatus ozriThreshold_GTVal_16u_C4R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint16_t threshold[4], const uint16_t value[4]);
OZRI_API OzriStatus ozriThreshold_GTVal_32f_AC4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, const float threshold[3], const float value[3]);
/* NaN counts as below and therefore stays NaN, unlike in ozriThreshold_GT_32f_C1R, where it
   becomes the threshold. */
OZRI_API OzriStatus ozriThreshold_GTVal_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, float threshold, float value);
OZRI_API OzriStatus ozriThreshold_GTVal_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, const float threshold[3], const float value[3]);
/* For floats, plus infinity as a threshold leaves its channel alone, since nothing is above it. */
OZRI_API OzriStatus ozriThreshold_GTVal_32f_C4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, const float threshold[4], const float value[4]);
OZRI_API OzriStatus ozriThreshold_GTVal_8u_AC4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint8_t threshold[3], const uint8_t value[3]);
/* With threshold 250 and value 0, nearly white elements from 251 to 255 turn black, while 250 and
   everything darker stay. */
OZRI_API OzriStatus ozriThreshold_GTVal_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, uint8_t threshold, uint8_t value);
OZRI_API OzriStatus ozriThreshold_GTVal_8u_C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint8_t threshold[3], const uint8_t value[3]);
/* The GT versions have no C4 layout. For integers, this one stands in for it when the same array
   is passed as threshold and value: (250, 10, 220, 255) with 200 throughout becomes (200, 10, 200,
   200). */
OZRI_API OzriStatus ozriThreshold_GTVal_8u_C4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint8_t threshold[4], const uint8_t value[4]);
OZRI_API OzriStatus ozriThreshold_GTVal_16s_AC4IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const int16_t threshold[3], const int16_t value[3]);
/* A value above the threshold is fine: such elements pass the test again in a second call, but
   only get the same value once more. */
OZRI_API OzriStatus ozriThreshold_GTVal_16s_C1IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    int16_t threshold, int16_t value);
OZRI_API OzriStatus ozriThreshold_GTVal_16s_C3IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const int16_t threshold[3], const int16_t value[3]);
/* The fourth channel is an ordinary one here, with a test and a value of its own, so alpha changes
   if it is above threshold[3]. */
OZRI_API OzriStatus ozriThreshold_GTVal_16s_C4IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const int16_t threshold[4], const int16_t value[4]);
OZRI_API OzriStatus ozriThreshold_GTVal_16u_AC4IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const uint16_t threshold[3], const uint16_t value[3]);
OZRI_API OzriStatus ozriThreshold_GTVal_16u_C1IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    uint16_t threshold, uint16_t value);
/* Changing one colour of a pixel but not the others gives a new colour: (60000, 100, 100) with
   thresholds of 50000 and values of 0 becomes (0, 100, 100). */
OZRI_API OzriStatus ozriThreshold_GTVal_16u_C3IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const uint16_t threshold[3], const uint16_t value[3]);
OZRI_API OzriStatus ozriThreshold_GTVal_16u_C4IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const uint16_t threshold[4], const uint16_t value[4]);
OZRI_API OzriStatus ozriThreshold_GTVal_32f_AC4IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const float threshold[3], const float value[3]);
/* The comparison is made with the float as it was passed: 0.1 written as a double is rounded to
   float first, and an element equal to that rounded number stays. */
OZRI_API OzriStatus ozriThreshold_GTVal_32f_C1IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    float threshold, float value);
OZRI_API OzriStatus ozriThreshold_GTVal_32f_C3IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const float threshold[3], const float value[3]);
/* NaN stays in all four channels, whatever the values are. To be rid of it, use the LTVal version,
   which replaces it. */
OZRI_API OzriStatus ozriThreshold_GTVal_32f_C4IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const float threshold[4], const float value[4]);
OZRI_API OzriStatus ozriThreshold_GTVal_8u_AC4IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const uint8_t threshold[3], const uint8_t value[3]);
/* Both numbers are narrowed to eight bits before the call, so a value of 256 is written as 0. */
OZRI_API OzriStatus ozriThreshold_GTVal_8u_C1IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    uint8_t threshold, uint8_t value);
OZRI_API OzriStatus ozriThreshold_GTVal_8u_C3IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const uint8_t threshold[3], const uint8_t value[3]);
/* With threshold[3] at 254 and value[3] at 0, only a fourth channel of 255 is turned to 0; one of
   254 stays. */
OZRI_API OzriStatus ozriThreshold_GTVal_8u_C4IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const uint8_t threshold[4], const uint8_t value[4]);

/* Elements below the threshold become the value. */
OZRI_API OzriStatus ozriThreshold_LTVal_16s_AC4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const int16_t threshold[3], const int16_t value[3]);
/* The largest element that changes is threshold - 1: with threshold 0 and value 0, -1 becomes 0,
   and the effect is that of a lower limit. */
OZRI_API OzriStatus ozriThreshold_LTVal_16s_C1R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, int16_t threshold, int16_t value);
OZRI_API OzriStatus ozriThreshold_LTVal_16s_C3R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const int16_t threshold[3], const int16_t value[3]);
/* Four thresholds and four values are read. A threshold of -32768 takes its channel out, as
   nothing is below it. */
OZRI_API OzriStatus ozriThreshold_LTVal_16s_C4R(const int16_t* src, int32_t srcStep, int16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const int16_t threshold[4], const int16_t value[4]);
OZRI_API OzriStatus ozriThreshold_LTVal_16u_AC4R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint16_t threshold[3], const uint16_t value[3]);
/* Typically removes a dark background: with threshold 500 and value 0, noise of 0 to 499 becomes
   0, while 500 and more keeps its exact value. The result jumps from 0 to 500. */
OZRI_API OzriStatus ozriThreshold_LTVal_16u_C1R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, uint16_t threshold, uint16_t value);
OZRI_API OzriStatus ozriThreshold_LTVal_16u_C3R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint16_t threshold[3], const uint16_t value[3]);
/* As with GTVal, this supplies the C4 layout that the LT versions do not have: pass the same array
   as threshold and value. */
OZRI_API OzriStatus ozriThreshold_LTVal_16u_C4R(const uint16_t* src, int32_t srcStep, uint16_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint16_t threshold[4], const uint16_t value[4]);
OZRI_API OzriStatus ozriThreshold_LTVal_32f_AC4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, const float threshold[3], const float value[3]);
/* NaN counts as below and becomes the value, even if the threshold is so low that no number is.
   With value equal to threshold the result is that of ozriThreshold_LT_32f_C1R, NaN included. */
OZRI_API OzriStatus ozriThreshold_LTVal_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, float threshold, float value);
OZRI_API OzriStatus ozriThreshold_LTVal_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, const float threshold[3], const float value[3]);
OZRI_API OzriStatus ozriThreshold_LTVal_32f_C4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, const float threshold[4], const float value[4]);
OZRI_API OzriStatus ozriThreshold_LTVal_8u_AC4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint8_t threshold[3], const uint8_t value[3]);
/* With threshold 1, only 0 is below, so this replaces exactly the black elements: with value 255,
   0 becomes 255 and 1 stays. */
OZRI_API OzriStatus ozriThreshold_LTVal_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, uint8_t threshold, uint8_t value);
OZRI_API OzriStatus ozriThreshold_LTVal_8u_C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint8_t threshold[3], const uint8_t value[3]);
/* A fourth channel of 0 is replaced by value[3] as soon as threshold[3] is 1 or more; with 0 there
   it stays as it is. */
OZRI_API OzriStatus ozriThreshold_LTVal_8u_C4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint8_t threshold[4], const uint8_t value[4]);
OZRI_API OzriStatus ozriThreshold_LTVal_16s_AC4IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const int16_t threshold[3], const int16_t value[3]);
/* Choosing a value above the threshold reverses the order of elements: with threshold 0 and value
   32767, -1 ends up brighter than 100. */
OZRI_API OzriStatus ozriThreshold_LTVal_16s_C1IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    int16_t threshold, int16_t value);
OZRI_API OzriStatus ozriThreshold_LTVal_16s_C3IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const int16_t threshold[3], const int16_t value[3]);
/* After this call no element is left below its threshold only if its value is not below it either. */
OZRI_API OzriStatus ozriThreshold_LTVal_16s_C4IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const int16_t threshold[4], const int16_t value[4]);
OZRI_API OzriStatus ozriThreshold_LTVal_16u_AC4IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const uint16_t threshold[3], const uint16_t value[3]);
/* A threshold of 65535 replaces everything except elements that are exactly 65535. */
OZRI_API OzriStatus ozriThreshold_LTVal_16u_C1IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    uint16_t threshold, uint16_t value);
OZRI_API OzriStatus ozriThreshold_LTVal_16u_C3IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const uint16_t threshold[3], const uint16_t value[3]);
OZRI_API OzriStatus ozriThreshold_LTVal_16u_C4IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const uint16_t threshold[4], const uint16_t value[4]);
OZRI_API OzriStatus ozriThreshold_LTVal_32f_AC4IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const float threshold[3], const float value[3]);
/* Minus infinity is below any finite threshold, so it is replaced along with NaN; plus infinity
   stays. */
OZRI_API OzriStatus ozriThreshold_LTVal_32f_C1IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    float threshold, float value);
OZRI_API OzriStatus ozriThreshold_LTVal_32f_C3IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const float threshold[3], const float value[3]);
/* The channels do not depend on one another: NaN in channel 0 becomes value[0], while channels 1
   to 3 of that pixel are judged by their own numbers. */
OZRI_API OzriStatus ozriThreshold_LTVal_32f_C4IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const float threshold[4], const float value[4]);
OZRI_API OzriStatus ozriThreshold_LTVal_8u_AC4IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const uint8_t threshold[3], const uint8_t value[3]);
/* With a value above the threshold, a later GTVal call may catch the elements written here. Use
   ozriThreshold_LTValGTVal_8u_C1IR where both tests should see the image as it was. */
OZRI_API OzriStatus ozriThreshold_LTVal_8u_C1IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    uint8_t threshold, uint8_t value);
OZRI_API OzriStatus ozriThreshold_LTVal_8u_C3IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const uint8_t threshold[3], const uint8_t value[3]);
/* The C4 versions end here: the functions with two thresholds below have AC4, C1 and C3 only. */
OZRI_API OzriStatus ozriThreshold_LTVal_8u_C4IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const uint8_t threshold[4], const uint8_t value[4]);

/* Elements below thresholdLT become valueLT, and those above thresholdGT valueGT. */
OZRI_API OzriStatus ozriThreshold_LTValGTVal_16s_AC4R(const int16_t* src, int32_t srcStep, int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, const int16_t thresholdLT[3], const int16_t valueLT[3],
    const int16_t thresholdGT[3], const int16_t valueGT[3]);
/* The four numbers come in pairs: the lower threshold with its value, then the upper one with its
   own. With 10, 0, 1000, 2000, 5 becomes 0, 1500 becomes 2000, and everything from 10 to 1000
   stays. */
OZRI_API OzriStatus ozriThreshold_LTValGTVal_16s_C1R(const int16_t* src, int32_t srcStep, int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, int16_t thresholdLT, int16_t valueLT, int16_t thresholdGT, int16_t valueGT);
/* Four arrays of three elements each, all of the same type: an exchange of two of them is not
   noticed by the compiler. */
OZRI_API OzriStatus ozriThreshold_LTValGTVal_16s_C3R(const int16_t* src, int32_t srcStep, int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, const int16_t thresholdLT[3], const int16_t valueLT[3],
    const int16_t thresholdGT[3], const int16_t valueGT[3]);
OZRI_API OzriStatus ozriThreshold_LTValGTVal_16u_AC4R(const uint16_t* src, int32_t srcStep, uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, const uint16_t thresholdLT[3], const uint16_t valueLT[3],
    const uint16_t thresholdGT[3], const uint16_t valueGT[3]);
/* No element may be both below thresholdLT and above thresholdGT, or two values are due for it:
   with 200 and 100, this is so for 150. Keep thresholdLT at most one above thresholdGT; for
   integers nothing lies between the two then. */
OZRI_API OzriStatus ozriThreshold_LTValGTVal_16u_C1R(const uint16_t* src, int32_t srcStep, uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, uint16_t thresholdLT, uint16_t valueLT, uint16_t thresholdGT,
    uint16_t valueGT);
OZRI_API OzriStatus ozriThreshold_LTValGTVal_16u_C3R(const uint16_t* src, int32_t srcStep, uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, const uint16_t thresholdLT[3], const uint16_t valueLT[3],
    const uint16_t thresholdGT[3], const uint16_t valueGT[3]);
/* The pairs hold for each colour on its own, so one colour may have a wide range and another a
   narrow one. Alpha has no thresholds. */
OZRI_API OzriStatus ozriThreshold_LTValGTVal_32f_AC4R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, const float thresholdLT[3], const float valueLT[3], const float thresholdGT[3],
    const float valueGT[3]);
/* NaN counts as below and becomes valueLT, not valueGT. For floats thresholdLT must not be above
   thresholdGT at all: with 128 and 127, 127.5 would be both. */
OZRI_API OzriStatus ozriThreshold_LTValGTVal_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, float thresholdLT, float valueLT, float thresholdGT, float valueGT);
OZRI_API OzriStatus ozriThreshold_LTValGTVal_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, const float thresholdLT[3], const float valueLT[3], const float thresholdGT[3],
    const float valueGT[3]);
OZRI_API OzriStatus ozriThreshold_LTValGTVal_8u_AC4R(const uint8_t* src, int32_t srcStep, uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize, const uint8_t thresholdLT[3], const uint8_t valueLT[3],
    const uint8_t thresholdGT[3], const uint8_t valueGT[3]);
/* Equal thresholds do not make an image black and white: with 128, 0, 128, 255, the element 128
   stays 128. With 128, 0, 127, 255, everything up to 127 becomes 0 and the rest 255. */
OZRI_API OzriStatus ozriThreshold_LTValGTVal_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, uint8_t thresholdLT, uint8_t valueLT, uint8_t thresholdGT, uint8_t valueGT);
/* The three channels can end up differently in one pixel: with limits 50 and 200 and values 0 and
   255, (30, 120, 220) becomes (0, 120, 255). */
OZRI_API OzriStatus ozriThreshold_LTValGTVal_8u_C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize, const uint8_t thresholdLT[3], const uint8_t valueLT[3], const uint8_t thresholdGT[3],
    const uint8_t valueGT[3]);
OZRI_API OzriStatus ozriThreshold_LTValGTVal_16s_AC4IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const int16_t thresholdLT[3], const int16_t valueLT[3], const int16_t thresholdGT[3], const int16_t valueGT[3]);
/* With each value equal to its threshold, this is a plain limit at both ends: with -100 and 100,
   -300 becomes -100 and 300 becomes 100. */
OZRI_API OzriStatus ozriThreshold_LTValGTVal_16s_C1IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    int16_t thresholdLT, int16_t valueLT, int16_t thresholdGT, int16_t valueGT);
OZRI_API OzriStatus ozriThreshold_LTValGTVal_16s_C3IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const int16_t thresholdLT[3], const int16_t valueLT[3], const int16_t thresholdGT[3], const int16_t valueGT[3]);
OZRI_API OzriStatus ozriThreshold_LTValGTVal_16u_AC4IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const uint16_t thresholdLT[3], const uint16_t valueLT[3], const uint16_t thresholdGT[3], const uint16_t valueGT[3]);
/* Both tests concern the element as it was. With 50, 255, 200, 0, an element of 30 becomes 255 and
   stays so; an LTVal call followed by a GTVal call would turn that 255 into 0. */
OZRI_API OzriStatus ozriThreshold_LTValGTVal_16u_C1IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    uint16_t thresholdLT, uint16_t valueLT, uint16_t thresholdGT, uint16_t valueGT);
OZRI_API OzriStatus ozriThreshold_LTValGTVal_16u_C3IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const uint16_t thresholdLT[3], const uint16_t valueLT[3], const uint16_t thresholdGT[3], const uint16_t valueGT[3]);
OZRI_API OzriStatus ozriThreshold_LTValGTVal_32f_AC4IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const float thresholdLT[3], const float valueLT[3], const float thresholdGT[3], const float valueGT[3]);
/* To mark what is out of range, one number can serve as both values: with 0, -1, 1, -1, elements
   below 0, above 1 and NaN all become -1, while 0 and 1 themselves stay. */
OZRI_API OzriStatus ozriThreshold_LTValGTVal_32f_C1IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    float thresholdLT, float valueLT, float thresholdGT, float valueGT);
OZRI_API OzriStatus ozriThreshold_LTValGTVal_32f_C3IR(float* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const float thresholdLT[3], const float valueLT[3], const float thresholdGT[3], const float valueGT[3]);
OZRI_API OzriStatus ozriThreshold_LTValGTVal_8u_AC4IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const uint8_t thresholdLT[3], const uint8_t valueLT[3], const uint8_t thresholdGT[3], const uint8_t valueGT[3]);
/* A second call can change the image again if a value lies outside the other threshold: with 50,
   255, 200, 0, 30 becomes 255 in the first call and 0 in the second. */
OZRI_API OzriStatus ozriThreshold_LTValGTVal_8u_C1IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    uint8_t thresholdLT, uint8_t valueLT, uint8_t thresholdGT, uint8_t valueGT);
/* To use only one of the tests on a channel, set the other threshold to the end of the range: 0
   for thresholdLT or 255 for thresholdGT. */
OZRI_API OzriStatus ozriThreshold_LTValGTVal_8u_C3IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize,
    const uint8_t thresholdLT[3], const uint8_t valueLT[3], const uint8_t thresholdGT[3], const uint8_t valueGT[3]);

#ifdef __cplusplus
}
#endif

#endif
