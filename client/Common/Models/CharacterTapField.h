#pragma once

#include <string>
#include <vector>

#include "client/Sound/VoiceLines.h"
#include "engine/Controls/Button.h"

namespace Vorn {

// The invisible field over a character's figure. A tap plays one of the character's voice lines, drawn at
// random.
class CharacterTapField : public engine::Component {
public:
  engine::Handle<engine::Button> button;
  FIELDS(button)

  // Raised with every tap, whether there are lines or not.
  base::Event<> tapped;

  // Replaces the lines. Character 0 stands for the first fighter.
  void SetVoice(int64_t characterID, const std::vector<std::string>& voiceName);
  void PlayVoice();
  void StopVoice() { tapVoices_.Stop(); }
  OPERATIONS(PlayVoice)

  void OnDestroyed() override;

private:
  VoiceLines tapVoices_;
};

}
