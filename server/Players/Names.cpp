#include "server/Players/Names.h"

#include "base/Utf.h"
#include "server/Players/Letters.h"
#include "server/Transport/Refusal.h"

namespace server {

base::Text CheckName(std::string_view typed, std::string_view kind, std::size_t most) {
  base::Text name(base::Trim(typed));
  if (name.empty()) throw Refusal(InvalidArgument, fmt::format("{}を入力してください。", kind));
  if (HasInvisible(name) || !IsReadable(name))
    throw Refusal(InvalidArgument, fmt::format("{}に使えない文字が含まれています。", kind));
  if (base::Utf16Length(name) > most) {
    throw Refusal(InvalidArgument, fmt::format("{}は{}文字以内で入力してください。", kind, most));
  }
  return name;
}

base::Text CheckPage(const base::Text& typed, std::string_view kind, std::size_t most) {
  if (base::Utf16Length(typed) > most)
    throw Refusal(InvalidArgument, fmt::format("{}は{}文字以内で入力してください。", kind, most));
  return IsReadable(typed) ? typed : "";
}

}
