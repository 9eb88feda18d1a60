/*
 * Carries players' actions between the battle and the hub. ToCommand turns a local input into a
 * command to send; what comes from the hub goes through ReceiveBattleCommand, which has ToInput
 * rebuild the input, marks it with sender, tick and number, and files it in the waiting list.
 * CalcTick reckons from the start time that OnBattleStart sets, so that call must come before
 * commands are received.
 */
#include "core/Battle/Lockstep/CommandRelay.h"

#include <algorithm>

#include "base/Format.h"
#include "base/Log.h"
#include "core/Battle/BattleData.h"

namespace Battle {

using VORN::BattleCommandBase;
using VORN::Ref;

namespace {

std::optional<入力> ToInput(const BattleCommandBase& command) {
  if (auto* summon = dynamic_cast<const VORN::CommandSummonUnit*>(&command)) {
    // It comes from another player and multiplies scores.
    bool isKnown = !base::EnumName(Zone::ScoreType(summon->ScoreType)).empty();
    // A number that names no score type counts as None, so it can't reach the battle as a class of
    // its own.
    auto score = isKnown ? Zone::ScoreType(summon->ScoreType) : Zone::ScoreType::None;
    return 召喚操作(summon->UnitId, summon->PosX, summon->PosY, score);
  }
  if (auto* card = dynamic_cast<const VORN::CommandSummonTactical*>(&command))
    return 戦術カード操作(card->TacticalId, card->PosX, card->PosY);
  if (auto* skill = dynamic_cast<const VORN::CommandUseUnitSkill*>(&command))
    return スキル発動(skill->UnitId, skill->UserId);
  if (auto* join = dynamic_cast<const VORN::CommandJoinSkillCombination*>(&command))
    return 連携参加(join->UnitId, join->UserId);
  if (auto* retreat = dynamic_cast<const VORN::CommandRetreat*>(&command)) return 撤退操作(retreat->UnitId);
  if (auto* haraKiri = dynamic_cast<const VORN::CommandHaraKiri*>(&command))
    return 自爆操作(haraKiri->UnitId);
  return std::nullopt;
}

}

Ref<BattleCommandBase> CommandRelay::ToCommand(const 入力& input, int64_t selfId, bool isTuto) {
  Ref<BattleCommandBase> command;
  int32_t id = BaseOf(input).PieceId;
  if (auto* summon = std::get_if<召喚操作>(&input)) {
    auto [x, y] = summon->Destination;
    command = VORN::CommandSummonUnit(id, x, y, int32_t(summon->ScoreType));
  } else if (auto* card = std::get_if<戦術カード操作>(&input)) {
    command = VORN::CommandSummonTactical(id, card->Destination.x, card->Destination.y);
  } else if (std::holds_alternative<撤退操作>(input)) {
    command = VORN::CommandRetreat(id);
  } else if (std::holds_alternative<自爆操作>(input)) {
    command = VORN::CommandHaraKiri(id);
  } else if (std::holds_alternative<スキル発動>(input)) {
    command = VORN::CommandUseUnitSkill(id);
  } else if (std::holds_alternative<連携参加>(input)) {
    command = VORN::CommandJoinSkillCombination(id, 0);
  } else {
    // Walking and turning end up here: they have no command, and the caller must expect a null
    // one.
    return nullptr;
  }
  int64_t sender = BaseOf(input).SenderId;
  // In the tutorial a sender of 7 stays 7, while 0 stands for the player and becomes selfId.
  // Outside it the input's sender is ignored.
  command->UserId = isTuto && sender ? sender : selfId;
  return command;
}

void CommandRelay::OnBattleStart(BattleData* battle, base::DateTime startTime, const VORN::BattleData& data) {
  if (!battle) return;
  battle->BattleTimer.MultiBattleStart = startTime;
  battle->BattleDifficultyLevel = data.Difficulty;
}

void CommandRelay::ReceiveBattleCommand(BattleData* battle, const Ref<BattleCommandBase>& command) {
  auto input = command ? ToInput(*command) : std::nullopt;
  // An absent command and one of an unknown kind both end here, and are logged even while there is
  // no battle.
  if (!input) return base::Log::Warn("不明な操作が送られてきた");
  if (!battle) return;
  auto& inputs = battle->入力管理;
  // A number kept twice would be counted twice in EntireCommand, whose sum would then no longer
  // match CurrentSequenceNo. Numbers below 1 aren't counted there and skip this test.
  if (command->SequenceNo >= 1 && inputs.Knows(command->SequenceNo)) return;
  auto& base = BaseOf(*input);
  base.SetSenderId(command->UserId);
  // CalcTick gives the tick of the hub's stamp; SetProcessedTick adds the delay after which the
  // input is due.
  base.SetProcessedTick(battle->BattleTimer.CalcTick(command->Time));
  base.SetSequenceNo(command->SequenceNo);
  // In the hub's order, even if a broken connection has mixed them up.
  auto later = std::ranges::find_if(
      inputs.処理待ち, [&](auto& other) { return BaseOf(other).SequenceNo > command->SequenceNo; });
  // With 4 and 6 waiting, 5 goes in before 6. If no higher number waits, `later` is the end and
  // the input is appended.
  inputs.処理待ち.insert(later, *input);
}

std::string CommandRelay::LogLine(const BattleCommandBase& command) {
  int64_t user = command.UserId;
  if (auto* summon = dynamic_cast<const VORN::CommandSummonUnit*>(&command))
    return base::Format("CommandSummonUnit[{0}]:UnitId[{1}], Pos[{2}, {3}]", user, summon->UnitId,
                        summon->PosX, summon->PosY);
  if (auto* card = dynamic_cast<const VORN::CommandSummonTactical*>(&command))
    return base::Format("CommandSummonTactical[{0}]:TacticalId[{1}], Pos[{2}, {3}]", user, card->TacticalId,
                        card->PosX, card->PosY);
  if (auto* skill = dynamic_cast<const VORN::CommandUseUnitSkill*>(&command))
    return base::Format("CommandUseUnitSkill[{0}]:UnitId[{1}]", user, skill->UnitId);
  if (auto* join = dynamic_cast<const VORN::CommandJoinSkillCombination*>(&command))
    return base::Format("CommandJoinSkillCombination[{0}]:UnitId[{1}]", user, join->UnitId);
  if (auto* retreat = dynamic_cast<const VORN::CommandRetreat*>(&command))
    return base::Format("CommandRetrea[{0}]t:UnitId[{1}]", user, retreat->UnitId);
  if (auto* haraKiri = dynamic_cast<const VORN::CommandHaraKiri*>(&command))
    return base::Format("CommandHaraKiri[{0}]t:UnitId[{1}]", user, haraKiri->UnitId);
  return {};
}

// Counts the members with smaller ids: of 10, 20 and 30, member 20 gets 1. The result doesn't
// depend on the order in which members joined.
int32_t CommandRelay::GetMemberNo(const base::Dictionary<int64_t, Ref<VORN::RoomMember>>& members,
                                  int64_t userId) {
  if (!members.Contains(userId)) return -1;
  return int32_t(std::ranges::count_if(members, [userId](auto& member) { return member.first < userId; }));
}

}
