#include "tests/rig/guarded.h"

#include <cstdlib>
#include <map>

#if defined(_WIN32)
#define WIN32_LEAN_AND_MEAN
#include <windows.h>
#else
#include <sys/mman.h>
#endif

namespace {

constexpr size_t page = 4096;
size_t usable(size_t size) { return (size / page + 1) * page; }  // never nothing

// `bytes` between two pages that nobody may touch.
unsigned char* map(size_t bytes) {
#if defined(_WIN32)
  auto* pages = static_cast<unsigned char*>(VirtualAlloc(nullptr, bytes + 2 * page, MEM_RESERVE, PAGE_NOACCESS));
  if (!pages || !VirtualAlloc(pages + page, bytes, MEM_COMMIT, PAGE_READWRITE)) abort();
#else
  void* reserved = mmap(nullptr, bytes + 2 * page, PROT_NONE, MAP_PRIVATE | MAP_ANONYMOUS, -1, 0);
  if (reserved == MAP_FAILED) abort();
  auto* pages = static_cast<unsigned char*>(reserved);
  if (mprotect(pages + page, bytes, PROT_READ | PROT_WRITE) != 0) abort();
#endif
  return pages;
}

// Tests make many thousands of images of a few sizes: mapping each anew would take most of their time.
std::vector<unsigned char*>& spare(size_t bytes) {
  static std::map<size_t, std::vector<unsigned char*>> blocks;
  return blocks[bytes];
}

}  // namespace

GuardedBlock::GuardedBlock(size_t size, Side guard) : size(size) {
  const size_t bytes = usable(size);
  std::vector<unsigned char*>& unused = spare(bytes);
  if (unused.empty()) {
    pages = map(bytes);
  } else {
    pages = unused.back();
    unused.pop_back();
  }
  start = pages + page + (guard == Behind ? bytes - size : 0);
  // Anything but zeros, so that what nobody wrote stands out.
  std::memset(start, 0xA5, size);
}

GuardedBlock::~GuardedBlock() {
  if (pages) spare(usable(size)).push_back(pages);
}
