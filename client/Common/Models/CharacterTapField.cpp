#include "client/Common/Models/CharacterTapField.h"

#include "base/Random.h"

namespace Vorn {

void CharacterTapField::SetVoice(int64_t characterID, const std::vector<std::string>& voiceName) {
  auto& sounds = SoundManager::Instance();
  if (!tapVoices_.empty()) {
    StopVoice();
    sounds.UnLoadVoice(tapVoices_);
    tapVoices_.clear();
  }
  constexpr int64_t first = 101001010;
  for (auto& name : voiceName) tapVoices_.emplace_back(characterID ? characterID : first, name);
  sounds.LoadVoice(tapVoices_, nullptr);
}

void CharacterTapField::PlayVoice() {
  tapped();
  if (tapVoices_.empty()) return;
  currentVoiceIndex_ = int32_t(base::Random::Between(0, tapVoices_.size()));
  auto& [character, name] = tapVoices_[std::size_t(currentVoiceIndex_)];
  SoundManager::Instance().PlayVoice(character, name, 1, 0, false);
}

void CharacterTapField::StopVoice() {
  if (currentVoiceIndex_ < 0 || std::size_t(currentVoiceIndex_) >= tapVoices_.size()) return;
  auto& [character, name] = tapVoices_[std::size_t(currentVoiceIndex_)];
  SoundManager::Instance().StopVoice(character, name);
}

void CharacterTapField::OnDestroyed() {
  auto& sounds = SoundManager::Instance();
  sounds.StopAllVoice();
  if (!tapVoices_.empty()) sounds.UnLoadVoice(tapVoices_);
}

}
