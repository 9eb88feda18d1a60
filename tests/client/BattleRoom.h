#pragma once

// A battle room as the lobby leaves it, for the screens of a battle and of its result. The player is user 7.

#include "client/Api/Battle/BattleMode.h"
#include "client/Net/BattleHubHandlerConverter.h"
#include "core/Battle/BattleData.h"
#include "tests/client/Screen.h"

namespace Vorn {

struct BattleRoom : Screen {
  static constexpr int64_t Self = 7, Lower = 3, Higher = 9;

  void TearDown() override {
    Screen::TearDown();
    Battle::BattleData::Delete();
  }

  // The first card is the favourite.
  static void AddMember(int64_t userId, const char* name, std::initializer_list<int64_t> cardIds) {
    VORN::RoomMember member;
    member.UserId = userId, member.Name = name, member.FavoriteCaracterCardId = *cardIds.begin();
    for (int64_t id : cardIds) {
      member.UserCharacterCardInfo.push_back(
          VORN::UserCardInfo{.Id = userId * 1000 + std::ssize(member.UserCharacterCardInfo),
                             .CharacterCardId = id,
                             .CharacterId = MasterDataCollection::FindCharacterCard(id)->characterId,
                             .Level = 20,
                             .ActiveSkillLevel = 1});
    }
    BattleHubHandlerConverter::RoomMembers()[userId] = member;
  }

  // Three members, and the record that starts their battle. No hub leads it.
  static VORN::Ref<VORN::BattleData> FillRoom(int64_t battleId = 1001) {
    Battle::BattleMode::IsMulti = false;
    auto& session = BattleHubHandlerConverter::Session();
    session.SelfId = Self, session.RoomId = "1234";
    AddMember(Self, "ミナト", {101001030, 101002020, 101003020, 101004030});
    AddMember(Lower, "くろねこ便", {101002020});
    AddMember(Higher, "ツバメ", {101003020});
    Battle::BattleData::OperationId = MasterDataCollection::FindBattle(battleId)->operationId;
    VORN::BattleData data{.BattleId = battleId};
    Battle::BattleRandom random(1);
    auto operation = Battle::Operation::Read(Battle::BattleData::OperationId);
    for (auto& group : operation->waveGroups)
      data.WaveInfoList.push_back(VORN::WaveInfo{group.GachaWaveId(random), 1, {0, 1, 2}});
    return data;
  }
};

}
