/*
 * Splits a notice's message into blocks and finds its thumbnail, line by line and through views,
 * so text is copied only into results. Broken markup isn't an error: a picture without a readable
 * name gets an empty one, and a heading without its closing tag stays text.
 */
#include "client/Common/Notices/NoticeText.h"

#include <algorithm>

namespace Vorn {

namespace {

constexpr auto None = std::string_view::npos;

bool IsNameLetter(char c) {
  return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '"' || c == '-';
}

std::string_view TakeLine(std::string_view& text) {
  auto line = text.substr(0, text.find('\n'));
  // The extra one skips the line break. The minimum covers a last line without one: for "ab" it
  // cuts 3 to 2.
  text.remove_prefix(std::min(line.size() + 1, text.size()));
  if (line.ends_with('\r')) line.remove_suffix(1);
  return line;
}

// The name at the start of `text`, before `close`: as many name letters as may be, and any last letter.
std::optional<std::string> NameBefore(std::string_view text, std::string_view close) {
  // Quotes count as name letters, so the longest run may swallow the closing one, and the loop
  // steps back. In abc"> with "> as the close, the run is 4 long; 4 and 3 fail, and 2 plus one
  // last letter gives abc. A name thus has at least two letters.
  for (auto last = size_t(std::ranges::find_if_not(text, IsNameLetter) - text.begin()); last > 0; --last) {
    // The last letter may take several bytes in UTF-8; its continuation bytes are added so that it
    // isn't cut apart.
    auto end = last + 1;
    while (end < text.size() && (text[end] & 0xC0) == 0x80) ++end;
    if (end < text.size() && text.substr(end).starts_with(close)) return std::string(text.substr(0, end));
  }
  return std::nullopt;
}

std::optional<std::string> HeadingOf(std::string_view line) {
  constexpr std::string_view open = "<h2>";
  // The last closing tag counts, so tags in between stay in the heading. For <h2>Event</h2> the
  // positions are 0 and 9, which leaves 9 - 0 - 4 = 5 letters.
  auto start = line.find(open), end = line.rfind("</h2>");
  if (start == None || end == None || end < start) return std::nullopt;
  return std::string(line.substr(start + open.size(), end - start - open.size()));
}

}

std::vector<NoticeBlock> ReadNoticeBlocks(std::string_view message) {
  std::vector<NoticeBlock> blocks;
  while (!message.empty()) {
    auto line = TakeLine(message);
    if (line.find("<thumbnail=") != None || line.find("<img=") != None) {
      // In a line without a quote, npos + 1 wraps to 0; the whole line is tried, no closing quote
      // is found and the name stays empty.
      blocks.push_back(
          {NoticeBlock::Picture, NameBefore(line.substr(line.find('"') + 1), "\"").value_or("")});
    } else if (auto heading = HeadingOf(line)) {
      blocks.push_back({NoticeBlock::Heading, *heading});
    } else {
      if (blocks.empty() || blocks.back().kind != NoticeBlock::Text) blocks.emplace_back();
      blocks.back().text.append(line).push_back('\n');
    }
  }
  return blocks;
}

std::optional<std::string> FindNoticeThumbnail(std::string_view message) {
  constexpr std::string_view open = "<thumbnail=\"";
  while (!message.empty()) {
    auto line = TakeLine(message);
    // A malformed tag doesn't end the search; a good one may follow in the same line.
    for (auto at = line.find(open); at != None; at = line.find(open, at + 1)) {
      if (auto name = NameBefore(line.substr(at + open.size()), "\">")) return name;
    }
  }
  return std::nullopt;
}

}
