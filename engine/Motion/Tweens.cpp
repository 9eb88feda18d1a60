#include "engine/Motion/Tweens.h"

#include <cmath>
#include <memory>

#include "base/Utf.h"
#include "engine/Draw/Markup.h"

namespace engine {

namespace {

const Object& AsObject(const Entity& entity) { return static_cast<const Object&>(entity); }
Object& AsObject(Entity& entity) { return static_cast<Object&>(entity); }

constexpr Movable Place = {
    [](const Entity& target) { return Vec4(AsObject(target).LocalPosition(), 0); },
    [](Entity& target, const Vec4& place) { AsObject(target).SetLocalPosition(place); },
};
constexpr Movable Offset = {
    [](const Entity& target) { return Vec4(AsObject(target).Offset(), 0, 0); },
    [](Entity& target, const Vec4& offset) { AsObject(target).SetOffset(offset); },
};
constexpr Movable Pivot = {
    [](const Entity& target) { return Vec4(AsObject(target).Anchors().pivot, 0, 0); },
    [](Entity& target, const Vec4& pivot) {
      Anchoring anchoring = AsObject(target).Anchors();
      anchoring.pivot = pivot;
      AsObject(target).SetAnchors(anchoring);
    },
};
constexpr Movable Size = {
    [](const Entity& target) { return Vec4(AsObject(target).Size(), 0, 0); },
    [](Entity& target, const Vec4& size) { AsObject(target).SetSize(size); },
};
constexpr Movable Scale = {
    [](const Entity& target) { return Vec4(AsObject(target).LocalScale(), 0); },
    [](Entity& target, const Vec4& scale) { AsObject(target).SetLocalScale(scale); },
};
constexpr Movable Rotation = {
    [](const Entity& target) {
      Quat rotation = AsObject(target).LocalRotation();
      return Vec4(rotation.x, rotation.y, rotation.z, rotation.w);
    },
    [](Entity& target, const Vec4& turn) {
      AsObject(target).SetLocalRotation({turn.w, turn.x, turn.y, turn.z});
    },
};

constexpr uint8_t X = 1, Y = 2, Z = 4;

}

Tween MoveTo(Object& object, Vec3 place, float seconds) {
  return Tweens::To(object, Place, Vec4(place, 0), seconds);
}
Tween MoveXTo(Object& object, float x, float seconds) {
  return Tweens::To(object, Place, {x, 0, 0, 0}, seconds, X);
}
Tween MoveYTo(Object& object, float y, float seconds) {
  return Tweens::To(object, Place, {0, y, 0, 0}, seconds, Y);
}
Tween MoveZTo(Object& object, float z, float seconds) {
  return Tweens::To(object, Place, {0, 0, z, 0}, seconds, Z);
}
Tween MoveBy(Object& object, Vec3 way, float seconds) {
  return Tweens::Add(object, Place, Vec4(way, 0), seconds);
}
Tween Shake(Object& object, float strength, float seconds, ShakeStyle style) {
  return Tweens::Shake(object, Place, {strength, strength, 0, 0}, seconds, style);
}

Tween SlideTo(Object& frame, Vec2 offset, float seconds) {
  return Tweens::To(frame, Offset, Vec4(offset, 0, 0), seconds);
}
Tween SlideXTo(Object& frame, float x, float seconds) {
  return Tweens::To(frame, Offset, {x, 0, 0, 0}, seconds, X);
}
Tween SlideYTo(Object& frame, float y, float seconds) {
  return Tweens::To(frame, Offset, {0, y, 0, 0}, seconds, Y);
}
Tween PivotTo(Object& frame, Vec2 pivot, float seconds) {
  return Tweens::To(frame, Pivot, Vec4(pivot, 0, 0), seconds);
}
Tween SizeTo(Object& frame, Vec2 size, float seconds) {
  return Tweens::To(frame, Size, Vec4(size, 0, 0), seconds);
}

Tween ScaleTo(Object& object, Vec3 scale, float seconds) {
  return Tweens::To(object, Scale, Vec4(scale, 0), seconds);
}
Tween ScaleTo(Object& object, float scale, float seconds) { return ScaleTo(object, Vec3(scale), seconds); }

Tween TurnTo(Object& object, Vec3 degrees, float seconds) {
  Quat end(glm::radians(degrees));
  return Tweens::Turn(object, Rotation, {end.x, end.y, end.z, end.w}, seconds);
}
Tween TurnTo(Object& object, float degrees, float seconds) {
  return TurnTo(object, Vec3(0, 0, degrees), seconds);
}

Tween CountTo(Entity& owner, int64_t from, int64_t to, float seconds, std::function<void(int64_t)> show) {
  // Shares of the way: a float can't hold every large number.
  return Tweens::Count(owner, 0, 1, seconds, [from, to, show = std::move(show)](float share) {
    show(share >= 1 ? to : from + std::llround(double(to - from) * double(share)));
  });
}

Tween TypeText(Entity& owner, std::string text, float seconds, std::function<void(std::string)> show) {
  float length = float(base::Utf16Length(text));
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
  std::u32string characters = base::ToUtf32(text);
  std::size_t end = 0, passed = 0;
  while (end < characters.size()) {
    auto tag =
        characters[end] == U'<' ? Tag::Read(std::u32string_view(characters).substr(end)) : std::nullopt;
    std::size_t length = tag ? tag->length : 1;
    for (std::size_t i = end; i < end + length; ++i) passed += characters[i] > 0xFFFF ? 2 : 1;
    if (passed > units) break;
    end += length;
  }
  return base::ToUtf8(std::u32string_view(characters).substr(0, end));
}

Tween CallLater(Entity& owner, float seconds, std::function<void()> call) {
  return Tweens::Call(owner, std::move(call)).SetDelay(seconds);
}

}
