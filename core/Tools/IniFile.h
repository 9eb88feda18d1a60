#pragma once

// A text file of named sections with key=value lines, which people edit by hand:
//
//   # where to play
//   [Wire]
//   EntryHost=game.example
//
// Saving keeps what it finds: comments, blank lines and unknown entries stay where they are, known values are
// replaced, new ones added. A section can be read into an object and written from one by its member list.

#include <cstdint>
#include <filesystem>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "base/Dictionary.h"
#include "base/Enum.h"
#include "base/Format.h"
#include "base/Members.h"
#include "base/ParseNumber.h"
#include "base/Stream.h"
#include "base/Utf.h"

namespace Plist {

// "ini"
class いに {
public:
  using Map = base::Dictionary<std::string, std::string>;
  struct VR {
    std::string Name;
    Map Values = Map::Empty();
  };

  // A file that makes no sense from some place on.
  struct BrokenFile : std::runtime_error {
    // In English, for the terminal.
    std::string Reason;
    BrokenFile(const std::string& message, std::string reason)
        : std::runtime_error(message), Reason(std::move(reason)) {}
  };

  いに() = default;
  explicit いに(std::filesystem::path path) : fileName_(std::move(path)) {}

  // Replaces all sections by those of the file; a missing file changes nothing. Throws BrokenFile for a
  // malformed line or a section that comes twice, and keeps the sections before it.
  void Load();
  // The same from a stream, which is closed.
  void Load(base::Stream& stream);
  // Rewrites the file, or throws and leaves it whole: also when a name, key or value wouldn't read back as it
  // is. Does nothing without a path.
  void Save() const { Save(nullptr); }
  // Reads all: the file's lines without white space at both ends.
  std::vector<std::string> 全部読み込む() const;
  // The same of a stream, which is closed.
  static std::vector<std::string> 全部読み込む(base::Stream& fs);

  const base::Dictionary<std::string, VR>& Sections() const { return sections_; }
  Map& operator[](const std::string& name) { return sections_.At(name).Values; }
  // Whether there is such a section.
  bool ある(const std::string& name) const { return sections_.Contains(name); }
  // Removes a section and saves.
  void 削除(const std::string& name);

  // Stores values in a section: a map in place of what it held, an object beside it.
  void 保存(const std::string& name, Map map) { Section(name).Values = std::move(map); }
  template <base::HasMembers T> void 保存(const std::string& name, const T& object);
  // Restores them. An object's RestoreDefault, if it has one, comes first; a member whose text doesn't fit
  // keeps its value, and so do all when there is no such section.
  void 復元(const std::string& name, Map& map) const;
  template <base::HasMembers T> void 復元(const std::string& name, T& object) const;

  // Makes text of a value.
  template <class T> static std::string 文字にする(const T& value);
  // Makes a value of text. False, and no change, when the text doesn't fit.
  template <class T> static bool Read(std::string_view text, T& value);

private:
  void Parse(const std::vector<std::string>& lines);
  void Save(const std::string* removed) const;
  void RequireReadable() const;
  VR& Section(const std::string& name);
  template <class T> static bool ReadNumber(std::string_view text, T& value);

  std::filesystem::path fileName_;
  base::Dictionary<std::string, VR> sections_;
};

template <base::HasMembers T> void いに::保存(const std::string& name, const T& object) {
  auto& values = Section(name).Values;
  base::ForEachOwnMember<T>([&](auto member) {
    if constexpr (!std::is_same_v<decltype(member), base::Hole>) {
      values[std::string(member.name)] = 文字にする(member.of(object));
    }
  });
}

template <base::HasMembers T> void いに::復元(const std::string& name, T& object) const {
  if constexpr (requires { object.RestoreDefault(); }) object.RestoreDefault();
  auto* section = sections_.Find(name);
  if (!section) return;
  base::ForEachOwnMember<T>([&](auto member) {
    if constexpr (!std::is_same_v<decltype(member), base::Hole>) {
      if (auto* text = section->Values.Find(std::string(member.name))) Read(*text, member.of(object));
    }
  });
}

template <class T> std::string いに::文字にする(const T& value) {
  if constexpr (std::is_same_v<T, base::DateTime>) {
    return base::ToText(value, "MM/dd/yyyy HH:mm:ss");
  } else {
    return base::ToText(value);
  }
}

template <class T> bool いに::Read(std::string_view text, T& value) {
  if constexpr (std::is_convertible_v<const T&, std::string_view>) {
    value = T(text);
    return true;
  } else if constexpr (std::is_same_v<T, bool>) {
    bool isTrue = base::SameLetters(text, "True");
    if (!isTrue && !base::SameLetters(text, "False")) return false;
    value = isTrue;
    return true;
  } else if constexpr (std::is_enum_v<T>) {
    // A number, a name, or several names with commas.
    auto number = std::underlying_type_t<T>(value);
    if (!ReadNumber(text, number)) {
      number = 0;
      for (auto& name : base::Split(text, ",")) {
        auto one = base::ParseEnum<T>(base::Trim(name), false);
        if (!one) return false;
        number |= std::underlying_type_t<T>(*one);
      }
    }
    value = T(number);
    return true;
  } else {
    static_assert(std::is_same_v<T, int16_t> || std::is_same_v<T, int32_t> || std::is_same_v<T, int64_t> ||
                      std::is_floating_point_v<T>,
                  "この型知らない: settings are texts, numbers, truths and enumerations");
    return ReadNumber(text, value);
  }
}

template <class T> bool いに::ReadNumber(std::string_view text, T& value) {
  // Settings may be written with a plus sign.
  auto number = base::ParseNumber<T>(text.substr(text.starts_with('+')));
  value = number.value_or(value);
  return number.has_value();
}

}
