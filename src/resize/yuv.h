// What images in YUV share, whichever of their pixels have their chroma in common: checks, warnings, and queries about
// the source. All sizes and offsets count luma.
#pragma once

#include "resize/call.h"

namespace ozri {

struct YuvLayout {
  ResizeSpec::Identifier identifier;
  RoiSize cell;  // the pixels that share one U and one V

  // Whether there is a cell at least.
  Status holdsCell(RoiSize size) const {
    return require(size.width >= cell.width && size.height >= cell.height, StatusSizeError);
  }
  Status bothSizes(RoiSize src, RoiSize dst) const {
    return firstError({notEmpty(src, dst), holdsCell(src), holdsCell(dst)});
  }
  Status wrote(const ResizeSpec& spec) const { return require(spec.identifier == identifier, StatusSpecMismatch); }
  Status beginsCell(const ResizeSpec& spec, Point at) const {
    return firstError(
        {offsetInside(spec, at), require(at.x % cell.width == 0 && at.y % cell.height == 0, StatusEvenSizeError)});
  }

  // Warns of what is left out: parts of cells, and what lies beyond the destination.
  Status cut(RoiSize size) const {
    return require(size.width % cell.width == 0 && size.height % cell.height == 0, StatusWarnSizeAdjusted);
  }
  Status cut(RoiSize src, RoiSize dst) const { return firstError({cut(src), cut(dst)}); }
  Status cut(const ResizeSpec& spec, RoiSize tile) const { return firstError({cut(tile), sizeAdjusted(spec, tile)}); }

  // Where the source begins for a tile. The last pixel of an odd width has no whole cell, and takes its chroma from the
  // one before.
  Point source(const ResizeSpec& spec, Point at) const {
    Point from = spec.origin(at);
    if (spec.method == InterpolationNearest) from.x = std::min(from.x, spec.axisX.srcSize - cell.width);
    return {from.x & -cell.width, from.y & -cell.height};
  }

  // Edges repeat on all sides, or none. Fixed: of a negative number the last byte counts.
  static bool inMemory(BorderType border) { return (border & 0xFF) == BorderInMemory; }
  static Status border(BorderType border) {
    const bool repeats = (border & 0xFF) == BorderReplicate;
    return require(border <= 0xFF && (repeats || inMemory(border)), StatusBorderError);
  }

  // The checks of a resize; `images` is that of its pointers.
  Status check(Status images, const void* block, Interpolation method, Point at, RoiSize tile) const {
    if (Status s = firstError({notEmpty(tile), holdsCell(tile), images})) return s;
    const ResizeSpec& spec = ResizeSpec::in(block);
    return firstError({wrote(spec), require(spec.method == method, StatusSpecMismatch), beginsCell(spec, at)});
  }

  Status getSrcOffset(const void* block, Point dstOffset, Point* srcOffset) const {
    if (Status s = pointers(block, srcOffset)) return s;
    const ResizeSpec& spec = ResizeSpec::in(block);
    if (Status s = firstError({wrote(spec), beginsCell(spec, dstOffset)})) return s;
    *srcOffset = source(spec, dstOffset);
    return StatusOk;
  }

  Status getSrcRoi(const void* block, Point dstOffset, RoiSize dstSize, Point* srcOffset, RoiSize* srcSize) const {
    if (Status s = pointers(block, srcOffset, srcSize)) return s;
    const ResizeSpec& spec = ResizeSpec::in(block);
    if (Status s =
            firstError({wrote(spec), offsetInside(spec, dstOffset), holdsCell(dstSize), beginsCell(spec, dstOffset)}))
      return s;
    const Point from = source(spec, dstOffset);
    const auto length = [&](const ResizeAxis& axis, int32_t at, int32_t length, int32_t from, int32_t cell) {
      const int32_t last = spec.lastCentre(axis, axis.positions(at, length).end - 1);
      return std::max(((last + cell) & -cell) - from, cell);
    };
    *srcOffset = from;
    *srcSize = {length(spec.axisX, dstOffset.x, dstSize.width, from.x, cell.width),
                length(spec.axisY, dstOffset.y, dstSize.height, from.y, cell.height)};
    return cut(spec, dstSize);
  }
};

}  // namespace ozri
