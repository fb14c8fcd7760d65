/* Images with a border. An image of srcRoiSize is copied into a frame of dstRoiSize, topBorderHeight rows from its top
   and leftBorderWidth pixels from its left, and the rest of the frame is filled. Borders may be wider than the image.
   In place, srcDst is the image's first pixel, and the frame begins above it and to its left. So it does where src and
   dst are the same pointer, but for constant borders. */
#ifndef OZRI_BORDER_H
#define OZRI_BORDER_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* A constant: one number for one channel, an array with one for each channel that is written otherwise. */
OZRI_API OzriStatus ozriCopyConstBorder_8u_C1R(const uint8_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    uint8_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    uint8_t value);
/* Takes the same parameters as the function above it, in the same types and order, as do the other
   pairs with and without _L in this group. Steps, sizes and border widths are 32-bit integers in
   both, so a caller can change from one to the other without converting anything. */
OZRI_API OzriStatus ozriCopyConstBorder_8u_C1R_L(const uint8_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    uint8_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    uint8_t value);
/* The right and bottom borders have no parameters: they are what the frame has left over. An image
   of 4 x 3 in a frame of 8 x 6, with topBorderHeight 1 and leftBorderWidth 2, gets 8 - 2 - 4 = 2
   pixels at its right and 6 - 1 - 3 = 2 rows below it. So 48 - 12 = 36 pixels are filled with
   value. */
OZRI_API OzriStatus ozriCopyConstBorder_16u_C1R(const uint16_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    uint16_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    uint16_t value);
/* The frame has to hold the image where the two offsets put it: leftBorderWidth + srcRoiSize.width
   may be at most dstRoiSize.width, and the same goes for the heights. With an image 4 wide in a
   frame 8 wide, a leftBorderWidth of 4 leaves no right border, and 5 would put the last column
   outside. */
OZRI_API OzriStatus ozriCopyConstBorder_16u_C1R_L(const uint16_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    uint16_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    uint16_t value);
/* A border value is converted to the element type at the call, by the rules of the language. -1
   arrives unchanged here, but the 16u function would get 65535 for it, and the 8u function would
   turn 300 into 300 - 256 = 44. */
OZRI_API OzriStatus ozriCopyConstBorder_16s_C1R(const int16_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    int16_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    int16_t value);
OZRI_API OzriStatus ozriCopyConstBorder_16s_C1R_L(const int16_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    int16_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    int16_t value);
/* C linkage allows no overloads, so the element type has to be part of the name. 32s and 32f
   elements have the same size but can't stand in for each other: a border of 1 is written as the
   bits 0x00000001 here and as 0x3F800000 in a 32f image. */
OZRI_API OzriStatus ozriCopyConstBorder_32s_C1R(const int32_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    int32_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    int32_t value);
/* A floating-point argument for value loses its fraction on the way to int32_t, so 0.75 gives a
   border of 0. */
OZRI_API OzriStatus ozriCopyConstBorder_32s_C1R_L(const int32_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    int32_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    int32_t value);
/* A float holds whole numbers exactly up to 2^24. An integer passed as value beyond that may be
   rounded: 16777217 arrives as 16777216, while the 32s function would keep it. */
OZRI_API OzriStatus ozriCopyConstBorder_32f_C1R(const float* src, int32_t srcStep, OzriRoiSize srcRoiSize, float* dst,
    int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, float value);
OZRI_API OzriStatus ozriCopyConstBorder_32f_C1R_L(const float* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    float* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, float value);
/* With several channels, value is a pointer, as array parameters are in C and C++. The 3 tells the
   caller how many elements to supply, but a compiler need not object to a shorter array. They
   stand in the order of the channels, so a border of {10, 20, 30} reads 10 20 30 10 20 30 along a
   row. */
OZRI_API OzriStatus ozriCopyConstBorder_8u_C3R(const uint8_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    uint8_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    const uint8_t value[3]);
/* Sizes and borders count pixels, not elements. With three channels, a leftBorderWidth of 2 moves
   the image 6 elements to the right, and a frame 8 pixels wide has rows of 24 bytes. */
OZRI_API OzriStatus ozriCopyConstBorder_8u_C3R_L(const uint8_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    uint8_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    const uint8_t value[3]);
/* A row of the frame takes dstRoiSize.width x 3 x 2 bytes, 48 for 8 pixels. The rows of dst have
   to lie at least that far apart, or the right border of one would overwrite the left border of
   the next. */
OZRI_API OzriStatus ozriCopyConstBorder_16u_C3R(const uint16_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    uint16_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    const uint16_t value[3]);
OZRI_API OzriStatus ozriCopyConstBorder_16u_C3R_L(const uint16_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    uint16_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    const uint16_t value[3]);
/* src and dst have steps of their own because their rows differ in length: 4 pixels of the image
   take 24 bytes here, 8 pixels of the frame 48. The image may also be a part of a larger one, and
   srcStep is then the step of that larger image. */
OZRI_API OzriStatus ozriCopyConstBorder_16s_C3R(const int16_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    int16_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    const int16_t value[3]);
OZRI_API OzriStatus ozriCopyConstBorder_16s_C3R_L(const int16_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    int16_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    const int16_t value[3]);
/* A single number won't do for value here, even if the channels are all to be the same: a grey
   border needs the number three times. In C a compound literal such as (const int32_t[3]){7, 7, 7}
   can be written in the call itself, while standard C++ needs a named array. */
OZRI_API OzriStatus ozriCopyConstBorder_32s_C3R(const int32_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    int32_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    const int32_t value[3]);
OZRI_API OzriStatus ozriCopyConstBorder_32s_C3R_L(const int32_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    int32_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    const int32_t value[3]);
/* dst is the first pixel of the frame here, even if it equals src, since constant borders are the
   exception to the rule for equal pointers. An image that already lies inside its frame needs one
   of the in-place functions instead, which take a pointer to the image. */
OZRI_API OzriStatus ozriCopyConstBorder_32f_C3R(const float* src, int32_t srcStep, OzriRoiSize srcRoiSize, float* dst,
    int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, const float value[3]);
OZRI_API OzriStatus ozriCopyConstBorder_32f_C3R_L(const float* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    float* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    const float value[3]);
/* All four channels are written, and value has a number for each of them. Where the fourth one
   holds opacity, {0, 0, 0, 255} gives a black and opaque border, and {0, 0, 0, 0} a transparent
   one. */
OZRI_API OzriStatus ozriCopyConstBorder_8u_C4R(const uint8_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    uint8_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    const uint8_t value[4]);
OZRI_API OzriStatus ozriCopyConstBorder_8u_C4R_L(const uint8_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    uint8_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    const uint8_t value[4]);
/* The numbers are written as they are, without being scaled to the range of the type. A white
   taken over from an 8-bit image as 255 is nearly black in 16 bits; 255 x 257 = 65535 is the white
   that matches it. */
OZRI_API OzriStatus ozriCopyConstBorder_16u_C4R(const uint16_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    uint16_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    const uint16_t value[4]);
OZRI_API OzriStatus ozriCopyConstBorder_16u_C4R_L(const uint16_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    uint16_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    const uint16_t value[4]);
OZRI_API OzriStatus ozriCopyConstBorder_16s_C4R(const int16_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    int16_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    const int16_t value[4]);
OZRI_API OzriStatus ozriCopyConstBorder_16s_C4R_L(const int16_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    int16_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    const int16_t value[4]);
OZRI_API OzriStatus ozriCopyConstBorder_32s_C4R(const int32_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    int32_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    const int32_t value[4]);
OZRI_API OzriStatus ozriCopyConstBorder_32s_C4R_L(const int32_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    int32_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    const int32_t value[4]);
/* The image's first pixel lands in row topBorderHeight of the frame, at element leftBorderWidth x
   4. With 1 and 2 that is element 8 of the second row, 32 bytes after the row's beginning. */
OZRI_API OzriStatus ozriCopyConstBorder_32f_C4R(const float* src, int32_t srcStep, OzriRoiSize srcRoiSize, float* dst,
    int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, const float value[4]);
OZRI_API OzriStatus ozriCopyConstBorder_32f_C4R_L(const float* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    float* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    const float value[4]);
/* Pixels have four channels but value has three numbers, one for each channel that is written. The
   fourth channel of dst is therefore not set, neither in the border nor where the image is copied.
   If dst is freshly allocated, the caller has to fill that channel, or use the C4 function, which
   writes it too. */
OZRI_API OzriStatus ozriCopyConstBorder_8u_AC4R(const uint8_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    uint8_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    const uint8_t value[3]);
OZRI_API OzriStatus ozriCopyConstBorder_8u_AC4R_L(const uint8_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    uint8_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    const uint8_t value[3]);
/* An array of four numbers made for the C4 function can be passed here as well, as the three that
   are needed come first. The other way round it goes wrong: the C4 function would read a fourth
   number behind the end of an array of three. */
OZRI_API OzriStatus ozriCopyConstBorder_16u_AC4R(const uint16_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    uint16_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    const uint16_t value[3]);
OZRI_API OzriStatus ozriCopyConstBorder_16u_AC4R_L(const uint16_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    uint16_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    const uint16_t value[3]);
OZRI_API OzriStatus ozriCopyConstBorder_16s_AC4R(const int16_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    int16_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    const int16_t value[3]);
OZRI_API OzriStatus ozriCopyConstBorder_16s_AC4R_L(const int16_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    int16_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    const int16_t value[3]);
/* Leaving one channel alone doesn't make the pixels smaller. They still lie four elements apart,
   so a row of 8 pixels spans 8 x 4 x 4 = 128 bytes and not 96. */
OZRI_API OzriStatus ozriCopyConstBorder_32s_AC4R(const int32_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    int32_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    const int32_t value[3]);
OZRI_API OzriStatus ozriCopyConstBorder_32s_AC4R_L(const int32_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    int32_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    const int32_t value[3]);
OZRI_API OzriStatus ozriCopyConstBorder_32f_AC4R(const float* src, int32_t srcStep, OzriRoiSize srcRoiSize, float* dst,
    int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, const float value[3]);
OZRI_API OzriStatus ozriCopyConstBorder_32f_AC4R_L(const float* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    float* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth,
    const float value[3]);

/* In place there is one pointer and one step. With 1 row above and 2 pixels at the left, the first
   pixel written lies one row up and 2 elements before srcDst, and this memory has to belong to the
   caller's buffer. So srcDst can't be the start of the buffer unless both borders are 0. */
OZRI_API OzriStatus ozriCopyConstBorder_8u_C1IR_L(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, uint8_t value);
/* One step serves the image and the frame, so rows have to be at least the frame's width apart.
   For 8 pixels that is 16 bytes, though an image 4 pixels wide fills just 8 of them. If the rows
   were packed to the image's width, the border of one row would overwrite pixels of its
   neighbours. */
OZRI_API OzriStatus ozriCopyConstBorder_16u_C1IR_L(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, uint16_t value);
/* To find srcDst in a buffer made for the whole frame, go topBorderHeight rows down and
   leftBorderWidth pixels to the right from the buffer's first pixel. The image has to be stored
   from there on before the call. */
OZRI_API OzriStatus ozriCopyConstBorder_16s_C1IR_L(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, int16_t value);
/* Constant borders in place come with _L only, unlike the other kinds. The plain function called
   with equal src and dst is no substitute: it would take the image's first pixel for the frame's
   first pixel and move the image. */
OZRI_API OzriStatus ozriCopyConstBorder_32s_C1IR_L(int32_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, int32_t value);
/* The image's pixels already stand where they belong, so what has to be filled is the strips
   around them. For 4 x 3 in 8 x 6, with 1 row above and 2 pixels at the left, these are 8 pixels
   above, 16 below and 2 + 2 beside each of the three image rows: 8 + 16 + 12 = 36. */
OZRI_API OzriStatus ozriCopyConstBorder_32f_C1IR_L(float* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, float value);
/* The way back from srcDst to the frame's first pixel is counted in pixels, so 2 pixels at the
   left are 2 x 3 = 6 bytes here. */
OZRI_API OzriStatus ozriCopyConstBorder_8u_C3IR_L(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, const uint8_t value[3]);
OZRI_API OzriStatus ozriCopyConstBorder_16u_C3IR_L(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, const uint16_t value[3]);
OZRI_API OzriStatus ozriCopyConstBorder_16s_C3IR_L(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, const int16_t value[3]);
OZRI_API OzriStatus ozriCopyConstBorder_32s_C3IR_L(int32_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, const int32_t value[3]);
OZRI_API OzriStatus ozriCopyConstBorder_32f_C3IR_L(float* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, const float value[3]);
OZRI_API OzriStatus ozriCopyConstBorder_8u_C4IR_L(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, const uint8_t value[4]);
/* With topBorderHeight and leftBorderWidth both 0, the frame begins at srcDst itself, and whatever
   it has beyond the image lies at the right and below. An image of 4 x 3 in a frame of 8 x 6 then
   has 4 pixels beside it and 3 rows under it. */
OZRI_API OzriStatus ozriCopyConstBorder_16u_C4IR_L(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, const uint16_t value[4]);
OZRI_API OzriStatus ozriCopyConstBorder_16s_C4IR_L(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, const int16_t value[4]);
OZRI_API OzriStatus ozriCopyConstBorder_32s_C4IR_L(int32_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, const int32_t value[4]);
OZRI_API OzriStatus ozriCopyConstBorder_32f_C4IR_L(float* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, const float value[4]);
/* The fourth channel isn't among those written, so it keeps what the buffer held: the image's own
   values inside, and in the border whatever was there before the call. If it matters in the
   border, it has to be set there separately. */
OZRI_API OzriStatus ozriCopyConstBorder_8u_AC4IR_L(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, const uint8_t value[3]);
OZRI_API OzriStatus ozriCopyConstBorder_16u_AC4IR_L(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, const uint16_t value[3]);
OZRI_API OzriStatus ozriCopyConstBorder_16s_AC4IR_L(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, const int16_t value[3]);
OZRI_API OzriStatus ozriCopyConstBorder_32s_AC4IR_L(int32_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, const int32_t value[3]);
OZRI_API OzriStatus ozriCopyConstBorder_32f_AC4IR_L(float* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth, const float value[3]);

/* The nearest pixel of the image: 0 0 0 | 0 1 2 3 | 3 3 3. */
OZRI_API OzriStatus ozriCopyReplicateBorder_8u_C1R(const uint8_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    uint8_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
/* Columns and rows are limited apart: column c of the frame takes image column c -
   leftBorderWidth, raised to 0 or lowered to width - 1 if it lies outside. With a left border of 2
   and an image 4 wide, column 0 gives -2 and so 0, and column 7 gives 5 and so 3. Each corner of
   the frame is thus filled with a single corner pixel of the image. */
OZRI_API OzriStatus ozriCopyReplicateBorder_8u_C1R_L(const uint8_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    uint8_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
/* The border is made of copies of image pixels, so the image needs at least one. That is enough: a
   1 x 1 image fills the whole frame with its value. */
OZRI_API OzriStatus ozriCopyReplicateBorder_16u_C1R(const uint16_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    uint16_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_16u_C1R_L(const uint16_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    uint16_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
/* The rows above the image are all the same as the frame's row topBorderHeight, including its left
   and right borders, and those below are the same as the image's last row with its borders. This
   makes a result easy to check. */
OZRI_API OzriStatus ozriCopyReplicateBorder_16s_C1R(const int16_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    int16_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_16s_C1R_L(const int16_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    int16_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
/* Equal pointers have a meaning of their own here: if src and dst are the same, that pointer is
   the image's first pixel, and the frame reaches above it and to its left. If they differ, dst is
   the frame's first pixel. A caller who passes the same buffer twice must therefore have room in
   front of the image. */
OZRI_API OzriStatus ozriCopyReplicateBorder_32s_C1R(const int32_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    int32_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_32s_C1R_L(const int32_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    int32_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
/* Border pixels are copied and not computed, so the smallest and largest values of the frame are
   those of the image. Its mean can change, because pixels at the edges now count several times. */
OZRI_API OzriStatus ozriCopyReplicateBorder_32f_C1R(const float* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    float* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_32f_C1R_L(const float* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    float* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
/* Whole pixels are repeated, not elements. A row that ends with the pixel 4 5 6 goes on with 4 5 6
   4 5 6, not with 6 6 6. */
OZRI_API OzriStatus ozriCopyReplicateBorder_8u_C3R(const uint8_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    uint8_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_8u_C3R_L(const uint8_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    uint8_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_16u_C3R(const uint16_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    uint16_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_16u_C3R_L(const uint16_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    uint16_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
/* A typical use is to prepare an image for a filter that reads around each pixel. One with a mask
   of 5 x 5 reaches 2 pixels to every side, so an image of 640 x 480 needs a frame of 644 x 484,
   with topBorderHeight and leftBorderWidth both 2. */
OZRI_API OzriStatus ozriCopyReplicateBorder_16s_C3R(const int16_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    int16_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_16s_C3R_L(const int16_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    int16_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_32s_C3R(const int32_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    int32_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_32s_C3R_L(const int32_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    int32_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_32f_C3R(const float* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    float* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_32f_C3R_L(const float* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    float* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
/* The fourth channel is repeated along with the other three, so the border next to a transparent
   edge pixel becomes transparent too. */
OZRI_API OzriStatus ozriCopyReplicateBorder_8u_C4R(const uint8_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    uint8_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_8u_C4R_L(const uint8_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    uint8_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_16u_C4R(const uint16_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    uint16_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_16u_C4R_L(const uint16_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    uint16_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_16s_C4R(const int16_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    int16_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_16s_C4R_L(const int16_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    int16_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_32s_C4R(const int32_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    int32_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_32s_C4R_L(const int32_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    int32_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_32f_C4R(const float* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    float* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_32f_C4R_L(const float* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    float* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
/* The parameters are the same as those of the C4 function, so a compiler can't notice if one is
   taken for the other. The difference lies in the fourth channel: as with constant borders, AC4
   means pixels of four channels of which three are written. */
OZRI_API OzriStatus ozriCopyReplicateBorder_8u_AC4R(const uint8_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    uint8_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_8u_AC4R_L(const uint8_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    uint8_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_16u_AC4R(const uint16_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    uint16_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_16u_AC4R_L(const uint16_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    uint16_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_16s_AC4R(const int16_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    int16_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_16s_AC4R_L(const int16_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    int16_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_32s_AC4R(const int32_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    int32_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_32s_AC4R_L(const int32_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    int32_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_32f_AC4R(const float* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    float* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_32f_AC4R_L(const float* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    float* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);

/* The border is taken from the image alone, and the image stays as it is. A second call with the
   same arguments therefore gives the same frame, and when the image has changed, calling again
   brings the border up to date. */
OZRI_API OzriStatus ozriCopyReplicateBorder_8u_C1IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_8u_C1IR_L(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
/* A replicated border can be widened later: 1 pixel and then 1 more around the result gives the
   same as 2 at once, since the outermost pixels already repeat the edge. For the second call
   srcDst has to move to the first frame's first pixel, and srcRoiSize becomes that frame's size. */
OZRI_API OzriStatus ozriCopyReplicateBorder_16u_C1IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_16u_C1IR_L(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_16s_C1IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_16s_C1IR_L(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
/* The vertical offset comes before the horizontal one, and both are int32_t, so exchanged
   arguments compile. An image meant for row 1 and column 2 of the frame would then be taken to
   stand in row 2 and column 1, and in place this moves the start of the frame as well. */
OZRI_API OzriStatus ozriCopyReplicateBorder_32s_C1IR(int32_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_32s_C1IR_L(int32_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_32f_C1IR(float* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_32f_C1IR_L(float* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
/* An example in bytes: with rows 32 bytes apart, 1 row above and 2 pixels at the left, the frame
   begins 32 + 2 x 3 = 38 bytes before srcDst. A frame of 8 x 6 spans 5 x 32 + 24 = 184 bytes from
   there, so it ends 146 bytes after srcDst. */
OZRI_API OzriStatus ozriCopyReplicateBorder_8u_C3IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_8u_C3IR_L(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_16u_C3IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_16u_C3IR_L(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_16s_C3IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_16s_C3IR_L(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_32s_C3IR(int32_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_32s_C3IR_L(int32_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_32f_C3IR(float* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_32f_C3IR_L(float* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_8u_C4IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_8u_C4IR_L(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
/* The image's size comes first and the frame's second. Both have the same type, so a compiler
   can't tell if they are exchanged, and the image would then be larger than the frame that has to
   hold it. */
OZRI_API OzriStatus ozriCopyReplicateBorder_16u_C4IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_16u_C4IR_L(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_16s_C4IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_16s_C4IR_L(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_32s_C4IR(int32_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_32s_C4IR_L(int32_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_32f_C4IR(float* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_32f_C4IR_L(float* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
/* To let the fourth channel of the edge pixels go on into the border as well, take the C4
   functions in place, whose parameters are the same. */
OZRI_API OzriStatus ozriCopyReplicateBorder_8u_AC4IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_8u_AC4IR_L(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_16u_AC4IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_16u_AC4IR_L(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_16s_AC4IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_16s_AC4IR_L(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_32s_AC4IR(int32_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_32s_AC4IR_L(int32_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_32f_AC4IR(float* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyReplicateBorder_32f_AC4IR_L(float* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);

/* The image mirrored at its outermost pixels, which don't repeat themselves: 3 2 1 | 0 1 2 3 | 2 1 0. */
OZRI_API OzriStatus ozriCopyMirrorBorder_8u_C1R(const uint8_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    uint8_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
/* For n pixels in a row the mirrored pattern repeats after 2 (n - 1). The image column is the
   position modulo that number and, if it exceeds n - 1, the period minus it. For n = 4 the period
   is 6: position -2 gives 4 and then 6 - 4 = 2, and position 5 gives 6 - 5 = 1. */
OZRI_API OzriStatus ozriCopyMirrorBorder_8u_C1R_L(const uint8_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    uint8_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
/* One reflection reaches n - 1 pixels, as the edge pixel itself isn't repeated. In a wider border
   the pattern turns back at the opposite edge: 4 pixels with a left border of 5 give 1 2 3 2 1 | 0
   1 2 3. */
OZRI_API OzriStatus ozriCopyMirrorBorder_16u_C1R(const uint16_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    uint16_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_16u_C1R_L(const uint16_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    uint16_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
/* Rows and columns are mirrored apart, so a corner is mirrored in both directions. With 1 row
   above and 2 pixels at the left, the frame's first pixel is the image's pixel in column 2 of row
   1. */
OZRI_API OzriStatus ozriCopyMirrorBorder_16s_C1R(const int16_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    int16_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_16s_C1R_L(const int16_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    int16_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
/* An edge pixel finds the same neighbour on both of its sides: 1 | 0 1. The difference between its
   right and left neighbours is therefore 0, whatever the image holds. With a replicated border it
   would be the difference between the second pixel and the first. */
OZRI_API OzriStatus ozriCopyMirrorBorder_32s_C1R(const int32_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    int32_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_32s_C1R_L(const int32_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    int32_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_32f_C1R(const float* src, int32_t srcStep, OzriRoiSize srcRoiSize, float* dst,
    int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_32f_C1R_L(const float* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    float* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
/* Pixels change their order but the channels within them don't. A row of the pixels 1 2 3, 4 5 6
   and 7 8 9 with 2 pixels at the left begins with 7 8 9, 4 5 6 and then 1 2 3. */
OZRI_API OzriStatus ozriCopyMirrorBorder_8u_C3R(const uint8_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    uint8_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_8u_C3R_L(const uint8_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    uint8_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_16u_C3R(const uint16_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    uint16_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_16u_C3R_L(const uint16_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    uint16_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
/* The mirror stands at the edge of srcRoiSize, even if src is a region of a larger image with real
   pixels beyond it. To use those pixels instead, the region has to be made larger, and the border
   smaller to match. */
OZRI_API OzriStatus ozriCopyMirrorBorder_16s_C3R(const int16_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    int16_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_16s_C3R_L(const int16_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    int16_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_32s_C3R(const int32_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    int32_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_32s_C3R_L(const int32_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    int32_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_32f_C3R(const float* src, int32_t srcStep, OzriRoiSize srcRoiSize, float* dst,
    int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_32f_C3R_L(const float* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    float* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
/* Mirroring is offered for one, three and four channels, without an AC4 variant. The fourth
   channel is therefore mirrored with the others, and a caller who wants to keep its old values in
   dst has to save them first. */
OZRI_API OzriStatus ozriCopyMirrorBorder_8u_C4R(const uint8_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    uint8_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_8u_C4R_L(const uint8_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    uint8_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_16u_C4R(const uint16_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    uint16_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_16u_C4R_L(const uint16_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    uint16_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_16s_C4R(const int16_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    int16_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_16s_C4R_L(const int16_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    int16_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_32s_C4R(const int32_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    int32_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_32s_C4R_L(const int32_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    int32_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_32f_C4R(const float* src, int32_t srcStep, OzriRoiSize srcRoiSize, float* dst,
    int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_32f_C4R_L(const float* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    float* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);

/* Unlike a replicated border, a mirrored one can't be built up in several calls, as the second
   would mirror at the edge of the first frame. From 0 1 2 3, two calls with 1 pixel each give 0 1
   0 1 2 3 2 3, but one call with 2 pixels gives 2 1 0 1 2 3 2 1. */
OZRI_API OzriStatus ozriCopyMirrorBorder_8u_C1IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_8u_C1IR_L(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_16u_C1IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_16u_C1IR_L(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_16s_C1IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_16s_C1IR_L(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_32s_C1IR(int32_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_32s_C1IR_L(int32_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
/* The borders on opposite sides needn't be equal. To bring an image 505 pixels wide to 512, 7
   pixels have to be shared out: a leftBorderWidth of 3 leaves 512 - 3 - 505 = 4 for the right. */
OZRI_API OzriStatus ozriCopyMirrorBorder_32f_C1IR(float* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_32f_C1IR_L(float* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_8u_C3IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_8u_C3IR_L(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_16u_C3IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_16u_C3IR_L(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_16s_C3IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_16s_C3IR_L(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_32s_C3IR(int32_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_32s_C3IR_L(int32_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_32f_C3IR(float* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_32f_C3IR_L(float* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
/* The left border decides how the frame's rows are aligned relative to the image's. A pixel takes
   4 bytes, so with a left border of 4 pixels, or a multiple of that, the frame begins a multiple
   of 16 bytes before the image, and both are equally aligned to 16 bytes. */
OZRI_API OzriStatus ozriCopyMirrorBorder_8u_C4IR(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_8u_C4IR_L(uint8_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_16u_C4IR(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_16u_C4IR_L(uint16_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_16s_C4IR(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_16s_C4IR_L(int16_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_32s_C4IR(int32_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_32s_C4IR_L(int32_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
/* A pixel takes 4 x 4 = 16 bytes. With rows 128 bytes apart, 1 row above and 2 pixels at the left,
   the frame's first pixel lies 128 + 32 = 160 bytes before srcDst, and the buffer has to begin
   there or earlier. */
OZRI_API OzriStatus ozriCopyMirrorBorder_32f_C4IR(float* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
OZRI_API OzriStatus ozriCopyMirrorBorder_32f_C4IR_L(float* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);

/* The image again and again, like tiles: 1 2 3 | 0 1 2 3 | 0 1 2. */
OZRI_API OzriStatus ozriCopyWrapBorder_32s_C1R(const int32_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    int32_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
/* The image column is the position modulo the width, with a remainder that is never negative. For
   4 pixels and a left border of 2, the frame's columns 0 to 7 take 2 3 0 1 2 3 0 1. The % of C
   doesn't give this by itself at the left: -2 % 4 is -2, and 4 has to be added to get 2. */
OZRI_API OzriStatus ozriCopyWrapBorder_32s_C1R_L(const int32_t* src, int32_t srcStep, OzriRoiSize srcRoiSize,
    int32_t* dst, int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
/* A border wider than the image goes through it more than once: 4 pixels with 5 at the left give 3
   0 1 2 3 | 0 1 2 3. Rows follow the same rule, so in the corners the opposite corner appears: for
   an image of 4 x 3, position -2 in row -1 takes column 2 of row 2. */
OZRI_API OzriStatus ozriCopyWrapBorder_32f_C1R(const float* src, int32_t srcStep, OzriRoiSize srcRoiSize, float* dst,
    int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
/* Wrapping is offered for single channels of 32 bits, as 32s and 32f. An image of another type has
   to be converted first, and one with several channels split into one image for each. */
OZRI_API OzriStatus ozriCopyWrapBorder_32f_C1R_L(const float* src, int32_t srcStep, OzriRoiSize srcRoiSize, float* dst,
    int32_t dstStep, OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);

/* Wrapping fits calculations that treat the image as periodic. A filter of 5 x 5 that reads a
   border of 2 pixels made here gives the circular convolution, the same as one calculated with a
   Fourier transform of the image's size. */
OZRI_API OzriStatus ozriCopyWrapBorder_32s_C1IR(int32_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
/* Two calls can't replace one here either, because the second would repeat the first frame and not
   the image. From 0 1 2 3, two borders of 1 pixel give 0 3 0 1 2 3 0 3, while 2 pixels at once
   give 2 3 0 1 2 3 0 1. */
OZRI_API OzriStatus ozriCopyWrapBorder_32s_C1IR_L(int32_t* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
/* Where both sides of the frame are whole multiples of the image's, each pixel appears equally
   often, wherever the image lies in the frame. In 8 x 6 made from 4 x 3 that is 48 / 12 = 4 times,
   so the mean stays that of the image, and such a frame can itself be laid out as a tile without
   seams. */
OZRI_API OzriStatus ozriCopyWrapBorder_32f_C1IR(float* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);
/* The buffer has to reach beyond the image at the other end as well: dstRoiSize.height -
   topBorderHeight - 1 rows below srcDst and dstRoiSize.width - leftBorderWidth - 1 pixels to its
   right. For a frame of 8 x 6 with offsets 1 and 2 these are 4 rows and 5 pixels. */
OZRI_API OzriStatus ozriCopyWrapBorder_32f_C1IR_L(float* srcDst, int32_t srcDstStep, OzriRoiSize srcRoiSize,
    OzriRoiSize dstRoiSize, int32_t topBorderHeight, int32_t leftBorderWidth);

#ifdef __cplusplus
}
#endif

#endif
