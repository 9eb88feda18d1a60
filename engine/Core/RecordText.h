#pragma once

// A record as one text, in templates and in the events of clips: its members by their names. Semicolons join
// the numbers of one member.
//
//   event  .  EffectEvent.EffectExec(EffectName=Fx_Explosion,Move=0;1;0)

#include <algorithm>
#include <optional>

#include "base/Members.h"
#include "engine/Core/FieldText.h"

namespace engine {

// Members that the text leaves out keep their defaults. Throws std::invalid_argument for one that there
// isn't.
template <base::HasMembers V> V ReadRecord(std::string_view text, const FieldContext& context = {}) {
  V record;
  for (auto& entry : ReadEntries(text)) {
    auto sign = std::min(entry.find('='), entry.size());
    std::string value = entry.substr(std::min(sign + 1, entry.size()));
    std::ranges::replace(value, ';', ' ');
    bool isKnown = false;
    base::ForEachMember<V>([&](auto member) {
      if (member.name != entry.substr(0, sign)) return;
      FieldText<typename decltype(member)::Type>::Read(member.of(record), value, context);
      isKnown = true;
    });
    if (!isKnown) throw std::invalid_argument("no such member: " + entry);
  }
  return record;
}

template <base::HasMembers V> struct FieldText<std::optional<V>> {
  static void Read(std::optional<V>& value, std::string_view text, const FieldContext& context) {
    value = ReadRecord<V>(text, context);
  }
};

}
