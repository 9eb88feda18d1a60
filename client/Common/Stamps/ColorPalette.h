#pragma once

#include "engine/Core/Vectors.h"

namespace Battle {

// The fixed colours of the battle and of the room in which it is prepared.
class ColorPalette {
  using Colour = engine::Colour;

public:
  // Cards and summon nodes: without a type, of the road (1), of the roofs (2), and tactics cards.
  static constexpr Colour CardDefault_Main = Colour::FromHex(0x5E5E5E);
  static constexpr Colour CardDefault_Sub = Colour::FromHex(0xC8C8C8);
  static constexpr Colour CardUnitType1_Main = Colour::FromHex(0xFFC600);
  static constexpr Colour CardUnitType1_Sub = Colour::FromHex(0x994F00);
  static constexpr Colour CardUnitType2_Main = Colour::FromHex(0xA200FF);
  static constexpr Colour CardUnitType2_Sub = Colour::FromHex(0x3B0094);
  static constexpr Colour CardTacticalType1_Main = Colour::FromHex(0x099800);
  static constexpr Colour CardTacticalType1_Sub = Colour::FromHex(0x00FF12);

  static constexpr Colour TextDefault_White = Colour::FromHex(0xF9F9F9);
  static constexpr Colour NodeCost_Red = Colour::FromHex(0xF60D0D);
  static constexpr Colour BattleBGBottom_Red = Colour::FromHex(0x4D0606);

  static constexpr Colour MultiPlayerColor1 = Colour::FromHex(0x72F76C);
  static constexpr Colour MultiPlayerColor2 = Colour::FromHex(0xFD6868);
  static constexpr Colour MultiPlayerColor3 = Colour::FromHex(0x76D6F9);

  // By the member's number in the room; grey for any other number.
  static constexpr Colour GetPlayerColor(int32_t no) {
    switch (no) {
    case 0: return MultiPlayerColor1;
    case 1: return MultiPlayerColor2;
    case 2: return MultiPlayerColor3;
    default: return {0.5f, 0.5f, 0.5f, 1};
    }
  }
};

}
