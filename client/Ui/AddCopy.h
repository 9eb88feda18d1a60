#pragma once

// Rows and cells are made from a hidden prototype: AddCopy puts a visible copy of it under a parent.

#include "engine/Core/Object.h"

namespace Vorn {

inline engine::Object& AddCopy(const engine::Object& prototype, engine::Object& parent) {
  engine::Object& copy = prototype.Copy(&parent);
  copy.SetActive(true);
  return copy;
}

// Copies the component's object and returns the copy's component.
template <class T>
  requires requires(T& component) { component.Owner(); }
T& AddCopy(T& prototype, engine::Object& parent) {
  return *AddCopy(prototype.Owner(), parent).template Get<T>();
}

}
