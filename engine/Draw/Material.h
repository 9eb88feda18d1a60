#pragma once

// How pixels get their colour. A material names a shader and carries the values that the shader asks for by
// name; what it doesn't carry comes from the values set for all shaders, then from the shader itself.
// Elements that hold the same material share it: a change shows on all of them, and they can be drawn
// together. Copy gives an own one.
//
// Built in: "Sprite" (no values), "Unified" (five effects), "Hologram", "Blur", "Blurred" (shows the blurred
// picture behind an element), "Zelk/ZelkVideo". BuiltInShaders.cpp tells what each reads.

#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "base/Enum.h"
#include "engine/Draw/Texture.h"

namespace engine {

// A value's name, looked up once: make it where it is used often.
struct Property {
  int id;

  Property(std::string_view name);
  Property(const char* name) : Property(std::string_view(name)) {}
  const std::string& Name() const;
  auto operator<=>(const Property&) const = default;
};

using ShaderValue = std::variant<float, Vec4, std::vector<Vec4>, std::shared_ptr<Texture>>;

// How a picture meets what lies below it.
ENUM(Blend, Normal, Add, Multiply, Screen, Replace)

class Material {
public:
  explicit Material(std::string_view shader, Blend blend = Blend::Normal) : blend(blend), shader_(shader) {}
  std::shared_ptr<Material> Copy() const { return std::make_shared<Material>(*this); }

  const std::string& Shader() const { return shader_; }
  std::string name;
  Blend blend;

  void Set(Property property, ShaderValue value) { values_[property] = std::move(value); }
  // Null when the material doesn't carry it.
  const ShaderValue* Find(Property property) const;
  // 0 when absent or of another kind.
  float GetFloat(Property property) const;
  Vec4 GetVector(Property property) const;

  // A keyword switches a part of the shader on.
  void SetKeyword(std::string_view keyword, bool on);
  bool HasKeyword(std::string_view keyword) const { return keywords_.contains(keyword); }
  const std::set<std::string, std::less<>>& Keywords() const { return keywords_; }

  // For all shaders that read this name. `_Time` is the game's time in seconds and set by the main loop.
  static void SetGlobal(Property property, ShaderValue value);
  static const ShaderValue* FindGlobal(Property property);

  // Adds a shader: GLSL with its uniforms and a function `vec4 Paint()`, beside what BuiltInShaders.cpp
  // offers all.
  static void AddShader(std::string_view name, std::string_view source);

private:
  std::string shader_;
  std::map<Property, ShaderValue> values_;
  std::set<std::string, std::less<>> keywords_;
};

}
