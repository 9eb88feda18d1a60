#pragma once

#include "engine/Core/Object.h"

namespace engine {

// Makes an object and all below it transparent, or keeps taps from them. Groups inside groups add up, unless
// one ignores those above it.
class CanvasGroup : public Component {
public:
  float GetAlpha() const { return alpha; }
  void SetAlpha(float value);
  // Controls answer taps.
  bool interactable = true;
  // Graphics stop taps; else these go through to what lies below.
  bool blocksTaps = true;
  bool ignoresParents = false;
  // Texts are grey and pictures faint, as on a control that is switched off.
  bool looksOff = false;
  FIELDS(alpha, interactable, blocksTaps, ignoresParents, looksOff)

  // What all groups around an object make together.
  struct Sum {
    float alpha = 1;
    bool interactable = true, blocksTaps = true;
  };
  static Sum Around(const Object& object);

  void OnFieldsWritten() override { Object::NoteChange(); }

private:
  float alpha = 1;
};

}
