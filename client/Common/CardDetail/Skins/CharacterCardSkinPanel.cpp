/*
 * Runs the skin panel: it passes picks on to its owner, and on a save it buys what is missing
 * before it stores the outfit. A save makes one run object, which the dialogs and routines share.
 * SkinBuyCheck opens the dialog for the present phase; a successful purchase shows a notice, and
 * closing that notice advances the run and comes back to SkinBuyCheck. When no phase is left, or a
 * purchase fails, SetSkinInfo saves those picks that are owned by then.
 */
#include "client/Common/CardDetail/Skins/CharacterCardSkinPanel.h"

#include "base/Format.h"
#include "base/Random.h"
#include "client/Api/Cards/SkinApi.h"
#include "client/Api/Shop/ShopSceneApi.h"
#include "client/Api/Shop/ShopUtility.h"
#include "client/Common/Buying/StorePurchase.h"
#include "client/Common/Icons/ContentUtility.h"
#include "client/Common/Navigation/Destinations.h"
#include "client/Frame/LoadingManager.h"
#include "client/Sound/SoundManager.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Dialogs/TextDialogContent.h"
#include "client/Ui/Instantiate.h"
#include "client/Ui/Tutorial/TutorialStep.h"
#include "core/State/Account.h"
#include "core/State/UserData.h"

namespace Vorn {

using engine::Bound;
using engine::Routine;
using Currency = VORN::ShopPurchaseContentType;

// The ids of the dialog buttons, which the select callbacks receive.
static constexpr int32_t Cancel = 0, Confirm = 1;

CharacterCardSkinDialogContent& CharacterCardSkinDialogContent::Create(const SkinEntries& entries,
                                                                       const base::Text& infoText) {
  auto& body = Instantiate<CharacterCardSkinDialogContent>("skins/Confirm");
  body.SetDatum(entries);
  body.SetInfoText(infoText);
  return body;
}

void CharacterCardSkinDialogContent::SetDatum(const SkinEntries& entries) {
  auto& rows = _skinContent->Children();
  // No rows are created: the existing ones are filled in order and the surplus is hidden. With two
  // entries and five rows, rows 0 and 1 show and the other three are switched off.
  for (std::size_t i = 0; i < rows.size(); ++i) {
    rows[i]->SetActive(i < entries.size());
    if (i >= entries.size()) continue;
    auto& icon = *rows[i]->Get<InfoSkinIcon>();
    icon.SetDatum(entries[i].SkinInfo, "");
    icon.SetInfo(entries[i]);
  }
}

// The price line is switched on here, so a dialog that never calls this can do without it. The id
// is needed besides the type, because all items share one type and differ only by id.
void CharacterCardSkinDialogContent::SetPrice(int64_t price, Currency contentType, int64_t id) {
  _priceText->Owner().SetActive(true);
  _priceText->SetText(base::Format("合計：{0:N0}{1}", price,
                                   ContentUtility::GetContentName(base::EnumName(contentType), id)));
}

void CharacterCardSkinDialogContent::SetFontSize(int32_t size) {
  for (auto& label : {_priceText, _infoText}) {
    label->size = float(size);
    // The size is written straight to the field, so the label has to be told of it.
    label->Changed();
  }
}

bool CharacterCardSkinPanel::IsTutorial() {
  return Account::headerInfo->UserInfo->UserPropertyInfo->TutorialProgress ==
         int32_t(TutorialStep::ReceiveSkin);
}

void CharacterCardSkinPanel::Initialize() {
  _SkinChoiceItemList->SetClickSetSkinItemEvent(
      Bound(*this, [this](const VORN::SkinInfo& info) { OnClickSetSkinItem(info); }));
  _SkinChoiceItemList->SetClickRemoveSkinItemEvent(
      Bound(*this, [this](const VORN::SkinInfo& info, bool isModelLoad, const SkinEntries& choiceSkins) {
        OnClickRemoveSkinItem(info, isModelLoad, choiceSkins);
      }));
  _SkinCategoryList->SetSelectSkinCategoryEvent(
      Bound(*this, [this](SkinCategory category) { OnSelectSkinCategory(category); }));
}

void CharacterCardSkinPanel::AddSkinSetCallback(engine::Component& owner,
                                                std::function<void(const Card&)> callback) {
  _callback.AddOnce(&owner, owner.Life(), std::move(callback));
}

// The card is kept because saving needs its id, its worn skins and its character. A new list
// starts in the All category, whatever was chosen before.
void CharacterCardSkinPanel::SetDatum(const SkinEntries& skinDatum, const Card& card) {
  _cardInfo = card;
  _SkinChoiceItemList->SetDatum(skinDatum, *card);
  _SkinCategoryList->Setup(skinDatum);
  _SkinCategoryList->ForceChangeCategory(SkinCategory::All);
}

// Has to follow each save: SaveSkins compares against the skins of this card to find out whether a
// failed request was carried out after all.
void CharacterCardSkinPanel::UpdateItemList(const Card& card) {
  _cardInfo = card;
  _SkinChoiceItemList->UpdateItemList(*card);
}

void CharacterCardSkinPanel::OnClickSetSkinItem(const VORN::SkinInfo& info) {
  SoundManager::Instance().PlayOneShotSE(SoundId::SE_SkinDressup);
  // The event carries all present picks and not just the tapped one, since the figure is dressed
  // from the full set.
  _onClickSetSkinEvent(info, _SkinChoiceItemList->GetChoiceSkins());
}

void CharacterCardSkinPanel::OnClickRemoveSkinItem(const VORN::SkinInfo& info, bool isModelLoad,
                                                   const SkinEntries& choiceSkins) {
  _onClickRemoveSkinEvent(info, isModelLoad, choiceSkins);
}

void CharacterCardSkinPanel::OnClickChangeSkin() {
  // Shared, because the run must live on through a chain of dialogs and requests after this method
  // has returned.
  auto run = std::make_shared<CharacterCardChangeSkinInfo>(_SkinChoiceItemList->GetChoiceSkins());
  // The lesson saves at once, with no dialog and no purchase.
  if (IsTutorial()) return SetSkinInfo(run->ChoiceSkins, true);
  bool buys = !run->NotOwneds.empty();
  auto onSelect = Bound(*this, [this, run](int32_t id) {
    // Also taken when there is nothing to buy: the run is then at its end already, and
    // SkinBuyCheck goes straight on to saving. Cancel leaves the picks as they are and saves
    // nothing.
    if (id == Confirm) SkinBuyCheck(run);
  });
  DialogManager::Instance()->OpenDialog(
      SimpleDialogSetting(
          "着ているスキン",
          {{Cancel, "キャンセル", ButtonType::Negative}, {Confirm, buys ? "購入する" : "保存する"}},
          onSelect),
      CharacterCardSkinDialogContent::Create(
          run->ChoiceSkins, buys ? "未所持のスキンを購入しますか？\n合計：" + run->TotalText()
                                 : "このスキンを保存してよろしいですか？"));
}

// Ownership is asked anew here, because the run may have bought skins since the picks were made.
// If 11 was owned, 12 was bought in this run and the purchase of 13 failed, then 11 and 12 are
// saved and 13 is dropped.
void CharacterCardSkinPanel::SetSkinInfo(const SkinEntries& skins, bool isPlayVoice) {
  auto ids = base::List<int64_t>::Empty();
  for (auto& [skin, offer] : skins) {
    if (CharacterCardChangeSkinInfo::IsOwned(skin)) ids.push_back(skin.SkinId);
  }
  Start(SaveSkins(ids));
  // The voice doesn't wait for the server's answer. Callers ask for it only when the whole outfit
  // went through, not after a purchase that failed or was cancelled.
  if (isPlayVoice) PlayVoice(_cardInfo->CharacterId);
}

Routine<> CharacterCardSkinPanel::SaveSkins(base::List<int64_t> ids) {
  Loading busy;
  if (auto card = co_await SkinApi::SetSkin(_cardInfo->Id, ids)) co_return _callback(card);
  // The server may have saved them all the same.
  auto* now = UserData::Instance().UserCards().Find(_cardInfo->Id);
  // Other skins in the cached card than in the panel's mean that the save arrived though its reply
  // didn't, so the callback runs as after a success. If they are equal, nothing is reported and
  // the picks stay open.
  if (now && (*now)->SkinIds != _cardInfo->SkinIds) _callback(*now);
}

void CharacterCardSkinPanel::PlayVoice(int64_t charaId) {
  // A line from an earlier save may still be playing; it is stopped before its voices are
  // replaced.
  if (!charaVoices.IsEmpty()) SoundManager::Instance().StopAllVoice();
  charaVoices.Load(charaId, skinVoiceList);
  charaVoices.Play(skinVoiceList[std::size_t(base::Random::Between(0, skinVoiceList.size()))]);
}

// The hub of the run, entered once for each phase and once more at the end. With gem skins and one
// product MaxCount is 2: count 0 opens the gem dialog, count 1 the product dialog, and count 2
// saves.
void CharacterCardSkinPanel::SkinBuyCheck(const Run& run) {
  if (run->IsEnd()) return SetSkinInfo(run->ChoiceSkins, true);
  // The first entry can speak for its phase, because a phase holds either one entry or several in
  // one currency. The product test comes first, as the content type is not what decides for a
  // product.
  auto& offer = run->Phase().front().ShopLineupItemDatum;
  if (offer.IsProduct()) return SkinBuyProductCountent(run);
  switch (offer.PurchaseContentType) {
  case Currency::Gem: return SkinBuyGem(run);
  case Currency::Gold: return SkinBuyCoin(run);
  case Currency::Item: return SkinBuyItem(run);
  }
}

void CharacterCardSkinPanel::OpenPhaseDialog(const Run& run, DialogContent& body, bool canBuy,
                                             std::function<void(int32_t)> onSelect) {
  // The count starts at 0 and the title at 1, so the first of three phases reads (1/3).
  SimpleDialogSetting setting(base::Format("購入フェイズ({0}/{1})", run->NowCount + 1, run->MaxCount),
                              {{Cancel, "キャンセル", ButtonType::Negative}},
                              Bound(*this, std::move(onSelect)));
  // Without this button the player can only cancel.
  if (canBuy) setting.ButtonSettings.push_back({Confirm, "購入する"});
  DialogManager::Instance()->OpenDialog(std::move(setting), body);
}

void CharacterCardSkinPanel::SkinBuyGem(const Run& run) {
  OpenBalancePhase(run, "煌貨の購入を行いますか?", [this] { OpenShopDialog(); });
}

void CharacterCardSkinPanel::OpenShopDialog() {
  Destinations::Open("ShopDialog", std::function<void()>([] {}));
}

// One dialog for gems, coins and items. The remedy is what Confirm does when the balance is too
// small: with a price of 500 and a balance of 300 the text names the shortage, and Confirm leads
// to the remedy instead of the purchase.
void CharacterCardSkinPanel::OpenBalancePhase(const Run& run, const base::Text& question,
                                              std::function<void()> remedy) {
  auto& offer = run->Phase().front().ShopLineupItemDatum;
  auto name =
      ContentUtility::GetContentName(base::EnumName(offer.PurchaseContentType), offer.PurchaseContentId);
  int64_t price = PriceOf(run->Phase()), balance = ShopUtility::GetBalance(offer);
  // A balance that equals the price is enough.
  bool isBuyable = balance >= price;
  auto& body = CharacterCardSkinDialogContent::Create(
      run->Phase(), isBuyable ? base::Format("上記スキンを購入しますか？\n所持：{0:N0}{1}", balance, name)
                              : "所持" + name + "が足りません。\n" + question);
  body.SetPrice(price, offer.PurchaseContentType, offer.PurchaseContentId);
  // Confirm is offered on a short balance only if there is a remedy, so an empty function is never
  // called. A remedy doesn't advance the run.
  OpenPhaseDialog(run, body, isBuyable || remedy, [this, run, isBuyable, remedy](int32_t id) {
    if (id == Confirm) isBuyable ? void(Start(BuyShop(run))) : remedy();
  });
}

// Takes the run by value, so that the routine holds its own share while it waits; the callback
// that started it may be gone by then.
Routine<> CharacterCardSkinPanel::BuyShop(Run run) {
  Loading busy;
  for (auto& [skin, offer] : run->Phase()) {
    // Skins are bought one at a time, and the first failure stops the rest. If the second of three
    // fails, the first stays bought and is saved with the owned picks, and the third is never
    // requested.
    if (!co_await ShopSceneApi::PurchaseShop(offer.ShopId, offer.Id))
      co_return SetSkinInfo(run->ChoiceSkins, false);
  }
  OpenUnlockSkinScenarioDialog(run);
}

void CharacterCardSkinPanel::OpenUnlockSkinScenarioDialog(const Run& run) {
  auto onClose = Bound(*this, [this, run](Dialog&) {
    // Advanced when the notice closes and not when its button is pressed, so the run goes on
    // however it is closed. The count must rise before the check, or the same phase would be
    // opened again.
    run->AddCount();
    SkinBuyCheck(run);
  });
  DialogManager::Instance()->OpenDialog(
      SimpleDialogSetting("購入", {{0, "OK", ButtonType::Negative}}, nullptr, onClose),
      SimpleTextDialogContent::Create("スキンを購入しました"));
}

void CharacterCardSkinPanel::SkinBuyProductCountent(const Run& run) {
  auto& body = CharacterCardSkinDialogContent::Create(
      run->Products(), base::Format("上記スキンを購入しますか？\n¥{0}", PriceOf(run->Phase())));
  OpenPhaseDialog(run, body, true, [this, run](int32_t id) {
    // Cancelling here still saves, since earlier phases may have bought skins that the player
    // expects to wear.
    id == Confirm ? void(Start(ProductBuyCheck(run))) : SetSkinInfo(run->ChoiceSkins, false);
  });
}

Routine<> CharacterCardSkinPanel::ProductBuyCheck(Run run) {
  // Nothing else on this screen fetches the monthly limit.
  Loading busy;
  if (!co_await ShopSceneApi::GetBillingLimitation()) co_return;
  // A product phase holds a single entry, so its front is the whole phase. Of the three outcomes
  // only complete goes on to the next phase; the other two show a message and then end the run
  // through SaveOwned.
  StorePurchase::Start(*this, run->Phase().front().ShopLineupItemDatum,
                       {.complete = [this, run] { OnCompletePurchase(run); },
                        .failure = [this, run](auto reason) { OnFailurePurchase(reason, run); },
                        .refused = [this, run](auto result) { BuyFailure(result, run); }});
}

void CharacterCardSkinPanel::OnCompletePurchase(const Run& run) {
  OpenUnlockSkinScenarioDialog(run);
  // Runs beside the notice, which doesn't wait for it.
  Start(StorePurchase::RefreshAccount());
}

void CharacterCardSkinPanel::OnFailurePurchase(PurchaseFailureReason reason, const Run& run) {
  StorePurchase::ShowFailure(reason, Bound(*this, [this, run] { SaveOwned(run); }));
}

void CharacterCardSkinPanel::BuyFailure(PurchaseTryResult result, const Run& run) {
  StorePurchase::ShowRefusal("購入", result, Bound(*this, [this, run] { SaveOwned(run); }));
}

// The common end of a store purchase that didn't go through. The open dialogs are closed first,
// then the picks owned so far are saved without the voice; the remaining phases are given up.
void CharacterCardSkinPanel::SaveOwned(const Run& run) {
  DialogManager::Instance()->AllClose();
  SetSkinInfo(run->ChoiceSkins, false);
}

}
