#pragma once

// How a template's text becomes a member's value. A type that components hold adds its own FieldText beside
// its declaration: a colour's role in the theme, a sprite's name, a clip.

#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "base/Enum.h"
#include "base/ParseNumber.h"
#include "base/Text.h"
#include "engine/Core/Entity.h"
#include "engine/Core/Vectors.h"

namespace engine {

class Bundle;
class Component;
class Object;

// What a reader can ask while a template is built.
struct FieldContext {
  // The object that the component sits on.
  Object* object = nullptr;
  // The topmost objects of the template.
  const std::vector<Object*>* roots = nullptr;
  // Runs when the whole tree stands, for references to parts that come later.
  std::function<void(std::function<void()>)> later;
  // A role of the theme ("accent", "title") as the text that it stands for; none when unknown.
  std::function<const std::string*(std::string_view role)> theme;
  // Where sprites, clips and the like are found by name.
  Bundle* bundle = nullptr;
};

// Throws std::invalid_argument.
float ReadNumber(std::string_view text);
// Numbers between blanks or commas; exactly as many as the span takes.
void ReadNumbers(std::string_view text, std::span<float> numbers);
Colour ReadColour(std::string_view text, const FieldContext& context);
// An object by its path below the template's root, or by "." for the own one; null after an error was thrown.
Object* ReadObject(std::string_view path, const FieldContext& context);

template <class T> inline constexpr bool IsHandle = false;
template <class T> inline constexpr bool IsHandle<Handle<T>> = true;

inline std::span<float> FieldNumbers(float& value) { return {&value, 1}; }
inline std::span<float> FieldNumbers(Vec2& value) { return {&value.x, 2}; }
inline std::span<float> FieldNumbers(Vec3& value) { return {&value.x, 3}; }
inline std::span<float> FieldNumbers(Vec4& value) { return {&value.x, 4}; }
inline std::span<float> FieldNumbers(Colour& value) { return {&value.r, 4}; }

template <class V> struct FieldText {
  static void Read(V& value, std::string_view text, [[maybe_unused]] const FieldContext& context) {
    if constexpr (std::is_same_v<V, bool>) {
      if (text != "true" && text != "false") throw std::invalid_argument("true or false expected");
      value = text == "true";
    } else if constexpr (base::NamedEnum<V>) {
      auto parsed = base::ParseEnum<V>(text);
      if (!parsed) throw std::invalid_argument("no such value: " + std::string(text));
      value = *parsed;
    } else if constexpr (std::is_integral_v<V>) {
      value = base::RequireNumber<V>(text);
    } else if constexpr (std::is_same_v<V, Colour>) {
      value = ReadColour(text, context);
    } else if constexpr (requires { FieldNumbers(value); }) {
      ReadNumbers(text, FieldNumbers(value));
    } else if constexpr (std::is_constructible_v<V, std::string>) {
      value = V(std::string(text));
    } else {
      throw std::invalid_argument("this member can't be written in a template");
    }
  }
};

// References are written as paths and found when the whole tree stands.
template <class T> struct FieldText<Handle<T>> {
  static void Read(Handle<T>& value, std::string_view text, const FieldContext& context);
};

// The entries of a list field, which stand between commas.
std::vector<std::string> ReadEntries(std::string_view text);
// The objects that a list of paths names; "Parent/*" stands for all children of Parent.
std::vector<Object*> ReadObjects(std::string_view paths, const FieldContext& context);

// "1,2,3" or "star-on,star-off". An empty entry keeps the type's default.
template <class V> struct FieldText<std::vector<V>> {
  static void Read(std::vector<V>& values, std::string_view text, const FieldContext& context) {
    values.clear();
    for (auto& entry : ReadEntries(text)) {
      V value{};
      if (!entry.empty()) FieldText<V>::Read(value, entry, context);
      values.push_back(std::move(value));
    }
  }
};

// "First,Second" or "Stars/*".
template <class T> struct FieldText<std::vector<Handle<T>>> {
  static void Read(std::vector<Handle<T>>& values, std::string_view text, const FieldContext& context);
};

}
