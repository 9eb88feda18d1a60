#pragma once

#include "engine/Ui/Label.h"

namespace Vorn {

// A caption and its value (parts/caption).
class CaptionLabel : public engine::Component {
public:
  engine::Handle<engine::Label> label, value;
  FIELDS(label, value)

  void SetLabel(const base::Text& text) { label->SetText(text); }
  void SetValue(const base::Text& text) { value->SetText(text); }
  void SetValueColor(engine::Colour colour) { value->SetColour(colour); }
};

// With the value that it is about to become (parts/caption-next).
class CaptionNextLabel : public CaptionLabel {
public:
  engine::Handle<engine::Label> nextValue;
  BASE(CaptionLabel)
  FIELDS(nextValue)

  void SetNextValue(const base::Text& text) { nextValue->SetText(text); }
  void SetNextLabelColor(engine::Colour colour) { nextValue->SetColour(colour); }
};

}
