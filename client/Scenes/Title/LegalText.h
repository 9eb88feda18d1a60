#pragma once

#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Dialogs/TextDialogContent.h"

namespace Vorn {

// A long text to read, over whatever dialog is open.
inline void OpenLegalText(const base::Text& title, const base::Text& text) {
  DialogManager::Instance()->OpenDialog(SimpleDialogSetting(title, {{0, "閉じる"}}),
                                        SimpleScrollTextDialogContent::Create(text));
}

}
