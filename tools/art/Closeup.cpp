#include "tools/art/Closeup.h"

#include "tools/art/Cards.h"

namespace art {

using fmt::format;

namespace {

// Where a window stands in its picture, and how near it looks.
struct Window {
  double width, height, lean, scale, x, y;
  bool leansUp = false; // the long sides lean instead of the short ones
};

constexpr Window Windows[] = {
    {1300, 330, .08, 2.7, 30, 10},         {1200, 620, .12, 2.1, -230, 40, true},
    {1200, 620, .12, 2.1, 230, 100, true}, {1200, 420, .16, 1.7, -200, 70, true},
    {1200, 420, .16, 1.7, 60, 70, true},   {1200, 420, .16, 1.7, 250, 70, true},
};

std::string Inside(Brush& brush, const FighterLook& look, const Window& window) {
  return Backdrop(brush, look.side, window.width, window.height) +
         Move(Figure(brush, look, Stance::Card), window.width / 2 + window.x,
              window.height / 2 + window.y + 395 * window.scale, window.scale);
}

std::string Edged(Brush& brush, std::string_view outline, std::string_view inside, Colour edge, double ink) {
  return format(R"(<path d="{0}" fill="{1}" stroke="{1}" stroke-width="{2:g}" stroke-linejoin="round"/>)",
                outline, Ink, ink) +
         brush.Clip(outline, inside) + Line(outline, edge, 9);
}

}

Drawing DrawCloseup(const FighterLook& look, Closeup kind) {
  Brush brush;
  if (kind >= Closeup::Slice0) {
    double left = (int(kind) - int(Closeup::Slice0)) * 360 + 50;
    std::string outline =
        format("M{:g} 0H{:g}L{:g} 2000H{:g}Z", left + 70, left + 410, left + 310, left - 30);
    std::string inside = Inside(brush, look, {1180, 2000, 0, 3.9, 40, -60});
    return Frame(left - 44, -14, 468, 2028, Edged(brush, outline, inside, White, 22));
  }
  const Window& window = Windows[int(kind)];
  double w = window.width, h = window.height, k = window.lean;
  std::string outline = window.leansUp ? format("M0 {:g}L{:g} 0V{:g}L0 {:g}Z", h * k, w, h * (1 - k), h)
                                       : format("M{:g} 0H{:g}L{:g} {:g}H0Z", w * k, w, w * (1 - k), h);
  return Frame(-20, -20, w + 40, h + 40,
               Edged(brush, outline, Inside(brush, look, window), Lighter(SideColour(look.side), .6), 26));
}

}
