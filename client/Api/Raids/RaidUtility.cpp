/*
 * Follows master data from a battle down to its enemies, and turns the server's rooms into rows
 * for the list and the lobby. The enemy walk goes from operation to wave groups, waves, squads and
 * members; each level gathers its own list by passing the next level's function to AddEnemies.
 * Room rows take difficulty and stamina from the battle's master row, and keep their defaults when
 * it is missing. What state a room shows depends on the player's own id, which RaidManager
 * supplies.
 */
#include "client/Api/Raids/RaidUtility.h"

#include <algorithm>

#include "client/Api/Raids/RaidManager.h"

namespace Vorn {

using namespace VORN;

namespace {

// Adds the enemies below one id of a row, unless the id is an empty slot or an enemy is listed already.
void AddEnemies(EnemyRows& enemies, int64_t id, EnemyRows (*walk)(int64_t)) {
  if (id < 1) return;
  for (auto* enemy : walk(id)) {
    // Enemies are compared by the address of their master row. As this happens at every level,
    // waves with A, B and B, C give A, B, C for the group, and a second group with C adds nothing.
    if (!std::ranges::count(enemies, enemy)) enemies.push_back(enemy);
  }
}

// The end of the walk: wraps one row in a list, so that it fits the function pointer that
// AddEnemies takes.
EnemyRows FindEnemy(int64_t id) {
  auto* enemy = MasterDataCollection::FindEnemy(id);
  return enemy ? EnemyRows{enemy} : EnemyRows();
}

base::Text StageName(int64_t stageId) {
  auto* stage = MasterDataCollection::FindStage(stageId);
  return stage ? stage->name : "";
}

bool IsFightingBoss(const RoomInfo& room) {
  return room.BattleInfo->IsBossBattle && room.RoomState == RoomState::InBattle;
}

}

RaidDifficulty RaidUtility::ToRaidDifficulty(const Text& label) {
  // Easy is left out because it is the fallback below. The comparison is by exact spelling: "Hard"
  // gives Hard, while "hard" ends as Easy.
  for (auto difficulty : {RaidDifficulty::Normal, RaidDifficulty::Hard, RaidDifficulty::Vulcrest}) {
    if (base::EnumName(difficulty) == std::string_view(label)) return difficulty;
  }
  return RaidDifficulty::Easy;
}

RaidDifficultyCellDatum RaidUtility::ToDifficultyDellDatum(const Ref<BattleInfo>& battleInfo) {
  auto* battle = MasterDataCollection::FindBattle(battleInfo->BattleId);
  // The cell still carries the server's record, with Easy and no enemies beside it.
  if (!battle) return {.battleInfo = battleInfo};
  return {ToRaidDifficulty(battle->difficultyType), GetEnemys(*battle), battleInfo};
}

EnemyRows RaidUtility::GetEnemys(const BattleObzekt::Obzekt& battle) {
  EnemyRows enemies;
  if (auto* operation = MasterDataCollection::FindOperation(battle.operationId)) {
    for (int64_t id : operation->WaveGroups()) AddEnemies(enemies, id, GetWaveGroupEnemys);
  }
  return enemies;
}

EnemyRows RaidUtility::GetWaveGroupEnemys(int64_t id) {
  EnemyRows enemies;
  if (auto* group = MasterDataCollection::FindWaveGroup(id)) {
    for (int64_t waveId : group->WaveIds()) AddEnemies(enemies, waveId, GetWaveEnemys);
  }
  return enemies;
}

EnemyRows RaidUtility::GetWaveEnemys(int64_t id) {
  EnemyRows enemies;
  if (auto* wave = MasterDataCollection::FindWave(id)) {
    for (auto& slot : wave->Squads()) AddEnemies(enemies, slot.enemySquadId, GetSquadEnemys);
  }
  return enemies;
}

EnemyRows RaidUtility::GetSquadEnemys(int64_t id) {
  EnemyRows enemies;
  if (auto* squad = MasterDataCollection::FindEnemySquad(id)) {
    for (auto& slot : squad->Members()) AddEnemies(enemies, slot.enemyId, FindEnemy);
  }
  return enemies;
}

RaidRoomCellDatum RaidUtility::ToRaidCircleCellDatum(const RoomInfo& room) {
  RaidRoomCellDatum row{
      .state = GetState(room), .stageName = StageName(room.BattleInfo->StageId), .roomId = room.RoomId};
  if (auto* battle = MasterDataCollection::FindBattle(room.BattleInfo->BattleId)) {
    row.difficulty = ToRaidDifficulty(battle->difficultyType);
    row.stamina = battle->stamina;
  }
  // Other battles keep None. A boss room that still waits shows Appear, and Fighting once it is in
  // battle.
  if (room.BattleInfo->IsBossBattle)
    row.bossState = IsFightingBoss(room) ? RaidBossState::Fighting : RaidBossState::Appear;
  for (auto& member : room.RoomMembers) row.playerNames.push_back(member->Name);
  return row;
}

RaidRoomState RaidUtility::GetState(const RoomInfo& room) {
  auto isSelf = [selfId = RaidManager::SelfId()](auto& member) { return member->UserId == selfId; };
  // Checked first, so an invited player sees Invite even when the room is already in battle.
  if (std::ranges::any_of(room.InvitedMembers, isSelf)) return RaidRoomState::Invite;
  return room.RoomState == RoomState::InBattle ? RaidRoomState::Sortie : RaidRoomState::Entry;
}

std::vector<RaidRoomCellDatum> RaidUtility::ToRows(const RoomListInfo& rooms) {
  std::vector<RaidRoomCellDatum> rows;
  for (auto& room : rooms.List) rows.push_back(ToRaidCircleCellDatum(*room));
  // Left at its defaults, as state None is what marks the creating row. Only the boss state is
  // filled in.
  auto& create = rows.emplace_back();
  if (RaidManager::IsBoss()) {
    // One boss room in battle is enough: with one waiting and one fighting, the creating row shows
    // Fighting.
    bool isFought = std::ranges::any_of(rooms.List, [](auto& room) { return IsFightingBoss(*room); });
    create.bossState = isFought ? RaidBossState::Fighting : RaidBossState::Appear;
  }
  return rows;
}

RaidStanbyDatum RaidUtility::ToRaidStanbyDatum(const RoomInfo& room) {
  RaidStanbyDatum datum{.isBoss = room.BattleInfo->IsBossBattle};
  // An id of 0 must not reach the finder, which would show its dialog for a room that rightly has
  // no stage.
  if (room.BattleInfo->StageId) datum.stageName = StageName(room.BattleInfo->StageId);
  if (auto* battle = MasterDataCollection::FindBattle(room.BattleInfo->BattleId)) {
    datum.RaidDifficulty = ToRaidDifficulty(battle->difficultyType);
    datum.recommendLevel = battle->stageLevel;
    datum.OperationId = battle->operationId;
  }
  // Only members who have joined are listed, not the invited ones. Their joinIndex stays 3, so
  // they leave here without a seat.
  for (auto& member : room.RoomMembers) {
    datum.entryPlayers.push_back(
        {.id = member->UserId,
         .name = member->Name,
         .EntryPlayerState = member->IsRoomReady ? EntryPlayerState::Stanby : EntryPlayerState::Entry,
         .frontUnits = member->UserCharacterCardInfo,
         .isMaster = member->IsRoomMaster});
  }
  return datum;
}

}
