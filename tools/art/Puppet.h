#pragma once

// Figures that move are cut-outs: flat parts on bones, each part drawn around its joint. A pose is an angle
// for each bone, in degrees clockwise against its parent; "body.y" and the like shift a joint. The animation
// clips of the game use the same names, so whatever stands here can be moved by them.
//
// Joints stay closed at any angle because each limb has an ink silhouette, named …_ink, under the colours of
// the whole limb.

#include <map>
#include <string>
#include <vector>

#include "tools/art/Brush.h"

namespace art {

using Pose = std::map<std::string, double, std::less<>>;

struct Bone {
  std::string name, parent; // no parent: the figure's root
  double x = 0, y = 0;      // the joint, in the parent's units
};

struct Part {
  std::string name, bone, svg;
};

// Where effects and extras hold on.
struct Mark {
  std::string name, bone; // the bone "ground" stands still under the figure
  double x = 0, y = 0;
};

struct Puppet {
  std::vector<Bone> bones;
  std::vector<Part> parts; // the farthest first
  std::vector<Mark> marks;

  const Bone* Find(std::string_view name) const;
};

// A joint in the picture, and the bone's angle there.
struct Joint {
  double x = 0, y = 0, angle = 0;
};
Joint Locate(const Puppet& puppet, const Pose& pose, std::string_view bone);

// Weapon and feet are posed against the picture, not against their parents: a blade must not wobble with the
// elbow. This turns hands and feet accordingly.
Pose Level(const Puppet& puppet, Pose pose);

// One picture of all parts.
std::string Assemble(const Puppet& puppet, const Pose& pose);

}
