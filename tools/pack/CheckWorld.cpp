#include <algorithm>
#include <charconv>
#include <set>
#include <unordered_set>

#include <fmt/format.h>

#include "base/Utf.h"
#include "tools/pack/World.h"

namespace pack {

namespace {

// Rows that the program asks for by their number.
struct NamedRow {
  std::string_view table;
  int64_t id;
  std::string_view use;
};
constexpr NamedRow NamedRows[] = {
    {"Character", 1038, "the guide"},
    {"Character", 1001, "speaks at the title"},
    {"CharacterCard", 101001010, "the first fighter"},
    {"CharacterCard", 101006030, "a fighter of the first draw"},
    {"CharacterCard", 101012030, "a fighter of the first draw"},
    {"Gacha", 1, "the first draw"},
    {"Honor", 0, "no title"},
    {"Item", 111001, "the usual icon frame"},
    {"Item", 1101000101, "a player icon"},
    {"Item", 1101000131, "a player icon"},
    {"Item", 1102000104, "an icon frame"},
    {"Item", 1102000107, "an icon frame"},
    {"Item", 1104000103, "a stamp"},
    {"Item", 1104000104, "a stamp"},
    {"Item", 1104000106, "a stamp of the first battle"},
    {"Item", 1104000109, "a stamp of the first battle"},
    {"Item", 1104000116, "a stamp"},
    {"Item", 1104000117, "a stamp"},
    {"Item", 1104000119, "a stamp of the first battle"},
    {"Item", 1104000122, "a stamp of the first battle"},
    {"Item", 1104000222, "a stamp"},
    {"Item", 1104000223, "a stamp"},
    {"Skin", 100100301001, "shown where a skin is unknown"},
};

// Status effects are looked up by the number of their type.
constexpr std::pair<std::string_view, int64_t> StatusNumbers[] = {
    {"AtkStatusCoef", 5},
    {"AtkStatusFix", 6},
    {"DefStatusCoef", 7},
    {"DefStatusFix", 8},
    {"MdefStatusCoef", 9},
    {"MdefStatusFix", 10},
    {"AtkSpdStatusCoef", 11},
    {"MoveSpdStatusCoef", 12},
    {"SummonCostCoef", 13},
    {"SummonCostFix", 14},
    {"Burn", 15},
    {"Freeze", 16},
    {"Paralysis", 17},
    {"Poison", 18},
    {"MoveSpdStatusFix", 19},
    {"InvalidBurn", 25},
    {"InvalidFreeze", 26},
    {"InvalidParalysis", 27},
    {"InvalidPoison", 28},
    {"InvalidAll", 29},
};

constexpr std::string_view ZoneKinds[] = {"N",  "E",  "S↑", "S→", "S↓", "S←", "A│", "A─", "A┌", "A┐", "A└",
                                          "A┘", "A├", "A┤", "A┬", "A┴", "A┼", "A1", "A2", "B1", "B2"};

// The cells of a grid text that count, in their order.
std::vector<std::string> GridCells(const std::string& text, int width, int height) {
  std::vector<std::string> cells;
  auto rows = base::Split(text, "/");
  for (int y = 0; y < std::min(height, int(rows.size())); ++y) {
    auto row = base::Split(rows[std::size_t(y)], ",");
    for (int x = 0; x < std::min(width, int(row.size())); ++x) cells.push_back(row[std::size_t(x)]);
  }
  return cells;
}

class WorldCheck {
public:
  WorldCheck(const World& world, Problems& problems) : world_(world), problems_(problems) {}

  void Run() {
    for (auto& named : NamedRows) {
      auto& table = world_.Of(named.table);
      if (!table.places.contains(named.id)) {
        problems_.push_back(
            {table.text.file, 1, fmt::format("the game needs the row {}: {}", named.id, named.use)});
      }
    }
    for (auto& effect : world_.RowsOf<SkillEffectObzekt>()) Effect(effect);
    for (auto& range : world_.RowsOf<RangeDataObzekt>()) Range(range);
    for (auto& zone : world_.RowsOf<CombatZoneObzekt>()) Grid(zone);
    for (auto& wave : world_.RowsOf<WaveObzekt>()) Wave(wave);
    for (auto& operation : world_.RowsOf<OperationObzekt>()) {
      auto groups = operation.WaveGroups();
      if (std::none_of(groups.begin(), groups.end(), [](int id) { return id > 0; }))
        Fail("Operation", operation.id, "has no waves");
    }
    for (auto& group : world_.RowsOf<WaveGroupObzekt>()) {
      auto waves = group.WaveIds();
      if (std::none_of(waves.begin(), waves.end(), [](int id) { return id > 0; }))
        Fail("WaveGroup", group.id, "has no waves");
    }
    Levels();
    Families();
    for (auto& skill : world_.RowsOf<ActiveSkillObzekt>()) SkillSteps("ActiveSkill", skill);
    for (auto& skill : world_.RowsOf<PassiveSkillObzekt>()) SkillSteps("PassiveSkill", skill);
    for (auto& item : world_.RowsOf<ItemObzekt>()) {
      if (item.type == "Stamina" && item.imageId != std::to_string(item.id)) {
        Fail("Item", item.id, "the picture of a stamina item is called by its id");
      }
    }
  }

private:
  void Effect(const SkillEffectObzekt::Obzekt& effect) {
    for (auto& [type, number] : StatusNumbers) {
      if (effect.type == type && effect.id != number) {
        Fail("SkillEffect", effect.id, fmt::format("{} has the id {}", type, number));
      }
    }
  }

  void Range(const RangeDataObzekt::Obzekt& range) {
    for (auto& zone : base::Split(range.relativeZones, "_")) {
      int x = 0, y = 0;
      auto end = zone.data() + zone.size();
      auto first = std::from_chars(zone.data(), end, x);
      if (first.ec != std::errc() || first.ptr == end || *first.ptr != ',' ||
          std::from_chars(first.ptr + 1, end, y).ptr != end) {
        Fail("RangeData", range.id, fmt::format("\"{}\" is no zone: expected 0,1", zone));
      }
    }
  }

  void Grid(const CombatZoneObzekt::Obzekt& zone) {
    if (zone.sizeX < 1 || zone.sizeY < 1) return Fail("CombatZone", zone.id, "has no size");
    auto need = std::size_t(zone.sizeX) * std::size_t(zone.sizeY);
    auto kinds = GridCells(zone.zone, zone.sizeX, zone.sizeY);
    auto places = GridCells(zone.placementData, zone.sizeX, zone.sizeY);
    if (kinds.size() < need)
      Fail("CombatZone", zone.id, fmt::format("zone has {} cells of {}", kinds.size(), need));
    if (places.size() < need)
      Fail("CombatZone", zone.id, fmt::format("placementData has {} cells of {}", places.size(), need));
    for (auto& kind : kinds) {
      if (std::find(std::begin(ZoneKinds), std::end(ZoneKinds), kind) == std::end(ZoneKinds)) {
        Fail("CombatZone", zone.id, fmt::format("\"{}\" is no kind of zone", kind));
      }
    }
    for (auto& place : places) {
      if (place.size() != 3 || place[1] != '_' ||
          std::string_view("NFBT").find(place[0]) == std::string_view::npos) {
        Fail("CombatZone", zone.id, fmt::format("\"{}\" is no placement: expected F_N", place));
      }
    }
  }

  void Wave(const WaveObzekt::Obzekt& wave) {
    auto* zone = Find<CombatZoneObzekt>(wave.combatZoneId);
    if (!zone) return;
    if (wave.fixedBossId > 0) {
      auto* boss = Find<FixedBossObzekt>(wave.fixedBossId);
      auto need = std::size_t(zone->sizeX * zone->sizeY);
      if (boss && GridCells(boss->zoneData, zone->sizeX, zone->sizeY).size() < need) {
        Fail("FixedBoss", boss->id, fmt::format("zoneData is smaller than the grid of wave {}", wave.id));
      }
    }
    int walking = 0, bosses = 0;
    for (auto [squadId, wait] : wave.Squads()) {
      auto* squad = squadId > 0 ? Find<EnemySquadObzekt>(squadId) : nullptr;
      if (!squad) continue;
      if (auto* track = Find<TrackObzekt>(squad->trackId)) Way(*track, *zone, wave.id);
      for (auto [enemyId, enemyWait] : squad->Members()) {
        auto* enemy = enemyId > 0 ? Find<EnemyObzekt>(enemyId) : nullptr;
        if (!enemy) continue;
        if (enemyWait < 1)
          Fail("EnemySquad", squad->id, "an enemy without a wait of 1 ms or more never comes");
        walking += enemy->moveType == "Walk";
        bosses += enemy->isBoss;
      }
    }
    if (!walking) Fail("Wave", wave.id, "nobody in it walks");
    if (bosses > 1) Fail("Wave", wave.id, "has more than one boss");
  }

  // Enemies come out of an S zone and go on to an E zone, one straight or diagonal line after the other.
  void Way(const TrackObzekt::Obzekt& track, const CombatZoneObzekt::Obzekt& zone, int64_t wave) {
    auto kinds = GridCells(zone.zone, zone.sizeX, zone.sizeY);
    auto kindAt = [&](int x, int y) {
      bool inside = x >= 0 && y >= 0 && x < zone.sizeX && y < zone.sizeY;
      auto at = std::size_t(x + y * zone.sizeX);
      return inside && at < kinds.size() ? kinds[at] : std::string();
    };
    int x = track.startX, y = track.startY;
    if (!kindAt(x, y).starts_with('S'))
      Fail("Track", track.id, fmt::format("does not start in an S zone of wave {}", wave));
    for (auto next : track.Destinations()) {
      if (next.wait < 0) continue;
      x = next.x, y = next.y;
      if (kindAt(x, y).empty())
        Fail("Track", track.id, fmt::format("leaves the grid of wave {} at {},{}", wave, x, y));
    }
    if (kindAt(x, y) != "E")
      Fail("Track", track.id, fmt::format("does not end in an E zone of wave {}", wave));
  }

  void Levels() {
    std::map<int64_t, std::vector<int>> groups;
    for (auto& level : world_.RowsOf<LevelTableObzekt>()) groups[level.groupId].push_back(level.level);
    for (auto& card : world_.RowsOf<CharacterCardObzekt>()) {
      auto& levels = groups[card.levelTableGroupId];
      for (int level = 1; level < card.maxLevel; ++level) {
        if (int(levels.size()) >= level && levels[std::size_t(level - 1)] == level) continue;
        Fail("CharacterCard", card.id,
             fmt::format("its level table {} lacks level {}", card.levelTableGroupId, level));
        break;
      }
      if (card.maxLevel <= card.minLevel) Fail("CharacterCard", card.id, "maxLevel is above minLevel");
    }
  }

  // The stages of a family stand in their order, and each that can be reached has a recipe. The screen also
  // shows the last stage as the next one, so a card that never evolves needs one too.
  void Families() {
    std::unordered_set<int64_t> recipes;
    for (auto& recipe : world_.RowsOf<EvolutionRecipesObzekt>()) recipes.insert(recipe.characterCardId);
    std::map<int64_t, std::vector<const CharacterCardObzekt::Obzekt*>> families;
    for (auto& card : world_.RowsOf<CharacterCardObzekt>()) families[card.uniqueCardId].push_back(&card);
    for (auto& [id, cards] : families) {
      for (std::size_t stage = 0; stage < cards.size(); ++stage) {
        auto& card = *cards[stage];
        if (card.evolutionNumber != int(stage))
          Fail("CharacterCard", card.id, fmt::format("is stage {} of its family", stage));
        if ((stage > 0 || cards.size() == 1) && !recipes.contains(card.id)) {
          Fail("CharacterCard", card.id, "no recipe in EvolutionRecipes leads to it");
        }
      }
    }
  }

  template <class Skill> void SkillSteps(std::string_view table, const Skill& skill) {
    if (recipeLevels_.empty()) {
      for (auto& recipe : world_.RowsOf<SkillLevelUpRecipesObzekt>())
        recipeLevels_.insert({recipe.groupId, recipe.level});
    }
    for (int level = 1; level < skill.maxLevel; ++level) {
      if (recipeLevels_.contains({skill.levelUpRecipeGroupId, level})) continue;
      return Fail(table, skill.id,
                  fmt::format("no recipe of group {} for level {}", skill.levelUpRecipeGroupId, level));
    }
  }

  template <class Container> const typename Container::Obzekt* Find(int64_t id) const {
    auto& table = world_.Of(Container::Name.substr(0, Container::Name.rfind("Obzekt")));
    auto place = table.places.find(id);
    return place == table.places.end() ? nullptr : &world_.RowsOf<Container>()[place->second];
  }
  void Fail(std::string_view table, int64_t id, std::string_view reason) {
    auto& where = world_.Of(table);
    auto line = where.sources[where.places.at(id)]->line;
    Problem problem{where.text.file, line, fmt::format("{}: {}", id, reason)};
    if (said_.insert(problem.Text()).second) problems_.push_back(std::move(problem));
  }

  const World& world_;
  Problems& problems_;
  std::set<std::pair<int64_t, int>> recipeLevels_;
  // Waves share tracks and bosses; each fault is told once.
  std::set<std::string> said_;
};

}

void CheckWorld(const World& world, Problems& problems) { WorldCheck(world, problems).Run(); }

}
