// The rows under a window that moves down an image.
#pragma once

#include <array>
#include <limits>

#include "border/surroundings.h"
#include "core/workspace.h"

namespace ozri {

// Whether rows have their sides when a kernel gets them.
enum Sides { Missing, Complete };

// Rows in slots that are used in turn, the first on the stack and the others in the buffer. Or the rows of an image.
class RowSlots {
 public:
  RowSlots(const char* first, ptrdiff_t step) : first(const_cast<char*>(first)), step(step) {}

  // Row k enters first. Kernels read on behind the rows of narrow images: there lies the next one, or zeros, since
  // floats that happened to lie there could trap.
  RowSlots(Room& room, ptrdiff_t k, ptrdiff_t slots, size_t element, int64_t rowBytes, int64_t behind);

  char* row(ptrdiff_t k) const {
    ptrdiff_t slot = k - zero;
    if (slot >= slots) slot -= slots;
    return (slot < inFirst ? first : others) + slot * step;
  }
  // The n rows from k on, in less time than one by one.
  template <class T> void find(ptrdiff_t k, int n, const T** to) const {
    const RowSlots all = *this;  // which no store can change
    ptrdiff_t slot = k - all.zero;
    if (slot >= all.slots) slot -= all.slots;
    for (int i = 0; i < n; ++i) {
      to[i] = reinterpret_cast<const T*>((slot < all.inFirst ? all.first : all.others) + slot * all.step);
      if (++slot == all.slots) slot = 0;
    }
  }
  // Row k takes the place of the oldest.
  char* enter(ptrdiff_t k) {
    if (k - zero >= 2 * slots) zero += slots;
    return row(k);
  }

  bool fits = true;

 private:
  ptrdiff_t slots = std::numeric_limits<ptrdiff_t>::max(), inFirst = slots, zero = 0;
  char *first, *others = nullptr;
  ptrdiff_t step;
};

// Where rows come from, and what they hold.
struct RowSource {
  Image<const char> image;
  const void* outside;  // the pixel beyond constant borders, as rows hold it
  int channels;
  int imageElement, element;                              // sizes
  void (*convert)(const void* from, void* to, size_t n);  // null where rows hold what the image has
  Sides sides;
};

// The rows under a window as bytes, which is all that the loops know.
class WindowBytes {
 public:
  // The image's own rows, where they hold all that kernels read.
  static bool areInImage(const Extent& extent, const RowSource& source) {
    return !source.convert && extent.size.width >= extent.least && (source.sides == Missing || extent.holdsSides());
  }
  static WindowBytes inImage(const Extent& extent, const RowSource& source, int x, Room& room);

  // Copies, of which `staying` can be looked at. They are made early, so that results may take the place of the image.
  static WindowBytes copied(const Extent& extent, const RowSource& source, int x, ptrdiff_t staying, Room& room);

  // Whether there was room for everything.
  bool fits() const { return slots.fits && hasConstant; }

  // On to the next rows of results.
  void moveTo(ptrdiff_t row, int rows) {
    y = row;
    for (const ptrdiff_t last = std::min(behind, y + extent.reach.bottom + rows); next < last;) enter(*this);
  }

  [[gnu::always_inline]] const char* row(int i) const {
    const ptrdiff_t k = y - extent.reach.top + i;
    return extent.rows.holds(k) ? slots.row(k) : outsideRow(k);
  }
  template <class T> void find(int n, const T** to) const {
    const ptrdiff_t k = y - extent.reach.top;
    if (extent.rows.holds(k) && extent.rows.holds(k + n - 1)) return slots.find(k, n, to);
    for (int i = 0; i < n; ++i) to[i] = reinterpret_cast<const T*>(row(i));
  }
  void fillSides(void* row, const void* outside, size_t element) const {
    moves[source.channels * element].fillSides(*this, static_cast<char*>(row), static_cast<const char*>(outside));
  }

  ptrdiff_t y = 0;  // away from x, begin and end, which are read in one load: that would wait for a store to this
  const Extent extent;
  const ptrdiff_t x;
  size_t begin, end;  // in elements

 private:
  WindowBytes(const Extent& extent, const RowSource& source, int x, Room& room);
  // What moves pixels, for each number of bytes that they have.
  template <int bytes> struct Moves;
  struct MovesOfPixel {
    void (*repeat)(const char* pixel, char* row, ptrdiff_t from, ptrdiff_t to);
    void (*fillSides)(const WindowBytes& window, char* row, const char* outside);
    void (*enter)(WindowBytes& window);
  };
  using MovesOfPixels = std::array<MovesOfPixel, 33>;
  static const MovesOfPixels moves;
  template <int... bytes> static constexpr MovesOfPixels movesOf();

  const char* outsideRow(ptrdiff_t k) const;

  const RowSource source;
  void (*const enter)(WindowBytes& window);
  ptrdiff_t first, last, whole;    // pixels of a row: those in memory, and with their sides
  ptrdiff_t next = 0, behind = 0;  // the row to enter next, and the one behind the last
  const char* from = nullptr;      // where the part of it begins that lies in memory
  RowSlots slots;
  char* constantRow = nullptr;
  bool hasConstant = true;  // where it is needed
};

// The rows under a window as kernels see them.
template <class T> class WindowRows {
 public:
  explicit WindowRows(const WindowBytes& bytes)
      : x(bytes.x), begin(bytes.begin), end(bytes.end), width(bytes.extent.size.width), y(bytes.y), bytes(bytes) {}

  // Row i under the windows, from the first column of the first one.
  [[gnu::always_inline]] const T* operator[](int i) const { return reinterpret_cast<const T*>(bytes.row(i)); }

  // The first n rows.
  void find(int n, const T** to) const { bytes.find(n, to); }

  // Adds its sides to a row that is there from begin to end. For constant borders, `outside` is the pixel beyond.
  template <class V> void fillSides(V* row, const V* outside) const { bytes.fillSides(row, outside, sizeof(V)); }

  const ptrdiff_t x;        // the place of the first result is x, y
  const size_t begin, end;  // the part of a row that is there before its sides are filled
  const int width;          // how many pixels count
  const ptrdiff_t y;

 private:
  const WindowBytes& bytes;
};

}  // namespace ozri
