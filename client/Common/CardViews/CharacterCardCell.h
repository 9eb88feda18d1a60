#pragma once

// One card in a list, built from the template "cards/cell":
//
//   auto& cell = Instantiate<CharacterCardCell>("cards/cell", content);
//   cell.isUserCard = true;
//   cell.onClickCardEvent.Add(Life(), [this](auto& datum) { Choose(datum); });
//   cell.SetDatum(datum);
//
// The marks for "in the deck", "selected", "new" and the two deck buttons are driven by the list.

#include "client/Common/CardViews/CardCellDatum.h"
#include "client/Common/Icons/AlignmentIcon.h"
#include "client/Common/Icons/ClassIcon.h"
#include "client/Common/Icons/RarityImageGroup.h"
#include "client/Common/Models/Fetch.h"
#include "client/Ui/ShownEntry.h"
#include "engine/Ui/Label.h"
#include "engine/View/MaterialText.h"

namespace Vorn {

class CardCellBase : public engine::Component {
public:
  // The cell shows a card that the player owns. Set it before SetDatum.
  bool isUserCard = false;
  FIELDS(isUserCard)

  base::Event<const CardCellDatum&> onClickCardEvent, onJoinEvent, onRemoveEvent;

  void OnClickCard() { onClickCardEvent(CardCellDatum(datum_)); }
  void OnJoinEvent() { onJoinEvent(CardCellDatum(datum_)); }
  void OnRemoveEvent() { onRemoveEvent(CardCellDatum(datum_)); }
  OPERATIONS(OnClickCard, OnJoinEvent, OnRemoveEvent)

  virtual void SetDatum(CardCellDatum datum) {
    ShownEntry::Set(Owner(), datum);
    datum_ = std::move(datum);
  }
  void SetCardType(bool isOwned) { isUserCard = isOwned; }
  const CardCellDatum& Datum() const { return datum_; }

protected:
  CardCellDatum datum_;
};

class TacticsCardCell : public CardCellBase {
public:
  BASE(CardCellBase)
};

class CharacterCardCell : public CardCellBase {
public:
  // Cards of this rarity and above have the hologram effect.
  static constexpr int32_t HologramRarity = 5;

  engine::Handle<engine::Image> cardImage, backgroundImage, frameImage;
  // Indexed by rarity; cards of a higher rarity use the last one.
  std::vector<std::shared_ptr<engine::Sprite>> backgroundSprites, frameSprites;
  engine::Handle<RarityImageGroup> rarityImageGroup;
  engine::Handle<ClassIcon> classIcon;
  engine::Handle<AlignmentIcon> alignmentIcon;
  engine::Handle<engine::Label> levelText, awakeText, costText, settingText;
  engine::Handle<engine::Object> newImage, costObject, glow, organizationContent, selectContent;
  engine::Handle<engine::Object> deckJoinButton, deckRemoveButton;
  // Each child is an ornament for cards of one rarity, which is its name. Owned cards show none.
  engine::Handle<engine::Object> rarityEffect;
  std::shared_ptr<engine::Material> bgHologram;
  BASE(CardCellBase)
  FIELDS(cardImage, backgroundImage, frameImage, backgroundSprites, frameSprites, rarityImageGroup, classIcon,
         alignmentIcon, levelText, awakeText, costText, settingText, newImage, costObject, glow,
         organizationContent, selectContent, deckJoinButton, deckRemoveButton, rarityEffect, bgHologram)

  void SetDatum(CardCellDatum datum) override;
  void CheckOrganizationContent(bool isActive, const base::Text& text);
  void CheckSelectContent(bool isActive) { selectContent->SetActive(isActive); }
  void CheckDeckCardSetting(DeckCardType type);
  void TrainingTextActiveCheck(bool isActive);
  void SetNewImageActive(bool isActive) { newImage->SetActive(isActive); }
  void SetGlowActive(bool isActive) { glow->SetActive(isActive); }

  // The id of the row that is shown.
  int64_t CharacterCardId() const;
  bool NewImageActive() const { return newImage->ActiveSelf(); }
  bool GlowActive() const { return glow->ActiveSelf(); }

private:
  struct SharedMaterials;

  void ShowRarity(int32_t rarity);
  void ShowGrowth();

  // All cells share two materials, which are freed with the last cell.
  std::shared_ptr<SharedMaterials> materials_;
  PictureSlot picture_;
};

}
