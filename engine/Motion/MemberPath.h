#pragma once

#include <string_view>

#include "engine/Core/Object.h"
#include "engine/Motion/Tween.h"

namespace engine {

class Bundle;

// A member somewhere below an object, found once by its path (see Clip.h) and then written each frame.
class MemberPath {
public:
  // Throws std::invalid_argument when there is no such, or when it doesn't take so many numbers (0: a word).
  MemberPath(Object& root, std::string_view path, int count);

  void Write(const Vec4& numbers);
  void Write(const std::string& word, Bundle& bundle);

private:
  Handle<Object> object_;
  // The object's own measure, or a component's member; neither: whether the object is shown.
  const Movable* measure_ = nullptr;
  Handle<Component> component_;
  const ComponentField* field_ = nullptr;
  int first_ = 0, count_ = 0;
};

// Calls an operation that is written as `Path:Component.Operation(argument)`, `Component.Operation` on the
// root itself. Unless `runs`, it only looks whether it is there. Throws std::invalid_argument.
void CallOperation(Object& root, std::string_view call, bool runs = true);

}
