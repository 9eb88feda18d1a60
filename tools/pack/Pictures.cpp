#include "tools/pack/Pictures.h"

#include <algorithm>
#include <set>

#include <fmt/format.h>

#include "base/Home.h"
#include "base/Utf.h"
#include "tools/pack/SkinPart.h"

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
    Honors();
    Battles();
    Chapters();
    Shop();
    LoginSheets<LoginBonusObzekt>(), LoginSheets<BeginnerLoginBonusObzekt>();
    LoginSheets<EventLoginBonusObzekt>(), LoginSheets<SpecialLoginBonusObzekt>();
    for (auto& banner : gallery_.List("banners"))
      sets_["sprite/banner"].push_back({FileName(banner), banner});
    for (auto& poster : gallery_.List("interstitials"))
      sets_["sprite/interstitial"].push_back({FileName(poster), poster});
    auto& gachas = world_.Of("Gacha");
    for (std::size_t i = 0; i < gachas.rows->Size(); ++i) {
      auto& banner = world_.RowsOf<GachaObzekt>()[i].gachaBannerAsset;
      Add("sprite/gacha/banner/" + banner, gachas, i, {banner, "titles/" + banner});
      auto& place = world_.RowsOf<GachaObzekt>()[i].gachaBgAsset;
      Add("sprite/gacha/bg/" + place, gachas, i, {place, "scenes/" + place});
      IsDrawn("banners/" + world_.RowsOf<GachaObzekt>()[i].homeBannerAsset, gachas, i);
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
        Add("sprite/stamp/logo", items, i, {item.stampCategory, "logos/" + item.stampCategory});
      } else if (item.type == "Stamina") {
        picture.picture = "items/can";
        picture.palette = {{"main", RarityColours[std::clamp(item.rarity, 1, 5) - 1]}};
      } else {
        picture = Tinted(item.imageId);
      }
      Add("sprite/item", items, i, picture);
      if (item.type != "Awaken" && item.type != "CircleIcon") AddThumbnail(items, i, picture);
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
      auto who = world_.KeyOf("Skin", IdIn(card.modelName));
      // A skin that doesn't exist is a fault of its column.
      if (who.empty()) continue;
      auto* look = gallery_.Fighters().Find(who);
      if (look && card.aliment != int(look->side) + 1)
        problems_.push_back(cards.ProblemOf(
            i, fmt::format("aliment should be {}, as {} is {} in content/pictures/fighters.txt",
                           int(look->side) + 1, who, base::EnumName(look->side))));
      AddPortraits(cards, i, card.imageId, who);
      Add("sprite/card/fullimage/" + card.imageId, cards, i, {card.imageId, "fighters/" + who});
    }
    auto& tactics = world_.Of("TacticsCard");
    for (std::size_t i = 0; i < tactics.rows->Size(); ++i) {
      auto& image = world_.RowsOf<TacticsCardObzekt>()[i].imageId;
      Add("sprite/card/icon", tactics, i, {image, "items/" + image});
    }
  }

  void AddPortraits(const World::Table& table, std::size_t row, const std::string& name,
                    const std::string& who) {
    Add("sprite/card/icon", table, row, {name, "cards/" + who});
    Add("sprite/card/deck/" + name, table, row, {name, "cards/" + who});
    Add("sprite/card/battle/" + name, table, row, {name, "panels/" + who});
    Add("sprite/card/sortie", table, row, {name, "faces/" + who});
  }

  void Skins() {
    auto& skins = world_.Of("Skin");
    for (std::size_t i = 0; i < skins.rows->Size(); ++i) {
      auto& skin = world_.RowsOf<SkinObzekt>()[i];
      auto* look = gallery_.Fighters().Find(skins.sources[i]->key);
      if (!look) look = gallery_.Fighters().Find(world_.KeyOf("Character", skin.characterId));
      NamedPicture picture{skin.imageId, "items/" + skin.imageId};
      if (look && PartOf(skin) == SkinPart::Model) {
        // There is one coat hanger for each cut of clothes.
        picture.picture = "items/dress-" + base::ToLower(base::EnumName(look->outfit));
        picture.palette = {{"main", look->main}, {"second", look->second}};
        // A battle shows a fighter in the outfit that is worn.
        AddPortraits(skins, i, std::to_string(skin.modelId), skins.sources[i]->key);
      } else if (look && PartOf(skin) == SkinPart::Weapon) {
        picture.picture = base::ToLower(
            fmt::format("weapons/{}-{}", base::EnumName(look->weapon), base::EnumName(look->side)));
      }
      Add("sprite/skinitem", skins, i, picture);
      if (PartOf(skin) != SkinPart::Weapon) AddThumbnail(skins, i, picture);
      if (skin.characterId > 0) NeedCardIcon(skin.charaImageId, skins, i);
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

  // Where honors are chosen nothing but the picture is shown, so it carries the name.
  void Honors() {
    auto& honors = world_.Of("Honor");
    for (std::size_t i = 0; i < honors.rows->Size(); ++i) {
      auto& honor = world_.RowsOf<HonorObzekt>()[i];
      if (honor.id < 1) continue;
      auto image = std::to_string(honor.imageId);
      Add("sprite/honor/" + image, honors, i, {image, "honors/" + honors.sources[i]->key, {}, honor.name});
    }
  }

  void Battles() {
    auto& operations = world_.Of("Operation");
    for (std::size_t i = 0; i < operations.rows->Size(); ++i) {
      auto& name = world_.RowsOf<OperationObzekt>()[i].backGround;
      if (!name.empty()) Add("sprite/battle/bg/" + name, operations, i, {name, "battles/" + name});
    }
  }

  // The banner of a character's story is a card's picture, whose name lacks its first two digits here.
  void Chapters() {
    for (auto& chapter : gallery_.List("chapters"))
      sets_["sprite/adv/banner"].push_back({FileName(chapter), chapter});
    auto& episodes = world_.Of("Scenario");
    for (std::size_t i = 0; i < episodes.rows->Size(); ++i) {
      auto& episode = world_.RowsOf<ScenarioObzekt>()[i];
      auto* group = world_.Find<ScenarioGroupObzekt>(episode.groupId);
      auto banner = std::to_string(episode.subGroupBanner);
      if (group && group->type == "Main") IsDrawn("chapters/" + banner, episodes, i);
      if (group && group->type == "Character") NeedCardIcon("10" + banner, episodes, i);
    }
  }

  // What a shop may sell is shown larger there, under its row's key.
  void AddThumbnail(const World::Table& table, std::size_t row, NamedPicture picture) {
    picture.name = table.sources[row]->key;
    if (picture.picture.starts_with("items/")) picture.scale = 2;
    if (known_.contains(picture.picture))
      Add("sprite/shop/itemthumbnail/" + picture.name, table, row, picture);
  }

  // By the names that content/server/Shop.txt uses.
  void Shop() {
    // A set whose name ends in a slash stands for one set a picture.
    constexpr std::pair<const char*, std::string_view> folders[] = {
        {"shop-keepers", "sprite/shop/character"},      {"shop-details", "sprite/shop/skindetail"},
        {"shop-banners", "sprite/shop/headerbanner"},   {"shop-wares", "sprite/shop/itemthumbnail/"},
        {"shop-set-grounds", "sprite/shop/skinsetbg/"}, {"shop-set-titles", "sprite/shop/skinsetbanner/"}};
    for (auto [folder, set] : folders) {
      for (auto& picture : gallery_.List(folder)) {
        auto name = FileName(picture);
        sets_[std::string(set) + (set.ends_with('/') ? name : "")].push_back({name, picture});
      }
    }
    if (!known_.contains("shop/front")) return;
    constexpr std::pair<const char*, art::Colour> awnings[] = {{"pink", "#FF5AA8"}, {"green", "#2FCF9A"},
                                                               {"gold", "#FFB020"}, {"orange", "#FF6A3C"},
                                                               {"blue", "#4A8BFF"}, {"violet", "#9A5AF0"}};
    for (auto [name, colour] : awnings)
      sets_["sprite/shop/headerbg"].push_back({name, "shop/front", {{"main", colour}}});
  }

  // Picture and title lie in one set: "daily" and "daily-title" come from the banner "daily".
  template <class Container> void LoginSheets() {
    auto& sheets = world_.Of<Container>();
    for (std::size_t i = 0; i < sheets.rows->Size(); ++i) {
      auto& sheet = world_.RowsOf<Container>()[i];
      std::string title = sheet.titleAsset;
      Add("sprite/loginbonus", sheets, i, {sheet.bannerAsset, "posters/" + sheet.bannerAsset});
      Add("sprite/loginbonus", sheets, i, {title, "titles/" + title.substr(0, title.rfind("-title"))});
    }
  }

  bool IsDrawn(const std::string& picture, const World::Table& table, std::size_t row) {
    if (known_.contains(picture)) return true;
    problems_.push_back(table.ProblemOf(row, fmt::format("there is no picture {}", picture)));
    return false;
  }

  void NeedCardIcon(const std::string& name, const World::Table& table, std::size_t row) {
    if (added_.contains({"sprite/card/icon", name})) return;
    problems_.push_back(table.ProblemOf(row, fmt::format("no card has the picture {}", name)));
  }

  // Rows may share a picture, but one name can't stand for two.
  void Add(const std::string& set, const World::Table& table, std::size_t row, const NamedPicture& picture) {
    if (!IsDrawn(picture.picture, table, row)) return;
    auto [other, isNew] = added_.try_emplace({set, picture.name}, picture.picture);
    if (isNew) sets_[set].push_back(picture);
    if (other->second == picture.picture) return;
    problems_.push_back(
        table.ProblemOf(row, fmt::format("{} is the name of {} already", picture.name, other->second)));
  }

  const World& world_;
  const art::Gallery& gallery_;
  Problems& problems_;
  std::set<std::string> known_;
  std::map<std::string, std::vector<NamedPicture>> sets_;
  // The gallery's picture by set and name.
  std::map<std::pair<std::string, std::string>, std::string> added_;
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
  // What lies over the zones of any board.
  PictureSet marks{"sprites/tiles", {}};
  for (auto& picture : gallery.List("tiles")) {
    if (FileName(picture).starts_with("over-"))
      marks.pictures.push_back({"tile-" + FileName(picture), picture});
  }
  std::vector<PictureSet> sets{std::move(ui), std::move(effects), std::move(marks)};
  // Too large to share a page: each is a file of its own, "places/home-night-far".
  for (auto folder : {"grounds", "places"}) {
    for (auto& picture : gallery.List(folder)) sets.push_back({picture, {{picture, picture}}});
  }
  sets.push_back({"window-icon", {{"window-icon", "faces/ren"}}});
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
