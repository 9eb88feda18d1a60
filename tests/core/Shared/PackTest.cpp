#include "core/Shared/Pack.h"

#include <limits>

#include <gmock/gmock.h>

#include "tests/core/Shared/Bytes.h"

using namespace VORN;
using base::DateTimeKind;
using testing::HasSubstr;

namespace {

struct Parcel {
  int32_t Id = 5;
  Text Name = "n";
  List<int64_t> Items = List<int64_t>::Empty();
  Ref<Parcel> Inner;
  FIELDS(Id, _, Name, Items, Inner)
};

struct Cat;
struct Dog;
struct Animal {
  int32_t Legs = 4;
  virtual ~Animal() = default;
  UNION(Animal, Cat, Dog)
  FIELDS(Legs)
};
struct Cat : Animal {
  BASE(Animal)
};
struct Dog : Animal {
  Text Name;
  BASE(Animal)
  FIELDS(Name)
};
struct Poodle : Dog {};

// Written so, and read back as the same.
template <class T> void Both(const T& value, std::string_view hex, int line) {
  testing::ScopedTrace trace(__FILE__, line, "");
  EXPECT_EQ(Hex(Pack(value)), hex);
  EXPECT_EQ(Hex(Pack(Unpack<T>(FromHex(hex)))), hex);
}
#define BOTH(value, hex) Both(value, hex, __LINE__)

template <class T> void Fails(std::string_view hex, std::string_view message, int line) {
  testing::ScopedTrace trace(__FILE__, line, "");
  try {
    Unpack<T>(FromHex(hex));
    ADD_FAILURE() << "was read";
  } catch (const PackError& error) {
    EXPECT_THAT(error.what(), HasSubstr(std::string(message)));
  }
}
#define FAILS(Type, hex, message) Fails<Type>(hex, message, __LINE__)

TEST(Pack, Numbers) {
  BOTH(127, "7f");
  BOTH(200, "cc c8");
  BOTH(256, "cd 01 00");
  BOTH(70000, "ce 00 01 11 70");
  BOTH(int64_t(1) << 32, "cf 00 00 00 01 00 00 00 00");
  BOTH(std::numeric_limits<uint64_t>::max(), "cf ff ff ff ff ff ff ff ff");
  BOTH(-1, "ff");
  BOTH(-32, "e0");
  BOTH(-33, "d0 df");
  BOTH(-129, "d1 ff 7f");
  BOTH(-32769, "d2 ff ff 7f ff");
  BOTH(std::numeric_limits<int64_t>::min(), "d3 80 00 00 00 00 00 00 00");
  BOTH(true, "c3");
  BOTH(0.75f, "ca 3f 40 00 00");
  BOTH(TimeSpan{70000}, "ce 00 01 11 70");
  BOTH(DateTimeKind::Local, "02");
  EXPECT_EQ(int(Unpack<DateTimeKind>(FromHex("09"))), 9) << "a member that is not known yet keeps its number";
}

TEST(Pack, NumbersInOtherForms) {
  EXPECT_EQ(Unpack<int32_t>(FromHex("d3 ff ff ff ff ff ff ff ff")), -1);
  EXPECT_EQ(Unpack<uint64_t>(FromHex("d0 07")), 7u);
  EXPECT_EQ(Unpack<float>(FromHex("cb 3f e8 00 00 00 00 00 00")), 0.75f);
  EXPECT_EQ(Unpack<float>(FromHex("fe")), -2.0f);
  EXPECT_EQ(Unpack<float>(FromHex("cf ff ff ff ff ff ff ff ff")), 18446744073709551616.0f);
  FAILS(int32_t, "ce 80 00 00 00", "range");
  FAILS(int64_t, "cf 80 00 00 00 00 00 00 00", "range");
  FAILS(uint64_t, "ff", "range");
  FAILS(int32_t, "ca 3f 40 00 00", "code 202");
  FAILS(int32_t, "c0", "code 192");
  FAILS(bool, "01", "code 1 ");
  FAILS(int32_t, "cd 01", "ends too early");
  FAILS(int32_t, "", "ends too early");
}

TEST(Pack, TextsAndBytes) {
  BOTH(Text(), "c0");
  BOTH(Text(""), "a0");
  BOTH(Text("名"), "a3 e5 90 8d");
  BOTH(Bytes(), "c0");
  BOTH(Bytes(""), "c4 00");
  EXPECT_TRUE(Unpack<Text>(FromHex("c0")).IsNull());
  EXPECT_FALSE(Unpack<Text>(FromHex("a0")).IsNull());
  auto heads = [](size_t size) {
    std::string letters(size, 'x');
    std::string text = Pack(Text(letters)), bytes = Pack(Bytes(letters));
    EXPECT_EQ(Unpack<Text>(text), letters);
    EXPECT_EQ(Unpack<Bytes>(bytes), letters);
    return Hex(text.substr(0, text.size() - size)) + " | " + Hex(bytes.substr(0, bytes.size() - size));
  };
  EXPECT_EQ(heads(31), "bf | c4 1f");
  EXPECT_EQ(heads(32), "d9 20 | c4 20");
  EXPECT_EQ(heads(256), "da 01 00 | c5 01 00");
  EXPECT_EQ(heads(65536), "db 00 01 00 00 | c6 00 01 00 00");
  EXPECT_EQ(Unpack<Bytes>(FromHex("a2 00 ff")), std::string("\0\xff", 2));
  FAILS(Bytes, "d9 01 78", "code 217");
  EXPECT_EQ(Unpack<Text>(FromHex("a2 41 ff")), "A\uFFFD") << "screens and files get only valid texts";
}

TEST(Pack, Times) {
  auto utc = [](int year, int month, int day, int hour, int minute, int second) {
    return DateTime(year, month, day, hour, minute, second, DateTimeKind::Utc);
  };
  BOTH(utc(1970, 1, 1, 0, 0, 0), "d6 ff 00 00 00 00");
  BOTH(utc(2106, 2, 7, 6, 28, 15), "d6 ff ff ff ff ff");
  BOTH(utc(2106, 2, 7, 6, 28, 16), "d7 ff 00 00 00 01 00 00 00 00");
  BOTH(utc(1970, 1, 1, 0, 0, 1) + TimeSpan{1}, "d7 ff 00 00 01 90 00 00 00 01");
  BOTH(utc(2514, 5, 30, 1, 53, 4), "c7 0c ff 00 00 00 00 00 00 00 04 00 00 00 00");
  BOTH(utc(1969, 12, 31, 23, 59, 59), "c7 0c ff 00 00 00 00 ff ff ff ff ff ff ff ff");
  BOTH(DateTime(), "c7 0c ff 00 00 00 00 ff ff ff f1 88 6e 09 00");
  EXPECT_EQ(Unpack<DateTime>(FromHex("d6 ff 00 00 00 00")).Kind(), DateTimeKind::Utc);
  EXPECT_EQ(Hex(Pack(utc(1970, 1, 1, 12, 0, 0).ToLocal())), "d6 ff 00 00 a8 c0");

  BOTH(DateTimeOffset(DateTime(2024, 5, 1, 9), 540), "92 d6 ff 66 32 04 90 cd 02 1c");
  auto read = Unpack<DateTimeOffset>(FromHex("92 d6 ff 66 32 04 90 cd 02 1c"));
  EXPECT_EQ(read.Clock().Hour(), 9);
  EXPECT_EQ(read.ToUtc().Hour(), 0);
  BOTH(std::optional<DateTimeOffset>(), "c0");
}

TEST(Pack, TimesOutsideTheCalendarAreRefused) {
  FAILS(DateTime, "c7 0c ff 00 00 00 00 7f ff ff ff ff ff ff ff", "range");
  FAILS(DateTime, "c7 0c ff 00 00 00 00 80 00 00 00 00 00 00 00", "range");
  FAILS(DateTime, "c7 0c ff ff ff ff ff 00 00 00 3a ff f4 41 7f", "range");
  FAILS(DateTimeOffset, "92 c7 0c ff 00 00 00 00 ff ff ff f1 88 6e 09 00 01", "range");
  FAILS(DateTimeOffset, "92 d6 ff 66 32 04 90 cd 03 49", "range");
  FAILS(DateTimeOffset, "93 d6 ff 66 32 04 90 00 00", "Invalid DateTimeOffset format.");
  FAILS(DateTime, "d5 ff 00 00", "Length of extension was 2.");
  FAILS(DateTime, "d6 01 00 00 00 00", "typeCode: 1");
  FAILS(DateTime, "c0", "code 192");
}

TEST(Pack, ListsAndMaps) {
  BOTH(List<int32_t>(), "c0");
  BOTH(List<int32_t>::Empty(), "90");
  BOTH((List<int32_t>{1, -1}), "92 01 ff");
  EXPECT_EQ(Hex(Pack(List<int32_t>(std::vector<int32_t>(16)))).substr(0, 8), "dc 00 10");
  EXPECT_EQ(Unpack<List<int32_t>>(Pack(List<int32_t>(std::vector<int32_t>(70000, 3)))).size(), 70000u);
  BOTH((Dictionary<int64_t, Text>()), "c0");
  BOTH((Dictionary<int64_t, Text>::Empty()), "80");
  BOTH((Dictionary<int64_t, Text>{{300, "a"}, {2, nullptr}}), "82 cd 01 2c a1 61 02 c0");
  FAILS(List<int32_t>, "dd ff ff ff ff 01", "ends too early");
}

TEST(Pack, Records) {
  BOTH(Parcel{}, "95 05 c0 a1 6e 90 c0");
  BOTH(Ref<Parcel>(), "c0");
  BOTH((Parcel{.Id = 1, .Name = nullptr, .Items = nullptr, .Inner = Parcel{}}),
       "95 01 c0 c0 c0 95 05 c0 a1 6e 90 c0");

  auto shorter = Unpack<Parcel>(FromHex("91 07"));
  EXPECT_EQ(shorter.Id, 7);
  EXPECT_TRUE(shorter.Name.IsNull() && shorter.Items.IsNull())
      << "what the peer lacks is absent, not the default";
  EXPECT_EQ(Unpack<Parcel>(FromHex("90")).Id, 0);

  auto longer =
      Unpack<List<Parcel>>(FromHex("92 97 01 c0 a0 90 c0 82 01 92 ca 00 00 00 00 c7 01 05 00 02 a1 61 "
                                   "d8 01 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 91 08"));
  EXPECT_EQ(longer[1].Id, 8) << "members of a newer peer are skipped whole";
  auto hole = Unpack<Parcel>(FromHex("93 01 81 a1 61 93 01 02 03 a1 62"));
  EXPECT_EQ(hole.Name, "b") << "whatever stands in a hole";
  FAILS(Parcel, "80", "code 128");
  FAILS(Parcel, "91 c0", "code 192");
  FAILS(Parcel, "92 01 c1", "code 193");
}

TEST(Pack, NestingCostsNoStack) {
  std::string deep(30'000'000, '\x91');
  deep[0] = '\x92', deep[1] = '\x01';
  EXPECT_THROW(Unpack<Parcel>(deep), PackError);
  deep.back() = '\x01';
  EXPECT_EQ(Unpack<Parcel>(deep).Id, 1);
}

TEST(Pack, Unions) {
  BOTH(Ref<Animal>(Cat()), "92 d2 00 00 00 00 91 04");
  Dog dog;
  dog.Name = "a";
  BOTH(Ref<Animal>(dog), "92 d2 00 00 00 01 92 04 a1 61");
  BOTH(Ref<Dog>(dog), "92 04 a1 61");
  EXPECT_EQ(Hex(Pack(Ref<Animal>(Poodle()))), "c0") << "only the kinds themselves have a number";

  auto read = Unpack<List<Ref<Animal>>>(FromHex("94 92 01 92 03 a1 62 92 07 91 91 05 92 01 c0 c0"));
  EXPECT_EQ(read[0].As<Dog>()->Name, "b");
  EXPECT_EQ(read[0]->Legs, 3);
  EXPECT_FALSE(read[1]) << "a kind that is not known yet";
  EXPECT_FALSE(read[2] || read[3]);
  FAILS(Ref<Animal>, "93 00 90 00",
        "Invalid Union data was detected. Type:global::VORN.Shared.Hubs.Authorized.Animal");
}

TEST(Ref, AbsentRecordsThrow) {
  Ref<Animal> none;
  EXPECT_THROW(none->Legs = 3, AbsentRecord);
  Ref<Cat> cat = Cat();
  none = cat;
  none->Legs = 3;
  EXPECT_EQ(cat->Legs, 3) << "shared";
  EXPECT_FALSE(none.As<Dog>());
  EXPECT_TRUE(none == Ref<Animal>(cat) && none != nullptr);
}

}
