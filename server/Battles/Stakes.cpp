/*
 * Charges stamina for battles and keeps a record of each charge until it is settled. Take enters
 * the stakes, either Keep removes them and reports the deeds, and GiveAllBack empties the record
 * and restores what it held. They all go through Change, which loads the one record, lets the work
 * edit it and stores it.
 */
#include "server/Battles/Stakes.h"

#include <algorithm>

#include "base/Log.h"
#include "core/Master/MasterDataCollection.h"

namespace server {

static int32_t StaminaFor(const VORN::BattleInfo& battle) {
  auto* row = Vorn::MasterDataCollection::FindBattle(battle.BattleId);
  return row ? row->stamina : 0;
}

void Stakes::Change(const std::function<void(Open&)>& work) {
  database_.Change([&] {
    auto open = stakes_.Find("open").value_or(Open());
    work(open);
    stakes_.Put("open", open);
  });
}

void Stakes::Check(const VORN::BattleInfo& battle, int64_t circleId, int64_t userId) const {
  circles_.GetAsMember(circleId, userId).Self->CheckStamina(StaminaFor(battle));
}

void Stakes::Take(const BattleRoom& room) {
  auto stamina = room.IsLesson() ? 0 : StaminaFor(room.battle);
  Change([&](Open& open) {
    for (auto& member : room.Members()) {
      if (stamina > 0) circles_.SpendStamina(member.circleId, member.info.UserId, stamina);
      // Entered even at a cost of 0, since KeepThose reports deeds and GiveAllBack names users by
      // these entries.
      open.push_back(Stake{room.id, member.info.UserId, member.circleId, stamina});
    }
  });
}

void Stakes::KeepThose(const std::function<bool(const Stake&)>& isKept) {
  Change([&](Open& open) {
    // Moves the stakes to settle to the end and returns that part. For rooms A, B, A and a match
    // on A, B comes first and both A's are erased below.
    auto kept = std::ranges::partition(open, [&](auto& stake) { return !isKept(*stake); });
    for (auto& stake : kept) {
      // The lesson is no sortie.
      if (stake->CircleId != 0) deeds_.Report(stake->UserId, Deed::FightBattle);
    }
    open.erase(kept.begin(), kept.end());
  });
}

void Stakes::Keep(const BattleRoom& room) {
  KeepThose([&](auto& stake) { return stake.RoomId == room.id; });
}

void Stakes::Keep(const BattleRoom& room, int64_t userId) {
  KeepThose([&](auto& stake) { return stake.RoomId == room.id && stake.UserId == userId; });
}

std::map<int64_t, bool> Stakes::GiveAllBack() {
  std::map<int64_t, bool> userIds;
  Change([&](Open& open) {
    for (auto& stake : std::exchange(open, {})) {
      // Entered before the attempt, so a user whose stamina can't be restored is still returned.
      userIds[stake->UserId] = stake->CircleId == 0;
      try {
        if (stake->Stamina > 0) circles_.RestoreStamina(stake->CircleId, stake->UserId, stake->Stamina);
      } catch (...) {
        // The server must start all the same.
        base::Log::CurrentException("giving back what a battle has cost");
      }
    }
  });
  return userIds;
}

}
