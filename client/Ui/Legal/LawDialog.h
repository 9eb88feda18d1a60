#pragma once

#include "client/Ui/Dialogs/DialogSetting.h"

namespace Vorn {

// What the law wants a shop to tell before it sells anything.
class LawDialog {
public:
  // A title and a way back.
  static SimpleDialogSetting CreateSimpleDialog(const base::Text& title);
  // Who sells, and on which terms.
  static void CreateSpecifiedCommercialTransactionDialog();
  // What becomes of money that was paid in advance.
  static void CreateFundSettlement();
};

}
