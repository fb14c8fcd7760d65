// Names for exported functions that share one body.
#pragma once

// A macro's argument that holds commas comes in brackets; this takes them off.
#define OZRI_BARE(...) __VA_ARGS__

// `name` is another name of the function `target`, which stands above it in the same file. The public header
// declares both.
#define OZRI_ALIAS(name, target) extern "C" decltype(target) name __attribute__((alias(#target)));

// Many families come under two names that do the same: the plain one, and _L.
#define OZRI_LARGE_NAME(name) OZRI_ALIAS(name##_L, name)
