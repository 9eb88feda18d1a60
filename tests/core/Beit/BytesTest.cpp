// What is stored stays for good: the exact bytes of every kind of record.

#include <functional>

#include <fmt/ranges.h>
#include <gmock/gmock.h>

#include "core/Beit/Beit.h"

using namespace BeitLeader;
using base::DateTime, base::DateTimeKind, base::Dictionary, base::List, base::Text, base::TimeSpan;

namespace {

// Blue is the third name and has the number 2, which Values finds in the bytes.
ENUM(Colour, None, Red, Blue)

struct Ticket {
  // The member's name is stored with it, as 49 64 in Objects; another name here means other bytes
  // there.
  int32_t Id = 0;
  FIELDS(Id)
  BEITABLE()
};

std::string Hex(std::span<const uint8_t> bytes) { return fmt::format("{:02X}", fmt::join(bytes, " ")); }

struct Case {
  const char* bytes;
  std::function<void(BeitWriter&)> write;
};

// Each case gets a new writer, and its content is taken without a flush. That is why these bytes
// lack the end tag 00 00 00 80, which the results of SerializeObzekt carry.
void Expect(std::initializer_list<Case> cases) {
  for (auto& c : cases) {
    BeitWriter writer;
    c.write(writer);
    EXPECT_EQ(Hex(writer.Content()), c.bytes);
  }
}

// After the record's size come the flags: 00 02 02 00 for everything but a property.
TEST(BeitBytes, Values) {
  // The first four bytes tell the kind of record, the next four count all that follows them. For
  // the first case 0D is 13: four bytes of flags, one for the type, four for the value's length
  // and four for the value. Numbers lie with their lowest byte first.
  Expect({
      {"01 00 00 00 0D 00 00 00 00 02 02 00 08 04 00 00 00 FF FF FF FF",
       [](auto& w) { w.Write(int32_t(-1)); }},
      {"01 00 00 00 0D 00 00 00 00 02 02 00 08 04 00 00 00 02 00 00 00",
       [](auto& w) { w.Write(Colour::Blue); }},
      {"01 00 00 00 10 00 00 00 00 02 02 00 0D 07 00 00 00 03 00 00 00 E5 90 8D",
       [](auto& w) { w.Write("名"); }},
      {"01 00 00 00 0D 00 00 00 00 02 02 00 0D 04 00 00 00 00 00 00 00", [](auto& w) { w.Write(Text("")); }},
      {"01 00 00 00 0B 00 00 00 00 02 02 00 0C 02 00 00 00 42 30", [](auto& w) { w.Write(u'あ'); }},
      {"01 00 00 00 19 00 00 00 00 02 02 00 0E 10 00 00 00 00 00 02 80 00 00 00 00 7B 00 00 00 00 00 00 00",
       [](auto& w) { w.Write(Decimal{.Flags = int32_t(0x80020000), .Low = 123}); }},
      {"01 00 00 00 19 00 00 00 00 02 02 00 0F 10 00 00 00 33 22 11 00 55 44 77 66 88 99 AA BB CC DD EE FF",
       [](auto& w) {
         // The first three parts are turned round like other numbers, so 00112233 begins with 33;
         // the last eight bytes keep their order.
         w.Write(Guid{0x00112233, 0x4455, 0x6677, {0x88, 0x99, 0xAA, 0xBB, 0xCC, 0xDD, 0xEE, 0xFF}});
       }},
  });
}

// A time takes 0C, or 12, bytes: eight for seconds and four for nanoseconds, points in time
// counted from 1970 in UTC. The unset one holds -62135596800 seconds and is not moved by the nine
// hours of Tokyo.
TEST(BeitBytes, Times) {
  Expect({
      // Minus one and a half seconds: both parts carry the sign.
      {"01 00 00 00 15 00 00 00 00 02 02 00 10 0C 00 00 00 FF FF FF FF FF FF FF FF 00 9B 32 E2",
       [](auto& w) { w.Write(TimeSpan::FromSeconds(-1.5)); }},
      {"01 00 00 00 15 00 00 00 00 02 02 00 11 0C 00 00 00 02 00 00 00 00 00 00 00 64 00 00 00",
       [](auto& w) {
         // One tick is 100 nanoseconds, hence the 64 at the end after the 2 seconds.
         w.Write(DateTime(base::UnixEpochTicks + 2 * base::TicksPerSecond + 1, DateTimeKind::Utc));
       }},
      // Nine in the morning in Tokyo, of local and of no stated kind.
      {"01 00 00 00 15 00 00 00 00 02 02 00 11 0C 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00",
       [](auto& w) { w.Write(DateTime(1970, 1, 1, 9, 0, 0, DateTimeKind::Local)); }},
      {"01 00 00 00 15 00 00 00 00 02 02 00 11 0C 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00",
       [](auto& w) { w.Write(DateTime(1970, 1, 1, 9)); }},
      // A time that was never set is the first second of the calendar, not one before it.
      {"01 00 00 00 15 00 00 00 00 02 02 00 11 0C 00 00 00 00 09 6E 88 F1 FF FF FF 00 00 00 00",
       [](auto& w) { w.Write(DateTime()); }},
  });
}

// A name or an index changes the kind of record and stands between its size and its flags. For the
// first case 11 is 17: 4 + 3 for the name, 4 for the flags, 1 for the type, 4 for the length and 1
// for the value.
TEST(BeitBytes, Names) {
  Expect({
      {"01 00 80 00 11 00 00 00 03 00 00 00 E5 90 8D 00 02 02 00 00 01 00 00 00 01",
       [](auto& w) { w.WriteNamed("名", true); }},
      {"01 00 00 01 0E 00 00 00 07 00 00 00 00 02 02 00 03 01 00 00 00 FE",
       [](auto& w) { w.WriteIndexed(7, int8_t(-2)); }},
      {"02 00 80 00 13 00 00 00 01 00 00 00 61 00 02 02 00 00 05 00 00 00 01 00 00 00 01",
       [](auto& w) { w.WriteArrayNamed("a", std::vector<bool>{true}); }},
  });
}

TEST(BeitBytes, Collections) {
  // For the two int16_t the length 08 is 4 for the count and 2 * 2 for the items. Texts bring a
  // size each, which covers their own length field: "a" has 05 and "" still 04. The dictionary's
  // length 11 is 17, 9 for the key and 8 for the value, and leaves out the 4 of the count.
  Expect({
      // Arrays lie close, lists have sizes; both count their count.
      {"02 00 00 00 11 00 00 00 00 02 02 00 06 08 00 00 00 02 00 00 00 01 00 02 00",
       [](auto& w) { w.Write(std::vector<int16_t>{1, 2}); }},
      {"02 00 00 00 0F 00 00 00 00 02 02 00 01 06 00 00 00 02 00 00 00 08 09",
       [](auto& w) { w.Write(List<uint8_t>{8, 9}); }},
      {"10 00 00 00 28 00 00 00 00 02 02 00 0D 1F 00 00 00 03 00 00 00 05 00 00 00 01 00 00 00 61 "
       "06 00 00 00 02 00 00 00 62 63 04 00 00 00 00 00 00 00",
       [](auto& w) { w.Write(List<Text>{"a", "bc", ""}); }},
      {"10 00 00 00 0D 00 00 00 00 02 02 00 08 04 00 00 00 00 00 00 00",
       [](auto& w) { w.Write(List<int>::Empty()); }},
      // Dictionaries don't count their count.
      {"08 00 00 00 1F 00 00 00 00 02 02 00 0D 08 11 00 00 00 01 00 00 00 05 00 00 00 01 00 00 00 61 "
       "04 00 00 00 09 00 00 00",
       [](auto& w) { w.Write(Dictionary<Text, int32_t>{{"a", 9}}); }},
      {"08 00 00 00 0E 00 00 00 00 02 02 00 08 08 00 00 00 00 00 00 00 00",
       [](auto& w) { w.Write(Dictionary<int32_t, int32_t>::Empty()); }},
      // Within a collection another one is a record without an end tag, and bytes are a value.
      {"10 00 00 00 32 00 00 00 00 02 02 00 16 29 00 00 00 01 00 00 00 21 00 00 00 1D 00 00 00 "
       "02 00 00 00 15 00 00 00 00 02 02 00 08 0C 00 00 00 02 00 00 00 07 00 00 00 08 00 00 00",
       [](auto& w) { w.Write(List<std::vector<int32_t>>{{7, 8}}); }},
      {"10 00 00 00 16 00 00 00 00 02 02 00 02 0D 00 00 00 01 00 00 00 05 00 00 00 01 00 00 00 FF",
       [](auto& w) { w.Write(List<List<uint8_t>>{{0xFF}}); }},
  });
}

// An object's members end with an end tag that its own size includes: 1F is 31, 27 for the member
// Id and 4 for the tag. The second tag lies outside the record and closes the writer.
TEST(BeitBytes, Objects) {
  EXPECT_EQ(Hex(BeitConvert::SerializeObzekt(SerializableClass())),
            "01 00 00 00 11 00 00 00 00 02 02 00 13 08 00 00 00 04 00 00 00 00 00 00 80 00 00 00 80");
  EXPECT_EQ(Hex(BeitConvert::SerializeObzekt(Ticket{5})),
            "01 00 00 00 2C 00 00 00 00 02 02 00 13 23 00 00 00 1F 00 00 00 "
            "01 00 80 00 13 00 00 00 02 00 00 00 49 64 00 02 02 00 08 04 00 00 00 05 00 00 00 00 00 00 80 "
            "00 00 00 80");
  EXPECT_EQ(Hex(BeitConvert::SerializeObzekt(List<Ticket>{{5}})),
            "10 00 00 00 34 00 00 00 00 02 02 00 13 2B 00 00 00 01 00 00 00 23 00 00 00 1F 00 00 00 "
            "01 00 80 00 13 00 00 00 02 00 00 00 49 64 00 02 02 00 08 04 00 00 00 05 00 00 00 00 00 00 80 "
            "00 00 00 80");
}

struct Mixed {
  bool f = false;
  // Changed by BeforeBeit, which is const, and therefore mutable. It starts as false, so a stored
  // 01 proves that the hook ran before the members were written.
  mutable bool P = false;
  Text absent;
  FIELDS(f, absent)
  PROPERTIES(P)
  BEITABLE()
  void BeforeBeit() const { P = true; }
};

// The size 32 is 50: two members of 23 bytes and the end tag, with nothing for the null text. P
// comes before f although FIELDS stands first in the class, and its flags have 04 where a field
// has 02.
TEST(BeitBytes, PropertiesComeFirstAndAbsentMembersNever) {
  EXPECT_THAT(Hex(BeitConvert::SerializeObzekt(Mixed())),
              testing::EndsWith("32 00 00 00 "
                                "01 00 80 00 0F 00 00 00 01 00 00 00 50 00 04 02 00 00 01 00 00 00 01 "
                                "01 00 80 00 0F 00 00 00 01 00 00 00 66 00 02 02 00 00 01 00 00 00 00 "
                                "00 00 00 80 00 00 00 80"));
}

TEST(BeitBytes, WritersWithinWriters) {
  // One writer holds a value and no end tag, the other an end tag and nothing else.
  BeitWriter open, flushed;
  open.Write(true);
  flushed.Flush();
  Expect({
      {"04 00 00 00 10 00 00 00 00 02 02 00 08 00 00 00 04 00 00 00 00 00 00 80",
       [&](auto& w) { w.WriteStructure(flushed); }},
      // As a value, the content as it stands: with an end tag only if it was flushed.
      {"01 00 00 00 1F 00 00 00 00 02 02 00 12 16 00 00 00 12 00 00 00 01 00 00 00 0A 00 00 00 00 02 02 00 "
       "00 "
       "01 00 00 00 01",
       [&](auto& w) { w.Write(open); }},
  });
  // A structure must bring its own end tag, so a writer that was not flushed is refused.
  EXPECT_THROW(BeitWriter().WriteStructure(open), BeitError);
}

TEST(BeitWriter, EndsOnceAndGrowsByDoubling) {
  BeitWriter writer;
  // The end tag is the whole content here, four bytes. From then on the writer takes nothing more
  // until Clear opens it again.
  writer.Flush();
  EXPECT_EQ(writer.Length(), 4);
  EXPECT_EQ(writer.Buffer().size(), 1024u);
  EXPECT_THROW(writer.Write(1), BeitError);
  writer.Flush(true);
  EXPECT_EQ(writer.Buffer().size(), 1024u) << "a second flush does nothing";

  writer.Clear();
  EXPECT_THROW(writer.Write(Text()), BeitError) << "an absent value has no form";
  writer.Clear();
  // The record needs 21 bytes besides the text, so it fills 1021 of 1024. The bool's 18 bytes no
  // longer fit, and the buffer doubles.
  writer.Write(std::string(1000, 'x'));
  EXPECT_EQ(writer.Buffer().size(), 1024u);
  writer.Write(true);
  EXPECT_EQ(writer.Buffer().size(), 2048u);
  writer.Write(std::string(100'000, 'x'));
  EXPECT_LT(writer.Buffer().size(), 103'000u) << "what needs more than twice the room gets just that";

  ByteArray bytes(4);
  // 0x7FFFFFF0 + 16 is one more than an int32_t can hold. The error must come before the buffer is
  // touched, so its size stays 4.
  EXPECT_THROW(もっこす::EnsureCapacity(bytes, 0x7FFFFFF0, 16), BeitError) << "sizes are 32 bits wide";
  EXPECT_EQ(bytes.size(), 4u);
  int32_t length = writer.Length();
  // The view claims far more than its literal holds, so the length has to be refused before a
  // single byte is copied, and before a record is begun.
  EXPECT_THROW(writer.Write(std::string_view("never looked at", 0x7FFFFFF0)), BeitError);
  EXPECT_EQ(writer.Length(), length);

  BeitWriter heir = std::move(writer);
  writer.Clear();
  EXPECT_EQ(writer.Write(1), 4) << "one whose storage was moved away gets a new one";
}

}
