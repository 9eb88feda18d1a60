/*
 * Turns each named movement into a call of Tweens with the measure to change, the goal packed into
 * a Vec4 and, where only one axis moves, a mask. Counting and typing have no measure: they run a
 * number through Tweens::Count and pass what they make of it to a callback. TypeText asks
 * TypedPart for the visible text at each step.
 */
#include "engine/Motion/Tweens.h"

#include <cmath>

#include "base/Utf.h"
#include "engine/Draw/Markup.h"
#include "engine/Motion/Measures.h"

namespace engine {

namespace {

// Bit n stands for component n of the Vec4, so the zeros beside a single coordinate are not
// written.
constexpr uint8_t X = 1, Y = 2, Z = 4;

}

Tween MoveTo(Object& object, Vec3 place, float seconds) {
  return Tweens::To(object, Measures::Place, Vec4(place, 0), seconds);
}
Tween MoveXTo(Object& object, float x, float seconds) {
  return Tweens::To(object, Measures::Place, {x, 0, 0, 0}, seconds, X);
}
Tween MoveYTo(Object& object, float y, float seconds) {
  return Tweens::To(object, Measures::Place, {0, y, 0, 0}, seconds, Y);
}
Tween MoveZTo(Object& object, float z, float seconds) {
  return Tweens::To(object, Measures::Place, {0, 0, z, 0}, seconds, Z);
}
Tween MoveBy(Object& object, Vec3 way, float seconds) {
  return Tweens::Add(object, Measures::Place, Vec4(way, 0), seconds);
}
Tween Shake(Object& object, float strength, float seconds, ShakeStyle style) {
  // No depth, so the shake stays in the x-y plane.
  return Tweens::Shake(object, Measures::Place, {strength, strength, 0, 0}, seconds, style);
}

Tween SlideTo(Object& frame, Vec2 offset, float seconds) {
  return Tweens::To(frame, Measures::Offset, Vec4(offset, 0, 0), seconds);
}
Tween SlideXTo(Object& frame, float x, float seconds) {
  return Tweens::To(frame, Measures::Offset, {x, 0, 0, 0}, seconds, X);
}
Tween SlideYTo(Object& frame, float y, float seconds) {
  return Tweens::To(frame, Measures::Offset, {0, y, 0, 0}, seconds, Y);
}
Tween PivotTo(Object& frame, Vec2 pivot, float seconds) {
  return Tweens::To(frame, Measures::Pivot, Vec4(pivot, 0, 0), seconds);
}

Tween ScaleTo(Object& object, Vec3 scale, float seconds) {
  return Tweens::To(object, Measures::Scale, Vec4(scale, 0), seconds);
}
Tween ScaleTo(Object& object, float scale, float seconds) { return ScaleTo(object, Vec3(scale), seconds); }

Tween TurnTo(Object& object, Vec3 degrees, float seconds) {
  Quat end(glm::radians(degrees));
  // Packed as x, y, z, w, the order in which TweenPool::Apply unpacks it.
  return Tweens::Turn(object, Measures::Rotation, {end.x, end.y, end.z, end.w}, seconds);
}
Tween TurnTo(Object& object, float degrees, float seconds) {
  return TurnTo(object, Vec3(0, 0, degrees), seconds);
}

Tween CountTo(Entity& owner, int64_t from, int64_t to, float seconds, std::function<void(int64_t)> show) {
  // Shares of the way: a float can't hold every large number.
  return Tweens::Count(owner, 0, 1, seconds, [from, to, show = std::move(show)](float share) {
    // The end is returned as it is, free of rounding. From 10 to 20, a share of 0.26 shows 10 + 3
    // = 13.
    show(share >= 1 ? to : from + std::llround(double(to - from) * double(share)));
  });
}

Tween TypeText(Entity& owner, std::string text, float seconds, std::function<void(std::string)> show) {
  // Counted in the same units as in TypedPart, so the last step covers the whole text.
  float length = float(base::Utf16Length(text));
  // `shown` starts as a line break, not empty, so that an empty first part counts as new and
  // clears what stood there before.
  auto type = [text = std::move(text), show = std::move(show),
               shown = std::string("\n")](float units) mutable {
    std::string part = TypedPart(text, std::size_t(units));
    if (part == shown) return;
    shown = part;
    show(std::move(part));
  };
  return Tweens::Count(owner, 0, length, seconds, std::move(type)).SetEase(Ease::Linear);
}

std::string TypedPart(std::string_view text, std::size_t units) {
  // Whole characters, so a cut can't fall inside a UTF-8 sequence.
  std::u32string characters = base::ToUtf32(text);
  std::size_t end = 0, passed = 0;
  while (end < characters.size()) {
    auto tag =
        characters[end] == U'<' ? Tag::Read(std::u32string_view(characters).substr(end)) : std::nullopt;
    // A `<` that opens no readable tag counts as an ordinary character.
    std::size_t length = tag ? tag->length : 1;
    for (std::size_t i = end; i < end + length; ++i) passed += characters[i] > 0xFFFF ? 2 : 1;
    // Checked before `end` moves on, so a tag or a wide character is in completely or not at all.
    // If `<b>` is a tag, `a<b>c` gives `a` after 3 units and `a<b>` after 4.
    if (passed > units) break;
    end += length;
  }
  return base::ToUtf8(std::u32string_view(characters).substr(0, end));
}

Tween CallLater(Entity& owner, float seconds, std::function<void()> call) {
  // All the waiting is in the delay.
  return Tweens::Call(owner, std::move(call)).SetDelay(seconds);
}

}
