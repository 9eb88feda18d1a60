#include "core/QueltoSharp/SQHeavy.h"

#include "base/Home.h"
#include "tests/base/TestFolder.h"

#include <filesystem>

#include <gmock/gmock.h>

using namespace QueltoSharp;
using Result = SQHeavy::Result;
using Blob = SQHeavyValue::Blob;

namespace {

struct Sql : testing::Test {
  void SetUp() override {
    db.Open(path);
    db.Exec("CREATE TABLE player (id INTEGER PRIMARY KEY, name TEXT, score REAL, face BLOB)");
  }
  void Add(std::vector<SQHeavyValue> values) {
    auto insert = db.CreateStatement("INSERT INTO player VALUES (?, ?, ?, ?)");
    insert.Values = std::move(values);
    auto result = insert.Exec();
    EXPECT_EQ(result.Code, Result::SQLITE_DONE);
    EXPECT_TRUE(result.Rows.IsNull() && insert.Values.empty());
  }
  int64_t Count() {
    return db.CreateStatement("SELECT count(*) AS n FROM player").Exec().Rows[0].At("n").AsInt64();
  }

  static Result CodeOf(auto&& work) {
    try {
      work();
    } catch (SQHeavyException& error) {
      return error.ErrorCode;
    }
    return Result::SQLITE_OK;
  }

  TestFolder folder;
  const std::string path = folder / "players";
  SQHeavy db;
};

TEST_F(Sql, ValuesComeBackWithTheirTypes) {
  Add({1, "名前", 0.5, Blob{0, 1, 2}});
  Add({int64_t(1) << 40, base::Text(), {}, Blob::Empty()});
  auto select = db.CreateStatement("SELECT * FROM player WHERE id >= ? ORDER BY id");
  select.Values = {1};
  auto result = select.Exec();
  EXPECT_EQ(result.Code, Result::SQLITE_DONE);
  ASSERT_EQ(result.Rows.size(), 2u);
  auto &first = result.Rows[0], &second = result.Rows[1];
  EXPECT_EQ(first.At("name").AsText(), "名前");
  EXPECT_EQ(first.At("score").AsDouble(), 0.5);
  EXPECT_EQ(first.At("face").AsBlob(), (Blob{0, 1, 2}));
  EXPECT_EQ(first.At("face").ToString(), "000102");
  EXPECT_EQ(second.At("id").AsInt64(), int64_t(1) << 40);
  EXPECT_EQ(second.At("name").ToString(), "null");
  EXPECT_EQ(second.At("face").Type, SQHeavyValueType::Blob);

  Add({2, std::string("a\0b", 3), {}, {}});
  select.Values = {2};
  EXPECT_EQ(select.Exec().Rows[0].At("name").AsText(), "a") << "a text ends at its first zero";
}

TEST_F(Sql, ARunWithFewerValuesDoesNotSeeThoseBefore) {
  auto insert = db.CreateStatement("INSERT INTO player VALUES (?, ?, ?, ?)");
  insert.Values = {1, "a", 1.0, Blob{1}};
  insert.Exec();
  insert.Values = {2};
  insert.Exec();
  auto row = db.CreateStatement("SELECT name FROM player WHERE id = 2").Exec().Rows[0];
  EXPECT_EQ(row.At("name").Type, SQHeavyValueType::Null);
}

TEST_F(Sql, AFailedRunCanBeTriedAgain) {
  Add({1, "a", 1.0, {}});
  auto insert = db.CreateStatement("INSERT INTO player VALUES (?, ?, ?, ?)");
  insert.Values = {1, "b", 2.0, {}};
  EXPECT_EQ(CodeOf([&] { insert.Exec(); }), Result::SQLITE_CONSTRAINT);
  ASSERT_EQ(insert.Values.size(), 4u);
  insert.Values[0] = 2;
  insert.Exec();
  EXPECT_EQ(Count(), 2);

  insert.Values = {3, 4, 5, 6, 7};
  EXPECT_EQ(CodeOf([&] { insert.Exec(); }), Result::SQLITE_RANGE) << "more values than parameters";
  insert.Values.resize(1);
  insert.Exec();
  EXPECT_EQ(Count(), 3);
  EXPECT_THROW(db.CreateStatement("SELECT id, id FROM player").Exec(), std::invalid_argument);
  EXPECT_EQ(CodeOf([&] { db.CreateStatement("SELEKT"); }), Result::SQLITE_ERROR);
}

TEST_F(Sql, FailuresThrowOrAreReturned) {
  try {
    db.Exec("SELEKT 1");
    FAIL();
  } catch (SQHeavyException& error) {
    EXPECT_EQ(error.ErrorCode, Result::SQLITE_ERROR);
    EXPECT_THAT(error.what(), testing::HasSubstr("SELEKT"));
  }
  SQHeavy other;
  EXPECT_EQ(CodeOf([&] { other.Open("/no/such/folder/file"); }), Result::SQLITE_CANTOPEN);
  other.SetThrowIfFail(false);
  EXPECT_EQ(other.Open("/no/such/folder/file"), Result::SQLITE_CANTOPEN) << "and not open from the first try";
  EXPECT_NE(other.Exec("SELECT 1"), Result::SQLITE_OK);
}

TEST_F(Sql, TransactionsCountWholeOrNotAtAll) {
  {
    auto transaction = db.BeginTransaction();
    Add({1, "a", 1.0, {}});
    EXPECT_EQ(transaction.Begin(), Result::SQLITE_OK);
  }
  EXPECT_EQ(Count(), 0) << "rolled back";
  auto transaction = db.BeginTransaction();
  transaction.GetStatement("INSERT INTO player (id) VALUES (7)").Exec();
  EXPECT_EQ(transaction.Commit(), Result::SQLITE_OK);
  EXPECT_EQ(transaction.Commit(), Result::SQLITE_ERROR) << "nothing to commit";
  EXPECT_EQ(transaction.Rollback(), Result::SQLITE_ERROR);
  EXPECT_EQ(Count(), 1);

  // What the engine has rolled back by itself is over, and the next one begins anew.
  transaction.Begin();
  EXPECT_EQ(CodeOf([&] { db.Exec("INSERT OR ROLLBACK INTO player (id) VALUES (7)"); }),
            Result::SQLITE_CONSTRAINT);
  EXPECT_EQ(CodeOf([&] { transaction.Rollback(); }), Result::SQLITE_ERROR);
  transaction.Begin();
  Add({8, "b", 1.0, {}});
  EXPECT_EQ(transaction.Rollback(), Result::SQLITE_OK);
  EXPECT_EQ(Count(), 1);

  // A commit that the engine refuses leaves the transaction running, to be tried again or rolled back.
  db.Exec("PRAGMA foreign_keys = ON; CREATE TABLE item (owner REFERENCES player(id) DEFERRABLE INITIALLY "
          "DEFERRED)");
  transaction.Begin();
  db.Exec("INSERT INTO item VALUES (99)");
  EXPECT_EQ(CodeOf([&] { transaction.Commit(); }), Result::SQLITE_CONSTRAINT);
  EXPECT_EQ(transaction.Rollback(), Result::SQLITE_OK);
}

TEST_F(Sql, TheFileClosesWithItsLastStatement) {
  auto owner = std::make_unique<SQHeavy>();
  owner->Open(path);
  auto select = owner->CreateStatement("SELECT * FROM player");
  SQHeavyTransaction transaction(*owner, true);
  EXPECT_EQ(owner->Close(), Result::SQLITE_BUSY);
  owner = nullptr;
  EXPECT_EQ(CodeOf([&] { select.Exec(); }), Result::SQLITE_MISUSE);
  EXPECT_EQ(CodeOf([&] { transaction.Commit(); }), Result::SQLITE_MISUSE);
  EXPECT_EQ(CodeOf([&] { db.Exec("DELETE FROM player"); }), Result::SQLITE_BUSY)
      << "the transaction still holds it";
  select.Dispose();
  EXPECT_EQ(CodeOf([&] { db.Exec("DELETE FROM player"); }), Result::SQLITE_OK);
}

TEST_F(Sql, ADisposedDatabaseIsClosedWhateverItsStatementsDo) {
  auto select = db.CreateStatement("SELECT * FROM player");
  db.Exec("BEGIN EXCLUSIVE");
  db.Dispose();
  EXPECT_EQ(CodeOf([&] { db.Exec("DELETE FROM player"); }), Result::SQLITE_MISUSE);
  EXPECT_THAT([&] { db.CreateStatement("SELECT 1"); },
              testing::ThrowsMessage<SQHeavyException>(testing::StrEq("The database is not open")));
  EXPECT_EQ(CodeOf([&] { db.Open(path); }), Result::SQLITE_BUSY);
  select.Dispose();
  db.Open(path);
  EXPECT_EQ(Count(), 0);
}

TEST_F(Sql, AFailedTransactionIsToldOfWithoutExceptionsToo) {
  SQHeavy other;
  other.Open(path);
  other.SetThrowIfFail(false);
  auto holder = db.BeginTransaction();
  SQHeavyTransaction late(other);
  EXPECT_EQ(late.Begin(), Result::SQLITE_BUSY);
  holder.Dispose();
  EXPECT_EQ(late.Begin(), Result::SQLITE_OK);
  other.Exec("INSERT INTO player (id) VALUES (1)");
  EXPECT_EQ(late.Rollback(), Result::SQLITE_OK) << "the second Begin really began";
  EXPECT_EQ(Count(), 0);
}

TEST_F(Sql, AKeyedFileOpensOnlyWithItsKey) {
  auto keyed = path + ".keyed";
  std::filesystem::remove(keyed);
  Blob key(std::vector<uint8_t>(16, 1)), otherKey(std::vector<uint8_t>(16, 2)),
      vector(std::vector<uint8_t>(16, 3));
  auto open = [&](const Blob& key, const Blob& vector) {
    SQHeavy secret;
    secret.SetKey(key, vector);
    secret.Open(keyed);
    secret.Exec("CREATE TABLE IF NOT EXISTS diary (line TEXT); INSERT INTO diary VALUES ('sunflower')");
  };
  EXPECT_EQ(CodeOf([&] { open(key, vector); }), Result::SQLITE_OK);
  EXPECT_EQ(CodeOf([&] { open(key, vector); }), Result::SQLITE_OK);
  EXPECT_EQ(CodeOf([&] { open(otherKey, vector); }), Result::SQLITE_NOTADB);
  EXPECT_EQ(CodeOf([&] { open(key, otherKey); }), Result::SQLITE_NOTADB);
  EXPECT_EQ(CodeOf([&] { open(key, Blob{1}); }), Result::SQLITE_CANTOPEN);
  EXPECT_EQ(CodeOf([&] { SQHeavy().Open(keyed); }), Result::SQLITE_NOTADB);
  EXPECT_EQ(base::ReadFile(keyed).find("sunflower"), std::string::npos);
}

}
