/*
 * Turns numbers into decimal digits and writes them by standard or custom formats. The value is
 * 0.DIGITS times ten to the power of `point`, so scaling only moves the point and rounding works
 * on characters. The Of functions build this form and Tidy keeps it canonical; StandardNumber and
 * CustomNumber then shift and round a copy before they ask Whole and Decimals for the text. That
 * order matters, since Decimals cuts off what doesn't fit without rounding.
 */
#include "base/Digits.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <vector>

namespace base {

namespace {

template <class Float> Digits OfFloat(Float value) {
  Digits number;
  if (std::isnan(value)) {
    number.special = "NaN";
    return number;
  }
  number.isNegative = std::signbit(value);
  if (std::isinf(value)) {
    number.special = number.isNegative ? "-∞" : "∞";
    return number;
  }
  // The shortest digits that read back as this very number: "d.ddde+xx".
  char buffer[64];
  auto end =
      std::to_chars(buffer, buffer + sizeof buffer, std::fabs(value), std::chars_format::scientific).ptr;
  auto exponent = std::find(buffer, end, 'e');
  // std::from_chars takes a minus sign but no plus sign, so the plus is skipped.
  std::from_chars(exponent[1] == '+' ? exponent + 2 : exponent + 1, end, number.point);
  // Scientific form has one digit before its point: 0.05 is "5e-02", which becomes digits "5" with
  // point -1.
  ++number.point;
  std::copy_if(buffer, exponent, std::back_inserter(number.digits), [](char c) { return c != '.'; });
  return number;
}

// Zeros at the end can go freely, because the point is counted from the front; each one removed at
// the front moves it. "00120" with point 5 becomes "12" with point 3. Zero ends up with no digits
// and point 0, which other functions test for.
void Tidy(Digits& number) {
  while (number.digits.ends_with('0')) number.digits.pop_back();
  auto zeros = std::min(number.digits.find_first_not_of('0'), number.digits.size());
  number.digits.erase(0, zeros);
  number.point -= int(zeros);
  if (number.digits.empty()) number.point = 0;
}

// Takes digits without a sign. Working from the right keeps the remaining positives valid:
// "1234567" becomes "1234,567" and then "1,234,567".
std::string Grouped(std::string whole) {
  for (int at = int(whole.size()) - 3; at > 0; at -= 3) whole.insert(size_t(at), ",");
  return whole;
}

std::string General(const Digits& number, int precision, int plainDigits) {
  int count = int(number.digits.size());
  if (precision > 0) plainDigits = precision;
  std::string sign = number.isNegative && count ? "-" : "";
  // Very large and very small numbers are written with an exponent.
  if (number.point > std::max(plainDigits, count) || number.point < -3) {
    int exponent = number.point - 1;
    std::string text = sign + number.digits.substr(0, 1);
    if (count > 1) text += "." + number.digits.substr(1);
    std::string power = std::to_string(std::abs(exponent));
    return text + (exponent < 0 ? "E-" : "E+") + (power.size() < 2 ? "0" : "") + power;
  }
  std::string decimals = number.Decimals(std::max(count - number.point, 0));
  return sign + number.Whole() + (decimals.empty() ? "" : ".") + decimals;
}

// The parts of "positive;negative;zero"; a semicolon in quotes is text.
std::vector<std::string_view> Sections(std::string_view format) {
  // There is at least one section, even for an empty format, and CustomNumber relies on that. The
  // views point into `format`.
  std::vector<std::string_view> sections;
  char quote = 0;
  size_t start = 0;
  for (size_t i = 0; i < format.size(); ++i) {
    char c = format[i];
    if (quote) {
      if (c == quote) quote = 0;
    } else if (c == '\\') {
      ++i;
    } else if (c == '\'' || c == '"') {
      quote = c;
    } else if (c == ';') {
      sections.push_back(format.substr(start, i - start));
      start = i + 1;
    }
  }
  sections.push_back(format.substr(start));
  return sections;
}

// One section, cut into placeholders and the texts between them.
struct Pattern {
  struct Piece {
    // 'w' is a place before the point, 'd' one after it, '.' the point itself and 't' plain text.
    char kind;
    std::string text;
  };
  std::vector<Piece> pieces;
  int wholePlaces = 0, wholeZeros = 0, decimalPlaces = 0, decimalZeros = 0, shift = 0;
  bool isGrouped = false;

  explicit Pattern(std::string_view format) {
    bool isAfterPoint = false;
    int commas = 0;
    for (size_t i = 0; i < format.size(); ++i) {
      char c = format[i];
      if (c == '0' || c == '#') {
        if (isAfterPoint) {
          ++decimalPlaces;
          // Counts up to the last zero, so "0.0#0" always shows three decimals.
          if (c == '0') decimalZeros = decimalPlaces;
        } else {
          // A comma between two places asks for grouping. The count starts again at each place,
          // which leaves only the commas after the last one for scaling.
          if (commas && wholePlaces) isGrouped = true;
          commas = 0;
          ++wholePlaces;
          // From the first zero on, every place is filled.
          if (c == '0' || wholeZeros) ++wholeZeros;
        }
        pieces.push_back({isAfterPoint ? 'd' : 'w', ""});
      } else if (c == '.' && !isAfterPoint) {
        isAfterPoint = true;
        pieces.push_back({'.', ""});
      } else if (c == ',') {
        if (!isAfterPoint) ++commas;
      } else if (c == '%') {
        shift += 2;
        pieces.push_back({'t', "%"});
      } else if (c == '\\' && i + 1 < format.size()) {
        pieces.push_back({'t', std::string(1, format[++i])});
      } else if (c == '\'' || c == '"') {
        size_t end = std::min(format.find(c, i + 1), format.size());
        pieces.push_back({'t', std::string(format.substr(i + 1, end - i - 1))});
        i = end;
      } else {
        pieces.push_back({'t', std::string(1, c)});
      }
    }
    // Commas right before the point each stand for three digits that aren't shown.
    if (wholePlaces) shift -= 3 * commas;
  }
};

}

Digits Digits::Of(uint64_t value) {
  Digits number;
  number.digits = std::to_string(value);
  number.point = int(number.digits.size());
  Tidy(number);
  return number;
}

Digits Digits::Of(int64_t value) {
  // Negating as unsigned also works for INT64_MIN, whose amount doesn't fit into int64_t.
  Digits number = Of(value < 0 ? uint64_t(0) - uint64_t(value) : uint64_t(value));
  number.isNegative = value < 0;
  return number;
}

Digits Digits::Of(float value) {
  // Stays in float, so that 0.1f gives "0.1" and not the longer digits of its double.
  auto number = OfFloat(value);
  Tidy(number);
  return number;
}

Digits Digits::Of(double value) {
  auto number = OfFloat(value);
  Tidy(number);
  return number;
}

void Digits::Round(int decimals) {
  // The number of leading digits that stay. 1.005 to two decimals keeps three of "1005", and the 5
  // after them rounds up to 1.01. A negative `decimals` rounds before the point.
  int keep = point + decimals;
  if (keep >= int(digits.size())) return;
  // With `keep` 0 the first digit decides, so 0.6 can still become 1; below 0 the number is too
  // small and becomes zero.
  bool up = keep >= 0 && digits[size_t(keep)] >= '5';
  digits.resize(size_t(std::max(keep, 0)));
  if (up) {
    int at = keep - 1;
    while (at >= 0 && digits[size_t(at)] == '9') digits[size_t(at--)] = '0';
    if (at >= 0) {
      ++digits[size_t(at)];
    } else {
      // Only nines were left, or nothing: 9.99 to one decimal turns "99" into "00", then "100"
      // with point 2, which is 10.
      digits.insert(0, "1");
      ++point;
    }
  }
  Tidy(*this);
}

std::string Digits::Whole(int minimum) const {
  // Numbers below one have no digits here and get their "0" from `minimum`; a minimum of 0 leaves
  // the text empty.
  std::string whole = digits.substr(0, size_t(std::max(point, 0)));
  if (int(whole.size()) < point) whole.append(size_t(point) - whole.size(), '0');
  if (int(whole.size()) < minimum) whole.insert(0, size_t(minimum) - whole.size(), '0');
  return whole;
}

std::string Digits::Decimals(int count) const {
  // Zeros between the point and the first digit come first: 0.05 with three decimals is "0", then
  // "5", then filled up to "050".
  std::string decimals(size_t(std::clamp(-point, 0, count)), '0');
  if (point < int(digits.size())) decimals += digits.substr(size_t(std::max(point, 0)));
  decimals.resize(size_t(count), '0');
  return decimals;
}

bool StandardNumber(Digits number, char kind, int precision, bool isWhole, std::string& text) {
  if (!number.special.empty()) {
    text = number.special;
    return true;
  }
  switch (kind) {
  case 'G':
  case 'g':
    // Precision counts significant digits here, so the digits before the point are taken off:
    // 1234.5 with 2 rounds to 1200.
    if (precision > 0) number.Round(precision - number.point);
    text = General(number, precision, isWhole ? 20 : 15);
    return true;
  case 'D':
  case 'd':
    if (!isWhole) return false;
    text = (number.isNegative ? "-" : "") + number.Whole(std::max(precision, 1));
    return true;
  case 'F':
  case 'f':
  case 'N':
  case 'n':
  case 'P':
  case 'p': {
    bool isPercent = kind == 'P' || kind == 'p';
    // Zero must keep point 0, or Whole would write it as "00".
    if (isPercent && !number.digits.empty()) number.point += 2;
    int decimals = precision < 0 ? 2 : precision;
    number.Round(decimals);
    // Asked after rounding, so that -0.001 with two decimals reads "0.00" without a minus.
    bool isNegative = number.isNegative && !number.digits.empty();
    std::string whole = number.Whole();
    text = (isNegative ? "-" : "") + (kind == 'F' || kind == 'f' ? whole : Grouped(whole));
    if (decimals) text += "." + number.Decimals(decimals);
    if (isPercent) text += "%";
    return true;
  }
  }
  return false;
}

std::string CustomNumber(Digits number, std::string_view format) {
  if (!number.special.empty()) return number.special;
  auto sections = Sections(format);
  // Starts from the unrounded number each time, because a second pattern may shift and round
  // differently.
  auto shown = [&](const Pattern& pattern) {
    Digits copy = number;
    if (!copy.digits.empty()) copy.point += pattern.shift;
    copy.Round(pattern.decimalPlaces);
    return copy;
  };
  // The negative section writes its own sign; what rounds to zero is written as zero.
  bool hasNegative = sections.size() > 1 && !sections[1].empty();
  Pattern pattern(number.isNegative && hasNegative ? sections[1] : sections[0]);
  Digits rounded = shown(pattern);
  if (rounded.digits.empty()) {
    // By "+0;-0;0" the number -0.3 first picks the negative section, rounds to nothing there and
    // is written by the third as "0".
    pattern = Pattern(sections.size() > 2 && !sections[2].empty() ? sections[2] : sections[0]);
    rounded = shown(pattern);
  }

  std::string whole = rounded.Whole(pattern.wholeZeros);
  std::string decimals = rounded.Decimals(pattern.decimalPlaces);
  while (int(decimals.size()) > pattern.decimalZeros && decimals.ends_with('0')) decimals.pop_back();
  std::string text = number.isNegative && !hasNegative && !rounded.digits.empty() ? "-" : "";
  int place = pattern.wholePlaces;
  size_t written = 0, decimal = 0;
  for (auto& piece : pattern.pieces) {
    if (piece.kind == 'w') {
      // The first place takes all digits that the format has no place for.
      --place;
      // `place` is the number of places still to come. By "#,##0" the first of four places writes
      // "1,234," of 1234567 and the others one digit each. A place for which the number is too
      // short writes nothing.
      while (int(whole.size() - written) > place) {
        text += whole[written++];
        size_t left = whole.size() - written;
        if (pattern.isGrouped && left && left % 3 == 0) text += ',';
      }
    } else if (piece.kind == '.') {
      // A format such as ".0" has no place before the point, so the whole part goes out here and
      // 12.3 keeps its 12.
      if (!pattern.wholePlaces) text += whole;
      // Optional decimals that were dropped take the point with them: 3 by "0.#" is "3".
      if (!decimals.empty()) text += '.';
    } else if (piece.kind == 'd') {
      if (decimal < decimals.size()) text += decimals[decimal++];
    } else {
      text += piece.text;
    }
  }
  return text;
}

}
