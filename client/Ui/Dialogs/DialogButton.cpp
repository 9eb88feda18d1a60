#include "client/Ui/Dialogs/DialogButton.h"

#include "client/Sound/SoundManager.h"
#include "client/Ui/Instantiate.h"

namespace Vorn {

DialogButton& DialogButton::Create(const DialogButtonSetting& setting, IDialogButtonEventHandler* handler) {
  bool isPositive = setting.ButtonType == ButtonType::Positive;
  auto& button = Instantiate<DialogButton>(setting.Text.IsNull() ? "ui/DialogButton"
                                           : isPositive          ? "ui/PositiveTextDialogButton"
                                                                 : "ui/NegativeTextDialogButton");
  button.setting_ = setting;
  button.handler_ = handler;
  button.buttonComponent->SetInteractable(setting.IsActive);
  if (button.buttonText) button.buttonText->SetText(setting.Text);
  return button;
}

void DialogButton::OnClick() {
  if (handler_) handler_->OnClick(setting_.Id);
  bool isNegative = setting_.ButtonType == ButtonType::Negative;
  SoundManager::Instance().PlayOneShotSE(isNegative ? SoundId::SE_ClickButtonNegative
                                                    : SoundId::SE_ClickButtonPositive);
}

}
