#pragma once

#include "client/Ui/Tutorial/TutorialManager.h"

namespace Vorn {

// Lights up a rectangle, makes it the lesson's tap target, and points at it.
inline void FocusLessonOn(const TutorialPlace& place, float pointerX, float pointerY, float angle) {
  auto& tutorial = *TutorialManager::Instance();
  tutorial.SetUpFocusZone(place);
  tutorial.SetUpFocusPointer(pointerX, pointerY, angle);
  tutorial.InstantiateTutorialFocusObject("TutorialTapArea", tutorial.Owner());
  tutorial.SetUpFocusTarget(place);
  tutorial.SwitchBlurBG(false);
}

// Points at a control, wherever it moves.
inline void FocusLessonOn(engine::Object& control, float pointerX, float pointerY, float angle) {
  auto& tutorial = *TutorialManager::Instance();
  FocusLessonOn(tutorial.PlaceOf(control), pointerX, pointerY, angle);
  tutorial.Follow(control);
}

}
