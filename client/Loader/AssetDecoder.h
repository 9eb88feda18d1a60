#pragma once

#include <functional>
#include <memory>
#include <span>
#include <string_view>

#include "core/QueltoSharp/Streams/UltraQueltoStream.h"
#include "engine/Files/Assets.h"

namespace Vorn {

// Opens downloaded files, which stay sealed on the disk. `hint` is a resource's path or bundle's name: by it
// a file may have been sealed in a way of its own. Null for no bytes, and for what can't be opened.
struct AssetDecoder {
  static std::shared_ptr<engine::Bundle> Decode(std::string_view hint, std::span<const uint8_t> datum);
  static std::unique_ptr<QueltoSharp::UltraQueltoStream> DecodeToStream(std::string_view hint,
                                                                        std::span<const uint8_t> datum);
};

}
