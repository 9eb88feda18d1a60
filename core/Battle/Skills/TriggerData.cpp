/*
 * Notes what happens to each piece as bits that pile up during a tick, and answers the triggers of
 * passive skills from them, from the holder's state or from the trigger's own count. Triggers must
 * be asked after the events are noted and before Reset wipes them.
 */
#include "core/Battle/Skills/TriggerData.h"

#include <algorithm>
#include <utility>

#include "core/Battle/BattleData.h"
#include "core/Battle/Found.h"
#include "core/Battle/Texts.h"
#include "core/Battle/Utility.h"
#include "core/Master/MasterDataCollection.h"

namespace Battle {

void Trigger管理::SetFlag(int32_t id, TriggerFlag flag) {
  if (id < 0) return;
  // Ids serve as indexes: id 7 makes the list 8 long, with zeros for the new pieces. Reset keeps
  // that length.
  if (std::size_t(id) >= FlagData.size()) FlagData.resize(std::size_t(id) + 1);
  FlagData[std::size_t(id)] |= int32_t(flag);
}

bool Trigger管理::IsFlag(int32_t id, TriggerFlag flag) const {
  if (id < 0 || std::size_t(id) >= FlagData.size()) return false;
  return (FlagData[std::size_t(id)] & int32_t(flag)) == int32_t(flag);
}

void Trigger管理::Reset() { std::fill(FlagData.begin(), FlagData.end(), 0); }

std::optional<TriggerData> TriggerData::Read(int64_t id) {
  auto* row = Found(Vorn::MasterDataCollection::FindTriggerData(id), "TriggerDataObzekt", id);
  if (!row) return std::nullopt;
  auto type = ToEnum<TimingType>(row->type);
  // TriggerCheck has no case for these two, so a skill with such a row is left without a trigger.
  if (type == TimingType::None || type == TimingType::OverrunHpRate) return std::nullopt;
  TriggerData trigger{.Id = row->id, .Type = type, .Value = row->value};
  // Only this type takes its value as seconds.
  if (type == TimingType::TimeInterval) trigger.IntervalTick = Utility::SecToTick(float(row->value));
  return trigger;
}

bool TriggerData::TriggerCheck(const Piece& holder) {
  using enum Trigger管理::TriggerFlag;
  auto has = [&](Trigger管理::TriggerFlag flag) {
    return holder.battle && holder.battle->Trigger管理.IsFlag(holder.Id, flag);
  };
  switch (Type) {
  // The first question gets true and uses the trigger up, whatever the caller does with the
  // answer.
  case TimingType::OnlyOnce: return std::exchange(isActive, false);
  case TimingType::Dead: return holder.IsDead();
  case TimingType::Enter: return has(Enter);
  case TimingType::Damaged: return has(Damaged);
  case TimingType::Blocked: return has(Blocked);
  case TimingType::Defeated: return has(Defeated);
  case TimingType::WalkAttacked: return has(WalkAttacked);
  case TimingType::FlyAttacked: return has(FlyAttacked);
  case TimingType::TimeInterval:
    // With an IntervalTick of 30 the first 29 questions get false and the 30th true. It measures
    // time only if it is asked once a tick.
    if (++Tick < IntervalTick) return false;
    Tick = 0;
    return true;
  // Whatever its name says: while the holder has that much left, or more.
  case TimingType::UnderrunHpRate: return Value * 0.01 <= double(float(holder.Hp) / float(holder.MaxHp));
  case TimingType::Destruct: return has(Destruct);
  default: return false;
  }
}

}
