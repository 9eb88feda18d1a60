#include "tools/art/Clothes.h"

#include <cmath>

namespace art {

using fmt::format;

namespace {

constexpr Colour Paper = "#F4F1E8";

// Half width of the sleeve; no sleeve leaves the arm bare.
double SleeveOf(Outfit outfit) {
  switch (outfit) {
  case Outfit::Hoodie:
  case Outfit::Jacket: return 42;
  case Outfit::Coat: return 37;
  case Outfit::Blazer:
  case Outfit::Sailor: return 34;
  case Outfit::Vest: return 0;
  }
  return 0;
}

// Colours and measures that all parts of one fighter share.
struct Cloth {
  Cloth(Brush& brush, const FighterLook& look)
      : brush(brush), side(SideColour(look.side)), rim(Lighter(side, .35)), main(look.main),
        second(look.second), shoulder(look.broad ? 96 : 84) {}

  std::string Piece(std::string_view outline, Colour colour, std::string extra = {},
                    double depth = 10) const {
    return brush.Cel(outline, colour, {.rim = rim, .depth = depth, .extra = std::move(extra)});
  }
  // The trunk from the neck to the hips.
  std::string Trunk() const {
    double w = shoulder;
    return format("M-30-296L{:g}-282Q{:g}-274{:g}-250C{:g}-180-62-150-62-100C-64-60-76-30-80 14H80"
                  "C78-30 66-60 64-100C64-150 {:g}-180 {:g}-250Q{:g}-274 {:g}-282L30-296Z",
                  8 - w, -w - 6, -w - 4, -w, w + 2, w + 6, w + 8, w - 6);
  }
  // A wide sweater that falls over the hips.
  std::string Sweater() const {
    double w = shoulder;
    return format("M-30-296L{:g}-284Q{:g}-274{:g}-240C{:g}-160-92-80-92-30Q-92-10-80-4H82Q94-10 94-30"
                  "C92-80 {:g}-160 {:g}-240Q{:g}-274 {:g}-284L30-296Z",
                  4 - w, -w - 12, -w - 8, -w - 4, w + 6, w + 10, w + 12, w - 4);
  }
  std::string Neck(Colour skin) const { return Piece("M-26-330H24V-280Q0-262-26-280Z", Shade(skin, .3)); }

  Brush& brush;
  Colour side, rim, main, second;
  double shoulder;
};

// A tapered limb from the joint down, round at both ends.
std::string Taper(double length, double top, double low, double bulge = 4) {
  return format("M{0:g} 0C{0:g} {1:.1f} {2:g} {1:.1f} {2:g} 0C{3:g} {4:.1f} {5:g} {6:.1f} {7:g} {8:g}"
                "C{7:g} {9:.1f} {10:g} {9:.1f} {10:g} {8:g}C{11:g} {6:.1f} {12:g} {4:.1f} {0:g} 0Z",
                -top, -top * 1.25, top, top + bulge, length * .4, low + bulge, length * .7, low, length,
                length + low * 1.25, -low, -low - bulge, -top - bulge);
}

// Both long sides of a taper between two parts of its length, as open lines: a stretch of each cubic curve.
std::string Edges(double length, double top, double low, double bulge, double from, double to) {
  std::string path;
  for (double side : {-1., 1.}) {
    auto at = [&](double a, double b, double c) {
      Point p[] = {{side * top, 0},
                   {side * (top + bulge), .4 * length},
                   {side * (low + bulge), .7 * length},
                   {side * low, length}};
      int count = 4;
      for (double u : {a, b, c}) {
        --count;
        for (int i = 0; i < count; ++i) {
          p[i] = {(1 - u) * p[i].x + u * p[i + 1].x, (1 - u) * p[i].y + u * p[i + 1].y};
        }
      }
      return format("{:.1f} {:.1f}", p[0].x, p[0].y);
    };
    path +=
        format("M{}C{} {} {}", at(from, from, from), at(from, from, to), at(from, to, to), at(to, to, to));
  }
  return path;
}

struct TubeStyle {
  double depth = 10;
  double top = 0;  // shortens the silhouette where the part above already covers it
  double seam = 0; // 1 or -1: the side where the shoulder's seam runs over the top
  std::string extra;
};

Limb Tube(const Cloth& cloth, double length, double top, double low, Colour colour, double turn,
          const TubeStyle& style = {}) {
  std::string ink = Edges(length, top, low, 4, .12, 1 - low * .95 / length),
              silhouette = Taper(length, top, low);
  if (style.seam != 0) {
    double s = style.seam, round = top * 1.25;
    ink += format("M{:.1f} {:.1f}C{:.1f} {:.1f} {:g} {:.1f} {:g} 0L{:g} {:.1f}", -s * top * .45, -round * .7,
                  s * top * .4, -round * .82, s * top, -round * .5, s * top, s * (top + 2), length * .2);
  }
  if (style.top > 0) {
    silhouette = format(
        "M{0:g} {1:g}H{2:g}C{3:g} {4:.1f} {5:g} {6:.1f} {7:g} {8:g}C{7:g} {9:.1f} {10:g} {9:.1f} {10:g} {8:g}"
        "C{11:g} {6:.1f} {12:g} {4:.1f} {0:g} {1:g}Z",
        -top, style.top, top, top + 4, length * .4, low + 4, length * .7, low, length, length + low * 1.25,
        -low, -low - 4, -top - 4);
  }
  return {Silhouette(cloth.brush, silhouette), cloth.brush.Cel(Taper(length, top, low), colour,
                                                               {.rim = cloth.rim,
                                                                .depth = style.depth,
                                                                .turn = turn,
                                                                .extra = style.extra,
                                                                .ink = ink,
                                                                .lit = Taper(length + 60, top, low)})};
}

std::string Ring(double y, double halfWidth, double height, Colour colour) {
  return Fill(format("M{0:g} {1:g}Q0 {2:g} {3:g} {1:g}V{4:g}Q0 {5:g} {0:g} {4:g}Z", -halfWidth, y, y + 12,
                     halfWidth, y + height, y + height + 12),
              colour);
}

void DressArm(const Cloth& cloth, const FighterLook& look, const LimbTurns& turns, bool isNear,
              Limbs& limbs) {
  Brush& brush = cloth.brush;
  double w = SleeveOf(look.outfit);
  if (w > 0) {
    std::string folds = Line(format("M{:g} 122Q{:.0f} 114 {:.0f} 128M{:g} 138Q{:.0f} 132 {:.0f} 140", w + 4,
                                    w * .3, -w * .1, w + 4, w * .5, w * .2),
                             Shade(cloth.main, .6), 4);
    if (look.outfit == Outfit::Jacket || look.outfit == Outfit::Hoodie) {
      folds += Line(format("M{:.0f}-60V220", -w * .5), cloth.side, 9);
    }
    limbs.arm = Tube(cloth, 158, w, w - 4, cloth.main, turns.arm,
                     {.top = 26, .seam = isNear ? 1. : -1., .extra = folds});
    limbs.fore.ink = Silhouette(brush, format("M{:g} 24H{:g}L{:g} 122Q0 {:.0f} {:g} 122Z", 4 - w, w - 4,
                                              w + 5, 122 + w * 1.7, -w - 5));
    limbs.fore.colours =
        brush.Cel(Taper(122, w - 4, w + 3, 2), cloth.main,
                  {.rim = cloth.rim,
                   .turn = turns.fore,
                   .extra = Ring(100, 70, 16, cloth.side),
                   .ink = format("M{:g} 34L{:g} 118C{:g} {:.0f} {:g} {:.0f} {:g} 118L{:g} 34", 1 - w, -w - 4,
                                 -w - 3, 122 + w * 1.25, w + 3, 122 + w * 1.25, w + 4, w - 1)});
  } else {
    limbs.arm = Tube(cloth, 158, 29, 25, look.skin, turns.arm, {.top = 20});
    limbs.arm.colours +=
        brush.Cel("M-38-18Q0-56 38-18L35 50Q0 62-35 50Z", cloth.main,
                  {.rim = cloth.rim, .turn = turns.arm, .ink = "M38-18L35 50Q0 62-35 50L-36 6"});
    limbs.fore = Tube(cloth, 136, 25, 20, look.skin, turns.fore, {.top = 16});
    limbs.fore.colours +=
        brush.Cel("M-29 64Q0 74 29 64L27 146Q0 156-27 146Z", look.gloves.value_or(cloth.second),
                  {.rim = cloth.rim, .turn = turns.fore, .extra = Ring(84, 60, 14, cloth.side)});
  }
  if (isNear) { // the bureau's armband
    std::string band = format(
        R"(<path d="M-41-17Q0-8 40-17V17Q0 26-40 17Z" fill="{}" stroke="{}" stroke-width="4"/>)", Paper, Ink);
    band += Line("M-13-6L0 12L13-6", cloth.side, 7);
    limbs.arm.colours += Move(Scale(band, (w > 0 ? w : 33) / 39, 1), 0, 74);
  }
}

void DressLeg(const Cloth& cloth, const FighterLook& look, const LimbTurns& turns, bool isNear,
              Limbs& limbs) {
  Brush& brush = cloth.brush;
  // The leg behind is a little darker, else dark trousers melt together.
  double dim = isNear ? 0 : 1;
  Colour second = Shade(cloth.second, .2 * dim), skin = Shade(look.skin, .14 * dim),
         side = Shade(cloth.side, .14 * dim);
  Colour boots = Shade(look.boots, .07 * dim);
  Colour cloths[] = {second, skin, Mix(second, Ink, .45), Mix(second, Ink, .3)};
  Colour colour = cloths[int(look.legs)];

  limbs.leg = Tube(cloth, 236, 48, 32, colour, turns.leg, {.depth = 14});
  std::string& leg = limbs.leg.colours;
  if (look.legs == Legs::Pants) {
    leg += format(R"(<path d="M-47 128Q0 142 46 128" fill="none" stroke="{}" stroke-width="20"/>)", Ink) +
           format(R"(<path d="M-43 129Q0 141 42 129" fill="none" stroke="{}" stroke-width="9"/>)", side);
  } else if (look.legs == Legs::Shorts) {
    leg += brush.Cel(
        "M-54-20Q0-56 54-20L60 104Q0 122-60 104Z", second,
        {.rim = cloth.rim, .depth = 14, .turn = turns.leg, .extra = Line("M-70 84Q0 104 70 84", side, 7)});
  } else if (look.legs == Legs::Skirt) { // stockings: skin above a hem
    leg += brush.Cel(
        "M-48-30H48L45 150Q0 166-45 150Z", skin,
        {.rim = cloth.rim, .depth = 14, .turn = turns.leg, .ink = "M-47 0L-45 150Q0 166 45 150L47 0"});
    leg += format(R"(<path d="M-42 166Q0 182 42 166" stroke="{}" stroke-width="8" fill="none"/>)", side);
  }

  double t = look.legs == Legs::Pants ? 150 : 70; // upper edge of the boot
  std::string shaft = format("M-42 {0:g}Q0 {1:g} 40 {0:g}L37 216Q34 254 0 254Q-34 254-37 216Z", t, t + 14);
  limbs.shin = Tube(cloth, 222, 32, 26, colour, turns.shin, {.top = 20});
  limbs.shin.ink += Silhouette(brush, shaft);
  limbs.shin.colours += brush.Cel(shaft, boots,
                                  {.rim = cloth.rim,
                                   .turn = turns.shin,
                                   .extra = Ring(t + 16, 60, 18, side),
                                   .ink = format("M-38 196L-42 {0:g}Q0 {1:g} 40 {0:g}L38 196", t, t + 14)});

  constexpr std::string_view Shoe = "M-36-22C-40-4-82 0-86 28L-84 40H50L50 20C50 0 42-14 36-24Q0-44-36-22Z";
  constexpr std::string_view Sole = "M-90 28H54V50Q54 58 46 58H-80Q-90 58-90 48Z";
  constexpr Colour Rubber = "#2B2452";
  limbs.foot.ink = Silhouette(brush, Shoe) + Silhouette(brush, Sole, 4);
  limbs.foot.colours =
      brush.Cel(
          Shoe, boots,
          {.rim = cloth.rim, .line = 0, .extra = Fill("M-90 10Q-60-2-38 14V40H-94Z", Shade(boots), .6)}) +
      brush.Cel(Sole, look.boots == Rubber ? Paper : Rubber, {.line = 0}) +
      format(R"(<path d="M-86 42H50" stroke="{}" stroke-width="6"/>)", side);
}

}

Limbs DressLimbs(Brush& brush, const FighterLook& look, const LimbTurns& turns, bool isNear) {
  Cloth cloth(brush, look);
  Limbs limbs;
  DressArm(cloth, look, turns, isNear, limbs);
  DressLeg(cloth, look, turns, isNear, limbs);
  return limbs;
}

std::string FrontTorso(Brush& brush, const FighterLook& look) {
  Cloth cloth(brush, look);
  Colour side = cloth.side, main = cloth.main, second = cloth.second;
  double w = cloth.shoulder;
  std::string svg = cloth.Neck(look.skin);
  auto outlined = [](std::string_view path, Colour fill) {
    return format(R"(<path d="{}" fill="{}" stroke="{}" stroke-width="4" stroke-linejoin="round"/>)", path,
                  fill, Ink);
  };
  switch (look.outfit) {
  case Outfit::Blazer:
    svg += cloth.Piece(cloth.Trunk(), main) + outlined("M-34-296L-6-150L30-296Q0-280-34-296Z", White) +
           outlined("M-9-272H7L3-254L13-180L-3-158L-19-180L-5-254Z", side);
    svg += cloth.Piece("M-36-300L-62-250L-40-232L-46-214L-6-140L-8-160Z", Lighter(main, .14)) +
           cloth.Piece("M32-300L60-250L38-232L44-214L-6-140L2-166Z", Lighter(main, .08)) +
           Line("M-6-140V12", Ink, 4);
    return svg +
           format(R"(<g fill="{}"><circle cx="10" cy="-108" r="6"/><circle cx="10" cy="-66" r="6"/></g>)",
                  second);
  case Outfit::Sailor: // a wide collar over the shoulders, a neckerchief, an anchor that hangs upside down
    svg += cloth.Piece(cloth.Trunk(), main) + outlined("M-34-296L-5-206L30-296Q0-280-34-296Z", White);
    svg +=
        cloth.Piece("M-36-302L-78-272L-70-204L-4-164L-12-200Z", second,
                    Line("M-66-262L-58-212L-6-182", White, 6)) +
        cloth.Piece("M32-302L80-272L70-204L-4-164L2-200Z", second, Line("M68-262L58-212L-2-182", White, 6));
    svg += cloth.Piece("M-4-170L-40-92L-16-98L-4-140L14-90L32-104Z", side) +
           cloth.Piece("M-18-184H12V-158H-18Z", side);
    return svg + Line("M44-108V-72M32-80H56M28-98Q30-114 44-114Q58-114 60-98", second, 6) +
           format(R"(<circle cx="44" cy="-64" r="6" fill="none" stroke="{}" stroke-width="5"/>)", second);
  case Outfit::Coat:
    svg += cloth.Piece(cloth.Trunk(), main) +
           cloth.Piece("M-40-298L-10-250L36-298L44-330L20-300L-10-286L-30-300L-48-330Z", second);
    svg += Fill("M-14-250L-20 14H10L4-250Z", side) + Line("M-14-250L-20 14M4-250L10 14", Ink, 4);
    svg += cloth.Piece("M-68-96H68V-66H-68Z", second) + cloth.Piece("M-20-102H12V-60H-20Z", Paper);
    return svg + format(R"(<path d="M-64-222H-36M30-222H66" stroke="{}" stroke-width="9"/>)", second);
  case Outfit::Hoodie:
    svg +=
        cloth.Piece(cloth.Sweater(), main,
                    Fill("M-100-52H100V-30H-100Z", second) + Fill("M-100-200L100-250V-216L-100-166Z", side) +
                        Fill("M-100-158L100-208V-198L-100-148Z", second));
    svg +=
        cloth.Piece("M-66-286C-60-324-34-330-30-310Q0-270 28-310C36-330 62-324 68-286C40-250-38-250-66-286Z",
                    Lighter(main, .16));
    return svg + Line("M-18-264V-206M16-264V-214", White, 6);
  case Outfit::Vest:
    svg += cloth.Piece(cloth.Trunk(), second);
    svg += cloth.Piece(
        format("M-52-292L{:g}-270L-70-200L-66-70H66L72-200L{:g}-270L52-292L26-230H-28Z", 14 - w, w - 14),
        main);
    svg += Line("M-4-230V-70", Ink, 5) +
           format(R"(<path d="M-66-120H66" stroke="{}" stroke-width="12"/>)", side);
    svg += cloth.Piece("M-60-200H-20V-150H-60Z", Lighter(main, .16)) +
           cloth.Piece("M14-200H58V-150H14Z", Lighter(main, .16));
    return svg + cloth.Piece("M-72-60H72V-34H-72Z", Ink) + cloth.Piece("M-16-64H14V-30H-16Z", side);
  case Outfit::Jacket: // short and wide, over a dark shirt
    svg += cloth.Piece(cloth.Trunk(), second) + Line("M-16-196L0-168L16-196", side, 9);
    svg +=
        cloth.Piece(format("M-30-298L{:g}-286Q{:g}-276{:g}-240C{:g}-180-88-150-84-104Q-60-90-34-102L-22-230Z",
                           4 - w, -w - 12, -w - 8, -w - 6),
                    main);
    svg +=
        cloth.Piece(format("M28-298L{:g}-286Q{:g}-276 {:g}-240C{:g}-180 92-150 88-104Q64-90 34-102L16-230Z",
                           w - 4, w + 12, w + 10, w + 8),
                    main);
    svg += cloth.Piece("M-34-300L-58-276L-24-220L-18-270ZM32-300L58-276L18-220L14-270Z", side);
    return svg + Line("M-84-120Q-60-106-34-118M88-120Q64-106 34-118", side, 9);
  }
  return svg;
}

std::string BackTorso(Brush& brush, const FighterLook& look) {
  Cloth cloth(brush, look);
  Colour side = cloth.side, main = cloth.main, second = cloth.second, light = Lighter(main, .14);
  double w = cloth.shoulder;
  auto sign = [&](double y, double scale, Colour colour) {
    // A sign reads the same way round on a mirrored figure.
    return format(
        R"-(<path d="{}" transform="translate(0 {:g}) scale({:g} {:g})" fill="{}" fill-rule="evenodd"/>)-",
        SideSign(look.side), y, brush.sun != 0 ? -scale : scale, scale, colour);
  };
  std::string svg = cloth.Neck(look.skin);
  switch (look.outfit) {
  case Outfit::Blazer:
    return svg + cloth.Piece(cloth.Trunk(), main, Line("M0-280V20", Ink, 4)) +
           cloth.Piece("M-40-304Q0-290 38-304L44-280Q0-258-46-280Z", light) +
           cloth.Piece("M-40-96H40V-74H-40Z", second);
  case Outfit::Sailor:
    return svg + cloth.Piece(cloth.Trunk(), main) +
           cloth.Piece("M-44-304L-80-276L-74-186H74L80-276L42-304Q0-284-44-304Z", second,
                       Line("M-68-290L-62-200H62L68-290", White, 6));
  case Outfit::Coat:
    return svg +
           cloth.Piece(cloth.Trunk(), main, Line("M-110-214Q0-186 110-214", Ink, 4) + sign(-150, .8, side)) +
           cloth.Piece("M-44-322Q0-300 42-322L48-276Q0-250-50-276Z", second) +
           cloth.Piece("M-68-96H68V-66H-68Z", second);
  case Outfit::Hoodie:
    return svg +
           cloth.Piece(cloth.Sweater(), main, Fill("M-100-52H100V-30H-100Z", second) + sign(-96, .7, side)) +
           cloth.Piece("M-66-296C-76-220-40-160 0-156C40-160 76-220 66-296Q0-270-66-296Z", light,
                       Fill("M-46-290C-50-230-20-196 0-194C20-196 50-230 46-290Z", Shade(main, .4)));
  case Outfit::Vest:
    return svg + cloth.Piece(cloth.Trunk(), second) +
           cloth.Piece(format("M-52-292L{:g}-270L-70-200L-66-70H66L72-200L{:g}-270L52-292Q0-272-52-292Z",
                              14 - w, w - 14),
                       main, Line("M-80-120H80M-80-226H80", side, 13) + sign(-173, .72, Paper)) +
           cloth.Piece("M-72-60H72V-34H-72Z", Ink);
  case Outfit::Jacket:
    return svg + cloth.Piece(cloth.Trunk(), second) +
           cloth.Piece(format("M-32-300L{:g}-286Q{:g}-276{:g}-240C{:g}-180-88-150-84-104Q0-86 88-104"
                              "C92-150 {:g}-180 {:g}-240Q{:g}-276 {:g}-286L30-300Z",
                              4 - w, -w - 12, -w - 8, -w - 6, w + 8, w + 10, w + 12, w - 4),
                       main, Line("M-100-122Q0-102 100-122", side, 9) + sign(-194, 1.15, side)) +
           cloth.Piece("M-50-304Q0-286 48-304L52-280Q0-258-54-280Z", side);
  }
  return svg;
}

Hem FrontHem(Brush& brush, const FighterLook& look) {
  Cloth cloth(brush, look);
  Colour side = cloth.side, second = cloth.second;
  if (look.outfit == Outfit::Coat) {
    return {
        cloth.Piece(
            "M-78-30C-120 70-150 170-190 262L-110 250L-50 296L40 262L130 300L232 226C170 150 120 70 80-30Z",
            Shade(side, .5), "", 14),
        cloth.Piece("M-80-70C-110 40-150 150-194 244L-112 268L-66 226C-40 140-24 50-18-70Z", cloth.main,
                    Line("M-200 216L-112 240L-50 196", side, 9), 14) +
            cloth.Piece("M80-70C116 40 170 130 236 196L164 238L104 214C60 130 22 40 10-70Z", cloth.main,
                        Line("M60 190L160 212L236 166", side, 9), 14)};
  }
  if (look.legs == Legs::Skirt) {
    std::string pleats;
    for (int x : {-72, -36, 0, 36, 72}) pleats += format("M{:.0f}-20L{} 130", x * .62, x);
    return {"", cloth.Piece(
                    "M-70-34H70C84 20 104 70 116 108L84 118L74 110L44 124L34 114L2 126L-8 114L-42 122L-50 112"
                    "L-82 116L-114 106C-102 70-84 20-70-34Z",
                    second, Line(pleats, Ink, 4, .7) + Line("M-130 84Q0 112 130 84", side, 8), 12)};
  }
  Colour colour = look.legs == Legs::Tights ? Mix(second, Ink, .3) : second;
  std::string svg =
      brush.Cel("M-80-40H80L86 0Q84 46 44 46H-40Q-84 46-84 0Z", colour,
                {.rim = cloth.rim, .ink = "M-84 0L-80-40H80L86 0", .lit = "M-80-40H80L86 0V90H-84V0Z"}) +
      Line("M0 0V46", Shade(colour, .6), 4);
  if (look.outfit != Outfit::Hoodie) { // belt, buckle and pocket
    svg += cloth.Piece("M-84-14H86V10H-84Z", second == Paper ? Ink : Paper, "", 3) +
           brush.Cel("M-18-20H16V16H-18Z", side, {.depth = 4}) +
           cloth.Piece("M44 0H96V56Q96 62 90 62H50Q44 62 44 56Z", Lighter(second, .16),
                       Fill("M40 0H100V22H40Z", side), 6);
  }
  return {"", svg};
}

std::string BackHem(Brush& brush, const FighterLook& look) {
  Cloth cloth(brush, look);
  if (look.outfit == Outfit::Coat) {
    return cloth.Piece(
        "M-80-70C-112 40-156 150-196 246L-84 282L0 190L88 286L232 220C166 130 116 40 82-70Z", cloth.main,
        Line("M-200 220L-84 254L0 162L88 258L236 192", cloth.side, 9) + Line("M0 190V-10", Ink, 5), 16);
  }
  if (look.legs == Legs::Skirt) return FrontHem(brush, look).front;
  Colour colour = look.legs == Legs::Tights ? Mix(cloth.second, Ink, .3) : cloth.second;
  std::string svg = cloth.Piece("M-80-40H80L86 0Q84 46 44 46H-40Q-84 46-84 0Z", colour,
                                Line("M0-10V46M-66 12H-22M22 12H66", Shade(colour, .6), 5), 9);
  if (look.outfit != Outfit::Hoodie) {
    svg += cloth.Piece("M-84-14H86V10H-84Z", cloth.second == Paper ? Ink : Paper, "", 3);
  }
  return svg;
}

std::string Hand(Brush& brush, const FighterLook& look, bool isFist, double turn) {
  Colour colour = look.gloves.value_or(look.skin), rim = Lighter(SideColour(look.side), .35);
  auto fingers = [](std::string_view path) { return Line(path, Ink, 3.5, .7); };
  if (isFist) {
    return brush.Cel("M-24-30Q-34-30-34-16V18Q-34 32-20 32H12Q32 32 32 10V-12Q32-30 14-30Z", colour,
                     {.rim = rim, .depth = 6, .turn = turn, .extra = fingers("M-36-14H0M-36 2H2M-36 17H0")}) +
           brush.Cel("M-6-32C8-42 30-34 32-18C32-4 16 2 2-6Q-12-18-6-32Z", colour,
                     {.rim = rim, .line = 3, .depth = 5, .turn = turn});
  }
  return brush.Cel("M18-34C32-10 32 8 24 18C16 24 12 14 12 4Z", colour,
                   {.rim = rim, .depth = 4, .turn = turn}) +
         brush.Cel("M-20-36C-34-14-36 10-30 32Q-20 50-4 46Q14 42 16 20C20 0 18-18 14-36Z", colour,
                   {.rim = rim, .depth = 6, .turn = turn, .extra = fingers("M-12 26V50M2 24V48")});
}

}
