#include "base/Members.h"
#include "base/Enum.h"
#include "base/Text.h"

#include <gmock/gmock.h>

using namespace base;
using testing::ElementsAre;

namespace {

ENUM(Colour, None, Red = 4, Green, Blue = 0x10)

struct Creature {
  MEMBER_ENUM_OF(Kind, uint8_t, Beast = 1, Guest)
  int64_t Id = 0;
  Text 名前;
  FIELDS(Id, 名前)
};

struct Fighter : Creature {
  Text Title;
  int Level = 1;
  int64_t Born = 0;
  Colour Colour = Colour::None;
  BASE(Creature)
  PROPERTIES(Title)
  FIELDS(Level, (Born, Local), _, Colour)
};

struct Boss : Fighter {
  BASE(Fighter)
};

template <class T> std::vector<std::string> Names(bool own) {
  std::vector<std::string> names;
  auto visit = [&](auto member) {
    if constexpr (std::same_as<decltype(member), Hole>) {
      names.push_back("_");
    } else {
      auto text = std::string(member.name);
      if (member.kind == MemberKind::Property) text += "*";
      if (member.time == TimeOption::Local) text += "@";
      names.push_back(text);
    }
  };
  own ? ForEachOwnMember<T>(visit) : ForEachMember<T>(visit);
  return names;
}

TEST(Members, BasesComeFirstThenPropertiesThenFields) {
  EXPECT_THAT(Names<Fighter>(false), ElementsAre("Id", "名前", "Title*", "Level", "Born@", "_", "Colour"));
  EXPECT_THAT(Names<Fighter>(true), ElementsAre("Title*", "Level", "Born@", "_", "Colour"));
  EXPECT_THAT(Names<Boss>(true), ElementsAre());
  EXPECT_EQ(MemberCount<Boss>(), 7);
}

TEST(Enums, NamesAndNumbers) {
  EXPECT_EQ(EnumName(Colour::Green), "Green");
  EXPECT_EQ(int(Colour::Green), 5);
  EXPECT_EQ(EnumText(Colour(7)), "7");
  EXPECT_EQ(ParseEnum<Colour>("blue"), Colour::Blue);
  EXPECT_EQ(ParseEnum<Colour>("blue", false), std::nullopt);
  EXPECT_EQ(EnumName(Creature::Kind::Guest), "Guest");
}

TEST(AbsentValues, BecomePresentWithTheirFirstContent) {
  Text text;
  EXPECT_TRUE(text.IsNull() && text == "");
  text += "a";
  EXPECT_FALSE(text.IsNull());
  EXPECT_FALSE(Text("").IsNull());

  List<int> list;
  EXPECT_TRUE(list.IsNull());
  list.push_back(1);
  list.pop_back();
  EXPECT_FALSE(list.IsNull()) << "emptied is not absent";
  EXPECT_FALSE(List<int>::Empty().IsNull());
  EXPECT_EQ(fmt::format("{}", Text("名")), "名");
}

}
