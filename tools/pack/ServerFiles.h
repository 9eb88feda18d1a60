#pragma once

// The files that only the game server reads (content/server). Their lines name rows of the tables by their
// keys, as the tables do, and are checked like them; the server gets ids in place of the keys.

#include <filesystem>
#include <string>
#include <vector>

#include "tools/pack/Pictures.h"
#include "tools/pack/World.h"

namespace pack {

// The file as the server reads it, line by line. `sets` are all pictures that the game can load.
std::string ReadServerFile(const std::filesystem::path& file, const std::string& text, const World& world,
                           const std::vector<PictureSet>& sets, Problems& problems);

}
