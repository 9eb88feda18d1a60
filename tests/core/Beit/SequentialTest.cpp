/*
 * Writes values with no headers between them and reads them back by knowing their order. Header
 * goes in through its FIELDS list, and the reader can start at any offset, which the reads then
 * move on.
 */
#include "core/Beit/SequentialBeit.h"

#include <array>

#include <gmock/gmock.h>

using namespace BeitLeader;
using testing::ElementsAre;

namespace {

struct Header {
  uint16_t size = 9;
  std::array<uint8_t, 2> method{'l', 'h'};
  base::List<uint8_t> nothing;
  int32_t crc = 0x01020304;
  bool last = true;
  FIELDS(size, method, nothing, crc, last)
};

TEST(SequentialBeit, ValuesStandBackToBack) {
  SequentialBeitWriter writer(0);
  // 2 + 2 + 0 + 4 + 1 bytes: neither the array nor the empty list has a count in front.
  EXPECT_EQ(writer.WriteStructure(Header()), 9);
  EXPECT_THAT(writer.Content(), ElementsAre(9, 0, 'l', 'h', 4, 3, 2, 1, 1));
  EXPECT_EQ(writer.Buffer().size(), 256u);
  EXPECT_EQ(writer.WriteTimeSpan(base::TimeSpan::FromSeconds(1.5)), 12);
  EXPECT_EQ(writer.WriteArray(std::vector<int16_t>{5}), 2);
  EXPECT_EQ(writer.WriteWeakArray(int16_t(6), uint8_t(7), false), 4);
  EXPECT_THROW(writer.WriteByteArray({writer.Content().data(), 0x7FFFFFF0}), BeitError) << "past 2 GiB";
  EXPECT_EQ(writer.Length(), 27);

  SequentialBeitReader reader(writer.Content(), 4);
  EXPECT_EQ(reader.ReadInt32(), 0x01020304);
  EXPECT_TRUE(reader.ReadBoolean());
  EXPECT_EQ(reader.ReadTimeSpan().TotalSeconds(), 1.5);
  std::vector<int16_t> numbers;
  // The third number joins the uint8_t 7 with the false behind it: bytes 7 and 0.
  for (int16_t number : reader.ReadArray<int16_t>(3)) numbers.push_back(number);
  EXPECT_THAT(numbers, ElementsAre(5, 6, 7));

  EXPECT_THROW(reader.ReadArray<int16_t>(0).Reset(), BeitError);

  // Two of the 27 bytes remain. A failed read must leave the offset alone, or the last line
  // couldn't get them.
  reader.offset = 25;
  EXPECT_THROW(reader.ReadInt32(), BeitError);
  EXPECT_THROW(reader.ReadByteArray(-1), BeitError);
  EXPECT_THAT(reader.ReadByteArray(2), ElementsAre(7, 0));
}

}
