#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

namespace pack {

// What a text promises in figures: 3200 in "煌貨 3,200個". Only those before the unit, where one is given.
std::vector<int64_t> NumbersIn(std::string_view text, std::string_view unit = "");

}
