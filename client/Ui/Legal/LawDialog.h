#pragma once

#include "client/Ui/Dialogs/DialogSetting.h"

namespace Vorn {

// The notices that the law demands of a shop.
class LawDialog {
public:
  // A title and a way back.
  static SimpleDialogSetting CreateSimpleDialog(const base::Text& title);
  // Who sells, and on which terms (特定商取引法).
  static void CreateSpecifiedCommercialTransactionDialog();
  // What holds for the currency that players buy in advance (資金決済法).
  static void CreateFundSettlement();
};

}
