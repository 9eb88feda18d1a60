#include "client/Scenes/Title/LoginChain.h"

#include "client/Api/Start/TestStarter.h"
#include "client/Net/ReconnectHubManager.h"
#include "client/Scenes/Title/NameInputDialogContent.h"
#include "client/Scenes/Title/Preferences.h"
#include "core/Shared/Services/TutorialService.h"
#include "core/State/SaveDataUtility.h"
#include "tests/client/Scenes/Title/LoginScreen.h"

using namespace Vorn;
using namespace VORN;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;

namespace {

struct LoginChainTest : LoginScreen {
  engine::Started<bool> login;

  void SetUp() override {
    LoginScreen::SetUp();
    CreateAccount();
    WebApi::Create(Destination::Entry());
    DownloadResourceManager::SetResourceVersion(content->Address());
    chain = engine::Object::Create("Title").Add<LoginChain>();
    chain->Owner().KeepOverScenes();
  }
  void Tap() { login = chain->Start(chain->Login(content->Address())); }
  // Whether the login has gone through.
  bool End() {
    RunUntil([&] { return !login.IsRunning(); });
    bool isLeaving = SceneManager::IsPlayLoad();
    RunUntil([] { return !SceneManager::IsCovered(); });
    return isLeaving;
  }

  engine::Handle<LoginChain> chain;
};

TEST_F(LoginChainTest, FillsTheCachesAndLeadsHome) {
  Tap();
  ASSERT_TRUE(End());
  EXPECT_EQ(engine::Scenes::Current(), "Home");
  EXPECT_EQ(UserData::Instance().UserCards().size(), 1u);
  EXPECT_THAT(SaveDataUtility::GetVoiceIdList(), ElementsAre(1002));
  EXPECT_EQ(chatJoins, 1);
}

TEST_F(LoginChainTest, ANewPlayerIsAskedUntilThereIsAnAccount) {
  Account::Remove();
  auto body = [] { return engine::Loop::FindFirst<NameInputDialogContent>(); };
  Tap();
  RunUntil([&] { return body(); });
  // Somebody else has it.
  body()->nameInputField->SetText("みさき");
  Press(1);
  RunUntil([&] { return body() && !body()->refusalText->GetText().empty(); });
  EXPECT_EQ(body()->refusalText->GetText(), "その名前はすでに使われています。");
  EXPECT_EQ(body()->Name(), "みさき");

  // Another window of the game makes an account meanwhile.
  CreateAccount();
  auto code = Account::Code();
  Account::Instance() = {};
  body()->nameInputField->SetText("蓮");
  Press(1);
  EXPECT_TRUE(End());
  EXPECT_EQ(Account::Code(), code);
  EXPECT_FALSE(local.players.FindByName("蓮"));
}

TEST_F(LoginChainTest, OldKeysWithoutAnAccountReplaceNone) {
  auto account = Account::Code();
  for (auto [guid, code] : {std::pair{"", "5"}, {"0f-guid", "0"}}) {
    Preferences::Set("guid", guid);
    Preferences::Set("code", code);
    Tap();
    EXPECT_TRUE(End());
    EXPECT_EQ(Account::Code(), account) << code;
    EXPECT_TRUE(Preferences::Get("code").IsNull());
  }
}

TEST_F(LoginChainTest, ASessionIsNotAskedForTwice) {
  local.failures.Order("IHeaderService/GetHeaderInfoAsync", {2, ""}, 1);
  Tap();
  EXPECT_THAT(Read(), StartsWith("通信に失敗しました"));
  EXPECT_FALSE(End());
  EXPECT_EQ(chain->Now(), LoginChain::State::None);
  local.failures.Order("IAuthenticationService/CreateAccessTokenAsync", {2, ""}, 1);
  Tap();
  EXPECT_TRUE(End());
}

TEST_F(LoginChainTest, DataThatCannotBeHadEndsItWithADialog) {
  Allow("fetching the resource list");
  Allow("filling the game tables");
  DownloadResourceManager::SetResourceVersion("");
  Tap();
  EXPECT_THAT(Read(), StartsWith("情報: リソースリストの取得に失敗しました。"));
  EXPECT_FALSE(End());

  DownloadResourceManager::SetResourceVersion(content->Address());
  PublishArchive({1, 2, 3});
  Tap();
  EXPECT_THAT(Read(), StartsWith("失敗しました: データの取得に失敗しました。"));
  EXPECT_LT(chain->Now(), LoginChain::State::SetupPurchase) << "the store would read the tables";
  EXPECT_FALSE(End());

  PublishArchive(SoundArchive());
  Tap();
  EXPECT_TRUE(End());
}

TEST_F(LoginChainTest, NeedsTheChatsHubButNotItsJoin) {
  Allow("connecting a hub");
  local.failures.Order("IChatHub/Connect", {14, ""}, 1);
  Tap();
  EXPECT_THAT(Read(), StartsWith("通信に失敗しました"));
  EXPECT_FALSE(End());
  EXPECT_FALSE(ReconnectHubManager::Instance().IsChatHubMonitored());

  local.failures.Order("IChatHub/JoinChatAsync", {2, ""}, 1);
  Tap();
  EXPECT_THAT(Read(), StartsWith("通信に失敗しました"));
  EXPECT_TRUE(End());
  EXPECT_EQ(chatJoins, 0);

  // As a return to the title leaves it: the owner is there, its hub is not.
  Finish(WebApi::ShutdownChannel());
  WebApi::Create(Destination::Entry());
  ReconnectHubManager::Instance().Reset();
  Tap();
  EXPECT_TRUE(End());
  EXPECT_EQ(chatJoins, 1);
}

TEST_F(LoginChainTest, OnlyTheLastLessonFinishesTheTutorial) {
  std::atomic<int> finished = 0;
  local.services.On(ITutorialService::FinishTutorialAsync, [&](auto& caller) {
    ++finished;
    return local.players.Change(caller.userId,
                                [](auto& player) { player.Info->UserKind = UserKind::Player; });
  });
  for (int32_t progress : {79, 81, 80}) {
    local.players.Change(*local.players.FindByName("みさき"), [&](auto& player) {
      player.Info->UserKind = UserKind::Tutee;
      player.Info->UserPropertyInfo->TutorialProgress = progress;
    });
    Tap();
    EXPECT_TRUE(End());
    EXPECT_EQ(finished, progress == 80) << progress;
    EXPECT_EQ(Account::headerInfo->UserInfo->UserKind == UserKind::Player, progress == 80) << progress;
  }
}

struct TestStarterTest : LoginScreen {
  bool isCalledBack = false;
  void Begin() {
    TestStarter::はじめるよー([this] { isCalledBack = true; });
  }
};

TEST_F(TestStarterTest, NeedsAnAccount) {
  Begin();
  Run(1);
  EXPECT_FALSE(isCalledBack);
  EXPECT_EQ(WebApi::Current()->State(), ChannelState::Idle) << "nothing is sent";
}

TEST_F(TestStarterTest, LogsInWithoutTheTitleAndGoesOnAfterAFailedCall) {
  CreateAccount();
  TutorialBattleHubHandler::Instance = nullptr;
  local.failures.Order("ICardService/GetDeckList", {2, ""}, 1);
  Begin();
  RunUntil([&] { return isCalledBack; });
  EXPECT_EQ(Read(), "情報: 通信に失敗しました");
  EXPECT_EQ(UserData::Instance().UserCards().size(), 1u);
  EXPECT_TRUE(MasterDataCollection::FindCharacter(1002));
  EXPECT_EQ(chatJoins, 1);
  EXPECT_TRUE(TutorialBattleHubHandler::Instance) << "a beginner's raid needs it";
}

TEST_F(TestStarterTest, EndsWithoutTheTables) {
  Allow("filling the game tables");
  CreateAccount();
  PublishArchive({1, 2, 3});
  Begin();
  EXPECT_THAT(Read(), HasSubstr("データの取得に失敗しました。"));
  Run(1);
  EXPECT_FALSE(isCalledBack);
}

TEST_F(TestStarterTest, SpeaksInTheClearOnlyToThisMachine) {
  for (auto* host : {"localhost", "127.0.0.1", "127.8.0.3", "[::1]"}) {
    EXPECT_FALSE(DeveloperSettings{.ApiHost = host}.ApiServer().Credentials.IsTls) << host;
  }
  for (auto* host : {"dev.vorn.example", "10.0.0.1", "127.0.0.1.vorn.example", "localhost.vorn.example"}) {
    EXPECT_TRUE(DeveloperSettings{.ApiHost = host}.ApiServer().Credentials.IsTls) << host;
  }
}

}
