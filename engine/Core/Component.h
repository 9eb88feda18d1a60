#pragma once

#include <cstdint>

#include "engine/Core/Entity.h"
#include "engine/Core/Routine.h"

namespace engine {

class Object;
class ComponentType;

// What an object does. A component answers the callbacks below, which come in this order:
//
// OnCreated and OnEnabled run inside the call that adds or copies the component, or when its object is first
// shown. OnStarted comes once, before the first frame in which the object is visible to the game. Then
// OnFrame and OnLate, each once a frame. OnDisabled follows within the call that hides, OnDestroyed at the
// end of the frame in which the component or its object was destroyed. A component that destroys itself or
// its object in OnCreated gets no further callback; in a later one, only OnDisabled and OnDestroyed.
class Component : public Entity {
public:
  ~Component() override = default;

  virtual void OnCreated() {}
  virtual void OnEnabled() {}
  virtual void OnStarted() {}
  virtual void OnFrame() {}
  virtual void OnLate() {}
  virtual void OnDisabled() {}
  virtual void OnDestroyed() {}
  // A template, a clip or a copy has written listed members.
  virtual void OnFieldsWritten() {}

  // The object that the component belongs to.
  Object& Owner() const { return *object_; }
  const ComponentType& Type() const { return *type_; }
  bool IsEnabled() const { return enabled_; }
  void SetEnabled(bool enabled);
  // Enabled, on an object that is shown under shown parents.
  bool IsActive() const { return running_; }

  // Runs the routine's first step now and one step a frame from then on, until it ends, the component is
  // disabled, hidden or destroyed, or the handle stops it. After OnDestroyed none begins any more.
  template <class T> Started<T> Start(Routine<T> routine) { return StartRoutine(std::move(routine), this); }
  void StopRoutines();

  // Removes the component from its object at the end of the frame.
  void Destroy();

private:
  friend class Object;
  friend class Loop;
  friend class ComponentType;
  friend class detail::Scheduler;

  void Wake();
  void SetRunning(bool running);
  void TearDown();

  Object* object_ = nullptr;
  const ComponentType* type_ = nullptr;
  int routines_ = 0;
  // Places in the loop's lists, -1 outside them.
  int framePlace_ = -1, latePlace_ = -1;
  bool enabled_ = true, created_ = false, running_ = false, started_ = false;
  // The last callbacks have begun, and have been made.
  bool isTornDown_ = false, ended_ = false;
};

}
