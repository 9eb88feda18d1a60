/*
 * Drops a carriage return only before a line feed: "a\r\nb" becomes "a\nb".
 */
#include "core/Tools/Localisation/LineBreaks.h"

namespace ﾛｹﾞーﾙ {

std::string ソビエト拡張::ﾛｼｱ(std::string_view s) {
  std::string result;
  result.reserve(s.size());
  for (std::size_t i = 0; i < s.size(); ++i) {
    if (!s.substr(i).starts_with("\r\n")) result += s[i];
  }
  return result;
}

}
