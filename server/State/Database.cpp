#include "server/State/Database.h"

#include "base/Log.h"

namespace server {

using QueltoSharp::SQHeavyValue;

static SQHeavyValue ToBlob(std::string_view bytes) { return SQHeavyValue::Blob(bytes.begin(), bytes.end()); }

Database::Database(const std::filesystem::path& file) {
  file_.Open(file.string());
  // With a log beside the file a change costs one short write, and outlives the process that made it.
  file_.Exec("PRAGMA journal_mode = WAL");
  file_.Exec("PRAGMA synchronous = NORMAL");
  file_.Exec("CREATE TABLE IF NOT EXISTS record (shelf TEXT, key BLOB, value BLOB, PRIMARY KEY (shelf, key))"
             " WITHOUT ROWID");
  find_.emplace(file_, "SELECT value FROM record WHERE shelf = ? AND key = ?");
  put_.emplace(file_, "REPLACE INTO record VALUES (?, ?, ?)");
  remove_.emplace(file_, "DELETE FROM record WHERE shelf = ? AND key = ?");
}

std::optional<std::string> Database::Find(std::string_view shelf, std::string_view key) {
  std::lock_guard lock(mutex_);
  find_->Values = {std::string(shelf), ToBlob(key)};
  auto result = find_->Exec();
  if (result.Rows.empty()) return std::nullopt;
  auto& value = result.Rows[0].At("value").AsBlob();
  return std::string(value.begin(), value.end());
}

void Database::Put(std::string_view shelf, std::string_view key, std::string_view record) {
  std::lock_guard lock(mutex_);
  put_->Values = {std::string(shelf), ToBlob(key), ToBlob(record)};
  put_->Exec();
}

void Database::Remove(std::string_view shelf, std::string_view key) {
  std::lock_guard lock(mutex_);
  remove_->Values = {std::string(shelf), ToBlob(key)};
  remove_->Exec();
}

Database::Turn::Turn(Database& database)
    : database_(database), lock_(database.mutex_), isOutermost_(!database.isChanging_) {
  if (!isOutermost_) return;
  database_.file_.Exec("BEGIN IMMEDIATE");
  database_.isChanging_ = true;
}

void Database::Turn::Keep() {
  if (isOutermost_) database_.file_.Exec("COMMIT");
  isKept_ = true;
}

Database::Turn::~Turn() {
  if (!isOutermost_) return;
  database_.isChanging_ = false;
  if (isKept_) return;
  try {
    database_.file_.Exec("ROLLBACK");
  } catch (...) {
    base::Log::CurrentException("undoing a change");
  }
}

}
