/*
 * Holds the parts of Util that need no template: the draw behind its random choices, line
 * breaking, and reading the certificate file that the settings name.
 */
#include "core/Tools/Util.h"

#include <stdexcept>

#include "base/Home.h"
#include "base/Utf.h"
#include "core/Tools/Settings.h"

namespace Vorn {
namespace {

struct TrustSettings {
  static constexpr const char* Section = "Wire";

  base::Text RootCertificates = "";
  FIELDS(RootCertificates)
};

}

int64_t Util::Whole(int64_t min, int64_t max) {
  if (min > max) throw std::invalid_argument("min > max");
  // Between leaves out its upper end, hence the + 1.
  return base::Random::Between(min, max + 1);
}

std::string Util::InsertCR(std::string_view text, int32_t insertCnt) {
  if (insertCnt < 1) throw std::invalid_argument("insertCnt");
  auto characters = base::ToUtf32(text);
  auto step = std::size_t(insertCnt);
  // The step counts the line feed just inserted: "abcdef" by 2 gets one at 2, then at 5, giving
  // "ab", "cd", "ef" with none at the end.
  for (std::size_t i = step; i < characters.size(); i += step + 1) characters.insert(i, 1, U'\n');
  return base::ToUtf8(characters);
}

std::string Util::RootCertificate() {
  auto& file = Settings::Of<TrustSettings>().RootCertificates;
  return file.empty() ? std::string() : base::ReadFile(file.Str());
}

}
