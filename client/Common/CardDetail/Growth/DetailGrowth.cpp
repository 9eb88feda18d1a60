// The card detail's side of growth: opening the four panels, the calls, and what follows them.

#include <algorithm>

#include "base/Format.h"
#include "base/Random.h"
#include "client/Api/Cards/CharacterEnhanceApi.h"
#include "client/Common/CardDetail/CharacterCardDetail.h"
#include "client/Common/CardDetail/Growth/EnhancementPanel.h"
#include "client/Common/CardDetail/Growth/SkillEnhancementPanel.h"
#include "client/Common/CardDetail/Growth/StagePanels.h"
#include "client/Common/CardDetail/Tabs.h"
#include "client/Frame/LoadingManager.h"
#include "client/Loader/ResourcesLoader.h"
#include "client/Sound/SoundManager.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "core/Cards/CharacterCardUtility.h"
#include "core/Master/MasterDataCollection.h"
#include "core/State/UserData.h"

namespace Vorn {

using namespace engine;

namespace {

CharacterCardDetail::Resources ResourcesOf(const CharacterCardDetail::Cells& cells,
                                           int64_t (ResourceItem::*amount)() const) {
  auto resources = CharacterCardDetail::Resources::Empty();
  for (auto& cell : cells) resources.push_back(VORN::ResourceInfo{cell->Id(), ((*cell).*amount)()});
  return resources;
}

// All that a step of growth can change.
auto GrowthOf(const VORN::UserCardInfo& card) {
  return std::tuple(card.CharacterCardId, card.Level, card.Exp, card.AwakeCount, card.ActiveSkillLevel,
                    card.DestructSkillLevel, card.PassiveSkill1Level, card.PassiveSkill2Level,
                    card.PassiveSkill3Level, card.PassiveSkill4Level, card.PassiveSkill5Level);
}

}

void CharacterCardDetail::InitializeGrowth() {
  using Self = CharacterCardDetail;
  auto bind = [this](auto member) { return std::bind_front(member, this); };
  cardParameterPanel->SetClickEnhancementEvent(bind(&Self::OnClickEnhancement));
  cardParameterPanel->SetClickSkillLevelEvent(bind(&Self::OnClickSkillLevel));
  cardParameterPanel->SetClickEvolutionEvent(bind(&Self::OnClickEvolution));
  cardParameterPanel->SetClickAwakeEvent(bind(&Self::OnClickAwake));
  cardEnhancementPanel->Initialize();
  cardEvolutionPanel->Initialize();
  cardAwakePanel->Initialize();
  cardSkillEnhancementPanel->Initialize();
  cardEnhancementPanel->SetClickExecuteEnhancementEvent(bind(&Self::OnClickExecuteEnhancement));
  cardEvolutionPanel->SetClickExecuteEvolutionEvent(bind(&Self::OnClickExecuteEvolution));
  cardAwakePanel->SetClickExecuteAwakeEvent(bind(&Self::OnClickExecuteAwake));
  cardSkillEnhancementPanel->SetClickExecuteSkillEnhanceEvent(bind(&Self::OnClickExecuteSkillEnhance));
}

void CharacterCardDetail::OpenGrowthPanel(CardDetailState state) {
  state_ = state;
  cardParameterPanel->Owner().SetActive(false);
  ShowToggles(false);
  cardDetailFooter->InactiveButton();
  ShowTapField(false);
  MoveModelCamera(growthCameraWay);
  if (state == CardDetailState::Evolution || state == CardDetailState::Awake) Start(FetchIllustration());
}

Routine<> CharacterCardDetail::FetchIllustration() {
  auto* row = MasterDataCollection::FindCharacterCard(datum_->CharacterCardId);
  if (!row) co_return;
  illustration_ = co_await FetchPicture([id = row->imageId] { return ResourcesLoader::LoadFullImage(id); });
}

void CharacterCardDetail::OnClickEnhancement() {
  if (!datum_) return;
  OpenGrowthPanel(CardDetailState::Enhancement);
  std::vector<int64_t> itemIds;
  for (auto* item : MasterDataCollection::FindItemsByType("Enhancement")) itemIds.push_back(item->id);
  cardEnhancementPanel->Owner().SetActive(true);
  cardEnhancementPanel->Setup(datum_, itemIds, [this](auto& effect) { SetModelEffect(effect); });
}

void CharacterCardDetail::OnClickSkillLevel() {
  if (!datum_) return;
  OpenGrowthPanel(CardDetailState::SkillLevel);
  cardSkillEnhancementPanel->Owner().SetActive(true);
  cardSkillEnhancementPanel->Setup(datum_);
}

void CharacterCardDetail::OnClickEvolution() {
  if (!datum_) return;
  OpenGrowthPanel(CardDetailState::Evolution);
  cardEvolutionPanel->Owner().SetActive(true);
  cardEvolutionPanel->Setup(datum_, CharacterCardUtility::GetEvolutionResources(*datum_));
}

void CharacterCardDetail::OnClickAwake() {
  if (!datum_) return;
  OpenGrowthPanel(CardDetailState::Awake);
  auto resources = CharacterCardUtility::GetAwakeResources(*datum_);
  if (!resources) {
    return DialogManager::Instance()->OpenMessage("情報", "情報の取得に失敗しました。\n",
                                                  Bound(*this, [this](Dialog&) { CloseOverridePanel(); }));
  }
  cardAwakePanel->Owner().SetActive(true);
  cardAwakePanel->Setup(datum_, *resources);
}

void CharacterCardDetail::Grow(Routine<> step) {
  if (!growing_.IsRunning()) growing_ = Start(std::move(step));
}

void CharacterCardDetail::ShowWhatHasGrown() {
  auto* card = UserData::Instance().UserCards().Find(datum_->Id);
  // The choice in the panel stays when nothing has happened to the card.
  if (card && GrowthOf(**card) != GrowthOf(*datum_)) ShowGrown(*card);
}

void CharacterCardDetail::ShowGrown(const Card& card) {
  isUpdate_ = true;
  SetDatum(card);
  switch (state_) {
  case CardDetailState::Enhancement:
    cardEnhancementPanel->SetDatum(card);
    return cardEnhancementPanel->ResetResourceList();
  case CardDetailState::SkillLevel: return cardSkillEnhancementPanel->SetDatum(card);
  case CardDetailState::Evolution:
    return cardEvolutionPanel->Setup(card, CharacterCardUtility::GetEvolutionResources(*card));
  case CardDetailState::Awake:
    if (auto resources = CharacterCardUtility::GetAwakeResources(*card))
      cardAwakePanel->Setup(card, *resources);
    return;
  default: return;
  }
}

void CharacterCardDetail::PlayVoiceAlone(const std::string& name) {
  if (name.empty()) return;
  SoundManager::Instance().StopAllVoice();
  voices.Play(name);
}

void CharacterCardDetail::OnClickExecuteEnhancement(const Cells& items) {
  Grow(Enhance(ResourcesOf(items, &ResourceItem::Count)));
}

Routine<> CharacterCardDetail::Enhance(Resources resources) {
  Loading busy;
  auto card = co_await CharacterEnhanceApi::EnhanceCard(datum_->Id, resources,
                                                        int32_t(cardEnhancementPanel->CurrentCost()));
  card ? OnCompleteEnhance(card) : ShowWhatHasGrown();
}

void CharacterCardDetail::OnCompleteEnhance(const Card& card) {
  constexpr const char* lines[] = {"voice49", "voice50", "voice51"};
  PlayVoiceAlone(lines[base::Random::Between(0, std::size(lines))]);
  if (datum_->Level != card->Level) SoundManager::Instance().PlayOneShotSE(SoundId::SE_CharacterLevelup);
  cardEnhancementPanel->StartEnhancementEffect();
  ShowGrown(card);
}

void CharacterCardDetail::OnClickExecuteSkillEnhance(const VORN::SkillInfo& skill, const Cells& items) {
  Grow(EnhanceSkill(skill, ResourcesOf(items, &ResourceItem::RequireCount)));
}

Routine<> CharacterCardDetail::EnhanceSkill(VORN::SkillInfo skill, Resources resources) {
  Loading busy;
  auto card = co_await CharacterEnhanceApi::EnhanceSkill(datum_->Id, skill, resources,
                                                         int32_t(cardSkillEnhancementPanel->CurrentCost()));
  if (!card) co_return ShowWhatHasGrown();
  // The player waits until the effect changes the texts.
  auto isShown = std::make_shared<bool>(false);
  cardSkillEnhancementPanel->StartSkillEnhanceEffect(
      card,
      [this, isShown](auto& grown) {
        OnCompleteSkillEnhance(grown);
        *isShown = true;
      },
      [this](auto&) { voices.Play("voice53"); });
  co_await Until([isShown] { return *isShown; });
}

void CharacterCardDetail::OnCompleteSkillEnhance(const Card& card) {
  ShowGrown(card);
  SoundManager::Instance().PlayOneShotSE(SoundId::SE_CharacterLevelup);
}

std::string CharacterCardDetail::EvolutionVoice(int32_t evolutionCount) {
  constexpr const char* lines[] = {"voice54", "voice55", "voice56", "voice57"};
  return evolutionCount < 1 ? "" : lines[std::min(evolutionCount - 1, 3)];
}

std::string CharacterCardDetail::AwakeVoice(int32_t awakeCount) {
  return awakeCount == 1 ? "voice58" : awakeCount >= 5 ? "voice60" : "voice59";
}

void CharacterCardDetail::OnClickExecuteEvolution(const Cells& items) {
  auto resources = ResourcesOf(items, &ResourceItem::RequireCount);
  DialogManager::Instance()->OpenConfirmation(*this, "情報", "進化しますか？",
                                              [this, resources] { Grow(Evolve(resources)); });
}

Routine<> CharacterCardDetail::Evolve(Resources resources) {
  Loading busy;
  auto card = co_await CharacterEnhanceApi::EvolveCard(datum_->Id, resources,
                                                       int32_t(cardEvolutionPanel->CurrentCost()));
  card ? StartEffect(startEvolutionAnimation_, card, EvolutionVoice(card->EvolutionCount))
       : ShowWhatHasGrown();
}

void CharacterCardDetail::OnClickExecuteAwake(const Cells& items) {
  auto resources = ResourcesOf(items, &ResourceItem::RequireCount);
  DialogManager::Instance()->OpenConfirmation(*this, "情報", "覚醒しますか？", [this, resources] {
    if (resources.empty()) return DialogManager::Instance()->OpenMessage("情報", "覚醒失敗しました\n");
    Grow(Awake(resources.front()));
  });
}

Routine<> CharacterCardDetail::Awake(VORN::Ref<VORN::ResourceInfo> resource) {
  Loading busy;
  auto card = co_await CharacterEnhanceApi::AwakeCharacterCard(datum_->Id, resource,
                                                               int32_t(cardAwakePanel->CurrentCost()));
  card ? StartEffect(startAwakeAnimation_, card, AwakeVoice(card->AwakeCount)) : ShowWhatHasGrown();
}

void CharacterCardDetail::StartEffect(const EffectStarter& start, const Card& card, std::string voice) {
  start(card, [this, voice](auto&) { PlayVoiceAlone(voice); }, [this] { modelStand->SetActive(true); });
  modelStand->SetActive(false);
  modelStand->SetLocalPosition({0, 0, 0});
}

void CharacterCardDetail::EndEvolutionAnimation(const Card& card) {
  modelStand->SetLocalPosition(modelAside);
  ShowGrown(card);
}

void CharacterCardDetail::EndAwakening(const Card& card) { EndEvolutionAnimation(card); }

}
