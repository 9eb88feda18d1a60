#pragma once

// A table of the game's fixed data: cards, enemies, items, stories. Every table is three classes with one
// name: the row `ItemObzekt::Obzekt`, whose fields are the columns, the container `ItemObzekt`, which is also
// the name of the record that carries it in the master archive, and `Vorn::ItemMaster`, which finds rows.
//
// A table is filled once, by a worker, and only read afterwards, from any thread. Rows are handed out
// themselves, never copied, and stay where they are for the whole run, even when newer data takes their
// place.

#include <atomic>
#include <cstdint>
#include <memory>
#include <span>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "base/Members.h"
#include "base/Text.h"
#include "base/Time.h"
#include "core/Master/RowList.h"
#include "core/Master/Slots.h"

namespace Vorn {

// All rows of a table as it stands, or none while it isn't filled.
template <class Row> class Rows {
public:
  Rows() = default;
  explicit Rows(const RowList<Row>* rows) : rows_(rows) {}

  bool IsNull() const { return !rows_; }
  bool empty() const { return size() == 0; }
  std::size_t size() const { return rows_ ? rows_->size() : 0; }
  const Row& operator[](std::size_t at) const { return (*rows_)[at]; }
  auto begin() const { return typename RowList<Row>::Iterator(rows_, 0); }
  auto end() const { return typename RowList<Row>::Iterator(rows_, size()); }

private:
  const RowList<Row>* rows_ = nullptr;
};

template <class Container> class MasterTable {
public:
  using Row = typename Container::Obzekt;

  // Puts a table in place that was made in memory.
  void Fill(Container container) {
    auto filled = std::make_unique<Filled>();
    filled->container = std::move(container);
    auto& rows = filled->container.Obzekts;
    for (std::size_t i = 0; i < rows.size(); ++i) filled->places.try_emplace(rows[i].id, i);
    current_.store(filled.get(), std::memory_order_release);
    kept_.push_back(std::move(filled));
  }

  // The first row with that id.
  const Row* FindById(int64_t id) const {
    auto* filled = Current();
    if (!filled) return nullptr;
    auto place = filled->places.find(id);
    return place == filled->places.end() ? nullptr : &filled->container.Obzekts[place->second];
  }
  bool Exists(int64_t id) const {
    auto* filled = Current();
    return filled && filled->places.contains(id);
  }
  Rows<Row> All() const {
    auto* filled = Current();
    return filled ? Rows<Row>(&filled->container.Obzekts) : Rows<Row>();
  }

protected:
  // Every row whose column has that value, in their order; absent while the table isn't filled.
  template <class Value> base::List<const Row*> Select(Value Row::* column, const Value& value) const {
    base::List<const Row*> found;
    if (auto rows = All(); !rows.IsNull()) {
      found = base::List<const Row*>::Empty();
      for (auto& row : rows) {
        if (row.*column == value) found.push_back(&row);
      }
    }
    return found;
  }

private:
  struct Filled {
    Container container;
    std::unordered_map<int64_t, std::size_t> places;
  };
  const Filled* Current() const { return current_.load(std::memory_order_acquire); }

  std::atomic<const Filled*> current_ = nullptr;
  std::vector<std::unique_ptr<Filled>> kept_;
};

}
