/*
 * Turns names of notes and chords into pitch numbers, frequencies and notes to play. TakeNote eats
 * the front of a text, and what it leaves decides the rest: a digit for a pitch, a kind from the
 * table for a chord. Voicing then builds the notes of a chord by way of Upper.
 */
#include "tools/sound/Harmony.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <map>
#include <set>
#include <stdexcept>

namespace sound {

namespace {

const std::map<std::string, std::vector<int>, std::less<>> Kinds = {
    {"", {0, 4, 7}},           {"m", {0, 3, 7}},           {"5", {0, 7}},
    {"6", {0, 4, 7, 9}},       {"m6", {0, 3, 7, 9}},       {"7", {0, 4, 7, 10}},
    {"M7", {0, 4, 7, 11}},     {"m7", {0, 3, 7, 10}},      {"mM7", {0, 3, 7, 11}},
    {"9", {0, 4, 7, 10, 14}},  {"M9", {0, 4, 7, 11, 14}},  {"m9", {0, 3, 7, 10, 14}},
    {"add9", {0, 4, 7, 14}},   {"madd9", {0, 3, 7, 14}},   {"sus4", {0, 5, 7}},
    {"sus2", {0, 2, 7}},       {"7sus4", {0, 5, 7, 10}},   {"9sus4", {0, 5, 7, 10, 14}},
    {"dim", {0, 3, 6}},        {"dim7", {0, 3, 6, 9}},     {"m7b5", {0, 3, 6, 10}},
    {"aug", {0, 4, 8}},        {"7b9", {0, 4, 7, 10, 13}}, {"7#9", {0, 4, 7, 10, 15}},
    {"13", {0, 4, 10, 14, 21}}};

// Out of reach of real results, which run from -1 for Cb to 12 for B#.
constexpr int None = -100;

// Takes the letter and its sign off the text.
int TakeNote(std::string_view& text) {
  // The place in this string is the number of half tones above C: G stands at 7. Blanks fill the
  // places of the black keys, so a blank in the text has to be refused first.
  constexpr std::string_view Letters = "C D EF G A B";
  auto step = text.empty() || text[0] == ' ' ? std::string_view::npos : Letters.find(text[0]);
  if (step == std::string_view::npos) return None;
  text.remove_prefix(1);
  int sign = text.starts_with('#') ? 1 : text.starts_with('b') ? -1 : 0;
  if (sign) text.remove_prefix(1);
  return int(step) + sign;
}
int InOctave(int pitch) { return (pitch % 12 + 12) % 12; }

}

bool IsPitch(std::string_view text) {
  return TakeNote(text) != None && text.size() == 1 && text[0] >= '0' && text[0] <= '9';
}
int Pitch(std::string_view name) {
  if (!IsPitch(name)) throw std::invalid_argument(std::string(name) + " is no note");
  int step = TakeNote(name);
  // F#5 gives 12 * (5 + 1) + 6 = 78.
  return 12 * (name[0] - '0' + 1) + step;
}
double Hertz(double pitch) { return 440 * std::exp2((pitch - 69) / 12); }

Chord Chord::Read(std::string_view symbol) {
  auto slash = symbol.find('/');
  auto kind = symbol.substr(0, slash);
  int root = TakeNote(kind), bass = root;
  if (slash != std::string_view::npos) {
    auto rest = symbol.substr(slash + 1);
    bass = TakeNote(rest);
  }
  auto place = Kinds.find(kind);
  if (root == None || bass == None || place == Kinds.end())
    throw std::invalid_argument(std::string(symbol) + " is no chord");
  return {InOctave(bass), InOctave(root), place->second};
}

std::vector<int> Chord::Upper() const {
  // A9 has five steps, so it loses its root 9 and leaves 1, 4, 7 and 11, sorted by the set.
  bool isRootless = steps.size() > 4 || std::find(steps.begin(), steps.end(), 11) != steps.end();
  std::set<int> tones;
  for (int step : steps) {
    if (step || !isRootless) tones.insert(InOctave(root + step));
  }
  return {tones.begin(), tones.end()};
}

std::vector<int> Chord::Voicing(const std::vector<int>& before, double centre) const {
  auto tones = Upper();
  std::vector<int> best;
  double least = std::numeric_limits<double>::max();
  for (std::size_t turn = 0; turn < tones.size(); ++turn) {
    for (int octave = 3; octave < 8; ++octave) {
      std::vector<int> notes;
      // Tones are stacked upwards from the C of this octave, each above the last. C major turned
      // once, with octave 5, becomes 64, 67, 72.
      int low = 12 * octave;
      double sum = 0, moved = 0;
      for (int tone : tones) {
        while (low % 12 != tone) ++low;
        notes.push_back(low);
        sum += low++;
      }
      // Without former notes `nearest` would stay at its maximum; the empty list leaves the
      // decision to the centre alone.
      for (int note : before.empty() ? std::vector<int>() : notes) {
        int nearest = std::numeric_limits<int>::max();
        for (int old : before) nearest = std::min(nearest, std::abs(note - old));
        moved += nearest;
      }
      double cost = moved + 1.5 * std::abs(sum / double(notes.size()) - centre);
      if (cost < least) least = cost, best = notes;
    }
    std::rotate(tones.begin(), tones.begin() + 1, tones.end());
  }
  return best;
}

}
