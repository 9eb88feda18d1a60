#pragma once

// What a player owns and shows. Everything that belongs to one player lies in one record, so that whatever
// changes it changes all of it or nothing.

#include <functional>
#include <optional>

#include "core/Shared/Services/ItemInfo.h"
#include "core/Shared/Services/UserInfo.h"
#include "server/Players/UnknownContent.h"
#include "server/State/Database.h"
#include "server/State/RecordChange.h"
#include "server/Transport/Services.h"
#include "server/World.h"

namespace server {

struct Player {
  VORN::Ref<VORN::UserInfo> Info;
  VORN::Ref<VORN::GemInfo> Gems;
  // Where to send notifications; empty when the player wants none.
  base::Text PushToken;
  // Absent for the players of the game itself, and in what was stored before this was kept.
  std::optional<VORN::DateTime> LastLoginAt;
  FIELDS(Info, Gems, PushToken, LastLoginAt)
};

// Whether that code belongs to a player of the game itself, who never acts: whoever asks them for something
// is refused at once. Their codes have nine digits, those of accounts ten.
constexpr bool IsInhabitant(uint64_t code) { return code < 1'000'000'000; }

class Players {
public:
  explicit Players(World& world) : Players(world.Get<Database>()) {}
  explicit Players(Database& database);

  void Create(int64_t userId, uint64_t code, const base::Text& name, VORN::UserGender gender);
  // Called with every new player, in the change that makes them.
  std::vector<std::function<void(int64_t userId)>> created;
  // The name must be free.
  void Rename(int64_t userId, const base::Text& name);
  // Without what the content doesn't know. Throws Refusal when there is no such player.
  Player Get(int64_t userId) const;
  std::optional<int64_t> FindByName(const base::Text& name) const { return names_.Find(name); }
  // Also finds a name that is written a little differently (SearchForm.h).
  std::optional<int64_t> Search(const base::Text& name) const;
  void NoteLogin(int64_t userId);

  // Changes one player and returns the profile as changed.
  template <class Work> VORN::Ref<VORN::UserInfo> Change(int64_t userId, Work&& work) {
    return database_.Change([&] {
      RecordChange change("player", userId);
      auto player = Find(userId);
      auto unknown = HideUnknown(*player.Info);
      work(player);
      Put(userId, player, unknown);
      return player.Info;
    });
  }

private:
  Player Find(int64_t userId) const;
  void Put(int64_t userId, Player& player, UnknownContent<VORN::UserInfo>& unknown);
  // Unless another player has such a name.
  void MakeFindable(const VORN::UserInfo& info);

  Database& database_;
  Shelf<int64_t, Player> players_{database_, "player"};
  Shelf<base::Text, int64_t> names_{database_, "player name"};
  // By their SearchForm, which once was only small letters. Of several such names the latest counts.
  Shelf<base::Text, int64_t> searched_{database_, "player name in small letters"};
};

void RegisterPlayers(Services& services, Players& players);

}
