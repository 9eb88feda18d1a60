#include "client/Scenes/Circles/CircleScreens.h"

#include "client/Common/Navigation/Destinations.h"
#include "client/Common/Overlay/CommunicationSceneController.h"
#include "client/Common/Platform/AttributionManager.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Tutorial/TutorialStep.h"
#include "core/State/Account.h"

namespace Vorn {

void OpenCircleScreen(const char* name, int32_t depth, base::Any bridgeData) {
  CommunicationSceneController::Instance()->ChangePrefab(
      {name, depth, OverlayTransition::None, std::move(bridgeData)});
}

static engine::Routine<> OpenChat(engine::Handle<CirclePrefabBase> screen, CircleRef circle) {
  Loading busy;
  auto tags = co_await CircleApiCaller::GetCircleHashTag(circle->Id);
  if (!tags) co_return screen ? screen->WebApiFailed() : void();
  circle->CircleHashTags = *tags;
  Delivery::Circle::Select(circle);
  OpenCircleScreen("CircleChat", 3);
}

void OpenCircleChat(engine::Handle<CirclePrefabBase> screen, CircleRef circle) {
  // The overlay may just be closing, which would end the screen's own routines.
  engine::StartRoutine(OpenChat(screen, std::move(circle)));
}

void ReportJoinedCircle() {
  AttributionManager::SendEvent(AttributionEventString::JoinCircle);
  int32_t progress = Account::headerInfo->UserInfo->UserPropertyInfo->TutorialProgress;
  if (progress != int32_t(TutorialStep::FinishSetSkin)) return;
  Destinations::Open("FinishCircleTutorial", int32_t(TutorialStep::FinishJoinCircle));
}

void ShowResult(const base::Text& title, const base::Text& text, std::function<void()> onClose) {
  DialogManager::Instance()->OpenMessage(title, text, [onClose = std::move(onClose)](Dialog&) {
    if (onClose) onClose();
  });
}

}
