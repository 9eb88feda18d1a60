#pragma once

// What players own: cards and the decks made of them, items, skins, honors. All that one player owns lies in
// one record. Currencies belong to the profile (server/Players), and whoever gives or takes things changes
// both together.

#include <algorithm>

#include "server/Players/Players.h"
#include "server/Possessions/Gift.h"
#include "server/State/RecordChange.h"
#include "server/World.h"

namespace server {

struct Owned {
  VORN::List<VORN::Ref<VORN::UserCardInfo>> Cards;
  VORN::List<VORN::Ref<VORN::UserTacticsCardInfo>> TacticsCards;
  VORN::List<VORN::Ref<VORN::UserDeckInfo>> Decks;
  // A stack that was used up stays, with 0: the players' devices only ever add to what they know.
  VORN::List<VORN::Ref<VORN::UserItemInfo>> Items;
  VORN::List<VORN::Ref<VORN::UserSkinInfo>> Skins;
  VORN::List<VORN::Ref<VORN::UserHonorInfo>> Honors;
  FIELDS(Cards, TacticsCards, Decks, Items, Skins, Honors)

  int64_t QuantityOf(int64_t itemId) const;
  bool HasSkin(int64_t skinId) const;
  // All cards together, which is what circles ask of applicants.
  int64_t Strength() const;
};

// The entry whose member has that value, or an absent one.
template <class Record, class Member>
VORN::Ref<Record> FindBy(const VORN::List<VORN::Ref<Record>>& list, Member member, int64_t id) {
  auto found = std::ranges::find_if(list, [&](auto& entry) { return (*entry).*member == id; });
  return found == list.end() ? VORN::Ref<Record>() : *found;
}

class Possessions {
public:
  explicit Possessions(World& world) : database_(world.Get<Database>()), players_(world.Get<Players>()) {}

  // Without what the content doesn't know; so are all records below.
  Owned Get(int64_t userId) const;

  // Runs `work` on what a player owns, which may refuse, and returns what it returns. Within it nothing can
  // be given to that player. Don't call it from within Players::Change of that player.
  template <class Work> auto Change(int64_t userId, Work&& work) {
    return database_.Change([&] {
      RecordChange change("possessions of player", userId);
      auto owned = Find(userId);
      auto unknown = HideUnknown(owned);
      auto result = work(owned);
      Put(userId, owned, unknown);
      return result;
    });
  }

  // Tells what was given, with the new totals. A card that the player has comes as its awakening item. What
  // the tables don't know is left out.
  VORN::List<VORN::Ref<VORN::RewardInfo>> Give(int64_t userId, const std::vector<Gift>& gifts);
  // Honors are given once.
  void Honor(int64_t userId, int64_t honorId);
  // The profile has a copy of that card from now on, which follows each change of it.
  VORN::Ref<VORN::UserInfo> ShowInProfile(int64_t userId, int64_t cardId);

  // Called before a player's device is told what its box holds, for what comes back to it by then.
  std::vector<std::function<void(int64_t userId)>> listing;

  // Refuses a sticker that the player doesn't have.
  void CheckStamp(int64_t userId, int64_t stampId) const;

  // Everything that a new player needs, decks included.
  void Begin(int64_t userId, const NewPlayer& contents);

private:
  Owned Find(int64_t userId) const;
  void Put(int64_t userId, Owned& owned, UnknownContent<Owned>& unknown);
  static UnknownContent<Owned> HideUnknown(Owned& owned);
  int64_t NextId();
  VORN::Ref<VORN::RewardInfo> Give(Player& player, Owned& owned, Gift gift);
  VORN::Ref<VORN::UserItemInfo> GiveItem(Owned& owned, int64_t itemId, int64_t quantity);
  VORN::Ref<VORN::UserSkinInfo> GiveSkin(Owned& owned, int64_t skinId, int64_t quantity);
  VORN::Ref<VORN::UserCardInfo> GiveCard(Owned& owned, int64_t characterCardId);
  bool GiveTacticsCard(Owned& owned, int64_t tacticsCardId);

  Database& database_;
  Players& players_;
  Shelf<int64_t, Owned> owned_{database_, "owned"};
  Shelf<base::Text, int64_t> counters_{database_, "counter"};
};

void RegisterCards(World& world);
// Items, skins and honors, and the parts of a profile that must be owned.
void RegisterBelongings(Services& services, Possessions& possessions, Players& players);

}
