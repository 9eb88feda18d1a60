#pragma once

#include "engine/Ui/LayoutGroup.h"

namespace Vorn {

// The place of the body in a dialog's frame, which grows with it. A body with a LayoutElement gets the size
// that it wishes for, any other keeps the size of its template.
class DialogBody : public engine::LayoutGroup {
public:
  // What a dialog can hold on the smallest screen.
  static constexpr engine::Vec2 Most{820, 1176};
  BASE(LayoutGroup)

  engine::LayoutWish Wish(int axis) override;

protected:
  void Place(int axis) override;

private:
  float SizeOf(const engine::Object& body, int axis) const;
};

}
