#include "client/Scenes/Title/Preferences.h"

#include "base/Home.h"
#include "base/Log.h"
#include "core/Tools/IniFile.h"

namespace Vorn {

namespace {

constexpr const char* Section = "Preferences";

Plist::いに::Map& Values() {
  static auto values = [] {
    auto values = Plist::いに::Map::Empty();
    Plist::いに file(base::Home::Path("preferences.ini"));
    try {
      file.Load();
      file.復元(Section, values);
    } catch (...) {
      base::Log::CurrentException("reading the preferences");
    }
    return values;
  }();
  return values;
}

void Write() {
  auto text = fmt::format("[{}]\n", Section);
  for (auto& [key, value] : Values()) text += fmt::format("{}={}\n", key, value);
  try {
    base::ReplaceFile(base::Home::Path("preferences.ini"), text, true);
  } catch (...) {
    base::Log::CurrentException("writing the preferences");
  }
}

}

base::Text Preferences::Get(const std::string& key) {
  auto* value = Values().Find(key);
  return value ? base::Text(*value) : nullptr;
}

void Preferences::Set(const std::string& key, const base::Text& value) {
  Values()[key] = value.Str();
  Write();
}

void Preferences::Delete(const std::string& key) {
  if (Values().Remove(key)) Write();
}

}
