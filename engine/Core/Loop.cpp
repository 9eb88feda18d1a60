/*
 * Drives the frame and keeps the lists that decide which components take part in it, all in one
 * State behind Now(). Components enter through Register, are started by StartNew and are called by
 * the walks in RunFrame, while Unregister leaves gaps that the walks close. TearDownLater only
 * queues what was destroyed, and TearDownDead frees it near the frame's end.
 */
#include "engine/Core/Loop.h"

#include <array>

#include "base/Clock.h"
#include "base/Log.h"
#include "engine/Core/Scenes.h"
#include "engine/Core/Scheduler.h"

namespace engine {

namespace {

// A list of components that may lose members while it is walked.
struct Roll {
  // A component's place member is its index here. Null marks one that has left.
  std::vector<Component*> items;
  bool hasGaps = false;
};

struct State {
  std::array<std::vector<std::function<void()>>, base::EnumEntries<Phase>.size()> systems;
  Roll frame, late;
  // Handles, since a component may be destroyed and freed before its turn to start comes.
  std::vector<Handle<Component>> starting;
  std::vector<Object*> deadObjects;
  std::vector<Component*> deadComponents;
  Object* sceneRoot = nullptr;
  Object* lastingRoot = nullptr;
  double time = 0;
  float delta = 0, realDelta = 0, timeScale = 1;
  uint64_t frameNumber = 1;
  bool draws = true;
};

State& Now() {
  // Allocated and never deleted, so destructors of other statics can still reach it when the
  // program ends.
  static auto* state = new State;
  return *state;
}

void RunSystems(Phase phase) {
  auto& systems = Now().systems[std::size_t(phase)];
  for (std::size_t i = 0; i < systems.size(); ++i) Loop::Guard(base::EnumName(phase), systems[i]);
}

}

void Loop::On(Phase phase, std::function<void()> system) {
  Now().systems[std::size_t(phase)].push_back(std::move(system));
}

void Loop::RunFrame(double seconds) {
  State& now = Now();
  ++now.frameNumber;
  now.realDelta = float(seconds);
  // With a time scale of 0.5, a step of 0.04 seconds gives a delta of 0.02 and leaves realDelta at
  // 0.04. A scale of 0 stops game time while frames go on.
  now.delta = float(seconds * now.timeScale);
  now.time += seconds * now.timeScale;

  // Members: the place in the list, and the callback. Only what has started takes part.
  auto walk = [](Roll& roll, int Component::* place, void (Component::*callback)()) {
    // The count is taken beforehand, so components that register during the walk wait for the next
    // one. The entry is read anew at each step because a callback may have set it to null.
    for (std::size_t i = 0, count = roll.items.size(); i < count; ++i) {
      Component* component = roll.items[i];
      if (component && component->started_) Guard("a component's frame", [&] { (component->*callback)(); });
    }
    // Gaps are closed only after the walk, as moving entries during it would skip some. From A,
    // null, C the last one moves from place 2 to 1, and its place member must follow or Unregister
    // would clear a neighbour.
    if (!roll.hasGaps) return;
    std::erase(roll.items, nullptr);
    for (std::size_t i = 0; i < roll.items.size(); ++i) roll.items[i]->*place = int(i);
    roll.hasGaps = false;
  };

  RunSystems(Phase::Input);
  RunSystems(Phase::Jobs);
  Scenes::TakeOver();
  StartNew();
  RunSystems(Phase::Frame);
  walk(now.frame, &Component::framePlace_, &Component::OnFrame);
  detail::Scheduler::Get().Step(false);
  RunSystems(Phase::Tweens);
  RunSystems(Phase::Animators);
  // Starts what appeared during the phases since the first call, so that it already gets its
  // OnLate in this frame.
  StartNew();
  RunSystems(Phase::Late);
  walk(now.late, &Component::latePlace_, &Component::OnLate);
  RunSystems(Phase::Layout);
  detail::Scheduler::Get().Step(true);
  // Comes after the last routines of the frame, which may still hold handles to what was
  // destroyed, and before drawing.
  TearDownDead();
  if (now.draws) RunSystems(Phase::Draw);
}

bool Loop::ShouldDraw() { return Now().draws; }
void Loop::SetDrawing(bool drawing) { Now().draws = drawing; }
double Loop::Time() { return Now().time; }
float Loop::Delta() { return Now().delta; }
double Loop::RealTime() { return base::Clock::Steady().TotalSeconds(); }
float Loop::RealDelta() { return Now().realDelta; }
void Loop::SetTimeScale(float scale) { Now().timeScale = scale; }
uint64_t Loop::FrameNumber() { return Now().frameNumber; }

void Loop::Guard(std::string_view doing, const std::function<void()>& work) {
  try {
    work();
  } catch (...) {
    base::Log::CurrentException(doing);
  }
}

Object* Loop::Find(std::string_view name) {
  Object* found = nullptr;
  for (Object* root : Roots()) {
    root->Walk(false, [&](Object& object) {
      // The root's own name is skipped, so a search for "Scene" can only find an object of the
      // game.
      if (!found && object.Name() == name && !object.isRoot_) found = &object;
    });
  }
  return found;
}

std::vector<Object*> Loop::FindByTag(std::string_view tag) {
  std::vector<Object*> found;
  for (Object* root : Roots()) {
    root->Walk(false, [&](Object& object) {
      if (object.tag == tag) found.push_back(&object);
    });
  }
  return found;
}

// Creates a root that doesn't exist yet, so neither pointer is null.
std::vector<Object*> Loop::Roots() { return {&SceneRoot(), &LastingRoot()}; }

Object& Loop::SceneRoot() {
  auto& root = Now().sceneRoot;
  if (!root) {
    root = new Object("Scene");
    // Set by hand, because a root has no parent from which UpdateActive could take its state and
    // never goes through WakeUp.
    root->isRoot_ = root->active_ = true;
  }
  return *root;
}

Object& Loop::LastingRoot() {
  auto& root = Now().lastingRoot;
  if (!root) {
    root = new Object("Lasting");
    root->isRoot_ = root->active_ = true;
  }
  return *root;
}

void Loop::Register(Component& component) {
  State& now = Now();
  auto enter = [&](Roll& roll, int& place) {
    place = int(roll.items.size());
    roll.items.push_back(&component);
  };
  if (component.Type().hasFrame) enter(now.frame, component.framePlace_);
  if (component.Type().hasLate) enter(now.late, component.latePlace_);
  // A component that has been started before only returns to the rolls; OnStarted doesn't run
  // again.
  if (!component.started_) now.starting.emplace_back(component);
}

void Loop::Unregister(Component& component) {
  State& now = Now();
  auto leave = [&](Roll& roll, int& place) {
    if (place < 0) return;
    // Clears the entry instead of erasing it, so the indexes of the others hold, even in the
    // middle of a walk. The place of -1 makes a second call do nothing.
    roll.items[std::size_t(place)] = nullptr;
    roll.hasGaps = true;
    place = -1;
  };
  leave(now.frame, component.framePlace_);
  leave(now.late, component.latePlace_);
}

void Loop::TearDownLater(Component& component) { Now().deadComponents.push_back(&component); }
void Loop::TearDownLater(Object& object) { Now().deadObjects.push_back(&object); }

void Loop::StartNew() {
  auto& starting = Now().starting;
  // Goes by index and asks for the size each time, since OnStarted may register more components,
  // which then start in the same pass.
  for (std::size_t i = 0; i < starting.size(); ++i) {
    Component* component = starting[i].Get();
    if (!component || component->IsDestroyed() || !component->running_ || component->started_) continue;
    // Set before the callback, so a component that throws in OnStarted counts as started and isn't
    // tried again.
    component->started_ = true;
    Guard("starting a component", [&] { component->OnStarted(); });
  }
  starting.clear();
}

void Loop::TearDownDead() {
  State& now = Now();
  // Last callbacks may destroy more.
  while (!now.deadObjects.empty() || !now.deadComponents.empty()) {
    // The lists are taken out whole, so callbacks can queue more without disturbing these loops.
    // The next round picks that up.
    auto objects = std::exchange(now.deadObjects, {});
    auto components = std::exchange(now.deadComponents, {});
    // All last callbacks of the round run before anything in it is freed, so they can still reach
    // each other's objects.
    for (Component* component : components) component->TearDown();
    for (Object* object : objects) object->TearDown();
    for (Component* component : components) {
      // Taken from its object first, because the object's destructor deletes the components that
      // it still lists. For the same reason components go before objects.
      std::erase(component->object_->components_, component);
      delete component;
    }
    for (Object* object : objects) delete object;
  }
}

void Loop::Reset() {
  State& now = Now();
  for (Object* root : Roots()) {
    // A copy, since Destroy takes each child out of the list that is being walked.
    auto children = root->Children();
    for (Object* child : children) child->Destroy();
  }
  TearDownDead();
  detail::Scheduler::Get().Reset();
  Scenes::Reset();
  delete now.sceneRoot;
  delete now.lastingRoot;
  now = State{};
}

}
