#include "core/QueltoSharp/Dialogs/MessageDialog.h"

namespace QueltoSharp {

// The native dialog breaks lines at a carriage return and a line feed only.
void MessageDialog::SetText(const base::Text& text) {
  if (text.IsNull()) return SendText(NativeMethods::QltMessageDialogSetText, text);
  std::string lines;
  for (char letter : std::string_view(text)) {
    if (letter == '\n' && !lines.ends_with('\r')) lines += '\r';
    lines += letter;
  }
  SendText(NativeMethods::QltMessageDialogSetText, base::Text(lines));
}

}
