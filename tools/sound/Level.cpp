/*
 * Measures how loud a wave is and changes its level. Meter feeds a wave to the library piece by
 * piece, and the two measuring functions ask it for results. Limit builds one gain curve for all
 * tracks in three steps, Peaks, Highest and Average. Master combines filters, measure and limiter
 * to finish a mix.
 */
#include "tools/sound/Level.h"

#include <ebur128.h>

#include <algorithm>
#include <array>
#include <deque>
#include <new>

#include "tools/sound/Filter.h"

namespace sound {

namespace {

// The broadcasters' meter, fed by the piece.
class Meter {
public:
  // Keeps a reference, so the wave must outlive the meter.
  explicit Meter(const Wave& wave, int mode)
      : wave_(wave), state_(ebur128_init(unsigned(wave.size()), Rate, mode)) {
    if (!state_) throw std::bad_alloc();
  }
  ~Meter() { ebur128_destroy(&state_); }
  Meter(const Meter&) = delete;

  // A piece is followed by silence.
  void Hear(std::size_t from, std::size_t count) {
    auto tracks = wave_.size();
    // The library wants the tracks interleaved. Zeros are set first, so frames behind the wave's
    // end stay silent.
    frames_.assign(count * tracks, 0);
    for (std::size_t i = from; i < std::min(from + count, Length(wave_)); ++i) {
      for (std::size_t track = 0; track < tracks; ++track)
        frames_[(i - from) * tracks + track] = wave_[track][i];
    }
    ebur128_add_frames_float(state_, frames_.data(), count);
  }
  ebur128_state* State() const { return state_; }

private:
  const Wave& wave_;
  ebur128_state* state_;
  std::vector<float> frames_;
};

// What the meter says of silence is minus infinity, which nothing can be scaled by.
constexpr double Silent = -120;

// The highest point around each sample, also between samples: four times as many are computed there.
Track Peaks(const Wave& wave) {
  constexpr int Finer = 4, Reach = 10, Taps = 2 * Reach;
  static const auto filters = [] {
    std::array<std::array<double, Taps>, Finer> all{};
    for (int part = 0; part < Finer; ++part) {
      double sum = 0;
      for (int tap = 0; tap < Taps; ++tap) {
        // x is the distance in samples from this tap to the wanted point: part 2 lies half a
        // sample after sample i. The weight is a sinc under a cosine window.
        double x = tap - Reach + 1 - double(part) / Finer, half = Turn / 2 * x;
        double& weight = all[std::size_t(part)][std::size_t(tap)];
        weight = (x == 0 ? 1 : std::sin(half) / half) * (0.5 + 0.5 * std::cos(half / (Reach + 1)));
        sum += weight;
      }
      for (auto& weight : all[std::size_t(part)]) weight /= sum;
    }
    return all;
  }();
  Track peaks(Length(wave));
  for (auto& track : wave) {
    auto length = std::ptrdiff_t(track.size());
    for (std::ptrdiff_t i = 0; i < length; ++i) {
      double peak = std::max(peaks[std::size_t(i)], std::abs(track[std::size_t(i)]));
      for (std::size_t part = 1; part < Finer; ++part) {
        double value = 0;
        for (std::ptrdiff_t tap = 0; tap < Taps; ++tap) {
          auto at = i + tap - Reach + 1;
          if (at >= 0 && at < length) value += filters[part][std::size_t(tap)] * track[std::size_t(at)];
        }
        peak = std::max(peak, std::abs(value));
      }
      peaks[std::size_t(i)] = float(peak);
    }
  }
  return peaks;
}

// The highest of the samples around each one.
Track Highest(const Track& track, std::ptrdiff_t reach) {
  auto length = std::ptrdiff_t(track.size());
  Track highest(track.size());
  // Places whose samples fall from front to back, so the front is the highest in the window. A
  // later sample that is at least as high makes earlier ones useless, because it stays in the
  // window longer.
  std::deque<std::ptrdiff_t> places;
  for (std::ptrdiff_t i = 0; i < length + reach; ++i) {
    if (i < length) {
      while (!places.empty() && track[std::size_t(places.back())] <= track[std::size_t(i)]) places.pop_back();
      places.push_back(i);
    }
    // i runs `reach` ahead of the place that is written, so the window extends equally to both
    // sides.
    if (i < reach) continue;
    while (places.front() < i - 2 * reach) places.pop_front();
    highest[std::size_t(i - reach)] = track[std::size_t(places.front())];
  }
  return highest;
}
Track Average(const Track& track, std::ptrdiff_t reach) {
  auto length = std::ptrdiff_t(track.size());
  Track average(track.size());
  double sum = 0;
  auto at = [&](std::ptrdiff_t i) {
    // Beyond the ends the first and last samples go on. The track needs at least one sample, which
    // Limit makes sure of.
    return track[std::size_t(std::clamp<std::ptrdiff_t>(i, 0, length - 1))];
  };
  for (std::ptrdiff_t i = -reach; i <= reach; ++i) sum += at(i);
  for (std::ptrdiff_t i = 0; i < length; ++i) {
    average[std::size_t(i)] = sum / double(2 * reach + 1);
    sum += at(i + reach + 1) - at(i - reach);
  }
  return average;
}

}

double Loudness(const Wave& wave) {
  Meter meter(wave, EBUR128_MODE_I);
  // The measure works with blocks of 400 ms; the added silence lets even a shorter sound fill one.
  meter.Hear(0, Length(wave) + Samples(0.4));
  double lufs = Silent;
  ebur128_loudness_global(meter.State(), &lufs);
  return std::max(lufs, Silent);
}
double LoudestMoment(const Wave& wave) {
  constexpr unsigned long Window = 200, Step = 50;
  Meter meter(wave, EBUR128_MODE_M);
  double loudest = Silent;
  auto step = Samples(Step / 1000.0);
  for (std::size_t at = 0; at < Length(wave) + Samples(Window / 1000.0); at += step) {
    meter.Hear(at, step);
    double lufs = Silent;
    ebur128_loudness_window(meter.State(), Window, &lufs);
    loudest = std::max(loudest, lufs);
  }
  return loudest;
}

void Scale(Wave& wave, double factor) {
  for (auto& track : wave) {
    for (auto& sample : track) sample *= factor;
  }
}

void Limit(Wave& wave, double ceiling) {
  if (!Length(wave)) return;
  // 5 ms ahead of each peak and behind it.
  auto gain = Highest(Peaks(wave), 220);
  // At most 1, so quiet parts aren't raised; 1e-9 avoids a division by zero.
  for (auto& value : gain) value = float(std::min(1.0, FromDecibel(ceiling) / std::max<double>(value, 1e-9)));
  // Two averages with a reach of 110 look 220 samples each way, just as far as Highest did. Every
  // gain in that span already allows for the peak in its middle, so their mean does too, while the
  // gain moves smoothly.
  gain = Average(Average(gain, 110), 110);
  for (auto& track : wave) {
    for (std::size_t i = 0; i < track.size(); ++i) track[i] *= gain[i];
  }
}

void Master(Wave& wave, double lufs) {
  Filter(wave, Pass::High, 36.0);
  // Wider above, one voice in the bass, and a little air.
  Track side(Length(wave));
  for (std::size_t i = 0; i < side.size(); ++i) side[i] = wave[0][i] - wave[1][i];
  Filter(side, Pass::High, 180.0);
  auto air = wave;
  Filter(air, Pass::High, 2600.0);
  for (std::size_t i = 0; i < side.size(); ++i) {
    // Above 180 Hz, a left of 0.5 and a right of 0.1 differ by 0.4, which moves them to 0.62 and
    // -0.02: wider, with the same sum. The air comes on top.
    wave[0][i] += side[i] * 0.3 + air[0][i] * 0.45;
    wave[1][i] += side[i] * -0.3 + air[1][i] * 0.45;
  }
  // Brought to -15 LUFS first, so the curve bends quiet and loud mixes alike.
  double warm = FromDecibel(-15 - Loudness(wave)) * 0.9;
  for (auto& track : wave) {
    for (auto& sample : track) sample = std::tanh(sample * warm) / 0.9;
  }
  // The limiter takes some loudness away, which the second round makes up for. It has to come
  // last, or the scaling could lift peaks over the ceiling.
  for (int i = 0; i < 2; ++i) {
    Scale(wave, FromDecibel(lufs - Loudness(wave)));
    Limit(wave, -3);
  }
}

void Trim(Wave& wave) {
  double peak = 0;
  for (auto& track : wave) {
    for (double sample : track) peak = std::max(peak, std::abs(sample));
  }
  std::size_t last = 0;
  for (auto& track : wave) {
    for (std::size_t i = track.size(); i-- > last;) {
      // A thousandth of the peak is 60 dB below it.
      if (std::abs(track[i]) > peak / 1000) last = i;
    }
  }
  for (auto& track : wave) {
    // The last 500 samples fade out, so the fade begins 100 behind the last audible one, unless
    // the track ends sooner.
    track.resize(std::min(track.size(), last + 600));
    for (std::size_t i = 0; i < std::min<std::size_t>(track.size(), 500); ++i) {
      track[track.size() - 1 - i] *= double(i) / 500;
    }
  }
}

}
