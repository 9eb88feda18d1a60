#pragma once

// Clothes and arms, part by part, each drawn around its joint. Everybody wears the same cut of body; outfit,
// colours and thin stripes in the colour of the alignment make the difference.

#include "tools/art/Fighter.h"

namespace art {

// A limb comes in two layers, so that its outline stays one line at any bend of the joint.
struct Limb {
  std::string ink, colours;
};

// Angles of one side's limbs in the picture, which the light must not follow.
struct LimbTurns {
  double arm = 0, fore = 0, leg = 0, shin = 0;
};

struct Limbs {
  Limb arm, fore, leg, shin, foot;
};
Limbs DressLimbs(Brush& brush, const FighterLook& look, const LimbTurns& turns, bool isNear);

std::string FrontTorso(Brush& brush, const FighterLook& look);
std::string BackTorso(Brush& brush, const FighterLook& look);

// What hangs from the hips: the coat's lining behind the legs, and what falls before them.
struct Hem {
  std::string lining, front;
};
Hem FrontHem(Brush& brush, const FighterLook& look);
std::string BackHem(Brush& brush, const FighterLook& look);

// A fist lies across a grip that runs up and down; an open hand points down the arm.
std::string Hand(Brush& brush, const FighterLook& look, bool isFist, double turn);

// Street furniture turned into arms. The grip is the origin, the weapon points up. A drawn bow carries its
// arrow.
std::string Arm(Brush& brush, Weapon weapon, Colour side, bool isDrawn = false);

// The sign of an alignment, some 90 units wide around 0 0; fill it by the even-odd rule.
std::string_view SideSign(Side side);

}
