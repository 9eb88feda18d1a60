#pragma once

#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/Files/Assets.h"
#include "engine/Files/Template.h"

namespace Vorn {

// Builds a template that comes with the program, such as "ui/SimpleDialog", and returns the component that it
// is made for. Throws when there is no such template, or no such component in its topmost object.
template <class T> T& Instantiate(std::string_view path, engine::Object* parent = nullptr) {
  auto source = engine::Bundle::BuiltIn().FindTemplate(path);
  if (!source) throw std::runtime_error("no template " + std::string(path));
  engine::Object& object = source->Build(parent);
  if constexpr (std::is_same_v<T, engine::Object>) {
    return object;
  } else {
    if (T* component = object.Get<T>()) return *component;
    object.Destroy();
    throw std::runtime_error(std::string(path) + " is no " + engine::TypeOf<T>().name);
  }
}

}
