/*
 * Runs the gacha scene from its prefetch to its end. ListupPrefetchAsset copies the bridge data
 * into _bridgeDatum, which the later steps read, so it has to run first; OnStartBeforePrefetch
 * wires the shop, the footer and the character view, and OnStart fills the page and begins the
 * tutorial if one is due. After that the clicks for the exchange shop hide the gacha page, and the
 * shop's callback shows it again.
 */
#include "client/Scenes/Gacha/GachaSceneController.h"

#include "base/Random.h"
#include "client/Api/Gacha/GachaUtility.h"
#include "client/Common/Bars/Header.h"
#include "client/Common/CardDetail/CharacterCardDetail.h"
#include "client/Common/GachaViews/GachaCards.h"
#include "client/Frame/SceneManager.h"
#include "client/Loader/Bundles.h"
#include "client/Ui/Tutorial/TutorialManager.h"
#include "core/State/Account.h"

namespace Vorn {

using namespace engine;

// Who speaks in this scene.
static constexpr int64_t Guide = SoundUtility::SeVoiceId;

void GachaSceneController::ListupPrefetchAsset(const Vorn::BridgeData& bridgeData) {
  SceneBase::ListupPrefetchAsset(bridgeData);
  // Data of another type leaves _bridgeDatum empty, and the scene then opens without gachas.
  if (auto* datum = bridgeData.As<GachaStartBridgeDatum>()) _bridgeDatum = *datum;
  AddPrefetchRequest("sound/BGM/" + SoundUtility::FindNameById(SoundId::Gacha));
  ListupPrefetchVoice(Guide, {"voice21", "voice22", "voice27", "voice28", "voice29"});
  for (auto* bundle : {Bundles::Banner, Bundles::ItemIcon, Bundles::SkinIcon, Bundles::CardIcon}) {
    AddPrefetchRequest(bundle);
  }
  CharacterCardDetail::ListupPrefetchAsset(*this);
  for (auto& gacha : _bridgeDatum.Gachas) {
    if (!gacha) continue;
    AddPrefetchRequest(Bundles::GachaBanner(gacha->GachaBannerAsset));
    AddPrefetchRequest(Bundles::GachaBg(gacha->GachaBgAsset));
    // SkinId 0 stands for no skin. For the others the model of the card in that skin is fetched
    // ahead, if a card is found.
    auto card = gacha->SkinId != 0 ? GachaCards::CardInSkin(gacha->SkinId) : nullptr;
    if (card) GachaCards::PrefetchModel(*this, *card);
  }
  // Has to follow the copy above, which would overwrite the GachaId chosen here.
  ChooseLastGacha();
}

// Goes through the history from its end and stops at the first GachaResult: with results for gacha
// 3 and then 7, it picks 7. A result without a gacha ends the search too, and the id from the
// bridge data stays.
void GachaSceneController::ChooseLastGacha() {
  if (!OldBridgeData) return;
  for (auto scene = OldBridgeData->rbegin(); scene != OldBridgeData->rend(); ++scene) {
    if (scene->SceneName != "GachaResult") continue;
    auto* result = scene->BridgeData.As<GachaBridgeDatum>();
    if (result && result->GachaDatum) _bridgeDatum.GachaId = result->GachaDatum->Id;
    return;
  }
}

void GachaSceneController::OnStartBeforePrefetch(const Vorn::BridgeData& bridgeData) {
  SceneBase::OnStartBeforePrefetch(bridgeData);
  _header->Setup(Account::headerInfo->UserInfo);
  _gachaContent->Initialize();
  _gachaExchangeShopContent->Initialize(_bridgeDatum, Bound(*this, [this] { BackGachaContent(); }));
  _footer->SetSceneIcon(SceneType::Gacha);
  auto& view = *_gachaContent->_characterGachaView;
  view.SetClickExchangeShopEvent(
      Bound(*this, [this](VORN::Ref<GachaDatum> datum) { OnClickExchangeShop(*datum); }));
  view.SetClickExchangeGachaPointShopEvent(Bound(*this, [this] { OnClickExchangeGachaPointShop(); }));
  view.SetModelSetting(_modelRoot, "Model");
  view.SetGachaBgImage(_gachaBgContent->_gachaBgImage);
}

void GachaSceneController::OnStart() {
  SceneBase::OnStart();
  PlayBgm(SoundId::Gacha);
  voices = {{Guide, "voice27"}, {Guide, "voice28"}, {Guide, "voice29"}};
  SoundManager::Instance().LoadVoice(voices, [] {});
  SetTransitionVoice({{Guide, "voice21"}, {Guide, "voice22"}});
  _gachaContent->Setup(_bridgeDatum);
  if (GachaUtility::IsTutorial()) ShowTutorialWelcome();
}

void GachaSceneController::OnSeenAgain() { Start(_gachaExchangeShopContent->RefreshGachaPoint()); }

void GachaSceneController::OnDestroyed() {
  // Takes the list that OnStart loaded, so voices must stay unchanged in between.
  SoundManager::Instance().UnLoadVoice(voices);
  SceneBase::OnDestroyed();
}

void GachaSceneController::ShowTutorialWelcome() {
  auto& tutorial = *TutorialManager::Instance();
  tutorial.ResetTutorialTarget();
  tutorial.SwitchBlurBG(false);
  // Step 0 leads to step 1 through its callback, so the draw button is pointed at only after this
  // text.
  tutorial.DoStep("ここでは一緒に戦う隊員を呼ぶことができます\n\n"
                  "戦闘狂の方や、複雑な精神事情を抱えた方も多いですが、\nみんな戦闘力は充分です",
                  Bound(*this, [this] { ShowTutorialDraw(); }), 0, true);
}

void GachaSceneController::ShowTutorialDraw() {
  constexpr TutorialPlace drawButton{520, 200, 0, 570, 0.5f, 0, 0.5f, 0};
  auto& tutorial = *TutorialManager::Instance();
  tutorial.SetUpFocusZone(drawButton);
  tutorial.SetUpFocusPointer(-220, 0, 90);
  tutorial.InstantiateTutorialFocusObject("TutorialTapArea", tutorial.Owner());
  tutorial.SetUpFocusTarget(drawButton);
  tutorial.SwitchBlurBG(false);
  // Runs when step 1 calls back. The target is reset before the roll, so that the focus doesn't
  // outlast the step.
  auto draw = [this] {
    TutorialManager::Instance()->ResetTutorialTarget();
    _gachaContent->RollTutorialGacha();
  };
  tutorial.DoStep("では、実際に隊員を呼んでみましょう\n\n隊員たちの義体費用を支払います\n"
                  "……あ、ご安心ください！　今回は特別にタダです！\n"
                  "期末の予算消化らしく、ここは上持ちになりました！",
                  Bound(*this, draw), 1, false);
}

void GachaSceneController::OnCharacterGacha(const std::string& isOn) {
  if (isOn == "true") ShowTab(VORN::GachaRewardType::CharacterCard);
}

void GachaSceneController::OnTacticsGacha(const std::string& isOn) {
  if (isOn == "true") ShowTab(VORN::GachaRewardType::TacticsCard);
}

void GachaSceneController::OnSkinShop(const std::string& isOn) {
  if (isOn == "true") ShowTab(std::nullopt);
}

// Repaints all toggles from their own state, so the tab that was left loses its mark in the same
// call. Without a type, as for the skin shop, the gacha page is hidden.
void GachaSceneController::ShowTab(std::optional<VORN::GachaRewardType> type) {
  for (auto& toggle : _toggles) {
    toggle->Owner().Child("Background")->Get<Image>()->SetAlpha(toggle->IsOn() ? 0 : 1);
    toggle->Owner().Child("SelectImage")->SetActive(toggle->IsOn());
    GachaExchangeShopFooter::ChangeFontColor(*toggle);
  }
  _gachaContent->Owner().SetActive(type.has_value());
  if (type) _gachaContent->ChangeGachaKind(*type);
}

void GachaSceneController::OnClickExchangeShop(const GachaDatum& datum) {
  _gachaExchangeShopContent->OpenExchangeShop(datum.Id);
  HideGachaContent();
}

void GachaSceneController::OnClickExchangeGachaPointShop() {
  _gachaExchangeShopContent->OpenExchangeGachaPointShop();
  HideGachaContent();
}

void GachaSceneController::HideGachaContent() {
  // Index 2 is voice29 in the list OnStart fills; a new order there changes what is heard here.
  constexpr std::size_t firstExchangeVoice = 2;
  _togglesParent->SetActive(false);
  ShowGachaContent(false);
  auto& [character, name] = voices.at(std::size_t(base::Random::Between(firstExchangeVoice, voices.size())));
  SoundManager::Instance().PlayVoice(character, name, 1, 0, false);
}

// The header is left out, so it stays when the shop takes the page's place.
void GachaSceneController::ShowGachaContent(bool isShown) {
  _gachaBgContent->Owner().SetActive(isShown);
  _modelRoot->SetActive(isShown);
  _gachaContent->Owner().SetActive(isShown);
  _footer->Owner().SetActive(isShown);
}

void GachaSceneController::OnClickBack() { SceneManager::NextScene({"Home", 0, TransitionType::Fade}); }

}
