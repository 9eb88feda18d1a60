#include "core/State/KeyStore.h"

#include <algorithm>
#include <optional>
#include <stdexcept>

#include "base/Home.h"
#include "base/Random.h"
#include "core/State/UnreadableFile.h"

namespace Vorn {

namespace {

std::filesystem::path PathOf(std::string_view name) { return base::Home::Path("keys") / name; }

// None when there is no file, or one of another size.
std::optional<KeyStore::Key> Stored(std::string_view name) {
  if (!KeyStore::Contains(name)) return std::nullopt;
  auto stored = base::ReadFile(PathOf(name));
  KeyStore::Key key;
  if (stored.size() != key.size()) return std::nullopt;
  std::ranges::copy(stored, key.begin());
  return key;
}

}

bool KeyStore::Contains(std::string_view name) { return std::filesystem::exists(PathOf(name)); }
void KeyStore::Remove(std::string_view name) { std::filesystem::remove(PathOf(name)); }

KeyStore::Key KeyStore::Find(std::string_view name) {
  if (auto key = Stored(name)) return *key;
  Key key;
  base::SecureRandom(key);
  ReplaceUnreadableFile(PathOf(name), {reinterpret_cast<const char*>(key.data()), key.size()});
  return key;
}

KeyStore::Key KeyStore::Read(std::string_view name) {
  if (auto key = Stored(name)) return *key;
  throw std::runtime_error(PathOf(name).string() + " is missing or damaged");
}

}
