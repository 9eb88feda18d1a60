#include "engine/Controls/Toggle.h"

#include "engine/Controls/Button.h"

namespace engine {

void Toggle::SetOn(bool on) {
  if (Change(on)) Raise();
}

void Toggle::SetSilently(bool on) { Change(on); }

bool Toggle::Change(bool on) {
  if (isOn == on) return false;
  ToggleGroup* others = joined_.Lives() ? joined_.Get() : nullptr;
  if (!on && others && !others->allowsNone) return false;
  isOn = on;
  ShowMark();
  Handle<Toggle> self = this;
  if (on && others) {
    auto toggles = others->toggles_;
    for (auto& other : toggles) {
      if (!other.Lives() || other.Get() == this || !other->isOn) continue;
      other->isOn = false;
      other->ShowMark();
      other->Raise();
    }
  }
  // A listener of the others may have turned it again.
  return self.Lives() && isOn == on;
}

void Toggle::Raise() {
  Handle<Toggle> self = this;
  bool on = isOn;
  changed(on);
  if (self.Lives() && !calls.empty()) CallUpwards(Owner(), calls, on ? "true" : "false");
}

void Toggle::OnClick(const Touch&) {
  if (Answers()) SetOn(!isOn);
}

void Toggle::SetGroup(ToggleGroup* value) {
  group = value;
  if (joined_.Get() == value) return;
  if (joined_) std::erase(joined_->toggles_, Handle<Toggle>(this));
  joined_ = value;
  if (!value) return;
  std::erase_if(value->toggles_, [](auto& toggle) { return !toggle.Lives(); });
  // Who was there first stays on.
  bool isSecond = isOn && value->On();
  value->toggles_.emplace_back(this);
  if (!isSecond) return;
  isOn = false;
  ShowMark();
  Raise();
}

void Toggle::OnCreated() { SetGroup(group.Get()); }

void Toggle::OnFieldsWritten() {
  Selectable::OnFieldsWritten();
  ShowMark();
}

void Toggle::ShowMark() {
  if (mark.Lives()) mark->SetActive(isOn);
  if (rest.Lives()) rest->SetActive(!isOn);
}

Toggle* ToggleGroup::On() const {
  for (auto& toggle : toggles_) {
    if (toggle.Lives() && toggle->isOn) return toggle.Get();
  }
  return nullptr;
}

void ToggleGroup::TurnAllOff() {
  bool allowed = std::exchange(allowsNone, true);
  auto toggles = toggles_;
  for (auto& toggle : toggles) {
    if (toggle.Lives()) toggle->SetOn(false);
  }
  allowsNone = allowed;
}

}
