#pragma once

#include <filesystem>
#include <stdexcept>
#include <string>
#include <string_view>

#include "base/Enum.h"
#include "base/Format.h"
#include "base/Log.h"
#include "base/Text.h"

namespace Vorn {

struct Extentions {
  // "#FF7F00", of parts from 0 to 1.
  static std::string ToRGB(float red, float green, float blue);

  // The first member of that name, in whatever case. Without one the first throws std::invalid_argument, the
  // second answers with `def`.
  template <base::NamedEnum T> static T ToEnum(std::string_view opt) {
    if (auto value = base::ParseEnum<T>(opt)) return *value;
    throw std::invalid_argument(base::Format("{0} に {1} が無い", NameOf<T>(), opt));
  }
  template <base::NamedEnum T> static T ToEnum(std::string_view opt, T def, std::string_view debugText = "") {
    if (auto value = base::ParseEnum<T>(opt)) return *value;
    base::Log::Error(base::Format("\"{0}\" enum({1}) not found {2}", opt, NameOf<T>(), debugText));
    return def;
  }

  // Into a set; what it holds already changes nothing.
  template <class Set>
    requires(!requires { typename Set::mapped_type; })
  static void AddRange(Set& self, const auto& values) {
    self.insert(values.begin(), values.end());
  }
  // Into a dictionary; throws std::invalid_argument for a key that it holds already.
  template <class Map>
    requires requires { typename Map::mapped_type; }
  static void AddRange(Map& self, const auto& values) {
    for (auto& [key, value] : values) {
      if (!self.Add(key, value)) throw std::invalid_argument("The dictionary has that key");
    }
  }
  static bool IsEmpty(const auto& self) { return self.empty(); }
  static bool IsEmpty(const std::filesystem::path& dir) { return std::filesystem::is_empty(dir); }

  // Absent when there is no such file.
  static base::List<uint8_t> ReadFileToArray(const std::filesystem::path& file);
  // Deletes a protected file, too.
  static void HyperDelete(const std::filesystem::path& file);

private:
  // With its namespace, as the compiler spells it out: "… [T = Vorn::Kind]".
  template <class T> static std::string_view NameOf() {
    std::string_view name = __PRETTY_FUNCTION__;
    name.remove_prefix(name.rfind("T = ") + 4);
    return name.substr(0, name.size() - 1);
  }
};

}
