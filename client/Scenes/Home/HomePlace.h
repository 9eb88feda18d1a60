#pragma once

// The home screen's background: a roof in four layers. There is a set of pictures for night, morning, day and
// dusk, chosen by the device's clock. An animator moves the layers.

#include "engine/Ui/Image.h"

namespace Vorn {

class HomePlace : public engine::Component {
public:
  engine::Handle<engine::Image> far, middle, near, light;
  FIELDS(far, middle, near, light)

  // Unpacks the pictures on a worker and ends when they are shown.
  engine::Routine<> Load();

  // "night", "morning", "day" or "dusk", for an hour from 0 to 23.
  static const char* MoodAt(int hour);
};

}
