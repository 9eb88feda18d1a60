#pragma once

#include "engine/Core/Object.h"

namespace engine {

// Says how large its object wants to be in a layout; what is below 0 is left to the object's graphic and
// children.
class LayoutElement : public Component {
public:
  Vec2 least{-1, -1}, preferred{-1, -1}, flexible{-1, -1};
  // The layout passes the object over.
  bool ignored = false;
  FIELDS(least, preferred, flexible, ignored)

  // After members were changed by code.
  void Changed() { Object::NoteChange(); }
  void OnFieldsWritten() override { Changed(); }
};

}
