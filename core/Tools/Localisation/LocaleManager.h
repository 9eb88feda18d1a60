#pragma once

// The texts of the player's language. One language is loaded at a time, from the folder "Lang.app" beside the
// data folder, where each language has a folder NAME.localized with its XML files (see LocaleTables.h) and an
// index "__init__.py" by which players can choose it. A text that the language lacks is its own key. The game
// speaks Japanese only, so it brings no such folder and starts no manager; a translation would:
//
//   L::Initialize(false);
//   title->SetText(L::_("ショップ"));
//
// A language is read whole before it takes the old one's place, and lookups may come from any thread.
// Changing the language belongs to the main one.

#include <filesystem>
#include <functional>
#include <initializer_list>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/Enum.h"
#include "base/Format.h"
#include "core/Tools/Handlers.h"
#include "core/Tools/Localisation/InstalledLanguage.h"
#include "core/Tools/Localisation/LocaleTables.h"
#include "core/Tools/Localisation/TBJString.h"
#include "core/Tools/Localisation/UiLocaliser.h"
#include "core/Tools/System/Platform.h"

namespace ﾛｹﾞーﾙ {

class L {
public:
  // The groups of texts that name none, and of captions.
  static constexpr std::string_view DEFAULT_KEY = "System.DEFAULT";
  static constexpr std::string_view UI_KEY = "System.UI";
  static constexpr std::string_view RESOURCE_KEY = "System.RESOURCE";
  static constexpr std::string_view DEFAULT_TAG = "-";

  using LoadCompleteDelegaty = std::function<void()>;
  using Arguments = std::initializer_list<base::Argument>;

  // Makes the manager and loads the system's language; only `force` replaces one that is there.
  static void Initialize(bool force);
  static void Terminate();
  // Null before Initialize and after Terminate. Lookups then give their keys.
  static std::shared_ptr<L> Instance();

  // Loads a language, or the system's where that has no folder. Throws what is wrong with its files, and the
  // old language stays. Without any folder the program says so and ends.
  static void Load(std::string lang, const LoadCompleteDelegaty& delegaty = nullptr);
  // After each load.
  static inline ツール::Handlers<void(const std::string& current, const std::string& previous)>
      LanguageChanged;

  // White space round group and key doesn't count.
  static std::string GetString(std::string_view group, std::string_view tag, std::string_view key);
  template <base::NamedEnum Group>
  static std::string GetString(Group group, std::string_view tag, std::string_view key) {
    return GetString(base::EnumText(group), tag, key);
  }
  // A name that no table has is shown in red.
  static std::string GetString(const TBJString& str);

  static std::string _(std::string_view key) { return GetString(DEFAULT_KEY, DEFAULT_TAG, key); }
  static std::string _(const TBJString& key) { return GetString(key); }
  template <base::NamedEnum Group> static std::string _(Group group, std::string_view key) {
    return GetString(group, DEFAULT_TAG, key);
  }
  template <base::NamedEnum Group>
  static std::string _(Group group, std::string_view tag, std::string_view key) {
    return GetString(group, tag, key);
  }
  // With arguments for {0}, {1}, …; what can't be filled is printed as it stands.
  static std::string _(std::string_view key, Arguments args) { return base::FormatLooselyList(_(key), args); }
  template <base::NamedEnum Group> static std::string _(Group group, std::string_view key, Arguments args) {
    return base::FormatLooselyList(_(group, key), args);
  }

  static std::string DEFAULT_LANG() { return ツール::ポリポリ::SystemLocale(); }
  // The language loaded last, "default" before the first.
  static std::string Current();
  // "That is the default language now"
  static bool それ現在ﾃﾞﾌｫﾙﾄ言語();
  static std::filesystem::path LocaleFolder();

  // "Call out the man who localises the UI": for the scene or the tree of objects of that name, or none. The
  // SceneLocaliser sends him through them.
  static std::optional<UIをローカライズするマン> UIをローカライズするマン出動要請(std::string_view scene);

  // Looks for installed languages anew.
  void FindLocales();
  std::vector<言語データ> AvalibleLocales() const;
  // The loaded language; it stays as it is when another one is loaded.
  std::shared_ptr<const LocaleTables> Tables() const;
  // Adds the strings that hold in every language, once the tracks are there. A second time throws
  // std::invalid_argument.
  void ProcessAfterMuast();

private:
  L() { FindLocales(); }

  std::vector<言語データ> avalibleLocales_;
  std::shared_ptr<const LocaleTables> tables_ = std::make_shared<LocaleTables>();
  LocaleContent::Map defaultIndexed_;
};

}
