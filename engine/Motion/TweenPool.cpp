/*
 * Keeps tween states in slots and moves them on once a frame. Make takes a free state and puts a
 * handle to it in the running list; Run adds the frame's time, has Place work out pass and share,
 * and Apply writes the value. Sequences go from Place through PlaceParts and Sweep, which call
 * Place again for their parts. A tween that ends is only marked over and queued, and Reuse empties
 * it once `depth_` is back at 0, since callbacks may still be using it.
 */
#include "engine/Motion/TweenPool.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

#include <glm/gtc/quaternion.hpp>

#include "engine/Core/Loop.h"

namespace engine {

namespace {

// The same number from 0 to 1 for the same shake and swing.
float Dice(uint32_t seed, uint32_t number) {
  uint32_t x = seed * 0x9E3779B9u ^ number * 0x85EBCA6Bu;
  x = (x ^ x >> 15) * 0x2C1B3C6Du;
  x = (x ^ x >> 12) * 0x297A2D39u;
  // The upper 24 bits fit a float exactly, so the result stays below 1.
  return float((x ^ x >> 15) >> 8) / float(1 << 24);
}

// Where a shaken thing stands: it runs from the end of one swing to the end of the next, which lies roughly
// on the other side.
Vec4 Swing(const TweenState& state, float share, int pass) {
  // Whole swings in one pass, at least one: a vibrato of 10 over 0.25 seconds gives 2.
  float count = std::max(1.0f, std::floor(state.shake.vibrato * float(state.seconds)));
  float now = share * count;
  // The generation is mixed in so that the next tween in the same slot shakes differently.
  uint32_t seed = state.slot + state.generation * 7919;
  auto end = [&](float swing) -> Vec4 {
    uint32_t number = uint32_t(pass) * uint32_t(count) + uint32_t(swing);
    // The very first and the very last end are the resting place. With one loop of 5 swings,
    // numbers 0 and 5 give zero, so the shake neither starts nor stops with a jump. Endless loops
    // have only the first.
    if (!number || (state.loops > 0 && number >= uint32_t(state.loops) * uint32_t(count))) return Vec4(0);
    float miss = (Dice(seed, number) * 2 - 1) * state.shake.randomness;
    // Each swing turns half a circle further, give or take up to `randomness` degrees.
    float angle = (Dice(seed, 0) * 360 + 180 * float(number) + miss) * std::numbers::pi_v<float> / 180;
    float strength = state.shake.fades ? 1 - swing / count : 1;
    float depth = Dice(seed, number + 77) * 2 - 1;
    return state.to * strength * Vec4(std::cos(angle), std::sin(angle), depth, depth);
  };
  float swing = std::floor(now);
  Vec4 from = end(swing);
  return from + (end(swing + 1) - from) * Eased(Ease::OutQuad, now - swing);
}

}

TweenPool& TweenPool::Get() {
  // Never deleted, so it outlasts every other static object.
  static auto* pool = new TweenPool;
  return *pool;
}

TweenState* TweenPool::Find(Tween tween) {
  // States begin at generation 1, which leaves 0 for a handle that names no tween.
  if (!tween.generation_) return nullptr;
  TweenState& state = states_[tween.slot_];
  return state.generation == tween.generation_ && !state.isOver ? &state : nullptr;
}

Tween TweenPool::Make(Entity& target, TweenState::Kind kind, float seconds) {
  if (hook_.expired()) {
    // The loop forgets its systems when it is reset.
    auto hook = std::make_shared<int>();
    // Only the system's lambda keeps the pointer alive. Once the loop drops it, the weak one
    // expires and the next Make registers Run again.
    hook_ = hook;
    Loop::On(Phase::Tweens, [this, hook] { Run(); });
  }
  if (free_.empty()) {
    // A deque leaves its elements in place as it grows, so pointers and references to states stay
    // good.
    TweenState& added = states_.emplace_back();
    added.slot = uint32_t(states_.size() - 1);
    free_.push_back(&added);
  }
  TweenState& state = *free_.back();
  free_.pop_back();
  state.kind = kind;
  state.seconds = std::max(seconds, 0.0f);
  state.owner = state.target = target;
  Tween tween;
  tween.slot_ = state.slot;
  tween.generation_ = state.generation;
  running_.push_back(tween);
  return tween;
}

void TweenPool::Run() {
  // Holds back Reuse, which a Kill inside a callback would otherwise run while this loop still
  // uses the state.
  ++depth_;
  // What callbacks add starts in the next frame.
  for (std::size_t i = 0, count = running_.size(); i < count; ++i) {
    TweenState* state = Find(running_[i]);
    if (!state || state->isPart || state->isPaused) continue;
    // With its owner gone, a tween ends without calling onEnd or onKill.
    if (!state->owner.Lives()) {
      Free(*state);
      continue;
    }
    state->time += double(state->isReal ? Loop::RealDelta() : Loop::Delta());
    Loop::Guard("a tween", [&] {
      // Infinite for endless loops, which therefore don't reach Finish.
      double length = state->Length();
      Place(*state, std::min(state->time, length));
      // The placing may have run a callback that killed this very tween.
      if (state->time >= length && !state->isOver) Finish(*state);
    });
  }
  --depth_;
  // Parts leave the list here because their sequence moves them from now on.
  std::erase_if(running_, [this](Tween tween) {
    TweenState* state = Find(tween);
    return !state || state->isPart;
  });
  Reuse();
}

void TweenPool::Place(TweenState& state, double time) {
  if (state.isPart && !state.owner.Lives()) {
    state.isOver = true;
    return;
  }
  time -= state.delay;
  // Before the delay is over nothing is written. A tween that has begun and is taken back into its
  // delay is held at its start instead.
  if (time < 0 && !state.hasBegun) return;
  time = std::max(time, 0.0);
  if (!state.hasBegun) {
    state.hasBegun = true;
    // Read when the movement begins, not in Make, so a delayed tween sets out from wherever its
    // target is by then.
    if (state.movable && state.target.Lives()) state.from = state.movable->read(*state.target);
    if (state.onStart) state.onStart();
    if (state.isOver) return;
  }
  if (state.kind == TweenState::Kind::Call) return;
  if (state.kind == TweenState::Kind::Sequence) return PlaceParts(state, time);
  double passes = state.seconds > 0 ? time / state.seconds : 1;
  int pass = int(std::floor(passes));
  // At the exact end of 3 loops of 1 second, `passes` is 3: the pass is held at 2 and the share
  // comes out as 1, not as 0 of a fourth pass.
  if (state.loops > 0) pass = std::min(pass, state.loops - 1);
  float share = state.seconds > 0 ? std::min(float(passes - pass), 1.0f) : 1;
  // Turned round before easing, so the way back retraces the same curve.
  if (state.repeat == Repeat::BackAndForth && pass % 2) share = 1 - share;
  Apply(state, Eased(state.ease, share), pass);
}

void TweenPool::Apply(TweenState& state, float share, int pass) {
  if (state.kind == TweenState::Kind::Count) {
    return state.step(state.from.x + (state.to.x - state.from.x) * share);
  }
  if (!state.target.Lives()) return;
  Entity& target = *state.target;
  Vec4 value;
  switch (state.kind) {
  case TweenState::Kind::Add:
    // Takes off what the last step added and puts on the new amount, which keeps changes made by
    // others. At 5, with `to` 10 and a share going from 0.2 to 0.3, it writes 5 + 3 - 2 = 6.
    value = state.movable->read(target) + state.to * share - state.added;
    state.added = state.to * share;
    break;
  case TweenState::Kind::Turn: {
    // The Vec4 holds x, y, z, w, but the constructor wants w first.
    Quat from(state.from.w, state.from.x, state.from.y, state.from.z);
    Quat to(state.to.w, state.to.x, state.to.y, state.to.z);
    Quat now = glm::slerp(from, to, share);
    value = {now.x, now.y, now.z, now.w};
    break;
  }
  case TweenState::Kind::Shake: value = state.from + Swing(state, share, pass); break;
  default: value = state.from + (state.to - state.from) * share;
  }
  if (state.axes != 15) {
    // Axes outside the mask get their present value back, so separate tweens can move x and y of
    // one object.
    Vec4 present = state.movable->read(target);
    for (int axis = 0; axis < 4; ++axis) {
      if (!(state.axes >> axis & 1)) value[axis] = present[axis];
    }
  }
  state.movable->write(target, value);
}

void TweenPool::PlaceParts(TweenState& state, double time) {
  double seconds = state.seconds;
  // Limited before the cast, as a larger number would not fit an int.
  int pass = seconds > 0 ? int(std::min(time / seconds, 1e9)) : 0;
  if (state.loops > 0) pass = std::min(pass, state.loops - 1);
  auto isBack = [&](int pass) { return state.repeat == Repeat::BackAndForth && pass % 2; };
  while (state.pass < pass && !state.isOver) {
    // Finishes the pass being left, so that its remaining parts still reach their ends and call
    // onEnd.
    Sweep(state, isBack(state.pass) ? 0 : seconds);
    if (state.repeat == Repeat::FromStart) Sweep(state, 0);
    // A late frame makes a larger step: whole rounds that it missed are left out.
    state.pass += 1 + (pass - state.pass - 1) / 2 * 2;
  }
  // Happens when an outer sequence runs backwards: each pass is taken to its beginning before the
  // one before it is entered.
  while (state.pass > pass && !state.isOver) {
    Sweep(state, isBack(state.pass) ? seconds : 0);
    if (state.repeat == Repeat::FromStart) Sweep(state, seconds);
    --state.pass;
  }
  if (state.isOver) return;
  // Pass 0 skips the product, since 0 times an infinite length is not a number.
  double head = pass ? time - pass * seconds : time;
  Sweep(state, isBack(pass) ? seconds - head : head);
}

void TweenPool::Sweep(TweenState& sequence, double head) {
  // An unmoved head counts as forward, so parts that start at 0 begin at time 0.
  bool isForward = head >= sequence.head;
  sequence.head = head;
  if (isForward) {
    for (std::size_t i = 0; i < sequence.parts.size() && !sequence.isOver; ++i) {
      TweenState& part = *sequence.parts[i];
      // Relies on the parts being sorted by start.
      if (part.start > head) break;
      if (part.isDone || part.isOver) continue;
      double length = part.Length();
      // A part with start 1 and length 2 is done at head 3.5 and is placed at 2, its exact end.
      // From then on it is skipped until a backward sweep clears the flag.
      part.isDone = head - part.start >= length;
      Place(part, std::min(head - part.start, length));
      if (part.isDone && part.onEnd && !part.isOver) part.onEnd();
    }
  } else {
    // Last part first: where several move the same thing, the earliest has the final word, as it
    // had at the beginning.
    for (std::size_t i = sequence.parts.size(); i-- > 0 && !sequence.isOver;) {
      TweenState& part = *sequence.parts[i];
      if (!part.hasBegun || part.isOver || part.start + part.Length() < head) continue;
      part.isDone = false;
      Place(part, std::max(head - part.start, 0.0));
    }
  }
}

void TweenPool::Finish(TweenState& state) {
  // Taken out first, so the callback runs when the tween is already over and its handle finds
  // nothing.
  auto onEnd = std::move(state.onEnd);
  Free(state);
  if (onEnd) onEnd();
}

void TweenPool::Kill(TweenState& state, bool complete) {
  ++depth_;
  // Emptied at once, so that a second Kill from within a callback can't call it again.
  auto onKill = std::exchange(state.onKill, nullptr);
  // Endless loops have no end to jump to, so they are dropped where they stand.
  if (complete && state.loops > 0 && state.owner.Lives()) {
    Place(state, state.Length());
    if (!state.isOver) Finish(state);
  } else {
    Restore(state);
    Free(state);
  }
  // The owner can still be read because `depth_` keeps the state from being emptied.
  if (onKill && state.owner.Lives()) Loop::Guard("a tween", onKill);
  --depth_;
  Reuse();
}

void TweenPool::KillAll(const Entity& entity, bool complete) {
  for (std::size_t i = 0, count = running_.size(); i < count; ++i) {
    TweenState* state = Find(running_[i]);
    if (!state || state->isPart) continue;
    if (state->owner.Get() == &entity || state->target.Get() == &entity) Kill(*state, complete);
  }
}

void TweenPool::Restore(TweenState& state) {
  for (TweenState* part : state.parts) Restore(*part);
  // Other kinds stay where they are; only an unfinished shake is put back to its resting place.
  bool isShaken = state.kind == TweenState::Kind::Shake && state.hasBegun && !state.isDone;
  if (isShaken && state.target.Lives()) state.movable->write(*state.target, state.from);
}

void TweenPool::Free(TweenState& state) {
  if (state.isOver) return;
  state.isOver = true;
  // A part's memory belongs to its sequence.
  if (state.isPart) return;
  leaving_.push_back(&state);
}

void TweenPool::Reuse() {
  if (depth_) return;
  // Letting go of a callback may end what it held, and with it further tweens.
  for (std::size_t i = 0; i < leaving_.size(); ++i) {
    TweenState& state = *leaving_[i];
    // Parts join the same queue, so nested sequences are emptied level by level.
    leaving_.insert(leaving_.end(), state.parts.begin(), state.parts.end());
    uint32_t slot = state.slot, generation = state.generation + 1;
    // Moved aside and handed back empty, because the reset below would throw away the vector's
    // memory.
    auto parts = std::move(state.parts);
    parts.clear();
    state = {};
    state.slot = slot, state.generation = generation, state.parts = std::move(parts);
    free_.push_back(&state);
  }
  leaving_.clear();
}

}
