#pragma once

// The hand in the tray: a row of road units, a row of roof units, and the tactics cards. A card
// summons nobody. It shows how much of its cost is there and how far its unit has recovered, and is bright
// once both are full. A tap on a unit's card shows where that unit can stand.

#include "client/Scenes/Battle/Hud/CardData.h"
#include "engine/Input/Handlers.h"
#include "engine/Motion/Tween.h"
#include "engine/Ui/CanvasGroup.h"
#include "engine/Ui/Image.h"
#include "engine/Ui/Label.h"

namespace Battle::UI {

// The colour of cards and summon nodes of a row.
engine::Colour SectionColour(Zone::SectionType section);

class Card : public engine::Component {
public:
  static constexpr float AnimTime_Close = 0.2f, AnimTime_Open = 0.3f;

  // The whole card, which is bright or dim, and its face, which opens and closes.
  engine::Handle<engine::CanvasGroup> baseCanvasGroup, canvasGroup;
  engine::Handle<engine::Label> costText;
  engine::Handle<engine::Image> costFillImage, respawnFillImage, respawnImage, artImage;
  float alphaActive = 1, alphaInActive = 0.5f;
  bool autoMode = false;
  FIELDS(baseCanvasGroup, canvasGroup, costText, costFillImage, respawnFillImage, respawnImage, artImage,
         alphaActive, alphaInActive, autoMode)

  void OnCreated() override { baseCanvasGroup->SetAlpha(0); }

  // `currentHasCost` in thousandths, like all costs.
  virtual void UpdateShow(int32_t currentHasCost);
  // Each of these replaces the running animation.
  void Open();
  void ReOpen();
  void Close();
  void Attention();
  void Rotate();

  // Null for an empty place.
  virtual const ICard* CardData() const = 0;
  virtual int32_t Cost() const = 0;
  virtual bool IsAvailable() const { return false; }
  int32_t Id() const { return CardData() ? CardData()->Id() : -1; }

protected:
  void Show(engine::Colour main, engine::Colour sub, std::shared_ptr<engine::Sprite> art);

private:
  engine::Sequence NewSequence();
  void AppendFaceOpen(engine::Sequence sequence);
  void AppendFaceClose(engine::Sequence sequence);

  bool isActive = false;
  engine::Tween currentSequence;
};

class UnitCard : public Card, public engine::TakesDrags {
public:
  BASE(Card)

  void Init(Data::UnitCard data);
  void ShowPlaces();
  OPERATIONS(ShowPlaces)
  // Cards stay in the hand; whoever tries to drag one is told what to do.
  void OnDragBegin(const engine::Touch&) override { ShowPlaces(); }
  const ICard* CardData() const override { return cardData ? &*cardData : nullptr; }
  int32_t Cost() const override { return cardData && cardData->Unit ? cardData->Unit->SummonCost() : 0; }
  bool IsAvailable() const override { return Card::IsAvailable() && cardData->Unit->IsCanRespawn(); }

private:
  std::optional<Data::UnitCard> cardData;
};

class TacticalCard : public Card {
public:
  BASE(Card)

  void Init(Data::TacticalCard data);
  const ICard* CardData() const override { return cardData ? &*cardData : nullptr; }
  int32_t Cost() const override { return cardData && cardData->Piece ? cardData->Piece->SummonCost : 0; }

private:
  std::optional<Data::TacticalCard> cardData;
};

class CardSet : public engine::Component {
public:
  std::vector<engine::Handle<UnitCard>> unitCards1, unitCards2;
  std::vector<engine::Handle<TacticalCard>> tacticalCard1;
  // Stands in the tactics row while it has no cards.
  engine::Handle<engine::Object> noTactics;
  FIELDS(unitCards1, unitCards2, tacticalCard1, noTactics)

  // Fills each row by ascending ids, as far as it has places.
  void Setup(std::vector<const Unit*> units, std::vector<const TacticalPiece*> tacticalPieces);
  void Open();
  void UpdateShow(int32_t currentHasCost);

private:
  std::vector<engine::Handle<Card>> cards_;
};

}
