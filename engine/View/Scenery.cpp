/*
 * Walks the tree of objects and sorts the shown components into the lists that painting, arranging
 * and watching go by. Gather empties the lists, then descends from each root and hands the
 * outermost canvas down to the children; an inactive object ends its branch. RolesOf tells what a
 * component is, and PicturePart uses the same roles to sum up a single object. The lists hold
 * plain pointers, so they must be gathered again once the tree has changed.
 */
#include "engine/View/Scenery.h"

#include <algorithm>
#include <tuple>
#include <unordered_map>

#include "engine/Core/Loop.h"
#include "engine/Ui/Canvas.h"
#include "engine/Ui/CanvasGroup.h"
#include "engine/Ui/Graphic.h"
#include "engine/Ui/Layout.h"
#include "engine/Ui/LayoutElement.h"
#include "engine/Ui/Masks.h"
#include "engine/View/ViewWatcher.h"

namespace engine {

uint32_t RolesOf(Component& component) {
  static std::unordered_map<const ComponentType*, uint32_t> known;
  auto [found, isNew] = known.try_emplace(&component.Type(), 0);
  // The casts run for the first component of a type; later ones of that type get the stored bits.
  if (isNew) {
    auto is = [&]<class T>(T*, Role role) { return dynamic_cast<T*>(&component) ? role : 0; };
    found->second = is((Visible*)nullptr, IsVisible) | is((Graphic*)nullptr, IsGraphic) |
                    is((CanvasGroup*)nullptr, IsGroup) | is((RectMask*)nullptr, IsRectMask) |
                    is((ShapeMask*)nullptr, IsShapeMask) | is((Canvas*)nullptr, IsCanvas) |
                    is((Camera*)nullptr, IsCamera) | is((Arranger*)nullptr, IsArranger) |
                    is((LayoutElement*)nullptr, IsLayoutElement) | is((ViewWatcher*)nullptr, IsWatcher);
  }
  return found->second;
}

PicturePart::PicturePart(const Object& object) {
  for (Component* component : object.Components()) {
    uint32_t roles = RolesOf(*component);
    if (!roles || !component->IsActive() || component->IsDestroyed()) continue;
    // The first one is kept but all are counted: the stage paints it directly if it is alone, else
    // it goes through the components again.
    if (roles & IsVisible) visible = visible ? visible : static_cast<Visible*>(component), ++visibles;
    if (roles & IsGraphic && !graphic) graphic = static_cast<Graphic*>(component);
    if (roles & IsGroup) group = static_cast<CanvasGroup*>(component);
    if (roles & IsRectMask) rectMask = static_cast<RectMask*>(component);
    if (roles & IsShapeMask) shapeMask = static_cast<ShapeMask*>(component);
    if (roles & IsCanvas) canvas = static_cast<Canvas*>(component);
  }
  // A shape mask is painted through its graphic, which the stage uses without asking for null.
  if (!graphic) shapeMask = nullptr;
}

void Scenery::Gather() {
  cameras.clear(), canvases.clear(), things.clear(), arrangers.clear(), watchers.clear();
  for (Object* root : Loop::Roots()) Gather(*root, nullptr);
}

// Behind those of the same rank.
template <class T, class Rank> static void Insert(std::vector<T*>& list, T* one, const Rank& rank) {
  list.insert(std::ranges::upper_bound(list, rank(one), {}, rank), one);
}

void Scenery::Gather(Object& object, Canvas* canvas) {
  if (!object.IsActive()) return;
  std::size_t firstArranger = arrangers.size();
  for (Component* component : object.Components()) {
    uint32_t roles = RolesOf(*component);
    if (!roles || !component->IsActive() || component->IsDestroyed()) continue;
    if (roles & IsCanvas && !canvas) {
      canvas = static_cast<Canvas*>(component);
      Insert(canvases, canvas, [](const Canvas* one) {
        const Camera* camera = one->camera.Lives() ? one->camera.Get() : nullptr;
        // Compared from left to right: canvases with a camera come before those without, then the
        // camera's order counts, then the canvas's own. Last, the farther one comes first:
        // distance 100 ranks as -100, before -50.
        return std::tuple(!camera, camera ? camera->order : 0, one->order, camera ? -one->distance : 0);
      });
    }
    if (roles & IsCamera)
      Insert(cameras, static_cast<Camera*>(component), [](const Camera* one) { return one->order; });
    // Graphics are reached through their canvas's tree, so they aren't listed here.
    if (roles & IsVisible && !(roles & IsGraphic))
      things.push_back({static_cast<Visible*>(component), canvas});
    if (roles & IsArranger) {
      auto* arranger = static_cast<Arranger*>(component);
      auto first = arrangers.begin() + std::ptrdiff_t(firstArranger);
      // One that sizes itself goes before the object's other arrangers, but stays behind those of
      // its parents, which were added before this object was entered.
      arrangers.insert(arranger->SizesItself() ? first : arrangers.end(), arranger);
    }
    if (roles & IsWatcher) watchers.push_back(static_cast<ViewWatcher*>(component));
  }
  for (Object* child : object.Children()) Gather(*child, canvas);
}

}
