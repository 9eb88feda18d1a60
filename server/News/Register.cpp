/*
 * Fills Banners and Notices from their rule texts and registers the services that answer from
 * them, each only after its rules have been read.
 */
#include "server/News/Banners.h"
#include "server/News/Notices.h"
#include "server/World.h"

namespace server {

void RegisterNews(World& world) {
  auto& banners = world.Get<Banners>();
  banners.Read(world.Rules("Banners.txt"));
  RegisterBanners(world.Get<Services>(), banners);
  auto& notices = world.Get<Notices>();
  notices.Read(world.Rules("Notices.txt"));
  world.Get<Services>().On(VORN::IOshiraseService::GetOshirasesAsync,
                           [&](const Caller&, int32_t page) { return notices.Page(page); });
}

}
