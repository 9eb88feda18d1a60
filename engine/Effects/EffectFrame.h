#pragma once

// One moment of an effect, before anybody draws it: which pictures stand where, how large, in which colour.

#include <functional>
#include <string>
#include <vector>

#include "engine/Effects/EffectBook.h"

namespace engine {

// A picture, bar or text at one moment. Places count from the effect's origin, y up; the turn is in degrees,
// counter-clockwise.
struct EffectSprite {
  const EffectLayer* layer = nullptr;
  int particle = 0;
  Vec2 place{0, 0};
  // Pictures, texts and the unit: factors of their own size.
  Vec2 size{0, 0};
  float turn = 0;
  Colour colour;
  // A text that is being typed: the share that stands.
  float typed = 1;
};

struct EffectCast {
  Tint own{TintKind::Fixed, Colour::FromHex(0xFFC830)};
  Tint next{TintKind::Rainbow, {}};
  // Whether a layer's condition holds.
  std::function<bool(const std::string& condition)> isSet;
  // The size in units of a picture or text, for those that hold an edge or the ground.
  std::function<Vec2(const EffectLayer& layer, int particle)> measure;
};

struct EffectFrame {
  // Texts are drawn at this size and then scaled.
  static constexpr float TypeSize = 60;

  // In drawing order.
  std::vector<EffectSprite> sprites;
  // How far the scene is shaken.
  Vec2 shake{0, 0};

  // Replaces what it holds by the recipe's picture at that moment.
  void Fill(const EffectBook& book, const EffectRecipe& recipe, float seconds, const EffectCast& cast);

private:
  void Add(const EffectBook& book, const EffectRecipe& recipe, const EffectLayer& layer, int particle,
           float seconds, const EffectCast& cast);
};

}
