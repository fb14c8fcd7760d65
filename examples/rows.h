// The rows of the sheet, each a function that makes small pictures of one, and what they share.
#pragma once

#include "examples/picture.h"

constexpr RoiSize tile{200, 150};

// Every call's status is looked at: a wrong call in an example should be loud.
void must(Status status, const char* call);
#define MUST(call) must(call, #call)

// The arguments of a picture.
#define OF(picture) (picture).data(), (picture).step()

void drawFilters(Sheet& sheet, Picture original);
void drawEdges(Sheet& sheet, Picture original);
void drawWarps(Sheet& sheet, Picture original);
void drawTransforms(Sheet& sheet, Picture original);
