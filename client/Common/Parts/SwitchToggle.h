#pragma once

#include <functional>

#include "engine/Controls/Toggle.h"

namespace Vorn {

// ON or OFF, with an object for each (parts/switch-toggle).
class SwitchToggle : public engine::Component {
public:
  engine::Handle<engine::Toggle> toggle;
  // Each may be missing.
  engine::Handle<engine::Object> switchOn, switchOff;
  FIELDS(toggle, switchOn, switchOff)

  void OnValueChanged(bool on) {
    if (switchOn) switchOn->SetActive(on);
    if (switchOff) switchOff->SetActive(!on);
  }

  // Tells the listeners of a change.
  void SetOn(bool on) { toggle->SetOn(on); }
  void SetValueChanged(std::function<void(bool)> listener) { toggle->changed.Add(std::move(listener)); }
  bool isOn() const { return toggle->IsOn(); }

  void OnCreated() override {
    toggle->changed.Add(Life(), [this](bool on) { OnValueChanged(on); });
    OnValueChanged(isOn());
  }
};

}
