#pragma once

#include <filesystem>
#include <string_view>

namespace Vorn {

// Writes a new file in place of one that can't be read, if there is one, and keeps the old one beside it as
// NAME.unreadable-1, -2 and so on: the player may still be able to repair it. Other users of the machine
// can't read the new file. Throws when it can't be written; the old one is back in its place then.
void ReplaceUnreadableFile(const std::filesystem::path& path, std::string_view content);

}
