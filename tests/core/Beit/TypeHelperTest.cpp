// Items taken apart by hand, and looked at for a dump.

#include "core/Beit/TypeHelper.h"

#include <gmock/gmock.h>

#include "tests/core/Beit/Everything.h"

using namespace BeitLeader;
using testing::ElementsAre, testing::ThrowsMessage;

namespace {

// A reader that has found the value's record.
template <class T> BeitReader Found(const T& value) {
  BeitReader reader(BeitConvert::SerializeObzekt(value));
  reader.Read();
  return reader;
}

// Goes by way of the variant: for each item ReadValue takes the bytes by T's type key, and
// MapToValue turns the result into a T. Both must agree on what the key means.
template <class T> std::vector<T> ThroughDecoder(const List<T>& values) {
  auto decode = [](BeitReader& item) {
    return TypeHelper::MapToValue<T>(TypeHelper::ReadValue(item, TypeMapper::ToTypeKey<T>()));
  };
  std::vector<T> read;
  BeitReader reader = Found(values);
  for (auto& value : reader.ReadList().GetEnumerator<T>(decode)) read.push_back(value);
  return read;
}

TEST(TypeHelper, DecodesTheItemsOfAList) {
  EXPECT_THAT(ThroughDecoder(List<Text>{"a", "bc"}), ElementsAre("a", "bc"));
  EXPECT_THAT(ThroughDecoder(List<Colour>{Colour::Blue}), ElementsAre(Colour::Blue));
  EXPECT_THAT(ThroughDecoder(List<Point>{{1, 2}, {3, 4}}), ElementsAre(Point{1, 2}, Point{3, 4}));
  EXPECT_THAT(ThroughDecoder(List<std::vector<int32_t>>{{1}, {2, 3}})[1], ElementsAre(2, 3));
  EXPECT_EQ(ThroughDecoder(List<Dictionary<Text, int32_t>>{{{"k", 5}}})[0].At("k"), 5);
  // The variant holds an int32_t, and asking it for an int64_t fails even though 1 would fit.
  EXPECT_THROW(TypeHelper::MapToValue<int64_t>(int32_t(1)), BeitError) << "numbers aren't converted";

  BeitReader lists = Found(List<List<int32_t>>{{1}});
  lists.Forward(4); // past the count
  EXPECT_THAT([&] { TypeHelper::ReadValue(lists, TypeKey::Array); },
              ThrowsMessage<BeitError>("ARRAY が必要だが INT32 が来た"));
}

TEST(TypeHelper, ADumpShowsValuesAndStepsOverCollections) {
  BeitReader pairs = Found(Dictionary<Text, List<int32_t>>{{"k", {1}}, {"l", {2}}});
  // Keys and values alternate. A key comes back with its text and the record's tag; a list gives
  // null but is stepped over whole, or the second turn wouldn't find "l".
  for (auto* key : {"k", "l"}) {
    auto dump = TypeHelper::DumpValue(pairs, TypeKey::STRING);
    EXPECT_EQ(dump->Tag, Tag::DICTIONARY);
    EXPECT_EQ(std::get<Text>(dump->Value), key);
    EXPECT_EQ(TypeHelper::DumpValue(pairs, TypeKey::List), nullptr);
  }

  BeitReader points = Found(std::vector<Point>{{1, 2}});
  // The dump keeps the point as a value that can still be mapped to a Point afterwards.
  auto dump = points.ReadArray().DumpValue(TypeKey::Serializable);
  EXPECT_EQ(dump->Tag, Tag::ARRAY);
  EXPECT_EQ(TypeHelper::MapToValue<Point>(dump->Value), (Point{1, 2}));

  BeitReader arrays = Found(std::vector<std::vector<int32_t>>{{1}, {2}});
  auto items = arrays.ReadArray();
  // The null result has still moved the array past {1}, so the Read after it gives {2}.
  EXPECT_EQ(items.DumpValue(TypeKey::Array), nullptr);
  EXPECT_THAT(items.Read<std::vector<int32_t>>(), ElementsAre(2));
}

}
