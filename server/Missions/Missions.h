#pragma once

// Missions count what players do (Deeds) and pay once when the target is reached. The table Mission names a
// deed as each one's condition, or "MissionClear" for the other cleared missions of a category. A group's
// kind is the category, which says when the count begins anew: with each day, month, raid season or run of an
// event, or never.

#include "core/Master/Rewards.h"
#include "core/Shared/Services/MissionService.h"
#include "server/Content/Calendar.h"
#include "server/Players/Deeds.h"
#include "server/Possessions/Possessions.h"

namespace server {

class Missions {
public:
  explicit Missions(World& world)
      : database_(world.Get<Database>()), possessions_(world.Get<Possessions>()),
        calendar_(world.Get<Calendar>()) {}

  void Count(int64_t userId, Deed deed, int64_t count);
  // Those that run now. The beginner's missions are left out once all are received.
  VORN::MissionListInfo List(int64_t userId) const;
  int32_t CountReceivable(int64_t userId) const;

  // Refuses a mission that doesn't run, isn't cleared or was received.
  VORN::Ref<VORN::RewardInfo> Receive(int64_t userId, int64_t id);
  VORN::List<VORN::Ref<VORN::RewardInfo>> ReceiveAll(int64_t userId);

private:
  struct Progress {
    int64_t MissionId = 0;
    // The day, month, season or run in which it was counted.
    int64_t Period = 0;
    int64_t Value = 0;
    bool IsReceived = false;
    FIELDS(MissionId, Period, Value, IsReceived)
  };
  struct Book {
    VORN::List<VORN::Ref<Progress>> Entries;
    FIELDS(Entries)
  };
  // A mission that runs now, with the player's entry in the book.
  struct Running {
    const MissionObzekt::Obzekt* row;
    VORN::MissionCategory category;
    std::optional<base::DateTime> end;
    VORN::Ref<Progress> progress;

    bool IsCleared() const { return progress->Value >= row->conditionValue; }
    bool IsReceivable() const { return IsCleared() && !progress->IsReceived; }
  };

  Book BookOf(int64_t userId) const { return books_.Find(userId).value_or(Book{}); }
  // Adds the entries that the book lacks and resets those of a past period.
  std::vector<Running> Open(Book& book) const;
  VORN::Ref<VORN::RewardInfo> Pay(int64_t userId, Running& mission);

  Database& database_;
  Possessions& possessions_;
  const Calendar& calendar_;
  Shelf<int64_t, Book> books_{database_, "missions"};
};

}
