#pragma once

#include "client/Api/Callbacks.h"
#include "core/Shared/Services/CircleInfo.h"
#include "engine/Core/Routine.h"

namespace Vorn {

class CircleApi {
public:
  // The circles to which the player stands like that. Those joined are kept in Delivery::Circle.
  static engine::Routine<> ListCircle(VORN::CircleRelationStatus status,
                                      Callback<VORN::List<VORN::Ref<VORN::CircleInfo>>> callback,
                                      ErrorCallback errorCallback);
};

}
