/*
 * Shows the free and the bought balance in a label each, as a number followed by the counter 個.
 */
#pragma once

#include "client/Ui/Dialogs/DialogContent.h"
#include "engine/Ui/Label.h"

namespace Vorn {

// How many 煌貨 were given, and how many bought.
class BillingStoneCheckDialogContent : public DialogContent {
public:
  engine::Handle<engine::Label> freeStoneText, billingStoneText;
  FIELDS(freeStoneText, billingStoneText)

  void SetUp(int64_t freeStone, int64_t billingStone) {
    freeStoneText->SetText(std::to_string(freeStone) + "個");
    billingStoneText->SetText(std::to_string(billingStone) + "個");
  }
};

}
