/*
 * Connects the overlay to code that reaches it through hooks, named destinations and component
 * names. RegisterCommonOverlay registers the component types, then fills the hooks, then registers
 * the ways in. The hooks do nothing while there is no controller. The destinations use the
 * controller directly, so they need Initialize to have run before one of them is opened.
 */
#include "client/Api/Circles/Delivery.h"
#include "client/Common/Navigation/Destinations.h"
#include "client/Common/Overlay/CommunicationFooter.h"
#include "client/Common/Overlay/CommunicationSceneController.h"
#include "client/Frame/FrameHooks.h"
#include "client/Net/NetHooks.h"
#include "core/State/Account.h"

namespace Vorn {

namespace {

using Controller = CommunicationSceneController;

// Scenes that are shown alone, by a tool or a test, have no overlay.
template <class... Args> auto IfCreated(void (Controller::*operation)(Args...)) {
  // The controller is looked up when the hook runs, not when it is filled, so the hooks can be set
  // before Initialize has created the overlay.
  return [operation](Args... args) {
    if (auto overlay = Controller::Instance()) (*overlay.*operation)(args...);
  };
}

void FillHooks() {
  auto& hooks = FrameHooks::Get().Communication;
  hooks.Initialize = Controller::Initialize;
  hooks.SetCameras = [] {
    // Null makes the controller look for the new scene's own tagged cameras.
    IfCreated (&Controller::SetCircleUiCamera)(nullptr);
    IfCreated (&Controller::SetCircleBackgroundCamera)(nullptr);
  };
  hooks.SetActiveOpenSceneButton = IfCreated(&Controller::SetActiveOpenSceneButton);
  hooks.SetMainSound = IfCreated(&Controller::SetMainSoundId);
  hooks.IsOpen = [] { return Controller::Instance() && Controller::Instance()->IsOpenCheck(); };
  hooks.Close = [] { IfCreated (&Controller::IsOpenCheckCircleCanvases)(false); };
  hooks.ActiveCanvas = IfCreated(&Controller::ActiveCanvas);
  hooks.InactiveCanvas = IfCreated(&Controller::InactiveCanvas);
  hooks.DefaultPrefabSetting = IfCreated(&Controller::DefaultPrefabSetting);
  NetHooks::Get().ShowCircleChat = [] {
    // A beginner may have no circle, and fights again from home.
    if (Account::IsTutee()) return IfCreated(&Controller::DefaultPrefabSetting)();
    IfCreated (&Controller::ChangePrefab)({"CircleChat", 3}, nullptr);
  };
}

void FadeInto(const char* screen, int32_t depth, Controller::Action action = nullptr) {
  auto& overlay = *Controller::Instance();
  // An overlay that is already open stays as it is, and only the other screen is asked for.
  overlay.IsOpenCheckCircleCanvases(true);
  overlay.ChangePrefab({screen, depth, OverlayTransition::Fade}, std::move(action));
}

// The ways in from the home screen and the access menu.
void RegisterOpeners() {
  // This one toggles, so it also closes an open overlay; the ways in below only ever open it.
  Destinations::Register("Communication", [](auto&) { Controller::Instance()->OnClickButton(); });
  Destinations::Register("CircleChatList", [](auto&) { FadeInto("CircleChatList", 1); });
  Destinations::Register("DMList", [](auto&) { FadeInto("DMList", 2); });
  Destinations::Register("FriendList", [](auto&) { FadeInto("FriendList", 2); });
  Destinations::Register("CircleChat", [](const base::Any& circle) {
    // The argument must hold a CircleRef. The circle is selected before the screen is asked for,
    // so the choice already stands while the chat loads.
    Delivery::Circle::Select(*circle.As<CircleRef>());
    // Once the chat stands, ChangeCanvas makes the canvases follow the open state.
    FadeInto("CircleChat", 3, IfCreated(&Controller::ChangeCanvas));
  });
}

}

void RegisterCommonOverlay() {
  using engine::RegisterComponent;
  RegisterComponent<CirclePrefabManager>("CirclePrefabManager");
  RegisterComponent<CommunicationFooter>("CommunicationFooter");
  RegisterComponent<CommunicationHome>("CommunicationHome");
  RegisterComponent<CommunicationSceneBackgroundController>("CommunicationSceneBackgroundController");
  RegisterComponent<Controller>("CommunicationSceneController");
  FillHooks();
  RegisterOpeners();
}

}
