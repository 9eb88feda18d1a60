#pragma once

// Voices without words: a buzz like that of the vocal cords through the resonances of a moving mouth.
//
//   who ren    pitch=215 tract=1.1 beat=.105 bright=3400 range=1.15 breath=.05 rough=.012 says=r,d,y,k
//   say greet  _o/0>3/1 _a/7>3/2.2
//
// A syllable is a consonant and a vowel, its melody in half tones and its length in beats; _ takes the next
// of the speaker's own consonants, ! presses the voice, ~ lets it sigh. `say joy@shion` is how shion says it.

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "tools/sound/Recipe.h"

namespace sound {

class VoiceBook {
public:
  // Throws std::invalid_argument with the file's name and the line that can't be read.
  VoiceBook(std::string_view text, std::string_view file);

  std::vector<std::string> Speakers() const;
  std::vector<std::string> Feelings() const;
  // Throws std::invalid_argument for a speaker or a feeling that isn't there.
  Wave Speak(const std::string& speaker, const std::string& feeling) const;

private:
  std::map<std::string, Settings, std::less<>> speakers_;
  std::map<std::string, std::vector<std::string>, std::less<>> lines_;
};

}
