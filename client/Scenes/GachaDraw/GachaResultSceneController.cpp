#include "client/Scenes/GachaDraw/GachaResultSceneController.h"

#include "client/Api/Circles/Delivery.h"
#include "client/Api/Gacha/GachaSceneApi.h"
#include "client/Api/Gacha/GachaUtility.h"
#include "client/Api/Home/TutorialApi.h"
#include "client/Common/Overlay/CommunicationSceneController.h"
#include "client/Frame/LoadingManager.h"
#include "client/Frame/SceneManager.h"
#include "client/Loader/Bundles.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Tutorial/TutorialStep.h"
#include "core/Master/MasterDataCollection.h"

namespace Vorn {

using engine::Routine;

void GachaResultSceneController::ListupPrefetchAsset(const Vorn::BridgeData& bridgeData) {
  SceneBase::ListupPrefetchAsset(bridgeData);
  if (auto* datum = bridgeData.As<GachaBridgeDatum>()) _bridgeDatum = *datum;
  _gachaResultContent->Owner().SetActive(false);
  AddPrefetchRequest(Bundles::ItemIcon);
  // The show, which fetches it too, is left out for tactics cards.
  AddPrefetchRequest("sound/BGM/" + SoundUtility::FindNameById(SoundId::GachaAnimation));
  AddPrefetchRequest("sound/Se/" + SoundUtility::FindNameById(SoundId::SE_Gacha_Result));
  for (int64_t uniqueCardId : _bridgeDatum.CharacterCardIds()) {
    auto* row = MasterDataCollection::CharacterCardBaceByUniqueCard(uniqueCardId);
    if (row) AddPrefetchRequest(Bundles::CardDeckImage(row->imageId));
  }
}

void GachaResultSceneController::OnStart() {
  SceneBase::OnStart();
  PlayBgm(SoundId::GachaAnimation);
  FrameHooks::Get().Communication.InactiveCanvas();
  _gachaResultContent->Owner().SetActive(true);
  _gachaResultContent->SetDatum(_bridgeDatum);
  _gachaResultContent->SetActiveTapAreaAction(engine::Bound(*this, [this] { ActiveTapArea(); }));
  if (_bridgeDatum.IsTutorial()) tapActionObject->SetActive(false);
}

void GachaResultSceneController::OnClick() {
  if (_bridgeDatum.IsTutorial() || leaving_.IsRunning() || SceneManager::IsPlayLoad()) return;
  leaving_ = Start(TransitionScene("Gacha", 3));
}

Routine<> GachaResultSceneController::TransitionScene(std::string nextScene, int32_t depth) {
  if (_bridgeDatum.GachaType == GachaType::ShareGacha) co_return ReturnToCircleChat();
  Loading busy;
  auto gachas = co_await GachaSceneApi::GetGachaList();
  if (gachas) co_await GetExchangeShopList(*gachas, nextScene, depth);
}

Routine<> GachaResultSceneController::GetExchangeShopList(Gachas gachas, std::string nextScene,
                                                          int32_t depth) {
  auto datum = std::make_shared<GachaStartBridgeDatum>();
  datum->Gachas = gachas;
  if (_bridgeDatum.GachaDatum) datum->GachaId = _bridgeDatum.GachaDatum->Id;
  for (auto& gacha : gachas) {
    if (!gacha) co_return;
  }
  datum->ExchangeInfos = co_await GachaSceneApi::GetGachaExchangeInfos(gachas);
  if (auto points = co_await GachaSceneApi::GetExchangeGachaPointInfo())
    datum->ExchangeGachaPointInfos = points;
  if (datum->ExchangeInfos.empty()) co_return;
  SceneManager::NextScene({nextScene, depth, TransitionType::Fade, datum});
}

void GachaResultSceneController::ReturnToCircleChat() {
  auto& overlay = *CommunicationSceneController::Instance();
  if (_bridgeDatum.CircleInfo) Delivery::Circle::Select(_bridgeDatum.CircleInfo);
  overlay.ChangePrefab({"CircleChat", 3, OverlayTransition::None});
  if (!overlay.IsOpenCheck()) overlay.OpenCloseCommunicationScene(OverlayTransition::None);
  // At this depth home clears the way back, which would lead from the deck into the draw's show.
  SceneManager::NextScene({"Home", 0, TransitionType::None});
  overlay.ActiveCanvas();
}

void GachaResultSceneController::OpenConfimDialog() {
  if (!GachaUtility::IsTutorial()) return;
  DialogManager::Instance()->OpenConfirmation(
      *this, "ガチャ確定", "内容を確定させますか？", [this] { Start(ConfimTutorialGachaResult()); }, "OK",
      "キャンセル");
}

Routine<> GachaResultSceneController::ConfimTutorialGachaResult() {
  // Nothing may be drawn again while the server grants this result.
  Loading busy;
  if (!co_await TutorialApi::ConfimTutorialGachaResult(int32_t(TutorialStep::FinishGacha)))
    co_return TutorialApiFailed();
  SceneManager::NextScene({"Home", 1, TransitionType::Fade});
}

void GachaResultSceneController::OnClickReDraw() {
  DialogManager::Instance()->OpenConfirmation(
      *this, "ガチャ引き直し", "引き直しますか？", [this] { Start(RollTutorialGacha()); }, "OK",
      "キャンセル");
}

Routine<> GachaResultSceneController::RollTutorialGacha() {
  Loading busy;
  auto result = co_await TutorialApi::RollTutorialGacha();
  result ? ShowTutorialGachaResult(*result, VORN::GachaExchangeInfo{}) : TutorialApiFailed();
}

void GachaResultSceneController::ShowTutorialGachaResult(
    const base::List<VORN::Ref<VORN::TutorialGachaResultInfo>>& result,
    VORN::Ref<VORN::GachaExchangeInfo> afterInfo) {
  SceneManager::NextScene({"GachaAnimation", 1, TransitionType::Fade,
                           GachaBridgeDatum{.TutorialGachaResultInfo = result,
                                            .BeforeExchangeInfo = _bridgeDatum.BeforeExchangeInfo,
                                            .AfterExchangeInfo = afterInfo,
                                            .GachaDatum = _bridgeDatum.GachaDatum}});
}

}
