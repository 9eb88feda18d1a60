#pragma once

// The figures that move: each is a bundle of cut-out parts with the text that joins them
// (tools/art/Cutout.h).
//
//   model/character/101001030    home/   large, for home and cards
//                                front/ back/ front-right/ back-right/   the piece on the battle's board
//   model/enemy/wolf             figure/, and one folder for each coat in which it comes: red/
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
