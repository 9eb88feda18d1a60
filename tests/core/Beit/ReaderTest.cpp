// Walking over records, and bytes that were made to mislead whoever walks.

#include <gmock/gmock.h>

#include "core/Beit/Beit.h"
#include "core/Beit/ITypedReader.h"

using namespace BeitLeader;
using base::Dictionary, base::List, base::Text;
using testing::ElementsAre, testing::HasSubstr, testing::ThrowsMessage;

namespace {

static_assert(ITypedReader<ArrayReader> && ITypedReader<ListReader> && ITypedReader<DictionaryReader> &&
              ITypedReader<ClassReader> && !ITypedReader<BeitReader>);

// Writes each value as a record of its own, in argument order; Flush then adds the END record. The
// bytes are copied into a vector, which outlives the local writer.
template <class... Values> std::vector<uint8_t> Stream(const Values&... values) {
  BeitWriter writer;
  (writer.Write(values), ...);
  writer.Flush();
  return {writer.Content().begin(), writer.Content().end()};
}

// The width written is that of T, so callers spell out int32_t or int64_t. The place and that
// width must lie within the bytes.
template <class T> void Put(std::vector<uint8_t>& bytes, size_t at, T value) {
  std::memcpy(bytes.data() + at, &value, sizeof value);
}

TEST(BeitReader, WalksWhetherValuesAreReadOrNot) {
  BeitWriter writer;
  writer.WriteNamed("", 1);
  writer.WriteIndexed(5, "two");
  writer.Write(List<int32_t>{3, 3});
  writer.Flush();
  BeitReader reader(writer.Content());
  EXPECT_EQ(reader.RecordInfo(), nullptr);
  EXPECT_NE(reader.Read()->Name.data(), nullptr) << "an empty name is a name";
  EXPECT_EQ(reader.ReadInt32(), 1);
  EXPECT_EQ(reader.ReadInt32(), 1) << "reading doesn't move";
  EXPECT_EQ(reader.Read()->Index, 5);
  EXPECT_EQ(reader.Read()->Tag, Tag::LIST);
  // A record without a name has a null name pointer, unlike the empty name above, and one without
  // an index has -1.
  EXPECT_EQ(reader.RecordInfo()->Name.data(), nullptr);
  EXPECT_EQ(reader.RecordInfo()->Index, -1);
  EXPECT_EQ(reader.Read()->Tag, Tag::END);
  EXPECT_EQ(reader.Read(), nullptr);
}

TEST(BeitReader, ReadsAPartOfAnArray) {
  auto bytes = Stream(1, 2, 3); // 21 bytes each
  // Bytes 21 to 41 are the second record. Taken as a count, 42 would reach to byte 62 and let the
  // third record in.
  BeitReader reader(bytes, 21, 42);
  reader.Read();
  EXPECT_EQ(reader.ReadInt32(), 2);
  EXPECT_EQ(reader.Read(), nullptr) << "the length is an end, not a count";
  EXPECT_EQ(BeitReader(std::vector<uint8_t>()).Read(), nullptr);

  base::MemoryStream stream((List<uint8_t>(bytes)));
  stream.SetPosition(42);
  BeitReader rest(stream);
  rest.Read();
  EXPECT_EQ(rest.ReadInt32(), 3);
}

TEST(BeitReader, AWriterWithoutAnEndTagEndsWhereItsValueDoes) {
  BeitWriter inner;
  // Without Flush there is no END record, so the child must stop after inner's 21 bytes. Going on,
  // it would take the outer 2 for its own.
  inner.Write(1);
  auto bytes = Stream(inner, 2);
  BeitReader reader(bytes);
  reader.Read();
  BeitReader child = reader.ReadStructre();
  child.Read();
  EXPECT_EQ(child.ReadInt32(), 1);
  EXPECT_EQ(child.Read(), nullptr);
  reader.Read();
  EXPECT_EQ(reader.ReadInt32(), 2);
}

TEST(BeitReader, CollectionsGoOnWhereTheyWereLeft) {
  auto bytes = Stream(std::vector<Text>{"a", "bc", "d"}, List<int32_t>{1, 2, 3},
                      Dictionary<Text, std::vector<int32_t>>{{"k", {1}}, {"l", {2, 3}}});
  BeitReader reader(bytes);
  reader.Read();
  auto array = reader.ReadArray();
  EXPECT_EQ(reader.NextOffset(), reader.ForwardNextRecord());
  // Breaking off at "bc" leaves the array behind that item, so ToArray collects what remains, here
  // "d", and the array is used up.
  for (auto& text : array.GetEnumerator<Text>()) {
    if (text == "bc") break;
  }
  EXPECT_THAT(array.ToArray<Text>(), ElementsAre("d"));
  EXPECT_FALSE(array.Next());
  EXPECT_THROW(array.Read<Text>(), BeitError);

  reader.Read();
  auto list = reader.ReadList();
  EXPECT_EQ(std::get<int32_t>(list.Read()), 1);
  // Next counts an item but takes nothing from the data, so 2 and 3 are still to be read.
  EXPECT_TRUE(list.Next());
  EXPECT_THAT(list.ToList<int32_t>(), ElementsAre(2, 3));

  reader.Read();
  std::vector<size_t> sizes;
  for (auto& [key, numbers] : reader.ReadDictionary().GetEnumerator<Text, std::vector<int32_t>>()) {
    sizes.push_back(numbers.size());
  }
  EXPECT_THAT(sizes, ElementsAre(1, 2));
  EXPECT_THAT((reader.ReadDictionary().ToDictionary<Text, std::vector<int32_t>>().At("l")),
              ElementsAre(2, 3));
}

TEST(BeitReader, NextCountsAndResetBeginsAnew) {
  auto bytes = Stream(std::vector<int32_t>{1, 2}, List<int32_t>{1, 2}, Dictionary<Text, int32_t>{{"k", 1}});
  BeitReader reader(bytes);
  // Next keeps its own count: with two items it answers true twice, wherever the reads fall
  // between, and the third call is false. Read moves through the data, and Reset sets both back to
  // the first item.
  auto check = [](SequenceReader&& items) {
    EXPECT_EQ(items.Read<int32_t>(), 1);
    EXPECT_TRUE(items.Next());
    EXPECT_EQ(items.Read<int32_t>(), 2);
    EXPECT_TRUE(items.Next()) << "the last one counts too";
    EXPECT_FALSE(items.Next());
    items.Reset();
    EXPECT_THAT(items.ToArray<int32_t>(), ElementsAre(1, 2));
    EXPECT_THROW(items.Read<int32_t>(), BeitError);
    items.Reset();

    // The enumerator takes the reader over, and begin already reads the first item. So seen starts
    // with 1, and after Reset the loop adds 1 and 2.
    auto loop = std::move(items).GetEnumerator<int32_t>();
    std::vector<int32_t> seen{*loop.begin()};
    loop.Reset();
    for (int32_t number : loop) seen.push_back(number);
    EXPECT_THAT(seen, ElementsAre(1, 1, 2));
  };
  reader.Read();
  check(reader.ReadArray());
  reader.Read();
  check(reader.ReadList());

  reader.Read();
  auto map = reader.ReadDictionary();
  // Made from a named map, the enumerator moves that map itself: begin uses up the one pair, so
  // Next is false, and pairs.Reset lets map.Read find "k" again.
  auto pairs = map.GetEnumerator<Text, int32_t>();
  EXPECT_EQ((*pairs.begin()).first, "k");
  EXPECT_FALSE(map.Next());
  pairs.Reset();
  std::vector<Text> keys;
  map.Read([&](BeitValue key, BeitValue) { keys.push_back(std::get<Text>(key)); });
  EXPECT_THAT(keys, ElementsAre("k"));
}

struct Command : IBeitable {
  explicit Command(int32_t code) : code(code) {}
  void LeaderToBeit(BeitWriter& writer) const override { writer.Write(code); }
  void BeitToLeader(BeitReader&) override {}
  int32_t code;
};

TEST(BeitReader, ADecoderMayReadAsMuchAsItLikes) {
  std::vector<BeitWriter> commands(3);
  for (int i = 0; i < 3; ++i)
    commands[size_t(i)].Write(i), commands[size_t(i)].Write("rest"), commands[size_t(i)].Flush();
  // Leaves "rest" and the END record of a writer unread. The enumerator must find the next item by
  // the size of this one and not by where the decoder stopped, or the codes after the first would
  // be wrong.
  auto decode = [](BeitReader& reader) {
    auto command = reader.ReadStructre();
    command.Read();
    return command.ReadInt32();
  };
  auto bytes = Stream(commands, List<BeitWriter>(commands), std::vector{Command(3), Command(4), Command(5)});
  BeitReader reader(bytes);
  std::vector<int32_t> codes;
  reader.Read();
  for (int32_t code : reader.ReadArray().GetEnumerator<int32_t>(decode)) codes.push_back(code);
  reader.Read();
  // Items of this list carry a size that the array's items lack, so its four bytes are stepped
  // over before the shared decoder starts.
  auto decodeItem = [&](BeitReader& item) {
    EXPECT_EQ(item.ReadInt32(), 4 + commands[0].Length()) << "a list's item begins with its size";
    item.Forward(4);
    return decode(item);
  };
  for (int32_t code : reader.ReadList().GetEnumerator<int32_t>(decodeItem)) codes.push_back(code);
  reader.Read();
  for (int32_t code : reader.ReadArray().GetEnumerator<int32_t>(decode)) codes.push_back(code);
  EXPECT_THAT(codes, ElementsAre(0, 1, 2, 0, 1, 2, 3, 4, 5));
}

TEST(BeitReader, ADecoderHasItsItemAlone) {
  // What it makes is no type that records know, and the headers that it parses are its own affair.
  auto bytes = Stream(std::vector<List<Text>>{{"a"}, {"b", "c"}}, std::vector<int16_t>{1, 2});
  BeitReader reader(bytes);
  auto decode = [](BeitReader& item) {
    item.Forward(4);
    item.Read(false);
    return std::make_unique<size_t>(item.ReadList().ToList<Text>().size());
  };
  std::vector<size_t> sizes;
  reader.Read();
  for (auto& size : reader.ReadArray().GetEnumerator<std::unique_ptr<size_t>>(decode)) sizes.push_back(*size);
  EXPECT_THAT(sizes, ElementsAre(1, 2));

  reader.Read();
  // An int32_t takes four bytes and the item has two, so the read would eat into the second item.
  // begin decodes the first item, so the error comes there.
  auto greedy = reader.ReadArray().GetEnumerator<int32_t>([](BeitReader& item) { return item.ReadInt32(); });
  EXPECT_THROW(greedy.begin(), BeitError);
}

TEST(BeitReader, TheTimeOptionReachesIntoAWritersRecords) {
  BeitWriter inner;
  inner.Write(base::DateTime(2024, 5, 1));
  auto bytes = Stream(inner);
  BeitReader reader(bytes);
  reader.Read();
  // The date lies one level down, in inner's records. The option has to travel with the child
  // reader, as ReadDateTime isn't told it again.
  auto child = std::get<BeitReader>(reader.ReadValue(BeitTimeOption::Local));
  child.Read();
  EXPECT_EQ(child.ReadDateTime().Kind(), base::DateTimeKind::Local);
}

TEST(BeitReader, ValuesWhoseTypeOnlyTheDataKnows) {
  auto bytes = Stream(List<std::vector<Text>>{{"a", "b"}});
  BeitReader reader(bytes);
  reader.Read();
  BeitValue item = reader.ReadList().Read();
  EXPECT_EQ(item.Type(), TypeKey::Array);
  EXPECT_THAT(std::get<ArrayReader>(item).ToList<Text>(), ElementsAre("a", "b"));
  // Reading from the list before hasn't used up the record: asked again, it gives its list from
  // the start.
  EXPECT_EQ(std::get<ListReader>(reader.ReadValue(TypeKey::List, {})).Length(), 1) << "the record's own list";
  EXPECT_THAT([&] { reader.ReadValue(TypeKey::OrderdKeyValue, {}); },
              ThrowsMessage<BeitError>("OrderdKeyValue: なにそれこわい"));
  EXPECT_THAT([&] { reader.ReadList().ToList<List<Text>>(); },
              ThrowsMessage<BeitError>("List が必要だが Array が来た"));
}

TEST(BeitReader, BrokenTextIsMended) {
  auto bytes = Stream("a\xFF");
  BeitReader reader(bytes);
  reader.Read();
  EXPECT_EQ(reader.ReadString(), "a\uFFFD");
}

TEST(BeitReader, TimesOutsideTheirRangeAreRefused) {
  // Overwrites the payload of a TimeSpan record: eight bytes of seconds at 17, behind the header,
  // and four of nanoseconds at 25. ReadDateTime is tried on the same record, as it takes the same
  // two numbers.
  auto stored = [](int64_t seconds, int32_t nanoseconds) {
    auto bytes = Stream(base::TimeSpan());
    Put(bytes, 17, seconds);
    Put(bytes, 25, nanoseconds);
    BeitReader reader(std::move(bytes));
    reader.Read();
    return reader;
  };
  // The signs disagree; a span one nanosecond short of a second has to be stored as 0 and
  // 999,999,999.
  EXPECT_THAT([&] { stored(1, -1).ReadTimeSpan(); },
              ThrowsMessage<BeitError>("Duration was not a valid normalized duration"));
  EXPECT_THROW(stored(315'576'000'001, 0).ReadTimeSpan(), BeitError);
  EXPECT_THAT([&] { stored(0, 1'000'000'000).ReadDateTime(); },
              ThrowsMessage<BeitError>("Timestamp contains invalid values: Seconds=0; Nanos=1000000000"));
  // The second before this one still fits, and with the most nanoseconds it gives exactly
  // MaxTicks, as the next line shows.
  EXPECT_THROW(stored(253'402'300'800, 0).ReadDateTime(), BeitError);
  EXPECT_EQ(stored(253'402'300'799, 999'999'999).ReadDateTime().Ticks(), base::MaxTicks);
}

struct Knot {
  std::shared_ptr<Knot> inner;
  FIELDS(inner)
  BEITABLE()
};

TEST(BeitReader, RefusesWhatDoesNotFit) {
  // Takes the bytes by value, so each case spoils a fresh copy. Read stands inside the expectation
  // too, since a bad record may be refused at its header or when its value is fetched.
  auto refuses = [](std::vector<uint8_t> bytes, size_t at, auto value, auto read) {
    Put(bytes, at, value);
    BeitReader reader(bytes);
    EXPECT_THROW((reader.Read(), read(reader)), BeitError) << "at " << at << " stands " << value;
  };
  auto walk = [](BeitReader& reader) {
    while (reader.Read()) {
    }
  };
  auto text = Stream("abc");
  auto list = Stream(List<Text>{"a", "b"});
  auto array = Stream(std::vector<int32_t>{1, 2});
  auto map = Stream(Dictionary<int32_t, int32_t>{{1, 1}, {2, 2}});
  auto readText = [](BeitReader& reader) { reader.ReadString(); };
  auto readList = [](BeitReader& reader) { reader.ReadList().ToList<Text>(); };
  auto readArray = [](BeitReader& reader) { reader.ReadArray().ToArray<int32_t>(); };
  auto readMap = [](BeitReader& reader) { reader.ReadDictionary().ToDictionary<int32_t, int32_t>(); };

  // Offset 4 holds the way to the next record, counted from byte 8: -8 gives 0, and walk would go
  // round for ever.
  refuses(text, 4, int32_t(-8), walk); // would lead back to this record
  refuses(text, 4, int32_t(100), walk);
  // The record has 17 bytes of header, 4 of length and 3 of text, so it ends at 24. A length of 4
  // would end at 25, inside the END record.
  refuses(text, 17, int32_t(4), readText); // past its record, though within the bytes
  refuses(text, 17, int32_t(-1), readText);
  refuses(list, 17, int32_t(1'000'000'000), readList);
  refuses(list, 17, int32_t(-1), readList);
  refuses(list, 21, int32_t(1000), readList);
  // The item holds a four-byte length and one letter; six letters would run into the second item.
  refuses(list, 25, int32_t(6), readList); // past its item
  refuses(array, 17, int32_t(3), readArray);
  // The decoder reads nothing, so the refusal has to come from the array itself when there is no
  // third item.
  refuses(array, 17, int32_t(3), [](BeitReader& reader) {
    for (auto items = reader.ReadArray(); items.Next();) items.Read([](BeitReader&) {});
  });
  // The current offset plus INT32_MAX is more than an int32_t holds; Forward must refuse it and
  // not wrap round.
  refuses(text, 17, int32_t(INT32_MAX), [](BeitReader& reader) { reader.Forward(reader.ReadInt32()); });
  refuses(map, 18, int32_t(1000), readMap);
  refuses(map, 38, int32_t(1), readMap); // the first key again

  // 91 knots pass and 101 are refused, so the limit on depth lies between. Stream runs inside the
  // expectation, so the error may come from writing as well as from reading.
  auto innermost = std::make_shared<Knot>();
  for (int i = 0; i < 90; ++i) innermost = std::make_shared<Knot>(innermost);
  EXPECT_TRUE(BeitConvert::DeserializeObzekt<Knot>(Stream(*innermost)));
  for (int i = 0; i < 10; ++i) innermost = std::make_shared<Knot>(innermost);
  EXPECT_THROW(BeitConvert::DeserializeObzekt<Knot>(Stream(*innermost)), BeitError);
}

}
