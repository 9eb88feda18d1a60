#pragma once

#include <deque>
#include <map>
#include <typeindex>

#include "engine/Core/Object.h"

namespace Vorn {

// Keeps components that a list doesn't show at the moment, hidden below its own object. The key is the type
// named in the call. A hidden pool neither takes nor gives.
class GameObjectPool : public engine::Component {
public:
  // For each type; what comes beyond it is destroyed. Negative for no limit.
  int32_t MaxPoolCount = -1;
  FIELDS(MaxPoolCount)

  template <class T> void AddObject(T* component) { Add(typeid(T), component); }
  // The oldest one, still hidden and still below the pool; null when there is none.
  template <class T> T* GetObject() { return static_cast<T*>(Take(typeid(T))); }
  // Destroy the pooled objects.
  template <class T> void Clear() { Destroy(gameObjects_[typeid(T)]); }
  void Clear();

private:
  using Queue = std::deque<engine::Handle<engine::Component>>;

  void Add(std::type_index type, engine::Component* component);
  engine::Component* Take(std::type_index type);
  static void Destroy(Queue& queue);

  std::map<std::type_index, Queue> gameObjects_;
};

}
