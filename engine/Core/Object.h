#pragma once

// The tree of everything that is on screen or could be. An object has a name, a place among its siblings, a
// position, turn and scale relative to its parent, and components that make it do something. Objects on a
// canvas also have a frame: a rectangle that is tied to its parent's by anchors.
//
// Destroying an object takes it out of the tree at once: no search, no layout, no tap finds it, its routines
// and listeners are gone. Its memory, and with it every handle, goes when the frame ends.

#include <array>
#include <concepts>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/Core/Component.h"
#include "engine/Core/ComponentType.h"
#include "engine/Core/Vectors.h"

namespace engine {

// How a canvas object's rectangle follows its parent's. Anchors are fractions of the parent, the offset leads
// from the anchors' reference point to the object's pivot, `size` is added to what the anchors span.
struct Anchoring {
  Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f};
  Vec2 pivot{0.5f, 0.5f};
  Vec2 offset{0, 0};
  Vec2 size{100, 100};
};

class Object final : public Entity {
public:
  // An object of the present scene, or a child of `parent`. It is shown at once.
  static Object& Create(std::string_view name, Object* parent = nullptr);
  // An object that sleeps, with all that is put below it, until WakeUp: for trees that are built piece by
  // piece.
  static Object& Prepare(std::string_view name);
  // Puts a prepared object in its place (null: the present scene) and wakes it.
  void WakeUp(Object* parent);

  // A copy of the whole tree, named like the original with "(Clone)". References that lead to a part of the
  // tree lead to the copy's part; listeners, routines and tweens stay with the original.
  Object& Copy(Object* parent = nullptr) const;

  void Destroy();
  // Survives scene changes from now on; only for objects without a parent.
  void KeepOverScenes();

  const std::string& Name() const { return name_; }
  void SetName(std::string_view name) { name_ = name; }

  // Shown or hidden by itself, and whether all parents are shown too.
  void SetActive(bool active);
  bool ActiveSelf() const { return activeSelf_; }
  bool IsActive() const { return active_; }

  // The tree. Parents of a scene's topmost objects are none.
  Object* Parent() const;
  void SetParent(Object* parent, bool keepWorldPlace = false);
  const std::vector<Object*>& Children() const { return children_; }
  Object* Child(std::size_t index) const { return index < children_.size() ? children_[index] : nullptr; }
  // A direct child, or one further down by a path such as "Header/Name".
  Object* Child(std::string_view path) const;
  // The first object of that name anywhere below, hidden ones included.
  Object* FindBelow(std::string_view name) const;
  std::size_t SiblingIndex() const;
  void SetSiblingIndex(std::size_t index);
  void MoveToFirst() { SetSiblingIndex(0); }
  void MoveToLast() { SetSiblingIndex(std::size_t(-1)); }
  bool IsBelow(const Object& other) const;

  // Components.
  template <std::derived_from<Component> T> T& Add() { return static_cast<T&>(Add(TypeOf<T>())); }
  Component& Add(const ComponentType& type);
  // The first of that type, null if there is none.
  template <class T> T* Get() const {
    for (Component* component : components_) {
      if (component->IsDestroyed()) continue;
      if (T* found = dynamic_cast<T*>(component)) return found;
    }
    return nullptr;
  }
  template <class T> T* GetInParents() const {
    for (const Object* object = this; object; object = object->parent_) {
      if (T* found = object->Get<T>()) return found;
    }
    return nullptr;
  }
  template <class T> std::vector<T*> GetAllBelow(bool withHidden = false) const {
    std::vector<T*> found;
    Walk(withHidden, [&](Object& object) {
      for (Component* component : object.components_) {
        if (component->IsDestroyed()) continue;
        if (T* match = dynamic_cast<T*>(component)) found.push_back(match);
      }
    });
    return found;
  }
  template <class T> T* GetBelow(bool withHidden = false) const {
    auto found = GetAllBelow<T>(withHidden);
    return found.empty() ? nullptr : found.front();
  }
  const std::vector<Component*>& Components() const { return components_; }

  // Calls visit(Object&) for this object and all below it, parents first.
  template <class Visitor> void Walk(bool withHidden, const Visitor& visit) const {
    if (destroyedOrHidden(withHidden)) return;
    visit(const_cast<Object&>(*this));
    for (std::size_t i = 0; i < children_.size(); ++i) children_[i]->Walk(withHidden, visit);
  }

  // The place relative to the parent, and in the world.
  Vec3 LocalPosition() const;
  void SetLocalPosition(Vec3 position);
  Quat LocalRotation() const { return rotation_; }
  void SetLocalRotation(Quat rotation);
  // Degrees about the three axes; z is the turn that one sees on a canvas.
  Vec3 LocalAngles() const;
  void SetLocalAngles(Vec3 degrees);
  Vec3 LocalScale() const { return scale_; }
  void SetLocalScale(Vec3 scale);
  Vec3 Position() const;
  void SetPosition(Vec3 position);
  Quat Rotation() const;
  void SetRotation(Quat rotation);
  const Mat4& LocalToWorld() const;
  Vec3 ToWorld(Vec3 local) const;
  // For a tree that is squeezed flat the nearest sensible point.
  Vec3 ToLocal(Vec3 world) const;

  // The frame on a canvas. Reading `Anchors` of an object without one gives the defaults.
  bool HasFrame() const { return anchoring_ != nullptr; }
  const Anchoring& Anchors() const;
  void SetAnchors(const Anchoring& anchoring);
  Vec2 Offset() const { return Anchors().offset; }
  void SetOffset(Vec2 offset);
  // The frame's size in its own units, however the anchors make it.
  Vec2 Size() const;
  void SetSize(Vec2 size);
  // In local units, the pivot lies at 0, 0.
  Rect LocalRect() const;
  // How far the frame's corners lie from their anchors: the lower left and the upper right one.
  Rect Insets() const;
  void SetInsets(Rect insets);
  // In the world: lower left, upper left, upper right, lower right.
  std::array<Vec3, 4> Corners() const;

  // Tags and layers group objects for searches and cameras; children don't inherit them.
  std::string tag;
  int layer = 0;

  // Grows with every change of any object's place, size or visibility: equal numbers, equal picture.
  static uint64_t Changes() { return changes_; }
  static void NoteChange() { ++changes_; }

private:
  friend class Component;
  friend class Loop;
  friend class Scenes;

  explicit Object(std::string_view name);
  ~Object() override;

  bool destroyedOrHidden(bool withHidden) const { return IsDestroyed() || (!withHidden && !active_); }
  void Attach(Object* parent, std::size_t index);
  void Detach();
  void UpdateActive();
  void MarkTreeDestroyed();
  void TearDown();
  void Moved();
  void Resized();
  Vec2 AnchorPoint() const;
  Object& CopyTree(std::unordered_map<const Entity*, Entity*>& copies) const;

  std::string name_;
  Object* parent_ = nullptr;
  std::vector<Object*> children_;
  std::vector<Component*> components_;
  Vec3 position_{0, 0, 0};
  Quat rotation_{1, 0, 0, 0};
  Vec3 scale_{1, 1, 1};
  std::unique_ptr<Anchoring> anchoring_;
  mutable Mat4 world_{1};
  mutable Vec2 size_{0, 0};
  mutable bool worldStale_ = true, sizeStale_ = true;
  bool activeSelf_ = true, active_ = false, isRoot_ = false;
  static uint64_t changes_;
};

template <class T>
void FieldText<Handle<T>>::Read(Handle<T>& value, std::string_view text, const FieldContext& context) {
  context.later([&value, path = std::string(text), context] {
    Object* object = ReadObject(path, context);
    if constexpr (std::is_same_v<T, Object>) {
      value = object;
    } else {
      T* component = object->Get<T>();
      if (!component) throw std::invalid_argument(path + " has no such component");
      value = component;
    }
  });
}

template <class T>
void FieldText<std::vector<Handle<T>>>::Read(std::vector<Handle<T>>& values, std::string_view text,
                                             const FieldContext& context) {
  context.later([&values, paths = std::string(text), context] {
    values.clear();
    for (Object* object : ReadObjects(paths, context)) {
      if constexpr (std::is_same_v<T, Object>) {
        values.emplace_back(object);
      } else {
        T* component = object->Get<T>();
        if (!component) throw std::invalid_argument(object->Name() + " has no such component");
        values.emplace_back(component);
      }
    }
  });
}

// Wraps a callback so that it does nothing once its owner is destroyed:
//
//   spinBox->SetSelectContentEvent(Bound(*this, [this](int32_t index) { Show(index); }));
template <class Function> auto Bound(Entity& owner, Function function) {
  return [life = owner.Life(), function = std::move(function)](auto&&... arguments) {
    if (!life.expired()) function(std::forward<decltype(arguments)>(arguments)...);
  };
}

}
