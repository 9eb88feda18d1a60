#pragma once

// A database in one file, enciphered when a key was set before it is opened:
//
//   SQHeavy db;
//   db.SetKey(key, vector);
//   db.Open("accounts.db");
//   auto find = db.CreateStatement("SELECT name FROM player WHERE id = ?");
//   find.Values = {id};
//   for (auto& row : find.Exec().Rows) … row.At("name").AsText()
//
// A database and its statements belong to one thread at a time. A statement may outlive its database: it then
// fails without touching it, and the file closes when the last one is gone.

#include <concepts>
#include <memory>
#include <span>
#include <stdexcept>
#include <string>
#include <variant>
#include <vector>

#include "base/Dictionary.h"
#include "base/Text.h"
#include "core/QueltoSharp/Binding/StringExtrnsion.h"
#include "core/QueltoSharp/Binding/Stub.h"

namespace QueltoSharp {

using SQHeavyValueType = native::SqlType;
// The same under the engine's names.
enum class LFTYPE : int32_t { SQLITE_INTEGER = 1, SQLITE_FLOAT, SQLITE_TEXT, SQLITE_BLOB, SQLITE_NULL };

// One value of a row or a parameter. An absent text or blob is a null.
class SQHeavyValue {
public:
  using Blob = base::List<uint8_t>;

  SQHeavyValue() = default;
  SQHeavyValue(double value) : Type(SQHeavyValueType::Double), Value(value) {}
  template <std::integral T> SQHeavyValue(T value) : Type(SQHeavyValueType::Int64), Value(int64_t(value)) {}
  SQHeavyValue(const char* value) : SQHeavyValue(base::Text(value)) {}
  SQHeavyValue(const std::string& value) : SQHeavyValue(base::Text(value)) {}
  SQHeavyValue(base::Text value) : Type(SQHeavyValueType::Text), Value(std::move(value)) {}
  SQHeavyValue(Blob value) : Type(SQHeavyValueType::Blob), Value(std::move(value)) {}

  // Throw std::bad_variant_access for a value of another type.
  int64_t AsInt64() const { return std::get<int64_t>(Value); }
  double AsDouble() const { return std::get<double>(Value); }
  const base::Text& AsText() const { return std::get<base::Text>(Value); }
  const Blob& AsBlob() const { return std::get<Blob>(Value); }
  std::string ToString() const;

  SQHeavyValueType Type = SQHeavyValueType::Null;
  std::variant<std::monostate, int64_t, double, base::Text, Blob> Value;
};

// What a statement answered: SQLITE_DONE, or the code with which it broke off amid its rows.
struct SQHeavyResult {
  using Row = base::Dictionary<std::string, SQHeavyValue>;

  // Absent when there were none.
  base::List<Row> Rows;
  native::SqlResult Code = native::SqlResult::SQLITE_OK;

  // No list of rows, and an empty one.
  void Clear() { Rows = nullptr; }
  void Alloc() { Rows = base::List<Row>::Empty(); }
};

class SQHeavyStatement;
class SQHeavyTransaction;

class SQHeavy {
public:
  using Result = native::SqlResult;
  using ResultEx = native::SqlResultEx;

  SQHeavy();
  ~SQHeavy() { Dispose(); }
  SQHeavy(const SQHeavy&) = delete;

  // Whether Open and Exec throw SQHeavyException when they fail. They do unless told otherwise.
  bool ThrowIfFail() const;
  void SetThrowIfFail(bool throws);

  // For the next Open. Throws when the key or the vector of 16 bytes is refused.
  void SetKey(std::span<const uint8_t> key, std::span<const uint8_t> iv);
  Result Open(const std::string& fileName);
  // SQLITE_BUSY while a statement lives; the database then stays open.
  Result Close();
  Result Exec(const std::string& query);
  SQHeavyStatement CreateStatement(const std::string& query);
  // Already begun.
  SQHeavyTransaction BeginTransaction();
  void Dispose();

  // Texts as the engine takes and gives them: UTF-8, up to the first zero.
  static base::List<uint8_t> GetUtf8Bytes(const base::Text& m) { return StringExtrnsion::UTF8Bbytes(m); }
  static base::Text PtrToString(const char* str) { return StringExtrnsion::PtrToString(str); }
  static int32_t ByteOf(const char* p) { return int32_t(PtrToString(p).size()); }

private:
  friend class SQHeavyStatement;
  friend class SQHeavyTransaction;
  struct Connection;

  std::shared_ptr<Connection> connection_;
  native::DatabaseKey* key_ = nullptr;
};

class SQHeavyException : public std::runtime_error {
public:
  // With the database's own words.
  SQHeavyException(SQHeavy::Result r, native::Database* db);
  SQHeavyException(SQHeavy::Result r, const std::string& massage)
      : std::runtime_error(massage), ErrorCode(r) {}

  SQHeavy::Result ErrorCode;
  SQHeavy::ResultEx ExtendErrorCode{};
};

class SQHeavyStatement {
public:
  explicit SQHeavyStatement(SQHeavy& s);
  SQHeavyStatement(SQHeavy& s, const std::string& query);
  virtual ~SQHeavyStatement() { FinalizeStatement(); }
  SQHeavyStatement(const SQHeavyStatement&) = delete;

  // For the parameters 1, 2, 3 …; a parameter without a value is null. Every completed Exec empties the list,
  // one that throws keeps it for another try.
  std::vector<SQHeavyValue> Values;

  // These throw SQHeavyException, whatever ThrowIfFail says.
  void Prepare(const std::string& query);
  void Bind();
  SQHeavyResult Exec();

  void Reset();
  void FinalizeStatement();
  virtual void Dispose() { FinalizeStatement(); }

protected:
  void RequireDatabase() const;
  std::shared_ptr<SQHeavy::Connection> db_;

private:
  SQHeavyResult FetchRows();
  SQHeavyResult::Row ReadRow();
  void BindAll();
  auto OrStartOver(auto&& work);

  native::Statement* statement_ = nullptr;
  bool binded_ = false;
};

// Everything between Begin and Commit counts, or nothing of it: what isn't committed is rolled back when the
// object goes. Begin, Commit and Rollback follow ThrowIfFail; with nothing to commit or roll back they answer
// SQLITE_ERROR.
class SQHeavyTransaction : public SQHeavyStatement {
public:
  explicit SQHeavyTransaction(SQHeavy& s, bool begin = false);
  ~SQHeavyTransaction() override { SQHeavyTransaction::Dispose(); }

  SQHeavy::Result Begin();
  SQHeavy::Result Commit();
  SQHeavy::Result Rollback();
  // The transaction itself with that query: one query at a time.
  SQHeavyStatement& GetStatement(const std::string& query);
  // Rolls back what is still running, and never throws.
  void Dispose() override;

private:
  SQHeavy::Result Run(bool isRunning, const char* query);

  bool isRunning_ = false;
};

}
