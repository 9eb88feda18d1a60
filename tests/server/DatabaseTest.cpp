#include "server/State/Database.h"

#include <gtest/gtest.h>

#include "base/Home.h"
#include "server/State/OuterMutex.h"
#include "tests/server/Fixture.h"

using namespace server;

TEST(Database, AChangeCountsWholeOrNotAtAll) {
  TemporaryFolder folder;
  std::optional<Database> database(folder.path / "test.db");
  Shelf<int64_t, base::Text> names(*database, "name");
  Shelf<base::Text, base::Text> others(*database, "other");
  database->Change([&] {
    names.Put(1, "みさき");
    database->Change([&] { others.Put("1", "蓮"); });
  });
  EXPECT_THROW(database->Change([&] {
    names.Put(1, "誰か");
    others.Remove("1");
    database->Change([&] { names.Put(2, "もう一人"); });
    throw std::runtime_error("no");
  }),
               std::runtime_error);
  EXPECT_EQ(names.Find(1), "みさき");
  EXPECT_TRUE(others.Contains("1"));
  EXPECT_FALSE(names.Contains(2));

  database.reset();
  database.emplace(folder.path / "test.db");
  EXPECT_EQ(names.Find(1), "みさき");
  EXPECT_EQ(others.Find("1"), "蓮");
  EXPECT_FALSE(names.Contains(2));
}

TEST(Database, AnEmptyFileIsNoNewWorld) {
  TemporaryFolder folder;
  auto file = folder.path / "test.db";
  // Left over from a first start that was cut off, and from a file that was moved away.
  for (auto* rest : {".new", "-wal"}) base::ReplaceFile(file.string() + rest, "half");
  EXPECT_NO_THROW(Database{file});
  base::ReplaceFile(file, "");
  EXPECT_THROW(Database{file}, DamagedDatabase);
}

TEST(Database, AnOuterMutexIsLockedBeforeIt) {
  TemporaryFolder folder;
  Database database(folder.path / "test.db");
  OuterMutex mutex;
  auto lock = [&] { std::lock_guard held(mutex); };
  EXPECT_THROW(database.Change(lock), std::logic_error);
  EXPECT_THROW(database.Read([&] { database.Change(lock); }), std::logic_error);
  EXPECT_NO_THROW(lock());
}
