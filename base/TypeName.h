#pragma once

#include <string>
#include <typeinfo>

namespace base {

// As the source spells it, with its namespaces: "VORN::UserInfo".
std::string TypeName(const std::type_info& type);

}
