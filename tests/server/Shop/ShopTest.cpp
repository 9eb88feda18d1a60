/*
 * Checks what players may buy, what they pay and what they receive, with a real database in a
 * temporary folder and a clock that the tests move. The `Shops` fixture writes a small catalogue,
 * fills the store's products and creates two players; its accessors fetch the server's parts from
 * one `World`, so a purchase in one part shows in the balances of another. Refusals are
 * exceptions, which `StatusOf` turns into numbers. Many expectations rest on the starting time,
 * one hour before midnight in Japan, and on the numbers in `Wares`. The last test reads a
 * catalogue without the fixture.
 */
#include <gmock/gmock.h>

#include "base/Clock.h"
#include "base/Home.h"
#include "core/Wire/StoreReceipt.h"
#include "server/Boxes/Chests.h"
#include "server/Boxes/Presents.h"
#include "server/Content/ServerTables.h"
#include "server/Shop/Billing.h"
#include "tests/server/SmallWorld.h"

using namespace VORN;
using base::Clock, base::TimeSpan;
using Kind = RewardContentType;

namespace {

// A "lineup" row opens a lineup, and the rows below it are its wares. In a ware the first column
// is the id, the third the price, the fourth the stock and the fifth what is given: ware 11 costs
// 100 gems, once a week, and gives five of item 32. "Store 1" to "Store 3" mean the products with
// these ids in the fixture: stones, vip and pack.
constexpr const char* Wares = R"(
lineup | 1 | General | Normal | | よろず屋 | | | |
11 | | Gem 0 100  | Weekly 1 | Item 32 5 | | 週に一度
12 | | free       | Daily 1  | Gold 0 10 | | 無料
13 | | Item 32 2  |          | Skin 43 1 | | 帽子
14 | | Store 1    |          | | | 煌貨
15 | | Store 2    |          | VIP 0 30 | | 会員
16 | | Store 3    | Monthly 1 | Gold 0 1 | | 月に一度
lineup | 2 | General | Vip | | VIP | | | |
21 | | free | | Gold 0 1 | | 会員の品
lineup | 3 | General | Normal | 2026-05-01 2026-05-13 | 五月 | | | |
31 | | free | | Gold 0 1 | | 期間の品
lineup | 4 | Circle | Normal | | 購買部 | | | |
41 | | free | AllWithinCircle 1 | Gold 0 1 | | 先着
)";

// Players 1 and 2 begin with nothing, late on a Wednesday in Japan.
struct Shops : testing::Test, SmallWorld {
  // Declared before `world`, which is built from its path and so has to be destroyed first.
  TemporaryFolder folder;
  server::World world{folder.path};

  Shops() {
    // 14:00 UTC is 23:00 in Japan, so advancing one hour begins Thursday 14 May there, while in
    // UTC it is still the 13th. A day counted in UTC would fail the tests below.
    Clock::SetUtcNow(base::DateTime(2026, 5, 13, 14, 0, 0, base::DateTimeKind::Utc));
    Vorn::Fill(Vorn::MasterDataCollection::platformProductMaster,
               {{.id = 1,
                 .platform = "Google",
                 .productId = "stones",
                 .price = 2500,
                 .paidPoint = 60,
                 .freePoint = 10},
                {.id = 2, .platform = "Google", .productId = "vip", .price = 100},
                {.id = 3, .platform = "Google", .productId = "pack", .price = 500}});
    // Both files are written before the first `Get` of the shop.
    base::ReplaceFile(folder.path / "Shop.txt", Wares);
    base::ReplaceFile(folder.path / "Gachas.txt", "");
    world.Add<server::Database>(folder.path / "server.db");
    for (int64_t user : {1, 2})
      world.Get<server::Players>().Create(user, user, "p" + std::to_string(user), {});
  }
  ~Shops() override { Clock::SetUtcNow(before); }

  server::Shop& Shop() { return world.Get<server::Shop>(); }
  server::Billing& Billing() { return world.Get<server::Billing>(); }
  server::Possessions& Things() { return world.Get<server::Possessions>(); }
  GemInfo Gems(int64_t user = 1) { return *world.Get<server::Players>().Get(user).Gems; }
  // The signature is valid for whatever order and product are given, so a refusal of such a
  // receipt has another cause.
  static Text Receipt(const char* order, const char* product) {
    return Vorn::StoreReceipt::Encode(Vorn::StoreReceipt{order, product}.Sign());
  }
  // 0 when it isn't refused.
  static int32_t StatusOf(const std::function<void()>& call) {
    // Only a `Refusal` becomes a number. Another exception passes through and fails the test, so a
    // crash can't be taken for a refusal.
    try {
      call();
    } catch (const server::Refusal& refusal) {
      return refusal.Status.Code;
    }
    return 0;
  }
  // This is a real purchase: when it returns true, the price is paid and the stock is used. The
  // default customer is player 1 without a circle.
  bool Sells(int64_t lineup, int64_t ware, server::Customer customer = {1}) {
    return StatusOf([&] { Shop().Sell(customer, lineup, ware); }) == 0;
  }

  // Initialised before the constructor's body sets the clock, so it holds the time from before the
  // test, which the destructor puts back.
  const base::DateTime before = Clock::UtcNow();
};

TEST_F(Shops, FreeStonesPayFirstAndARefusalTakesNothing) {
  Billing().Purchase(1, Receipt("a", "stones"), 14);
  // The product gave 60 paid and 10 free stones. 70 don't cover the price of 100, and the balance
  // must still be 70 afterwards.
  EXPECT_FALSE(Sells(1, 11));
  EXPECT_EQ(Gems().BalancePoint, 70);
  Things().Give(1, {{Kind::Gem, 0, 50}});
  // The gift makes 60 free and 60 paid stones. The price of 100 takes the 60 free ones first and
  // then 40 paid ones, which leaves 0 and 20.
  auto result = Shop().Sell({1}, 1, 11);
  EXPECT_EQ(result->Items.at(0)->Quantity, 5);
  EXPECT_EQ(result->GemInfo->BalanceFreePoint, 0);
  EXPECT_EQ(result->GemInfo->BalancePaidPoint, 20);
  // The stack that paid is in the reply, and a skin is sold once.
  EXPECT_EQ(Shop().Sell({1}, 1, 13)->Items.at(0)->Quantity, 3);
  // Three of item 32 are left and the price is two, so the refusal isn't for want of payment. The
  // ware has no stock limit of its own; owning the skin is what stops it.
  EXPECT_FALSE(Sells(1, 13));
}

TEST_F(Shops, WhatIsNotOnSaleIsRefused) {
  EXPECT_FALSE(Sells(1, 99));
  // Ware 31 is on sale at this moment, but only through lineup 3; the two ids have to belong
  // together.
  EXPECT_FALSE(Sells(1, 31)) << "of another lineup";
  EXPECT_FALSE(Sells(1, 14)) << "a store product without money";
  EXPECT_FALSE(Sells(2, 21)) << "for members";
  EXPECT_FALSE(Sells(4, 41)) << "without a circle";
  EXPECT_TRUE(Sells(3, 31));
  // Passes midnight in Japan. The last day of lineup 3, 13 May, counted in full until then.
  Clock::Advance(TimeSpan::FromHours(1));
  EXPECT_FALSE(Sells(3, 31)) << "after its last day";
  // Lineup 1 and the one for members remain, lineup 3 has ended. A lineup for members is listed
  // even for a player who can't buy from it.
  EXPECT_EQ(Shop().List(1, ShopType::General).size(), 2u);
}

TEST_F(Shops, StockComesBackWithTheJapaneseDayAndWeek) {
  Things().Give(1, {{Kind::Gem, 0, 900}});
  EXPECT_TRUE(Shop().HasFreeDailyWare(1));
  EXPECT_TRUE(Sells(1, 11) && Sells(1, 12));
  EXPECT_FALSE(Sells(1, 11) || Sells(1, 12) || Shop().HasFreeDailyWare(1));
  EXPECT_TRUE(Shop().List(1, ShopType::General)[0]->Contents[0]->IsSoldOut);
  // The stock is counted for each player, so what player 1 bought doesn't matter to player 2.
  EXPECT_TRUE(Sells(1, 12, {2}));
  // Now it is Thursday, 0:00 in Japan: the daily ware is back, the weekly one isn't.
  Clock::Advance(TimeSpan::FromHours(1));
  EXPECT_TRUE(Sells(1, 12));
  // 3.9 days after Thursday's midnight is Sunday, 21:36. The remaining 0.1 day leads exactly to
  // Monday, 0:00, when the week's stock returns.
  Clock::Advance(TimeSpan::FromDays(3.9));
  EXPECT_FALSE(Sells(1, 11)) << "Sunday";
  Clock::Advance(TimeSpan::FromDays(0.1));
  EXPECT_TRUE(Sells(1, 11)) << "Monday";
}

TEST_F(Shops, ACircleSharesItsStock) {
  auto& circles = world.Get<server::Circles>();
  circles.Welcome(1);
  int64_t circle = circles.JoinedBy(1).at(0).Info->Id;
  // Player 2 hasn't been welcomed yet, and the wares of a circle are shown only to its members.
  EXPECT_NE(StatusOf([&] { Shop().ListOfCircle(2, circle); }), 0);
  circles.Welcome(2);
  Shop().ListOfCircle(1, circle);
  // No circle is named, yet ware 41 can't be sold without one, so `CustomerOf` has to find the
  // player's circle itself.
  EXPECT_TRUE(Sells(4, 41, Shop().CustomerOf(1, std::nullopt)));
  // Player 2 has bought nothing so far; the single piece of this circle went to player 1.
  EXPECT_FALSE(Sells(4, 41, {2, circle}));
  // The new circle has its stock untouched, so here it is the player's own earlier purchase that
  // counts. The next line is the counterpart: player 2, who has had none, may buy in another new
  // circle.
  EXPECT_FALSE(Sells(4, 41, {1, circles.Found("次", CircleType::Normal, 1)})) << "the player has had theirs";
  EXPECT_TRUE(Sells(4, 41, {2, circles.Found("別", CircleType::Normal, 2)}));
}

TEST_F(Shops, AReceiptIsGrantedOnce) {
  auto receipt = Receipt("a", "stones");
  Billing().Restore(1, "stones", receipt);
  // The restore has already granted this receipt, so a purchase with it is refused with 3000.
  EXPECT_EQ(StatusOf([&] { Billing().Purchase(1, receipt, 14); }), 3000);
  // Restoring a receipt that was used is no error, neither for its owner nor for another player: a
  // refusal would escape here and fail the test. It only grants nothing and adds nothing to the
  // month's sum.
  Billing().Restore(1, "stones", receipt);
  Billing().Restore(2, "stones", receipt);
  EXPECT_EQ(Gems(1).BalancePaidPoint, 60);
  EXPECT_EQ(Gems(2).BalancePoint, 0);
  EXPECT_EQ(Billing().LimitationOf(1)->BillingSummary, 2500);
}

TEST_F(Shops, FalseReceiptsGrantNothing) {
  // The signature follows the last line break. `altered` joins the signature of a "vip" receipt to
  // a text that names "stones", so the two don't match.
  auto cheap = Vorn::StoreReceipt{"a", "vip"}.Sign();
  auto altered = "a\nstones" + cheap.substr(cheap.rfind('\n'));
  // Among these, the receipt for "vip" is genuine and signed. It is refused because ware 14 and
  // the restore both ask for "stones".
  for (Text receipt : {Text(""), Text("===="), Text("!!!!"), Text("YQ"), Receipt("a", "vip"),
                       Receipt("a", "x"), Text(Vorn::StoreReceipt::Encode(altered))}) {
    EXPECT_NE(StatusOf([&] { Billing().Purchase(1, receipt, 14); }), 0) << receipt;
    EXPECT_NE(StatusOf([&] { Billing().Restore(1, "stones", receipt); }), 0) << receipt;
  }
  EXPECT_EQ(Gems().BalancePoint, 0);
}

TEST_F(Shops, TheMonthlyLimitStopsAPurchaseBeforeItIsPaid) {
  auto isAllowed = [&] { return StatusOf([&] { Billing().Prepare(1, 14, std::nullopt); }) == 0; };
  EXPECT_EQ(Billing().SetAge(1, AgeType::Over16)->AvaiableMonth, "202605");
  // Once given, the age can't be changed within the same month.
  EXPECT_NE(StatusOf([&] { Billing().SetAge(1, AgeType::Over20); }), 0);
  Billing().Purchase(1, Receipt("a", "stones"), 14);
  // 2500 are spent and another 2500 would make 5000, which is still allowed. After the second
  // purchase a third would make 7500, and `Prepare` refuses.
  EXPECT_TRUE(isAllowed()) << "exactly to the limit";
  Billing().Purchase(1, Receipt("b", "stones"), 14);
  EXPECT_FALSE(isAllowed());
  // `Purchase` doesn't apply the limit, because the store has already taken the money; only
  // `Prepare` does. Three purchases of 70 stones make 210.
  Billing().Purchase(1, Receipt("c", "stones"), 14);
  EXPECT_EQ(Gems().BalancePoint, 210) << "what was paid is granted all the same";
  // From 13 May to 1 June. With the new month the sum starts again and the age has to be asked
  // anew.
  Clock::Advance(TimeSpan::FromDays(19));
  EXPECT_EQ(Billing().LimitationOf(1)->AgeType, AgeType::Undefined);
  EXPECT_TRUE(isAllowed());
}

TEST_F(Shops, APurchaseCountsForTheMonthInWhichItWasAnnounced) {
  // Not a mere question: `Prepare` also announces the purchase, and the month of that announcement
  // is what the purchase counts for.
  auto isAllowed = [&] { return StatusOf([&] { Billing().Prepare(1, 16, std::nullopt); }) == 0; };
  EXPECT_TRUE(isAllowed());
  Clock::Advance(TimeSpan::FromDays(19));
  // Announced in May and granted in June, so it adds nothing to June's sum and leaves June's
  // single piece on sale.
  Billing().Restore(1, "pack", Receipt("a", "pack"));
  EXPECT_EQ(Billing().LimitationOf(1)->BillingSummary, 0);
  EXPECT_TRUE(isAllowed());
  Billing().Purchase(1, Receipt("b", "pack"), 16);
  EXPECT_EQ(Billing().LimitationOf(1)->BillingSummary, 500);
  EXPECT_FALSE(isAllowed());
}

TEST_F(Shops, AMembershipGrowsToSixtyDays) {
  for (auto* order : {"a", "b"}) {
    Billing().Prepare(1, 15, std::nullopt);
    Billing().Purchase(1, Receipt(order, "vip"), 15);
  }
  // Two purchases of 30 days make 60; a third would go beyond that and is stopped before it is
  // paid.
  EXPECT_NE(StatusOf([&] { Billing().Prepare(1, 15, std::nullopt); }), 0);
  Clock::Advance(TimeSpan::FromDays(59.9));
  // Ware 21 is free and without a limit, so buying it only tests the membership: valid after 59.9
  // days, over after 60.1.
  EXPECT_TRUE(Sells(2, 21));
  Clock::Advance(TimeSpan::FromDays(0.2));
  EXPECT_FALSE(Sells(2, 21));
}

TEST_F(Shops, APresentIsReceivedOnceAndInTime) {
  auto& presents = world.Get<server::Presents>();
  // The amounts 1, 10 and 100 show in the balance which presents were received.
  presents.Send(1, {Kind::Gem, 0, 1}, "old");
  Clock::Advance(TimeSpan::FromDays(20));
  presents.Send(1, {Kind::Gem, 0, 10}, "first");
  presents.Send(1, {Kind::Gem, 0, 100}, "second");
  // The newest comes first, so index 1 is "first", the one with 10 gems.
  int64_t id = presents.Waiting(1, 0).at(1)->Id;
  EXPECT_NE(StatusOf([&] { presents.Receive(2, id); }), 0);
  EXPECT_EQ(presents.Receive(1, id)->RewardInfo.at(0)->ReceiveItem->UserGem->BalancePoint, 10);
  EXPECT_NE(StatusOf([&] { presents.Receive(1, id); }), 0);
  // "old" is now 31 days old and has expired; only "second" is waiting. The balance becomes 10 +
  // 100, without the 1.
  Clock::Advance(TimeSpan::FromDays(11));
  EXPECT_EQ(presents.CountWaiting(1), 1);
  presents.ReceiveAll(1);
  EXPECT_EQ(Gems().BalancePoint, 110);
  EXPECT_EQ(presents.History(1, 0).at(0)->Condition, "second");
  EXPECT_TRUE(presents.History(1, 1).empty());
}

TEST_F(Shops, ChestsAreUsedUpAndGiveByWeight) {
  Vorn::Fill(server::ServerTables::chestItem, {{.id = Core, .lineupGroupId = 1}});
  // The last number of an entry is its weight and the second its group. Gold has weight 0 and the
  // gems belong to group 2, so only the tapes can come out of this chest.
  Vorn::Fill(server::ServerTables::chestLineupItem,
             {{1, 1, "Gold", 0, 1, 0}, {2, 1, "Item", Tape, 2, 1}, {3, 2, "Gem", 0, 1, 50}});
  auto stacks = Things().Give(1, {{Kind::Item, Core, 100}, {Kind::Item, Tape, 1}});
  auto open = [&](size_t stack, int64_t count) {
    return world.Get<server::Chests>().Open(1, stacks[stack]->ReceiveItem->ItemInfo->Id, count);
  };
  // 100 is refused although the stack holds 100: at most 99 chests are opened at once.
  for (int64_t count : {-1, 0, 100}) EXPECT_NE(StatusOf([&] { open(0, count); }), 0);
  EXPECT_NE(StatusOf([&] { open(1, 1); }), 0) << "no chest";
  auto rewards = open(0, 99);
  // Equal rewards are merged into one entry: 99 chests with two tapes each give 198.
  ASSERT_EQ(rewards.size(), 1u);
  EXPECT_EQ(rewards[0]->ContentQuantity, 198);
  // One chest is left, so two are too many, and the refusal must not use up the last one.
  EXPECT_NE(StatusOf([&] { open(0, 2); }), 0);
  EXPECT_EQ(Things().Get(1).QuantityOf(Core), 1);
}

TEST_F(Shops, ChestsHoldNoSkinThatThePlayerHas) {
  Vorn::Fill(server::ServerTables::chestItem, {{.id = Core, .lineupGroupId = 1}});
  // The skins weigh 1000 each against 1 for the tape, so the hat is practically certain to come
  // within 99 chests. The coat is owned from the start and never comes; the hat may come once and
  // is then owned too. That leaves 98 tapes.
  Vorn::Fill(server::ServerTables::chestLineupItem,
             {{1, 1, "Skin", Hat, 1, 1000}, {2, 1, "Skin", Coat, 1, 1000}, {3, 1, "Item", Tape, 1, 1}});
  auto chests = Things().Give(1, {{Kind::Item, Core, 99}, {Kind::Skin, Coat, 1}})[0]->ReceiveItem->ItemInfo;
  auto rewards = world.Get<server::Chests>().Open(1, chests->Id, 99);
  ASSERT_EQ(rewards.size(), 2u);
  for (auto& reward : rewards) EXPECT_EQ(reward->ContentQuantity, reward->ContentId == Hat ? 1 : 98);
}

TEST(Catalog, RefusesWaresWithMistypedNumbers) {
  const std::string lineup = "lineup | 1 | General | Normal | | よろず屋 | | | |\n";
  // The correct row comes first, to show that the lineup itself is readable and that the
  // exceptions below are due to the ware. In "1o1" and "1x" a reader that stops at the first
  // letter would find a 1 and accept it.
  EXPECT_EQ(server::Catalog::Read(lineup + "11 | | Store 1 | | | | 煌貨").lineups[0].wares.size(), 1u);
  for (auto* ware : {"1o1 | | Store 1 | | | | 煌貨", "11 | | Store 1x | | | | 煌貨"})
    EXPECT_THROW(server::Catalog::Read(lineup + ware), std::invalid_argument) << ware;
}

}
