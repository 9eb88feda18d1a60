/*
 * Packs a folder as one archive, as sealed files or as containers with a resource list. Each
 * writer takes its files from FilesOf and runs them through ForEach, which reports progress and
 * stops at the first failure. Archives stream their input and are put in place as a whole at the
 * end. The other two load each file whole and replace one target at a time, so files finished
 * before a failure remain.
 */
#include "tools/pack/folders/Writing.h"

#include <map>

#include "base/Home.h"
#include "base/Utf.h"
#include "core/QueltoSharp/Archives/WaveFormWriter.h"
#include "core/QueltoSharp/Ciphers/Sidecar.h"
#include "core/QueltoSharp/Streams/UltraQueltoStream.h"
#include "core/Tools/Assets/DownloadResourceKey.h"
#include "tools/pack/Publish.h"

namespace pack {

namespace {

namespace fs = std::filesystem;
using namespace QueltoSharp;
using Vorn::DownloadResourceKey;

// A file that tells how far it has been read, so that a large one moves the progress, too.
class WatchedFile : public UltraQueltoStream {
public:
  WatchedFile(const fs::path& path, std::function<void(int64_t count)> watcher)
      : UltraQueltoStream(OpenDictator(path, FILE_MODE::READ), true), watcher_(std::move(watcher)) {}

  int64_t Read(std::span<uint8_t> buffer) override {
    int64_t count = UltraQueltoStream::Read(buffer);
    // The end and errors give no positive count, and must not move the progress.
    if (count > 0) watcher_(count);
    return count;
  }

private:
  std::function<void(int64_t)> watcher_;
};

// Turns the writer's result codes into exceptions, so that a failed step can't be passed over.
// Within ForEach they also get the name of the file.
void Require(WAVEFORM_WRITER_RESULT result) {
  if (result == WAVEFORM_WRITER_RESULT::OK) return;
  auto why = result == WAVEFORM_WRITER_RESULT::NO_DATA ? "it can't be read" : "the archive can't be written";
  throw std::runtime_error(fmt::format("{} ({})", why, base::EnumText(result)));
}

// The game finds records and containers in any letter case, so it could reach only one of two such files.
void RequireOwnNames(const std::vector<FolderFile>& files) {
  std::map<std::string, std::string> names;
  for (auto& file : files) {
    // "Item.png" and "item.png" have the same key here. A failed emplace leaves the first entry,
    // so the message can show both spellings.
    auto [known, isNew] = names.emplace(base::ToLower(file.name), file.name);
    if (!isNew) throw std::runtime_error(known->second + " and " + file.name + " are one name to the game");
  }
}

// Does `work` for each file, and puts the file's name before whatever goes wrong.
Outcome ForEach(const std::vector<FolderFile>& files, const Progress& progress, auto&& work) {
  int64_t done = 0, all = SizeOf(files);
  for (auto& file : files) {
    try {
      // `within` starts as a copy of `done`, so what a file reports while it is read isn't added
      // twice. With files of 100 and 50 bytes, 20 bytes into the second report 120, and its end
      // reports 150.
      work(file, [&, within = done](int64_t count) mutable { progress(within += count, all); });
    } catch (const base::FileNotFoundException&) {
      throw std::runtime_error(file.name + ": it can't be read");
    } catch (const std::exception& error) {
      throw std::runtime_error(file.name + ": " + error.what());
    }
    progress(done += file.size, all);
  }
  // Any failure has thrown by now, so all files count.
  return {.files = files.size()};
}

}

Outcome WriteArchive(const fs::path& folder, const fs::path& file, const Progress& progress) {
  if (fs::is_directory(file))
    throw std::runtime_error(file.string() + " is a folder; an archive is one file");
  // An older archive inside the folder is left out, so packing again doesn't pack it too.
  auto files = FilesOf(folder, file);
  RequireOwnNames(files);
  Outcome outcome;
  // The old archive stays until this callback returns. Whatever throws inside leaves it as it was.
  ReplaceFileBy(file, [&](std::shared_ptr<base::Stream> output) {
    WaveFormWriter writer(std::move(output));
    writer.Compression = true;
    Require(writer.SetCryptoKey(*DownloadResourceKey::Create(), ENCODE::MARNELL_CBC));
    Require(writer.BeginTransaction());
    outcome = ForEach(files, progress, [&](const FolderFile& source, auto advance) {
      WatchedFile input(source.path, advance);
      Require(writer.WriteRecord(source.name, input));
      // Archive in PackedFolder.cpp hashes these tags to find the records' names again. Without
      // them unpacked files would be called by their hashes.
      Require(writer.SetID3Text(NameTag, source.name));
    });
    Require(writer.CommitTransaction());
    // Finished inside the callback, because ReplaceFileBy syncs and renames the file as soon as it
    // returns.
    writer.Dispose();
  });
  return outcome;
}

Outcome WriteSealedFiles(const fs::path& folder, const fs::path& target, const Progress& progress) {
  auto key = DownloadResourceKey::Create();
  Sidecar codec(*key);
  codec.EnableCompression(COMPRESSION_FORMAT::QLT_COMPRESSION_FORMAT_DEFAULT);
  // The unnamed argument is the progress within a file. A file is read in one go here, so progress
  // moves only between files.
  return ForEach(FilesOf(folder, target), progress, [&](const FolderFile& file, auto) {
    auto sealed = codec.Encode(ReadWhole(file), ENCODE::HALVORNE_CBC);
    base::ReplaceFile(target / (file.name + std::string(SealedEnding)), sealed.Data);
  });
}

Outcome WriteContainers(const fs::path& folder, const fs::path& target, const Progress& progress) {
  auto files = FilesOf(folder, target);
  RequireOwnNames(files);
  std::vector<std::string> paths;
  auto outcome = ForEach(files, progress, [&](const FolderFile& file, auto) {
    auto content = ReadWhole(file);
    auto container = SealFile(file.name, {reinterpret_cast<const char*>(content.data()), content.size()});
    // Such a container would be overwritten by the list at the end.
    if (container.path == ResourceListName) throw std::runtime_error("that name is the resource list's");
    base::ReplaceFile(target / container.path, container.content);
    paths.push_back(container.path);
  });
  // Made only once all containers are in place. If one of them fails, an older list in the target
  // isn't touched.
  auto list = ListContainers(target, paths);
  base::ReplaceFile(target / list.path, list.content);
  return outcome;
}

}
