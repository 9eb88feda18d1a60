/*
 * Adds room, echo and chorus to stereo waves. Reverb multiplies spectra instead of samples: Room
 * builds the answer of a room once and keeps it, and Transform leads to the spectrum and back.
 * Reverb and Echo return only what they add, without the dry sound, while Chorus returns the
 * mixture. All three give back a wave as long as the one they got, so a tail needs silence at its
 * end.
 */
#include "tools/sound/Space.h"

#include <algorithm>
#include <complex>
#include <map>
#include <memory>
#include <mutex>

#include "tools/sound/Filter.h"

namespace sound {

namespace {

using Complex = std::complex<double>;
using Spectrum = std::vector<Complex>;

// In place; the length is a power of two. `way` is −1 forth and 1 back, without dividing.
void Transform(Spectrum& points, int way) {
  auto count = points.size();
  for (std::size_t i = 1, j = 0; i < count; ++i) {
    // j counts along with i, but with its bits mirrored: for 8 points it runs 4, 2, 6, 1, 5, 3, 7.
    // Swapping only when i < j keeps a pair from being swapped back.
    auto bit = count >> 1;
    for (; j & bit; bit >>= 1) j ^= bit;
    j ^= bit;
    if (i < j) std::swap(points[i], points[j]);
  }
  // One table serves all spans; shorter ones take every step-th entry.
  Spectrum turns(count / 2);
  for (std::size_t i = 0; i < turns.size(); ++i)
    turns[i] = std::polar(1.0, way * Turn * double(i) / double(count));
  for (std::size_t span = 2; span <= count; span *= 2) {
    auto half = span / 2, step = count / span;
    for (std::size_t from = 0; from < count; from += span) {
      for (std::size_t i = 0; i < half; ++i) {
        auto turn = turns[i * step], low = points[from + i], high = points[from + i + half];
        // Written out: the operator checks for infinities.
        Complex moved(high.real() * turn.real() - high.imag() * turn.imag(),
                      high.real() * turn.imag() + high.imag() * turn.real());
        points[from + i] = low + moved, points[from + i + half] = low - moved;
      }
    }
  }
}

// A room's answer to a clap, for both ears, as spectra that are ready to be multiplied.
struct Room {
  // The block is the first power of two that holds three lengths: 4096 for 1000.
  std::size_t length, block;
  Spectrum left, right;

  explicit Room(double seconds) : length(std::size_t(Rate * seconds * 1.1)), block(1) {
    while (block < length * 3) block *= 2;
    auto clap = Noise("room", 2, length);
    Track cut(length);
    for (std::size_t i = 0; i < length; ++i) {
      // exp(-6.9) is about a thousandth, so the sound has fallen by 60 dB after `seconds`.
      double t = double(i) / Rate, level = std::exp(-6.9 * t / seconds) * std::min(t / 0.012, 1.0);
      clap[0][i] *= level, clap[1][i] *= level;
      // Walls swallow the high tones first.
      cut[i] = 7000 * std::pow(1500.0 / 7000, std::min(t / seconds, 1.0));
    }
    Filter(clap, Pass::Low, cut);
    Filter(clap, Pass::High, 260.0);
    constexpr double First[2][3] = {{0.011, 0.019, 0.031}, {0.014, 0.023, 0.037}};
    for (std::size_t side = 0; side < 2; ++side) {
      // Added after the filters, so the first echoes stay sharp; their times differ between the
      // ears. The last one, at 0.037 s, has to lie within `length`.
      for (double wall : First[side]) clap[side][std::size_t(wall * Rate)] += 2.5;
      double power = 0;
      for (double sample : clap[side]) power += sample * sample;
      auto& spectrum = side ? right : left;
      spectrum.resize(block);
      // Dividing by the root of the power makes long and short rooms equally strong.
      for (std::size_t i = 0; i < length; ++i) spectrum[i] = clap[side][i] / std::sqrt(power);
      Transform(spectrum, -1);
    }
  }

  static std::shared_ptr<const Room> Of(double seconds) {
    static std::mutex lock;
    static std::map<double, std::shared_ptr<const Room>> known;
    // Held while a room is built, so two threads don't build the same one.
    std::lock_guard hold(lock);
    auto& room = known[seconds];
    if (!room) room = std::make_shared<Room>(seconds);
    return room;
  }
};

}

Wave Reverb(const Wave& wave, double seconds) {
  auto room = Room::Of(seconds);
  // A step and the room's answer together just fill a block, so the end of the answer can't wrap
  // round to the block's start.
  auto length = Length(wave), count = room->block, step = count - room->length;
  auto answer = Silence(2, length);
  for (std::size_t from = 0; from < length; from += step) {
    // Both ears at once, as the two parts of a complex number.
    Spectrum points(count);
    for (std::size_t i = 0; i < std::min(step, length - from); ++i)
      points[i] = {wave[0][from + i], wave[1][from + i]};
    Transform(points, -1);
    Spectrum heard(count);
    for (std::size_t i = 0; i < count; ++i) {
      // Splits the ears again: the spectrum of a real signal mirrors itself as its conjugate.
      // Point 0 is its own mirror, hence the remainder.
      auto here = points[i], there = std::conj(points[(count - i) % count]);
      Complex left = (here + there) * 0.5, right = (here - there) * Complex(0, -0.5);
      // Packed as before, so the way back leaves the left ear in the real part and the right one
      // in the imaginary part.
      heard[i] = left * room->left[i] + right * room->right[i] * Complex(0, 1);
    }
    Transform(heard, 1);
    for (std::size_t i = 0; i < std::min(count, length - from); ++i) {
      // Added, because the tail of a block overlaps the next one. Transform doesn't divide, so it
      // happens here.
      answer[0][from + i] += heard[i].real() / double(count);
      answer[1][from + i] += heard[i].imag() / double(count);
    }
  }
  return answer;
}

Wave Echo(const Wave& wave, double gap) {
  constexpr double Feedback = 0.38;
  auto length = Length(wave);
  auto out = Silence(2, length), repeat = wave;
  double level = 1;
  for (int i = 1; i < 6; ++i, level *= Feedback) {
    // Works on the last repeat, so each is duller than the one before and on the other side. The
    // levels are 1, 0.38, 0.144 and so on.
    Filter(repeat, Pass::Low, 4200.0);
    std::swap(repeat[0], repeat[1]);
    auto at = std::size_t(i * gap * Rate);
    for (std::size_t side = 0; side < 2; ++side) {
      for (std::size_t j = at; j < length; ++j) out[side][j] += repeat[side][j - at] * level;
    }
  }
  Filter(out, Pass::High, 220.0);
  return out;
}

Wave Chorus(const Wave& wave, double amount, double loop) {
  auto out = wave;
  // A whole number of sweeps fits into `loop`, which is in samples, so the end joins the start. 20
  // seconds give 11.
  double turns = std::max(1.0, std::round(0.55 * loop / Rate));
  for (std::size_t side = 0; side < 2; ++side) {
    auto& from = wave[side];
    double phase = side ? 2.1 : 0;
    for (std::size_t i = 0; i < from.size(); ++i) {
      // The delay swings between 9.3 and 12.7 ms, out of step between the ears.
      double at = double(i) - Rate * (0.011 + 0.0017 * std::sin(Turn * double(i) * turns / loop + phase));
      auto before = std::size_t(std::max(at, 0.0));
      double part = std::max(at, 0.0) - double(before);
      // The delay falls between two samples, so they are blended; jumping to the nearest would
      // crackle.
      double late = from[before] + (from[std::min(before + 1, from.size() - 1)] - from[before]) * part;
      out[side][i] = from[i] * (1 - amount * 0.3) + late * amount * 0.7;
    }
  }
  return out;
}

}
