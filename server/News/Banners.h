#pragma once

// What the home screen advertises (content/server/Banners.txt).

#include "core/Shared/Services/BannerService.h"
#include "server/State/Database.h"
#include "server/Transport/Services.h"
#include "server/World.h"

namespace server {

class Banners {
public:
  explicit Banners(World& world) : Banners(world.Get<Database>()) {}
  explicit Banners(Database& database) : database_(database) {}

  // Throws std::runtime_error that names the first line that makes no sense.
  void Read(std::string_view text);
  // The interstitial banner is sent once a day, but not on the day on which the player has begun.
  VORN::BannerInfo For(int64_t userId);

private:
  Database& database_;
  Shelf<int64_t, int64_t> lastDay_{database_, "banner day"};
  VORN::BannerInfo all_{.AnnouncementBannerList =
                            VORN::List<VORN::Ref<VORN::AnnouncementBannerInfo>>::Empty()};
};

void RegisterBanners(Services& services, Banners& banners);

}
