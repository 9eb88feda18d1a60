#include "core/State/KeyStore.h"

#include <algorithm>
#include <optional>
#include <stdexcept>
#include <system_error>

#include "base/FolderLock.h"
#include "base/Home.h"
#include "base/Random.h"
#include "core/State/UnreadableFile.h"

namespace Vorn {

namespace {

// None when there is no file, none that can be read, or one of another size.
std::optional<KeyStore::Key> Stored(std::string_view name) {
  std::string stored;
  try {
    stored = base::ReadFile(KeyStore::PathOf(name));
  } catch (const std::system_error&) {
    return std::nullopt;
  }
  KeyStore::Key key;
  if (stored.size() != key.size()) return std::nullopt;
  std::ranges::copy(stored, key.begin());
  return key;
}

}

std::filesystem::path KeyStore::PathOf(std::string_view name) { return base::Home::Path("keys") / name; }
bool KeyStore::Contains(std::string_view name) { return std::filesystem::exists(PathOf(name)); }
void KeyStore::Remove(std::string_view name) { std::filesystem::remove(PathOf(name)); }

KeyStore::Key KeyStore::Find(std::string_view name) {
  if (auto key = Stored(name)) return *key;
  auto path = PathOf(name);
  std::filesystem::create_directories(path.parent_path());
  base::FolderLock turn(path.parent_path());
  // Another window of the game may have been quicker.
  if (auto key = Stored(name)) return *key;
  Key key;
  base::SecureRandom(key);
  ReplaceUnreadableFile(path, {reinterpret_cast<const char*>(key.data()), key.size()});
  return key;
}

KeyStore::Key KeyStore::Read(std::string_view name) {
  if (auto key = Stored(name)) return *key;
  throw std::runtime_error(PathOf(name).string() + " is missing or damaged");
}

}
