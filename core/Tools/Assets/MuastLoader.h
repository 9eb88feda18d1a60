#pragma once

// The tracks that come with the program: archives named Track_….wav in the data folder, whose entries are
// found by name, whichever archive holds them. The game brings none and leaves the index empty; whoever adds
// tracks calls Initialize. One thread at a time.

#include <any>
#include <exception>
#include <filesystem>
#include <functional>
#include <memory>
#include <unordered_map>
#include <vector>

#include "base/Event.h"
#include "base/Task.h"
#include "core/QueltoSharp/Archives/WaveFormReader.h"
#include "core/Tools/Assets/MuaStream.h"

namespace Vorn {

class MuastLoader {
public:
  MEMBER_ENUM(CheckEvent, Start, Conunt, Progress, ScanProgress, Complete, Fail)
  using MuastCheckDelegaty =
      std::function<void(CheckEvent ev, const std::string& message, int32_t current, int32_t total)>;

  // For whoever loads tracks on a worker and reports how that went.
  MEMBER_ENUM(LoadEvent, Complete, Failed)
  using MuastLoadDelegaty = std::function<void(LoadEvent ev, const std::any& obzekt)>;

  static std::filesystem::path MuastDir();
  // Whether all archives have been indexed.
  static bool Ready() { return ready_; }
  static inline base::Event<> MuastLoaded;
  static inline base::Event<std::exception_ptr> MuastFailed;

  // Indexes the archives, once. The first that fails ends it: those before stay usable, and only MuastFailed
  // tells.
  static void Initialize();
  // Forgets them all, so that Initialize begins anew.
  static void Cleanup();

  // These throw QueltoTowerMansionException for a name that no archive holds, and something else for an entry
  // that can't be read. The first two look for "other/" and the name.
  static std::unique_ptr<MuaStream> GetStream(const std::string& name) {
    return GetIndependentStream("other/" + name);
  }
  static std::unique_ptr<base::MemoryStream> GetMemoryStream(const std::string& name);
  static std::unique_ptr<MuaStream> GetIndependentStream(const std::string& name);
  static std::unique_ptr<QueltoSharp::ViolentQueltoStreamSuperBuffer>
  GetIndependentSuperBuffer(const std::string& name);

  // Tracks lie in archives only, so there is never one by itself.
  static std::unique_ptr<MuaStream> FindLocalMuast(const std::string&) { return nullptr; }

  // Reads every block of every archive, on a worker, which also calls back.
  static base::Task<> CheckMuastConsistencyAsync(MuastCheckDelegaty delegaty);

private:
  struct MuastHolder {
    std::unique_ptr<QueltoSharp::WaveFormReader> Muast;
    std::filesystem::path FilePath;
  };
  struct MuastEntry {
    int32_t MuastId;
    int32_t Sequence;
  };

  static std::vector<std::filesystem::path> Files();
  static MuastHolder Open(const std::filesystem::path& path);
  static void Index(MuastHolder holder);
  static const MuastEntry& ResolveMuastName(const std::string& name);

  static inline bool initialized_ = false;
  static inline bool ready_ = false;
  static inline std::vector<MuastHolder> muasts_;
  static inline std::unordered_map<uint64_t, MuastEntry> entries_;
};

}
