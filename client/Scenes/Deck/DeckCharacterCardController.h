#pragma once

// The lower half of the deck screen: the owned cards of one row at a time, those of the deck first. It
// reports taps to the editor and shows the marks that the editor decides on.

#include <map>

#include "client/Common/CardViews/SortButton.h"

namespace engine {
class ScrollView;
}

namespace Vorn {

class CharacterCardCell;

// The ids of owned cards in one row of a deck.
using DeckRow = std::vector<int64_t>;

class DeckSortButton : public SortButton {
public:
  BASE(SortButton)

  void Sort() override { SortWithFirst(organizationAllCardList()); }
  void SetShortDeck(DeckRow list) { organizationShortCardList = std::move(list); }
  void SetLongDeck(DeckRow list) { organizationLongCardList = std::move(list); }
  DeckRow organizationAllCardList() const;

private:
  DeckRow organizationShortCardList, organizationLongCardList;
};

class DeckCharacterCardController : public engine::Component {
public:
  using Card = VORN::Ref<VORN::UserCardInfo>;
  using SelectEvent = std::function<void(const Card&, const CharacterCardObzekt::Obzekt&, CardType)>;
  using CardEvent = std::function<void(const Card&, CardType)>;
  using Answer = std::function<void(DeckCardType)>;
  using CheckEvent = std::function<void(const Card&, CardType, const Answer&)>;

  engine::Handle<engine::ScrollView> shortScrollRect, longScrollRect;
  // The path of a cell.
  std::string cardIconObj = "cards/list-cell";
  // Short range, then long range.
  std::vector<engine::Handle<engine::Toggle>> toggles;
  engine::Handle<DeckSortButton> deckSortButton;
  // Shown in place of an empty list.
  engine::Handle<engine::Object> emptyNotice;
  FIELDS(shortScrollRect, longScrollRect, cardIconObj, toggles, deckSortButton, emptyNotice)

  void OpenCharacterDetailView(const CardCellDatum& datum);
  void JoinEvent(const CardCellDatum& datum);
  void RemoveEvent(const CardCellDatum& datum);
  void OnClickCell(const CardCellDatum& datum);

  void Initialize();
  // Lists the cards that the player has got since, if there are any.
  void ShowNewCards();
  // Fills the list of the chosen row, from its top.
  void SetCard(bool isUserCard);
  // The deck on screen.
  void SetOraganizationInfo(DeckRow shortList, DeckRow longList, const DeckRow& tacticsList = {});
  // A card has joined the deck, or left it.
  void SetCard(int64_t id, CardType type) { SetMember(id, type, true); }
  void RemoveCard(int64_t id, CardType type) { SetMember(id, type, false); }
  // The same card as the server has it now.
  void UpdateCard(const Card& card);
  void SetShortCard(int64_t id) { SetCard(id, CardType::Short); }
  void SetLongCard(int64_t id) { SetCard(id, CardType::Long); }
  void RemoveShortCard(int64_t id) { RemoveCard(id, CardType::Short); }
  void RemoveLongCard(int64_t id) { RemoveCard(id, CardType::Long); }
  void SetSelectCardInfo(const Card& card, CardType type);
  void SelectCardCheckOut();
  void SetToggleActive(int32_t num) { toggles.at(std::size_t(num))->SetOn(true); }
  // Answers at once with the four strongest of each row: by rarity, then level.
  void SelectRecommendationCard(const std::function<void(DeckRow, DeckRow)>& callback) const;

  // Runs at every refresh of the list.
  void AddSortCallback(std::function<void()> action) { SortCallback.Add(std::move(action)); }
  void SetSelectCardEvent(SelectEvent event) { onSelectCardEvent_ = std::move(event); }
  void SetJoinCardEvent(CardEvent event) { onJoinCardEvent_ = std::move(event); }
  void SetRemoveCardEvent(CardEvent event) { onRemoveCardEvent_ = std::move(event); }
  void CheckOrganization(CheckEvent event) { checkOrganization_ = std::move(event); }

  DeckSortButton& DeckSort() const { return *deckSortButton; }
  CardType ShownRow() const { return toggles[0]->IsOn() ? CardType::Short : CardType::Long; }

private:
  using Datum = std::shared_ptr<CharacterCardCellDeckDatum>;
  struct Row {
    std::vector<Datum> cards;
    // Empty until the row has been shown.
    std::map<int64_t, engine::Handle<CharacterCardCell>> cells;
    DeckRow members;
  };

  static CardCellData ConvertToCharacterCardCellDataByUserCards(const std::vector<Card>& cards);
  Row& RowOf(CardType type) { return type == CardType::Short ? short_ : long_; }
  CharacterCardCell* FindCell(int64_t id, CardType type);
  CharacterCardCell& MakeCell(engine::Object& content);
  void SetMember(int64_t id, CardType type, bool isMember);
  void ShowMembers();

  CardCellData cellLists_;
  Row short_, long_;
  engine::Handle<CharacterCardCell> selectCardInfo;
  base::Event<> SortCallback;
  SelectEvent onSelectCardEvent_ = [](auto&&...) {};
  CardEvent onJoinCardEvent_ = [](auto&&...) {}, onRemoveCardEvent_ = [](auto&&...) {};
  CheckEvent checkOrganization_ = [](auto&&...) {};
};

}
