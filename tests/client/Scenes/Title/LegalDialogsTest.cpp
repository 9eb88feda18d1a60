#include "client/Scenes/Title/LegalDialogContents.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Instantiate.h"
#include "tests/client/Ui/UiScreen.h"

namespace Vorn {

void RegisterScenesTitle();

struct LegalDialogs : UiScreen {};

TEST_F(LegalDialogs, OpenWithoutTheTextsOfTheirTemplates) {
  RegisterScenesTitle();
  Instantiate<engine::Object>("ui/Dialogs");
  auto& policy = Instantiate<PrivacyPolicyDialogContent>("title/PrivacyPolicy");
  auto& terms = Instantiate<TeamOfServiceDialogContent>("title/TeamOfService");
  policy.SetUp();
  terms.Initialize();
  for (DialogContent* body : std::initializer_list<DialogContent*>{&policy, &terms}) {
    DialogManager::Instance()->OpenDialog(SimpleDialogSetting("情報", {{0, "閉じる"}}), body);
    Run(0.3);
    EXPECT_EQ(body->Owner().GetBelow<engine::Label>()->GetText(), "");
    DialogManager::Instance()->OnCloseCurrentDialog();
  }
}

}
