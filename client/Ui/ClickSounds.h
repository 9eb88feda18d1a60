#pragma once

#include <string>
#include <vector>

#include "engine/Controls/Selectable.h"

namespace Vorn {

// What scenes, dialog bodies and the screens of the communication overlay share: their controls click.
class ClickSounds {
public:
  static void OnClickPlaySe();

protected:
  // Buttons click when they are tapped, toggles when they are turned on; objects with an ignored name don't.
  // A control that was given before is passed over, so that none sounds twice.
  static void AddClickSounds(const std::vector<engine::Selectable*>& controls,
                             const std::vector<std::string>& ignoredNames);
};

}
