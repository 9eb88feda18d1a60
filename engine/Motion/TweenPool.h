#pragma once

// Where tweens live and how they advance. A tween is placed at a time counted from its start, forwards or,
// inside a sequence that goes back, backwards; what it writes follows from that time alone. States keep their
// memory for the next tween, so a frame with thousands of them allocates nothing.

#include <deque>
#include <limits>
#include <memory>
#include <vector>

#include "engine/Core/Entity.h"
#include "engine/Motion/Tween.h"

namespace engine {

struct TweenState {
  enum class Kind : uint8_t { To, Add, Turn, Shake, Count, Call, Sequence };

  uint32_t slot = 0;
  // Grows when the tween is over, so that handles notice.
  uint32_t generation = 1;
  Kind kind = Kind::To;
  Ease ease = DefaultEase;
  Repeat repeat = Repeat::FromStart;
  uint8_t axes = 15;
  bool isReal = false, isPaused = false, isPart = false, isOver = false;
  // The movement has begun and `from` is known.
  bool hasBegun = false;
  // A part that has reached its end.
  bool isDone = false;
  int loops = 1;
  // One movement; for a sequence all its parts.
  double seconds = 0, delay = 0, time = 0;

  Handle<Entity> owner, target;
  const Movable* movable = nullptr;
  Vec4 from{0}, to{0}, added{0};
  ShakeStyle shake;
  std::function<void(float)> step;
  std::function<void()> onStart, onEnd, onKill;

  // In the order of their starts, which count from the sequence's.
  std::vector<TweenState*> parts;
  double start = 0, lastStart = 0;
  // Where the sequence stands in its present pass.
  double head = 0;
  int pass = 0;

  double Length() const {
    return loops < 0 ? std::numeric_limits<double>::infinity() : delay + seconds * loops;
  }
};

class TweenPool {
public:
  static TweenPool& Get();

  // Null when the tween is over.
  TweenState* Find(Tween tween);
  Tween Make(Entity& target, TweenState::Kind kind, float seconds);
  void Kill(TweenState& state, bool complete);
  void KillAll(const Entity& entity, bool complete);

private:
  void Run();
  void Place(TweenState& state, double time);
  void PlaceParts(TweenState& state, double time);
  void Sweep(TweenState& sequence, double head);
  void Apply(TweenState& state, float share, int pass);
  void Finish(TweenState& state);
  void Restore(TweenState& state);
  void Free(TweenState& state);
  void Reuse();

  std::deque<TweenState> states_;
  std::vector<TweenState*> free_;
  // Over, but a callback of theirs may still be on its way.
  std::vector<TweenState*> leaving_;
  std::vector<Tween> running_;
  std::weak_ptr<void> hook_;
  int depth_ = 0;
};

}
