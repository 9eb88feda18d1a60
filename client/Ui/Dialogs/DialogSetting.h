#pragma once

// What a caller wants of a dialog: what it says above, which buttons it has, and what happens then. The type
// of the setting decides which frame is built; a module with a frame of its own derives its setting from
// DialogSetting and registers both at the DialogFactory.

#include <cstdint>
#include <functional>
#include <vector>

#include "base/Enum.h"
#include "base/Text.h"

namespace Vorn {

class Dialog;

ENUM(ButtonType, Positive, Negative)

// A button without a caption.
struct DialogButtonSetting {
  // What OnSelect is called with.
  int32_t Id = -1;
  Vorn::ButtonType ButtonType = Vorn::ButtonType::Positive;
  // A button that isn't active is shown, but can't be pressed.
  bool IsActive = true;
};

struct TextDialogButtonSetting : DialogButtonSetting {
  // Absent when it was made from a plain DialogButtonSetting.
  base::Text Text;

  TextDialogButtonSetting(const DialogButtonSetting& plain) : DialogButtonSetting(plain) {}
  TextDialogButtonSetting(int32_t id, base::Text text,
                          Vorn::ButtonType buttonType = Vorn::ButtonType::Positive, bool isActive = true)
      : DialogButtonSetting{id, buttonType, isActive}, Text(std::move(text)) {}
};

struct DialogSetting {
  // A button was pressed; the dialog closes next.
  std::function<void(int32_t id)> OnSelect;
  // The dialog closes, whatever closed it.
  std::function<void(Dialog&)> OnClose;
  // From left to right: the negative button comes first.
  std::vector<TextDialogButtonSetting> ButtonSettings;

  DialogSetting() = default;
  DialogSetting(std::vector<TextDialogButtonSetting> buttons, std::function<void(int32_t)> onSelect = nullptr,
                std::function<void(Dialog&)> onClose = nullptr)
      : OnSelect(std::move(onSelect)), OnClose(std::move(onClose)), ButtonSettings(std::move(buttons)) {}
  virtual ~DialogSetting() = default;
};

// The usual frame, with a title.
struct SimpleDialogSetting : DialogSetting {
  base::Text Title;

  SimpleDialogSetting() = default;
  SimpleDialogSetting(base::Text title, std::vector<TextDialogButtonSetting> buttons,
                      std::function<void(int32_t)> onSelect = nullptr,
                      std::function<void(Dialog&)> onClose = nullptr)
      : DialogSetting(std::move(buttons), std::move(onSelect), std::move(onClose)), Title(std::move(title)) {}
};

}
