#pragma once

#include "engine/Controls/Button.h"

namespace Vorn {

// The base of buttons that code fills.
class BazButton : public engine::Component {
public:
  engine::Handle<engine::Button> buttonComponent;
  FIELDS(buttonComponent)
};

}
