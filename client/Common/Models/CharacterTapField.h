#pragma once

#include <string>
#include <vector>

#include "client/Sound/VoiceLines.h"
#include "engine/Controls/Button.h"

namespace Vorn {

// The invisible field over a character. A tap makes it say one of its lines.
class CharacterTapField : public engine::Component {
public:
  engine::Handle<engine::Button> button;
  FIELDS(button)

  // Raised with every tap, whether there are lines or not.
  base::Event<> tapped;

  // Other lines than before, of another character perhaps. 0 stands for the first one of all.
  void SetVoice(int64_t characterID, const std::vector<std::string>& voiceName);
  void PlayVoice();
  void StopVoice() { tapVoices_.Stop(); }
  OPERATIONS(PlayVoice)

  void OnDestroyed() override;

private:
  VoiceLines tapVoices_;
};

}
