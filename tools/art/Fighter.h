#pragma once

// What makes a fighter: a handful of choices and colours, filled from content/pictures/fighters.txt. The same
// look gives the large figure of the home screen, the piece on the board, the card and the icon, so nobody is
// drawn twice.
//
// Fighters are cut-outs on joints (see Puppet.h). The hips are the origin of a still figure, y runs down; its
// soles lie at 515 and its crown at -570.

#include <optional>
#include <string>

#include "base/Dictionary.h"
#include "base/Enum.h"
#include "base/Members.h"
#include "tools/art/Puppet.h"

namespace art {

ENUM(Side, Chaos, Law, Human, Beyond)
ENUM(Hair, Messy, Long, Bob, Swept, Tails, Pony, Veil, Fluffy)
ENUM(Eyes, Plain, Round, Sharp, Soft, Sleepy)
ENUM(Mouth, Calm, Smile, Firm, Sad, Grin, Shout, Gasp)
ENUM(Mask, None, Visor, Glasses, Mouth)
ENUM(Outfit, Jacket, Coat, Blazer, Sailor, Hoodie, Vest)
ENUM(Legs, Pants, Shorts, Skirt, Tights)
ENUM(Weapon, None, Katana, Stop, Umbrella, Signal, RedSignal, Crossing, Stamp, Bow, Horn, Book)
// What clips and stories ask of a face; it replaces what the fighter usually shows.
ENUM(Expression, Plain, Blink, Joy, Angry, Sad, Shock, Focus, Faint, Talk, Oh, Shout, Hurt)

// The colour of an alignment: emblem, card ground, thin stripes on clothes.
Colour SideColour(Side side);

// How somebody stands in a still picture.
ENUM(Stance, Stand, Cane, Ready, Raise, Shoulder, Aim, Card, Guard, Home)

struct FighterLook {
  Side side = Side::Chaos;
  Hair hair = Hair::Messy;
  Colour hairColour = "#E8465A";
  Eyes eyes = Eyes::Plain;
  Colour eyeColour = "#FF7A3C";
  Colour skin = "#FFE6D8";
  Mouth mouth = Mouth::Calm;
  Mask mask = Mask::None;
  bool broad = false; // broad shoulders, flatter eyes, heavier brows
  double width = 1, legLength = 1;
  Outfit outfit = Outfit::Jacket;
  Legs legs = Legs::Pants;
  Colour main = "#F4F1E8", second = "#2B2452"; // cloth
  Colour boots = "#F4F1E8";
  std::optional<Colour> gloves;
  bool scarf = false;
  Weapon weapon = Weapon::None;
  Stance stance = Stance::Stand;

  FIELDS(side, hair, hairColour, eyes, eyeColour, skin, mouth, mask, broad, width, legLength, outfit, legs,
         main, second, boots, gloves, scarf, weapon, stance)
};

struct View {
  bool isBack = false;
  // A board piece has a big head, short legs and a heavy line; else the figure has six heads.
  bool isPiece = false;
  // The parts will be shown mirrored: their light and writing are painted so that they come out right.
  bool isMirrored = false;
  Expression expression = Expression::Plain;
  double gaze = -14;           // how far the face turns, from -24, left, to 44, right
  bool isDrawn = false;        // the bow carries its arrow on a bent string
  bool isWeaponBehind = false; // drawn back, beyond the body
  bool isFarArmBefore = false; // its hand is the second on the grip
};

// Bones and parts of a fighter. The light is painted for the angles of `stance`.
Puppet BuildFighter(Brush& brush, const FighterLook& look, const View& view = {}, const Pose& stance = {});

// The pose that the game's clips start from: ready to fight with this weapon, or relaxed on the home screen.
Pose FightingPose(Weapon weapon);
Pose HomePose(Weapon weapon);

// The whole fighter as one drawing, hips at 0 0.
std::string Figure(Brush& brush, const FighterLook& look, Stance stance,
                   Expression expression = Expression::Plain);
inline std::string Figure(Brush& brush, const FighterLook& look) { return Figure(brush, look, look.stance); }

// The looks of content/pictures/fighters.txt by name. Throws std::invalid_argument with the line of a fault.
base::Dictionary<std::string, FighterLook> ReadFighters(std::string_view text);

}
