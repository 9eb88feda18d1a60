#pragma once

#include <string>
#include <string_view>

#include "base/Time.h"
#include "tools/pack/World.h"

namespace pack {

// "2026-04-01", "2026-04-01 19:00", "today" or "today+14". Throws std::logic_error.
base::DateTime ReadTime(std::string_view text, base::DateTime today);

// Fills the columns of typed rows from what is written. Series are taken apart, keys become ids.
class RowReader {
public:
  using Tables = std::map<std::string, World::Table, std::less<>>;

  RowReader(const Tables& tables, World::Table& table, base::DateTime today, Problems& problems)
      : tables_(tables), table_(table), today_(today), problems_(problems) {}

  void ReadAll();

private:
  void Read(void* row, const TextRow& source, int64_t number);
  void Set(void* row, std::string_view column, const Cell& cell, int64_t number);
  void SetSeries(void* row, std::string_view columns, const Cell& cell);
  void SetColumn(void* row, const Column& column, std::string_view value, int line);

  // The id behind a readable key, by the rule of its column.
  bool FindKey(const void* row, const Column& column, std::string_view key, int64_t& id) const;
  bool IsBoard(const Column& column) const;
  void Fail(int line, std::string reason) {
    problems_.push_back({table_.text.file, line, std::move(reason)});
  }

  const Tables& tables_;
  World::Table& table_;
  base::DateTime today_;
  Problems& problems_;
};

}
