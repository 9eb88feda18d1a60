// What the members' commands do. All clients come here in the same tick; a command whose conditions fail
// changes nothing on any of them.

#include <algorithm>

#include "core/Battle/BattleData.h"

namespace Battle {

void BattleData::InputProcessed() {
  auto& inputs = 入力管理;
  if (Scene) {
    for (auto& input : inputs.入力確定) Scene->Call入力共有(input);
  }
  inputs.入力確定.clear();
  std::erase_if(inputs.処理待ち, [&](入力& input) {
    if (BaseOf(input).Tick != ProcessedTickCount) return false;
    Apply(input);
    inputs.処理済み.push_back(input);
    return true;
  });
}

void BattleData::Apply(const 入力& input) {
  int64_t sender = BaseOf(input).SenderId;
  int32_t id = BaseOf(input).PieceId;
  if (auto* card = std::get_if<戦術カード操作>(&input)) return UseTactialCard(sender, id, card->Destination);
  // Nobody commands another member's unit.
  auto* unit = FindUnit(id);
  if (!unit || unit->MemberId != sender) return;
  if (auto* walk = std::get_if<移動操作>(&input)) {
    MoveUnit(id, walk->Destination);
  } else if (auto* turn = std::get_if<方向操作>(&input)) {
    DirectionMove(id, turn->DirectionType);
  } else if (auto* summon = std::get_if<召喚操作>(&input)) {
    SummonUnit(sender, id, summon->Destination, summon->ScoreType);
  } else if (std::holds_alternative<撤退操作>(input)) {
    RetreatUnit(sender, id);
  } else if (std::holds_alternative<自爆操作>(input)) {
    HaraKiriUnit(sender, id);
  } else if (auto* skill = std::get_if<スキル発動>(&input)) {
    Reserve(*skill, *unit);
  } else if (auto* join = std::get_if<連携参加>(&input)) {
    表示更新が必要な方々.連携参加する方.push_back({id, join->UserId});
  }
}

void BattleData::Reserve(const スキル発動& input, Unit& unit) {
  auto* skill = unit.ActiveSkill.get();
  auto* gauge = SkillGaugeValue.Find(unit.MemberId);
  if (!skill || (gauge ? *gauge : 0) < skill->NeedGaugeAmount) return;
  int32_t target = 0;
  if (!skill->SkillEffects.empty()) {
    auto& range = skill->SkillEffects.front().RangeData;
    auto& candidates = PickTarget(ZoneUnder(unit), range ? &*range : nullptr, unit.Direction);
    auto enemy = std::ranges::find(candidates, Piece::Type::Enemy, &Piece::PieceType);
    if (enemy != candidates.end()) target = (*enemy)->Id;
  }
  SkillCombo.AddInfo(SkillInfo(0, unit));
  skill->Reservation();
  表示更新が必要な方々.使用スキル.push_back({skill->Id, unit.Id, target, input.UserId});
}

bool BattleData::IsOnField(const Piece& piece) const { return std::ranges::count(ActivePiece, &piece); }

bool BattleData::IsFighting(const Piece& piece) const {
  return IsOnField(piece) && !piece.IsDead() && !piece.IsRetire && !piece.IsHaraKiri;
}

void BattleData::Enter(Piece& piece, Zone& zone) {
  piece.SetDirection(zone.UnitDirectionType);
  zone.Attach(piece);
  ActivePiece.push_back(&piece);
  Trigger管理.SetFlag(piece.Id, Trigger管理::TriggerFlag::Enter);
}

bool BattleData::IsFreeFor(const Zone& zone, const Unit& unit) {
  return !zone.Holds(Piece::Type::Unit) && zone.IsAllowSummon && zone.Type == unit.SectionType;
}

void BattleData::SummonUnit(int64_t senderNo, int32_t id, Coord zoneCoord, Zone::ScoreType score) {
  auto* resources = SummonResourcesCount.Find(senderNo);
  auto* unit = FindUnit(id);
  auto* zone = CombatZone->GetZone(zoneCoord);
  if (!resources || !unit || !zone) return;
  if (!IsFreeFor(*zone, *unit) || IsOnField(*unit) || !unit->IsCanRespawn()) return;
  int32_t cost = unit->SummonCost();
  if (*resources < cost) return;
  *resources -= cost;

  unit->Summon(zoneCoord, score);
  Enter(*unit, *zone);
  auto& updates = 表示更新が必要な方々;
  updates.蘇った方.push_back(id);
  IncrementPlacementCount(senderNo);
  TutorialBattleData.OnSummon();

  SummonedUnit summoned{senderNo, id};
  if (AppearranceElapsedTick < AppearranceNecessaryTick || std::ranges::count(unitSummonHitsory, summoned))
    return;
  AppearranceElapsedTick = 0;
  unitSummonHitsory.push_back(summoned);
  updates.初召喚される方.push_back(id);
}

void BattleData::UseTactialCard(int64_t senderNo, int32_t id, Coord zoneCoord) {
  auto* resources = SummonResourcesCount.Find(senderNo);
  auto found = std::ranges::find(TacticalPieces, id, &Piece::Id);
  auto* zone = CombatZone->GetZone(zoneCoord);
  if (!resources || found == TacticalPieces.end() || IsOnField(**found) || !zone) return;
  if (zone->Holds(Piece::Type::Unit) || zone->Holds(Piece::Type::TactialPiece) || zone->IsAllowSummon) return;
  auto& piece = **found;
  // A card takes more than its cost must be there, unlike a unit.
  if (*resources <= piece.SummonCost) return;
  *resources -= piece.SummonCost;
  piece.Summon(zoneCoord);
  Enter(piece, *zone);
  表示更新が必要な方々.戦術カード使用.push_back(id);
}

void BattleData::RetreatUnit(int64_t senderNo, int32_t id) {
  auto* unit = FindUnit(id);
  if (!unit || !IsFighting(*unit)) return;
  int32_t refund = unit->Retreat(false);
  if (auto* resources = SummonResourcesCount.Find(senderNo))
    *resources = Operation->ClampSummonCost(int64_t(*resources) + refund);
}

void BattleData::HaraKiriUnit(int64_t, int32_t id) {
  auto* unit = FindUnit(id);
  if (!unit || !IsFighting(*unit) || !unit->DestructSkill) return;
  unit->HaraKiri(false);
  unit->DestructSkill->Execution(unit, ZoneUnder(*unit), 1);
  Trigger管理.SetFlag(id, Trigger管理::TriggerFlag::Destruct);
  表示更新が必要な方々.発動スキル.push_back({unit->DestructSkill->Id, id});
}

void BattleData::MoveUnit(int32_t id, Coord destination) {
  auto* unit = FindUnit(id);
  if (!unit) return;
  auto findOther = [&](Coord Piece::* place) {
    auto other = std::ranges::find_if(
        Units, [&](Unit* other) { return other != unit && other->*place == destination; });
    return other == Units.end() ? nullptr : *other;
  };
  auto* other = findOther(&Piece::CurrentZoneCoord);
  if (!other) other = findOther(&Piece::DestinationZoneCoord);
  if (other) other->MoveStart(unit->CurrentZoneCoord);
  unit->MoveStart(destination);
}

void BattleData::DirectionMove(int32_t id, Piece::DirectionType directionType) {
  if (auto* unit = FindUnit(id)) unit->SetDirection(directionType);
}

const SkillLog* BattleData::UseSkill(int32_t id, int64_t, double damageRate) {
  auto* unit = FindUnit(id);
  auto* skill = unit ? unit->ActiveSkill.get() : nullptr;
  if (!skill || !skill->IsActive()) return nullptr;
  auto& log = skill->Execution(unit, ZoneUnder(*unit), damageRate);
  RecoverySkillGauge(unit->MemberId, -skill->NeedGaugeAmount);
  表示更新が必要な方々.発動スキル.push_back({skill->Id, id});
  return &log;
}

}
