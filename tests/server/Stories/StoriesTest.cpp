/*
 * Checks when a story may be read, what opens it and what it costs, through calls to a running
 * server. The fixture fills groups and stories with one kind of condition each, registers the
 * story service before listening, and logs in one player, whose possessions come from
 * `WorldServer`. Tests then change the player's rank or belongings directly on the server and
 * compare the list of released stories that the client receives.
 */
#include <gmock/gmock.h>

#include "core/Shared/Services/ScenarioService.h"
#include "server/Players/Deeds.h"
#include "server/Players/Experience.h"
#include "tests/server/SmallWorld.h"

namespace server {
// Declared by hand, so it has to match the definition in the server.
void RegisterStories(World& world);
}

using namespace Vorn;
using namespace VORN;

namespace {

constexpr int64_t Tape = SmallWorld::Tape;
// The values run from 1 to 8 and appear as digits in the expected lists, where "1 5 " means `Free`
// and `OfFighter`. A new name belongs at the end.
enum : int64_t { Free = 1, AtRank2, Paid, TooDear, OfFighter, OfStranger, PaidOfStranger, OfHat };

// The player has three tapes.
struct Stories : testing::Test {
  // Declared before `connection`, so that the connection is destroyed first, while its server
  // still exists.
  WorldServer local;
  std::shared_ptr<Connection> connection;
  int64_t user = 0, deeds = 0;

  Stories() {
    // Group 1 is open to everybody. Group 2 asks for character 1, whose card each new player gets,
    // and group 3 for character 99, whom nobody has.
    Fill(MasterDataCollection::scenarioGroupMaster,
         {{.id = 1},
          {.id = 2, .conditionsType = "GetCharacter", .conditionsValue = 1},
          {.id = 3, .conditionsType = "GetCharacter", .conditionsValue = 99}});
    auto story = [](int64_t id, int64_t group, const char* type = "", int64_t value = 0, int64_t amount = 0) {
      return ScenarioObzekt::Obzekt{.id = id,
                                    .title = id == AtRank2 ? "二話" : "",
                                    .groupId = group,
                                    .conditionsType = type,
                                    .conditionsValue = value,
                                    .conditionsOptionValue = amount};
    };
    Fill(MasterDataCollection::scenarioMaster,
         {story(Free, 1), story(AtRank2, 1, "Level", 2), story(Paid, 1, "RequireItem", Tape, 1),
          story(TooDear, 1, "RequireItem", Tape, 4), story(OfFighter, 2), story(OfStranger, 3),
          story(PaidOfStranger, 3, "RequireItem", Tape, 1), story(OfHat, 1, "GetSkin", SmallWorld::Hat)});
    server::RegisterStories(local.world);
    // Counts what the server reports for any player and any kind of deed.
    local.world.Get<server::Deeds>().Listen([this](int64_t, auto, int64_t count) { deeds += count; });
    local.Listen();
    connection = local.Login("みさき");
    user = *local.players.FindByName("みさき");
  }

  // Ids, with a star for those that were read.
  static std::string Released(Connection& who) {
    std::string text;
    auto result = who.Call(IScenarioService::GetReleasedScenarioListAsync).Result();
    for (auto& info : result.Response) text += std::to_string(info->ScenarioId) + (info->Isread ? "* " : " ");
    return text;
  }
  bool Release(int64_t id, Ref<ResourceInfo> offer) {
    return connection->Call(IScenarioService::ReleaseScenarioAsync, id, offer).Result().IsSuccess();
  }
  bool Read(int64_t id) { return connection->Call(IScenarioService::ReadScenario, id).Result().IsSuccess(); }
};

TEST_F(Stories, AreReleasedByTheirConditionsAndReadOnce) {
  EXPECT_EQ(Released(*connection), "1 5 ");
  // `PaidOfStranger` and `TooDear` are left to the test about payment.
  for (int64_t locked : {AtRank2, Paid, OfStranger, OfHat}) EXPECT_FALSE(Read(locked)) << locked;
  EXPECT_FALSE(Read(99));
  // Reading again succeeds, but the deed is counted only the first time.
  EXPECT_TRUE(Read(Free) && Read(Free));
  EXPECT_EQ(deeds, 1);
  local.players.Change(user, [](auto& player) { player.Info->UserPropertyInfo->Rank = 2; });
  local.possessions.Give(user, {{RewardContentType::Skin, SmallWorld::Hat, 1}});
  // Rank 2 opens story 2 and the hat opens story 8. The paid stories stay out, since owning tapes
  // isn't enough: they have to be released.
  EXPECT_EQ(Released(*connection), "1* 2 5 8 ");
  // Another player still sees the first list: marks, rank and belongings count for each player
  // alone.
  EXPECT_EQ(Released(*local.Login("蓮")), "1 5 ");
}

TEST_F(Stories, AreNamedWithTheRankThatOpensThem) {
  Fill(MasterDataCollection::userExpTableMaster,
       {{.id = 1, .rank = 1}, {.id = 2, .rank = 2, .expMin = 10}, {.id = 3, .rank = 3, .expMin = 20}});
  UserPropertyInfo counters{.Rank = 1};
  // 9 points stay below the 10 of rank 2. One more reaches it, and the text names the story that
  // needs this rank. Ten more reach rank 3 at 20, which opens no story, so the text is empty.
  EXPECT_EQ(server::AddExp(counters, 9), "");
  EXPECT_EQ(server::AddExp(counters, 1), "物語「二話」が読めます");
  EXPECT_EQ(server::AddExp(counters, 10), "");
  EXPECT_EQ(counters.Rank, 3);
}

TEST_F(Stories, ArePaidForExactlyAndOnce) {
  // Each refusal has its own cause: no offer, an amount of 0, an item that is owned but not asked
  // for, a price of 4 with only 3 tapes, a story that isn't for sale, and the right price in a
  // group that is closed to the player.
  EXPECT_FALSE(Release(Paid, nullptr));
  EXPECT_FALSE(Release(Paid, ResourceInfo{Tape, 0}));
  EXPECT_FALSE(Release(Paid, ResourceInfo{SmallWorld::Icon, 1}));
  EXPECT_FALSE(Release(TooDear, ResourceInfo{Tape, 4}));
  EXPECT_FALSE(Release(AtRank2, ResourceInfo{2, 0}));
  EXPECT_FALSE(Release(PaidOfStranger, ResourceInfo{Tape, 1}));
  EXPECT_TRUE(Release(Paid, ResourceInfo{Tape, 1}));
  EXPECT_FALSE(Release(Paid, ResourceInfo{Tape, 1}));
  // Three tapes less the one that paid. Neither the refused offers nor the second attempt took
  // anything.
  EXPECT_EQ(local.possessions.Get(user).QuantityOf(Tape), 2);
  EXPECT_EQ(Released(*connection), "1 3 5 ");
}

}
