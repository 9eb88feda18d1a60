/*
 * Makes raw tones. Oscillate reads a table with one turn of the shape, which Cycle builds from
 * harmonics and keeps for later calls; Pluck lets filtered noise circulate in a delay line
 * instead. Both return a single track.
 */
#include "tools/sound/Oscillator.h"

#include <algorithm>
#include <map>
#include <memory>
#include <mutex>
#include <stdexcept>
#include <string>

#include "tools/sound/Filter.h"

namespace sound {

namespace {

constexpr int Points = 4096;

double Strength(std::string_view shape, int k) {
  double odd = k % 2;
  if (shape == "sine") return k == 1;
  if (shape == "saw") return 1.0 / k;
  if (shape == "square") return odd / k;
  // Every fifth harmonic vanishes, as in a pulse a fifth of a turn wide.
  if (shape == "pulse") return std::sin(Turn / 2 * k * 0.2) / k;
  if (shape == "tri") return odd / k / k * (k % 4 == 1 ? 1 : -1);
  if (shape == "soft") return std::pow(k, -1.7);
  if (shape == "organ") return k <= 4 || k == 6 || k == 8 ? std::pow(k, -0.6) : 0;
  if (shape == "reed") return (1 + 2 * odd) / std::pow(k, 1.2);
  throw std::invalid_argument("no shape " + std::string(shape));
}

// One turn of the shape with harmonics up to `top`, and its first point once more at the end.
std::shared_ptr<const Track> Cycle(std::string_view shape, int top) {
  static std::mutex lock;
  static std::map<std::pair<std::string, int>, std::shared_ptr<const Track>> known;
  std::pair key(std::string(shape), top);
  {
    // The lock isn't held while a table is built, so two threads may build the same one; emplace
    // then keeps the first and gives it to both.
    std::lock_guard hold(lock);
    if (auto place = known.find(key); place != known.end()) return place->second;
  }
  static const Track sine = [] {
    Track points(Points);
    for (int i = 0; i < Points; ++i) points[std::size_t(i)] = std::sin(Turn * i / Points);
    return points;
  }();
  auto cycle = std::make_shared<Track>(Points);
  double power = 0;
  for (int k = 1; k <= top; ++k) {
    double strength = Strength(shape, k);
    if (strength == 0) continue;
    power += strength * strength / 2;
    // Harmonic k takes every k-th point of the sine and wraps round at the end.
    for (int i = 0; i < Points; ++i) (*cycle)[std::size_t(i)] += strength * sine[std::size_t(k * i % Points)];
  }
  // Gives each shape a root mean square of 0.3, however many harmonics it has.
  for (auto& point : *cycle) point *= 0.3 / std::sqrt(power);
  cycle->push_back(cycle->front());
  std::lock_guard hold(lock);
  return known.emplace(std::move(key), std::move(cycle)).first->second;
}

}

Track Oscillate(std::string_view shape, const Track& hertz, double phase, const Track* bend) {
  if (hertz.empty()) return {};
  // The highest pitch decides for the whole tone: 440 Hz allows 43 harmonics, up to 18,920 Hz.
  int top = int(std::clamp<double>(19'000 / *std::max_element(hertz.begin(), hertz.end()), 1.0, 700.0));
  auto cycle = Cycle(shape, top);
  Track track(hertz.size());
  double turns = 0;
  for (std::size_t i = 0; i < track.size(); ++i) {
    turns += hertz[i] / Rate;
    double at = turns + phase + (bend ? (*bend)[i] : 0);
    at = (at - std::floor(at)) * Points;
    // Rounding can turn a tiny negative phase into a full turn, which would read past the table.
    auto point = std::min(std::size_t(at), std::size_t(Points - 1));
    track[i] = (*cycle)[point] + ((*cycle)[point + 1] - (*cycle)[point]) * (at - double(point));
  }
  return track;
}

Track Pluck(double hertz, std::size_t length, double ring, double bright) {
  // A burst of noise runs round in a loop as long as one turn, which dulls and weakens it a little each time.
  double period = Rate / hertz - 1, part = period - std::floor(period), soft = 0.5 - 0.45 * bright;
  // The smoothing in the loop delays by one sample itself, hence the - 1 above. A turn of 100.4
  // samples becomes 99 whole ones, 1 from the smoothing and 0.4 from blending neighbours.
  auto whole = std::size_t(period);
  // After `ring` seconds a thousandth is left: 110 Hz and 2 s make 220 turns, each keeping 0.969.
  double keeps = std::pow(0.001, 1 / (hertz * ring));
  double loop[4] = {soft / 2 * (1 - part), soft / 2 * part + (1 - soft) * (1 - part),
                    (1 - soft) * part + soft / 2 * (1 - part), soft / 2 * part};

  auto burst = Noise("pluck" + std::to_string(int(hertz * 10)), std::min(whole, length));
  burst.resize(length);
  // Plucked near the bridge, by a soft finger.
  auto near = std::size_t(period * 0.18);
  // Runs backwards, so that burst[i - near] is still the unchanged noise.
  for (std::size_t i = length; i-- > near;) burst[i] -= burst[i - near] * 0.8;
  Filter(burst, Pass::Low, 500 + hertz * (2 + 8 * bright));
  for (std::size_t i = whole; i < length; ++i) {
    for (std::size_t j = 0; j < 4 && whole + j <= i; ++j) burst[i] += loop[j] * keeps * burst[i - whole - j];
  }
  for (auto& sample : burst) sample *= 0.25;
  return burst;
}

}
