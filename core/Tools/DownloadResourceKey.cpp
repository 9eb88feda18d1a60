/*
 * Builds cipher objects from a key and a vector, each taken from the start of a hexadecimal table
 * in the settings. Both are parsed on first use and then kept, so later changes to the settings
 * don't reach them. A hint changes the vector only, never the key.
 */
#include "core/Tools/DownloadResourceKey.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <stdexcept>

#include "core/Tools/DownloadSettings.h"
#include "core/Tools/Settings.h"
#include "core/Tools/Strings.h"

namespace Vorn {
namespace {

using Block = std::array<uint8_t, 16>;

// The table's first 16 bytes.
Block FirstOf(std::string_view digits, const char* name) {
  Block block;
  for (std::size_t i = 0; i < block.size(); ++i) {
    // The min keeps substr from throwing past the end. With 31 digits the pair at i = 15 has one
    // digit, and the check below throws.
    auto pair = digits.substr(std::min(i * 2, digits.size()), 2);
    auto [end, error] = std::from_chars(pair.data(), pair.data() + pair.size(), block[i], 16);
    if (pair.size() != 2 || error != std::errc() || end != pair.data() + 2)
      throw std::invalid_argument(std::string(name) + " needs 32 hexadecimal digits or more");
  }
  return block;
}

std::shared_ptr<QueltoSharp::Ck> Make(const Block& vector) {
  static const Block key = FirstOf(Settings::Of<DownloadSettings>().KeyTable, "KeyTable");
  return std::make_shared<QueltoSharp::Ck>(key, vector);
}

const Block& Vector() {
  static const Block vector = FirstOf(Settings::Of<DownloadSettings>().VectorTable, "VectorTable");
  return vector;
}

}

std::shared_ptr<QueltoSharp::Ck> DownloadResourceKey::Create() { return Make(Vector()); }

std::shared_ptr<QueltoSharp::Ck> DownloadResourceKey::Create(std::string_view hint) {
  auto name = ツール::文字列拡張::GetFileNameWithoutExtension(hint);
  // A copy, so the shared vector stays as it is. A name of 5 bytes replaces bytes 0 to 4; of a
  // longer one than 16, the first 16 count.
  auto vector = Vector();
  std::copy_n(name.begin(), std::min(name.size(), vector.size()), vector.begin());
  return Make(vector);
}

}
