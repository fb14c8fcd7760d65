/* Histograms over levels of the caller's: bin i counts the values from level i up to, but not including, level i + 1.
   Ask for the sizes, let one of the Init functions fill the specification, and count as often as you like. */
#ifndef OZRI_HISTOGRAM_H
#define OZRI_HISTOGRAM_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* Made in a block of yours by an Init function. */
typedef struct OzriHistogramSpec OzriHistogramSpec;
OZRI_SHORT_NAME(HistogramSpec)

/* The sizes in bytes of the specification and of the work buffer. levelCounts has one number for each of the one, three
   or four channels: n levels make n - 1 bins, so a bin for each byte takes 257 levels from 0 to 256. `uniform` changes
   nothing. */
OZRI_API OzriStatus ozriHistogramGetBufferSize(OzriDataType dataType, OzriRoiSize roiSize, const int32_t levelCounts[],
    int32_t numChannels, int32_t uniform, int32_t* specSize, int32_t* bufferSize);

/* Levels as given; integer images have them rounded up. */
OZRI_API OzriStatus ozriHistogramInit(OzriDataType dataType, const float* const levels[], const int32_t levelCounts[],
    int32_t numChannels, OzriHistogramSpec* spec);

/* levelCounts levels from lower to upper, at even distances; those of integer images lose their fractions.
   StatusWarnSizeAdjusted tells that some bins are narrower than the distance between two integers. */
OZRI_API OzriStatus ozriHistogramUniformInit(OzriDataType dataType, const float lower[], const float upper[],
    const int32_t levelCounts[], int32_t numChannels, OzriHistogramSpec* spec);

/* The levels of every channel, as they are compared. */
OZRI_API OzriStatus ozriHistogramGetLevels(const OzriHistogramSpec* spec, float* const levels[]);

/* Counts replace what the bins held, and go on modulo 2^32: as uint32_t they are right up to 4.29e9 pixels. Images of
   three and four channels have an array of bins for each. */
OZRI_API OzriStatus ozriHistogram_16s_C1R(const int16_t* src, int32_t srcStep, OzriRoiSize roiSize, int32_t* bins,
    const OzriHistogramSpec* spec, void* buffer);
OZRI_API OzriStatus ozriHistogram_16s_C3R(const int16_t* src, int32_t srcStep, OzriRoiSize roiSize,
    int32_t* const bins[], const OzriHistogramSpec* spec, void* buffer);
OZRI_API OzriStatus ozriHistogram_16s_C4R(const int16_t* src, int32_t srcStep, OzriRoiSize roiSize,
    int32_t* const bins[], const OzriHistogramSpec* spec, void* buffer);
OZRI_API OzriStatus ozriHistogram_16u_C1R(const uint16_t* src, int32_t srcStep, OzriRoiSize roiSize, int32_t* bins,
    const OzriHistogramSpec* spec, void* buffer);
OZRI_API OzriStatus ozriHistogram_16u_C3R(const uint16_t* src, int32_t srcStep, OzriRoiSize roiSize,
    int32_t* const bins[], const OzriHistogramSpec* spec, void* buffer);
OZRI_API OzriStatus ozriHistogram_16u_C4R(const uint16_t* src, int32_t srcStep, OzriRoiSize roiSize,
    int32_t* const bins[], const OzriHistogramSpec* spec, void* buffer);
OZRI_API OzriStatus ozriHistogram_32f_C1R(const float* src, int32_t srcStep, OzriRoiSize roiSize, int32_t* bins,
    const OzriHistogramSpec* spec, void* buffer);
OZRI_API OzriStatus ozriHistogram_32f_C3R(const float* src, int32_t srcStep, OzriRoiSize roiSize,
    int32_t* const bins[], const OzriHistogramSpec* spec, void* buffer);
OZRI_API OzriStatus ozriHistogram_32f_C4R(const float* src, int32_t srcStep, OzriRoiSize roiSize,
    int32_t* const bins[], const OzriHistogramSpec* spec, void* buffer);
OZRI_API OzriStatus ozriHistogram_8u_C1R(const uint8_t* src, int32_t srcStep, OzriRoiSize roiSize, int32_t* bins,
    const OzriHistogramSpec* spec, void* buffer);
OZRI_API OzriStatus ozriHistogram_8u_C3R(const uint8_t* src, int32_t srcStep, OzriRoiSize roiSize,
    int32_t* const bins[], const OzriHistogramSpec* spec, void* buffer);
OZRI_API OzriStatus ozriHistogram_8u_C4R(const uint8_t* src, int32_t srcStep, OzriRoiSize roiSize,
    int32_t* const bins[], const OzriHistogramSpec* spec, void* buffer);

#ifdef __cplusplus
}
#endif

#endif
