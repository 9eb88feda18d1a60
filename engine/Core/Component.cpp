#include "engine/Core/Component.h"

#include "engine/Core/Loop.h"
#include "engine/Core/Object.h"
#include "engine/Core/Scheduler.h"

namespace engine {

void Component::SetEnabled(bool enabled) {
  if (enabled_ == enabled) return;
  enabled_ = enabled;
  if (IsDestroyed() || !object_->IsActive()) return;
  SetRunning(enabled);
}

void Component::StopRoutines() { detail::Scheduler::Get().StopAll(*this); }

// The object is shown: create the component if that has not happened yet, then enable it.
void Component::Wake() {
  if (IsDestroyed()) return;
  if (!created_) {
    created_ = true;
    Loop::Guard("creating a component", [&] { OnCreated(); });
    // Whoever ends itself there has never been, and is told of no end either.
    if (IsDestroyed()) created_ = false;
  }
  if (enabled_ && !IsDestroyed() && object_->IsActive()) SetRunning(true);
}

void Component::SetRunning(bool running) {
  if (running_ == running) return;
  running_ = running;
  Object::NoteChange();
  if (running) {
    Loop::Register(*this);
    Loop::Guard("enabling a component", [&] { OnEnabled(); });
  } else {
    Loop::Unregister(*this);
    StopRoutines();
    Loop::Guard("disabling a component", [&] { OnDisabled(); });
  }
}

void Component::Destroy() {
  if (IsDestroyed()) return;
  MarkDestroyed();
  StopRoutines();
  Loop::Unregister(*this);
  Loop::TearDownLater(*this);
  Object::NoteChange();
}

// The last callbacks, at the end of the frame in which the component was destroyed.
void Component::TearDown() {
  if (isTornDown_) return;
  isTornDown_ = true;
  if (running_) {
    running_ = false;
    Loop::Guard("disabling a component", [&] { OnDisabled(); });
  }
  if (created_) Loop::Guard("destroying a component", [&] { OnDestroyed(); });
  ended_ = true;
  StopRoutines();
}

}
