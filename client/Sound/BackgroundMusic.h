#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace VoskAudio {
class Media;
}

namespace Vorn {

class EasyManagedPlayback;

// "Background music": one piece is active; while the music changes, a second one is coming in. A change is
// asked for at any time and happens at the next frame step: the new piece starts, and either takes the
// other's place at once or both fade over.
class 背景音樂 {
public:
  // By resource path. Asking for the piece that is playing only moves its volume.
  void ChangeMusic(const std::string& name, float fadeDuration, bool loop, bool inheritPosition) {
    ChangeMusicEx(name, 1, fadeDuration, loop, inheritPosition);
  }
  // With `inheritPosition` the new piece goes on at the place that the old one has reached.
  void ChangeMusicEx(const std::string& name, float volume, float fadeDuration, bool loop,
                     bool inheritPosition);
  void StopMusicEx(float fadeDuration);
  void ApplyVolume(float factor);

  void ProcessOnFrame();
  void Terminate();

  const std::string& CurrentBgm() const { return currentBgm_; }
  const std::shared_ptr<EasyManagedPlayback>& ActivePlayback() const { return active_.Playback; }

private:
  // An empty name means silence.
  struct ChangeMusicRequest {
    std::string Name;
    float Volume = 0;
    bool Loop = false;
    float SwapDuration = 0;
    bool InheritPlayPosition = false;
  };
  struct DisposalSet {
    std::shared_ptr<VoskAudio::Media> Media;
    std::shared_ptr<EasyManagedPlayback> Playback;

    bool IsEmpty() const { return !Media && !Playback; }
    // Leaves it empty.
    void Release();
  };

  void ChangeMusicInternal(const ChangeMusicRequest& request);
  bool ChangeMusicStream(const ChangeMusicRequest& request);
  void FadeActive(const ChangeMusicRequest& request);
  // Moves a volume that belongs to whoever is active, or coming in, at that moment.
  void Fade(DisposalSet& music, float from, float to, float duration, bool& isComplete);
  void ProcessSwapMusicComplete();

  DisposalSet active_, inactive_;
  float activeInitialVolume_ = 1, inactiveInitialVolume_ = 1;
  bool swapRunning_ = false, swapActiveComplete_ = false, swapInactiveComplete_ = false;
  std::optional<ChangeMusicRequest> currentRequest_;
  // Replaced before they became active; released at the next step.
  std::vector<DisposalSet> disposals_;
  std::string currentBgm_;
};

}
