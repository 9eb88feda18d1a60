#include "server/State/Database.h"

#include <cerrno>
#include <fstream>
#include <system_error>
#include <utility>

#include <fmt/format.h>

#include "base/Log.h"

namespace server {

using QueltoSharp::SQHeavyValue;

// Counts every write anew, so it is rather an upper bound.
constexpr size_t MaxRecentBytes = 64 << 20;

static SQHeavyValue ToBlob(std::string_view bytes) { return SQHeavyValue::Blob(bytes.begin(), bytes.end()); }

DamagedDatabase::DamagedDatabase(const std::filesystem::path& file, std::string_view damage)
    : runtime_error(
          fmt::format("{} is damaged ({}). Put a backup in its place, or move it away with all files "
                      "that begin with its name: then a new world begins, with new players.",
                      file.string(), damage)) {}

// A new file gets its name once it is whole. So an empty one isn't new, but has lost what it held.
static void Make(const std::filesystem::path& path) {
  auto beside = path;
  beside += ".new";
  // What a start that was cut off, or a file that was moved away, has left behind would be taken for its own.
  for (auto* rest : {".new", ".new-journal", "-wal", "-shm"}) std::filesystem::remove(path.string() + rest);
  QueltoSharp::SQHeavy file;
  file.Open(beside.string());
  file.Exec("CREATE TABLE record (shelf TEXT, key BLOB, value BLOB, PRIMARY KEY (shelf, key)) WITHOUT ROWID");
  file.Close();
  std::filesystem::rename(beside, path);
}

Database::Database(const std::filesystem::path& file) : path(file) {
  try {
    Open();
  } catch (const QueltoSharp::SQHeavyException& error) {
    using enum QueltoSharp::SQHeavy::Result;
    // Errors in the statements come of tables that aren't there.
    if (error.ErrorCode == SQLITE_CORRUPT || error.ErrorCode == SQLITE_NOTADB ||
        error.ErrorCode == SQLITE_ERROR)
      throw DamagedDatabase(path, error.what());
    throw std::runtime_error(fmt::format("{} can't be opened: {}", path.string(), error.what()));
  }
}

void Database::Open() {
  if (!std::filesystem::exists(path)) Make(path);
  // SQLite wouldn't tell why a file can't be opened.
  if (!std::fstream(path))
    throw std::system_error(errno, std::generic_category(), path.string() + " can't be opened");
  if (std::filesystem::is_empty(path)) throw DamagedDatabase(path, "it is empty");
  file_.Open(path.string());
  // It holds what players have written to each other. The log beside it takes the same rights.
  std::filesystem::permissions(path,
                               std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
  // With a log beside the file a change costs one short write, and outlives the process that made it.
  file_.Exec("PRAGMA journal_mode = WAL");
  file_.Exec("PRAGMA synchronous = NORMAL");
  // Reads the whole file, which takes some 30 ms for each 10 MB.
  auto check = file_.CreateStatement("PRAGMA quick_check(1)").Exec();
  auto found = check.Rows[0].begin()->second.ToString();
  // The first line only names the file.
  if (found != "ok") throw DamagedDatabase(path, found.substr(found.rfind('\n') + 1));
  find_.emplace(file_, "SELECT value FROM record WHERE shelf = ? AND key = ?");
  all_.emplace(file_, "SELECT value FROM record WHERE shelf = ?");
  put_.emplace(file_, "REPLACE INTO record VALUES (?, ?, ?)");
  remove_.emplace(file_, "DELETE FROM record WHERE shelf = ? AND key = ?");
}

// What SQLite says of a failure names no file.
template <class Work> auto Database::Run(const Work& work) {
  try {
    return work();
  } catch (const QueltoSharp::SQHeavyException& error) {
    if (error.ErrorCode == QueltoSharp::SQHeavy::Result::SQLITE_CORRUPT)
      throw DamagedDatabase(path, error.what());
    throw std::runtime_error(fmt::format("{}: {}", path.string(), error.what()));
  }
}

std::string Database::PlaceOf(std::string_view shelf, std::string_view key) {
  return std::string(shelf).append(1, '\0').append(key);
}

void Database::Remember(std::string place, std::optional<std::string> record) {
  recentBytes_ += place.size() + (record ? record->size() : 0);
  if (recentBytes_ > MaxRecentBytes) {
    recent_.clear();
    recentBytes_ = 0;
  }
  recent_.insert_or_assign(std::move(place), std::move(record));
}

void Database::RememberChange(std::string place, std::optional<std::string> record) {
  if (isChanging_) changed_.push_back(place);
  Remember(std::move(place), std::move(record));
}

std::optional<std::string> Database::Find(std::string_view shelf, std::string_view key) {
  std::lock_guard lock(mutex_);
  auto place = PlaceOf(shelf, key);
  if (auto found = recent_.find(place); found != recent_.end()) return found->second;
  find_->Values = {std::string(shelf), ToBlob(key)};
  auto result = Run([this] { return find_->Exec(); });
  std::optional<std::string> record;
  if (!result.Rows.empty()) {
    auto& value = result.Rows[0].At("value").AsBlob();
    record.emplace(value.begin(), value.end());
  }
  Remember(std::move(place), record);
  return record;
}

std::vector<std::string> Database::All(std::string_view shelf) {
  std::lock_guard lock(mutex_);
  all_->Values = {std::string(shelf)};
  std::vector<std::string> records;
  for (auto result = Run([&] { return all_->Exec(); }); auto& row : result.Rows) {
    auto& value = row.At("value").AsBlob();
    records.emplace_back(value.begin(), value.end());
  }
  return records;
}

void Database::Put(std::string_view shelf, std::string_view key, std::string_view record) {
  std::lock_guard lock(mutex_);
  put_->Values = {std::string(shelf), ToBlob(key), ToBlob(record)};
  Run([this] { return put_->Exec(); });
  RememberChange(PlaceOf(shelf, key), std::string(record));
}

void Database::Remove(std::string_view shelf, std::string_view key) {
  std::lock_guard lock(mutex_);
  remove_->Values = {std::string(shelf), ToBlob(key)};
  Run([this] { return remove_->Exec(); });
  RememberChange(PlaceOf(shelf, key), std::nullopt);
}

Database::Turn::Turn(Database& database)
    : database_(database), hold_(database), isOutermost_(!database.isChanging_) {
  if (!isOutermost_) return;
  database_.Run([&] { return database_.file_.Exec("BEGIN IMMEDIATE"); });
  database_.isChanging_ = true;
}

void Database::Turn::Keep() {
  if (isOutermost_) database_.Run([&] { return database_.file_.Exec("COMMIT"); });
  isKept_ = true;
}

Database::Turn::~Turn() {
  if (!isOutermost_) return;
  database_.isChanging_ = false;
  auto changed = std::exchange(database_.changed_, {});
  if (isKept_) return;
  for (auto& place : changed) database_.recent_.erase(place);
  try {
    database_.file_.Exec("ROLLBACK");
  } catch (...) {
    base::Log::CurrentException("undoing a change");
  }
}

}
