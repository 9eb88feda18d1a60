#pragma once

// Refuses a change within a change of the same record: it would be lost, since the outer one stores what it
// read before. Whoever reads a record, lets callers work on it and stores it, holds one of these from before
// the reading:
//
//   RecordChange change("player", userId);

#include <cstdint>
#include <set>
#include <stdexcept>
#include <string_view>
#include <utility>

#include <fmt/format.h>

namespace server {

class RecordChange {
public:
  // `kind` is a literal. Throws logic_error while this thread has another one for the same record.
  RecordChange(std::string_view kind, int64_t id) : record_(kind, id) {
    if (!running_.insert(record_).second)
      throw std::logic_error(fmt::format("{} {} is changed within its own change", kind, id));
  }
  ~RecordChange() { running_.erase(record_); }
  RecordChange(const RecordChange&) = delete;
  RecordChange& operator=(const RecordChange&) = delete;

private:
  using Record = std::pair<std::string_view, int64_t>;

  const Record record_;
  // Changes by other threads wait for the database.
  static inline thread_local std::set<Record> running_;
};

}
