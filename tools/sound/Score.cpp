/*
 * Turns a piece written as text into timed notes, one part at a time. The constructor reads lines
 * into parts, beats, sections and the form, then adds up the sections for the length and the
 * loop's start. Notes walks the form and hands a section's line to AddDrums or AddLine, which
 * place notes in sixteenths from the section's start. Only then does Notes turn places into
 * seconds, so swing and tempo live in At alone. A Hand lasts for the whole part, so the voices of
 * a chord lead on across sections.
 */
#include "tools/sound/Score.h"

#include <algorithm>
#include <cmath>
#include <sstream>
#include <stdexcept>

#include "base/ParseNumber.h"
#include "base/TextLines.h"

namespace sound {

namespace {

// `word` is the length of the line's first word; a line with nothing behind it gives an empty
// text.
std::string Rest(std::string_view line, std::size_t word) {
  auto from = line.find_first_not_of(' ');
  from = line.find_first_not_of(' ', from + word);
  if (from == std::string_view::npos) return "";
  return std::string(line.substr(from, line.find_last_not_of(' ') - from + 1));
}

// A word of a line: what is played, and the signs behind it.
struct Word {
  std::string core;
  bool isLoud, isShort, slides, isEarly;

  explicit Word(const std::string& word) {
    // Signs may stand in any order: "A5'!" gives the core A5, short and loud.
    auto end = word.find_last_not_of("!'~>");
    core = word.substr(0, end + 1);
    auto has = [signs = word.substr(end + 1)](char sign) { return signs.find(sign) != std::string::npos; };
    isLoud = has('!'), isShort = has('\''), slides = has('~'), isEarly = has('>');
  }
  bool IsChord() const { return core == "x" || core == "X" || core == "o"; }
};

}

struct Score::Passage {
  const Part& part;
  int bars;
  double length;
  std::vector<Cell> chords;

  Chord ChordAt(double place) const {
    // A chord taken ahead of time can lie behind the section's end and wraps to its start: place
    // 66 of 64 asks for the chord at 2.
    place = std::fmod(place, length);
    auto* now = &chords.front();
    for (auto& chord : chords) {
      if (chord.at <= place) now = &chord;
    }
    return Chord::Read(now->word);
  }
  // The first change behind that place; null without one.
  const Cell* After(double place) const {
    for (auto& chord : chords) {
      if (chord.at > place) return &chord;
    }
    return nullptr;
  }

  // The chord's degrees counted up from its bass note.
  std::vector<int> Bass(const std::string& degrees, double place) const {
    auto now = ChordAt(place);
    auto* next = After(place);
    // The one pitch with this tone among the twelve from at - 6 to at + 5. For 38 that is 32 to
    // 43, so tone 7 gives 43. The tone has to be within 0 to 11, or the search doesn't end.
    auto lowest = [&](int tone) {
      int pitch = int(part.settings.Number("at", 38)) - 6;
      while (pitch % 12 != tone) ++pitch;
      return pitch;
    };
    // Behind the last change the section's own first chord is the goal, whichever section follows.
    int low = lowest(now.bass), goal = lowest(Chord::Read(next ? next->word : chords.front().word).bass);
    bool isMinor = std::find(now.steps.begin(), now.steps.end(), 3) != now.steps.end();
    auto seventh =
        std::find_if(now.steps.begin(), now.steps.end(), [](int step) { return step >= 9 && step <= 11; });
    // Counts from the bass, which need not be the root, and stays less than an octave above it.
    // With low 43, root 7 and step 7 the remainder is -5; adding 12 makes it 7, so the pitch is
    // 50.
    auto above = [&](int step) { return low + ((now.root + step - low) % 12 + 12) % 12; };
    std::vector<int> pitches;
    for (char degree : degrees) {
      switch (degree) {
      case '<': pitches.push_back(goal - 1); break;
      case '1': pitches.push_back(low); break;
      case '3': pitches.push_back(above(now.steps[1])); break;
      case '5': pitches.push_back(above(now.steps.size() > 2 ? now.steps[2] : 7)); break;
      // A chord without a seventh gets 10 if it is minor, else the sixth.
      case '7': pitches.push_back(above(seventh != now.steps.end() ? *seventh : isMinor ? 10 : 9)); break;
      case '8': pitches.push_back(low + 12); break;
      default: throw std::invalid_argument(degrees + " is no degree");
      }
    }
    return pitches;
  }
};

Score::Score(std::string_view text, std::string_view file) {
  Block block;
  // The block outlives the single line, so indented lines go to the beat or section opened last.
  base::ForEachLine(text, file, [&](const base::TextLine& line) {
    ReadLine(std::string(WithoutComment(line.text)), line.indent > 0, block);
  });
  if (form_.empty()) throw std::invalid_argument(std::string(file) + ": the piece has no form");
  if (loop_.empty()) loop_ = form_.front();
  hasLoop_ = loop_ != "none";
  bool isFound = false;
  for (auto& name : form_) {
    // Taken before the section's own length is added, and only where the name first comes up. With
    // sections of 64 sixteenths, looping to the second one starts at 64.
    if (name == loop_ && !isFound) loopStart_ = length_, isFound = true;
    length_ += Bars(FindSection(name)) * meter_;
  }
}

void Score::ReadLine(const std::string& line, bool isPart, Block& block) {
  auto words = Words(line);
  auto number = [&](std::size_t i) { return base::RequireNumber<double>(words.at(i)); };
  auto& key = words[0];
  if (isPart) {
    // Drums are appended and keep their order, while a section's line replaces one of the same
    // name, which is how a copied section changes single parts.
    if (block.beat) block.beat->emplace_back(key, Rest(line, key.size()));
    if (block.section) (*block.section)[key] = Rest(line, key.size());
  } else if (key == "part") {
    parts_.push_back({words.at(1), words.at(2), Settings::Read({words.begin() + 3, words.end()})});
  } else if (key == "beat") {
    // The pointer stays good while more beats are read, since a map doesn't move its elements. The
    // other pointer becomes null.
    block = {.beat = &beats_[words.at(1)]};
  } else if (key == "section") {
    ReadSection(words);
    block = {.section = &sections_.at(words[1]).lines};
  } else if (key == "form") {
    form_.assign(words.begin() + 1, words.end());
  } else if (key == "loop") {
    loop_ = words.at(1);
  } else if (key == "tempo") {
    Tempo = number(1);
  } else if (key == "swing") {
    // Kept in sixteenths: 4 gives 1, 8 gives 2.
    swingUnit_ = number(1) / 4, swing_ = number(2);
  } else if (key == "meter") {
    meter_ = number(1);
  } else if (key == "room") {
    Room = number(1);
  } else if (key == "lufs") {
    Lufs = number(1);
  } else if (key != "title") {
    throw std::invalid_argument("nothing is called " + key);
  }
}

void Score::ReadSection(const std::vector<std::string>& words) {
  Section section;
  auto sign = std::find(words.begin(), words.end(), "=");
  // Copies lines, strength and rise, so the model has to stand earlier in the text; dyn and rise
  // then override the copy.
  if (sign != words.end()) section = FindSection(*(sign + 1));
  for (auto& word : words) {
    if (word.starts_with("dyn=")) section.strength = base::RequireNumber<double>(word.substr(4));
    if (word.starts_with("rise=")) section.rise = base::RequireNumber<double>(word.substr(5));
  }
  sections_.insert_or_assign(words.at(1), std::move(section));
}
const Score::Section& Score::FindSection(const std::string& name) const {
  auto place = sections_.find(name);
  if (place == sections_.end()) throw std::invalid_argument("no section " + name);
  return place->second;
}
int Score::Bars(const Section& section) const {
  auto chords = section.lines.find("chords");
  if (chords == section.lines.end()) throw std::invalid_argument("a section has no chords");
  // The chords alone set how long a section is: "GM7 | A9 F#m7" has one bar line and so two bars.
  return 1 + int(std::count(chords->second.begin(), chords->second.end(), '|'));
}

double Score::At(double place) const {
  double pairs = std::floor(place / swingUnit_ / 2), x = place / swingUnit_ - pairs * 2;
  double within = x < 1 ? x * swing_ : swing_ + (x - 1) * (1 - swing_);
  return 15 / Tempo * swingUnit_ * 2 * (pairs + within);
}

std::vector<Score::Cell> Score::Cells(std::string_view text, int bars) const {
  std::vector<std::vector<std::string>> rows;
  // Runs at least once even for an empty text, so there is a row to take the remainder by below.
  for (std::size_t from = 0; from <= text.size();) {
    auto end = std::min(text.find('|', from), text.size());
    auto row = Words(text.substr(from, end - from));
    rows.push_back(row.size() == 1 && row[0] == "%" && !rows.empty() ? rows.back() : row);
    from = end + 1;
  }
  std::vector<Cell> cells;
  for (int bar = 0; bar < bars; ++bar) {
    auto& row = rows[std::size_t(bar) % rows.size()];
    double length = meter_ / double(std::max<std::size_t>(row.size(), 1));
    for (std::size_t i = 0; i < row.size(); ++i) {
      // A hold lengthens whatever came before, across bar lines too. Rests must therefore stay in
      // the list until the end, or a hold behind a rest would stretch the note before it.
      if (row[i] == "-" && !cells.empty()) {
        cells.back().length += length;
      } else {
        cells.push_back({bar * meter_ + double(i) * length, length, row[i]});
      }
    }
  }
  std::erase_if(cells, [](const Cell& cell) { return cell.word == "." || cell.word == "-"; });
  return cells;
}

void Score::AddDrums(const std::string& text, int bars, std::vector<Note>& notes) const {
  auto names = Words(text);
  for (int bar = 0; bar < bars; ++bar) {
    auto beat = beats_.find(names.at(std::size_t(bar) % names.size()));
    if (beat == beats_.end())
      throw std::invalid_argument("no beat " + names[std::size_t(bar) % names.size()]);
    for (auto& [drum, row] : beat->second) {
      // The row's characters share the bar evenly, whatever their number. Those that aren't in
      // Hits are silent but take up their step.
      for (std::size_t i = 0; i < row.size(); ++i) {
        constexpr std::string_view Hits = "Xxog";
        constexpr double Strengths[] = {1, 0.78, 0.55, 0.32};
        auto hit = Hits.find(row[i]);
        if (hit == std::string_view::npos) continue;
        // Three takes in turn, a little apart, or rolls sound like a machine.
        int take = int(i * 5 % 3);
        // Still in sixteenths. The take, 0 to 2, travels in the place of a pitch.
        notes.push_back(
            {(bar + double(i) / double(row.size())) * meter_, 0, 1, {take}, Strengths[hit], 0, drum});
      }
    }
  }
}

void Score::AddLine(const Passage& passage, const std::string& text, Hand& hand,
                    std::vector<Note>& notes) const {
  auto& settings = passage.part.settings;
  auto line = Cells(text, passage.bars);
  int last = 0;
  for (std::size_t i = 0; i < line.size(); ++i) {
    // A copy, because the insertion below may move the whole line in memory.
    auto cell = line[i];
    Word word(cell.word);
    auto* change = passage.After(cell.at);
    // Cuts the chord at the next change and puts the rest behind it, where the loop meets it next
    // and may cut it again. With a change at 8, a chord from 0 to 16 becomes two of 8. An early
    // chord isn't cut, since it already takes its harmony from ahead.
    if (word.IsChord() && change && change->at < cell.at + cell.length && !word.isEarly) {
      // A chord that is held follows the harmony.
      line.insert(line.begin() + std::ptrdiff_t(i) + 1,
                  {change->at, cell.at + cell.length - change->at, cell.word});
      cell.length = change->at - cell.at;
    }
    // Only the harmony is looked up a quarter of a bar ahead; the note itself stays at cell.at.
    auto place = cell.at + (word.isEarly ? meter_ / 4 : 0);
    std::vector<int> pitches;
    if (IsPitch(word.core.substr(0, word.core.find('+')))) {
      std::istringstream names(word.core);
      for (std::string name; std::getline(names, name, '+');) {
        int pitch = Pitch(name);
        if (settings.Has("harm")) {
          // The next tone of the chord that is at least a third below.
          auto upper = passage.ChordAt(place).Upper();
          pitch -= 3;
          while (std::find(upper.begin(), upper.end(), pitch % 12) == upper.end()) --pitch;
        }
        pitches.push_back(pitch);
      }
    } else if (settings.Has("bass")) {
      pitches = passage.Bass(word.core, place);
    } else {
      auto chord = passage.ChordAt(place);
      auto& tones = hand.tones;
      // The new voices start from the old ones, so this runs only when the chord changes; a
      // repeated chord keeps its voices.
      if (hand.chord != chord) tones = chord.Voicing(tones, settings.Number("at", 60));
      hand.chord = chord;
      if (word.IsChord()) pitches = tones;
      for (char voice : word.IsChord() ? "" : word.core) {
        // Characters below '1' wrap to huge numbers, so one test leaves only 1 to 9. Digits beyond
        // the voices go up an octave: of three tones, 5 is the second plus 12.
        auto number = std::size_t(voice - '1');
        if (number > 8) throw std::invalid_argument(cell.word + " is no note");
        pitches.push_back(tones[number % tones.size()] + 12 * int(number / tones.size()));
      }
    }
    double strength = (word.core == "X" ? 0.98 : word.core == "o" ? 0.6 : 0.8) * (word.isLoud ? 1.2 : 1);
    double held = cell.length * (word.isShort ? 0.45 : settings.Number("gate", 0.93));
    // `last` begins at 0 with each call, so a slide doesn't reach back into the section before.
    notes.push_back({cell.at, 0, held, pitches, strength, word.slides ? last : 0});
    last = pitches.back();
  }
}

std::vector<Note> Score::Notes(const Part& part) const {
  std::vector<Note> all;
  Hand hand;
  double here = 0;
  for (auto& name : form_) {
    auto& section = FindSection(name);
    int bars = Bars(section);
    double length = bars * meter_;
    auto line = section.lines.find(part.name);
    if (line != section.lines.end()) {
      std::vector<Note> notes;
      if (part.sound == "kit") {
        AddDrums(line->second, bars, notes);
      } else {
        // A line that is just another line's name plays that one's text. This goes one step only
        // and isn't done for the kit.
        auto same = section.lines.find(line->second);
        AddLine({part, bars, length, Cells(section.lines.at("chords"), bars)},
                same == section.lines.end() ? line->second : same->second, hand, notes);
      }
      // Nobody plays two notes alike.
      Chance chance(part.name + name + std::to_string(here));
      for (auto& note : notes) {
        // Both are read before note.when changes from sixteenths to seconds.
        double place = note.when, end = place + note.seconds;
        note.when = At(here + place);
        // Start and end go through At separately, so lengths swing too.
        note.seconds = std::max(0.04, At(here + end) - note.when);
        // 0.8 is neutral: with dyn=.8 and rise=.1 a note halfway through gets 0.85 / 0.8.
        note.strength *= (section.strength + section.rise * place / length) / 0.8;
        note.strength *= (std::fmod(place, 4) == 0 ? 1.04 : 0.97) * (1 + chance.Normal() * 0.04);
        // Steps of 0.05: 0.83 becomes 0.85.
        note.strength = std::round(std::clamp(note.strength, 0.1, 1.1) * 20) / 20;
        note.played = note.when + chance.Normal() * part.settings.Number("human", 0.004) +
                      part.settings.Number("late", 0);
        note.played = std::max(note.played, 0.0);
        all.push_back(std::move(note));
      }
    }
    here += length;
  }
  // Not sorted by time: drums come bar by bar, one drum after the other.
  return all;
}

}
