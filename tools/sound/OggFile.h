#pragma once

#include <optional>
#include <string>

#include "tools/sound/Wave.h"

namespace sound {

// The sound as an Ogg Vorbis file. One that loops says so in its comments: LOOPSTART and LOOPLENGTH, in
// samples. The same sound gives the same bytes.
std::string ToOgg(const Wave& wave, std::optional<std::size_t> loopStart = std::nullopt);

}
