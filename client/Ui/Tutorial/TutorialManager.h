#pragma once

// The overlay that leads a new player through the game, one lesson at a time. Screens drive it:
//
//   auto& tutorial = *TutorialManager::Instance();
//   tutorial.SwitchBlurBG(true);
//   tutorial.DoStep("ようこそ、執行局へ", [this] { ShowNext(); }, 0, true);
//
// shows the guide over the blurred screen until it is tapped. To point at a control, a rectangle stays clear
// and a tap area lies over it; the control itself is not touched, so the callback acts for it:
//
//   tutorial.InstantiateTutorialFocusObject("TutorialTapArea", tutorial.Owner());
//   tutorial.SetUpFocusZone(place);
//   tutorial.SetUpFocusTarget(place);
//   tutorial.SetUpFocusPointer(0, 120, 0);
//   tutorial.SwitchBlurBG(false);
//   tutorial.DoStep("まずは…", [this] { OpenGacha(); }, 1, false);
//
// The tap first clears the overlay and then runs the callback, which may begin the next lesson. A lesson also
// ends with its scene, however that is left.

#include <functional>

#include "client/Ui/Tutorial/BlurredScreen.h"
#include "client/Ui/Tutorial/TutorialFocusZone.h"
#include "client/Ui/Tutorial/TutorialTextBox.h"
#include "core/Shared/Ref.h"
#include "core/Shared/Services/CardInfo.h"

namespace Vorn {

ENUM(ForciblyUIType, Button, Togggle)

class TutorialManager : public engine::Component {
public:
  static engine::Handle<TutorialManager> Instance() { return instance_; }

  // `patternNum`: the box in the middle (0), near the upper (1) or the lower edge (2), or the one that stands
  // already (-1). Without a callback taps reach the screen, which ends the lesson itself.
  void DoStep(const base::Text& message, std::function<void()> clickCallback, int32_t patternNum,
              bool tapObjActive);
  // Clears the overlay.
  void ResetTutorialTarget();
  // A lesson is on the overlay, seen or hidden for a while.
  bool IsTeaching() const { return tutorialTextBox.Lives(); }

  // The blurred screen as background; or else a sheet that only keeps taps away.
  void SwitchBlurBG(bool activateBlurBG);
  // A tap area by its template's name; it takes the tap from the message box.
  void InstantiateTutorialFocusObject(const std::string& objectName, engine::Object& parent);
  // Something else that belongs to the lesson, such as a hint.
  engine::Object& InstantiateTutorialObject(const std::string& objectName, engine::Object& parent);
  void DestroyTutorialObject();

  // Where a control lies on the overlay now, with a little room around it.
  TutorialPlace PlaceOf(const engine::Object& control) const;
  // Until the lesson ends or another rectangle is set up, the clear rectangle and the tap area keep to what
  // the owner measures: it moves when the window changes its shape.
  void Follow(engine::Entity& owner, std::function<TutorialPlace()> measure);
  void Follow(engine::Object& control);
  void SetUpFocusZone(const TutorialPlace& place);
  void SetUpFocusTarget(const TutorialPlace& place);
  // From the middle of the clear rectangle; at 0 degrees the finger points down.
  void SetUpFocusPointer(float position_x, float position_y, float angle);
  void SwitchCanvasBlocker(bool blockerActivate) { tutorialFocusCanvas->SwitchBlocker(blockerActivate); }
  // Hides the lesson for a while, as when the player drags something below it.
  void SetForusActive(bool active);
  void DisableRayCastTextBox();

  // Taps a button, or turns a toggle, that the player can't reach now.
  void ForciblyClickButton(const std::string& name, bool isOn, ForciblyUIType uIType);

  // The server didn't take the lesson's end: says so and returns to the title.
  void TutorialApiFailed();

  // Gifts of the tutorial, which the player puts on in a later scene.
  base::List<VORN::Ref<VORN::UserSkinInfo>> tutorialSkins;

  engine::Handle<TutorialFocusZone> tutorialFocusCanvas;
  engine::Handle<BlurredScreen> blurBG;
  // The hand swings within the pointer.
  engine::Handle<engine::Object> blocker, focusPointer, focusHand;
  FIELDS(tutorialFocusCanvas, blurBG, blocker, focusPointer, focusHand)

  void OnCreated() override;
  void OnFrame() override;

private:
  static inline engine::Handle<TutorialManager> instance_;
  // Whose tap ends the lesson: the tap area, if there is one, else the box.
  engine::Handle<TutorialTarget> currentTutorialTarget;
  engine::Handle<TutorialTextBox> tutorialTextBox;
  engine::Handle<engine::Object> tutorialFocusObj, tutorialPrefab;
  base::Lifeline measuring_;
  std::function<TutorialPlace()> measure_;
  TutorialPlace measured_;
};

}
