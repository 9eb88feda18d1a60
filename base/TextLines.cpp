/*
 * Cuts a text into numbered lines without outer blanks, and each line into words. All the views it
 * hands out point into the caller's text, which must outlive them, and From relies on this when it
 * finds a word's place by subtracting pointers.
 */
#include "base/TextLines.h"

namespace base {

std::string_view TextLine::From(std::size_t word) const {
  return word < words.size() ? text.substr(std::size_t(words[word].data() - text.data()))
                             : std::string_view();
}

std::vector<TextLine> ReadLines(std::string_view text) {
  auto isBlank = [](char letter) { return letter == ' ' || letter == '\t'; };
  std::vector<TextLine> lines;
  for (int number = 1; !text.empty(); ++number) {
    std::size_t end = text.find('\n');
    std::string_view line = text.substr(0, end);
    text.remove_prefix(end == text.npos ? text.size() : end + 1);
    // In a line of nothing but blanks the search gives npos, and npos + 1 wraps to 0, so the line
    // becomes empty and is skipped.
    line = line.substr(0, line.find_last_not_of(" \t\r") + 1);
    std::size_t start = line.find_first_not_of(" \t");
    if (start == line.npos || line[start] == '#') continue;
    TextLine read{.number = number, .indent = int(start), .text = line.substr(start)};
    while (start < line.size()) {
      std::size_t stop = start;
      int depth = 0;
      bool isQuoted = false;
      // `a (b c) d` gives `a`, `(b c)` and `d`. A bracket or quote left open takes the rest of the
      // line into its word.
      for (; stop < line.size() && (!isBlank(line[stop]) || depth > 0 || isQuoted); ++stop) {
        if (line[stop] == '"') isQuoted = !isQuoted;
        if (line[stop] == '(') ++depth;
        if (line[stop] == ')') --depth;
      }
      read.words.push_back(line.substr(start, stop - start));
      start = std::min(line.find_first_not_of(" \t", stop), line.size());
    }
    lines.push_back(std::move(read));
  }
  return lines;
}

}
