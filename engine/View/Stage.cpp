#include "engine/View/Stage.h"

#include <cmath>
#include <set>

#include "base/Log.h"
#include "engine/Core/Loop.h"
#include "engine/Draw/GraphicsCard.h"
#include "engine/Ui/Canvas.h"
#include "engine/Ui/CanvasGroup.h"
#include "engine/Ui/Graphic.h"
#include "engine/Ui/Layout.h"
#include "engine/Ui/Masks.h"
#include "engine/View/Frames.h"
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
  PicturePart part(object);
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

const Scenery& Stage::Present() { return Now().Fresh(); }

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
