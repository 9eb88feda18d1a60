#pragma once

// Looks along its object's z axis and draws what it sees: everything in the world whose layer it knows, and
// the canvases that are bound to it. Cameras draw one after the other, the higher order over the lower;
// canvases without a camera come last.
//
// Places on the screen are pixels from its lower left corner; their z is the distance from the camera.

#include <memory>
#include <optional>

#include "base/Event.h"
#include "engine/Core/Object.h"
#include "engine/Draw/Graphics.h"
#include "engine/View/Layers.h"

namespace engine {

ENUM(Projection, Perspective, Flat)

class Camera : public Component {
public:
  Camera();
  ~Camera() override;

  Projection projection = Projection::Perspective;
  // Degrees from the lower to the upper edge.
  float fieldOfView = 60;
  // Without perspective: how much of the world lies between the lower and the upper edge. 1920 makes a unit
  // as large as on the canvases.
  float height = 1920;
  float nearest = 0.3f, farthest = 5000;
  Layers layers;
  int order = 0;
  // Paints the background over what earlier cameras drew; else the picture is added to theirs.
  bool clears = true;
  Colour background{0, 0, 0, 1};
  // The part of the target that is drawn: left, lower edge, width and height as fractions.
  Vec4 part{0, 0, 1, 1};
  // Draws into a picture of that size, made when the camera is first shown, instead of the window.
  Vec2 picture{0, 0};
  FIELDS(projection, fieldOfView, height, nearest, farthest, layers, order, clears, background, part, picture)

  // None is the window.
  std::shared_ptr<RenderTarget> target;

  View Look() const;
  Vec3 ToScreen(Vec3 world) const;
  Vec3 ToWorld(Vec3 screen) const;

  // Raised when a camera's picture stands, for passes that change or copy it (Graphics::Copy and Blit). First
  // the camera's own event, then the one of all cameras.
  base::Event<const View&> drawn;
  static base::Event<Camera&, const View&>& AnyDrawn();

  // The camera tagged "MainCamera", else the lowest one that draws into the window; null when there is none.
  static Camera* Main();

  void OnCreated() override;

private:
  friend class Stage;
  // Whether members were changed since the last call, which nobody else notices.
  bool TakeChange();

  DrawList list_;
  // What the last picture was made with.
  View look_;
  Layers seenLayers_;
  int seenOrder_ = 0;
};

}
