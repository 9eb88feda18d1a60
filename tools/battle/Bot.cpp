#include "tools/battle/Bot.h"

#include <algorithm>

namespace battle {

std::optional<入力> Bot::Play(const BattleData& battle) {
  if (isWild_) return PlayWildly(battle);
  int32_t gauge = battle.SkillGaugeValue.At(memberId_), resources = battle.SummonResourcesCount.At(memberId_);
  auto isEnemy = [](const Piece* piece) {
    return piece->PieceType == Piece::Type::Enemy && !piece->IsDead();
  };
  auto enemies = std::ranges::count_if(battle.ActivePiece, isEnemy);
  for (auto* unit : battle.Units) {
    if (unit->MemberId != memberId_) continue;
    if (unit->IsDead()) {
      if (unit->IsCanRespawn() && unit->SummonCost() <= resources) {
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
  int ties = 0;
  for (auto& zone : battle.CombatZone->Zones()) {
    if (!BattleData::IsFreeFor(zone, unit) || (best && zone.Score < best->Score)) continue;
    ties = best && zone.Score == best->Score ? ties + 1 : 1;
    if (ties == 1 || Below(ties) == 0) best = &zone;
  }
  if (!best) return std::nullopt;
  return 召喚操作(unit.Id, best->X, best->Y, best->Score);
}

std::optional<入力> Bot::PlayWildly(const BattleData& battle) {
  auto& units = battle.Units;
  if (units.empty()) return std::nullopt;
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
