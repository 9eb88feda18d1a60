#pragma once

#include <filesystem>
#include <string_view>

namespace Vorn {

// A file that can't be read is kept beside its place as NAME.unreadable-1, -2 and so on: the player may still
// be able to repair it. Returns its new path, which is empty when there is no such file.
std::filesystem::path SetAsideUnreadableFile(const std::filesystem::path& path);
// Sets the file aside, if there is one, and writes a new one in its place. Other users of the machine can't
// read that. Throws when it can't be written; the old one is back in its place then.
void ReplaceUnreadableFile(const std::filesystem::path& path, std::string_view content);

}
