#pragma once

// The roof on which everybody stands at home. Its mood follows the device's clock. Its
// layers drift against each other, and its light breathes, by an animator.

#include "engine/Ui/Image.h"

namespace Vorn {

class HomePlace : public engine::Component {
public:
  engine::Handle<engine::Image> far, middle, near, light;
  FIELDS(far, middle, near, light)

  // Ends when the pictures stand; a worker unpacks them.
  engine::Routine<> Load();

  // The mood of an hour of the day.
  static const char* MoodAt(int hour);
};

}
