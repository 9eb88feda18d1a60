/*
 * Passes a message box's steps to the library through the base's Open, Call and SendText, which
 * also rethrow what listeners threw. Create has to come first, since the other calls hand over the
 * handle that it stores.
 */
#pragma once

#include "core/QueltoSharp/Dialogs/NativeDialog.h"

namespace QueltoSharp {

using native::MessageDialogEvent;

// A title, a text and a button. Show returns when the player has closed it.
class MessageDialog : public NativeDialog<MessageDialogEvent> {
public:
  // The base keeps this entry and uses it on Destroy, on destruction and before a second Create
  // opens a new dialog.
  MessageDialog() : NativeDialog(NativeMethods::QltMessageDialogDestroy) {}

  void Create(void* hInstance, void* hWndParent, const base::Text& lpCaption) {
    Open(NativeMethods::QltMessageDialogCreate, hInstance, hWndParent, lpCaption, Width, Height);
  }
  native::QLT_RESULT Show() { return Call(NativeMethods::QltMessageDialogShow); }
  // A bare line feed gets a carriage return first: "a\nb" is sent as "a\r\nb".
  void SetText(const base::Text& text);
  void SetTitle(const base::Text& text) { SendText(NativeMethods::QltMessageDialogSetTitle, text); }
  void Close() { Call(NativeMethods::QltMessageDialogClose); }

private:
  static constexpr int32_t Width = 640, Height = 200;

  struct NativeMethods {
    STUB(QltMessageDialogCreate)
    STUB(QltMessageDialogShow)
    STUB(QltMessageDialogSetText)
    STUB(QltMessageDialogSetTitle)
    STUB(QltMessageDialogClose)
    STUB(QltMessageDialogDestroy)
  };
};

}
