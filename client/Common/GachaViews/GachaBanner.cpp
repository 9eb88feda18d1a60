/*
 * Fills banner tiles and supplies them to a list or to a carousel. The spin box drives the
 * carousel through three callbacks: it asks for a tile by index, hands it back, and reports the
 * selected index.
 */
#include "client/Common/GachaViews/GachaBanner.h"

#include "client/Loader/ResourcesLoader.h"
#include "client/Ui/ShowEntries.h"

namespace Vorn {

void GachaBanner::SetDatum(GachaBannerDatum datum) {
  _datum = std::move(datum);
  _image->SetSprite(ResourcesLoader::LoadBanner(_datum.HomeBannerAsset));
}

void GachaBannerScroll::Setup(const std::vector<GachaBannerDatum>& banners, GachaBannerAction onClick) {
  ShowEntries<GachaBanner>(*_gachaBanner->Owner().Parent(), banners, [&](GachaBanner& tile, auto& datum) {
    tile.SetDatum(datum);
    tile.onClickEvent = onClick;
  });
}

void GachaBannerSpinBox::Setup(std::vector<GachaBannerDatum> banners, int32_t index) {
  _bannerList = std::move(banners);
  // List and index are stored before the spin box receives this object, so its callbacks find them
  // in place.
  _currentIndex = index;
  arrows->SetActive(_bannerList.size() > 1);
  _spinBox->Setup(int32_t(_bannerList.size()), *this, index);
}

engine::Object* GachaBannerSpinBox::RequestContent(int32_t index) {
  engine::Object& tile = _gachaBanner->Owner().Copy();
  tile.SetActive(true);
  tile.Get<GachaBanner>()->SetDatum(_bannerList.at(std::size_t(index)));
  return &tile;
}

void GachaBannerSpinBox::BackContent(engine::Object* content) {
  if (!content) return;
  // The event comes before Destroy, so its handler still gets a live tile.
  _onBackContentEvent(content);
  content->Destroy();
}

void GachaBannerSpinBox::SelectContent(int32_t index) {
  // Selecting the current index again fires nothing: after Setup with 2, selecting 2 is silent and
  // 3 reports banner 3.
  if (std::exchange(_currentIndex, index) != index) _onSelectContentEvent(_bannerList.at(std::size_t(index)));
}

}
