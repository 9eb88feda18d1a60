#include <algorithm>
#include <charconv>
#include <set>
#include <unordered_set>

#include <fmt/format.h>

#include "base/Utf.h"
#include "core/Cards/CardServiceHelper.h"
#include "tools/pack/SkinPart.h"
#include "tools/pack/World.h"

namespace pack {

namespace {

// The first battle is scripted: it points at zones by their numbers, and two helpers summon themselves.
constexpr int64_t LessonBattle = 9001;
constexpr int LessonWidth = 7, LessonHeight = 8;
struct LessonZone {
  int x, y;
  // The helper's card, or the row of the card that the player is told to put there.
  int64_t card;
  std::string_view row;
};
constexpr LessonZone LessonZones[] = {
    {4, 5, 0, "A"}, {6, 5, 0, "B"}, {6, 7, 101006030, ""}, {2, 7, 101012030, ""}};

// Shown where a fighter's own can't be had.
constexpr int64_t FallbackModel = 101001010;
// What screens look for among the items.
constexpr std::string_view ItemTypes[] = {"Enhancement", "Stamina",    "Stamp",
                                          "CircleIcon",  "PlayerIcon", "IconFrame"};

// Rows that the program asks for by their number.
struct NamedRow {
  std::string_view table;
  int64_t id;
  std::string_view use;
};
constexpr NamedRow NamedRows[] = {
    {"Battle", LessonBattle, "the first battle"},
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

// What changes the speed of walkers: speed, freeze, fixed speed.
constexpr int64_t SpeedEffects[] = {12, 16, 19};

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

bool IsNumber(const std::string& text) {
  int number = 0;
  auto [rest, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  return error == std::errc() && rest == text.data() + text.size();
}

// Summoning and score class: F_N.
bool IsPlacement(std::string_view cell) {
  auto isAmong = [](char letter, std::string_view letters) { return letters.find(letter) != letters.npos; };
  return cell.size() == 3 && isAmong(cell[0], "NFBT") && cell[1] == '_' && isAmong(cell[2], "NCA");
}

// Empty outside the grid.
std::string CellAt(const CombatZoneObzekt::Obzekt& zone, const std::string& grid, int x, int y) {
  if (x < 0 || y < 0 || x >= zone.sizeX || y >= zone.sizeY) return "";
  auto cells = GridCells(grid, zone.sizeX, zone.sizeY);
  auto at = std::size_t(x + y * zone.sizeX);
  return at < cells.size() ? cells[at] : "";
}

class WorldCheck {
public:
  WorldCheck(const World& world, Problems& problems) : world_(world), problems_(problems) {}

  void Run() {
    Named();
    for (auto& effect : world_.RowsOf<SkillEffectObzekt>()) Effect(effect);
    for (auto& range : world_.RowsOf<RangeDataObzekt>()) Zones("RangeData", range.id, range.relativeZones);
    for (auto& effect : world_.RowsOf<FormationEffectObzekt>())
      Zones("FormationEffect", effect.id, effect.relativeZones);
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
    if (auto* battle = Find<BattleObzekt>(LessonBattle)) Lesson(*battle);
    for (auto& stage : world_.RowsOf<StageObzekt>()) StageBoss(stage);
    for (auto& card : world_.RowsOf<CharacterCardObzekt>()) Clothes(card);
    Levels();
    Families();
    for (auto& skill : world_.RowsOf<ActiveSkillObzekt>()) SkillRow("ActiveSkill", skill);
    for (auto& skill : world_.RowsOf<PassiveSkillObzekt>()) SkillRow("PassiveSkill", skill);
    for (auto& item : world_.RowsOf<ItemObzekt>()) {
      if (item.type == "Stamina" && item.imageId != std::to_string(item.id)) {
        Fail("Item", item.id, "the picture of a stamina item is called by its id");
      }
    }
  }

private:
  void Named() {
    for (auto& [table, id, use] : NamedRows) {
      if (!world_.Of(table).places.contains(id)) Lack(table, fmt::format("the row {}: {}", id, use));
    }
    for (auto type : ItemTypes) {
      auto isOfType = [&](auto& item) { return item.type == type; };
      if (std::ranges::none_of(world_.RowsOf<ItemObzekt>(), isOfType))
        Lack("Item", fmt::format("an item of the type {}", type));
    }
    auto isFallback = [](auto& skin) {
      return PartOf(skin) == SkinPart::Model && skin.modelId == FallbackModel;
    };
    if (std::ranges::none_of(world_.RowsOf<SkinObzekt>(), isFallback))
      Lack("Skin", fmt::format("the model {}", FallbackModel));
  }

  void Effect(const SkillEffectObzekt::Obzekt& effect) {
    for (auto& [type, number] : StatusNumbers) {
      if (effect.type == type && effect.id != number) {
        Fail("SkillEffect", effect.id, fmt::format("{} has the id {}", type, number));
      }
    }
  }

  void Zones(std::string_view table, int64_t id, const std::string& zones) {
    for (auto& zone : base::Split(zones, "_")) {
      auto numbers = base::Split(zone, ",");
      if (numbers.size() != 2 || !std::ranges::all_of(numbers, IsNumber))
        Fail(table, id, fmt::format("\"{}\" is no zone: expected 0,1", zone));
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
      if (!IsPlacement(place)) {
        Fail("CombatZone", zone.id, fmt::format("\"{}\" is no placement: expected F_N", place));
      }
    }
  }

  void Wave(const WaveObzekt::Obzekt& wave) {
    auto* zone = Find<CombatZoneObzekt>(wave.combatZoneId);
    if (!zone) return;
    if (auto* boss = Find<FixedBossObzekt>(wave.fixedBossId)) Stronghold(*boss, *zone, wave.id);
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

  void Stronghold(const FixedBossObzekt::Obzekt& boss, const CombatZoneObzekt::Obzekt& zone, int64_t wave) {
    auto groups = GridCells(boss.zoneData, zone.sizeX, zone.sizeY);
    if (int(groups.size()) < zone.sizeX * zone.sizeY)
      Fail("FixedBoss", boss.id, fmt::format("zoneData is smaller than the grid of wave {}", wave));
    for (auto& group : groups) {
      if (group != "N" && group != "A" && group != "B")
        Fail("FixedBoss", boss.id, fmt::format("\"{}\" is none of N|A|B", group));
    }
  }

  // The waves with which a battle may begin.
  std::vector<const WaveObzekt::Obzekt*> FirstWaves(const BattleObzekt::Obzekt& battle) const {
    std::vector<const WaveObzekt::Obzekt*> waves;
    auto* operation = Find<OperationObzekt>(battle.operationId);
    if (!operation) return waves;
    for (int32_t groupId : operation->WaveGroups()) {
      auto* group = Find<WaveGroupObzekt>(groupId);
      if (!group) continue;
      for (int32_t id : group->WaveIds()) {
        if (auto* wave = Find<WaveObzekt>(id)) waves.push_back(wave);
      }
      break;
    }
    return waves;
  }

  void Lesson(const BattleObzekt::Obzekt& battle) {
    for (auto* wave : FirstWaves(battle)) {
      auto* zone = Find<CombatZoneObzekt>(wave->combatZoneId);
      if (!zone) continue;
      if (zone->sizeX < LessonWidth || zone->sizeY < LessonHeight) {
        Fail("CombatZone", zone->id,
             fmt::format("the first battle needs {} by {} zones", LessonWidth, LessonHeight));
        continue;
      }
      for (auto& [x, y, card, told] : LessonZones) {
        auto* helper = Find<CharacterCardObzekt>(card);
        std::string row = helper ? helper->sectionType.Str() : std::string(told);
        if (CellAt(*zone, zone->zone, x, y).starts_with(row) &&
            !CellAt(*zone, zone->placementData, x, y).starts_with('N'))
          continue;
        Fail("CombatZone", zone->id,
             fmt::format("the first battle summons a unit of the row {} to {},{}", row, x, y));
      }
    }
  }

  // What is worn off a stage's boss is kept from battle to battle, but only for one that walks in the first
  // wave.
  void StageBoss(const StageObzekt::Obzekt& stage) {
    for (auto& group : world_.RowsOf<BattleGroupObzekt>()) {
      if (group.groupId != stage.bossBattleGroupId) continue;
      for (int64_t id :
           {group.battle1Id, group.battle2Id, group.battle3Id, group.battle4Id, group.battle5Id}) {
        auto* battle = Find<BattleObzekt>(id);
        auto hasBoss = [&](auto* wave) { return Walks(stage.bossEnemyId, *wave); };
        if (battle && !std::ranges::all_of(FirstWaves(*battle), hasBoss))
          Fail("Stage", stage.id, fmt::format("its boss is in no squad of the first wave of battle {}", id));
      }
    }
  }

  bool Walks(int64_t enemyId, const WaveObzekt::Obzekt& wave) const {
    return std::ranges::any_of(wave.Squads(), [&](auto& slot) {
      auto* squad = Find<EnemySquadObzekt>(slot.enemySquadId);
      return squad &&
             std::ranges::count(squad->Members(), enemyId, &EnemySquadObzekt::Obzekt::Member::enemyId);
    });
  }

  void Clothes(const CharacterCardObzekt::Obzekt& card) {
    auto* model = Find<SkinObzekt>(IdIn(card.modelName));
    if (model && PartOf(*model) != SkinPart::Model)
      Fail("CharacterCard", card.id, "modelName is no whole figure");
    for (auto* hand : {&card.leftHandWeaponId, &card.rightHandWeaponId}) {
      auto* weapon = Find<SkinObzekt>(IdIn(*hand));
      if (weapon && weapon->weaponType != card.weaponType)
        Fail("CharacterCard", card.id, fmt::format("what it holds is no {}", card.weaponType.Str()));
    }
  }

  // Enemies come out of an S zone and go on to an E zone, one straight or diagonal line after the other.
  void Way(const TrackObzekt::Obzekt& track, const CombatZoneObzekt::Obzekt& zone, int64_t wave) {
    auto kindAt = [&](int x, int y) { return CellAt(zone, zone.zone, x, y); };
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
        if (stage > 0 && IsWeaker(card, *cards[stage - 1]))
          Fail("CharacterCard", card.id, "evolving into it takes strength away");
      }
    }
  }

  // A card evolves at its highest level, and keeps that level.
  static bool IsWeaker(const CharacterCardObzekt::Obzekt& next, const CharacterCardObzekt::Obzekt& before) {
    auto falls = [&](auto low, auto high, auto bonus) {
      auto valueIn = [&](auto& card) {
        return Vorn::CardServiceHelper::CalcCurrentValue(before.maxLevel, card.growthKind, card.minLevel,
                                                         card.maxLevel, card.*low, card.*high,
                                                         bonus ? card.*bonus : 0);
      };
      return valueIn(next) < valueIn(before);
    };
    using Card = CharacterCardObzekt::Obzekt;
    constexpr int32_t Card::* none = nullptr;
    return falls(&Card::maxHpMin, &Card::maxHpMax, &Card::levelMaxHpBonus) ||
           falls(&Card::attackMin, &Card::attackMax, &Card::levelMaxAttackBonus) ||
           falls(&Card::defenseMin, &Card::defenseMax, none) ||
           falls(&Card::forceDefenseMin, &Card::forceDefenseMax, none);
  }

  template <class Skill> void SkillRow(std::string_view table, const Skill& skill) {
    for (auto& effect : skill.Effects()) {
      if (effect.skillEffectId >= 0 && effect.rangeDataId < 1)
        Fail(table, skill.id, "an effect has no range");
      auto* range = Find<RangeDataObzekt>(effect.rangeDataId);
      if (range && range->pickType.Str().starts_with("Enemy") &&
          std::ranges::count(SpeedEffects, effect.skillEffectId))
        Fail(table, skill.id, "changes the speed of beasts, which throws them back on their way");
    }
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
    return world_.Find<Container>(id);
  }
  void Lack(std::string_view table, std::string_view what) {
    problems_.push_back({world_.Of(table).text.file, 1, fmt::format("the game needs {}", what)});
  }
  void Fail(std::string_view table, int64_t id, std::string_view reason) {
    auto& where = world_.Of(table);
    auto problem = where.ProblemOf(where.places.at(id), fmt::format("{}: {}", id, reason));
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
