#pragma once

// Notes and chords by the names that musicians give them. Pitches are numbers of half tones: 60 is C4, and
// 12 more the same note an octave above. Texts that are neither throw std::invalid_argument.

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace sound {

// "F#5"
int Pitch(std::string_view name);
bool IsPitch(std::string_view text);
double Hertz(double pitch);

struct Chord {
  // Half tones above C, 0 to 11.
  int bass, root;
  // Above the root.
  std::vector<int> steps;
  bool operator==(const Chord&) const = default;

  // "F#m7/C#"
  static Chord Read(std::string_view symbol);
  // What all but the bass play. Big chords and those with a major seventh go without their root there: it
  // would grate.
  std::vector<int> Upper() const;
  // Close together around `centre`, moving as little as possible from the notes before.
  std::vector<int> Voicing(const std::vector<int>& before, double centre) const;
};

}
