/*
 * Checks how the static master tables answer when a row is missing and how they group cards into
 * families. No archive is open, so the tables start empty and a test fills what it needs. Lookups
 * that miss reach the fixture through the MissingRow callback, which counts them.
 */
#include <gmock/gmock.h>

#include "core/Master/Fill.h"
#include "core/Master/MasterDataCollection.h"

namespace {

using namespace Vorn;
using testing::ElementsAre;

class MasterDataTest : public testing::Test {
protected:
  MasterDataTest() {
    // No archive is open, and every table says so.
    testing::internal::CaptureStderr();
    MasterDataCollection::MissingRow = [this] { ++misses; };
    MasterDataCollection::Initialize();
  }
  // The callback holds a pointer to this fixture and is static, so it must be cleared before the
  // fixture is gone.
  ~MasterDataTest() {
    MasterDataCollection::MissingRow = nullptr;
    testing::internal::GetCapturedStderr();
  }

  int misses = 0;
};

// Two misses in different tables make one call, and only Initialize arms it again.
TEST_F(MasterDataTest, AMissingRowIsToldOnceUntilTheNextInitialize) {
  EXPECT_EQ(MasterDataCollection::FindItem(99), nullptr);
  EXPECT_EQ(MasterDataCollection::FindEvolutionRecipesByCharacterCardId(99), nullptr);
  EXPECT_EQ(misses, 1);
  MasterDataCollection::Initialize();
  EXPECT_EQ(MasterDataCollection::FindStage(99), nullptr);
  EXPECT_EQ(misses, 2);
}

TEST_F(MasterDataTest, QueriesMayFindNothing) {
  EXPECT_EQ(MasterDataCollection::GetSkinInfo(99), nullptr);
  EXPECT_EQ(MasterDataCollection::CheckHonorInfo(99), nullptr);
  EXPECT_EQ(MasterDataCollection::CharacterCardBaceByUniqueCard(99), nullptr);
  EXPECT_EQ(misses, 0);
}

TEST_F(MasterDataTest, CardFamilies) {
  Fill(MasterDataCollection::characterCardMaster,
       {{.id = 12, .name = "a", .characterId = 1, .uniqueCardId = 5},
        {.id = 30, .characterId = 2, .uniqueCardId = 3},
        {.id = 11, .name = "b", .characterId = 1, .uniqueCardId = 5},
        {.id = 11, .name = "c", .characterId = 3, .uniqueCardId = 5},
        {.id = 31, .characterId = 2, .uniqueCardId = 3}});
  // The lowest id wins, 11 before 12, and of the two rows with id 11 the earlier one.
  EXPECT_EQ(MasterDataCollection::CharacterCardBaceByUniqueCard(5)->name, "b");
  auto ids = [](auto rows) {
    std::vector<int64_t> ids;
    for (auto* row : rows) ids.push_back(row->id);
    return ids;
  };
  // Here the first row of each family in table order counts, so 12 stands for family 5 although 11
  // is lower.
  EXPECT_THAT(ids(MasterDataCollection::GetCharacterCardsUniqueList()), ElementsAre(12, 30));
  EXPECT_THAT(ids(MasterDataCollection::CharacterCardsByUniqueCardId(3)), ElementsAre(30, 31));
  EXPECT_THAT(ids(MasterDataCollection::CharacterCardsByCharacterId(2)), ElementsAre(30, 31));
}

}
