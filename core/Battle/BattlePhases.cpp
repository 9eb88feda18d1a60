// One tick of the battle, phase by phase in their order. Whoever entered first acts first; each phase sees
// what the ones before it have done.

#include <algorithm>

#include "core/Battle/BattleData.h"
#include "core/Battle/Utility.h"

namespace Battle {

namespace {

// The pointer leads into the optional itself, so it holds only as long as the piece or skill keeps
// that range. No range gives null.
const RangeData* Get(const std::optional<RangeData>& range) { return range ? &*range : nullptr; }

}

void BattleData::TickStart() { CurrentWave->TickUpdate(表示更新が必要な方々); }

void BattleData::Pop() {
  // The tutorial goes on ticking after the battle is decided; from then on no enemy enters.
  if (Condition != BattleCondition::Militancy) return;
  auto& updates = 表示更新が必要な方々;
  for (auto* enemy : CurrentWave->PopEnemy()) {
    Enemies.push_back(enemy);
    // Added at the end, so newcomers act after those already on the field, but still in this tick.
    ActivePiece.push_back(enemy);
    // Must be set before TriggerCheck, as TickEnd resets the flags of the tick.
    Trigger管理.SetFlag(enemy->Id, Trigger管理::TriggerFlag::Enter);
    updates.入場された方.push_back(enemy);
    updates.方向転換した方.push_back(enemy->Id);
  }
}

void BattleData::StatusEffect() {
  for (auto* piece : ActivePiece) piece->StatusEffectTickUpdate();
}

void BattleData::Attack() {
  for (auto* piece : ActivePiece) {
    if (piece->IsCanAttack()) {
      auto& targets = PickTarget(ZoneUnder(*piece), Get(piece->AttackRange), piece->Direction);
      if (targets.empty())
        piece->NoAttack();
      else
        piece->Attacked(targets);
    } else if (!piece->IsAttackCoolTickEnd()) {
      // Cooling goes on only in ticks in which the piece could not attack.
      piece->AttackCool();
    }
  }
  for (auto* piece : TacticalPieces) UseTacticalPiecesSkill(*piece);
  // A fixed boss has cooled down with the others before: it does so twice a tick.
  for (auto* boss : ImmotileEnemies) {
    if (boss->IsRetire) continue;
    if (boss->IsCanAttack())
      boss->Attacked(PickTarget(Zone::GroupType::A, Get(boss->AttackRange)));
    else
      boss->AttackCool();
  }
}

// Only the first effect's range decides whether the skill goes off. The search is a mere test
// here: its list is dropped, and the skill gets the zone instead.
void BattleData::UseTacticalPiecesSkill(TacticalPiece& piece) {
  auto* skill = piece.ActiveSkill.get();
  if (piece.IsDead() || !skill || !skill->IsActive() || skill->SkillEffects.empty()) return;
  auto* zone = ZoneUnder(piece);
  if (PickTarget(zone, Get(skill->SkillEffects.front().RangeData), piece.Direction).empty()) return;
  skill->Execution(&piece, zone, 1);
}

void BattleData::DotDamage() {
  for (auto* piece : ActivePiece) {
    const Battle::StatusEffect* latest = nullptr;
    // Poisons don't add up: the last one in the list alone does damage, and its user is named as
    // the source.
    for (auto& poison : piece->GetStatusEffect(SkillEffectType::Poison)) latest = &poison;
    if (!latest) continue;
    int32_t rate = latest->Check();
    // A negative rate means no damage in this tick. Otherwise the rate is a percentage of the full
    // hit points: 25 of 2000 takes 500, however few are left.
    if (rate < 0) continue;
    auto damage = ToWhole<int32_t>(float(rate) / 100 * float(piece->MaxHp));
    piece->HpDamaged(damage, latest->skillUser, true, true, false);
  }
}

void BattleData::Dead() {
  for (auto* piece : ActivePiece) {
    // For those who have retired or left by harakiri, RemoveFallen does the rest at the end of the
    // tick.
    if (piece->IsDead() && !piece->IsRetire && !piece->IsHaraKiri) piece->Dead();
  }
}

void BattleData::Move() {
  auto& moved = 表示更新が必要な方々.移動した方;
  for (auto* piece : ActivePiece) {
    if (piece->IsDead()) continue;
    if (!piece->IsMove()) {
      piece->MoveWait();
      continue;
    }
    piece->Move();
    // Looked up before ZoneCodeUpdate, because ZoneUnder goes by the piece's current coordinate.
    // Either zone may be null when there is none at that coordinate.
    auto* before = ZoneUnder(*piece);
    piece->ZoneCodeUpdate();
    auto* after = ZoneUnder(*piece);
    if (before != after) {
      if (before) before->Detach(*piece);
      if (after) after->Attach(*piece);
    }
    // Reported even when the zone stays the same, since the piece has moved within it.
    moved.push_back(piece->Id);
  }
}

void BattleData::Block() {
  auto block = [this](BlockerPiece& blocker) {
    if (!blocker.IsCanBlock()) return;
    // Blocks are built anew in each tick, after Move, so they follow where the targets stand now.
    blocker.Unblock();
    auto& targets = PickTarget(ZoneUnder(blocker), Get(blocker.BlockRange), blocker.Direction);
    if (targets.empty()) return;
    for (auto* target : targets) target->Blocked();
    // Copied, because the next blocker's search overwrites the list that PickTarget returned.
    blocker.BlockTarget.insert(blocker.BlockTarget.end(), targets.begin(), targets.end());
    Trigger管理.SetFlag(blocker.Id, Trigger管理::TriggerFlag::Blocked);
  };
  for (auto* unit : Units) block(*unit);
  for (auto* piece : TacticalPieces) block(*piece);
}

void BattleData::TriggerCheck() {
  for (auto* holder : ActivePiece) {
    for (auto& passive : holder->PassiveSkills) {
      auto& skill = passive.ActiveSkill;
      // A trigger that isn't asked doesn't count: intervals rest together with their skill.
      if (!passive.Trigger || !skill.IsActive() || !passive.Trigger->TriggerCheck(*holder)) continue;
      skill.Execution(holder, ZoneUnder(*holder), 1);
      // One entry for each skill that goes off, so a holder may be listed more than once.
      表示更新が必要な方々.パッシブスキルを発動した方.push_back(holder->Id);
    }
  }
}

void BattleData::ReachedEdgeCheck() {
  // Taken before the arrivals are counted, so that IsPinchVoice is true for one tick only. With 4
  // lives left and one arrival it compares 4 with 3; in the next tick it compares 3 with 3.
  CurrentLifeCount = LifeCount();
  for (auto* piece : ActivePiece) {
    if (piece->PieceType != Piece::Type::Enemy || piece->IsDead()) continue;
    auto* zone = ZoneUnder(*piece);
    if (!zone || zone->Type != Zone::SectionType::E) continue;
    // Noted before Dead(), because BossHp() goes on reporting it after the boss has left the
    // field.
    if (piece->IsBossEnemy()) ArrivedBossHp = piece->Hp;
    piece->Dead();
    カウントアップ処理(*piece);
  }
}

void BattleData::カウントアップ処理(const Piece& piece) {
  // A boss takes the whole life at once: with a MaxLife of 10 and 3 already lost the count becomes
  // 13, LifeCount() is -3, and ConditonCheck decides for defeat.
  int32_t life = piece.IsBossEnemy() ? MaxLife : 1;
  ReachedEdgeCount = ToWhole<int32_t>(double(ReachedEdgeCount) + life);
  if (piece.IsBossEnemy()) return;
  DestroyComboCount = 0;
  if (Scene) Scene->ResetDestroyComboCount();
}

void BattleData::UpdateSkillGauge() {
  int32_t recovery = Operation->GetCurrentSkillCostRecovery();
  // Only values change during this walk: RecoverySkillGauge looks the member up and adds no entry.
  for (auto& [member, gauge] : SkillGaugeValue) RecoverySkillGauge(member, recovery);
}

void BattleData::RecoverySkillGauge(int64_t actorNo, int32_t value) {
  // Summed in 64 bits, then clamped: 4990 + 25 gives 5000. A negative value lowers the gauge, but
  // not below 0.
  if (auto* gauge = SkillGaugeValue.Find(actorNo))
    *gauge = int32_t(std::clamp<int64_t>(int64_t(*gauge) + value, 0, MaxSkillGaugeValue));
}

void BattleData::TickEnd() {
  for (auto* unit : Units) {
    if (unit->IsDead() && !unit->IsCanRespawn()) unit->RespawnWait();
  }
  if (AppearranceElapsedTick <= AppearranceNecessaryTick) ++AppearranceElapsedTick;
  RecoverySummonResources();
  RecastSkills();
  // Must come before RemoveFallen, which sets it to 0 when a unit leaves. IsPinch then holds for
  // the values 0 to 14, fifteen ticks. The count stops at 16.
  if (PinchElapsedTick <= PinchActivationTick) ++PinchElapsedTick;
  RemoveFallen();
  Trigger管理.Reset();
  // Counted afresh over the pieces of all waves. Ordinary enemies that got through are dead too
  // and cost one life each, so they are taken off: 12 dead with 2 arrivals make 10 kills.
  KillEnemyCoaunt =
      int32_t(std::ranges::count_if(
          AllPieces, [](auto& piece) { return piece->PieceType == Piece::Type::Enemy && piece->IsDead(); })) -
      ReachedEdgeCount;
  // Comes last, because it may change the wave and empty the lists that the steps above walk.
  ConditonCheck();
}

void BattleData::RecoverySummonResources() {
  int32_t interval = Operation->GetCurrentSummonCostRecovery();
  // With an interval of 10 the first recovery comes in tick 11. The count then falls back to 1,
  // not 0, so the next ones follow every 10 ticks.
  if (++SummonResourcesRecoveryIntervalCount <= interval) return;
  SummonResourcesRecoveryIntervalCount -= interval;
  for (int64_t member : MemberIds) RecoverySummonResource(member, Operation->SummmonCostRecovery);
}

void BattleData::RecoverySummonResource(int64_t actorNo, int32_t recoveryValue) {
  auto* resources = SummonResourcesCount.Find(actorNo);
  // A full store returns before the display flag is set. A negative value passes even then.
  if (!resources || (recoveryValue > 0 && *resources >= Operation->MaxSummonCost)) return;
  表示更新が必要な方々.召喚リソースが回復した = true;
  *resources = Operation->ClampSummonCost(int64_t(*resources) + recoveryValue);
}

void BattleData::RecastSkills() {
  auto recast = [](ActiveSkill* skill) {
    if (skill && skill->IsRecast()) skill->Recast();
  };
  for (auto* unit : Units) recast(unit->ActiveSkill.get());
  for (auto* piece : TacticalPieces) recast(piece->ActiveSkill.get());
  // Passive skills recast only while their holder is on the field; the active skills above do so
  // wherever their owner is.
  for (auto* piece : ActivePiece) {
    for (auto& passive : piece->PassiveSkills) recast(&passive.ActiveSkill);
  }
}

void BattleData::RemoveFallen() {
  // The predicate also does the work of leaving. remove_if calls it once for each piece and keeps
  // the others in their order, on which all phases rely.
  auto fallen = std::ranges::remove_if(ActivePiece, [this](Piece* piece) {
    if (!piece->IsRetire && !piece->IsHaraKiri) return false;
    piece->DeadHp();
    if (auto* zone = ZoneUnder(*piece)) zone->Detach(*piece);
    if (piece->PieceType == Piece::Type::Unit) PinchElapsedTick = 0;
    return true;
  });
  ActivePiece.erase(fallen.begin(), fallen.end());
}

}
