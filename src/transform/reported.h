// The sizes that callers are told for records, for what their preparation needs and for work areas. They are larger
// than what is used.
#pragma once

#include "core/record.h"
#include "core/sizes.h"

namespace ozri {

// Fixed: every size here is relied on by callers, who keep blocks and add sizes up.
struct ReportedSizes {
  int64_t spec, init, work;
};

// One axis. Powers of two are given by their order, n for 2^n.
Status fftSizes(int order, FftNorm normalisation, ReportedSizes& sizes);
Status fftRealSizes(int order, FftNorm normalisation, ReportedSizes& sizes);
Status dftSizes(int32_t length, FftNorm normalisation, ReportedSizes& sizes);
Status dftRealSizes(int32_t length, FftNorm normalisation, ReportedSizes& sizes);
Status dctSizes(int32_t length, ReportedSizes& sizes);

// Room to begin at a 64-byte boundary, where there is anything at all.
constexpr int64_t withSlack(int64_t bytes) { return bytes > 0 ? bytes + 64 : bytes; }

Status report(const ReportedSizes& sizes, int32_t* spec, int32_t* init, int32_t* work);

}  // namespace ozri
