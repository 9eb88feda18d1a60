/*
 * Demangles a runtime type's name and frees the malloc'd buffer itself, with the raw name as
 * fallback.
 */
#include "base/TypeName.h"

#include <cstdlib>
#include <memory>

#include <cxxabi.h>

namespace base {

std::string TypeName(const std::type_info& type) {
  std::unique_ptr<char, decltype(&std::free)> name(
      abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr), &std::free);
  return name ? name.get() : type.name();
}

}
