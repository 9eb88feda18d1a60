#include "core/State/KeyStore.h"

#include <algorithm>

#include "base/Home.h"
#include "base/Random.h"

namespace Vorn {

KeyStore::Key KeyStore::Find(std::string_view name) {
  Key key;
  auto path = base::Home::Path("keys") / name;
  if (std::filesystem::exists(path)) {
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
