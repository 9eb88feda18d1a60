#pragma once

// Puts layout and drawing into the frame. Once a window stands, Stage::Open(window) is all that a program
// needs: from then on every frame arranges the canvases and shows a new picture if something has changed.

#include "engine/Draw/Window.h"
#include "engine/View/Camera.h"

namespace engine {

struct Scenery;

class Stage {
public:
  static void Open(Window& window);

  // All that makes the picture of this moment.
  static const Scenery& Present();
  // Arranges all canvases now instead of at the frame's end.
  static void Arrange();
  // Puts the next picture together ahead of its drawing. False when nothing has changed.
  static bool Paint(bool always = false);
  // The picture of this moment, as the window shows it.
  static Pixels Shoot();
  // How many draw calls the last picture took.
  static int Calls();

  // The part of the screen that no camera hole or rounded corner covers, as fractions.
  static Rect SafeArea();
  static void SetSafeArea(Rect area);

private:
  static bool Draw(bool always);
  static View LookOf(const Camera* camera, bool& isCovered);
};

}
