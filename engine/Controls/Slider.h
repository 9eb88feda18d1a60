#pragma once

// A number between two ends, set by a finger anywhere on the bar or by code; `changed` is raised for both.

#include "engine/Controls/Selectable.h"

namespace engine {

class Slider : public Selectable, public TakesDrags {
public:
  float Value() const { return value; }
  // Kept between the ends.
  void SetValue(float number);
  void SetSilently(float number);
  void SetRange(float low, float high);
  float Low() const { return least; }
  float High() const { return most; }

  // Only whole numbers.
  bool isWhole = false;
  // The highest value is at the upper end instead of the right one.
  bool isUpright = false;
  // What shows the value: a part that reaches from the low end to it, and one that stands there.
  Handle<Object> fill, grip;
  // An operation upwards that is told the value, see Button.
  std::string calls;
  BASE(Selectable)
  FIELDS(value, least, most, isWhole, isUpright, fill, grip, calls)

  base::Event<float> changed;

  void OnPress(const Touch& touch) override;
  void OnDrag(const Touch& touch) override;
  void OnFieldsWritten() override;

private:
  bool Change(float number);
  void Follow(const Touch& touch);
  void ShowValue();

  float value = 0, least = 0, most = 1;
};

}
