#include "client/Common/Models/CharacterTapField.h"

namespace Vorn {

void CharacterTapField::SetVoice(int64_t characterID, const std::vector<std::string>& voiceName) {
  constexpr int64_t first = 101001010;
  StopVoice();
  tapVoices_.Load(characterID ? characterID : first, voiceName);
}

void CharacterTapField::PlayVoice() {
  tapped();
  tapVoices_.PlayAny();
}

void CharacterTapField::OnDestroyed() {
  SoundManager::Instance().StopAllVoice();
  tapVoices_.Unload();
}

}
