#pragma once

// What the player owns, as the server last said. Every call whose reply carries such records puts them here
// before it hands the reply on, so that screens can show cards, decks and items without asking again. The
// records themselves are shared with the replies. Main thread only.
//
// A list of owned things redraws itself: once a frame it compares Revision with that of what it shows.

#include "base/Dictionary.h"
#include "core/Shared/Pack.h"
#include "core/Shared/Services/BadgeService.h"
#include "core/Shared/Services/ItemInfo.h"
#include "core/Shared/Services/UserInfo.h"

namespace Vorn {

class UserData {
public:
  // By the id of the owned thing, not of its kind.
  template <class T> using Map = base::Dictionary<int64_t, VORN::Ref<T>>;
  template <class T> using List = base::List<VORN::Ref<T>>;

  static UserData& Instance() {
    static UserData instance;
    return instance;
  }
  static void CreateInstance() { Instance(); }
  // Forgets everything: another player plays.
  static void Dispose() {
    auto revision = Instance().revision_ + 1;
    Instance() = {};
    Instance().revision_ = revision;
  }

  const Map<VORN::UserCardInfo>& UserCards() const { return userCards_; }
  const Map<VORN::UserTacticsCardInfo>& UserTacticsCards() const { return userTacticsCards_; }
  const Map<VORN::UserDeckInfo>& UserDecks() const { return userDecks_; }
  const Map<VORN::UserItemInfo>& UserItems() const { return userItems_; }
  const Map<VORN::UserSkinInfo>& UserSkins() const { return userSkins_; }
  const Map<VORN::UserHonorInfo>& UserHonors() const { return userHonors_; }
  // All zero before the first. Screens count it down themselves.
  const VORN::Ref<VORN::BadgeInfo>& BadgeInfo() const { return badgeInfo_; }

  // Another number after every change of a card, deck, item, skin, honor or badge. Whoever changes a record
  // in its place hands it to its Update function afterwards.
  uint64_t Revision() const { return revision_; }

  // A record replaces the one with its id as a whole.
  void UpdateUserCard(const VORN::Ref<VORN::UserCardInfo>& card) { Put(userCards_, card); }
  void UpdateUserTacticsCard(const VORN::Ref<VORN::UserTacticsCardInfo>& card) {
    Put(userTacticsCards_, card);
  }
  void UpdateUserDeck(const VORN::Ref<VORN::UserDeckInfo>& deck) { Put(userDecks_, deck); }
  void UpdateUserItem(const VORN::Ref<VORN::UserItemInfo>& item) { Put(userItems_, item); }
  void UpdateUserSkin(const VORN::Ref<VORN::UserSkinInfo>& skin) { Put(userSkins_, skin); }
  void UpdateUserHonor(const VORN::Ref<VORN::UserHonorInfo>& honor) { Put(userHonors_, honor); }
  void UpdateUserCards(const List<VORN::UserCardInfo>& cards) { PutAll(userCards_, cards); }
  void UpdateUserTacticsCards(const List<VORN::UserTacticsCardInfo>& cards) {
    PutAll(userTacticsCards_, cards);
  }
  void UpdateUserDecks(const List<VORN::UserDeckInfo>& decks) { PutAll(userDecks_, decks); }
  void UpdateUserItems(const List<VORN::UserItemInfo>& items) { PutAll(userItems_, items); }
  void UpdateUserSkins(const List<VORN::UserSkinInfo>& skins) { PutAll(userSkins_, skins); }
  void UpdateUserHonors(const List<VORN::UserHonorInfo>& honors) { PutAll(userHonors_, honors); }
  // Nothing happens for an unknown deck.
  void UpdateUserDeckName(int64_t id, const base::Text& name) {
    if (auto* deck = userDecks_.Find(id)) {
      (*deck)->Name = name;
      ++revision_;
    }
  }
  void UpdateBadgeInfo(const VORN::Ref<VORN::BadgeInfo>& badges) {
    badgeInfo_ = badges;
    ++revision_;
  }

  // Some owned card is of this kind.
  static bool IsPossessionCharacterCard(int64_t characterCardId);

private:
  // Any record of a reply may be absent.
  template <class T> void Put(Map<T>& map, const VORN::Ref<T>& record) {
    if (!record) return;
    auto& known = map[record->Id];
    // An equal record is no change. The same one has been changed in its place.
    if (!known || known == record || VORN::Pack(*known) != VORN::Pack(*record)) ++revision_;
    known = record;
  }
  template <class T> void PutAll(Map<T>& map, const List<T>& records) {
    for (auto& record : records) Put(map, record);
  }

  Map<VORN::UserCardInfo> userCards_;
  Map<VORN::UserTacticsCardInfo> userTacticsCards_;
  Map<VORN::UserDeckInfo> userDecks_;
  Map<VORN::UserItemInfo> userItems_;
  Map<VORN::UserSkinInfo> userSkins_;
  Map<VORN::UserHonorInfo> userHonors_;
  VORN::Ref<VORN::BadgeInfo> badgeInfo_ = VORN::BadgeInfo{};
  uint64_t revision_ = 0;
};

inline bool UserData::IsPossessionCharacterCard(int64_t characterCardId) {
  auto& cards = Instance().userCards_;
  return std::ranges::any_of(cards,
                             [&](auto& card) { return card.second->CharacterCardId == characterCardId; });
}

}
