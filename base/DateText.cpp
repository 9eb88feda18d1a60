/*
 * Writes dates and spans by format strings. DateText and SpanText share the walker Custom and each
 * hand it a function that turns a run of one letter into text; Padded and Fraction make the digits
 * for both. DateText first swaps a format of a single character for a full Japanese form, whereas
 * SpanText treats only "c" and the empty format specially.
 */
#include "base/DateText.h"

#include <algorithm>
#include <cstdlib>
#include <stdexcept>

#include <fmt/format.h>

namespace base {

namespace {

std::string_view JapaneseForm(char letter) {
  switch (letter) {
  case 'd': return "yyyy/MM/dd";
  case 'D': return "yyyy年M月d日";
  case 't': return "H:mm";
  case 'T': return "H:mm:ss";
  case 'g': return "yyyy/MM/dd H:mm";
  case 'G': return "yyyy/MM/dd H:mm:ss";
  case 'f': return "yyyy年M月d日 H:mm";
  case 'F': return "yyyy年M月d日 H:mm:ss";
  case 'm':
  case 'M': return "M月d日";
  case 'y':
  case 'Y': return "yyyy年M月";
  case 's': return "yyyy-MM-ddTHH:mm:ss";
  }
  // Any other single character ends here, even a separator. A lone custom letter is written with a
  // percent sign, which Custom skips: "%d" gives the day alone.
  throw std::invalid_argument(fmt::format("No date is written as \"{}\"", letter));
}

// Walks a custom format: calls write(letter, count) for each run of a letter and copies everything else.
// Letters that `write` refuses are text.
template <class Write> std::string Custom(std::string_view format, Write write) {
  std::string text;
  for (size_t i = 0; i < format.size();) {
    char c = format[i];
    if (c == '\\' && i + 1 < format.size()) {
      text += format[i + 1];
      i += 2;
    } else if (c == '\'' || c == '"') {
      // Without a closing quote the rest of the format is text, and `i` lands past the end, which
      // ends the loop.
      size_t end = std::min(format.find(c, i + 1), format.size());
      text += format.substr(i + 1, end - i - 1);
      i = end + 1;
    } else if (c == '%') {
      ++i;
    } else {
      size_t end = std::min(format.find_first_not_of(c, i), format.size());
      // "HH:mm" arrives as H twice, a colon once and m twice; the colon is refused and copied.
      // Bytes of Japanese characters pass through the same way.
      if (!write(text, c, int(end - i))) text += format.substr(i, end - i);
      i = end;
    }
  }
  return text;
}

// The width is a minimum, so longer numbers stay whole. The cap keeps a long run of letters from
// asking for endless zeros.
std::string Padded(int64_t number, int width) { return fmt::format("{:0{}}", number, std::min(width, 20)); }

// The first digits of the second's fraction; "F" leaves zeros at the end out.
std::string Fraction(int64_t ticks, char letter, int count) {
  // Digits are cut, not rounded: a remainder of 500000 ticks becomes "0500000", of which "ff"
  // shows "05".
  std::string digits = Padded(ticks % TicksPerSecond, 7).substr(0, size_t(std::min(count, 7)));
  while (letter == 'F' && digits.ends_with('0')) digits.pop_back();
  return digits;
}

}

std::string DateText(DateTime clock, std::optional<int> offsetMinutes, std::string_view format) {
  if (format.size() == 1) format = JapaneseForm(format[0]);
  clock = DateTime(std::clamp<int64_t>(clock.Ticks(), 0, MaxTicks));
  static constexpr std::string_view days[] = {"日", "月", "火", "水", "木", "金", "土"};
  auto date = clock.Calendar();
  return Custom(format, [&](std::string& text, char letter, int count) {
    switch (letter) {
    case 'y': text += count <= 2 ? Padded(date.year % 100, count) : Padded(date.year, count); return true;
    case 'M': text += count <= 2 ? Padded(date.month, count) : fmt::format("{}月", date.month); return true;
    case 'd':
      // For 2024/05/01 "ddd" gives 水 and "dddd" 水曜日; the table begins with Sunday.
      text += count <= 2 ? Padded(date.day, count) : std::string(days[clock.DayOfWeek()]);
      if (count > 3) text += "曜日";
      return true;
    case 'H': text += Padded(clock.Hour(), std::min(count, 2)); return true;
    // Hours run from 12 through 1 to 11: 0 gives 12, 13 gives 1.
    case 'h': text += Padded((clock.Hour() + 11) % 12 + 1, std::min(count, 2)); return true;
    case 'm': text += Padded(clock.Minute(), std::min(count, 2)); return true;
    case 's': text += Padded(clock.Second(), std::min(count, 2)); return true;
    case 'f':
    case 'F': text += Fraction(clock.Ticks(), letter, count); return true;
    case 't': text += clock.Hour() < 12 ? "午前" : "午後"; return true;
    case 'z': {
      // Without an offset the letter vanishes; returning false would copy it as text.
      if (!offsetMinutes) return true;
      int minutes = std::abs(*offsetMinutes);
      // The sign is taken from the whole offset, because -30 minutes have zero hours and still
      // need "-00:30".
      text += (*offsetMinutes < 0 ? "-" : "+") + Padded(minutes / 60, std::min(count, 2));
      if (count > 2) text += ":" + Padded(minutes % 60, 2);
      return true;
    }
    }
    return false;
  });
}

std::string SpanText(TimeSpan span, std::string_view format) {
  bool isNegative = span.ticks < 0;
  // INT64_MIN has no positive counterpart, so it is shown one tick short.
  if (isNegative) span.ticks = span.ticks == INT64_MIN ? INT64_MAX : -span.ticks;
  if (format.empty() || format == "c") {
    std::string text = isNegative ? "-" : "";
    if (span.Days()) text += std::to_string(span.Days()) + ".";
    text += fmt::format("{:02}:{:02}:{:02}", span.Hours(), span.Minutes(), span.Seconds());
    if (span.ticks % TicksPerSecond) text += "." + Fraction(span.ticks, 'f', 7);
    return text;
  }
  // The sign isn't passed on to a custom format: minus 90 seconds by "m\:ss" read "1:30".
  return Custom(format, [&](std::string& text, char letter, int count) {
    switch (letter) {
    case 'd': text += Padded(span.Days(), count); return true;
    case 'h': text += Padded(span.Hours(), count); return true;
    case 'm': text += Padded(span.Minutes(), count); return true;
    case 's': text += Padded(span.Seconds(), count); return true;
    case 'f':
    case 'F': text += Fraction(span.ticks, letter, count); return true;
    }
    return false;
  });
}

}
