#include "tools/sound/Level.h"

#include <algorithm>
#include <array>
#include <deque>

#include "tools/sound/Filter.h"

namespace sound {

namespace {

// Ears hear high tones better than deep ones, and the head adds to that.
void Weigh(Track& track) {
  double k = std::tan(Turn / 2 * 1681.974450955533 / Rate), q = 0.7071752369554196;
  double high = std::pow(10, 3.999843853973347 / 20), band = std::pow(high, 0.4996667741545416),
         a0 = 1 + k / q + k * k;
  Biquad shelf{(high + band * k / q + k * k) / a0, 2 * (k * k - high) / a0,
               (high - band * k / q + k * k) / a0, 2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0};
  k = std::tan(Turn / 2 * 38.13547087602444 / Rate), q = 0.5003270373238773, a0 = 1 + k / q + k * k;
  Biquad rumble{1, -2, 1, 2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0};
  for (auto& sample : track) sample = rumble(shelf(sample));
}

// The power of each window; they begin a quarter of their length apart.
std::vector<double> Windows(const Wave& wave, double seconds) {
  auto window = Samples(seconds);
  auto length = Length(wave) + window;
  std::vector<double> sum(length + 1);
  for (auto track : wave) {
    track.resize(length);
    Weigh(track);
    double power = 0;
    for (std::size_t i = 0; i < length; ++i) sum[i + 1] += power += track[i] * track[i];
  }
  std::vector<double> windows;
  for (std::size_t i = 0; i + window <= length; i += window / 4) {
    windows.push_back((sum[i + window] - sum[i]) / double(window) + 1e-12);
  }
  return windows;
}
double ToLufs(double power) { return -0.691 + 10 * std::log10(power); }

double MeanAbove(const std::vector<double>& windows, double least) {
  double sum = 0, count = 0;
  for (double power : windows) {
    if (power > least) sum += power, ++count;
  }
  return count ? sum / count : 1e-12;
}

// The highest point around each sample, also between samples: four times as many are computed there.
Track Peaks(const Wave& wave) {
  constexpr int Finer = 4, Reach = 10, Taps = 2 * Reach;
  static const auto filters = [] {
    std::array<std::array<double, Taps>, Finer> all{};
    for (int part = 0; part < Finer; ++part) {
      double sum = 0;
      for (int tap = 0; tap < Taps; ++tap) {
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
  std::deque<std::ptrdiff_t> places;
  for (std::ptrdiff_t i = 0; i < length + reach; ++i) {
    if (i < length) {
      while (!places.empty() && track[std::size_t(places.back())] <= track[std::size_t(i)]) places.pop_back();
      places.push_back(i);
    }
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
  // Pauses don't count: first what is nearly silent, then what is far below the rest.
  auto windows = Windows(wave, 0.4);
  double loud = MeanAbove(windows, std::pow(10, -6.93));
  return ToLufs(MeanAbove(windows, std::max(loud / 10, std::pow(10, -6.93))));
}
double LoudestMoment(const Wave& wave) {
  auto windows = Windows(wave, 0.2);
  return ToLufs(*std::max_element(windows.begin(), windows.end()));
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
  for (auto& value : gain) value = float(std::min(1.0, FromDecibel(ceiling) / std::max<double>(value, 1e-9)));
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
    wave[0][i] += side[i] * 0.3 + air[0][i] * 0.45;
    wave[1][i] += side[i] * -0.3 + air[1][i] * 0.45;
  }
  double warm = FromDecibel(-15 - Loudness(wave)) * 0.9;
  for (auto& track : wave) {
    for (auto& sample : track) sample = std::tanh(sample * warm) / 0.9;
  }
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
      if (std::abs(track[i]) > peak / 1000) last = i;
    }
  }
  for (auto& track : wave) {
    track.resize(std::min(track.size(), last + 600));
    for (std::size_t i = 0; i < std::min<std::size_t>(track.size(), 500); ++i) {
      track[track.size() - 1 - i] *= double(i) / 500;
    }
  }
}

}
