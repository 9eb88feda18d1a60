#pragma once

// Puts layout and drawing into the frame. Once a window stands, Stage::Open(window) is all that a program
// needs: from then on every frame arranges the canvases and shows a new picture if something has changed.
//
// It also knows what lies where on the screen, for input and for tests.

#include <optional>
#include <vector>

#include "engine/Draw/Window.h"
#include "engine/View/Camera.h"

namespace engine {

class Canvas;
class Graphic;

class Stage {
public:
  static void Open(Window& window);

  // The topmost canvas element under these pixels that blocks taps, null if there is none. Masks, scrolled
  // parts and groups are respected.
  static Graphic* Find(Vec2 screen);
  // The topmost one of each canvas that has one there, the topmost canvas first.
  static std::vector<Graphic*> FindAll(Vec2 screen);
  // A canvas element that blocks taps, where it is seen: the upright rectangle around it, cut by masks.
  struct Element {
    Handle<Object> object;
    Rect place;
    // Its canvas's number and its order in that; of equal ones the later covers the former.
    std::pair<std::size_t, int> height;
    // Nothing below it can be seen or tapped.
    bool isOpaque = false;
  };
  // All of them, also those whose group lets taps through.
  static void Collect(std::vector<Element>& elements);
  // The part of the screen, in pixels, in which an object's frame can be seen: none when it is hidden, masked
  // away, clear or outside. What others may cover doesn't count.
  static std::optional<Rect> Seen(const Object& frame);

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
