/*
 * Turns value names into numbers and finds what a material, or the values for all shaders, carry
 * under them. A name gets its number at its first use and keeps it, so equal names give equal
 * Property objects and the maps compare numbers instead of text.
 */
#include "engine/Draw/Material.h"

#include <deque>
#include <mutex>
#include <unordered_map>

namespace engine {

namespace {

struct Names {
  std::mutex mutex;
  std::unordered_map<std::string, int> ids;
  // Keeps its elements in place, so that a name can be handed out by reference.
  std::deque<std::string> names;
};
Names& AllNames() {
  static Names names;
  return names;
}

std::map<Property, ShaderValue>& Globals() {
  static std::map<Property, ShaderValue> globals;
  return globals;
}

}

Property::Property(std::string_view name) {
  auto& all = AllNames();
  std::lock_guard lock(all.mutex);
  // The new number is the count of names so far, which is also the name's place in the deque:
  // after two names, the third gets 2. A known name keeps its number.
  auto [entry, isNew] = all.ids.try_emplace(std::string(name), int(all.names.size()));
  if (isNew) all.names.emplace_back(name);
  id = entry->second;
}

const std::string& Property::Name() const {
  auto& all = AllNames();
  std::lock_guard lock(all.mutex);
  return all.names[id];
}

const ShaderValue* Material::Find(Property property) const {
  auto found = values_.find(property);
  return found == values_.end() ? nullptr : &found->second;
}

float Material::GetFloat(Property property) const {
  auto* value = Find(property);
  // get_if gives null for a value of another kind, so a Vec4 under this name reads as 0.
  auto* number = value ? std::get_if<float>(value) : nullptr;
  return number ? *number : 0;
}

Vec4 Material::GetVector(Property property) const {
  auto* value = Find(property);
  auto* vector = value ? std::get_if<Vec4>(value) : nullptr;
  return vector ? *vector : Vec4(0);
}

void Material::SetKeyword(std::string_view keyword, bool on) {
  if (on) {
    keywords_.emplace(keyword);
  } else if (auto found = keywords_.find(keyword); found != keywords_.end()) {
    keywords_.erase(found);
  }
}

void Material::SetGlobal(Property property, ShaderValue value) { Globals()[property] = std::move(value); }

const ShaderValue* Material::FindGlobal(Property property) {
  auto found = Globals().find(property);
  return found == Globals().end() ? nullptr : &found->second;
}

}
