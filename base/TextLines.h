#pragma once

// Reads small text forms, such as those of content/: one thing a line, words between blanks.
//
//   base::ForEachLine(text, "Banners.txt", [&](const base::TextLine& line) {
//     if (line.words.size() < 2) throw std::invalid_argument("a banner needs a picture");
//     ...
//   });

#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace base {

struct TextLine {
  int number = 0;
  // The blanks before the text.
  int indent = 0;
  // Without the blanks around it.
  std::string_view text;
  // Blanks inside brackets or quotes don't part words.
  std::vector<std::string_view> words;

  // The text from a word on; empty when there are fewer.
  std::string_view From(std::size_t word) const;
};

// Lines with nothing in them, and those that begin with #, are left out.
std::vector<TextLine> ReadLines(std::string_view text);

// Runs `read` for each line. A logic_error, such as std::invalid_argument, says that the line can't be read
// and is thrown on as std::invalid_argument with file and line; what else goes wrong passes as it is.
template <class Read> void ForEachLine(std::string_view text, std::string_view file, const Read& read) {
  for (const TextLine& line : ReadLines(text)) {
    try {
      read(line);
    } catch (const std::logic_error& error) {
      throw std::invalid_argument(std::string(file) + ":" + std::to_string(line.number) + ": " +
                                  error.what());
    }
  }
}

}
