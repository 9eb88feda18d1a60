#include "client/Scenes/Cards/GrowthEffects.h"

#include <algorithm>

#include "base/Utf.h"
#include "client/Common/Models/Fetch.h"
#include "client/Common/Models/PieceUtility.h"
#include "client/Loader/ResourcesLoader.h"
#include "core/Master/MasterDataCollection.h"
#include "engine/Motion/Animator.h"

namespace Vorn {

using namespace engine;

void StarController::SetUp(StarState state) {
  normalStar->SetActive(state == StarState::Normal);
  evolvedStar->SetActive(state == StarState::Evolved);
}

void StarsController::SetUp(int32_t evolutionCount) {
  for (auto& star : stars) star->SetUp(evolutionCount-- > 0 ? StarState::Evolved : StarState::Normal);
}

void EvolutionAnimationController::SetUp(int32_t rarity, int32_t evolutionCount) {
  Owner().Get<Animator>()->SetNumber("rarity", float(std::clamp(rarity, minRarity, maxRarity)));
  int32_t rowRarity = minRarity;
  for (auto& row : starRows) {
    row->Owner().SetActive(rowRarity++ == rarity);
    row->SetUp(evolutionCount);
  }
}

void GrowthEffect::SetUp(const Card& info, CardAction voiceAction, std::function<void()> activeModel,
                         CardAction callback) {
  info_ = info;
  voiceAction_ = std::move(voiceAction);
  callback_ = std::move(callback);
  tapButton->Owner().SetActive(false);
  tapButton->clicked.AddOnce(this, Life(), [this] { CallResult(); });
  skipButton->clicked.AddOnce(this, Life(), [this] { CallSkip(); });
  animationEvent->SetUp([this] { ResultSetting(); }, std::move(activeModel));
  burst->SetPicture("card", nullptr);
  burst->SetPicture("emblem", nullptr);
  auto* row = MasterDataCollection::FindCharacterCard(info->CharacterCardId);
  if (!row) return;
  Start(ShowIllustration(row->imageId));
  SetUpAnimation(*row, *info);
}

Routine<> GrowthEffect::ShowIllustration(std::string imageId) {
  burst->SetPicture("card",
                    co_await FetchPicture([imageId] { return ResourcesLoader::LoadFullImage(imageId); }));
}

void GrowthEffect::ResultSetting() {
  voiceAction_(info_);
  tapButton->Owner().SetActive(true);
}

void GrowthEffect::CallSkip() {
  voiceAction_(info_);
  animationEvent->Set3DModel();
  CallResult();
}

void EvolutionEffect::SetUpAnimation(const CharacterCardObzekt::Obzekt& row, const VORN::UserCardInfo& info) {
  controller->SetUp(row.rarity, info.EvolutionCount);
}

void AwakeEffect::SetUpAnimation(const CharacterCardObzekt::Obzekt& row, const VORN::UserCardInfo& info) {
  controller->SetUp(info.AwakeCount);
  auto side = base::ToLower(PieceUtility::GetAlignmentString(row.aliment));
  if (!side.empty()) burst->SetPicture("emblem", Bundle::BuiltIn().FindSprite("side-" + side));
}

}
