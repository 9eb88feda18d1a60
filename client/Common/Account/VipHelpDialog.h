#pragma once

#include "client/Ui/Dialogs/DialogContent.h"
#include "engine/Ui/Label.h"

namespace Vorn {

class VipHelpDialog : public DialogContent {
public:
  engine::Handle<engine::Label> helpText;
  FIELDS(helpText)

  void Initialize();
};

}
