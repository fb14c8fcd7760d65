// What affine warps prepare: the way back from the destination, and which pixels of it show the source.
#include <cmath>

#include "core/record.h"
#include "ozri/warp.h"
#include "ozri/warpaffine.h"
#include "warp/request.h"
#include "warp/separable.h"

namespace ozri {
namespace {

// Turns an affine map and the caller's image sizes into a record for later warps, or into the byte
// counts that such a record needs. The exported functions bundle their arguments into an
// AffineWarp and hand it to initialise() or sizes(), both under rounding to nearest. There
// readMap() has to come first, as it fills the matrices and the shift flag that all later steps
// read. Maps that shift by whole pixels can do without tables; for others, boxes of the source are
// chosen, carried to the destination and covered row by row. The query walks the same path as the
// initialisation, but only adds up sizes.
struct AffineWarp : WarpRequest {
  Matrix forward = {}, back = {};  // one of them as the caller gave it
  bool shifts = false;             // by whole pixels
};

// ---- Arguments

bool isWhole(double v) { return std::floor(v) == v; }

Status readMap(const double* coefficients, WarpDirection direction, AffineWarp& warp) {
  const Matrix given = Matrix::affine(coefficients);
  Matrix inverse;
  // The order matters: inversion is tried only on finite maps that don't flatten, and its result
  // is looked at only if it succeeded. A finite map can still have an inverse that overflows,
  // hence the second isFinite. On failure `warp` stays as it was.
  if (!isFinite(&given.c00, 6) || flattens(given) || !invertAffine(given, inverse) || !isFinite(&inverse.c00, 6))
    return StatusBadCoefficients;
  const bool forward = direction == WarpDirectionForward;
  warp.forward = forward ? given : inverse;
  warp.back = forward ? inverse : given;
  // Testing the given matrix is enough for both directions, because the inverse of a whole shift
  // is a whole shift too. With c02 = 3 and c12 = -2 this holds, with c02 = 2.5 it doesn't; the
  // identity counts as a shift by nothing.
  warp.shifts =
      given.c00 == 1 && given.c01 == 0 && given.c10 == 0 && given.c11 == 1 && isWhole(given.c02) && isWhole(given.c12);
  return StatusOk;
}

// ---- Regions of the source

// A cubic filter takes one pixel before its cell and two behind it.
Box inwards(Box box, BorderType inMemory) {
  // Each negated flag is 1 where the side isn't in memory, so that side moves by one pixel. The
  // box (0, 0, 9, 9) with only the left side in memory becomes (0, 1, 8, 8).
  return {box.x0 + !(inMemory & BorderInMemoryLeft), box.y0 + !(inMemory & BorderInMemoryTop),
          box.x1 - !(inMemory & BorderInMemoryRight), box.y1 - !(inMemory & BorderInMemoryBottom)};
}

Regions regions(const AffineWarp& warp) {
  const Box whole = wholeBox(warp.src);
  const int base = baseOf(warp.border);
  const bool constant = base == BorderConstant, transparent = base == BorderTransparent;
  if (!warp.cubic()) return {whole, constant, widened(whole, warp.method == InterpolationLinear ? 1 : 0.5)};
  if (allInMemory(warp.border)) return {whole, transparent, whole};
  // Side flags count only for transparent borders here; for the others all four sides move
  // inwards. Where the border is neither constant nor transparent, the outer box is filled in but
  // hasOuter is false, so coverRows() passes over it.
  return {inwards(whole, transparent ? warp.border : BorderType()), constant || transparent,
          constant ? widened(whole, 2) : whole};
}

// Fixed: what the size query counts where that is more, or the same in another way.
Regions countedRegions(const AffineWarp& warp) {
  const Box whole = wholeBox(warp.src);
  Regions counted = regions(warp);
  const bool sides = warp.border & 0xF0;
  if (warp.cubic() && sides && baseOf(warp.border) == BorderTransparent) counted.outer = widened(whole, 2);
  // This changes something only if regions() found all sides in memory; otherwise it has already
  // given the same boxes for a constant border.
  if (warp.cubic() && sides && baseOf(warp.border) == BorderConstant)
    counted = {inwards(whole, BorderType()), true, widened(whole, 2)};
  return counted;
}

Status coverRows(const AffineWarp& warp, const Regions& region, WarpTables& tables, RowTable& inner, RowTable& outer) {
  const auto cover = [&](Box box, bool mayBeFlat, RowTable& table) {
    const Quad quad = mapAffine(warp.forward, box);
    // A box that inwards() has shrunk may have no area left, which says nothing against the map.
    // Any other box has to stay convex, or the coefficients are refused.
    if (!mayBeFlat && shapeOf(quad) != Shape::Convex) return StatusBadCoefficients;
    table = tables.cover(quad, warp.dst);
    return StatusOk;
  };
  // Sides from 0 to 2, moved inwards at both ends, run from 1 to 1: no position has its whole
  // cubic filter inside, so the inner table is empty and the outer region may still show pixels.
  const bool narrow = region.inner.x0 >= region.inner.x1 || region.inner.y0 >= region.inner.y1;
  if (warp.cubic() && narrow)
    inner = tables.none();
  else if (Status s = cover(region.inner, warp.cubic() && !allInMemory(warp.border), inner))
    return s;
  return region.hasOuter ? cover(region.outer, false, outer) : StatusOk;
}

// ---- Whole pixels

Point wholeShift(const Matrix& forward) {
  // Farther than any image reaches, shifts are all the same.
  const auto limited = [](double v) { return static_cast<int32_t>(std::fmin(std::fmax(v, -0x1p30), 0x1p30)); };
  // The limits apply before the cast, since converting a double beyond the range of int32_t is
  // undefined.
  return {limited(forward.c02), limited(forward.c12)};
}

// Other borders have something to write where the source isn't, or are left to the call.
Status shiftStatus(const AffineWarp& warp) {
  const auto [x, y] = wholeShift(warp.forward);
  // The source lands on columns x to x + src.width - 1. With a width of 10, a shift of -10 misses
  // the destination, while -9 leaves one column in it.
  const bool misses =
      x >= warp.dst.width || y >= warp.dst.height || x + warp.src.width <= 0 || y + warp.src.height <= 0;
  return misses && warp.border == BorderTransparent ? StatusWarnTileOutsideSource : StatusOk;
}

// ---- The record

Status initialise(AffineWarp warp, const double* coefficients, WarpDirection direction, const WarpOptions& options,
                  WarpSpec::Identifier identifier, void* block) {
  if (Status s = firstError({warpBorder(warp.border), pointers(block, coefficients), sides(warp.src), sides(warp.dst),
                             knownType(warp.type), knownDirection(direction)}))
    return s;
  // All elements of a braced list are evaluated before firstError() runs. readMap() reads through
  // `coefficients`, so it can't join the list above, which checks that pointer.
  if (Status s = firstError({readMap(coefficients, direction, warp), options.check(warp.border), sidesFrom2(warp.src),
                             notTooLarge(warp.src), notTooLarge(warp.dst)}))
    return s;

  WarpSpec spec = specOf(warp, options);
  std::memset(block, 0, sizeof spec);  // what fails from here on leaves a record that no warp takes
  WarpTables tables(block);
  // With B = 0 a cubic filter at whole positions gives the pixel itself, so copying will do. With
  // B = 1 it weighs the centre 4/6 and the neighbours 1/6 along each axis, so even a whole shift
  // needs the filter and its tables.
  if (warp.shifts && options.cubicB == 0) {
    spec.shifts = 1;
    spec.shift = wholeShift(warp.forward);
    spec.initStatus = shiftStatus(warp);
  } else {
    if (Status s = coverRows(warp, regions(warp), tables, spec.inner, spec.outer)) return s;
    const bool open = baseOf(warp.border) != BorderConstant && baseOf(warp.border) != BorderReplicate;
    if (open && spec.inner.rows.empty() && spec.outer.rows.empty()) spec.initStatus = StatusWarnTileOutsideSource;
  }
  spec.identifier = identifier;
  spec.back = warp.back;
  spec.edge = mapAffine(warp.forward, wholeBox(warp.src));
  // This follows coverRows() because tables.used() tells where the row tables end in the block.
  if (!spec.shifts && isSeparable(warp.type, warp.forward, warp.method))
    writeSeparable(spec, warp.forward, static_cast<char*>(block), tables.used());
  // The record is stored last, once nothing can fail any more. A warning in initStatus still comes
  // with a complete record, unlike the errors returned above.
  storeOne<WarpSpec>(spec, block);
  return spec.initStatus;
}

Status sizes(AffineWarp warp, const double* coefficients, WarpDirection direction, int32_t* specSize,
             int32_t* initBufSize) {
  if (Status s = firstError({pointers(specSize, initBufSize), warpBorder(warp.border), pointers(coefficients),
                             sides(warp.src), sides(warp.dst), notTooLarge(warp.src), notTooLarge(warp.dst),
                             knownType(warp.type), knownMethod(warp.method), knownDirection(direction)}))
    return s;
  if (Status s = firstError({readMap(coefficients, direction, warp), sidesFrom2(warp.src)})) return s;

  BlockSize spec, buffer;
  // Kept only for shifts that aren't cubic; the other branch sets the status anew.
  Status status = shiftStatus(warp);
  if (warp.shifts) spec.add(64);
  // The query isn't told the cubic B, so a cubic shift is counted with tables as well, in case the
  // initialisation can't treat it as a copy.
  if (warp.shifts && !warp.cubic()) {
    spec.add(sizeof(WarpSpec));
    buffer.add(64);
  } else {
    WarpTables tables;
    RowTable inner, outer;
    if (Status s = coverRows(warp, countedRegions(warp), tables, inner, outer)) return s;
    // Under extreme maps rounding may leave less to count than the initialisation finds.
    WarpTables placed;
    RowTable ignored[2];
    coverRows(warp, regions(warp), placed, ignored[0], ignored[1]);
    // The larger count wins, so that the block also holds what initialise() places for the regions
    // it really uses.
    spec.add(std::max(tables.reported(), placed.used()));
    // Fixed: unlike the initialisation, the query warns for replicated and constant borders with a side in memory.
    const bool open = warp.border != BorderReplicate && warp.border != BorderConstant;
    status = open && inner.rows.empty() && outer.rows.empty() ? StatusWarnTileOutsideSource : StatusOk;

    SeparableSizes separable;
    if (isSeparable(warp.type, warp.forward, warp.method))
      separable = separableSizes(warp.src, warp.dst, warp.forward, warp.method, warp.border);
    spec.add(separable.tables);
    buffer.add(separable.buffer);
  }
  int32_t unused;
  // Both totals are tried on a dummy first, so that the caller's two results are written together
  // or not at all.
  if (Status s = firstError({spec.report(&unused), buffer.report(&unused)})) return s;
  spec.report(specSize);
  buffer.report(initBufSize);
  return status;
}

}  // namespace
}  // namespace ozri

using namespace ozri;

// Each comes under two names, whose records serve the functions under names of the same kind.
#define OZRI_AFFINE_INIT(name, identifier, method)                                                  \
  extern "C" Status name(RoiSize srcSize, RoiSize dstSize, DataType dataType, const double* coeffs, \
                         WarpDirection direction, int32_t numChannels, BorderType borderType,       \
                         const double* borderValue, int32_t smoothEdge, void* spec) {               \
    return roundingToNearest([&] {                                                                  \
      return initialise({srcSize, dstSize, dataType, method, borderType}, coeffs, direction,        \
                        {numChannels, borderValue, smoothEdge}, identifier, spec);                  \
    });                                                                                             \
  }
// The two names of each method differ only in the identifier that goes into the record.
OZRI_AFFINE_INIT(ozriWarpAffineNearestInit, WarpSpec::Plain, InterpolationNearest)
OZRI_AFFINE_INIT(ozriWarpAffineNearestInit_L, WarpSpec::Large, InterpolationNearest)
OZRI_AFFINE_INIT(ozriWarpAffineLinearInit, WarpSpec::Plain, InterpolationLinear)
OZRI_AFFINE_INIT(ozriWarpAffineLinearInit_L, WarpSpec::Large, InterpolationLinear)

#define OZRI_AFFINE_CUBIC_INIT(name, identifier)                                                            \
  extern "C" Status name(RoiSize srcSize, RoiSize dstSize, DataType dataType, const double* coeffs,         \
                         WarpDirection direction, int32_t numChannels, double valueB, double valueC,        \
                         BorderType borderType, const double* borderValue, int32_t smoothEdge, void* spec,  \
                         void* initBuf) {                                                                   \
    return roundingToNearest([&] {                                                                          \
      return initialise({srcSize, dstSize, dataType, InterpolationCubicBC, borderType}, coeffs, direction,  \
                        {numChannels, borderValue, smoothEdge, valueB, valueC, initBuf}, identifier, spec); \
    });                                                                                                     \
  }
OZRI_AFFINE_CUBIC_INIT(ozriWarpAffineCubicInit, WarpSpec::Plain)
OZRI_AFFINE_CUBIC_INIT(ozriWarpAffineCubicInit_L, WarpSpec::Large)

extern "C" Status ozriWarpAffineGetSize(RoiSize srcSize, RoiSize dstSize, DataType dataType, const double* coeffs,
                                        Interpolation interpolation, WarpDirection direction, BorderType borderType,
                                        int32_t* specSize, int32_t* initBufSize) {
  // The same rounding as in the initialisation, so that the rows counted here agree with the rows
  // placed there, whatever mode the caller has set.
  return roundingToNearest([&] {
    return sizes({srcSize, dstSize, dataType, interpolation, borderType}, coeffs, direction, specSize, initBufSize);
  });
}
// The unnamed argument has no influence: the sizes are those of ozriWarpAffineGetSize.
extern "C" Status ozriWarpAffineGetSize_L(RoiSize srcSize, RoiSize dstSize, DataType dataType, const double* coeffs,
                                          Interpolation interpolation, WarpDirection direction, BorderType borderType,
                                          int32_t, int32_t* specSize, int32_t* initBufSize) {
  return roundingToNearest([&] {
    return sizes({srcSize, dstSize, dataType, interpolation, borderType}, coeffs, direction, specSize, initBufSize);
  });
}
