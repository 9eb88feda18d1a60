/*
 * Cuts text into lines and words without copying: the words are views, so the text must outlive
 * them. Blank and comment lines are left out but still counted, which keeps the numbers in error
 * messages right.
 */
#include "engine/Motion/TextLines.h"

namespace engine {

std::vector<TextLine> ReadLines(std::string_view text) {
  std::vector<TextLine> lines;
  for (int number = 1; !text.empty(); ++number) {
    std::size_t end = text.find('\n');
    std::string_view line = text.substr(0, end);
    text.remove_prefix(end == text.npos ? text.size() : end + 1);
    if (line.ends_with('\r')) line.remove_suffix(1);
    std::size_t start = line.find_first_not_of(' ');
    if (start == line.npos || line[start] == '#') continue;
    TextLine read{.number = number, .indent = int(start)};
    while (start < line.size()) {
      std::size_t stop = start;
      int depth = 0;
      bool isQuoted = false;
      // A blank ends a word only outside brackets and quotes, so Call(a b) stays one word.
      for (; stop < line.size() && (line[stop] != ' ' || depth > 0 || isQuoted); ++stop) {
        if (line[stop] == '"') isQuoted = !isQuoted;
        if (line[stop] == '(') ++depth;
        if (line[stop] == ')') --depth;
      }
      read.words.push_back(line.substr(start, stop - start));
      // After the last word the search gives npos, which becomes the line's size and ends the
      // loop.
      start = std::min(line.find_first_not_of(' ', stop), line.size());
    }
    lines.push_back(std::move(read));
  }
  return lines;
}

}
