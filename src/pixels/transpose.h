// Images whose rows become columns. Only the size of a pixel counts, here 1, 2 or 4 bytes.
#pragma once

#include "core/image.h"

namespace ozri {

// dst is as wide as src is high, and the other way round; size is that of src. They may not overlap.
template <int pixel> void transposeImage(Image<const uint8_t> src, Image<uint8_t> dst, RoiSize size);

}  // namespace ozri
