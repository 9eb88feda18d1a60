#include "server/Battles/Stakes.h"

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
      open.push_back(Stake{room.id, member.info.UserId, member.circleId, stamina});
    }
  });
}

void Stakes::Keep(const BattleRoom& room) {
  Change([&](Open& open) { std::erase_if(open, [&](auto& stake) { return stake->RoomId == room.id; }); });
}

void Stakes::Keep(const BattleRoom& room, int64_t userId) {
  Change([&](Open& open) {
    std::erase_if(open, [&](auto& stake) { return stake->RoomId == room.id && stake->UserId == userId; });
  });
}

std::map<int64_t, bool> Stakes::GiveAllBack() {
  std::map<int64_t, bool> userIds;
  Change([&](Open& open) {
    for (auto& stake : std::exchange(open, {})) {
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
