#pragma once

// Finds rooms and hands each to one thread at a time. Every room has a lock of its own, and the directory's
// is held for a look-up only, so nothing that one room does holds up another. Nobody holds two rooms at once.
//
// A room lives as long as somebody is in it.

#include <functional>
#include <map>
#include <memory>

#include "base/Dictionary.h"
#include "server/Battles/BattleRoom.h"
#include "server/State/OuterMutex.h"

namespace server {

class RoomDirectory {
  struct Entry {
    Entry(int64_t circleId, const VORN::BattleInfo& battle) : room(circleId, battle) {}
    OuterMutex mutex;
    BattleRoom room;
  };

public:
  // A room and the right to use it, or none.
  class Held {
  public:
    Held() = default;
    Held(Held&&) = default;
    explicit operator bool() const { return bool(entry_); }
    BattleRoom* operator->() const { return &entry_->room; }
    BattleRoom& operator*() const { return entry_->room; }

  private:
    friend RoomDirectory;
    explicit Held(std::shared_ptr<Entry> entry) : entry_(std::move(entry)), lock_(entry_->mutex) {}

    std::shared_ptr<Entry> entry_;
    std::unique_lock<OuterMutex> lock_;
  };

  // A new room, for somebody to enter before it is let go.
  Held Open(int64_t circleId, const VORN::BattleInfo& battle);
  // The user has entered that room. Lets go of it, and returns another that they are still in.
  Held Assign(Held room, int64_t userId);
  // The user has left that room, though it may keep them as a member. False when they have entered another.
  bool Forget(const BattleRoom& room, int64_t userId);

  Held Find(const base::Text& roomId);
  Held RoomOf(int64_t userId);
  // Both go through the rooms one by one.
  Held FindIf(const std::function<bool(BattleRoom&)>& isIt);
  void ForEach(const std::function<void(BattleRoom&)>& work);

private:
  static Held HoldFor(const std::weak_ptr<Entry>& entry, int64_t userId);

  OuterMutex mutex_;
  // The oldest first, which is how players see them.
  base::Dictionary<base::Text, std::shared_ptr<Entry>> rooms_;
  // The room that each user entered last; whether they are still there, the room knows.
  std::map<int64_t, std::weak_ptr<Entry>> entered_;
};

}
