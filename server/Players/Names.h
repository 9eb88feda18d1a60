#pragma once

#include <cstddef>
#include <string_view>

#include "base/Text.h"

namespace server {

// The name of a player, a circle or a tag, without the blanks around it. Others type it in to find its
// bearer, so one that is empty, longer than `most` UTF-16 units, or holds invisible letters or accents alone
// is refused. The refusal calls it `kind`: "名前".
base::Text CheckName(std::string_view typed, std::string_view kind, std::size_t most);

// What somebody writes about a player or a circle, in one or more lines, as it was typed. Blanks alone are no
// text, so that screens say that there is none.
base::Text CheckPage(const base::Text& typed, std::string_view kind, std::size_t most);

}
