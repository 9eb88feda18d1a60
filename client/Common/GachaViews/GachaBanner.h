#pragma once

// The banners of the gachas: the carousel through which the player moves from one to the next, and its tiles.

#include <functional>

#include "client/Api/Gacha/GachaDatum.h"
#include "client/Common/SpinBox/SpinBox.h"

namespace Vorn {

struct GachaBannerDatum {
  int64_t Id = 0;
  base::Text HomeBannerAsset = "";
  // Only for a gacha that the circle shop sells.
  VORN::Ref<ShopLineupItemDatum> ShopItemData;
};
using GachaBannerAction = std::function<void(const GachaBannerDatum&)>;

class GachaBanner : public engine::Component {
public:
  engine::Handle<engine::Image> _image;
  FIELDS(_image)

  GachaBannerAction onClickEvent = [](auto&) {};
  void OnClick() { onClickEvent(_datum); }
  OPERATIONS(OnClick)

  void SetDatum(GachaBannerDatum datum);

private:
  GachaBannerDatum _datum;
};

// The same banners as a list. No page fills one yet.
class GachaBannerScroll : public engine::Component {
public:
  // The hidden tile of which the others are copies.
  engine::Handle<GachaBanner> _gachaBanner;
  FIELDS(_gachaBanner)

  void Setup(const std::vector<GachaBannerDatum>& banners, GachaBannerAction onClick);
};

class GachaBannerSpinBox : public engine::Component, public ISpinBoxEventReceiver {
public:
  engine::Handle<SpinBox> _spinBox;
  engine::Handle<GachaBanner> _gachaBanner;
  // Shown while there is more than one banner.
  engine::Handle<engine::Object> arrows;
  FIELDS(_spinBox, _gachaBanner, arrows)

  void Setup(std::vector<GachaBannerDatum> banners, int32_t index);
  void SetSelectContentEvent(GachaBannerAction action) { _onSelectContentEvent = std::move(action); }
  void SetBackContentEvent(std::function<void(engine::Object*)> action) {
    _onBackContentEvent = std::move(action);
  }

  engine::Object* RequestContent(int32_t index) override;
  void BackContent(engine::Object* content) override;
  void SelectContent(int32_t index) override;

private:
  int32_t _currentIndex = -1;
  std::vector<GachaBannerDatum> _bannerList;
  GachaBannerAction _onSelectContentEvent = [](auto&) {};
  std::function<void(engine::Object*)> _onBackContentEvent = [](auto*) {};
};

}
