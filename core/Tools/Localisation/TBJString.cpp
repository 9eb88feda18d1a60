/*
 * Gives a text's current value, from the kept result where the language still matches and through
 * L otherwise, and reports names that no enum member has.
 */
#include "core/Tools/Localisation/TBJString.h"

#include <cstdlib>
#include <memory>
#include <stdexcept>

#include <fmt/format.h>

#include "base/Log.h"
#include "base/TypeName.h"
#include "core/Tools/Localisation/LocaleManager.h"

namespace ﾛｹﾞーﾙ {

base::Text TBJString::Value() const {
  // Null and empty differ: an empty format goes on to L::_, which looks the fallback up.
  if (Format.IsNull()) return FallbackValue;
  if (!FormattedValue.IsNull() && Locale == L::Current()) return FormattedValue;
  return L::_(*this);
}

void TBJString::FailEnum(const std::type_info& type, std::string_view value) {
  throw std::invalid_argument(fmt::format("{} に {} が無い", base::TypeName(type), value));
}

void TBJString::ReportEnum(const std::type_info& type, std::string_view value, std::string_view debugText) {
  base::Log::Error(fmt::format("\"{}\" enum({}) not found {}", value, base::TypeName(type), debugText));
}

}
