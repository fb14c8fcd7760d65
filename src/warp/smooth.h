// Smooth edges: a warp fills the pixels whose centres show the source, so that slanted edges become stairs. This blends
// the first pixel beyond an edge with its neighbour inside, by how far the edge passes from either.
#pragma once

#include "warp/rows.h"

namespace ozri {

// `edge` holds the corners of the warped source in the destination. Where `shown` is given, it tells the pixels that
// the warp filled: only those outside it change, next to one inside.
void smoothEdges(const WarpTile& tile, PixelKind kind, const Quad& edge, const Columns* shown);

}  // namespace ozri
