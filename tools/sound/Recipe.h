#pragma once

// How a sound is made, as text. A line is a name and its settings; lines that begin with + lay further sounds
// over it:
//
//   tap  level=-27 osc=sine f=D6 a=.001 d=.07 r=.02
//   +    osc=noise bp=3800 a=.0005 d=.008 r=.004 vol=-6
//
// osc        sine tri soft saw square pulse reed organ; noise (wide=1: one for each ear), metal, pluck (ring,
//            bright)
// f          pitch: Hz, a note, x2 for a ratio to the played one, 900>200 for a sweep of ft seconds
// a d s r    attack, decay, sustain, release; len holds it for so many seconds
// lp hp bp   filters, with q and a sweep of ct seconds; steep=2 filters twice; key follows the pitch
// fm fm2     ratio, index, decay · uni voices, cents, width · vib rate, cents, delay · trem rate, depth
// scoop glide breath drive vol pan · at delays the layer · notes with gap makes it a run
//
// An effect's first line also says how loud it is (level) and how much room it has (verb).

#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "tools/sound/Wave.h"

namespace sound {

// "440", "A4", "900>200", "1,2,3" as numbers; anything else stays a word.
struct Value {
  std::vector<double> numbers;
  std::string word;

  static Value Read(std::string_view text);
};

class Settings {
public:
  // Each word "key=value"; throws std::invalid_argument for another.
  static Settings Read(const std::vector<std::string>& words);

  bool Has(std::string_view key) const { return all_.contains(key); }
  const Value* Find(std::string_view key) const;
  double Number(std::string_view key, double fallback) const;
  // As many numbers as `fallback` has.
  std::vector<double> Numbers(std::string_view key, std::vector<double> fallback) const;
  std::string Word(std::string_view key, std::string_view fallback) const;
  const std::map<std::string, Value, std::less<>>& All() const { return all_; }

private:
  std::map<std::string, Value, std::less<>> all_;
};

// A note as it is played.
struct Touch {
  double hertz = 440;
  // How long the key is held.
  double seconds = 0.3;
  // 0 to 1.
  double strength = 0.8;
  // Slid from this pitch; 0 for none.
  double slide = 0;
  auto operator<=>(const Touch&) const = default;
};

class RecipeBook {
public:
  // `file` stands in the message about a line that can't be read.
  RecipeBook(std::string_view text, std::string_view file);

  // In stereo. Throws std::invalid_argument for a name that isn't there.
  Wave Play(std::string_view name, const Touch& touch) const;
  // A whole effect, at its level and in its room.
  Wave Effect(std::string_view name) const;
  bool Has(std::string_view name) const { return recipes_.contains(name); }

private:
  const std::vector<Settings>& Find(std::string_view name) const;

  std::map<std::string, std::vector<Settings>, std::less<>> recipes_;
};

// Words between blanks; a comment at the end of a line begins with two blanks and #.
std::vector<std::string> Words(std::string_view line);
std::string_view WithoutComment(std::string_view line);

}
