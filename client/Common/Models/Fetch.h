#pragma once

// Pictures and voices that a scene could not name beforehand, because they depend on what the player taps.
// Workers download, unseal and decode them, so that no frame waits:
//
//   auto picture = co_await FetchPicture([id] { return ResourcesLoader::LoadFullImage(id); });

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/Core/Object.h"

namespace engine {
class Image;
struct Sprite;
}

namespace Vorn {

using PictureLoader = std::function<std::shared_ptr<engine::Sprite>()>;

// `load` runs on a worker. Ends when the picture is decoded, or with null when there is none.
engine::Routine<std::shared_ptr<engine::Sprite>> FetchPicture(PictureLoader load);

// Ends with those of the voices that can be loaded and played without a download. Any other hasn't come, and
// asking for it would block the main thread.
engine::Routine<std::vector<std::string>> FetchVoices(int64_t characterId, std::vector<std::string> names);

// Puts one picture after another on an image. One whose bundle is on the device shows at once; for any other
// the image stays empty until it has come, unless another was asked for meanwhile.
class PictureSlot {
public:
  ~PictureSlot() { fetching_.Stop(); }
  void Show(engine::Image& image, const std::string& bundleName, PictureLoader load);

private:
  engine::Started<> fetching_;
};

// Some lines of one character. A line that is asked for while they are being fetched is played afterwards.
class VoiceSet {
public:
  using KeepsRoutines = void;
  ~VoiceSet() { loading_.Stop(); }

  // Replaces the lines that it had.
  void Load(int64_t characterId, std::vector<std::string> names);
  void Unload();
  void Play(const std::string& name);
  bool IsEmpty() const { return names_.empty(); }

private:
  engine::Routine<> Fetch();
  void PlayLoaded(const std::string& name);

  int64_t characterId_ = 0;
  std::vector<std::string> names_;
  std::string waiting_;
  engine::Started<> loading_;
};

}
