#pragma once

#include "engine/Ui/RawImage.h"

namespace Vorn {

// A blurred picture of the screen, as it was when Show was called.
class BlurredScreen : public engine::RawImage {
public:
  BASE(RawImage)

  // Takes the picture and shows it.
  void Show();
  void Hide() { Owner().SetActive(false); }
};

}
