#pragma once

#include <atomic>
#include <cstddef>
#include <iterator>
#include <memory>
#include <utility>
#include <vector>

namespace Vorn {

// The rows of one table in their order.
template <class Row> class RowList {
public:
  class Iterator {
  public:
    using iterator_category = std::input_iterator_tag;
    using value_type = Row;
    using difference_type = std::ptrdiff_t;
    using pointer = const Row*;
    using reference = const Row&;

    Iterator() = default;
    Iterator(const RowList* rows, std::size_t at) : rows_(rows), at_(at) {}
    reference operator*() const { return (*rows_)[at_]; }
    pointer operator->() const { return &(*rows_)[at_]; }
    Iterator& operator++() { return ++at_, *this; }
    Iterator operator++(int) { return {rows_, at_++}; }
    bool operator==(const Iterator& other) const { return at_ == other.at_; }

  private:
    const RowList* rows_ = nullptr;
    std::size_t at_ = 0;
  };

  std::size_t size() const { return rows_.size(); }
  bool empty() const { return rows_.empty(); }
  const Row& operator[](std::size_t at) const { return *rows_[at]; }
  Iterator begin() const { return {this, 0}; }
  Iterator end() const { return {this, size()}; }

  void Add(Row row) { rows_.push_back(std::make_unique<Row>(std::move(row))); }
  void Clear() { rows_.clear(); }

private:
  std::vector<std::unique_ptr<Row>> rows_;
};

}
