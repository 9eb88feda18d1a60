/*
 * Reads speakers and their lines from text, then speaks a line as a stereo wave. Speak looks up
 * both, and Say turns each syllable into marks on the curves of one Speech, whose clock `now`
 * moves on so that syllables join end to end. Only when the last is said are the curves drawn, one
 * value per sample, to steer a saw wave and noise through five resonances. Syllables are checked
 * when they are spoken, not when the text is read.
 */
#include "tools/sound/VoiceBook.h"

#include <algorithm>
#include <array>
#include <sstream>
#include <stdexcept>

#include "base/ParseNumber.h"
#include "base/TextLines.h"
#include "tools/sound/Filter.h"
#include "tools/sound/Level.h"
#include "tools/sound/Oscillator.h"

namespace sound {

namespace {

using Mouth = std::array<double, 3>;

// The three resonances that tell sounds apart, in Hz.
const std::map<char, Mouth> Mouths = {
    {'a', {760, 1250, 2600}}, {'i', {300, 2250, 3050}}, {'u', {350, 1250, 2350}}, {'e', {490, 1900, 2600}},
    {'o', {470, 830, 2550}},  {'m', {260, 1000, 2200}}, {'n', {260, 1500, 2500}}};

// voice and hiss are loudness, place is where the hiss sits in Hz. Below 1600 it goes through the
// mouth, as for p at 900; from there on it bypasses the mouth, as for s at 6200.
struct Consonant {
  double seconds, voice, hiss, place;
  // The mouth that it begins with; 0 for that of the vowel.
  char mouth;
  // Closed, then a burst.
  bool isStop;
};
const std::map<char, Consonant> Consonants = {
    {'h', {0.06, 0, 0.5, 1500, 0, false}},    {'s', {0.09, 0, 0.55, 6200, 0, false}},
    {'y', {0.07, 0.7, 0, 1500, 'i', false}},  {'w', {0.07, 0.6, 0, 1500, 'u', false}},
    {'m', {0.07, 0.35, 0, 1500, 'm', false}}, {'n', {0.06, 0.35, 0, 1500, 'n', false}},
    {'r', {0.03, 0.25, 0, 1500, 'e', false}}, {'p', {0.05, 0, 1, 900, 0, true}},
    {'t', {0.045, 0, 1, 4200, 0, true}},      {'k', {0.055, 0, 1, 2000, 0, true}},
    {'b', {0.05, 0.2, 0.5, 800, 'u', true}},  {'d', {0.045, 0.2, 0.5, 3600, 'n', true}},
    {'g', {0.055, 0.2, 0.6, 1700, 'i', true}}};

// A number that moves from mark to mark.
class Curve {
public:
  void Mark(double time, double value) { marks_.emplace_back(time, value); }

  // Needs at least one mark. The value holds still before the first mark and after the last. Two
  // marks at the same time make a step, which the smoothing rounds off.
  Track Draw(std::size_t length, double softness) const {
    Track track(length);
    std::size_t next = 0;
    for (std::size_t i = 0; i < length; ++i) {
      double t = double(i) / Rate;
      while (next < marks_.size() && marks_[next].first <= t) ++next;
      if (next == 0 || next == marks_.size()) {
        track[i] = next ? marks_.back().second : marks_.front().second;
        continue;
      }
      // Here from <= t < to, so the division is never by 0, even where marks share a time. Between
      // 200 at 0.1 s and 260 at 0.2 s, t = 0.15 gives 230.
      auto [from, low] = marks_[next - 1];
      auto [to, high] = marks_[next];
      track[i] = low + (high - low) * (t - from) / (to - from);
    }
    return Smooth(track, Samples(softness));
  }

  // A running mean over 2 * reach + 1 samples: each step adds the sample that enters and takes off
  // the one that leaves. Beyond either end the edge sample repeats. A width of 0 or 1 leaves the
  // track as it is.
  static Track Smooth(const Track& track, std::size_t width) {
    Track smooth(track.size());
    auto reach = std::ptrdiff_t(width / 2), length = std::ptrdiff_t(track.size());
    auto at = [&](std::ptrdiff_t i) {
      return track[std::size_t(std::clamp<std::ptrdiff_t>(i, 0, length - 1))];
    };
    double sum = 0;
    for (auto i = -reach; i <= reach; ++i) sum += at(i);
    for (std::ptrdiff_t i = 0; i < length; ++i) {
      smooth[std::size_t(i)] = sum / double(2 * reach + 1);
      sum += at(i + reach + 1) - at(i - reach);
    }
    return smooth;
  }

private:
  std::vector<std::pair<double, double>> marks_;
};

// All that moves while somebody speaks.
struct Speech {
  Curve pitch, voice, hiss, place, press, sigh;
  std::array<Curve, 3> mouth;
  double now = 0.01;

  void Shape(double time, const Mouth& form) {
    for (std::size_t i = 0; i < 3; ++i) mouth[i].Mark(time, form[i]);
  }

  // Marks have to run forward in time, so the vowel must last about 0.052 s or more: 0.35 of it
  // has to reach past the 0.018 s in which the voice comes in. The consonant's seconds are added
  // to the beats.
  void Say(const std::string& syllable, char own, const Settings& speaker, bool isLast) {
    std::istringstream parts(syllable);
    std::string sound, tune, beats;
    std::getline(parts, sound, '/'), std::getline(parts, tune, '/'), std::getline(parts, beats);
    auto consonant = Consonants.find(sound.at(0) == '_' ? own : sound[0]);
    auto vowel = Mouths.find(sound.at(1));
    if (consonant == Consonants.end() || vowel == Mouths.end())
      throw std::invalid_argument(syllable + " is no syllable");
    auto& lead = consonant->second;
    auto& begin = lead.mouth ? Mouths.at(lead.mouth) : vowel->second;
    bool isPressed = sound.find('!') != std::string::npos, isSigh = sound.find('~') != std::string::npos;
    double length = speaker.Number("beat", 0.1) * base::RequireNumber<double>(beats) * (isSigh ? 1.15 : 1);
    auto bend = tune.find('>');
    // Twelve half tones double the pitch at range 1. With pitch=215 and range=1.15, 3 gives 215 *
    // 2^(3.45 / 12), about 262 Hz.
    auto hertz = [&](const std::string& steps) {
      return speaker.Number("pitch", 200) *
             std::exp2(base::RequireNumber<double>(steps) * speaker.Number("range", 1) / 12);
    };
    double low = hertz(tune.substr(0, bend)),
           high = bend == std::string::npos ? low : hertz(tune.substr(bend + 1));

    voice.Mark(now, lead.voice), hiss.Mark(now, 0), place.Mark(now, lead.place), pitch.Mark(now, low);
    press.Mark(now, isPressed), sigh.Mark(now, isSigh);
    hiss.Mark(now + 0.01, lead.isStop ? 0 : lead.hiss);
    Shape(now, begin);
    now += lead.seconds;
    // A stop keeps silent until 14 ms before its end and hisses fully from 10 ms before it: k,
    // 0.055 s long, opens at 0.041 s.
    if (lead.isStop) hiss.Mark(now - 0.014, 0), hiss.Mark(now - 0.01, lead.hiss);
    voice.Mark(now, lead.voice), hiss.Mark(now, lead.hiss), place.Mark(now, lead.place);
    Shape(now, begin);
    voice.Mark(now + 0.018, 1), hiss.Mark(now + 0.018, 0);
    Shape(now + 0.045, vowel->second);
    pitch.Mark(now + length * 0.35, low * (isPressed ? 1.03 : 1)), voice.Mark(now + length * 0.35, 0.95);
    now += length;
    hiss.Mark(now, 0), pitch.Mark(now, high), voice.Mark(now, isLast ? 0.3 : 0.45);
    press.Mark(now, isPressed), sigh.Mark(now, isSigh);
    Shape(now, vowel->second);
  }
};

}

static constexpr std::string_view SpeakerSettings[] = {"pitch", "tract",  "beat",  "bright",
                                                       "range", "breath", "rough", "says"};

VoiceBook::VoiceBook(std::string_view text, std::string_view file) {
  base::ForEachLine(text, file, [&](const base::TextLine& line) {
    auto words = Words(WithoutComment(line.text));
    bool isSpeaker = words[0] == "who";
    if (words.size() < 3 || !(isSpeaker || words[0] == "say"))
      throw std::invalid_argument("who NAME SETTINGS or say FEELING SYLLABLES is expected");
    std::vector<std::string> rest(words.begin() + 2, words.end());
    if (isSpeaker) {
      // A name that comes twice keeps its first settings; lines below do the same.
      auto& settings = speakers_.emplace(words[1], Settings::Read(rest)).first->second;
      for (auto& [key, value] : settings.All()) {
        if (!std::ranges::count(SpeakerSettings, key))
          throw std::invalid_argument("a speaker has no setting " + key);
      }
    } else {
      lines_.emplace(words[1], rest);
    }
  });
}
std::vector<std::string> VoiceBook::Speakers() const {
  std::vector<std::string> names;
  for (auto& [name, settings] : speakers_) names.push_back(name);
  return names;
}
std::vector<std::string> VoiceBook::Feelings() const {
  std::vector<std::string> names;
  for (auto& [name, line] : lines_) {
    // A line such as joy@shion is one speaker's variant, so a feeling that has only variants isn't
    // listed.
    if (name.find('@') == std::string::npos) names.push_back(name);
  }
  return names;
}

Wave VoiceBook::Speak(const std::string& name, const std::string& feeling) const {
  auto speaker = speakers_.find(name);
  auto line = lines_.find(feeling + "@" + name);
  if (line == lines_.end()) line = lines_.find(feeling);
  if (speaker == speakers_.end() || line == lines_.end())
    throw std::invalid_argument("no voice " + name + " " + feeling);
  auto& who = speaker->second;
  auto own = who.Word("says", "m,n,r,k");

  Speech speech;
  auto& syllables = line->second;
  for (std::size_t i = 0; i < syllables.size(); ++i) {
    // The speaker's four consonants stand at 0, 2, 4 and 6, between commas. The length of the
    // feeling's name picks the first: greet has 5 letters, so with r,d,y,k the turn begins at d,
    // then comes y. A list that is too short makes at() throw.
    speech.Say(syllables[i], own.at((i + feeling.size()) % 4 * 2), who, i + 1 == syllables.size());
  }
  // The voice dies away within 0.05 s; the other 0.04 s let the resonances ring out.
  speech.voice.Mark(speech.now + 0.05, 0), speech.hiss.Mark(speech.now + 0.05, 0);
  auto length = Samples(speech.now + 0.09);
  constexpr double Quick = 0.004, Slow = 0.016;
  auto voice = speech.voice.Draw(length, Quick), hiss = speech.hiss.Draw(length, Quick);
  auto pitch = speech.pitch.Draw(length, Slow), place = speech.place.Draw(length, Slow);
  auto press = speech.press.Draw(length, Slow), sigh = speech.sigh.Draw(length, Slow);

  // The cords: never quite steady, and rough ones miss every other beat a little.
  double rough = who.Number("rough", 0), breath = who.Number("breath", 0);
  // A mean of 501 samples shrinks the noise to about 1/22 of its spread, which the 22 below makes
  // up for: rough=.012 sways the pitch by some 1.2 %.
  auto shake = Curve::Smooth(Noise(name + feeling + "shake", length), 500);
  auto hertz = pitch;
  for (std::size_t i = 0; i < length; ++i) {
    hertz[i] *= 1 + shake[i] * 22 * rough + 0.006 * std::sin(Turn * 5.6 * double(i) / Rate);
  }
  auto buzz = Oscillate("saw", hertz);
  auto air = Noise(name + feeling + "air", length);
  Track bright(length);
  double turns = 0;
  for (std::size_t i = 0; i < length; ++i) {
    // The whole part of turns counts beats of the pitch, the fraction is the place within one. The
    // sine goes round once in two beats, so one of them dips, by up to 9.6 % at rough=.012. Air
    // flows fully in the first half of a beat.
    turns += hertz[i] / Rate;
    buzz[i] *= 1 - std::min(0.6, 8 * rough) * (0.5 + 0.5 * std::sin(Turn / 2 * turns));
    air[i] *= turns - std::floor(turns) < 0.5 ? 1 : 0.25;
    bright[i] = who.Number("bright", 2500) * std::exp2((press[i] - sigh[i]) * 0.9);
  }
  Filter(buzz, Pass::Low, bright, 0.6);
  for (std::size_t i = 0; i < length; ++i) {
    buzz[i] = buzz[i] * voice[i] + air[i] * voice[i] * breath * (0.35 + sigh[i] + 0.4 * press[i]) +
              (place[i] < 1600 ? air[i] * hiss[i] * 0.25 : 0);
  }

  // The mouth: the vowel's three resonances, then two of the head.
  constexpr std::array<std::pair<double, double>, 5> Widths = {
      {{90, 1}, {110, 1}, {170, 1}, {250, 0.7}, {300, 0.5}}};
  double tract = who.Number("tract", 1);
  Track spoken(length);
  for (std::size_t i = 0; i < 5; ++i) {
    auto [width, loud] = Widths[i];
    auto form = i < 3 ? speech.mouth[i].Draw(length, Slow) : Track(length, i == 3 ? 3500 : 4400);
    double mean = 0;
    for (std::size_t j = 0; j < length; ++j) {
      // The first resonance doesn't fall below the pitch: at tract=1.1 that of i lies at 330 Hz,
      // and a voice at 342 Hz lifts it to 342.
      form[j] = std::clamp<double>(form[j] * tract, i ? 0 : pitch[j], 9000);
      mean += form[j] / double(length);
    }
    double q = mean / width / tract;
    auto part = buzz;
    Filter(part, i ? Pass::Band : Pass::Low, form, q);
    for (std::size_t j = 0; j < length; ++j) {
      double level = loud * (i == 1 ? std::pow(form[j] / 1200, 0.8) : 1) / (i ? 1 : q);
      // Neighbours get opposite signs: between two peaks the lower band lags and the upper one
      // leads, so with equal signs they would weaken each other there.
      spoken[j] += part[j] * (i % 2 ? -level : level);
    }
  }

  auto sharp = Noise(name + feeling + "s", length);
  double peak = 1e-9;
  for (std::size_t i = 0; i < length; ++i) {
    // The border is the same 1600 as in the mix above, so no sample's hiss is heard both ways.
    sharp[i] *= place[i] >= 1600 ? hiss[i] : 0;
    place[i] = std::clamp(place[i], 300.0f, 9000.0f);
    peak = std::max<double>(peak, std::abs(spoken[i]));
  }
  Filter(sharp, Pass::Band, place, 1.2);
  // The voice is brought to a peak of 1 before the hiss joins it, so their balance doesn't hang on
  // how loud the resonances came out. tanh then bends that peak of 1.6 to about 0.92.
  for (std::size_t i = 0; i < length; ++i) spoken[i] = std::tanh((spoken[i] / peak + sharp[i] * 0.28) * 1.6);
  Filter(spoken, Pass::High, 110.0);
  // What tells syllables apart lies above 1.5 kHz, where music leaves more room.
  auto clear = spoken;
  Filter(clear, Pass::High, 1500.0);
  for (std::size_t i = 0; i < length; ++i) spoken[i] += clear[i] * 0.6f;
  Wave wave{spoken, spoken};
  // The loudest moment goes to -9.5 dB; one at -15 gains 5.5. Limit has to follow, as this gain
  // can lift peaks too.
  Scale(wave, FromDecibel(-9.5 - LoudestMoment(wave)));
  Limit(wave, -3);
  Trim(wave);
  return wave;
}

}
