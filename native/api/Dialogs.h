#pragma once

// Dialogs of the desktop, for tools. All of them belong to the thread that runs the program's windows.

#include <cstdint>

#include "native/api/Result.h"

namespace native {

class Dialog;

ENUM_OF(MessageDialogEvent, int32_t, CREATE = 0, CLOSE = 1, COMMAND_CLOSE = 2)
ENUM_OF(ProgressDialogEvent, int32_t, PROGRESS_DIALOG_EVENT_CREATE = 0, PROGRESS_DIALOG_EVENT_CLOSE = 1,
        PROGRESS_DIALOG_COMMAND_CLOSE = 2)

struct ZQ_W32_DIALOGPARAM {
  const char16_t* Caption;
  int32_t Width;
  int32_t Height;
};
static_assert(sizeof(ZQ_W32_DIALOGPARAM) == sizeof(void*) + 8);

using DialogProc = void (*)(int32_t event, void* client);

}
