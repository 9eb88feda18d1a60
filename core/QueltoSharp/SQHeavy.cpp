#include "core/QueltoSharp/SQHeavy.h"

#include <fmt/format.h>

#include <filesystem>
#include <utility>

#include "base/Format.h"
#include "base/Utf.h"
#include "core/QueltoSharp/Binding/Count.h"
#include "core/QueltoSharp/Binding/Results.h"
#include "core/QueltoSharp/Ciphers/Ck.h"

namespace QueltoSharp {
namespace {

using Result = SQHeavy::Result;

struct NativeMethods {
  STUB_AS(Open, SQH_Open)
  STUB_AS(Close, SQH_Close)
  STUB_AS(Free, SQH_Free)
  STUB_AS(ExtendErrcode, SQH_ExtendErrcode)
  STUB_AS(ErrMsg, SQH_ErrMsg)
  STUB_AS(Exec, SQH_Exec)
  STUB_AS(CreateKey, SQH_CreateKey)
  STUB_AS(DisposeKey, SQH_DisposeKey)
  STUB_AS(Prepare, SQH_Prepare)
  STUB_AS(Reset, SQH_Reset)
  STUB_AS(BindBlob, SQH_BindBlob)
  STUB_AS(BindDouble, SQH_BindDouble)
  STUB_AS(BindInt64, SQH_BindInt64)
  STUB_AS(BindNull, SQH_BindNull)
  STUB_AS(BindText, SQH_BindText)
  STUB_AS(Step, SQH_Step)
  STUB_AS(Finalize, SQH_Finalize)
  STUB_AS(ColumnCount, SQH_ColumnCount)
  STUB_AS(ColumnName, SQH_ColumnName)
  STUB_AS(ColumnType, SQH_ColumnType)
  STUB_AS(ColumnBytes, SQH_ColumnBytes)
  STUB_AS(ColumnBlob, SQH_ColumnBlob)
  STUB_AS(ColumnDouble, SQH_ColumnDouble)
  STUB_AS(ColumnInt64, SQH_ColumnInt64)
  STUB_AS(ColumnText, SQH_ColumnText)
};

}

// The open file, which the database shares with its statements.
struct SQHeavy::Connection {
  native::Database* obzekt = nullptr;
  bool throwIfFail = true;
  // The database object has been disposed.
  bool isOrphan = false;

  Result Close() {
    auto result = obzekt ? NativeMethods::Close(obzekt) : Result::SQLITE_OK;
    if (result == Result::SQLITE_OK) obzekt = nullptr;
    return result;
  }

  Result Exec(const std::string& query) {
    char* error = nullptr;
    auto result = NativeMethods::Exec(obzekt, query.c_str(), nullptr, nullptr, &error);
    if (result == Result::SQLITE_OK) return result;
    auto message = StringExtrnsion::PtrToString(error);
    NativeMethods::Free(error);
    if (throwIfFail) throw SQHeavyException(result, message);
    return result;
  }
};

SQHeavyException::SQHeavyException(Result r, native::Database* db)
    : std::runtime_error(StringExtrnsion::PtrToString(NativeMethods::ErrMsg(db))), ErrorCode(r),
      ExtendErrorCode(NativeMethods::ExtendErrcode(db)) {}

std::string SQHeavyValue::ToString() const {
  if (auto* number = std::get_if<int64_t>(&Value)) return std::to_string(*number);
  if (auto* number = std::get_if<double>(&Value)) return base::ToText(*number);
  if (auto* text = std::get_if<base::Text>(&Value)) return *text;
  if (auto* blob = std::get_if<Blob>(&Value)) return fmt::format("{:02X}", fmt::join(*blob, ""));
  return "null";
}

SQHeavy::SQHeavy() : connection_(std::make_shared<Connection>()) {}

bool SQHeavy::ThrowIfFail() const { return connection_->throwIfFail; }
void SQHeavy::SetThrowIfFail(bool throws) { connection_->throwIfFail = throws; }

void SQHeavy::SetKey(std::span<const uint8_t> key, std::span<const uint8_t> iv) {
  if (key_) NativeMethods::DisposeKey(std::exchange(key_, nullptr));
  Ck ck(key);
  auto result = NativeMethods::CreateKey(ck.Obzekt(), iv.data(), CountOf(iv), &key_);
  if (native::Failed(result)) {
    throw SQHeavyException(Result::SQLITE_CANTOPEN, fmt::format("SetKey FAIL <{}>", FlagsText(result)));
  }
}

Result SQHeavy::Open(const std::string& fileName) {
  if (connection_->obzekt) return Result::SQLITE_OK;
  auto path = base::ToUtf16(std::filesystem::absolute(fileName).string());
  native::Database* database = nullptr;
  auto result = NativeMethods::Open(path.c_str(), key_, &database);
  if (result == Result::SQLITE_OK) {
    connection_->obzekt = database;
    return result;
  }
  // The half-open file knows what was wrong, and must not pass for an open one.
  SQHeavyException error(result, database);
  NativeMethods::Close(database);
  if (connection_->throwIfFail) throw error;
  return result;
}

Result SQHeavy::Close() { return connection_->Close(); }

Result SQHeavy::Exec(const std::string& query) { return connection_->Exec(query); }

SQHeavyStatement SQHeavy::CreateStatement(const std::string& query) { return SQHeavyStatement(*this, query); }
SQHeavyTransaction SQHeavy::BeginTransaction() { return SQHeavyTransaction(*this, true); }

void SQHeavy::Dispose() {
  connection_->isOrphan = true;
  Close();
  // What is still open is left to the statements; this object is a closed database again.
  connection_ = std::make_shared<Connection>(Connection{.throwIfFail = ThrowIfFail()});
  if (key_) NativeMethods::DisposeKey(std::exchange(key_, nullptr));
}

SQHeavyStatement::SQHeavyStatement(SQHeavy& s) : db_(s.connection_) {}
SQHeavyStatement::SQHeavyStatement(SQHeavy& s, const std::string& query) : SQHeavyStatement(s) {
  Prepare(query);
}

void SQHeavyStatement::RequireDatabase() const {
  if (db_->isOrphan) throw SQHeavyException(Result::SQLITE_MISUSE, "The database is closed");
}

// After a failure the statement stands at its beginning again, with nothing bound.
auto SQHeavyStatement::OrStartOver(auto&& work) {
  RequireDatabase();
  try {
    return work();
  } catch (...) {
    NativeMethods::Reset(statement_);
    binded_ = false;
    throw;
  }
}

void SQHeavyStatement::Prepare(const std::string& query) {
  FinalizeStatement();
  RequireDatabase();
  auto result = NativeMethods::Prepare(db_->obzekt, query.c_str(), &statement_);
  if (result != Result::SQLITE_OK) throw SQHeavyException(result, db_->obzekt);
  Reset();
}

void SQHeavyStatement::Reset() {
  binded_ = false;
  Values.clear();
  NativeMethods::Reset(statement_);
}

void SQHeavyStatement::FinalizeStatement() {
  if (statement_) NativeMethods::Finalize(std::exchange(statement_, nullptr));
  // The engine refuses until this is the last one.
  if (db_->isOrphan) db_->Close();
}

void SQHeavyStatement::Bind() {
  if (binded_) return;
  OrStartOver([&] { BindAll(); });
  binded_ = true;
}

void SQHeavyStatement::BindAll() {
  auto bind = [&](const SQHeavyValue& value, int32_t index) {
    switch (value.Type) {
    case SQHeavyValueType::Int64: return NativeMethods::BindInt64(statement_, index, value.AsInt64());
    case SQHeavyValueType::Double: return NativeMethods::BindDouble(statement_, index, value.AsDouble());
    case SQHeavyValueType::Text: {
      auto& text = value.AsText();
      if (text.IsNull()) return NativeMethods::BindNull(statement_, index);
      return NativeMethods::BindText(statement_, index, text.data(), CountOf(text), nullptr);
    }
    case SQHeavyValueType::Blob: {
      auto& blob = value.AsBlob();
      if (blob.IsNull()) return NativeMethods::BindNull(statement_, index);
      return NativeMethods::BindBlob(statement_, index, blob.data(), CountOf(blob), nullptr);
    }
    case SQHeavyValueType::Null: return NativeMethods::BindNull(statement_, index);
    }
    return Result::SQLITE_ERROR;
  };
  int32_t index = 0;
  for (auto& value : Values) {
    auto result = bind(value, ++index);
    if (result != Result::SQLITE_OK) throw SQHeavyException(result, db_->obzekt);
  }
}

SQHeavyResult SQHeavyStatement::Exec() {
  Bind();
  return OrStartOver([&] {
    auto result = NativeMethods::Step(statement_);
    if (result == Result::SQLITE_ROW) return FetchRows();
    if (result != Result::SQLITE_DONE) throw SQHeavyException(result, db_->obzekt);
    Reset();
    return SQHeavyResult{.Code = result};
  });
}

SQHeavyResult SQHeavyStatement::FetchRows() {
  SQHeavyResult all;
  do {
    all.Rows.push_back(ReadRow());
    all.Code = NativeMethods::Step(statement_);
  } while (all.Code == Result::SQLITE_ROW);
  Reset();
  return all;
}

SQHeavyResult::Row SQHeavyStatement::ReadRow() {
  auto row = SQHeavyResult::Row::Empty();
  int32_t count = NativeMethods::ColumnCount(statement_);
  for (int32_t column = 0; column < count; ++column) {
    SQHeavyValue value;
    auto type = NativeMethods::ColumnType(statement_, column);
    switch (type) {
    case SQHeavyValueType::Int64: value = NativeMethods::ColumnInt64(statement_, column); break;
    case SQHeavyValueType::Double: value = NativeMethods::ColumnDouble(statement_, column); break;
    // Up to its first zero byte.
    case SQHeavyValueType::Text:
      value = StringExtrnsion::PtrToString(NativeMethods::ColumnText(statement_, column));
      break;
    case SQHeavyValueType::Blob: {
      int32_t size = NativeMethods::ColumnBytes(statement_, column);
      const uint8_t* bytes = NativeMethods::ColumnBlob(statement_, column);
      value = SQHeavyValue::Blob(bytes, bytes + size);
      break;
    }
    case SQHeavyValueType::Null: break;
    default: throw SQHeavyException(Result::SQLITE_ERROR, fmt::format("なにそれこわい: {}", int(type)));
    }
    if (!row.Add(NativeMethods::ColumnName(statement_, column), std::move(value))) {
      throw std::invalid_argument("Two columns of one row bear the same name");
    }
  }
  return row;
}

SQHeavyTransaction::SQHeavyTransaction(SQHeavy& s, bool begin) : SQHeavyStatement(s) {
  if (begin) Begin();
}

void SQHeavyTransaction::Dispose() {
  try {
    Rollback();
  } catch (...) {
    // The engine rolls back what is open when the file closes.
  }
  SQHeavyStatement::Dispose();
}

Result SQHeavyTransaction::Run(bool isRunning, const char* query) {
  if (db_->isOrphan && !db_->throwIfFail) return Result::SQLITE_MISUSE;
  RequireDatabase();
  auto result = db_->Exec(query);
  if (result == Result::SQLITE_OK) isRunning_ = isRunning;
  return result;
}

Result SQHeavyTransaction::Begin() {
  return isRunning_ ? Result::SQLITE_OK : Run(true, "BEGIN EXCLUSIVE TRANSACTION;");
}
Result SQHeavyTransaction::Commit() {
  return isRunning_ ? Run(false, "COMMIT TRANSACTION;") : Result::SQLITE_ERROR;
}
Result SQHeavyTransaction::Rollback() {
  // The engine refuses only when it has rolled back by itself, so it is over either way.
  return std::exchange(isRunning_, false) ? Run(false, "ROLLBACK TRANSACTION;") : Result::SQLITE_ERROR;
}

SQHeavyStatement& SQHeavyTransaction::GetStatement(const std::string& query) {
  Prepare(query);
  return *this;
}

}
