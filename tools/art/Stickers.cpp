/*
 * Reads the list of stickers and draws each as a fighter's head before a jagged star, with words
 * across it. ReadStickers turns lines into Sticker values, and DrawSticker stacks star, head and
 * words in that order, because later shapes cover earlier ones. Burst gives the star at several
 * sizes and also the clip for long hair.
 */
#include "tools/art/Stickers.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <stdexcept>

#include "base/TextLines.h"
#include "tools/art/Hair.h"
#include "tools/art/Head.h"

namespace art {

using fmt::format;

namespace {

std::string Burst(double near, double far) {
  std::string path;
  // Twenty-four corners 15 degrees apart, far and near by turns, make twelve spikes.
  for (int i = 0; i < 24; ++i) {
    double angle = i * std::numbers::pi / 12 + .1, radius = i % 2 ? near : far;
    path +=
        format("{}{:.0f} {:.0f}", i ? "L" : "M", std::cos(angle) * radius, std::sin(angle) * radius * .96);
  }
  return path + "Z";
}

// Head with all its hair: chin at 0 102, crown near -150.
std::string Bust(Brush& brush, const FighterLook& look, Expression expression) {
  Colour rim = Lighter(SideColour(look.side), .35);
  std::string svg;
  // Drawn from back to front: tails, the darkened hair behind the skull, then the face.
  for (auto& tail : StyleOf(look.hair).tails) {
    svg +=
        Move(brush.Cel(tail.outline, look.hairColour, {.rim = rim, .depth = 14}), tail.joint.x, tail.joint.y);
  }
  svg += brush.Cel(StyleOf(look.hair).back, Shade(look.hairColour, .5));
  return svg + FrontHead(brush, look, expression, 0);
}

}

std::vector<Sticker> ReadStickers(std::string_view text) {
  std::vector<Sticker> stickers;
  base::ForEachLine(text, "stickers.txt", [&](const base::TextLine& line) {
    // Guards the indexes below and ensures at least one word to draw.
    bool isWhole = line.words.size() > 4;
    auto face = isWhole ? base::ParseEnum<Expression>(line.words[2]) : std::nullopt;
    auto tint = isWhole ? Colour::Parse(line.words[3]) : std::nullopt;
    if (!face || !tint)
      throw std::invalid_argument("a sticker is name, fighter, expression, colour and words");
    stickers.push_back({.name = std::string(line.words[0]),
                        .fighter = std::string(line.words[1]),
                        .expression = *face,
                        .colour = *tint,
                        .words = std::string(line.From(4))});
  });
  return stickers;
}

Drawing DrawSticker(const Sticker& sticker, const FighterLook& look) {
  Brush brush;
  Colour colour = sticker.colour;
  const std::string& words = sticker.words;
  std::string svg =
      format(R"(<path d="{}" fill="#FFF" stroke="{}" stroke-width="6" stroke-linejoin="round"/>)",
             Burst(138, 164), Ink);
  svg += Fill(Burst(122, 146), colour) + Fill(Burst(84, 122), White, .35);
  std::string head = Move(Bust(brush, look, sticker.expression), 4, -14, .86, look.broad ? 7 : -5);
  // The clip for these styles joins the star with a box that ends at y -20, so hair is cut only
  // below that.
  bool isLong = look.hair == Hair::Long || look.hair == Hair::Veil || look.hair == Hair::Bob;
  // Long hair may stick out above, not below.
  svg += isLong ? brush.Clip(Burst(122, 146) + "M-260-260H260V-20H-260Z", head) : head;
  size_t letters = 0;
  // Counts characters, not bytes, by skipping the continuation bytes of UTF-8: "出撃" has six bytes
  // and counts as 2.
  for (char c : words) letters += (c & 0xC0) != 0x80;
  // Up to four letters keep the full 74; six get 300 / 6 = 50.
  double size = std::min(74., 300. / double(letters));
  std::string tint = format(R"(style="stroke:{}")", colour);
  Words letter{.size = size, .weight = 900, .anchor = "middle"}, ink = letter, coloured = letter;
  // The same words are drawn three times, the widest line at the bottom, so the ink shows around
  // the colour and the colour around the letters.
  ink.line = 34;
  coloured.line = 22, coloured.more = tint;
  svg +=
      Move(Say(0, 130, words, ink) + Say(0, 130, words, coloured) + Say(0, 130, words, letter), 0, 0, 1, -5);
  return Frame(-225, -200, 450, 400, svg);
}

}
