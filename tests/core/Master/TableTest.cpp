#include <gmock/gmock.h>

#include "core/Master/Cards.h"
#include "core/Master/Items.h"
#include "core/Master/Waves.h"

namespace {

using testing::ElementsAre;
using testing::Field;

template <class Container> Container Make(std::initializer_list<typename Container::Obzekt> rows) {
  Container container;
  for (auto& row : rows) container.Obzekts.Add(row);
  return container;
}

TEST(Table, FindsNothingBeforeItIsFilled) {
  Vorn::ItemMaster items;
  EXPECT_EQ(items.FindById(1), nullptr);
  EXPECT_FALSE(items.Exists(1));
  EXPECT_TRUE(items.All().IsNull());
  EXPECT_TRUE(items.FindItemsByType("Stamp").IsNull());
  EXPECT_FALSE(Vorn::PlatformProductMaster().GetPlatformProducts().IsNull());
}

TEST(Table, TheFirstOfTwoRowsWithOneIdWins) {
  Vorn::ItemMaster items;
  items.Fill(Make<ItemObzekt>({{.id = 5, .name = "a"}, {.id = -5, .name = "b"}, {.id = 5, .name = "c"}}));
  EXPECT_EQ(items.FindById(5)->name, "a");
  EXPECT_EQ(items.FindById(-5)->name, "b");
  EXPECT_EQ(items.All().size(), 3u);
}

TEST(Table, SelectsByTextExactly) {
  Vorn::ItemMaster items;
  items.Fill(
      Make<ItemObzekt>({{.id = 1, .type = "Stamp"}, {.id = 2, .type = "stamp"}, {.id = 3, .type = "Stamp"}}));
  EXPECT_THAT(items.FindItemsByType("Stamp"),
              ElementsAre(Field("id", &ItemObzekt::Obzekt::id, 1), Field("id", &ItemObzekt::Obzekt::id, 3)));
  EXPECT_TRUE(items.FindItemsByType("Chest").empty());
  EXPECT_FALSE(items.FindItemsByType("Chest").IsNull());
}

TEST(Table, RowsHandOutTheirSeriesInOrder) {
  WaveObzekt::Obzekt wave;
  wave.enemySquadId2 = 7, wave.waitTime2 = 9, wave.waitTime30 = 8;
  auto squads = wave.Squads();
  EXPECT_EQ(squads[1].enemySquadId, 7);
  EXPECT_EQ(squads[1].waitTime, 9);
  EXPECT_EQ(squads[29].waitTime, 8);
}

TEST(CardComparer, KeepsOneCardOfEachCharacter) {
  CharacterCardObzekt::Obzekt a{.id = 1, .characterId = 1 + (int64_t(2) << 32)},
      b{.id = 2, .characterId = a.characterId}, c{.id = 3, .characterId = 4};
  Vorn::CharacterCardObzektComparer same;
  EXPECT_TRUE(same.Equals(&a, &b));
  EXPECT_FALSE(same.Equals(&a, &c));
  EXPECT_FALSE(same.Equals(&a, nullptr));
  EXPECT_TRUE(same.Equals(nullptr, nullptr));
  EXPECT_EQ(same.GetHashCode(&a), 3);
  EXPECT_EQ(same.GetHashCode(nullptr), 0);
}

}
