#include "client/Common/Platform/PushService.h"

#include <fmt/ranges.h>

#include "base/Home.h"
#include "base/Random.h"
#include "core/Tools/Settings.h"

namespace Vorn {

base::Task<std::string> PushService::CheckDependencies() {
  return base::Run([] { return Settings::Of<PushSettings>().Missing.Str(); });
}

base::Task<base::Text> PushService::GetTokenAsync() {
  return base::Run([] {
    auto& missing = Settings::Of<PushSettings>().Missing;
    if (!missing.empty()) throw std::runtime_error("The push service lacks " + missing.Str());
    auto file = base::Home::Path("push.token");
    if (std::filesystem::exists(file)) return base::Text(base::ReadFile(file));
    uint8_t bytes[24];
    base::SecureRandom(bytes);
    base::Text token = fmt::format("{:02x}", fmt::join(bytes, ""));
    base::ReplaceFile(file, token.Str(), true);
    return token;
  });
}

base::Event<const base::Text&>& PushService::TokenReceived() {
  static base::Event<const base::Text&> event;
  return event;
}

base::Event<const base::Text&>& PushService::MessageReceived() {
  static base::Event<const base::Text&> event;
  return event;
}

}
