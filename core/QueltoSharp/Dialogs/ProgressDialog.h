#pragma once

#include "core/QueltoSharp/Dialogs/NativeDialog.h"

namespace QueltoSharp {

using native::ProgressDialogEvent;

// A bar that fills up while the program works. It lives on MessagePool::Process, and when the player wants to
// close it, it only says so.
class ProgressDialog : public NativeDialog<ProgressDialogEvent> {
public:
  ProgressDialog() : NativeDialog(NativeMethods::QltProgressDialogDestroy) {}

  void Create(void* hInstance, void* hWndParent, const base::Text& lpCaption) {
    Open(NativeMethods::QltProgressDialogCreate, hInstance, hWndParent, lpCaption, Width, Height);
  }
  native::QLT_RESULT Show() { return Call(NativeMethods::QltProgressDialogShow); }
  // The value goes back to 0.
  void SetRange(int32_t min, int32_t max) {
    Call(NativeMethods::QltProgressDialogSetRange, min, max);
    SetValue(0);
  }
  void SetValue(int32_t val) { Call(NativeMethods::QltProgressDialogSetValue, val); }
  void SetText(const base::Text& text) { SendText(NativeMethods::QltProgressDialogSetText, text); }
  void SetCloseButtonState(bool boo) {
    Call(NativeMethods::QltProgressDialogSetCloseButtonState, int32_t(boo));
  }
  void Close() { Call(NativeMethods::QltProgressDialogClose); }

private:
  static constexpr int32_t Width = 640, Height = 250;

  struct NativeMethods {
    STUB(QltProgressDialogCreate)
    STUB(QltProgressDialogShow)
    STUB(QltProgressDialogSetRange)
    STUB(QltProgressDialogSetValue)
    STUB(QltProgressDialogSetText)
    STUB(QltProgressDialogSetCloseButtonState)
    STUB(QltProgressDialogClose)
    STUB(QltProgressDialogDestroy)
  };
};

}
