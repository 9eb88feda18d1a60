#pragma once

#include "engine/Ui/RawImage.h"

namespace Vorn {

// The screen as it was at one moment, out of focus.
class BlurredScreen : public engine::RawImage {
public:
  BASE(RawImage)

  // Takes the picture and shows it.
  void Show();
  void Hide() { Owner().SetActive(false); }
};

}
