#pragma once

#include <filesystem>
#include <vector>

namespace Vorn {

// Whether there is an account. Without one in memory the file is read again: the game may run twice in one
// home, and the other window may have made one since the start.
bool FindAccount();
// When there is an account but it can't be read: which files a backup has to bring back. Else none.
std::vector<std::filesystem::path> DamagedAccountFiles();

}
