#include "core/Shared/Forms.h"

namespace VORN {

std::string Forms::NameOf(const std::type_info& type) {
  auto name = base::TypeName(type);
  for (std::string outer : {"VORN::", "server::", "base::", "(anonymous namespace)::"}) {
    if (name.starts_with(outer)) name.erase(0, outer.size());
  }
  for (size_t at; (at = name.find("::")) != name.npos;) name.replace(at, 2, ".");
  return name;
}

}
