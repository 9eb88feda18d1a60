#pragma once

// The battle's scene without a hub. Its clock stands, so the test decides what the rules do and when.

#include "client/Scenes/Battle/BattleController.h"
#include "client/Scenes/Battle/Pieces/BattleObjectLink.h"
#include "core/Battle/BattleData.h"
#include "tests/client/BattleRoom.h"

namespace Battle {

struct BattleScreen : Vorn::BattleRoom {
  void Begin(int64_t battleId = 1001) { Begin(FillRoom(battleId)); }
  void Begin(VORN::Ref<VORN::BattleData> start) {
    Load("Battle", start);
    RunUntil([] { return Scene().CurrentState() == BattleController::State::Militancy; });
    Model().End();
  }
  static BattleController& Scene() { return *BattleController::Instance; }
  static BattleData& Model() { return *BattleData::Writable(); }
  static BattleObjectLink& Links() { return *BattleObjectLink::Instance; }
  static 表示更新が必要な方々& Updates() { return Model().表示更新が必要な方々; }

  static Unit& UnitOf(int64_t member, Zone::SectionType section = Zone::SectionType::N) {
    return **std::ranges::find_if(Model().Units, [&](Unit* unit) {
      return unit->MemberId == member && (section == Zone::SectionType::N || unit->SectionType == section);
    });
  }
  // Paid for, and as a later summon, which has no cut-in.
  static void SummonAt(Unit& unit, Coord place) {
    Model().SummonResourcesCount[unit.MemberId] = unit.SummonCost();
    Model().unitSummonHitsory.push_back({unit.MemberId, unit.Id});
    Model().SummonUnit(unit.MemberId, unit.Id, place, Model().CombatZone->GetZone(place)->Score);
  }
  // One more enemy enters, on the track of one of the wave's squads.
  static Enemy& Enter(int32_t enemyId = 1, std::size_t squad = 0) {
    auto& enemy = *Model().PieceRegister(Enemy::Read(enemyId, 0));
    auto& squads = Model().CurrentWave->enemySquads;
    enemy.SetTrack(*squads[squad % squads.size()]->Track);
    Model().Enemies.push_back(&enemy);
    Model().ActivePiece.push_back(&enemy);
    Updates().入場された方.push_back(&enemy);
    return enemy;
  }
  // Each with its two frames.
  static void Ticks(int count) {
    for (; count > 0; --count) Model().TickStep(), engine::Loop::RunFrame(), engine::Loop::RunFrame();
  }
};

}
