#include "ozri/version.h"

#define TEXT_OF(x) #x
#define TEXT(x) TEXT_OF(x)
#define OZRI_BUILD 1

namespace {

// __DATE__ pads the day with a blank, "Jan  2 2027"; the record holds one blank between its words.
constexpr char date[] = __DATE__;
constexpr char shortDate[] = {date[0], date[1], date[2], ' ', date[5], date[6], date[7], date[8], date[9], date[10], 0};

constexpr LibraryVersion libraryVersion = {
    OZRI_VERSION_MAJOR,
    OZRI_VERSION_MINOR,
    OZRI_VERSION_PATCH,
    OZRI_BUILD,
    {'w', '3', 0, 0},
    "ozrIP Vrel (w3)",
    TEXT(OZRI_VERSION_MAJOR) "." TEXT(OZRI_VERSION_MINOR) "." TEXT(OZRI_VERSION_PATCH) " (r" TEXT(OZRI_BUILD) ")",
    date[4] == ' ' ? shortDate : date};

}  // namespace

extern "C" const LibraryVersion* ozriGetLibVersion(void) { return &libraryVersion; }
