#pragma once

// Values over a life that runs from 0 to 1, written in one word:
//
//   0>110@.3>100     from 0 to 110 at 30 % of the life, then back to 100
//   20~40            a random number between both, drawn once for each life
//
// `a>b` runs fast then slow, `a>>b` slow then fast, `a/b` evenly, `a|b` jumps at b's time. Keys without a
// time spread evenly. A curve holds numbers, a colour track colours; both can be read back and built in code.

#include <string_view>
#include <vector>

#include "engine/Core/FieldText.h"

namespace engine {

ENUM(Approach, Evenly, Slowing, Rising, Jumping)

template <class Value> class Track {
public:
  struct Key {
    float time = 0;
    Value value{};
    // How the value comes here from the key before.
    Approach approach = Approach::Evenly;
  };

  Track() = default;
  Track(Value constant) : keys{{0, constant}} {}
  explicit Track(std::vector<Key> keys) : keys(std::move(keys)) {}

  // In the order of their times.
  std::vector<Key> keys;

  // The value between two keys; `mix(a, b, share)` makes it.
  template <class Mix> auto At(float time, const Mix& mix) const {
    if (keys.empty()) return mix(Value{}, Value{}, 0.0f);
    if (time <= keys[0].time) return mix(keys[0].value, keys[0].value, 0.0f);
    for (std::size_t i = 1; i < keys.size(); ++i) {
      const Key &from = keys[i - 1], &to = keys[i];
      if (time >= to.time) continue;
      float share = (time - from.time) / (to.time - from.time);
      if (to.approach == Approach::Slowing) share *= 2 - share;
      if (to.approach == Approach::Rising) share *= share;
      if (to.approach == Approach::Jumping) share = 0;
      return mix(from.value, to.value, share);
    }
    return mix(keys.back().value, keys.back().value, 0.0f);
  }
};

// A number, or any between two.
struct Range {
  float low = 0, high = 0;

  Range() = default;
  Range(float value) : low(value), high(value) {}
  Range(float low, float high) : low(low), high(high) {}
  float At(float luck) const { return low + (high - low) * luck; }
  bool operator==(const Range&) const = default;
};

class Curve : public Track<Range> {
public:
  using Track::Track;
  // `luck`, from 0 to 1, picks the point between the two numbers of a range.
  float At(float time, float luck = 0) const {
    return Track::At(time, [&](Range from, Range to, float share) {
      float value = from.At(luck);
      return value + (to.At(luck) - value) * share;
    });
  }
  // Throws std::invalid_argument.
  static Curve Read(std::string_view text);
};

class ColourTrack : public Track<Colour> {
public:
  using Track::Track;
  Colour At(float time) const { return Track::At(time, Mix); }
  static Colour Mix(Colour from, Colour to, float share);
};

// Cuts a track's text into keys, for those who read the values themselves.
struct KeyText {
  std::string_view value;
  float time;
  Approach approach;
};
std::vector<KeyText> SplitKeys(std::string_view text);

template <> struct FieldText<Curve> {
  static void Read(Curve& value, std::string_view text, const FieldContext&) { value = Curve::Read(text); }
};
template <> struct FieldText<Range> {
  static void Read(Range& value, std::string_view text, const FieldContext&);
};
template <> struct FieldText<ColourTrack> {
  static void Read(ColourTrack& value, std::string_view text, const FieldContext& context);
};

}
