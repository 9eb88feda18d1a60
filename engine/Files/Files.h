#pragma once

// Every file that the game reads is found by a path such as "scenes/Title.txt", wherever it lies: in the
// folder of the built-in resources, in an archive, in a bundle that was downloaded. Letter case doesn't
// matter. A source is a place to look; an archive becomes one by deriving from FileSource.

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class FileSource {
public:
  virtual ~FileSource() = default;
  // None when there is no such file. May be called on any thread. Throws when the file is there but can't be
  // read.
  virtual std::optional<std::string> Read(std::string_view path) const = 0;
  virtual std::vector<std::string> List() const = 0;
};

// A folder on disk with all that lies below it.
class FolderSource final : public FileSource {
public:
  explicit FolderSource(std::string folder);
  std::optional<std::string> Read(std::string_view path) const override;
  std::vector<std::string> List() const override;

private:
  std::string folder_;
  // By path in lower case.
  std::vector<std::pair<std::string, std::string>> files_;
};

// Files held in memory, for tests and small archives.
class MemorySource final : public FileSource {
public:
  void Put(std::string_view path, std::string content);
  std::optional<std::string> Read(std::string_view path) const override;
  std::vector<std::string> List() const override;

private:
  std::vector<std::pair<std::string, std::string>> files_;
};

}
