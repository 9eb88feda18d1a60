#pragma once

// Plays the clips of a controller on its object and all below it. Each layer is in one state at a time;
// parameters and ended clips lead from one to the next, and Play goes to any at once.
//
// A layer's first state is chosen when the frame's animators run, so what is set right after showing an
// object still counts. Hiding and showing the object starts all again, parameters included.

#include <optional>

#include "base/Event.h"
#include "engine/Core/Object.h"
#include "engine/Motion/Controller.h"
#include "engine/Motion/MemberPath.h"

namespace engine {

// Plays the rows of a clip that name no member: a figure's joints.
class PosePlayer {
public:
  virtual ~PosePlayer() = default;
  // `isNew`: the clip has just begun.
  virtual void Show(const Clip& clip, float seconds, bool isNew) = 0;
};

class Animator : public Component {
public:
  // None: the animator does nothing.
  std::shared_ptr<Controller> controller;
  float speed = 1;
  // Which form of the clips it plays: "wolf" takes "Walk.wolf" before "Walk".
  std::string kind;
  FIELDS(controller, speed, kind)

  // From its beginning, or, unless `restarts`, only if it isn't playing. An unknown state changes nothing.
  void Play(std::string_view state, int layer = 0, bool restarts = true);
  // For clips and templates: starts a state of the first layer.
  void PlayState(std::string state) { Play(state); }
  OPERATIONS(PlayState)

  void SetFlag(std::string_view name, bool value) { SetNumber(name, value); }
  void SetTrigger(std::string_view name) { SetNumber(name, 1); }
  void SetNumber(std::string_view name, float value);
  // 0 for an unknown one.
  float GetNumber(std::string_view name) const;

  struct Playing {
    std::string_view state;
    // Passes of the clip: 1 at its end, and on from there.
    float time = 0;
    // None for a state without one.
    const Clip* clip = nullptr;
  };
  // An empty name before the first state is chosen.
  Playing Current(int layer = 0) const;
  bool IsIn(std::string_view state, int layer = 0) const { return Current(layer).state == state; }
  // Seconds; 0 when there is no such clip.
  float ClipLength(std::string_view clip) const;

  // Raised with each event that is only a word.
  base::Event<const std::string&> happened;

  void OnEnabled() override;
  void OnDisabled() override;
  void OnFieldsWritten() override { Reset(); }

private:
  struct Layer {
    const Controller::State* state = nullptr;
    const Clip* clip = nullptr;
    double seconds = 0;
    // The clip has not been shown yet.
    bool isNew = false;
    std::vector<MemberPath> members;
    // Rows that lead nowhere are left out; those for a pose too.
    std::vector<const Clip::Row*> rows;
  };

  static void Run();
  void Reset();
  void Step();
  void Enter(Layer& layer, const Controller::State& state);
  bool Leave(Layer& layer, const std::vector<Controller::State>& states);
  bool Holds(const Controller::Condition& condition) const;
  void Show(Layer& layer, double from);
  void Raise(const Clip& clip, double from, double to, bool isFirst);

  // The controller that the rest belongs to.
  std::shared_ptr<Controller> playing_;
  std::vector<Layer> layers_;
  std::vector<float> parameters_;
};

}
