#include "core/State/KeyStore.h"

#include <algorithm>

#include "base/Home.h"
#include "base/Random.h"

namespace Vorn {

static std::filesystem::path PathOf(std::string_view name) { return base::Home::Path("keys") / name; }

bool KeyStore::Contains(std::string_view name) { return std::filesystem::exists(PathOf(name)); }
void KeyStore::Remove(std::string_view name) { std::filesystem::remove(PathOf(name)); }

KeyStore::Key KeyStore::Find(std::string_view name) {
  Key key;
  auto path = PathOf(name);
  if (Contains(name)) {
    auto stored = base::ReadFile(path);
    if (stored.size() == key.size()) {
      std::copy(stored.begin(), stored.end(), key.begin());
      return key;
    }
  }
  base::SecureRandom(key);
  base::ReplaceFile(path, std::span<const uint8_t>(key), true);
  return key;
}

}
