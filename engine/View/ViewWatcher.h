#pragma once

#include "engine/Core/Object.h"

namespace engine {

// Is told when its object's frame comes into view of the camera that draws it, or leaves it. Frames are
// compared after layout, also when nothing is drawn. Hiding and showing the object alone reports nothing.
class ViewWatcher : public Component {
public:
  virtual void OnEnterView() {}
  virtual void OnLeaveView() {}
  bool IsInView() const { return inView_; }

private:
  friend class Stage;
  bool inView_ = false;
};

}
