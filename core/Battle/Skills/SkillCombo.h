#pragma once

// The chain skill. A skill that was asked for does not go off at once: the battle halts for the members to
// join with skills of their own, 75 ticks more for each. Then all go off in one tick, each stronger than the
// one before, and the battle halts once more while the screen plays the end of it.

#include <span>
#include <variant>
#include <vector>

#include "core/Battle/Pieces/Unit.h"
#include "core/Battle/Skills/SkillLog.h"

namespace Battle {

// A unit's skill that waits for the chain to go off.
struct SkillInfo {
  int32_t PlayerNo = 0;
  int32_t UnitId = 0;
  int64_t SkillId = 0;
  Piece::DirectionType DirectionType = Piece::DirectionType::Up;

  SkillInfo(int32_t no, const Unit& unit)
      : PlayerNo(no), UnitId(unit.Id), SkillId(unit.ActiveSkill->Id), DirectionType(unit.Direction) {}
};

// A spell that waits in its place of the chain. Nothing makes one yet, and none does anything.
struct MagicInfo {
  int32_t PlayerNo = 0;
  int32_t MagicId = 0;
  Coord ZoneCode;

  MagicInfo(int32_t no, int32_t magicId, Coord zoneCode)
      : PlayerNo(no), MagicId(magicId), ZoneCode(zoneCode) {}
};

using ISkillInfo = std::variant<SkillInfo, MagicInfo>;

// What the skills of one chain did.
class SkillComboLog {
public:
  void AddLog(const SkillLog& log);
  void Clear() { 合計ダメージ = 0, 参加者.clear(); }
  int32_t TotalDamage() const { return 合計ダメージ; }
  // The pieces that took part, in the order in which their skills went off.
  std::span<const int32_t> 参加者Ids() const { return 参加者; }

private:
  int32_t 合計ダメージ = 0;
  std::vector<int32_t> 参加者;
};

class SkillCombo {
public:
  explicit SkillCombo(BattleData& battle) : battle_(battle) {}

  static constexpr int32_t 入力待機時間 = 75;       // ticks that each skill adds to the time for joining
  static constexpr float ComboDamageRate = 1.5f;    // from one skill to the next
  static constexpr int32_t コンボ終了停止時間 = 23; // ticks of the halt at the end: a second and a half

  int32_t TickCount = 0;                       // since the first skill
  int32_t endFreezeCount = コンボ終了停止時間; // since the latest chain
  std::vector<ISkillInfo> Stock;

  bool IsEndFreeze() const { return endFreezeCount < コンボ終了停止時間; }
  // Ticks that are left to join.
  int32_t コンボ残り時間() const { return 入力待機時間 * (int32_t(Stock.size()) + 1) - TickCount; }
  bool IsInCombo() const { return HasStock() && コンボ残り時間() > 0; }
  bool HasStock() const { return !Stock.empty(); }
  void TickUpdate() { ++TickCount; }
  void EndUpdate() { ++endFreezeCount; }
  void AddInfo(const ISkillInfo& skillInfo) { Stock.push_back(skillInfo); }
  bool CotainUnitId(int32_t unitId) const;
  // Lets all skills go off. The log is good until the next chain.
  const SkillComboLog& Execute();

private:
  BattleData& battle_;
  SkillComboLog log_;
};

}
