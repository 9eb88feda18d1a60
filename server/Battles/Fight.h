#pragma once

// One battle as the server leads it: the waves that were drawn, the clock, and the commands in their one
// order. Each command gets the next number and a time one tick ahead, so that all members apply it in the
// same tick; during a halt, in which they would pass over it, the time at which the battle goes on. A referee
// plays along and says how it ends.
//
// Screens credit a kill when its animation ends, the referee at its tick, so their scores differ a little.
// The result shows the scores that a player has seen, provided they are close to the referee's.
//
// The lesson has no referee: its script halts the world until the player has read on, and no command tells
// when that was. It is over when the player says so, and brings the same however it went.

#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "base/Clock.h"
#include "core/Battle/Lockstep/Script.h"
#include "core/Shared/Hubs/MultiBattleHub.h"

namespace server {

class Referee;

class Fight {
public:
  using Command = VORN::Ref<VORN::BattleCommandBase>;

  // Several times as long as the longest operation with all its chains.
  static constexpr auto TimeLimit = base::TimeSpan::FromMinutes(30);

  // The clock starts that much later, while the screens show the first wave's banner and zoom in.
  static constexpr auto Opening = base::TimeSpan::FromSeconds(4);

  // For the room as it is now; `bossHp` is what the raid's boss has left. The difficulty lengthens its gauge,
  // and it begins with the same share of that. Refuses when the tables don't make a battle of it.
  Fight(const VORN::RoomInfo& room, int64_t bossHp, bool isLesson);
  ~Fight();

  void Start();
  // Numbers and stamps a command and keeps it. False for one that is passed over, as all are after the end.
  bool Take(const Command& command);
  // What a member says of the battle's end.
  void Report(int64_t userId, const VORN::UserSimulationData& summary);
  // Plays up to now. Absent while the battle goes on.
  VORN::Ref<VORN::UserSimulationData> Outcome();
  // The outcome with the scores of the first summary that agrees with it. Without one it is absent until
  // `patience` has passed since the end, and then has the referee's scores.
  VORN::Ref<VORN::UserSimulationData> Verdict(base::TimeSpan patience);

  const VORN::Ref<VORN::BattleData>& Data() const { return data_; }
  // The whole gauge of the raid's boss in this battle; 0 in other battles.
  int64_t BossMaxHp() const { return bossMaxHp_; }
  const std::optional<base::DateTime>& StartTime() const { return startTime_; }
  const std::vector<Command>& Commands() const { return commands_; }
  // Only after the start.
  VORN::ProgressData Progress() const;
  // It has a referee and has started, so it comes to an end also when nobody is there.
  bool IsRunning() const { return referee_ && startTime_; }
  bool IsOverdue() const { return referee_ && base::Clock::Steady() - madeAt_ > TimeLimit; }

  // Called after the verdict for each member whose device has seen another end, with the battle to be played
  // again.
  std::function<void(int64_t userId, const VORN::UserSimulationData& seen, const Battle::Script& battle)>
      disputed = [](auto&&...) {};

private:
  void Compare(int64_t userId, const VORN::UserSimulationData& seen) const;

  const VORN::Ref<VORN::BattleData> data_;
  const bool isLesson_;
  int64_t bossMaxHp_ = 0;
  const base::TimeSpan madeAt_ = base::Clock::Steady();
  // Null once the verdict is known.
  std::unique_ptr<Referee> referee_;
  std::optional<base::DateTime> startTime_;
  base::TimeSpan startedAt_;
  std::vector<Command> commands_;
  VORN::Ref<VORN::UserSimulationData> outcome_;
  base::TimeSpan endedAt_;
  // Since the verdict.
  Battle::Script record_;
  // The first of each member, in the order in which they came.
  std::vector<std::pair<int64_t, VORN::UserSimulationData>> summaries_;
};

}
