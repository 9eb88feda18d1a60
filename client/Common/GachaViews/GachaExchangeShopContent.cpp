/*
 * Shows the exchange shop: rows of goods with their prices, the balance that pays for them, and
 * the footer's toggles. The content stores the records and passes them to the scroll, which fills
 * either ceiling rows or point rows in the same container. Both kinds of row share the price
 * display, which switches off what the player can't afford. Storing a record draws nothing; the
 * rows appear with SetExchangeItem, SetExchangeGachaPointItem or ChangeDatum.
 */
#include "client/Common/GachaViews/GachaExchangeShopContent.h"

#include "base/Format.h"
#include "client/Common/Icons/MultiIcon.h"
#include "client/Common/Parts/CaptionLabel.h"
#include "client/Ui/ShowEntries.h"
#include "core/Master/MasterDataCollection.h"
#include "engine/Controls/ScrollView.h"
#include "engine/Controls/Toggle.h"

namespace Vorn {

using namespace engine;

void GachaExchangePointGaugeBar::SetDatum(int64_t current, int64_t max) {
  // 150 of 200 fills 0.75, and 250 of 200 stops at 1. A maximum of 0 shows a full bar and avoids
  // the division.
  _gaugeFillImage->SetFill(max > 0 ? std::min(1.0f, float(current) / float(max)) : 1);
  _exchangePoint->SetText(base::Format("{0}/{1}", current, max));
}

void GachaExchangeRow::ShowPrice(int64_t price, int64_t owned, std::function<void()> onClick) {
  _exchangePoint->SetText(std::to_string(price));
  // Owning exactly the price is enough: at a price of 5, 5 owned enables the button, while 4
  // disables it and changes the colour.
  _exchangePoint->SetColour(owned >= price ? Colour{} : tooDearColour);
  _exchangeButton->SetInteractable(owned >= price);
  // A row may be filled more than once; without clearing, one click would also run the earlier
  // handlers.
  _exchangeButton->clicked.Clear();
  _exchangeButton->clicked.Add(Life(), std::move(onClick));
}

void GachaExchangeListItem::SetDatum(ExchangeItemRef itemInfo, ExchangeInfoRef info) {
  _itemInfo = itemInfo;
  _info = info;
  auto* card = MasterDataCollection::CharacterCardBaceByUniqueCard(itemInfo->Id);
  _multiIcon->SetDatum(base::EnumText(itemInfo->Type), itemInfo->Id);
  _itemName->SetText(card ? card->name : "");
  ShowPrice(itemInfo->Price, info->GachaCount, [this] { OnClickExchange(); });
}

// Two kinds of missing name are kept apart: a known kind without a master row gives an empty text,
// an unsupported kind gives null. Callers test for null to leave the name out.
base::Text GachaPointExchangeListItem::NameOf(const VORN::RewardInfo& reward) {
  auto nameIn = [](auto* row) { return row ? base::Text(row->name.Str()) : base::Text(""); };
  switch (reward.ContentType) {
  case VORN::RewardContentType::Item: return nameIn(MasterDataCollection::FindItem(reward.ContentId));
  case VORN::RewardContentType::Skin: return nameIn(MasterDataCollection::FindSkin(reward.ContentId));
  case VORN::RewardContentType::Gold: return "コイン";
  default: return nullptr;
  }
}

void GachaPointExchangeListItem::SetDatum(PointItemRef info, int64_t gachaPoint) {
  _info = info;
  auto& reward = *info->Reward;
  _multiIcon->SetDatum(base::EnumText(reward.ContentType), reward.ContentId);
  _multiIcon->SetQuantity(reward.ContentQuantity);
  // Null leaves the label as it stands, while an empty name is written and blanks it.
  if (auto name = NameOf(reward); !name.IsNull()) _itemName->SetText(name);
  ShowPrice(info->Point, gachaPoint, [this] { CallGachaPointExchangeAction(); });
}

void GachaExchangeShopScroll::SetUp() { _itemContentScroll->SetHeight(1); }

// Banners and items exclude each other, so one call switches both.
void GachaExchangeShopScroll::SetContentActive(bool isBannerActive) {
  _bannerContent->SetActive(isBannerActive);
  _itemContent->SetActive(!isBannerActive);
}

void GachaExchangeShopScroll::SetGachaCellingItemDatum(ExchangeInfoRef info) {
  SetContentActive(false);
  // The prefab carries both row components; the one asked for here decides how the rows are filled
  // and which record they take.
  ShowEntries(*_itemContent, *_itemPrefab->Get<GachaExchangeListItem>(), info->Items,
              [&](GachaExchangeListItem& row, auto& item) {
                row.SetClickExchangeEvent(_onClickExchangeEvent);
                // The row needs the whole record as well as the item, because the owned count to
                // compare with the price is in it.
                row.SetDatum(item, info);
              });
}

void GachaExchangeShopScroll::SetGachaPointItemDatum(PointInfoRef info, int64_t gachaPoint) {
  SetContentActive(false);
  ShowEntries(*_itemContent, *_itemPrefab->Get<GachaPointExchangeListItem>(), info->Rewards,
              [&](GachaPointExchangeListItem& row, auto& item) {
                row.SetGachaPointExchangeAction(_onClickExchangeGachaPointEvent);
                // The balance is passed separately, since a point item holds its own price but not
                // what the player owns.
                row.SetDatum(item, gachaPoint);
              });
}

void GachaExchangeShopFooter::ChangeFontColor(const Toggle& toggle) {
  // The label is black while its toggle is off and has the default colour while it is on.
  toggle.Owner().Child("Label")->Get<Label>()->SetColour(toggle.IsOn() ? Colour{} : Colour{0, 0, 0, 1});
}

void GachaExchangeShopFooter::Initialize() {
  for (Toggle* toggle : _buttons->GetAllBelow<Toggle>(true)) {
    // The handler below reacts to later changes, so the starting colour has to be set here.
    ChangeFontColor(*toggle);
    toggle->changed.Add(Life(), [this, toggle](bool isOn) {
      ChangeFontColor(*toggle);
      _onChangeValueEvent(*toggle, isOn);
    });
  }
}

void GachaExchangeShopContent::Initialize() { _footer->Initialize(); }

// The two overloads replace the gachas but leave each other's record in place, so the content can
// hold both a ceiling record and a point record.
void GachaExchangeShopContent::SetDatum(Gachas gachas, ExchangeInfoRef info) {
  _gachas = std::move(gachas);
  _exchangeInfo = std::move(info);
}

void GachaExchangeShopContent::SetDatum(Gachas gachas, PointInfoRef info) {
  _gachas = std::move(gachas);
  _exchangeGachaPointInfo = std::move(info);
}

void GachaExchangeShopContent::ShowBalance(const char* label, int64_t value) {
  // ChangeDatum hides this display for the gacha category, so showing a balance has to switch it
  // on again.
  _exchangePoint->Owner().SetActive(true);
  _exchangePoint->SetLabel(label);
  _exchangePoint->SetValue(std::to_string(value));
}

void GachaExchangeShopContent::SetExchangeItem(ExchangeInfoRef info) {
  // Keeping the record here means that later redraws use the one last shown.
  _exchangeInfo = info;
  _scroll->SetUp();
  _scroll->SetGachaCellingItemDatum(info);
  ShowBalance("マイレージ", info->GachaCount);
}

void GachaExchangeShopContent::SetExchangeGachaPointItem(PointInfoRef info) {
  _exchangeGachaPointInfo = info;
  // Rows that the points no longer pay for are switched off.
  _scroll->SetGachaPointItemDatum(info, info->GachaPoint);
  ShowBalance("ガチャPt", info->GachaPoint);
}

void GachaExchangeShopContent::ChangeDatum(GachaExchangeCategory category) {
  _exchangePoint->Owner().SetActive(category != GachaExchangeCategory::Gacha);
  // The other categories end here, with just the balance display switched. The point category also
  // stops when no point record has been stored, and the rows stay as they were.
  if (category != GachaExchangeCategory::GachaPoint || !_exchangeGachaPointInfo) return;
  // SetUp is called here and not in SetExchangeGachaPointItem, so a redraw after points were spent
  // doesn't set the scroll's height again.
  _scroll->SetUp();
  SetExchangeGachaPointItem(_exchangeGachaPointInfo);
}

}
