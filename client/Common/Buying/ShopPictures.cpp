/*
 * Works out which bundles hold the pictures of a lineup, downloads them, and puts a loaded picture
 * on an image. ShopBundlesOf may name a bundle more than once; FetchShopBundles merges the names
 * of all lineups in a set, so each is requested once. It takes its arguments by value, since the
 * routine goes on after the caller's own may be gone.
 */
#include "client/Common/Buying/ShopPictures.h"

#include <set>

#include "client/Loader/BackgroundDownloader.h"
#include "client/Loader/Bundles.h"
#include "client/Loader/DownloadResourceManager.h"
#include "client/Loader/ResourceRequestGroup.h"
#include "engine/Ui/Image.h"

namespace Vorn {

std::vector<std::string> ShopBundlesOf(const ShopDatum& lineup) {
  std::vector<std::string> names{Bundles::ItemIcon, Bundles::SkinIcon, Bundles::CardIcon};
  if (!lineup.HeaderBgPath.empty())
    names.insert(names.end(),
                 {Bundles::ShopHeaderCharacter, Bundles::ShopHeaderBanner, Bundles::ShopHeaderBg});
  bool sellsSets = lineup.Category == VORN::ShopCategory::SetSkin;
  for (auto& row : lineup.Items) {
    if (!row.DetailBannerAsset.empty()) names.push_back("Sprite/Shop/SkinDetail");
    if (sellsSets && !row.SkinBgAsset.empty()) names.push_back(Bundles::ShopSkinSetBg(row.SkinBgAsset));
    if (row.BannerAsset.empty()) continue;
    names.push_back(sellsSets ? Bundles::ShopSkinSetBanner(row.BannerAsset)
                              : Bundles::ShopThumbnail(row.BannerAsset));
  }
  return names;
}

engine::Routine<> FetchShopBundles(std::vector<ShopDatum> lineups, std::vector<std::string> others) {
  std::set<std::string> names(others.begin(), others.end());
  for (auto& lineup : lineups) {
    for (auto& name : ShopBundlesOf(lineup)) names.insert(name);
  }
  auto group = std::make_shared<ResourceRequestGroup>();
  for (auto& name : names) {
    // A name that yields no download info is left out; if that empties the group, the routine ends
    // without waiting.
    if (DownloadResourceManager::CreateDownloadFileInfoFromResource(name)) group->Add(name);
  }
  if (!group->RequestCnt()) co_return;
  BackgroundDownloader::Instance()->ScheduleResourceRequest(group);
  // A failure ends the wait as well, but then Unseal is skipped and the caller gets no sign of it.
  co_await engine::Until([group] { return group->IsCompleteOrFail(); });
  if (group->State() == ResourceRequestGroup::RequestState::Completed) co_await group->Unseal();
}

void ShowPicture(engine::Image& image, std::shared_ptr<engine::Sprite> picture) {
  // Tested before the move below, which leaves the pointer null.
  image.SetEnabled(picture != nullptr);
  image.SetSprite(std::move(picture));
}

}
