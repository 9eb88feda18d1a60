#include "core/Shared/Ref.h"

#include <cstdlib>
#include <string>

#include <cxxabi.h>

namespace VORN {

static std::string TypeName(const std::type_info& type) {
  std::unique_ptr<char, decltype(&std::free)> name(
      abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr), &std::free);
  return name ? name.get() : type.name();
}

AbsentRecord::AbsentRecord(const std::type_info& type)
    : std::runtime_error("There is no " + TypeName(type)) {}

}
