#pragma once

// Scene objects and their components die when the game says so, not when the last user lets go. So nobody
// keeps a bare pointer to one over a frame: a Handle reaches the entity until the frame in which it was
// destroyed has ended, and reads as none from then on. `Lives` is false at once.

#include <cstdint>
#include <memory>
#include <stdexcept>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "base/Event.h"

namespace engine {

class Entity {
public:
  Entity();
  Entity(const Entity&) = delete;
  Entity& operator=(const Entity&) = delete;
  virtual ~Entity();

  bool IsDestroyed() const { return destroyed_; }
  // Ends with the entity; listeners that hold it fall then.
  base::Lifeline Life();

  uint32_t Slot() const { return slot_; }
  static uint32_t Generation(uint32_t slot) { return Generations()[slot]; }

protected:
  void MarkDestroyed() { destroyed_ = true, life_.reset(); }

private:
  static std::vector<uint32_t>& Generations();

  std::shared_ptr<const void> life_;
  uint32_t slot_;
  bool destroyed_ = false;
};

struct NoEntity : std::logic_error {
  // The type of the handle that was used.
  explicit NoEntity(const std::type_info& handle);
};

template <class T> class Handle {
public:
  using Type = T;

  Handle() = default;
  Handle(std::nullptr_t) {}
  Handle(T* entity) : entity_(entity) {
    if (!entity) return;
    slot_ = entity->Slot();
    generation_ = Entity::Generation(slot_);
  }
  Handle(T& entity) : Handle(&entity) {}
  template <class Derived>
    requires std::is_convertible_v<Derived*, T*>
  Handle(const Handle<Derived>& other) : Handle(other.Get()) {}

  T* Get() const { return entity_ && Entity::Generation(slot_) == generation_ ? entity_ : nullptr; }
  explicit operator bool() const { return Get() != nullptr; }
  bool Lives() const {
    T* entity = Get();
    return entity && !entity->IsDestroyed();
  }
  // Throw NoEntity where a pointer would crash.
  T* operator->() const { return &**this; }
  T& operator*() const {
    if (T* entity = Get()) return *entity;
    throw NoEntity(typeid(Handle));
  }
  friend bool operator==(const Handle& a, const Handle& b) { return a.Get() == b.Get(); }

private:
  T* entity_ = nullptr;
  uint32_t slot_ = 0, generation_ = 0;
};

}
