#pragma once

// The forms in which content is published.

#include <filesystem>
#include <string>
#include <vector>

#include "tools/pack/Job.h"
#include "tools/pack/World.h"

namespace pack {

inline constexpr std::string_view ContainerEnding = ".lzh";
inline constexpr std::string_view ResourceListName = "download_resources.lzh";

// The keys that files are sealed with, and the sum of the code that writes them: with others they are other
// files.
std::string Keys();
// A single file as a sealed container: "sound/bgm/1" becomes "sound/bgm/1.lzh".
PackedFile SealFile(const std::string& name, std::string_view content);

// The job's files as one sealed container: "sprite/item" becomes "sprite/item.lzh".
Job SealBundle(const std::string& name, Job job);

// The master archive with the records of all tables, and the file that tells about it.
Job PackTables(const World& world);

// The list of all containers among these files of the folder.
PackedFile ListContainers(const std::filesystem::path& folder, const std::vector<std::string>& paths);

}
