#pragma once

#include "base/Enum.h"
#include "engine/Draw/Markup.h"

namespace Vorn {

// Colours that mean the same on every screen.
struct ColorCode {
  MEMBER_ENUM(ColorKind, stamina_Pink, stamina_Purple, stamina_Black, gender_Blue, gender_Pink, gender_Gray,
              classIcon_Orange, classIcon_Purple, alignmentIcon_Gray, gachaButtonBorder_One,
              gachaButtonBorder_Ten)

  static engine::Colour GetColor(ColorKind kind) {
    constexpr uint32_t colours[] = {0xcf252b, 0x7b27ed, 0x383838, 0x7382da, 0xda7389, 0x616161,
                                    0xffc600, 0xa200ff, 0xdbdbdb, 0x4a537f, 0xb05e15};
    auto number = std::size_t(kind);
    return engine::Colour::FromHex(number < std::size(colours) ? colours[number] : 0xffffff);
  }
  // "#RRGGBB", "#RRGGBBAA" or a colour's name; all four numbers are 0 for anything else.
  static engine::Colour CheckColor(std::string_view colorCode) {
    auto colour = engine::ReadTagColour(colorCode).value_or(engine::Colour32(0, 0, 0, 0));
    return {colour.r / 255.f, colour.g / 255.f, colour.b / 255.f, colour.a / 255.f};
  }
};

}
