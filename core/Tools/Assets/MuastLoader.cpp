/*
 * Finds the entries of encrypted track archives by name and opens them for reading. Initialize
 * opens the archives in sorted order and files each entry under the hash of its name, as the
 * archive's place in muasts_ and the entry's sequence number. A request hashes its name, looks
 * that pair up and opens the archive's file anew, so Initialize must have run before. The
 * consistency check goes its own way and scans the files without the index.
 */
#include "core/Tools/Assets/MuastLoader.h"

#include <algorithm>

#include "base/Format.h"
#include "base/Log.h"
#include "core/QueltoSharp/Binding/Results.h"
#include "core/QueltoSharp/Library.h"
#include "core/Tools/Assets/DataFolder.h"
#include "core/Tools/Assets/DownloadSettings.h"
#include "core/Tools/Settings.h"

namespace Vorn {

using namespace QueltoSharp;

namespace {

constexpr std::string_view BASE_NAME = "Track_";
constexpr std::string_view FILE_EXT = ".wav";

// The same bytes serve as key and vector. The cut counts bytes, not characters, and may fall
// inside one; a text of fewer than 16 bytes is taken whole.
Ck CreateCk() {
  auto& text = Settings::Of<DownloadSettings>().TrackKey;
  auto key = std::span(reinterpret_cast<const uint8_t*>(text.data()), text.size());
  key = key.first(std::min<std::size_t>(key.size(), 16));
  return Ck(key, key);
}

// The index has named the entry, so a reader that gives nothing has met a damaged archive.
base::IOException Unreadable(const std::string& name) {
  return base::IOException("The tracks' entry " + name + " can't be read");
}

}

std::filesystem::path MuastLoader::MuastDir() { return DataFolder::Path("Resources/Music"); }

std::vector<std::filesystem::path> MuastLoader::Files() {
  std::vector<std::filesystem::path> files;
  std::error_code missing;
  // A missing folder only sets `missing` and gives an empty loop, so there are no tracks and no
  // failure.
  for (auto& entry : std::filesystem::directory_iterator(MuastDir(), missing)) {
    auto name = entry.path().filename().string();
    // Case counts: "Track_01.wav" is taken, "Track_01.WAV" isn't.
    if (name.starts_with(BASE_NAME) && name.ends_with(FILE_EXT) && !entry.is_directory())
      files.push_back(entry.path());
  }
  // The folder's own order differs from disk to disk.
  std::ranges::sort(files);
  return files;
}

MuastLoader::MuastHolder MuastLoader::Open(const std::filesystem::path& path) {
  auto reader = std::make_unique<WaveFormReader>();
  reader->SetCryptoKey(CreateCk());
  // The file is open for this statement only. Later reads open it again by the path that the
  // holder keeps.
  reader->LoadHeader(*UltraQueltoStream::OpenRead(path));
  return {std::move(reader), path};
}

// All of its entries or none: one that stayed behind would lead to an archive that isn't there.
void MuastLoader::Index(MuastHolder holder) {
  std::unordered_map<uint64_t, MuastEntry> found;
  for (auto& record : holder.Muast->Records()) {
    // A name of 0 ends the list; records behind it aren't indexed.
    if (!record.Name) break;
    // The holder is appended below, so the present size is the place it will get: 2 for the third
    // archive.
    MuastEntry entry{int32_t(muasts_.size()), int32_t(record.Sequence)};
    // Taken by an earlier archive, or twice within this one. No member has changed yet, so a throw
    // leaves the index as it was.
    if (entries_.contains(record.Name) || !found.try_emplace(record.Name, entry).second)
      throw QueltoTowerMansionException(holder.FilePath.string() + " holds an entry whose name is taken");
  }
  // merge would leave behind names that are already known, but the check above has ruled them out.
  entries_.merge(found);
  muasts_.push_back(std::move(holder));
}

void MuastLoader::Initialize() {
  // Set before the work and kept after a failure, so another call does nothing until Cleanup.
  if (std::exchange(initialized_, true)) return;
  try {
    for (auto& path : Files()) Index(Open(path));
  } catch (...) {
    // Archives indexed before the failing one stay, but ready_ remains false.
    MuastFailed(std::current_exception());
    return;
  }
  ready_ = true;
  MuastLoaded();
}

void MuastLoader::Cleanup() {
  initialized_ = ready_ = false;
  muasts_.clear();
  entries_.clear();
}

// Compares hashes only. The reference points into entries_ and holds until Cleanup.
const MuastLoader::MuastEntry& MuastLoader::ResolveMuastName(const std::string& name) {
  uint64_t hash = WaveFormString(name).Hash;
  if (auto entry = entries_.find(hash); entry != entries_.end()) return entry->second;
  auto message = base::Format("Muastに見つからない: {0}({1})", name, hash);
  base::Log::Error(message);
  throw QueltoTowerMansionException(message);
}

std::unique_ptr<MuaStream> MuastLoader::GetIndependentStream(const std::string& name) {
  auto& entry = ResolveMuastName(name);
  auto& holder = muasts_[std::size_t(entry.MuastId)];
  // Each call opens the file for itself, so two readers of one track don't move each other's
  // position.
  auto stream = holder.Muast->GetStream(entry.Sequence, UltraQueltoStream::OpenRead(holder.FilePath));
  if (!stream) throw Unreadable(name);
  return std::make_unique<MuaStream>(std::move(stream));
}

std::unique_ptr<base::MemoryStream> MuastLoader::GetMemoryStream(const std::string& name) {
  return std::make_unique<base::MemoryStream>(base::ReadToEnd(*GetStream(name)));
}

std::unique_ptr<ViolentQueltoStreamSuperBuffer>
MuastLoader::GetIndependentSuperBuffer(const std::string& name) {
  auto& entry = ResolveMuastName(name);
  auto& holder = muasts_[std::size_t(entry.MuastId)];
  // The file is closed again after this statement. The result isn't a MuaStream, so it doesn't
  // count in MuaStream::Streams.
  auto copy =
      holder.Muast->GetSuperBufferStream(entry.Sequence, *UltraQueltoStream::OpenRead(holder.FilePath));
  if (!copy) throw Unreadable(name);
  return copy;
}

base::Task<> MuastLoader::CheckMuastConsistencyAsync(MuastCheckDelegaty delegaty) {
  // The delegate is called from within the task, so it must cope with the thread that runs it.
  return base::Run([delegaty = std::move(delegaty)] {
    auto tell = [&](CheckEvent ev, const std::string& message, int64_t current, int64_t total) {
      if (delegaty) delegaty(ev, message, int32_t(current), int32_t(total));
    };
    auto files = Files();
    // One step more than there are files, kept for the end: three files report 1, 2 and 3 of 4,
    // then completion as 4 of 4.
    int64_t i = 0, total = int64_t(files.size()) + 1;
    // `i` is captured by reference, so a failure reports the file at which the check stopped.
    auto fail = [&](const std::string& why) {
      tell(CheckEvent::Fail, "CHECK FAILED<" + why + ">", i, total);
    };
    tell(CheckEvent::Start, "CHECK START", 0, total);
    try {
      for (auto& path : files) {
        tell(CheckEvent::Progress, "CHECK", ++i, total);
        auto holder = Open(path);
        // Here the first number is the archive's record count, and there is no total.
        tell(CheckEvent::Conunt, "SCAN", holder.Muast->RecordCount(), 0);
        auto result = holder.Muast->ScanDataBlock(
            *UltraQueltoStream::OpenRead(path),
            [&](int64_t current, int64_t all) { tell(CheckEvent::ScanProgress, "SCAN", current, all); });
        // The first bad archive ends the check: those after it aren't scanned, and Complete isn't
        // sent.
        if (result != WaveFormReaderResult::OK) return fail(FlagsText(result));
      }
    } catch (const std::exception& failure) {
      return fail(failure.what());
    }
    tell(CheckEvent::Complete, "CHECK COMPLETE", total, total);
  });
}

}
