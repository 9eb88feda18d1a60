#pragma once

#include <memory>

#include "base/Text.h"
#include "core/QueltoSharp/WaveFormReader.h"

namespace Vorn {

// The assets that come with the program, all in one archive in the data folder. Without it nothing is found,
// and whoever asks goes on to what has been downloaded. Lookups may come from any thread.
class StreamingAssetLoader {
public:
  static constexpr const char* FileName = "vorn.wav";

  // Opens the archive, once.
  static void Rubynize() { Instance(); }
  static const StreamingAssetLoader& Instance();

  bool Contains(const base::Text& name) const;
  // Null and absent for what isn't there.
  std::unique_ptr<QueltoSharp::ViolentQueltoStreamSuperBuffer> GetStream(const base::Text& name) const;
  base::List<uint8_t> GetDatum(const base::Text& name) const;

private:
  StreamingAssetLoader();

  // Null without an archive.
  std::unique_ptr<QueltoSharp::WaveFormReader> reader_;
};

}
