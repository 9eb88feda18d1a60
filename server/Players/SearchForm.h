#pragma once

#include <string>
#include <string_view>

namespace server {

// Two names that look or sound alike to whoever types them have the same form: it tells no blanks around
// them, no capitals, no full and half width, and no katakana from hiragana.
//
//   SearchForm(" ＲＥＮ　") == SearchForm("ren")      SearchForm("ｶﾞｸ") == SearchForm("がく")
std::string SearchForm(std::string_view name);

}
