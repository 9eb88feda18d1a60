/*
 * Fills master tables and checks what their lookups give back, by id, by text and by store. Rows
 * arrive either through Fill, as structs, or through InitializeFromBeit, as bytes that Record
 * makes from a list of some other row type. Tests on the fixture share its vector of log lines, so
 * they can check what was logged as well as what was found. The last two tests need no table and
 * work on single rows.
 */
#include <gmock/gmock.h>

#include "base/Log.h"
#include "core/Master/Cards.h"
#include "core/Master/Fill.h"
#include "core/Master/Items.h"
#include "core/Master/Rewards.h"
#include "core/Master/Stages.h"
#include "core/Master/Waves.h"

namespace {

using namespace Vorn;
using testing::ElementsAre;

class TableTest : public testing::Test {
protected:
  TableTest() {
    base::Log::SetListener([this](base::LogLevel, std::string_view line) { lines.emplace_back(line); });
  }
  // The listener captures this, so it has to go before the vector does; a later log line would
  // otherwise be written into a destroyed fixture.
  ~TableTest() { base::Log::SetListener(nullptr); }

  std::vector<std::string> lines;
};

// Keeps the order of the rows, so that ElementsAre checks the order of a selection as well as its
// members.
auto Ids(const auto& rows) {
  std::vector<int64_t> ids;
  for (auto* row : rows) ids.push_back(row->id);
  return ids;
}

TEST_F(TableTest, ReadsAsEmptyBeforeItIsFilled) {
  ItemMaster items;
  EXPECT_EQ(items.FindById(1), nullptr);
  EXPECT_FALSE(items.Exists(1));
  EXPECT_TRUE(items.All().IsNull());
  EXPECT_TRUE(items.FindItemsByType("Stamp").IsNull());
  EXPECT_TRUE(OperationMaster().Ids().IsNull());
  // Unlike the lookups above, this one gives a list that isn't null even before a fill.
  EXPECT_FALSE(PlatformProductMaster().GetPlatformProducts().IsNull());
  EXPECT_THAT(lines, testing::IsEmpty());
}

TEST_F(TableTest, TheFirstOfTwoRowsWithOneIdWins) {
  ItemMaster items;
  Fill(items, {{.id = 5, .name = "a"}, {.id = -5, .name = "b"}, {.id = 5, .name = "c"}});
  EXPECT_EQ(items.FindById(5)->name, "a");
  EXPECT_EQ(items.FindById(-5)->name, "b");
  // The second row with id 5 stays in the list, though FindById can't reach it.
  EXPECT_EQ(items.All().size(), 3u);
  EXPECT_EQ(items.FindById(6), nullptr);
  // The miss on 6 logs one line; the doubled id 5 logs none.
  EXPECT_THAT(lines, ElementsAre(testing::HasSubstr("Item.Read id:6 not found!")));
}

TEST_F(TableTest, ShortIdsKeepTheirSign) {
  LoginBonusMaster bonuses;
  Fill(bonuses, {{.id = -1}, {.id = 7}});
  EXPECT_TRUE(bonuses.Exists(-1));
  // As a 64-bit number this is 4294967295, which has the low 32 bits of -1 but must not match it.
  EXPECT_FALSE(bonuses.Exists(0xFFFFFFFF));
  // 4294967303 would become 7 if it were cut to 32 bits before the search.
  EXPECT_FALSE(bonuses.Exists(7 + (int64_t(1) << 32)));
}

TEST_F(TableTest, SelectsByTextExactly) {
  ItemMaster items;
  Fill(items,
       {{.id = 1, .type = "Stamp"}, {.id = 2, .type = "stamp"}, {.id = 3, .type = "Stamp"}, {.id = 4}});
  EXPECT_THAT(Ids(items.FindItemsByType("Stamp")), ElementsAre(1, 3));
  // Null finds row 4, whose type was left unset, and not the rows with some text.
  EXPECT_THAT(Ids(items.FindItemsByType(nullptr)), ElementsAre(4));
  EXPECT_TRUE(items.FindItemsByType("Chest").empty());
  // In a filled table a search without a match gives an empty list, not a null one.
  EXPECT_FALSE(items.FindItemsByType("Chest").IsNull());
}

TEST_F(TableTest, ProductsAreThoseOfTheStore) {
  PlatformProductMaster products;
  Fill(products, {{.id = 1, .platform = "Apple"}, {.id = 2, .platform = "Google"}});
  EXPECT_THAT(Ids(products.GetPlatformProducts()), ElementsAre(2));
  EXPECT_THAT(Ids(products.GetPlatformProducts("Apple")), ElementsAre(1));
  EXPECT_THAT(Ids(products.GetPlatformProducts("")), ElementsAre());
}

// A row as an older or a newer game would have stored it.
struct OtherItem {
  int64_t id = 0;
  int32_t weight = 9;
  base::Text name;
  FIELDS(id, weight, name)
  BEITABLE()
};

base::List<uint8_t> Record(const auto& value) { return BeitLeader::BeitConvert::SerializeObzekt(value); }

TEST_F(TableTest, SkipsUnknownColumnsAndLeavesMissingOnesOut) {
  ItemMaster items;
  items.InitializeFromBeit(Record(base::List<OtherItem>{{.id = 3, .name = "傘"}}));
  EXPECT_EQ(items.FindById(3)->name, "傘");
  // Columns that the record lacks keep the defaults of the row: 0 for a number, null for a text.
  EXPECT_EQ(items.FindById(3)->rarity, 0);
  EXPECT_TRUE(items.FindById(3)->description.IsNull());
}

TEST_F(TableTest, ARecordThatIsNoListChangesNothing) {
  ItemMaster items;
  items.InitializeFromBeit(Record(int32_t(5)));
  items.InitializeFromBeit(base::List<uint8_t>::Empty());
  items.InitializeFromBeit(nullptr);
  EXPECT_TRUE(items.All().IsNull());
}

TEST_F(TableTest, AMalformedRowFailsAtOnceAndKeepsTheOldRows) {
  ItemMaster items;
  Fill(items, {{.id = 1, .name = "古い"}});
  auto* held = items.FindById(1);
  auto bytes = Record(base::List<OtherItem>{{.id = 1, .name = "新しい"}, {.id = 2, .name = "長い"}});
  // The length of the last text now reaches past its row.
  std::string_view last = "長い";
  // Finds where the text's 6 bytes begin. One byte of its length lies four bytes before that and
  // is raised to 0x7F, which is 127.
  auto text = std::search(bytes.begin(), bytes.end(), last.begin(), last.end(),
                          [](uint8_t a, char b) { return a == uint8_t(b); });
  ASSERT_NE(text, bytes.end());
  *(text - 4) = 0x7F;
  EXPECT_THROW(items.InitializeFromBeit(bytes), BeitLeader::BeitError);
  // The same pointer shows that the old rows were neither replaced nor rebuilt by the failed fill.
  EXPECT_EQ(items.FindById(1), held);
  EXPECT_EQ(held->name, "古い");
}

TEST_F(TableTest, HeldRowsOutliveTheirTable) {
  ItemMaster items;
  Fill(items, {{.id = 1, .name = "古い"}});
  auto* held = items.FindById(1);
  // The second fill replaces the rows, yet the pointer taken before it must still read the old
  // text.
  Fill(items, {{.id = 1, .name = "新しい"}});
  EXPECT_EQ(held->name, "古い");
  EXPECT_EQ(items.FindById(1)->name, "新しい");
}

TEST(Slots, HandsOutSeriesInOrder) {
  WaveObzekt::Obzekt wave;
  // Columns count from 1 and slots from 0, so waitTime30 comes out in slot 29.
  wave.enemySquadId2 = 7, wave.waitTime2 = 9, wave.waitTime30 = 8;
  auto squads = wave.Squads();
  EXPECT_EQ(squads[1].enemySquadId, 7);
  EXPECT_EQ(squads[1].waitTime, 9);
  EXPECT_EQ(squads[29].waitTime, 8);
}

TEST(CharacterCardObzektComparer, KeepsOneCardOfEachCharacter) {
  CharacterCardObzekt::Obzekt a{.id = 1, .characterId = 1 + (int64_t(2) << 32)};
  CharacterCardObzekt::Obzekt b{.id = 2, .characterId = a.characterId}, c{.id = 3, .characterId = 4};
  CharacterCardObzektComparer same;
  EXPECT_TRUE(same.Equals(&a, &b));
  EXPECT_FALSE(same.Equals(&a, &c));
  EXPECT_FALSE(same.Equals(&a, nullptr));
  EXPECT_TRUE(same.Equals(nullptr, nullptr));
  // The low half of the id is 1 and the high half 2, and both go into the hash; the low half alone
  // would give 1.
  EXPECT_EQ(same.GetHashCode(&a), 3);
  EXPECT_EQ(same.GetHashCode(nullptr), 0);
}

}
