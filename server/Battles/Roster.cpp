/*
 * Builds the entries for players in a room from their stored profile and deck. Member does the
 * full work, Pupil picks the first deck and passes it on to Member, and Guest needs the profile
 * alone. All three refuse by throwing.
 */
#include "server/Battles/Roster.h"

namespace server {

using namespace VORN;

namespace {

template <class Member> Member Introduce(int64_t userId, const UserInfo& user) {
  Member member;
  member.UserId = userId;
  member.Name = user.Name;
  member.ProfileIconId = user.ProfileIconId;
  member.ProfileIconFrameId = user.ProfileIconFrameId;
  return member;
}

// Keeps the order of the rows and passes over ids that the player doesn't own. With rows {5, 7}
// and {9}, and 7 not owned, it returns cards 5 and 9.
template <class Card>
List<Ref<Card>> CardsOf(const List<Ref<Card>>& owned, std::initializer_list<List<int64_t>> rows) {
  auto cards = List<Ref<Card>>::Empty();
  for (auto& row : rows) {
    for (auto id : row) {
      if (auto card = FindBy(owned, &Card::Id, id)) cards.push_back(card);
    }
  }
  return cards;
}

}

RoomMember Roster::Member(int64_t userId, int64_t deckId) const {
  auto owned = possessions_.Get(userId);
  // The developer page names no deck.
  if (deckId == 0 && !owned.Decks.empty()) deckId = owned.Decks[0]->Id;
  auto deck = FindBy(owned.Decks, &UserDeckInfo::Id, deckId);
  if (!deck) throw Refusal(NotFound, "デッキが見つかりません。");
  auto cards = CardsOf(owned.Cards, {deck->ShortRangeCardIds, deck->LongRangeCardIds});
  if (cards.empty()) throw Refusal(FailedPrecondition, "デッキに隊員がいません。");
  // Sought among the deck's own cards, so a favorite from outside gives way to the first card
  // below. That one exists, because an empty deck was refused above.
  auto favorite = FindBy(cards, &UserCardInfo::Id, deck->FavoriteCardId);

  auto user = players_.Get(userId).Info;
  auto member = Introduce<RoomMember>(userId, *user);
  member.HonnerId = user->HonorId;
  member.UserCharacterCardInfo = cards;
  member.UserTacticsCardInfo = CardsOf(owned.TacticsCards, {deck->TacticsCardIds});
  member.FavoriteCaracterCardId = (favorite ? favorite : cards[0])->CharacterCardId;
  return member;
}

RoomMember Roster::Pupil(int64_t userId) const {
  if (players_.Get(userId).Info->UserKind != UserKind::Tutee)
    throw Refusal(PermissionDenied, "チュートリアルは終了しています。");
  auto decks = possessions_.Get(userId).Decks;
  // Without a deck, the 0 makes Member find none and refuse.
  return Member(userId, decks.empty() ? 0 : decks[0]->Id);
}

InvitedMember Roster::Guest(int64_t userId) const {
  auto user = players_.Get(userId).Info;
  if (IsInhabitant(user->Code)) throw Refusal(FailedPrecondition, user->Name + "は、いま出撃できません。");
  return Introduce<InvitedMember>(userId, *user);
}

}
