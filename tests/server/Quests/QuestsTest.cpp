#include <gmock/gmock.h>

#include "base/Clock.h"
#include "core/Shared/Services/QuestService.h"
#include "server/Circles/Circles.h"
#include "tests/server/Subjects.h"

namespace server {
void RegisterQuests(World& world);
}

using namespace VORN;
using testing::ElementsAre;

namespace {

constexpr int64_t User = 1, First = 1, Second = 2, Ended = 3;
constexpr auto Try = IQuestService::TryQuestAsync;
constexpr auto Victory = IQuestService::VictoryQuestAsync;
constexpr auto Skip = IQuestService::SkipQuestAsync;

// Two quests in a row, of which only the second can be skipped, and one in a group that has ended.
struct Quests : testing::Test, Subjects {
  int64_t circle = 0;

  Quests() {
    using M = Vorn::MasterDataCollection;
    auto now = base::Clock::UtcNow(), later = now + base::TimeSpan::FromDays(1);
    Fill(M::questGroupMaster,
         {{.id = 1, .endAt = later}, {.id = 2, .endAt = now - base::TimeSpan::FromDays(1)}});
    Fill(M::questMaster, {{.id = First, .questGroupId = 1, .staminaCost = 1, .gainGold = 100, .endAt = later},
                          {.id = Second,
                           .questGroupId = 1,
                           .previousQuestId = First,
                           .skippable = true,
                           .staminaCost = 2,
                           .gainExp = 7,
                           .gainGold = 30,
                           .endAt = later},
                          {.id = Ended, .questGroupId = 2, .endAt = later}});
    server::RegisterQuests(world);
    AddPlayer(User, "");
    AddPlayer(2, "");
    circle = world.Get<server::Circles>().Found("夜警", CircleType::Normal, User);
  }

  std::vector<int64_t> Open() {
    std::vector<int64_t> ids;
    for (auto& quest : Call(User, IQuestService::GetUserQuestAsync)) ids.push_back(quest->QuestId);
    return ids;
  }
  Ref<QuestResultInfo> Clear(int64_t id) {
    Call(User, Try, id);
    return Call(User, Victory, id, true, false, false);
  }
  int32_t Stamina() {
    return world.Get<server::Circles>().GetAsMember(circle, User).FindMember(User)->Stamina();
  }
};

TEST_F(Quests, EachTryAllowsOneVictoryWhichOpensTheNextQuest) {
  EXPECT_THAT(Open(), ElementsAre(First));
  for (int64_t closed : {Second, Ended, int64_t(99)}) EXPECT_TRUE(IsRefused(User, Try, closed)) << closed;
  EXPECT_TRUE(IsRefused(2, Try, First)) << "no circle, no stamina";
  EXPECT_TRUE(IsRefused(User, Victory, First, true, true, true));
  int32_t stamina = Stamina();
  auto result = Clear(First);
  EXPECT_EQ(result->UserPropertyInfo->Gold, 100);
  EXPECT_EQ(result->UserQuests[0]->QuestStatus, QuestStatus::Cleard);
  EXPECT_EQ(Stamina(), stamina - 1);
  EXPECT_THAT(Open(), ElementsAre(First, Second));
  EXPECT_TRUE(IsRefused(User, Victory, First, true, true, true));
  EXPECT_EQ(Call(User, Try, First)->QuestStatus, QuestStatus::Cleard);
  EXPECT_EQ(Call(User, Victory, First, false, true, true)->UserQuests[0]->QuestStatus, QuestStatus::Complete);
}

TEST_F(Quests, ASkipPaysAndCostsAsSoManyClears) {
  Clear(First);
  EXPECT_TRUE(IsRefused(User, Skip, First, 1)) << "not skippable";
  EXPECT_TRUE(IsRefused(User, Skip, Second, 1)) << "never cleared";
  Clear(Second);
  int32_t stamina = Stamina();
  for (int32_t count : {0, -1, 50, INT32_MAX}) EXPECT_TRUE(IsRefused(User, Skip, Second, count)) << count;
  auto counters = Call(User, Skip, Second, 3);
  EXPECT_EQ(counters->Gold, 100 + 4 * 30);
  EXPECT_EQ(counters->Exp, 4 * 7);
  EXPECT_EQ(Stamina(), stamina - 6);
}

}
