#pragma once

#include "engine/Input/Input.h"

namespace Battle::UI {

// Decides what a finger touches where several things lie under it: the cameras are asked in the order of the
// list, and a canvas that lies over all cameras counts for each.
class BattlePointerInputModule : public engine::Component {
public:
  using Hit = engine::Input::Hit;

  std::vector<engine::Handle<engine::Camera>> cameras;
  FIELDS(cameras)

  void OnCreated() override;

  // `candidates` come nearest first. The hit is empty when none has an object.
  Hit FindFirstRaycastInBattle(const std::vector<Hit>& candidates) const;
};

// The module as the battle scene uses it. The engine turns the mouse into a touch and has no navigation by
// keys, so the settings for that are only kept.
class BattleStandaloneInputModule : public BattlePointerInputModule {
public:
  MEMBER_ENUM(InputMode, Mouse, Buttons)

  InputMode inputMode = InputMode::Mouse;
  std::string horizontalAxis = "Horizontal", verticalAxis = "Vertical";
  std::string submitButton = "Submit", cancelButton = "Cancel";
  float inputActionsPerSecond = 10, repeatDelay = 0.5f;
  bool forceModuleActive = false;
  BASE(BattlePointerInputModule)
  FIELDS(inputMode, horizontalAxis, verticalAxis, submitButton, cancelButton, inputActionsPerSecond,
         repeatDelay, forceModuleActive)
};

}
