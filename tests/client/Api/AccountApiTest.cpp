/*
 * Account creation, transfer, deletion and check-in run here through the client's API against a
 * local server. A test replaces single services or orders failures for named calls, then looks at
 * the result, at what the screen shows and at what the account keeps. An order for a call's name
 * fails the call itself; with "/reply" the server does the work and only its answer is lost.
 * Account, user data and home folder are static, so the fixture sets them up and clears them
 * around each test.
 */
#include <regex>

#include "base/Home.h"
#include "client/Api/Start/MenuApi.h"
#include "client/Api/Start/StartSceneApi.h"
#include "core/Shared/Services/LoginBonusService.h"
#include "core/State/UserData.h"
#include "tests/client/Net/NetScreen.h"

using namespace Vorn;
using namespace VORN;

namespace {

struct AccountApiTest : NetScreen {
  void SetUp() override {
    // The home folder is set before anything else, so that account files land in the test's own
    // folder.
    base::Home::Set(local.folder.path / "home");
    NetScreen::SetUp();
    engine::Scenes::Load("Start");
    RunUntil([] { return bool(DialogManager::Instance()); });
    // Connect reads the listener's port, so listening has to come first.
    local.Listen();
    Connect();
  }
  // The network screen goes first, while the account and the user data that its calls may use are
  // still there.
  void TearDown() override {
    NetScreen::TearDown();
    Account::Instance() = {};
    UserData::Dispose();
    base::Home::Set({});
  }
  void Connect() {
    WebApi::Create(
        {"127.0.0.1", local.listener->Port(), ChannelCredentials::Tls(local.identity.certificate)});
  }
  // Leaves a logged-in session. The order matters: an account must exist before it can
  // authenticate, and the header is fetched last, within the session. Tests that touch
  // Account::headerInfo rely on that fetch.
  void Enter(const char* name) {
    Connect();
    EXPECT_TRUE(Finish(StartSceneApi::CreateAccount(name)).isCreated);
    EXPECT_TRUE(Finish(StartSceneApi::Authenticate()));
    EXPECT_TRUE(bool(Finish(StartSceneApi::GetHeader())));
  }
  // Acts as a restart of the program: what is in memory is dropped, and only what was saved comes
  // back.
  static void StartAnew() {
    Account::Instance() = {};
    Account::Load();
  }
};

TEST_F(AccountApiTest, EachAccountHasAnIdentifierOfItsOwn) {
  Enter("みさき");
  auto first = Account::Guid();
  // The form of a random UUID: the third group starts with the version, 4, and the fourth with 8,
  // 9, a or b.
  std::regex uuid("[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}");
  EXPECT_TRUE(std::regex_match(first.Str(), uuid)) << first;
  Account::Remove();
  Enter("蓮");
  EXPECT_NE(Account::Guid(), first);
}

TEST_F(AccountApiTest, ARefusedNameIsForItsCallerToTell) {
  auto refused = Finish(StartSceneApi::CreateAccount(""));
  // A refusal comes back as text and leaves the screen empty. A failed call does the reverse: its
  // refusal is null and the message is already shown, so a caller that tells only refusals doesn't
  // report twice.
  EXPECT_FALSE(refused.isCreated);
  EXPECT_FALSE(refused.refusal.empty());
  EXPECT_EQ(Seen(), "");
  local.failures.Order("IRegistrationService/CreateAccountAsync", {14, "混雑"}, 1);
  auto failed = Finish(StartSceneApi::CreateAccount("みさき"));
  EXPECT_FALSE(failed.isCreated);
  EXPECT_TRUE(failed.refusal.IsNull());
  EXPECT_THAT(Seen(), testing::HasSubstr("混雑"));
}

// The password works once, and the old device is out: without the same identifier nobody would have the
// account.
TEST_F(AccountApiTest, ATransferWhoseAnswerIsLostCanBeMadeAgain) {
  Enter("みさき");
  auto code = Account::Code();
  EXPECT_TRUE(Finish(MenuApi::SetPassword("geheim123")));
  Enter("蓮");
  auto other = Account::Guid();

  // The server carries out the transfer, but the client can't know it.
  local.failures.Order("IRegistrationService/ExecuteInheritedPassword/reply", {14, ""}, 1);
  EXPECT_FALSE(Finish(StartSceneApi::StartDataTransfer(code, "geheim123")));
  StartAnew();
  // Without an answer the device must keep the account it had, even over a restart.
  EXPECT_EQ(Account::Guid(), other);
  // The player goes on as somebody new meanwhile.
  Account::Remove();
  Enter("紫苑");

  // The same code and password are accepted again, although the server had already used them up
  // and the player has changed accounts since.
  EXPECT_TRUE(Finish(StartSceneApi::StartDataTransfer(code, "geheim123")));
  // The restart shows that the transferred account was also saved, and Authenticate that its
  // identifier is the one the server knows.
  StartAnew();
  EXPECT_EQ(Account::Code(), code);
  Connect();
  EXPECT_TRUE(Finish(StartSceneApi::Authenticate()));
}

// Without the password that it holds nobody could call the account back.
TEST_F(AccountApiTest, ADeletionWhoseAnswerIsLostIsWithdrawn) {
  Enter("みさき");
  // Two lost answers are ordered, one for each of the two deletions below.
  local.failures.Order("IUserService/DeleteUserAsync/reply", {14, ""}, 2);
  EXPECT_FALSE(Finish(MenuApi::SetAccountDeletePassword()));
  EXPECT_TRUE(bool(Finish(StartSceneApi::GetHeader()))) << "the session goes on";
  // Now the program dies before anything else comes through.
  local.failures.Order("IRegistrationService/ExecuteInheritedPassword", {14, ""}, 1);
  // Here the withdrawal fails as well, so the account stays deleted on the server for now. What
  // was saved must be enough for the restarted program to get in again.
  EXPECT_FALSE(Finish(MenuApi::SetAccountDeletePassword()));
  StartAnew();
  Connect();
  EXPECT_TRUE(Finish(StartSceneApi::Authenticate()));

  // What the server has refused needs no withdrawal, which would tell it the secret identifier as a password.
  bool isWithdrawn = false;
  // Replaces the call that a withdrawal would use, to record whether one is made.
  local.services.On(IRegistrationService::ExecuteInheritedPassword, [&](auto&, uint64_t code, auto&&...) {
    isWithdrawn = true;
    return code;
  });
  local.failures.Order("IUserService/DeleteUserAsync", {7, ""}, 1);
  EXPECT_FALSE(Finish(MenuApi::SetAccountDeletePassword()));
  EXPECT_FALSE(isWithdrawn);
}

TEST_F(AccountApiTest, TheDeletionPasswordIsKeptOrItsLossIsTold) {
  Allow("writing the account's file");
  Enter("みさき");
  auto identifier = Account::Guid();
  // A folder where the new file is written.
  auto obstacle = base::Home::Path("localization/One.json.new");
  // A folder can't be opened as a file for writing, so saving fails until it is removed.
  std::filesystem::create_directory(obstacle);
  EXPECT_FALSE(Finish(MenuApi::SetAccountDeletePassword()));
  EXPECT_THAT(Seen(), testing::HasSubstr("保存できませんでした"));
  // The password must outlive the failed save in memory, because the Save further down writes it
  // from there.
  auto password = Account::AccountDeletePassword();
  EXPECT_FALSE(password.empty());

  std::filesystem::remove(obstacle);
  Account::Save();
  StartAnew();
  EXPECT_EQ(Account::AccountDeletePassword(), password);
  EXPECT_EQ(Account::Guid(), identifier);
}

TEST_F(AccountApiTest, ACheckinSaysWhatThePlayerHasNow) {
  local.services.On(ICheckinService::CheckinAsync, [](auto&) {
    auto reward = [](RewardContentType type, RewardItemInfo now) {
      return RewardInfo{.ContentType = type, .ReceiveItem = now};
    };
    using enum RewardContentType;
    // Each reward carries the new state and not the gain. The tactics card has a card and gold
    // filled in that must both be ignored, and the null entry must do no harm.
    return StartSceneApi::Rewards{reward(Gold, {.Gold = 1200}),
                                  reward(Item, {.ItemInfo = UserItemInfo{.Id = 4}}),
                                  reward(Skin, {.SkinInfo = UserSkinInfo{.Id = 5}}),
                                  reward(CharacterCard, {.CardInfo = UserCardInfo{.Id = 6}}),
                                  reward(GachaGem, {.UserGem = GemInfo{.BalancePoint = 30}}),
                                  reward(TacticsCard, {.CardInfo = UserCardInfo{.Id = 7}, .Gold = 1}),
                                  nullptr};
  });
  Enter("みさき");
  Account::headerInfo->UserInfo->UserPropertyInfo->Gold = 50;
  auto rewards = Finish(StartSceneApi::Checkin());
  ASSERT_TRUE(rewards);
  EXPECT_EQ(rewards->size(), 7u);
  // 1200 and not 1250, since the value replaces the 50 set above. It isn't 1 either, which the
  // tactics card's entry would have made it.
  EXPECT_EQ(Account::headerInfo->UserInfo->UserPropertyInfo->Gold, 1200);
  EXPECT_EQ(Account::headerInfo->GemInfo->BalancePoint, 30);
  auto& owned = UserData::Instance();
  EXPECT_TRUE(owned.UserItems().Find(4) && owned.UserSkins().Find(5) && owned.UserCards().Find(6));
  // Card 6 alone is kept; card 7 came with the tactics card.
  EXPECT_EQ(owned.UserCards().size(), 1u);
}

}
