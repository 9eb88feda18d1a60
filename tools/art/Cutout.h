#pragma once

// Figures as the game gets them: every part of a puppet as a small picture around its joint, and a text that
// tells bones, order and places:
//
//   scale 0.3                                 pixels a unit
//   clips wolf                                whose form of the clips it plays
//   colour #FF5A3C                            its alignment's, for the trail of its weapon
//   bone fore_near arm_near 0 158             name, parent or "-", joint in the parent's units
//   part fore_near fore_near -19 -12 34 60    picture, bone, left and top from the joint, size in pixels
//   swap head.joy head -97 -240 180 201       a picture that can take the place of the part "head"
//   sole foot_near -70 51 0                   a point, with a radius, that never sinks into the ground
//   mark Efx_Point_Ground ground 0 0          where effects hold on
//
// Parts come in drawing order, the farthest first.

#include "tools/art/Beast.h"
#include "tools/art/Fighter.h"
#include "tools/art/Image.h"

namespace art {

struct Piece {
  std::string name, bone;
  Image picture; // left and top count from the joint
};

struct Sole {
  std::string bone;
  double x = 0, y = 0, radius = 0;
};

struct Cutout {
  double scale = 1;
  std::string clips, colour;
  std::vector<Bone> bones;
  std::vector<Piece> parts, swaps;
  std::vector<Mark> marks;
  std::vector<Sole> soles;

  std::string Text() const;
};

// A fighter seen from one side. The front view carries its faces: "head.joy", and for the relaxed figure also
// "head.plain.ahead", since it looks around. Hands that close are "hand_far.fist", a drawn bow
// "weapon.drawn".
Cutout CutFighter(const FighterLook& look, const View& view, double scale);
Cutout CutBeast(const Beast& beast, double scale);
// Something that is put into the street, from its picture as an item: one part that stands on the ground.
Cutout CutThing(const Drawing& item, double scale);

// What a fighter wears beside its own parts, cut for the same views: somebody's weapon, or an item's picture.
Cutout CutWeapon(const FighterLook& owner, const View& view, double scale);
enum class Worn { OnEyes, OnMouth, OnHead, OnHips, InHand, Around };
Cutout CutAccessory(const Drawing& item, Worn where, const View& view, double scale);

}
