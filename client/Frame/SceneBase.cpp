/*
 * Brings a scene from its creation to the point where the player can use it, and holds what scenes
 * share: sounds, download requests and purchase dialogs. OnStarted launches StartScene, which lets
 * the subclass name its files, has them downloaded as one group and then calls the start hooks. A
 * failed download or an exception ends in PrefetchFailed and the way to the title. On both paths
 * isLoading_ turns false, which the scene manager polls before it uncovers the screen.
 */
#include "client/Frame/SceneBase.h"

#include "base/Log.h"
#include "client/Frame/CirclesButton.h"
#include "client/Frame/DiskSpace.h"
#include "client/Frame/LoadingManager.h"
#include "client/Frame/PurchaseTexts.h"
#include "client/Frame/SceneManager.h"
#include "client/Loader/BackgroundDownloader.h"
#include "client/Loader/DownloadResourceManager.h"
#include "client/Loader/ResourceRequestGroup.h"
#include "client/Loader/ResourcesLoader.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Overlays/CanvasUtility.h"
#include "client/Ui/Overlays/CommonCanvasManager.h"
#include "client/Ui/Overlays/ToolTipCanvasManager.h"
#include "client/Ui/TapEffects/TapEffectCanvasManager.h"
#include "client/Ui/Tutorial/TutorialManager.h"
#include "core/Battle/Pieces/ModelIds.h"
#include "core/Battle/Pieces/Unit.h"
#include "core/Cards/SkinUtility.h"
#include "core/Master/MasterDataCollection.h"
#include "core/State/UserData.h"
#include "engine/Core/Loop.h"
#include "engine/Core/Scenes.h"

namespace Vorn {

namespace {
constexpr const char* NoGameData = "ゲームデータの取得に失敗しました。アプリを再起動します。";
}

SceneBase::SceneBase() : scenePrefetchGroup_(std::make_shared<ResourceRequestGroup>()) {}

void SceneBase::OnCreated() {
  auto& hooks = FrameHooks::Get();
  hooks.Initialize();
  CommonCanvasManager::SetCamera();
  TapEffectCanvasManager::SetCamera();
  ToolTipCanvasManager::SetCamera();
  hooks.Communication.SetCameras();
  CanvasUtility::SettingCanvasScaler(Owner().Child("UICanvas"));
  CanvasUtility::SettingCanvasScalerForce(Owner().Child("BackgroundCanvas"), 1);
}

// Has to come before StartScene runs, which passes the data to ListupPrefetchAsset first. The
// stack is shared and not copied, so the scene sees later changes to the way back but can't make
// any.
void SceneBase::SetBridgeData(Vorn::BridgeData bridgeData, std::shared_ptr<const SceneStack> oldBridgeData) {
  BridgeData = std::move(bridgeData);
  OldBridgeData = std::move(oldBridgeData);
}

void SceneBase::OnStarted() { Start(StartScene()); }

engine::Routine<> SceneBase::StartScene() {
  try {
    ListupPrefetchAsset(BridgeData);
    OnStartBeforePrefetch(BridgeData);
    if (!co_await Prefetch()) {
      // Disk space is looked at only after a failed download, so that a full disk gets its own
      // message instead of the general one.
      PrefetchFailed(co_await DiskSpace::IsUsedUp() ? DiskSpace::Message : NoGameData);
      co_return;
    }
    co_await WaitBeforeStart();
    OnStart();
    OnStartComplete();
    // Not earlier: the scene manager may uncover as soon as this is false, and the player would
    // see a scene that OnStart hasn't filled yet.
    isLoading_ = false;
    Start(TellOfGains());
  } catch (...) {
    // Else the cover would stay for good.
    base::Log::CurrentException("starting a scene");
    PrefetchFailed(NoGameData);
  }
}

// Runs from the end of the start and compares the sum of cards and skins. Several gains at once
// count as one: from 40 cards and 5 skins to 42 and 6, the sum goes from 45 to 48 and OnGained is
// called a single time. What OnGained itself adds is taken as known.
engine::Routine<> SceneBase::TellOfGains() {
  // No card or skin is ever lost.
  auto count = [] {
    return UserData::Instance().UserCards().size() + UserData::Instance().UserSkins().size();
  };
  for (auto known = count();; known = count()) {
    co_await engine::Until([&] { return count() > known; });
    OnGained();
  }
}

engine::Routine<bool> SceneBase::Prefetch() {
  RequestPrefetchAsset();
  // The wait holds its own reference to the group and needs nothing of this component.
  auto group = scenePrefetchGroup_;
  // A scene without files succeeds at once, and SuccessPrefetch isn't called for it.
  if (!group->RequestCnt()) co_return true;
  co_await engine::Until([group] { return group->IsCompleteOrFail(); });
  if (group->State() != ResourceRequestGroup::RequestState::Completed) {
    base::Log::Warn("The scene's files didn't come: " + group->ErrorMassage());
    co_return false;
  }
  SuccessPrefetch();
  co_return true;
}

void SceneBase::OnDestroyed() { transitionVoice_.Unload(); }

void SceneBase::OnStartBeforePrefetch(const Vorn::BridgeData&) {
  bool hasButton = CirclesButton::IsShownIn(engine::Scenes::Current());
  FrameHooks::Get().Communication.SetActiveOpenSceneButton(hasButton);
}

void SceneBase::OnStartComplete() {
  PlayTransitionVoice();
  SetClickPlaySeEvent();
}

engine::Routine<> SceneBase::WaitBeforeStart() {
  // Only a group that has requests is unsealed. The frame after it passes in any case, so OnStart
  // never follows directly on the prefetch.
  if (scenePrefetchGroup_->RequestCnt()) co_await scenePrefetchGroup_->Unseal();
  co_await engine::NextFrame();
}

void SceneBase::PlayBgm(SoundId id) {
  SoundManager::Instance().PlayBgm(id, true, false);
  FrameHooks::Get().Communication.SetMainSound(id);
}

void SceneBase::PlayBgm(const std::string& name) { SoundManager::Instance().PlayBgm(name, true, false); }

void SceneBase::SetClickPlaySeEvent(const std::vector<std::string>& ignoreTargetNames) {
  AddClickSounds(engine::Loop::FindAll<engine::Selectable>(true), ignoreTargetNames);
}

// Loads the whole list again with the new voice at its end, so a scene with many voices does
// better to call SetTransitionVoice once.
void SceneBase::AddTransitionVoice(VoiceName voice) {
  auto voices = transitionVoice_.Lines();
  voices.push_back(std::move(voice));
  SetTransitionVoice(std::move(voices));
}

int64_t SceneBase::PrefetchDownloadedSize() const { return scenePrefetchGroup_->CurrentDownloadSize(); }
int64_t SceneBase::PrefetchTotalSize() const { return scenePrefetchGroup_->TotalDownloadSize(); }

void SceneBase::AddPrefetchRequest(const std::string& assetbundleName) {
  // Built-in sounds need no download, so they are left out of the group and of its byte counts.
  if (ResourcesLoader::IsBuiltInSound(assetbundleName)) return;
  // What nobody has published can't come, and is no reason to keep the player out.
  if (!DownloadResourceManager::CreateDownloadFileInfoFromResource(assetbundleName)) {
    return base::Log::Info("not published: " + assetbundleName);
  }
  scenePrefetchGroup_->Add(assetbundleName);
}

// Character 0 stands for no character and requests nothing. Character 12 with the voice "a" asks
// for "sound/Voice/12/a".
void SceneBase::ListupPrefetchVoice(int64_t characterId, const std::vector<std::string>& voices) {
  if (characterId == 0) return;
  for (auto& voice : voices) AddPrefetchRequest(fmt::format("sound/Voice/{}/{}", characterId, voice));
}

void SceneBase::ListupPrefetchModelAsset(const Battle::Unit& unit) {
  using Group = Battle::SkinAssetBundleGroup;
  auto request = [this](const char* folder, int64_t id) {
    AddPrefetchRequest(fmt::format("model/{}/{}", folder, id));
  };
  for (int64_t id : Battle::GetCategoryModelIds(&unit, Group::Model)) request("character", id);
  for (int64_t id : Battle::GetCategoryModelIds(&unit, Group::Weapon)) request("weapon", id);
  // Not Group::Accessories, which has no auras.
  for (int64_t id : unit.SkinIDs) {
    auto* skin = MasterDataCollection::GetSkinInfo(id);
    // A skin counts here only if the master data knows it and its category has a joint. The
    // request then uses the skin's modelId, not the skin's own id.
    if (skin && SkinUtility::FindJoint(SkinUtility::GetSkinCategory(*skin)))
      request("accessories", skin->modelId);
  }
}

void SceneBase::RequestPrefetchAsset() {
  auto& group = scenePrefetchGroup_;
  // A group is scheduled once, while its state is still None. An override may therefore call this
  // early, and the call in Prefetch then does nothing.
  if (group->State() != ResourceRequestGroup::RequestState::None || !group->RequestCnt()) return;
  BackgroundDownloader::Instance()->ScheduleResourceRequest(group);
}

void SceneBase::PrefetchFailed(const char* message) {
  // Both flags change together: the scene manager leaves its wait on isLoading_ and then reads
  // hasFailed_, to uncover the dialog even if the scene wanted to fade out by itself.
  hasFailed_ = true;
  isLoading_ = false;
  ShowSimpleDialog("情報", message, SceneManager::ToTitle);
}

void SceneBase::TutorialApiFailed() { TutorialManager::Instance()->TutorialApiFailed(); }

void SceneBase::ShowSimpleDialog(const char* title, const char* body, std::function<void()> onClose) {
  auto dialogs = DialogManager::Instance();
  // Without a dialog manager the action runs at once, so a failed start still leads to the title.
  if (!dialogs) return onClose();
  dialogs->OpenMessage(title, body, [onClose = std::move(onClose)](Dialog&) { onClose(); });
}

void SceneBase::OnCompleteRestorePurchase() {
  ShowSimpleDialog("購入復元", "購入復元に成功しました。",
                   [this] { CompleteRestorePurchaseDialogCloseAction(); });
}

void SceneBase::OnFailureRestorePurchase() {
  ShowSimpleDialog("購入復元", "購入復元に失敗しました。",
                   [this] { FailureRestorePurchaseDialogCloseAction(); });
}

void SceneBase::OnReceiptValidationFailed() {
  ShowSimpleDialog("情報", ReceiptValidationFailedText,
                   [this] { CompleteRestorePurchaseDialogCloseAction(); });
}

// A known receipt is completed before the scene is looked up, so this happens even while no
// controller stands; only the dialog is left out then. Both dialogs end in
// CompleteRestorePurchaseDialogCloseAction, since the player has nothing to repeat in either case.
void SceneBase::ReceiptValidationFailed(const base::Text& errorCode,
                                        const std::function<void()>& forceComplete) {
  // The server has had this receipt before: the player got what was paid for.
  bool isKnown = errorCode == "3000";
  if (isKnown) forceComplete();
  auto scene = SceneManager::CurrentController();
  if (scene) isKnown ? scene->OnCompleteRestorePurchase() : scene->OnReceiptValidationFailed();
}

// Does nothing without a pending product. Otherwise the restoring begins only when the player
// closes the dialog. By default a failure leads back here, so the offer returns for as long as the
// product is pending.
void SceneBase::RestorePurchaseFlow() {
  auto& purchases = FrameHooks::Get().Purchases;
  if (!purchases.HasPendingProduct()) return;
  // The outcome may come when this scene has gone: the one that stands then tells it.
  auto here = [](void (SceneBase::*act)()) {
    // Captures only which method to call, not this scene; the controller is looked up when the
    // event arrives, and without one the event is dropped.
    return [act] {
      if (auto* scene = SceneManager::CurrentController()) (scene->*act)();
    };
  };
  FrameHooks::PurchaseEvents events;
  events.Complete = here(&SceneBase::OnCompleteRestorePurchase);
  events.Failure = here(&SceneBase::OnFailureRestorePurchase);
  events.ReceiptValidationFailed = ReceiptValidationFailed;
  ShowSimpleDialog("購入復元", "処理途中の購入アイテムが見つかりました。\n購入を再開します。",
                   [events] { FrameHooks::Get().Purchases.RestorePurchase(events); });
}

void SceneBase::WebApiFailed() {
  WebApiFailedAction();
  LoadingManager::CloseLoading();
  WebApiFailedDialogCloseAction();
}

}
