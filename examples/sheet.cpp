// Draws a sheet of small pictures, each made from one picture by a function of the library:
//   sheet SHEET.png [PICTURE.png]
#include <cstdio>
#include <cstdlib>

#include "examples/picture.h"

namespace {

constexpr RoiSize tile{200, 150};

// Every call's status is looked at; a wrong call in an example should be loud.
void must(Status status, const char* what) {
  if (status >= StatusOk) return;
  std::fprintf(stderr, "%s: status %d\n", what, static_cast<int>(status));
  std::exit(1);
}
#define MUST(call) must(call, #call)

// The arguments of a picture.
#define OF(picture) (picture).data(), (picture).step()

Picture drawn() {
  Picture picture(tile.width, tile.height);
  for (int y = 0; y < tile.height; ++y)
    for (int x = 0; x < tile.width; ++x) {
      uint8_t* pixel = picture.at(x, y);
      pixel[0] = static_cast<uint8_t>(x);
      pixel[1] = static_cast<uint8_t>(y);
      pixel[2] = static_cast<uint8_t>((x * y) >> 4);
    }
  return picture;
}

}  // namespace

int main(int argc, char** argv) {
  if (argc < 2) {
    std::fprintf(stderr, "sheet SHEET.png [PICTURE.png]\n");
    return 2;
  }
  const Picture original = argc > 2 ? readPng(argv[2]) : drawn();
  Sheet sheet(tile, 6);
  sheet.add("the picture", original);

  Picture picture = original;
  const uint8_t warmLight[3] = {60, 40, 0};
  MUST(ozriAddC_8u_C3IRSfs(warmLight, OF(picture), picture.size, 0));
  sheet.add("AddC", picture);

  picture = original;
  const uint8_t middle[3] = {128, 128, 128}, dark[3] = {0, 0, 0}, light[3] = {255, 255, 255};
  MUST(ozriThreshold_LTValGTVal_8u_C3IR(OF(picture), picture.size, middle, dark, middle, light));
  sheet.add("Threshold LTValGTVal", picture);

  Picture all = sheet.draw();
  writePng(all, argv[1]);
}
