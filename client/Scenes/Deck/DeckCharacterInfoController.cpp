#include "client/Scenes/Deck/DeckCharacterInfoController.h"

#include <cmath>

#include "base/Format.h"
#include "client/Common/CardDetail/CharacterCardDetail.h"
#include "client/Common/CardViews/CardTexts.h"
#include "client/Common/Icons/ClassIcon.h"
#include "client/Common/Icons/RarityImageGroup.h"
#include "client/Common/Models/PieceUtility.h"
#include "client/Loader/Bundles.h"
#include "client/Loader/ResourcesLoader.h"
#include "core/Cards/CharacterCardUtility.h"
#include "core/Master/MasterDataCollection.h"
#include "engine/Core/Loop.h"
#include "engine/Motion/Tweens.h"
#include "engine/Ui/Label.h"

namespace Vorn {

using namespace engine;

base::Text DeckCharacterInfoController::GetClassName(Battle::Piece::ClassType type) {
  auto name = PieceUtility::GetClassString(type);
  return name.empty() ? "？？？" : name;
}

void DeckCharacterInfoController::SetDatum(const Card& card, const CharacterCardObzekt::Obzekt& master,
                                           CardType cardType) {
  characterNameText->SetText(master.name);
  rarity->SetRarity(master.rarity);
  rarity->SetEvolution(master.evolutionNumber);
  classIcon->SetClass(ClassOf(master), true);
  costText->SetText(std::to_string(CharacterCardUtility::ConvertCharacterParameter(*card).Cost / 1000));
  clasNameText->SetText(GetClassName(ClassOf(master)));
  levelText->SetText(base::Format("Lv{0}", card->Level));
  skinPanel->skinSet.AddOnce(this, Life(), [this](auto& dressed) { UpdateUserCardInfo(dressed); });
  UpdateUserCardInfo(card);
  selectCardType = cardType;
}

void DeckCharacterInfoController::UpdateUserCardInfo(const Card& card) {
  selectUserCardInfo = card;
  auto* row = MasterDataCollection::FindCharacterCard(card->CharacterCardId);
  if (!row) return;
  auto image = CharacterCardUtility::GetImageId(*row, card->SkinIds);
  picture_.Show(*characterImage, Bundles::BattleCardImage(image),
                [image] { return ResourcesLoader::LoadBattleCardImage(image); });
}

void DeckCharacterInfoController::MoveWindow(float y) {
  sequence.Kill();
  sequence = MoveYTo(*canvas, y, 0.4f).SetEase(Ease::OutSine);
}

void DeckCharacterInfoController::UpdateDeckLeaderImage(bool isJoin, bool isLeader) {
  favoriteButton->SetActive(isJoin && !isLeader);
  favoriteImage->SetActive(isJoin && isLeader);
}

void DeckCharacterInfoController::UpdateOganizationButton(DeckCardType type) {
  joinButton->SetActive(type == DeckCardType::Join);
  removeButton->SetActive(type == DeckCardType::Remove);
}

void DeckCharacterInfoController::SetLeaderCheckButton(bool check) {
  if (!check) UpdateDeckLeaderImage(false, false);
}

void DeckCharacterInfoBgAnimation::OnFrame() {
  constexpr float width = 1188, secondsForWidth = 10;
  seconds_ = std::fmod(seconds_ + Loop::Delta(), 3 * secondsForWidth);
  // A strip that has gone one width to the right starts again two widths to the left.
  float way = seconds_ / secondsForWidth + 2;
  for (auto& strip : {bg1_1, bg1_2, bg1_3})
    strip->SetOffset({(std::fmod(way--, 3.0f) - 2) * width, strip->Offset().y});
}

}
