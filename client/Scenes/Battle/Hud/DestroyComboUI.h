#pragma once

#include "engine/Motion/Animator.h"
#include "engine/Ui/Label.h"

namespace Battle::UI {

// The number of enemies destroyed in a row, coloured by its size.
class DestroyComboUI : public engine::Component {
public:
  engine::Handle<engine::Animator> animator;
  engine::Handle<engine::Label> comboNumText;
  FIELDS(animator, comboNumText)

  int32_t CurrentCount = 0;

  void SetCount(int32_t count);
  void ResetCount();
  void SetComboNum(int32_t count);
  void TintComboNum(int32_t count) { comboNumText->SetColour(ColourOf(count)); }

  static engine::Colour ColourOf(int32_t count);

private:
  int32_t prevCount = 0;
};

// A text for the state of the connection.
class MultiConnectionInfo : public engine::Component {
public:
  engine::Handle<engine::Label> text;
  FIELDS(text)
};

}
