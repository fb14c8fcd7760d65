// What an initialisation prepares for every warp from one source size to one destination size: the way back from the
// destination to the source, and which pixels of each row show the source.
//
// The record lies at the pointer that the caller passes, aligned or not, with its tables behind it: calls copy it out,
// and read the tables through Columns.
#pragma once

#include <cstdint>

#include "border/borderword.h"
#include "core/checks.h"
#include "core/image.h"
#include "core/simd.h"
#include "core/tonearest.h"
#include "ozri/types.h"
#include "warp/spans.h"

namespace ozri {

// Columns for each of some rows of the destination.
struct RowTable {
  int32_t offset = 0;  // from the start of the record; 0 where there is none
  Span rows;
};

// For maps that keep the axes: where the taps of destination positions lie along one of them, and what they weigh, as
// resizing has them.
struct WarpAxis {
  Span covered;  // the positions in the tables
  int32_t index = 0, weights = 0;
};

enum class WarpKind : int32_t { Affine, Perspective };

struct WarpSpec {
  // Fixed: which functions take the record: the plain ones, or those whose names end in _L. Perspective warps take any.
  enum Identifier : uint32_t {
    None = 0,
    Plain = 0x4B617394,
    Large = 0x4B617395,
    PerspectiveQuad = 0x4B617396,
    LargePerspectiveQuad = 0x4B617397
  };

  Identifier identifier = None;
  WarpKind kind = WarpKind::Affine;
  DataType dataType = DataType8u;
  int32_t channels = 0;
  Interpolation interpolation = InterpolationNearest;
  BorderType border = BorderReplicate;
  RoiSize srcSize = {}, dstSize = {};
  Rect srcRoi = {};
  Matrix back;  // from the destination to the source
  double borderValue[4] = {};
  double cubicB = 0, cubicC = 0;

  Status initStatus = StatusOk;  // where it warns, so does every call, and does nothing else

  // The pixels around whose source position all taps lie in the source, and those for which some may. What lies outside
  // the outer table, where there is one, is never touched by the source.
  RowTable inner, outer;

  // A shift by whole pixels copies, and has no tables.
  int32_t shifts = 0;
  Point shift = {};  // of a source pixel on its way to the destination

  int32_t separable = 0;
  WarpAxis axisX, axisY;

  int32_t smoothEdge = 0;
  Quad edge = {};  // the source's corners in the destination

  int32_t keepsOutside = 0;  // a constant border that leaves the pixels that the source doesn't reach
  int32_t unused = 0;
};
static_assert(sizeof(WarpSpec) == 328, "Fixed: reported sizes count it, in every build.");

// The borders of all warps. Sides may be in memory.
inline Status warpBorder(BorderType border) {
  const int base = baseOf(border);
  const bool known = base == BorderReplicate || base == BorderConstant || base == BorderTransparent;
  return require((border & ~0xFF) == 0 && (border == BorderInMemory || known), StatusBorderError);
}

// A table of a record, read row by row.
class Columns {
 public:
  Columns(const void* record, const RowTable& table)
      : rows(table.rows), first(static_cast<const char*>(record) + table.offset) {}

  Span operator[](int row) const {
    if (row < rows.first || row > rows.last) return {};
    return loadOne<Span>(first + static_cast<ptrdiff_t>(row - rows.first) * sizeof(Span));
  }
  Span rows;

 private:
  const char* first;
};

// Places tables behind the head of a record, or only counts them: size queries run through the same steps as
// initialisations, without a record.
class WarpTables {
 public:
  explicit WarpTables(void* record = nullptr) : record(static_cast<char*>(record)) {}

  // The destination's pixels inside a quadrilateral.
  RowTable cover(const Quad& quad, RoiSize dst) {
    const Span rows = rowsWithin(quad, dst, place());
    return add(rows);
  }
  // The same for a polygon that is cut already.
  RowTable cover(const Polygon& polygon, bool clockwise) { return add(rowsOf(polygon, clockwise, place())); }
  RowTable none() { return add({}); }

  void* place() const { return record ? record + end : nullptr; }
  int64_t used() const { return end; }
  // Fixed: what queries report for the tables and the head.
  int64_t reported() const { return size; }

 private:
  RowTable add(Span rows) {
    const RowTable table{static_cast<int32_t>(end), rows};
    const int64_t bytes = sizeof(Span) * (rows.empty() ? 0 : rows.count());
    end += bytes;
    size += std::max<int64_t>(bytes, sizeof(Span)) + 16;
    return table;
  }

  char* record;
  int64_t end = sizeof(WarpSpec), size = sizeof(WarpSpec);
};

}  // namespace ozri
