#pragma once

// Sounds as the game asks for them: "Sound/BGM/16401001.ogg" is published as "sound/bgm/16401001.lzh". The
// text cues.txt says which piece, effect or syllable is behind each name. The title is heard before anything
// has been downloaded, so its sounds come with the program, too.

#include <filesystem>
#include <vector>

#include "tools/pack/Job.h"
#include "tools/pack/World.h"

namespace pack {

// The archive that comes with the program.
Job BuiltInSounds(const std::filesystem::path& scores);
// One job for each piece, effect and character; the longest come first. A cue that leads nowhere, and a
// character without a voice, is added to `problems`.
std::vector<Job> PublishedSounds(const std::filesystem::path& scores, const World& world, Problems& problems);

}
