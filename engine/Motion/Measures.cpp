/*
 * Pairs a reader with a writer for each of an object's own measures, so that code which knows only
 * entities and four numbers can move them. Measures with fewer numbers fill the rest with 0 when
 * read, and their writers pass the whole Vec4 on to the object's setter.
 */
#include "engine/Motion/Measures.h"

#include "engine/Core/Object.h"

namespace engine {

namespace {

// The cast isn't checked, so these measures may only be used with an entity that is an Object.
const Object& AsObject(const Entity& entity) { return static_cast<const Object&>(entity); }
Object& AsObject(Entity& entity) { return static_cast<Object&>(entity); }

}

const Movable Measures::Place = {
    [](const Entity& target) { return Vec4(AsObject(target).LocalPosition(), 0); },
    [](Entity& target, const Vec4& place) { AsObject(target).SetLocalPosition(place); },
};
const Movable Measures::Offset = {
    [](const Entity& target) { return Vec4(AsObject(target).Offset(), 0, 0); },
    [](Entity& target, const Vec4& offset) { AsObject(target).SetOffset(offset); },
};
const Movable Measures::Size = {
    [](const Entity& target) { return Vec4(AsObject(target).Size(), 0, 0); },
    [](Entity& target, const Vec4& size) { AsObject(target).SetSize(size); },
};
const Movable Measures::Pivot = {
    [](const Entity& target) { return Vec4(AsObject(target).Anchors().pivot, 0, 0); },
    [](Entity& target, const Vec4& pivot) {
      // The anchoring is written as a whole, so it is read first and only its pivot replaced; the
      // other settings stay as they are.
      Anchoring anchoring = AsObject(target).Anchors();
      anchoring.pivot = pivot;
      AsObject(target).SetAnchors(anchoring);
    },
};
const Movable Measures::Scale = {
    [](const Entity& target) { return Vec4(AsObject(target).LocalScale(), 0); },
    [](Entity& target, const Vec4& scale) { AsObject(target).SetLocalScale(scale); },
};
const Movable Measures::Rotation = {
    [](const Entity& target) {
      Quat rotation = AsObject(target).LocalRotation();
      // Stored as x, y, z, w, the order that Tweens::Turn expects.
      return Vec4(rotation.x, rotation.y, rotation.z, rotation.w);
    },
    [](Entity& target, const Vec4& turn) {
      // Here w comes first, unlike in the Vec4; mixing up the two orders would give another
      // rotation.
      AsObject(target).SetLocalRotation({turn.w, turn.x, turn.y, turn.z});
    },
};
const Movable Measures::Angles = {
    [](const Entity& target) { return Vec4(AsObject(target).LocalAngles(), 0); },
    [](Entity& target, const Vec4& degrees) { AsObject(target).SetLocalAngles(degrees); },
};

}
