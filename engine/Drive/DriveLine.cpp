/*
 * Splits a line into words once, in the constructor; the other methods only look at that list. A
 * command is recognised with Begins and cut off with Without, after which arguments count from 0.
 * Text and number stay those of the whole line, and an unusable line or argument throws
 * DriveFailure.
 */
#include "engine/Drive/DriveLine.h"

#include "base/Utf.h"
#include "engine/Core/FieldText.h"

namespace engine {

DriveLine::DriveLine(std::string_view text, int number) : text_(base::Trim(text)), number_(number) {
  std::size_t at = 0;
  // A # starts a comment only where a word could begin: a#b is one word.
  while (at < text_.size() && text_[at] != '#') {
    if (text_[at] == ' ' || text_[at] == '\t') {
      ++at;
      continue;
    }
    Part part{.isQuoted = text_[at] == '"'};
    if (part.isQuoted) {
      for (++at; at < text_.size() && text_[at] != '"'; ++at) {
        char c = text_[at];
        // Only \n is translated; any other escaped character stands for itself.
        if (c == '\\' && at + 1 < text_.size()) {
          c = text_[++at];
          if (c == 'n') c = '\n';
        }
        part.text += c;
      }
      if (at++ == text_.size()) throw DriveFailure("a quote is not closed");
    } else {
      while (at < text_.size() && text_[at] != ' ' && text_[at] != '\t') part.text += text_[at++];
    }
    words_.push_back(std::move(part));
  }
}

bool DriveLine::Begins(std::string_view command) const {
  auto words = base::Split(command, " ");
  if (words.size() > words_.size()) return false;
  for (std::size_t i = 0; i < words.size(); ++i) {
    if (words_[i].isQuoted || words_[i].text != words[i]) return false;
  }
  return true;
}

// Begins must have held for the same words, as the count isn't checked here.
DriveLine DriveLine::Without(std::string_view command) const {
  DriveLine rest = *this;
  rest.words_.erase(rest.words_.begin(),
                    rest.words_.begin() + std::ptrdiff_t(base::Split(command, " ").size()));
  return rest;
}

const std::string& DriveLine::Word(std::size_t place) const {
  if (place >= words_.size()) throw DriveFailure("something is missing at its end");
  return words_[place].text;
}

double DriveLine::Number(std::size_t place) const {
  try {
    return ReadNumber(Word(place));
  } catch (const std::invalid_argument& error) {
    throw DriveFailure(error.what());
  }
}

}
