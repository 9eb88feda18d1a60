#pragma once

// The folder for everything that is kept: VORN_HOME, else the user's data folder for "vorn". A new folder is
// a new player on a new server.

#include <cstdint>
#include <filesystem>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace base {

class Home {
public:
  // Created when missing, closed to the machine's other users; throws std::system_error with the path when
  // that fails.
  static std::filesystem::path Path();
  static std::filesystem::path Path(std::string_view inner) { return Path() / inner; }
  static void Set(std::filesystem::path path);
};

// Both throw std::system_error with the path in its message.
std::string ReadFile(const std::filesystem::path& path);
// Writes beside the old file, flushes, and renames over it: whoever reads finds the old content or the new,
// never half of one. `isPrivate` keeps other users of the machine out. Missing folders are made.
void ReplaceFile(const std::filesystem::path& path, std::string_view content, bool isPrivate = false);
inline void ReplaceFile(const std::filesystem::path& path, std::span<const uint8_t> content,
                        bool isPrivate = false) {
  ReplaceFile(path, std::string_view(reinterpret_cast<const char*>(content.data()), content.size()),
              isPrivate);
}

}
