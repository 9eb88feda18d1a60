#pragma once

#include "engine/Core/Object.h"

namespace Vorn {

// Gives the sound its turn once a frame, tells it when the program goes to the background, and ends it with
// the program. Its object survives all scenes.
class VoskuAudioDispatcher : public engine::Component {
public:
  static void CreateInstance();
  static engine::Handle<VoskuAudioDispatcher> Instance() { return instance_; }

  void OnCreated() override;
  void OnFrame() override;
  void OnDestroyed() override;
  // What the phone's own side may send.
  void CallFromJava(const std::string&) {}

private:
  static inline engine::Handle<VoskuAudioDispatcher> instance_;
};

}
