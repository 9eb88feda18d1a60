#include "client/Common/Overlay/CirclePrefabBase.h"

#include <algorithm>

#include "client/Api/Circles/CircleApi.h"
#include "client/Common/Overlay/CommunicationSceneController.h"
#include "client/Frame/SceneManager.h"
#include "client/Net/WebApi.h"
#include "client/Ui/Tutorial/TutorialManager.h"
#include "client/Ui/Tutorial/TutorialStep.h"
#include "core/Master/NamedRows.h"
#include "core/State/Account.h"

namespace Vorn {

// Up to the lesson on circles the guide acts for a beginner, and would wait for good. After it they can do
// something else once they know the reason.
static bool CanBeginnerGoOn() {
  int32_t progress = Account::headerInfo->UserInfo->UserPropertyInfo->TutorialProgress;
  return progress >= int32_t(TutorialStep::FinishSetSkin) && WebApi::IsReasonShown();
}

void CirclePrefabBase::OnCreated() {
  SetClickPlaySeEvent();
  LoadVoice();
}

void CirclePrefabBase::OnStarted() {
  isStarted_ = true;
  OnStart();
  Reload();
}

void CirclePrefabBase::Reload() {
  loading_.Stop();
  loading_ = Start(Load());
}

engine::Routine<> CirclePrefabBase::LoadAgain() {
  // What lies below the screen is enabled after it.
  co_await engine::NextFrame();
  co_await Load();
}

void CirclePrefabBase::OnEnabled() {
  if (isStarted_) loading_ = Start(LoadAgain());
  auto overlay = CommunicationSceneController::Instance();
  if (!overlay || !overlay->IsOpenCheck()) return;
  PlayVoice();
  overlay->SetActiveOpenSceneButton(CirclePrefabManager::CurrentPrefabCircleName() != "CircleRaidStanby");
}

void CirclePrefabBase::OnDestroyed() { transitionVoice_.Unload(); }

void CirclePrefabBase::SetClickPlaySeEvent(const std::vector<std::string>& ingnoreTargetNames) {
  auto* overlay = Owner().GetInParents<CommunicationSceneController>();
  engine::Object& top = overlay ? overlay->Owner() : Owner();
  AddClickSounds(top.GetAllBelow<engine::Selectable>(true), ingnoreTargetNames);
}

void CirclePrefabBase::LoadVoice() {
  SetVoice();
  transitionVoice_.Load(NamedRows::Guide, voiceNameList);
}

void CirclePrefabBase::WebApiFailed() {
  WebApiFailedAction();
  WebApiFailedDialogCloseAction(nullptr);
  if (IsForMembers() && !leaving_.IsRunning()) leaving_ = Start(LeaveLostCircle());
}

bool CirclePrefabBase::IsForMembers() {
  constexpr std::string_view OpenToAll[] = {
      "", "UserProfile", "FriendList", "DMList", "DMChat", "DMGift", "CircleChatList",
      // Anybody may look at a profile and its members, and the raid's lobby ends with its room.
      "CircleProfile", "CircleMemberList", "CircleRaidStanby"};
  return !std::ranges::count(OpenToAll, CirclePrefabManager::CurrentPrefabCircleName());
}

engine::Routine<bool> CirclePrefabBase::LeaveLostCircle() {
  // A scene that is just being left takes the dialog with it.
  bool isTold = WebApi::IsReasonShown() && !SceneManager::IsPlayLoad();
  if (!co_await CircleApi::HasLostSelected()) co_return false;
  co_await engine::Until([] { return !SceneManager::IsPlayLoad(); });
  // On a slow line the player has answered the refusal by now.
  if (!isTold && !WebApi::IsReasonShown()) WebApi::OpenDialog("このサークルのメンバーではありません。");
  CommunicationSceneController::Instance()->ChangePrefab({"CircleChatList", 1});
  co_return true;
}

void CirclePrefabBase::OnChangeFailed() {
  WebApiFailed();
  Reload();
}

void CirclePrefabBase::WebApiFailedAction() {
  bool isBeginner = Account::IsTutee();
  if (isBeginner && !CanBeginnerGoOn()) return TutorialManager::Instance()->TutorialApiFailed();
  LoadingManager::CloseLoading();
  // The lesson may have hidden the way home, and a circle that has put the player out can't be greeted.
  if (isBeginner) CommunicationSceneController::Instance()->SetActiveOpenSceneButton(true);
}

}
