/*
 * Runs a battle tick by tick and sums it up as text. Before each step Act asks a bot, writes its
 * command into the script and then passes the script's due lines to the battle, so bots and
 * recorded players take the same path. The loop ends with the battle or at the time limit.
 */
#include "tools/battle/Match.h"

#include <fmt/format.h>

namespace battle {

namespace {

// Half an hour. Only bots that block each other for ever get there.
constexpr int64_t lastTick = 30 * 60 * BattleTimer::TPS;

}

Match::Match(const Script& script, Pace pace) : script(script), pace_(pace) { isMarking = false; }

bool Match::Play(bool withBots) {
  auto start = script.start;
  // Changes the copy alone; the script keeps the start it was given.
  if (!start.RoomMembers.empty()) start.SelfId = start.RoomMembers.begin()->first;
  if (!Begin(start)) return false;

  std::vector<Bot> bots;
  // A copy: what bots draw is no part of the battle.
  auto random = battle->BattleRandom;
  for (int64_t id : battle->MemberIds) {
    if (withBots) bots.emplace_back(id, uint32_t(random.Next())).restsUntil = pace_.first * BattleTimer::TPS;
  }
  std::size_t next = 0;
  while (!battle->IsEnd() && battle->ProcessedTickCount < lastTick) {
    Act(bots, next);
    battle->TickStep();
    Present();
  }

  auto summary = battle->Summary();
  isWon_ = summary.IsWin;
  // Whole seconds: 125 of them are reported as 2:05.
  int64_t seconds = battle->ProcessedTickCount / BattleTimer::TPS;
  report_ = fmt::format("{} after {}:{:02}, life {} of {}, score {}, hash {:016x}\n",
                        base::EnumText(battle->Condition), seconds / 60, seconds % 60, summary.RemainingLife,
                        summary.MaxLife, summary.TotalScore, StateHash(*battle));
  if (battle->IsBoss())
    report_ += fmt::format("the boss has {} of {} left\n", summary.BossHp, battle->BossHpMax());
  for (auto& member : summary.UserData) {
    report_ += fmt::format("member {}: {} defeats, score {}, {} summons\n", member->UserID,
                           member->DestroyCount, member->Score, member->PlacementCount);
  }
  return true;
}

std::string Match::Report() const { return report_; }

void Match::Act(std::vector<Bot>& bots, std::size_t& next) {
  // The tick about to be processed, since TickStep follows.
  int64_t tick = battle->ProcessedTickCount + 1;
  // Each acts twice a second, one after the other. During a halt commands would be lost.
  if (!bots.empty() && !battle->IsHalted() && tick % 3 == 0) {
    // With three bots, ticks 3, 6 and 9 ask bots 1, 2 and 0, so each has its turn every nine
    // ticks.
    auto& bot = bots[std::size_t(tick / 3) % bots.size()];
    auto input = tick < bot.restsUntil ? std::nullopt : bot.Play(*battle);
    if (input) {
      script.Add(*battle, tick, bot.MemberId(), *input);
      // A bot that had nothing to do doesn't rest and is asked again at its next turn.
      bot.restsUntil = tick + pace_.next * BattleTimer::TPS;
    }
  }
  // The lines must be in order of their ticks, as the first later one ends the loop. The index
  // lives in Play, so no line is handed over twice.
  for (; next < script.lines.size() && script.lines[next].tick <= tick; ++next) {
    auto input = script.lines[next].ToInput(*battle);
    BaseOf(input).SenderId = script.lines[next].memberId;
    BaseOf(input).Tick = script.lines[next].tick;
    battle->入力管理.処理待ち.push_back(input);
  }
}

}
