/* Bitwise operations and shifts of integer images. */
#ifndef OZRI_LOGIC_H
#define OZRI_LOGIC_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* Two images. */
OZRI_API OzriStatus ozriAnd_16u_AC4R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2, int32_t src2Step,
    uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize);
/* A bit is set in the result where it is set in both images: 0xFF00 and 0x0FF0 give 0x0F00. No bit
   carries into the next, so the result fits the element and needs neither scaling nor clamping. */
OZRI_API OzriStatus ozriAnd_16u_C1R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2, int32_t src2Step,
    uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize);
/* Each channel meets the same channel of the other image. As the bits don't affect each other, a
   row of 10 pixels is simply 30 elements combined one by one. */
OZRI_API OzriStatus ozriAnd_16u_C3R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2, int32_t src2Step,
    uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize);
/* The fourth channel is combined as well: if it is 0 in one of the images, it is 0 in the result,
   whatever the other image holds. */
OZRI_API OzriStatus ozriAnd_16u_C4R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2, int32_t src2Step,
    uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAnd_32s_AC4R(const int32_t* src1, int32_t src1Step, const int32_t* src2, int32_t src2Step,
    int32_t* dst, int32_t dstStep, OzriRoiSize roiSize);
/* The sign is a bit like the rest, so a result is negative only where both elements are. -16 and
   23 give 16, because -16 has all bits set but the lowest four; -1 has every bit set and leaves
   the other image's element as it is. */
OZRI_API OzriStatus ozriAnd_32s_C1R(const int32_t* src1, int32_t src1Step, const int32_t* src2, int32_t src2Step,
    int32_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAnd_32s_C3R(const int32_t* src1, int32_t src1Step, const int32_t* src2, int32_t src2Step,
    int32_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAnd_32s_C4R(const int32_t* src1, int32_t src1Step, const int32_t* src2, int32_t src2Step,
    int32_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAnd_8u_AC4R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize);
/* As a mask, an element of 255 keeps the other image's byte and 0 clears it. A mask of 0 and 1
   doesn't do this: 200 with 1 gives 0, as the lowest bit of 200 isn't set. */
OZRI_API OzriStatus ozriAnd_8u_C1R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAnd_8u_C3R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize);
/* For a mask to keep or clear whole pixels, its four elements have to be equal; with 255, 255,
   255, 0 the colours pass and the fourth channel becomes 0. */
OZRI_API OzriStatus ozriAnd_8u_C4R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriOr_16u_AC4R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2, int32_t src2Step,
    uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize);
/* A bit is set in the result where either image has it: 0x00F0 and 0x0F0F give 0x0FFF. This isn't
   a sum: 3 and 1 give 3, not 4. */
OZRI_API OzriStatus ozriOr_16u_C1R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2, int32_t src2Step,
    uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriOr_16u_C3R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2, int32_t src2Step,
    uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize);
/* In the fourth channel 65535 wins over whatever the other image has there, so pixels that are
   opaque in one of the images are opaque in the result. */
OZRI_API OzriStatus ozriOr_16u_C4R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2, int32_t src2Step,
    uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriOr_32s_AC4R(const int32_t* src1, int32_t src1Step, const int32_t* src2, int32_t src2Step,
    int32_t* dst, int32_t dstStep, OzriRoiSize roiSize);
/* A result is negative where at least one of the elements is: -16 and 5 give -11, the lowest four
   bits of -16 being free to take those of 5. An element of -1 gives -1 with anything. */
OZRI_API OzriStatus ozriOr_32s_C1R(const int32_t* src1, int32_t src1Step, const int32_t* src2, int32_t src2Step,
    int32_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriOr_32s_C3R(const int32_t* src1, int32_t src1Step, const int32_t* src2, int32_t src2Step,
    int32_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriOr_32s_C4R(const int32_t* src1, int32_t src1Step, const int32_t* src2, int32_t src2Step,
    int32_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriOr_8u_AC4R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize);
/* Two masks of 0 and 255 are united by this, where And leaves what they share. With other bytes
   the result may be larger than both: 12 and 10 give 14. */
OZRI_API OzriStatus ozriOr_8u_C1R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriOr_8u_C3R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriOr_8u_C4R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriXor_16u_AC4R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2, int32_t src2Step,
    uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize);
/* A bit is set in the result where the images differ: 0xFFFF and 0x0F0F give 0xF0F0. The result
   combined once more with one of the images gives the other back. */
OZRI_API OzriStatus ozriXor_16u_C1R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2, int32_t src2Step,
    uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriXor_16u_C3R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2, int32_t src2Step,
    uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriXor_16u_C4R(const uint16_t* src1, int32_t src1Step, const uint16_t* src2, int32_t src2Step,
    uint16_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriXor_32s_AC4R(const int32_t* src1, int32_t src1Step, const int32_t* src2, int32_t src2Step,
    int32_t* dst, int32_t dstStep, OzriRoiSize roiSize);
/* Equal elements give 0, and the result is negative where just one of the two is: -1 and 5 give
   -6, which is 5 with every bit turned over. */
OZRI_API OzriStatus ozriXor_32s_C1R(const int32_t* src1, int32_t src1Step, const int32_t* src2, int32_t src2Step,
    int32_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriXor_32s_C3R(const int32_t* src1, int32_t src1Step, const int32_t* src2, int32_t src2Step,
    int32_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriXor_32s_C4R(const int32_t* src1, int32_t src1Step, const int32_t* src2, int32_t src2Step,
    int32_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriXor_8u_AC4R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize);
/* The result is 0 exactly where the images are equal, but elsewhere its size isn't their distance:
   127 and 128 are neighbours and give 255, while 12 and 10 give 6. */
OZRI_API OzriStatus ozriXor_8u_C1R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriXor_8u_C3R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize);
/* The fourth channel follows the same rule as the colours: where both images are opaque with 255,
   it becomes 0. */
OZRI_API OzriStatus ozriXor_8u_C4R(const uint8_t* src1, int32_t src1Step, const uint8_t* src2, int32_t src2Step,
    uint8_t* dst, int32_t dstStep, OzriRoiSize roiSize);
/* The functions from here on have no dst: srcDst is the second operand and receives the result, so
   what it held is gone after the call. src is only read. */
OZRI_API OzriStatus ozriAnd_16u_AC4IR(const uint16_t* src, int32_t srcStep, uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
/* The result is the same as with a dst of its own, and it doesn't matter which image is given as
   src, apart from which one is overwritten: And, Or and Xor give the same either way round. */
OZRI_API OzriStatus ozriAnd_16u_C1IR(const uint16_t* src, int32_t srcStep, uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAnd_16u_C3IR(const uint16_t* src, int32_t srcStep, uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAnd_16u_C4IR(const uint16_t* src, int32_t srcStep, uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAnd_32s_AC4IR(const int32_t* src, int32_t srcStep, int32_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
/* To collect what many images have in common, srcDst has to start with all bits set, which is -1
   here. Started with 0, it stays 0 whatever follows. */
OZRI_API OzriStatus ozriAnd_32s_C1IR(const int32_t* src, int32_t srcStep, int32_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAnd_32s_C3IR(const int32_t* src, int32_t srcStep, int32_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAnd_32s_C4IR(const int32_t* src, int32_t srcStep, int32_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAnd_8u_AC4IR(const uint8_t* src, int32_t srcStep, uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
/* A repeated call with the same src changes nothing more: 200 with 0xF0 gives 192, and 192 with
   0xF0 is 192 again. */
OZRI_API OzriStatus ozriAnd_8u_C1IR(const uint8_t* src, int32_t srcStep, uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAnd_8u_C3IR(const uint8_t* src, int32_t srcStep, uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAnd_8u_C4IR(const uint8_t* src, int32_t srcStep, uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriOr_16u_AC4IR(const uint16_t* src, int32_t srcStep, uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
/* To collect the bits of many images, srcDst starts at 0, the value that leaves the other operand
   as it is. The order of the images makes no difference. */
OZRI_API OzriStatus ozriOr_16u_C1IR(const uint16_t* src, int32_t srcStep, uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriOr_16u_C3IR(const uint16_t* src, int32_t srcStep, uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriOr_16u_C4IR(const uint16_t* src, int32_t srcStep, uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriOr_32s_AC4IR(const int32_t* src, int32_t srcStep, int32_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
/* Bits are only added to srcDst, so a negative element stays negative however many images follow,
   and a positive one turns negative with the first negative partner. */
OZRI_API OzriStatus ozriOr_32s_C1IR(const int32_t* src, int32_t srcStep, int32_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriOr_32s_C3IR(const int32_t* src, int32_t srcStep, int32_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriOr_32s_C4IR(const int32_t* src, int32_t srcStep, int32_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriOr_8u_AC4IR(const uint8_t* src, int32_t srcStep, uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
/* Like And, this can be repeated with the same src without further effect: 12 with 10 gives 14,
   and 14 with 10 is still 14. */
OZRI_API OzriStatus ozriOr_8u_C1IR(const uint8_t* src, int32_t srcStep, uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriOr_8u_C3IR(const uint8_t* src, int32_t srcStep, uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriOr_8u_C4IR(const uint8_t* src, int32_t srcStep, uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriXor_16u_AC4IR(const uint16_t* src, int32_t srcStep, uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
/* A second call with the same src undoes the first: 0x1234 with 0x00FF gives 0x12CB, and that with
   0x00FF gives 0x1234 again. A call made twice by mistake therefore looks like none, which isn't
   so with And and Or. */
OZRI_API OzriStatus ozriXor_16u_C1IR(const uint16_t* src, int32_t srcStep, uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriXor_16u_C3IR(const uint16_t* src, int32_t srcStep, uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriXor_16u_C4IR(const uint16_t* src, int32_t srcStep, uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriXor_32s_AC4IR(const int32_t* src, int32_t srcStep, int32_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
/* srcDst may start at 0, and its first partner is then simply copied into it. After several images
   a bit is set where an odd number of them had it. */
OZRI_API OzriStatus ozriXor_32s_C1IR(const int32_t* src, int32_t srcStep, int32_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriXor_32s_C3IR(const int32_t* src, int32_t srcStep, int32_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriXor_32s_C4IR(const int32_t* src, int32_t srcStep, int32_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriXor_8u_AC4IR(const uint8_t* src, int32_t srcStep, uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
/* Elements that equal those of src become 0. 200 with 200 gives 0, while 200 with 0 stays 200. */
OZRI_API OzriStatus ozriXor_8u_C1IR(const uint8_t* src, int32_t srcStep, uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriXor_8u_C3IR(const uint8_t* src, int32_t srcStep, uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriXor_8u_C4IR(const uint8_t* src, int32_t srcStep, uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);

/* An image and a constant: one value for each channel. */
OZRI_API OzriStatus ozriAndC_16u_AC4R(const uint16_t* src, int32_t srcStep, const uint16_t value[3], uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
/* The bits that value lacks are cleared. 0xFFF0 turns 0x1234 into 0x1230, or 4660 into 4656, which
   is rounding down to a multiple of 16. */
OZRI_API OzriStatus ozriAndC_16u_C1R(const uint16_t* src, int32_t srcStep, uint16_t value, uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
/* The constants follow the order of the channels in memory, so that 0xFFFF, 0, 0 keeps the first
   channel and clears the other two. */
OZRI_API OzriStatus ozriAndC_16u_C3R(const uint16_t* src, int32_t srcStep, const uint16_t value[3], uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
/* All four entries are read, the last one for the fourth channel: 0xFFFF there leaves it as it is. */
OZRI_API OzriStatus ozriAndC_16u_C4R(const uint16_t* src, int32_t srcStep, const uint16_t value[4], uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAndC_32s_AC4R(const int32_t* src, int32_t srcStep, const int32_t value[3], int32_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
/* A negative constant has its high bits set, so -8 clears the lowest three and rounds down to a
   multiple of 8. For negative elements too this is downwards, not towards 0: 13 becomes 8 and -13
   becomes -16. */
OZRI_API OzriStatus ozriAndC_32s_C1R(const int32_t* src, int32_t srcStep, int32_t value, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAndC_32s_C3R(const int32_t* src, int32_t srcStep, const int32_t value[3], int32_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAndC_32s_C4R(const int32_t* src, int32_t srcStep, const int32_t value[4], int32_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAndC_8u_AC4R(const uint8_t* src, int32_t srcStep, const uint8_t value[3], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
/* 0xF0 keeps the upper half of the byte: 200 is 0xC8 and becomes 0xC0, 192. A wider number given
   as value is cut to a byte by the call itself, so that 0x1F0 does the same as 0xF0. */
OZRI_API OzriStatus ozriAndC_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t value, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAndC_8u_C3R(const uint8_t* src, int32_t srcStep, const uint8_t value[3], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
/* With 255, 255, 255, 0 the fourth channel is cleared and the colours stay. */
OZRI_API OzriStatus ozriAndC_8u_C4R(const uint8_t* src, int32_t srcStep, const uint8_t value[4], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriOrC_16u_AC4R(const uint16_t* src, int32_t srcStep, const uint16_t value[3], uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
/* The bits of value are set and the others left alone: 0x8000 turns 1 into 0x8001, and leaves
   elements that have the top bit already. A value of 0 changes nothing. */
OZRI_API OzriStatus ozriOrC_16u_C1R(const uint16_t* src, int32_t srcStep, uint16_t value, uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriOrC_16u_C3R(const uint16_t* src, int32_t srcStep, const uint16_t value[3], uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
/* Channels that should pass unchanged take 0 here, where AndC takes all bits set. */
OZRI_API OzriStatus ozriOrC_16u_C4R(const uint16_t* src, int32_t srcStep, const uint16_t value[4], uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriOrC_32s_AC4R(const int32_t* src, int32_t srcStep, const int32_t value[3], int32_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
/* 1 makes every element odd by going up where needed, with negative ones as well: 4 becomes 5 and
   -4 becomes -3. A value of -1 fills the image with -1. */
OZRI_API OzriStatus ozriOrC_32s_C1R(const int32_t* src, int32_t srcStep, int32_t value, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriOrC_32s_C3R(const int32_t* src, int32_t srcStep, const int32_t value[3], int32_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriOrC_32s_C4R(const int32_t* src, int32_t srcStep, const int32_t value[4], int32_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriOrC_8u_AC4R(const uint8_t* src, int32_t srcStep, const uint8_t value[3], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
/* No result is less than value or less than the source's byte. 100 is 0x64, and with 0x0F it
   becomes 0x6F, 111. */
OZRI_API OzriStatus ozriOrC_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t value, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriOrC_8u_C3R(const uint8_t* src, int32_t srcStep, const uint8_t value[3], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
/* With 0, 0, 0, 255 the fourth channel becomes 255 and the colours stay, which makes an image
   opaque in one call. */
OZRI_API OzriStatus ozriOrC_8u_C4R(const uint8_t* src, int32_t srcStep, const uint8_t value[4], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriXorC_16u_AC4R(const uint16_t* src, int32_t srcStep, const uint16_t value[3], uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
/* The bits of value are turned over. 0xFFFF turns over all of them, so that x becomes 65535 - x
   and 1000 becomes 64535; this does for 16 bits what ozriNot does for bytes. */
OZRI_API OzriStatus ozriXorC_16u_C1R(const uint16_t* src, int32_t srcStep, uint16_t value, uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
/* A channel with a constant of 0 passes unchanged, so 0xFFFF, 0, 0 inverts the first channel
   alone. */
OZRI_API OzriStatus ozriXorC_16u_C3R(const uint16_t* src, int32_t srcStep, const uint16_t value[3], uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriXorC_16u_C4R(const uint16_t* src, int32_t srcStep, const uint16_t value[4], uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriXorC_32s_AC4R(const int32_t* src, int32_t srcStep, const int32_t value[3], int32_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
/* With -1 an element x becomes -x - 1, not -x: 5 becomes -6 and 0 becomes -1. No element
   overflows, as the smallest number simply becomes the largest. */
OZRI_API OzriStatus ozriXorC_32s_C1R(const int32_t* src, int32_t srcStep, int32_t value, int32_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriXorC_32s_C3R(const int32_t* src, int32_t srcStep, const int32_t value[3], int32_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriXorC_32s_C4R(const int32_t* src, int32_t srcStep, const int32_t value[4], int32_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriXorC_8u_AC4R(const uint8_t* src, int32_t srcStep, const uint8_t value[3], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
/* 0xFF gives the same as ozriNot. 0x80 turns over the top bit alone, which moves the lower half of
   the range up by 128 and the upper half down: 0 becomes 128 and 200 becomes 72. */
OZRI_API OzriStatus ozriXorC_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t value, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriXorC_8u_C3R(const uint8_t* src, int32_t srcStep, const uint8_t value[3], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriXorC_8u_C4R(const uint8_t* src, int32_t srcStep, const uint8_t value[4], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
/* Here value comes first and the image second, while in the functions with a dst the source comes
   before value. AC4 takes three constants in place too, none for the fourth channel. */
OZRI_API OzriStatus ozriAndC_16u_AC4IR(const uint16_t value[3], uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAndC_16u_C1IR(uint16_t value, uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAndC_16u_C3IR(const uint16_t value[3], uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAndC_16u_C4IR(const uint16_t value[4], uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAndC_32s_AC4IR(const int32_t value[3], int32_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
/* Two calls with different constants do the same as one with the bits both have: -8 and then -2 is
   -8 alone, as -2 lacks only the lowest bit and -8 lacks it already. */
OZRI_API OzriStatus ozriAndC_32s_C1IR(int32_t value, int32_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAndC_32s_C3IR(const int32_t value[3], int32_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAndC_32s_C4IR(const int32_t value[4], int32_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAndC_8u_AC4IR(const uint8_t value[3], uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
/* The bits cleared here can't be had back from the image: 200 and 207 both become 192 with 0xF0. */
OZRI_API OzriStatus ozriAndC_8u_C1IR(uint8_t value, uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAndC_8u_C3IR(const uint8_t value[3], uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriAndC_8u_C4IR(const uint8_t value[4], uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriOrC_16u_AC4IR(const uint16_t value[3], uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
/* Calls with 0x0001 and then 0x8000 do the same as one with 0x8001, in either order. */
OZRI_API OzriStatus ozriOrC_16u_C1IR(uint16_t value, uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriOrC_16u_C3IR(const uint16_t value[3], uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriOrC_16u_C4IR(const uint16_t value[4], uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriOrC_32s_AC4IR(const int32_t value[3], int32_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriOrC_32s_C1IR(int32_t value, int32_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriOrC_32s_C3IR(const int32_t value[3], int32_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriOrC_32s_C4IR(const int32_t value[4], int32_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriOrC_8u_AC4IR(const uint8_t value[3], uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
/* Bits that are set don't come off with another OrC. AndC with the opposite constant clears them,
   as 0xF0 does after 0x0F. */
OZRI_API OzriStatus ozriOrC_8u_C1IR(uint8_t value, uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriOrC_8u_C3IR(const uint8_t value[3], uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriOrC_8u_C4IR(const uint8_t value[4], uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriXorC_16u_AC4IR(const uint16_t value[3], uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
/* The same call again restores the image, whatever value is, since each bit is turned over twice. */
OZRI_API OzriStatus ozriXorC_16u_C1IR(uint16_t value, uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriXorC_16u_C3IR(const uint16_t value[3], uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriXorC_16u_C4IR(const uint16_t value[4], uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriXorC_32s_AC4IR(const int32_t value[3], int32_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriXorC_32s_C1IR(int32_t value, int32_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriXorC_32s_C3IR(const int32_t value[3], int32_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriXorC_32s_C4IR(const int32_t value[4], int32_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriXorC_8u_AC4IR(const uint8_t value[3], uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
/* Unlike with AndC and OrC, no two different bytes become the same, so nothing of the image is
   lost: with 0x0F, 200 becomes 199 and 199 becomes 200. */
OZRI_API OzriStatus ozriXorC_8u_C1IR(uint8_t value, uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriXorC_8u_C3IR(const uint8_t value[3], uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriXorC_8u_C4IR(const uint8_t value[4], uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);

/* Every bit turned over. */
OZRI_API OzriStatus ozriNot_8u_AC4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* For a byte this is 255 less its value: 200 becomes 55, and 0 and 255 change places. */
OZRI_API OzriStatus ozriNot_8u_C1R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriNot_8u_C3R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* The fourth channel is turned over with the colours, so a pixel that was opaque with 255 comes
   out with 0. */
OZRI_API OzriStatus ozriNot_8u_C4R(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep,
    OzriRoiSize roiSize);
/* With one operand and no constant, the image is all there is to give. A second call brings the
   old bytes back. */
OZRI_API OzriStatus ozriNot_8u_AC4IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriNot_8u_C1IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriNot_8u_C3IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriNot_8u_C4IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);

/* Shifts by a number of bits, one for each channel; any number is legal. What is shifted out is lost. To the right,
   signed elements keep their sign. */
OZRI_API OzriStatus ozriLShiftC_16u_AC4R(const uint16_t* src, int32_t srcStep, const uint32_t value[3], uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
/* A shift by n multiplies by 2 to the n, modulo 65536: 0x1234 by 4 gives 0x2340, and 4660 * 16 =
   74560 less 65536 is that same 9024. From 16 bits on nothing is left but 0. */
OZRI_API OzriStatus ozriLShiftC_16u_C1R(const uint16_t* src, int32_t srcStep, uint32_t value, uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
/* value counts bits and isn't an element of the image, so it is uint32_t for each element type.
   Channels with a count of 0 stay as they are. */
OZRI_API OzriStatus ozriLShiftC_16u_C3R(const uint16_t* src, int32_t srcStep, const uint32_t value[3], uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriLShiftC_16u_C4R(const uint16_t* src, int32_t srcStep, const uint32_t value[4], uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriLShiftC_32s_AC4R(const int32_t* src, int32_t srcStep, const uint32_t value[3], int32_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
/* Bits can move into the sign: 0x40000000 by 1 gives -2147483648, while -3 by 2 gives -12 as a
   product would. From 32 bits on the result is 0, though C leaves its own shift undefined there,
   so the count can't go to the operator unchecked. */
OZRI_API OzriStatus ozriLShiftC_32s_C1R(const int32_t* src, int32_t srcStep, uint32_t value, int32_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriLShiftC_32s_C3R(const int32_t* src, int32_t srcStep, const uint32_t value[3], int32_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriLShiftC_32s_C4R(const int32_t* src, int32_t srcStep, const uint32_t value[4], int32_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriLShiftC_8u_AC4R(const uint8_t* src, int32_t srcStep, const uint32_t value[3], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
/* Too large a result wraps and isn't clamped: 200 by 1 is 400, of which 144 remains. From 8 bits
   on the result is 0. */
OZRI_API OzriStatus ozriLShiftC_8u_C1R(const uint8_t* src, int32_t srcStep, uint32_t value, uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriLShiftC_8u_C3R(const uint8_t* src, int32_t srcStep, const uint32_t value[3], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
/* The count for the fourth channel has to be 0 if that channel should pass unchanged; 255 there
   becomes 254 with as little as 1. */
OZRI_API OzriStatus ozriLShiftC_8u_C4R(const uint8_t* src, int32_t srcStep, const uint32_t value[4], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriRShiftC_16s_AC4R(const int16_t* src, int32_t srcStep, const uint32_t value[3], int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
/* As the sign is kept, this rounds down, where a division in C rounds towards 0: -5 by 1 gives -3,
   and -5 / 2 is -2. From 15 bits on just the sign remains, as 0 or -1. */
OZRI_API OzriStatus ozriRShiftC_16s_C1R(const int16_t* src, int32_t srcStep, uint32_t value, int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriRShiftC_16s_C3R(const int16_t* src, int32_t srcStep, const uint32_t value[3], int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriRShiftC_16s_C4R(const int16_t* src, int32_t srcStep, const uint32_t value[4], int16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriRShiftC_16u_AC4R(const uint16_t* src, int32_t srcStep, const uint32_t value[3], uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
/* Zeros come in from above, so the top bit isn't taken for a sign: 0xFFFF by 4 gives 4095, and by
   8 gives 255, which brings 16 bits to the range of a byte. */
OZRI_API OzriStatus ozriRShiftC_16u_C1R(const uint16_t* src, int32_t srcStep, uint32_t value, uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriRShiftC_16u_C3R(const uint16_t* src, int32_t srcStep, const uint32_t value[3], uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriRShiftC_16u_C4R(const uint16_t* src, int32_t srcStep, const uint32_t value[4], uint16_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriRShiftC_32s_AC4R(const int32_t* src, int32_t srcStep, const uint32_t value[3], int32_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
/* -1000 by 3 gives -125 exactly and -1001 gives -126, the next number down. -1 stays -1 for every
   count, so a negative element never reaches 0. */
OZRI_API OzriStatus ozriRShiftC_32s_C1R(const int32_t* src, int32_t srcStep, uint32_t value, int32_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriRShiftC_32s_C3R(const int32_t* src, int32_t srcStep, const uint32_t value[3], int32_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriRShiftC_32s_C4R(const int32_t* src, int32_t srcStep, const uint32_t value[4], int32_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriRShiftC_8u_AC4R(const uint8_t* src, int32_t srcStep, const uint32_t value[3], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
/* The remainder is dropped and not rounded: 200 by 3 gives 25, and so does 207. From 8 bits on the
   result is 0. */
OZRI_API OzriStatus ozriRShiftC_8u_C1R(const uint8_t* src, int32_t srcStep, uint32_t value, uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriRShiftC_8u_C3R(const uint8_t* src, int32_t srcStep, const uint32_t value[3], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
/* Each channel takes its own count, the fourth included: 255 by 0, 1, 2, 3 gives 255, 127, 63, 31. */
OZRI_API OzriStatus ozriRShiftC_8u_C4R(const uint8_t* src, int32_t srcStep, const uint32_t value[4], uint8_t* dst,
    int32_t dstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriLShiftC_16u_AC4IR(const uint32_t value[3], uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
/* Shifts one after the other add up: 4 bits and then 4 more do the same as 8 at once, so a call
   repeated by mistake shifts too far. */
OZRI_API OzriStatus ozriLShiftC_16u_C1IR(uint32_t value, uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriLShiftC_16u_C3IR(const uint32_t value[3], uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriLShiftC_16u_C4IR(const uint32_t value[4], uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriLShiftC_32s_AC4IR(const uint32_t value[3], int32_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
/* value is unsigned, so a negative number doesn't shift the other way: -1 arrives as 4294967295, a
   legal count that leaves 0 in the whole image. */
OZRI_API OzriStatus ozriLShiftC_32s_C1IR(uint32_t value, int32_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriLShiftC_32s_C3IR(const uint32_t value[3], int32_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriLShiftC_32s_C4IR(const uint32_t value[4], int32_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriLShiftC_8u_AC4IR(const uint32_t value[3], uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
/* A shift to the right by the same count doesn't undo this, as the upper bits are gone: 200 by 1
   gives 144, and back by 1 gives 72. */
OZRI_API OzriStatus ozriLShiftC_8u_C1IR(uint32_t value, uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriLShiftC_8u_C3IR(const uint32_t value[3], uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriLShiftC_8u_C4IR(const uint32_t value[4], uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriRShiftC_16s_AC4IR(const uint32_t value[3], int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
/* Keeping the sign makes even the largest count harmless to the range: 300 becomes 0 and -300
   becomes -1, so an image with negative elements isn't cleared by it. */
OZRI_API OzriStatus ozriRShiftC_16s_C1IR(uint32_t value, int16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriRShiftC_16s_C3IR(const uint32_t value[3], int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriRShiftC_16s_C4IR(const uint32_t value[4], int16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriRShiftC_16u_AC4IR(const uint32_t value[3], uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
/* To the right and then to the left by the same count clears the low bits: 0x1234 by 4 gives
   0x0123 and then 0x1230. The other order clears the high ones and leaves 0x0234. */
OZRI_API OzriStatus ozriRShiftC_16u_C1IR(uint32_t value, uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriRShiftC_16u_C3IR(const uint32_t value[3], uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriRShiftC_16u_C4IR(const uint32_t value[4], uint16_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriRShiftC_32s_AC4IR(const uint32_t value[3], int32_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
/* Rounding down at each step gives the same as rounding once: -1001 by 1 is -501 and by 2 more is
   -126, as it is by 3 at once. */
OZRI_API OzriStatus ozriRShiftC_32s_C1IR(uint32_t value, int32_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriRShiftC_32s_C3IR(const uint32_t value[3], int32_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriRShiftC_32s_C4IR(const uint32_t value[4], int32_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriRShiftC_8u_AC4IR(const uint32_t value[3], uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
/* A count of 7 leaves the top bit alone, as 0 or 1: 127 becomes 0 and 128 becomes 1. */
OZRI_API OzriStatus ozriRShiftC_8u_C1IR(uint32_t value, uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize roiSize);
OZRI_API OzriStatus ozriRShiftC_8u_C3IR(const uint32_t value[3], uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);
OZRI_API OzriStatus ozriRShiftC_8u_C4IR(const uint32_t value[4], uint8_t* srcDst, int32_t srcDstStep,
    OzriRoiSize roiSize);

#ifdef __cplusplus
}
#endif

#endif
