/* Which build of the library this is. */
#ifndef OZRI_VERSION_H
#define OZRI_VERSION_H

#include "ozri/types.h"

#ifdef __cplusplus
extern "C" {
#endif

typedef struct OzriLibraryVersion {
  int32_t major, minor, majorBuild, build;
  char targetCpu[4];     /* the processor variant, padded with zeros */
  const char* name;
  const char* version;   /* the four numbers as text */
  const char* buildDate; /* as "Dec 24 2026" */
} OzriLibraryVersion;
OZRI_SHORT_NAME(LibraryVersion)

/* The same constant record on every call. */
OZRI_API const OzriLibraryVersion* ozriGetLibVersion(void);

#ifdef __cplusplus
}
#endif

#endif
