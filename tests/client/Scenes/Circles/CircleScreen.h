#pragma once

#include "client/Common/Overlay/CommunicationSceneController.h"
#include "client/Scenes/Circles/CircleScreens.h"
#include "core/Shared/Services/CircleRaidService.h"
#include "core/Shared/Services/CircleService.h"
#include "tests/client/Screen.h"

namespace Vorn {

// The overlay over an empty scene, open at a screen that needs no server.
struct CircleScreen : Screen {
  using Manager = CirclePrefabManager;
  static CommunicationSceneController& Overlay() { return *CommunicationSceneController::Instance(); }

  void SetUp() override {
    Screen::SetUp();
    // The home scene, which fetches these pictures, is not there.
    Allow("The screen stands still for sprite/");
    local.services.On(VORN::ICircleRaidService::ListContributionsAsync, [](auto&, int64_t) {
      return VORN::Ref<VORN::CurrentContributionList>(
          VORN::CurrentContributionList{{VORN::CurrentContributionInfo{FirstId, 71350}}});
    });
    members = Crew(25).first;
    local.services.On(VORN::ICircleService::ListUserCircleAsync,
                      [this](auto&, int64_t, VORN::CircleRelationStatus) { return members; });
    local.services.On(VORN::ICircleService::GetCircleAsync,
                      [](auto&, int64_t id) { return CircleRef(VORN::CircleInfo{.Id = id}); });
    CommunicationSceneController::Initialize();
    Load("CircleTest");
    Open({"CircleSetting", 1});
    Overlay().OpenCloseCommunicationScene(OverlayTransition::None, [] { Overlay().ChangeCanvas(); });
  }

  // Whom the server names as members of every circle.
  CircleMemberRefs members;

  static void Finish() {
    RunUntil([] {
      return !Manager::IsPlayLoad() && !Overlay().prefabManager->タップ吸うオブジェクト->IsActive();
    });
    engine::Loop::RunFrame();
  }
  static void Open(CirclePrefabInfo request, std::function<void()> action = nullptr) {
    Finish();
    Overlay().ChangePrefab(std::move(request), std::move(action));
    Finish();
  }

  // More than 32 bits hold.
  static constexpr int64_t FirstId = 5'000'000'000;
  // Members with ids from FirstId on; the first has markup in the name.
  static MembersAndCircle Crew(int count) {
    MembersAndCircle crew{{}, Delivery::Circle::SubscribedCircles().front()};
    for (int i = 0; i < count; ++i) {
      crew.first.push_back(
          VORN::CircleMemberInfo{VORN::CircleRelationStatus::Subscribed, VORN::MemberHierarchy::Member,
                                 VORN::UserInfo{.Id = std::to_string(FirstId + i),
                                                .Name = i == 0 ? "<b>太字</b>" : "隊員" + std::to_string(i),
                                                .Introduction = "火曜と金曜の夜にいます",
                                                .ProfileIconId = 1101000102}});
    }
    return crew;
  }
};

}
