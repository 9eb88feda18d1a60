#include "engine/Motion/Animator.h"

#include <algorithm>
#include <cmath>

#include "base/Log.h"
#include "base/Random.h"
#include "engine/Core/Loop.h"

namespace engine {

namespace {

struct Roster {
  std::vector<Handle<Animator>> animators;
  std::weak_ptr<void> hook;
};
Roster& All() {
  static auto* roster = new Roster;
  return *roster;
}

// Transitions that lead in a circle go on in the next frame.
constexpr int MostTransitions = 8;

}

void Animator::OnEnabled() {
  Reset();
  Roster& roster = All();
  if (roster.hook.expired()) {
    // The loop forgets its systems when it is reset.
    auto hook = std::make_shared<int>();
    roster.hook = hook;
    roster.animators.clear();
    Loop::On(Phase::Animators, [hook] { Run(); });
  }
  roster.animators.emplace_back(*this);
}

void Animator::OnDisabled() { std::erase(All().animators, Handle<Animator>(*this)); }

void Animator::Run() {
  // The list changes when events show and hide.
  auto animators = All().animators;
  for (auto& animator : animators) {
    if (animator.Lives() && animator->IsActive()) Loop::Guard("an animator", [&] { animator->Step(); });
  }
}

void Animator::Reset() {
  playing_ = controller;
  layers_.clear();
  parameters_.clear();
  if (!controller) return;
  layers_.resize(controller->Layers().size());
  for (auto& parameter : controller->Parameters()) parameters_.push_back(parameter.first);
}

void Animator::Play(std::string_view state, int layer, bool restarts) {
  if (controller != playing_) Reset();
  if (layer < 0 || std::size_t(layer) >= layers_.size()) return;
  auto& states = controller->Layers()[std::size_t(layer)].states;
  auto found = std::ranges::find(states, state, &Controller::State::name);
  Layer& played = layers_[std::size_t(layer)];
  if (found == states.end())
    return base::Log::Mistake(Owner().Name() + ": its animator has no state " + std::string(state));
  if (restarts || played.state != &*found) Enter(played, *found);
}

void Animator::SetNumber(std::string_view name, float value) {
  if (controller != playing_) Reset();
  auto place = controller ? controller->FindParameter(name) : std::nullopt;
  if (place) parameters_[*place] = value;
}

float Animator::GetNumber(std::string_view name) const {
  auto place = playing_ ? playing_->FindParameter(name) : std::nullopt;
  return place ? parameters_[*place] : 0;
}

Animator::Playing Animator::Current(int layer) const {
  if (layer < 0 || std::size_t(layer) >= layers_.size() || !layers_[std::size_t(layer)].state) return {};
  const Layer& played = layers_[std::size_t(layer)];
  return {played.state->name, float(played.seconds / (played.clip ? played.clip->seconds : 1)), played.clip};
}

float Animator::ClipLength(std::string_view clip) const {
  const Clip* found = controller ? controller->FindClip(clip, kind) : nullptr;
  return found ? found->seconds : 0;
}

void Animator::Enter(Layer& layer, const Controller::State& state) {
  layer = {.state = &state, .clip = controller->FindClip(state.clip, kind), .isNew = true};
  if (!layer.clip) return;
  if (state.startsAnywhere) layer.seconds = double(base::Random::Between(0.0f, layer.clip->seconds));
  for (auto& row : layer.clip->rows) {
    if (row.name.find(':') == row.name.npos) continue;
    try {
      layer.members.emplace_back(Owner(), row.name, row.count);
      layer.rows.push_back(&row);
    } catch (const std::invalid_argument& error) {
      base::Log::Mistake(Owner().Name() + ", " + layer.clip->name + ": " + error.what());
    }
  }
}

bool Animator::Holds(const Controller::Condition& condition) const {
  using enum Controller::Test;
  float value = parameters_[condition.parameter];
  switch (condition.test) {
  case Set: return value != 0;
  case Unset: return value == 0;
  case More: return value > condition.number;
  case Less: return value < condition.number;
  case Equal: return value == condition.number;
  case Other: return value != condition.number;
  }
  return false;
}

bool Animator::Leave(Layer& layer, const std::vector<Controller::State>& states) {
  double length = layer.clip ? layer.clip->seconds : 1;
  for (auto& transition : layer.state->transitions) {
    if (transition.waitsForEnd && layer.seconds < length) continue;
    if (!std::ranges::all_of(transition.conditions, [&](auto& one) { return Holds(one); })) continue;
    for (auto& condition : transition.conditions) {
      bool isTrigger =
          controller->Parameters()[condition.parameter].kind == Controller::ParameterKind::Trigger;
      if (isTrigger) parameters_[condition.parameter] = 0;
    }
    Enter(layer, states[transition.state]);
    return true;
  }
  return false;
}

void Animator::Step() {
  if (controller != playing_) Reset();
  auto kept = controller;
  for (std::size_t i = 0; i < layers_.size(); ++i) {
    auto& states = kept->Layers()[i].states;
    if (states.empty()) continue;
    Layer& layer = layers_[i];
    if (!layer.state) Enter(layer, states[0]);
    double from = layer.seconds;
    if (!layer.isNew) {
      float pace =
          layer.state->speedParameter ? parameters_[*layer.state->speedParameter] : layer.state->speed;
      layer.seconds = std::max(0.0, layer.seconds + double(Loop::Delta() * speed * pace));
    }
    // The end of a clip is still shown, and its events heard, before the next state begins.
    Show(layer, from);
    if (controller != kept || !layers_[i].state) return;
    for (int step = 0; step < MostTransitions && Leave(layers_[i], states); ++step) from = -1;
    if (from < 0) Show(layers_[i], layers_[i].seconds);
    if (controller != kept) return;
  }
}

void Animator::Show(Layer& layer, double from) {
  const Clip* clip = layer.clip;
  bool isNew = std::exchange(layer.isNew, false);
  if (!clip) return;
  double to = layer.seconds;
  float seconds = float(clip->loops ? std::fmod(to, clip->seconds) : std::min(to, double(clip->seconds)));
  if (auto* player = Owner().Get<PosePlayer>()) player->Show(*clip, seconds, isNew);
  for (std::size_t i = 0; i < layer.rows.size(); ++i) {
    const Clip::Row& row = *layer.rows[i];
    if (row.count) {
      layer.members[i].Write(row.NumbersAt(seconds));
    } else {
      layer.members[i].Write(row.WordAt(seconds), controller->Source());
    }
  }
  Raise(*clip, from, to, isNew);
}

void Animator::Raise(const Clip& clip, double from, double to, bool isFirst) {
  if (clip.events.empty()) return;
  auto book = controller;
  Handle<Animator> self(*this);
  auto raise = [&](double from, double to, bool isFirst) {
    for (auto& event : clip.events) {
      if (event.time > to || (isFirst ? event.time < from : event.time <= from)) continue;
      if (!self.Lives()) return;
      if (event.text.find('.') == event.text.npos) {
        happened(event.text);
      } else {
        Loop::Guard(event.text, [&] { CallOperation(Owner(), event.text); });
      }
    }
  };
  if (!clip.loops || to < from) return raise(from, to, isFirst);
  double pass = std::floor(from / clip.seconds) * clip.seconds;
  if (to - pass < clip.seconds) return raise(from - pass, to - pass, isFirst);
  // Over the end and on from the beginning; rounds that a late frame missed are left out.
  raise(from - pass, clip.seconds, isFirst);
  // A closed loop has the same event at both ends.
  bool isClosed = clip.events.back().time >= clip.seconds;
  raise(0, std::fmod(to, clip.seconds), !isClosed);
}

}
