#include "client/Sound/VoskuAudioDispatcher.h"

#include "client/Sound/SoundManager.h"
#include "client/Sound/VoskuAudioManager.h"
#include "engine/Core/Loop.h"
#include "engine/Input/Input.h"

namespace Vorn {

void VoskuAudioDispatcher::CreateInstance() {
  if (instance_.Lives()) return;
  auto& object = engine::Object::Create("VoskuAudioDispatcher");
  object.Add<VoskuAudioDispatcher>();
  object.KeepOverScenes();
}

void VoskuAudioDispatcher::OnCreated() {
  if (instance_.Lives()) return Destroy();
  instance_ = this;
  engine::Input::Happened().Add(Life(), [](const engine::WindowEvent& event) {
    using Kind = engine::WindowEvent::Kind;
    if (event.kind == Kind::Pause) VoskuAudioManager::OnApplicationPause(true);
    if (event.kind == Kind::Resume) VoskuAudioManager::OnApplicationPause(false);
  });
}
void VoskuAudioDispatcher::OnFrame() {
  VoskuAudioManager::ProcessMainQueue();
  SoundManager::Instance().ProcessOnFrame(engine::Loop::RealDelta());
}
void VoskuAudioDispatcher::OnDestroyed() {
  if (instance_.Get() == this) SoundManager::Instance().Terminate();
}

}
