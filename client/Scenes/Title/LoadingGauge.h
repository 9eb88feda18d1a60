#pragma once

#include "engine/Ui/Image.h"
#include "engine/Ui/Label.h"

namespace Vorn {

// How far the login has come.
class LoadingGauge : public engine::Component {
public:
  engine::Handle<engine::Image> filImage;
  engine::Handle<engine::Label> text;
  FIELDS(filImage, text)

  // From 0 to 1.
  void SetFill(float rate) {
    filImage->SetFill(rate);
    text->SetText(std::to_string(int32_t(rate * 100)) + "%");
  }
};

}
