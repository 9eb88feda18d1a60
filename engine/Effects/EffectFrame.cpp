#include "engine/Effects/EffectFrame.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

// The sole of a piece lies so far below its middle.
constexpr float Sole = 90;

Colour Resolve(const EffectBook& book, const Tint& tint, const EffectCast& cast, float phase) {
  auto plain = [&](const Tint& one) {
    return one.kind == TintKind::Rainbow ? book.RainbowAt(phase) : one.colour;
  };
  if (tint.kind == TintKind::Fixed || tint.kind == TintKind::Rainbow) return plain(tint);
  if (tint.kind == TintKind::Next) return plain(cast.next);
  Colour own = plain(cast.own);
  if (tint.kind == TintKind::Pale) return ColourTrack::Mix(own, {}, 0.55f);
  if (tint.kind == TintKind::Deep) return own * Colour{0.56f, 0.43f, 0.67f, 1};
  return own;
}

float Radians(float degrees) { return glm::radians(degrees); }

}

void EffectFrame::Fill(const EffectBook& book, const EffectRecipe& recipe, float seconds,
                       const EffectCast& cast) {
  sprites.clear();
  shake = {0, 0};
  for (const EffectLayer& layer : recipe.layers) {
    if (!layer.condition.empty() && !(cast.isSet && cast.isSet(layer.condition))) continue;
    if (layer.kind == EffectLayer::Kind::Shake) {
      float life = layer.Has(EffectValue::life) ? layer.Of(EffectValue::life).At(0) : recipe.seconds;
      float share = (seconds - layer.start) / life;
      if (share < 0 || share >= 1) continue;
      float strength = layer.Of(EffectValue::size).At(share);
      // Two rates that never meet.
      shake += strength * Vec2(std::sin(seconds * 190), -std::cos(seconds * 230));
      continue;
    }
    for (int j = 0; j < layer.count; ++j) Add(book, recipe, layer, j, seconds, cast);
  }
}

void EffectFrame::Add(const EffectBook& book, const EffectRecipe& recipe, const EffectLayer& layer,
                      int particle, float seconds, const EffectCast& cast) {
  using enum EffectValue;
  auto& luck = layer.luck[std::size_t(particle)];
  float length = layer.Has(EffectValue::life)
                     ? layer.Of(EffectValue::life).At(0, luck[std::size_t(EffectValue::life)])
                     : recipe.seconds - layer.start;
  float age = seconds - layer.start - float(particle) * layer.every;
  if (recipe.loops && length < recipe.seconds) age -= std::floor(age / recipe.seconds) * recipe.seconds;
  if (age < 0 || age > length + 1e-6f) return;
  float share = length > 0 ? age / length : 1;
  auto get = [&](EffectValue value, float absent = 0) {
    return layer.Has(value) ? layer.Of(value).At(share, luck[std::size_t(value)]) : absent;
  };

  // A point and steps from it, or rows; then outwards by ring and speed; then falling.
  Vec2 place{get(x), get(y)};
  if (layer.rows.empty()) {
    place += float(particle) * Vec2(layer.stepX, layer.stepY);
  } else {
    int row = 0, column = particle;
    while (column >= layer.rows[std::size_t(row)]) column -= layer.rows[std::size_t(row++)];
    place += Vec2((float(column) - float(layer.rows[std::size_t(row)] - 1) / 2) * layer.stepX,
                  float(row) * layer.stepY);
  }
  float way = get(dir) + layer.fan * ((float(particle) + 0.5f) / float(layer.count) - 0.5f) +
              (luck[std::size_t(wild)] - 0.5f) * layer.wild;
  Vec2 direction{std::cos(Radians(way)), std::sin(Radians(way)) * layer.squash};
  float speed = get(v);
  float flown = layer.drag > 0 ? (1 - std::exp(-layer.drag * age)) / layer.drag : age;
  place += direction * (get(ring) + speed * flown);
  place.y += layer.gravity * age * age / 2;
  float turned = get(turn);
  if (layer.aims) {
    float fall = layer.gravity * age / std::max(speed, 1.0f);
    turned += glm::degrees(std::atan2(direction.y + fall, direction.x));
  }

  EffectSprite sprite{.layer = &layer, .particle = particle};
  float phase = seconds * 0.6f + float(particle) / float(layer.count);
  sprite.colour = layer.tint.keys.empty()
                      ? Colour{}
                      : layer.tint.At(share, [&](const Tint& from, const Tint& to, float share) {
                          return ColourTrack::Mix(Resolve(book, from, cast, phase),
                                                  Resolve(book, to, cast, phase), share);
                        });
  sprite.colour.a = get(a, 1);

  Vec2 whole{0, 0};
  using Kind = EffectLayer::Kind;
  if (layer.kind == Kind::Fill) {
    sprite.size = {get(w), get(h)};
    if (layer.Has(w) && (sprite.size.x == 0 || sprite.size.y == 0)) return;
  } else if (layer.kind == Kind::Texture) {
    float size = get(EffectValue::size, 100);
    whole = sprite.size = {get(w, size), get(h, size)};
  } else {
    float size = layer.kind == Kind::Text ? get(EffectValue::size) / TypeSize : get(EffectValue::size, 1);
    sprite.size = {size * get(w, 1), size * get(h, 1)};
    if (layer.typing > 0) sprite.typed = std::min(1.0f, age / layer.typing);
    if (cast.measure && (layer.pivots || layer.stands)) whole = cast.measure(layer, particle) * sprite.size;
    if (layer.stands) place.y += Sole * (1 - sprite.size.y);
  }
  constexpr float Faint = 0.004f;
  if (sprite.colour.a <= Faint) return;
  if (layer.pivots) place += whole.x / 2 * Vec2(std::cos(Radians(turned)), std::sin(Radians(turned)));
  // The text counts y downwards and turns clockwise.
  sprite.place = {place.x, -place.y};
  sprite.turn = -turned;
  sprites.push_back(sprite);
}

}
