#pragma once

#include <filesystem>
#include <string_view>

namespace Vorn {

// The folder of the files that come with the program. It lies beside the program and is called "data", unless
// the program says before its first use where it is.
class DataFolder {
public:
  static std::filesystem::path Path();
  static std::filesystem::path Path(std::string_view inner) { return Path() / inner; }
  static void Set(std::filesystem::path path);
};

}
