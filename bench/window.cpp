/*
 * Hands six window functions one by one to bench::ratio, each with a source and a destination
 * image of its element type and one scratch buffer that all of them share.
 */
#include "bench/ratio.h"

int main() {
  const bench::Image<float> floats, floatsTo;
  const bench::Image<uint16_t> words, wordsTo;
  const bench::Image<uint8_t> bytes, bytesTo;
  void* buffer = ozrMalloc(1 << 15);
  auto time = [&](const char* name, const auto& src, const auto& dst, auto apply) {
    // sizeof looks at the type alone and reads no pixel.
    bench::ratio(name, sizeof *src.data(), [&](RoiSize size) { apply(AT(src, size), AT(dst, size), size, buffer); });
  };
  time("WinHammingSep_8u", bytes, bytesTo, ozriWinHammingSep_8u_C1R);
  time("WinHammingSep_16u", words, wordsTo, ozriWinHammingSep_16u_C1R);
  time("WinHammingSep_32f", floats, floatsTo, ozriWinHammingSep_32f_C1R);
  time("WinBartlett_32f", floats, floatsTo, ozriWinBartlett_32f_C1R);
  time("WinHamming_32f", floats, floatsTo, ozriWinHamming_32f_C1R);
  time("WinHamming_8u", bytes, bytesTo, ozriWinHamming_8u_C1R);
  ozrFree(buffer);
}
