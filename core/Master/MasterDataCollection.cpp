/*
 * Holds the game's fixed tables and decides how they are filled. Two flags carry state from one
 * run to the next: `LoadError`, set when a finder misses a row, and `isHalfFilled`, set when a
 * fill is broken off. Either one makes the next `Initialize` load every listed table anew, and a
 * run that reaches its end clears both. The queries at the end return pointers to the tables' own
 * rows, not copies.
 */
#include "core/Master/MasterDataCollection.h"

#include <algorithm>
#include <unordered_set>

#include "base/Log.h"

namespace Vorn {

// A new table needs its declaration in the class, its definition here and a place in the list in
// `Initialize`; without the last it isn't filled.
ActiveSkillMaster MasterDataCollection::activeSkillMaster;
AwakeMaster MasterDataCollection::awakeMaster;
CharacterMaster MasterDataCollection::characterMaster;
CharacterCardMaster MasterDataCollection::characterCardMaster;
CombatZoneMaster MasterDataCollection::combatZoneMaster;
EnemyMaster MasterDataCollection::enemyMaster;
EnemySquadMaster MasterDataCollection::enemySquadMaster;
EvolutionRecipesMaster MasterDataCollection::evolutionRecipesMaster;
FixedBossMaster MasterDataCollection::fixedBossMaster;
FormationEffectMaster MasterDataCollection::formationEffectMaster;
LevelTableMaster MasterDataCollection::levelTableMaster;
GachaMaster MasterDataCollection::gachaMaster;
GachaPartLineupMaster MasterDataCollection::gachaLineupMaster;
GachaPartLineupItemMaster MasterDataCollection::gachaLineupItemMaster;
HonorMaster MasterDataCollection::honorMaster;
ItemMaster MasterDataCollection::itemMaster;
ObstacleCourseMaster MasterDataCollection::obstacleCourseMaster;
OperationMaster MasterDataCollection::operationMaster;
OperationSetMaster MasterDataCollection::operationSetMaster;
PlatformProductMaster MasterDataCollection::platformProductMaster;
QuestGroupMaster MasterDataCollection::questGroupMaster;
QuestMaster MasterDataCollection::questMaster;
RangeDataMaster MasterDataCollection::rangeDataMaster;
SkillEffectMaster MasterDataCollection::skillEffectMaster;
SkillLevelUpRecipesMaster MasterDataCollection::skillLevelUpRecipesMaster;
SkinMaster MasterDataCollection::skinMaster;
ScenarioGroupMaster MasterDataCollection::scenarioGroupMaster;
ScenarioMaster MasterDataCollection::scenarioMaster;
TacticsCardMaster MasterDataCollection::tacticsCardMaster;
TrackMaster MasterDataCollection::trackMaster;
TriggerDataMaster MasterDataCollection::triggerDataMaster;
PassiveSkillMaster MasterDataCollection::passiveSkillMaster;
UnitMaster MasterDataCollection::unitMaster;
WaveGroupMaster MasterDataCollection::waveGroupMaster;
WaveMaster MasterDataCollection::waveMaster;
BattleGroupMaster MasterDataCollection::battleGroupMaster;
BattleMaster MasterDataCollection::battleMaster;
BattleRewardMaster MasterDataCollection::battleRewardMaster;
ContributionRewardMaster MasterDataCollection::contributionRewardMaster;
SeasonMaster MasterDataCollection::seasonMaster;
SeasonRewardMaster MasterDataCollection::seasonRewardMaster;
StageMaster MasterDataCollection::stageMaster;
UserExpTableMaster MasterDataCollection::userExpTableMaster;
HelpMaster MasterDataCollection::helpMaster;

// The last Initialize was broken off by a bad record: the tables before it hold rows of an archive that is no
// good, and mustn't stay beside those of the next.
static bool isHalfFilled = false;

void MasterDataCollection::Initialize() try {
  // Read once, so that a miss on another thread during the fill can't change the way halfway
  // through the tables.
  bool isStale = LoadError;
  // The fold runs from left to right, so an exception from one table leaves all those after it
  // untouched.
  auto fill = [&](auto&... tables) { (Fill(tables, isStale), ...); };
  fill(platformProductMaster, activeSkillMaster, awakeMaster, characterMaster, characterCardMaster,
       combatZoneMaster, enemyMaster, enemySquadMaster, evolutionRecipesMaster, fixedBossMaster,
       levelTableMaster, gachaMaster, gachaLineupMaster, gachaLineupItemMaster, honorMaster, itemMaster,
       obstacleCourseMaster, operationMaster, operationSetMaster, questGroupMaster, questMaster,
       rangeDataMaster, skillEffectMaster, skillLevelUpRecipesMaster, skinMaster, scenarioGroupMaster,
       scenarioMaster, tacticsCardMaster, trackMaster, triggerDataMaster, passiveSkillMaster, unitMaster,
       waveGroupMaster, waveMaster, battleGroupMaster, battleMaster, battleRewardMaster,
       contributionRewardMaster, seasonMaster, seasonRewardMaster, stageMaster, userExpTableMaster,
       helpMaster);
  isHalfFilled = false;
  LoadError = false;
} catch (...) {
  // `LoadError` stays as it was, so a reload that was due is still due next time.
  isHalfFilled = true;
  throw;
}

// With neither flag set, filled tables are left alone. After a miss, a bad record is logged and
// the next table gets its turn. After a broken run alone, a bad record is thrown on to
// `Initialize`. If the third table fails on a first login, the next run therefore loads the first
// two again as well.
template <class Table> void MasterDataCollection::Fill(Table& table, bool isStale) {
  if (!isStale && !isHalfFilled) return table.Initialize(false);
  try {
    table.InitializeFromBeit(detail::LoadTable(Table::Name));
  } catch (const BeitLeader::BeitError&) {
    if (!isStale) throw;
    // The rows of before are better than none.
    base::Log::CurrentException(Table::Name);
  }
}

void MasterDataCollection::ReportMissingRow() {
  base::Log::Mistake("A master row is missing; the line before this one in the log names it");
  // `exchange` returns the old value, so of several threads that miss rows at once just one calls
  // the hook. The flag is set even without a hook, and the next `Initialize` still reloads.
  if (!LoadError.exchange(true) && MissingRow) MissingRow();
}

// With ids 30, 10 and 20 in a family this gives 10, wherever it stands in the table. Without cards
// `min_element` returns the end, which becomes null, and no missing row is reported.
const CharacterCardMaster::Row* MasterDataCollection::CharacterCardBaceByUniqueCard(int64_t uniqueCardId) {
  auto cards = CharacterCardsByUniqueCardId(uniqueCardId);
  auto first = std::min_element(cards.begin(), cards.end(), [](auto* a, auto* b) { return a->id < b->id; });
  return first == cards.end() ? nullptr : *first;
}

base::List<const CharacterCardMaster::Row*> MasterDataCollection::GetCharacterCardsUniqueList() {
  auto firsts = RowsOf<CharacterCardMaster>::Empty();
  std::unordered_set<int64_t> seen;
  for (auto& card : characterCardMaster.All()) {
    // `second` is true only when the id is new: families 7, 7, 9, 7 give the first and third rows.
    // Table order decides here, not the smallest id.
    if (seen.insert(card.uniqueCardId).second) firsts.push_back(&card);
  }
  return firsts;
}

base::List<const CharacterCardMaster::Row*>
MasterDataCollection::CharacterCardsByCharacterId(int64_t characterId) {
  // Starts as an empty list rather than an absent one, so a character without cards gives a list
  // that can be walked.
  auto cards = RowsOf<CharacterCardMaster>::Empty();
  for (auto& card : characterCardMaster.All()) {
    if (card.characterId == characterId) cards.push_back(&card);
  }
  return cards;
}

}
