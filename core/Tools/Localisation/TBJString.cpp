#include "core/Tools/Localisation/TBJString.h"

#include <cstdlib>
#include <cxxabi.h>
#include <memory>
#include <stdexcept>

#include <fmt/format.h>

#include "core/Tools/Debug/Debuggen.h"
#include "core/Tools/Localisation/LocaleManager.h"

namespace ﾛｹﾞーﾙ {
namespace {

std::string NameOf(const std::type_info& type) {
  std::unique_ptr<char, decltype(&std::free)> name(
      abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr), &std::free);
  return name ? name.get() : type.name();
}

}

base::Text TBJString::Value() const {
  if (Format.IsNull()) return FallbackValue;
  if (!FormattedValue.IsNull() && Locale == L::Current()) return FormattedValue;
  return L::_(*this);
}

void TBJString::FailEnum(const std::type_info& type, std::string_view value) {
  throw std::invalid_argument(fmt::format("{} に {} が無い", NameOf(type), value));
}

void TBJString::ReportEnum(const std::type_info& type, std::string_view value, std::string_view debugText) {
  ツール::Debuggen::LogError(fmt::format("\"{}\" enum({}) not found {}", value, NameOf(type), debugText));
}

}
