/*
 * Keeps strings in a map of maps, by tag and then by key, and falls back to the key.
 */
#include "core/Tools/Localisation/LocaleContent.h"

#include <utility>

#include "core/Tools/Localisation/LineBreaks.h"

namespace ﾛｹﾞーﾙ {

void LocaleContent::AddString(std::string_view tag, std::string_view key, std::string str) {
  // The tag's map is made on first use; try_emplace leaves an existing string alone.
  strings_[std::string(tag)].try_emplace(std::string(key), std::move(str));
}

std::string LocaleContent::GetString(std::string_view tag, std::string_view key) const {
  if (auto strings = strings_.find(tag); strings != strings_.end()) {
    if (auto found = strings->second.find(key); found != strings->second.end())
      return ソビエト拡張::後処理(found->second);
  }
  return ソビエト拡張::後処理(std::string(key));
}

}
