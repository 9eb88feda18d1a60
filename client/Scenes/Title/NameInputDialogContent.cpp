#include "client/Scenes/Title/NameInputDialogContent.h"

#include "client/Scenes/Title/LegalText.h"
#include "client/Ui/Legal/ExplanationOfTerms.h"

namespace Vorn {

void NameInputDialogContent::ToTeamOfService() {
  OpenLegalText("利用規約", ExplanationOfTerms::TeamOfService);
}

void NameInputDialogContent::ToPrivacyPollicy() {
  OpenLegalText("プライバシーポリシー", ExplanationOfTerms::PrivacyPolicy);
}

}
