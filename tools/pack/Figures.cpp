#include "tools/pack/Figures.h"

#include <algorithm>
#include <set>

#include <fmt/format.h>

#include "tools/art/Cutout.h"
#include "tools/pack/Pages.h"

namespace pack {

namespace {

constexpr int ModelCategory = 1;

struct Side {
  std::string_view folder;
  art::View view;
  // Pixels a unit, as large as the camera comes close.
  double scale;
};
const Side Sides[] = {
    {"home", {}, 1},
    {"front", {.isPiece = true}, .3},
    {"back", {.isBack = true, .isPiece = true}, .3},
    {"front-right", {.isPiece = true, .isMirrored = true}, .3},
    {"back-right", {.isBack = true, .isPiece = true, .isMirrored = true}, .3},
};
constexpr double BeastScale = .4;

void Add(PackedFiles& files, std::string_view folder, const art::Cutout& cutout) {
  files.push_back({fmt::format("{}/figure.txt", folder), cutout.Text()});
  std::vector<SpritePicture> sprites;
  for (auto* list : {&cutout.parts, &cutout.swaps}) {
    for (auto& piece : *list) {
      if (!piece.picture.IsEmpty())
        sprites.push_back({fmt::format("{}/{}", folder, piece.name), piece.picture});
    }
  }
  for (auto& file : MakePages(fmt::format("{}/parts", folder), std::move(sprites)))
    files.push_back(std::move(file));
}

}

std::vector<Bundle> FigureBundles(const World& world, const Studio& studio, Problems& problems) {
  auto gallery = studio.Gallery();
  std::vector<Bundle> bundles;
  auto& skins = world.Of("Skin");
  for (std::size_t i = 0; i < skins.rows->Size(); ++i) {
    auto& skin = world.RowsOf<SkinObzekt>()[i];
    if (skin.skinCategory != ModelCategory) continue;
    auto who = skins.sources[i]->key;
    if (!gallery->Fighters().Find(who)) {
      problems.push_back({skins.text.file, skins.sources[i]->line, fmt::format("nobody looks like {}", who)});
      continue;
    }
    bundles.push_back(
        {fmt::format("model/character/{}", skin.modelId),
         {Fingerprint(PackerFingerprint() + "figure " + who + studio.SourceOf("fighters/" + who)),
          [gallery, who] {
            PackedFiles files;
            for (auto& [folder, view, scale] : Sides) {
              Add(files, folder, art::CutFighter(gallery->Fighters().At(who), view, scale));
            }
            return files;
          }}});
  }

  // One bundle for each model, with all its coats.
  std::map<std::string, std::set<std::string>> coats;
  auto beasts = gallery->List("beasts");
  auto& enemies = world.Of("Enemy");
  for (std::size_t i = 0; i < enemies.rows->Size(); ++i) {
    auto& enemy = world.RowsOf<EnemyObzekt>()[i];
    if (std::find(beasts.begin(), beasts.end(), "beasts/" + enemy.modelName) == beasts.end()) {
      problems.push_back({enemies.text.file, enemies.sources[i]->line,
                          fmt::format("there is no beast {}", enemy.modelName.Str())});
      continue;
    }
    coats[enemy.modelName].insert("");
    if (!enemy.modelColor.empty()) coats[enemy.modelName].insert(enemy.modelColor);
  }
  for (auto& [model, colours] : coats) {
    std::string sources =
        PackerFingerprint() + studio.SourceOf("beasts/" + model) + studio.SourceOf("beasts/colours");
    for (auto& colour : colours) sources += " " + colour;
    bundles.push_back({"model/enemy/" + model,
                       {Fingerprint(sources), [gallery, model, colours] {
                          PackedFiles files;
                          for (auto& colour : colours) {
                            art::Brush brush;
                            auto beast =
                                gallery->ReadBeast(brush, colour.empty() ? model : model + "-" + colour);
                            Add(files, colour.empty() ? "figure" : colour, art::CutBeast(beast, BeastScale));
                          }
                          return files;
                        }}});
  }
  return bundles;
}

}
