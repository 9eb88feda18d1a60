#include "core/QueltoSharp/Binding/Names.h"

#include <algorithm>
#include <cstddef>

namespace {

#define NAME(ordinal, name) std::string_view(::native::exports::name),
#define ENTRY(ordinal, name, result, arguments) NAME(ordinal, name)
constexpr std::string_view Core[] = {
#include "native/api/CoreTable.inc"
};
constexpr std::string_view Extension[] = {
#include "native/api/ExtensionTable.inc"
};
#undef ENTRY
#undef NAME

// The last name first, without those that only a phone has.
template <std::size_t Count> auto Reversed(const auto& names) {
  std::array<std::string_view, Count> list;
  std::remove_copy_if(std::rbegin(names), std::rend(names), list.begin(), [](std::string_view name) {
    return name == LibQuelto::ONK::QLT_AndroidFileStreamOpen ||
           name == LibQuelto::ONK::QLT_AndroidFileStreamOpenGlobal;
  });
  return list;
}

}

const std::array<std::string_view, 333> LibQuelto::ONK::Gachas = Reversed<333>(Core);
const std::array<std::string_view, 73> Quelto::ONK::Gachas = Reversed<73>(Extension);
