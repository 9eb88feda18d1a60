#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>

#include "base/Dictionary.h"
#include "base/Members.h"
#include "base/Text.h"
#include "core/Beit/Beitable.h"

namespace ﾛｹﾞーﾙ {

struct StringContent {
  base::Text Id;
  base::Text Value;
  FIELDS(Id, Value)
  BEITABLE()
};

// Named strings that come with the program and hold in every language, out of the tracks' entry
// "Independent/StringTable.beit".
class GlobalStringTable {
public:
  // "Oh": the shared table, or null.
  static std::shared_ptr<GlobalStringTable> ぉ();
  // Makes and loads the shared one, once.
  static void CreateInstance();

  // Without such an entry the table stays as it is.
  void Load();
  // Adds what the bytes hold; the first string of an id stays. Throws BeitError for malformed ones.
  void LoadBeit(std::span<const uint8_t> beit);

  int32_t Sequence() const { return sequence_; }
  base::Dictionary<std::string, StringContent> StringsById;

private:
  int32_t sequence_ = 0;
};

}
