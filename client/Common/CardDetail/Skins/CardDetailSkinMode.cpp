/*
 * Joins the skin panel to the card detail's figure. Open loads a character's skins and the shop's
 * offers, merges them into one list and hands it to the panel. Each pick that the panel reports is
 * tried on through a temporary card, while the detail's own card stays as it is until a save is
 * reported. That save marks the skins as owned in the cached list and then refreshes both the
 * detail and the panel.
 */
#include "client/Common/CardDetail/Skins/CardDetailSkinMode.h"

#include <algorithm>
#include <set>

#include "base/Log.h"
#include "base/StableSort.h"
#include "client/Api/Shop/ShopUtility.h"
#include "client/Common/CardDetail/CharacterCardDetail.h"
#include "client/Ui/Tutorial/TutorialManager.h"
#include "core/State/Account.h"
#include "core/Wire/ServerClock.h"

namespace Vorn {

using engine::Routine;
using VORN::SkinStatus;

namespace {

// The lesson presses the first icon, which must be the gift.
void MoveTutorialSkinsFirst(std::vector<VORN::SkinInfo>& owned) {
  // Outside the skin lesson the server's order is kept. In it, gifts sort by the number of their
  // category and all other skins get the largest int, so they follow; the sort is stable, so these
  // keep their order among themselves.
  auto tutorial = TutorialManager::Instance();
  if (!tutorial || !CharacterCardSkinPanel::IsTutorial()) return;
  base::StableSortBy(owned, [&](const VORN::SkinInfo& skin) {
    bool isGift = std::ranges::any_of(tutorial->tutorialSkins,
                                      [&](auto& gift) { return gift && gift->SkinId == skin.SkinId; });
    return isGift ? int(SkinUtility::GetSkinCategory(skin)) : std::numeric_limits<int>::max();
  });
}

// No limit means no membership. The limit itself still counts: a limit equal to the present time
// passes.
bool IsMember() {
  auto& limit = Account::headerInfo->UserInfo->VipLimit;
  return limit && *limit >= ServerClock::Now();
}

}

void RegisterSkinComponents() {
  using engine::RegisterComponent;
  RegisterComponent<CardDetailSkinMode>("CardDetailSkinMode");
  RegisterComponent<CharacterCardSkinDialogContent>("CharacterCardSkinDialogContent");
  RegisterComponent<CharacterCardSkinPanel>("CharacterCardSkinPanel");
  RegisterComponent<SkinCategoryList>("SkinCategoryList");
  RegisterComponent<SkinCategoryToggle>("SkinCategoryToggle");
  RegisterComponent<SkinChoiceItemList>("SkinChoiceItemList");
}

void CardDetailSkinMode::Initialize(CharacterCardDetail& detail) {
  // A later call only swaps the detail and leaves here, so the events aren't wired twice. The
  // callbacks read detail_ when they run and so reach the new one.
  if (std::exchange(detail_, detail)) return;
  _cardSkinPanel->Initialize();
  _cardSkinPanel->SetClickSetSkinEvent(std::bind_front(&CardDetailSkinMode::OnClickSetSkin, this));
  _cardSkinPanel->SetClickRemoveSkinEvent(std::bind_front(&CardDetailSkinMode::OnClickRemoveSkin, this));
  // What wasn't saved comes off the figure.
  _cardSkinPanel->SetCloseSkinPanelEvent([this](auto&) { detail_->LoadModel(detail_->Datum()); });
  _cardSkinPanel->AddSkinSetCallback(*this, [this](auto& card) { OnCompleteSkinChange(card); });
}

Routine<bool> CardDetailSkinMode::Open() {
  int64_t characterId = detail_->Datum()->CharacterId;
  // True means that the character has an entry in the cache, which is why at() below can't throw.
  // In the lesson a failure must also reach the tutorial, which waits for this list.
  if (!co_await GetCharacterSkinList(characterId)) {
    if (CharacterCardSkinPanel::IsTutorial()) TutorialManager::Instance()->TutorialApiFailed();
    co_return false;
  }
  OnReceiveSkinList(skinInfoCache.at(characterId));
  co_return true;
}

Routine<bool> CardDetailSkinMode::GetCharacterSkinList(int64_t characterId) {
  if (skinInfoCache.contains(characterId)) co_return true;
  auto skins = co_await SkinApi::GetCharactersSkinList(characterId);
  if (!skins) co_return false;
  // One lineup serves all characters, so it is fetched only while the cache is empty.
  if (shopLineupCache.empty()) {
    auto lineups = co_await ShopSceneApi::ListShopLinenup(VORN::ShopType::Profile);
    if (!lineups) co_return false;
    shopLineupCache = *lineups;
  }
  if (skins->IsNull()) {
    base::Log::Error("ショップデータなし");
    co_return false;
  }
  // Stored only after every request has succeeded. A failure leaves no entry, and the next Open
  // tries again.
  skinInfoCache[characterId] = BuildSkinList(*skins, shopLineupCache, *detail_->Datum());
  co_return true;
}

SkinEntries CardDetailSkinMode::BuildSkinList(const SkinApi::Skins& skins,
                                              const ShopSceneApi::Lineups& lineups,
                                              const VORN::UserCardInfo& card) {
  std::vector<VORN::SkinInfo> owned;
  std::set<int64_t> wanted;
  for (auto& skin : skins) {
    // Skins not owned leave only their id in the wanted set. They reach the list only if a shop
    // sells them.
    if (skin) skin->Status == SkinStatus::Owned ? owned.push_back(*skin) : void(wanted.insert(skin->SkinId));
  }
  MoveTutorialSkinsFirst(owned);
  auto entries = CharacterCardSkinDatum::ConvertOwned(owned, card);

  auto shops = ShopUtility::ConvertData(lineups);
  // False sorts before true, so the Vip shops go last and the others keep their order. A skin sold
  // in both kinds of shop is therefore listed with the ordinary offer.
  base::StableSortBy(shops, [](const ShopDatum& shop) { return shop.Category == VORN::ShopCategory::Vip; });
  for (auto& shop : shops) {
    // Picks are told apart by their skin, so of two offers for one skin only the first is listed.
    std::erase_if(shop.Items, [&](auto& item) {
      // Erasing an id yields 1 the first time and 0 after that. With skin 5 owned, skin 7 not, and
      // offers for 5, 7 and 7, only the first offer for 7 stays. An offer with no contents is
      // dropped before its first item is read.
      return item.InnerItems.empty() || !wanted.erase(item.InnerItems[0].ContentId);
    });
    // Offers for members are still shown to others, but as ComingSoon instead of NotOwned.
    bool isLocked = shop.Category == VORN::ShopCategory::Vip && !IsMember();
    auto offers = CharacterCardSkinDatum::ConvertShopSkinList(
        shop.Items, isLocked ? SkinStatus::ComingSoon : SkinStatus::NotOwned, card);
    entries.insert(entries.end(), offers.begin(), offers.end());
  }
  return entries;
}

void CardDetailSkinMode::OnReceiveSkinList(const SkinEntries& list) {
  detail_->OnSkinListShown(cameraWay);
  _cardSkinPanel->Owner().SetActive(true);
  _cardSkinPanel->SetDatum(list, detail_->Datum());
}

void CardDetailSkinMode::OnClickSetSkin(const VORN::SkinInfo&, const SkinEntries& choiceSkins) {
  ShowPicks(choiceSkins);
}

void CardDetailSkinMode::OnClickRemoveSkin(const VORN::SkinInfo&, bool isModelLoad,
                                           const SkinEntries& choiceSkins) {
  // Without isModelLoad the figure is left as it is, which saves building it for nothing.
  if (isModelLoad) ShowPicks(choiceSkins);
}

// The figure is built anew for every change, and replaces the old one when its pictures are decoded. So the
// last of several quick taps wins, and a hand whose pick is taken back holds the card's own weapon again.
void CardDetailSkinMode::ShowPicks(const SkinEntries& picks) {
  // A temporary card with just the card's id and the picks. The detail's own datum isn't touched,
  // so closing the panel can load the saved look from it again.
  VORN::Ref<VORN::UserCardInfo> card(
      VORN::UserCardInfo{.CharacterCardId = detail_->Datum()->CharacterCardId});
  for (auto& pick : picks) card->SkinIds.push_back(pick.SkinInfo.SkinId);
  detail_->LoadModel(card);
}

void CardDetailSkinMode::OnCompleteSkinChange(const VORN::Ref<VORN::UserCardInfo>& card) {
  // The cached list outlives the panel's display, so a skin just bought has to be marked here, or
  // the next Open would offer it for sale again.
  for (auto& [skin, offer] : skinInfoCache[card->CharacterId]) {
    if (std::ranges::count(card->SkinIds, skin.SkinId)) skin.Status = SkinStatus::Owned;
  }
  detail_->OnCompleteSkinChange(card);
  _cardSkinPanel->UpdateItemList(card);
}

void CardDetailSkinMode::PressFirstSkin() {
  // A lesson that is repeated may find the skin worn; a press would take it off.
  auto icon = _cardSkinPanel->_SkinChoiceItemList->firstSkinIcon;
  if (icon && !icon->IsChoice()) icon->OnClick();
}

}
