#pragma once

#include <cstdint>
#include <filesystem>
#include <span>

#include "base/Members.h"
#include "base/Text.h"
#include "core/Beit/Beitable.h"

namespace Vorn {

// A file that the content server publishes, in its resource list and in the index of what has been
// downloaded. Both lists are sealed records.
struct DownloadResource {
  // As the server knows it, in lower case and with its extension. Every lookup goes by it.
  base::Text path = "";
  // The expected digest of the file's bytes, by the streaming hash with DownloadResourceKey::HashSeed.
  uint32_t crc = 0;
  base::Text hash = "";
  int64_t size = 0;
  bool is_assetbundle = false;
  FIELDS(path, crc, hash, size, is_assetbundle)
  BEITABLE()

  using List = base::List<DownloadResource>;

  // Both throw. A list that can't be written leaves the old file whole.
  static void Save(const List& resources, const std::filesystem::path& path);
  static List Load(const std::filesystem::path& path);
  static List Load(std::span<const uint8_t> bytes);
  // What Save writes.
  static base::List<uint8_t> Seal(const List& resources);
};

}
