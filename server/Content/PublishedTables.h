#pragma once

#include <filesystem>

namespace server {

// Fills the game tables (core/Master) from the published archive, as the players' devices do. Throws when
// there is none.
void OpenPublishedTables(const std::filesystem::path& folder);

}
