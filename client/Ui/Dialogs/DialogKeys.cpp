#include "client/Ui/Dialogs/DialogKeys.h"

#include "engine/Controls/InputField.h"
#include "engine/Input/Input.h"
#include "engine/Ui/Canvas.h"

namespace Vorn {

namespace {

bool AsksForSomething(const Dialog& dialog) {
  if (dialog.Setting && dialog.Setting->OnSelect) return true;
  return dialog.Content.Lives() && dialog.Content->Owner().GetBelow<engine::InputField>();
}

engine::Button* FindButton(const Dialog& dialog, bool confirms) {
  if (auto* keys = dialog.Owner().Get<DialogKeys>())
    return (confirms ? keys->confirmButton : keys->closeButton).Get();
  if (!dialog.buttonParent) return nullptr;
  auto all = dialog.buttonParent->GetAllBelow<DialogButton>(), fitting = all;
  std::erase_if(fitting, [&](DialogButton* button) {
    bool isNegative = button->GetSetting().ButtonType == ButtonType::Negative;
    return isNegative == confirms || !button->buttonComponent->Answers();
  });
  if (fitting.empty() && all.size() == 1 && (confirms || !AsksForSomething(dialog))) fitting = all;
  if (fitting.empty() || (confirms && fitting.size() > 1)) return nullptr;
  return fitting.front()->buttonComponent.Get();
}

}

bool DialogKeys::IsReached(const engine::Button& button) {
  const engine::Canvas* canvas = engine::Canvas::Of(button.Owner());
  if (!canvas || !button.Answers()) return false;
  engine::Vec2 centre = canvas->ToScreen(button.Owner()).Centre();
  bool isTouched = engine::Input::FindPressed(engine::Input::Find(centre)) == &button.Owner();
  return isTouched && !engine::Input::IsPaused(button.Owner(), centre);
}

bool DialogKeys::Press(const Dialog& dialog, engine::Key key) {
  if (key != engine::Key::Enter && key != engine::Key::Escape) return false;
  engine::Button* button = FindButton(dialog, key == engine::Key::Enter);
  if (!button || !IsReached(*button)) return false;
  button->Click();
  return true;
}

}
