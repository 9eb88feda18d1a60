#pragma once

// The battle loads its effects as models, by names such as "Hit_Slash_01_PA". Each line "@Hit_Slash_01
// hit.blade" of content/effects.txt becomes such templates. They come with the program: nobody should wait
// for a download at the first blow.

#include <filesystem>

#include "tools/pack/Job.h"

namespace pack {

Job EffectModels(const std::filesystem::path& effects);

}
