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

struct DialogButtonSetting {
  // Told to whoever asks which button was pressed.
  int32_t Id = -1;
  // Absent for a button without a caption.
  base::Text Text;
  Vorn::ButtonType ButtonType = Vorn::ButtonType::Positive;
  // Else it is seen but can't be pressed.
  bool IsActive = true;
};

struct DialogSetting {
  // A button was pressed; the dialog closes next.
  std::function<void(int32_t id)> OnSelect;
  // The dialog closes, whatever closed it.
  std::function<void(Dialog&)> OnClose;
  // In the order in which they stand: the safe choice first.
  std::vector<DialogButtonSetting> ButtonSettings;

  DialogSetting() = default;
  DialogSetting(std::vector<DialogButtonSetting> buttons, std::function<void(int32_t)> onSelect = nullptr,
                std::function<void(Dialog&)> onClose = nullptr)
      : OnSelect(std::move(onSelect)), OnClose(std::move(onClose)), ButtonSettings(std::move(buttons)) {}
  virtual ~DialogSetting() = default;
};

// The usual frame, with a title.
struct SimpleDialogSetting : DialogSetting {
  base::Text Title;

  SimpleDialogSetting() = default;
  SimpleDialogSetting(base::Text title, std::vector<DialogButtonSetting> buttons,
                      std::function<void(int32_t)> onSelect = nullptr,
                      std::function<void(Dialog&)> onClose = nullptr)
      : DialogSetting(std::move(buttons), std::move(onSelect), std::move(onClose)), Title(std::move(title)) {}
};

}
