/*
 * Turns packed content into the files that clients download. A job's files are gathered into one
 * list, serialized and sealed into a container, all tables go into one archive with an information
 * file beside it, and the finished containers are read back from disk to list their sums and
 * sizes. Jobs carry a key computed at once and a function that does the costly work later, so
 * ListContainers can only run when the containers have been written.
 */
#include "tools/pack/Publish.h"

#include <algorithm>

#include "base/Clock.h"
#include "base/Format.h"
#include "base/Home.h"
#include "core/Beit/BeitConvert.h"
#include "core/Master/MasterArchive.h"
#include "core/Master/MasterDatumDownloader.h"
#include "core/QueltoSharp/Ciphers/LHC.h"
#include "core/QueltoSharp/Ciphers/QueltoHash.h"
#include "core/Tools/Assets/AssetFile.h"
#include "core/Tools/Assets/DownloadResource.h"
#include "core/Tools/Assets/DownloadResourceKey.h"
#include "core/Tools/Assets/DownloadSettings.h"
#include "core/Tools/Settings.h"

namespace pack {

namespace {

constexpr std::string_view MasterFolder = "client-master/dev/";

std::string Text(std::span<const uint8_t> bytes) {
  return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}
std::span<const uint8_t> Bytes(std::string_view text) {
  return {reinterpret_cast<const uint8_t*>(text.data()), text.size()};
}

}

// Part of the key of bundles and of the table archive, so a change to either table or to the
// writing code changes those keys too.
std::string Keys() {
  auto& settings = Vorn::Settings::Of<Vorn::DownloadSettings>();
  return settings.KeyTable + settings.VectorTable + WRITER_FINGERPRINT;
}

PackedFile SealFile(const std::string& name, std::string_view content) {
  // The cipher key comes from the name without its ending, so a container that is renamed no
  // longer opens under its new name.
  QueltoSharp::LHC codec(Vorn::DownloadResourceKey::Create(name));
  auto sealed = codec.Encode(Bytes(content), QueltoSharp::ENCODE::HALVORNE_CBC);
  return {name + std::string(ContainerEnding), Text(*sealed.Data)};
}

Job SealBundle(const std::string& name, Job job) {
  // The name is in the fingerprint because it also decides the cipher key: equal files under two
  // names give different containers.
  return {Fingerprint(name + job.key + Keys()), [name, make = std::move(job.make)] {
            base::List<Vorn::AssetFile> files;
            for (auto& file : make())
              files.push_back({file.path, {file.content.begin(), file.content.end()}});
            return PackedFiles{SealFile(name, Text(BeitLeader::BeitConvert::SerializeObzekt(files)))};
          }};
}

Job PackTables(const World& world) {
  std::vector<std::pair<std::string, base::List<uint8_t>>> records;
  auto sources = PackerFingerprint() + Keys();
  for (auto& [name, table] : world.Tables()) {
    records.emplace_back(name + "Obzekt", table.rows->Blob());
    sources += name + Text(records.back().second);
  }
  auto key = Fingerprint(sources);
  return {key, [key, records = std::move(records)] {
            auto archive = Vorn::MasterArchive::Write(records);
            // Under a name of its own: who has read the old information file still finds the old archive's
            // hash wrong, never half of a new one.
            auto file = key + ".wav";
            // The time is taken when the job runs and is not in its key, so unchanged tables keep
            // their key and archive name.
            auto now = base::ToText(base::Clock::UtcNow(), "yyyy-MM-dd HH:mm:ss");
            auto info = Vorn::MasterArchive::Describe(archive, file, now);
            auto folder = std::string(MasterFolder);
            return PackedFiles{{folder + file, Text(archive)},
                               {folder + Vorn::MasterDatumDownloader::InfoName, Text(info.Seal())}};
          }};
}

PackedFile ListContainers(const std::filesystem::path& folder, const std::vector<std::string>& paths) {
  auto resources = Vorn::DownloadResource::List::Empty();
  QueltoSharp::QueltoHash hash(Vorn::DownloadResourceKey::HashSeed);
  for (auto& path : paths) {
    if (!path.ends_with(ContainerEnding)) continue;
    auto content = base::ReadFile(folder / path);
    // One hash object serves all files; without the reset each sum would depend on the files
    // before it.
    hash.Reset();
    hash.Update(Bytes(content));
    resources.push_back({.path = path,
                         .crc = hash.Digest(),
                         .size = int64_t(content.size()),
                         .is_assetbundle = !path.starts_with("sound/")});
  }
  // Sorted by path, so that the list doesn't depend on the order in which the paths came.
  std::sort(resources.begin(), resources.end(), [](auto& a, auto& b) { return a.path < b.path; });
  return {std::string(ResourceListName), Text(Vorn::DownloadResource::Seal(resources))};
}

}
