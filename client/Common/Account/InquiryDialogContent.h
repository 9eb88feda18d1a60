#pragma once

#include "client/Ui/Dialogs/DialogContent.h"

namespace Vorn {

// Ways to the support: a mail with all that it will ask for, and the page about the account.
class InquiryDialogContent : public DialogContent {
public:
  void OpenMailer();
  void OpenUrl();
  OPERATIONS(OpenMailer, OpenUrl)
};

}
