/*
 * Runs four number-to-name lookups over -1 to 7 and compares the joined results with a fixed
 * string, so a shifted name or one outside its table fails.
 */
#include <gtest/gtest.h>

#include "client/Common/Models/CharacterUtility.h"
#include "client/Common/Models/PieceUtility.h"

namespace Vorn {

// The tables hold numbers, and a name that slips by one is still a name.
TEST(Names, FollowTheNumbersOfTheTables) {
  auto all = [](auto nameOf) {
    std::string names;
    for (int32_t number = -1; number <= 7; ++number) {
      // A number without a name gives null and is skipped: for classes -1, 0 and 7 leave nothing,
      // and the text runs from 1 to 6.
      if (base::Text name = nameOf(number); !name.IsNull()) names += std::to_string(number) + name + " ";
    }
    return names;
  };
  EXPECT_EQ(all([](int32_t n) { return PieceUtility::GetClassString(Battle::Piece::ClassType(n)); }),
            "1速攻 2強襲 3守護 4異能技 5狙撃 6異能術 ");
  EXPECT_EQ(all(PieceUtility::GetAlignmentString), "1Chaos 2Law 3Human 4Beyond ");
  EXPECT_EQ(all([](int32_t n) { return CharacterUtility::GetGenderString(Gender(n)); }),
            "0男性 1女性 2不明 ");
  EXPECT_EQ(all([](int32_t n) { return CharacterUtility::GetBloodTypeString(BloodType(n)); }),
            "0A型 1B型 2O型 3AB型 ");
}

}
