/*
 * Loads pictures and voices on workers while coroutines wait for them without holding up a frame.
 * A picture slot and a voice set each own one routine and stop it before starting the next, so a
 * late result can't replace a newer request. The sound manager is asked for voices only after
 * their files are prepared.
 */
#include "client/Common/Models/Fetch.h"

#include <algorithm>

#include <fmt/format.h>

#include "client/Loader/CacheNameResolver.h"
#include "client/Loader/DownloadResourceCacheController.h"
#include "client/Loader/DownloadResourceManager.h"
#include "client/Loader/ResourcesLoader.h"
#include "client/Sound/SoundManager.h"
#include "engine/Ui/Image.h"

namespace Vorn {

using namespace engine;

namespace {

// False also for an uncached bundle for which no download can be set up; Show then calls the
// loader at once.
bool NeedsDownload(const std::string& name) {
  auto path = ResourcePath(name);
  return DownloadResourceCacheController::LookupCache(path).IsNull() &&
         DownloadResourceManager::CreateDownloadFileInfoFromResource(path);
}

void Put(Image& image, std::shared_ptr<Sprite> sprite) {
  image.SetEnabled(sprite != nullptr);
  image.SetSprite(std::move(sprite));
}

Routine<> PutWhenFetched(Handle<Image> image, PictureLoader load) {
  auto sprite = co_await FetchPicture(load);
  // The image may have been destroyed during the wait, which is why the routine holds a handle and
  // no reference.
  if (image.Lives()) Put(*image, sprite);
}

}

Routine<std::shared_ptr<Sprite>> FetchPicture(PictureLoader load) {
  auto sprite = co_await base::Run(load);
  if (sprite) co_await Until([sprite] { return sprite->IsDecoded(); });
  co_return sprite;
}

Routine<std::vector<std::string>> FetchVoices(int64_t characterId, std::vector<std::string> names) {
  std::vector<base::Task<bool>> tasks;
  for (auto& name : names) {
    auto path = fmt::format("{}{}/{}", SoundUtility::VoiceRootPath, characterId, name);
    tasks.push_back(base::Run([path] { return ResourcesLoader::PrepareStream(path); }));
  }
  co_await Until([tasks] { return std::ranges::all_of(tasks, &base::Task<bool>::IsDone); });
  std::vector<std::string> fetched;
  for (std::size_t i = 0; i < tasks.size(); ++i) {
    // Task i belongs to name i. A failed task just drops its name, and the others keep their
    // order.
    if (!tasks[i].Error() && tasks[i].Result()) fetched.push_back(names[i]);
  }
  co_return fetched;
}

void PictureSlot::Show(Image& image, const std::string& bundleName, PictureLoader load) {
  // Comes before the early return too, or an older download would later replace a picture that was
  // shown at once.
  fetching_.Stop();
  if (!NeedsDownload(bundleName)) return Put(image, load());
  Put(image, nullptr);
  fetching_ = StartRoutine(PutWhenFetched(image, std::move(load)));
}

void VoiceSet::Load(int64_t characterId, std::vector<std::string> names) {
  // Has to run first, since it gives the old voices back by the old character id and names.
  Unload();
  characterId_ = characterId;
  names_ = std::move(names);
  loading_ = StartRoutine(Fetch());
}

Routine<> VoiceSet::Fetch() {
  // From here on the names are those that arrived, so PlayLoaded ignores a line that couldn't be
  // fetched.
  names_ = co_await FetchVoices(characterId_, names_);
  auto& sounds = SoundManager::Instance();
  for (auto& name : names_) sounds.LoadVoice(characterId_, name);
  // Not Play, which would store the name again while this routine is running.
  PlayLoaded(std::exchange(waiting_, ""));
}

void VoiceSet::Unload() {
  loading_.Stop();
  waiting_.clear();
  std::vector<VoiceName> voices;
  for (auto& name : std::exchange(names_, {})) voices.emplace_back(characterId_, name);
  if (!voices.empty()) SoundManager::Instance().UnLoadVoice(voices);
}

void VoiceSet::Play(const std::string& name) {
  if (loading_.IsRunning()) {
    // A later request overwrites an earlier one, so one line at most is played after loading.
    waiting_ = name;
  } else {
    PlayLoaded(name);
  }
}

void VoiceSet::PlayLoaded(const std::string& name) {
  if (std::ranges::count(names_, name)) SoundManager::Instance().PlayVoice(characterId_, name, 1, 0, false);
}

}
