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

// A button at the foot of a dialog. It tells the dialog its number and then sounds like yes or no.
class DialogButton : public BazButton {
public:
  // The look follows from the setting's type and caption. The handler outlives the button.
  static DialogButton& Create(const DialogButtonSetting& setting, IDialogButtonEventHandler* handler);

  // Empty where there is no caption.
  engine::Handle<engine::Label> buttonText;
  BASE(BazButton)
  FIELDS(buttonText)

  const DialogButtonSetting& GetSetting() const { return setting_; }
  void OnClick();
  OPERATIONS(OnClick)

private:
  DialogButtonSetting setting_;
  IDialogButtonEventHandler* handler_ = nullptr;
};

}
