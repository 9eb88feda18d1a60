#pragma once

#include "base/Members.h"
#include "base/Text.h"

namespace Vorn {

// What the client shares with the packer and the content server.
struct DownloadSettings {
  static constexpr const char* Section = "Download";

  // Of 30 and 24 bytes, as hexadecimal digits: key and vector of everything that is published begin them.
  base::Text KeyTable = "b7c04e19f2685da3710c9be4d83f5a26910d7e6bc2f8143aa5d9603b17ec";
  base::Text VectorTable = "3e91d5870ab64cf21db8730965ea4fc27814a9de50b36f8c";
  // The track archives open with its first 16 bytes.
  base::Text TrackKey = "夜明けの塔に登る者よ集まれ！";
  FIELDS(KeyTable, VectorTable, TrackKey)
};

}
