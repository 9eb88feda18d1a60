/*
 * Turns arguments into text by format strings. Fill copies the literal text and hands the inside
 * of a field to Field, which picks the argument, has ToText write it and pads the result. ToText
 * visits the variant with Writer, which sends numbers to NumberText and times to DateText or
 * SpanText. A format that can't be met travels up as std::invalid_argument, and only the loose
 * Fill catches it.
 */
#include "base/Format.h"

#include <charconv>
#include <optional>
#include <stdexcept>

#include <fmt/format.h>

#include "base/DateText.h"
#include "base/Digits.h"
#include "base/ParseNumber.h"
#include "base/Utf.h"

namespace base {

namespace {

// Wider than any text on screen; a longer field or more decimals are a slip, or somebody's attempt to fill
// the memory.
constexpr int WidthLimit = 99;

template <class Number> std::string NumberText(Number value, std::string_view format) {
  constexpr bool isWhole = std::is_integral_v<Number>;
  if (format.empty()) format = "G";
  char kind = format[0];
  bool isLetter = (kind >= 'a' && kind <= 'z') || (kind >= 'A' && kind <= 'Z');
  // A letter followed by nothing but digits is a standard format, such as "N0"; others, such as
  // "#,0.0" or "000", are custom patterns.
  if (!isLetter || format.find_first_not_of("0123456789", 1) != format.npos) {
    return CustomNumber(Digits::Of(value), format);
  }
  int precision = -1;
  if (format.size() > 1) {
    auto error = std::from_chars(format.data() + 1, format.data() + format.size(), precision).ec;
    // Digits too many for an int leave precision at -1, which would pass for none given; 100 marks
    // both cases as refused and leads to the throw below.
    if (error != std::errc() || precision > WidthLimit) precision = WidthLimit + 1;
  }
  std::string text;
  if (precision <= WidthLimit) {
    if constexpr (isWhole) {
      // A small negative number has the 32 bits that most numbers here have.
      uint64_t bits = value < Number(0) && int64_t(value) >= INT32_MIN ? uint32_t(value) : uint64_t(value);
      // Without the cast to 32 bits, -1 as "X" would have sixteen digits; here it is "FFFFFFFF",
      // and 255 as "X4" is "00FF".
      int width = std::max(precision, 1);
      if (kind == 'X') return fmt::format("{:0{}X}", bits, width);
      if (kind == 'x') return fmt::format("{:0{}x}", bits, width);
    }
    if (StandardNumber(Digits::Of(value), kind, precision, isWhole, text)) return text;
  }
  throw std::invalid_argument(fmt::format("No number is written as \"{}\"", format));
}

struct Writer {
  std::string_view format;

  std::string operator()(std::nullptr_t) const { return {}; }
  std::string operator()(bool value) const { return value ? "True" : "False"; }
  std::string operator()(const std::string& value) const { return value; }
  std::string operator()(const DateTime& value) const {
    return DateText(value, std::nullopt, format.empty() ? "G" : format);
  }
  std::string operator()(const DateTimeOffset& value) const {
    return DateText(value.Clock(), value.OffsetMinutes(), format.empty() ? "yyyy/MM/dd H:mm:ss zzz" : format);
  }
  std::string operator()(const TimeSpan& value) const { return SpanText(value, format); }
  // Takes int64_t, uint64_t, float and double; the exact match wins over a conversion to bool.
  std::string operator()(auto value) const { return NumberText(value, format); }
};

// Reads "index[,width][:format]" and writes the argument; throws what ToText throws.
std::string Field(std::string_view field, const std::vector<Argument>& arguments) {
  auto fail = [&] { return std::invalid_argument(fmt::format("Nothing fills \"{{{}}}\"", field)); };
  auto colon = std::min(field.find(':'), field.size());
  auto place = field.substr(0, colon);
  size_t index = 0;
  int width = 0;
  auto end = place.data() + place.size();
  // A comma and a width may follow.
  auto [next, error] = std::from_chars(place.data(), end, index);
  if (error != std::errc() || index >= arguments.size()) throw fail();
  if (next != end) {
    auto rest = Trim({next, size_t(end - next)});
    auto digits = rest.starts_with(',') ? Trim(rest.substr(1)) : "";
    // Text without a comma, or with no valid number after it, becomes width 100, which the next
    // line refuses.
    width = ParseNumber<int>(digits).value_or(WidthLimit + 1);
    if (width < -WidthLimit || width > WidthLimit) throw fail();
  }
  std::string text = ToText(arguments[index], colon < field.size() ? field.substr(colon + 1) : "");
  int missing = std::abs(width) - int(Utf16Length(text));
  // A positive width pads on the left, a negative one on the right: "abc" gets three spaces before
  // it by 6, after it by -6.
  if (missing > 0) text.insert(width > 0 ? 0 : text.size(), size_t(missing), ' ');
  return text;
}

std::string Fill(std::string_view format, const std::vector<Argument>& arguments, bool isLoose) {
  std::string text;
  for (size_t at = 0; at < format.size();) {
    char c = format[at];
    if (c != '{' && c != '}') {
      auto end = std::min(format.find_first_of("{}", at), format.size());
      text += format.substr(at, end - at);
      at = end;
    } else if (at + 1 < format.size() && format[at + 1] == c) {
      text += c;
      at += 2;
    } else {
      auto end = c == '{' ? format.find('}', at) : format.npos;
      try {
        if (end == format.npos)
          throw std::invalid_argument(fmt::format("A brace stands alone in \"{}\"", format));
        text += Field(format.substr(at + 1, end - at - 1), arguments);
        at = end + 1;
      } catch (const std::invalid_argument&) {
        if (!isLoose) throw;
        // Only the brace is written and the scan goes on behind it, so later fields are still
        // filled: "{ {0}" with 5 gives "{ 5".
        text += c;
        ++at;
      }
    }
  }
  return text;
}

}

std::string ToText(const Argument& value, std::string_view format) {
  return std::visit(Writer{format}, value.Get());
}

std::string FormatList(std::string_view format, const std::vector<Argument>& arguments) {
  return Fill(format, arguments, false);
}

std::string FormatLooselyList(std::string_view format, const std::vector<Argument>& arguments) {
  return Fill(format, arguments, true);
}

}
