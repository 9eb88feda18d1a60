#pragma once

// All tables together, read from their texts. Whatever is wrong is collected, so that a person sees every
// fault of an edit at once, each with its file and line.

#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "base/Time.h"
#include "tools/pack/TableShape.h"
#include "tools/pack/TableText.h"

namespace pack {

class World {
public:
  struct Table {
    std::unique_ptr<Rows> rows;
    TextTable text;
    // Where each of the rows is written.
    std::vector<const TextRow*> sources;
    // The first row with that id, and the id of each readable key.
    std::unordered_map<int64_t, std::size_t> places;
    std::unordered_map<std::string, int64_t> keys;

    int LineOf(std::size_t row, const Column& column) const;
    // A fault of the row as a whole.
    Problem ProblemOf(std::size_t row, std::string reason) const {
      return {text.file, sources[row]->line, std::move(reason)};
    }
  };

  // The texts of all tables in a folder, each in a file named after its table. Dates may count from `today`.
  static World Read(const std::filesystem::path& folder, base::DateTime today, Problems& problems);
  World(std::vector<TextTable> texts, base::DateTime today, Problems& problems);

  const Table& Of(std::string_view name) const { return tables_.find(name)->second; }
  template <class Container> const Table& Of() const {
    return Of(Container::Name.substr(0, Container::Name.rfind("Obzekt")));
  }
  template <class Container> const base::List<typename Container::Obzekt>& RowsOf() const {
    return static_cast<const TypedRows<Container>&>(*Of<Container>().rows).rows;
  }
  // Null, or no key, where there is no such row.
  template <class Container> const typename Container::Obzekt* Find(int64_t id) const {
    auto& places = Of<Container>().places;
    auto place = places.find(id);
    return place == places.end() ? nullptr : &RowsOf<Container>()[place->second];
  }
  std::string KeyOf(std::string_view table, int64_t id) const;
  const std::map<std::string, Table, std::less<>>& Tables() const { return tables_; }

private:
  std::map<std::string, Table, std::less<>> tables_;
};

// The id in a column that holds its digits; 0 for any other text.
int64_t IdIn(const std::string& text);
// In Japanese letters; Latin ones are half as wide.
double WidthOf(std::string_view text);

// The rules for single columns (Rules.h), grids and ranges included.
void CheckColumns(const World& world, Problems& problems);
// What the game takes for granted across tables: that a battle can be fought, that a card can grow.
void CheckWorld(const World& world, Problems& problems);

}
