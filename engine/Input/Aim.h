#pragma once

// Which press was meant. Between seeing something and touching it a finger needs a moment, and screens also
// change by themselves: what lies under the finger when it comes down may not be what it was sent to. So Aim
// remembers what the canvases showed in the last half second, where the last click fell, and which rows have
// got another entry since. A press that falls on something that wasn't there when the player aimed is paused:
// it presses nothing.
//
// Input owns the only one. It tells Aim of each frame and each click, and asks before each press.

#include <deque>
#include <vector>

#include "engine/Input/ClickPause.h"
#include "engine/View/ScreenMap.h"

namespace engine {

class Aim {
public:
  // The way that makes a tap a drag, as a fraction of the screen's shorter side: about the width of a
  // fingertip's trembling.
  static constexpr float DragWay = 0.015f;
  // A way across the screen in that measure.
  static float Way(Vec2 from, Vec2 to);

  // At the beginning of each frame: what the last one has shown.
  void NotePicture();
  // Before anybody answers the click.
  void NoteClick(Vec2 place);
  // See Input::Replaced.
  void NoteReplaced(Object& object);

  // See Input::IsPaused.
  bool IsPaused(const Object& control, Vec2 place) const;

private:
  struct Click {
    Vec2 place{0, 0};
    // The second is that of the picture that was clicked.
    double time = 0, seen = 0;
    ClickPause pause;
  };
  // What the canvases showed from a moment on. All are kept that a press may still ask for.
  struct Picture {
    double time = 0;
    uint64_t changes = 0;
    std::vector<ScreenMap::Element> elements;
  };
  struct Replacement {
    Handle<Object> object;
    // Until then it takes no press, and after that none near the last click.
    double until = 0;
    ClickPause pause;
  };

  bool WasSeen(const Object& control, Vec2 place, double time) const;
  bool IsNew(const Object& control, Vec2 place) const;
  bool IsReplaced(const Object& control, Vec2 place) const;

  Click lastClick_;
  std::deque<Picture> pictures_;
  std::vector<Replacement> replaced_;
};

}
