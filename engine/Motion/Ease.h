#pragma once

#include "base/Enum.h"

namespace engine {

// How a movement spreads over its time. In starts slowly, Out ends slowly; Back shoots past its mark, Elastic
// swings around it, Bounce falls on it. Templates and stories write these names.
ENUM(Ease, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic,
     InQuart, OutQuart, InOutQuart, InQuint, OutQuint, InOutQuint, InExpo, OutExpo, InOutExpo, InCirc,
     OutCirc, InOutCirc, InBack, OutBack, InOutBack, InElastic, OutElastic, InOutElastic, InBounce, OutBounce,
     InOutBounce)

// Whatever moves without saying how.
inline constexpr Ease DefaultEase = Ease::OutQuad;

// The share of the way covered after this share of the time. 0 gives 0 and 1 gives 1.
float Eased(Ease ease, float time);

}
