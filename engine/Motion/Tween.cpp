/*
 * Carries out what the tween handles promise, by way of the states in TweenPool. The functions of
 * Tweens have the pool make a state and then fill it in; the setters look that state up again and
 * change it, and find nothing once the tween is over. A Sequence is itself such a state, with a
 * list of parts ordered by start. Each setter returns the same handle, so calls can be chained.
 */
#include "engine/Motion/Tween.h"

#include <algorithm>

#include "engine/Motion/TweenPool.h"

namespace engine {

namespace {

// Changes a tween that is not over yet.
template <class Change> Tween With(Tween tween, const Change& change) {
  if (TweenState* state = TweenPool::Get().Find(tween)) change(*state);
  return tween;
}

}

Tween Tween::SetEase(Ease ease) const {
  return With(*this, [&](TweenState& state) { state.ease = ease; });
}
Tween Tween::SetDelay(float seconds) const {
  return With(*this, [&](TweenState& state) { state.delay = seconds; });
}
Tween Tween::SetLoops(int count, Repeat repeat) const {
  // A count of 0 becomes 1, while Endless, being -1, passes unchanged.
  return With(*this, [&](TweenState& state) { state.loops = count ? count : 1, state.repeat = repeat; });
}
Tween Tween::SetOwner(Entity& owner) const {
  return With(*this, [&](TweenState& state) { state.owner = owner; });
}
Tween Tween::InRealTime() const {
  return With(*this, [](TweenState& state) { state.isReal = true; });
}
Tween Tween::OnStart(std::function<void()> call) const {
  return With(*this, [&](TweenState& state) { state.onStart = std::move(call); });
}
Tween Tween::OnEnd(std::function<void()> call) const {
  return With(*this, [&](TweenState& state) { state.onEnd = std::move(call); });
}
Tween Tween::OnKill(std::function<void()> call) const {
  return With(*this, [&](TweenState& state) { state.onKill = std::move(call); });
}
Tween Tween::Pause() const {
  return With(*this, [](TweenState& state) { state.isPaused = true; });
}
Tween Tween::Resume() const {
  return With(*this, [](TweenState& state) { state.isPaused = false; });
}

void Tween::Kill(bool complete) const {
  auto& pool = TweenPool::Get();
  if (TweenState* state = pool.Find(*this)) pool.Kill(*state, complete);
}

bool Tween::IsActive() const { return TweenPool::Get().Find(*this); }
bool Tween::IsPlaying() const {
  TweenState* state = TweenPool::Get().Find(*this);
  return state && !state->isPaused;
}

// It begins with no length and grows as parts go in. Linear keeps the parts at the times they were
// given; another ease would bend the whole timeline.
Sequence::Sequence(Entity& owner) : Tween(TweenPool::Get().Make(owner, TweenState::Kind::Sequence, 0)) {
  SetEase(Ease::Linear);
}

Sequence Sequence::Append(Tween part) const {
  // The present length is where the last of the earlier parts or waits ends.
  if (TweenState* state = TweenPool::Get().Find(*this)) Insert(float(state->seconds), part);
  return *this;
}

Sequence Sequence::Join(Tween part) const {
  if (TweenState* state = TweenPool::Get().Find(*this)) Insert(float(state->lastStart), part);
  return *this;
}

Sequence Sequence::Insert(float seconds, Tween part) const {
  auto& pool = TweenPool::Get();
  TweenState *state = pool.Find(*this), *added = pool.Find(part);
  // Nothing is added when either tween is over, or when a sequence is put into itself.
  if (!state || !added || state == added) return *this;
  added->isPart = true;
  added->start = state->lastStart = seconds;
  // The upper bound places a part behind others with the same start, so those keep the order in
  // which they were put in.
  auto place = std::ranges::upper_bound(state->parts, added->start, {}, &TweenState::start);
  state->parts.insert(place, added);
  // A short part beside a longer one doesn't shorten the sequence. The length is read only now, so
  // the part must be fully set up before it goes in.
  state->seconds = std::max(state->seconds, added->start + added->Length());
  return *this;
}

Sequence Sequence::Wait(float seconds) const {
  // After a part of 0.2 seconds, Wait(2) sets lastStart to 0.2 and the length to 2.2. A following
  // Join thus starts with the wait, an Append after it.
  With(*this, [&](TweenState& state) { state.lastStart = state.seconds, state.seconds += seconds; });
  return *this;
}

Sequence Sequence::Call(std::function<void()> call) const {
  TweenState* state = TweenPool::Get().Find(*this);
  // The call belongs to the sequence's owner, so without one nothing is added.
  return state && state->owner ? Append(Tweens::Call(*state->owner, std::move(call))) : *this;
}

void KillTweens(const Entity& entity, bool complete) { TweenPool::Get().KillAll(entity, complete); }

Tween Tweens::To(Entity& target, const Movable& movable, Vec4 end, float seconds, uint8_t axes) {
  Tween tween = TweenPool::Get().Make(target, TweenState::Kind::To, seconds);
  // Only the address of the movable is kept, so it must outlive the tween, as the static ones in
  // Measures do. Axes of 5, bits 1 and 4, move the first and third number.
  return With(tween, [&](TweenState& state) { state.movable = &movable, state.to = end, state.axes = axes; });
}

Tween Tweens::Add(Entity& target, const Movable& movable, Vec4 way, float seconds) {
  Tween tween = TweenPool::Get().Make(target, TweenState::Kind::Add, seconds);
  // Here `to` holds the way to add, not a place to reach.
  return With(tween, [&](TweenState& state) { state.movable = &movable, state.to = way; });
}

Tween Tweens::Turn(Entity& target, const Movable& movable, Vec4 end, float seconds) {
  Tween tween = TweenPool::Get().Make(target, TweenState::Kind::Turn, seconds);
  return With(tween, [&](TweenState& state) { state.movable = &movable, state.to = end; });
}

Tween Tweens::Shake(Entity& target, const Movable& movable, Vec4 strength, float seconds, ShakeStyle style) {
  // The even ease is set before the handle is returned, so a SetEase by the caller still replaces
  // it.
  Tween tween = TweenPool::Get().Make(target, TweenState::Kind::Shake, seconds).SetEase(Ease::Linear);
  return With(tween,
              [&](TweenState& state) { state.movable = &movable, state.to = strength, state.shake = style; });
}

Tween Tweens::Count(Entity& owner, float from, float to, float seconds, std::function<void(float)> step) {
  Tween tween = TweenPool::Get().Make(owner, TweenState::Kind::Count, seconds);
  return With(tween,
              [&](TweenState& state) { state.from.x = from, state.to.x = to, state.step = std::move(step); });
}

Tween Tweens::Call(Entity& owner, std::function<void()> call) {
  // The call is the OnEnd of a tween without length, so another OnEnd on the returned handle would
  // replace it.
  return TweenPool::Get().Make(owner, TweenState::Kind::Call, 0).OnEnd(std::move(call));
}

}
