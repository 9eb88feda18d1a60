#include "client/Ui/Dialogs/DialogBody.h"

#include "engine/Ui/LayoutElement.h"

namespace Vorn {

float DialogBody::SizeOf(const engine::Object& body, int axis) const {
  if (!body.Get<engine::LayoutElement>()) return body.Size()[axis];
  return std::min(engine::Layout::WishOf(body, axis).preferred, Most[axis]);
}

engine::LayoutWish DialogBody::Wish(int axis) {
  engine::LayoutWish wish;
  for (auto* body : Items()) wish.preferred = std::max(wish.preferred, SizeOf(*body, axis));
  wish.least = wish.preferred;
  return wish;
}

void DialogBody::Place(int axis) {
  for (auto* body : Items()) {
    float size = SizeOf(*body, axis);
    Put(*body, axis, (Room(axis) - size) * Share(axis), size);
  }
}

}
