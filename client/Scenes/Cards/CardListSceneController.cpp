#include "client/Scenes/Cards/CardListSceneController.h"

#include "client/Api/Cards/Holdings.h"
#include "client/Api/Home/TutorialApi.h"
#include "client/Common/Bars/Footer.h"
#include "client/Common/CardDetail/CardSkinMode.h"
#include "client/Common/CardDetail/CharacterCardDetail.h"
#include "client/Common/CardViews/SortButton.h"
#include "client/Frame/FrameHooks.h"
#include "client/Frame/LoadingManager.h"
#include "client/Frame/SceneManager.h"
#include "client/Loader/Bundles.h"
#include "client/Scenes/Cards/CardListContent.h"
#include "client/Scenes/Cards/GrowthEffects.h"
#include "client/Ui/Tutorial/LessonFocus.h"
#include "client/Ui/Tutorial/TutorialStep.h"
#include "core/Cards/CharacterCardUtility.h"
#include "core/Master/MasterDataCollection.h"
#include "core/State/Account.h"
#include "core/State/UserData.h"
#include "engine/Core/Scenes.h"

namespace Vorn {

using namespace engine;

namespace {

// The last card whose character has an owned skin, else the first card; null without cards.
CardCellDatum ChooseCardToDress() {
  auto cells = ConvertToCharacterCardCellDataByUserCards(Holdings::Cards());
  CardCellDatum chosen = cells.empty() ? nullptr : cells.front();
  for (auto& [id, owned] : UserData::Instance().UserSkins()) {
    auto* skin = MasterDataCollection::FindSkin(owned->SkinId);
    for (auto& cell : cells) {
      if (skin && cell->GetCard()->CharacterId == skin->characterId) chosen = cell;
    }
  }
  return chosen;
}

}

void CardListSceneController::ListupPrefetchAsset(const Vorn::BridgeData& bridgeData) {
  SceneBase::ListupPrefetchAsset(bridgeData);
  AddPrefetchRequest("sound/BGM/" + SoundUtility::FindNameById(SoundId::Home));
  ListupPrefetchVoice(SoundUtility::SeVoiceId, SEVoice);
  for (auto& card : Holdings::Cards()) {
    if (auto* row = MasterDataCollection::FindCharacterCard(card->CharacterCardId))
      AddPrefetchRequest(Bundles::CardDeckImage(CharacterCardUtility::GetImageId(*row, card->SkinIds)));
  }
  CharacterCardDetail::ListupPrefetchAsset(*this);
}

void CardListSceneController::OnStartBeforePrefetch(const Vorn::BridgeData& bridgeData) {
  SceneBase::OnStartBeforePrefetch(bridgeData);
  cardListContent->Initialize();
  footer->SetSceneIcon(SceneType::CardList);
  cardListContent->onClickCharacterCardEvent.Add(Life(),
                                                 [this](auto& datum) { OnClickCharacterCard(datum); });
  characterCardDetail->Initialize();
  characterCardDetail->backClicked.Add(Life(), [this] { OnClickBack(); });
  characterCardDetail->SetAwakeAction(std::bind_front(&CardListSceneController::StartAwakeAnimation, this));
  characterCardDetail->SetEvolutionAction(
      std::bind_front(&CardListSceneController::StartEvolutionAnimation, this));
  titleText->SetText("<size=90>キ</size>ャラカード");
}

void CardListSceneController::OnStart() {
  SceneBase::OnStart();
  // Sounds are opened once they have been prefetched.
  std::vector<VoiceName> voices;
  for (auto& name : SEVoice) voices.emplace_back(SoundUtility::SeVoiceId, name);
  SetTransitionVoice(voices);
  PlayBgm(SoundId::Home);
  SoundManager::Instance().LoadSE(SoundUtility::FindNameById(SoundId::SE_CharacterLevelup));
  ShowCards();
  characterCardDetail->Close();
  awakeEffect->Owner().SetActive(false);
  auto progress = TutorialStep(Account::headerInfo->UserInfo->UserPropertyInfo->TutorialProgress);
  if (progress == TutorialStep::FinishGacha) Start(PlayDeckTutorial());
  if (progress == TutorialStep::ReceiveSkin) Start(PlaySkinTutorial());
}

void CardListSceneController::ShowCards() { SetCharacterCards(Holdings::Cards()); }

void CardListSceneController::SetCharacterCards(const std::vector<Card>& cards) {
  // The first order comes at once. Each later one is chosen by the player, who wants to see its top.
  auto show = [this, isChosen = false](auto& sorted) mutable {
    cardListContent->SetCharacterCardList(sorted);
    if (std::exchange(isChosen, true)) cardListContent->characterCardList->scrollRect->SetHeight(1);
  };
  sortButton->Setup(ConvertToCharacterCardCellDataByUserCards(cards), show);
}

void CardListSceneController::SetState(CardListSceneState state) {
  state_ = state;
  for (Object* part : {&cardListContent->Owner(), deckButton.Get(), &footer->Owner(), &sortButton->Owner()})
    part->SetActive(state == CardListSceneState::CardList);
}

void CardListSceneController::OnClickCharacterCard(const CardCellDatum& datum) {
  if (state_ == CardListSceneState::CardDetail) return;
  SetState(CardListSceneState::CardDetail);
  characterCardDetail->Open(datum->GetCard());
}

void CardListSceneController::OnClickBack() {
  SoundManager::Instance().StopAllVoice();
  if (characterCardDetail->State() != CardDetailState::None) return characterCardDetail->CloseOverridePanel();
  characterCardDetail->Close();
  SetState(CardListSceneState::CardList);
  if (characterCardDetail->IsUpdate()) ShowCards();
}

void CardListSceneController::OnClickDeck() {
  if (Scenes::Current() != "Deck") SceneManager::NextScene({"Deck", 2, TransitionType::Fade});
}

void CardListSceneController::StartAwakeAnimation(const Card& card, CardAction playVoice,
                                                  std::function<void()> setModel) {
  PlayEffect(*awakeEffect, SoundId::SE_CharacterAwake, card, playVoice, setModel,
             [this](auto& grown) { characterCardDetail->EndAwakening(grown); });
}

void CardListSceneController::StartEvolutionAnimation(const Card& card, CardAction playVoice,
                                                      std::function<void()> setModel) {
  PlayEffect(*evolutionEffect, SoundId::SE_CharacterEvolution, card, playVoice, setModel,
             [this](auto& grown) { characterCardDetail->EndEvolutionAnimation(grown); });
}

void CardListSceneController::PlayEffect(GrowthEffect& effect, SoundId sound, const Card& card,
                                         CardAction playVoice, std::function<void()> setModel,
                                         CardAction ended) {
  auto show = [this, screen = Handle<Object>(effect.Owner())](bool isPlaying) {
    screen->SetActive(isPlaying);
    characterCardDetail->ShowOnlyModel(isPlaying);
    FrameHooks::Get().Communication.SetActiveOpenSceneButton(!isPlaying);
  };
  show(true);
  SoundManager::Instance().PlayOneShotSE(sound);
  effect.SetUp(card, playVoice, setModel, [show, ended](auto& grown) {
    show(false);
    ended(grown);
  });
}

Routine<> CardListSceneController::Say(std::string message, int32_t pattern, bool hasMarker) {
  auto isTapped = std::make_shared<bool>(false);
  auto& tutorial = *TutorialManager::Instance();
  tutorial.SwitchBlurBG(false);
  tutorial.DoStep(message, [isTapped] { *isTapped = true; }, pattern, hasMarker);
  co_await Until([isTapped] { return *isTapped; });
}

Routine<> CardListSceneController::PlayDeckTutorial() {
  auto tutorial = TutorialManager::Instance();
  tutorial->ResetTutorialTarget();
  co_await Say("この「執行局」では、\n隊員一人一人の状況を確認することができます", 0, true);
  FocusLessonOn({660, 180, 0, 360, 0.5f, 0, 0.5f, 0}, -270, 0, 90);
  co_await Say("また、ここから部隊を編成することも可能です", 1, false);
  OnClickDeck();
}

Routine<> CardListSceneController::PlaySkinTutorial() {
  auto tutorial = TutorialManager::Instance();
  co_await Say("隊員の詳細画面を開いて\nスキンを着せ替えてみましょう！", 0, true);
  {
    Loading busy;
    auto skins = co_await TutorialApi::GetTutorialSkin();
    if (!skins) co_return TutorialApiFailed();
    tutorialskins = *skins;
  }

  auto skinMode = characterCardDetail->skinMode;
  if (auto card = ChooseCardToDress(); card && skinMode) {
    OnClickCharacterCard(card);
    tutorial->ResetTutorialTarget();
    FocusLessonOn(characterCardDetail->changeSkinToggle->Owner(), -20, 70, 0);
    co_await Say("隊員の詳細画面で、\n先ほどのスキンを着用することができます", 1, false);

    // No box is left to show this message: only the focus and the pointer guide the next two taps.
    constexpr const char* unseen = "隊員の詳細画面で\n先ほどのスキンを着用することができます";
    characterCardDetail->changeSkinToggle->SetOn(true);
    co_await Until([] { return LoadingManager::State() == LoadingType::None; });
    if (!skinMode->IsOpen()) co_return;
    tutorial->ResetTutorialTarget();
    // The list hangs from the upper edge and the save button stands on the lower one, however tall the
    // screen.
    FocusLessonOn({350, 240, -540, -350, 1, 1, 1, 1}, -80, 0, 90);
    co_await Say(unseen, -1, false);

    tutorial->ResetTutorialTarget();
    FocusLessonOn({0, 0, -540, 960, 1, 0, 1, 0}, -30, -530, 90);
    tutorial->SwitchCanvasBlocker(true);
    tutorial->SetUpFocusTarget({350, 320, -360, 460, 1, 0, 1, 0});
    skinMode->PressFirstSkin();
    co_await Say(unseen, -1, false);

    skinMode->OnClickChangeSkin();
    tutorial->SwitchCanvasBlocker(false);
  }

  {
    Loading busy;
    if (!co_await TutorialApi::UpdateTutorialProgressAsync(int32_t(TutorialStep::FinishSetSkin)))
      co_return TutorialApiFailed();
    co_await Seconds(0.3);
  }
  tutorial->ResetTutorialTarget();
  co_await Say("とても似合っていますね！\n隊員たちに色々なスキンを着てもらい、\n"
               "自分好みの部隊を作ってみるのもいいかもしれません",
               0, true);
  footer->ToHome();
}

}
