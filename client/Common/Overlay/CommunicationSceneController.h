#pragma once

// The communication overlay: circles, chats, friends, profiles and raids are no scenes, but screens of one
// layer that lies over whatever scene stands and outlives it. This controller opens and closes the layer, and
// owns its canvases, the toggle button, the back button and the choice of music.
//
//   auto& overlay = *CommunicationSceneController::Instance();
//   overlay.ChangePrefab({"CircleProfile", 4, OverlayTransition::None, circle});
//
// While the overlay is closed, the toggle button lies where the scene has an object with the tag "NetButton",
// else below the header's right end. When that object is a button itself, the scene needs no second one.

#include <deque>

#include "client/Common/Overlay/CirclePrefabManager.h"
#include "client/Common/Overlay/CommunicationSceneBackgroundController.h"
#include "client/Sound/SoundId.h"

namespace engine {
class Camera;
}

namespace Vorn {

// What the toggle button is shown over: a scene, or the overlay.
ENUM(ChangeWorldButtonType, Main, Communication)

class CommunicationSceneController : public engine::Component {
public:
  using Action = std::function<void()>;

  // Creates the overlay, closed and hidden. Only the first call does anything.
  static void Initialize();
  static engine::Handle<CommunicationSceneController> Instance() { return instance_; }

  // Opens a screen, unless another is being loaded. `action` runs when the screen stands.
  void ChangePrefab(CirclePrefabInfo request, Action action = nullptr);
  // The back button runs the oldest queued action, then that of the screen's request, and leaves the screen
  // only when there is none. Asking for another screen forgets the queue, so an action never outlives the
  // screen that has queued it.
  void BackScene();
  void EnququeBackSceneAction(Action action);
  void DeququeBackSceneAction();

  // Toggles the overlay. Without a curtain the canvases stay as they are, and the caller changes them;
  // behind a curtain `transitionAct` runs only on opening.
  void OpenCloseCommunicationScene(OverlayTransition type, Action transitionAct = nullptr);
  void OnClickButton() { OpenCloseCommunicationScene(OverlayTransition::Veil); }
  // Fades to that state, unless the overlay is in it. The music stays.
  void IsOpenCheckCircleCanvases(bool open);
  bool IsOpenCheck() const { return isOpen_; }
  // Closed, with the list of circles as its screen.
  void DefaultPrefabSetting();

  // For a scene that starts. The first shows the overlay if it is open, the second hides it in any case.
  void ActiveCanvas();
  void InactiveCanvas();
  // Makes the canvases follow the open state.
  void ChangeCanvas() { Show(isOpen_, isOpen_); }
  void IsOpenCanvas() { Show(true, isOpen_); }
  void IsCloseCanvas() { Show(false, isOpen_); }

  void SetActiveBackButton(bool enable) { BackButtonObject->SetActive(enable && isOpen_); }
  void SetBackButton(const std::string& screenName);
  void SetBackground(const std::string& screenName);
  void SetDmBackGroundActive(bool active) { backgroundController->SetDmBackGroundActive(active); }
  void SetGraceBackGroundActive(bool active) { backgroundController->SetGraceBackGroundActive(active); }
  void SetGachaBackGroundActive(bool active) { backgroundController->SetGachaBackGroundActive(active); }
  void SetShopGrdBackGroundActive(bool active) { backgroundController->SetShopGrdBackGroundActive(active); }
  // The gacha's background layer, and the image in it.
  engine::Handle<engine::Object> GachaBg() const { return backgroundController->gachaBgContent; }
  engine::Handle<engine::Image> GachaBgImage() const { return backgroundController->gachaBgImage; }

  void SetActiveOpenSceneButton(bool active);
  void SetActiveMoveScenePrefabButton(bool active) { openSceneButton->Owner().SetActive(active); }
  void OpenSceneButtonSetting(ChangeWorldButtonType type);
  // The toggle button's mark, which only a closed overlay has.
  void UpdateBadgeInfo();
  // For whoever has read or answered something, or may have. Done when the overlay closes, too.
  void CountNews();

  // Null takes the scene's camera with the tag "ChatCamera" or "CircleBackgroundCamera". Without one the
  // canvas lies over all cameras, as the scenes' own do.
  void SetCircleUiCamera(engine::Camera* camera);
  void SetCircleBackgroundCamera(engine::Camera* camera);

  void PlayBGM();
  // The music of the scene below, which plays again when the overlay closes.
  void SetMainSoundId(SoundId id) { mainSound_ = id; }

  engine::Handle<engine::Object> BackgroundCanvas, UiCanvas, BackButtonObject, transitionButton;
  // Parent for figures: the screen's middle, in canvas units, over the background and under the screens.
  engine::Handle<engine::Object> ModelRoot;
  engine::Handle<engine::Image> openSceneButton;
  engine::Handle<engine::Object> buttonText, windowSwitchBadge;
  engine::Handle<CirclePrefabManager> prefabManager;
  engine::Handle<CommunicationSceneBackgroundController> backgroundController;
  // Holds a model of the toggle button for each ChangeWorldButtonType, in that order: its plate and its
  // places.
  engine::Handle<engine::Object> sprites;
  FIELDS(BackgroundCanvas, UiCanvas, BackButtonObject, transitionButton, ModelRoot, openSceneButton,
         buttonText, windowSwitchBadge, prefabManager, backgroundController, sprites)
  OPERATIONS(BackScene, OnClickButton)

  void OnLate() override;

private:
  void SetCanvasScaler();
  void StartSetting();
  void SetOpen(bool isOpen);
  void Show(bool screens, bool background);
  void FollowCurrentScreen();
  bool IsShown() const;

  static inline engine::Handle<CommunicationSceneController> instance_;
  SoundId mainSound_ = SoundId::Home;
  bool isOpen_ = false;
  std::deque<Action> backActions_;
  engine::Started<> countingNews_;
  // The scene's object that the closed toggle button lies on.
  engine::Handle<engine::Object> buttonPlace_;
};

// The way to the player's own profile.
class CommunicationHome : public engine::Component {
public:
  void OnClickUserProfile();
  OPERATIONS(OnClickUserProfile)
};

}
