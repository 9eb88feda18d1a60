#pragma once

// A piece of music as text: what its parts play, section by section.
//
//   tempo 106
//   swing 4 .58              sixteenths (8: eighths) and the share of the first; .5 is straight
//   form A A2 B              the order of the sections; `loop A`: the end jumps there (`none`: plays once)
//   part lead whistle vol=-7 pan=.2 verb=.2 echo=.18 human=.007
//   beat walk                16 steps a bar: X accent, x, o soft, g ghost
//     kick X.....xX..x.....
//   section A2 = A dyn=.8 rise=.1      a copy of A, louder towards its end
//     chords GM7 | A9 F#m7
//     lead   F#5 D5 B5~ - - A5' . .
//
// A bar's words share it evenly: - holds, . rests, % repeats the bar; a short line repeats. After a note come
// ! for an accent, ' for a short one, ~ for a slide from the last one, > for the next chord ahead of time.
// `x X o` play the chord, `1 2 3` its voices; on parts with bass=1 degrees above the chord's bass, and <
// leads into the next root. The name of another part means the same line.
//
// Part settings: at (middle of the chords, as a pitch), oct, harm=1 (a second voice below), gate, strum,
// late, chorus, duck (under the kick), drive, human (seconds of error).

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "tools/sound/Harmony.h"
#include "tools/sound/Recipe.h"

namespace sound {

struct Note {
  // In seconds, as it is played; `when` as it is written.
  double when, played, seconds;
  std::vector<int> pitches;
  double strength;
  // The pitch that it slides from; 0 for none.
  int slide = 0;
  // Instead of the part's own sound.
  std::string drum{};
};

class Score {
public:
  struct Part {
    std::string name, sound;
    Settings settings;
  };

  // Throws std::invalid_argument with the file's name and the line that can't be read.
  Score(std::string_view text, std::string_view file);

  const std::vector<Part>& Parts() const { return parts_; }
  std::vector<Note> Notes(const Part& part) const;

  // In seconds. Without a loop the piece plays once.
  double Length() const { return At(length_); }
  double LoopStart() const { return At(loopStart_); }
  double Bar() const { return At(meter_); }
  bool HasLoop() const { return hasLoop_; }

  double Tempo = 120, Room = 1.2, Lufs = -16;

private:
  using Lines = std::map<std::string, std::string, std::less<>>;
  struct Section {
    Lines lines;
    double strength = 0.8, rise = 0;
  };
  struct Cell {
    double at, length;
    std::string word;
  };
  using Beat = std::vector<std::pair<std::string, std::string>>;
  // What the indented lines belong to.
  struct Block {
    Lines* section = nullptr;
    Beat* beat = nullptr;
  };
  // The voices of the last chord, from which the next one moves on.
  struct Hand {
    std::optional<Chord> chord;
    std::vector<int> tones;
  };
  struct Passage;

  void ReadLine(const std::string& line, bool isPart, Block& block);
  void ReadSection(const std::vector<std::string>& words);
  const Section& FindSection(const std::string& name) const;
  std::vector<Cell> Cells(std::string_view text, int bars) const;
  int Bars(const Section& section) const;
  // Seconds of a place in sixteenths.
  double At(double place) const;
  void AddDrums(const std::string& text, int bars, std::vector<Note>& notes) const;
  void AddLine(const Passage& passage, const std::string& text, Hand& hand, std::vector<Note>& notes) const;

  std::vector<Part> parts_;
  // Drums in the order in which they stand.
  std::map<std::string, Beat, std::less<>> beats_;
  std::map<std::string, Section, std::less<>> sections_;
  std::vector<std::string> form_;
  std::string loop_;
  double meter_ = 16, swingUnit_ = 1, swing_ = 0.5, length_ = 0, loopStart_ = 0;
  bool hasLoop_ = true;
};

}
