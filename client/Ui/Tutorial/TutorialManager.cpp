#include "client/Ui/Tutorial/TutorialManager.h"

#include "base/Log.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Instantiate.h"
#include "client/Ui/UiHooks.h"
#include "engine/Controls/Toggle.h"
#include "engine/Core/Loop.h"
#include "engine/Core/Scenes.h"
#include "engine/Motion/Tweens.h"
#include "engine/Ui/Canvas.h"

namespace Vorn {

namespace {

// Templates are drawn for the smallest screen; put on a larger one afterwards, they keep to its middle.
engine::Object& Build(const std::string& name, engine::Object& parent) {
  auto& built = Instantiate<engine::Object>("ui/tutorial/" + name);
  built.SetParent(&parent);
  return built;
}
// From the screen's edge to the middle of the box.
constexpr float BoxDistance = 600;

void PlaceBox(engine::Object& box, int32_t patternNum) {
  if (patternNum != 1 && patternNum != 2) return;
  bool isHigh = patternNum == 1;
  auto anchors = box.Anchors();
  anchors.anchorMin = anchors.anchorMax = {0.5f, isHigh ? 1.f : 0.f};
  anchors.offset = {0, isHigh ? -BoxDistance : BoxDistance};
  box.SetAnchors(anchors);
}

// From a little lower.
void RaiseBox(engine::Object& box) {
  constexpr float Way = 30, Seconds = 0.2f;
  engine::Vec2 rest = box.Offset();
  box.SetOffset({rest.x, rest.y - Way});
  engine::SlideYTo(box, rest.y, Seconds);
}

}

void TutorialManager::OnCreated() {
  if (!instance_.Lives()) instance_ = this;
  engine::Scenes::Loaded().Add(Life(), [this](auto&) { ResetTutorialTarget(); });
}

void TutorialManager::DoStep(const base::Text& message, std::function<void()> clickCallback,
                             int32_t patternNum, bool tapObjActive) {
  if (patternNum != -1) {
    tutorialTextBox = Build("TutorialTextBox", Owner()).Get<TutorialTextBox>();
    PlaceBox(tutorialTextBox->Owner(), patternNum);
    RaiseBox(tutorialTextBox->Owner());
  }
  if (tutorialTextBox.Lives()) {
    tutorialTextBox->SetTutorialMessage(message, tapObjActive);
    if (!currentTutorialTarget.Lives()) currentTutorialTarget = tutorialTextBox;
    if (tutorialFocusObj.Lives()) tutorialTextBox->DeactivateTargetButton();
  }
  if (!clickCallback) {
    blocker->SetActive(false);
  } else if (currentTutorialTarget.Lives()) {
    currentTutorialTarget->OnClick.Add([this] {
      ResetTutorialTarget();
      if (auto dialogs = DialogManager::Instance()) dialogs->CoverTap();
    });
    currentTutorialTarget->OnClick.Add(std::move(clickCallback));
  } else {
    base::Log::Warn("A tutorial step has a callback but nothing to tap");
    blocker->SetActive(false);
  }
}

void TutorialManager::ResetTutorialTarget() {
  currentTutorialTarget = nullptr;
  measure_ = nullptr;
  if (tutorialTextBox.Lives()) tutorialTextBox->Owner().Destroy();
  if (tutorialFocusObj.Lives()) tutorialFocusObj->Destroy();
  tutorialTextBox = nullptr;
  tutorialFocusObj = nullptr;
  blurBG->Hide();
  blocker->SetActive(false);
  tutorialFocusCanvas->SetActive(false);
  DestroyTutorialObject();
}

void TutorialManager::SwitchBlurBG(bool activateBlurBG) {
  activateBlurBG ? blurBG->Show() : blurBG->Hide();
  blocker->SetActive(!activateBlurBG);
}

void TutorialManager::InstantiateTutorialFocusObject(const std::string& objectName, engine::Object& parent) {
  if (!objectName.empty()) tutorialFocusObj = Build(objectName, parent);
  if (tutorialFocusObj.Lives()) currentTutorialTarget = tutorialFocusObj->Get<TutorialTarget>();
}

engine::Object& TutorialManager::InstantiateTutorialObject(const std::string& objectName,
                                                           engine::Object& parent) {
  tutorialPrefab = Build(objectName, parent);
  return *tutorialPrefab;
}

void TutorialManager::DestroyTutorialObject() {
  if (tutorialPrefab.Lives()) tutorialPrefab->Destroy();
}

TutorialPlace TutorialManager::PlaceOf(const engine::Object& control) const {
  constexpr float Room = 8;
  auto& canvas = *engine::Canvas::Of(Owner());
  engine::Rect pixels = engine::Canvas::Of(control)->ToScreen(control);
  engine::Vec2 low = canvas.ToLocal(pixels.low, Owner()), high = canvas.ToLocal(pixels.high, Owner());
  engine::Vec2 size = high - low + 2 * Room, middle = (low + high) / 2.f;
  return {size.x, size.y, middle.x, middle.y};
}

void TutorialManager::SetUpFocusZone(const TutorialPlace& place) {
  measure_ = nullptr;
  tutorialFocusCanvas->SetUp(place);
}

void TutorialManager::Follow(engine::Entity& owner, std::function<TutorialPlace()> measure) {
  measuring_ = owner.Life();
  measured_ = measure();
  measure_ = std::move(measure);
}

void TutorialManager::Follow(engine::Object& control) {
  Follow(control, [this, &control] { return PlaceOf(control); });
}

void TutorialManager::OnFrame() {
  if (!measure_ || measuring_.expired()) return;
  TutorialPlace place = measure_();
  if (place == measured_) return;
  measured_ = place;
  tutorialFocusCanvas->Place(place);
  if (tutorialFocusObj.Lives()) SetUpFocusTarget(place);
}

void TutorialManager::SetUpFocusTarget(const TutorialPlace& place) {
  if (currentTutorialTarget.Lives()) currentTutorialTarget->SetUpFocusTarget(place);
}

void TutorialManager::SetUpFocusPointer(float position_x, float position_y, float angle) {
  focusPointer->SetOffset({position_x, position_y});
  focusPointer->SetLocalAngles({0, 0, angle});
  engine::KillTweens(*focusHand);
  focusHand->SetOffset({0, 0});
  constexpr float Way = 24, Seconds = 0.4f;
  engine::SlideYTo(*focusHand, Way, Seconds)
      .SetEase(engine::Ease::InOutSine)
      .SetLoops(engine::Endless, engine::Repeat::BackAndForth);
}

void TutorialManager::SetForusActive(bool active) {
  if (tutorialTextBox.Lives()) tutorialTextBox->Owner().SetActive(active);
  tutorialFocusCanvas->Owner().SetActive(active);
}

void TutorialManager::DisableRayCastTextBox() {
  if (tutorialTextBox.Lives()) tutorialTextBox->DisableRayCast();
}

void TutorialManager::ForciblyClickButton(const std::string& name, bool isOn, ForciblyUIType uIType) {
  // Other things may have the same name.
  for (auto* root : engine::Loop::Roots()) {
    for (auto* control : root->GetAllBelow<engine::Selectable>()) {
      if (control->Owner().Name() != name) continue;
      auto* button = dynamic_cast<engine::Button*>(control);
      auto* toggle = dynamic_cast<engine::Toggle*>(control);
      if (uIType == ForciblyUIType::Button && button) return button->Click();
      if (uIType == ForciblyUIType::Togggle && toggle) return toggle->SetOn(isOn);
    }
  }
  base::Log::Mistake("The tutorial finds no control " + name);
}

void TutorialManager::TutorialApiFailed() {
  auto& hooks = UiHooks::Get();
  hooks.CloseLoading();
  auto dialogs = DialogManager::Instance();
  if (!dialogs) return hooks.ToTitle();
  dialogs->OpenMessage("情報", "通信に失敗しました", [&hooks](Dialog&) { hooks.ToTitle(); });
}

}
