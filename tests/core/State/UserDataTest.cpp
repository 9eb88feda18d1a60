#include "core/State/UserData.h"

#include <gtest/gtest.h>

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

}
