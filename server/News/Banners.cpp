#include "server/News/Banners.h"

#include <sstream>
#include <stdexcept>

#include <fmt/format.h>

#include "base/Clock.h"
#include "server/Players/JapaneseTime.h"

namespace server {

using namespace VORN;

void Banners::Read(std::string_view text) {
  std::istringstream lines{std::string(text)};
  std::string line;
  for (int number = 1; std::getline(lines, line); ++number) {
    std::istringstream words(line);
    std::string place, picture, target, value;
    if (!(words >> place) || place[0] == '#') continue;
    words >> picture >> target >> value;
    bool isCarousel = place == "carousel";
    if (target.empty() || !(isCarousel || (place == "interstitial" && !all_.InterstitialBanner)))
      throw std::runtime_error(fmt::format("Line {} of the banners makes no sense", number));
    bool isSite = target.starts_with("https://") || target.starts_with("http://");
    Ref<AnnouncementBannerInfo> banner =
        AnnouncementBannerInfo{.Id = number,
                               .ImageId = picture,
                               .MoveType = isSite ? BannerMoveType::WebSite : BannerMoveType::Scene,
                               .Move = target,
                               .Value = value,
                               .StartAt = InJapan(base::DateTime(2026, 1, 1)),
                               .EndAt = InJapan(base::DateTime(2099, 12, 31))};
    if (isCarousel) {
      all_.AnnouncementBannerList.push_back(banner);
    } else {
      all_.InterstitialBanner = banner;
    }
  }
}

BannerInfo Banners::For(int64_t userId) {
  auto banners = all_;
  auto today = JapaneseDay(base::Clock::UtcNow());
  if (!banners.InterstitialBanner) return banners;
  return database_.Change([&] {
    auto lastDay = lastDay_.Find(userId);
    if (lastDay != today) lastDay_.Put(userId, today);
    if (!lastDay || lastDay == today) banners.InterstitialBanner = nullptr;
    return banners;
  });
}

void RegisterBanners(Services& services, Banners& banners) {
  services.On(IBannerService::GetBannerInfoAsync,
              [&](const Caller& caller) -> Ref<BannerInfo> { return banners.For(caller.userId); });
}

}
