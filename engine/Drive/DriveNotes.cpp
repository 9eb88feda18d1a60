#include "engine/Drive/DriveNotes.h"

#include <fstream>
#include <iterator>

#include <unistd.h>

namespace engine {

DriveNotes::DriveNotes(std::filesystem::path folder) : folder_(std::move(folder)) {
  if (!folder_.empty()) std::filesystem::create_directories(folder_);
}

// The note is also kept in memory, since a play may have filled the disk on purpose.
void DriveNotes::Write(const std::string& name, const std::string& text) {
  kept_[name] = text;
  if (folder_.empty()) return;
  // Whoever reads sees the old note or the new one. Nothing has to outlast the machine, so nothing is synced.
  auto written = folder_ / (name + "." + std::to_string(getpid()));
  std::error_code error;
  if (std::ofstream(written) << text << std::flush) std::filesystem::rename(written, folder_ / name, error);
}

std::optional<std::string> DriveNotes::Read(const std::string& name) const {
  if (std::ifstream file{folder_ / name}; file && !folder_.empty())
    return std::string(std::istreambuf_iterator<char>(file), {});
  auto found = kept_.find(name);
  return found == kept_.end() ? std::nullopt : std::optional(found->second);
}

}
