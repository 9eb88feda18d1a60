/*
 * Loads one language's tables from disk and answers lookups from them. Initialize puts a manager
 * in place, Load fills fresh tables and swaps them in together with the language's name, and then
 * tells the listeners. Lookups take a shared pointer to the tables or hold the mutex, so a swap
 * can't pull strings from under them. The mutex isn't recursive, so code that holds it must not
 * call Instance, Tables or Current.
 */
#include "core/Tools/Localisation/LocaleManager.h"

#include <algorithm>
#include <mutex>
#include <stdexcept>
#include <utility>

#include <fmt/format.h>

#include "base/Home.h"
#include "base/Log.h"
#include "base/Utf.h"
#include "core/Tools/Assets/DataFolder.h"
#include "core/Tools/IniFile.h"
#include "core/Tools/Localisation/GlobalStringTable.h"

namespace ﾛｹﾞーﾙ {
namespace {

namespace fs = std::filesystem;

// Guards what is here and the managers' members. Nothing is read from disk and no listener called under it.
struct State {
  std::mutex mutex;
  std::shared_ptr<L> instance;
  std::string currentLang = "default";
};

State& TheState() {
  // Never deleted, so the mutex and the instance can still be used while other static objects are
  // destroyed at exit.
  static auto& state = *new State;
  return state;
}

fs::path FolderOf(const std::string& lang) { return L::LocaleFolder() / (lang + ".localized"); }

// By name, so that the first string is the same one on every machine. None without the folder.
std::vector<fs::path> Entries(const fs::path& folder) {
  if (!fs::is_directory(folder)) return {};
  std::vector<fs::path> paths;
  for (auto& entry : fs::directory_iterator(folder)) paths.push_back(entry.path());
  std::sort(paths.begin(), paths.end());
  return paths;
}

// The pointer leads into the map, so the caller must keep the map alive and unchanged while using
// it.
const std::string* FindString(const LocaleContent::Map& strings, std::string_view name) {
  auto found = strings.find(name);
  return found == strings.end() ? nullptr : &found->second;
}

}

void L::Initialize(bool force) {
  if (Instance() && !force) return;
  // Made before the lock is taken: the constructor runs FindLocales, which reads the disk and
  // locks the same mutex.
  std::shared_ptr<L> manager(new L);
  {
    std::lock_guard lock(TheState().mutex);
    TheState().instance = manager;
  }
  // Load finds the manager through Instance(), so it must be in place by now.
  Load(DEFAULT_LANG());
}

void L::Terminate() {
  std::lock_guard lock(TheState().mutex);
  TheState().instance = nullptr;
}

std::shared_ptr<L> L::Instance() {
  std::lock_guard lock(TheState().mutex);
  return TheState().instance;
}

void L::Load(std::string lang, const LoadCompleteDelegaty& delegaty) {
  auto manager = Instance();
  if (!manager) throw std::logic_error("L.Initialize()が呼ばれてない");
  if (base::SameLetters(lang, "default")) lang = DEFAULT_LANG();
  auto folder = FolderOf(lang);
  if (!fs::is_directory(folder)) folder = FolderOf(DEFAULT_LANG());
  if (!fs::is_directory(folder)) {
    ツール::ポリポリ::EmergencyMassageBox("ｴﾗー", fmt::format("言語ﾌｫﾙﾀﾞーが無い: {}", folder.string()));
    ツール::ポリポリ::CTD();
    return;
  }

  // Filled aside and without the lock. If Read throws, the function is left before the swap.
  auto tables = std::make_shared<LocaleTables>();
  for (auto& file : Entries(folder)) {
    if (file.filename().string().ends_with(".xml") && !fs::is_directory(file))
      tables->Read(base::ReadFile(file), file.string());
  }

  auto& state = TheState();
  std::string previous;
  {
    // Tables and name change under one lock, so that a TBJString can't keep a text from the old
    // tables under the new language's name.
    std::lock_guard lock(state.mutex);
    manager->tables_ = std::move(tables);
    previous = std::exchange(state.currentLang, lang);
  }
  // Called after the lock is released, since callbacks may look up texts, which locks again. The
  // caller's own callback runs before the listeners.
  if (delegaty) delegaty();
  LanguageChanged(lang, previous);
}

std::string L::GetString(std::string_view group, std::string_view tag, std::string_view key) {
  key = base::Trim(key);
  if (auto manager = Instance()) {
    // This shared pointer keeps the strings alive even if another thread loads a language
    // meanwhile. The tag, unlike group and key, is compared untrimmed.
    auto tables = manager->Tables();
    auto content = tables->Dic.find(base::Trim(group));
    if (content != tables->Dic.end()) return content->second.GetString(tag, key);
  }
  return std::string(key);
}

std::string L::GetString(const TBJString& str) {
  // Must come before the lock, because this lookup takes the mutex itself.
  if (str.Format.IsNullOrEmpty()) return _(str.FallbackValue);
  std::lock_guard lock(TheState().mutex);
  auto& manager = TheState().instance;
  if (manager && str.Locale == TheState().currentLang) return str.FormattedValue;

  std::string result;
  // With "Shop" under the point "shop", "Welcome to \t\\shop\t!" splits into "Welcome to ",
  // "\shop" and "!", and gives "Welcome to Shop!".
  for (std::string_view piece : base::Split(str.Format, "\t")) {
    if (!piece.starts_with('\\')) {
      result += piece;
      continue;
    }
    piece.remove_prefix(1);
    const std::string* string = nullptr;
    if (manager) string = FindString(manager->tables_->Indexed, piece);
    // The language's own string wins; those added by ProcessAfterMuast only fill gaps.
    if (manager && !string) string = FindString(manager->defaultIndexed_, piece);
    result += string ? *string : fmt::format("<color=#ff0000>{}</color>", piece);
  }
  // Without a manager nothing is known yet, which isn't worth keeping.
  if (manager) {
    str.Locale = TheState().currentLang;
    str.FormattedValue = result;
  }
  return result;
}

std::string L::Current() {
  std::lock_guard lock(TheState().mutex);
  return TheState().currentLang;
}

bool L::それ現在ﾃﾞﾌｫﾙﾄ言語() {
  auto current = Current();
  // Before the first load the name is still "default", which counts as well.
  return base::SameLetters(current, "default") || base::SameLetters(current, "ja");
}

fs::path L::LocaleFolder() { return Vorn::DataFolder::Path().parent_path() / "Lang.app"; }

std::optional<UIをローカライズするマン> L::UIをローカライズするマン出動要請(std::string_view scene) {
  auto manager = Instance();
  if (!manager) return std::nullopt;
  auto tables = manager->Tables();
  auto found = tables->UserInterfaceDic.find(scene);
  if (found == tables->UserInterfaceDic.end()) return std::nullopt;
  // The pointer shares ownership of the whole tables but points at one scene's map, so the
  // localiser stays usable after another language is loaded.
  return UIをローカライズするマン({tables, &found->second});
}

void L::FindLocales() {
  std::vector<言語データ> locales;
  for (auto& folder : Entries(LocaleFolder())) {
    auto path = folder / "__init__.py";
    try {
      // A folder without an index isn't offered for choice, though Load can still open it by name.
      if (!fs::exists(path)) continue;
      LocaleFolderIndex index;
      Plist::いに file(path);
      file.Load();
      file.復元("Locale", index);
      言語データ language(index.Alias, folder.string());
      language.DisplayName = index.DisplayName;
      locales.push_back(std::move(language));
    } catch (const std::exception& error) {
      // One bad index costs only its own language; the loop goes on with the next folder.
      base::Log::Error(std::string("SearchLocaleIndex: ") + error.what());
    }
  }
  std::lock_guard lock(TheState().mutex);
  avalibleLocales_ = std::move(locales);
}

std::vector<言語データ> L::AvalibleLocales() const {
  std::lock_guard lock(TheState().mutex);
  return avalibleLocales_;
}

std::shared_ptr<const LocaleTables> L::Tables() const {
  std::lock_guard lock(TheState().mutex);
  return tables_;
}

void L::ProcessAfterMuast() {
  GlobalStringTable table;
  // Reads the entry into a table of its own, before the lock. Without the entry that table is
  // empty and nothing is added.
  table.Load();
  std::lock_guard lock(TheState().mutex);
  for (auto& [id, content] : table.StringsById) {
    if (!defaultIndexed_.try_emplace(id, content.Value).second)
      throw std::invalid_argument("The string \"" + id + "\" is there already");
  }
}

}
