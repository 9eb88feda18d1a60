/*
 * Parks components in a queue for each type, first in, first out. The queues hold handles, so
 * objects destroyed elsewhere are noticed before use.
 */
#include "client/Common/Lists/GameObjectPool.h"

namespace Vorn {

void GameObjectPool::Add(std::type_index type, engine::Component* component) {
  if (!component || component->IsDestroyed() || !Owner().IsActive()) return;
  Queue& queue = gameObjects_[type];
  // A limit of 0 therefore destroys whatever is handed in, while a negative one skips the check.
  if (MaxPoolCount >= 0 && queue.size() >= std::size_t(MaxPoolCount)) return component->Owner().Destroy();
  component->Owner().SetActive(false);
  component->Owner().SetParent(&Owner());
  queue.push_back(component);
}

engine::Component* GameObjectPool::Take(std::type_index type) {
  Queue& queue = gameObjects_[type];
  // An inactive pool returns null and keeps its queue for later.
  if (!Owner().IsActive() || queue.empty()) return nullptr;
  auto oldest = queue.front();
  queue.pop_front();
  return oldest.Lives() ? oldest.Get() : nullptr;
}

void GameObjectPool::Clear() {
  for (auto& [type, queue] : gameObjects_) Destroy(queue);
  gameObjects_.clear();
}

void GameObjectPool::Destroy(Queue& queue) {
  for (auto& component : queue) {
    if (component.Lives()) component->Owner().Destroy();
  }
  queue.clear();
}

}
