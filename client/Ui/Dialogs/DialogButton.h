#pragma once

#include "client/Ui/Dialogs/DialogSetting.h"
#include "client/Ui/Parts/BazButton.h"
#include "engine/Ui/Label.h"

namespace Vorn {

class IDialogButtonEventHandler {
public:
  virtual ~IDialogButtonEventHandler() = default;
  virtual void OnClick(int32_t id) = 0;
};

// A button at the foot of a dialog. A tap tells the dialog the button's Id, then plays the sound of its type.
class DialogButton : public BazButton {
public:
  static DialogButton& Create();
  // The handler outlives the button.
  void Setup(const DialogButtonSetting& setting, IDialogButtonEventHandler* handler);

  const DialogButtonSetting& GetSetting() const { return setting_; }
  void OnClick();
  BASE(BazButton)
  OPERATIONS(OnClick)

private:
  DialogButtonSetting setting_;
  IDialogButtonEventHandler* handler_ = nullptr;
};

// With a caption; a negative one looks different.
class TextDialogButton : public DialogButton {
public:
  static TextDialogButton& Create(const TextDialogButtonSetting& setting);

  engine::Handle<engine::Label> buttonText;
  BASE(DialogButton)
  FIELDS(buttonText)

  void SetText(const base::Text& text) { buttonText->SetText(text); }
};

struct DialogButtonFactory {
  // A TextDialogButton if the setting has a text, else a DialogButton.
  static DialogButton& Create(const TextDialogButtonSetting& setting, IDialogButtonEventHandler* handler);
};

}
