/*
 * Builds each weapon as one string of SVG shapes around the origin, where negative y points up.
 * Arm picks the weapon and joins its pieces in painting order: later pieces cover earlier ones, so
 * a halo goes before the shape it surrounds. The owner's colour reaches rims and glow, and a paler
 * tint of it serves as the highlight. Only the bow has a second pose, and its helper handles both.
 */
#include "tools/art/Clothes.h"

namespace art {

using fmt::format;

namespace {

// Neon around a blade: two wide pale lines.
std::string Halo(std::string_view outline, Colour colour) {
  // The narrow line lies within the wide one, so the middle 16 units get both layers, about .41
  // opaque together, and the outer 7 on either side stay at .16. Half of each line falls inside
  // the outline and is hidden once the shape is painted over it.
  return Line(outline, colour, 30, .16) + Line(outline, colour, 16, .3);
}

// How far a drawn string stands from the bow.
constexpr int Pull = 350;

// Built facing right and mirrored at the end, so the arrow's tip moves from x 156 to -156. The
// feathers span -86 to -24 and are shifted by 110 - 350 = -240, to -326 to -264, just in front of
// the string's pulled point at -350.
std::string Bow(Brush& brush, Colour side, Colour lit, bool isDrawn) {
  constexpr std::string_view Wood = "M-14-250C70-170 70 170-14 250C30 130 30-130-14-250Z";
  // The string comes first, so that the wood covers its ends.
  std::string svg =
      isDrawn ? Line(format("M-12-246L{} 0L-12 246", -Pull), lit, 4) : Line("M-12-246L-12 246", lit, 4);
  svg += Halo(Wood, side) + brush.Cel(Wood, "#E9ECFF", {.rim = side, .depth = 7});
  svg += brush.Cel("M10-40H36V40H10Z", "#2B2452");
  if (isDrawn) {
    std::string shaft = format("M{} 0H110", -Pull);
    svg += Line(shaft, Ink, 15) + Line(shaft, lit, 6);
    svg += brush.Cel("M156 0L92-26L106 0L92 26Z", side, {.rim = White, .depth = 5});
    svg += Move(brush.Cel("M-60 0L-86-20H-46L-24 0L-46 20H-86Z", "#F4F1E8", {.rim = side, .depth = 4}),
                110 - Pull, 0);
  }
  return Scale(svg, -1, 1); // the archer holds it in front of the far hand
}

// The height -328 is the middle of the signal's case, which runs from -390 to -266; whoever moves
// the case must move the lamps too. The glow goes first, beneath the lamp, and a lamp that is off
// keeps a dark trace of its colour.
std::string Lamp(double x, Colour colour, bool isOn) {
  std::string svg;
  if (isOn) svg += format(R"(<circle cx="{:g}" cy="-328" r="50" fill="{}" opacity=".25"/>)", x, colour);
  svg += format(R"(<circle cx="{:g}" cy="-328" r="33" fill="{}" stroke="{}" stroke-width="6"/>)", x,
                isOn ? colour : Mix(colour, Ink, .6), Ink);
  return svg + Line(format("M{:g}-340a22 22 0 0 1 26-10", x - 18), White, 6, .8);
}

}

std::string Arm(Brush& brush, Weapon weapon, Colour side, bool isDrawn) {
  Colour lit = Lighter(side, .55), steel = "#E9ECFF";
  // A bar 14 wide between two heights: pole(-380, 210) is 590 long. Where it is joined first, the
  // head hides its upper end.
  auto pole = [&](int top, int low, Colour colour = "#4A4378") {
    return brush.Cel(format("M-7 {0}H7V{1}H-7Z", top, low), colour, {.rim = lit, .depth = 3});
  };
  switch (weapon) {
  case Weapon::None: return "";
  case Weapon::Bow: return Bow(brush, side, lit, isDrawn);
  case Weapon::Katana: {
    constexpr std::string_view Blade = "M-10-40L-12-300C-10-350 4-390 24-420C26-350 20-200 12-40Z";
    return Halo(Blade, side) + brush.Cel(Blade, steel, {.rim = side, .depth = 7}) + pole(-40, 60, "#2B2452") +
           brush.Cel("M-26-48H26V-34H-26Z", side);
  }
  case Weapon::Stop: { // a stop sign as an axe
    constexpr std::string_view Plate = "M-128-330Q-136-352-112-356H112Q136-352 128-330L16-158Q0-140-16-158Z";
    // The words are centred on x 0, so turning them over for a mirrored figure leaves them in
    // their place on the plate.
    std::string words = Say(0, -288, "止まれ", {.size = 42, .weight = 900, .anchor = "middle"});
    // Writing stays readable on a mirrored figure.
    return pole(-380, 210) + Halo(Plate, side) + brush.Cel(Plate, "#E8304A", {.rim = lit, .depth = 12}) +
           Line("M-98-332H98L0-182Z", White, 9) + Scale(words, brush.sun != 0 ? -1 : 1, 1);
  }
  case Weapon::Umbrella: {
    constexpr std::string_view Cloth = "M0-400L8-380C30-280 36-170 26-60L12-74L0-58L-12-74L-26-60"
                                       "C-36-170-30-280-8-380Z";
    constexpr std::string_view Crook = "M0 56V92C0 118 40 118 38 88";
    // The crook is one path drawn twice: 22 wide in ink, then 13 in colour, which leaves an edge
    // of 4.5 on both sides. The arrow's shaft gets its edge the same way.
    return pole(-70, 60, "#2B2452") + Halo(Cloth, side) +
           brush.Cel(Cloth, Lighter(side, .72),
                     {.rim = side,
                      .extra = Line("M0-390C-14-280-14-160-12-70M0-390C14-280 14-160 12-70", side, 4)}) +
           Line(Crook, Ink, 22) + Line(Crook, side, 13);
  }
  case Weapon::Signal:
  case Weapon::RedSignal: { // a traffic light as a hammer: its owner's side is lit, or nothing but red
    // The side is known only by its colour. A colour that equals none of the three leaves the
    // lamps of an ordinary signal dark, so the exact value of SideColour must be passed, not a
    // shade of it.
    bool isRed = weapon == Weapon::RedSignal || side == SideColour(Side::Chaos);
    constexpr std::string_view Case = "M-140-370Q-140-390-120-390H120Q140-390 140-370V-286"
                                      "Q140-266 120-266H-120Q-140-266-140-286Z";
    return pole(-280, 190) + Halo(Case, side) + brush.Cel(Case, "#3A3470", {.rim = lit, .depth = 12}) +
           Lamp(-88, "#36E0B0", !isRed && side == SideColour(Side::Human)) +
           Lamp(0, "#FFC830", !isRed && side == SideColour(Side::Beyond)) + Lamp(88, "#FF4D5E", isRed);
  }
  case Weapon::Crossing: { // a level-crossing bar as a spear
    constexpr std::string_view Tip = "M0-470L34-370L12-300H-12L-34-370Z";
    std::string bars;
    // Eight slanting stripes, from y -280 to 140. The first covers -280 to -250 at the left edge
    // and -300 to -270 at the right, so it stays below the bar's top at -310.
    for (int y = -280; y < 200; y += 60)
      bars += format("M-12 {}L12 {}V{}L-12 {}Z", y, y - 20, y + 10, y + 30);
    return brush.Cel("M-11-310H11V220H-11Z", "#FFC830", {.rim = lit, .depth = 4, .extra = Fill(bars, Ink)}) +
           Halo(Tip, side) + brush.Cel(Tip, steel, {.rim = side, .depth = 12}) +
           brush.Cel("M-30-312H30V-290H-30Z", side);
  }
  case Weapon::Stamp: { // the bureau's seal as a mace
    constexpr std::string_view Head = "M-66-330H66Q76-330 76-320V-262H-76V-320Q-76-330-66-330Z";
    return brush.Cel("M-20-270C-34-120-14-80-14 60Q0 74 14 60C14-80 34-120 20-270Z", "#B4552E",
                     {.rim = lit, .depth = 8}) +
           Halo(Head, side) + brush.Cel(Head, "#8E3B2A", {.rim = lit, .depth = 10}) +
           brush.Cel("M-70-352H70V-328H-70Z", side);
  }
  case Weapon::Horn: // a loudspeaker as a cannon
    // The ellipses have no cx, which SVG takes as 0. They lie inside one another, and the ink
    // shows as a ring 14 wide at the sides and 7 above and below.
    return brush.Cel("M-24-20L-30-90L-84-190Q0-214 84-190L30-90L24-20Z", "#F4F1E8",
                     {.rim = side, .depth = 12}) +
           format(
               R"(<ellipse cy="-194" rx="84" ry="24" fill="{}"/><ellipse cy="-194" rx="70" ry="17" fill="{}"/>)"
               R"(<ellipse cy="-194" rx="40" ry="9" fill="#FFF"/>)",
               Ink, side) +
           brush.Cel("M-30-96H30V-76H-30Z", side) + brush.Cel("M-12-30H12V44H-12Z", "#2B2452");
  case Weapon::Book: { // poems, long overdue
    constexpr std::string_view Pages = "M0-70C-40-100-100-100-130-84V-226C-100-242-40-240 0-212"
                                       "C40-240 100-242 130-226V-84C100-100 40-100 0-70Z";
    std::string lines;
    // Four lines of writing at y -200, -174, -148 and -122. The second M in the path jumps to the
    // right page, so nothing is drawn across the fold between x -22 and 22.
    for (int y = -200; y < -110; y += 26)
      lines += format("M-108 {0}Q-60 {1}-22 {2}M108 {0}Q60 {1} 22 {2}", y, y - 6, y + 10);
    return Halo(Pages, side) + brush.Cel("M0-50L-146-66V-222H146V-66Z", "#2B2452", {.rim = lit, .depth = 8}) +
           brush.Cel(
               Pages, "#FFF6E8",
               {.rim = lit, .depth = 10, .extra = Line(lines, side, 7, .7) + Line("M0-212V-70", Ink, 5)}) +
           brush.Cel("M-16-64H16V-8L0-22L-16-8Z", side);
  }
  }
  return "";
}

}
