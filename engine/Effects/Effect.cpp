#include "engine/Effects/Effect.h"

#include <algorithm>
#include <cmath>

#include <glm/ext/matrix_transform.hpp>

#include "base/Log.h"
#include "base/Utf.h"
#include "engine/Core/Loop.h"
#include "engine/Draw/TextLayout.h"
#include "engine/Motion/Tweens.h"
#include "engine/View/Camera.h"
#include "engine/View/Painter.h"
#include "engine/View/Upright.h"

namespace engine {

namespace {

// Covers any screen from the effect's place on.
constexpr float WholeScreen = 8000;
// The line of a net.
constexpr float NetWidth = 4;
// Texts lean, with an ink line.
constexpr TextStyle Lettering{
    .size = EffectFrame::TypeSize, .weight = 900, .outline = 0.22f, .markup = false};
constexpr Colour Ink = Colour::FromHex(0x17122B);
constexpr float Lean = 0.14f;
// Pixels a unit for which letters are made; larger ones are stretched.
constexpr float LettersSharpness = 3;

Mat4 At(const EffectSprite& sprite) {
  Mat4 matrix = glm::translate(Mat4(1), Vec3(sprite.place, 0));
  return glm::rotate(matrix, glm::radians(sprite.turn), Vec3(0, 0, 1));
}

// Also for things that are squeezed flat.
Mat4 Sized(const Mat4& matrix, Vec2 size) { return glm::scale(matrix, Vec3(size, 1)); }

Mat4 Frame(const Effect& effect, const Painter& painter) {
  return glm::scale(Upright(effect.Owner(), painter.camera ? &painter.camera->Owner() : nullptr),
                    Vec3(effect.scale, effect.scale, 1));
}

}

void Effect::Play(std::string effect) {
  name = std::move(effect);
  Restart();
}

void Effect::Restart() {
  Shake({0, 0});
  Lend(false);
  book_ = EffectBook::Of(Bundle::BuiltIn());
  recipe_ = book_ ? book_->Find(name) : nullptr;
  if (book_ && !recipe_ && !name.empty()) base::Log::Mistake("There is no effect " + name);
  time_ = 0;
  isReleased_ = isMarked_ = isOver_ = false;
  if (!recipe_) return;
  auto tint = [this](const std::string& text) {
    try {
      return book_->ReadTint(text);
    } catch (const std::invalid_argument& error) {
      base::Log::Mistake(name + ": " + error.what());
      return Tint{};
    }
  };
  cast_.own = tint(colour), cast_.next = tint(next);
  cast_.isSet = [this](const std::string& word) { return words_.contains(word); };
  cast_.measure = [this](const EffectLayer& layer, int particle) { return Measure(layer, particle); };
  if (IsActive()) Look();
}

void Effect::OnEnabled() { Restart(), Look(); }

void Effect::OnDisabled() {
  Shake({0, 0});
  Lend(false);
}

void Effect::SetWord(std::string_view word, std::string text) {
  words_[std::string(word)] = std::move(text);
  isStale_ = true;
  Object::NoteChange();
}

void Effect::SetPicture(std::string_view role, std::shared_ptr<Sprite> picture, Vec2 size) {
  if (picture && size == Vec2(0)) size = picture->Size();
  pictures_[std::string(role)] = std::make_shared<Picture>(Picture{std::move(picture), size});
  isStale_ = true;
  Object::NoteChange();
}

void Effect::OnFrame() {
  if (!recipe_ || isOver_) return;
  double before = time_;
  time_ += double(Loop::Delta() * speed);
  if (recipe_->holds && !isReleased_) time_ = std::min(time_, double(recipe_->mark));
  Handle<Effect> self(*this);
  if (!isMarked_ && recipe_->mark >= 0 && time_ >= double(recipe_->mark)) {
    isMarked_ = true;
    marked();
    if (!self.Lives() || !IsActive() || !recipe_) return;
  }
  bool goesOn = (recipe_->loops || recipe_->stays) && !isReleased_;
  if (recipe_->stays && goesOn) time_ = std::min(time_, double(recipe_->seconds));
  if (time_ != before) Look();
  if (!goesOn && time_ >= double(recipe_->seconds)) Finish();
}

void Effect::Finish() {
  isOver_ = true;
  Shake({0, 0});
  Lend(false);
  frame_.sprites.clear();
  Object::NoteChange();
  if (atEnd == EffectEnd::Hide) Owner().SetActive(false);
  if (atEnd == EffectEnd::Destroy) Owner().Destroy();
  ended();
}

void Effect::Look() {
  if (!recipe_) return;
  float seconds = float(recipe_->loops ? std::fmod(time_, recipe_->seconds) : time_);
  frame_.Fill(*book_, *recipe_, seconds, cast_);
  Shake(frame_.shake * scale);
  if (recipe_->hasUnit) Lend(true);
  isStale_ = true;
  Object::NoteChange();
}

void Effect::Shake(Vec2 offset) {
  if (!shaken.Lives() || offset == shakenBy_) return;
  shaken->SetLocalPosition(shaken->LocalPosition() + Vec3(offset - shakenBy_, 0));
  shakenBy_ = offset;
}

void Effect::Lend(bool isLent) {
  if (!isLent) {
    for (auto& visible : lent_) {
      if (visible && visible->lentTo.Get() == this) visible->lentTo = nullptr;
    }
    lent_.clear();
    return;
  }
  if (lent_.empty()) {
    Object* object = actor.Lives() ? actor.Get() : Owner().Parent();
    auto isSeen = [](Visible* visible) { return !dynamic_cast<Effect*>(visible); };
    while (!actor.Lives() && object && (!object->Get<Visible>() || !isSeen(object->Get<Visible>()))) {
      object = object->Parent();
    }
    if (!object) return;
    // Who sees the one must see the other.
    Owner().layer = object->layer;
    for (Visible* visible : object->GetAllBelow<Visible>()) {
      if (isSeen(visible)) lent_.emplace_back(visible), visible->lentTo = *this;
    }
  }
  // The latest effect has it; when that ends, it comes back to this one.
  for (auto& visible : lent_) {
    if (visible.Lives() && !visible->lentTo) visible->lentTo = *this;
  }
}

std::shared_ptr<Effect::Picture> Effect::FindPicture(const EffectLayer& layer, int particle) const {
  std::string role = layer.name;
  if (std::size_t sign = role.find('#'); sign != role.npos) role.replace(sign, 1, std::to_string(particle));
  auto given = pictures_.find(role);
  if (given != pictures_.end()) return given->second->sprite ? given->second : nullptr;
  // Things that are always the same lie with the textures.
  auto sprite = Bundle::BuiltIn().FindSprite("effect-" + role);
  return sprite ? std::make_shared<Picture>(Picture{sprite, sprite->Size()}) : nullptr;
}

// "$damage:1,284" is the game's word, with a sample for those who read the recipe.
std::string Effect::TextOf(const EffectLayer& layer, float typed) const {
  std::string text = layer.name;
  if (text.starts_with('$')) {
    auto word = words_.find(std::string_view(text).substr(1, text.find(':') - 1));
    text = word == words_.end() ? "" : word->second;
  } else {
    std::ranges::replace(text, '_', ' ');
  }
  return typed < 1 ? TypedPart(text, std::size_t(std::ceil(typed * float(base::Utf16Length(text))))) : text;
}

std::shared_ptr<Effect::Words> Effect::FindWords(const std::string& text) {
  auto& words = drawn_[text];
  if (words) return words;
  words = std::make_shared<Words>();
  TextLayout layout(text, Lettering);
  words->size = layout.Size();
  words->page = layout.Fill(words->mesh, {-words->size / 2.0f, words->size / 2.0f}, LettersSharpness);
  for (Vertex& vertex : words->mesh.Edit()) vertex.position.x += vertex.position.y * Lean;
  return words;
}

Vec2 Effect::Measure(const EffectLayer& layer, int particle) {
  if (layer.kind == EffectLayer::Kind::Text) return FindWords(TextOf(layer, 1))->size;
  auto picture = layer.kind == EffectLayer::Kind::Picture ? FindPicture(layer, particle) : nullptr;
  return picture ? picture->size : Vec2(0);
}

Effect::Batch& Effect::Begin(const std::shared_ptr<Texture>& texture, float light, float flat) {
  if (used_ == batches_.size()) batches_.push_back(std::make_unique<Batch>());
  Batch& batch = *batches_[used_++];
  batch.mesh.Clear();
  batch.texture = texture, batch.light = light, batch.flat = flat;
  batch.single = nullptr, batch.words = nullptr;
  return batch;
}

Effect::Batch& Effect::Join(const std::shared_ptr<Texture>& texture, float light, float flat) {
  if (used_ > 0) {
    Batch& last = *batches_[used_ - 1];
    if (!last.single && last.texture == texture && last.light == light && last.flat == flat) return last;
  }
  return Begin(texture, light, flat);
}

void Effect::AddSpriteTo(Batch& batch, const EffectSprite& sprite, const Sprite* picture, Vec2 size) const {
  float turn = glm::radians(sprite.turn);
  Vec2 right = Vec2(std::cos(turn), std::sin(turn)) * size.x / 2.0f;
  Vec2 up = Vec2(-std::sin(turn), std::cos(turn)) * size.y / 2.0f;
  Rect uv = picture ? picture->Uv() : Rect{{0, 0}, {1, 1}};
  auto corner = [&](float x, float y) {
    Vec2 share{(x + 1) / 2, (y + 1) / 2};
    return Vertex{Vec3(sprite.place + right * x + up * y, 0), uv.low + uv.Size() * share, sprite.colour};
  };
  batch.mesh.AddQuad(corner(-1, -1), corner(-1, 1), corner(1, 1), corner(1, -1));
}

void Effect::Build() {
  using Kind = EffectLayer::Kind;
  used_ = 0;
  for (std::size_t i = 0; i < frame_.sprites.size(); ++i) {
    const EffectSprite& sprite = frame_.sprites[i];
    const EffectLayer& layer = *sprite.layer;
    float light = layer.adds, flat = layer.isFlat;
    if (layer.kind == Kind::Unit) {
      Begin(nullptr, 0, 0).single = &sprite;
    } else if (layer.kind == Kind::Fill) {
      Vec2 size = layer.Has(EffectValue::w) ? sprite.size : Vec2(WholeScreen);
      AddSpriteTo(Join(nullptr, light, 0), sprite, nullptr, size);
    } else if (layer.kind == Kind::Text) {
      std::string text = TextOf(layer, sprite.typed);
      if (text.empty()) continue;
      auto words = FindWords(text);
      Batch& batch = Begin(words->page, light, flat);
      batch.single = &sprite, batch.words = words;
    } else if (layer.kind == Kind::Picture) {
      auto picture = FindPicture(layer, sprite.particle);
      if (!picture) continue;
      AddSpriteTo(Join(picture->sprite->texture, light, flat), sprite, picture->sprite.get(),
                  sprite.size * picture->size);
    } else if (auto texture = Bundle::BuiltIn().FindSprite("effect-" + layer.name)) {
      AddSpriteTo(Join(texture->texture, light, flat), sprite, texture.get(), sprite.size);
    }
    // A line between every two living particles, as faint as the fainter one.
    bool isLast = i + 1 == frame_.sprites.size() || frame_.sprites[i + 1].layer != &layer;
    if (!layer.nets || !isLast) continue;
    std::size_t first = i;
    while (first > 0 && frame_.sprites[first - 1].layer == &layer) --first;
    for (std::size_t a = first; a <= i; ++a) {
      for (std::size_t b = a + 1; b <= i; ++b) {
        const EffectSprite &from = frame_.sprites[a], &to = frame_.sprites[b];
        Vec2 way = to.place - from.place;
        EffectSprite line{.layer = &layer, .place = (from.place + to.place) / 2.0f};
        line.turn = glm::degrees(std::atan2(way.y, way.x));
        line.colour = ColourTrack::Mix(from.colour, to.colour, 0.5f);
        auto strength = [](const EffectSprite& one) {
          return one.colour.a * std::min(1.0f, one.size.x / 30);
        };
        line.colour.a = std::min(strength(from), strength(to));
        AddSpriteTo(Join(nullptr, 0, 0), line, nullptr, {glm::length(way), NetWidth});
      }
    }
  }
}

void Effect::Paint(Painter& painter) {
  if (!recipe_ || isOver_) return;
  if (std::exchange(isStale_, false)) Build();
  Mat4 place = Frame(*this, painter);
  for (std::size_t i = 0; i < used_; ++i) {
    Batch& batch = *batches_[i];
    if (batch.words) {
      Colour colour = batch.single->colour;
      painter.Add({.mesh = &batch.words->mesh,
                   .matrix = Sized(place * At(*batch.single), batch.single->size),
                   .texture = batch.texture,
                   .colour = colour,
                   .light = batch.light,
                   .flat = batch.flat,
                   .outline = Ink});
    } else if (batch.single) {
      PaintActor(painter, *batch.single, place);
    } else {
      painter.Add({.mesh = &batch.mesh,
                   .matrix = place,
                   .texture = batch.texture,
                   .material = batch.texture ? material : nullptr,
                   .light = batch.light,
                   .flat = batch.flat});
    }
  }
}

void Effect::PaintActor(Painter& painter, const EffectSprite& sprite, const Mat4& place) {
  auto before = painter.change;
  Mat4 change = Sized(place * At(sprite), sprite.size) * glm::inverse(place);
  painter.change = {change, sprite.colour, sprite.layer->isFlat ? 1.0f : 0.0f};
  for (auto& visible : lent_) {
    if (visible.Lives() && visible->IsActive() && visible->lentTo.Get() == this) visible->Paint(painter);
  }
  painter.change = before;
}

std::vector<Effect::Particle> Effect::Particles() const {
  std::vector<Particle> particles;
  if (!recipe_ || isOver_) return particles;
  for (const EffectSprite& sprite : frame_.sprites) {
    if (sprite.layer->kind != EffectLayer::Kind::Texture) continue;
    auto layer = uint32_t(sprite.layer - recipe_->layers.data());
    Vec3 place = Owner().ToWorld(Vec3(sprite.place * scale, 0));
    particles.push_back({layer * 1000 + uint32_t(sprite.particle), place, sprite.colour});
  }
  return particles;
}

std::size_t Effect::MostParticles() const {
  std::size_t count = 0;
  for (auto& layer : recipe_ ? recipe_->layers : std::vector<EffectLayer>()) {
    if (layer.kind == EffectLayer::Kind::Texture) count += std::size_t(layer.count);
  }
  return count;
}

}
