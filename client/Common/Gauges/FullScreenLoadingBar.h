#pragma once

#include "engine/Ui/Image.h"

namespace Vorn {

// A bar of two halves that fill in step.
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
