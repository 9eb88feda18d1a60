#pragma once

// Two bodies of one text each (templates title/PrivacyPolicy and title/TeamOfService), which their set-up
// empties. The name dialog shows its legal texts in the scrolling body instead, see LegalText.h.

#include "client/Ui/Dialogs/DialogContent.h"
#include "engine/Ui/Label.h"

namespace Vorn {

class PrivacyPolicyDialogContent : public DialogContent {
public:
  engine::Handle<engine::Label> text;
  FIELDS(text)

  void SetUp() { text->SetText(""); }
};

class TeamOfServiceDialogContent : public DialogContent {
public:
  engine::Handle<engine::Label> text;
  FIELDS(text)

  void Initialize() { text->SetText(""); }
};

}
