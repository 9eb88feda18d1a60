#pragma once

// The debug panel: a small button at the screen's edge opens a list of all DebugPanelOptions. There is one
// only when the program was started with --debug.

#include "client/Common/Debug/DebugPanelOptions.h"
#include "engine/Controls/Button.h"
#include "engine/Controls/InputField.h"
#include "engine/Controls/Toggle.h"
#include "engine/Ui/Label.h"

namespace Vorn {

// One option, or the name of a category.
class DebugRow : public engine::Component {
public:
  engine::Handle<engine::Label> name;
  engine::Handle<engine::Toggle> toggle;
  engine::Handle<engine::InputField> number;
  engine::Handle<engine::Button> button;
  FIELDS(name, toggle, number, button)

  void SetUp(const DebugEntry& entry);
};

class DebugPanel : public engine::Component {
public:
  // One that stays over all scenes.
  static DebugPanel& CreateObject();

  // What is opened, and where its rows go.
  engine::Handle<engine::Object> list, rows;
  FIELDS(list, rows)

  // Opens the list as things stand now, or closes it.
  void Switch();
  OPERATIONS(Switch)
};

}
