/*
 * Gathers wishes and deals out sizes, one axis at a time. Run goes through the list backwards for
 * Wish, so that children have stored theirs in wishes_ before a parent's WishOf reads them, then
 * forwards for Arrange. Rebuild collects the list for one subtree and marks it stale first.
 */
#include "engine/Ui/Layout.h"

#include <ranges>

#include "engine/Ui/ContentFitter.h"
#include "engine/Ui/Graphic.h"
#include "engine/Ui/LayoutElement.h"
#include "engine/View/Scenery.h"
#include "engine/View/Stage.h"

namespace engine {

void Arranger::Changed() {
  isStale[0] = isStale[1] = true;
  Object::NoteChange();
}

// An arranger's part is what the last Run stored; it isn't worked out anew here. The layout
// element comes last and replaces single values, even by smaller ones.
LayoutWish Layout::WishOf(const Object& object, int axis) {
  LayoutWish wish;
  const LayoutElement* element = nullptr;
  for (Component* component : object.Components()) {
    uint32_t roles = RolesOf(*component);
    if (!roles || component->IsDestroyed() || !component->IsEnabled()) continue;
    if (roles & IsGraphic) wish = LayoutWish::Largest(wish, static_cast<Graphic*>(component)->Wish(axis));
    if (roles & IsArranger)
      wish = LayoutWish::Largest(wish, static_cast<Arranger*>(component)->wishes_[axis]);
    if (roles & IsLayoutElement) element = static_cast<LayoutElement*>(component);
  }
  if (element) {
    if (element->least[axis] >= 0) wish.least = element->least[axis];
    if (element->preferred[axis] >= 0) wish.preferred = element->preferred[axis];
    if (element->flexible[axis] >= 0) wish.flexible = element->flexible[axis];
  }
  // With least 80 and preferred 50 both end as 80, so that preferred - least can't go below 0 in a
  // line.
  wish.preferred = std::max(wish.preferred, wish.least);
  return wish;
}

void Layout::Run(const std::vector<Arranger*>& arrangers) {
  for (int axis : {0, 1}) {
    for (Arranger* arranger : std::views::reverse(arrangers)) arranger->wishes_[axis] = arranger->Wish(axis);
    for (Arranger* arranger : arrangers) arranger->Arrange(axis);
  }
}

void Layout::Rebuild(Object& root) {
  std::vector<Arranger*> arrangers;
  root.Walk(false, [&](Object& object) {
    std::size_t first = arrangers.size();
    for (Component* component : object.Components()) {
      if (!component->IsActive() || component->IsDestroyed() || !(RolesOf(*component) & IsArranger)) continue;
      auto* arranger = static_cast<Arranger*>(component);
      arranger->Changed();
      // One that sizes itself goes in where this object's arrangers begin, ahead of its groups,
      // which then place children in the new size.
      arrangers.insert(arranger->SizesItself() ? arrangers.begin() + std::ptrdiff_t(first) : arrangers.end(),
                       arranger);
    }
  });
  Run(arrangers);
}

void ContentFitter::Arrange(int axis) {
  Fit fit = axis ? height : width;
  if (fit == Fit::None) return;
  LayoutWish wish = Layout::WishOf(Owner(), axis);
  Vec2 size = Owner().Size();
  size[axis] = fit == Fit::Least ? wish.least : wish.preferred;
  Owner().SetSize(size);
}

}
