#pragma once

// Everything that stands on the field: units, tactical pieces and enemies. A piece holds its statistics, hit
// points and statuses, the rhythm of its attacks, and its way from the middle of one zone to that of the
// next. Whatever the screen has to show is written into the display updates; whatever a passive skill may
// react to, into the trigger flags.
//
// All members of a room compute every piece for themselves, so nothing here reads the time or the screen, and
// single precision is kept at each step.

#include <ranges>

#include "core/Battle/Field/Place.h"
#include "core/Battle/Held.h"
#include "core/Battle/Skills/PassiveSkill.h"
#include "core/Battle/Skills/StatusEffect.h"

namespace Battle {

class BattleData;

class Piece {
public:
  MEMBER_ENUM(Type, None, Obstacle, Enemy, Unit, TactialPiece)
  MEMBER_ENUM(ClassType, None, Fighter, Attacker, Guardian, FullForce, Sniper, OverForce)
  MEMBER_ENUM(MoveType, None, Walk, Fly)
  MEMBER_ENUM(DirectionType, Up, Right, Down, Left)

  virtual ~Piece() = default;
  Piece(const Piece&) = delete;

  // The place among all pieces of the battle; -1 for a piece outside a battle, as card screens make it. Such
  // a piece can only be looked at.
  int32_t Id = -1;
  Held<BattleData*> battle = nullptr;
  Type PieceType = Type::None;
  base::Text Name;
  ClassType Role = ClassType::None;
  int32_t Aliment = 0; // shown only
  DirectionType Direction = DirectionType::Up;
  float ModelScale = 1;
  base::Text ModelName;
  float ModelPosY = 0;
  MoveType 移動種別 = MoveType::None; // how it moves
  int32_t MaxHp = 0;
  int32_t Hp = 0;
  std::vector<PassiveSkill> PassiveSkills;
  int32_t Atk = 0;
  std::optional<RangeData> AttackRange;
  int32_t AttackCoolTick = 0;
  int32_t AttackElapsedTick = 0;
  int32_t Def = 0;
  int32_t ForceDef = 0;
  // Attacks with force, against which ForceDef helps.
  bool IsForce = false;
  Coord CurrentZoneCoord{-1, -1};
  Coord DestinationZoneCoord;
  int32_t MoveElapsedTick = 0;
  float ToDistance = 0;
  Vector2 SourcePosition{-0.5f, -0.5f};
  Vector2 DestinationPosition;
  Vector2 CurrentPosition{-0.5f, -0.5f};
  bool IsRetire = false;
  bool IsHaraKiri = false;
  int32_t FinisherId = 0;                 // the piece that dealt the latest fatal blow; 0 for none
  std::vector<StatusEffect> statusEffect; // in the order in which they came

  // Does nothing for an id below 1 or without a row.
  void AddPassiveSkill(int64_t id, int32_t level);

  bool IsDead() const { return Hp < 1; }
  void HpDamaged(int32_t damage, Piece* attacker, bool IsActiveSkill, bool isDot, bool isSkillEffect);
  void HpHeal(int32_t heal);
  // A price paid in hit points: it never kills, and the dead don't pay.
  void HpConsumption(int32_t consumption, Piece* attacker, bool IsActiveSkill);
  void DeadHp() { Hp = 0; }

  // Ways to leave the field. After a reset for the next wave nothing is shown.
  virtual void Dead();
  void LeaveByRetreat(bool isReset);
  void LeaveBySelfDestruct(bool isReset);

  // It could attack, but nobody is in reach.
  void NoAttack();
  bool IsAttackCoolTickEnd() const;
  virtual bool IsCanAttack() { return !IsMove() && IsAttackCoolTickEnd(); }
  void AttackCool() { ++AttackElapsedTick; }
  void Attacked(const std::vector<Piece*>& targets);

  // The side on which the target stands; face to face when both stand on one spot.
  DirectionType CalcDirection(const Piece& target) const;
  void SetDirection(DirectionType direction);

  // Zones a tick. Speed statuses add whole zones a tick only, so sums below 15 do nothing.
  float MoveSpead() const;
  void SetMoveSpead(float speed) { _moveSpeed = speed; }
  float MoveStatueCoef() const;
  // Ticks that the way takes. When that changes, the ticks done are computed anew, which can lose one. So
  // only the rules may ask, at the same moment on all clients: neither this nor IsMove is const.
  float MoveNecessaryTick();
  bool IsMove() { return _isMove && MoveNecessaryTick() > 0; }
  virtual void MoveStart(Coord destination);
  // One tick on the way; false when it stands still.
  virtual bool Move();
  virtual void OnMoveEnd();
  // One tick of standing.
  virtual void MoveWait() {}
  // The zone under the piece, by where it is now.
  void ZoneCodeUpdate();
  void SetCurrentPosition(float x, float y) { CurrentPosition = {x, y}; }
  virtual Vector2 DisplayPosition() const { return CurrentPosition; }

  virtual bool IsBossEnemy() const { return false; }

  // Blocked by a unit. Only those that walk care.
  virtual void Blocked() {}
  virtual void Unblocked() {}

  void AddStatusEffect(const StatusEffect& status) { statusEffect.push_back(status); }
  // The statuses of a type, in the order in which they came.
  auto GetStatusEffect(SkillEffectType type) const {
    return std::views::filter(statusEffect,
                              [type](const StatusEffect& status) { return status.StatusID == type; });
  }
  int64_t SumStatusEffect(SkillEffectType type) const;
  bool HaveStatusEffect(SkillEffectType type) const;
  void RemoveStatusEffect(SkillEffectType type);
  bool HaveBurn() const { return HaveStatusEffect(SkillEffectType::Burn); }
  bool HaveFreeze() const { return HaveStatusEffect(SkillEffectType::Freeze); }
  bool HavePoison() const { return HaveStatusEffect(SkillEffectType::Poison); }
  void StatusEffectTickUpdate();
  // A special status has come or gone.
  void SetAbnormalCondition(SkillEffectType type, const Piece* attacker);
  void DeleteAbnormalCondition();

protected:
  Piece() = default;

private:
  float NecessaryTick() const;

  float _moveSpeed = 0;
  bool _isMove = false;
  float _moveNecessaryTick = 0;
};

}
