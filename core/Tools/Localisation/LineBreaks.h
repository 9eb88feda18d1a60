#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/Tools/Strings.h"

namespace ﾛｹﾞーﾙ {

// "Soviet extension": what is done to texts on their way into and out of the language's tables.
struct ソビエト拡張 {
  // "Russia": every line break becomes a single line feed, whatever editor the file comes from.
  static std::string ﾛｼｱ(std::string_view s);
  // "Afghanistan": the parts between the matches of a regular expression.
  static std::vector<std::string> ｱﾌｶﾞﾆｽﾀﾝ(const std::string& s, const std::string& pattern) {
    return ツール::文字列拡張::RegexSplit(s, pattern);
  }
  // "Finish": every text that is looked up passes here before it is shown.
  static const std::string& 後処理(const std::string& s) { return s; }
};

}
