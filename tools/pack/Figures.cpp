/*
 * Plans a bundle for each model that the skins, enemies and tactics cards ask for. Planner goes
 * through the rows, works out the model's name and the picture it is made from, and gives Publish
 * both, along with a function that makes the files. Planning draws nothing: cutting and packing
 * wait inside that function until the job is run. Rows that share a model share its bundle, and
 * rows that can't be planned are added to the problems instead.
 */
#include "tools/pack/Figures.h"

#include <algorithm>
#include <map>

#include <fmt/format.h>

#include "tools/art/Cutout.h"
#include "tools/pack/Pages.h"
#include "tools/pack/SkinPart.h"

namespace pack {

namespace {

struct Side {
  std::string_view folder;
  art::View view;
  // Pixels a unit, as large as the camera comes close.
  double scale;
};
// Home is cut at one pixel a unit and the pieces on the board at .3, so a part 200 units high
// takes 200 pixels at home and 60 on the board. The folder names are also written out in the
// templates below, and must change together with them.
const Side Sides[] = {
    {"home", {}, 1},
    {"front", {.isPiece = true}, .3},
    {"back", {.isBack = true, .isPiece = true}, .3},
    {"front-right", {.isPiece = true, .isMirrored = true}, .3},
    {"back-right", {.isBack = true, .isPiece = true, .isMirrored = true}, .3},
};
constexpr double BeastScale = .6, ThingScale = .3;

// What films a fighter, by the ending under which it is asked for.
constexpr std::pair<std::string_view, std::string_view> Cameras[] = {
    {"_Appearance", "cameras/appearance"}, {"_Special", "cameras/special"},
    {"_Victory", "cameras/victory"},       {"_Victory_2nd", "cameras/runner-up"},
    {"_Victory_3rd", "cameras/runner-up"},
};

// Parts without a place of their own are worn around the figure.
art::Worn WhereWorn(SkinPart part) {
  switch (part) {
  case SkinPart::Eye: return art::Worn::OnEyes;
  case SkinPart::Mouth: return art::Worn::OnMouth;
  case SkinPart::Head: return art::Worn::OnHead;
  case SkinPart::Tail: return art::Worn::OnHips;
  case SkinPart::SubWeapon: return art::Worn::InHand;
  default: return art::Worn::Around;
  }
}

// Puts one cutout into `folder`: its text as figure.txt, and the pictures of its parts and swaps
// together on shared pages.
void Add(PackedFiles& files, std::string_view folder, const art::Cutout& cutout) {
  files.push_back({fmt::format("{}/figure.txt", folder), cutout.Text()});
  std::vector<SpritePicture> sprites;
  for (auto* list : {&cutout.parts, &cutout.swaps}) {
    for (auto& piece : *list) {
      // A piece without a picture has nothing to put on a page, but the cutout's text is written
      // whole.
      if (!piece.picture.IsEmpty())
        sprites.push_back({fmt::format("{}/{}", folder, piece.name), piece.picture});
    }
  }
  for (auto& file : MakePages(fmt::format("{}/parts", folder), std::move(sprites)))
    files.push_back(std::move(file));
}

// `cut` is asked for each side.
template <class Cut> PackedFiles FromAllSides(const Cut& cut) {
  // `cut` is called before this returns, so callers may give it a lambda that refers to their
  // locals.
  PackedFiles files;
  for (auto& [folder, view, scale] : Sides) Add(files, folder, cut(view, scale));
  return files;
}

// The template is called by the last part of its path: "Prefabs/7" gives the file "Prefabs/7.txt",
// whose first line begins with "7". `look` is the folder that Add filled with the figure.
PackedFile FigureTemplate(const std::string& path, std::string_view from, std::string_view look) {
  auto name = std::filesystem::path(path).filename().string();
  return {path + ".txt", fmt::format("{} from={}\n  + Figure look={}\n", name, from, look)};
}

// Names two folders of Sides, front for the piece and home for the large figure.
PackedFile AttireTemplate(int64_t id) {
  return {fmt::format("{}.txt", id), fmt::format("{}\n  + Attire piece=front large=home\n", id)};
}

class Planner {
public:
  // Members are set up in the order of their declaration, so gallery_ has to stay above items_,
  // which is read from it.
  Planner(const World& world, const Studio& studio, Problems& problems)
      : world_(world), studio_(studio), gallery_(studio.Gallery()), items_(gallery_->List("items")),
        problems_(problems) {}

  // Moves the bundles out at the end, so a Planner can plan once.
  std::vector<Bundle> Plan() {
    for (std::size_t i = 0; i < world_.RowsOf<SkinObzekt>().size(); ++i) {
      switch (PartOf(world_.RowsOf<SkinObzekt>()[i])) {
      case SkinPart::Model: Fighter(i); break;
      case SkinPart::Weapon: Weapon(i); break;
      default: Accessory(i); break;
      }
    }
    for (std::size_t i = 0; i < world_.RowsOf<EnemyObzekt>().size(); ++i) Beast(i);
    for (std::size_t i = 0; i < world_.RowsOf<TacticsCardObzekt>().size(); ++i) Thing(i);
    return std::move(bundles_);
  }

private:
  void Fighter(std::size_t row) {
    auto& skins = world_.Of("Skin");
    auto who = skins.sources[row]->key;
    auto* look = gallery_->Fighters().Find(who);
    if (!look) return problems_.push_back(skins.ProblemOf(row, fmt::format("nobody looks like {}", who)));
    auto id = world_.RowsOf<SkinObzekt>()[row].modelId;
    // The function outlives this Planner, so it takes copies of the look and the id and must not
    // use members. The other kinds of figure do the same, or share the gallery through its
    // pointer.
    Publish(skins, row, fmt::format("model/character/{}", id), "fighters/" + who, [look = *look, id] {
      auto files = FromAllSides([&](auto& view, double scale) { return art::CutFighter(look, view, scale); });
      files.push_back(FigureTemplate(fmt::format("Prefabs/{}", id), "figures/piece", "front"));
      files.push_back(FigureTemplate(fmt::format("Prefabs/{}_home", id), "figures/home", "home"));
      // Each camera becomes a template of its own: for the id 7, "Prefabs/7_Special.txt" says
      // "7_Special from=cameras/special".
      for (auto [ending, camera] : Cameras) {
        files.push_back(
            {fmt::format("Prefabs/{}{}.txt", id, ending), fmt::format("{}{} from={}\n", id, ending, camera)});
      }
      return files;
    });
  }

  // A weapon looks as it does in its owner's hand, whoever holds it.
  void Weapon(std::size_t row) {
    auto& skins = world_.Of("Skin");
    auto& skin = world_.RowsOf<SkinObzekt>()[row];
    auto who = world_.KeyOf("Character", skin.characterId);
    auto* owner = gallery_->Fighters().Find(who);
    // Both an unknown owner and one drawn without a weapon leave nothing to cut out.
    if (!owner || owner->weapon == art::Weapon::None)
      return problems_.push_back(skins.ProblemOf(row, "characterId names nobody who is drawn with a weapon"));
    auto id = skin.modelId;
    Publish(skins, row, fmt::format("model/weapon/{}", id), "fighters/" + who, [owner = *owner, id] {
      auto files = FromAllSides([&](auto& view, double scale) { return art::CutWeapon(owner, view, scale); });
      files.push_back(AttireTemplate(id));
      return files;
    });
  }

  // It is worn as its icon shows it; an icon that is missing has been told with the pictures.
  void Accessory(std::size_t row) {
    auto& skin = world_.RowsOf<SkinObzekt>()[row];
    auto picture = "items/" + skin.imageId;
    // Sub weapons lie in the same folder as weapons, so the two share their ids: a sub weapon 601
    // beside a weapon 601 is reported by Publish, because their pictures differ.
    auto name = fmt::format("model/{}/{}", PartOf(skin) == SkinPart::SubWeapon ? "weapon" : "accessories",
                            skin.modelId);
    Publish(world_.Of("Skin"), row, name, picture,
            [gallery = gallery_, picture, where = WhereWorn(PartOf(skin)), id = skin.modelId] {
              auto item = gallery->Draw(picture);
              auto files = FromAllSides(
                  [&](auto& view, double scale) { return art::CutAccessory(item, where, view, scale); });
              files.push_back(AttireTemplate(id));
              return files;
            });
  }

  void Beast(std::size_t row) {
    auto& enemies = world_.Of("Enemy");
    std::string name = world_.RowsOf<EnemyObzekt>()[row].modelName;
    // Asked while planning, so that a wrong modelName is told with its row and not when the job
    // draws.
    if (!gallery_->HasBeast(name))
      return problems_.push_back(enemies.ProblemOf(row, fmt::format("there is no beast {}", name)));
    Publish(enemies, row, "model/enemy/" + name, "beasts/" + name, [gallery = gallery_, name] {
      art::Brush brush;
      PackedFiles files{FigureTemplate(name, "figures/beast", "figure")};
      Add(files, "figure", art::CutBeast(gallery->ReadBeast(brush, name), BeastScale));
      return files;
    });
  }

  void Thing(std::size_t row) {
    auto& cards = world_.Of("TacticsCard");
    std::string name = world_.RowsOf<TacticsCardObzekt>()[row].modelName;
    auto picture = "items/tactic-" + name;
    // The list holds names with their folder, so the whole "items/tactic-…" is compared.
    if (!std::ranges::count(items_, picture))
      return problems_.push_back(cards.ProblemOf(row, fmt::format("there is no picture {}", picture)));
    Publish(cards, row, "model/tactics_card/" + name, picture, [gallery = gallery_, name, picture] {
      PackedFiles files{FigureTemplate("Prefabs/" + name, "figures/piece", "figure")};
      Add(files, "figure", art::CutThing(gallery->Draw(picture), ThingScale));
      return files;
    });
  }

  // Rows may share a model, but one name can't stand for two. `picture` is the gallery's name of what it
  // shows.
  void Publish(const World::Table& table, std::size_t row, const std::string& name,
               const std::string& picture, std::function<PackedFiles()> make) {
    // The first row with a name makes the bundle. A later one with the same picture adds nothing,
    // since the files are there already; one with another picture is a problem, and the first
    // bundle stays.
    auto [other, isNew] = shown_.try_emplace(name, picture);
    if (isNew) {
      // The key covers the packer, the name, the picture's name and its source, so a change to one
      // of them gives the job a new key. Whatever else `make` comes to depend on has to go in here
      // too.
      auto key = Fingerprint(PackerFingerprint() + name + picture + studio_.SourceOf(picture));
      bundles_.push_back({name, {key, std::move(make)}});
    } else if (other->second != picture) {
      problems_.push_back(
          table.ProblemOf(row, fmt::format("{} is the name of {} already", name, other->second)));
    }
  }

  const World& world_;
  const Studio& studio_;
  std::shared_ptr<const art::Gallery> gallery_;
  std::vector<std::string> items_;
  Problems& problems_;
  std::vector<Bundle> bundles_;
  // From each model's name to the picture it was first published with.
  std::map<std::string, std::string> shown_;
};

}

std::vector<Bundle> FigureBundles(const World& world, const Studio& studio, Problems& problems) {
  return Planner(world, studio, problems).Plan();
}

}
