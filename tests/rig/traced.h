// Runs a check that serves many functions. Where it fails, the trace says for which one.
#pragma once

#include <gtest/gtest.h>

#define TRACED(...)             \
  do {                          \
    SCOPED_TRACE(#__VA_ARGS__); \
    __VA_ARGS__;                \
  } while (false)
