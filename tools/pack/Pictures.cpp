#include "tools/pack/Pictures.h"

#include <algorithm>
#include <set>

#include <fmt/format.h>

#include "base/Utf.h"

namespace pack {

namespace {

// What tells items of one kind apart, as their frames do.
constexpr art::Colour RarityColours[] = {"#9A93C4", "#2FCF9A", "#2FA0FF", "#FFC830", "#FF6AB0"};

std::string FileName(const std::string& picture) { return picture.substr(picture.rfind('/') + 1); }

class Planner {
public:
  Planner(const World& world, const art::Gallery& gallery, Problems& problems)
      : world_(world), gallery_(gallery), problems_(problems) {
    for (auto& folder : gallery.Folders()) {
      for (auto& picture : gallery.List(folder)) known_.insert(picture);
    }
  }

  std::vector<PictureSet> Plan() {
    Items();
    Cards();
    Skins();
    Skills();
    for (auto& banner : gallery_.List("banners"))
      sets_["sprite/banner"].push_back({FileName(banner), banner});
    for (auto& poster : gallery_.List("interstitials"))
      sets_["sprite/interstitial"].push_back({FileName(poster), poster});
    auto& gachas = world_.Of("Gacha");
    for (std::size_t i = 0; i < gachas.rows->Size(); ++i) {
      auto& banner = world_.RowsOf<GachaObzekt>()[i].gachaBannerAsset;
      Add("sprite/gacha/banner/" + banner, gachas, i, {banner, "banners/" + banner});
    }
    std::vector<PictureSet> sets;
    for (auto& [name, set] : sets_) sets.push_back({name, std::move(set)});
    return sets;
  }

private:
  void Items() {
    auto& items = world_.Of("Item");
    for (std::size_t i = 0; i < items.rows->Size(); ++i) {
      auto& item = world_.RowsOf<ItemObzekt>()[i];
      auto& key = items.sources[i]->key;
      // Behind the first dash of its key stands who or what is on the picture of such an item.
      auto name = key.substr(key.find('-') + 1);
      NamedPicture picture{item.imageId, ""};
      if (item.type == "PlayerIcon") {
        picture.picture = "portraits/" + key.substr(0, key.find('-'));
        Add("sprite/playericon", items, i, {std::to_string(item.id), picture.picture});
      } else if (item.type == "IconFrame") {
        picture.picture = "frames/" + name;
        Add("sprite/frame", items, i, picture);
      } else if (item.type == "CircleIcon") {
        picture.picture = "circles/" + name;
        Add("sprite/circleicon", items, i, {std::to_string(item.id), picture.picture});
      } else if (item.type == "Stamp") {
        picture.picture = "stickers/" + name;
        Add("sprite/stamp/icon", items, i, {std::to_string(item.id), picture.picture});
      } else if (item.type == "Stamina") {
        picture.picture = "items/can";
        picture.palette = {{"main", RarityColours[std::clamp(item.rarity, 1, 5) - 1]}};
      } else {
        picture = Tinted(item.imageId);
      }
      Add("sprite/item", items, i, picture);
    }
  }

  // "tape-3" is the picture "tape" in the colour of rarity 3, "core-law" in that of an alignment.
  NamedPicture Tinted(const std::string& name) const {
    auto dash = name.rfind('-');
    if (known_.contains("items/" + name) || dash == std::string::npos) return {name, "items/" + name};
    auto tint = name.substr(dash + 1);
    NamedPicture picture{name, "items/" + name.substr(0, dash)};
    if (auto side = base::ParseEnum<art::Side>(tint)) {
      picture.palette = {{"main", art::SideColour(*side)}};
    } else if (tint.size() == 1 && tint[0] >= '1' && tint[0] <= '5') {
      picture.palette = {{"main", RarityColours[tint[0] - '1']}};
    } else {
      picture.picture = "items/" + name;
    }
    return picture;
  }

  void Cards() {
    auto& cards = world_.Of("CharacterCard");
    for (std::size_t i = 0; i < cards.rows->Size(); ++i) {
      auto& card = world_.RowsOf<CharacterCardObzekt>()[i];
      // Everybody is drawn in what the card wears.
      auto who = KeyOf("Skin", card.modelName.empty() ? 0 : std::stoll(card.modelName));
      Add("sprite/card/icon", cards, i, {card.imageId, "cards/" + who});
      Add("sprite/card/deck/" + card.imageId, cards, i, {card.imageId, "cards/" + who});
      Add("sprite/card/fullimage/" + card.imageId, cards, i, {card.imageId, "fighters/" + who});
    }
  }

  void Skins() {
    constexpr int Model = 1, Weapon = 6, SubWeapon = 7;
    auto& skins = world_.Of("Skin");
    for (std::size_t i = 0; i < skins.rows->Size(); ++i) {
      auto& skin = world_.RowsOf<SkinObzekt>()[i];
      auto* look = gallery_.Fighters().Find(skins.sources[i]->key);
      if (!look) look = gallery_.Fighters().Find(KeyOf("Character", skin.characterId));
      NamedPicture picture{skin.imageId, "items/" + skin.imageId};
      if (look && skin.skinCategory == Model) {
        // There is one coat hanger for each cut of cloth.
        bool isHoodie = look->outfit == art::Outfit::Hoodie, isBlazer = look->outfit == art::Outfit::Blazer;
        picture.picture = isHoodie   ? "items/dress-hoodie"
                          : isBlazer ? "items/dress-sailor"
                                     : "items/dress-jacket";
        picture.palette = {{"main", look->main}, {"second", look->second}};
      } else if (look && (skin.skinCategory == Weapon || skin.skinCategory == SubWeapon)) {
        picture.picture = base::ToLower(
            fmt::format("weapons/{}-{}", base::EnumName(look->weapon), base::EnumName(look->side)));
      }
      Add("sprite/skinitem", skins, i, picture);
    }
  }

  void Skills() {
    auto add = [&](std::string_view name, auto& rows) {
      for (std::size_t i = 0; i < rows.size(); ++i) {
        if (!rows[i].imageId.empty()) {
          Add("sprite/card/skill", world_.Of(name), i, {rows[i].imageId, "icons/" + rows[i].imageId});
        }
      }
    };
    add("ActiveSkill", world_.RowsOf<ActiveSkillObzekt>());
    add("PassiveSkill", world_.RowsOf<PassiveSkillObzekt>());
  }

  std::string KeyOf(std::string_view table, int64_t id) const {
    auto& rows = world_.Of(table);
    auto place = rows.places.find(id);
    return place == rows.places.end() ? "" : rows.sources[place->second]->key;
  }

  void Add(const std::string& set, const World::Table& table, std::size_t row, const NamedPicture& picture) {
    if (!known_.contains(picture.picture)) {
      problems_.push_back({table.text.file, table.sources[row]->line,
                           fmt::format("there is no picture {}", picture.picture)});
      return;
    }
    auto& pictures = sets_[set];
    bool isNew = std::none_of(pictures.begin(), pictures.end(),
                              [&](auto& other) { return other.name == picture.name; });
    if (isNew) pictures.push_back(picture);
  }

  const World& world_;
  const art::Gallery& gallery_;
  Problems& problems_;
  std::set<std::string> known_;
  std::map<std::string, std::vector<NamedPicture>> sets_;
};

}

std::vector<PictureSet> BuiltInPictures(const art::Gallery& gallery) {
  PictureSet ui{"sprites/ui", {}}, effects{"sprites/effects", {}};
  for (auto& picture : gallery.List("ui")) ui.pictures.push_back({FileName(picture), picture});
  for (auto& picture : gallery.List("icons")) {
    auto name = FileName(picture);
    // The signs of classes and alignments stand for themselves.
    bool isSign = name.starts_with("class-") || name.starts_with("side-");
    ui.pictures.push_back({isSign ? name : "icon-" + name, picture});
  }
  for (auto& picture : gallery.List("items")) ui.pictures.push_back({"item-" + FileName(picture), picture});
  for (auto& picture : gallery.List("effects"))
    effects.pictures.push_back({"effect-" + FileName(picture), picture});
  std::vector<PictureSet> sets{std::move(ui), std::move(effects)};
  // Too large to share a page: each is a file of its own, "places/home-night-far".
  for (auto folder : {"grounds", "places"}) {
    for (auto& picture : gallery.List(folder)) sets.push_back({picture, {{picture, picture}}});
  }
  // Who is seen while the game loads.
  for (std::string who : {"ren", "shion", "hinata", "nagi"}) {
    sets.push_back({"loading/" + who, {{"loading/" + who, "pieces/" + who}}});
  }
  return sets;
}

std::vector<PictureSet> WorldPictures(const World& world, const art::Gallery& gallery, Problems& problems) {
  return Planner(world, gallery, problems).Plan();
}

}
