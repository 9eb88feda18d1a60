/*
 * Fills typed rows from the cells of the text tables. Each written row becomes one or more typed
 * rows; its cells go to single columns or are spread over a numbered series, and both ways end in
 * SetColumn, which converts by column type. Where a number is expected but a word stands, the
 * rules tell in which table to look for that key. The keys of all tables must therefore be known
 * before ReadAll runs. Faults are collected with their line and reading goes on, so one run
 * reports many of them.
 */
#include "tools/pack/RowReader.h"

#include <algorithm>
#include <limits>

#include <fmt/format.h>
#include <fmt/ranges.h>

#include "base/ParseNumber.h"
#include "base/Utf.h"
#include "tools/pack/Rules.h"

namespace pack {

namespace {

// On failure the value stays as it was.
template <class T> bool Parse(std::string_view text, T& value) {
  auto number = base::ParseNumber<T>(text);
  if (number) value = *number;
  return number.has_value();
}

std::vector<std::string> Parts(std::string_view text, std::string_view separator) {
  // Empty parts are dropped, so "1,,2" gives two parts and can't be used to leave a place open.
  std::vector<std::string> parts;
  for (auto& part : base::Split(text, separator)) {
    if (auto trimmed = base::Trim(part); !trimmed.empty()) parts.emplace_back(trimmed);
  }
  return parts;
}

std::string Numbered(std::string_view column, std::string_view number) {
  std::string name(column);
  if (auto at = name.find('#'); at != std::string::npos) name.replace(at, 1, number);
  return name;
}

// "20, 24, 29" and "1..3" are dealt to the rows of a group, anything else goes to all of them.
std::string Dealt(const std::string& value, int64_t number) {
  // An empty result means that the values ran out: for "20, 24, 29" row 1 gets "24" and row 3
  // nothing. Rows count from 0.
  if (value.find(',') != std::string::npos) {
    auto parts = Parts(value, ",");
    return number < int64_t(parts.size()) ? parts[std::size_t(number)] : "";
  }
  int64_t from = 0, to = 0;
  auto dots = value.find("..");
  if (dots != std::string::npos && Parse(std::string_view(value).substr(0, dots), from) &&
      Parse(std::string_view(value).substr(dots + 2), to)) {
    return from + number <= to ? std::to_string(from + number) : "";
  }
  return value;
}

// Lines of cells, the far row first, become "cell,cell/cell,cell" from the near row on.
std::string StoredBoard(std::string_view value) {
  std::string stored;
  auto lines = Parts(value, "\n");
  for (auto line = lines.rbegin(); line != lines.rend(); ++line) {
    if (!stored.empty()) stored += '/';
    stored += fmt::format("{}", fmt::join(Parts(*line, " "), ","));
  }
  return stored;
}

}

bool RowReader::IsBoard(const Column& column) const {
  return std::any_of(Rules().begin(), Rules().end(), [&](const Rule& rule) {
    return rule.kind == Rule::Board && rule.table == table_.rows->Name() && rule.column == column.name;
  });
}

void RowReader::ReadAll() {
  for (auto& source : table_.text.rows) {
    for (int64_t i = 0; i < source.count; ++i) {
      void* row = table_.rows->Add();
      // Keeps sources in step with the rows, one entry for each. The entries are addresses, so the
      // text rows must not move afterwards.
      table_.sources.push_back(&source);
      Read(row, source, i);
    }
  }
}

void RowReader::Read(void* row, const TextRow& source, int64_t number) {
  auto& id = table_.rows->Columns().front();
  // A group takes consecutive ids: id 100 with a count of 3 gives 100, 101 and 102.
  SetColumn(row, id, std::to_string(source.id + number), source.line);
  // Texts first: the type of a content is needed to find the content by its key.
  for (bool texts : {true, false}) {
    for (auto& [column, cell] : source.cells) {
      bool isSeries = column.find('#') != std::string::npos;
      // A series has no single column and so counts as no text, which puts it in the second pass.
      auto* known = isSeries ? nullptr : table_.rows->Find(column);
      bool isText = known && known->type == ColumnType::Text;
      if (isText != texts) continue;
      if (isSeries) {
        SetSeries(row, column, cell);
      } else if (!known) {
        // Told for the first row only, as the whole group shares the cell.
        if (number == 0) Fail(cell.line, fmt::format("{} has no column {}", table_.text.name, column));
      } else if (isText || source.count == 1) {
        // Texts are never dealt, so they may contain commas.
        SetColumn(row, *known, cell.value, cell.line);
      } else if (auto value = Dealt(cell.value, number); !value.empty()) {
        SetColumn(row, *known, value, cell.line);
      } else {
        Fail(cell.line, fmt::format("{} rows, but fewer values for {}", source.count, column));
        return;
      }
    }
  }
}

void RowReader::SetSeries(void* row, std::string_view columns, const Cell& cell) {
  auto names = Parts(columns, " ");
  auto groups = Parts(cell.value, ",");
  // "5, 7..." and "5, 7, ..." both repeat the 7 to the end of the series: with four columns the
  // row gets 5, 7, 7, 7.
  bool repeats = !groups.empty() && groups.back().ends_with("...");
  if (repeats) {
    auto last = groups.back().substr(0, groups.back().size() - 3);
    groups.pop_back();
    if (!base::Trim(last).empty()) groups.emplace_back(base::Trim(last));
    if (groups.empty()) return Fail(cell.line, "nothing to repeat before ...");
  }
  // Most series begin at 1, some at 2.
  int start = 0;
  while (start < 10 && !table_.rows->Find(Numbered(names[0], std::to_string(start)))) ++start;
  if (start == 10) return Fail(cell.line, fmt::format("{} has no series {}", table_.text.name, names[0]));
  for (std::size_t i = 0; i < groups.size() || repeats; ++i) {
    auto number = std::to_string(start + int(i));
    // The first name alone decides where the series ends. A repeating series stops there quietly,
    // while a written value without a column is a fault.
    if (!table_.rows->Find(Numbered(names[0], number))) {
      if (!repeats) Fail(cell.line, fmt::format("{} has only {} of {}", table_.text.name, i, names[0]));
      return;
    }
    auto values = Parts(groups[std::min(i, groups.size() - 1)], " ");
    if (values.size() != names.size()) {
      // The index is within the groups even when repeating, because the last group is checked at
      // its own place before it is used again.
      return Fail(cell.line, fmt::format("\"{}\" should have {} values", groups[i], names.size()));
    }
    // Columns are set in the order of the heading, so "content#Type content#Id" must name the type
    // first if the id is written as a key.
    for (std::size_t k = 0; k < names.size(); ++k) {
      auto* column = table_.rows->Find(Numbered(names[k], number));
      if (!column) return Fail(cell.line, fmt::format("{} has no column {}", table_.text.name, names[k]));
      SetColumn(row, *column, values[k], cell.line);
    }
  }
}

void RowReader::SetColumn(void* row, const Column& column, std::string_view value, int line) {
  if (column.type == ColumnType::Text) {
    int64_t id = 0;
    // A number is kept as written, and only other text is tried as a key. Text that is no key
    // either is not a fault here.
    bool isKey = !Parse(value, id) && FindKey(row, column, value, id);
    Field<base::Text>(row, column) = isKey             ? std::to_string(id)
                                     : IsBoard(column) ? StoredBoard(value)
                                                       : std::string(value);
  } else if (column.type == ColumnType::Bool) {
    if (value != "true" && value != "false")
      Fail(line, fmt::format("{} is true or false, not {}", column.name, value));
    Field<bool>(row, column) = value == "true";
  } else if (column.type == ColumnType::Time) {
    try {
      Field<base::DateTime>(row, column) = ReadTime(value, today_);
    } catch (const std::exception&) {
      Fail(line, fmt::format("{}: {} is no date; expected 2026-04-01 19:00, today or today+14", column.name,
                             value));
    }
  } else {
    int64_t number = 0;
    // Numbers win over keys, so a key made of digits alone is never looked up.
    if (!Parse(value, number) && !FindKey(row, column, value, number)) {
      return Fail(line, fmt::format("{}: {} is neither a number nor the key of a row", column.name, value));
    }
    if (column.type == ColumnType::Int64) {
      Field<int64_t>(row, column) = number;
    } else if (number == int32_t(number)) {
      // Reached only if the number survives the cast: 3000000000 would become -1294967296 and is
      // reported instead.
      Field<int32_t>(row, column) = int32_t(number);
    } else {
      Fail(line, fmt::format("{}: {} is too large", column.name, value));
    }
  }
}

bool RowReader::FindKey(const void* row, const Column& column, std::string_view key, int64_t& id) const {
  // Takes the series number out of the name: "content2Id" gives "2", with which "content#Type"
  // becomes "content2Type", the column that holds the type for this id.
  auto digits = column.name.substr(std::min(column.name.find_first_of("0123456789"), column.name.size()));
  digits = digits.substr(0, digits.find_first_not_of("0123456789"));
  for (auto& rule : Rules()) {
    if (rule.table != table_.rows->Name() || rule.column != column.series) continue;
    std::string_view target = rule.what;
    if (rule.kind == Rule::Content) {
      target = ContentTarget(Rows::Text(row, *table_.rows->Find(Numbered(rule.what, digits)))).value_or("");
    } else if (rule.kind > Rule::Content) {
      continue;
    }
    // Only the table matters here, so "LevelTable.groupId" is cut to "LevelTable". A type without
    // a target leaves an empty name, and the lookup fails.
    auto table = tables_.find(target.substr(0, target.find('.')));
    if (table == tables_.end()) return false;
    auto found = table->second.keys.find(std::string(key));
    if (found != table->second.keys.end()) return id = found->second, true;
  }
  return false;
}

// Times are UTC, as they are stored.
base::DateTime ReadTime(std::string_view text, base::DateTime today) {
  auto words = Parts(text, " ");
  base::DateTime time;
  int days = 0;
  // An empty text has no first word, and at() then throws a logic_error as the header promises.
  if (words.at(0).starts_with("today")) {
    auto shift = std::string_view(words[0]).substr(5);
    if (shift.starts_with('+')) shift.remove_prefix(1);
    if (!shift.empty() && !Parse(shift, days)) throw std::invalid_argument("days");
    // The time of day is cut off first, so "today+14 19:00" means 19:00 whenever the packer runs.
    // A negative shift such as "today-3" goes back.
    time = today.Date() + base::TimeSpan::Make(days, 0, 0);
  } else {
    int year = 0, month = 0, day = 0;
    auto parts = Parts(words[0], "-");
    if (parts.size() != 3 || !Parse(parts[0], year) || !Parse(parts[1], month) || !Parse(parts[2], day)) {
      throw std::invalid_argument("date");
    }
    time = base::DateTime(year, month, day);
  }
  if (words.size() > 1) {
    int hour = 0, minute = 0;
    auto parts = Parts(words[1], ":");
    if (words.size() > 2 || parts.size() != 2 || !Parse(parts[0], hour) || !Parse(parts[1], minute) ||
        hour > 23 || minute > 59 || hour < 0 || minute < 0) {
      throw std::invalid_argument("time");
    }
    time = time + base::TimeSpan::Make(0, hour, minute);
  }
  return time.WithKind(base::DateTimeKind::Utc);
}

}
