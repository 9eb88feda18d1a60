#pragma once

// The window that slides up over the chooser with the tapped card. It decides nothing: it reports its buttons
// to the editor, which tells it what to offer.

#include <functional>

#include "client/Api/Cards/CardType.h"
#include "client/Common/Models/Fetch.h"
#include "core/Battle/Pieces/Piece.h"
#include "core/Master/Cards.h"
#include "core/Shared/Services/CardInfo.h"
#include "engine/Motion/Tween.h"

namespace engine {
class Label;
}

namespace Vorn {

class CharacterCardDetail;
class ClassIcon;
class RarityImageGroup;

class DeckCharacterInfoController : public engine::Component {
public:
  using Card = VORN::Ref<VORN::UserCardInfo>;
  using CardEvent = std::function<void(const Card&, CardType)>;

  // The part that slides up and down.
  engine::Handle<engine::Object> canvas;
  engine::Handle<engine::Label> characterNameText, clasNameText, costText, levelText;
  engine::Handle<RarityImageGroup> rarity;
  engine::Handle<ClassIcon> classIcon;
  engine::Handle<engine::Image> characterImage;
  engine::Handle<engine::Object> favoriteButton, favoriteImage, joinButton, removeButton;
  // In place of the buttons: the card's row has no seat left.
  engine::Handle<engine::Object> fullRowNotice;
  // The detail whose skin panel dresses the card.
  engine::Handle<CharacterCardDetail> skinPanel;
  FIELDS(canvas, characterNameText, clasNameText, costText, levelText, rarity, classIcon, characterImage,
         favoriteButton, favoriteImage, joinButton, removeButton, fullRowNotice, skinPanel)

  void OnClickJoin() { onJoinEvent_(Card(selectUserCardInfo), selectCardType); }
  void OnClickRemove() { onRemoveEvent_(Card(selectUserCardInfo), selectCardType); }
  void PushFavorite() { onPushFavoriteEvent_(selectUserCardInfo->Id); }
  void PushChangeClothes() { onSkinChangePanel_(Card(selectUserCardInfo)); }
  void Close() { onCloseEvent_(); }
  OPERATIONS(OnClickJoin, OnClickRemove, PushFavorite, PushChangeClothes, Close)

  void SetDatum(const Card& card, const CharacterCardObzekt::Obzekt& master, CardType cardType);
  // The same card as the server has it now.
  void UpdateUserCardInfo(const Card& card);
  void MoveWindow(float y);
  void SetLeaderImage(bool isLeader) { UpdateDeckLeaderImage(true, isLeader); }
  void UpdateDeckLeaderImage(bool isJoin, bool isLeader);
  void UpdateOganizationButton(DeckCardType type);
  void ShowFullRowNotice(bool isFull) { fullRowNotice->SetActive(isFull); }
  void SetOrganizationImage(bool check) { SetLeaderCheckButton(check); }
  void SetLeaderCheckButton(bool check);

  void SetJoinEvent(CardEvent event) { onJoinEvent_ = std::move(event); }
  void SetRemoveEvent(CardEvent event) { onRemoveEvent_ = std::move(event); }
  void SetPushFavoriteEvent(std::function<void(int64_t)> event) { onPushFavoriteEvent_ = std::move(event); }
  void SetCloseEvent(std::function<void()> event) { onCloseEvent_ = std::move(event); }
  void SetSkinChangeAction(std::function<void(const Card&)> event) { onSkinChangePanel_ = std::move(event); }

  static base::Text GetClassName(Battle::Piece::ClassType type);

private:
  Card selectUserCardInfo;
  CardType selectCardType = CardType::Short;
  engine::Tween sequence;
  PictureSlot picture_;
  CardEvent onJoinEvent_ = [](auto&&...) {}, onRemoveEvent_ = [](auto&&...) {};
  std::function<void(int64_t)> onPushFavoriteEvent_ = [](int64_t) {};
  std::function<void()> onCloseEvent_ = [] {};
  std::function<void(const Card&)> onSkinChangePanel_ = [](auto&) {};
};

// Three strips that scroll to the right for ever, without a gap.
class DeckCharacterInfoBgAnimation : public engine::Component {
public:
  engine::Handle<engine::Object> bg1_1, bg1_2, bg1_3;
  FIELDS(bg1_1, bg1_2, bg1_3)

  void OnFrame() override;

private:
  float seconds_ = 0;
};

}
