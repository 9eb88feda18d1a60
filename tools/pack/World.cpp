#include "tools/pack/World.h"

#include <algorithm>

#include <fmt/format.h>

#include "base/Home.h"
#include "base/ParseNumber.h"
#include "base/Utf.h"
#include "tools/pack/RowReader.h"

namespace pack {

static bool IsIdIn(const TextTable& table, int64_t id) {
  return std::ranges::any_of(table.rows, [&](auto& row) { return row.id <= id && id < row.id + row.count; });
}

int World::Table::LineOf(std::size_t row, const Column& column) const {
  auto& source = *sources[row];
  bool isSeries = column.series != column.name;
  for (auto& [name, cell] : source.cells) {
    if (name == column.name || (isSeries && name.find(column.series) != std::string::npos)) return cell.line;
  }
  return source.line;
}

World World::Read(const std::filesystem::path& folder, base::DateTime today, Problems& problems) {
  std::vector<std::filesystem::path> files;
  for (auto& entry : std::filesystem::directory_iterator(folder)) {
    if (entry.path().extension() == ".txt") files.push_back(entry.path());
  }
  std::sort(files.begin(), files.end());
  std::vector<TextTable> texts;
  for (auto& file : files) texts.push_back(ReadTableText(file.string(), base::ReadFile(file), problems));
  return World(std::move(texts), today, problems);
}

World::World(std::vector<TextTable> texts, base::DateTime today, Problems& problems) {
  for (auto& rows : MakeTables()) {
    auto name = rows->Name();
    tables_[name].rows = std::move(rows);
  }
  for (auto& text : texts) {
    auto found = tables_.find(text.name);
    if (found == tables_.end()) {
      problems.push_back({text.file, 1, "no table has this name"});
      continue;
    }
    found->second.text = std::move(text);
  }
  // The ids of all rows before the first column is read: tables refer to each other in all directions.
  for (auto& [name, table] : tables_) {
    std::size_t place = 0;
    std::map<int64_t, int> lines;
    for (auto& row : table.text.rows) {
      if (!row.key.empty()) table.keys.emplace(row.key, row.id);
      for (int64_t id = row.id; id < row.id + row.count; ++id) {
        auto [owner, isNew] = lines.emplace(id, row.line);
        table.places.emplace(id, place++);
        if (isNew) continue;
        int64_t free = id;
        while (IsIdIn(table.text, free)) ++free;
        problems.push_back(
            {table.text.file, row.line,
             fmt::format("the id {} is taken by line {}; {} is free", id, owner->second, free)});
      }
    }
  }
  for (auto& [name, table] : tables_) RowReader(tables_, table, today, problems).ReadAll();
}

std::string World::KeyOf(std::string_view table, int64_t id) const {
  auto& rows = Of(table);
  auto place = rows.places.find(id);
  return place == rows.places.end() ? "" : rows.sources[place->second]->key;
}

double WidthOf(std::string_view text) {
  double width = 0;
  for (char32_t letter : base::ToUtf32(text)) width += letter < 0x1100 ? 0.5 : 1;
  return width;
}

int64_t IdIn(const std::string& text) { return base::ParseNumber<int64_t>(text).value_or(0); }

}
