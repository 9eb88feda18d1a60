#pragma once

// What lies where on the screen, for input and for tests. It asks the canvases themselves: which element a
// tap meets, which ones there are, how much of a frame is to be seen. Masks, scrolled parts and groups count
// as they do in the picture. What stands in the world isn't on the map.
//
//   if (ScreenMap::Find(pixel) == &label) ...   // nothing lies over the label there

#include <cstddef>
#include <optional>
#include <utility>
#include <vector>

#include "engine/Core/Object.h"

namespace engine {

class Graphic;

class ScreenMap {
public:
  // The topmost canvas element under these pixels that blocks taps, null if there is none.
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
};

}
