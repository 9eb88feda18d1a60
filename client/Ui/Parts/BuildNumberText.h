#pragma once

#include "engine/Ui/Label.h"

namespace Vorn {

// Where test versions wrote their build's number. Players see none.
class BuildNumberText : public engine::Component {
public:
  engine::Handle<engine::Label> buildNumber;
  FIELDS(buildNumber)

  void OnCreated() override {
    if (buildNumber) buildNumber->SetText("");
    Owner().SetActive(false);
  }
};

}
