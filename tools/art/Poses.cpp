/*
 * Holds the angles of the ways a fighter can stand, and draws one of them as SVG. ReadPose turns
 * the written angles into a Pose; FightingPose and HomePose choose by weapon, Figure by stance.
 * Figure then builds the puppet, levels the pose and joins the parts. The angles of weapon and
 * feet are written against the picture, so a pose from here has to pass through Level before
 * Assemble.
 */
#include "tools/art/Fighter.h"

#include <sstream>

namespace art {

namespace {

// A pose from "torso -4, head 5".
Pose ReadPose(std::string_view text) {
  Pose pose;
  std::istringstream stream{std::string(text)};
  std::string name;
  // The number ends at the comma, which ignore(1) then drops, so a comma must follow its number
  // directly. After the last number the stream is at its end and the loop stops.
  for (double angle; stream >> name >> angle; stream.ignore(1)) pose[name] = angle;
  return pose;
}

}

Pose FightingPose(Weapon weapon) {
  // A value without a case ends at the empty pose below, in which all angles count as 0.
  switch (weapon) {
  case Weapon::None:
  case Weapon::Katana:
  case Weapon::Umbrella:
    return ReadPose("torso -4, head 5, arm_near -34, fore_near -58, weapon 26, arm_far 34, fore_far -66, "
                    "leg_far 16, shin_far -12, leg_near -14, shin_near 4, foot_far 0, foot_near 0");
  case Weapon::Stop:
  case Weapon::Signal:
  case Weapon::RedSignal:
  case Weapon::Crossing:
  case Weapon::Stamp:
    return ReadPose("torso -3, head 4, arm_near -40, fore_near -62, weapon 10, arm_far 34, fore_far -66, "
                    "leg_far 14, shin_far -10, leg_near -16, shin_near 6, foot_far 0, foot_near 0");
  case Weapon::Bow:
    return ReadPose("torso -3, head 4, arm_near -24, fore_near -30, weapon -14, arm_far 54, fore_far 14, "
                    "leg_far 14, shin_far -8, leg_near -16, shin_near 6, foot_far 0, foot_near 0");
  case Weapon::Horn:
  case Weapon::Book:
    return ReadPose("torso -2, head 2, arm_near -34, fore_near -60, weapon 22, arm_far 34, fore_far -66, "
                    "leg_far 12, shin_far -8, leg_near -14, shin_near 5, foot_far 0, foot_near 0");
  }
  return {};
}

Pose HomePose(Weapon weapon) {
  if (weapon == Weapon::Bow) return FightingPose(weapon);
  return ReadPose("torso 3, head -6, arm_near -36, fore_near -116, weapon 4, arm_far 34, fore_far -92, "
                  "leg_far 4, shin_far 0, leg_near -16, shin_near 8, foot_far 0, foot_near 0");
}

std::string Figure(Brush& brush, const FighterLook& look, Stance stance, Expression expression) {
  // Indexed by the number of the stance, so the rows must keep the order of the enumerators. The
  // texts are parsed once, on the first call, even if several threads arrive together. Bones that
  // a row leaves out, such as the legs in Card, stay at 0.
  static const Pose Poses[] = {
      /* Stand */ ReadPose(
          "arm_far 34, fore_far -92, arm_near -26, fore_near -22, leg_far 3, shin_far 0, leg_near -17, "
          "shin_near 9, torso -3, head 6, weapon 20"),
      /* Cane */
      ReadPose("arm_far 16, fore_far -22, arm_near -34, fore_near 14, leg_far 3, shin_far 0, leg_near -14, "
               "shin_near 8, torso -2, head -5, weapon 176"),
      /* Ready */
      ReadPose(
          "arm_far 44, fore_far 66, arm_near -54, fore_near -74, leg_far 36, shin_far -30, leg_near -30, "
          "shin_near 8, torso -9, head 8, weapon 34"),
      /* Raise */
      ReadPose("arm_far 40, fore_far 50, arm_near -150, fore_near -14, leg_far 10, shin_far 0, leg_near -34, "
               "shin_near 40, torso 5, head -9, weapon -24"),
      /* Shoulder */
      ReadPose("arm_far 34, fore_far -92, arm_near -34, fore_near -124, leg_far 4, shin_far 0, "
               "leg_near -18, shin_near 8, torso 3, head -6, weapon 34"),
      /* Aim */
      ReadPose(
          "arm_far 36, fore_far 40, arm_near -24, fore_near 112, leg_far 22, shin_far -14, leg_near -24, "
          "shin_near 6, torso -5, head 6, weapon -76"),
      /* Card */ ReadPose("arm_far 34, fore_far -92, arm_near -36, fore_near 92, torso -4, head 8"),
      /* Guard */
      ReadPose(
          "arm_far 24, fore_far -70, arm_near -58, fore_near -70, leg_far 18, shin_far -8, leg_near -22, "
          "shin_near 8, torso -4, head 4, weapon 8"),
      /* Home */ HomePose(Weapon::None),
  };
  // The others would hide the bow behind the hip.
  bool isArcher = look.weapon == Weapon::Bow && stance != Stance::Card;
  Pose pose = isArcher ? FightingPose(Weapon::Bow) : Poses[int(stance)];
  // Level skips a bone that the pose doesn't name, and such a foot would tilt along with its leg.
  // An explicit 0 keeps both feet flat.
  pose["foot_far"] = pose["foot_near"] = 0;
  FighterLook dressed = look;
  if (stance == Stance::Card) dressed.weapon = Weapon::None; // a portrait ends at the chest
  Puppet puppet = BuildFighter(brush, dressed, {.expression = expression, .gaze = 0}, pose);
  return Assemble(puppet, Level(puppet, pose));
}

}
