#include "tools/art/Banners.h"

#include <algorithm>
#include <stdexcept>

#include "base/TextLines.h"

namespace art {

using fmt::format;

namespace {

// Heavy letters are as wide as high, Latin ones two thirds of that.
double LettersOf(std::string_view text) {
  double width = 0;
  for (char c : text) {
    if ((c & 0xC0) == 0x80) continue;
    width += uint8_t(c) < 0x80 ? .66 : 1;
  }
  return width;
}

std::string Lettering(double x, double y, std::string_view text, double size, double room,
                      Colour colour = White) {
  if (text.empty()) return "";
  size = std::min(size, room / LettersOf(text));
  return Say(x, y, text, {.size = size, .fill = colour, .weight = 900, .line = size * .2, .skew = 6});
}

}

std::vector<Banner> ReadBanners(std::string_view text) {
  // With more, the letters would be less than half as high as usual.
  constexpr double smallLetters = 15, bigLetters = 10;
  std::vector<Banner> banners;
  base::ForEachLine(text, "banners.txt", [&](const base::TextLine& line) {
    auto words = line.From(3);
    auto bar = words.find('|');
    auto tint = line.words.size() > 2 ? Colour::Parse(line.words[2]) : std::nullopt;
    if (!tint || bar == words.npos || bar + 1 == words.size())
      throw std::invalid_argument("a banner is name, figure, colour and small|big words");
    auto small = words.substr(0, bar), big = words.substr(bar + 1);
    if (LettersOf(small) > smallLetters || LettersOf(big) > bigLetters)
      throw std::invalid_argument(
          format("a banner has room for {} small and {} big letters", smallLetters, bigLetters));
    banners.push_back({.name = std::string(line.words[0]),
                       .who = std::string(line.words[1]),
                       .colour = *tint,
                       .small = std::string(small),
                       .big = std::string(big)});
  });
  return banners;
}

Drawing DrawBanner(const Banner& banner, Brush& brush, std::string_view who, double width, double height) {
  bool isWide = width > height * 1.2;
  double corner = std::clamp(std::min(width, height) * .14, 20., 46.),
         tape = std::clamp(height * .09, 16., 28.);
  double w = width - 12, h = height - 20; // ink line and drop edge stand inside the picture
  std::string outline = Cut(6, 6, w, h, corner);
  std::string inner = format(R"(<g opacity=".25">{}</g>)", Dots(width, height * .7, 18, 8));
  double dark = isWide ? .5 : .2; // where the leaning shade begins
  inner += Fill(format("M{:g} 0H{:g}V{:g}H{:g}Z", width * dark, width, height, width * (dark - .14)),
                "#2A1B5E", isWide ? .85 : .4);
  if (isWide) {
    inner += brush.Glow(width * .76, height * .45, height, format("{}", Lighter(banner.colour, .3)), .8);
    inner += Move(who, width * .77, height * .53, height * .84);
    inner += Lettering(width * .05, height * .27, banner.small, height * .14, width * .5, Sun);
    inner += Lettering(width * .045, height * .6, banner.big, height * .28, width * .58);
  } else {
    inner += brush.Glow(width * .5, height * .42, width * .6, "#FFF4DC", .8);
    inner += Move(who, width * .5, height * .4, std::min(height * .6, width * .9));
    double y = height * .74;
    inner += Fill(format("M0 {:g}L{:g} {:g}V{:g}H0Z", y, width, y - width * .1, height), Ink);
    inner +=
        Fill(format("M0 {:g}L{:g} {:g}V{:g}H0Z", y + 18, width, y + 18 - width * .1, height), banner.colour);
    inner += Lettering(width * .05, height * .82, banner.small, width * .07, width * .9, Sun);
    inner += Lettering(width * .045, height * .92, banner.big, width * .15, width * .9);
  }
  inner += brush.Tape(0, 6 + h - tape, width, tape);
  return Frame(0, 0, width, height,
               brush.Plate(outline, banner.colour, Shade(banner.colour, .6), 5, White, 8) +
                   brush.Clip(outline, inner));
}

Drawing DrawTitle(const Banner& banner) {
  return Frame(0, 0, 600, 280,
               Lettering(20, 110, banner.small, 72, 560) + Lettering(16, 236, banner.big, 104, 560, Sun));
}

}
