/*
 * Picks the banners for the home screen from rules that Read has sorted into a carousel and at
 * most one interstitial. For puts each of them through Shown at every request, so they come and go
 * with their terms without being read again. The interstitial also depends on a day stored for
 * each player, which For touches only while that banner is running.
 */
#include "server/News/Banners.h"

#include <stdexcept>

#include "base/Clock.h"
#include "server/Players/JapaneseTime.h"
#include "server/Possessions/RuleLines.h"

namespace server {

using namespace VORN;

void Banners::Read(std::string_view text) {
  ForEachRuleLine("Banners.txt", text, [&](const std::vector<std::string>& cells) {
    bool isCarousel = cells[0] == "carousel";
    if (cells.size() != 5 || cells[2].empty()) throw std::invalid_argument("a banner has five cells");
    if (!isCarousel && cells[0] != "interstitial")
      throw std::invalid_argument("carousel or interstitial expected");
    if (!isCarousel && interstitial_) throw std::invalid_argument("only one banner opens by itself");
    if (!cells[4].empty()) calendar_.Running(cells[4]);
    bool isSite = cells[2].starts_with("https://") || cells[2].starts_with("http://");
    // The two fixed dates are sent only for a banner without a term. Shown replaces them in its
    // copy with the dates of the term.
    Banner banner{{.Id = int64_t(carousel_.size()) + 1,
                   .ImageId = cells[1],
                   .MoveType = isSite ? BannerMoveType::WebSite : BannerMoveType::Scene,
                   .Move = cells[2],
                   .Value = cells[3],
                   .StartAt = InJapan(base::DateTime(2026, 1, 1)),
                   .EndAt = InJapan(base::DateTime(2099, 12, 31))},
                  cells[4]};
    if (isCarousel) {
      carousel_.push_back(banner);
    } else {
      interstitial_ = banner;
    }
  });
}

Ref<AnnouncementBannerInfo> Banners::Shown(const Banner& banner) const {
  auto shown = banner.info;
  if (!banner.term.empty()) {
    auto term = calendar_.Running(banner.term);
    if (!term) return nullptr;
    shown.StartAt = InJapan(term->start);
    shown.EndAt = InJapan(term->end);
  }
  return shown;
}

BannerInfo Banners::For(int64_t userId) {
  BannerInfo banners{.AnnouncementBannerList = List<Ref<AnnouncementBannerInfo>>::Empty()};
  for (auto& banner : carousel_) {
    if (auto shown = Shown(banner)) banners.AnnouncementBannerList.push_back(shown);
  }
  auto poster = interstitial_ ? Shown(*interstitial_) : nullptr;
  if (!poster) return banners;
  auto today = JapaneseDay(base::Clock::UtcNow());
  return database_.Change([&] {
    auto lastDay = lastDay_.Find(userId);
    // Without a stored day the request only records today. If that is day 100, further requests on
    // day 100 get no interstitial, the first one on day 101 gets it and moves the stored day on,
    // and later ones that day don't.
    if (lastDay != today) lastDay_.Put(userId, today);
    if (lastDay && lastDay != today) banners.InterstitialBanner = poster;
    return banners;
  });
}

void RegisterBanners(Services& services, Banners& banners) {
  services.On(IBannerService::GetBannerInfoAsync,
              [&](const Caller& caller) -> Ref<BannerInfo> { return banners.For(caller.userId); });
}

}
