#pragma once

#include <array>
#include <cstdint>
#include <filesystem>
#include <string_view>

namespace Vorn {

// Keys that only this installation has. They lie in the home folder, in files that no other user can read.
class KeyStore {
public:
  using Key = std::array<uint8_t, 32>;
  // For something new. The key is made on first use, and anew when its file is damaged; the damaged file is
  // kept beside it. Throws when it can be neither read nor written.
  static Key Find(std::string_view name);
  // For reading what was enciphered before. Throws when there is no such key, or only a damaged one.
  static Key Read(std::string_view name);
  static bool Contains(std::string_view name);
  static std::filesystem::path PathOf(std::string_view name);
  // The next Find makes another.
  static void Remove(std::string_view name);
};

}
