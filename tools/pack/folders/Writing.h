#pragma once

// All files below a folder, in one of the three forms that the game reads. The first file that fails ends it
// with an exception that names it; every file that was written by then is whole.

#include "tools/pack/folders/Folder.h"

namespace pack {

// One archive, compressed and enciphered. Its files may be of any size: they pass through a block at a time.
Outcome WriteArchive(const std::filesystem::path& folder, const std::filesystem::path& file,
                     const Progress& progress);
// A sealed file for each.
Outcome WriteSealedFiles(const std::filesystem::path& folder, const std::filesystem::path& target,
                         const Progress& progress);
// A container for each, and last the resource list with their sizes and hashes.
Outcome WriteContainers(const std::filesystem::path& folder, const std::filesystem::path& target,
                        const Progress& progress);

}
