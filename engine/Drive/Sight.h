#pragma once

// The screen as a player finds it: by what is written there, or by the names that screens give their parts.
// Hidden, clear and cut-off things are not there; what merely lies under something else is, but can't be
// touched.

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Core/Object.h"

namespace engine {

class Label;

class Sight {
public:
  // The text without its tags and line ends, as it would be read out.
  static std::string Read(const Label& label);
  static std::string Plain(std::string_view text);
  // The first text on a control, or "".
  static std::string Caption(const Object& control);
  // All that is written on the screen, in the order in which it is drawn.
  static std::vector<Label*> Labels();
  // A sentence for each of them that is larger than its frame.
  static std::vector<std::string> CutTexts();
  // A sentence for each two of them whose letters lie on each other, with nothing that takes taps between.
  // Texts that fade don't count.
  static std::vector<std::string> CoveredTexts();

  // Texts that say exactly this; if none does, those that contain it.
  static std::vector<Label*> FindTexts(std::string_view text);
  // By name, or by the end of their path: "Header/Name".
  static std::vector<Object*> FindObjects(std::string_view name);
  // Where an object is seen, in pixels; none when it isn't.
  static std::optional<Rect> Place(const Object& object);

  // The n-th control, from 1 on, with that caption or in an object of that name, and a point at which a
  // finger reaches it. Throws DriveFailure with the reason why there is none.
  struct Target {
    Handle<Object> control;
    Vec2 point{0, 0};
  };
  static Target FindControl(std::string_view text, bool isCaption, int number);
  // All controls that answer and that a finger reaches.
  static std::vector<Target> Controls();

  // A place in design units, 1080 by 1920 with y down, in pixels; and a way.
  static Vec2 FromDesign(Vec2 place);
  static Vec2 ToDesign(Vec2 pixel);
  static Vec2 WayFromDesign(Vec2 way);
};

}
