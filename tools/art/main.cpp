// draw: looks at the game's art without the game.
//
//   draw items/tape tape.png 4              one picture, four times as large
//   draw cards/ren ren.png                  a fighter's card; tools/art/Gallery.h lists what else there is
//   draw icons icons.png                    all pictures of a folder on one sheet
//   draw scenes/home-night home.png         a place with its four layers
//   draw cutouts/ren FOLDER 0.5             a figure's parts and the text that joins them
//   draw all                                every picture, without keeping any: to measure the time

#include <algorithm>
#include <iostream>

#include "base/Home.h"
#include "base/ParseNumber.h"
#include "base/Task.h"
#include "tools/art/Cutout.h"
#include "tools/art/Gallery.h"
#include "tools/art/Image.h"

using namespace art;
namespace fs = std::filesystem;

namespace {

constexpr Colour Ground = "#4A43A0"; // what the interface mostly lies on

void Blend(Image& sheet, const Image& picture, int left, int top) {
  for (int y = 0; y < picture.height; ++y) {
    for (int x = 0; x < picture.width; ++x) {
      const uint8_t* from = &picture.pixels[(size_t(y) * picture.width + x) * 4];
      uint8_t* to = &sheet.pixels[(size_t(top + y) * sheet.width + left + x) * 4];
      for (int i = 0; i < 3; ++i) to[i] = uint8_t((from[i] * from[3] + to[i] * (255 - from[3])) / 255);
    }
  }
}

Image Blank(int width, int height) {
  Image sheet{.width = width, .height = height};
  for (int i = 0; i < width * height; ++i) {
    sheet.pixels.insert(sheet.pixels.end(), {Ground.red, Ground.green, Ground.blue, 255});
  }
  return sheet;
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
  Image sheet = Blank(Width, y + rowHeight + Gap);
  for (size_t i = 0; i < pictures.size(); ++i) {
    if (places[i].first + pictures[i].width <= Width)
      Blend(sheet, pictures[i], places[i].first, places[i].second);
  }
  return sheet;
}

std::vector<Image> DrawAll(const Gallery& gallery, const std::vector<std::string>& names, double scale) {
  std::vector<base::Task<Image>> tasks;
  for (auto& name : names) {
    tasks.push_back(base::Run([&gallery, name, scale] { return Rasterise(gallery.Draw(name), scale); }));
  }
  std::vector<Image> pictures;
  for (auto& task : tasks) pictures.push_back(task.Result());
  return pictures;
}

Image Draw(const Gallery& gallery, const std::string& name, double scale) {
  if (auto names = gallery.List(name); !names.empty()) {
    std::vector<Image> pictures;
    for (auto& picture : DrawAll(gallery, names, scale)) pictures.push_back(Trim(picture));
    return Sheet(pictures);
  }
  return Rasterise(gallery.Draw(name), scale);
}

// Writes a figure as the game gets it: its parts as pictures, and the text that joins them.
void Write(const Cutout& cutout, const fs::path& folder) {
  fs::create_directories(folder);
  base::ReplaceFile(folder / "figure.txt", cutout.Text());
  for (auto* list : {&cutout.parts, &cutout.swaps}) {
    for (auto& piece : *list) {
      base::ReplaceFile(folder / (piece.name + ".png"), EncodePng(piece.picture));
    }
  }
}

}

int main(int count, char** arguments) {
  try {
    bool drawsAll = count == 2 && std::string_view(arguments[1]) == "all";
    if (count < 3 && !drawsAll) {
      std::cerr << "usage: draw PICTURE|FOLDER FILE.png [SCALE]\n";
      return 2;
    }
    Gallery gallery;
    if (drawsAll) {
      size_t pictures = 0;
      for (auto& folder : gallery.Folders()) pictures += DrawAll(gallery, gallery.List(folder), 1).size();
      std::cout << pictures << " pictures\n";
      return 0;
    }
    fs::path name = arguments[1];
    double scale = count > 3 ? base::RequireNumber<double>(arguments[3]) : 1;
    if (name.parent_path() == "cutouts") {
      const FighterLook* look = gallery.Fighters().Find(name.filename());
      Brush brush;
      Write(look ? CutFighter(*look, {}, scale) : CutBeast(gallery.ReadBeast(brush, name.filename()), scale),
            arguments[2]);
      return 0;
    }
    base::ReplaceFile(arguments[2], EncodePng(Draw(gallery, name, scale)));
  } catch (const std::exception& error) {
    std::cerr << "draw: " << error.what() << '\n';
    return 1;
  }
}
