#pragma once

// Lets values move by themselves. Tweens.h and UiTweens.h have the movements:
//
//   MoveTo(panel, {0, 40, 0}, 0.3f).SetEase(Ease::OutBack);
//   Sequence(panel).Append(ScaleTo(icon, 1, 0.2f)).Wait(2).Call([] { Toast::Close(); }).SetLoops(Endless);
//   co_await FadeTo(veil, 0, 0.15f);   // in a routine
//
// A tween starts in the frame in which it was made, from wherever its target then stands, and goes on while
// the target is hidden. It belongs to its target, unless another owner is named, and ends with it: nothing
// that it would have called is called any more.
//
// A Tween is only a handle. It may be dropped, copied and kept; when the tween is over it does nothing.

#include <cstdint>
#include <functional>

#include "engine/Core/Routine.h"
#include "engine/Core/Vectors.h"
#include "engine/Motion/Ease.h"

namespace engine {

class Entity;
class TweenPool;

ENUM(Repeat, FromStart, BackAndForth)
inline constexpr int Endless = -1;

class Tween {
public:
  Tween() = default;

  // These belong right behind the call that makes the tween.
  Tween SetEase(Ease ease) const;
  Tween SetDelay(float seconds) const;
  // How often the movement is made, or Endless.
  Tween SetLoops(int count, Repeat repeat = Repeat::FromStart) const;
  Tween SetOwner(Entity& owner) const;
  // Goes on when the game's time is held back.
  Tween InRealTime() const;
  // When the first movement begins, after the delay; and after the last.
  Tween OnStart(std::function<void()> call) const;
  Tween OnEnd(std::function<void()> call) const;
  // After Kill or KillTweens has ended it, completed or not.
  Tween OnKill(std::function<void()> call) const;

  Tween Pause() const;
  Tween Resume() const;
  // Ends it where it stands, without OnEnd; what only shook returns to its place. Completed, everything that
  // is still to come happens now; an endless one can't be completed.
  void Kill(bool complete = false) const;

  // Not over yet; and neither paused.
  bool IsActive() const;
  bool IsPlaying() const;

protected:
  friend class TweenPool;
  uint32_t slot_ = 0, generation_ = 0;
};

// Tweens one after the other or side by side. What is put in no longer runs by itself; its own start is read
// when its turn comes. Parts are told once, before the sequence begins.
class Sequence : public Tween {
public:
  explicit Sequence(Entity& owner);

  // After all that was put in so far.
  Sequence Append(Tween part) const;
  // Together with the last part.
  Sequence Join(Tween part) const;
  // So many seconds after the sequence's start.
  Sequence Insert(float seconds, Tween part) const;
  Sequence Wait(float seconds) const;
  // Calls are made on the way forward only.
  Sequence Call(std::function<void()> call) const;
};

// Ends all tweens that belong to an object or component, or move it.
void KillTweens(const Entity& entity, bool complete = false);

inline auto operator co_await(Tween tween) {
  return Until([tween] { return !tween.IsActive(); });
}

// What a tween changes: up to four numbers that an entity can be asked for and given. For new kinds of
// movement.
struct Movable {
  Vec4 (*read)(const Entity& target);
  void (*write)(Entity& target, const Vec4& numbers);
};

struct ShakeStyle {
  // Swings a second.
  float vibrato = 10;
  // Degrees by which a swing may miss the opposite direction of the one before.
  float randomness = 90;
  bool fades = true;
};

class Tweens {
public:
  // The numbers of `axes` (bits from 1 on) go to `end`.
  static Tween To(Entity& target, const Movable& movable, Vec4 end, float seconds, uint8_t axes = 15);
  // Adds `way` to whatever else moves the same numbers.
  static Tween Add(Entity& target, const Movable& movable, Vec4 way, float seconds);
  // The numbers are a rotation (x, y, z, w), turned the short way.
  static Tween Turn(Entity& target, const Movable& movable, Vec4 end, float seconds);
  // Swings about the present place, up to `strength` for each number.
  static Tween Shake(Entity& target, const Movable& movable, Vec4 strength, float seconds, ShakeStyle style);
  // Calls `step` with each number from `from` to `to`.
  static Tween Count(Entity& owner, float from, float to, float seconds, std::function<void(float)> step);
  static Tween Call(Entity& owner, std::function<void()> call);
};

}
