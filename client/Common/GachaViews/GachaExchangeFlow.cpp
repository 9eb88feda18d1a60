/*
 * Carries an exchange from the click in the panel to the dialog that tells its outcome. The
 * panel's events open a confirmation, which starts a routine that calls the server. The routine
 * writes the returned balance into the shared records and redraws the panel if it is showing that
 * kind of shop. When a call brings no result, the balance is fetched again instead. Initialize has
 * to run first, since it stores the records and connects the panel.
 */
#include "client/Common/GachaViews/GachaExchangeFlow.h"

#include <algorithm>

#include "base/Format.h"
#include "client/Api/Cards/Holdings.h"
#include "client/Api/Gacha/GachaSceneApi.h"
#include "client/Frame/LoadingManager.h"
#include "client/Net/WebApi.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Dialogs/TextDialogContent.h"
#include "core/Cards/DuplicateCards.h"
#include "core/Master/MasterDataCollection.h"

namespace Vorn {

using engine::Bound;
using engine::Routine;

namespace {

std::string CardName(int64_t uniqueCardId) {
  auto* card = MasterDataCollection::CharacterCardBaceByUniqueCard(uniqueCardId);
  return card ? card->name.Str() : "";
}

// Holdings refer to character cards while the shop sells unique cards, so each owned card is
// mapped through its row before comparing. An owned card without a row doesn't count.
bool IsOwned(int64_t uniqueCardId) {
  return std::ranges::any_of(Holdings::Cards(), [=](auto& own) {
    auto* card = MasterDataCollection::FindCharacterCard(own->CharacterCardId);
    return card && card->uniqueCardId == uniqueCardId;
  });
}

// What comes in place of a card that the player has.
std::string CoresFor(int64_t uniqueCardId) {
  auto* card = MasterDataCollection::CharacterCardBaceByUniqueCard(uniqueCardId);
  auto* core = card ? MasterDataCollection::FindItem(card->awakeItemId) : nullptr;
  // The amount depends on the card's rarity; an amount of 5 gives the core's name followed by
  // "5個". Without a card or core the text is empty.
  return core ? base::Format("{0}{1}個", core->name, AwakeItemsForDuplicate(card->rarity)) : "";
}

}

void GachaExchangeFlow::Initialize(const GachaStartBridgeDatum& datum, std::function<void()> back) {
  datum_ = datum;
  Panel().Initialize();
  Panel().SetClickExchangeEvent(Bound(
      *this, [this](ExchangeItemRef item, ExchangeInfoRef info, bool) { OnClickExchange(item, info); }));
  Panel().SetClickExchangeGachaPoint(
      Bound(*this, [this](PointItemRef item) { OnClickExchangeGachaPoint(item); }));
  Panel().SetClickBannerExchangeEvent(
      Bound(*this, [this](const GachaBannerDatum& banner) { OnClickBannerExchangeShop(banner); }));
  Panel().SetBackEvent(Bound(*this, [this, back] {
    // The panel is hidden before the host's callback runs, so the callback finds it already
    // closed.
    Owner().SetActive(false);
    back();
  }));
}

void GachaExchangeFlow::OpenExchangeShop(int64_t gachaId) {
  auto info = FindExchangeInfo(datum_.ExchangeInfos, gachaId);
  // A gacha without a record is shown with a new one that holds just its id. It isn't added to
  // `datum_`.
  if (!info) info = VORN::GachaExchangeInfo{.GachaId = gachaId};
  showsPoints_ = false;
  Owner().SetActive(true);
  Panel().SetDatum(datum_.Gachas, info);
  // SetDatum merely stores the record; this call draws the rows and the balance.
  Panel().SetExchangeItem(info);
}

void GachaExchangeFlow::OpenExchangeGachaPointShop() {
  showsPoints_ = true;
  Owner().SetActive(true);
  Panel().SetDatum(datum_.Gachas, datum_.ExchangeGachaPointInfos);
  Panel().OnChangeGachaPoint();
}

void GachaExchangeFlow::UpdateExchange(int64_t gachaId, int64_t newCount, int64_t newPoint) {
  auto info = FindExchangeInfo(datum_.ExchangeInfos, gachaId);
  if (!info) return;
  if (newCount >= 0) info->GachaCount = newCount;
  // The points are one balance for all gachas, so the gacha's record and the shared point record
  // are written together.
  if (newPoint >= 0) info->GachaPoint = datum_.ExchangeGachaPointInfos->GachaPoint = newPoint;
  // The records change even while the panel is hidden or shows the points; just the redraw is
  // skipped then.
  if (IsActive() && !showsPoints_) Panel().SetExchangeItem(info);
}

void GachaExchangeFlow::UpdateExchangeGachaPoint(int64_t point) {
  datum_.ExchangeGachaPointInfos->GachaPoint = point;
  // With a ceiling count on show the rows don't depend on the points, so they are left alone.
  if (IsActive() && showsPoints_) Panel().SetExchangeGachaPointItem(datum_.ExchangeGachaPointInfos);
}

Routine<> GachaExchangeFlow::RefreshGachaPoint() {
  // The player hasn't asked for them, and isn't told of a failure.
  auto now = co_await WebApi::AskForResult(VORN::IGachaService::GetGachaPointExchangeInfoAsync);
  if (now.IsSuccess()) UpdateExchangeGachaPoint(now.Response->GachaPoint);
}

void GachaExchangeFlow::OnClickExchange(ExchangeItemRef itemInfo, ExchangeInfoRef info) {
  auto text = "天井カウントを使用して\n" + CardName(itemInfo->Id) + "と交換しますか？\n";
  // This is a forecast from the local holdings; the final message follows the server's answer.
  if (IsOwned(itemInfo->Id)) text += "※所持しているため、\n" + CoresFor(itemInfo->Id) + "になります\n";
  DialogManager::Instance()->OpenConfirmation(
      *this, "交換確認", text, [this, itemInfo, info] { Start(ExchangeGachaCount(itemInfo, info)); }, "交換",
      "閉じる");
}

Routine<> GachaExchangeFlow::ExchangeGachaCount(ExchangeItemRef itemInfo, ExchangeInfoRef info) {
  // It lives until the routine ends, so it also spans the second request below.
  Loading busy;
  if (auto result =
          co_await GachaSceneApi::ExchangeGachaCount(info->GachaId, itemInfo->Id, itemInfo->Price)) {
    // This exchange is paid with the count; -1 leaves the gacha points as they are.
    UpdateExchange(info->GachaId, result->GachaCount, -1);
    // The server decides whether the card was turned into cores, and the message names what was
    // received.
    co_return OnFixExchange(result->IsExchanged() ? CoresFor(result->Id) : CardName(result->Id));
  }
  // It may have been carried out all the same.
  auto now = co_await GachaSceneApi::GetGachaExchangeInfo(info->GachaId);
  // If this request fails too, the old balances stay. No completion dialog opens on this path.
  if (now) UpdateExchange(now->GachaId, now->GachaCount, now->GachaPoint);
}

void GachaExchangeFlow::OnClickExchangeGachaPoint(PointItemRef info) {
  auto name = GachaPointExchangeListItem::NameOf(*info->Reward);
  // The name is null for reward kinds that NameOf doesn't cover; the line asking about the reward
  // is then left out.
  std::string question = name.IsNull() ? "" : name + "と交換しますか？\n";
  DialogManager::Instance()->OpenConfirmation(
      *this, "交換確認", "ガチャptを使用して\n" + question,
      [this, info, name] { Start(ExchangeGachaPoint(info, name)); }, "交換", "閉じる");
}

Routine<> GachaExchangeFlow::ExchangeGachaPoint(PointItemRef info, std::string name) {
  Loading busy;
  if (auto result = co_await GachaSceneApi::ExchangeGachaPoint(info->Id)) {
    UpdateExchangeGachaPoint(result->GachaPoint);
    co_return OnFixExchange(name);
  }
  // As with the ceiling count, the balance is read again, because the missing result doesn't show
  // whether points were spent.
  co_await RefreshGachaPoint();
}

void GachaExchangeFlow::OnFixExchange(const std::string& name) {
  DialogManager::Instance()->OpenDialog(
      SimpleDialogSetting("交換完了", {{0, "閉じる", ButtonType::Negative}}),
      SimpleTextDialogContent::Create(name + "を取得しました"));
}

}
