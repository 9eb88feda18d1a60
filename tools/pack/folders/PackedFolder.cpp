/*
 * Lists, checks and unpacks packed files by one shared walk. ForEachFile goes through the files
 * and guards each with Attempt, which turns exceptions into faults; Open finds the kind from the
 * first bytes, decodes and hands each resulting stream to a callback. Check and Unpack differ
 * mainly in that callback: one pours the content away, the other into a new file. Outcome and
 * progress are members that add up over calls, so one object serves one command.
 */
#include "tools/pack/folders/PackedFolder.h"

#include <algorithm>
#include <map>
#include <set>
#include <unordered_map>

#include "core/QueltoSharp/Archives/WaveFormReader.h"
#include "core/QueltoSharp/Ciphers/LHC.h"
#include "core/QueltoSharp/Ciphers/QueltoHash.h"
#include "core/QueltoSharp/Ciphers/Sidecar.h"
#include "core/Tools/Assets/DownloadResource.h"
#include "core/Tools/Assets/DownloadResourceKey.h"
#include "tools/pack/Publish.h"

namespace pack {

namespace {

namespace fs = std::filesystem;
using namespace QueltoSharp;
using Vorn::DownloadResourceKey;

ENUM(Kind, archive, container, sealed)

// What the readers' results mean to a user. They throw them by name.
constexpr std::pair<std::string_view, std::string_view> Reasons[] = {
    {"INVALID_KEY", "sealed with another key"},
    {"LoadHeader: FAILED", "sealed with another key"},
    {"FILE_CORRUPTED", "cut short"},
    {"_LENGTH", "cut short or made longer"},
    {"CHECKSUM_", "damaged"},
    {"ChecksumIncorrect", "damaged"},
};

// The first entry found anywhere in the text wins, and the original follows in brackets:
// "FILE_CORRUPTED" becomes "cut short (FILE_CORRUPTED)". Unknown texts pass unchanged.
std::string Explain(std::string_view result) {
  for (auto [name, reason] : Reasons) {
    if (result.find(name) != result.npos) return fmt::format("{} ({})", reason, result);
  }
  return std::string(result);
}

// Each reader is shown the file's beginning. The one that it belongs to misses the rest; the others say that
// it isn't theirs.
Kind KindOf(const FolderFile& file) {
  constexpr std::size_t LongestHeader = 64;
  std::vector<uint8_t> head(LongestHeader);
  int64_t count = UltraQueltoStream::OpenRead(file.path)->Read(head);
  if (count < 0) throw base::FileNotFoundException(file.path);
  // A short file leaves a short head, so that no reader takes padding zeros for content.
  head.resize(std::size_t(count));
  // Only a runtime_error with this ending counts as a refusal. Success or another such error, for
  // instance about the missing rest, means that the reader knows the format.
  auto refuses = [](std::string_view result, auto&& read) {
    try {
      read();
      return false;
    } catch (const std::runtime_error& error) {
      return std::string_view(error.what()).ends_with(result);
    }
  };
  base::MemoryStream stream(head);
  if (!refuses("NVALID_FORMAT", [&] { WaveFormReader().LoadHeader(stream); })) return Kind::archive;
  if (LHC::ScanDataBlock(head) != LHC_RESULT::INVALID_STREAM_HEADER) return Kind::container;
  // The last reader is asked only with a full head, so a file under 64 bytes is never taken for a
  // sealed one.
  if (head.size() == LongestHeader && !refuses("INVALID_MAGIC", [&] { Sidecar().Decode(head); }))
    return Kind::sealed;
  throw std::runtime_error("no archive, sealed file or container");
}

// "a.png.sealed" becomes "a.png"; a name without the ending stays as it is.
std::string Without(std::string_view ending, const std::string& name) {
  return name.ends_with(ending) ? name.substr(0, name.size() - ending.size()) : name;
}

// Over the packed bytes as they lie on disk, with the seed that makes it comparable to the crc of
// a resource list.
uint32_t HashOf(const FolderFile& file) {
  QueltoHash hash(DownloadResourceKey::HashSeed);
  hash.UpdateImmediate(*UltraQueltoStream::OpenRead(file.path));
  return hash.Digest();
}

// As the game does: with the file's own key, then with the one that all share.
std::unique_ptr<base::Stream> OpenContainer(const std::string& name, std::span<const uint8_t> sealed) {
  try {
    return LHC(DownloadResourceKey::Create(name)).DecodeToSteam(sealed, true);
  } catch (const std::runtime_error& error) {
    // Only a wrong key is worth a second try. Any other error would be hidden by the second key's
    // own failure.
    if (error.what() != base::EnumName(CryptoResult::INVALID_KEY)) throw;
    return LHC(DownloadResourceKey::Create()).DecodeToSteam(sealed, true);
  }
}

// An archive with the names of its records.
class Archive {
public:
  explicit Archive(const FolderFile& source) : file(UltraQueltoStream::OpenRead(source.path)) {
    // The key has to be set before the header is loaded.
    reader.SetCryptoKey(*DownloadResourceKey::Create());
    reader.LoadHeader(*file);
    auto& tags = *reader.Id3Tag();
    for (int32_t i = 0; i < tags.Count(); ++i) {
      if (tags.GetFrameId(i) != WaveFormTagReader::CreateId3Name(NameTag)) continue;
      auto bytes = tags.GetContent(i);
      std::string name(bytes.begin(), bytes.end());
      // Records carry only the hash, so names are looked up by it. Of two names with one hash, the
      // first stays.
      names_.emplace(WaveFormString(name).Hash, name);
    }
  }

  // The hash stands in for a name that the archive doesn't keep.
  std::string NameOf(const WaveFormRecord& record) const {
    auto known = names_.find(record.Name);
    return known != names_.end() ? known->second : fmt::format("{:016x}", record.Name);
  }

  std::shared_ptr<UltraQueltoStream> file;
  WaveFormReader reader;

private:
  std::unordered_map<uint64_t, std::string> names_;
};

// "a/b.png" passes; "../b", "/b", "a/" and an empty name don't. A zero byte is refused because
// system calls would end the path there.
bool StaysInside(const std::string& name) {
  fs::path path = name;
  return path.is_relative() && path.has_filename() && name.find('\0') == name.npos &&
         std::ranges::none_of(path, [](auto& part) { return part == ".." || part == "."; });
}

}

PackedFolder::PackedFolder(const fs::path& path, Progress progress)
    : path_(path), isFolder_(fs::is_directory(path)), progress_(std::move(progress)) {
  if (isFolder_) {
    files_ = FilesOf(path);
    // Notes such as ".packed". What was hidden before it was packed has an ending behind its name.
    std::erase_if(files_, [](const FolderFile& file) {
      return file.path.filename().string().starts_with('.') && !file.path.has_extension();
    });
  } else if (fs::is_regular_file(path)) {
    // Alone, a file is known by its last part, so what is unpacked from it doesn't repeat the
    // folders that lead to it.
    files_.push_back({path, path.filename(), int64_t(fs::file_size(path))});
  } else {
    throw std::runtime_error(path.string() + " is neither a file nor a folder");
  }
  all_ = SizeOf(files_);
}

Outcome PackedFolder::List() {
  ForEachFile([&](const FolderFile& file) {
    auto kind = KindOf(file);
    // The line is added before an archive is opened, so it stays in the list even when the header
    // then fails.
    outcome_.lines.push_back(
        fmt::format("{:08x} {:12} {:9} {}", HashOf(file), file.size, base::EnumName(kind), file.name));
    ++outcome_.files;
    if (kind != Kind::archive) return;
    Archive archive(file);
    for (auto& record : archive.reader.Records()) {
      if (!record.Name) break;
      outcome_.lines.push_back(
          fmt::format("{:8} {:12} {:9}   {}", "", record.Length, "record", archive.NameOf(record)));
    }
  });
  return outcome_;
}

Outcome PackedFolder::Check() {
  ForEachFile([&](const FolderFile& file) {
    // Without an output the content is still read to its end, which brings out errors that only
    // show while decoding.
    Open(file, [&](const std::string&, base::Stream& content) { Pour(content, nullptr); });
  });
  // A file given alone has no list to be held to. What the comparison throws becomes a fault under
  // the list's name.
  if (isFolder_) Attempt(std::string(ResourceListName), [&] { CompareWithList(); });
  return outcome_;
}

Outcome PackedFolder::Unpack(const fs::path& target) {
  fs::create_directories(target);
  std::set<fs::path> written;
  ForEachFile([&](const FolderFile& file) {
    // The list only tells about the others.
    if (isFolder_ && file.name == ResourceListName) return;
    Open(file, [&](const std::string& name, base::Stream& content) {
      if (!StaysInside(name)) throw std::runtime_error("that name leads out of the folder");
      auto path = target / name;
      // A packed file without its usual ending keeps its name, so unpacking into its own folder
      // would replace the source. Comparing the files rather than the paths also catches links.
      if (fs::exists(path) && fs::equivalent(path, file.path))
        throw std::runtime_error("it would be unpacked over itself");
      // Files from earlier runs may be replaced, but two results of this run may not share a path:
      // "a.png.sealed" and a sealed "a.png" would both become "a.png".
      if (!written.insert(path).second) throw std::runtime_error("another file was unpacked as " + name);
      ReplaceFileBy(path, [&](std::shared_ptr<base::Stream> output) { Pour(content, output.get()); });
    });
  });
  return outcome_;
}

void PackedFolder::ForEachFile(const std::function<void(const FolderFile& file)>& work) {
  int64_t done = 0;
  for (auto& file : files_) {
    Attempt(file.name, [&] { work(file); });
    done += file.size;
    // Pour only estimates within a file. Setting the exact sum here keeps errors from adding up,
    // and moves a failed file on as well.
    done_ = double(done);
    progress_(done, all_);
  }
}

// Calls may nest: a fault caught for a record doesn't reach the Attempt around its archive, so the
// next record is still tried.
void PackedFolder::Attempt(const std::string& name, const std::function<void()>& work) {
  try {
    work();
  } catch (const base::FileNotFoundException&) {
    outcome_.faults.push_back(name + ": it can't be read");
  } catch (const std::exception& error) {
    outcome_.faults.push_back(name + ": " + Explain(error.what()));
  }
}

void PackedFolder::Open(const FolderFile& file, const Taker& take) {
  auto kind = KindOf(file);
  // OpenArchive counts its records itself, so this must not go on to the count below.
  if (kind == Kind::archive) return OpenArchive(file, take);
  // These are opened in one go, so there is no progress within them.
  weight_ = 0;
  if (kind == Kind::container) {
    auto name = Without(ContainerEnding, file.name);
    // The name without its ending also goes into the key. Buffer and stream are temporaries that
    // last until `take` returns, so it must not keep the stream.
    take(name, *OpenContainer(name, ReadWhole(file)));
  } else {
    auto key = DownloadResourceKey::Create();
    base::MemoryStream content(Sidecar(*key).Decode(ReadWhole(file)).Data);
    take(Without(SealedEnding, file.name), content);
  }
  // Reached only when `take` didn't throw, so a failed file isn't counted.
  ++outcome_.files;
}

void PackedFolder::OpenArchive(const FolderFile& file, const Taker& take) {
  Archive archive(file);
  // In a folder, "data/a.bin" puts its records below "data/a/". This keeps equal record names of
  // different archives apart.
  auto folder = isFolder_ ? fs::path(file.name).replace_extension().string() + '/' : "";
  for (auto& record : archive.reader.Records()) {
    auto name = archive.NameOf(record);
    Attempt(file.name + ": " + name, [&] {
      // Progress counts packed bytes, but Pour sees unpacked ones. A record of 1000 bytes stored
      // in 300 has weight 0.3, so reading 100 bytes moves the progress by 30. The lower bound of 1
      // avoids dividing by zero for an empty record.
      weight_ = double(record.ArchiveLength) / double(std::max<int64_t>(record.Length, 1));
      auto content = archive.reader.GetStream(int32_t(record.Sequence), archive.file);
      if (!content) throw base::FileNotFoundException(file.path);
      // Filler is no file, but damage in it is damage.
      if (!record.Name) return Pour(*content, nullptr);
      take(folder + name, *content);
      ++outcome_.files;
    });
  }
}

// Starts with all containers as unlisted and takes out each one that the list names. What is left
// at the end is a fault, too.
void PackedFolder::CompareWithList() {
  std::map<std::string, const FolderFile*> unlisted;
  for (auto& file : files_) {
    if (file.name.ends_with(ContainerEnding)) unlisted[file.name] = &file;
  }
  // A folder with only archives or sealed files needs no list.
  if (unlisted.empty()) return;
  if (!unlisted.erase(std::string(ResourceListName)))
    throw std::runtime_error("missing beside the containers");
  // A list that can't be opened has been told of already.
  auto isOfList = [](const std::string& fault) { return fault.starts_with(ResourceListName); };
  if (std::ranges::any_of(outcome_.faults, isOfList)) return;

  for (auto& resource : Vorn::DownloadResource::Load(path_ / ResourceListName)) {
    Attempt(resource.path, [&] {
      // Taken out even if the comparison then fails, so one container isn't also reported as
      // unlisted. A path listed twice finds nothing the second time.
      auto file = unlisted.extract(resource.path);
      if (!file) throw std::runtime_error("listed, but missing");
      // The size is compared first, so a file of the wrong size needn't be read for its hash.
      if (file.mapped()->size != resource.size || HashOf(*file.mapped()) != resource.crc)
        throw std::runtime_error("not the file that the resource list means");
    });
  }
  for (auto& [name, file] : unlisted) outcome_.faults.push_back(name + ": not in the resource list");
}

void PackedFolder::Pour(base::Stream& content, base::Stream* output) {
  constexpr int64_t Step = 256 * 1024;
  // At least one byte, as an empty buffer could make a Read of nothing look like the end; at most
  // 256 KiB, so large content isn't held whole.
  std::vector<uint8_t> piece(std::size_t(std::clamp<int64_t>(content.Length(), 1, Step)));
  // Zero ends the loop. A negative count enters it and throws.
  while (int64_t count = content.Read(piece)) {
    if (count < 0) throw std::runtime_error("it can't be read");
    if (output) output->Write(std::span(piece).first(std::size_t(count)));
    // Kept as a double, since weights below 1 would lose their fractions at each piece.
    done_ += double(count) * weight_;
    progress_(int64_t(done_), all_);
  }
}

}
