#pragma once

// The markup of a notice's message. A line with <img= or <thumbnail= is a picture, one with <h2>…</h2> a
// heading, and the lines between them make a block of text. Time and stack don't depend on what a line holds.

#include <optional>
#include <string>
#include <vector>

namespace Vorn {

struct NoticeBlock {
  enum Kind { Text, Heading, Picture } kind = Text;
  // The lines, each with its line break; the heading; the picture's name.
  std::string text;

  bool operator==(const NoticeBlock&) const = default;
};

std::vector<NoticeBlock> ReadNoticeBlocks(std::string_view message);
// The name in the first well-formed <thumbnail="NAME">.
std::optional<std::string> FindNoticeThumbnail(std::string_view message);

}
