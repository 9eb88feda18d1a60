#include "engine/Controls/Toggle.h"

#include "engine/Controls/Button.h"

namespace engine {

void Toggle::SetOn(bool on) {
  Handle<Toggle> self = this;
  Change(on);
  if (self.Lives()) Tell();
}

void Toggle::SetSilently(bool on) {
  Handle<Toggle> self = this;
  Change(on);
  if (self.Lives()) told_ = isOn;
}

void Toggle::Change(bool on) {
  if (isOn == on) return;
  ToggleGroup* others = joined_.Lives() ? joined_.Get() : nullptr;
  if (!on && others && !others->allowsNone) return;
  isOn = on;
  ShowMark();
  if (!on || !others) return;
  auto toggles = others->toggles_;
  for (auto& other : toggles) {
    if (!other.Lives() || other.Get() == this || !other->isOn) continue;
    other->isOn = false;
    other->ShowMark();
    other->Tell();
  }
}

void Toggle::Tell() {
  if (told_ == isOn) return;
  Handle<Toggle> self = this;
  bool on = told_ = isOn;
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
  Tell();
}

void Toggle::OnCreated() { SetGroup(group.Get()); }

void Toggle::OnFieldsWritten() {
  Selectable::OnFieldsWritten();
  told_ = isOn;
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

}
