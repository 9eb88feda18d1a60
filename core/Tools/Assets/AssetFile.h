#pragma once

#include "base/Members.h"
#include "base/Text.h"
#include "core/Beit/Beitable.h"

namespace Vorn {

// A file within an asset bundle. A bundle is a list of them as one record; published, it is sealed as a
// container of the same name: "sprite/item.lzh" holds "sprites.sprites" and "sprites-1.png".
struct AssetFile {
  base::Text path;
  base::List<uint8_t> content;
  FIELDS(path, content)
  BEITABLE()
};

}
