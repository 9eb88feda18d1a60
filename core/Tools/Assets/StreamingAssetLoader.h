#pragma once

#include <filesystem>
#include <memory>
#include <mutex>

#include "base/Text.h"
#include "core/QueltoSharp/Archives/WaveFormReader.h"

namespace Vorn {

// The assets that come with the program, all in one archive in the data folder. What is missing or damaged
// isn't found, and whoever asks goes on to what has been downloaded. Lookups may come from any thread.
class StreamingAssetLoader {
public:
  static constexpr const char* FileName = "vorn.wav";

  // Opens the program's archive, once.
  static void Rubynize() { Instance(); }
  static const StreamingAssetLoader& Instance();
  explicit StreamingAssetLoader(const std::filesystem::path& archive);

  bool Contains(const base::Text& name) const;
  // Null and absent for what isn't found.
  std::unique_ptr<QueltoSharp::ViolentQueltoStreamSuperBuffer> GetStream(const base::Text& name) const;
  base::List<uint8_t> GetDatum(const base::Text& name) const;

private:
  // A reader serves one thread at a time.
  mutable std::mutex mutex_;
  // Stays open: an update replaces the archive while the game runs, and the index fits only the one before.
  std::unique_ptr<QueltoSharp::UltraQueltoStream> file_;
  // Null without an archive.
  std::unique_ptr<QueltoSharp::WaveFormReader> reader_;
};

}
