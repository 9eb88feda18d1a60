#include "client/Common/Overlay/CirclePrefabBase.h"

#include <algorithm>

#include "base/Random.h"
#include "client/Common/Overlay/CommunicationSceneController.h"
#include "client/Frame/SceneManager.h"
#include "client/Sound/SoundManager.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "core/State/Account.h"
#include "engine/Controls/Button.h"
#include "engine/Controls/Toggle.h"

namespace Vorn {

namespace {
// The character who speaks the screens' lines.
constexpr int64_t Guide = 1038;
}

void CirclePrefabBase::OnCreated() {
  SetClickPlaySeEvent();
  LoadVoice();
}

void CirclePrefabBase::OnEnabled() {
  auto overlay = CommunicationSceneController::Instance();
  if (!overlay || !overlay->IsOpenCheck()) return;
  PlayVoice();
  overlay->SetActiveOpenSceneButton(CirclePrefabManager::CurrentPrefabCircleName() != "CircleRaidStanby");
}

void CirclePrefabBase::OnDestroyed() {
  SoundManager::Instance().UnLoadVoice(transitionVoice_);
  transitionVoice_.clear();
}

void CirclePrefabBase::SetClickPlaySeEvent(const std::vector<std::string>& ingnoreTargetNames) {
  // A panel inside another screen leaves the clicks to that one, or each would sound twice.
  if (Owner().Parent() && Owner().Parent()->GetInParents<CirclePrefabBase>()) return;
  auto* overlay = Owner().GetInParents<CommunicationSceneController>();
  engine::Object& top = overlay ? overlay->Owner() : Owner();
  auto isIgnored = [&](engine::Component* control) {
    return std::ranges::count(ingnoreTargetNames, control->Owner().Name()) > 0;
  };
  for (auto* button : top.GetAllBelow<engine::Button>(true)) {
    if (!isIgnored(button)) button->clicked.AddOnce(this, Life(), [this] { OnClickPlaySe(); });
  }
  for (auto* toggle : top.GetAllBelow<engine::Toggle>(true)) {
    if (isIgnored(toggle)) continue;
    toggle->changed.AddOnce(this, Life(), [this](bool isOn) {
      if (isOn) OnClickPlaySe();
    });
  }
}

void CirclePrefabBase::OnClickPlaySe() { SoundManager::Instance().PlayOneShotSE(SoundId::SE_Click); }

void CirclePrefabBase::LoadVoice() {
  auto& sounds = SoundManager::Instance();
  sounds.UnLoadVoice(transitionVoice_);
  transitionVoice_.clear();
  SetVoice();
  for (auto& name : voiceNameList) transitionVoice_.emplace_back(Guide, name);
  sounds.LoadVoice(transitionVoice_, nullptr);
}

void CirclePrefabBase::PlayVoice() {
  if (transitionVoice_.empty()) return;
  auto& [character, name] = transitionVoice_[std::size_t(base::Random::Between(0, transitionVoice_.size()))];
  SoundManager::Instance().PlayVoice(character, name, 1, 0, false);
}

void CirclePrefabBase::WebApiFailed() {
  WebApiFailedAction();
  WebApiFailedDialogCloseAction(nullptr);
}

void CirclePrefabBase::WebApiFailedAction() {
  LoadingManager::CloseLoading();
  if (!Account::headerInfo || Account::headerInfo->UserInfo->UserKind != VORN::UserKind::Tutee) return;
  auto dialogs = DialogManager::Instance();
  if (!dialogs) return SceneManager::ToTitle();
  dialogs->OpenMessage("情報", "通信に失敗しました", [](Dialog&) { SceneManager::ToTitle(); });
}

}
