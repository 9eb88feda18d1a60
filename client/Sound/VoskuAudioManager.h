#pragma once

// Owns what makes the game heard: the library's context, the media and the groups of playbacks. Effects are
// decoded once and shared by name; music is decoded while it plays. Once in 30 frames finished playbacks are
// collected, and media are disposed that nobody sounds any more.
//
// Where there is no audio, `使える` is false and every request returns at once.

#include <memory>
#include <mutex>
#include <string>
#include <unordered_map>
#include <vector>

#include "base/Event.h"
#include "client/Sound/PlaybackGroup.h"
#include "core/VoskAudio/VoskAudioContext.h"

namespace Vorn {

class EasyManagedPlayback;

// Decoded whole and shared, or while it plays and never shared.
enum class AudioStreamType : int32_t { Effect, Stream };

class VoskuAudioManager {
public:
  static void Initialize();
  static void Terminate();
  // "Usable"
  static bool 使える() { return instance_ && instance_->SystemAvalible(); }
  static VoskuAudioManager* Instance() { return instance_.get(); }
  // "Meeting": the context, null without one.
  static VoskAudio::VoskAudioContext* あう() { return instance_ ? instance_->AudioContext() : nullptr; }

  // What all music and all effects are multiplied with.
  static float BaseMusicVolume() { return instance_ ? instance_->baseMusicVolume_ : 1; }
  static void SetBaseMusicVolume(float volume);
  static float BaseEffectVolume() { return instance_ ? instance_->baseEffectVolume_ : 1; }
  static void SetBaseEffectVolume(float volume);

  // Without the focus nothing new is heard: effects and voices are left out, music waits.
  static bool HasFocus() { return !instance_ || instance_->hasFocus_; }
  void PlayWhenFocused(std::weak_ptr<EasyManagedPlayback> music) { dueMusic_.push_back(std::move(music)); }

  static void OnApplicationPause(bool paused) {
    if (instance_) instance_->OnApplicationFocusChanged(!paused);
  }
  static void ProcessMainQueue() {
    if (instance_) instance_->ProcessQueue();
  }
  static bool IsEmergencyMode() { return false; }
  static std::string MP6(const std::string& name) { return name + ".mp6"; }
  static std::string OGG(const std::string& name) { return name + ".ogg"; }

  ~VoskuAudioManager();

  bool SystemAvalible() const { return !terminating_ && audioContext_; }
  VoskAudio::VoskAudioContext* AudioContext() const { return audioContext_.get(); }
  const std::unordered_map<std::string, MediaPtr>& AudioStreams() const { return streams_; }

  // "Sound/Se/17401002.ogg"; null for what can't be found, opened or mixed. With `完了ぉ` ("finish it") a
  // file that isn't here yet is fetched meanwhile.
  MediaPtr CreateAudioStream(const std::string& name, AudioStreamType type, bool 完了ぉ);
  // The file of that name; null for none.
  static std::unique_ptr<base::Stream> FindAudio(const std::string& name, bool 完了ぉ);
  void ManageStream(const MediaPtr& media);
  // With `dispose`, the media goes once no playback is bound to it any more.
  void UnmanageStream(const MediaPtr& media, bool dispose);

  std::shared_ptr<EasyManagedPlayback> CreateManagedPlayback(const MediaPtr& media, PlaybackPurpose type);
  PlaybackPtr CreatePlayback(const MediaPtr& media, PlaybackPurpose type);
  bool RecyclePlayback(const PlaybackPtr& playback, const MediaPtr& media);
  void UnmanagePlayback(const PlaybackPtr& playback, bool dispose);

  std::shared_ptr<PlaybackGroup> CreatePlaybackGroup();
  // The first waits until the group's playbacks are gone.
  void DisposePlaybackGroup(const std::shared_ptr<PlaybackGroup>& group);
  void DisposePlaybackGroupAsync(const std::shared_ptr<PlaybackGroup>& group);

  void PlayOneShot(const MediaPtr& media);
  // On one side, from −1 to 1.
  void PlayOneShot(const MediaPtr& media, float matrix);

  // For every group.
  void Trim();
  void StopAll();
  void Cleanup();
  void ApplySystemSetting();
  void OnApplicationFocusChanged(bool focus);

  void ProcessQueue();
  void ProcessDisposeQueue();

  base::Event<> OnTerminate;
  base::Event<float> MusicVolumeChanged, EffectVolumeChanged;

private:
  // Frames from one housekeeping to the next.
  static constexpr int32_t QUEUE_TTL = 30;

  VoskuAudioManager() = default;
  void Start();
  void End();
  MediaPtr OpenMusic(std::unique_ptr<base::Stream> source);
  base::Task<> CleanUpOnWorker(const std::shared_ptr<PlaybackGroup>& group);
  template <class Operation> void ForEachGroup(Operation operation);

  static inline std::unique_ptr<VoskuAudioManager> instance_;

  std::shared_ptr<VoskAudio::VoskAudioContext> audioContext_;
  std::mutex streamMutex_;
  std::unordered_map<std::string, MediaPtr> streams_;
  std::vector<MediaPtr> audioDisposeQueue_;
  std::shared_ptr<PlaybackGroup> defaultGroup_;
  std::vector<std::shared_ptr<PlaybackGroup>> groups_;
  float baseMusicVolume_ = 1, baseEffectVolume_ = 1;
  std::vector<std::weak_ptr<EasyManagedPlayback>> dueMusic_;
  int32_t queueTime_ = 0;
  bool terminating_ = false, hasFocus_ = true;
  std::shared_ptr<const void> life_ = std::make_shared<int>();
};

}
