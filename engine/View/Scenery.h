#pragma once

#include <cstdint>
#include <vector>

#include "engine/Core/Object.h"

namespace engine {

class Arranger;
class Camera;
class Canvas;
class CanvasGroup;
class Graphic;
class RectMask;
class ShapeMask;
class ViewWatcher;
class Visible;

// What a component is to the picture. Remembered by its type, so that thousands are told apart without casts.
enum Role : uint32_t {
  IsVisible = 1,
  IsGraphic = 2,
  IsGroup = 4,
  IsRectMask = 8,
  IsShapeMask = 16,
  IsCanvas = 32,
  IsCamera = 64,
  IsArranger = 128,
  IsLayoutElement = 256,
  IsWatcher = 512,
};
uint32_t RolesOf(Component& component);

// What an object's components say about its part of the picture.
struct PicturePart {
  Visible* visible = nullptr;
  int visibles = 0;
  Graphic* graphic = nullptr;
  const CanvasGroup* group = nullptr;
  const RectMask* rectMask = nullptr;
  const ShapeMask* shapeMask = nullptr;
  const Canvas* canvas = nullptr;

  explicit PicturePart(const Object& object);
};

// All shown components that make the picture, gathered anew when something in the tree has changed.
struct Scenery {
  // In the order in which they draw.
  std::vector<Camera*> cameras;
  // The outermost ones, from the lowest to the topmost.
  std::vector<Canvas*> canvases;
  // What is seen beside the graphics, with its canvas, if it lies on one.
  struct Thing {
    Visible* visible;
    Canvas* canvas;
  };
  std::vector<Thing> things;
  // Parents come before their children.
  std::vector<Arranger*> arrangers;
  std::vector<ViewWatcher*> watchers;

  void Gather();

private:
  void Gather(Object& object, Canvas* canvas);
};

}
