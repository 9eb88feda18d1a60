#pragma once

// The small languages of the tables' text columns.

#include <string_view>

#include "base/Enum.h"

namespace Battle {

// The member of that name, in any letters; another text gives the default.
template <base::NamedEnum E> E ToEnum(std::string_view name, E otherwise = E::None) {
  return base::ParseEnum<E>(name).value_or(otherwise);
}

}
