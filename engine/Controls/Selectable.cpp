#include "engine/Controls/Selectable.h"

#include "engine/Controls/Plate.h"
#include "engine/Ui/CanvasGroup.h"

namespace engine {

void Selectable::SetInteractable(bool value) {
  if (interactable == value) return;
  interactable = value;
  Show(false);
}

bool Selectable::Answers() const {
  return interactable && IsActive() && CanvasGroup::Around(Owner()).interactable;
}

void Selectable::OnPress(const Touch&) {
  if (!Answers()) return;
  ++fingers_;
  Show(false);
  pressed();
}

void Selectable::OnRelease(const Touch&) {
  if (!fingers_) return;
  --fingers_;
  Show(false);
  released();
}

void Selectable::OnEnabled() { Show(true); }

void Selectable::OnDisabled() {
  bool wasPressed = std::exchange(fingers_, 0) > 0;
  Show(true);
  if (wasPressed) released();
}

void Selectable::OnFieldsWritten() { Show(true); }

void Selectable::Show(bool atOnce) {
  if (Plate* plate = Owner().Get<Plate>()) plate->Show(IsPressed(), interactable, atOnce);
}

}
