/*
 * Turns the one-word text of a track into keys. SplitKeys cuts the word at its separators and
 * settles each key's time and approach; curves and colour tracks both go through it and differ
 * only in how they then read a key's value. The values stay views into the caller's text until
 * they are read.
 */
#include "engine/Motion/Curve.h"

namespace engine {

namespace {

Range ReadRange(std::string_view text) {
  std::size_t middle = text.find('~');
  if (middle == text.npos) return ReadNumber(text);
  return {ReadNumber(text.substr(0, middle)), ReadNumber(text.substr(middle + 1))};
}

}

std::vector<KeyText> SplitKeys(std::string_view text) {
  std::vector<KeyText> keys;
  std::vector<bool> isTimed;
  Approach approach = Approach::Evenly;
  while (true) {
    std::size_t end = text.find_first_of(">/|");
    std::string_view key = text.substr(0, end);
    std::size_t at = key.find('@');
    isTimed.push_back(at != key.npos);
    float time = isTimed.back() ? ReadNumber(key.substr(at + 1)) : 0;
    // The approach comes from the separator before this key, so the first key keeps Evenly.
    keys.push_back({key.substr(0, at), time, approach});
    if (end == text.npos) break;
    // Looked for before the single sign, or the second > would cut off an empty key.
    bool isDouble = text.substr(end).starts_with(">>");
    approach = isDouble           ? Approach::Rising
               : text[end] == '>' ? Approach::Slowing
               : text[end] == '|' ? Approach::Jumping
                                  : Approach::Evenly;
    text.remove_prefix(end + (isDouble ? 2 : 1));
  }
  // Times go by place among all keys: in 0>110@.3>100 the first gets 0/2 and the last 2/2, while
  // .3 stays. A lone key gets 0, as there is nothing to divide by.
  for (std::size_t i = 0; i < keys.size(); ++i) {
    if (!isTimed[i]) keys[i].time = keys.size() > 1 ? float(i) / float(keys.size() - 1) : 0;
  }
  return keys;
}

Curve Curve::Read(std::string_view text) {
  Curve curve;
  for (auto& key : SplitKeys(text)) curve.keys.push_back({key.time, ReadRange(key.value), key.approach});
  return curve;
}

Colour ColourTrack::Mix(Colour from, Colour to, float share) {
  auto mix = [share](float a, float b) { return a + (b - a) * share; };
  return {mix(from.r, to.r), mix(from.g, to.g), mix(from.b, to.b), mix(from.a, to.a)};
}

void FieldText<Range>::Read(Range& value, std::string_view text, const FieldContext&) {
  value = ReadRange(text);
}

void FieldText<ColourTrack>::Read(ColourTrack& value, std::string_view text, const FieldContext& context) {
  value.keys.clear();
  for (auto& key : SplitKeys(text)) {
    value.keys.push_back({key.time, ReadColour(key.value, context), key.approach});
  }
}

}
