// The game's own season as the server counts it: members spend the stamina that comes back, wear the stages
// down and beat the bosses. BalanceTest tells that the battles can be won.

#include <gtest/gtest.h>

#include "base/Clock.h"
#include "core/Master/MasterDataCollection.h"
#include "server/Circles/Circles.h"
#include "server/Raids/Raids.h"
#include "tests/server/Fixture.h"
#include "tools/battle/Content.h"

namespace {

void BeatTheLastBoss(const SeasonObzekt::Obzekt& season) {
  TemporaryFolder folder;
  server::World world;
  world.Add<server::Database>(folder.path / "server.db");
  auto& circles = world.Get<server::Circles>();
  auto& raids = world.Get<server::Raids>();
  base::Clock::SetUtcNow(season.startAt);
  constexpr int64_t members[] = {1, 2, 3};
  for (auto userId : members)
    world.Get<server::Players>().Create(userId, userId, std::to_string(userId), VORN::UserGender::None);
  auto id = circles.Found("夜警", VORN::CircleType::Normal, members[0]);
  for (auto userId : members) circles.Join(id, userId, VORN::MemberHierarchy::Member);

  for (int battles = 0; base::Clock::UtcNow() < season.endAt;) {
    auto stageId = raids.Get(id).StageId;
    auto battle = raids.BattlesOf(id).front();
    auto stamina = Vorn::MasterDataCollection::FindBattle(battle->BattleId)->stamina;
    if (circles.Get(id).FindMember(members[0])->Stamina() < stamina) {
      base::Clock::Advance(base::TimeSpan::FromHours(12));
      continue;
    }
    for (auto userId : members) circles.SpendStamina(id, userId, stamina);
    bool isWin = ++battles % 5 != 0;
    raids.Finish(id, *battle, isWin, 0, {});
    // Only the last stage begins again.
    if (battle->IsBossBattle && isWin && raids.Get(id).StageId == stageId) return;
  }
  FAIL() << "The season " << season.id << " ends in stage " << raids.Get(id).StageId;
}

TEST(Season, ThreeMembersWhoComeTwiceADayBeatItsLastBoss) {
  battle::Content::Load("content");
  // The shortest month of each map.
  for (int64_t id : {202411, 202502}) BeatTheLastBoss(*Vorn::MasterDataCollection::FindSeason(id));
}

}
