#pragma once

// A table of the game's fixed data: cards, enemies, items, stories. Three names belong to each: the row
// `ItemObzekt::Obzekt`, whose fields are the columns, `ItemObzekt::Name`, which is also that of the record in
// the master archive, and `Vorn::ItemMaster`, which finds rows.
//
// A table is filled by one worker and read from any thread. Filling it checks the record and notes the ids; a
// row is built when somebody first asks for it, so a large world opens quickly. Rows are handed out
// themselves, never copied, and stay where they are for the whole run, even when newer data takes their
// place.

#include <array>
#include <atomic>
#include <cstdint>
#include <memory>
#include <span>
#include <string_view>
#include <vector>

#include "base/Members.h"
#include "base/Text.h"
#include "base/Time.h"
#include "core/Beit/LazyList.h"
#include "core/Master/IdIndex.h"
#include "core/Master/Slots.h"

namespace Vorn {

// All rows of a table in their order; absent while the table isn't filled.
template <class Row> class Rows {
public:
  class Iterator {
  public:
    using iterator_category = std::input_iterator_tag;
    using value_type = Row;
    using difference_type = std::ptrdiff_t;
    using pointer = const Row*;
    using reference = const Row&;

    Iterator() = default;
    Iterator(const BeitLeader::LazyList<Row>* rows, std::size_t at) : rows_(rows), at_(at) {}
    reference operator*() const { return (*rows_)[at_]; }
    pointer operator->() const { return &(*rows_)[at_]; }
    Iterator& operator++() { return ++at_, *this; }
    Iterator operator++(int) { return {rows_, at_++}; }
    bool operator==(const Iterator& other) const { return at_ == other.at_; }

  private:
    const BeitLeader::LazyList<Row>* rows_ = nullptr;
    std::size_t at_ = 0;
  };

  Rows() = default;
  explicit Rows(const BeitLeader::LazyList<Row>& rows) : rows_(&rows) {}

  bool IsNull() const { return !rows_; }
  bool empty() const { return size() == 0; }
  std::size_t size() const { return rows_ ? rows_->size() : 0; }
  const Row& operator[](std::size_t at) const { return (*rows_)[at]; }
  Iterator begin() const { return {rows_, 0}; }
  Iterator end() const { return {rows_, size()}; }

private:
  const BeitLeader::LazyList<Row>* rows_ = nullptr;
};

template <class T> class IMasterData {
public:
  virtual ~IMasterData() = default;
  // Takes the table's record from the opened archive, unless the table is filled already.
  virtual void Initialize(bool localTemp) = 0;
  // Takes a record, whatever the table has held so far. One that isn't a list changes nothing; a malformed
  // one throws a BeitError and changes nothing either.
  virtual void InitializeFromBeit(base::List<uint8_t> beitable) = 0;
  // The first row with that id.
  virtual const T* FindById(int64_t id) const = 0;
  virtual bool Exists(int64_t id) const = 0;
};

namespace detail {

// The record of that name in the opened archive, or nothing, which is logged.
base::List<uint8_t> LoadTable(std::string_view container);
struct ColumnForm {
  std::string_view name;
  BeitLeader::TypeKey type;
};
template <class Row>
inline constexpr auto ColumnForms = [] {
  std::array<ColumnForm, base::MemberCount<Row>()> forms;
  std::size_t at = 0;
  base::ForEachMember<Row>([&](auto member) {
    forms[at++] = {member.name, BeitLeader::TypeMapper::ToTypeKey<typename decltype(member)::Type>()};
  });
  return forms;
}();
// Throws a BeitError when a value isn't of its column's type or leaves its row: rows that are built later can
// then be trusted.
void CheckRows(const base::List<uint8_t>& beitable, std::span<const ColumnForm> columns);
void LogMissing(std::string_view container, int64_t id);

}

template <class Container> class MasterTable : public IMasterData<typename Container::Obzekt> {
public:
  using Row = typename Container::Obzekt;
  static constexpr std::string_view Name = Container::Name;

  void Initialize(bool) override {
    if (!Current()) InitializeFromBeit(detail::LoadTable(Name));
  }
  void InitializeFromBeit(base::List<uint8_t> beitable) override;

  const Row* FindById(int64_t id) const override;
  bool Exists(int64_t id) const override {
    auto* filled = Current();
    return filled && filled->places.Find(id) != IdIndex::None;
  }
  Rows<Row> All() const {
    auto* filled = Current();
    return filled ? Rows<Row>(filled->rows) : Rows<Row>();
  }

protected:
  // Every row whose column has that value, in their order; absent while the table isn't filled.
  template <class Value> base::List<const Row*> Select(Value Row::* column, const Value& value) const {
    auto rows = All();
    if (rows.IsNull()) return nullptr;
    auto found = base::List<const Row*>::Empty();
    for (auto& row : rows) {
      if (row.*column == value) found.push_back(&row);
    }
    return found;
  }

private:
  struct Filled {
    BeitLeader::LazyList<Row> rows;
    IdIndex places;
  };
  const Filled* Current() const { return current_.load(std::memory_order_acquire); }

  std::atomic<const Filled*> current_ = nullptr;
  // Rows are held by whoever found them: what was replaced is kept.
  std::vector<std::shared_ptr<const void>> kept_;
};

template <class Container> void MasterTable<Container>::InitializeFromBeit(base::List<uint8_t> beitable) {
  if (beitable.IsNull()) return;
  detail::CheckRows(beitable, detail::ColumnForms<Row>);
  auto rows = BeitLeader::LazyList<Row>::Open(std::move(beitable), true);
  if (!rows) return;
  IdIndex places(rows->Column(&Row::id));
  auto filled = std::make_shared<const Filled>(std::move(*rows), std::move(places));
  kept_.push_back(filled);
  current_.store(filled.get(), std::memory_order_release);
}

template <class Container> auto MasterTable<Container>::FindById(int64_t id) const -> const Row* {
  auto* filled = Current();
  if (!filled) return nullptr;
  auto place = filled->places.Find(id);
  if (place != IdIndex::None) return &filled->rows[place];
  detail::LogMissing(Name, id);
  return nullptr;
}

}
