/*
 * Finds the joints of a cut-out figure in a pose and joins its parts into one SVG text. Locate
 * climbs from a bone to the root and adds up shifts and angles; Level and Assemble both rely on
 * it. A name that the pose lacks counts as 0.
 */
#include "tools/art/Puppet.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace art {

namespace {

double Value(const Pose& pose, std::string_view name) {
  auto entry = pose.find(name);
  return entry == pose.end() ? 0 : entry->second;
}

}

const Bone* Puppet::Find(std::string_view name) const {
  auto bone = std::find_if(bones.begin(), bones.end(), [&](auto& one) { return one.name == name; });
  return bone == bones.end() ? nullptr : &*bone;
}

Joint Locate(const Puppet& puppet, const Pose& pose, std::string_view name) {
  const Bone* bone = puppet.Find(name);
  // The root's empty parent ends the climb here, at 0 0 without a turn. Parents must not form a
  // loop.
  if (!bone) return {};
  Joint parent = Locate(puppet, pose, bone->parent);
  double x = bone->x + Value(pose, bone->name + ".x"), y = bone->y + Value(pose, bone->name + ".y");
  double turn = parent.angle * std::numbers::pi / 180;
  return {parent.x + x * std::cos(turn) - y * std::sin(turn),
          parent.y + x * std::sin(turn) + y * std::cos(turn), parent.angle + Value(pose, bone->name)};
}

Pose Level(const Puppet& puppet, Pose pose) {
  for (std::string_view name : {"weapon", "foot_far", "foot_near"}) {
    const Bone* bone = puppet.Find(name);
    if (!bone || !pose.contains(name)) continue;
    // The fist turns with its weapon, so the weapon's own angle stays 0.
    const Bone* turned = name == "weapon" ? puppet.Find(bone->parent) : bone;
    double angle = Value(pose, name);
    pose.erase(std::string(name));
    // Under a parent that stands at -96 in the picture, 26 becomes 122. Level a pose only once, as
    // feet would be turned again.
    pose[turned->name] = angle - Locate(puppet, pose, turned->parent).angle;
  }
  return pose;
}

std::string Assemble(const Puppet& puppet, const Pose& pose) {
  std::string svg;
  for (auto& part : puppet.parts) {
    Joint joint = Locate(puppet, pose, part.bone);
    svg += fmt::format("<g transform=\"translate({:.1f} {:.1f}) rotate({:.1f})\">{}</g>", joint.x, joint.y,
                       joint.angle, part.svg);
  }
  return svg;
}

}
