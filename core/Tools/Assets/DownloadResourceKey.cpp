/*
 * Makes keys from the download settings: the key part is the same for all, while the vector is
 * either the shared one or begins with a file's name.
 */
#include "core/Tools/Assets/DownloadResourceKey.h"

#include <algorithm>

#include "core/Tools/Assets/DownloadSettings.h"
#include "core/Tools/KeyTable.h"
#include "core/Tools/Settings.h"
#include "core/Tools/Strings.h"

namespace Vorn {
namespace {

std::shared_ptr<QueltoSharp::Ck> Make(const KeyBlock& vector) {
  // Read from the settings once; later changes to them have no effect.
  static const KeyBlock key = FirstBlock(Settings::Of<DownloadSettings>().KeyTable, "KeyTable");
  return std::make_shared<QueltoSharp::Ck>(key, vector);
}

const KeyBlock& Vector() {
  static const KeyBlock vector = FirstBlock(Settings::Of<DownloadSettings>().VectorTable, "VectorTable");
  return vector;
}

}

std::shared_ptr<QueltoSharp::Ck> DownloadResourceKey::Create() { return Make(Vector()); }

std::shared_ptr<QueltoSharp::Ck> DownloadResourceKey::Create(std::string_view hint) {
  auto name = ツール::文字列拡張::GetFileNameWithoutExtension(hint);
  // A copy, so the shared vector stays as it is.
  auto vector = Vector();
  // A shorter name replaces only the beginning: "sprite/item.lzh" gives "item", which changes the
  // first four bytes. A longer one is cut to the vector's size.
  std::copy_n(name.begin(), std::min(name.size(), vector.size()), vector.begin());
  return Make(vector);
}

}
