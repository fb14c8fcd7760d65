/* Images restored that a known blur has spoilt. The kernel is a square of kernelSize x kernelSize floats, or of pixels
   with three of them: each channel has a kernel of its own. Elements follow one another without gaps.

   Both undo a convolution: for a blur by ozriFilterBorder, turn its kernel by half a turn.

   A state is prepared once and used for any number of images, one at a time, as the work happens in it. Only numbers
   above the threshold count: others become 0, or are left out. That of DeconvFFT goes for the kernel's taps and its
   spectrum too: begin near 1e-6. That of DeconvLR goes for pixels, in their values.

   Beyond the image, its edges fade to 0 within the width of the kernel. That spoils the rim of photographs: first add a
   border by ozriCopyReplicateBorder, twice as wide as the kernel, and cut the result out.

   A kernel of an even size has no middle: DeconvFFT restores images blurred around element kernelSize / 2, and DeconvLR
   those blurred around (kernelSize - 1) / 2, rounded down. */
#ifndef OZRI_DECONVOLUTION_H
#define OZRI_DECONVOLUTION_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

/* In one step, by Fourier transforms of 2^fftOrder x 2^fftOrder numbers, which have to be as many as the image and the
   kernel less one are wide and high together. Noise grows where the kernel's spectrum is small. Where that vanishes,
   as a box's or a binomial's does, it drowns the image: take the iteration instead. */
OZRI_API OzriStatus ozriDeconvFFTGetSize_32f(int32_t numChannels, int32_t kernelSize, int32_t fftOrder, int32_t* size);
OZRI_API OzriStatus ozriDeconvFFTInit_32f_C1R(void* state, const float* kernel, int32_t kernelSize, int32_t fftOrder,
    float threshold);
OZRI_API OzriStatus ozriDeconvFFTInit_32f_C3R(void* state, const float* kernel, int32_t kernelSize, int32_t fftOrder,
    float threshold);
OZRI_API OzriStatus ozriDeconvFFT_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, void* state);
OZRI_API OzriStatus ozriDeconvFFT_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, void* state);

/* By Lucy and Richardson's iteration, which keeps images positive. The largest image is kernelSize - 1 less wide and
   high than maxRoi. */
OZRI_API OzriStatus ozriDeconvLRGetSize_32f(int32_t numChannels, int32_t kernelSize, OzriRoiSize maxRoi, int32_t* size);
OZRI_API OzriStatus ozriDeconvLRInit_32f_C1R(void* state, const float* kernel, int32_t kernelSize, OzriRoiSize maxRoi,
    float threshold);
OZRI_API OzriStatus ozriDeconvLRInit_32f_C3R(void* state, const float* kernel, int32_t kernelSize, OzriRoiSize maxRoi,
    float threshold);
OZRI_API OzriStatus ozriDeconvLR_32f_C1R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, int32_t iterations, void* state);
OZRI_API OzriStatus ozriDeconvLR_32f_C3R(const float* src, int32_t srcStep, float* dst, int32_t dstStep,
    OzriRoiSize roiSize, int32_t iterations, void* state);

#ifdef __cplusplus
}
#endif

#endif
