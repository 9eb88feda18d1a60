#pragma once

// The two kinds of dialog that the quest scenes open. Neither has a title.

#include <functional>

#include "client/Ui/Dialogs/DialogManager.h"

namespace Vorn {

inline void OpenQuestInfo(DialogContent& body) {
  DialogManager::Instance()->OpenDialog(SimpleDialogSetting("", {{0, "閉じる"}}), body);
}

// `onClear` runs only while the body lives.
inline void OpenQuestClear(DialogContent& body, std::function<void()> onClear) {
  auto onSelect = engine::Bound(body, [onClear](int32_t id) {
    if (id == 1) onClear();
  });
  DialogManager::Instance()->OpenDialog(
      SimpleDialogSetting("", {{0, "キャンセル", ButtonType::Negative}, {1, "クリアする"}}, onSelect), body);
}

inline std::string Repeated(std::string_view word, int times) {
  std::string text;
  while (times-- > 0) text += word;
  return text;
}

}
