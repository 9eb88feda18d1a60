#pragma once

// What all controls share: they can be pressed, and switched off so that they are seen but don't answer.
// Their look follows by a Plate on the same object.

#include "engine/Core/Object.h"
#include "engine/Input/Handlers.h"

namespace engine {

class Selectable : public Component, public TakesPresses {
public:
  bool IsInteractable() const { return interactable; }
  void SetInteractable(bool value);
  // Neither it nor a canvas group around it is switched off.
  virtual bool Answers() const;
  // A finger holds it.
  bool IsPressed() const { return fingers_ > 0; }
  FIELDS(interactable)

  // A finger came down on it; the finger went, or the press came to nothing.
  base::Event<> pressed, released;

  void OnPress(const Touch&) override;
  void OnRelease(const Touch&) override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnFieldsWritten() override;

protected:
  bool interactable = true;

private:
  void Show(bool atOnce);
  int fingers_ = 0;
};

}
