#pragma once

#include "engine/Ui/Image.h"

namespace Vorn {

// A loading bar made of two halves that always show the same progress.
class FullScreenLoadingBar : public engine::Component {
public:
  engine::Handle<engine::Image> filImage1, filImage2;
  FIELDS(filImage1, filImage2)

  // From 0 to 1.
  void SetFill(float rate) {
    filImage1->SetFill(rate);
    filImage2->SetFill(rate);
  }
};

}
