#pragma once

#include "client/Common/Navigation/ToSceneController.h"

namespace Vorn {

// On a control that leads to the missions.
class Mission : public engine::Component {
public:
  void ToMission() { ToSceneController::ToMission(); }
  OPERATIONS(ToMission)
};

}
