#include "client/Common/Debug/DebugPanel.h"

#include "base/ParseNumber.h"
#include "client/Ui/Instantiate.h"

namespace Vorn {

void DebugRow::SetUp(const DebugEntry& entry) {
  name->SetText(std::string(entry.name));
  auto show = [](engine::Component& control) { control.Owner().SetActive(true); };
  if (auto* truth = std::get_if<bool*>(&entry.option)) {
    show(*toggle);
    toggle->SetSilently(**truth);
    toggle->changed.Add(Life(), [truth = *truth](bool isOn) { *truth = isOn; });
  } else if (auto* count = std::get_if<int32_t*>(&entry.option)) {
    show(*number);
    number->SetSilently(std::to_string(**count));
    // A field that is being emptied to be written anew changes nothing yet.
    number->changed.Add(Life(), [count = *count](const base::Text& text) {
      *count = base::ParseNumber<int32_t>(text).value_or(*count);
    });
  } else {
    show(*button);
    button->clicked.Add(Life(), std::get<std::function<void()>>(entry.option));
  }
}

DebugPanel& DebugPanel::CreateObject() {
  auto& panel = Instantiate<DebugPanel>("ui/DebugPanel");
  panel.Owner().KeepOverScenes();
  return panel;
}

void DebugPanel::Switch() {
  list->SetActive(!list->ActiveSelf());
  if (!list->ActiveSelf()) return;
  auto old = rows->Children();
  for (auto* row : old) row->Destroy();
  std::string_view category;
  for (auto& entry : DebugPanelOptions::Instance().Entries()) {
    if (entry.category != category) {
      category = entry.category;
      Instantiate<DebugRow>("ui/DebugRow", rows.Get())
          .name->SetText("<color=#FFD23A>" + std::string(category) + "</color>");
    }
    Instantiate<DebugRow>("ui/DebugRow", rows.Get()).SetUp(entry);
  }
}

}
