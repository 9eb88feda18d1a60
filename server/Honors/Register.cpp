// The honors that are earned by deeds. Their conditions are told in the table Honor.

#include "base/Clock.h"
#include "core/Master/NamedRows.h"
#include "server/Players/Deeds.h"
#include "server/Players/JapaneseTime.h"
#include "server/Possessions/Possessions.h"
#include "server/World.h"

namespace server {

namespace {

constexpr int64_t BossesToHunt = 10;
constexpr int NightEndsAt = 5;

}

void RegisterHonors(World& world) {
  auto& possessions = world.Get<Possessions>();
  Shelf<int64_t, int64_t> bosses(world.Get<Database>(), "bosses defeated");
  world.Get<Deeds>().Listen([&possessions, bosses](int64_t userId, Deed deed, int64_t count) mutable {
    if (deed == Deed::EvolveCard) possessions.Honor(userId, Vorn::NamedRows::FirstStepHonor);
    if (deed == Deed::FightBattle && InJapan(base::Clock::UtcNow()).Clock().Hour() < NightEndsAt)
      possessions.Honor(userId, Vorn::NamedRows::NightOwlHonor);
    if (deed != Deed::DefeatBoss) return;
    int64_t total = bosses.Find(userId).value_or(0) + count;
    bosses.Put(userId, total);
    if (total >= BossesToHunt) possessions.Honor(userId, Vorn::NamedRows::BossHunterHonor);
  });
}

}
