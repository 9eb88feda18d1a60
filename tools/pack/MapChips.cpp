#include "tools/pack/MapChips.h"

#include <algorithm>
#include <map>

#include <fmt/format.h>

namespace pack {

namespace {

// What the game asks for where an operation names no chips or they can't be had, and the set behind it.
constexpr std::string_view Fallback = "13501001", FallbackSet = "market";
// What every set needs.
constexpr std::string_view Tops[] = {"street", "high", "low"};
constexpr int WornStreets = 4;
// Pictures of tiles are 200 pixels wide.
constexpr double TileScale = 1. / 200;

// There is no depth buffer: what lies flat on the ground is drawn before everything that stands, by its
// order.
enum Order { Ground = -12, Dirt, Seam, Standing = 0 };

std::string Lying(std::string_view object, std::string_view sprite, double height, Order order) {
  return fmt::format("  {} at=0,{:g},0 turn=90,0,0\n    + WorldSprite sprite={} scale={:g} order={}\n",
                     object, height, sprite, TileScale, int(order));
}

std::string Street(int wear) {
  auto dirt = wear > 0 ? Lying("Dirt", fmt::format("tile-over-wear{}", wear), 0, Dirt) : "";
  return Lying("Top", "street", 0, Ground) + dirt + Lying("Seam", "tile-over-seam", 0, Seam);
}

// Roofs are always laid with a half turn, which brings these two walls before the camera. The top lies a hair
// below the feet of who stands on it, and so behind them.
std::string Roof(std::string_view top, double height) {
  auto wall = [&](std::string_view object, std::string_view place, int turn, std::string_view colour) {
    return fmt::format(
        "  {} at={} turn=0,{},0\n    + WorldSprite sprite=tile-over-wall-{} scale={:g} colour={}\n", object,
        place, turn, top, TileScale, colour);
  };
  return wall("Lit", fmt::format(".5,{:g},0", height / 2), 90, "#A93CF0") +
         wall("Shaded", fmt::format("0,{:g},.5", height / 2), 0, "#7A26CC") +
         Lying("Top", top, height - .004, Standing) +
         Lying("Seam", "tile-over-seam", height - .002, Standing);
}

PackedFiles Templates(const std::string& name) {
  std::vector<std::string> chips;
  for (int wear = 0; wear <= WornStreets; ++wear) chips.push_back(Street(wear));
  chips.push_back(Roof("high", .5));
  chips.push_back(Roof("low", .25));
  PackedFiles files;
  for (auto& chip : chips) {
    auto object = fmt::format("{}{:02}", name, files.size() + 1);
    files.push_back({fmt::format("Prefabs/{}.txt", object), object + "\n" + chip});
  }
  return files;
}

Bundle Chips(const std::string& name, const std::string& set, const Studio& studio) {
  PictureSet pictures;
  auto prefix = fmt::format("tiles/{}-", set);
  for (auto& tile : studio.Gallery()->List("tiles")) {
    if (tile.starts_with(prefix)) pictures.pictures.push_back({tile.substr(prefix.size()), tile});
  }
  Job sprites = studio.Draw(pictures, "sprites");
  return {"model/stage/mapchip/" + name, {Fingerprint(name + sprites.key), [name, make = sprites.make] {
                                            auto files = make();
                                            std::ranges::move(Templates(name), std::back_inserter(files));
                                            return files;
                                          }}};
}

}

std::vector<Bundle> MapChipBundles(const World& world, const Studio& studio, Problems& problems) {
  auto tiles = studio.Gallery()->List("tiles");
  std::map<std::string, std::string> sets{{std::string(Fallback), std::string(FallbackSet)}};
  auto& operations = world.Of("Operation");
  for (std::size_t i = 0; i < operations.rows->Size(); ++i) {
    std::string name = world.RowsOf<OperationObzekt>()[i].mapChipName;
    if (name.empty() || name == Fallback) continue;
    sets.emplace(name, name);
    for (auto top : Tops) {
      auto tile = fmt::format("tiles/{}-{}", name, top);
      if (!std::ranges::count(tiles, tile))
        problems.push_back(operations.ProblemOf(i, "there is no picture " + tile));
    }
  }
  std::vector<Bundle> bundles;
  for (auto& [name, set] : sets) bundles.push_back(Chips(name, set, studio));
  return bundles;
}

}
