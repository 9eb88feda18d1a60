// Objects there and back: members by name, and what happens when data and class differ.

#include <gmock/gmock.h>

#include "core/Beit/Beit.h"
#include "core/Beit/LazyList.h"
#include "tests/core/Beit/Everything.h"

using namespace BeitLeader;
using base::DateTime, base::DateTimeKind, base::Dictionary, base::List, base::Text, base::TimeSpan;
using testing::ElementsAre, testing::HasSubstr, testing::ThrowsMessage;

namespace {

TEST(BeitClass, EveryTypeOfMemberComesBack) {
  // Everything is compared through its bytes, which covers each member that is written; the single
  // values below catch one that is lost on both ways.
  Everything object = MakeEverything();
  auto read = BeitConvert::DeserializeObzekt<Everything>(BeitConvert::SerializeObzekt(object));
  ASSERT_TRUE(read);
  // The same object has the same bytes, and these few values vouch for the bytes.
  EXPECT_EQ(BeitConvert::SerializeObzekt(*read), BeitConvert::SerializeObzekt(object));
  EXPECT_EQ(read->Title, "題");
  EXPECT_EQ(read->span.TotalSeconds(), -1.5);
  EXPECT_EQ(read->time, object.time);
  EXPECT_EQ(read->time.Kind(), DateTimeKind::Utc);
  EXPECT_EQ(read->map.begin()->first, "b") << "dictionaries keep their order";
  EXPECT_THAT(read->nested[0], ElementsAre(1, 2));
  EXPECT_THAT(read->path, ElementsAre(Point{5, 6}, Point{7, 8}));
  EXPECT_EQ(read->next->maybe, 9);
  EXPECT_FALSE(read->maybe);
  EXPECT_TRUE(read->next->words.IsNull()) << "an absent list leaves no record";
  EXPECT_FALSE(read->nested[1].IsNull()) << "an empty one does";
}

// Versions of one class, as updates of the game bring them.
struct Saved {
  // These defaults differ from those of the two classes below, so a value that was not really read
  // shows up.
  int32_t level = 3;
  Text name = "none";
  int16_t speed = 2;
  FIELDS(level, name, speed)
  BEITABLE()
};
struct SavedLater {
  int64_t speed = 1;
  Text comment = "new";
  int32_t level = 0;
  // Another order than in Saved, with comment new and name gone. Members are found by name, so the
  // order does not matter.
  FIELDS(speed, comment, level)
  BEITABLE(.AllowMissing = true)
};
// Knows just level and does not allow stored members that it lacks.
struct SavedStrictly {
  int32_t level = 0;
  FIELDS(level)
  BEITABLE()
};

TEST(BeitClass, MembersComeAndGo) {
  // Each value differs from every default. SavedLater takes level and speed by name, passes over
  // name because it allows missing members, and finds no record for comment.
  auto bytes = BeitConvert::SerializeObzekt(Saved{.level = 7, .name = "x", .speed = -5});
  auto later = BeitConvert::DeserializeObzekt<SavedLater>(bytes);
  EXPECT_EQ(later->level, 7);
  EXPECT_EQ(later->speed, -5) << "a wider number takes a narrower one";
  EXPECT_EQ(later->comment, "new");

  // level is stored first and fits, so the error names the member after it.
  EXPECT_THAT([&] { BeitConvert::DeserializeObzekt<SavedStrictly>(bytes); },
              ThrowsMessage<BeitError>(HasSubstr("SavedStrictly#name フィールドが存在しない")));
  // The same bytes and the same class: here the option is set on the reader for this one call,
  // before it starts.
  auto allowed = BeitConvert::DeserializeObzekt<SavedStrictly>(
      bytes, [](BeitReader& reader) { reader.AllowMissingField(true); });
  EXPECT_EQ(allowed->level, 7);

  // A null text is not written at all, so reading cannot bring the null back; the member stays as
  // constructed.
  EXPECT_EQ(BeitConvert::DeserializeObzekt<Saved>(BeitConvert::SerializeObzekt(Saved{.name = nullptr}))->name,
            "none")
      << "what isn't stored keeps the constructor's value";
}

// Sets no options and so shows whether those from outside pass through it.
template <class T> struct Box {
  T content;
  FIELDS(content)
  BEITABLE()
};
template <class T> struct LenientBox {
  T content;
  FIELDS(content)
  BEITABLE(.AllowMissing = true, .BeitTime = BeitTimeOption::Local)
};

TEST(BeitClass, OptionsPassInward) {
  auto bytes = BeitConvert::SerializeObzekt(Box<Saved>());
  // Without an option the strict class inside refuses name and speed; the lenient box around it is
  // enough to let them pass. The 3 is the stored default of Saved.
  EXPECT_THROW(BeitConvert::DeserializeObzekt<Box<SavedStrictly>>(bytes), BeitError);
  EXPECT_EQ(BeitConvert::DeserializeObzekt<LenientBox<SavedStrictly>>(bytes)->content.level, 3);

  // The time lies two boxes deep, and the inner one says nothing about times, so the outer one's
  // Local has to travel through it.
  bytes = BeitConvert::SerializeObzekt(Box<Box<DateTime>>{{DateTime(2024, 5, 1)}});
  EXPECT_EQ(BeitConvert::DeserializeObzekt<LenientBox<Box<DateTime>>>(bytes)->content.content.Kind(),
            DateTimeKind::Local);

  // The reader's own reach the objects within collections as well.
  bytes = BeitConvert::SerializeObzekt(Box<List<Saved>>{{Saved()}});
  auto allow = [](BeitReader& reader) { reader.AllowMissingField(true); };
  EXPECT_EQ(BeitConvert::DeserializeObzekt<Box<List<SavedStrictly>>>(bytes, allow)->content[0].level, 3);
}

// Writes one record as it is told.
struct Forged : IBeitable {
  // Puts records into the object that no proper class would write, to test how the reader refuses
  // them.
  explicit Forged(std::function<void(BeitWriter&)> write) : write(std::move(write)) {}
  void LeaderToBeit(BeitWriter& writer) const override { write(writer); }
  void BeitToLeader(BeitReader&) override {}
  std::function<void(BeitWriter&)> write;
};

TEST(BeitClass, RecordsThatFitNoMemberAreNamed) {
  // Every forgery is read as Saved, whose members are all fields; the message must tell what did
  // not fit.
  auto expect = [](Forged stored, const char* message) {
    auto bytes = BeitConvert::SerializeObzekt(stored);
    EXPECT_THAT([&] { BeitConvert::DeserializeObzekt<Saved>(bytes); },
                ThrowsMessage<BeitError>(HasSubstr(message)));
  };
  expect(Forged([](auto& w) { w.Write(1); }), "RECORD: NAMEDじゃないレコードが来た");
  // Fields and properties are looked up apart: level exists, but only as a field.
  expect(Forged([](auto& w) { w.WriteField("level", FieldFlags::Property, 1); }),
         "Saved#level ﾌﾟﾛﾊﾟﾁーが存在しない");
  expect(Forged([](auto& w) { w.WriteField("level", FieldFlags::Public, 1); }),
         "Public: PropertyでもFieldでもないこわい");
  // Names are compared with their case.
  expect(Forged([](auto& w) { w.WriteNamed("Level", 1); }), "Saved#Level フィールドが存在しない");
  // The stored type decides. Widening from INT16 to INT64 went well above; the other way round is
  // refused instead of cutting 70000 down.
  expect(Forged([](auto& w) { w.WriteNamed("speed", 70'000); }), "INT16 が必要だが INT32 が来た");
}

struct Several {
  // Each list has exactly one item, the case in which list and item are most easily confused.
  List<int32_t> level{7};
  List<Point> place{{1, 2}};
  FIELDS(level, place)
  BEITABLE()
};
// The test below changes one of the two types at a time, so each error has a single cause.
template <class Level, class Place> struct Single {
  Level level{};
  Place place{};
  FIELDS(level, place)
  BEITABLE()
};

TEST(BeitClass, AListIsNotTakenForOneOfItsItems) {
  auto bytes = BeitConvert::SerializeObzekt(Several());
  // The additional parentheses keep the comma between the template arguments from splitting the
  // macro's argument.
  EXPECT_THAT([&] { (BeitConvert::DeserializeObzekt<Single<int64_t, List<Point>>>(bytes)); },
              ThrowsMessage<BeitError>("INT64 が必要だが List が来た"));
  EXPECT_THAT([&] { (BeitConvert::DeserializeObzekt<Single<List<int32_t>, Point>>(bytes)); },
              ThrowsMessage<BeitError>("Serializable が必要だが List が来た"));
}

struct Animal {
  int32_t legs = 4;
  FIELDS(legs)
  BEITABLE()
};
struct Cat : Animal {
  int32_t lives = 9;
  // Lets the reader look for members in Animal too; the writer takes only what FIELDS names here.
  BASE(Animal)
  FIELDS(lives)
};
struct Flat {
  // Stores under its own name what Cat inherits, and so yields bytes that Cat itself does not
  // write.
  int32_t legs = 0, lives = 0;
  FIELDS(legs, lives)
  BEITABLE()
};

TEST(BeitClass, InheritedMembersAreReadButNotWritten) {
  Cat cat;
  // Differs from the default 4, so the loss on writing can be seen.
  cat.legs = 3;
  EXPECT_EQ(BeitConvert::DeserializeObzekt<Cat>(BeitConvert::SerializeObzekt(cat))->legs, 4);
  auto bytes = BeitConvert::SerializeObzekt(Flat{3, 8});
  EXPECT_EQ(BeitConvert::DeserializeObzekt<Cat>(bytes)->legs, 3);
  EXPECT_EQ(BeitConvert::DeserializeObzekt<Cat>(bytes)->lives, 8);
}

struct Times {
  DateTime plain, local, utc;
  List<DateTime> list;
  List<List<DateTime>> lists;
  // An option next to a member goes before that of the class: utc stays UTC, and plain, which has
  // none, takes the class's Local. For lists it reaches the items, also two levels down.
  FIELDS(plain, (local, Local), (utc, UTC), (list, Local), (lists, Local))
  BEITABLE(.BeitTime = BeitTimeOption::Local)
};

TEST(BeitClass, TimesComeBackAsTheMemberSays) {
  DateTime noon(2024, 5, 1, 12, 0, 0, DateTimeKind::Utc);
  auto read = BeitConvert::DeserializeObzekt<Times>(
      BeitConvert::SerializeObzekt(Times{noon, noon, noon, {noon}, {{noon}}}));
  for (auto time : {read->plain, read->local, read->list[0], read->lists[0][0]}) {
    EXPECT_EQ(time.Kind(), DateTimeKind::Local);
    // 12 o'clock UTC plus nine hours; this holds only where the local zone is that of Tokyo.
    EXPECT_EQ(time.Hour(), 21) << "in Tokyo";
  }
  EXPECT_EQ(read->utc, noon);

  auto rows = LazyList<Times>::Open(BeitConvert::SerializeObzekt(List<Times>{*read}), true);
  EXPECT_EQ(rows->Column(&Times::local)[0].Kind(), DateTimeKind::Local) << "in a column as in its row";
}

// Writes itself: a count, then that many numbers.
struct Series : IBeitable {
  std::vector<int32_t> numbers;
  int finished = 0;
  // The count goes first, since the reader must know how many records belong to this object.
  void LeaderToBeit(BeitWriter& writer) const override {
    writer.Write(int32_t(numbers.size()));
    for (int32_t number : numbers) writer.Write(number);
  }
  // Mirrors LeaderToBeit record by record: Read steps to the next one, and only then can its value
  // be taken. Both methods have to change together.
  void BeitToLeader(BeitReader& reader) override {
    reader.Read();
    numbers.resize(size_t(reader.ReadInt32()));
    for (auto& number : numbers) reader.Read(), number = reader.ReadInt32();
  }
  void AfterDebeit() { ++finished; }
};
struct Chart {
  Series series;
  List<Series> more;
  // Stored after the two that write themselves, so it comes out right only if each of them read
  // exactly its own records.
  int32_t last = 0;
  FIELDS(series, more, last)
  BEITABLE()
};

TEST(BeitClass, AClassMayWriteItself) {
  Chart chart;
  chart.series.numbers = {1, 2};
  // The first item stays empty and stores a count of 0 and no numbers.
  chart.more.resize(2);
  chart.more[1].numbers = {3};
  chart.last = 4;
  auto read = BeitConvert::DeserializeObzekt<Chart>(BeitConvert::SerializeObzekt(chart));
  EXPECT_THAT(read->series.numbers, ElementsAre(1, 2));
  EXPECT_THAT(read->more[1].numbers, ElementsAre(3));
  EXPECT_EQ(read->last, 4);
  EXPECT_EQ(read->more[1].finished, 1);
  EXPECT_EQ(read->series.finished, 0) << "a member is told nothing";
}

TEST(BeitConvert, AnotherKindOfRecordGivesNothing) {
  auto object = BeitConvert::SerializeObzekt(Point{1, 2});
  auto list = BeitConvert::SerializeObzekt(List<Point>::Empty());
  // A whole record of the wrong kind gives null and no error, so a caller can try one kind after
  // another. Bytes without any record do throw.
  EXPECT_FALSE(BeitConvert::DeserializeList<Point>(object));
  EXPECT_FALSE(BeitConvert::DeserializeObzekt<Point>(list));
  EXPECT_FALSE((BeitConvert::DeserializeDictionary<Text, int32_t>(list)));
  EXPECT_TRUE(BeitConvert::DeserializeList<Point>(list)->empty());
  EXPECT_THROW(BeitConvert::DeserializeObzekt<Point>(std::vector<uint8_t>()), BeitError);
}

// A column reads one member out of all rows, while indexing builds the whole object of one row and
// keeps it.
TEST(LazyList, BuildsWhatIsAskedForOnce) {
  List<Saved> rows;
  for (int i = 0; i < 100; ++i) rows.push_back({.level = i, .name = std::to_string(i)});
  auto list = LazyList<SavedLater>::Open(BeitConvert::SerializeObzekt(rows), true);
  ASSERT_EQ(list->size(), 100u);
  EXPECT_EQ(list->Column(&SavedLater::level)[42], 42);
  // The stored rows have no comment, so the column gives the constructor's value as a full row
  // would.
  EXPECT_EQ(list->Column(&SavedLater::comment)[42], "new");
  auto& row = (*list)[42];
  EXPECT_EQ(row.level, 42);
  auto moved = std::move(*list);
  // The built row keeps its address when the list is moved, so references to it stay good.
  EXPECT_EQ(&moved[42], &row);

  EXPECT_FALSE(LazyList<Saved>::Open(BeitConvert::SerializeObzekt(rows[0]), true));
  // Unlike DeserializeObzekt, which throws on empty bytes, Open gives nothing here. An empty list
  // is a list all the same, with size 0.
  EXPECT_FALSE(LazyList<Saved>::Open({}, true));
  EXPECT_EQ(LazyList<Saved>::Open(BeitConvert::SerializeObzekt(List<Saved>::Empty()), true)->size(), 0u);
  // The record is a list, but its items are no objects, and Open itself says so before a row is
  // asked for.
  EXPECT_THROW(LazyList<Saved>::Open(BeitConvert::SerializeObzekt(List<int32_t>{1}), true), BeitError);
}

}
