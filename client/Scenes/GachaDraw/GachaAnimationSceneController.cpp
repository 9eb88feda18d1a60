#include "client/Scenes/GachaDraw/GachaAnimationSceneController.h"

#include <algorithm>

#include "client/Common/GachaViews/GachaCards.h"
#include "client/Common/Models/PieceUtility.h"
#include "client/Frame/SceneManager.h"
#include "client/Ui/Overlays/CanvasUtility.h"
#include "client/Ui/Tutorial/TutorialManager.h"
#include "core/Cards/CharacterCardUtility.h"
#include "core/Master/MasterDataCollection.h"
#include "engine/Files/Assets.h"

namespace Vorn {

using namespace engine;

// None for an index outside the list.
static std::shared_ptr<Sprite> SpriteAt(const std::vector<std::string>& names, int32_t index) {
  if (index < 0 || index >= std::ssize(names) || names[std::size_t(index)] == "-") return nullptr;
  return Bundle::BuiltIn().FindSprite(names[std::size_t(index)]);
}

// The effects that the clips play.
static std::vector<std::string> ShowSounds() {
  // The fanfare of the battle's best player also greets a card of rarity 4.
  std::vector names{SoundUtility::FindNameById(SoundId::SE_BattleResultMVP)};
  for (int id = int(SoundId::SE_Gacha_TapToStart); id <= int(SoundId::SE_Gacha_SEGroup); ++id) {
    names.push_back(SoundUtility::FindNameById(SoundId(id)));
  }
  return names;
}

void GachaAnimationSceneController::ListupPrefetchAsset(const Vorn::BridgeData& bridgeData) {
  SceneBase::ListupPrefetchAsset(bridgeData);
  if (auto* datum = bridgeData.As<GachaBridgeDatum>()) _bridgeDatum = *datum;
  _gachaAnimationController->Owner().SetActive(false);
  AddPrefetchRequest("sound/BGM/" + SoundUtility::FindNameById(SoundId::GachaAnimation));
  for (auto& name : ShowSounds()) AddPrefetchRequest("sound/Se/" + name);
  for (int64_t uniqueCardId : _bridgeDatum.CharacterCardIds()) {
    auto* row = MasterDataCollection::CharacterCardBaceByUniqueCard(uniqueCardId);
    if (!row) continue;
    GachaCards::PrefetchModel(*this, *GachaCards::FreshCard(row->id));
    auto& voices = GachaAnimationController::rarityVoice;
    if (voices.contains(row->rarity)) ListupPrefetchVoice(row->characterId, {voices.at(row->rarity)});
  }
}

void GachaAnimationSceneController::OnStartBeforePrefetch(const Vorn::BridgeData& bridgeData) {
  SceneBase::OnStartBeforePrefetch(bridgeData);
  CanvasUtility::SettingCanvasScaler(Owner().FindBelow("ForegroundCanvas"));
}

void GachaAnimationSceneController::OnStart() {
  SceneBase::OnStart();
  SoundManager::Instance().StopBgm(0);
  SoundManager::Instance().LoadSE(ShowSounds());
  ClearTutorialBlur();
  FrameHooks::Get().Communication.InactiveCanvas();
  if (!_bridgeDatum.HasCharacterCards()) return void(Start(LeaveAfterChange()));

  std::vector<GachaAnimationCharacterCard> cards;
  for (auto& card : _bridgeDatum.IsTutorial()
                        ? ConvertTutorialGachaAnimationCharacterCards(_bridgeDatum.TutorialGachaResultInfo)
                        : ConvertGachaAnimationCharacterCards(*_bridgeDatum.GachaResultInfo)) {
    if (!card) return;
    cards.push_back(*card);
  }
  if (!cards.empty()) StartAnimation(std::move(cards));
}

void GachaAnimationSceneController::StartAnimation(std::vector<GachaAnimationCharacterCard> cards) {
  auto count = [&](int32_t rarity) {
    return int32_t(std::ranges::count(cards, rarity, &GachaAnimationCharacterCard::rarity));
  };
  auto roll = gachaEffectCalcController->CreateGachaEffect(int32_t(cards.size()), count(5), count(4));
  bool isShared = _bridgeDatum.GachaType == GachaType::ShareGacha;
  _gachaAnimationController->Owner().SetActive(true);
  _gachaAnimationController->Initialize(
      std::move(cards), isShared ? 0 : int32_t(roll.tapToStart),
      ConvertGachaEffectSuisouIndex(roll.suisou, roll.lightPowder),
      ConvertGachaEffectErrorDialogIndex(roll.errorDialog, roll.proggressBar));
  _gachaAnimationController->IsAnimationCompleteEvent = [this] { GotoGachaResult(); };
}

auto GachaAnimationSceneController::ConvertGachaAnimationCharacterCards(
    const VORN::GachaResultInfo& result) const -> Cards {
  return CardsOf(GachaBridgeDatum{.GachaResultInfo = result}.CharacterCardIds());
}

auto GachaAnimationSceneController::ConvertTutorialGachaAnimationCharacterCards(
    const base::List<VORN::Ref<VORN::TutorialGachaResultInfo>>& result) const -> Cards {
  return CardsOf(GachaBridgeDatum{.TutorialGachaResultInfo = result}.CharacterCardIds());
}

auto GachaAnimationSceneController::CardsOf(const std::vector<int64_t>& uniqueCardIds) const -> Cards {
  using ClassType = Battle::Piece::ClassType;
  Cards cards(uniqueCardIds.size());
  for (std::size_t i = 0; i < cards.size(); ++i) {
    auto* row = CharacterCardUtility::FindFirstStage(uniqueCardIds[i]);
    if (!row) continue;
    auto type = base::ParseEnum<ClassType>(row->role).value_or(ClassType::None);
    auto roll =
        gachaEffectCalcController->CreateGachaEffectPrivateRareUp(row->rarity, i == Calc::GuaranteedSlot);
    cards[i] = {.id = row->id,
                .rarity = row->rarity,
                .oldRarity = roll.PreviewRare,
                .name = row->name,
                .text = row->subTitle,
                .className = PieceUtility::GetClassString(type),
                .classIcon = SpriteAt(_classSprites, int32_t(type)),
                .alignmentName = PieceUtility::GetAlignmentString(row->aliment),
                .alignmentMark = SpriteAt(_alignmentSprites, row->aliment),
                .noised = roll.NoiseEffect};
  }
  return cards;
}

int32_t
GachaAnimationSceneController::ConvertGachaEffectSuisouIndex(Calc::GachaEffectSuisou suisou,
                                                             Calc::GachaEffectLightPowder lightPowder) {
  bool isKnown = suisou >= Calc::GachaEffectSuisou::SkyBlue && suisou <= Calc::GachaEffectSuisou::BlueRainbow;
  return (isKnown ? 2 * int32_t(suisou) : 0) + int32_t(lightPowder);
}

int32_t GachaAnimationSceneController::ConvertGachaEffectErrorDialogIndex(
    Calc::GachaEffectErrorDialog errorDialog, Calc::GachaEffectProggressBar proggressBar) {
  using enum Calc::GachaEffectErrorDialog;
  constexpr std::array routes{SingleYellow, MultiYellow, SingleRed, MultiRed, SingleBlue, MultiBlue};
  auto found = std::ranges::find(routes, errorDialog);
  auto index = found == routes.end() ? 0 : found - routes.begin();
  return int32_t(index + std::ssize(routes) * int32_t(proggressBar));
}

void GachaAnimationSceneController::OnClickNextStep() {
  if (std::exchange(_isBlockTap, true)) return;
  auto& stage = *_gachaAnimationController;
  bool wasPaused = stage.IsAnimationPause();
  if (wasPaused) stage.OnResumeAnimation();
  if (_currentStep == GachaAnimationStep::Wait) {
    if (wasPaused) _currentStep = GachaAnimationStep::AnimationStart;
  } else if (_currentStep == GachaAnimationStep::AnimationStart) {
    if (stage.IsAnimationComplete()) _currentStep = GachaAnimationStep::Result;
  } else if (_currentStep == GachaAnimationStep::Result) {
    GotoGachaResult();
  }
  Start(WaitTap());
}

Routine<> GachaAnimationSceneController::WaitTap() {
  co_await Seconds(1);
  _isBlockTap = false;
}

Routine<> GachaAnimationSceneController::LeaveAfterChange() {
  co_await Until([] { return !SceneManager::IsPlayLoad(); });
  GotoGachaResult();
}

void GachaAnimationSceneController::GotoGachaResult() {
  SceneManager::NextScene({"GachaResult", 2, TransitionType::None, _bridgeDatum});
  auto& overlay = FrameHooks::Get().Communication;
  if (overlay.IsOpen()) overlay.ActiveCanvas();
}

void GachaAnimationSceneController::ClearTutorialBlur() {
  if (auto tutorial = TutorialManager::Instance()) tutorial->ResetTutorialTarget();
}

}
