/*
 * Boils a battle down to one hash or to a list of named values, so that two runs of it can be
 * compared. Both results come from the same Visit templates, which hand value after value to a
 * visitor: Hasher mixes it into a number, Lister keeps it with its owner and field. A value added
 * to Visit therefore shows in both, and changing the order of visits changes every hash that
 * depends on it. When hashes differ, FirstDifference on two lists tells where they part.
 */
#include "core/Battle/Lockstep/StateHash.h"

#include <bit>

#include <fmt/format.h>

#include "core/Battle/BattleData.h"

namespace Battle {

namespace {

// Tell the visitor all that the rules go by. What the screen writes is left out: scores, combos, the speed of
// animations.

template <class Visitor> void Visit(const Piece& piece, Visitor& visit) {
  visit("Hp", piece.Hp);
  visit("Direction", piece.Direction);
  visit("AttackElapsedTick", piece.AttackElapsedTick);
  visit("CurrentZoneCoord.x", piece.CurrentZoneCoord.x);
  visit("CurrentZoneCoord.y", piece.CurrentZoneCoord.y);
  visit("CurrentPosition.x", piece.CurrentPosition.x);
  visit("CurrentPosition.y", piece.CurrentPosition.y);
  visit("SourcePosition.x", piece.SourcePosition.x);
  visit("SourcePosition.y", piece.SourcePosition.y);
  visit("DestinationPosition.x", piece.DestinationPosition.x);
  visit("DestinationPosition.y", piece.DestinationPosition.y);
  visit("MoveElapsedTick", piece.MoveElapsedTick);
  visit("IsRetire", piece.IsRetire);
  visit("IsHaraKiri", piece.IsHaraKiri);
  for (auto& status : piece.statusEffect) {
    visit("StatusID", status.StatusID);
    visit("status value", status.value);
    visit("status AliveTime", status.AliveTime);
    visit("status MaxAliveTime", status.MaxAliveTime);
    // The user goes in by id, because a pointer would differ between two runs that are otherwise
    // alike. -1 stands for no user.
    visit("status skillUser", status.skillUser ? status.skillUser->Id : -1);
  }
  for (auto& passive : piece.PassiveSkills) {
    visit("passive RecastTimeCount", passive.ActiveSkill.RecastTimeCount);
    // Without a trigger only the recast count is told.
    if (!passive.Trigger) continue;
    visit("trigger isActive", passive.Trigger->isActive);
    visit("trigger Tick", passive.Trigger->Tick);
  }
}

template <class Visitor> void Visit(const Unit& unit, Visitor& visit) {
  visit("MemberId", unit.MemberId);
  visit("RespawnElapsedTick", unit.RespawnElapsedTick);
  visit("RetreatCost", unit.RetreatCost);
  visit("DeadCount", unit.DeadCount);
  visit("ScoreType", unit.ScoreType);
  if (unit.ActiveSkill) {
    visit("RecastTimeCount", unit.ActiveSkill->RecastTimeCount);
    visit("IsReservation", unit.ActiveSkill->IsReservation);
  }
  // The targets are told in the order of the list, so the same targets in another order give
  // another state.
  for (auto* target : unit.BlockTarget) visit("BlockTarget", target->Id);
}

template <class Visitor> void Visit(const Enemy& enemy, Visitor& visit) {
  visit("IsBlocked", enemy.IsBlocked);
  visit("trackEnd", enemy.trackEnd);
  visit("currentTrackIndex", enemy.currentTrackIndex);
  visit("trackWaitTick", enemy.trackWaitTick);
}

template <class Visitor> void Visit(const BattleData& battle, Visitor& visit) {
  // Owner comes before the values it applies to: Lister puts the latest owner on each value that
  // follows.
  visit.Owner("battle", 0);
  visit("ProcessedTickCount", battle.ProcessedTickCount);
  visit("Condition", battle.Condition);
  visit("ReachedEdgeCount", battle.ReachedEdgeCount);
  visit("KillEnemyCoaunt", battle.KillEnemyCoaunt);
  visit("PinchElapsedTick", battle.PinchElapsedTick);
  visit("AppearranceElapsedTick", battle.AppearranceElapsedTick);
  visit("SummonResourcesRecoveryIntervalCount", battle.SummonResourcesRecoveryIntervalCount);
  visit("CurrentWaveIndex", battle.CurrentWaveIndex());
  visit("TutorialBattleState", battle.TutorialBattleData.CurrentState());
  visit("SkillCombo.TickCount", battle.SkillCombo.TickCount);
  visit("SkillCombo.endFreezeCount", battle.SkillCombo.endFreezeCount);
  for (auto& info : battle.SkillCombo.Stock) {
    auto* skill = std::get_if<SkillInfo>(&info);
    // An entry is either a skill or magic; what is told is the unit's id for the one and the
    // magic's id for the other.
    visit("SkillCombo.Stock", skill ? skill->UnitId : std::get<MagicInfo>(info).MagicId);
  }
  visit("FirstSummon.IsStart", battle.FirstSummon.IsStart);
  visit("FirstSummon.summonFreezeCount", battle.FirstSummon.summonFreezeCount);
  for (auto* piece : battle.ActivePiece) visit("ActivePiece", piece->Id);
  for (auto& summoned : battle.unitSummonHitsory) visit("unitSummonHitsory", summoned.UnitId);
  // Going by MemberIds fixes the order in which the members' values are told, whatever order the
  // dictionaries keep.
  for (int64_t id : battle.MemberIds) {
    visit.Owner("member", id);
    visit("SummonResourcesCount", battle.SummonResourcesCount.At(id));
    visit("SkillGaugeValue", battle.SkillGaugeValue.At(id));
    visit("PlacementCount", battle.ResultData.At(id).PlacementCount);
  }
  // The wave is used without a check, so a state can be taken only while the battle has a current
  // one.
  visit.Owner("wave", battle.CurrentWave->Id);
  visit("tickCount", battle.CurrentWave->tickCount);
  for (auto& squad : battle.CurrentWave->enemySquads) {
    visit("squad tickCount", squad->tickCount);
    visit("squad popCount", squad->popCount);
  }
  for (auto& zone : battle.CombatZone->Zones()) {
    visit.Owner("zone", zone.Coord);
    for (auto* piece : zone.Pieces) visit("Pieces", piece->Id);
  }
  for (auto& piece : battle.AllPieces) {
    visit.Owner("piece", piece->Id);
    // The overload goes by the declared type, so what units and enemies have beyond a piece needs
    // the loops below.
    Visit(*piece, visit);
  }
  for (auto* unit : battle.Units) {
    visit.Owner("unit", unit->Id);
    Visit(*unit, visit);
  }
  for (auto* enemy : battle.Enemies) {
    visit.Owner("enemy", enemy->Id);
    Visit(*enemy, visit);
  }
}

// Keeps the exact bits. The cast used for other types would turn 0.25 and 0.5 both into 0 and hide
// the difference.
int64_t Bits(float value) { return std::bit_cast<int32_t>(value); }
int64_t Bits(auto value) { return int64_t(value); }

struct Hasher {
  uint64_t hash = 0;

  void Owner(std::string_view, int64_t id) { Add(id); }
  void operator()(std::string_view, auto value) { Add(Bits(value)); }
  // Each step works on the result of the last, so order counts as well as the values. The
  // multiplication carries differences only towards the high bits; the rotation brings them back
  // down for the next step.
  void Add(int64_t value) { hash = std::rotl((hash ^ uint64_t(value)) * 0x9E3779B97F4A7C15, 29); }
};

struct Lister {
  std::vector<StateValue> values;
  std::string owner;

  void Owner(std::string_view name, int64_t id) { owner = fmt::format("{} {}", name, id); }
  void operator()(std::string_view field, auto value) { values.push_back({owner, field, Bits(value)}); }
};

}

uint64_t StateHash(const BattleData& battle) {
  Hasher hasher;
  Visit(battle, hasher);
  return hasher.hash;
}

std::vector<StateValue> StateOf(const BattleData& battle) {
  Lister lister;
  Visit(battle, lister);
  // A member of a local object isn't moved by a plain return; without the move the whole list
  // would be copied.
  return std::move(lister.values);
}

std::string FirstDifference(const std::vector<StateValue>& a, const std::vector<StateValue>& b) {
  for (std::size_t i = 0; i < std::max(a.size(), b.size()); ++i) {
    // Up to here the lists agree, and one of them has ended.
    if (i >= a.size() || i >= b.size()) return "one state has more values than the other";
    if (a[i] == b[i]) continue;
    // The lists are out of step, for instance because one piece has a status effect more.
    // Comparing the values would mean nothing, so both names are given.
    if (a[i].owner != b[i].owner || a[i].field != b[i].field)
      return fmt::format("{} {} beside {} {}", a[i].owner, a[i].field, b[i].owner, b[i].field);
    // Gives, say, "piece 7 Hp: 90 beside 85". A float shows as its bits: 1.0 reads 1065353216.
    return fmt::format("{} {}: {} beside {}", a[i].owner, a[i].field, a[i].value, b[i].value);
  }
  // Empty text means that the two states are equal.
  return {};
}

}
