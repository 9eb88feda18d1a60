#pragma once

// What the programs of one play tell one another, and what a program must still know after it was killed: how
// far each player is, values read from a screen, the first problem. Each note is a small file in a common
// folder; without a folder they are kept in memory.

#include <filesystem>
#include <map>
#include <optional>
#include <string>

namespace engine {

class DriveNotes {
public:
  explicit DriveNotes(std::filesystem::path folder = {});

  void Write(const std::string& name, const std::string& text);
  std::optional<std::string> Read(const std::string& name) const;

private:
  std::filesystem::path folder_;
  std::map<std::string, std::string> kept_;
};

}
