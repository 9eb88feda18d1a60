#pragma once

// Lends playbacks to the managed ones and to one-shots, and collects those that have ended. Some idle
// playbacks of effects are kept, to be bound to whatever is heard next.

#include <memory>
#include <vector>

#include "client/Sound/EasyManagedPlayback.h"

namespace Vorn {

class EasyManagedPlaybackDictator {
public:
  // With the audio manager, which collects through it.
  static void Initialize();
  static void Terminate();
  // Null without audio.
  static EasyManagedPlaybackDictator* Dictator() { return dictator_.get(); }

  ~EasyManagedPlaybackDictator();

  std::shared_ptr<EasyManagedPlayback> Create(const MediaPtr& media, PlaybackPurpose type);
  void PlayOneShot(const MediaPtr& media, float volume, float factor);
  void StopOneShots(const MediaPtr& media);
  void StopAllOneShot();

  // Takes back the playbacks of effects that have ended.
  void Collect();
  void EnableCollector() { collectorEnabled_ = true; }
  void DisableCollector() { collectorEnabled_ = false; }

  // The place to prepare a new playback, or to act when the program leaves the foreground. Neither is needed:
  // the group pauses by itself.
  static PlaybackPtr PostCreatePlayback(const PlaybackPtr& p) { return p; }
  void OnSuspend() {}
  void OnResume() {}

  // For EasyManagedPlayback only.
  PlaybackPtr CreatePlayback_DO_NOT_CALL(const MediaPtr& media, PlaybackPurpose type);
  void Unmanage_DO_NOT_CALL(const std::shared_ptr<EasyManagedPlayback>& handle);

  const PlaybackGroup& Group() const { return *group_; }

private:
  // More effects hardly ever sound at once.
  static constexpr std::size_t MAX_CACHE = 16;

  EasyManagedPlaybackDictator();
  void Unbind(EasyManagedPlayback& handle);
  void Unbind(const PlaybackPtr& playback, bool isOneShot);
  PlaybackPtr TryCreateFromCache(const MediaPtr& media);

  static inline std::unique_ptr<EasyManagedPlaybackDictator> dictator_;

  std::shared_ptr<PlaybackGroup> group_;
  std::vector<std::shared_ptr<EasyManagedPlayback>> playbacks_;
  std::vector<PlaybackPtr> cachedPlaybacks_, oneshots_;
  bool collectorEnabled_ = false;
};

}
