// How a transform of one length is done, worked out once and kept in a record: which radices, and the roots of 1 that
// each of them needs. What is left of a length without its small factors is transformed innermost, as a convolution
// with a chirp, whose own length is a power of two or close to one.
#pragma once

#include <cstdint>

#include "core/record.h"
#include "transform/lanes.h"

namespace ozri {

constexpr int mostFactors = 19;  // 3^20 is longer than any line

struct Plan {
  int32_t length;
  int32_t table;                 // where the roots of all radices lie, in bytes from the record
  int32_t chirp;                 // where the Chirp for the innermost factor lies, or 0 where that is a radix too
  uint8_t count;                 // of factors
  uint8_t radices[mostFactors];  // from the innermost, which reads the line, to the outermost, which writes the result

  // The plan for the transforms that the outermost step merges. They share its tables.
  Plan inner() const {
    Plan plan = *this;
    plan.length /= plan.radices[--plan.count];
    return plan;
  }
};

struct Chirp {
  int32_t length;
  int32_t factors;   // a Root for each number of the line
  int32_t spectrum;  // a Root for each number of the convolution, in the order in which Walk::scramble leaves them
  Plan convolution;
};

// Fills in a plan that is part of a record, and adds its tables.
void preparePlan(void* record, RecordTables& tables, int32_t length, Plan& plan);

// The part of a record for real lines of one length: transform/reallines.h.
struct RealPlan {
  int32_t length;
  int32_t roots;  // of lines transformed in halves: where those for taking their spectra apart lie, else 0
  Plan plan;

  const Root* rootsIn(const void* record) const { return roots ? inRecord<Root>(record, roots) : nullptr; }
};
void prepareReal(void* record, RecordTables& tables, int32_t length, RealPlan& real);

// How long the convolution is that transforms a line of this length.
int32_t convolutionLength(int32_t length);

// A plan, ready for use.
class Steps {
 public:
  Steps(const void* record, const Plan& plan);

  // How many numbers of work area each line needs.
  int64_t workLength() const {
    const int64_t convolution = chirp ? chirp->convolution.length : 0;
    return chirp && count == 1 ? convolution : length + convolution;
  }

  // For each place in the transforms that a step combines: one root for every transform but the first.
  const Root* roots(int step) const { return table + at[step].roots; }
  // The roots of 1 for a radix without a butterfly of its own.
  const Root* circle(int step) const { return table + at[step].circle; }

  // A table of all roots is as long as the line. The outermost radices of very long lines have none: their roots are
  // multiplied when they are needed.
  void multiplyRoots(int step, int first, int places, Root* roots) const;

  const void* record;
  const Chirp* chirp;
  const Root* table;
  int length, count;
  struct Step {
    int radix, inner;  // how many transforms it combines, and how long they are
    int64_t roots, circle;
    bool multiplied;
  } at[mostFactors];
  int64_t tableLength = 0;
  bool hasLargeRadices = false;  // without butterflies of their own
};

}  // namespace ozri
