/*
 * Works out where a resource lies on the disk from hashes of its name, and remembers the answer.
 * Resolve looks in the table first and calls GenerateName for new names. Both tables are guarded
 * by one mutex, which GenerateName doesn't need.
 */
#include "client/Loader/CacheNameResolver.h"

#include <algorithm>
#include <stdexcept>

#include <fmt/format.h>

#include "base/Utf.h"
#include "client/Loader/DownloadResourceCacheController.h"
#include "core/QueltoSharp/Archives/WaveFormString.h"

namespace Vorn {

namespace {

// The position is the hex digit that chooses the folder: 0 is Brelwin, A is Glass. Another order
// would lead past files already stored.
constexpr std::string_view Folders[] = {
    "Brelwin",   "Costraven", "Dumar", "Essenwald", "Gorv",    "Hallowick", "Jestrel", "Lunvar",
    "Pemberlin", "Quist",     "Glass", "Varrow",    "Wistane", "Yarrel",    "Zebrun",  "Kestrum"};

std::string WithSlashes(std::string_view name) {
  std::string path(name);
  std::ranges::replace(path, '\\', '/');
  return path;
}

}

// "Sprite\Item" becomes "sprite/item.lzh". A second pass changes nothing.
std::string ResourcePath(std::string_view name) {
  auto path = base::ToLower(WithSlashes(name));
  return path.ends_with(".lzh") ? path : path + ".lzh";
}

// The name is taken as it is written, so callers bring it into one form with ResourcePath first.
// Otherwise "a\b" and "a/b" would count as two names for one place and throw.
std::string CacheNameResolver::Resolve(std::string_view name) {
  std::string key(name);
  std::lock_guard lock(mutex_);
  if (auto known = nameResolveTable_.find(key); known != nameResolveTable_.end()) return known->second;
  auto path = GenerateName(name).CachePath;
  auto [owner, isNew] = locals_.try_emplace(path, key);
  if (!isNew) throw std::runtime_error("【まずい】名前が重複した " + key + " vs " + owner->second);
  nameResolveTable_.emplace(std::move(key), path);
  return path;
}

CacheNameResolver::CacheName CacheNameResolver::GenerateName(std::string_view name) {
  auto path = WithSlashes(name);
  auto slash = path.rfind('/');
  auto directory = path == "/" ? "root" : path.substr(0, slash == path.npos ? 0 : slash);
  auto hash = [](const std::string& text) { return QueltoSharp::WaveFormString(text).Hash; };
  CacheName result{fmt::format("{:08X}", uint32_t(hash(directory))), fmt::format("{:016X}", hash(path)), ""};
  // The fifth of the file hash's sixteen digits chooses the folder.
  auto digit = std::string_view("0123456789ABCDEF").find(result.FileName[4]);
  // The folder's hash stands last, so that ClearCachePart can find a folder's files by their
  // ending.
  result.CachePath = fmt::format("{}/{}/{}{}.lzh", DownloadResourceCacheController::CachePath(),
                                 Folders[digit], result.FileName, result.DirectoryName);
  return result;
}

void CacheNameResolver::Initialize() {
  // Both tables go together: with `locals_` left, a known name would find its own place taken, and
  // throw.
  std::lock_guard lock(mutex_);
  nameResolveTable_.clear();
  locals_.clear();
}

}
