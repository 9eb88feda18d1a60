// draw: looks at the game's art without the game.
//
//   draw places/home-night-far home.png      one picture of content/pictures
//   draw icons icons.png                     all pictures of a folder on one sheet
//   draw items/tape tape.png 4               four times as large
//   draw cutouts/ren FOLDER 0.5             a figure's parts and the text that joins them
//   draw cards/ren ren.png                   a fighter; or fighters, pieces, portraits, and without a name
//   all of them

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <iterator>
#include <map>

#include "base/Task.h"
#include "tools/art/Beast.h"
#include "tools/art/Cards.h"
#include "tools/art/Cutout.h"
#include "tools/art/Image.h"
#include "tools/art/Markup.h"
#include "tools/art/Stickers.h"

using namespace art;
namespace fs = std::filesystem;

namespace {

constexpr std::string_view Pictures = "content/pictures/";
constexpr Colour Ground = "#4A43A0"; // what the interface mostly lies on

std::string ReadFile(const fs::path& file) {
  std::ifstream stream(file, std::ios::binary);
  if (!stream) throw std::runtime_error("no such picture");
  return std::string(std::istreambuf_iterator<char>(stream), {});
}

using Painter = Drawing (*)(const FighterLook&);
const std::map<std::string, Painter> Painters = {
    {"cards", CardPicture},
    {"fighters", FullPicture},
    {"pieces", [](const FighterLook& look) { return PiecePicture(look); }},
    {"backs", [](const FighterLook& look) { return PiecePicture(look, {.isBack = true, .isPiece = true}); }},
    {"portraits", Portrait},
};

const base::Dictionary<std::string, FighterLook>& Fighters() {
  static const auto fighters = ReadFighters(ReadFile(fs::path(Pictures) / "fighters.txt"));
  return fighters;
}

const std::vector<Sticker>& Stickers() {
  static const auto stickers = ReadStickers(ReadFile(fs::path(Pictures) / "stickers.txt"));
  return stickers;
}

Drawing DrawStickerOf(const std::string& name) {
  for (auto& sticker : Stickers()) {
    if (sticker.name == name) return DrawSticker(sticker, Fighters().At(sticker.fighter));
  }
  throw std::runtime_error("no such sticker");
}

Image Draw(const std::string& name, double scale) {
  try {
    fs::path path = name;
    auto painter = Painters.find(path.parent_path());
    if (path.parent_path() == "beasts") {
      return Rasterise(BeastPicture(ReadFile(fs::path(Pictures) / (name + ".svg"))), scale);
    }
    if (path.parent_path() == "stickers") return Rasterise(DrawStickerOf(path.filename()), scale);
    Drawing drawing = painter == Painters.end() ? ReadDrawing(ReadFile(fs::path(Pictures) / (name + ".svg")))
                                                : painter->second(Fighters().At(path.filename()));
    return Rasterise(drawing, scale);
  } catch (const std::exception& error) {
    throw std::runtime_error(fmt::format("{}: {}", name, error.what()));
  }
}

// The pictures of a folder, or one of each fighter.
std::vector<std::string> List(const std::string& folder) {
  std::vector<std::string> names;
  if (Painters.contains(folder)) {
    for (auto& [name, look] : Fighters()) names.push_back(folder + "/" + name);
  } else if (folder == "stickers") {
    for (auto& sticker : Stickers()) names.push_back(folder + "/" + sticker.name);
  } else if (fs::is_directory(fs::path(Pictures) / folder)) {
    for (auto& entry : fs::directory_iterator(fs::path(Pictures) / folder)) {
      if (entry.path().extension() == ".svg") names.push_back(folder + "/" + entry.path().stem().string());
    }
    std::sort(names.begin(), names.end());
  }
  return names;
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

// Writes a figure as the game gets it: its parts as pictures, and the text that joins them.
void Write(const Cutout& cutout, const fs::path& folder) {
  fs::create_directories(folder);
  std::ofstream(folder / "figure.txt") << cutout.Text();
  for (auto* list : {&cutout.parts, &cutout.swaps}) {
    for (auto& piece : *list)
      std::ofstream(folder / (piece.name + ".png"), std::ios::binary) << EncodePng(piece.picture);
  }
}

Image DrawAll(const std::vector<std::string>& names, double scale) {
  std::vector<base::Task<Image>> tasks;
  for (auto& name : names) tasks.push_back(base::Run([=] { return Draw(name, scale); }));
  std::vector<Image> pictures;
  for (auto& task : tasks) pictures.push_back(Trim(task.Result()));
  return Sheet(pictures);
}

}

int main(int count, char** arguments) {
  if (count < 3) {
    std::cerr << "usage: draw PICTURE|FOLDER FILE.png [SCALE]\n";
    return 2;
  }
  try {
    double scale = count > 3 ? std::stod(arguments[3]) : 1;
    if (std::string_view(arguments[1]).starts_with("cutouts/")) {
      Write(CutFighter(Fighters().At(fs::path(arguments[1]).filename()), {}, scale), arguments[2]);
      return 0;
    }
    auto names = List(arguments[1]);
    Image image = names.empty() ? Draw(arguments[1], scale) : DrawAll(names, scale);
    std::ofstream file(arguments[2], std::ios::binary);
    file << EncodePng(image);
    if (!file.flush()) throw std::runtime_error(fmt::format("{} can't be written", arguments[2]));
  } catch (const std::exception& error) {
    std::cerr << "draw: " << error.what() << '\n';
    return 1;
  }
}
