#include "client/Frame/SceneBase.h"

#include <algorithm>

#include "base/Log.h"
#include "base/Random.h"
#include "client/Frame/LoadingManager.h"
#include "client/Frame/SceneManager.h"
#include "engine/Controls/Button.h"
#include "engine/Controls/Toggle.h"
#include "engine/Core/Loop.h"
#include "engine/Core/Scenes.h"

namespace Vorn {

void SceneBase::OnCreated() {
  auto& hooks = FrameHooks::Get();
  hooks.Initialize();
  hooks.Communication.SetCameras();
}

void SceneBase::SetBridgeData(Vorn::BridgeData bridgeData, std::shared_ptr<const SceneStack> oldBridgeData) {
  BridgeData = std::move(bridgeData);
  OldBridgeData = std::move(oldBridgeData);
}

void SceneBase::OnStarted() { Start(StartScene()); }

engine::Routine<> SceneBase::StartScene() {
  try {
    ListupPrefetchAsset(BridgeData);
  } catch (...) {
    base::Log::CurrentException("listing the files of a scene");
    PrefetchFailed();
    co_return;
  }
  OnStartBeforePrefetch(BridgeData);
  RequestPrefetchAsset();
  co_await WaitBeforeStart();
  OnStart();
  OnStartComplete();
  isLoading_ = false;
}

void SceneBase::OnDestroyed() { SoundManager::Instance().UnLoadVoice(transitionVoice_); }

void SceneBase::OnStartBeforePrefetch(const Vorn::BridgeData&) {
  constexpr const char* without[] = {"Start",  "ADV",        "BattleResult", "GachaAnimation",
                                     "Battle", "LoginBonus", "GachaResult",  "Splash"};
  bool hasButton = std::ranges::none_of(
      without, [](auto* name) { return base::SameLetters(name, engine::Scenes::Current()); });
  FrameHooks::Get().Communication.SetActiveOpenSceneButton(hasButton);
}

void SceneBase::OnStartComplete() {
  PlayTransitionVoice();
  SetClickPlaySeEvent();
}

engine::Routine<> SceneBase::WaitBeforeStart() { co_await engine::NextFrame(); }

void SceneBase::PlayBgm(SoundId id) {
  SoundManager::Instance().PlayBgm(id, true, false);
  FrameHooks::Get().Communication.SetMainSound(id);
}

void SceneBase::PlayBgm(const std::string& name) { SoundManager::Instance().PlayBgm(name, true, false); }

void SceneBase::SetClickPlaySeEvent(const std::vector<std::string>& ignoreTargetNames) {
  auto isIgnored = [&](engine::Component* control) {
    return std::ranges::count(ignoreTargetNames, control->Owner().Name()) > 0;
  };
  for (auto* button : engine::Loop::FindAll<engine::Button>()) {
    if (!isIgnored(button)) button->clicked.Add(Life(), [this] { OnClickPlaySe(); });
  }
  for (auto* toggle : engine::Loop::FindAll<engine::Toggle>()) {
    if (isIgnored(toggle)) continue;
    toggle->changed.Add(Life(), [this](bool isOn) {
      if (isOn) OnClickPlaySe();
    });
  }
}

void SceneBase::OnClickPlaySe() { SoundManager::Instance().PlayOneShotSE(SoundId::SE_Click); }

void SceneBase::SetTransitionVoice(std::vector<VoiceName> voices) {
  auto& sounds = SoundManager::Instance();
  sounds.UnLoadVoice(transitionVoice_);
  transitionVoice_ = std::move(voices);
  sounds.LoadVoice(transitionVoice_, nullptr);
}

void SceneBase::AddTransitionVoice(VoiceName voice) {
  auto voices = transitionVoice_;
  voices.push_back(std::move(voice));
  SetTransitionVoice(std::move(voices));
}

void SceneBase::PlayTransitionVoice() {
  if (transitionVoice_.empty()) return;
  auto& [character, name] = transitionVoice_[std::size_t(base::Random::Between(0, transitionVoice_.size()))];
  SoundManager::Instance().PlayVoice(character, name, 1, 0, false);
}

int64_t SceneBase::PrefetchDownloadedSize() const { return 0; }
int64_t SceneBase::PrefetchTotalSize() const { return 0; }
void SceneBase::RequestPrefetchAsset() {}

void SceneBase::PrefetchFailed() {
  hasFailed_ = true;
  isLoading_ = false;
  SceneManager::ToTitle();
}

void SceneBase::RestorePurchaseFlow() {}

void SceneBase::WebApiFailed() {
  WebApiFailedAction();
  LoadingManager::CloseLoading();
  WebApiFailedDialogCloseAction();
}

}
