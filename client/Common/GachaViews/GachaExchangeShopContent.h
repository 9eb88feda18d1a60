#pragma once

// The panel in which the player spends a gacha's ceiling count (マイレージ) on cards, or gacha points on
// items, skins and coins. It only shows and reports taps; its host exchanges, with GachaExchangeFlow.

#include <functional>

#include "client/Common/GachaViews/GachaBanner.h"
#include "engine/Ui/Label.h"

namespace engine {
class ScrollView;
class Toggle;
}

namespace Vorn {

class CaptionLabel;
class MultiIcon;

ENUM(GachaExchangeCategory, Gacha, GachaPoint, TacticsCardAwake)

using ExchangeInfoRef = VORN::Ref<VORN::GachaExchangeInfo>;
using ExchangeItemRef = VORN::Ref<VORN::GachaExchangeItemInfo>;
using PointInfoRef = VORN::Ref<VORN::GachaPointExchangeInfo>;
using PointItemRef = VORN::Ref<VORN::GachaPointExchangeItemInfo>;
using ExchangeAction = std::function<void(ExchangeItemRef, ExchangeInfoRef, bool isGachaCount)>;
using PointExchangeAction = std::function<void(PointItemRef)>;

// How near the ceiling is.
class GachaExchangePointGaugeBar : public engine::Component {
public:
  engine::Handle<engine::Image> _gaugeFillImage;
  engine::Handle<engine::Label> _exchangePoint;
  FIELDS(_gaugeFillImage, _exchangePoint)

  void SetDatum(int64_t current, int64_t max);
};

// Each row carries both kinds of item; the one that was filled last owns the button.
class GachaExchangeRow : public engine::Component {
public:
  engine::Handle<MultiIcon> _multiIcon;
  engine::Handle<engine::Label> _itemName, _exchangePoint;
  engine::Handle<engine::Button> _exchangeButton;
  engine::Colour tooDearColour;
  FIELDS(_multiIcon, _itemName, _exchangePoint, _exchangeButton, tooDearColour)

protected:
  void ShowPrice(int64_t price, int64_t owned, std::function<void()> onClick);
};

class GachaExchangeListItem : public GachaExchangeRow {
public:
  BASE(GachaExchangeRow)

  void SetDatum(ExchangeItemRef itemInfo, ExchangeInfoRef info);
  void SetClickExchangeEvent(ExchangeAction action) { _onClickExchangeEvent = std::move(action); }
  void OnClickExchange() { _onClickExchangeEvent(_itemInfo, _info, true); }

private:
  ExchangeItemRef _itemInfo;
  ExchangeInfoRef _info;
  ExchangeAction _onClickExchangeEvent = [](auto...) {};
};

class GachaPointExchangeListItem : public GachaExchangeRow {
public:
  BASE(GachaExchangeRow)

  // Absent for a reward that is neither item, skin nor coins.
  static base::Text NameOf(const VORN::RewardInfo& reward);
  void SetDatum(PointItemRef info, int64_t gachaPoint);
  void SetGachaPointExchangeAction(PointExchangeAction action) { _callback = std::move(action); }
  void CallGachaPointExchangeAction() { _callback(_info); }

private:
  PointItemRef _info;
  PointExchangeAction _callback = [](auto) {};
};

class GachaExchangeShopScroll : public engine::Component {
public:
  engine::Handle<engine::Object> _itemPrefab, _bannerContent, _itemContent;
  engine::Handle<engine::ScrollView> _itemContentScroll;
  FIELDS(_itemPrefab, _bannerContent, _itemContent, _itemContentScroll)

  ExchangeAction _onClickExchangeEvent = [](auto...) {};
  PointExchangeAction _onClickExchangeGachaPointEvent = [](auto) {};

  // Scrolls to the top.
  void SetUp();
  void SetGachaCellingItemDatum(ExchangeInfoRef info);
  void SetGachaPointItemDatum(PointInfoRef info, int64_t gachaPoint);
  void SetContentActive(bool isBannerActive);
};

class GachaExchangeShopFooter : public engine::Component {
public:
  // Its children are the toggles of the categories, each with a child "Label".
  engine::Handle<engine::Object> _buttons;
  FIELDS(_buttons)

  void Initialize();
  void ActiveButton() { _buttons->SetActive(true); }
  void InactiveButton() { _buttons->SetActive(false); }
  void SetChangeValueEvent(std::function<void(engine::Toggle&, bool)> action) {
    _onChangeValueEvent = std::move(action);
  }

  // White while the toggle is on, else black.
  static void ChangeFontColor(const engine::Toggle& toggle);

private:
  std::function<void(engine::Toggle&, bool)> _onChangeValueEvent = [](auto&, bool) {};
};

class GachaExchangeShopContent : public engine::Component {
public:
  using Gachas = base::List<VORN::Ref<VORN::GachaInfo>>;

  engine::Handle<GachaExchangeShopScroll> _scroll;
  engine::Handle<CaptionLabel> _exchangePoint;
  engine::Handle<GachaExchangeShopFooter> _footer;
  FIELDS(_scroll, _exchangePoint, _footer)

  void OnChangeGacha() { ChangeDatum(GachaExchangeCategory::Gacha); }
  void OnChangeGachaPoint() { ChangeDatum(GachaExchangeCategory::GachaPoint); }
  void OnChangeTacticsCardAwake() { ChangeDatum(GachaExchangeCategory::TacticsCardAwake); }
  void BackEvent() { _backAction(); }
  OPERATIONS(OnChangeGacha, OnChangeGachaPoint, OnChangeTacticsCardAwake, BackEvent)

  void Initialize();
  void SetDatum(Gachas gachas, ExchangeInfoRef info);
  void SetDatum(Gachas gachas, PointInfoRef info);
  // Show the ceiling exchange of one gacha from its top, or the point exchange where the list stands.
  void SetExchangeItem(ExchangeInfoRef info);
  void SetExchangeGachaPointItem(PointInfoRef info);
  void ChangeDatum(GachaExchangeCategory category);

  void SetClickExchangeEvent(ExchangeAction action) { _scroll->_onClickExchangeEvent = std::move(action); }
  void SetClickExchangeGachaPoint(PointExchangeAction action) {
    _scroll->_onClickExchangeGachaPointEvent = std::move(action);
  }
  // For a list of banners, which the panel's layout leaves empty.
  void SetClickBannerExchangeEvent(GachaBannerAction action) {
    _onClickExchangeBannerEvent = std::move(action);
  }
  void SetExchangeInBannerFlgAction(std::function<void(bool)> action) {
    _setExchangeInBannerFlg = std::move(action);
  }
  void OnClickExchangeBanner(const GachaBannerDatum& datum) { _onClickExchangeBannerEvent(datum); }
  void SetBackEvent(std::function<void()> action) { _backAction = std::move(action); }

private:
  void ShowBalance(const char* label, int64_t value);

  Gachas _gachas;
  ExchangeInfoRef _exchangeInfo;
  PointInfoRef _exchangeGachaPointInfo;
  GachaBannerAction _onClickExchangeBannerEvent = [](auto&) {};
  std::function<void(bool)> _setExchangeInBannerFlg = [](bool) {};
  std::function<void()> _backAction = [] {};
};

}
