// draw: looks at the game's art without the game.
//
//   draw places/home-night-far home.png      one picture of content/pictures
//   draw icons icons.png                     all pictures of a folder on one sheet
//   draw items/tape tape.png 4               four times as large

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <future>
#include <iostream>
#include <iterator>

#include "tools/art/Image.h"
#include "tools/art/Markup.h"

using namespace art;
namespace fs = std::filesystem;

namespace {

constexpr std::string_view Pictures = "content/pictures/";
constexpr Colour Ground = "#4A43A0"; // what the interface mostly lies on

Image Draw(const fs::path& file, double scale) {
  std::ifstream stream(file, std::ios::binary);
  if (!stream) throw std::runtime_error(fmt::format("{}: no such picture", file.string()));
  std::string text(std::istreambuf_iterator<char>(stream), {});
  try {
    Drawing drawing = ReadDrawing(text);
    return Rasterise(drawing.svg, int(drawing.width * scale), int(drawing.height * scale));
  } catch (const std::exception& error) {
    throw std::runtime_error(fmt::format("{}: {}", file.string(), error.what()));
  }
}

void Blend(Image& sheet, const Image& picture, int left, int top) {
  for (int y = 0; y < picture.height; ++y) {
    for (int x = 0; x < picture.width; ++x) {
      const uint8_t* from = &picture.pixels[(size_t(y) * picture.width + x) * 4];
      uint8_t* to = &sheet.pixels[(size_t(top + y) * sheet.width + left + x) * 4];
      for (int i = 0; i < 3; ++i) to[i] = uint8_t((from[i] * from[3] + to[i] * (255 - from[3])) / 255);
    }
  }
}

// Rows from the left, each as high as its highest picture.
Image Sheet(const std::vector<Image>& pictures) {
  constexpr int Width = 2000, Gap = 16;
  std::vector<std::pair<int, int>> places;
  int x = Gap, y = Gap, rowHeight = 0;
  for (auto& picture : pictures) {
    if (x > Gap && x + picture.width + Gap > Width) x = Gap, y += rowHeight + Gap, rowHeight = 0;
    places.emplace_back(x, y);
    x += picture.width + Gap;
    rowHeight = std::max(rowHeight, picture.height);
  }
  Image sheet{.width = Width, .height = y + rowHeight + Gap};
  for (int i = 0; i < sheet.width * sheet.height; ++i) {
    sheet.pixels.insert(sheet.pixels.end(), {Ground.red, Ground.green, Ground.blue, 255});
  }
  for (size_t i = 0; i < pictures.size(); ++i) Blend(sheet, pictures[i], places[i].first, places[i].second);
  return sheet;
}

Image DrawFolder(const fs::path& folder, double scale) {
  std::vector<fs::path> files;
  for (auto& entry : fs::directory_iterator(folder)) {
    if (entry.path().extension() == ".svg") files.push_back(entry.path());
  }
  std::sort(files.begin(), files.end());
  std::vector<std::future<Image>> tasks;
  for (auto& file : files) tasks.push_back(std::async(std::launch::async, Draw, file, scale));
  std::vector<Image> pictures;
  for (auto& task : tasks) pictures.push_back(task.get());
  return Sheet(pictures);
}

}

int main(int count, char** arguments) {
  if (count < 3) {
    std::cerr << "usage: draw PICTURE|FOLDER FILE.png [SCALE]\n";
    return 2;
  }
  try {
    fs::path path = fs::path(Pictures) / arguments[1];
    double scale = count > 3 ? std::stod(arguments[3]) : 1;
    Image image = fs::is_directory(path) ? DrawFolder(path, scale) : Draw(path.concat(".svg"), scale);
    std::ofstream file(arguments[2], std::ios::binary);
    file << EncodePng(image);
    if (!file.flush()) throw std::runtime_error(fmt::format("{} can't be written", arguments[2]));
  } catch (const std::exception& error) {
    std::cerr << "draw: " << error.what() << '\n';
    return 1;
  }
}
