#pragma once

// Still pictures of people: cards, icons, whole figures. They are cropped here, so that the game never cuts
// at run time.

#include "tools/art/Beast.h"
#include "tools/art/Fighter.h"

namespace art {

// Ground of a card: the colour of the alignment, its sign, rays and halftone.
std::string Backdrop(Brush& brush, Side side, double width, double height);

// The picture inside a card's frame, 224 × 304; frame, stars, signs and texts lie over it.
Drawing CardPicture(const FighterLook& look);
// A player's icon, 160 × 160 within a margin of 8 for its ink.
Drawing Portrait(const FighterLook& look);
// The face alone, for the strip of those who are on the board: 208 × 184.
Drawing FacePicture(const FighterLook& look);
// The half figure beside its skill in battle, 372 × 526; name and health stand on its dark foot.
Drawing PanelPicture(const FighterLook& look);
// The face of a beast as an icon of the same size; the brush is the one that read it.
Drawing FoePicture(Brush& brush, const Beast& beast);
// A weapon as an item, 128 × 128.
Drawing WeaponPicture(Weapon weapon, Side side);
// The whole figure in its own stance, with room for the weapon: 1600 × 1700, hips at 800 1100.
Drawing FullPicture(const FighterLook& look);
// A board piece ready to fight: 1600 × 1500, soles at 800 1400.
Drawing PiecePicture(const FighterLook& look, const View& view = {.isPiece = true});

}
