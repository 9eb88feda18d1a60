/*
 * Reads one formatting tag at the start of a text, such as <b>, <size=40> or </color>. Tag::Read
 * finds the closing bracket, splits name from value and checks the value by kind, with
 * ReadTagColour for colours. Whatever doesn't fit gives an empty result rather than an error, so
 * the caller can tell a tag from ordinary text.
 */
#include "engine/Draw/Markup.h"

#include <string>
#include <utility>

#include "base/Enum.h"
#include "base/ParseNumber.h"

namespace engine {

namespace {

// No tag is longer; a text full of "<" is then still read quickly.
constexpr std::size_t LongestTag = 64;
constexpr float LargestSize = 1000;

constexpr std::pair<std::string_view, uint32_t> ColourNames[] = {
    {"aqua", 0x00FFFF},    {"black", 0x000000},    {"blue", 0x0000FF},      {"brown", 0xA52A2A},
    {"cyan", 0x00FFFF},    {"darkblue", 0x0000A0}, {"fuchsia", 0xFF00FF},   {"gray", 0x808080},
    {"green", 0x008000},   {"grey", 0x808080},     {"lightblue", 0xADD8E6}, {"lime", 0x00FF00},
    {"magenta", 0xFF00FF}, {"maroon", 0x800000},   {"navy", 0x000080},      {"olive", 0x808000},
    {"orange", 0xFFA500},  {"purple", 0x800080},   {"red", 0xFF0000},       {"silver", 0xC0C0C0},
    {"teal", 0x008080},    {"white", 0xFFFFFF},    {"yellow", 0xFFFF00},
};

std::string_view Unquoted(std::string_view text) {
  // A lone quote is no pair and stays.
  bool isQuoted =
      text.size() > 1 && text.front() == text.back() && (text.front() == '"' || text.front() == '\'');
  return isQuoted ? text.substr(1, text.size() - 2) : text;
}

}

std::optional<Colour32> ReadTagColour(std::string_view text) {
  if (!text.starts_with('#')) {
    for (auto [name, rgb] : ColourNames) {
      if (base::SameLetters(name, text)) return Colour32(Colour::FromHex(rgb));
    }
    return {};
  }
  text.remove_prefix(1);
  std::string digits(text);
  // Short forms double each digit and gain full alpha: "#f80" becomes "ff8800", then "ff8800FF",
  // which is 255, 136, 0, 255.
  if (digits.size() == 3) digits = {text[0], text[0], text[1], text[1], text[2], text[2]};
  if (digits.size() == 6) digits += "FF";
  auto rgba = base::ParseNumber<uint32_t>(digits, 16);
  // The length is checked as well, since four or five digits also make a valid number.
  if (digits.size() != 8 || !rgba) return {};
  return Colour32(uint8_t(*rgba >> 24), uint8_t(*rgba >> 16), uint8_t(*rgba >> 8), uint8_t(*rgba));
}

std::optional<Tag> Tag::Read(std::u32string_view text) {
  std::size_t end = text.substr(0, LongestTag).find(U'>');
  if (!text.starts_with(U'<') || end == text.npos) return {};
  std::string inner;
  for (char32_t code : text.substr(1, end - 1)) {
    // Tags are plain ASCII, so the narrowing below loses nothing.
    if (code > 126) return {};
    inner += char(code);
  }
  // The length counts both brackets: "</b>" has its end at 3 and a length of 4. The kind is a
  // placeholder until the name is known.
  Tag tag{.kind = Kind::Bold, .closes = inner.starts_with('/'), .length = end + 1};
  std::string_view name = std::string_view(inner).substr(tag.closes ? 1 : 0), value;
  if (std::size_t equals = name.find('='); equals != name.npos) {
    value = Unquoted(name.substr(equals + 1));
    name = name.substr(0, equals);
  }
  bool hasValue = true;
  if (base::SameLetters(name, "b") || base::SameLetters(name, "i")) {
    tag.kind = base::SameLetters(name, "b") ? Kind::Bold : Kind::Italic;
    hasValue = false;
  } else if (base::SameLetters(name, "size")) {
    tag.kind = Kind::Size;
    tag.size = base::ParseNumber<float>(value).value_or(0);
    // Unreadable numbers arrive as 0 and fail here. Written as a negated range, the test also
    // refuses NaN, for which every comparison is false.
    if (!tag.closes && !(tag.size >= 1 && tag.size <= LargestSize)) return {};
  } else if (base::SameLetters(name, "color")) {
    tag.kind = Kind::Colour;
    auto colour = ReadTagColour(value);
    if (!tag.closes && !colour) return {};
    if (colour) tag.colour = *colour;
  } else if (base::SameLetters(name, "material")) {
    tag.kind = Kind::Material;
  } else {
    return {};
  }
  // A value must be there exactly when an opening tag needs one: this refuses "<b=1>",
  // "</color=red>" and "<material>".
  if (value.empty() != (tag.closes || !hasValue)) return {};
  return tag;
}

}
