#pragma once

#include <string>

#include "base/Members.h"
#include "engine/Core/Object.h"

namespace Vorn {

// What is heard at a moment of an animation.
struct SoundEventData {
  std::string SeName;
  int64_t CharacterID = 0;
  // Whose voice it is stands in the name of the object.
  bool IsReplace = false;
  std::string VoiceName;
  // In real seconds.
  float Delay = 0;
  FIELDS(SeName, CharacterID, IsReplace, VoiceName, Delay)
};

// Sounds for clips: the event "SoundEvent.PlayOneShotSEExec(SeName=17401002)" plays one.
class SoundEvent : public engine::Component {
public:
  // Sounds until it is stopped.
  void PlaySEExec(const std::string& data);
  void StopSEExec(const std::string& data);
  void PlayOneShotSEExec(const std::string& data);
  // The object's name must begin with a character's id, of four digits.
  void PlayVoiceExec(const std::string& data);
  OPERATIONS(PlaySEExec, StopSEExec, PlayOneShotSEExec, PlayVoiceExec)
};

}
