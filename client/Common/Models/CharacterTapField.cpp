/*
 * Loads a character's voice lines, plays one with each tap and gives them up when the field is
 * destroyed.
 */
#include "client/Common/Models/CharacterTapField.h"

#include "core/Master/NamedRows.h"

namespace Vorn {

void CharacterTapField::SetVoice(int64_t characterID, const std::vector<std::string>& voiceName) {
  StopVoice();
  tapVoices_.Load(characterID ? characterID : NamedRows::FirstFighter, voiceName);
}

void CharacterTapField::PlayVoice() {
  tapped();
  tapVoices_.PlayAny();
}

void CharacterTapField::OnDestroyed() {
  // Voices stop before their lines are unloaded.
  SoundManager::Instance().StopAllVoice();
  tapVoices_.Unload();
}

}
