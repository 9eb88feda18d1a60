#include "engine/View/Stage.h"

#include <array>
#include <cmath>
#include <set>

#include "base/Log.h"
#include "engine/Core/Loop.h"
#include "engine/Draw/GraphicsCard.h"
#include "engine/Ui/Canvas.h"
#include "engine/Ui/CanvasGroup.h"
#include "engine/Ui/Graphic.h"
#include "engine/Ui/Image.h"
#include "engine/Ui/Layout.h"
#include "engine/Ui/Masks.h"
#include "engine/View/Painter.h"
#include "engine/View/Scenery.h"
#include "engine/View/ViewWatcher.h"

namespace engine {

namespace {

struct State {
  Window* window = nullptr;
  Scenery scenery;
  // Object::Changes() when the scenery was gathered, the canvases arranged, the picture painted.
  uint64_t gatheredAt = 0, arrangedAt = 0, paintedAt = 0;
  // For the canvases that lie over all cameras.
  DrawList top;
  bool paintsAgain = true, isAlive = false;
  Vec2 screen{0, 0};
  int calls = 0;
  Rect safeArea{{0, 0}, {1, 1}};

  Scenery& Fresh() {
    if (gatheredAt != Object::Changes()) {
      scenery.Gather();
      gatheredAt = Object::Changes();
    }
    return scenery;
  }
};

State& Now() {
  static auto* state = new State;
  return *state;
}

// What an object's components say about its part of the picture.
struct Part {
  Visible* visible = nullptr;
  int visibles = 0;
  Graphic* graphic = nullptr;
  const CanvasGroup* group = nullptr;
  const RectMask* rectMask = nullptr;
  const ShapeMask* shapeMask = nullptr;
  const Canvas* canvas = nullptr;

  explicit Part(const Object& object) {
    for (Component* component : object.Components()) {
      uint32_t roles = RolesOf(*component);
      if (!roles || !component->IsActive() || component->IsDestroyed()) continue;
      if (roles & IsVisible) visible = visible ? visible : static_cast<Visible*>(component), ++visibles;
      if (roles & IsGraphic && !graphic) graphic = static_cast<Graphic*>(component);
      if (roles & IsGroup) group = static_cast<CanvasGroup*>(component);
      if (roles & IsRectMask) rectMask = static_cast<RectMask*>(component);
      if (roles & IsShapeMask) shapeMask = static_cast<ShapeMask*>(component);
      if (roles & IsCanvas) canvas = static_cast<Canvas*>(component);
    }
    if (!graphic) shapeMask = nullptr;
  }
};

Rect Inside(Rect frame, Vec4 inset) {
  return {{frame.low.x + inset.x, frame.low.y + inset.w}, {frame.high.x - inset.z, frame.high.y - inset.y}};
}

using Corners = std::array<Vec2, 4>;
Corners OnScreen(const View& view, const Object& object, Rect frame) {
  auto at = [&](float x, float y) { return Vec2(view.ToScreen(object.ToWorld({x, y, 0}))); };
  return {at(frame.low.x, frame.low.y), at(frame.low.x, frame.high.y), at(frame.high.x, frame.high.y),
          at(frame.high.x, frame.low.y)};
}

Rect Around(const Corners& corners) {
  Rect around{corners[0], corners[0]};
  for (Vec2 corner : corners) around = {glm::min(around.low, corner), glm::max(around.high, corner)};
  return around;
}

// False for what is squeezed to a line.
bool Contains(const Corners& corners, Vec2 point) {
  int left = 0, right = 0;
  for (std::size_t i = 0; i < 4; ++i) {
    Vec2 side = corners[(i + 1) % 4] - corners[i], way = point - corners[i];
    float turn = side.x * way.y - side.y * way.x;
    left += turn > 0, right += turn < 0;
  }
  return (left == 0) != (right == 0);
}

Rect Common(Rect a, Rect b) {
  Vec2 low = glm::max(a.low, b.low);
  return {low, glm::max(low, glm::min(a.high, b.high))};
}

bool IsEmpty(Rect rect) { return rect.low.x >= rect.high.x || rect.low.y >= rect.high.y; }

void PaintOne(Visible& visible, Painter& painter) {
  if (visible.lentTo) return;
  try {
    visible.Paint(painter);
  } catch (...) {
    // It would fail again in every frame.
    static std::set<const ComponentType*> reported;
    if (reported.insert(&visible.Type()).second)
      base::Log::CurrentException("painting " + visible.Owner().Name());
  }
}

// An object of a canvas and all below it.
void PaintTree(const Object& object, Painter& painter, bool isRoot) {
  if (!object.IsActive()) return;
  Part part(object);
  Surroundings around = painter;
  if (part.group) painter.alpha = (part.group->ignoresParents ? 1 : painter.alpha) * part.group->GetAlpha();
  if (part.group) painter.isOff |= part.group->looksOff;
  if (part.canvas && !isRoot) painter.order += part.canvas->order;
  if (painter.alpha > 0 || part.shapeMask) {
    auto paint = [&](Visible& visible) {
      if (part.shapeMask && &visible == part.graphic && !part.shapeMask->showsShape) return;
      // Of things that are no graphics the canvas's camera only sees its layers.
      bool isThing = !(RolesOf(visible) & IsGraphic);
      if (isThing && painter.camera && !painter.camera->layers.Has(object.layer)) return;
      PaintOne(visible, painter);
    };
    if (part.visibles == 1) {
      paint(*part.visible);
    } else if (part.visibles) {
      for (Component* component : object.Components()) {
        if (RolesOf(*component) & IsVisible && component->IsActive())
          paint(*static_cast<Visible*>(component));
      }
    }
  }
  bool isSeen = !object.Children().empty();
  if (part.rectMask && isSeen) {
    Rect frame = Inside(object.LocalRect(), part.rectMask->inset);
    Rect clip = Around(OnScreen(painter.view, object, frame));
    painter.clip = painter.clip ? Common(*painter.clip, clip) : clip;
    isSeen = !IsEmpty(*painter.clip);
  }
  if (isSeen) {
    auto mask = [&](MaskStep step) {
      painter.maskStep = step;
      PaintOne(*part.graphic, painter);
      painter.maskStep = MaskStep::None;
    };
    if (part.shapeMask) mask(MaskStep::Open), ++painter.masks;
    for (Object* child : object.Children()) PaintTree(*child, painter, false);
    if (part.shapeMask) --painter.masks, mask(MaskStep::Close);
  }
  static_cast<Surroundings&>(painter) = around;
}

void PaintCanvas(const Canvas& canvas, Painter& painter) {
  painter.order = canvas.order;
  painter.distance = canvas.distance;
  painter.pixelsPerWorldUnit = canvas.PixelsPerUnit() / canvas.Owner().LocalScale().x;
  PaintTree(canvas.Owner(), painter, true);
}

Camera* CameraOf(const Canvas& canvas) { return canvas.camera.Lives() ? canvas.camera.Get() : nullptr; }

void PaintWorld(const Scenery& scenery, Painter& painter) {
  const Camera& camera = *painter.camera;
  Vec3 eye = camera.Owner().Position(), forward = camera.Owner().Rotation() * Vec3(0, 0, 1);
  bool isFlat = camera.projection == Projection::Flat;
  float lens = isFlat ? camera.height : 2 * std::tan(glm::radians(camera.fieldOfView) / 2);
  for (auto& [visible, canvas] : scenery.things) {
    int layer = visible->Owner().layer;
    if (!camera.layers.Has(layer)) continue;
    // On a canvas it has its place among the elements, unless that canvas's camera doesn't see it.
    Camera* own = canvas ? CameraOf(*canvas) : nullptr;
    if (canvas && (!own || own->layers.Has(layer))) continue;
    painter.order = visible->order;
    painter.distance = glm::dot(forward, visible->Owner().Position() - eye);
    painter.pixelsPerWorldUnit =
        painter.view.Pixels().y / (isFlat ? lens : lens * std::max(painter.distance, 0.01f));
    PaintOne(*visible, painter);
  }
}

// The upright rectangle around a frame, where the picture reaches from -1 to 1. Pixels cost too much for a
// long list.
Rect InPicture(const View& view, const Object& object, Rect frame) {
  Mat4 matrix = view.matrix * object.LocalToWorld();
  auto at = [&](float x, float y) {
    Vec4 clip = matrix[0] * x + matrix[1] * y + matrix[3];
    return Vec2(clip) / (clip.w == 0 ? 1e-6f : clip.w);
  };
  auto [low, high] = frame;
  return Around({at(low.x, low.y), at(low.x, high.y), at(high.x, high.y), at(high.x, low.y)});
}

// The view of the canvas that the children of one parent lie on. A long list asks for it thousands of times.
struct SiblingsView {
  const Object* parent = nullptr;
  std::optional<View> view;
};

// Whether the frame, or the place of an object without one, lies in some camera's picture.
bool IsInView(const Object& object, const Scenery& scenery, SiblingsView& last) {
  auto sees = [&](const View& view) {
    constexpr float Edge = 1 + 1e-6f;
    Rect seen = InPicture(view, object, object.LocalRect());
    return seen.low.x <= Edge && seen.low.y <= Edge && seen.high.x >= -Edge && seen.high.y >= -Edge;
  };
  if (!last.view || !last.parent || last.parent != object.Parent()) {
    const Canvas* canvas = Canvas::Of(object);
    last = {object.Parent(), canvas ? std::optional(canvas->Look()) : std::nullopt};
  }
  if (last.view) return sees(*last.view);
  return std::ranges::any_of(scenery.cameras, [&](const Camera* camera) {
    return camera->layers.Has(object.layer) && camera->ToScreen(object.Position()).z > 0 &&
           sees(camera->Look());
  });
}

struct Hit {
  Graphic* graphic = nullptr;
  int order = 0;
};

void FindIn(const Object& object, const View& view, Vec2 screen, int order, bool takesTaps, bool isRoot,
            Hit& hit) {
  if (!object.IsActive()) return;
  Part part(object);
  if (part.group) takesTaps = (part.group->ignoresParents || takesTaps) && part.group->blocksTaps;
  if (part.canvas && !isRoot) order += part.canvas->order;
  bool isCandidate =
      part.graphic && part.graphic->blocksTaps && takesTaps && (!hit.graphic || order >= hit.order);
  auto contains = [&](Rect frame) { return Contains(OnScreen(view, object, frame), screen); };
  if (isCandidate && contains(object.LocalRect())) hit = {part.graphic, order};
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

void CollectIn(const Object& object, const View& view, Setting setting, bool isRoot,
               std::vector<Stage::Element>& elements) {
  if (!object.IsActive()) return;
  Part part(object);
  if (part.group && part.group->GetAlpha() <= 0) return;
  if (part.group) setting.isOpaque &= part.group->blocksTaps && part.group->GetAlpha() >= 1;
  if (part.canvas && !isRoot) setting.height.second += part.canvas->order;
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

// What the camera draws, with a background for the first picture in the window: it covers what the last frame
// left.
View Stage::LookOf(const Camera* camera, bool& isCovered) {
  View view = camera ? camera->Look() : Canvas::TopView();
  if (!view.target && !std::exchange(isCovered, true) && !view.clear) view.clear = Colour{0, 0, 0, 1};
  return view;
}

bool Stage::Paint(bool always) {
  State& now = Now();
  Scenery& scenery = now.Fresh();
  bool isNew =
      always || now.paintsAgain || now.paintedAt != Object::Changes() || now.screen != Graphics::ScreenSize();
  if (!isNew) return false;
  now.paintedAt = Object::Changes();
  now.screen = Graphics::ScreenSize();
  now.paintsAgain = now.isAlive = false;
  auto paint = [&](DrawList& list, const View& view, const Camera* camera) {
    list.Clear();
    Painter painter(list, view, camera);
    if (camera) PaintWorld(scenery, painter);
    for (Canvas* canvas : scenery.canvases) {
      if (CameraOf(*canvas) == camera) PaintCanvas(*canvas, painter);
    }
    now.paintsAgain |= painter.asksAgain;
    now.isAlive |= painter.isAlive;
    Graphics::Prepare(view, list);
  };
  for (Camera* camera : scenery.cameras) paint(camera->list_, camera->Look(), camera);
  paint(now.top, Canvas::TopView(), nullptr);
  return true;
}

bool Stage::Draw(bool always) {
  State& now = Now();
  bool isNew = Paint(always);
  auto& cameras = now.scenery.cameras;
  bool hasPasses = !Camera::AnyDrawn().Empty() ||
                   std::ranges::any_of(cameras, [](Camera* camera) { return !camera->drawn.Empty(); });
  if (!isNew && !now.isAlive && !hasPasses) return false;
  Material::SetGlobal("_Time", float(Loop::Time()));
  int before = Graphics::Calls();
  bool isCovered = false;
  for (Camera* camera : cameras) {
    View view = LookOf(camera, isCovered);
    Graphics::Draw(view, camera->list_);
    camera->drawn(view);
    Camera::AnyDrawn()(*camera, view);
  }
  Graphics::Draw(LookOf(nullptr, isCovered), now.top);
  now.calls = Graphics::Calls() - before;
  return true;
}

void Stage::Open(Window& window) {
  State& now = Now();
  now.window = &window;
  now.paintsAgain = true;
  Loop::On(Phase::Layout, Arrange);
  Loop::On(Phase::Draw, [] {
    Window& window = *Now().window;
    if (!window.IsSeen() || Draw(false)) window.Show();
  });
}

void Stage::Arrange() {
  State& now = Now();
  // Members that hold cameras and canvases together may be written without notice.
  bool isNew = false;
  for (Camera* camera : now.Fresh().cameras) isNew |= camera->TakeChange();
  for (Canvas* canvas : now.scenery.canvases) isNew |= canvas->TakeChange();
  if (isNew) Object::NoteChange();
  // What comes into view may bring new things along, and they more.
  constexpr int MostRounds = 4;
  for (int round = 0; round < MostRounds; ++round) {
    Scenery& scenery = now.Fresh();
    for (Canvas* canvas : scenery.canvases) canvas->Fit();
    if (now.arrangedAt == Object::Changes()) return;
    Layout::Run(scenery.arrangers);
    // Frames have moved; the tree is the same.
    now.gatheredAt = now.arrangedAt = Object::Changes();
    auto watchers = std::vector<Handle<ViewWatcher>>(scenery.watchers.begin(), scenery.watchers.end());
    SiblingsView last;
    for (auto& watcher : watchers) {
      if (!watcher.Lives() || !watcher->IsActive()) continue;
      bool isInView = IsInView(watcher->Owner(), scenery, last);
      if (isInView == watcher->inView_) continue;
      watcher->inView_ = isInView;
      Loop::Guard("telling what is in view",
                  [&] { isInView ? watcher->OnEnterView() : watcher->OnLeaveView(); });
    }
  }
}

Graphic* Stage::Find(Vec2 screen) {
  auto found = FindAll(screen);
  return found.empty() ? nullptr : found.front();
}

std::vector<Graphic*> Stage::FindAll(Vec2 screen) {
  std::vector<Graphic*> found;
  auto& canvases = Now().Fresh().canvases;
  for (auto canvas = canvases.rbegin(); canvas != canvases.rend(); ++canvas) {
    Camera* camera = CameraOf(**canvas);
    if (camera && (!camera->IsActive() || camera->target)) continue;
    Hit hit;
    FindIn((*canvas)->Owner(), (*canvas)->Look(), screen, 0, true, true, hit);
    if (hit.graphic) found.push_back(hit.graphic);
  }
  return found;
}

void Stage::Collect(std::vector<Element>& elements) {
  elements.clear();
  auto& canvases = Now().Fresh().canvases;
  for (std::size_t i = 0; i < canvases.size(); ++i) {
    Camera* camera = CameraOf(*canvases[i]);
    if (camera && (!camera->IsActive() || camera->target)) continue;
    View view = canvases[i]->Look();
    const Object& sheet = canvases[i]->Owner();
    std::size_t first = elements.size();
    CollectIn(sheet, view, {.clip = {{-1, -1}, {1, 1}}, .height = {i, 0}}, true, elements);
    // A canvas covers the whole picture.
    Rect picture = Around(OnScreen(view, sheet, sheet.LocalRect()));
    auto toPixels = [&](Vec2 point) { return picture.low + (point + 1.0f) / 2.0f * picture.Size(); };
    for (; first < elements.size(); ++first) {
      Rect& place = elements[first].place;
      place = {toPixels(place.low), toPixels(place.high)};
    }
  }
}

std::optional<Rect> Stage::Seen(const Object& frame) {
  const Canvas* canvas = Canvas::Of(frame);
  if (!canvas || !frame.IsActive() || CanvasGroup::Around(frame).alpha <= 0) return std::nullopt;
  View view = canvas->Look();
  Rect seen = Common(Around(OnScreen(view, frame, frame.LocalRect())), {{0, 0}, Graphics::ScreenSize()});
  for (const Object* parent = frame.Parent(); parent; parent = parent->Parent()) {
    Part part(*parent);
    if (!part.rectMask && !part.shapeMask) continue;
    Rect hole = part.rectMask ? Inside(parent->LocalRect(), part.rectMask->inset) : parent->LocalRect();
    seen = Common(seen, Around(OnScreen(view, *parent, hole)));
  }
  return IsEmpty(seen) ? std::nullopt : std::optional(seen);
}

Pixels Stage::Shoot() {
  Draw(true);
  auto picture = Graphics::Read();
  // A program without a display may draw no other pictures, and would keep all textures that they needed.
  GraphicsCard::Sweep();
  return picture;
}

int Stage::Calls() { return Now().calls; }

Rect Stage::SafeArea() { return Now().safeArea; }

void Stage::SetSafeArea(Rect area) {
  Now().safeArea = area;
  Object::NoteChange();
}

}
