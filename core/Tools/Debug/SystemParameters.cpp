/*
 * The first call of ぷ builds the settings, whose constructor runs 読み込み; a later 読み込み restores into
 * the same object.
 */
#include "core/Tools/Debug/SystemParameters.h"

#include "core/Tools/Assets/DataFolder.h"
#include "core/Tools/IniFile.h"

namespace ツール {

ｽｽﾃﾑﾊﾟﾗﾐーﾀー& ｽｽﾃﾑﾊﾟﾗﾐーﾀー::ぷ() {
  static ｽｽﾃﾑﾊﾟﾗﾐーﾀー parameters;
  return parameters;
}

std::filesystem::path ｽｽﾃﾑﾊﾟﾗﾐーﾀー::ConfPath() {
  return Vorn::DataFolder::Path().parent_path() / "__init__.py";
}

void ｽｽﾃﾑﾊﾟﾗﾐーﾀー::読み込み() {
  Plist::いに file(ConfPath());
  file.Load();
  file.復元("ぱらむ", *this);
}

}
