#include "client/Scenes/Title/LegalDialogContents.h"
#include "client/Ui/Instantiate.h"
#include "tests/client/Screen.h"

namespace Vorn {

struct LegalDialogs : Screen {};

TEST_F(LegalDialogs, OpenWithoutTheTextsOfTheirTemplates) {
  Instantiate<engine::Object>("ui/Dialogs");
  auto& policy = Instantiate<PrivacyPolicyDialogContent>("title/PrivacyPolicy");
  auto& terms = Instantiate<TeamOfServiceDialogContent>("title/TeamOfService");
  policy.SetUp();
  terms.Initialize();
  for (DialogContent* body : std::initializer_list<DialogContent*>{&policy, &terms}) {
    DialogManager::Instance()->OpenDialog(SimpleDialogSetting("情報", {{0, "閉じる"}}), body);
    Settle();
    EXPECT_EQ(body->Owner().GetBelow<engine::Label>()->GetText(), "");
    TapCaption("閉じる");
  }
}

}
