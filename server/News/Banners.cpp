#include "server/News/Banners.h"

#include "base/Clock.h"
#include "base/TextLines.h"
#include "server/Players/JapaneseTime.h"

namespace server {

using namespace VORN;

void Banners::Read(std::string_view text) {
  base::ForEachLine(text, "Banners.txt", [&](const base::TextLine& line) {
    if (line.words.size() < 3 || line.words.size() > 4)
      throw std::invalid_argument("a banner has a place, a picture, a target and at most one value");
    std::string place(line.words[0]), target(line.words[2]);
    bool isCarousel = place == "carousel";
    if (!isCarousel && place != "interstitial") throw std::invalid_argument("no such place: " + place);
    if (!isCarousel && all_.InterstitialBanner) throw std::invalid_argument("a second interstitial banner");
    bool isSite = target.starts_with("https://") || target.starts_with("http://");
    Ref<AnnouncementBannerInfo> banner =
        AnnouncementBannerInfo{.Id = line.number,
                               .ImageId = std::string(line.words[1]),
                               .MoveType = isSite ? BannerMoveType::WebSite : BannerMoveType::Scene,
                               .Move = target,
                               .Value = std::string(line.words.size() > 3 ? line.words[3] : ""),
                               .StartAt = InJapan(base::DateTime(2026, 1, 1)),
                               .EndAt = InJapan(base::DateTime(2099, 12, 31))};
    if (isCarousel) {
      all_.AnnouncementBannerList.push_back(banner);
    } else {
      all_.InterstitialBanner = banner;
    }
  });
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
