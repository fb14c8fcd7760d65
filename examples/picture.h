// What the examples need around the library: pictures as PNG files, and a sheet of small labelled pictures.
#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "ozri.h"

// 8-bit red, green and blue, rows back to back.
struct Picture {
  Picture(int width, int height) : size{width, height}, pixels(static_cast<size_t>(width) * height * 3) {}
  uint8_t* at(int x, int y) { return pixels.data() + (static_cast<size_t>(y) * size.width + x) * 3; }
  uint8_t* data() { return pixels.data(); }
  int32_t step() const { return size.width * 3; }

  RoiSize size;
  std::vector<uint8_t> pixels;
};

// Both end the program with a message where the file can't be read or written.
Picture readPng(const std::string& path);
void writePng(Picture& picture, const std::string& path);

// Small pictures of one size in rows, which have a title each. A line of text stands below every picture.
class Sheet {
 public:
  explicit Sheet(RoiSize tile) : tile(tile) {}

  void startRow(const std::string& title) { rows.push_back({title, {}}); }
  void add(const std::string& label, Picture picture) { rows.back().tiles.push_back({label, std::move(picture)}); }
  Picture draw() const;

 private:
  struct Tile {
    std::string label;
    Picture picture;
  };
  struct Row {
    std::string title;
    std::vector<Tile> tiles;
  };
  RoiSize tile;
  std::vector<Row> rows;
};
