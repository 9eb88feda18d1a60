#include "tools/pack/TableText.h"

#include <algorithm>
#include <optional>

#include <fmt/format.h>

#include "base/ParseNumber.h"
#include "base/Utf.h"

namespace pack {

std::string Problem::Text() const { return fmt::format("{}:{}: {}", file, line, reason); }

namespace {

constexpr std::string_view Blanks = " \t\r";

std::vector<std::string_view> Words(std::string_view text) {
  std::vector<std::string_view> words;
  for (text = base::Trim(text); !text.empty(); text = base::Trim(text)) {
    auto end = std::min(text.find_first_of(Blanks), text.size());
    words.push_back(text.substr(0, end));
    text.remove_prefix(end);
  }
  return words;
}

// "\n" is a line break, a backslash before anything else is dropped.
std::string Unescaped(std::string_view text) {
  std::string value;
  for (std::size_t i = 0; i < text.size(); ++i) {
    if (text[i] == '\\' && i + 1 < text.size()) {
      ++i;
      value += text[i] == 'n' ? '\n' : text[i];
    } else {
      value += text[i];
    }
  }
  return value;
}

std::vector<std::string_view> GridCells(std::string_view line) {
  std::vector<std::string_view> cells;
  std::size_t start = 1;
  for (std::size_t i = 1; i < line.size(); ++i) {
    if (line[i] == '\\') {
      ++i;
    } else if (line[i] == '|') {
      cells.push_back(base::Trim(line.substr(start, i - start)));
      start = i + 1;
    }
  }
  return cells;
}

class Reader {
public:
  Reader(const std::string& file, Problems& problems) : problems_(problems) {
    table_.file = file;
    table_.name = std::filesystem::path(file).stem().string();
  }

  TextTable Read(std::string_view text) {
    while (!text.empty()) {
      auto end = std::min(text.find('\n'), text.size());
      ++line_;
      Line(text.substr(0, end));
      text.remove_prefix(std::min(end + 1, text.size()));
    }
    return std::move(table_);
  }

private:
  void Line(std::string_view line) {
    auto content = base::Trim(line);
    if (content.starts_with('#')) return;
    if (content.empty()) {
      last_ = nullptr;
      inGrid_ = false;
    } else if (Blanks.find(line[0]) != std::string_view::npos && last_) {
      last_->value += '\n' + Unescaped(content);
    } else if (content[0] == '[') {
      Head(content);
    } else if (content[0] == '|') {
      GridLine(content);
    } else {
      Assignment(content);
    }
  }

  void Head(std::string_view content) {
    inGrid_ = false, last_ = nullptr, target_ = nullptr;
    if (content.back() != ']') return Fail("the row's head lacks its ]");
    auto words = Words(content.substr(1, content.size() - 2));
    if (words.size() == 1 && words[0] == "*") {
      shared_.clear();
      target_ = &shared_;
      return;
    }
    TextRow row = NewRow();
    if (words.size() >= 2 && words[words.size() - 2] == "like") {
      Copy(row, words.back());
      words.resize(words.size() - 2);
    }
    for (auto word : words) {
      auto dots = word.find("..");
      auto first = base::ParseNumber<int64_t>(word.substr(0, dots));
      if (!first) {
        if (!row.key.empty()) return Fail("a row has one key and one id");
        row.key = word;
        continue;
      }
      auto last = dots == std::string_view::npos ? first : base::ParseNumber<int64_t>(word.substr(dots + 2));
      if (!last || *last < *first) return Fail(fmt::format("{} is no range of ids", word));
      row.id = *first, row.count = *last - *first + 1;
    }
    Add(std::move(row));
    target_ = &table_.rows.back().cells;
  }

  void Assignment(std::string_view content) {
    if (!target_) return Fail("a column needs a row: begin one with [key id]");
    auto equals = content.find('=');
    if (equals == std::string_view::npos) return Fail("expected: column = value");
    last_ = &Put(*target_, base::Trim(content.substr(0, equals)),
                 Unescaped(base::Trim(content.substr(equals + 1))));
  }

  void GridLine(std::string_view content) {
    last_ = nullptr, target_ = nullptr;
    auto cells = GridCells(content);
    if (!inGrid_) {
      inGrid_ = true;
      columns_.assign(cells.begin(), cells.end());
      return;
    }
    if (cells.size() != columns_.size()) {
      return Fail(fmt::format("{} cells under {} columns", cells.size(), columns_.size()));
    }
    TextRow row = NewRow();
    auto like = std::find(columns_.begin(), columns_.end(), "like");
    if (like != columns_.end()) Copy(row, cells[std::size_t(like - columns_.begin())]);
    for (std::size_t i = 0; i < cells.size(); ++i) {
      if (columns_[i] == "like") continue;
      if (columns_[i] == "key") {
        row.key = cells[i];
      } else if (columns_[i] == "id") {
        auto id = base::ParseNumber<int64_t>(cells[i]);
        if (!id) return Fail(fmt::format("{} is no id", cells[i]));
        row.id = *id;
      } else if (!cells[i].empty()) {
        Put(row.cells, columns_[i], Unescaped(cells[i]));
      }
    }
    Add(std::move(row));
  }

  TextRow NewRow() const {
    TextRow row;
    row.line = line_;
    row.cells = shared_;
    return row;
  }
  void Copy(TextRow& row, std::string_view key) {
    auto model = places_.find(std::string(key));
    if (model == places_.end()) return Fail(fmt::format("no row above is called {}", key));
    row.cells = table_.rows[model->second].cells;
  }
  void Add(TextRow row) {
    if (!row.key.empty() && !places_.try_emplace(row.key, table_.rows.size()).second) {
      Fail(fmt::format("two rows are called {}", row.key));
    }
    table_.rows.push_back(std::move(row));
  }
  Cell& Put(std::vector<std::pair<std::string, Cell>>& cells, std::string_view column, std::string value) {
    for (auto& [name, cell] : cells) {
      if (name == column) return cell = {std::move(value), line_};
    }
    cells.emplace_back(column, Cell{std::move(value), line_});
    return cells.back().second;
  }
  void Fail(std::string reason) { problems_.push_back({table_.file, line_, std::move(reason)}); }

  Problems& problems_;
  TextTable table_;
  std::map<std::string, std::size_t> places_;
  std::vector<std::pair<std::string, Cell>> shared_;
  int line_ = 0;

  // Where assignments go, and the value that an indented line continues.
  std::vector<std::pair<std::string, Cell>>* target_ = nullptr;
  Cell* last_ = nullptr;
  bool inGrid_ = false;
  std::vector<std::string> columns_;
};

}

TextTable ReadTableText(const std::string& file, std::string_view text, Problems& problems) {
  return Reader(file, problems).Read(text);
}

}
