#include "client/Scenes/Title/NameInputDialogContent.h"

#include "client/Scenes/Title/LegalText.h"
#include "client/Ui/Legal/ExplanationOfTerms.h"

namespace Vorn {

void NameInputDialogContent::SetUp(const base::Text& name, const base::Text& refusal) {
  nameInputField->SetText(name);
  refusalText->SetText(refusal);
}

void NameInputDialogContent::OnStarted() {
  nameInputField->changed.Add(Life(), [this](const base::Text&) { refusalText->SetText(""); });
}

void NameInputDialogContent::ToTeamOfService() {
  OpenLegalText("利用規約", ExplanationOfTerms::TeamOfService);
}

void NameInputDialogContent::ToPrivacyPollicy() {
  OpenLegalText("プライバシーポリシー", ExplanationOfTerms::PrivacyPolicy);
}

}
