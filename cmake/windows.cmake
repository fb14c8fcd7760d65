# Cross-builds the 32-bit Windows DLL with MinGW-w64 and runs its programs under Wine.
set(CMAKE_SYSTEM_NAME Windows)
set(CMAKE_SYSTEM_PROCESSOR x86)
set(CMAKE_C_COMPILER i686-w64-mingw32-gcc-posix)
set(CMAKE_CXX_COMPILER i686-w64-mingw32-g++-posix)
set(CMAKE_RC_COMPILER i686-w64-mingw32-windres)
set(CMAKE_CROSSCOMPILING_EMULATOR wine)
set(CMAKE_FIND_ROOT_PATH /usr/i686-w64-mingw32)
set(CMAKE_FIND_ROOT_PATH_MODE_PROGRAM NEVER)
set(CMAKE_FIND_ROOT_PATH_MODE_LIBRARY ONLY)
set(CMAKE_FIND_ROOT_PATH_MODE_PACKAGE ONLY)

# Highway is headers only, and the system's other headers must stay out of reach: a folder with a link
# to Highway's alone.
set(OZRI_HIGHWAY_LINK ${CMAKE_BINARY_DIR}/highway)
if(NOT EXISTS ${OZRI_HIGHWAY_LINK}/hwy)
  file(MAKE_DIRECTORY ${OZRI_HIGHWAY_LINK})
  file(CREATE_LINK /usr/include/hwy ${OZRI_HIGHWAY_LINK}/hwy SYMBOLIC)
endif()
set(HIGHWAY_INCLUDE_DIR ${OZRI_HIGHWAY_LINK} CACHE PATH "Folder that holds hwy/highway.h")
