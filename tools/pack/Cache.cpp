#include "tools/pack/Cache.h"

#include <chrono>
#include <cstdlib>
#include <system_error>

#include <fmt/format.h>
#include <xxhash.h>

#include "base/Home.h"
#include "base/Log.h"
#include "core/Beit/BeitConvert.h"

namespace pack {

namespace {

namespace fs = std::filesystem;

struct Entry {
  std::string path;
  // Pictures are no text.
  base::List<uint8_t> content;
  FIELDS(path, content)
  BEITABLE()
};

}

std::string Fingerprint(std::string_view text) {
  auto hash = XXH3_128bits(text.data(), text.size());
  return fmt::format("{:016x}{:016x}", hash.high64, hash.low64);
}

const std::string& PackerFingerprint() {
  static const std::string fingerprint = PACKER_FINGERPRINT;
  return fingerprint;
}

fs::path Cache::UsualFolder() {
  if (auto* folder = std::getenv("VORN_CACHE")) return folder;
  if (auto* folder = std::getenv("XDG_CACHE_HOME")) return fs::path(folder) / "vorn";
  // A folder that all users share would let one put pictures into another's game.
  auto* home = std::getenv("HOME");
  return home ? fs::path(home) / ".cache" / "vorn" : fs::path();
}

Cache::Cache(fs::path folder) : folder_(std::move(folder)) {
  std::error_code error;
  fs::create_directories(folder_, error);
  if (!fs::is_directory(folder_, error)) folder_.clear();
}

PackedFiles Cache::Get(const std::string& key, const std::function<PackedFiles()>& make) const {
  if (folder_.empty()) return make();
  auto file = folder_ / key;
  std::error_code error;
  if (fs::exists(file, error)) {
    try {
      auto entries = BeitLeader::BeitConvert::DeserializeList<Entry>(base::ReadFile(file));
      Touch(key);
      PackedFiles files;
      for (auto& entry : entries.value()) {
        files.push_back({std::move(entry.path), {entry.content.begin(), entry.content.end()}});
      }
      return files;
    } catch (const std::exception&) {
      base::Log::CurrentException("An entry of the cache is broken and made anew");
    }
  }
  auto files = make();
  base::List<Entry> entries;
  for (auto& made : files) entries.push_back({made.path, {made.content.begin(), made.content.end()}});
  if (entries.empty()) return files;
  auto entry = BeitLeader::BeitConvert::SerializeObzekt(entries);
  try {
    base::ReplaceFile(file, entry);
  } catch (const std::system_error&) {
    // A folder that can't be written, or a full disk: it is made again the next time.
  }
  return files;
}

void Cache::Touch(const std::string& key) const {
  if (folder_.empty()) return;
  std::error_code error;
  fs::last_write_time(folder_ / key, fs::file_time_type::clock::now(), error);
}

void Cache::RemoveOld() const {
  if (folder_.empty()) return;
  auto oldest = fs::file_time_type::clock::now() - std::chrono::days(30);
  for (auto& entry : fs::directory_iterator(folder_)) {
    std::error_code error;
    if (entry.last_write_time(error) < oldest && !error) fs::remove(entry.path(), error);
  }
}

}
