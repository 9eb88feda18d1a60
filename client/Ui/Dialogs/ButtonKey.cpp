#include "client/Ui/Dialogs/ButtonKey.h"

#include "client/Ui/Dialogs/DialogKeys.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "engine/Input/Input.h"

namespace Vorn {

void ButtonKey::OnCreated() {
  engine::Input::Happened().Add(Life(), [this](const engine::WindowEvent& event) {
    if (event.kind != engine::WindowEvent::Kind::KeyDown || event.key != key || !isListening_) return;
    // It is pressed after all have heard the key, which must not also press what the click uncovers.
    isPressed_ = DialogKeys::IsReached(*Owner().Get<engine::Button>());
  });
}

void ButtonKey::OnFrame() {
  auto dialogs = DialogManager::Instance();
  isListening_ = !engine::Input::Focus() && !(dialogs && dialogs->TakesKeys());
  if (std::exchange(isPressed_, false)) Owner().Get<engine::Button>()->Click();
}

}
