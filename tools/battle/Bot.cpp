/*
 * Turns the state of a battle into at most one command for one member. Play goes through the
 * member's units in order and returns at the first that has something to do; for a fallen unit,
 * Summon compares the free zones by the enemies that Prey expects there. A wild bot leaves this
 * path and mostly draws its command by chance. Both kinds share one random generator, so its seed
 * and the order of draws decide the outcome.
 */
#include "tools/battle/Bot.h"

#include <algorithm>
#include <cmath>

namespace battle {

namespace {

// Whether the squad's way leads through the zone.
bool Passes(const Track& track, int32_t x, int32_t y) {
  // Follows each leg in steps of at most one zone along either axis. From (0,0) to (4,2) there are
  // four steps, which round to (1,1), (2,1), (3,2) and (4,2). A leg without length still takes one
  // step, which avoids a division by zero. The starting point itself isn't tested.
  double fromX = track.StartX, fromY = track.StartY;
  for (auto& next : track.Destinations) {
    if (next.IsLoopData) break;
    double wide = next.Destination.x - fromX, high = next.Destination.y - fromY;
    int steps = std::max(1, int(std::max(std::abs(wide), std::abs(high))));
    for (int step = 1; step <= steps; ++step) {
      if (std::lround(fromX + wide * step / steps) == x && std::lround(fromY + high * step / steps) == y)
        return true;
    }
    fromX += wide, fromY += high;
  }
  return false;
}

// How many of the enemies that are still to be beaten come within the unit's reach there.
int Prey(const Wave& wave, const Unit& unit, const Zone& zone) {
  // A unit without a range counts no prey, so its zones are told apart by score alone.
  if (!unit.AttackRange) return 0;
  int prey = 0;
  for (auto& squad : wave.enemySquads) {
    auto isOnWay = [&](Coord offset) { return Passes(*squad->Track, zone.X + offset.x, zone.Y + offset.y); };
    // Who stands on the road must be on their way to hold them.
    bool isMet = squad->Track && (zone.Type == Zone::SectionType::A
                                      ? isOnWay({0, 0})
                                      : std::ranges::any_of(unit.AttackRange->RelativeZones, isOnWay));
    if (!isMet) continue;
    prey += int(std::ranges::count_if(squad->Enemies, [&](auto& entry) {
      if (!entry.Enemy || entry.Enemy->IsDead()) return false;
      // Flying enemies don't count for a range that picks walkers only.
      return entry.Enemy->移動種別 != Piece::MoveType::Fly ||
             unit.AttackRange->PickType != SearchFilterType::Enemy_Walk;
    }));
  }
  return prey;
}

}

std::optional<入力> Bot::Play(const BattleData& battle) {
  if (isWild_) return PlayWildly(battle);
  int32_t gauge = battle.SkillGaugeValue.At(memberId_), resources = battle.SummonResourcesCount.At(memberId_);
  auto isEnemy = [](const Piece* piece) {
    return piece->PieceType == Piece::Type::Enemy && !piece->IsDead();
  };
  // Counts the whole field, not the unit's reach: a skill waits until two living enemies are
  // there.
  auto enemies = std::ranges::count_if(battle.ActivePiece, isEnemy);
  for (auto* unit : battle.Units) {
    if (unit->MemberId != memberId_) continue;
    if (unit->IsDead()) {
      if (unit->IsCanRespawn() && unit->SummonCost() <= resources) {
        // When no zone is free, the loop goes on, and the next unit gets its chance.
        if (auto summon = Summon(battle, *unit)) return summon;
      }
    } else if (unit->Hp < unit->MaxHp / 8) {
      return 撤退操作(unit->Id);
    } else if (auto* skill = unit->ActiveSkill.get(); skill && enemies >= 2 && skill->IsActive() &&
                                                      !skill->IsReservation &&
                                                      skill->NeedGaugeAmount <= gauge) {
      return スキル発動(unit->Id, memberId_);
    }
  }
  return std::nullopt;
}

std::optional<入力> Bot::Summon(const BattleData& battle, const Unit& unit) {
  const Zone* best = nullptr;
  std::pair<int, Zone::ScoreType> bestWorth;
  int ties = 0;
  for (auto& zone : battle.CombatZone->Zones()) {
    if (!BattleData::IsFreeFor(zone, unit)) continue;
    std::pair worth(battle.CurrentWave ? Prey(*battle.CurrentWave, unit, zone) : 0, zone.Score);
    if (best && worth < bestWorth) continue;
    // Among equals the nth zone replaces the choice with a chance of about 1 in n. With three, the
    // last is taken in a third of cases, and the first two share the rest evenly, without a list
    // of ties.
    ties = best && worth == bestWorth ? ties + 1 : 1;
    if (ties == 1 || Below(ties) == 0) best = &zone, bestWorth = worth;
  }
  if (!best) return std::nullopt;
  return 召喚操作(unit.Id, best->X, best->Y, best->Score);
}

std::optional<入力> Bot::PlayWildly(const BattleData& battle) {
  auto& units = battle.Units;
  if (units.empty()) return std::nullopt;
  // Any unit may come up, even a dead one or another member's. Numbers 7 to 11 of the twelve lead
  // to a sensible summon.
  auto& unit = *units[std::size_t(Below(int32_t(units.size())))];
  switch (Below(12)) {
  case 0: return 撤退操作(unit.Id);
  case 1: return 自爆操作(unit.Id);
  case 2:
  case 3:
    // Each skill prolongs the chain; a crowd of wild bots would never let it end.
    if (battle.SkillCombo.Stock.size() > 4) return std::nullopt;
    return スキル発動(unit.Id, memberId_);
  case 4: return 連携参加(unit.Id, memberId_);
  case 5: return 戦術カード操作(unit.Id, Below(8), Below(8));
  case 6:
    return 召喚操作(int32_t(random_()), int32_t(random_()), int32_t(random_()), Zone::ScoreType(random_()));
  default: return Summon(battle, unit);
  }
}

}
