/*
 * Holds the values in the tables to what Rules() lists, and adds a problem with file, line and
 * column name for each value that breaks a rule. CheckColumns pairs a rule with the columns it
 * names and lets a ColumnCheck walk through their rows. Run first prepares the ids or words that
 * the rule's kind needs, then asks Fault about each row. An empty answer from Fault means that the
 * value keeps the rule.
 */
#include <algorithm>
#include <unordered_set>

#include <fmt/format.h>

#include "base/Utf.h"
#include "tools/pack/Rules.h"
#include "tools/pack/World.h"

namespace pack {

namespace {

// Reads one rule against one column.
class ColumnCheck {
public:
  ColumnCheck(const World& world, const World::Table& table, const Rule& rule, const Column& column,
              Problems& problems)
      : world_(world), table_(table), rule_(rule), column_(column), problems_(problems) {}

  void Run() {
    // This leans on the order of the kinds: those up to MayFromZero look their numbers up in
    // target_. A kind of reference declared after it would find the set empty and report each
    // number.
    if (rule_.kind <= Rule::MayFromZero) target_ = Target(rule_.what);
    if (rule_.kind == Rule::OneOf || rule_.kind == Rule::Word) words_ = base::Split(rule_.what, "|");
    for (std::size_t i = 0; i < table_.rows->Size(); ++i) {
      if (auto reason = Fault((*table_.rows)[i]); !reason.empty()) {
        problems_.push_back(
            {table_.text.file, table_.LineOf(i, column_), fmt::format("{}: {}", column_.name, reason)});
      }
    }
  }

private:
  using Ids = std::unordered_set<int64_t>;

  std::string Fault(const void* row) {
    if (rule_.kind == Rule::OneOf || rule_.kind == Rule::Word) return WordFault(ValueText(row));
    if (rule_.kind == Rule::Fits) {
      double width = WidthOf(ValueText(row)), place = std::stod(std::string(rule_.what));
      return width > place ? fmt::format("{} letters don't fit where {} do", width, place) : "";
    }
    int64_t number = 0;
    if (column_.type == ColumnType::Text) {
      auto& text = Rows::Text(row, column_);
      number = IdIn(text);
      // A text that isn't empty but gives 0 names no row. An empty one goes on, so that the rule's
      // kind decides whether nothing may stand here.
      if (!text.empty() && number == 0)
        return fmt::format("no row of {} is called {}", rule_.what, text.Str());
    } else {
      number = Rows::Number(row, column_);
    }
    if (rule_.kind == Rule::AtLeast) {
      return number < std::stoll(std::string(rule_.what))
                 ? fmt::format("is at least {}, not {}", rule_.what, number)
                 : "";
    }
    if (rule_.kind == Rule::Content) return ContentFault(row, number);
    // Under May, 0 and less refer to nothing and pass. Under MayFromZero, -1 passes too, but 0 is
    // an id that has to be found.
    if (rule_.kind == Rule::May && number < 1) return "";
    if (rule_.kind == Rule::MayFromZero && number < 0) return "";
    return target_.contains(number) ? "" : fmt::format("{} has no {}", rule_.what, number);
  }

  std::string ValueText(const void* row) const {
    if (column_.type == ColumnType::Text) return Rows::Text(row, column_);
    return std::to_string(Rows::Number(row, column_));
  }
  std::string WordFault(const std::string& word) const {
    if (rule_.kind == Rule::Word && word.empty()) return "";
    if (std::find(words_.begin(), words_.end(), word) != words_.end()) return "";
    return fmt::format("\"{}\" is none of {}", word, rule_.what);
  }

  std::string ContentFault(const void* row, int64_t id) {
    auto typeName = std::string(rule_.what);
    // The first digit in the column's name picks the type column beside it: for "reward2Id",
    // "reward#Type" becomes "reward2Type". So a rule with # needs columns that have a digit.
    if (auto at = typeName.find('#'); at != std::string::npos) {
      typeName.replace(at, 1, 1, column_.name[column_.name.find_first_of("0123456789")]);
    }
    auto& type = Rows::Text(row, *table_.rows->Find(typeName));
    auto target = ContentTarget(type);
    // No target means a type without ids, where the id must be 0; an empty target takes whatever
    // id is given.
    if (!target) return id == 0 ? "" : fmt::format("{} needs no id", type.empty() ? "nothing" : type.Str());
    if (target->empty()) return "";
    // The ids of a target are gathered once, at the first row that needs them, and kept for later
    // rows.
    auto [ids, isNew] = contents_.try_emplace(std::string(*target));
    if (isNew) ids->second = Target(*target);
    return ids->second.contains(id) ? "" : fmt::format("{} has no {}", *target, id);
  }

  // The values that a reference may have: "Item" the ids of the items, "Stage.groupId" what that column
  // holds.
  Ids Target(std::string_view what) const {
    auto dot = what.find('.');
    auto& table = world_.Of(what.substr(0, dot));
    Ids ids;
    auto* column = dot == std::string_view::npos ? &table.rows->Columns().front()
                                                 : table.rows->Find(what.substr(dot + 1));
    for (std::size_t i = 0; i < table.rows->Size(); ++i) ids.insert(Rows::Number((*table.rows)[i], *column));
    return ids;
  }

  const World& world_;
  const World::Table& table_;
  const Rule& rule_;
  const Column& column_;
  Problems& problems_;
  Ids target_;
  std::vector<std::string> words_;
  std::map<std::string, Ids> contents_;
};

}

void CheckColumns(const World& world, Problems& problems) {
  for (auto& rule : Rules()) {
    if (rule.kind == Rule::Board) continue;
    auto& table = world.Of(rule.table);
    for (auto& column : table.rows->Columns()) {
      // A rule may name one column or a whole series; each match gets a ColumnCheck with sets of
      // its own.
      if (column.name == rule.column || column.series == rule.column) {
        ColumnCheck(world, table, rule, column, problems).Run();
      }
    }
  }
}

}
