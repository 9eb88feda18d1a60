#include "client/Ui/Dialogs/DialogButton.h"

#include "client/Sound/SoundManager.h"
#include "client/Ui/Instantiate.h"

namespace Vorn {

DialogButton& DialogButton::Create() { return Instantiate<DialogButton>("ui/DialogButton"); }

void DialogButton::Setup(const DialogButtonSetting& setting, IDialogButtonEventHandler* handler) {
  setting_ = setting;
  handler_ = handler;
  buttonComponent->SetInteractable(setting.IsActive);
}

void DialogButton::OnClick() {
  if (handler_) handler_->OnClick(setting_.Id);
  bool isNegative = setting_.ButtonType == ButtonType::Negative;
  SoundManager::Instance().PlayOneShotSE(isNegative ? SoundId::SE_ClickButtonNegative
                                                    : SoundId::SE_ClickButtonPositive);
}

TextDialogButton& TextDialogButton::Create(const TextDialogButtonSetting& setting) {
  bool isPositive = setting.ButtonType == ButtonType::Positive;
  auto& button = Instantiate<TextDialogButton>(isPositive ? "ui/PositiveTextDialogButton"
                                                          : "ui/NegativeTextDialogButton");
  button.SetText(setting.Text);
  return button;
}

DialogButton& DialogButtonFactory::Create(const TextDialogButtonSetting& setting,
                                          IDialogButtonEventHandler* handler) {
  DialogButton& button = setting.Text.IsNull() ? DialogButton::Create() : TextDialogButton::Create(setting);
  button.Setup(setting, handler);
  return button;
}

}
