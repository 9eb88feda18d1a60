#pragma once

#include <array>
#include <cstdint>
#include <string_view>

namespace Vorn {

using KeyBlock = std::array<uint8_t, 16>;

// The first 16 bytes of a table that a setting gives in hexadecimal digits. Throws std::invalid_argument with
// the setting's name.
KeyBlock FirstBlock(std::string_view digits, const char* name);

}
