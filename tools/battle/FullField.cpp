/*
 * Sets up a crowded battle, puts its units on the field and then advances it on request. Tick
 * restores the life of all active pieces after each step, which keeps the load from shrinking. If
 * the battle doesn't begin, the constructor stops before placing anybody.
 */
#include "tools/battle/FullField.h"

#include <algorithm>

#include "tools/battle/WildWorld.h"

namespace battle {

FullField::FullField() {
  isMarking = false;
  WildWorld::Fill();
  if (!Begin(WildWorld::Start(WildWorld::crowded, 1))) return;
  for (auto* unit : battle->Units) {
    unit->MaxHp = 2'000'000'000;
    battle->SummonResourcesCount[unit->MemberId] = 1000;
    auto& zones = battle->CombatZone->Zones();
    auto free = std::ranges::find_if(
        zones, [](auto& zone) { return zone.IsAllowSummon && !zone.Holds(Piece::Type::Unit); });
    // The unit takes on the zone's type, so it needn't look for a zone of its own.
    unit->SectionType = free->Type;
    battle->SummonUnit(unit->MemberId, unit->Id, {free->X, free->Y}, free->Score);
  }
  // All enemies are in after some ten seconds.
  Tick(500);
}

void FullField::Tick(int ticks) {
  for (int i = 0; i < ticks; ++i) {
    battle->TickStep();
    // Poison and payments take their share of any life.
    for (auto* piece : battle->ActivePiece) piece->Hp = piece->MaxHp;
    Present();
  }
}

}
