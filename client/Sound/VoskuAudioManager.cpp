#include "client/Sound/VoskuAudioManager.h"

#include <algorithm>
#include <array>

#include "base/Log.h"
#include "client/Loader/ResourcesLoader.h"
#include "client/Sound/EasyManagedPlaybackDictator.h"
#include "core/QueltoSharp/Archives/ViolentQueltoStream.h"
#include "core/VoskAudio/AudioStreamVorbis.h"
#include "core/VoskAudio/EventableAudioStream.h"
#include "engine/Input/Input.h"

namespace Vorn {

using namespace VoskAudio;
using QueltoSharp::ViolentQueltoStreamSuperBuffer;

namespace {

// Names in the cache are those of the published containers.
std::string CacheName(std::string name) {
  auto replace = [&](std::string_view old, std::string_view with) {
    for (auto at = name.find(old); at != std::string::npos; at = name.find(old, at + with.size())) {
      name.replace(at, old.size(), with);
    }
  };
  if (name.ends_with(".ogg")) replace(".ogg", ".lzh");
  replace("Sound", "sound");
  return name;
}

}

VoskuAudioManager::~VoskuAudioManager() = default;

void VoskuAudioManager::Initialize() {
  if (instance_) return;
  instance_.reset(new VoskuAudioManager);
  instance_->Start();
}
void VoskuAudioManager::Start() {
  audioContext_ = std::make_shared<VoskAudioContext>();
  try {
    audioContext_->Initialize();
  } catch (const std::exception&) {
    base::Log::CurrentException("The game stays silent");
    audioContext_ = nullptr;
  }
  if (audioContext_) {
    defaultGroup_ = std::make_shared<PlaybackGroup>(*this);
    EasyManagedPlaybackDictator::Initialize();
  }
  engine::Input::Happened().Add(life_, [this](const engine::WindowEvent& event) {
    using Kind = engine::WindowEvent::Kind;
    if (event.kind == Kind::Focus) OnApplicationFocusChanged(true);
    if (event.kind == Kind::Blur) OnApplicationFocusChanged(false);
  });
}

void VoskuAudioManager::Terminate() {
  if (!instance_) return;
  instance_->life_ = nullptr;
  instance_->End();
  instance_ = nullptr;
}
void VoskuAudioManager::End() {
  terminating_ = true;
  EasyManagedPlaybackDictator::Terminate();
  OnTerminate();
  StopAll();
  auto cleaned = base::Run([this] { Cleanup(); });
  cleaned.Wait();
  defaultGroup_ = nullptr;
  ProcessDisposeQueue();
  for (auto& [name, media] : streams_) media->Dispose();
  streams_.clear();
  if (audioContext_) audioContext_->Dispose();
  audioContext_ = nullptr;
}

void VoskuAudioManager::SetBaseMusicVolume(float volume) {
  if (!instance_) return;
  instance_->baseMusicVolume_ = volume;
  instance_->MusicVolumeChanged(volume);
}
void VoskuAudioManager::SetBaseEffectVolume(float volume) {
  if (!instance_) return;
  instance_->baseEffectVolume_ = volume;
  instance_->EffectVolumeChanged(volume);
}

MediaPtr VoskuAudioManager::OpenMusic(std::unique_ptr<base::Stream> source) {
  Source stream = std::move(source);
  // The feeding thread shall read from memory only.
  if (QueltoSharp::StreamExtension::IsObzektable(stream.get()) &&
      !dynamic_cast<ViolentQueltoStreamSuperBuffer*>(stream.get())) {
    constexpr int32_t BufferSize = 8192;
    Source buffer = ViolentQueltoStreamSuperBuffer::FromStream(*stream, BufferSize);
    stream->Dispose();
    stream = std::move(buffer);
  }
  auto music = std::make_shared<AudioStreamVorbis>();
  music->CreateDiskStraming(std::move(stream), AudioFormat::FLOAT);
  auto& loop = music->LoopInfo();
  if (!loop) return music;

  constexpr int32_t Begin = 0, End = 1;
  auto eventable = EventableAudioStream::Create(music);
  eventable->OnEvent.Add(
      [start = loop->Start](EventableAudioStream& media, const EventableStreamEvent& event) {
        if (event.Tag == End) media.Seek(start);
      });
  eventable->SetEvents(std::array<EventableStreamEvent, 2>{{{loop->Start, Begin}, {loop->End, End}}});
  return eventable;
}

MediaPtr VoskuAudioManager::CreateAudioStream(const std::string& name, AudioStreamType type, bool 完了ぉ) {
  // The whole system mixes at one rate.
  constexpr int32_t SampleRate = 44'100;
  if (!使える()) return nullptr;
  auto cacheName = CacheName(name);
  auto source = FindAudio(name, 完了ぉ);
  if (!source) return nullptr;
  if (type != AudioStreamType::Stream) {
    std::lock_guard hold(streamMutex_);
    auto known = streams_.find(cacheName);
    if (known != streams_.end()) return known->second;
  }
  MediaPtr media;
  try {
    if (type == AudioStreamType::Stream) {
      media = OpenMusic(std::move(source));
    } else {
      auto effect = std::make_shared<AudioStream>();
      effect->Create(std::move(source), AudioFormat::FLOAT);
      media = effect;
    }
  } catch (const std::exception&) {
    base::Log::CurrentException("Opening the sound " + name);
    return nullptr;
  }
  media->Label = cacheName;
  if (media->SampleRate() != SampleRate) {
    base::Log::Warn(name + " has another sample rate and stays silent");
    media->Dispose();
    return nullptr;
  }
  ManageStream(media);
  return media;
}

std::unique_ptr<base::Stream> VoskuAudioManager::FindAudio(const std::string& name, bool 完了ぉ) {
  return ResourcesLoader::LoadStream(name, 完了ぉ);
}

void VoskuAudioManager::ManageStream(const MediaPtr& media) {
  if (!media) return;
  std::lock_guard hold(streamMutex_);
  streams_.emplace(media->Label, media);
}
void VoskuAudioManager::UnmanageStream(const MediaPtr& media, bool dispose) {
  if (!media) return;
  std::lock_guard hold(streamMutex_);
  if (streams_.erase(media->Label) && dispose) audioDisposeQueue_.push_back(media);
}

std::shared_ptr<EasyManagedPlayback> VoskuAudioManager::CreateManagedPlayback(const MediaPtr& media,
                                                                              PlaybackPurpose type) {
  auto* dictator = EasyManagedPlaybackDictator::Dictator();
  return media && 使える() && dictator ? dictator->Create(media, type) : nullptr;
}
PlaybackPtr VoskuAudioManager::CreatePlayback(const MediaPtr& media, PlaybackPurpose type) {
  return media && 使える() && defaultGroup_ ? defaultGroup_->CreatePlayback(media, type) : nullptr;
}
bool VoskuAudioManager::RecyclePlayback(const PlaybackPtr& playback, const MediaPtr& media) {
  if (!playback || !audioContext_) return false;
  if (audioContext_->RecyclePlayback(*playback, media)) return true;
  playback->AssignStream(nullptr);
  return false;
}
void VoskuAudioManager::UnmanagePlayback(const PlaybackPtr& playback, bool dispose) {
  if (!playback || !defaultGroup_ || !defaultGroup_->Contains(playback)) return;
  defaultGroup_->Remove(playback);
  playback->Stop();
  playback->UnbindAudioStream();
  if (dispose) base::Run([playback] { playback->StopAndDisposeAsync(); });
}

std::shared_ptr<PlaybackGroup> VoskuAudioManager::CreatePlaybackGroup() {
  return groups_.emplace_back(std::make_shared<PlaybackGroup>(*this));
}
base::Task<> VoskuAudioManager::CleanUpOnWorker(const std::shared_ptr<PlaybackGroup>& group) {
  std::erase(groups_, group);
  group->StopAll();
  return base::Run([group] { group->Cleanup(); });
}
void VoskuAudioManager::DisposePlaybackGroup(const std::shared_ptr<PlaybackGroup>& group) {
  if (group) CleanUpOnWorker(group).Wait();
}
void VoskuAudioManager::DisposePlaybackGroupAsync(const std::shared_ptr<PlaybackGroup>& group) {
  if (group) CleanUpOnWorker(group);
}

void VoskuAudioManager::PlayOneShot(const MediaPtr& media) {
  if (defaultGroup_) defaultGroup_->PlayOneShot(media, true, 0.2f, 0);
}
void VoskuAudioManager::PlayOneShot(const MediaPtr& media, float matrix) {
  if (defaultGroup_) defaultGroup_->PlayOneShot(media, true, 0, matrix);
}

template <class Operation> void VoskuAudioManager::ForEachGroup(Operation operation) {
  if (defaultGroup_) operation(*defaultGroup_);
  for (auto& group : groups_) operation(*group);
}
void VoskuAudioManager::Trim() {
  ForEachGroup([](PlaybackGroup& group) { group.Trim(); });
}
void VoskuAudioManager::StopAll() {
  ForEachGroup([](PlaybackGroup& group) { group.StopAll(); });
}
void VoskuAudioManager::Cleanup() {
  ForEachGroup([](PlaybackGroup& group) { group.Cleanup(); });
  groups_.clear();
}
void VoskuAudioManager::ApplySystemSetting() {
  ForEachGroup([](PlaybackGroup& group) { group.ApplySystemSetting(); });
}
void VoskuAudioManager::OnApplicationFocusChanged(bool focus) {
  hasFocus_ = focus;
  ForEachGroup([focus](PlaybackGroup& group) { group.OnApplicationFocusChanged(focus); });
  if (!focus) return;
  for (auto& due : std::exchange(dueMusic_, {})) {
    if (auto music = due.lock()) music->PlayIfDue();
  }
}

void VoskuAudioManager::ProcessQueue() {
  if (terminating_ || ++queueTime_ < QUEUE_TTL) return;
  queueTime_ = 0;
  if (auto* dictator = EasyManagedPlaybackDictator::Dictator()) dictator->Collect();
  ForEachGroup([](PlaybackGroup& group) { group.ProcessQueue(); });
  ProcessDisposeQueue();
}
void VoskuAudioManager::ProcessDisposeQueue() {
  std::lock_guard hold(streamMutex_);
  std::erase_if(audioDisposeQueue_, [](const MediaPtr& media) {
    if (media->RetainCount() > 0) return false;
    media->Dispose();
    return true;
  });
}

}
