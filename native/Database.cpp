/*
 * Lays a thin C interface over SQLite: handles are SQLite's own pointers under other types, and
 * results are its own codes. The path runs from an optional key made by SQH_CreateKey through
 * SQH_Open to SQH_Prepare, then binding, stepping and reading columns, with SQH_Reset before
 * another run. Statements have to be finalized before SQH_Close. Null handles are answered here,
 * except where SQLite itself takes null as nothing to do.
 */
#include <openssl/crypto.h>

#include <array>
#include <cstring>
#include <filesystem>
#include <string>

#include "native/Try.h"
#include "native/api/Entries.h"
#include "native/ciphers/KeyContext.h"

// Its macros bear the names of our results, so it comes last.
#define SQLITE_HAS_CODEC
#include <sqlite3.h>

namespace native {

// A key as the engine takes it: "x'…'" with 64 hexadecimal digits.
class DatabaseKey {
public:
  // The letter, two quotes and 64 digits make 67. No zero follows, so the size has to travel with
  // the text.
  std::array<char, 67> text;
  // A plain memset just before the memory goes could be optimised away; this call is not.
  ~DatabaseKey() { OPENSSL_cleanse(text.data(), text.size()); }
};

namespace {

// The handles are the engine's own.
sqlite3* Raw(Database* database) { return reinterpret_cast<sqlite3*>(database); }
sqlite3_stmt* Raw(Statement* statement) { return reinterpret_cast<sqlite3_stmt*>(statement); }

// Bound bytes are copied at once, so their memory may go at once.
SqlResult Released(int result, SQH_DESTRUCTOR release, const void* bytes) {
  // Runs whatever `result` says, so a failed bind gives the bytes back as well.
  if (release) release(const_cast<void*>(bytes));
  return SqlResult(result);
}

}

// The key depends on the caller's key, the vector and the purpose text; changing any of them shuts
// out databases written before. The result goes back through SQH_DisposeKey.
CryptoResult SQH_CreateKey(const KeyContext* key, const uint8_t* vector, int32_t length,
                           DatabaseKey** databaseKey) {
  if (!databaseKey) return CryptoResult::FAILED;
  *databaseKey = nullptr;
  if (!key || !key->key.IsSet()) return CryptoResult::INVALID_KEY;
  if (!vector || length != int32_t(KeyContext::VectorSize)) return CryptoResult::INVALID_IV;
  return Try(CryptoResult::ALLOC_FAILED, [&] {
    constexpr std::string_view purpose = "SQL";
    std::array<uint8_t, 32> bytes;
    if (!DeriveKey(key->key.Get(), {vector, size_t(length)},
                   {reinterpret_cast<const uint8_t*>(purpose.data()), purpose.size()}, bytes)) {
      return CryptoResult::FAILED;
    }
    // Nothing after this allocation can throw, so the plain pointer can't get lost before it is
    // handed over.
    auto* made = new DatabaseKey;
    char* text = made->text.data();
    *text++ = 'x', *text++ = '\'';
    // The high half comes first: 0xA7 is written as "a7". The 32 bytes fill places 2 to 65, and
    // the closing quote takes place 66.
    for (uint8_t byte : bytes)
      *text++ = "0123456789abcdef"[byte >> 4], *text++ = "0123456789abcdef"[byte & 15];
    *text = '\'';
    OPENSSL_cleanse(bytes.data(), bytes.size());
    *databaseKey = made;
    return CryptoResult::OK;
  });
}
void SQH_DisposeKey(DatabaseKey* key) { delete key; }

// The handle is handed out even when opening fails, so that SQH_ErrMsg can tell why; the caller
// has to close it in that case, too.
SqlResult SQH_Open(const char16_t* path, const DatabaseKey* key, Database** database) {
  if (!database) return SqlResult(SQLITE_MISUSE);
  *database = nullptr;
  if (!path) return SqlResult(SQLITE_MISUSE);
  return Try(SqlResult(SQLITE_NOMEM), [&] {
    sqlite3* opened = nullptr;
    // The path object turns UTF-16 into the string that SQLite takes and lives until the call
    // returns. A file that isn't there is created.
    int result = sqlite3_open_v2(std::filesystem::path(path).c_str(), &opened,
                                 SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE, nullptr);
    *database = reinterpret_cast<Database*>(opened);
    // The key has to be set before anything reads the file, hence between opening and the first
    // query.
    if (result == SQLITE_OK && key) result = sqlite3_key(opened, key->text.data(), int(key->text.size()));
    // The engine looks at a file when it first needs it; a wrong key or another kind of file shall show now.
    if (result == SQLITE_OK)
      result = sqlite3_exec(opened, "SELECT count(*) FROM sqlite_master", nullptr, nullptr, nullptr);
    return SqlResult(result);
  });
}
// While statements are still unfinalized, SQLite answers SQLITE_BUSY and the database stays open.
SqlResult SQH_Close(Database* database) { return SqlResult(sqlite3_close(Raw(database))); }

// The engine takes a missing handle for a lack of memory.
SqlResult SQH_Errcode(Database* database) {
  return SqlResult(database ? sqlite3_errcode(Raw(database)) : SQLITE_MISUSE);
}
// The low byte is the plain code: 2067, a broken UNIQUE rule, is 8 * 256 + 19, and 19 is
// SQLITE_CONSTRAINT.
SqlResultEx SQH_ExtendErrcode(Database* database) {
  return SqlResultEx(database ? sqlite3_extended_errcode(Raw(database)) : SQLITE_MISUSE);
}
// The text belongs to SQLite and may change with the next call on this database; it must not go to
// SQH_Free.
const char* SQH_ErrMsg(Database* database) {
  return database ? sqlite3_errmsg(Raw(database)) : "The database is not open";
}
// For the error text of SQH_Exec, which comes from SQLite's own allocator.
void SQH_Free(void* memory) { sqlite3_free(memory); }

SqlResult SQH_Exec(Database* database, const char* sql, SQH_EXEC_CALLBACK callback, void* client,
                   char** error) {
  // Cleared before the checks, so the caller may free it after any outcome.
  if (error) *error = nullptr;
  if (!database || !sql) return SqlResult(SQLITE_MISUSE);
  return SqlResult(sqlite3_exec(Raw(database), sql, callback, client, error));
}

SqlResult SQH_Prepare(Database* database, const char* sql, Statement** statement) {
  if (!statement) return SqlResult(SQLITE_MISUSE);
  *statement = nullptr;
  if (!database || !sql) return SqlResult(SQLITE_MISUSE);
  // Compiles up to the end of the first statement and drops the rest of the text unseen. Text
  // without a statement, such as a mere comment, gives OK and a null statement.
  return SqlResult(
      sqlite3_prepare_v2(Raw(database), sql, -1, reinterpret_cast<sqlite3_stmt**>(statement), nullptr));
}
// Success is SQLITE_ROW while there is a row to read and SQLITE_DONE at the end, not SQLITE_OK.
SqlResult SQH_Step(Statement* statement) {
  return SqlResult(statement ? sqlite3_step(Raw(statement)) : SQLITE_MISUSE);
}
// The engine keeps what was bound; the next run shall not see it.
SqlResult SQH_Reset(Statement* statement) {
  if (!statement) return SqlResult(SQLITE_MISUSE);
  // Repeats the error of the last step, if it had one; that doesn't mean that the reset failed.
  int result = sqlite3_reset(Raw(statement));
  sqlite3_clear_bindings(Raw(statement));
  return SqlResult(result);
}
void SQH_Finalize(Statement* statement) { sqlite3_finalize(Raw(statement)); }

// Parameters count from 1, whereas columns count from 0.
SqlResult SQH_BindBlob64(Statement* statement, int32_t index, const uint8_t* bytes, uint64_t size,
                         SQH_DESTRUCTOR release) {
  if (!statement) return SqlResult(SQLITE_MISUSE);
  // No bytes are still a blob; a null pointer would make it a null.
  int result = size == 0 ? sqlite3_bind_zeroblob(Raw(statement), index, 0)
                         : sqlite3_bind_blob64(Raw(statement), index, bytes, size, SQLITE_TRANSIENT);
  return Released(result, release, bytes);
}
SqlResult SQH_BindBlob(Statement* statement, int32_t index, const uint8_t* bytes, int32_t size,
                       SQH_DESTRUCTOR release) {
  // Checked before the cast, which would turn -1 into 2^64 - 1.
  return size < 0 ? SqlResult(SQLITE_TOOBIG)
                  : SQH_BindBlob64(statement, index, bytes, uint64_t(size), release);
}
SqlResult SQH_BindText(Statement* statement, int32_t index, const char* text, int32_t size,
                       SQH_DESTRUCTOR release) {
  if (!statement) return SqlResult(SQLITE_MISUSE);
  // SQLite would read a negative size as "up to the zero"; here the size in bytes must be given.
  if (size < 0) return SqlResult(SQLITE_TOOBIG);
  return Released(sqlite3_bind_text(Raw(statement), index, text, size, SQLITE_TRANSIENT), release, text);
}
SqlResult SQH_BindDouble(Statement* statement, int32_t index, double value) {
  return SqlResult(statement ? sqlite3_bind_double(Raw(statement), index, value) : SQLITE_MISUSE);
}
SqlResult SQH_BindInt(Statement* statement, int32_t index, int32_t value) {
  return SQH_BindInt64(statement, index, value);
}
SqlResult SQH_BindInt64(Statement* statement, int32_t index, int64_t value) {
  return SqlResult(statement ? sqlite3_bind_int64(Raw(statement), index, value) : SQLITE_MISUSE);
}
SqlResult SQH_BindNull(Statement* statement, int32_t index) {
  return SqlResult(statement ? sqlite3_bind_null(Raw(statement), index) : SQLITE_MISUSE);
}

int32_t SQH_ColumnCount(Statement* statement) { return statement ? sqlite3_column_count(Raw(statement)) : 0; }
const char* SQH_ColumnName(Statement* statement, int32_t column) {
  return statement ? sqlite3_column_name(Raw(statement), column) : nullptr;
}
SqlType SQH_ColumnType(Statement* statement, int32_t column) {
  return statement ? SqlType(sqlite3_column_type(Raw(statement), column)) : SqlType::Null;
}
int32_t SQH_ColumnBytes(Statement* statement, int32_t column) {
  return statement ? sqlite3_column_bytes(Raw(statement), column) : 0;
}
// An empty blob gives null just as a NULL does; SQH_ColumnType tells them apart. The pointer holds
// only until the statement is stepped, reset or finalized, or the column is converted.
const uint8_t* SQH_ColumnBlob(Statement* statement, int32_t column) {
  return statement ? static_cast<const uint8_t*>(sqlite3_column_blob(Raw(statement), column)) : nullptr;
}
const char* SQH_ColumnText(Statement* statement, int32_t column) {
  return statement ? reinterpret_cast<const char*>(sqlite3_column_text(Raw(statement), column)) : nullptr;
}
double SQH_ColumnDouble(Statement* statement, int32_t column) {
  return statement ? sqlite3_column_double(Raw(statement), column) : 0;
}
int32_t SQH_ColumnInt(Statement* statement, int32_t column) {
  // Keeps the low 32 bits: 4294967297 is read as 1.
  return int32_t(SQH_ColumnInt64(statement, column));
}
int64_t SQH_ColumnInt64(Statement* statement, int32_t column) {
  return statement ? sqlite3_column_int64(Raw(statement), column) : 0;
}

}
