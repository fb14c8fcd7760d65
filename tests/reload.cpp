// Hosts load and unload plug-ins again and again, more often than Windows has slots for thread-local storage.
#include <windows.h>

#include <cstdio>

int main(int, char** arguments) {
  for (int round = 0; round < 1200; ++round) {
    const HMODULE library = LoadLibraryExA(arguments[1], nullptr, LOAD_WITH_ALTERED_SEARCH_PATH);
    if (!library || !FreeLibrary(library) || GetModuleHandleA("ozri.dll")) {
      std::printf("Round %d failed, with error %lu\n", round, GetLastError());
      return 1;
    }
  }
}
