#pragma once

// What the home screen advertises (content/server/Banners.txt).

#include "core/Shared/Services/BannerService.h"
#include "server/Content/Calendar.h"
#include "server/State/Database.h"
#include "server/Transport/Services.h"
#include "server/World.h"

namespace server {

class Banners {
public:
  explicit Banners(World& world) : Banners(world.Get<Database>(), world.Get<Calendar>()) {}
  Banners(Database& database, const Calendar& calendar) : database_(database), calendar_(calendar) {}

  // Throws std::runtime_error that names the first line that makes no sense.
  void Read(std::string_view text);
  // Those whose term runs now. The interstitial banner is sent once a day, but not on the day on which the
  // player has begun.
  VORN::BannerInfo For(int64_t userId);

private:
  struct Banner {
    VORN::AnnouncementBannerInfo info;
    // The name of the term (Calendar) with which it comes and goes; empty for one that stays.
    std::string term;
  };

  // Null when its term doesn't run.
  VORN::Ref<VORN::AnnouncementBannerInfo> Shown(const Banner& banner) const;

  Database& database_;
  const Calendar& calendar_;
  Shelf<int64_t, int64_t> lastDay_{database_, "banner day"};
  std::vector<Banner> carousel_;
  std::optional<Banner> interstitial_;
};

void RegisterBanners(Services& services, Banners& banners);

}
