#pragma once

// Effects are short recipes: what bursts, shines, flies or shakes, and when. One file holds them all; its
// head tells the form (content/effects.txt). A recipe is made of layers in drawing order, a layer of one or
// more particles that share a texture; every number may change over a particle's life (Curve.h).
//
// Units are those of a screen 1080 wide, x to the right and, in the text, y down.

#include <array>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/Enum.h"
#include "engine/Motion/Curve.h"

namespace engine {

class Bundle;

// A colour that the caller chooses: the effect's own one, the one that it turns into, their pale and dark
// forms.
ENUM(TintKind, Fixed, Own, Next, Pale, Deep, Rainbow)
struct Tint {
  TintKind kind = TintKind::Fixed;
  Colour colour;
};

// The numbers of a layer that can change over a particle's life, or be random.
ENUM(EffectValue, life, x, y, dir, wild, v, ring, turn, a, size, w, h)

struct EffectLayer {
  // Texture: the sprite "effect-NAME". Fill: a plain rectangle, without a width the whole screen.
  // Shake moves the scene. Unit is the piece or button that the effect plays on, Picture and Text come from
  // the game.
  MEMBER_ENUM(Kind, Texture, Fill, Shake, Unit, Picture, Text)
  Kind kind = Kind::Texture;
  // The texture's, picture's or text's name; `#` in it stands for the particle's number.
  std::string name;
  // Only when the game has set this word.
  std::string condition;

  // Its colours are added to what lies below.
  bool adds = false;
  // The texture's shape in one colour.
  bool isFlat = false;
  // Each particle points where it flies.
  bool aims = false;
  // The place is that of the left edge, not of the middle.
  bool pivots = false;
  // A figure that is drawn higher or lower keeps its feet on the ground.
  bool stands = false;
  // A line joins every two particles.
  bool nets = false;
  // The random numbers are those of the layer above.
  bool isSame = false;

  int count = 1;
  float start = 0, every = 0;
  // Steps from one particle to the next; with rows, columns and lines.
  float stepX = 0, stepY = 0;
  std::vector<int> rows;
  float fan = 0, wild = 0, squash = 1, drag = 0, gravity = 0;
  // Seconds in which a text types itself.
  float typing = 0;

  std::array<Curve, base::EnumEntries<EffectValue>.size()> values;
  Track<Tint> tint;
  // For each particle and value a random number from 0 to 1, which picks from a range. They are always the
  // same, so that an effect looks the same each time.
  std::vector<std::array<float, base::EnumEntries<EffectValue>.size()>> luck;

  const Curve& Of(EffectValue value) const { return values[std::size_t(value)]; }
  bool Has(EffectValue value) const { return !Of(value).keys.empty(); }
};

struct EffectRecipe {
  std::string name;
  float seconds = 1;
  // What it plays on: a piece (foe, own), a control (ui) or the whole screen.
  MEMBER_ENUM(Place, foe, own, ui, screen)
  Place place = Place::foe;
  // Repeats until it is ended; keeps its last picture until then; waits at its mark.
  bool loops = false, stays = false, holds = false;
  // When the game acts and the sound peaks; negative for none. How long both figures then stand still.
  float mark = -1, stop = 0;
  std::vector<EffectLayer> layers;
  // A unit layer draws what it plays on; without one that is drawn as always.
  bool hasUnit = false;
};

class EffectBook {
public:
  // Throws std::invalid_argument with file and line.
  EffectBook(std::string_view text, std::string file);
  // The file "effects.txt" of a bundle; null when it is missing or broken, which the bundle has reported.
  static std::shared_ptr<EffectBook> Of(Bundle& bundle);

  // By its own name or one that the game uses; null for an unknown one.
  const EffectRecipe* Find(std::string_view name) const;
  std::vector<std::string> Names() const;
  // Named colours, and those that `rainbow` runs through.
  Tint ReadTint(std::string_view text) const;
  Colour RainbowAt(float phase) const;

private:
  void ReadHead(const std::vector<std::string_view>& words);
  void ReadLayer(const std::vector<std::string_view>& words);

  std::map<std::string, Colour, std::less<>> colours_;
  std::vector<Colour> rainbow_;
  std::vector<EffectRecipe> recipes_;
  std::map<std::string, std::size_t, std::less<>> places_;
};

}
