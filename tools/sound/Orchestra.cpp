/*
 * Renders a score to one stereo wave. Each note is played by the recipe book and added to its
 * part, and the part goes through its effects into the mix and, by its share, into a common room.
 * The reverb of that room is added once at the end. Mastering, the softer entry and the cut to
 * length follow in that order.
 */
#include "tools/sound/Orchestra.h"

#include <algorithm>
#include <map>
#include <tuple>

#include "tools/sound/Filter.h"
#include "tools/sound/Level.h"
#include "tools/sound/Space.h"

namespace sound {

namespace {

void Add(Wave& to, const Wave& wave, std::size_t at, double level = 1) {
  for (std::size_t ear = 0; ear < 2; ++ear) {
    // What would reach past the end is dropped: of 30 samples at place 90 in a track of 100, ten
    // are added.
    auto count = at < to[ear].size() ? std::min(wave[ear].size(), to[ear].size() - at) : 0;
    for (std::size_t i = 0; i < count; ++i) to[ear][at + i] += wave[ear][i] * level;
  }
}

// An amplifier: tight below, dull above.
void Drive(Wave& wave, double drive) {
  Filter(wave, Pass::High, 90.0);
  for (auto& track : wave) {
    for (auto& sample : track) sample = std::tanh(sample * 8 * drive) * 0.25;
  }
  Filter(wave, Pass::Low, 3800.0);
  Filter(wave, Pass::Low, 5200.0);
}

// What a kick takes away from the parts that give way to it.
Track Ducking(const std::vector<std::size_t>& kicks, std::size_t length) {
  constexpr double Lasts = 0.22;
  Track duck(length);
  for (auto kick : kicks) {
    for (std::size_t i = 0; i < Samples(Lasts) && kick + i < length; ++i) {
      double t = double(i) / Rate;
      // Rises within 4 ms, then falls: halfway, at 0.11 s, it is 0.5 to the power of 1.5, or 0.35.
      // Overlapping kicks add up to 1 at most.
      duck[kick + i] =
          std::min(1.0, duck[kick + i] + std::min(t / 0.004, 1.0) * std::pow(1 - t / Lasts, 1.5));
    }
  }
  return duck;
}

// A piece follows another at once, and often somebody speaks as it begins: its first bar rises to full
// strength.
void Enter(Wave& wave, std::size_t bar) {
  constexpr double Softer = -8;
  for (auto& track : wave) {
    for (std::size_t i = 0; i < std::min(bar, track.size()); ++i)
      track[i] *= FromDecibel(Softer * (1 - double(i) / double(bar)));
  }
}

}

Piece Orchestra::Play(const Score& score) const {
  auto first = std::size_t(std::lround(score.LoopStart() * Rate)),
       end = std::size_t(std::lround(score.Length() * Rate));
  auto turn = end - first;
  // The seam lies just before a bar's attack, which a compressed file would smear.
  auto again = Samples(score.HasLoop() ? score.Bar() * 2 - 0.06 : 3);
  auto length = end + again + Rate;
  // Where a note sounds: in a loop those of the first bars once more.
  auto places = [&](const Note& note) {
    std::vector<std::size_t> all{Samples(note.played)};
    // The tolerance keeps a note whose time was rounded to just before the loop start.
    if (score.HasLoop() && note.when >= score.LoopStart() - 1e-9) all.push_back(all[0] + turn);
    return all;
  };

  // Kicks are gathered before the first part is mixed, since a part may stand ahead of the kit.
  std::vector<std::size_t> kicks;
  for (auto& part : score.Parts()) {
    if (part.sound != "kit") continue;
    for (auto& note : score.Notes(part)) {
      if (note.drum == "kick") std::ranges::copy(places(note), std::back_inserter(kicks));
    }
  }
  auto duck = Ducking(kicks, length);

  auto mix = Silence(2, length), room = Silence(2, length);
  for (auto& part : score.Parts()) {
    auto& settings = part.settings;
    auto own = Silence(2, length);
    // Many notes are played more than once.
    std::map<std::tuple<std::string, Touch>, Wave> played;
    for (auto& note : score.Notes(part)) {
      double up = 12 * settings.Number("oct", 0);
      for (std::size_t i = 0; i < note.pitches.size(); ++i) {
        // For drums the number just detunes: 50 steps make one half tone, starting from 440 Hz.
        double pitch = note.drum.empty() ? note.pitches[i] + up : 69 + note.pitches[i] / 50.0;
        // Lengths are rounded to 20 ms so that more notes share one wave: 0.513 s becomes 0.52 s.
        Touch touch{Hertz(pitch), std::round(note.seconds * 50) / 50, note.strength,
                    note.slide ? Hertz(note.slide + up) : 0};
        auto& sound = note.drum.empty() ? part.sound : note.drum;
        auto& wave = played[{sound, touch}];
        if (wave.empty()) wave = instruments_.Play(sound, touch);
        // Four notes get 0.57 each, so a chord is louder than one note, but not four times.
        double level = std::pow(double(note.pitches.size()), -0.4);
        auto strum = Samples(double(i) * settings.Number("strum", 0.004));
        for (auto place : places(note)) Add(own, wave, place + strum, level);
      }
    }
    if (double drive = settings.Number("drive", 0)) Drive(own, drive);
    if (double amount = settings.Number("chorus", 0)) own = Chorus(own, amount, double(turn));
    double pan = settings.Number("pan", 0), level = FromDecibel(settings.Number("vol", 0));
    double gives = settings.Number("duck", 0);
    for (std::size_t ear = 0; ear < 2; ++ear) {
      // The squares of both sides have the same sum for any pan from -1 to 1.
      double side = level * std::sqrt(ear ? 1 + pan : 1 - pan);
      for (std::size_t i = 0; i < length; ++i) own[ear][i] *= side * (1 - gives * duck[i]);
    }
    // Three quarters of a beat: 0.375 s at tempo 120.
    if (double echo = settings.Number("echo", 0)) Add(own, Echo(own, 60 / score.Tempo * 0.75), 0, echo);
    Add(room, own, 0, settings.Number("verb", 0.1));
    Add(mix, own, 0);
  }
  Add(mix, Reverb(room, score.Room), 0);
  // Comes before Enter, so the softened bar doesn't count in the loudness.
  Master(mix, score.Lufs);
  // A loop comes back behind it.
  Enter(mix, Samples(score.Bar()));
  for (auto& track : mix) track.resize(end + again);
  // A loop from 4 s to 20 s with bars of 2 s plays 3.94 s again and ends at 23.94 s. It goes on at
  // 7.94 s, 16 s earlier, where the same music sounds.
  return {std::move(mix), score.HasLoop() ? std::optional(first + again) : std::nullopt};
}

}
