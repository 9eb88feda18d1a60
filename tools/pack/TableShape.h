#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "core/Master/AllTables.h"

namespace pack {

enum class ColumnType { Int32, Int64, Bool, Text, Time };

struct Column {
  std::string_view name;
  // The name with # for its first number, as a whole series is called: enemyId12 belongs to enemyId#.
  std::string series;
  ColumnType type;
  std::ptrdiff_t offset;
};

// The rows of any one table, with their columns found at run time, so that texts and rules can name them.
class Rows {
public:
  virtual ~Rows() = default;

  const std::string& Name() const { return name_; }
  const std::vector<Column>& Columns() const { return columns_; }
  const Column* Find(std::string_view column) const;

  virtual std::size_t Size() const = 0;
  virtual void* Add() = 0;
  const void* operator[](std::size_t row) const { return const_cast<Rows*>(this)->At(row); }
  // The record that the master archive holds under the name of the table's container. Columns that hold their
  // default are left out: most of a wide row does, and the game would have to unpack and check them all.
  base::List<uint8_t> Blob() const;

  // The number in the column; only for those that hold one.
  static int64_t Number(const void* row, const Column& column);
  static const base::Text& Text(const void* row, const Column& column);

protected:
  virtual void* At(std::size_t row) = 0;

  std::string name_;
  std::vector<Column> columns_;
};

template <class T> T& Field(void* row, const Column& column) {
  return *reinterpret_cast<T*>(static_cast<char*>(row) + column.offset);
}
template <class T> const T& Field(const void* row, const Column& column) {
  return *reinterpret_cast<const T*>(static_cast<const char*>(row) + column.offset);
}

template <class Container> class TypedRows : public Rows {
public:
  using Row = typename Container::Obzekt;

  TypedRows();
  std::size_t Size() const override { return rows.size(); }
  void* Add() override { return &rows.emplace_back(); }

  base::List<Row> rows = base::List<Row>::Empty();

protected:
  void* At(std::size_t row) override { return &rows[row]; }
};

// One empty table of each kind, by name.
std::vector<std::unique_ptr<Rows>> MakeTables();

}
