#pragma once

// Colours of the pictures. Night in this city is violet: a colour in shadow is never greyer or blacker, it
// stands under violet light, so white turns lavender and yellow orange. Shade() does that, and every shadow
// of the game comes from it.

#include <cstdint>
#include <optional>
#include <string_view>

#include <fmt/format.h>

namespace art {

struct Colour {
  uint8_t red = 0, green = 0, blue = 0;

  constexpr Colour() = default;
  constexpr Colour(uint8_t red, uint8_t green, uint8_t blue) : red(red), green(green), blue(blue) {}
  // For colours in the program's own text; what comes from a file goes through Parse.
  consteval Colour(const char* text) : Colour(Parse(text).value()) {}

  // "#RRGGBB" or "#RGB".
  static constexpr std::optional<Colour> Parse(std::string_view text) {
    int digits[6] = {};
    if ((text.size() != 7 && text.size() != 4) || text[0] != '#') return std::nullopt;
    bool isShort = text.size() == 4;
    for (int i = 0; i < 6; ++i) {
      char c = text[isShort ? 1 + i / 2 : 1 + i];
      if (c >= '0' && c <= '9') {
        digits[i] = c - '0';
      } else if (c >= 'A' && c <= 'F') {
        digits[i] = c - 'A' + 10;
      } else if (c >= 'a' && c <= 'f') {
        digits[i] = c - 'a' + 10;
      } else {
        return std::nullopt;
      }
    }
    auto pair = [&](int i) { return uint8_t(digits[i] * 16 + digits[i + 1]); };
    return Colour(pair(0), pair(2), pair(4));
  }

  bool operator==(const Colour&) const = default;
};

inline constexpr Colour Ink = "#17122B";
inline constexpr Colour White = "#FFFFFF";
inline constexpr Colour Sun = "#FFD23A";

// The colour between two others: `part` 0 is the first, 1 the second.
Colour Mix(Colour a, Colour b, double part);
inline Colour Lighter(Colour colour, double part) { return Mix(colour, White, part); }
// The colour in shadow; `depth` beyond the usual darkens it further, less lifts it.
Colour Shade(Colour colour, double depth = .38);

}

template <> struct fmt::formatter<art::Colour> {
  constexpr auto parse(fmt::format_parse_context& context) { return context.begin(); }
  auto format(art::Colour colour, fmt::format_context& context) const {
    return fmt::format_to(context.out(), "#{:02X}{:02X}{:02X}", colour.red, colour.green, colour.blue);
  }
};
