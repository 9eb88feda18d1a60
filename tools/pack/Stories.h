#pragma once

// Publishes the scripts of content/stories as "adv/NAME", and the pictures that they ask for. Each script is
// rehearsed by the game's own runner; content/stories/README.md tells which names it may use.

#include <filesystem>
#include <vector>

#include "tools/pack/Job.h"
#include "tools/pack/Studio.h"

namespace pack {

// Sealed bundles. A line that fails, a picture or sound that doesn't exist and a row of the table Scenario
// without its script are added to `problems`.
std::vector<Job> StoryBundles(const std::filesystem::path& content, const World& world, const Studio& studio,
                              Problems& problems);

}
