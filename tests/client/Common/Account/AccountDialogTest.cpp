/*
 * Opens account dialogs through the dialog manager and works them by touch, finding each target by
 * the text on the screen. The modules and the dialogs' tree must stand before Open is called, and
 * frames must run after each touch before the captions are looked at.
 */
#include "client/Common/Account/AccountDeleteApplyingDialog.h"
#include "client/Common/Account/HelpListDialog.h"
#include "client/Frame/Modules.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "engine/Drive/Sight.h"
#include "tests/client/Ui/UiScreen.h"

using namespace Vorn;

namespace {

struct AccountDialogTest : UiScreen {
  void SetUp() override {
    UiScreen::SetUp();
    RegisterModules();
    Instantiate<engine::Object>("ui/Dialogs");
    Run(0.1);
  }
  static void Open(DialogContent& body) {
    DialogManager::Instance()->OpenDialog(SimpleDialogSetting("", {{0, "OK"}}), body);
    Run(0.5);
  }
  static bool IsSeen(const char* text) { return !engine::Sight::FindTexts(text).empty(); }
  static engine::Vec2 PlaceOf(const char* text) {
    return Middle(engine::Sight::FindTexts(text).at(0)->Owner());
  }
};

TEST_F(AccountDialogTest, TheDeletionPasswordIsSeenOnlyWhileTheButtonIsHeld) {
  auto& notice = AccountDeleteApplyingDialog::Create();
  // The last value holds tags so that the test can see them shown as typed, not read as markup.
  notice.SetDatum("geheim123", "1048576203", "<b>夜</b>");
  Open(notice);
  EXPECT_TRUE(IsSeen("<b>夜</b>"));
  Tap(PlaceOf("コピー"));
  EXPECT_EQ(engine::Device::Clipboard(), "geheim123");
  EXPECT_FALSE(IsSeen("geheim123"));

  // Only the press is sent. The caption is looked up first, and the release follows further down,
  // so the password is checked while the finger is still held.
  Finger(Kind::TouchDown, PlaceOf("押して表示"));
  Run(0.1);
  EXPECT_TRUE(IsSeen("geheim123"));
  // Also when the finger is lifted elsewhere.
  Finger(Kind::TouchMove, {10, 10});
  Finger(Kind::TouchUp, {10, 10});
  Run(0.1);
  EXPECT_FALSE(IsSeen("geheim123"));
}

TEST_F(AccountDialogTest, EachAnswerOfTheHelpOpensAndClosesByItself) {
  auto& help = Instantiate<HelpListDialog>("account/Help");
  help.SetUp(std::vector<HelpObzekt::Obzekt>{{.title = "いつ？", .mainText = "今夜。"},
                                             {.title = "どこ？", .mainText = "屋上。"}});
  Open(help);
  // The same question is tapped twice: the first tap opens its answer, the second closes it. The
  // other answer must stay shut both times.
  for (bool isOpen : {true, false}) {
    Tap(PlaceOf("どこ？"));
    Run(0.3);
    EXPECT_EQ(IsSeen("屋上。"), isOpen);
    EXPECT_FALSE(IsSeen("今夜。"));
  }
}

}
