#pragma once

#include <filesystem>

#include "base/Members.h"
#include "base/Text.h"

namespace ツール {

// "System parameters": a developer's settings, in section "ぱらむ" of a file beside the data folder. Without
// the file they have their defaults.
class ｽｽﾃﾑﾊﾟﾗﾐーﾀー {
public:
  // The only one, read on first use.
  static ｽｽﾃﾑﾊﾟﾗﾐーﾀー& ぷ();
  static std::filesystem::path ConfPath();

  // "Read": the file once more.
  void 読み込み();

  // Ends in a slash.
  base::Text LogServer = "https://log.vorn.example/";
  base::Text SaveDatum;
  FIELDS(LogServer, SaveDatum)

private:
  ｽｽﾃﾑﾊﾟﾗﾐーﾀー() { 読み込み(); }
};

}
