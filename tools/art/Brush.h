#pragma once

// Everything in the game is drawn with these few strokes, so all pictures share one line and one sun. The
// main one is Cel: from a single outline it makes ink line, rim light, shadow and base colour, shifted and
// clipped to itself. Who can write an outline gets finished light.
//
// A brush draws one SVG document: it numbers the clips and blends in it. Results are SVG text, joined by
// simply adding them up.

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "tools/art/Colour.h"

namespace art {

struct Point {
  double x = 0, y = 0;
};

// How a part catches the light. Shadow falls to the right, since the sun stands in the upper left.
struct Light {
  std::optional<Colour> rim; // neon light on the right edge
  double line = 4.5;         // ink outside the shape; 0 for none
  double depth = 9;          // how far the shadow reaches in
  double turn = 0;           // the part's own rotation in degrees, which the light must not follow
  std::string extra;         // drawn on the shape and cut by it
  std::string ink; // an open line instead of the whole outline: where two parts meet, the upper has none
  std::string lit; // replaces the outline for shadow and base colour
};

struct Words {
  double size = 32;
  Colour fill = White;
  int weight = 700;
  std::string_view anchor = "start";
  double line = 0; // ink outline, a fifth of the size on pictures
  double skew = 0;
  double space = 0;
  std::string_view more; // further SVG attributes
};

class Brush {
public:
  double line = 1; // factor for all ink lines: small pieces carry thicker ones
  double sun = 0;  // turns the light, for figures that will be shown mirrored

  // The same document with another line and sun.
  Brush With(double line, double sun) const {
    Brush brush = *this;
    brush.line = line, brush.sun = sun;
    return brush;
  }

  std::string Cel(std::string_view outline, Colour fill, const Light& light = {});
  // Light without a filter: a round blend that fades in three steps.
  std::string Glow(double x, double y, double radius, std::string_view fill, double opacity = 1);
  // An outline filled with a blend of colours, "#FFF/.5" being half transparent, from `from` to `to`.
  std::string Fade(std::string_view outline, const std::vector<std::string>& colours, Point from, Point to,
                   std::string_view more = {});
  // A button or panel: hard drop edge, ink line, two tones, a light inner line at the top.
  std::string Plate(std::string_view outline, Colour top, Colour low, double line = 5, Colour edge = White,
                    double drop = 8);
  // Warning tape.
  std::string Tape(double x, double y, double width, double height, Colour fill = Sun);
  // Cuts a drawing to an outline.
  std::string Clip(std::string_view outline, std::string_view drawing);

  std::string NextId() { return fmt::format("u{}", ++*ids_); }

private:
  std::shared_ptr<int> ids_ = std::make_shared<int>(0);
};

// Halftone whose dots shrink downwards, or upwards.
std::string Dots(double width, double height, double step = 16, double radius = 6.5, Colour fill = White,
                 bool growsDown = false);
std::string Say(double x, double y, std::string_view text, const Words& words);

std::string Fill(std::string_view path, Colour fill, double opacity = 1);
// What lies under the limbs of a figure, so that its outline stays one line.
std::string Silhouette(const Brush& brush, std::string_view outline, double line = 4.5);
// A lit line: two wide pale strokes under a bright one, no filter.
std::string Neon(std::string_view path, Colour colour, double width = 7);
// A line with round ends.
std::string Line(std::string_view path, Colour colour, double width, double opacity = 1);
std::string Move(std::string_view drawing, double x, double y, double scale = 1, double turn = 0);
std::string Scale(std::string_view drawing, double x, double y);

// The house shape: a plate whose upper right and lower left corners are cut.
std::string Cut(double x, double y, double width, double height, double corner = 24);
// A leaning bar for ribbons and tabs.
std::string Lean(double x, double y, double width, double height, double lean = .2);

// A finished picture: a whole document of plain SVG.
struct Drawing {
  std::string svg;
  double width = 0, height = 0;
  double borders[4] = {}; // left, top, right, bottom: what never stretches of a nine-sliced picture
  double margins[4] = {}; // the same order: line and drop edge, which lie outside the plate that one sees
};
// The part of a drawing that begins at x and y.
Drawing Frame(double x, double y, double width, double height, std::string_view drawing);

}
