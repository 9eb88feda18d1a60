#pragma once

#include <filesystem>

namespace Vorn {

// Whether there is an account. Without one in memory the file is read again: the game may run twice in one
// home, and the other window may have made one since the start.
bool FindAccount();
// The account's file when it is there but can't be read, else empty.
std::filesystem::path UnreadableAccountFile();

}
