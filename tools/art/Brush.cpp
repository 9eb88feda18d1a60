#include "tools/art/Brush.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace art {

using fmt::format;

namespace {

// The installed family of the whole game. Without the inner quotes the 1 makes the name invalid, and a serif
// font steps in.
constexpr std::string_view Font = "'M PLUS 1', 'Noto Sans CJK JP', 'Noto Color Emoji'";

std::string Opacity(double opacity) { return opacity == 1 ? "" : format(R"( opacity="{:g}")", opacity); }

}

Colour Mix(Colour a, Colour b, double part) {
  auto between = [&](uint8_t x, uint8_t y) {
    return uint8_t(std::lround(std::clamp(x + (y - x) * part, 0., 255.)));
  };
  return {between(a.red, b.red), between(a.green, b.green), between(a.blue, b.blue)};
}

Colour Shade(Colour colour, double depth) {
  auto under = [&](uint8_t x, double light) {
    return uint8_t(std::lround(x * std::pow(light, depth / .38)));
  };
  return {under(colour.red, .7), under(colour.green, .54), under(colour.blue, .84)};
}

std::string Brush::Cel(std::string_view outline, Colour fill, const Light& light) {
  std::string id = NextId();
  std::string_view lit = light.lit.empty() ? outline : light.lit;
  double angle = -(light.turn + sun) * std::numbers::pi / 180;
  auto shift = [&](double x, double y) {
    return format(R"-(transform="translate({:.1f} {:.1f})")-", x * std::cos(angle) - y * std::sin(angle),
                  x * std::sin(angle) + y * std::cos(angle));
  };

  std::string svg = format(R"(<clipPath id="{}"><path d="{}"/></clipPath>)", id, outline);
  if (light.line > 0) {
    bool isOpen = !light.ink.empty();
    svg +=
        format(R"(<path d="{}" fill="{}" stroke="{}" stroke-width="{:g}" stroke-linejoin="round"/>)",
               isOpen ? light.ink : outline, isOpen ? "none" : format("{}", Ink), Ink, light.line * 2 * line);
  }
  // Not quite opaque, so that the group is painted apart: else the clip lets hairlines of the lower colours
  // through.
  svg += format(R"-(<g clip-path="url(#{})" opacity=".999">)-", id);
  svg += Fill(outline, light.rim.value_or(Shade(fill)));
  if (light.rim) svg += format(R"(<path d="{}" fill="{}" {}/>)", lit, Shade(fill), shift(-4.5, 0));
  double rise = light.ink.empty() ? -light.depth * .35 : 0;
  svg += format(R"(<path d="{}" fill="{}" {}/>)", lit, fill, shift(-light.depth - 4, rise));
  return svg + light.extra + "</g>";
}

std::string Brush::Glow(double x, double y, double radius, std::string_view fill, double opacity) {
  std::string id = NextId();
  return format(R"(<radialGradient id="{0}"><stop stop-color="{1}" stop-opacity="{2:g}"/>)"
                R"(<stop offset=".4" stop-color="{1}" stop-opacity="{3:g}"/>)"
                R"(<stop offset="1" stop-color="{1}" stop-opacity="0"/></radialGradient>)"
                R"-(<circle cx="{4:g}" cy="{5:g}" r="{6:g}" fill="url(#{0})"/>)-",
                id, fill, opacity * .9, opacity * .38, x, y, radius);
}

std::string Brush::Fade(std::string_view outline, const std::vector<std::string>& colours, Point from,
                        Point to, std::string_view more) {
  std::string id = NextId();
  std::string svg = format(R"(<linearGradient id="{}" gradientUnits="userSpaceOnUse" )"
                           R"(x1="{:g}" y1="{:g}" x2="{:g}" y2="{:g}">)",
                           id, from.x, from.y, to.x, to.y);
  for (size_t i = 0; i < colours.size(); ++i) {
    std::string_view colour = colours[i];
    size_t slash = colour.find('/');
    svg += format(R"(<stop offset="{:.2f}" stop-color="{}" stop-opacity="{}"/>)",
                  colours.size() > 1 ? double(i) / double(colours.size() - 1) : 0, colour.substr(0, slash),
                  slash == std::string_view::npos ? "1" : colour.substr(slash + 1));
  }
  return svg + format(R"-(</linearGradient><path d="{}" fill="url(#{})" {}/>)-", outline, id, more);
}

std::string Brush::Plate(std::string_view outline, Colour top, Colour low, double line, Colour edge,
                         double drop) {
  std::string blend = NextId();
  std::string ink =
      format(R"(fill="{0}" stroke="{0}" stroke-width="{1:g}" stroke-linejoin="round")", Ink, line * 2);
  std::string svg = format(R"(<linearGradient id="{}" x2="0" y2="1"><stop stop-color="{}"/>)"
                           R"(<stop offset="1" stop-color="{}"/></linearGradient>)",
                           blend, top, low);
  if (drop > 0) svg += format(R"-(<path d="{}" transform="translate(0 {:g})" {}/>)-", outline, drop, ink);
  svg += format(R"-(<path d="{0}" {1}/><path d="{0}" fill="url(#{2})"/>)-", outline, ink, blend);
  return svg + Clip(outline, format(R"(<path d="{}" fill="none" stroke="{}" stroke-width="6" opacity=".55" )"
                                    R"-(transform="translate(0 1)"/>)-",
                                    outline, edge));
}

std::string Brush::Tape(double x, double y, double width, double height, Colour fill) {
  std::string bars;
  for (double at = -height; at < width; at += height * 2) {
    bars += format("M{:g} {:g}l{:g} {:g}h{:g}l{:g} {:g}Z", x + at, y + height, height, -height, height,
                   -height, height);
  }
  std::string box = format("M{:g} {:g}h{:g}v{:g}h{:g}Z", x, y, width, height, -width);
  return Clip(box, Fill(box, fill) + Fill(bars, Ink));
}

std::string Brush::Clip(std::string_view outline, std::string_view drawing) {
  std::string id = NextId();
  return format(R"-(<clipPath id="{0}"><path d="{1}"/></clipPath><g clip-path="url(#{0})">{2}</g>)-", id,
                outline, drawing);
}

std::string Dots(double width, double height, double step, double radius, Colour fill, bool growsDown) {
  std::string path;
  int rows = int(height / step), columns = int(width / step) + 1;
  for (int row = 0; row < rows; ++row) {
    double r = radius * (growsDown ? double(row + 1) / rows : 1 - double(row) / rows);
    for (int column = 0; column < columns; ++column) {
      double x = column * step + row % 2 * step / 2;
      path += format("M{:.1f} {:g}a{r:.1f} {r:.1f} 0 1 0 {:.1f} 0a{r:.1f} {r:.1f} 0 1 0 {:.1f} 0", x - r,
                     row * step, 2 * r, -2 * r, fmt::arg("r", r));
    }
  }
  return Fill(path, fill);
}

std::string Say(double x, double y, std::string_view text, const Words& words) {
  std::string svg = format(R"(<text transform="translate({:g} {:g}))", x, y);
  if (words.skew != 0) svg += format(" skewX({:g})", -words.skew);
  svg += format(
      R"(" font-family="{}" font-weight="{}" font-size="{:g}" fill="{}" text-anchor="{}" letter-spacing="{:g}")",
      Font, words.weight, words.size, words.fill, words.anchor, words.space);
  if (words.line > 0) {
    svg += format(R"( stroke="{}" stroke-width="{:g}" stroke-linejoin="round" paint-order="stroke")", Ink,
                  words.line);
  }
  return svg + format(" {}>{}</text>", words.more, text);
}

std::string Fill(std::string_view path, Colour fill, double opacity) {
  return format(R"(<path d="{}" fill="{}"{}/>)", path, fill, Opacity(opacity));
}

std::string Silhouette(const Brush& brush, std::string_view outline, double line) {
  return format(R"(<path d="{0}" fill="{1}" stroke="{1}" stroke-width="{2:g}" stroke-linejoin="round"/>)",
                outline, Ink, line * 2 * brush.line);
}

std::string Neon(std::string_view path, Colour colour, double width) {
  return Line(path, colour, width * 4, .16) + Line(path, colour, width * 2.2, .35) +
         Line(path, colour, width) + Line(path, Lighter(colour, .74), width * .4);
}

std::string Line(std::string_view path, Colour colour, double width, double opacity) {
  return format(R"(<path d="{}" fill="none" stroke="{}" stroke-width="{:g}" stroke-linecap="round" )"
                R"(stroke-linejoin="round"{}/>)",
                path, colour, width, Opacity(opacity));
}

std::string Move(std::string_view drawing, double x, double y, double scale, double turn) {
  std::string place = format("translate({:g} {:g})", x, y);
  if (turn != 0) place += format(" rotate({:g})", turn);
  if (scale != 1) place += format(" scale({:g})", scale);
  return format(R"(<g transform="{}">{}</g>)", place, drawing);
}

std::string Scale(std::string_view drawing, double x, double y) {
  if (drawing.empty() || (x == 1 && y == 1)) return std::string(drawing);
  return format(R"-(<g transform="scale({:.3f} {:.3f})">{}</g>)-", x, y, drawing);
}

std::string Cut(double x, double y, double width, double height, double corner) {
  return format("M{0:g} {1:g}H{2:g}L{3:g} {4:g}V{5:g}H{6:g}L{0:g} {7:g}Z", x, y, x + width - corner,
                x + width, y + corner, y + height, x + corner, y + height - corner);
}

std::string Lean(double x, double y, double width, double height, double lean) {
  double shift = height * lean;
  return format("M{:g} {:g}H{:g}L{:g} {:g}H{:g}Z", x + shift, y, x + width + shift, x + width, y + height, x);
}

Drawing Frame(double x, double y, double width, double height, std::string_view drawing) {
  std::string svg = format(R"(<svg xmlns="http://www.w3.org/2000/svg" width="{2:g}" height="{3:g}" )"
                           R"(viewBox="{0:g} {1:g} {2:g} {3:g}">{4}</svg>)",
                           x, y, width, height, drawing);
  return {.svg = svg, .width = width, .height = height};
}

}
