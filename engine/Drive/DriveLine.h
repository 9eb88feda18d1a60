#pragma once

#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Why a line doesn't hold, in words for whoever wrote it.
struct DriveFailure : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// A line of a drive file: words between blanks, or in quotes with \n, \" and \\ as usual. What stands behind
// the command's own words are its arguments.
class DriveLine {
public:
  DriveLine() = default;
  // Throws DriveFailure when a quote isn't closed. Empty for a comment.
  DriveLine(std::string_view text, int number);

  int Number() const { return number_; }
  const std::string& Text() const { return text_; }
  bool IsEmpty() const { return words_.empty(); }
  // Whether it begins with these words, none of them in quotes.
  bool Begins(std::string_view command) const;
  // The same line without them.
  DriveLine Without(std::string_view command) const;

  std::size_t Count() const { return words_.size(); }
  bool IsQuoted(std::size_t place) const { return place < words_.size() && words_[place].isQuoted; }
  // Arguments from 0 on. Throw DriveFailure when one is missing, or is no number.
  const std::string& Word(std::size_t place) const;
  double Number(std::size_t place) const;
  double Number(std::size_t place, double otherwise) const {
    return place < words_.size() ? Number(place) : otherwise;
  }

private:
  struct Part {
    std::string text;
    bool isQuoted = false;
  };
  std::string text_;
  std::vector<Part> words_;
  int number_ = 0;
};

}
