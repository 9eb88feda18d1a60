/*
 * Drives the profile screen, above all the path of an edited introduction: from the field to the
 * service and back into the account's record. Some replies are held until the test sets an event,
 * so that it can look at the screen while a request is still under way. The account's own user
 * record is the shared state: the tests prepare it, and the view has to follow it.
 */
#include <gmock/gmock.h>

#include "client/Common/Honors/HonorView.h"
#include "client/Scenes/Profile/UserProfileContent.h"
#include "client/Ui/Instantiate.h"
#include "core/Shared/Services/UserService.h"
#include "tests/client/Screen.h"

namespace Vorn {

namespace {

using VORN::IUserService;

struct ProfileScreen : Screen {
  void SetUp() override {
    Screen::SetUp();
    Allow("The screen stands still for");
    Own().ProfileIconFrameId = 111001;
    Own().ProfileCardInfo = UserData::Instance().UserCards().begin()->second;
  }

  static VORN::UserInfo& Own() { return *Account::headerInfo->UserInfo; }
  // Searches again on each call, because loading the scene anew replaces the view. A reference
  // kept across a Load would be stale.
  static UserProfileContent& View() { return *engine::Loop::FindFirst<UserProfileContent>(); }
  static engine::Object& Sheet() { return engine::Object::Create("Sheet").Add<engine::Canvas>().Owner(); }
};

TEST_F(ProfileScreen, TheButtonOpensAProfileThatHoldsTheLongestTexts) {
  local.services.On(VORN::IFriendService::GetFriendListAsync, [](auto&) { return FriendInfos::Empty(); });
  local.services.On(VORN::IFriendService::GetFriendRequestListAsync,
                    [](auto&) { return FriendInfos::Empty(); });
  local.services.On(VORN::IDirectMessageSettingService::GetDirectMessageRelationAsync,
                    [](auto&) { return DirectMessageRelations::Empty(); });
  // Rich text would swallow the tag. It has to appear as it was typed.
  Own().Name = "<b>あいうえおかきくけ";
  Own().UserPropertyInfo->TotalStrength = 99'999'999;
  for (int i = 0; i < 40; ++i) Own().Introduction += "夜を守る\n";
  Login();
  Instantiate<engine::Object>("profile/ToProfile", &Sheet());
  Settle();
  TapCaption("プロフィール");
  // The rank comes with the data and the model loads by itself, so both are waited for before the
  // picture is taken.
  RunUntil([] { return Says("Rank47") && View().modelRoot->Child(0); });
  Settle();
  EXPECT_TRUE(Says("<b>あいうえおかきくけ"));
  EXPECT_TRUE(View().vipLogoImage->IsActive());
  Shoot("longest");

  // A copy, so the account's own record keeps its id and its running membership. The copy's
  // membership ended a second ago, which must hide the logo.
  auto other = Own();
  other.Id = "8", other.VipLimit = base::Clock::OffsetNow() + base::TimeSpan::FromSeconds(-1);
  View().SetDatum(other, {}, {});
  Settle();
  EXPECT_FALSE(View().vipLogoImage->IsActive());
  Shoot("longest-other");
}

TEST_F(ProfileScreen, TheIntroductionIsSentOnlyWhenItDiffersFromTheServers) {
  std::vector<std::string> sent;
  local.services.On(IUserService::UpdateProfileIntroductionAsync,
                    [&sent, own = Own()](auto&, const base::Text& text) -> VORN::Ref<VORN::UserInfo> {
                      auto user = own;
                      sent.push_back(user.Introduction = text);
                      return user;
                    });
  Own().Introduction = "前の 文";
  Load("UserProfile");
  auto& input = *View().introductionEdit;
  // Entering and leaving the field without typing must send nothing, even if the field holds its
  // spaces in another form than the record.
  input.Focus();
  input.Leave();
  Run(0.3);
  input.Focus();
  // Typed with a plain space but sent with a no-break one. Leaving the field again straight away
  // must not send the same text twice, so one entry is expected in the list.
  input.SetText("新しい 文");
  input.Leave();
  input.Focus();
  input.Leave();
  // Opened again, the profile starts from the reply.
  RunUntil([] { return Own().Introduction.Str() == "新しい\u00A0文"; });
  Run(0.3);
  EXPECT_THAT(sent, testing::ElementsAre("新しい\u00A0文"));
}

TEST_F(ProfileScreen, AnEditUnderWayIsNotMixedWithOlderRecords) {
  local.services.On(IUserService::UpdateProfileIntroductionAsync,
                    [&, own = Own()](auto&, const base::Text& text) -> VORN::Ref<VORN::UserInfo> {
                      // Keeps the reply back until the test has put a newer header into the
                      // account.
                      released.Wait();
                      auto user = own;
                      user.Introduction = text;
                      return user;
                    });
  Load("UserProfile");
  View().introductionEdit->Focus();
  View().introductionEdit->SetText("新しい文");
  View().introductionEdit->Leave();
  // A header that the server has written before the introduction came, and after another edit.
  auto own = Own();
  own.Gender = VORN::UserGender::Woman;
  // The new header brings another gender but still the old introduction. The screen must take over
  // the first and keep the text that is being saved.
  Account::headerInfo->UserInfo = own;
  Run(0.1);
  EXPECT_TRUE(Says("女性") && Says("新しい文"));
  // The late reply is now the older record, made before the gender changed. Only its introduction
  // may be taken over.
  released.Set();
  RunUntil([] { return Own().Introduction.Str() == "新しい文"; });
  Run(0.1);
  EXPECT_TRUE(Says("女性") && Says("新しい文"));
}

TEST_F(ProfileScreen, AnIntroductionThatFailsIsNotShownAsSaved) {
  local.services.On(IUserService::UpdateProfileIntroductionAsync,
                    [&](auto&, const base::Text&) -> VORN::Ref<VORN::UserInfo> {
                      released.Wait();
                      throw server::Refusal(server::Aborted, "混み合っています。");
                    });
  Own().Introduction = "前の文";
  Load("UserProfile");
  View().introductionEdit->Focus();
  View().introductionEdit->SetText("新しい文");
  View().introductionEdit->Leave();
  // Opened again while the request is still held, the profile must show the text that is on its
  // way. After the refusal it has to return to the last text that the server accepted.
  Load("UserProfile");
  EXPECT_TRUE(Says("新しい文"));
  released.Set();
  RunUntil([] { return Says("混み合っています。"); });
  Run(0.1);
  EXPECT_TRUE(Says("前の文"));
}

// Card 4 is dropped because card 5 of the same character stands before it. The list keeps the
// order of the cards given and doesn't sort them by id.
TEST_F(ProfileScreen, TheIconListHoldsEachCharactersFirstCard) {
  auto card = [](int64_t id, int32_t character) {
    return VORN::Ref<VORN::UserCardInfo>(VORN::UserCardInfo{.Id = id, .CharacterId = character});
  };
  std::vector<int64_t> ids;
  for (auto& first : UserProfileContent::GetIconList({card(5, 1002), card(3, 1001), card(4, 1002)}))
    ids.push_back(first->Id);
  EXPECT_THAT(ids, testing::ElementsAre(5, 3));
}

TEST_F(ProfileScreen, AnHonorIsShownWithHowItIsEarned) {
  auto& view = Instantiate<HonorView>("honors/View", &Sheet());
  view.SetHonor(*MasterDataCollection::FindHonor(3));
  Settle();
  EXPECT_TRUE(Says("主の天敵") && Says("ボスを10体倒す"));
  EXPECT_NE(view.honorImage->GetSprite(), nullptr);
  Shoot("honor");
}

}

}
