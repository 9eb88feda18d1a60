#pragma once

#include <cstdlib>
#include <filesystem>
#include <string>
#include <system_error>

// An empty folder that no other test and no other run of this one knows. It goes with all that it holds.
class TestFolder {
public:
  TestFolder() {
    std::string name = std::filesystem::temp_directory_path() / "vorn-test-XXXXXX";
    if (!::mkdtemp(name.data())) throw std::system_error(errno, std::generic_category(), name);
    path_ = name;
  }
  ~TestFolder() {
    std::error_code ignored;
    std::filesystem::remove_all(path_, ignored);
  }
  TestFolder(const TestFolder&) = delete;

  const std::filesystem::path& Path() const { return path_; }
  std::filesystem::path operator/(const std::filesystem::path& inner) const { return path_ / inner; }

private:
  std::filesystem::path path_;
};
