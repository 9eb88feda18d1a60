#pragma once

// The movements. See Tween.h for what can be added to each.

#include <string>

#include "engine/Core/Object.h"
#include "engine/Motion/Tween.h"

namespace engine {

// An object's place relative to its parent.
Tween MoveTo(Object& object, Vec3 place, float seconds);
Tween MoveXTo(Object& object, float x, float seconds);
Tween MoveYTo(Object& object, float y, float seconds);
Tween MoveZTo(Object& object, float z, float seconds);
// Adds to whatever else moves the object.
Tween MoveBy(Object& object, Vec3 way, float seconds);
// Swings about the present place; a kill brings the object back there.
Tween Shake(Object& object, float strength, float seconds, ShakeStyle style = {});

// A frame's offset from its anchors.
Tween SlideTo(Object& frame, Vec2 offset, float seconds);
Tween SlideXTo(Object& frame, float x, float seconds);
Tween SlideYTo(Object& frame, float y, float seconds);
Tween PivotTo(Object& frame, Vec2 pivot, float seconds);

Tween ScaleTo(Object& object, Vec3 scale, float seconds);
Tween ScaleTo(Object& object, float scale, float seconds);
// The short way to these angles. One angle is the turn that one sees on a canvas.
Tween TurnTo(Object& object, Vec3 degrees, float seconds);
Tween TurnTo(Object& object, float degrees, float seconds);

// Hands `show` each number on the way, rounded.
Tween CountTo(Entity& owner, int64_t from, int64_t to, float seconds, std::function<void(int64_t)> show);
// Hands `show` the text as far as it has been typed, evenly by UTF-16 units. Tags take their time but come
// whole.
Tween TypeText(Entity& owner, std::string text, float seconds, std::function<void(std::string)> show);
// The part of a text that stands after so many units.
std::string TypedPart(std::string_view text, std::size_t units);

Tween CallLater(Entity& owner, float seconds, std::function<void()> call);

}
