/*
 * Draws a fighter's head as SVG, from the front with a face or from behind with hair only.
 * FrontHead works from back to front: ear, skin, eyes, nose and mouth, brows, mask, hair. Its
 * outlines are bent by Turned according to the gaze, with smaller shares for face and hair than
 * for the features, which gives the head depth. MoodOf says what an expression changes, and the
 * rest comes from the look. BackHead has no gaze and gives long hair as a separate mass beside the
 * skull.
 */
#include "tools/art/Head.h"

#include <algorithm>
#include <cmath>

#include "tools/art/Hair.h"

namespace art {

using fmt::format;

namespace {

// Turned bends this path, so it may hold only absolute commands made of x y pairs.
constexpr std::string_view Face = "M-78-30C-82 14-78 42-66 62C-52 84-28 101-10 102C10 102 46 84 64 58"
                                  "C78 38 82 6 82-24C82-92 40-118 0-118C-44-118-76-88-78-30Z";
// The right ear; FrontHead mirrors it when the other one shows.
constexpr std::string_view Ear = "M68-2C82-16 94-6 90 12C86 30 76 34 66 30Z";
// A broad band of light across the crown; thin zigzags look like plastic.
constexpr std::string_view Shine =
    "M-92-50C-80-66-70-74-58-80L-50-62L-40-86L-22-91L-14-72L-4-93L14-93L18-74L30-90"
    "L40-87L46-70C20-80-50-78-92-50Z";

// Indexed by the value of Mouth, so the order must be that of the enum. The shapes lie around x =
// -9, from where FrontHead shifts them. A final Z marks an open mouth, which gets a filling.
constexpr std::string_view Mouths[] = {
    "M-20 75Q-10 79 2 75",                                     // Calm
    "M-24 72Q-9 86 8 71",                                      // Smile
    "M-20 77Q-9 73 3 77",                                      // Firm
    "M-22 80Q-9 69 5 79",                                      // Sad
    "M-26 71Q-8 74 11 69Q4 88-9 88Q-22 86-26 71Z",             // Grin
    "M-26 72Q-9 62 10 70Q10 90-8 91Q-26 90-26 72Z",            // Shout
    "M-17 78Q-17 69-9 69Q-1 69-1 78Q-1 87-9 87Q-17 87-17 78Z", // Gasp
};

// Factors for the size of the eye, and an angle in degrees, half of which also slants the brows.
struct EyeShape {
  double width, height, tilt;
};
// In the order of Eyes, whose value is the index.
constexpr EyeShape EyeShapes[] = {
    {1, 1, 0}, {1.04, 1.12, -2}, {1.08, .86, 7}, {1.04, .96, -9}, {1.04, .78, -3}};

// What an expression changes in a face. The defaults change nothing: without lids the eyes are
// open, and without a mouth the fighter's own stays.
struct Mood {
  std::string_view lids; // closed eyes
  std::optional<Mouth> mouth;
  double brow = 0; // tilt
  double iris = 1; // size
};

Mood MoodOf(Expression expression) {
  constexpr std::string_view Squeezed = "M-24 2L4 12L-20 24";
  switch (expression) {
  case Expression::Plain: return {};
  case Expression::Blink: return {.lids = "M-24 4Q0 22 27 0"};
  case Expression::Joy: return {.lids = "M-24 12Q2-18 27 8", .mouth = Mouth::Grin, .brow = -3};
  case Expression::Angry: return {.mouth = Mouth::Shout, .brow = 11};
  case Expression::Sad: return {.mouth = Mouth::Sad, .brow = -9};
  case Expression::Shock: return {.mouth = Mouth::Gasp, .brow = -5, .iris = .72};
  case Expression::Focus: return {.mouth = Mouth::Firm, .brow = 9};
  case Expression::Faint: return {.lids = Squeezed, .mouth = Mouth::Gasp, .brow = -6};
  case Expression::Talk: return {.mouth = Mouth::Grin};
  case Expression::Oh: return {.mouth = Mouth::Gasp};
  case Expression::Shout: return {.mouth = Mouth::Shout, .brow = 8};
  case Expression::Hurt: return {.lids = Squeezed, .mouth = Mouth::Shout, .brow = 6};
  }
  return {};
}

// Where a point of the face lies when the head turns: the middle moves most, the rim not at all.
double Turned(double x, double gaze) { return x + gaze * std::max(0., 1 - x * x / (108. * 108)); }

// The same for a whole path, which must be written in absolute pairs.
std::string Turned(std::string_view path, double gaze) {
  std::string bent;
  bool isX = true;
  // Copies letters and spaces and takes the numbers in turn as x and y. H, V, arcs or relative
  // commands would upset that turn, and a comma makes std::stod throw.
  for (size_t i = 0; i < path.size();) {
    if (std::isalpha(uint8_t(path[i])) || path[i] == ' ') {
      bent += path[i++];
      continue;
    }
    // The search starts one further on, so a leading minus belongs to the number while the next
    // one ends it: "-78-30" is -78 and -30.
    size_t end = std::min(path.find_first_not_of("0123456789.", i + 1), path.size());
    double value = std::stod(std::string(path.substr(i, end - i)));
    bent += format(" {:.1f}", isX ? Turned(value, gaze) : value);
    isX = !isX;
    i = end;
  }
  return bent;
}

struct EyeLook {
  double x, y, width, height, tilt, iris;
  int side; // -1 mirrors
};

// Upper lash thick, iris dark above and bright below, two sparks.
std::string Eye(Brush& brush, Colour iris, const EyeLook& eye) {
  constexpr std::string_view Ball =
      "M-21 7C-19-12-6-20 8-19C19-17 24-6 22 5C18 15 8 19-3 18C-13 17-19 13-21 7Z";
  // Each eye defines its own blend, so each needs an id of its own.
  std::string blend = brush.NextId();
  // Everything in inner is clipped to the ball below. Sparks and lashes are added after that, so
  // the upper lash can reach out to x = 32 while the ball ends near 24.
  std::string inner = Fill(Ball, White);
  // At full size the iris, with a half height of 19, nearly fills the ball. Shock shrinks it by
  // .72 to about 9.7 by 13.7, and white shows all around.
  inner +=
      format(R"-(<linearGradient id="{0}" x2="0" y2="1"><stop offset=".15" stop-color="{1}"/>)-"
             R"-(<stop offset=".55" stop-color="{2}"/><stop offset="1" stop-color="{3}"/></linearGradient>)-"
             R"-(<ellipse cx="1" rx="{4:g}" ry="{5:g}" fill="url(#{0})"/>)-",
             blend, Mix(iris, Ink, .72), iris, Lighter(iris, .55), 13.5 * eye.iris, 19 * eye.iris);
  inner += format(R"(<ellipse cx="1" cy="-1" rx="{:g}" ry="{:g}" fill="{}"/>)", 5.5 * eye.iris,
                  8.5 * eye.iris, Mix(iris, Ink, .85));
  inner += Fill("M-24-22H26V-9C10-15-10-13-24-2Z", "#3B2A6B", .42);
  std::string svg = brush.Clip(Ball, inner);
  // The whole eye is mirrored by side further down. Multiplying by side here cancels that, so the
  // sparks sit on the same side in both eyes.
  svg += format(
      R"(<circle cx="{}" cy="-8" r="4.6" fill="#FFF"/><circle cx="{}" cy="10" r="2.4" fill="#FFF" opacity=".85"/>)",
      -5 * eye.side, 6 * eye.side);
  svg += Fill("M-24 9C-22-15-7-26 9-25C21-23 28-12 32-9C30-4 27-2 23-2C20-11 14-16 6-16.5C-7-17-17-7-24 9Z",
              Ink);
  svg += Line("M-2 19.5C8 20.5 17 16 21 9", Ink, 2.2);
  // SVG applies these from right to left: tilt, then size and mirroring, then place. The tilt is
  // thus mirrored too, and the eyes slant symmetrically.
  return format(R"-(<g transform="translate({:.1f} {:g}) scale({:.3f} {:.3f}) rotate({:g})">{}</g>)-", eye.x,
                eye.y, eye.width * eye.side, eye.height, eye.tilt, svg);
}

std::string MaskOn(Brush& brush, const FighterLook& look, double gaze) {
  Colour side = SideColour(look.side), rim = Lighter(side, .35);
  switch (look.mask) {
  case Mask::None: return "";
  case Mask::Visor:
    // The visor turns by .6 of the gaze, but the stripes on it by all of it, so they glide across
    // as the head turns.
    return brush.Cel(
               Turned("M-84 4C-50-6 40-8 88 2L84 38C60 50 30 48 6 40C-4 34-16 34-24 42C-44 50-66 48-80 38Z",
                      gaze * .6),
               "#1E1A45", {.rim = rim}) +
           Fill(Turned("M-74 12L-52 8L-64 40L-74 36ZM-44 7L-36 6L-48 43L-56 43Z", gaze), side, .9);
  case Mask::Glasses: {
    // Rectangles cannot go through Turned, so the lenses are placed by hand. Only the left one
    // changes its width: with a gaze of -14, half is 25 * (1 - .127) = 21.8. The bridge spans from
    // its right edge to the left edge of the other.
    double left = Turned(-49, gaze), right = Turned(29, gaze), half = 25 * (1 + gaze * 49 / 5400);
    return format(R"-(<g fill="{}" fill-opacity=".16" stroke="{}" stroke-width="4.5">)-"
                  R"-(<rect x="{:.0f}" y="2" width="{:.0f}" height="42" rx="14"/>)-"
                  R"-(<rect x="{:.0f}" y="2" width="56" height="42" rx="14"/>)-"
                  R"-(<path d="M{:.0f} 18Q{:.0f} 12 {:.0f} 18" fill="none"/></g>)-",
                  rim, Ink, left - half, half * 2, right - 28, left + half, (left + right) / 2, right - 28);
  }
  case Mask::Mouth:
    // The sign is shifted as a whole, since Turned takes bare paths and not finished SVG.
    return brush.Cel(
               Turned("M-70 50C-40 44-20 40-10 42C10 42 40 46 72 38C66 74 30 102-9 107C-40 100-62 78-70 50Z",
                      gaze * .7),
               "#262049", {.rim = rim}) +
           Move(Line("M-34 62L-10 72L22 60M-10 72L-10 88", side, 5), gaze, 0);
  }
  return "";
}

// The blend that all hair is filled with, bright at the crown.
std::string HairBlend(const std::string& id, Colour hair, Colour low) {
  // Only defines the blend; the caller must fill a path with url(#id) to use it.
  return format(
      R"-(<linearGradient id="{}" x1=".2" x2=".5" y2="1"><stop offset="0" stop-color="{}"/>)-"
      R"-(<stop offset=".45" stop-color="{}"/><stop offset="1" stop-color="{}"/></linearGradient>)-",
      id, Lighter(hair, .28), hair, low);
}

// Thin strands from the roots of the fringe towards the crown.
std::string Strands(const HairStyle& style) {
  std::string path;
  auto points = ReadPoints(style.fringe);
  // Roots have even indices. The first and the last are skipped, as they lie at the rim of the
  // hair; a fringe of fewer than five points has no strands.
  for (size_t i = 2; i + 2 < points.size(); i += 2) {
    auto [x, y] = points[i];
    // The upper end is drawn towards the middle and goes 58 % of the way to y = -132, so the
    // strands converge. A root at 40 -20 ends at about 27 -85.
    double topX = x * .62 + 2, topY = y + (-132 - y) * .58, middle = (y + topY) / 2;
    path += format("M{:g} {:g}Q{:.0f} {:.0f} {:.0f} {:.0f}Q{:.0f} {:.0f} {:g} {:g}Z", x - 3, y + 4,
                   x * .95 - 4, middle, topX, topY, x * .95 + 4, middle, x + 4, y + 4);
  }
  return path;
}

}

std::string FrontHead(Brush& brush, const FighterLook& look, Expression expression, double gaze) {
  const HairStyle& style = StyleOf(look.hair);
  Mood mood = MoodOf(expression);
  Colour side = SideColour(look.side), rim = Lighter(side, .35), blush = Mix(look.skin, "#B0305A", .36);
  Colour hair = look.hairColour;
  // The cap ends where the fringe begins, so cap, locks and Z make one closed outline. It serves
  // both for the hair and for the shadow on the face.
  std::string front =
      Turned(std::string(style.cap) + Locks(ReadPoints(style.fringe), style.bend) + "Z", gaze * .8);
  std::string face = Turned(Face, gaze * .7);

  // Turned to the right, the other ear shows.
  std::string svg;
  if (gaze < 20) {
    svg += brush.Cel(Ear, look.skin);
  } else {
    svg += Scale(brush.Cel(Ear, look.skin, {.turn = 180}), -1, 1);
  }
  // The stroke lies half inside the face, where the skin covers it, so 3.5 of the 7 remain as the
  // outline.
  svg += format(R"(<path d="{0}" fill="{1}" stroke="{1}" stroke-width="7"/>)", face, Ink);
  std::string skin =
      Fill(face, look.skin) + Fill(Turned("M90-60C74 10 70 50 20 108L90 110Z", gaze * .5), blush, .8);
  // The hair's shadow on the brow: its own outline, moved 3 right and 15 down. The clip below
  // keeps it within the face.
  skin += Move(Fill(front, blush), 3, 15);
  for (auto [x, radius] : {std::pair(-50., 17), std::pair(42., 19)}) {
    skin += format(R"(<ellipse cx="{:.0f}" cy="52" rx="{}" ry="8" fill="#FF5C6E" opacity=".26"/>)",
                   Turned(x, gaze), radius);
  }
  svg += brush.Clip(face, skin);

  auto shape = EyeShapes[int(look.eyes)];
  // A broad fighter with sharp eyes gets .98 * 1.08 = 1.06 in width, .8 * .86 = .69 in height and
  // a tilt of 5 + 7 = 12.
  double eyeWidth = (look.broad ? .98 : 1.04) * shape.width,
         eyeHeight = (look.broad ? .8 : 1.06) * shape.height;
  double tilt = (look.broad ? 5 : 0) + shape.tilt;
  for (auto [x, mirror, width] : {std::tuple(-45., -1, .86), std::tuple(29., 1, 1.)}) {
    // The side turned away gets narrower, about as much as Turned squeezes the face there. With a
    // gaze of -14 the left eye shrinks by 1 - 630 / 5400 = .88 and the right one grows by 1.08.
    width *= 1 - gaze * x / 5400;
    if (mood.lids.empty()) {
      svg += Eye(brush, look.eyeColour,
                 {Turned(x, gaze), 24, eyeWidth * width, eyeHeight, tilt, mood.iris, mirror});
    } else {
      // Closed eyes are a single line, so the shape's height and tilt do not apply to them.
      svg += format(R"-(<g transform="translate({:.1f} 26) scale({:.2f} 1)">{}</g>)-", Turned(x, gaze),
                    width * mirror, Line(mood.lids, Ink, 6.5));
    }
  }
  // How far a feature at x = -9 moves. Nose and mouth are shifted by this as a whole instead of
  // being bent.
  double middle = Turned(-9, gaze) + 9;
  std::string nose = Line("M-13 50L-18 56L-12 57.5", Mix(blush, Ink, .4), 3);
  // Mirroring and then moving by -18 flips the nose about x = -9, so it points the other way
  // without leaving its place.
  svg += Move(gaze > 16 ? Move(Scale(nose, -1, 1), -18, 0) : nose, middle, 0);
  std::string_view mouth = Mouths[int(mood.mouth.value_or(look.mouth))];
  std::string lips = Line(mouth, Mix(blush, Ink, .65), 3.4);
  svg += Move(mouth.ends_with('Z') ? Fill(mouth, "#8E2546") + lips : lips, middle, 0);

  std::string brows;
  // The visor hides the brows. They stay empty, which also leaves out the faint copy at the end.
  if (look.mask != Mask::Visor) {
    // A positive lift lowers the inner ends and raises the outer ones by half as much. Angry on
    // plain, narrow features has a lift of 11: the inner ends go from -13 to -2, the left outer
    // end from -14 to -19.5.
    double y = look.broad ? -8 : -16, lift = tilt * .5 + mood.brow;
    brows = Line(Turned(format("M-66 {:g}Q-50 {:g} -30 {:g}M10 {:g}Q34 {:g} 54 {:g}", y + 2 - lift * .5,
                               y - 8, y + 3 + lift, y + 3 + lift, y - 9, y + 3 - lift * .5),
                        gaze),
                 Mix(hair, Ink, .55), look.broad ? 8 : 5);
  }
  // The mask covers the brows, and the hair added below falls over both.
  svg += brows + MaskOn(brush, look, gaze);

  std::string blend = brush.NextId();
  svg += HairBlend(blend, hair, Shade(hair, .3));
  // The blended copy lies 13 to the left and 3 up, so the plain hair colour shows along the right
  // edge. The strands take the same .8 of the gaze as the outline, or they would leave their
  // roots.
  svg += brush.Cel(
      front, hair,
      {.rim = rim,
       .depth = 11,
       .extra = format(R"-(<path d="{}" fill="url(#{})" transform="translate(-13 -3)"/>)-", front, blend) +
                Fill(Turned(Strands(style), gaze * .8), Shade(hair, .62), .8) +
                Fill(Turned(Shine, gaze), Lighter(hair, .66), .8)});
  // Faintly through the fringe, else no mood can be read.
  return svg + format(R"(<g opacity=".4">{}</g>)", brows);
}

BackHair BackHead(Brush& brush, const FighterLook& look) {
  const HairStyle& style = StyleOf(look.hair);
  Colour hair = look.hairColour, dark = Shade(hair, .62), rim = Lighter(SideColour(look.side), .35);
  // A style without a nape is one whose hair hangs down in a mass of its own.
  bool isLong = style.nape.empty();
  // A copy, because the fluffy cap is cut below right after its point "88 22". That outline must
  // contain the point in exactly this spelling.
  std::string cap(style.cap);
  // The fluffy cap goes on over the brow; behind, it ends at the temple.
  if (look.hair == Hair::Fluffy) cap.resize(cap.find("88 22") + 5);
  // From the right temple the outline goes on around the lower edge to the left: a smooth curve if
  // the long mass hides it, else the locks of the nape.
  std::string skull =
      cap + (isLong ? "C90 70 50 92 0 92C-50 92-90 70-88 20" : Locks(ReadPoints(style.nape), .2)) + "Z";

  std::string extra = Fill("M-60 60Q-76 0-34-96Q-64 0-52 62ZM-14 74Q-24 10-8-104Q-14 10-4 76Z"
                           "M36 66Q44 0 18-102Q54 0 46 62ZM72 40Q80-20 44-92Q90-20 80 36Z",
                           dark, .8);
  extra += Fill(Turned(Shine, -10), Lighter(hair, .66), .8);
  // The strap of the mask around the back of the head. Long hair hangs over it, so it is drawn on
  // short hair only.
  std::string_view band = look.mask == Mask::Visor   ? "M-90 6Q0 26 92 4V28Q0 50-90 28Z"
                          : look.mask == Mask::Mouth ? "M-88 44Q0 62 90 42V52Q0 72-88 54Z"
                                                     : "";
  if (!isLong && !band.empty()) extra += Fill(band, "#1E1A45") + Line(band, Ink, 4);

  // Long hair ends its blend in the plain hair colour, with which the mass below is filled; a
  // darker end would show as a seam.
  std::string blend = brush.NextId(), svg = HairBlend(blend, hair, isLong ? hair : Shade(hair, .3));
  if (!isLong) {
    svg += brush.Cel(
        skull, hair,
        {.rim = rim,
         .depth = 11,
         .extra = format(R"-(<path d="{}" fill="url(#{})" transform="translate(-13 -3)"/>)-", skull, blend) +
                  extra});
    return {"", svg};
  }
  // Long hair flows on from the skull, so there is no line between them.
  svg += Line(cap, Ink, 9 * brush.line) + format(R"-(<path d="{}" fill="url(#{})"/>)-", skull, blend);
  // This skull does not go through Cel, so its rim light is drawn by hand, and on the other side
  // if the sun is not at 0.
  svg += Scale(Line("M40-128C76-104 92-50 87 12", rim, 5), brush.sun != 0 ? -1 : 1, 1) + extra;
  std::string mass =
      brush.Cel(style.back, hair,
                {.rim = rim,
                 .depth = 16,
                 .extra = Fill("M-70 70Q-88 160-96 236Q-70 160-62 74ZM-22 84Q-34 170-30 250Q-14 170-12 84Z"
                               "M30 84Q44 160 40 250Q60 160 42 80ZM74 60Q96 150 98 230Q112 140 84 56Z",
                               dark, .7)});
  // Shortens the mass of Long towards y = 0, so its dark strands end at 250 * .74 = 185. Other
  // styles keep their full length.
  return {Scale(mass, 1, look.hair == Hair::Long ? .74 : 1), svg};
}

}
