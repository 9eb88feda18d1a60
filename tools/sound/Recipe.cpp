/*
 * Reads sounds from text and plays them. A line gives settings as key=value and becomes one layer
 * of a named sound. Play makes a Layer for each such line and note: its constructor fixes the
 * length, Make runs pitches, source, filters and envelope in turn, and Play adds up the results.
 * Effect goes further and finishes a sound by itself, with room, level, limiter and trimming.
 */
#include "tools/sound/Recipe.h"

#include <algorithm>
#include <sstream>
#include <stdexcept>

#include "base/ParseNumber.h"
#include "base/TextLines.h"
#include "tools/sound/Filter.h"
#include "tools/sound/Harmony.h"
#include "tools/sound/Level.h"
#include "tools/sound/Oscillator.h"
#include "tools/sound/Space.h"

namespace sound {

// Two blanks have to stand before the sign, so F#5 stays whole.
std::string_view WithoutComment(std::string_view line) { return line.substr(0, line.find("  #")); }
std::vector<std::string> Words(std::string_view line) {
  std::istringstream stream{std::string(line)};
  std::vector<std::string> words;
  for (std::string word; stream >> word;) words.push_back(word);
  return words;
}

Value Value::Read(std::string_view text) {
  Value value;
  // "400>100" gives two numbers and "C4,E4" two frequencies, 261.6 and 329.6. A single part that
  // is neither turns the whole text into a word, and the numbers read before it are dropped.
  for (auto rest = text; !rest.empty();) {
    auto part = rest.substr(0, rest.find_first_of(">,"));
    rest.remove_prefix(std::min(rest.size(), part.size() + 1));
    if (IsPitch(part)) {
      value.numbers.push_back(Hertz(Pitch(part)));
    } else if (auto number = base::ParseNumber<double>(part)) {
      value.numbers.push_back(*number);
    } else {
      return {{}, std::string(text)};
    }
  }
  return value;
}

Settings Settings::Read(const std::vector<std::string>& words) {
  Settings settings;
  for (auto& word : words) {
    auto sign = word.find('=');
    if (sign == std::string::npos) throw std::invalid_argument(word + " has no value");
    // A key given twice keeps its last value.
    settings.all_.insert_or_assign(word.substr(0, sign), Value::Read(word.substr(sign + 1)));
  }
  return settings;
}
const Value* Settings::Find(std::string_view key) const {
  auto place = all_.find(key);
  return place == all_.end() ? nullptr : &place->second;
}
double Settings::Number(std::string_view key, double fallback) const { return Numbers(key, {fallback})[0]; }
std::vector<double> Settings::Numbers(std::string_view key, std::vector<double> fallback) const {
  auto* value = Find(key);
  if (!value) return fallback;
  // The size of the fallback is also the least count of numbers wanted, which is why Number can
  // take [0]. A word holds none and throws here too.
  if (value->numbers.size() < fallback.size())
    throw std::invalid_argument(std::string(key) + " needs more numbers");
  return value->numbers;
}
std::string Settings::Word(std::string_view key, std::string_view fallback) const {
  auto* value = Find(key);
  return value && !value->word.empty() ? value->word : std::string(fallback);
}

namespace {

// The number, or its way from the first to the second: fast at first, and even to the ear.
Track Sweep(const Value& value, std::size_t length, double seconds) {
  if (value.numbers.empty()) throw std::invalid_argument(value.word + " is no number");
  Track track(length, value.numbers[0]);
  if (value.numbers.size() < 2) return track;
  double to = value.numbers[1], ratio = value.numbers[0] / to;
  for (std::size_t i = 0; i < length; ++i) {
    // For 400>100 the ratio is 4 and its exponent falls from 1 to 0.018, so the way starts at 400
    // and has come to 102.6 after `seconds`. Both numbers need the same sign, and neither may be
    // 0.
    track[i] = to * std::pow(ratio, std::exp(-4 * double(i) / Rate / seconds));
  }
  return track;
}

// One recipe line played for one touch. It holds references to both, so it must not outlive them.
// The tracks its methods make have `length` samples, which is settled in the constructor.
struct Layer {
  const Settings& settings;
  const Touch& touch;
  double attack, decay, sustain, release, gate;
  std::size_t length;

  Layer(const Settings& p, const Touch& played)
      : settings(p), touch(played), attack(p.Number("a", 0.003)), decay(p.Number("d", 0.3)),
        sustain(p.Number("s", 0)), release(p.Number("r", 0.08)), gate(p.Number("len", played.seconds)) {
    // What fades by itself needn't be held.
    if (!sustain) gate = std::min(gate, attack + 1.6 * decay);
    // With the defaults and no sustain, a long note is held for 0.483 s and ends after 0.563 s.
    length = Samples(gate + release);
  }

  static double Time(std::size_t i) { return double(i) / Rate; }

  Track Pitches() const {
    // Without `f` the touch gives the pitch. A number sets it whatever the touch, and a word such
    // as x2 multiplies it: the first character is skipped.
    auto* pitch = settings.Find("f");
    Track hertz = !pitch ? Track(length, touch.hertz)
                  : pitch->word.empty()
                      ? Sweep(*pitch, length, settings.Number("ft", gate))
                      : Track(length, touch.hertz * base::RequireNumber<double>(pitch->word.substr(1)));
    double glide = settings.Number("glide", 0.05), scoop = settings.Number("scoop", 0);
    auto vibrato = settings.Numbers("vib", {0, 0, 0});
    for (std::size_t i = 0; i < length; ++i) {
      double t = Time(i), octaves = 0;
      // Begins at the pitch of the slide; 5 percent of the way is left after `glide` seconds.
      if (touch.slide) octaves += std::log2(touch.slide / touch.hertz) * std::exp(-3 * t / glide);
      // Brass and voices reach a note from below.
      if (scoop) octaves -= scoop / 1200 * std::exp(-t * 45);
      if (vibrato[0]) {
        // The three numbers are the rate in Hz, the depth in cents, and a delay in seconds, after
        // which the swing grows for a quarter of a second.
        octaves += vibrato[1] / 1200 * std::sin(Turn * vibrato[0] * t) *
                   std::clamp((t - vibrato[2]) / 0.25, 0.0, 1.0);
      }
      if (octaves != 0) hertz[i] *= std::exp2(octaves);
    }
    return hertz;
  }

  // Gives one track, or two where the sound is wide. It reads hertz[0], so `length` must not be 0,
  // which Make sees to.
  Wave Source(const Track& hertz) const {
    auto kind = settings.Word("osc", "sine");
    auto seed = std::to_string(int(hertz[0] + touch.hertz * 9));
    if (kind == "noise") {
      auto wave = Noise("noise" + seed, settings.Has("wide") ? 2 : 1, length);
      Scale(wave, 0.3);
      return wave;
    }
    if (kind == "pluck") {
      double bright = settings.Number("bright", 0.5) * (0.6 + 0.5 * touch.strength);
      return {Pluck(hertz[0], length, settings.Number("ring", 1.5), bright)};
    }
    if (kind == "metal") return {Metal(hertz)};

    auto bend = Bend(hertz);
    auto unison = settings.Numbers("uni", {1, 0, 0});
    int count = int(unison[0]);
    // Voices of an odd number take turns on both sides; of an even number, one half lies on each.
    auto wave = Silence(unison[2] ? 2 : 1, length);
    for (int i = 0; i < count; ++i) {
      // Spreads the voices evenly from -1 to 1. A single voice stays in the middle; the formula
      // would divide by 0 for it.
      double off = count > 1 ? 2.0 * i / (count - 1) - 1 : 0;
      // Five voices of full width lie at -1, 0.5, 0, -0.5 and 1, so the higher ones aren't all on
      // one side.
      double side = off * unison[2] * (count % 2 && i % 2 ? -1 : 1);
      auto own = hertz;
      for (auto& pitch : own) pitch *= std::exp2(off * unison[1] / 1200);
      auto voice = Oscillate(kind, own, 0.37 * i * i, bend.empty() ? nullptr : &bend);
      for (std::size_t ear = 0; ear < wave.size(); ++ear) {
        // Dividing by the root of the count keeps the power about equal for any number of voices.
        double level = (wave.size() == 1 ? 1 : std::sqrt(ear ? 1 + side : 1 - side)) / std::sqrt(count);
        for (std::size_t j = 0; j < length; ++j) wave[ear][j] += voice[j] * level;
      }
    }
    return wave;
  }

  // Six clashing squares: cymbals, bells of tin.
  Track Metal(const Track& hertz) const {
    Track all(length);
    for (double ratio : {1.0, 1.342, 1.231, 1.653, 1.952, 2.152}) {
      auto own = hertz;
      for (auto& pitch : own) pitch *= ratio;
      auto square = Oscillate("square", own, ratio);
      // 2.4 is about the root of six, so the sum is about as strong as one square.
      for (std::size_t i = 0; i < length; ++i) all[i] += square[i] / 2.4;
    }
    return all;
  }

  // Phase movement for Oscillate, from up to two modulators that add up. It stays empty without
  // them, and Source then passes null.
  Track Bend(const Track& hertz) const {
    Track bend;
    for (auto* key : {"fm", "fm2"}) {
      if (!settings.Has(key)) continue;
      bend.resize(length);
      auto fm = settings.Numbers(key, {0, 0, 1});
      // The settings hold the modulator's pitch as a ratio, its depth in radians and its fading
      // time. Dividing by Turn gives the depth in turns, as Oscillate wants it.
      double index = fm[1] * (0.5 + 0.6 * touch.strength) / Turn, turns = 0;
      for (std::size_t i = 0; i < length; ++i) {
        turns += hertz[i] * fm[0] / Rate;
        bend[i] += index * std::exp(-4 * Time(i) / fm[2]) * std::sin(Turn * turns);
      }
    }
    return bend;
  }

  void Colour(Wave& wave) const {
    // Softer notes are darker.
    double follows = settings.Number("key", settings.Has("f") ? 0 : 0.35);
    // Neutral at strength 0.8 and 440 Hz. Full strength raises the low-pass cutoff by a factor of
    // 1.25, and an octave more, with the default 0.35, by 1.27.
    double colour = std::exp2(1.6 * (touch.strength - 0.8)) * std::pow(touch.hertz / 440, follows);
    constexpr std::pair<const char*, Pass> Passes[] = {
        {"lp", Pass::Low}, {"hp", Pass::High}, {"bp", Pass::Band}};
    for (auto& [key, pass] : Passes) {
      auto* cut = settings.Find(key);
      if (!cut) continue;
      auto way = Sweep(*cut, length, settings.Number("ct", gate));
      if (pass == Pass::Low) {
        for (auto& now : way) now *= colour;
      }
      double q = settings.Number("q", 0.7);
      for (int i = 0; i < int(settings.Number("steep", 1)); ++i) {
        cut->numbers.size() > 1 ? Filter(wave, pass, way, q) : Filter(wave, pass, way[0], q);
      }
    }
  }

  Track Envelope() const {
    Track level(length);
    auto tremolo = settings.Numbers("trem", {0, 0});
    for (std::size_t i = 0; i < length; ++i) {
      double t = Time(i), rise = std::sin(std::min(t / attack, 1.0) * Turn / 4);
      // A squared quarter sine for the attack, then a fall towards the sustain level, times a
      // release that starts at `gate` and has 0.7 percent left after `release` seconds.
      level[i] = rise * rise * (sustain + (1 - sustain) * std::exp(-4 * std::max(t - attack, 0.0) / decay)) *
                 std::exp(-5 * std::max(t - gate, 0.0) / release);
      if (tremolo[0]) level[i] *= 1 - tremolo[1] * (0.5 + 0.5 * std::sin(Turn * tremolo[0] * t));
    }
    // The exponential doesn't reach zero, so the last samples, 12 ms at most, are led down to
    // exactly 0 to avoid a click.
    auto tail = std::min(length, Samples(std::min(0.012, 0.4 * release + 0.002)));
    for (std::size_t i = 0; i < tail; ++i)
      level[length - 1 - i] *= double(i) / double(std::max<std::size_t>(tail - 1, 1));
    return level;
  }

  Wave Make() const {
    if (!length) return Silence(2, 0);
    auto hertz = Pitches();
    auto wave = Source(hertz);
    if (double breath = settings.Number("breath", 0)) {
      auto air = Noise("breath" + std::to_string(int(hertz[0] + touch.hertz * 9)), length);
      // The air joins before the filters and the envelope, so both shape it together with the
      // tone.
      Filter(air, Pass::Band, std::min<double>(hertz[0] * 2, 9000), 1.5);
      for (auto& track : wave) {
        for (std::size_t i = 0; i < length; ++i) track[i] += air[i] * breath;
      }
    }
    Colour(wave);
    auto envelope = Envelope();
    double drive = settings.Number("drive", 0) * 3, pan = settings.Number("pan", 0);
    double level = FromDecibel(settings.Number("vol", 0)) * std::pow(touch.strength, 1.3);
    if (wave.size() == 1) wave.push_back(wave[0]);
    for (std::size_t ear = 0; ear < 2; ++ear) {
      double side = std::sqrt(ear ? 1 + pan : 1 - pan) * level;
      for (std::size_t i = 0; i < length; ++i) {
        double sample = wave[ear][i] * envelope[i];
        // Comes after the envelope, so a loud start is bent more than the quiet tail. The division
        // brings a sample of 1 to 0.6 for any drive.
        if (drive) sample = std::tanh(sample * drive) / std::tanh(drive) * 0.6;
        wave[ear][i] = sample * side;
      }
    }
    return wave;
  }
};

}

RecipeBook::RecipeBook(std::string_view text, std::string_view file) {
  std::string name;
  base::ForEachLine(text, file, [&](const base::TextLine& line) {
    auto words = Words(WithoutComment(line.text));
    // A line that starts with + adds a layer to the sound named before it; a line that repeats a
    // name adds one too and replaces nothing.
    if (words[0] != "+") name = words[0];
    words.erase(words.begin());
    recipes_[name].push_back(Settings::Read(words));
  });
}
// The list has at least one layer, because a name is entered together with its first; Effect
// relies on that for front().
const std::vector<Settings>& RecipeBook::Find(std::string_view name) const {
  auto place = recipes_.find(name);
  if (place == recipes_.end()) throw std::invalid_argument("no sound " + std::string(name));
  return place->second;
}

Wave RecipeBook::Play(std::string_view name, const Touch& touch) const {
  auto all = Silence(2, 0);
  for (auto& layer : Find(name)) {
    // One layer can play several pitches, each `gap` seconds after the last: with at=0.1 and the
    // default gap the third begins at 0.26 s.
    auto notes = layer.Numbers("notes", {touch.hertz});
    for (std::size_t i = 0; i < notes.size(); ++i) {
      auto played = touch;
      played.hertz = notes[i];
      auto wave = Layer(layer, played).Make();
      auto at = Samples(layer.Number("at", 0) + double(i) * layer.Number("gap", 0.08));
      for (std::size_t ear = 0; ear < 2; ++ear) {
        all[ear].resize(std::max(all[ear].size(), at + wave[ear].size()));
        for (std::size_t j = 0; j < wave[ear].size(); ++j) all[ear][at + j] += wave[ear][j];
      }
    }
  }
  return all;
}

Wave RecipeBook::Effect(std::string_view name) const {
  auto& head = Find(name).front();
  constexpr double AsLongAsItWants = 9;
  // Layers without sustain, or with a `len` of their own, don't depend on this length.
  auto wave = Play(name, {.seconds = AsLongAsItWants});
  if (double room = head.Number("verb", 0)) {
    for (auto& track : wave) track.resize(track.size() + Samples(0.9));
    auto answer = Reverb(wave, 0.8);
    for (std::size_t ear = 0; ear < 2; ++ear) {
      for (std::size_t i = 0; i < wave[ear].size(); ++i) wave[ear][i] += answer[ear][i] * room;
    }
  }
  Filter(wave, Pass::High, 60.0);
  // A loudest moment of -32 and the default level of -20 make a gain of 12 dB. The limiter
  // follows, since this can lift peaks over its ceiling.
  Scale(wave, FromDecibel(head.Number("level", -20) - LoudestMoment(wave)));
  Limit(wave, -3);
  // Comes last, because it measures the tail against the final peak.
  Trim(wave);
  return wave;
}

}
