/*
 * Opens, finds and locks battle rooms, and remembers which one each user entered last. Where both
 * locks are needed, a room's is taken before the directory's, and no thread waits for a room while
 * it holds the directory's. The reverse order would let two threads block each other.
 */
#include "server/Battles/RoomDirectory.h"

namespace server {

RoomDirectory::Held RoomDirectory::Open(int64_t circleId, const VORN::BattleInfo& battle) {
  // Locked before others can find it. Otherwise FindIf could meet it while it still has no
  // members, and remove it.
  Held room(std::make_shared<Entry>(circleId, battle));
  std::lock_guard lock(mutex_);
  rooms_[room->id] = room.entry_;
  return room;
}

RoomDirectory::Held RoomDirectory::Assign(Held room, int64_t userId) {
  std::unique_lock lock(mutex_);
  auto before = std::exchange(entered_[userId], room.entry_);
  lock.unlock();
  // Let go before HoldFor waits for the other room, or two users who swap rooms could each wait
  // for the other.
  room.lock_.unlock();
  return before.lock() == room.entry_ ? Held() : HoldFor(before, userId);
}

bool RoomDirectory::Forget(const BattleRoom& room, int64_t userId) {
  std::lock_guard lock(mutex_);
  auto entered = entered_.find(userId);
  auto entry = entered == entered_.end() ? nullptr : entered->second.lock();
  if (!entry || &entry->room != &room) return false;
  entered_.erase(entered);
  return true;
}

RoomDirectory::Held RoomDirectory::Find(const base::Text& roomId) {
  std::unique_lock lock(mutex_);
  auto* found = rooms_.Find(roomId);
  if (!found) return {};
  auto entry = *found;
  lock.unlock();
  Held room(entry);
  return room->Members().empty() ? Held() : std::move(room);
}

RoomDirectory::Held RoomDirectory::RoomOf(int64_t userId) {
  auto entered = [&] {
    std::lock_guard lock(mutex_);
    auto found = entered_.find(userId);
    return found == entered_.end() ? nullptr : found->second.lock();
  };
  // Ends when the user has no entry or the room is gone. If they moved on during the wait, it
  // tries the newer room.
  while (auto entry = entered()) {
    Held room(entry);
    // They may have entered another while this one was in use. It must not take them back.
    if (entered() == entry) return room->Find(userId) ? std::move(room) : Held();
  }
  return {};
}

RoomDirectory::Held RoomDirectory::HoldFor(const std::weak_ptr<Entry>& entry, int64_t userId) {
  auto living = entry.lock();
  if (!living) return {};
  Held room(living);
  return room->Find(userId) ? std::move(room) : Held();
}

RoomDirectory::Held RoomDirectory::FindIf(const std::function<bool(BattleRoom&)>& isIt) {
  std::unique_lock lock(mutex_);
  // Goes through a copy, so that waiting for a busy room doesn't block the directory.
  auto rooms = rooms_;
  lock.unlock();
  for (auto& [id, entry] : rooms) {
    Held room(entry);
    if (room->Members().empty()) {
      std::lock_guard forgetting(mutex_);
      rooms_.Remove(id);
    } else if (isIt(*room)) {
      return room;
    }
  }
  return {};
}

void RoomDirectory::ForEach(const std::function<void(BattleRoom&)>& work) {
  FindIf([&](BattleRoom& room) {
    work(room);
    return false;
  });
}

}
