/*
 * Leads the scene from prefetching through the fighters' show to the board and out of the room.
 * The server's result is taken from the bridge data early and held until the show's completion
 * callback opens the board. Music, prefetching, show and board each ask IsBattleWon anew, so the
 * battle model has to stay until OnDestroyed deletes it.
 */
#include "client/Scenes/BattleResult/BattleResultController.h"

#include "client/Api/Boxes/ItemBoxApi.h"
#include "client/Api/Raids/CircleRaidApi.h"
#include "client/Api/Raids/RaidManager.h"
#include "client/Common/Overlay/CommunicationSceneController.h"
#include "client/Frame/LoadingManager.h"
#include "client/Frame/SceneManager.h"
#include "client/Loader/Bundles.h"
#include "client/Net/BattleHubHandlerConverter.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "core/Battle/BattleData.h"
#include "core/Wire/ServerClock.h"
#include "engine/Draw/Device.h"

namespace Vorn {

using namespace engine;

namespace {

SoundId Music() { return IsBattleWon() ? SoundId::BattleResultWin : SoundId::BattleResultLose; }

}

void BattleResultController::ListupPrefetchAsset(const Vorn::BridgeData&) {
  using enum SoundId;
  // Only the track that fits the outcome is requested, by the same choice that OnStart plays.
  AddPrefetchRequest(SoundUtility::BgmRootPath + SoundUtility::FindNameById(Music()));
  for (SoundId sound : {SE_BattleResultEXP, SE_BattleResultRankup, SE_BattleResultRewardDrop,
                        SE_BattleResultBoard, SE_BattleResultMVP, SE_BattleResult2nd3rd, SE_BattleResultWin})
    AddPrefetchRequest(SoundUtility::SeRootPath + SoundUtility::FindNameById(sound));
  for (auto* bundle : {Bundles::ItemIcon, Bundles::SkinIcon, Bundles::CardIcon}) AddPrefetchRequest(bundle);
  for (auto* bundle : StampList::Bundles) AddPrefetchRequest(bundle);
  auto* battle = Battle::BattleData::Instance.get();
  // Models and voices are listed from the battle's units, so without a battle the list ends with
  // the sounds and icons.
  if (!battle) return;
  auto& members = BattleHubHandlerConverter::RoomMembers();
  for (auto* unit : battle->Units) {
    ListupPrefetchModelAsset(*unit);
    // Only the first member's fighter speaks.
    if (IsBattleWon() && !members.empty() && unit->MemberId == members.begin()->first)
      ListupPrefetchVoice(unit->CharacterId, BattleResultAnimation::VictoryVoices);
  }
}

void BattleResultController::OnStartBeforePrefetch(const Vorn::BridgeData& bridgeData) {
  SceneBase::OnStartBeforePrefetch(bridgeData);
  // The type asked for must match what the opening scene packed. Otherwise resultData stays null,
  // which the board accepts.
  if (auto* result = bridgeData.As<VORN::Ref<VORN::BattleResultData>>()) resultData = *result;
  // The canvas stays hidden behind the show until UIOpen.
  _resultUiCanvas->SetActive(false);
}

void BattleResultController::OnStart() {
  SceneBase::OnStart();
  PlayBgm(Music());
  // The texture and the board's event handlers are in place before the animation starts, because
  // its routine uses the texture and its callback fills the board.
  _battleResultAnimation->SetRenderTexture(_backgroundRenderTexture);
  _content->Initialize();
  _content->ToStartEvent.Add(Life(), [this] { ToStart(); });
  _content->ReceiveStampEvent.Add(Life(), [this](auto& member, int64_t id) { ReceiveStamp(member, id); });
  _battleResultAnimation->Setup(Bound(*this, [this] { UIOpen(); }));
  _chatInfo->Setup();
}

void BattleResultController::UIOpen() {
  _resultUiCanvas->SetActive(true);
  SetupUi();
}

void BattleResultController::SetupUi() {
  _content->Setup(IsBattleWon(), resultData);
  // Taken when the board opens, after the show, and not when the scene starts.
  RaidManager::ResultSeenAt = ServerClock::Now().ToUtc();
  // The reply only brings the rewards into the cache.
  HoldingsFetch::Begin();
}

void BattleResultController::ReceiveStamp(const VORN::Ref<VORN::RoomMember>& member, int64_t stampId) {
  _chatInfo->AddChatItem(member, stampId);
}

void BattleResultController::ToStart() { Start(LeaveRoom()); }

Routine<> BattleResultController::LeaveRoom() {
  // This lives in the coroutine's frame and so spans the whole wait for the reply.
  Loading busy;
  // Read once before the request, so that the call and the chat chosen afterwards follow the same
  // answer.
  bool isTutee = BattleHubHandlerConverter::IsTuto();
  // On failure the routine ends here, with the overlay and the scene unchanged.
  if (!co_await (isTutee ? TutorialRaidApi::LeaveRoom() : CircleRaidApi::LeaveRoom()))
    co_return WebApiFailed();
  auto& overlay = *CommunicationSceneController::Instance();
  if (isTutee) {
    overlay.OpenCloseCommunicationScene(OverlayTransition::None);
    overlay.ChangePrefab({"CircleChatList", 1, OverlayTransition::None});
  } else {
    overlay.ChangePrefab({"CircleChat", 3, OverlayTransition::Fade});
  }
  SceneManager::NextScene({"Home", 0, TransitionType::Fade});
}

void BattleResultController::WebApiFailedAction() {
  DialogManager::Instance()->OpenMessage("情報", "タイトルに戻ります",
                                         [](Dialog&) { SceneManager::ToTitle(); });
}

void BattleResultController::OnDestroyed() {
  SceneBase::OnDestroyed();
  Device::KeepAwake(false);
  // From here on IsBattleWon reports a defeat, so nothing that depends on the outcome may run
  // later.
  Battle::BattleData::Delete();
}

}
