// Positions that don't depend on the rounding mode of the calling thread. Size queries, initialisations and calls have
// to agree on them, though each may come in a mode of its own.
#pragma once

#include "core/fpstate.h"

namespace ozri {

// What find() returns while numbers round to the nearest. It runs in a function that isn't inlined: the compiler may
// move arithmetic out of a scope, but not calls.
template <class Find> [[gnu::noinline]] auto apart(const Find& find) { return find(); }
template <class Find> auto roundingToNearest(const Find& find) {
  const NearestScope scope;
  return apart(find);
}

}  // namespace ozri
