#pragma once

#include "engine/Controls/Button.h"

namespace Vorn {

// What screens build their own buttons on.
class BazButton : public engine::Component {
public:
  engine::Handle<engine::Button> buttonComponent;
  FIELDS(buttonComponent)
};

}
