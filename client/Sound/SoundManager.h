#pragma once

// The one object through which every screen plays music, effects and voices. Screens load what they need when
// they start, play it by name, and unload their voices when they go; what wasn't loaded is loaded when it is
// played. Effects and voices have one playback each, which begins anew when they are played again; a one-shot
// has a playback of its own, so that several may sound at once.
//
// Names go with or without ".ogg". Volumes are those of the player's settings. Without audio nothing happens.

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <unordered_map>
#include <utility>
#include <vector>

#include "client/Sound/BackgroundMusic.h"
#include "client/Sound/SoundId.h"

namespace Vorn {

class VolumablePlayback;

// A character and one of its lines.
using VoiceName = std::pair<int64_t, std::string>;

class SoundManager {
public:
  // Starts the audio manager, and gives the sound its turn in every frame. Until then nothing is heard.
  static void Initialize();
  static SoundManager& Instance();

  // The change comes with the next frame. `inheritPosition` goes on where the old piece is.
  void PlayBgm(SoundId id, bool loop, bool inheritPosition);
  void PlayBgm(const std::string& name, bool loop, bool inheritPosition);
  void StopBgm(float duration);

  void LoadSE(const std::string& seName);
  void LoadSE(const std::vector<std::string>& nameList);
  void PlaySE(SoundId id, bool loop, bool inheritPosition);
  void PlaySE(const std::string& seName, bool loop, bool inheritPosition);
  void PlayOneShotSE(SoundId id);
  void PlayOneShotSE(const std::string& seName);
  void StopSE(SoundId id);
  void StopSE(const std::string& seName, float duration);
  void StopAllSE();
  void UnLoadSE(const std::vector<std::string>& unloadList);
  void UnLoadAllSE();

  void LoadVoice(int64_t characterId, const std::string& voiceName);
  void LoadVoice(const std::vector<VoiceName>& voices, const std::function<void()>& onLoadComplete);
  // Whoever was speaking falls silent.
  void PlayVoice(int64_t characterId, const std::string& voiceName, float volume, float duration, bool loop);
  void StopVoice(int64_t characterId, const std::string& voiceName, float duration = 0);
  void StopAllVoice();
  void UnLoadVoice(const std::vector<VoiceName>& unloadVoices);
  void UnLoadAllVoice();

  // The player's settings, from 0 to 1. What is played next is as loud as they say; nothing is written to the
  // disk.
  float BgmVolumeFactor() const;
  float SeVolumeFactor() const;
  float VoiceVolumeFactor() const;
  void SetBgmVolumeFactor(float value);
  void SetSeVolumeFactor(float value);
  void SetVoiceVolumeFactor(float value);
  // The same, and the music that plays follows at once.
  void ApplyBgmVolume(float value);
  void ApplySeVolume(float value);
  void ApplyVoiceVolume(float value);

  // "Poppippo"
  const 背景音樂& ぽっぴっぽー() const { return music_; }
  const std::string& CurrentSe() const { return currentSe_; }

  void ProcessOnFrame(float delta);
  // With the program's end: everything is unloaded and the audio manager goes.
  void Terminate();

private:
  struct Sound {
    std::shared_ptr<VoskAudio::Media> media;
    std::unique_ptr<VolumablePlayback> playback;
  };

  SoundManager();
  ~SoundManager();
  static Sound Load(const std::string& path);
  static void UnLoad(Sound& sound);
  static void Stop(Sound& sound, float duration);
  // Loads it when that hasn't been done. Null when there is no such sound.
  Sound* FindSE(const std::string& name);
  Sound* FindVoice(const VoiceName& voice);

  背景音樂 music_;
  std::unordered_map<std::string, Sound> seList_;
  std::map<VoiceName, Sound> voiceList_;
  std::string currentSe_;
  VoiceName currentVoice_{INT64_MIN, ""};
};

}
