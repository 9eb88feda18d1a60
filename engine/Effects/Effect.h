#pragma once

// Plays an effect of the book: on a canvas in its object's units, in the world facing the camera. It begins
// when it is shown and runs on whether it is drawn or not.
//
// Many effects move, tint or light up what they play on, the actor. They then draw it themselves, between
// their own layers: the nearest visible thing above them, unless another is named.

#include <map>
#include <vector>

#include "base/Event.h"
#include "engine/Draw/Mesh.h"
#include "engine/Effects/EffectFrame.h"
#include "engine/Files/Assets.h"
#include "engine/View/MaterialText.h"
#include "engine/View/Visible.h"

namespace engine {

// When the effect is over. Destroy and Hide mean its object.
ENUM(EffectEnd, Stay, Hide, Destroy)

class Effect : public Visible {
public:
  // "hit.blade", or a name by which the game asks for it.
  std::string name;
  // The effect's own colour and the one that it turns into: a name of the book, #RRGGBB or rainbow.
  std::string colour = "beyond", next = "rainbow";
  // World or canvas units in one of the effect's.
  float scale = 1;
  float speed = 1;
  EffectEnd atEnd = EffectEnd::Stay;
  Handle<Object> actor;
  // What shakes with the effect, such as the camera or the whole screen.
  Handle<Object> shaken;
  // Paints its textures and pictures; none paints them plainly.
  std::shared_ptr<Material> material;
  BASE(Visible)
  FIELDS(name, colour, next, scale, speed, atEnd, actor, shaken, material)

  // Begins at once, or again.
  void Play(std::string effect);
  void Restart();
  OPERATIONS(Play, Restart)
  // An effect that waits at its mark goes on; one that repeats or stays ends.
  void Release() { isReleased_ = true; }

  // What the game fills in: texts, and the words that switch layers on.
  void SetWord(std::string_view word, std::string text);
  // A picture by its role, as large as it is unless told.
  void SetPicture(std::string_view role, std::shared_ptr<Sprite> picture, Vec2 size = {0, 0});

  // The moment when the game acts, and the end.
  base::Event<> marked, ended;
  // Null for an unknown effect.
  const EffectRecipe* Recipe() const { return recipe_; }
  float Time() const { return float(time_); }
  bool IsOver() const { return isOver_; }

  // A living particle of the textures: its number stays the same for its whole life.
  struct Particle {
    uint32_t id = 0;
    Vec3 place{0, 0, 0};
    Colour colour;
  };
  std::vector<Particle> Particles() const;
  // What the recipe may show at once.
  std::size_t MostParticles() const;

  void OnEnabled() override;
  void OnFrame() override;
  void OnDisabled() override;
  void OnFieldsWritten() override { Restart(); }
  void Paint(Painter& painter) override;

private:
  struct Picture {
    std::shared_ptr<Sprite> sprite;
    Vec2 size{0, 0};
  };
  // A text drawn once, at one size, around its middle.
  struct Words {
    Mesh mesh;
    std::shared_ptr<Texture> page;
    Vec2 size{0, 0};
  };
  // A piece of the picture that goes out in one call: sprites that share a texture, or one text.
  struct Batch {
    Mesh mesh;
    std::shared_ptr<Texture> texture;
    float light = 0, flat = 0;
    // For a text or the actor.
    const EffectSprite* single = nullptr;
    std::shared_ptr<Words> words;
  };

  void Look();
  void Shake(Vec2 offset);
  void Lend(bool isLent);
  void Finish();
  std::shared_ptr<Picture> FindPicture(const EffectLayer& layer, int particle) const;
  std::string TextOf(const EffectLayer& layer, float typed) const;
  std::shared_ptr<Words> FindWords(const std::string& text);
  Vec2 Measure(const EffectLayer& layer, int particle);
  void Build();
  void AddSpriteTo(Batch& batch, const EffectSprite& sprite, const Sprite* picture, Vec2 size) const;
  // The last batch, if this can join it.
  Batch& Join(const std::shared_ptr<Texture>& texture, float light, float flat);
  Batch& Begin(const std::shared_ptr<Texture>& texture, float light, float flat);
  void PaintActor(Painter& painter, const EffectSprite& sprite, const Mat4& place);

  std::shared_ptr<EffectBook> book_;
  const EffectRecipe* recipe_ = nullptr;
  EffectCast cast_;
  EffectFrame frame_;
  std::map<std::string, std::string, std::less<>> words_;
  std::map<std::string, std::shared_ptr<Picture>, std::less<>> pictures_;
  std::map<std::string, std::shared_ptr<Words>> drawn_;
  std::vector<std::unique_ptr<Batch>> batches_;
  std::size_t used_ = 0;
  std::vector<Handle<Visible>> lent_;
  double time_ = 0;
  Vec2 shakenBy_{0, 0};
  bool isReleased_ = false, isMarked_ = false, isOver_ = false, isStale_ = true;
};

}
