#include "client/Scenes/Title/StartSceneController.h"

#include "client/Frame/LoadingManager.h"
#include "core/Wire/RequestHeaders.h"
#include "core/Wire/WireApi.h"
#include "engine/Motion/Tweens.h"

namespace Vorn {

void StartSceneController::OnStartBeforePrefetch(const Vorn::BridgeData& bridgeData) {
  SceneBase::OnStartBeforePrefetch(bridgeData);
  PlayBgm(SoundId::Start);
  engine::Tweens::Count(*tapToStart, 1, 0, 2.5f, [this](float alpha) {
    tapToStart->SetAlpha(alpha);
  }).SetLoops(engine::Endless, engine::Repeat::BackAndForth);
}

void StartSceneController::OnStartComplete() {
  SetClickPlaySeEvent({"Start"});
  Start(宛先ﾁｪｯｸ());
  appVersion->SetText("Version " + DeviceInfo::This().ApplicationVersion);
  userID->SetText("ID 0");
}

engine::Routine<> StartSceneController::宛先ﾁｪｯｸ() {
  if (WireApi::Current()) co_await WireApi::ShutdownAsync({});
  auto entry = Destination::Entry();
  WireApi::Create(entry);
  LoadingManager::OpenLoading(LoadingType::LoadingAndBlocker);
  auto required = co_await WireApi::Call(VORN::IRequirementVersionService::GetRequirementVersionAsync);
  LoadingManager::CloseLoading();
  if (!required.IsSuccess()) {
    userID->SetText("通信に失敗しました");
    co_return;
  }
  requirementVersionInfo_ = required.Response;
  userID->SetText(requirementVersionInfo_->ApiServer);
}

}
