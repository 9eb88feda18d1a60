#pragma once

#include "base/Members.h"
#include "base/Text.h"

namespace server {

struct ServerSettings {
  static constexpr const char* Section = "Server";

  // Older clients must update before they may log in.
  base::Text RequiredVersion = "1.0.0";
  // What the packer has published. Empty means the folder beside the program.
  base::Text ContentFolder = "";
  // What only the server reads, such as the gifts to new players. Empty means the folder beside the program.
  base::Text RulesFolder = "";
  FIELDS(RequiredVersion, ContentFolder, RulesFolder)
};

}
