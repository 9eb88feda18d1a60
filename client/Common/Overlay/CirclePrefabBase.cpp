#include "client/Common/Overlay/CirclePrefabBase.h"

#include "client/Common/Overlay/CommunicationSceneController.h"
#include "client/Ui/Tutorial/TutorialManager.h"
#include "core/Master/NamedRows.h"
#include "core/State/Account.h"

namespace Vorn {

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
}

void CirclePrefabBase::WebApiFailedAction() {
  Account::IsTutee() ? TutorialManager::Instance()->TutorialApiFailed() : LoadingManager::CloseLoading();
}

}
