#pragma once

#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Reads the small text forms of clips, controllers, effects and figures: one thing a line, words between
// blanks. Blanks inside brackets or quotes don't part words; lines that begin with # are comments.
struct TextLine {
  int number = 0;
  int indent = 0;
  std::vector<std::string_view> words;
};
std::vector<TextLine> ReadLines(std::string_view text);

// Runs `read` for each line; what it throws gets file and line.
template <class Read> void ForEachLine(std::string_view text, const std::string& file, const Read& read) {
  for (const TextLine& line : ReadLines(text)) {
    try {
      read(line);
    } catch (const std::invalid_argument& error) {
      throw std::invalid_argument(file + ":" + std::to_string(line.number) + ": " + error.what());
    }
  }
}

}
