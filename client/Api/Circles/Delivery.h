#pragma once

#include "core/Shared/Services/CircleInfo.h"

namespace Vorn {

// What the server has delivered about others and is kept for the whole run.
struct Delivery {
  class Circle {
  public:
    using List = VORN::List<VORN::Ref<VORN::CircleInfo>>;

    // The circles that the player belongs to.
    static const List& SubscribedCircles() { return subscribedCircles_; }
    // Absent entries are left out.
    static void SetSubscribedCircles(List circles) {
      std::erase(circles, nullptr);
      subscribedCircles_ = std::move(circles);
    }

  private:
    static inline List subscribedCircles_ = List::Empty();
  };
};

}
