/*
 * Creates the job dispatcher together with a component that updates it in the loop's Jobs phase.
 * IsInstance compares the component's weak pointer with the current dispatcher, and creation,
 * update and destruction all depend on its answer.
 */
#include "client/Common/Jobs/DispatcherObject.h"

#include "engine/Core/Loop.h"

namespace Vorn {

using ツール::InchikiDispatcher;

void DispatcherObject::CreateInstance() {
  if (instance_.Lives() && instance_->IsInstance()) return;
  engine::Object::Create("Dispatcher").Add<DispatcherObject>();
}

void DispatcherObject::OnCreated() {
  if (instance_.Lives() && instance_->IsInstance()) return Destroy();
  // One that was destroyed in this frame hasn't run OnDestroyed yet, and would later end the new dispatcher.
  if (instance_) instance_->OnDestroyed();
  instance_ = this;
  InchikiDispatcher::CreateInstance();
  dispatcher_ = InchikiDispatcher::Instance();
  Owner().KeepOverScenes();
  engine::Loop::On(engine::Phase::Jobs, [self = instance_] {
    // The loop's handler can outlive the component, so it holds a handle and checks it.
    if (self.Lives()) self->Update();
  });
}

void DispatcherObject::OnDestroyed() {
  // A duplicate never got a dispatcher_, so its end leaves the live dispatcher running.
  if (IsInstance()) InchikiDispatcher::Destroy();
}

void DispatcherObject::Update() {
  if (IsInstance()) {
    dispatcher_.lock()->Update();
  } else {
    Owner().Destroy();
  }
}

bool DispatcherObject::IsInstance() const {
  auto dispatcher = dispatcher_.lock();
  return dispatcher && dispatcher == InchikiDispatcher::Instance();
}

}
