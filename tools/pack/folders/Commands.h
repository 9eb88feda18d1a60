#pragma once

// The commands of pack that work on any folder, whatever it holds. They use the keys of vorn.ini, so the game
// reads what they write, and they read what the game's content server publishes.

#include <ostream>
#include <span>
#include <string>
#include <string_view>

namespace pack {

inline constexpr std::string_view FolderUsage =
    "       pack archive FOLDER FILE        all files of the folder as the records of one archive\n"
    "       pack seal FOLDER TARGET         each file sealed, as TARGET/NAME.sealed\n"
    "       pack containers FOLDER TARGET   each file as a container TARGET/NAME.lzh, and their resource "
    "list\n"
    "       pack list PACKED                hashes, sizes and names of a packed file, or of a folder of "
    "them\n"
    "       pack check PACKED               reads every byte, and holds containers to their resource list\n"
    "       pack unpack PACKED FOLDER       the files as they were\n";

struct Terminal {
  std::ostream& out;
  std::ostream& errors;
  // Whether somebody looks on. Only then is progress shown, on `errors`.
  bool isWatched = false;
};

// Whether the words are one of these commands, with all that it takes.
bool IsFolderCommand(std::span<const std::string> words);
// The program's exit code: 0, or 1 when a fault has been told.
int RunFolderCommand(std::span<const std::string> words, const Terminal& terminal);

}
