/*
 * Holds the native audio context, and makes, rebinds and destroys playbacks on it. Without a
 * context, asking for a playback gives null and rebinding gives false, so callers need no check of
 * their own. Each playback made here shares ownership of this object, which therefore isn't
 * destroyed before them.
 */
#include "core/VoskAudio/VoskAudioContext.h"

#include "core/VoskAudio/Playback.h"

namespace VoskAudio {

void VoskAudioContext::Initialize() {
  if (audioContext_) return;
  audioContext_ = NativeMethods::VoskAudioInitialize();
  if (!audioContext_) throw std::runtime_error("初期化失敗");
}
void VoskAudioContext::Terminate() {
  // Waits for a DestroyPlayback that is under way on another thread, which still uses the context.
  std::lock_guard hold(mutex_);
  if (audioContext_) NativeMethods::VoskAudioTerminate(&audioContext_);
  audioContext_ = nullptr;
}

::VoskAudio::AudioFormat VoskAudioContext::AudioFormat() const {
  return audioContext_ ? NativeMethods::VoskAudioGetAudioFormat(audioContext_)
                       : ::VoskAudio::AudioFormat::UNKNOWN;
}
void VoskAudioContext::Suspend() {
  if (audioContext_) NativeMethods::VoskAudioSuspend(audioContext_);
}
void VoskAudioContext::Resume() {
  if (audioContext_) NativeMethods::VoskAudioResume(audioContext_);
}
void VoskAudioContext::ResetDevice() {
  if (audioContext_) NativeMethods::VoskAudioResetDevice(audioContext_);
}

std::shared_ptr<Playback> VoskAudioContext::CreatePlayback(const std::shared_ptr<Media>& media) {
  if (!audioContext_ || !media) return nullptr;
  auto* handle = NativeMethods::VoskAudioCreatePlayback(audioContext_, media->Handle());
  if (!handle) return nullptr;
  auto playback = Playback::Create(handle, shared_from_this());
  // The library has bound the media already; this takes the reference that keeps it from being
  // disposed.
  playback->AssignStream(media);
  return playback;
}
std::shared_ptr<Playback> VoskAudioContext::CreatePlayback(int32_t channel, int32_t sampleRate,
                                                           int32_t bitsPerSample) {
  if (!audioContext_) return nullptr;
  auto* handle =
      NativeMethods::VoskAudioCreateEmptyPlayback(audioContext_, channel, sampleRate, bitsPerSample);
  // No media is assigned yet; whoever asked for the playback binds one later.
  return handle ? Playback::Create(handle, shared_from_this()) : nullptr;
}

bool VoskAudioContext::RecyclePlayback(Playback& playback, const std::shared_ptr<Media>& media) {
  if (!audioContext_ || !playback.Handle() || !media) return false;
  // The old media's reference goes first, so a failure below leaves the playback with none
  // assigned.
  playback.AssignStream(nullptr);
  // Zero is success here.
  if (NativeMethods::VoskAudioRecyclePlayback(audioContext_, playback.Handle(), media->Handle()) != 0)
    return false;
  playback.AssignStream(media);
  return true;
}
void VoskAudioContext::DestroyPlayback(Playback& playback) {
  std::lock_guard hold(mutex_);
  if (playback.Handle()) NativeMethods::DestroyPlayback(audioContext_, playback.Handle());
}

}
