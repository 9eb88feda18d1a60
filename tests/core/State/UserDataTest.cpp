#include <gtest/gtest.h>

#include "core/State/LastUseDeck.h"

namespace {

using namespace VORN;
using Vorn::UserData;

TEST(UserData, HoldsTheLastRecordOfEachId) {
  UserData::Dispose();
  auto& data = UserData::Instance();
  EXPECT_FALSE(UserData::IsPossessionCharacterCard(70));
  data.UpdateUserCards({UserCardInfo{.Id = 1, .CharacterCardId = 70, .Level = 5}});
  data.UpdateUserCard(UserCardInfo{.Id = 1, .CharacterCardId = 71});
  EXPECT_EQ(data.UserCards().At(1)->Level, 0) << "records are replaced, not merged";
  EXPECT_TRUE(UserData::IsPossessionCharacterCard(71));
  EXPECT_FALSE(UserData::IsPossessionCharacterCard(70));

  data.UpdateUserItems({UserItemInfo{.Id = 4, .Quantity = 1}, UserItemInfo{.Id = 4, .Quantity = 2}});
  EXPECT_EQ(data.UserItems().At(4)->Quantity, 2);

  Ref<UserDeckInfo> deck = UserDeckInfo{.Id = 9, .Name = "old"};
  data.UpdateUserDeck(deck);
  data.UpdateUserDeckName(9, "new");
  data.UpdateUserDeckName(10, "nobody");
  EXPECT_EQ(deck->Name, "new") << "the record is shared with whoever brought it";

  UserData::Dispose();
  EXPECT_TRUE(UserData::Instance().UserCards().empty());
}

TEST(UserData, NobodyFightsWithADeckWithoutCards) {
  auto lastUsed = [](int32_t remembered) {
    Vorn::SaveDataUtility::GameSaveDatum.LastUseDeckIndex = remembered;
    return Vorn::LastUseDeck() ? Vorn::LastUseDeck()->Id : 0;
  };
  UserData::Dispose();
  EXPECT_EQ(lastUsed(1), 0);
  UserData::Instance().UpdateUserDecks({UserDeckInfo{.Id = 1}, UserDeckInfo{.Id = 2}});
  EXPECT_EQ(lastUsed(1), 2) << "the server tells the player";
  UserData::Instance().UpdateUserDecks({UserDeckInfo{.Id = 1},
                                        UserDeckInfo{.Id = 2, .ShortRangeCardIds = {5}},
                                        UserDeckInfo{.Id = 3, .LongRangeCardIds = {5}}});
  EXPECT_EQ(lastUsed(0), 2);
  EXPECT_EQ(lastUsed(2), 3);
  EXPECT_EQ(lastUsed(7), 3) << "another account had more decks";
  UserData::Dispose();
  Vorn::SaveDataUtility::GameSaveDatum = {};
}

}
