#include "core/Tools/Http/UrlTool.h"

#include <stdexcept>

#include "base/Utf.h"

namespace ツール {

std::string UrlTool::Combine(std::string_view origin, std::string_view path) {
  if (base::Trim(origin).empty()) throw std::invalid_argument("origin");
  if (base::Trim(path).empty()) return std::string(origin);
  while (origin.ends_with('/')) origin.remove_suffix(1);
  while (path.starts_with('/')) path.remove_prefix(1);
  return std::string(base::Trim(origin)) + "/" + std::string(base::Trim(path));
}

std::string UrlTool::Combine(std::string_view origin, std::initializer_list<std::string_view> gachas) {
  std::string url = Combine(origin, "");
  for (auto part : gachas) url = Combine(url, part);
  return url;
}

}
