/*
 * Keeps one screen's lines together with their loaded sounds in SoundManager. Loading a new set
 * unloads the old one first, and PlayAny remembers its choice for Stop.
 */
#include "client/Sound/VoiceLines.h"

#include "base/Random.h"

namespace Vorn {

void VoiceLines::Load(std::vector<VoiceName> lines) {
  Unload();
  lines_ = std::move(lines);
  SoundManager::Instance().LoadVoice(lines_, nullptr);
}

void VoiceLines::Load(int64_t characterId, const std::vector<std::string>& names) {
  std::vector<VoiceName> lines;
  for (auto& name : names) lines.emplace_back(characterId, name);
  Load(std::move(lines));
}

void VoiceLines::Unload() {
  if (!lines_.empty()) SoundManager::Instance().UnLoadVoice(std::exchange(lines_, {}));
}

void VoiceLines::PlayAny() {
  if (lines_.empty()) return;
  // A copy, not an index, so Stop still has a valid name after lines_ was emptied or replaced.
  played_ = lines_[std::size_t(base::Random::Between(0, lines_.size()))];
  SoundManager::Instance().PlayVoice(played_.first, played_.second, 1, 0, false);
}

void VoiceLines::Stop() const {
  if (!played_.second.empty()) SoundManager::Instance().StopVoice(played_.first, played_.second);
}

}
