/*
 * Reads and writes PNG files and lays out labelled pictures on one sheet. Pixels are three bytes
 * each in rows without padding, which both the PNG calls and the copying of rows rely on.
 * Sheet::draw first works out the size of the whole, then copies each picture into its place and
 * has the text drawn dot by dot from a small built-in font. A file that can't be read or written
 * ends the program.
 */
#include "examples/picture.h"

#include <png.h>

#include <algorithm>
#include <cctype>
#include <cstdio>
#include <cstdlib>
#include <cstring>

namespace {

// std::exit doesn't unwind the stack, so a message inside the caller's png_image is still there
// when it is printed.
[[noreturn]] void giveUp(const std::string& path, const char* why) {
  std::fprintf(stderr, "%s: %s\n", path.c_str(), why);
  std::exit(1);
}

// Letters of 3 x 5 dots: a digit of 0 to 7 for each row from the top.
const char* glyph(char c) {
  // Bit 4 is the left dot, 2 the middle and 1 the right. "25755" is an A: 2 is the tip, 5 the two
  // sides, 7 the bar.
  static const char* const letters[] = {"25755", "65656", "34443", "65556", "74647", "74644", "34553", "55755", "72227",
                                        "11152", "55655", "44447", "57755", "65555", "25552", "65644", "25563", "65655",
                                        "34216", "72222", "55557", "55552", "55575", "55255", "55222", "71247"};
  static const char* const digits[] = {"75557", "26227", "61247", "61216", "55711",
                                       "74616", "34757", "71222", "75757", "75716"};
  if (std::isalpha(static_cast<unsigned char>(c))) return letters[std::toupper(static_cast<unsigned char>(c)) - 'A'];
  if (std::isdigit(static_cast<unsigned char>(c))) return digits[c - '0'];
  switch (c) {
    case '.':
      return "00002";
    case ',':
      return "00024";
    case '-':
      return "00700";
    case '+':
      return "02720";
    case '/':
      return "11244";
    case '(':
      return "24442";
    case ')':
      return "21112";
    // Spaces and unknown characters stay blank but take up the same width.
    default:
      return "00000";
  }
}

// Each dot becomes a square of dot x dot pixels, and a character takes 4 * dot: three columns and
// a space. Only the right edge is checked, so the caller must leave 5 * dot rows below top.
void write(Picture& sheet, int left, int top, const std::string& text, int dot) {
  const uint8_t ink[3] = {40, 40, 40};
  for (char c : text) {
    const char* rows = glyph(c);
    // i runs through the square: with dot = 2, i = 3 is column 1, row 1.
    for (int y = 0; y < 5; ++y)
      for (int x = 0; x < 3; ++x)
        if ((rows[y] - '0') >> (2 - x) & 1)
          for (int i = 0; i < dot * dot; ++i)
            if (left + x * dot + dot <= sheet.size.width)
              std::memcpy(sheet.at(left + x * dot + i % dot, top + y * dot + i / dot), ink, 3);
    left += 4 * dot;
  }
}

}  // namespace

Picture readPng(const std::string& path) {
  png_image png{};
  png.version = PNG_IMAGE_VERSION;
  if (!png_image_begin_read_from_file(&png, path.c_str())) giveUp(path, png.message);
  if (png.width < 2 || png.height < 2) giveUp(path, "smaller than 2 pixels a side");
  // Keeps the byte count within 32 bits: 20000 * 20000 * 3 is 1.2 billion.
  if (png.width > 20000 || png.height > 20000) giveUp(path, "larger than 20000 pixels a side");
  png.format = PNG_FORMAT_RGB;
  Picture picture(static_cast<int>(png.width), static_cast<int>(png.height));
  // The format has no alpha, so libpng blends transparent pixels with this colour.
  const png_color white{255, 255, 255};
  if (!png_image_finish_read(&png, &white, picture.data(), 0, nullptr)) giveUp(path, png.message);
  return picture;
}

void writePng(Picture& picture, const std::string& path) {
  png_image png{};
  png.version = PNG_IMAGE_VERSION;
  png.width = static_cast<png_uint_32>(picture.size.width);
  png.height = static_cast<png_uint_32>(picture.size.height);
  png.format = PNG_FORMAT_RGB;
  if (!png_image_write_to_file(&png, path.c_str(), 0, picture.data(), 0, nullptr)) giveUp(path, png.message);
}

Picture Sheet::draw() const {
  const int gap = 12, title = 24, label = 20, rowHeight = title + tile.height + label + gap;
  size_t columns = 0;
  for (const Row& row : rows) columns = std::max(columns, row.tiles.size());
  // One gap comes before the first column and one after each: 3 tiles 100 wide need 12 + 3 * 112 =
  // 348 pixels.
  Picture sheet(gap + static_cast<int>(columns) * (tile.width + gap), gap + static_cast<int>(rows.size()) * rowHeight);
  std::memset(sheet.data(), 245, sheet.pixels.size());
  int top = gap;
  for (const Row& row : rows) {
    write(sheet, gap, top, row.title, 3);
    int left = gap;
    for (const Tile& one : row.tiles) {
      Picture picture = one.picture;
      // Larger pictures are cut to their upper left part; smaller ones leave the background
      // visible.
      const RoiSize shown{std::min(picture.size.width, tile.width), std::min(picture.size.height, tile.height)};
      for (int y = 0; y < shown.height; ++y)
        std::memcpy(sheet.at(left, top + title + y), picture.at(0, y), static_cast<size_t>(shown.width) * 3);
      // Labels are 10 pixels high and start 5 below the tile, so they fit into the 20 kept for
      // them.
      write(sheet, left, top + title + tile.height + 5, one.label, 2);
      left += tile.width + gap;
    }
    top += rowHeight;
  }
  return sheet;
}
