/*
 * Plays a player in the middle of the tutorial and checks which steps the service accepts, what
 * the lottery hands out and when the player becomes a full one. A test first puts the tutee at a
 * step through StandAt, then speaks to the service as a client would, with Call for an answer and
 * IsRefused for a refusal. Progress lives in the world that the fixture shares with the service,
 * so what one call changes is seen by the next.
 */
#include "server/Tutorial/Tutorial.h"

#include <gtest/gtest.h>

#include "base/Clock.h"
#include "tests/server/Subjects.h"

namespace server {
void RegisterTutorial(World& world);
}

using namespace VORN;
using Service = ITutorialService;

namespace {

struct TutorialSteps : testing::Test, Subjects {
  static constexpr int64_t Tutee = 1, Costume = 51, Weapon = 52, Foreign = 53;

  TutorialSteps() {
    // Besides Jacket, only Costume has both character 1 and category 1. Weapon differs in category
    // and Foreign in character, so the lottery test can name its prize.
    Vorn::Fill(Vorn::MasterDataCollection::skinMaster,
               {{.id = Jacket, .characterId = 1, .skinCategory = 1},
                {.id = Weapon, .characterId = 1, .skinCategory = 6},
                {.id = Costume, .characterId = 1, .skinCategory = 1},
                {.id = Foreign, .characterId = 2, .skinCategory = 1}});
    server::RegisterTutorial(world);
    AddPlayer(Tutee, "CharacterCard 11 1");
  }
  // Sets the step directly, backwards too: the case table goes from 80 down to 1.
  void StandAt(int32_t progress) { world.Get<server::Tutorial>().Begin(Tutee, progress); }
};

TEST_F(TutorialSteps, GoForwardOneAtATimeAndNeverPastAPrize) {
  struct Case {
    int32_t from, to;
    bool isAllowed;
  };
  for (auto [from, to, isAllowed] : {Case{0, 1, true},
                                     {10, 20, true},
                                     {40, 40, true},
                                     {70, 80, true},
                                     {1, 10, false},
                                     {20, 30, false},
                                     {30, 40, false},
                                     {40, 30, false},
                                     {10, 1, false},
                                     {50, 80, false}}) {
    StandAt(from);
    EXPECT_EQ(IsRefused(Tutee, Service::UpdateTutorialProgressAsync, to), !isAllowed) << from << " to " << to;
    // A refused step must leave progress alone: after 20 to 30 it still reads 20.
    EXPECT_EQ(Call(Tutee, Service::GetTutorialProgressAsync), isAllowed ? to : from);
  }
}

TEST_F(TutorialSteps, TheLotteryGivesOneNewCostumeOnce) {
  StandAt(20);
  EXPECT_TRUE(IsRefused(Tutee, Service::LotterySkinAsync, 40));
  StandAt(30);
  // The second draw finds progress at 40 already. It must show the same costume, and the list must
  // stay at two skins.
  for (int time = 0; time < 2; ++time) {
    auto reply = Call(Tutee, Service::LotterySkinAsync, 40);
    ASSERT_EQ(reply->Rewards.size(), 1u);
    EXPECT_EQ(reply->Rewards[0]->ContentId, Costume);
    EXPECT_EQ(reply->ItemBoxInfo->UserSkinInfoList.size(), 2u);
  }
  EXPECT_EQ(Call(Tutee, Service::GetTutorialProgressAsync), 40);
  EXPECT_EQ(Call(Tutee, Service::ShowTutorialSkinAsync).at(0)->ContentId, Costume);
}

TEST_F(TutorialSteps, FinishingMakesAPlayerForGood) {
  StandAt(70);
  EXPECT_TRUE(IsRefused(Tutee, Service::FinishTutorialAsync));
  StandAt(80);
  for (int time = 0; time < 2; ++time)
    EXPECT_EQ(Call(Tutee, Service::FinishTutorialAsync)->UserKind, UserKind::Player);
  EXPECT_TRUE(IsRefused(Tutee, Service::LotterySkinAsync, 40));
}

TEST_F(TutorialSteps, KeepPresentsHoweverLongTheyTake) {
  auto& presents = world.Get<server::Presents>();
  auto countAfter = [&](int days) {
    base::Clock::Advance(base::TimeSpan::FromDays(days));
    return presents.CountWaiting(Tutee);
  };
  StandAt(1);
  presents.Send(Tutee, {RewardContentType::Gold, 0, 100}, "");
  EXPECT_EQ(countAfter(40), 1);
  StandAt(80);
  Call(Tutee, Service::FinishTutorialAsync);
  // The 40 days before the finish don't count: 29 days after it the present still waits, and after
  // 31 it is gone.
  EXPECT_EQ(countAfter(29), 1);
  EXPECT_EQ(countAfter(2), 0);
}

}
