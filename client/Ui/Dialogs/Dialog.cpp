#include "client/Ui/Dialogs/Dialog.h"

#include "client/Ui/Dialogs/DialogMoves.h"
#include "client/Ui/Instantiate.h"
#include "engine/Core/Loop.h"

namespace Vorn {

Dialog& Dialog::Create() { return Instantiate<Dialog>("ui/Dialog"); }
SimpleDialog& SimpleDialog::Create() { return Instantiate<SimpleDialog>("ui/SimpleDialog"); }

void Dialog::OnClick(int32_t id) {
  if (std::exchange(isAnswered_, true)) return;
  // A fault of the caller must not leave the screen blocked.
  if (Setting && Setting->OnSelect) engine::Loop::Guard("answering a dialog", [&] { Setting->OnSelect(id); });
  Close();
}

void Dialog::Open() {
  if (Content.Lives()) Content->Open();
}

void Dialog::Close() {
  if (Content.Lives()) engine::Loop::Guard("closing a dialog's body", [this] { Content->Close(); });
  OnClose();
}

// The sheet behind the dialog takes the touches.
void Dialog::Shut(bool isShut) { DialogMoves::GroupOf(Owner()).blocksTaps = !isShut; }

void Dialog::Setup(std::shared_ptr<DialogSetting> setting) {
  if (!setting) return;
  Setting = std::move(setting);
  // Told once, though the dialog may be closed again from within.
  OnCloseEvent.Add([setting = Setting, isTold = false](Dialog& dialog) mutable {
    if (std::exchange(isTold, true) || !setting->OnClose) return;
    engine::Loop::Guard("closing a dialog", [&] { setting->OnClose(dialog); });
  });
  std::vector<engine::Handle<DialogButton>> buttons;
  for (auto& button : Setting->ButtonSettings) buttons.push_back(DialogButtonFactory::Create(button, this));
  PlacementButton(buttons);
}

void Dialog::SetContent(engine::Handle<DialogContent> content) {
  if (!content.Lives()) return;
  Content = content;
  content->SetClickPlaySeEvent();
  content->Owner().SetParent(contentParent.Get());
}

void Dialog::PlacementButton(const std::vector<engine::Handle<DialogButton>>& buttons) {
  if (!buttonParent) return;
  for (auto& button : buttons) button->Owner().SetParent(buttonParent.Get());
  buttonParent->SetActive(!buttonParent->Children().empty());
}

}
