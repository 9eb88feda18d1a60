#pragma once

// Outlines of the hair styles. The face's middle is the origin; the chin lies at y = 102, the crown at -140.

#include <string>
#include <string_view>
#include <vector>

#include "tools/art/Fighter.h"

namespace art {

struct HairTail {
  Point joint;
  std::string_view outline;
};

struct HairStyle {
  std::string_view back;   // the mass behind the head
  std::string_view cap;    // outline of the skull up to the right temple, where the fringe begins
  std::string_view fringe; // root, tip, root, tip …, from the right temple to the left
  double bend = 0;         // how full the locks are
  std::vector<HairTail> tails;
  std::string_view nape; // the hem seen from behind; none: the hair ends in its own long mass
};

const HairStyle& StyleOf(Hair hair);

// A hair edge through root, tip, root, tip …: each lock is full on one side and hollow on the other.
std::string Locks(const std::vector<Point>& points, double bend = .22);

// "90 22, 84 54" as points.
std::vector<Point> ReadPoints(std::string_view text);

}
