#pragma once

// Where the rest of the game asks for its fixed data.
//
// Somebody who asks for a row by its id needs it: the id came from the server or from another row. When the
// row is missing, the data on this device is older than the server's. The player is told so once and sent to
// the title, where the next login fetches the new data; until then whoever asked gets nothing and goes on.
// `MissingRow` is that hook. The queries below the finders answer for themselves what they don't find.
//
// A worker fills the tables during the login, all others read them; a table that isn't filled yet reads as
// empty.

#include <atomic>
#include <functional>

#include "core/Master/AllTables.h"

namespace Vorn {

class MasterDataCollection {
  template <class Table> using RowOf = const typename Table::Row*;
  template <class Table> using RowsOf = base::List<RowOf<Table>>;

public:
  // Fills every table but `formationEffectMaster` from the opened archive. Tables that are filled stay as
  // they are, unless a row was missed since: then all of them take what the archive has now.
  static void Initialize();

  // Whether a row has been missed since the tables were filled.
  static inline std::atomic<bool> LoadError = false;
  // Called on the thread that missed a row, once until the next Initialize.
  static inline std::function<void()> MissingRow;

  static auto* FindActiveSkill(int64_t id) { return Check(activeSkillMaster.FindById(id)); }
  static auto* FindAwake(int64_t id) { return Check(awakeMaster.FindById(id)); }
  static auto* FindCharacter(int64_t id) { return Check(characterMaster.FindById(id)); }
  static auto* FindCharacterCard(int64_t id) { return Check(characterCardMaster.FindById(id)); }
  static auto* FindCombatZone(int64_t id) { return Check(combatZoneMaster.FindById(id)); }
  static auto* FindEnemy(int64_t id) { return Check(enemyMaster.FindById(id)); }
  static auto* FindEnemySquad(int64_t id) { return Check(enemySquadMaster.FindById(id)); }
  static auto* FindEvolutionRecipes(int64_t id) { return Check(evolutionRecipesMaster.FindById(id)); }
  static auto* FindFixedBoss(int64_t id) { return Check(fixedBossMaster.FindById(id)); }
  static auto* FindHonor(int64_t id) { return Check(honorMaster.FindById(id)); }
  static auto* FindItem(int64_t id) { return Check(itemMaster.FindById(id)); }
  static auto* FindOperation(int64_t id) { return Check(operationMaster.FindById(id)); }
  static auto* FindPlatformProduct(int64_t id) { return Check(platformProductMaster.FindById(id)); }
  static auto* FindQuestGroup(int64_t id) { return Check(questGroupMaster.FindById(id)); }
  static auto* FindQuest(int64_t id) { return Check(questMaster.FindById(id)); }
  static auto* FindRangeData(int64_t id) { return Check(rangeDataMaster.FindById(id)); }
  static auto* FindSkillEffect(int64_t id) { return Check(skillEffectMaster.FindById(id)); }
  static auto* FindSkillLevelUpRecipes(int64_t id) { return Check(skillLevelUpRecipesMaster.FindById(id)); }
  static auto* FindSkin(int64_t id) { return Check(skinMaster.FindById(id)); }
  static auto* FindScenarioGroup(int64_t id) { return Check(scenarioGroupMaster.FindById(id)); }
  static auto* FindScenario(int64_t id) { return Check(scenarioMaster.FindById(id)); }
  static auto* FindTacticsCard(int64_t id) { return Check(tacticsCardMaster.FindById(id)); }
  static auto* FindTrack(int64_t id) { return Check(trackMaster.FindById(id)); }
  static auto* FindTriggerData(int64_t id) { return Check(triggerDataMaster.FindById(id)); }
  static auto* FindPassiveSkill(int64_t id) { return Check(passiveSkillMaster.FindById(id)); }
  static auto* FindUnit(int64_t id) { return Check(unitMaster.FindById(id)); }
  static auto* FindWaveGroup(int64_t id) { return Check(waveGroupMaster.FindById(id)); }
  static auto* FindWave(int64_t id) { return Check(waveMaster.FindById(id)); }
  static auto* FindBattleGroup(int64_t id) { return Check(battleGroupMaster.FindById(id)); }
  static auto* FindBattle(int64_t id) { return Check(battleMaster.FindById(id)); }
  static auto* FindBattleReward(int64_t id) { return Check(battleRewardMaster.FindById(id)); }
  static auto* FindContributionReward(int64_t id) { return Check(contributionRewardMaster.FindById(id)); }
  static auto* FindSeason(int64_t id) { return Check(seasonMaster.FindById(id)); }
  static auto* FindSeasonReward(int64_t id) { return Check(seasonRewardMaster.FindById(id)); }
  static auto* FindStage(int64_t id) { return Check(stageMaster.FindById(id)); }
  static auto* FindExpTable(int64_t id) { return Check(userExpTableMaster.FindById(id)); }
  static RowOf<EvolutionRecipesMaster> FindEvolutionRecipesByCharacterCardId(int64_t characterCardId) {
    return Check(evolutionRecipesMaster.FindEvolutionRecipesByCharacterCardId(characterCardId));
  }

  static RowsOf<CharacterCardMaster> CharacterCardsByUniqueCardId(int64_t uniqueCardId) {
    return characterCardMaster.FindCharacterCardsByUniqueCardId(uniqueCardId);
  }
  // The first stage of a card family: the one with the smallest id.
  static RowOf<CharacterCardMaster> CharacterCardBaceByUniqueCard(int64_t uniqueCardId);
  // The first row of each card family.
  static RowsOf<CharacterCardMaster> GetCharacterCardsUniqueList();
  static RowsOf<CharacterCardMaster> CharacterCardsByCharacterId(int64_t characterId);
  static Rows<CharacterMaster::Row> GetAllCharacterList() { return characterMaster.All(); }
  static Rows<ScenarioGroupMaster::Row> ScenarioGroups() { return scenarioGroupMaster.All(); }
  static RowsOf<ScenarioMaster> FindScenariosByGroupId(int64_t groupId) {
    return scenarioMaster.FindScenariosByGroupId(groupId);
  }
  static RowsOf<SkillLevelUpRecipesMaster> FindSkillLevelUpRecipesByGroupId(int64_t groupId) {
    return skillLevelUpRecipesMaster.FindSkillLevelUpRecipesByGroupId(groupId);
  }
  static base::List<int64_t> OperationIds() { return operationMaster.Ids(); }
  static RowsOf<ItemMaster> FindItemsByType(const base::Text& type) {
    return itemMaster.FindItemsByType(type);
  }
  static Rows<ItemMaster::Row> GetAllItems() { return itemMaster.All(); }
  static RowsOf<LevelTableMaster> FindLevelTableByGroupId(int64_t groupId) {
    return levelTableMaster.FindLevelTablesByGroupId(groupId);
  }
  static Rows<UserExpTableMaster::Row> GetAllUserExpTables() { return userExpTableMaster.All(); }
  static RowOf<HonorMaster> CheckHonorInfo(int64_t id) { return honorMaster.FindMasterHonor(id); }
  static Rows<BattleRewardMaster::Row> GetAllBattleRewardInfo() { return battleRewardMaster.All(); }
  static Rows<BattleMaster::Row> GetAllBattleInfo() { return battleMaster.All(); }
  static RowsOf<PlatformProductMaster> GetPlatformProducts() {
    return platformProductMaster.GetPlatformProducts();
  }
  static RowOf<SkinMaster> GetSkinInfo(int64_t skinId) { return skinMaster.FindById(skinId); }
  static Rows<HelpMaster::Row> GetHelpInfo() { return helpMaster.All(); }

  static ActiveSkillMaster activeSkillMaster;
  static AwakeMaster awakeMaster;
  static CharacterMaster characterMaster;
  static CharacterCardMaster characterCardMaster;
  static CombatZoneMaster combatZoneMaster;
  static EnemyMaster enemyMaster;
  static EnemySquadMaster enemySquadMaster;
  static EvolutionRecipesMaster evolutionRecipesMaster;
  static FixedBossMaster fixedBossMaster;
  static FormationEffectMaster formationEffectMaster;
  static LevelTableMaster levelTableMaster;
  static GachaMaster gachaMaster;
  static GachaPartLineupMaster gachaLineupMaster;
  static GachaPartLineupItemMaster gachaLineupItemMaster;
  static HonorMaster honorMaster;
  static ItemMaster itemMaster;
  static ObstacleCourseMaster obstacleCourseMaster;
  static OperationMaster operationMaster;
  static OperationSetMaster operationSetMaster;
  static PlatformProductMaster platformProductMaster;
  static QuestGroupMaster questGroupMaster;
  static QuestMaster questMaster;
  static RangeDataMaster rangeDataMaster;
  static SkillEffectMaster skillEffectMaster;
  static SkillLevelUpRecipesMaster skillLevelUpRecipesMaster;
  static SkinMaster skinMaster;
  static ScenarioGroupMaster scenarioGroupMaster;
  static ScenarioMaster scenarioMaster;
  static TacticsCardMaster tacticsCardMaster;
  static TrackMaster trackMaster;
  static TriggerDataMaster triggerDataMaster;
  static PassiveSkillMaster passiveSkillMaster;
  static UnitMaster unitMaster;
  static WaveGroupMaster waveGroupMaster;
  static WaveMaster waveMaster;
  static BattleGroupMaster battleGroupMaster;
  static BattleMaster battleMaster;
  static BattleRewardMaster battleRewardMaster;
  static ContributionRewardMaster contributionRewardMaster;
  static SeasonMaster seasonMaster;
  static SeasonRewardMaster seasonRewardMaster;
  static StageMaster stageMaster;
  static UserExpTableMaster userExpTableMaster;
  static HelpMaster helpMaster;

private:
  template <class Row> static const Row* Check(const Row* row) {
    if (!row) ReportMissingRow();
    return row;
  }
  static void ReportMissingRow();
  template <class Table> static void Fill(Table& table, bool isStale);
};

}
