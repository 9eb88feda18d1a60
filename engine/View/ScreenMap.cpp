/*
 * Finds which elements lie where by walking the trees of the canvases that the stage has gathered.
 * FindIn tests one point in pixels and carries the best hit along. CollectIn lists the elements of
 * a canvas with places from -1 to 1, which Collect turns into pixels afterwards. Seen goes the
 * other way, from one object up through its parents. As in painting, nested canvases add their
 * order, and masks cut what is below them but not the graphic beside them.
 */
#include "engine/View/ScreenMap.h"

#include "engine/Ui/Canvas.h"
#include "engine/Ui/CanvasGroup.h"
#include "engine/Ui/Graphic.h"
#include "engine/Ui/Image.h"
#include "engine/Ui/Masks.h"
#include "engine/View/Frames.h"
#include "engine/View/Scenery.h"
#include "engine/View/Stage.h"

namespace engine {

namespace {

// Its camera may be off, or draw into a picture of its own.
bool IsInWindow(const Canvas& canvas) {
  return !canvas.camera.Lives() || (canvas.camera->IsActive() && !canvas.camera->target);
}

// False for what is squeezed to a line.
bool Contains(const Corners& corners, Vec2 point) {
  int left = 0, right = 0;
  for (std::size_t i = 0; i < 4; ++i) {
    Vec2 side = corners[(i + 1) % 4] - corners[i], way = point - corners[i];
    // Positive when the point lies to the left of the side, negative to the right. Inside, the
    // signs agree whichever way the corners go round, so mirrored frames work too. In a square
    // from 0 to 10 the point (5, 5) gives -50 four times; (15, 5) gives 50 at the right side,
    // against the others, and is out.
    float turn = side.x * way.y - side.y * way.x;
    left += turn > 0, right += turn < 0;
  }
  return (left == 0) != (right == 0);
}

struct Hit {
  Graphic* graphic = nullptr;
  int order = 0;
};

void FindIn(const Object& object, const View& view, Vec2 screen, int order, bool takesTaps, bool isRoot,
            Hit& hit) {
  if (!object.IsActive()) return;
  PicturePart part(object);
  // A group that ignores its parents can take taps again below one that lets them through, but its
  // own switch still counts.
  if (part.group) takesTaps = (part.group->ignoresParents || takesTaps) && part.group->blocksTaps;
  if (part.canvas && !isRoot) order += part.canvas->order;
  // At equal order the later one in the walk wins, as it is painted over the former.
  bool isCandidate =
      part.graphic && part.graphic->blocksTaps && takesTaps && (!hit.graphic || order >= hit.order);
  auto contains = [&](Rect frame) { return Contains(OnScreen(view, object, frame), screen); };
  if (isCandidate && contains(object.LocalRect())) hit = {part.graphic, order};
  // Outside the hole nothing below can be hit, so the branch ends here. A shape mask counts with
  // its whole frame, whatever its graphic shows.
  if (part.rectMask && !contains(Inside(object.LocalRect(), part.rectMask->inset))) return;
  if (part.shapeMask && !contains(object.LocalRect())) return;
  for (Object* child : object.Children()) FindIn(*child, view, screen, order, takesTaps, false, hit);
}

// What the parents of an element make of it.
struct Setting {
  Rect clip;
  std::pair<std::size_t, int> height;
  bool isOpaque = true;
};

// A curtain that is being drawn shows what lies behind it.
bool IsDrawnInFull(const Graphic& graphic) {
  auto* image = dynamic_cast<const Image*>(&graphic);
  return !image || image->kind != ImageKind::Filled || image->GetFill() >= 1;
}

// The setting is a copy, so that what an object changes in it reaches its children but not its
// siblings.
void CollectIn(const Object& object, const View& view, Setting setting, bool isRoot,
               std::vector<ScreenMap::Element>& elements) {
  if (!object.IsActive()) return;
  PicturePart part(object);
  if (part.group && part.group->GetAlpha() <= 0) return;
  // Elements of a group that lets taps through are still listed, but not as opaque.
  if (part.group) setting.isOpaque &= part.group->blocksTaps && part.group->GetAlpha() >= 1;
  if (part.canvas && !isRoot) setting.height.second += part.canvas->order;
  // Uses the clip as it stands at the call, so each mask further down narrows what the one before
  // has left.
  auto seen = [&](Rect frame) { return Common(setting.clip, InPicture(view, object, frame)); };
  if (part.graphic && part.graphic->blocksTaps) {
    Rect place = seen(object.LocalRect());
    bool isOpaque = setting.isOpaque && part.graphic->GetColour().a >= 1 && IsDrawnInFull(*part.graphic);
    if (!IsEmpty(place)) elements.push_back({part.graphic->Owner(), place, setting.height, isOpaque});
  }
  if (object.Children().empty()) return;
  if (part.rectMask) setting.clip = seen(Inside(object.LocalRect(), part.rectMask->inset));
  if (part.shapeMask) setting.clip = seen(object.LocalRect());
  if (IsEmpty(setting.clip)) return;
  for (Object* child : object.Children()) CollectIn(*child, view, setting, false, elements);
}

}

Graphic* ScreenMap::Find(Vec2 screen) {
  auto found = FindAll(screen);
  return found.empty() ? nullptr : found.front();
}

std::vector<Graphic*> ScreenMap::FindAll(Vec2 screen) {
  std::vector<Graphic*> found;
  auto& canvases = Stage::Present().canvases;
  // The list runs from the lowest to the topmost canvas, so it is read backwards; Find relies on
  // the topmost hit being in front.
  for (auto canvas = canvases.rbegin(); canvas != canvases.rend(); ++canvas) {
    if (!IsInWindow(**canvas)) continue;
    Hit hit;
    FindIn((*canvas)->Owner(), (*canvas)->Look(), screen, 0, true, true, hit);
    if (hit.graphic) found.push_back(hit.graphic);
  }
  return found;
}

void ScreenMap::Collect(std::vector<Element>& elements) {
  elements.clear();
  auto& canvases = Stage::Present().canvases;
  for (std::size_t i = 0; i < canvases.size(); ++i) {
    if (!IsInWindow(*canvases[i])) continue;
    View view = canvases[i]->Look();
    const Object& sheet = canvases[i]->Owner();
    std::size_t first = elements.size();
    // The number also counts canvases that were skipped, so it stays the canvas's index in the
    // stage's list.
    CollectIn(sheet, view, {.clip = {{-1, -1}, {1, 1}}, .height = {i, 0}}, true, elements);
    // A canvas covers the whole picture.
    Rect picture = Around(OnScreen(view, sheet, sheet.LocalRect()));
    // From -1 to 1 into pixels: with a picture from 0 to 1080, 0.5 becomes 1.5 / 2 * 1080 = 810.
    auto toPixels = [&](Vec2 point) { return picture.low + (point + 1.0f) / 2.0f * picture.Size(); };
    // Starts at this canvas's first element; those before it are in pixels already.
    for (; first < elements.size(); ++first) {
      Rect& place = elements[first].place;
      place = {toPixels(place.low), toPixels(place.high)};
    }
  }
}

std::optional<Rect> ScreenMap::Seen(const Object& frame) {
  const Canvas* canvas = Canvas::Of(frame);
  if (!canvas || !frame.IsActive() || CanvasGroup::Around(frame).alpha <= 0) return std::nullopt;
  View view = canvas->Look();
  Rect seen = Common(Around(OnScreen(view, frame, frame.LocalRect())), {{0, 0}, Graphics::ScreenSize()});
  // Begins at the parent, because a mask on the object itself doesn't cut its own frame.
  for (const Object* parent = frame.Parent(); parent; parent = parent->Parent()) {
    PicturePart part(*parent);
    if (!part.rectMask && !part.shapeMask) continue;
    Rect hole = part.rectMask ? Inside(parent->LocalRect(), part.rectMask->inset) : parent->LocalRect();
    seen = Common(seen, Around(OnScreen(view, *parent, hole)));
  }
  return IsEmpty(seen) ? std::nullopt : std::optional(seen);
}

}
