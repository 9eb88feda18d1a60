#pragma once

#include <string>
#include <utility>
#include <vector>

#include "tools/sound/Wave.h"

namespace sound {

// What a file says about itself: "TITLE" and the title.
using Comments = std::vector<std::pair<std::string, std::string>>;

// The sound as an Ogg Vorbis file. The same sound gives the same bytes.
std::string ToOgg(const Wave& wave, const Comments& comments = {});

}
