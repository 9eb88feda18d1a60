// The tutorial's calls, and an order for plays:
//
//   tutorial PLAYER PROGRESS    the player is a tutee at that step; from 40 on with the lottery's skin

#include "server/Orders/Orders.h"
#include "server/Players/Newcomers.h"
#include "server/Tutorial/Tutorial.h"
#include "server/Tutorial/TutorialDraw.h"

namespace server {

using Service = VORN::ITutorialService;

void RegisterTutorial(World& world) {
  auto& services = world.Get<Services>();
  auto& tutorial = world.Get<Tutorial>();
  world.Get<Players>().created.push_back([&, &newcomers = world.Get<Newcomers>()](int64_t userId) {
    tutorial.Begin(userId, newcomers.skipTutorial ? Tutorial::Finished : 0);
    if (newcomers.skipTutorial) tutorial.Finish(userId);
  });
  services.On(Service::GetTutorialProgressAsync,
              [&](const Caller& caller) { return tutorial.ProgressOf(caller.userId); });
  services.On(Service::UpdateTutorialProgressAsync, [&](const Caller& caller, int32_t progress) {
    tutorial.Advance(caller.userId, progress);
    return progress;
  });
  // The device also names the step that this completes; here it is known.
  services.On(Service::LotterySkinAsync,
              [&](const Caller& caller, int32_t) { return tutorial.DrawSkin(caller.userId); });
  services.On(Service::ShowTutorialSkinAsync,
              [&](const Caller& caller) { return tutorial.DrawnSkin(caller.userId); });
  services.On(Service::FinishTutorialAsync,
              [&](const Caller& caller) { return tutorial.Finish(caller.userId); });

  RegisterTutorialDraw(world);

  world.Get<Orders>().Add("tutorial", [&](Order& order) {
    auto userId = order.Player();
    auto progress = int32_t(order.Number());
    if (progress >= Tutorial::SkinReceived) {
      tutorial.Begin(userId, Tutorial::BattleFought);
      tutorial.DrawSkin(userId);
    }
    tutorial.Begin(userId, progress);
  });
}

}
