#pragma once

#include <string>
#include <utility>
#include <vector>

#include "core/Master/ArchiveInfo.h"

namespace Vorn {

// The published half: the archive that MuastingMasterHolder opens, and the information file that leads to it.
struct MasterArchive {
  // The tables' records by the names of their containers. Throws when the archive can't be made.
  static base::List<uint8_t> Write(const std::vector<std::pair<std::string, base::List<uint8_t>>>& records);
  // `timestamp` only tells people when it was made.
  static ArchiveInfo Describe(std::span<const uint8_t> archive, const std::string& fileName,
                              const std::string& timestamp);
};

}
