// One line for each name stem: ozriAdd_8u_C3 gives ozriAdd_8u_C3RSfs and ozriAdd_8u_C3IRSfs, each under its _L
// name too unless the macro says PLAIN. `function` is a template instance in brackets. In place, the image is the
// second source: the left operand of a difference and of a quotient.
//
// Such functions are [[gnu::noinline]]: each of their exports would have a copy.
#pragma once

#include "core/exports.h"
#include "ozri/types.h"

#define OZRI_PLAIN_TWO_IMAGES_AS(nameOut, nameIn, T, function, functionInPlace, ...)                                   \
  extern "C" Status nameOut(const T* src1, int32_t src1Step, const T* src2, int32_t src2Step, T* dst, int32_t dstStep, \
                            RoiSize roiSize __VA_OPT__(, int32_t) __VA_ARGS__) {                                       \
    return OZRI_BARE function(src1, src1Step, src2, src2Step, dst, dstStep, roiSize __VA_OPT__(, ) __VA_ARGS__);       \
  }                                                                                                                    \
  extern "C" Status nameIn(const T* src, int32_t srcStep, T* srcDst, int32_t srcDstStep,                               \
                           RoiSize roiSize __VA_OPT__(, int32_t) __VA_ARGS__) {                                        \
    return OZRI_BARE functionInPlace(src, srcStep, srcDst, srcDstStep, srcDst, srcDstStep,                             \
                                     roiSize __VA_OPT__(, ) __VA_ARGS__);                                              \
  }
#define OZRI_TWO_IMAGES_AS(nameOut, nameIn, ...)         \
  OZRI_PLAIN_TWO_IMAGES_AS(nameOut, nameIn, __VA_ARGS__) \
  OZRI_LARGE_NAME(nameOut)                               \
  OZRI_LARGE_NAME(nameIn)

#define OZRI_PLAIN_TWO_IMAGES(stem, T, function) OZRI_PLAIN_TWO_IMAGES_AS(stem##R, stem##IR, T, function, function)
#define OZRI_TWO_IMAGES(stem, T, function) OZRI_TWO_IMAGES_AS(stem##R, stem##IR, T, function, function)
#define OZRI_TWO_IMAGES_SFS(stem, T, function) \
  OZRI_TWO_IMAGES_AS(stem##RSfs, stem##IRSfs, T, function, function, scaleFactor)

// An image and a constant: value is one number for one-channel images (OZRI_IMAGE_AND_VALUE), and an array with one
// for each channel otherwise (OZRI_IMAGE_AND_VALUES).
#define OZRI_PLAIN_WITH_CONSTANT(nameOut, nameIn, T, Value, values, function, functionInPlace, ...)    \
  extern "C" Status nameOut(const T* src, int32_t srcStep, Value value, T* dst, int32_t dstStep,       \
                            RoiSize roiSize __VA_OPT__(, int32_t) __VA_ARGS__) {                       \
    return OZRI_BARE function(src, srcStep, values, dst, dstStep, roiSize __VA_OPT__(, ) __VA_ARGS__); \
  }                                                                                                    \
  extern "C" Status nameIn(Value value, T* srcDst, int32_t srcDstStep,                                 \
                           RoiSize roiSize __VA_OPT__(, int32_t) __VA_ARGS__) {                        \
    return OZRI_BARE functionInPlace(srcDst, srcDstStep, values, srcDst, srcDstStep,                   \
                                     roiSize __VA_OPT__(, ) __VA_ARGS__);                              \
  }
#define OZRI_WITH_CONSTANT(nameOut, nameIn, ...)         \
  OZRI_PLAIN_WITH_CONSTANT(nameOut, nameIn, __VA_ARGS__) \
  OZRI_LARGE_NAME(nameOut)                               \
  OZRI_LARGE_NAME(nameIn)

#define OZRI_PLAIN_IMAGE_AND_VALUE(stem, T, function) \
  OZRI_PLAIN_WITH_CONSTANT(stem##R, stem##IR, T, T, &value, function, function)
#define OZRI_PLAIN_IMAGE_AND_VALUES(stem, T, function) \
  OZRI_PLAIN_WITH_CONSTANT(stem##R, stem##IR, T, const T*, value, function, function)
#define OZRI_IMAGE_AND_VALUE(stem, T, function) OZRI_WITH_CONSTANT(stem##R, stem##IR, T, T, &value, function, function)
#define OZRI_IMAGE_AND_VALUES(stem, T, function) \
  OZRI_WITH_CONSTANT(stem##R, stem##IR, T, const T*, value, function, function)
#define OZRI_IMAGE_AND_VALUE_SFS(stem, T, function) \
  OZRI_WITH_CONSTANT(stem##RSfs, stem##IRSfs, T, T, &value, function, function, scaleFactor)
#define OZRI_IMAGE_AND_VALUES_SFS(stem, T, function) \
  OZRI_WITH_CONSTANT(stem##RSfs, stem##IRSfs, T, const T*, value, function, function, scaleFactor)

// One image alone. These have no _L name.
#define OZRI_ONE_IMAGE_AS(nameOut, nameIn, T, function, ...)                                                   \
  extern "C" Status nameOut(const T* src, int32_t srcStep, T* dst, int32_t dstStep,                            \
                            RoiSize roiSize __VA_OPT__(, int32_t) __VA_ARGS__) {                               \
    return OZRI_BARE function(src, srcStep, dst, dstStep, roiSize __VA_OPT__(, ) __VA_ARGS__);                 \
  }                                                                                                            \
  extern "C" Status nameIn(T* srcDst, int32_t srcDstStep, RoiSize roiSize __VA_OPT__(, int32_t) __VA_ARGS__) { \
    return OZRI_BARE function(srcDst, srcDstStep, srcDst, srcDstStep, roiSize __VA_OPT__(, ) __VA_ARGS__);     \
  }
#define OZRI_ONE_IMAGE(stem, T, function) OZRI_ONE_IMAGE_AS(stem##R, stem##IR, T, function)
#define OZRI_ONE_IMAGE_SFS(stem, T, function) OZRI_ONE_IMAGE_AS(stem##RSfs, stem##IRSfs, T, function, scaleFactor)

// Fixed: in some families the size of images with three and four whole channels decides before null pointers do.
template <class Layout> constexpr bool sizeComesFirst = Layout::channels > 1 && Layout::written == Layout::channels;
