#pragma once

#include <array>
#include <cstdint>
#include <string_view>

namespace Vorn {

// Keys that only this installation has. They lie in the home folder, in files that no other user can read.
class KeyStore {
public:
  using Key = std::array<uint8_t, 32>;
  // Made on first use. Throws when it can be neither read nor written.
  static Key Find(std::string_view name);
  static bool Contains(std::string_view name);
  // The next Find makes another.
  static void Remove(std::string_view name);
};

}
