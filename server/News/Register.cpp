#include "server/News/Banners.h"
#include "server/World.h"

namespace server {

void RegisterNews(World& world) {
  auto& banners = world.Get<Banners>();
  banners.Read(world.Rules("Banners.txt"));
  RegisterBanners(world.Get<Services>(), banners);
}

}
