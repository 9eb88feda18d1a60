/*
 * Runs the cards of the player's hand. A set sorts units and tactics pieces into rows and keeps
 * the filled cards in one list, through which it opens them and passes on the player's resources.
 * Each card then judges from its cost and its unit's recovery whether it is active. Card
 * animations start from `NewSequence`, which ends the one before, so a card has one at a time; the
 * helpers for opening and closing only append to the sequence they are given.
 */
#include "client/Scenes/Battle/Hud/CardSet.h"

#include <algorithm>

#include "base/Random.h"
#include "client/Common/Stamps/ColorPalette.h"
#include "client/Loader/ResourcesLoader.h"
#include "client/Scenes/Battle/BattleController.h"
#include "client/Scenes/Battle/Input/BattleInputUi.h"
#include "core/Master/MasterDataCollection.h"
#include "engine/Motion/UiTweens.h"

namespace Battle::UI {

using namespace engine;
using Section = Zone::SectionType;

namespace {

// A ratio that is no number, as for a cost or a wait of 0, counts as full.
float Filled(float ratio) { return ratio < 1 ? ratio : 1; }

Colour SectionSubColour(Section section) {
  if (section == Section::A) return ColorPalette::CardUnitType1_Sub;
  return section == Section::B ? ColorPalette::CardUnitType2_Sub : ColorPalette::CardDefault_Sub;
}

// The piece doesn't know its card's picture, only its model.
std::shared_ptr<Sprite> PictureOf(const TacticalPiece& piece) {
  for (auto& row : Vorn::MasterDataCollection::tacticsCardMaster.All()) {
    if (row.modelName == piece.ModelName) return Vorn::ResourcesLoader::LoadCardIcon(row.imageId);
  }
  return nullptr;
}

}

Colour SectionColour(Section section) {
  if (section == Section::A) return ColorPalette::CardUnitType1_Main;
  return section == Section::B ? ColorPalette::CardUnitType2_Main : ColorPalette::CardDefault_Main;
}

void Card::Show(Colour main, Colour sub, std::shared_ptr<Sprite> art) {
  int32_t points = Cost() / 1000;
  costText->SetText(points == 0 ? "" : std::to_string(points));
  costFillImage->SetColour(main);
  respawnImage->SetColour(sub);
  // The picture is dark, and fills with its own colours as the unit recovers.
  artImage->SetSprite(art);
  respawnFillImage->SetSprite(art);
}

void Card::UpdateShow(int32_t currentHasCost) {
  const ICard* data = CardData();
  if (!data) return;
  // With 1500 in hand, a cost of 3000 fills half.
  float cost = Filled(float(currentHasCost) / float(Cost()));
  // A unit card without a unit yields NaN, which `Filled` turns into full.
  float respawn = Filled(data->RespawnElapsedTickRate());
  costFillImage->SetFill(cost);
  respawnFillImage->SetFill(respawn);
  // `isActive` outlasts a fall in resources, and is cleared here only once the unit is dead.
  // Clearing it also makes ReOpen run once per death, not on every frame.
  if (cost >= 1 && respawn >= 1) {
    isActive = true;
  } else if (isActive && data->IsDead()) {
    isActive = false;
    ReOpen();
  }
  baseCanvasGroup->SetAlpha(isActive ? alphaActive : alphaInActive);
}

Sequence Card::NewSequence() {
  currentSequence.Kill();
  Sequence sequence(*this);
  currentSequence = sequence;
  return sequence;
}

void Card::AppendFaceOpen(Sequence sequence) {
  Object& fill = costFillImage->Owner();
  // Set when the sequence gets here, not when it is built, because in ReOpen the closing fade has
  // to play first.
  sequence.Call([this] {
    canvasGroup->SetAlpha(0);
    costFillImage->Owner().SetLocalAngles({0, 0, 90});
    costFillImage->Owner().SetLocalPosition({20, -20, 0});
  });
  sequence.Append(FadeTo(*canvasGroup, 1, AnimTime_Open))
      .Join(TurnTo(fill, 0, AnimTime_Open))
      .Join(MoveTo(fill, {0, 0, 0}, AnimTime_Open));
}

void Card::AppendFaceClose(Sequence sequence) {
  // Takes effect at once, so closing has to be the first step of its sequence.
  canvasGroup->SetAlpha(1);
  sequence.Append(FadeTo(*canvasGroup, 0, AnimTime_Close));
}

void Card::Open() {
  // The opening's own reset comes only after the random wait; until then this keeps the card
  // unseen.
  canvasGroup->SetAlpha(0);
  AppendFaceOpen(NewSequence().Wait(base::Random::Between(0.0f, 1.5f)));
}

void Card::ReOpen() {
  Sequence sequence = NewSequence();
  AppendFaceClose(sequence);
  AppendFaceOpen(sequence.Wait(0.2f));
}

void Card::Close() {
  // An Attention or Rotate cut short would leave the card turned. The check must precede
  // NewSequence, which kills the sequence it asks about.
  if (currentSequence.IsActive()) Owner().SetLocalAngles({0, 0, 0});
  AppendFaceClose(NewSequence());
}

void Card::Attention() { NewSequence().Append(TurnTo(Owner(), 90, 0.2f).SetEase(Ease::Linear)).Wait(1); }

void Card::Rotate() {
  NewSequence().Append(TurnTo(Owner(), 90, 1.5f).SetEase(Ease::Linear)).SetLoops(Endless);
}

void UnitCard::Init(Data::UnitCard data) {
  cardData = data;
  Show(SectionColour(data.SectionType()), SectionSubColour(data.SectionType()),
       data.Unit ? Vorn::ResourcesLoader::LoadCardIcon(data.Unit->ImageId) : nullptr);
}

void UnitCard::ShowPlaces() {
  if (cardData && cardData->Unit) BattleController::Instance->BattleInputUi->ShowPlacesOf(*cardData->Unit);
}

void TacticalCard::Init(Data::TacticalCard data) {
  cardData = data;
  Show(ColorPalette::CardTacticalType1_Main, ColorPalette::CardTacticalType1_Sub,
       data.Piece ? PictureOf(*data.Piece) : nullptr);
}

void CardSet::Setup(std::vector<const Unit*> units, std::vector<const TacticalPiece*> tacticalPieces) {
  // Sorting by id makes the places independent of the order of the lists: ids 7, 2, 5 of one
  // section stand as 2, 5, 7.
  std::ranges::sort(units, {}, &Piece::Id);
  std::ranges::sort(tacticalPieces, {}, &Piece::Id);
  cards_.clear();
  auto fillRow = [&](auto& row, Section section) {
    std::size_t place = 0;
    for (const Unit* unit : units) {
      // Units beyond the row's length, and those of a section other than A and B, get no card.
      if (unit->SectionType != section || place == row.size()) continue;
      row[place]->Init(Data::UnitCard(unit));
      cards_.emplace_back(row[place++]);
    }
  };
  fillRow(unitCards1, Section::A);
  fillRow(unitCards2, Section::B);
  for (std::size_t i = 0; i < std::min(tacticalPieces.size(), tacticalCard1.size()); ++i) {
    tacticalCard1[i]->Init(Data::TacticalCard(tacticalPieces[i]));
    cards_.emplace_back(tacticalCard1[i]);
  }
  noTactics->SetActive(tacticalPieces.empty());
}

void CardSet::Open() {
  for (auto& card : cards_) card->Open();
}

void CardSet::UpdateShow(int32_t currentHasCost) {
  for (auto& card : cards_) card->UpdateShow(currentHasCost);
}

}
