#pragma once

// Places frames by rules instead of fixed boxes. Wishes are gathered from the innermost elements outwards,
// then room is dealt out from the outside inwards; first widths, then heights, since a text's height depends
// on its width.
//
// It runs in the frame's Layout phase. A group places its children only when something that it looks at has
// changed: their number, wishes or sizes, its own size or settings. In between they may be moved freely, as
// animations do.

#include <vector>

#include "engine/Core/Object.h"
#include "engine/Ui/LayoutWish.h"

namespace engine {

// A component that sizes or places frames.
class Arranger : public Component {
public:
  // What the object wishes for because of its children.
  virtual LayoutWish Wish([[maybe_unused]] int axis) { return {}; }
  virtual void Arrange(int axis) = 0;
  // It changes its own object's size; that happens before the object's children are placed.
  virtual bool SizesItself() const { return false; }
  // The next layout places everything anew. Also to be called after members were changed by code.
  void Changed();

  // Arrangers that override these call them.
  void OnEnabled() override { Changed(); }
  void OnFieldsWritten() override { Changed(); }

protected:
  friend class Layout;
  bool isStale[2] = {true, true};

private:
  LayoutWish wishes_[2];
};

class Layout {
public:
  // Arranges all below an object now, for code that needs the sizes before the frame's end.
  static void Rebuild(Object& root);
  // What an object wishes for, by its layout element, graphic and children.
  static LayoutWish WishOf(const Object& object, int axis);

private:
  friend class Stage;
  // Parents come before their children.
  static void Run(const std::vector<Arranger*>& arrangers);
};

}
