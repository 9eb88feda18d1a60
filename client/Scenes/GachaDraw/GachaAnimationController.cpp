/*
 * Steps the show through its cards. Initialize hands both layers the routes and the first card;
 * from then on the layers drive it through OpenCharacterEvent, which reveals the model and speaks,
 * and GoToNext, which moves that layer's count on and leaves the next card in nextCharacterCard.
 * OnLate picks it up, and SetCharacterCard swaps texts and model. After the last card GoToNext
 * sets the complete flag and reports the end.
 */
#include "client/Scenes/GachaDraw/GachaAnimationController.h"

#include "client/Common/GachaViews/GachaCards.h"
#include "client/Common/Models/ModelUtility.h"
#include "client/Ui/Overlays/CanvasUtility.h"
#include "core/Master/MasterDataCollection.h"

namespace Vorn {

using namespace engine;

static void SetRarities(Animator& layer, const GachaAnimationCharacterCard& card) {
  layer.SetNumber("rarity", float(card.rarity));
  layer.SetNumber("oldRarity", float(card.oldRarity));
}

void GachaAnimationController::OnStarted() {
  // The cards are copied into the argument, so Initialize can move them back into the same member.
  if (debug) Initialize(characterCards, startingRoute, cisternRoute, errorDialogRoute);
}

void GachaAnimationController::Initialize(std::vector<GachaAnimationCharacterCard> cards, int32_t starting,
                                          int32_t cistern, int32_t errorDialog) {
  if (cards.empty()) return;
  characterCards = std::move(cards);
  std::vector<ResultCharacterCard> previews;
  // The line-up gets oldRarity, so a card of rarity 5 shown first as 4 doesn't give itself away.
  for (auto& card : characterCards) previews.push_back({card.oldRarity, card.noised});
  resultsManager->Initialize(std::move(previews));
  SetCharacterCard(characterCards.front());

  for (auto& eventer : {gachaAnimationBackground, gachaAnimationForeground}) {
    Animator& layer = eventer->Anim();
    SetRarities(layer, characterCards.front());
    layer.SetNumber("gachaType", float(characterCards.size()));
    layer.SetNumber("startingRoute", float(starting));
    layer.SetNumber("cisternRoute", float(cistern));
    layer.SetNumber("errorDialogRoute", float(errorDialog));
    layer.SetNumber("count", 0);
    layer.SetFlag("gachaAnimationComplete", false);
    // The layers lie below the stage and go with it.
    eventer->GoToNextCallback = [this](Animator& animator) { GoToNext(animator); };
    eventer->OpenCharacterCallback = [this] { OpenCharacterEvent(); };
    eventer->debug = debug;
  }
  CanvasUtility::SettingCanvasScaler(gachaAnimationBackground->Owner().Parent());
}

void GachaAnimationController::OnResumeAnimation() {
  gachaAnimationBackground->OnResumeAnimation();
  gachaAnimationForeground->OnResumeAnimation();
}

bool GachaAnimationController::IsAnimationPause() const {
  return gachaAnimationBackground->IsAnimationPause() || gachaAnimationForeground->IsAnimationPause();
}

void GachaAnimationController::OnLate() {
  // Emptying the slot means that both layers asking within one frame build the model just once.
  if (auto card = std::exchange(nextCharacterCard, std::nullopt)) SetCharacterCard(*card);
}

void GachaAnimationController::SetCharacterCard(const GachaAnimationCharacterCard& card) {
  auto showSign = [](Image& image, const std::shared_ptr<Sprite>& sprite) {
    image.SetSprite(sprite);
    image.Owner().SetActive(sprite != nullptr);
  };
  characterName->SetText(card.name);
  characterText->SetText(card.text);
  className->SetText(card.className);
  alignmentName->SetText(card.alignmentName);
  showSign(*classIcon, card.classIcon);
  showSign(*alignmentMark, card.alignmentMark);

  // Stopped before the old model goes, or a creation still under way could put its model beside
  // the new one.
  creating_.Stop();
  if (_characterModel.Lives()) _characterModel->Destroy();
  currentCard = card.id;
  // Hidden until OpenCharacterEvent, so the next figure isn't seen before its card opens.
  _modelRoot->SetActive(false);
  creating_ = Start(CreateModel(card.id));
}

Routine<> GachaAnimationController::CreateModel(int64_t cardId) {
  auto* row = MasterDataCollection::FindCharacterCard(cardId);
  if (!row) co_return;
  auto record = GachaCards::FreshCard(cardId);
  _characterModel = co_await ModelUtility::CreateModel(cardId, _modelRoot, record, "Model");
  ModelUtility::SetupSkin(_characterModel.Get(), record->SkinIds);
}

void GachaAnimationController::GoToNext(Animator& layer) {
  // Counts are from 0: with ten cards, count 8 leads to card 9, the last, and count 9 gives 10,
  // which ends the show.
  auto next = std::size_t(layer.GetNumber("count")) + 1;
  StopVoice();
  if (next < characterCards.size()) {
    nextCharacterCard = characterCards[next];
    // Only the layer that ended its turn gets the new rarities; the other keeps its own until it
    // calls.
    SetRarities(layer, characterCards[next]);
    layer.SetNumber("count", float(next));
    _gachaAnimationCount = int32_t(next);
    return;
  }
  layer.SetFlag("gachaAnimationComplete", true);
  _modelRoot->SetActive(false);
  _isAnimationComplete = true;
  IsAnimationCompleteEvent();
}

void GachaAnimationController::OpenCharacterEvent() {
  _modelRoot->SetActive(true);
  // The model may still be in the making; the card's voice doesn't wait for it.
  if (auto* animator = _characterModel.Lives() ? _characterModel->Get<Animator>() : nullptr) {
    animator->Play("Victory");
  }
  auto* row = MasterDataCollection::FindCharacterCard(currentCard);
  // Rarities without an entry in rarityVoice, such as 2, open silently.
  auto voice = row ? rarityVoice.find(row->rarity) : rarityVoice.end();
  if (voice == rarityVoice.end()) return;
  currentVoice = {row->characterId, voice->second};
  SoundManager::Instance().PlayVoice(row->characterId, voice->second, 1, 0, false);
}

void GachaAnimationController::StopVoice() {
  if (auto voice = std::exchange(currentVoice, std::nullopt)) {
    SoundManager::Instance().StopVoice(voice->first, voice->second);
  }
}

}
