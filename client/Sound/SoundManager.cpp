/*
 * Keeps loaded effects and voices in two tables, each entry a media with its own playback, and
 * passes music on to music_. Playing by name loads what is absent, sets the volume from the
 * player's settings and starts the entry's playback; one-shots hand only the media to the
 * dictator. Initialize has to come before any sound, ProcessOnFrame drives music and fades, and
 * Terminate empties the tables before the audio manager goes.
 */
#include "client/Sound/SoundManager.h"

#include "base/Log.h"
#include "client/Sound/EasyManagedPlayback.h"
#include "client/Sound/VolumablePlayback.h"
#include <algorithm>

#include "base/Format.h"
#include "client/Sound/EasyManagedPlaybackDictator.h"
#include "client/Sound/VoskuAudioDispatcher.h"
#include "client/Sound/VoskuAudioManager.h"
#include "core/State/SaveDataUtility.h"

namespace Vorn {

namespace {

// Makes "17401002" and "17401002.ogg" the same key, so that one sound isn't loaded twice under two
// names.
std::string Normal(const std::string& name) {
  return name.find(".ogg") == std::string::npos ? SoundUtility::GetNameWithExtension(name) : name;
}
SystemSetting& Settings() { return SaveDataUtility::SystemSetting; }

}

void SoundManager::Initialize() {
  VoskuAudioDispatcher::CreateInstance();
  VoskuAudioManager::Initialize();
  VoskuAudioManager::Instance()->ApplySystemSetting();
}
SoundManager& SoundManager::Instance() {
  static SoundManager instance;
  return instance;
}

// Defined here and not in the header, where VolumablePlayback is only declared: the unique_ptr in
// Sound needs the whole type to destroy it.
SoundManager::SoundManager() = default;
SoundManager::~SoundManager() = default;

// The result may be empty, or hold a media without a playback when none could be made. Callers
// test the two apart, since a one-shot needs only the media.
SoundManager::Sound SoundManager::Load(const std::string& path) {
  auto* manager = VoskuAudioManager::Instance();
  auto media = manager ? manager->CreateAudioStream(path, AudioStreamType::Effect, true) : nullptr;
  if (!media) return {};
  auto handle = manager->CreateManagedPlayback(media, PlaybackPurpose::Effect);
  return {media, handle ? std::make_unique<VolumablePlayback>(handle) : nullptr};
}
// The playback is disposed before its media is given back to the manager.
void SoundManager::UnLoad(Sound& sound) {
  if (sound.playback) sound.playback->Dispose();
  if (auto* manager = VoskuAudioManager::Instance()) manager->UnmanageStream(sound.media, true);
}
// A duration of zero or less stops at once; otherwise the sound fades out first.
void SoundManager::Stop(Sound& sound, float duration) {
  if (!sound.playback) return;
  duration > 0 ? sound.playback->Stop(duration, nullptr) : sound.playback->Stop();
}

float SoundManager::BgmVolumeFactor() const { return Settings().BGMVolume; }
float SoundManager::SeVolumeFactor() const { return Settings().SEVolume; }
float SoundManager::VoiceVolumeFactor() const { return Settings().VoiceVolume; }
void SoundManager::SetBgmVolumeFactor(float value) { Settings().BGMVolume = value; }
void SoundManager::SetSeVolumeFactor(float value) { Settings().SEVolume = value; }
void SoundManager::SetVoiceVolumeFactor(float value) { Settings().VoiceVolume = value; }

void SoundManager::PlayBgm(SoundId id, bool loop, bool inheritPosition) {
  PlayBgm(SoundUtility::FindNameWithExtensionById(id), loop, inheritPosition);
}
void SoundManager::PlayBgm(const std::string& name, bool loop, bool inheritPosition) {
  music_.ChangeMusicEx(SoundUtility::BgmRootPath + Normal(name), 1, 0, loop, inheritPosition);
}
void SoundManager::StopBgm(float duration) { music_.StopMusicEx(duration); }
void SoundManager::ApplyBgmVolume(float value) {
  music_.ApplyVolume(value);
  SetBgmVolumeFactor(value);
}

void SoundManager::LoadSE(const std::string& seName) {
  auto name = Normal(seName);
  if (seList_.contains(name)) return;
  auto sound = Load(SoundUtility::SeRootPath + name);
  // A failed load leaves no entry, so the next attempt to play it tries the file again.
  if (!sound.media) return base::Log::Error("やばい：SEロードしっぱい name = " + seName);
  seList_.emplace(name, std::move(sound));
}
void SoundManager::LoadSE(const std::vector<std::string>& nameList) {
  for (auto& name : nameList) LoadSE(name);
}
// The pointer stays good while other effects are loaded, because an unordered_map doesn't move its
// elements, but not after this one is unloaded. currentSe_ takes the name even when the load
// fails.
SoundManager::Sound* SoundManager::FindSE(const std::string& name) {
  if (!VoskuAudioManager::使える()) return nullptr;
  currentSe_ = Normal(name);
  LoadSE(currentSe_);
  auto place = seList_.find(currentSe_);
  return place == seList_.end() ? nullptr : &place->second;
}

void SoundManager::PlaySE(SoundId id, bool loop, bool) {
  PlaySE(SoundUtility::FindNameWithExtensionById(id), loop, false);
}
void SoundManager::PlaySE(const std::string& seName, bool loop, bool) {
  auto* sound = FindSE(seName);
  if (!sound || !sound->playback) return;
  // Volume and factor both: an effect that is played this way is softer than a one-shot.
  float volume = SeVolumeFactor();
  // With −1 it repeats until it is stopped, with 0 it sounds once.
  sound->playback->SetLoop(loop ? -1 : 0);
  sound->playback->SetVolume(volume);
  sound->playback->SetVolumeFactor(volume);
  sound->playback->Play();
}
void SoundManager::PlayOneShotSE(SoundId id) { PlayOneShotSE(SoundUtility::FindNameWithExtensionById(id)); }
void SoundManager::PlayOneShotSE(const std::string& seName) {
  auto* sound = FindSE(seName);
  auto* dictator = EasyManagedPlaybackDictator::Dictator();
  // The entry's own playback isn't touched, so a looping effect goes on beside its one-shots.
  if (sound && dictator) dictator->PlayOneShot(sound->media, 1, SeVolumeFactor());
}

void SoundManager::StopSE(SoundId id) { StopSE(SoundUtility::FindNameWithExtensionById(id), 0); }
// Looks only among the loaded effects: stopping one that isn't there does nothing and doesn't load
// it.
void SoundManager::StopSE(const std::string& seName, float duration) {
  auto place = seList_.find(Normal(seName));
  if (place == seList_.end()) return;
  Stop(place->second, duration);
  // They have no fade.
  if (auto* dictator = EasyManagedPlaybackDictator::Dictator()) dictator->StopOneShots(place->second.media);
}
void SoundManager::StopAllSE() {
  for (auto& [name, sound] : seList_) Stop(sound, 0);
  if (auto* dictator = EasyManagedPlaybackDictator::Dictator()) dictator->StopAllOneShot();
}
void SoundManager::UnLoadSE(const std::vector<std::string>& unloadList) {
  for (auto& name : unloadList) {
    // A name that isn't loaded, or stands in the list twice, yields an empty node and is passed
    // over.
    auto sound = seList_.extract(Normal(name));
    if (sound) UnLoad(sound.mapped());
  }
}
void SoundManager::UnLoadAllSE() {
  // The table is emptied first, so no entry can be found there while its sound is being disposed.
  auto sounds = std::exchange(seList_, {});
  for (auto& [name, sound] : sounds) UnLoad(sound);
}
// Only stores the value. Effects take it up when they are next played.
void SoundManager::ApplySeVolume(float value) { SetSeVolumeFactor(value); }

void SoundManager::LoadVoice(int64_t characterId, const std::string& voiceName) {
  VoiceName voice{characterId, Normal(voiceName)};
  if (voiceList_.contains(voice)) return;
  // Character 1034 with the line "hello" is read from "Sound/Voice/1034/hello.ogg".
  auto name = base::Format("{0}/{1}", characterId, voice.second);
  auto sound = Load(SoundUtility::VoiceRootPath + name);
  if (!sound.media) return base::Log::Error("やばい：ボイスロードしっぱい name = " + name);
  // The voice is entered all the same, so it isn't loaded again and PlayVoice passes it over in
  // silence until it has been unloaded.
  if (!sound.playback) base::Log::Error("CreatePlayback失敗:" + name);
  voiceList_.emplace(std::move(voice), std::move(sound));
}
// The voices are loaded one after another, and onLoadComplete runs before this returns, also when
// some of them failed.
void SoundManager::LoadVoice(const std::vector<VoiceName>& voices,
                             const std::function<void()>& onLoadComplete) {
  for (auto& [characterId, name] : voices) LoadVoice(characterId, name);
  if (onLoadComplete) onLoadComplete();
}
// Unlike FindSE it loads nothing, so stopping a voice never brings it in.
SoundManager::Sound* SoundManager::FindVoice(const VoiceName& voice) {
  auto place = voiceList_.find(voice);
  return place == voiceList_.end() ? nullptr : &place->second;
}

void SoundManager::PlayVoice(int64_t characterId, const std::string& voiceName, float volume, float duration,
                             bool loop) {
  // The former line must be stopped before currentVoice_ is overwritten, as nothing else here
  // remembers which one it was.
  StopVoice(currentVoice_.first, currentVoice_.second);
  currentVoice_ = {characterId, Normal(voiceName)};
  LoadVoice(characterId, voiceName);
  auto* voice = FindVoice(currentVoice_);
  if (!voice || !voice->playback) return;
  // The setting is an upper limit: with a setting of 0.4, a wish for 1 becomes 0.4 and one for 0.2
  // stays 0.2.
  volume = std::min(volume, VoiceVolumeFactor());
  voice->playback->SetVolume(volume);
  voice->playback->SetLoop(loop ? -1 : 0);
  voice->playback->SetVolumeFactor(VoiceVolumeFactor());
  // With a duration the voice rises from silence to that volume.
  duration > 0 ? voice->playback->Play(0, volume, duration) : voice->playback->Play();
}
void SoundManager::StopVoice(int64_t characterId, const std::string& voiceName, float duration) {
  if (auto* voice = FindVoice({characterId, Normal(voiceName)})) Stop(*voice, duration);
}
void SoundManager::StopAllVoice() {
  for (auto& [name, voice] : voiceList_) Stop(voice, 0);
}
void SoundManager::UnLoadVoice(const std::vector<VoiceName>& unloadVoices) {
  for (auto& [characterId, name] : unloadVoices) {
    auto voice = voiceList_.extract({characterId, Normal(name)});
    if (voice) UnLoad(voice.mapped());
  }
}
void SoundManager::UnLoadAllVoice() {
  auto voices = std::exchange(voiceList_, {});
  for (auto& [name, voice] : voices) UnLoad(voice);
}
void SoundManager::ApplyVoiceVolume(float value) { SetVoiceVolumeFactor(value); }

void SoundManager::ProcessOnFrame(float delta) {
  music_.ProcessOnFrame();
  // Moves the volume ramps that VolumablePlayback starts; its fades depend on this call.
  ﾌｪーﾄﾞﾏﾝ::ﾎﾞ().ProcessOnFrame(delta);
}
// The manager goes last because UnLoad gives each media back to it.
void SoundManager::Terminate() {
  music_.Terminate();
  UnLoadAllSE();
  UnLoadAllVoice();
  VoskuAudioManager::Terminate();
}

}
