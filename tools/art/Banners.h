#pragma once

// Advertising of the game itself: the carousel of the home screen, draws, notices, the login sheet. A banner
// is a line in content/pictures/banners.txt: name, who stands on it, colour, and its words, "|" parting a
// small line from a big one. It is drawn anew for every size, so that its lettering stays large.

#include <vector>

#include "tools/art/Brush.h"

namespace art {

struct Banner {
  std::string name, who;
  Colour colour;
  std::string small, big;
};

// Throws std::invalid_argument with the line of a fault.
std::vector<Banner> ReadBanners(std::string_view text);

// `who` is drawn 1 high around 0 0. Wide banners have their words beside it, tall ones across its foot.
Drawing DrawBanner(const Banner& banner, Brush& brush, std::string_view who, double width, double height);
// Its words alone, 600 × 280.
Drawing DrawTitle(const Banner& banner);

}
