#include "core/Tools/KeyTable.h"

#include <algorithm>
#include <stdexcept>
#include <string>

#include "base/ParseNumber.h"

namespace Vorn {

KeyBlock FirstBlock(std::string_view digits, const char* name) {
  KeyBlock block;
  for (std::size_t i = 0; i < block.size(); ++i) {
    auto pair = digits.substr(std::min(i * 2, digits.size()), 2);
    auto byte = base::ParseNumber<uint8_t>(pair, 16);
    if (pair.size() != 2 || !byte)
      throw std::invalid_argument(std::string(name) + " needs 32 hexadecimal digits or more");
    block[i] = *byte;
  }
  return block;
}

}
