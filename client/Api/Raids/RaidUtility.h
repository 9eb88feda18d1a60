#pragma once

// Turns rooms and master rows into what the raid screens show. A master row that is missing gives an empty
// text, 0 or no enemies; the finder has shown its dialog.

#include <vector>

#include "client/Api/Raids/RaidStanbyDatum.h"
#include "core/Master/MasterDataCollection.h"
#include "core/Shared/Hubs/RoomInfo.h"

namespace Vorn {

// None is the row that creates a room, External the one that leads to rooms of other circles.
ENUM(RaidRoomState, None, External, Entry, Invite, Sortie)
ENUM(RaidBossState, None, Appear, Fighting)

// One row of the room list.
struct RaidRoomCellDatum {
  RaidRoomState state = {};
  base::Text stageName = "";
  RaidDifficulty difficulty = {};
  RaidBossState bossState = {};
  std::vector<base::Text> playerNames;
  int32_t stamina = 0;
  base::Text roomId = "";
};

using EnemyRows = std::vector<const EnemyObzekt::Obzekt*>;

// One battle that is offered for a new room.
struct RaidDifficultyCellDatum {
  RaidDifficulty difficulty = {};
  EnemyRows enemys;
  VORN::Ref<VORN::BattleInfo> battleInfo = VORN::BattleInfo();
};

class RaidUtility {
public:
  // Easy for any text that names no difficulty exactly.
  static RaidDifficulty ToRaidDifficulty(const base::Text& label);
  static RaidDifficultyCellDatum ToDifficultyDellDatum(const VORN::Ref<VORN::BattleInfo>& battleInfo);

  // Each enemy once, in the order of first appearance.
  static EnemyRows GetEnemys(const BattleObzekt::Obzekt& battle);
  static EnemyRows GetWaveGroupEnemys(int64_t id);
  static EnemyRows GetWaveEnemys(int64_t id);
  static EnemyRows GetSquadEnemys(int64_t id);

  static RaidRoomCellDatum ToRaidCircleCellDatum(const VORN::RoomInfo& room);
  static RaidRoomState GetState(const VORN::RoomInfo& room);
  // One row for each room, in their order, and then the row that creates one.
  static std::vector<RaidRoomCellDatum> ToRows(const VORN::RoomListInfo& rooms);
  // What the lobby is told of a room. The tutorial's room has no stage, and so no stage name.
  static RaidStanbyDatum ToRaidStanbyDatum(const VORN::RoomInfo& room);
};

}
