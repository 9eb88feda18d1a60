#include "core/Tools/KeyTable.h"

#include <algorithm>
#include <charconv>
#include <stdexcept>
#include <string>

namespace Vorn {

KeyBlock FirstBlock(std::string_view digits, const char* name) {
  KeyBlock block;
  for (std::size_t i = 0; i < block.size(); ++i) {
    auto pair = digits.substr(std::min(i * 2, digits.size()), 2);
    auto [end, error] = std::from_chars(pair.data(), pair.data() + pair.size(), block[i], 16);
    if (pair.size() != 2 || error != std::errc() || end != pair.data() + 2)
      throw std::invalid_argument(std::string(name) + " needs 32 hexadecimal digits or more");
  }
  return block;
}

}
