/*
 * Answers the login bonus request with LoginBonuses::Open and the check-in request with Checkins,
 * and listens to check-ins so that ComeHome then marks the opened sheets as seen.
 */
#include "server/LoginBonus/Checkins.h"
#include "server/LoginBonus/LoginBonuses.h"
#include "server/Transport/Services.h"

namespace server {

using namespace VORN;

void RegisterLoginBonus(World& world) {
  auto& services = world.Get<Services>();
  auto& bonuses = world.Get<LoginBonuses>();
  auto& checkins = world.Get<Checkins>();
  services.On(ILoginBonusService::GetLoginBonusAsync,
              [&](const Caller& caller) { return bonuses.Open(caller.userId); });
  services.On(ICheckinService::CheckinAsync,
              [&](const Caller& caller) { return checkins.CheckIn(caller.userId); });
  checkins.Listen([&](int64_t userId, auto&) { bonuses.ComeHome(userId); });
}

}
