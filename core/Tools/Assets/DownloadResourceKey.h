#pragma once

// The key that the resource list, the downloaded files, the master archive and the built-in archive open
// with.

#include <cstdint>
#include <memory>
#include <string_view>

#include "core/QueltoSharp/Ciphers/Ck.h"

namespace Vorn {

struct DownloadResourceKey {
  // With this seed, the streaming hash of a file is the `crc` that the resource list announces.
  static constexpr uint32_t HashSeed = 582;

  static std::shared_ptr<QueltoSharp::Ck> Create();
  // With a vector of the file's own, made from its name without folder and extension.
  static std::shared_ptr<QueltoSharp::Ck> Create(std::string_view hint);
};

}
