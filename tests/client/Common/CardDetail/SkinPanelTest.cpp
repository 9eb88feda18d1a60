/*
 * Follows skins from the offer to the card: which ones are listed and in what order, how picks are
 * priced and split into purchases, and how clicks in the panel change what is worn. The helpers
 * build the data of skins and shop by hand. IdsOf reduces entries to their ids, so that both order
 * and content are compared. The user data and the header are shared state, which the tests write
 * to directly.
 */
#include "client/Common/CardDetail/Skins/CardDetailSkinMode.h"
#include "client/Ui/Instantiate.h"
#include "core/State/Account.h"
#include "engine/Ui/Canvas.h"
#include "tests/client/Screen.h"

using namespace Vorn;
using namespace VORN;
using enum ShopPurchaseContentType;

namespace {

constexpr int64_t Ren = 101001030, Jacket = 100100301001, Sailor = 100100301002, Sign = 100100306001,
                  Bow = 100300206001, Visor = 100000002001, Cap = 100000004001, Crown = 100000004003,
                  StarPiece = 2502001;

// A skin not yet owned, at a price of amount in the given kind of content. The itemId says which
// item is paid with, and stays 0 for gold and gems.
CharacterCardSkinDatum Offer(int64_t skinId, ShopPurchaseContentType type, int32_t amount,
                             int64_t itemId = 0) {
  CharacterCardSkinDatum entry{{skinId, SkinStatus::NotOwned}};
  entry.ShopLineupItemDatum.PurchaseContentType = type;
  entry.ShopLineupItemDatum.PurchaseContentQuantity = amount;
  entry.ShopLineupItemDatum.PurchaseContentId = itemId;
  return entry;
}

// An offer paid in money. The content type marks it as a store product and Price holds the yen, so
// the gem amount stays 0.
CharacterCardSkinDatum StoreOffer(int64_t skinId, int32_t yen) {
  auto entry = Offer(skinId, Gem, 0);
  entry.ShopLineupItemDatum.ContentType = ShopContentType::ShopProductContent;
  entry.ShopLineupItemDatum.Price = yen;
  return entry;
}

// One content for each skin, with that skin as its single reward. The order of the ids is kept,
// and the skin list follows it.
Ref<ShopLinenupInfo> Lineup(ShopCategory category, const std::vector<int64_t>& skinIds) {
  ShopLinenupInfo lineup{.ShopCategory = category};
  for (auto id : skinIds) {
    lineup.Contents.push_back(ShopContentInfo{
        .RewardList = {ShopRewardInfo{.ShopRewardType = ShopRewardType::Skin, .ContentId = id}}});
  }
  return lineup;
}

std::vector<int64_t> IdsOf(const SkinEntries& entries) {
  std::vector<int64_t> ids;
  for (auto& entry : entries) ids.push_back(entry.SkinInfo.SkinId);
  return ids;
}

struct Skins : Screen {};

}

TEST_F(Skins, PicksAreAddedUpAndBoughtInPhases) {
  // Skin 9 is owned beforehand, so the case that picks it leaves it out of both the total and the
  // phases: only the ¥480 of skin 2 remain.
  UserData::Instance().UpdateUserSkin(UserSkinInfo{.Id = 900, .SkinId = 9, .Quantity = 1});
  struct {
    SkinEntries picks;
    const char* total;
    std::vector<std::vector<int64_t>> phases;
  } cases[] = {
      {{Offer(1, Gold, 1500), Offer(2, Gem, 100), Offer(3, Gem, 200)}, "300煌貨+1,500コイン", {{2, 3}, {1}}},
      {{StoreOffer(1, 1480), StoreOffer(2, 120), Offer(3, Gold, 5)}, "5コイン+¥1,600", {{3}, {1}, {2}}},
      {{Offer(1, Item, 5, StarPiece), Offer(2, Item, 10, StarPiece)}, "15星のかけら", {{1}, {2}}},
      {{Offer(9, Gem, 100), StoreOffer(2, 480)}, "¥480", {{2}}},
      {{}, "", {}}};
  // Gem picks share a phase, which comes before gold: 100 + 200 make 300 for {2, 3}, then {1}.
  // Store offers take a phase each, after gold, though their prices are summed: 1480 + 120 = 1600.
  // Picks paid with items also go one by one, even with the same item.
  for (auto& one : cases) {
    CharacterCardChangeSkinInfo run(one.picks);
    EXPECT_EQ(run.TotalText(), one.total);
    std::vector<std::vector<int64_t>> phases;
    for (; !run.IsEnd(); run.AddCount()) phases.push_back(IdsOf(run.Phase()));
    EXPECT_EQ(phases, one.phases) << one.total;
  }
}

TEST_F(Skins, OwnedSkinsComeFirstAndThoseForMembersLast) {
  // Jacket and Sign lead as owned, and Bow is missing although owned. Sailor comes before Cap as
  // in the lineup, not as in this list. Visor is in the lineup but not here, so it is left out.
  SkinApi::Skins skins{SkinInfo{Cap, SkinStatus::NotOwned},    SkinInfo{Jacket, SkinStatus::Owned},
                       SkinInfo{Bow, SkinStatus::Owned},       SkinInfo{Sign, SkinStatus::Owned},
                       SkinInfo{Sailor, SkinStatus::NotOwned}, SkinInfo{Crown, SkinStatus::NotOwned}};
  ShopSceneApi::Lineups lineups{Lineup(ShopCategory::Vip, {Crown}),
                                Lineup(ShopCategory::Skin, {Sailor, Jacket, Visor, Cap})};
  // Builds the list anew on each call, so that a changed VipLimit shows in it.
  auto list = [&] { return CardDetailSkinMode::BuildSkinList(skins, lineups, {.CharacterCardId = Ren}); };
  EXPECT_EQ(IdsOf(list()), (std::vector{Jacket, Sign, Sailor, Cap, Crown}));
  for (auto [hours, status] : {std::pair(-1, SkinStatus::ComingSoon), {1, SkinStatus::NotOwned}}) {
    Account::headerInfo->UserInfo->VipLimit = base::Clock::OffsetNow() + base::TimeSpan::FromHours(hours);
    EXPECT_EQ(list().back().SkinInfo.Status, status);
  }
}

TEST_F(Skins, OnePickOfACategoryAndOneWeaponOfAKind) {
  Allow("The screen stands still");
  auto& canvas = engine::Object::Create("Canvas");
  canvas.Add<engine::Canvas>();
  auto& panel = Instantiate<CharacterCardSkinPanel>("skins/panel", &canvas);
  panel.Owner().SetActive(true);
  panel.Initialize();
  auto& list = *panel._SkinChoiceItemList;
  panel.SetDatum({}, UserCardInfo{});
  EXPECT_FALSE(list.firstSkinIcon);

  SkinEntries entries;
  for (auto id : {Jacket, Sailor, Sign, Bow, Cap}) entries.push_back({{id, SkinStatus::Owned}});
  panel.SetDatum(entries, UserCardInfo{.SkinIds = {Sign, Jacket}});
  std::vector<std::vector<int64_t>> previews;
  panel.SetClickSetSkinEvent([&](auto&, auto& picks) { previews.push_back(IdsOf(picks)); });
  panel.SetClickRemoveSkinEvent([&](auto&, bool isModelLoad, auto& picks) {
    // Removals without a model load are not recorded: each of the three clicks is to leave exactly
    // one preview.
    if (isModelLoad) previews.push_back(IdsOf(picks));
  });
  // Bow joins the worn Jacket and Sign, Sailor takes the place of Jacket, and Sign, being worn
  // already, is taken off.
  for (auto id : {Bow, Sailor, Sign}) list.OnClickSkinItem({id});
  EXPECT_EQ(previews,
            (std::vector<std::vector<int64_t>>{{Jacket, Sign, Bow}, {Sailor, Sign, Bow}, {Sailor, Bow}}));

  Instantiate<engine::Object>("ui/Dialogs");
  list.OpenChangeSkinConfirmDialog({Jacket}, {Sailor}, nullptr);
  Settle();
  EXPECT_TRUE(Says("湊セーラー\n↓\n見回りジャケット"));
  TapCaption("OK");
  EXPECT_EQ(IdsOf(list.GetChoiceSkins()), (std::vector{Jacket, Bow}));
}
