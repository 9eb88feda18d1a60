#pragma once

#include <gmock/gmock.h>

#include "core/Battle/BattleData.h"
#include "core/Battle/Lockstep/CommandRelay.h"
#include "tests/core/Battle/TestWorld.h"

namespace Battle {

class BattleTest : public testing::Test, public IBattleScene {
protected:
  static constexpr int64_t Self = 7, Other = 3;

  BattleTest() { testing::internal::CaptureStderr(); }
  ~BattleTest() override {
    BattleData::Delete();
    log = testing::internal::GetCapturedStderr();
  }

  bool Begin() {
    world.Fill();
    start.RoomId = "ab";
    start.SelfId = Self;
    start.scene = this;
    if (start.data.WaveInfoList.empty())
      start.data.WaveInfoList = {VORN::WaveInfo{.WaveId = 1}, VORN::WaveInfo{.WaveId = 2}};
    if (start.RoomMembers.empty()) {
      AddMember(Self, {1});
      AddMember(Other, {2});
    }
    bool isReady = BattleData::Initialization(start);
    battle = BattleData::Writable();
    updates = battle ? &battle->表示更新が必要な方々 : nullptr;
    return isReady;
  }

  void AddMember(int64_t id, std::vector<int64_t> cards) {
    VORN::RoomMember member;
    member.UserId = id;
    for (int64_t card : cards) {
      member.UserCharacterCardInfo.push_back(VORN::UserCardInfo{.CharacterCardId = card,
                                                                .Level = 1,
                                                                .ActiveSkillLevel = 1,
                                                                .PassiveSkill1Level = 1,
                                                                .DestructSkillLevel = 1});
    }
    start.RoomMembers[id] = member;
  }

  // Ticks without halts for first summons.
  void Run(int ticks) {
    for (int i = 0; i < ticks; ++i) {
      battle->TickStep();
      updates->初召喚される方.clear();
    }
  }
  // The player's unit on the road.
  Unit& Summon(int32_t x = 2, int32_t y = 0) {
    auto* unit = battle->MyUnits.front();
    battle->SummonUnit(Self, unit->Id, {x, y}, Zone::ScoreType::Nice);
    updates->初召喚される方.clear();
    return *unit;
  }
  // An enemy that stands there at once and does not walk on.
  Enemy& Place(int32_t x, int32_t y = 0) {
    auto* enemy = battle->PieceRegister(Enemy::Read(1, 0));
    enemy->trackEnd = true;
    enemy->CurrentZoneCoord = {x, y};
    enemy->CurrentPosition = Zone::ToVector2({x, y});
    battle->CombatZone->GetZone({x, y})->Attach(*enemy);
    battle->ActivePiece.push_back(enemy);
    return *enemy;
  }

  void Call入力共有(const 入力& input) override { shared.push_back(input); }
  void Call時刻合わせ() override { ++harmonized; }
  void ReceiveStamp(int64_t, int64_t stampId) override { stamps.push_back(stampId); }

  TestWorld world;
  BattleStart start{.OperationId = 1};
  BattleData* battle = nullptr;
  表示更新が必要な方々* updates = nullptr;
  std::vector<入力> shared;
  std::vector<int64_t> stamps;
  int harmonized = 0;
  std::string log;
};

}
