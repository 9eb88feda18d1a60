#pragma once

#include <cstdint>
#include <optional>
#include <span>

#include "base/Members.h"
#include "base/Text.h"
#include "core/Beit/Beitable.h"

namespace Vorn {

// What the content server tells about the master archive, the one file with all game tables. It is published
// sealed under the download key, as "master_datum.info".
struct ArchiveInfo {
  base::Text Guid;
  // Of the whole file, by the streaming hash with seed 0.
  uint32_t Hash = 0;
  int64_t FileSize = 0;
  base::Text Timestamp;
  // The archive's file name beside this one.
  base::Text MasterDatum;
  PROPERTIES(Guid, Hash, FileSize, Timestamp, MasterDatum)
  BEITABLE()

  // Throws for what was sealed otherwise or is damaged.
  static std::optional<ArchiveInfo> FromSidecar(std::span<const uint8_t> datum);
  base::List<uint8_t> Seal() const;
};

}
