#pragma once

// The models that move. Each is a bundle of cut-out parts with the text that joins them (tools/art/Cutout.h),
// and of the templates that the game's loaders ask for:
//
//   model/character/101001030    home/   large, for home and cards: Prefabs/101001030_home
//                                front/ back/ front-right/ back-right/   the piece on the battle's board
//                                Prefabs/101001030, and its cameras: Prefabs/101001030_Special …
//   model/weapon/601             the same folders with what a fighter wears, and the template 601
//   model/accessories/702        likewise
//   model/enemy/wolf-red         figure/ and the template wolf-red
//   model/tactics_card/cone      figure/ and Prefabs/cone
//
// A folder holds figure.txt and the parts as sprites called "front/fore_near".

#include <vector>

#include "tools/pack/Job.h"
#include "tools/pack/Studio.h"
#include "tools/pack/World.h"

namespace pack {

struct Bundle {
  std::string name;
  Job job;
};

// Adds rows whose figure doesn't exist to `problems`.
std::vector<Bundle> FigureBundles(const World& world, const Studio& studio, Problems& problems);

}
