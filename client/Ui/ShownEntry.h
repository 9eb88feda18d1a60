#pragma once

// Which entry a row, cell or seat shows. Lists change by themselves, and would put another room, guest or
// gift under a finger. So whoever fills something that may have shown another entry tells what it shows now:
//
//   ShownEntry::Set(Owner(), guest.id);
//
// When that is another one, a press that is under way on it comes to nothing, and for a moment none begins
// there (Input::Replaced). ShowEntries.h tells it for its rows.

#include <optional>
#include <string>

#include "engine/Core/Object.h"

namespace Vorn {

class ShownEntry : public engine::Component {
public:
  // `entry` is a number or a text that tells it from the others, a record whose member Id or id does, or
  // something that points to one of these.
  template <class T> static void Set(engine::Object& row, const T& entry) { SetKey(row, KeyOf(entry)); }

private:
  static void SetKey(engine::Object& row, std::string key);

  template <class T> static std::string KeyOf(const T& entry) {
    if constexpr (std::is_integral_v<T> || std::is_enum_v<T>) {
      return std::to_string(int64_t(entry));
    } else if constexpr (std::is_convertible_v<const T&, std::string>) {
      return entry;
    } else if constexpr (requires { entry.Id; }) {
      return KeyOf(entry.Id);
    } else if constexpr (requires { entry.id; }) {
      return KeyOf(entry.id);
    } else {
      static_assert(requires { *entry; }, "Name the member that tells this entry from the others");
      return entry ? KeyOf(*entry) : "";
    }
  }

  // None before the first entry.
  std::optional<std::string> key_;
};

}
